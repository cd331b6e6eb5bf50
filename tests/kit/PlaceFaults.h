// What stands where a player doesn't look for it, or can't see it, in a window of this shape.
#pragma once

#include <cmath>
#include <string>

#include "engine/ui/Panels.h"
#include "engine/ui/Pointer.h"
#include "tests/kit/TextFaults.h"

namespace kit {

// The part of the screen in which all that a canvas holds should stand, in the panels' space.
inline engine::Rect PlaceFor(const engine::SceneObject& element) {
  using namespace engine;
  const Vec2 size = Panels::ScreenSize();
  const Rect screen{-size.x / 2, -size.y / 2, size.x, size.y};
  const Canvas* canvas = element.GetAbove<Canvas>();
  if (!canvas || canvas->Page() <= 0) return screen;
  const Rect page = canvas->Object().Room();
  const Vec3 from = canvas->Object().ToWorld({page.x, 0, 0}), to = canvas->Object().ToWorld({page.Max().x, 0, 0});
  return Common(screen, {from.x, screen.y, to.x - from.x, screen.height});
}

inline bool IsSeen(const engine::SceneObject& element) {
  for (const engine::SceneObject* above = &element; above; above = above->Parent()) {
    const auto* group = above->Get<engine::CanvasGroup>();
    if (group && group->Alpha() <= 0) return false;
  }
  return true;
}

// Texts, and whatever can be tapped, that reach out of the page's column or of the window; one line each.
inline std::string PlaceFaults(engine::SceneObject& panel) {
  using namespace engine;
  std::string faults;
  // A button may lose its rim: the marked tab pushes the others that far.
  constexpr float kLetters = 4, kRim = 26;
  const auto check = [&](const SceneObject& element, Rect area, const std::string& what) {
    const float allowed = what.empty() ? kRim : kLetters;
    const Rect place = PlaceFor(element);
    if (area.width <= 1 || area.height <= 1 || !IsSeen(element)) return;
    if (area.x >= place.x - allowed && area.y >= place.y - allowed && area.Max().x <= place.Max().x + allowed &&
        area.Max().y <= place.Max().y + allowed) {
      return;
    }
    const auto number = [](float value) { return std::to_string(std::lround(value)); };
    faults += element.Path() + what + " reaches from " + number(area.x) + "," + number(area.y) + " to " +
              number(area.Max().x) + "," + number(area.Max().y) + ", out of " + number(place.x) + "," +
              number(place.y) + " to " + number(place.Max().x) + "," + number(place.Max().y) + "\n";
  };
  for (Label* label : panel.AllBelow<Label>()) {
    if (!label->GetText().empty() && label->Enabled() && label->Alpha() > 0) {
      check(label->Object(), LetterArea(*label), " \"" + label->GetText() + "\"");
    }
  }
  for (UiPart* part : panel.AllBelow<UiPart>()) {
    const SceneObject& element = part->Object();
    if (dynamic_cast<ClickHandler*>(part) && part->Enabled() && !element.Across())
      check(element, Uncut(element, AreaOf(element)), "");
  }
  return faults;
}

}  // namespace kit
