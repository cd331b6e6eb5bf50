// What is wrong with the texts of an open panel, as a player would see it.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace kit {

inline engine::Rect Common(engine::Rect a, engine::Rect b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::min(a.x + a.width, b.x + b.width) - x, std::min(a.y + a.height, b.y + b.height) - y};
}

// The rectangle that an element takes of the panels' space.
inline engine::Rect AreaOf(const engine::SceneObject& element) {
  const auto corners = element.WorldCorners();
  return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

// What is left of an area where masks cut the element.
inline engine::Rect Uncut(const engine::SceneObject& element, engine::Rect area) {
  for (const engine::SceneObject* above = &element; above; above = above->Parent()) {
    if (above->Get<engine::Mask>()) area = Common(area, AreaOf(*above));
  }
  return area;
}

// What the letters take of the panels' space, as far as they are seen.
inline engine::Rect LetterArea(engine::Label& label) {
  using namespace engine;
  const Rect box = label.Object().LocalRect();
  Text& text = label.Letters();
  text.SetBox(box.Size());
  const TextStyle& style = text.Style();
  const float shrunk = text.ShownSize() / style.size;
  const Vec2 size = text.Preferred(style.wrap ? box.width / shrunk + 1 : UiPart::kAnyWidth) * shrunk;
  const float across = style.across == TextStyle::Across::Left    ? 0
                       : style.across == TextStyle::Across::Right ? 1
                                                                  : 0.5f;
  const Vec3 corner =
      label.Object().ToWorld({box.x + (box.width - size.x) * across, box.y + (box.height - size.y) / 2, 0});
  const float scale = label.Object().WorldScale().x;
  return Uncut(label.Object(), {corner.x, corner.y, size.x * scale, size.y * scale});
}

// Whether what the label stands on hides this area of whatever lies below it.
inline bool IsCovered(const engine::Label& label, const engine::Label& below, engine::Rect area) {
  for (const engine::SceneObject* above = &label.Object(); above && !below.Object().IsBelow(*above);
       above = above->Parent()) {
    const auto* image = above->Get<engine::Image>();
    if (!image || image->Alpha() < 0.9f) continue;
    const auto corners = above->WorldCorners();
    if (corners[0].x <= area.x + 8 && corners[0].y <= area.y + 8 && corners[2].x >= area.Max().x - 8 &&
        corners[2].y >= area.Max().y - 8) {
      return true;
    }
  }
  return false;
}

// In a window on a laptop, players can't read anything smaller. What only developers see may be crowded, and a
// toast shrinks away while one looks.
inline float SmallestText(std::string_view layout) {
  constexpr std::string_view kTools[] = {"Badge", "Cheat", "Debug", "LogLine", "MapEditor", "MiniGameTip", "Outsider"};
  const bool isTool = std::ranges::any_of(kTools, [&](std::string_view tool) { return layout.starts_with(tool); });
  return isTool ? 0 : 34;
}

// Texts that are cut or too small, or stand over each other; one line each.
inline std::string TextFaults(engine::SceneObject& panel, float smallest = SmallestText({})) {
  std::string faults;
  std::vector<std::pair<const engine::Label*, engine::Rect>> seen;
  for (engine::Label* label : panel.AllBelow<engine::Label>()) {
    if (label->GetText().empty()) continue;
    const engine::Rect area = LetterArea(*label);
    if (!label->Letters().Fits()) {
      faults += label->Object().Path() + " has no room for \"" + label->GetText() + "\"\n";
    }
    const float size = label->Letters().ShownSize() * label->Object().WorldScale().x;
    if (size < smallest - 0.5f && area.width > 1 && area.height > 1) {
      faults += label->Object().Path() + " is too small, " + std::to_string(static_cast<int>(size)) + ": \"" +
                label->GetText() + "\"\n";
    }
    for (const auto& [other, place] : seen) {
      const engine::Rect both = Common(area, place);
      if (std::min(both.width, both.height) > 8 && !IsCovered(*label, *other, both)) {
        faults += label->Object().Path() + " stands over " + other->Object().Path() + "\n";
      }
    }
    seen.emplace_back(label, area);
  }
  return faults;
}

}  // namespace kit
