// How the flight of what was won looks with other numbers.
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/devtools/demos/Slider.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/ui/bindings/MultiplierDemoComponents.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/kits/CollectTweenContent.h"

namespace OstrelGameDemo {

using GameModule::Slider;
using QV::Heapflow::CollectTweenContent;

class MultiplierDemo : public UIModule::MultiplierDemoComponents {
 public:
  void OnCreated() override {
    Begin("Duration", 0.2f, 5, 1);
    Begin("Value", 1, 500, 10);
    Begin("Count", 1, 50, 10);
    Begin("Random", 0, 5, 1);
    for (const char* type : kTypes) TypeToggle(type)->SetGroup(&Object());
    // An arriving value is added to what is there: 4 and then 6 take the amount from 0 to 10. For
    // the stars the value is left aside, and one arrival is one star.
    Content("Coins")->onSingleValueReached = [this](int value) { SetMoneyAmount(moneyAmount_ + value); };
    Content("Stars")->onSingleValueReached = [this](int) { AddStar(); };
    ShowStars();
  }

  void OnButtonExtendCollectMoneyBtnClicked() override {
    MultiplierDemoComponents::OnButtonExtendCollectMoneyBtnClicked();
    Start("Coins", ButtonExtendCollectMoneyBtn()->Object(), *ObjectMoneyIcon());
  }
  void OnButtonExtendCollectStarBtnClicked() override {
    MultiplierDemoComponents::OnButtonExtendCollectStarBtnClicked();
    // The target is the handle, which ShowStars moves along as stars arrive.
    Start("Stars", ButtonExtendCollectStarBtn()->Object(), *ObjectHandler());
  }

 private:
  // The place in this list is cast to AnimationType in Start, so the order has to match the enum.
  static constexpr const char* kTypes[] = {"Type1", "Type2", "Type3"};
  static constexpr int targetStarAmount = 100;

  engine::SceneObject* Row(const char* name) const { return Object().Find(std::string("Page/") + name); }
  engine::Toggle* TypeToggle(const char* name) const {
    return Object().Find(std::string("Page/Types/") + name)->Get<engine::Toggle>();
  }
  CollectTweenContent* Content(const char* name) const { return Object().Find(name)->Get<CollectTweenContent>(); }
  float Chosen(const char* name) const { return Row(name)->Find("Track")->Get<Slider>()->Value(); }

  void Begin(const char* name, float from, float to, float value) {
    auto* slider = Row(name)->Find("Track")->Get<Slider>();
    auto* number = Row(name)->Find("Number")->Get<engine::Label>();
    const auto tell = [number](float now) { number->SetText(engine::FormatNumber(now, "0.#")); };
    // The range goes in before the value, since SetValue holds the value within it: with the
    // default of 0 to 1, a count of 10 would become 1.
    slider->from = from;
    slider->to = to;
    slider->SetValue(value);
    slider->OnChange().Add(tell);
    // SetValue does not call OnChange, so the first number is written by hand.
    tell(value);
  }

  void Start(const char* name, engine::SceneObject& start, engine::SceneObject& end) {
    using Type = CollectTweenContent::AnimationType;
    CollectTweenContent* content = Content(name);
    for (int type = 0; type < 3; ++type) {
      // With no toggle on, the content keeps the type it already has.
      if (TypeToggle(kTypes[type])->On()) content->animationType = static_cast<Type>(type);
    }
    if (content->animationType != Type::Type1) content->RandomIntensity = Chosen("Random");
    // The casts drop the fraction: a slider at 10.7 sends 10, though its label may show 10.7.
    content
        ->StartCollectTween(start.Position(), &end, static_cast<int>(Chosen("Value")), Chosen("Duration"),
                            static_cast<int>(Chosen("Count")))
        ->OnAllCollectionsReached([] { engine::Log::Info("AllCollectionsReached"); });
  }

  void SetMoneyAmount(int amount) {
    moneyAmount_ = amount;
    LabelMoneyText()->SetText(std::to_string(amount));
  }
  void AddStar() {
    ++starAmount_;
    ShowStars();
  }
  void ShowStars() {
    // 25 stars of 100 make a part of 0.25 and put the handle at 225 - 450 = -225. The ends are
    // -450 and 450, and beyond 100 stars the bar stays full. The cast keeps the division from
    // being one of whole numbers.
    const float part = engine::Clamp01(static_cast<float>(starAmount_) / targetStarAmount), width = 900;
    ImageFill()->SetFill(part);
    ObjectHandler()->SetRectPosition({width * part - width / 2, 0});
  }

  int moneyAmount_ = 0, starAmount_ = 0;
};

static const GameModule::DeveloperScenes::Entry demo("CollectDemo", [] {
  GameModule::DeveloperScenes::ShowLayout("MultiplierDemo");
  return engine::Result<>();
});

}  // namespace OstrelGameDemo

PANEL_CLASS(OstrelGameDemo, MultiplierDemo);
