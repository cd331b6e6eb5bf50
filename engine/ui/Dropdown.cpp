/*
 * Shows the chosen option in a label and builds the list of choices anew at each opening. Open
 * puts up the blocker first, then the list with its items; the button of an item or of the blocker
 * leads to Close, which takes both away. The reference to the list doubles as the open state, so
 * Close has to read it before clearing it.
 */
#include "engine/ui/Dropdown.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Toggle.h"

namespace engine {

void Dropdown::ShowValue() {
  const SceneObject* label = Object().Find("Label");
  if (Label* text = label ? label->Get<Label>() : nullptr) {
    text->SetText(value_ >= 0 && value_ < static_cast<int>(options_.size()) ? options_[value_] : "");
  }
}

void Dropdown::SetOptions(std::vector<std::string> options) {
  options_ = std::move(options);
  ShowValue();
}

void Dropdown::SetOptionList(const std::string& options) {
  std::vector<std::string> list;
  // Running up to and including the end keeps a last empty option: "a," gives "a" and "", and an
  // empty string gives one empty option.
  for (std::size_t from = 0; from <= options.size();) {
    const std::size_t comma = std::min(options.find(',', from), options.size());
    list.push_back(options.substr(from, comma - from));
    from = comma + 1;
  }
  SetOptions(std::move(list));
}

void Dropdown::SetValueSilently(int value) {
  // Without options the upper bound is still 0, so the clamp stays valid.
  value_ = std::clamp(value, 0, std::max(0, static_cast<int>(options_.size()) - 1));
  ShowValue();
}

void Dropdown::SetValue(int value) {
  const int before = value_;
  SetValueSilently(value);
  // Compared after clamping: with three options and 2 chosen, asking for 7 stays at 2 and tells
  // nobody.
  if (value_ != before) onChange_(value_);
}

void Dropdown::OnPointerClick(const PointerEvent& pointer) {
  if (IsOpen()) {
    Close();
  } else {
    Open();
  }
}

void Dropdown::Open() {
  SceneObject* original = Object().Find("Template");
  if (!original || IsOpen()) return;
  const Canvas* panel = Canvas::RootOf(Object());
  blocker_ = CreateBlocker(panel ? panel->Object() : Object());
  SceneObject* list = CreateList(*original);
  list_ = list;
  // The blocker already exists here; Close removes it, and leaves the arrow alone because there is
  // no list.
  if (!list) return Close();
  if (SceneObject* item = list->FindDeep("Item")) {
    for (std::size_t i = 0; i < options_.size(); ++i) {
      const int index = static_cast<int>(i);
      SceneObject* choice = CreateItem(*item, options_[i], index);
      if (Button* button = choice ? choice->Get<Button>() : nullptr) {
        button->OnClick().Add(this, [this, index] {
          // Closed first, so those told of the change find the drop-down shut.
          Close();
          SetValue(index);
        });
      }
    }
  }
  TurnArrow();
  // On top of the blocker, wherever the drop-down itself stands.
  auto* canvas = list->GetOrAdd<Canvas>();
  canvas->SetOverrides(true);
  canvas->SetOrder(panel ? panel->Order() + 1 : 1);
}

void Dropdown::TurnArrow() const {
  if (SceneObject* arrow = Object().Find("Arrow")) arrow->Rotate({0, 0, 1}, 180);
}

void Dropdown::Close() {
  // The turn is relative, half a circle each time, so it must happen once per opening and once per
  // closing.
  if (IsOpen()) TurnArrow();
  Destroy(list_.Get());
  list_ = nullptr;
  if (blocker_) DestroyBlocker();
}

void Dropdown::DestroyBlocker() {
  Destroy(blocker_.Get());
  blocker_ = nullptr;
}

SceneObject* Dropdown::CreateList(SceneObject& original) {
  return Layouts::MakeAnother(original);
}

SceneObject* Dropdown::CreateItem(SceneObject& original, const std::string& option, int index) {
  SceneObject* item = Layouts::MakeAnother(original);
  if (!item) return nullptr;
  if (Label* label = item->GetBelow<Label>(true)) label->SetText(option);
  if (Toggle* toggle = item->Get<Toggle>()) toggle->SetOnSilently(index == value_);
  return item;
}

SceneObject* Dropdown::CreateBlocker(SceneObject& panel) {
  SceneObject* blocker = SceneObject::Create("Blocker", &panel);
  UiRect all;
  all.anchorMin = {0, 0};
  all.anchorMax = {1, 1};
  all.size = {0, 0};
  blocker->SetRect(all);
  blocker->Add<Button>()->OnClick().Add(this, &Dropdown::Close);
  return blocker;
}

}  // namespace engine
