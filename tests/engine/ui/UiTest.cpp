#include "engine/base/Clock.h"
#include "engine/render/DrawList.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Sizing.h"
#include "engine/ui/Stack.h"

namespace engine {
namespace {

class UiTest : public testing::Test {
 protected:
  UiTest() {
    Clock::Reset();
    Panels::SetScreen(540, 1110);
    root = SceneObject::Create("Panel");
    root->SetRect({});
    root->Add<Canvas>();
  }
  ~UiTest() override { Scene::Clear(); }

  SceneObject* Element(const std::string& name, SceneObject* parent, Vec2 size, Vec2 position = {}) {
    SceneObject* element = SceneObject::Create(name, parent);
    UiRect rect;
    rect.size = size;
    rect.position = position;
    element->SetRect(rect);
    return element;
  }
  // Pixels from the middle of the screen, in units.
  static Vec2 At(float x, float y) { return Panels::WorldToPixel({x, y, 0}); }

  SceneObject* root;
};

TEST_F(UiTest, StackPlacesWhatIsShownAndLeavesTheRestAlone) {
  SceneObject* list = Element("List", root, {400, 500});
  auto* stack = list->Add<Stack>();
  stack->SetPadding({10, 10, 10, 20});
  stack->SetGap(5);
  SceneObject* a = Element("A", list, {100, 50});
  SceneObject* hidden = Element("Hidden", list, {100, 50});
  hidden->SetActive(false);
  SceneObject* b = Element("B", list, {0, 70});
  b->Add<Sizing>()->SetWidth(Sizing::Mode::fill);
  SceneObject* c = Element("C", list, {60, 30});
  c->Add<Sizing>()->SetBeside(true);
  Panels::Layout();
  EXPECT_EQ((Vec2{a->LocalPosition().x, a->LocalPosition().y}), (Vec2{0, 250 - 20 - 25}));
  EXPECT_FLOAT_EQ(b->RectSize().x, 380 - 60 - 5);
  EXPECT_FLOAT_EQ(b->LocalPosition().y, 250 - 20 - 50 - 5 - 35);
  EXPECT_FLOAT_EQ(c->LocalPosition().y, b->LocalPosition().y);
  EXPECT_FLOAT_EQ(c->LocalPosition().x, 200 - 10 - 30);

  // What code moves stays moved until the group's own measures change.
  a->SetRectPosition({7, 7});
  Panels::Layout();
  EXPECT_EQ(a->RectPosition(), (Vec2{7, 7}));
  hidden->SetActive(true);
  Panels::Layout();
  EXPECT_FLOAT_EQ(a->LocalPosition().y, 250 - 20 - 25);
}

TEST_F(UiTest, HitsTheTopmostAndWhatLetsThrough) {
  SceneObject* below = Element("Below", root, {400, 400});
  below->Add<Image>()->SetHitTarget(true);
  SceneObject* above = Element("Above", root, {200, 200});
  above->Add<Image>()->SetHitTarget(true);
  auto* group = above->Add<CanvasGroup>();
  SceneObject* other = SceneObject::Create("Other");
  other->SetRect({});
  other->Add<Canvas>()->SetOrder(-1);
  Element("Lowest", other, {1000, 1000})->Add<Image>()->SetHitTarget(true);
  Panels::Layout();
  const auto names = [](Vec2 pixel) {
    std::string all;
    for (const Panels::Hit& hit : Panels::HitsAt(pixel)) all += hit.element->Name() + " ";
    return all;
  };
  EXPECT_EQ(names(At(0, 0)), "Above Below Lowest ");
  EXPECT_EQ(names(At(150, 0)), "Below Lowest ");
  group->SetBlocksTouches(false);
  EXPECT_EQ(names(At(0, 0)), "Below Lowest ");
  other->Get<Canvas>()->SetOrder(5);
  EXPECT_EQ(names(At(0, 0)), "Lowest Below ");
}

TEST_F(UiTest, DragOverAButtonScrollsAndDoesNotClick) {
  SceneObject* view = Element("Scroll", root, {400, 300});
  auto* scroll = view->Add<ScrollRect>();
  SceneObject* content = Element("Content", view, {400, 900}, {0, -300});
  SceneObject* row = Element("Row", content, {400, 100}, {0, 400});
  int clicks = 0;
  row->Add<Button>()->OnClick().Add([&] { ++clicks; });
  Panels::Layout();
  EXPECT_EQ(scroll->Position(), (Vec2{0, 1}));

  EventSystem::Press(0, At(0, 100));
  EventSystem::Release(0, At(3, 102));
  EXPECT_EQ(clicks, 1);

  EventSystem::Press(0, At(0, 100));
  for (int y = 110; y <= 160; y += 10) {
    EventSystem::Move(0, At(0, static_cast<float>(y)));
    MainLoop::Frame(1 / 60.);
  }
  EXPECT_NEAR(scroll->Position().y, 1 - 50 / 600.f, 0.02);
  EXPECT_GT(scroll->Velocity().y, 100);
  EventSystem::Release(0, At(0, 160));
  EXPECT_EQ(clicks, 1);

  // It runs on, stands still, and never beyond its end.
  scroll->OnDrag({});
  for (int i = 0; i < 300; ++i) MainLoop::Frame(1 / 60.);
  EXPECT_LT(scroll->Position().y, 1 - 60 / 600.f);
  EXPECT_EQ(scroll->Velocity(), Vec2{});
  scroll->SetPosition({0, -0.5f});
  for (int i = 0; i < 120; ++i) MainLoop::Frame(1 / 60.);
  EXPECT_NEAR(scroll->Position().y, 0, 0.001);
}

TEST_F(UiTest, StandingPanelsAreNotDrawnAgain) {
  auto* image = Element("Image", root, {10, 10})->Add<Image>();
  SceneObject* closed = Element("Closed", root, {10, 10});
  closed->SetActive(false);
  DrawList list;
  Panels::Layout();
  Panels::Draw(list);
  MainLoop::Frame(1 / 60.);
  EXPECT_FALSE(Panels::NeedsDrawing());
  image->SetColour(image->GetColour());
  EXPECT_FALSE(Panels::NeedsDrawing());
  image->SetAlpha(0.5f);
  EXPECT_TRUE(Panels::NeedsDrawing());
}

}  // namespace
}  // namespace engine
