/*
 * Builds the rows of a debug page and keeps their values current. Rows that show something leave a
 * closure in a list; Refresh runs them all, and Tick decides when. The closures hold plain
 * pointers to the row's widgets, and the buttons hold the page itself, so rows and page have to go
 * together.
 */
#include "game/devtools/debugger/DebugPage.h"

#include "engine/base/Clock.h"
#include "game/ui/framework/PanelCode.h"

namespace GameModule {

using UIModule::UIAnim::ButtonExtend;

static constexpr float kInterval = 0.5f;

engine::SceneObject* DebugPage::Add(const char* layout) {
  engine::SceneObject* row = engine::Layouts::Make(layout, rows_);
  if (section_) section_->push_back(row);
  return row;
}

static engine::Label& TextOf(engine::SceneObject* row, std::string_view name) {
  return *row->Find(name)->Get<engine::Label>();
}

static void SetIfOther(engine::Label& label, const std::string& text) {
  if (label.GetText() != text) label.SetText(text);
}

void DebugPage::Section(const std::string& title) {
  // Cleared before the head is made, so that it joins no list. Otherwise folding the section
  // before would hide this head too.
  section_ = nullptr;
  engine::SceneObject* head = Add("DebugSection");
  TextOf(head, "Text").SetText(title);
  // Each list has its own allocation, so the pointer kept by the click stays good when more
  // sections are added.
  section_ = sections_.emplace_back(std::make_unique<std::vector<engine::SceneObject*>>()).get();
  head->Get<ButtonExtend>()->OnClick().Add([rows = section_] {
    for (engine::SceneObject* row : *rows) row->SetActive(!row->ActiveSelf());
  });
}

void DebugPage::Label(const std::string& text, std::function<std::string()> value) {
  engine::SceneObject* row = Add("DebugLabel");
  TextOf(row, "Text").SetText(text);
  // Without a name the value has all the room.
  row->Find("Text")->SetActive(!text.empty());
  auto* shown = &TextOf(row, "Value");
  shown->SetText("");
  if (value) refreshers_.push_back([shown, value] { SetIfOther(*shown, value()); });
}

void DebugPage::Button(const std::string& text, std::function<void()> action) {
  engine::SceneObject* row = Add("DebugButton");
  TextOf(row, "Text").SetText(text);
  row->Get<ButtonExtend>()->OnClick().Add([this, action] {
    // Makes the next tick refresh, so the effect of the action shows without the usual wait.
    sinceRefresh_ = kInterval;
    action();
  });
}

void DebugPage::Input(const std::string& text, const std::string& placeholder,
                      std::function<void(const std::string&)> set, std::function<std::string()> get) {
  engine::SceneObject* row = Add("DebugInput");
  auto* field = row->Find("Field")->Get<engine::InputField>();
  field->SetPlaceholder(placeholder);
  TextOf(row, "Set/Caption").SetText(text);
  row->Find("Set")->Get<ButtonExtend>()->OnClick().Add([this, field, set] {
    sinceRefresh_ = kInterval;
    set(field->GetText());
  });
  // This overwrites whatever differs from the getter, half-typed text included, which is why Tick
  // holds back around typing.
  refreshers_.push_back([field, get] {
    const std::string now = get();
    if (field->GetText() != now) field->SetText(now);
  });
}

void DebugPage::Toggle(const std::string& text, std::function<bool()> state, std::function<void(bool)> change) {
  engine::SceneObject* row = Add("DebugToggle");
  TextOf(row, "Text").SetText(text);
  auto* knob = row->Find("Switch")->Get<engine::Toggle>();
  knob->OnChange().Add(std::move(change));
  refreshers_.push_back([knob, state] {
    if (knob->On() != state()) knob->SetOnSilently(state());
  });
}

void DebugPage::Refresh() const {
  for (const auto& refresh : refreshers_) refresh();
}

void DebugPage::Tick() {
  constexpr float kTimeToPress = 2;
  if (engine::InputField::Focused()) {
    // Counting restarts at -2 when the field loses focus, so 2.5 seconds pass before it reaches
    // 0.5 and the typed text is replaced. Pressing the button meanwhile hands the text over and
    // sets the count to 0.5 at once.
    sinceRefresh_ = -kTimeToPress;
    return;
  }
  sinceRefresh_ += engine::Clock::RealDeltaTime();
  if (sinceRefresh_ < kInterval) return;
  sinceRefresh_ = 0;
  Refresh();
}

}  // namespace GameModule
