/*
 * Finds elements of the scene by a path of names and touches them the way a finger would. Tap asks
 * TapPoint for a pixel, and TapPoint asks Find for the element, so a tap is sent only when the
 * element is shown, on the screen and not covered. A failure on that way comes back as text that
 * begins with the path.
 */
#include "engine/ui/PanelProbe.h"

#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panels.h"

namespace engine {
namespace {

// Searches depth first. A match of the first name whose rest is missing or hidden doesn't end the
// search: it goes on among the children and then the siblings.
SceneObject* FindBelow(SceneObject& from, std::string_view first, std::string_view rest) {
  if (!from.Alive() || !from.ActiveInTree()) return nullptr;
  if (from.Name() == first) {
    SceneObject* found = rest.empty() ? &from : from.Find(rest);
    if (found && found->ActiveInTree()) return found;
  }
  for (SceneObject* child : from.Children()) {
    if (SceneObject* found = FindBelow(*child, first, rest)) return found;
  }
  return nullptr;
}

}  // namespace

SceneObject* PanelProbe::Find(std::string_view path) {
  // "A/B/C" gives "A" and "B/C". Without a slash the rest is empty, which FindBelow takes as the
  // element itself.
  const std::size_t slash = std::min(path.find('/'), path.size());
  const std::string_view first = path.substr(0, slash), rest = path.substr(std::min(slash + 1, path.size()));
  for (SceneObject* root : Scene::Roots()) {
    if (SceneObject* found = FindBelow(*root, first, rest)) return found;
  }
  return nullptr;
}

Result<Vec2> PanelProbe::TapPoint(std::string_view path) {
  const SceneObject* element = Find(path);
  if (!element) return Failure{std::string(path) + " is not shown"};
  // Positions are read from the transforms next, so pending changes must be laid out first.
  Panels::Layout();
  const Vec2 pixel = Panels::ToPixels(*element).Point(element->LocalRect().Centre());
  const Vec2 screen = Panels::ScreenPixels();
  if (pixel.x < 0 || pixel.y < 0 || pixel.x >= screen.x || pixel.y >= screen.y) {
    return Failure{std::string(path) + " is outside of the screen"};
  }
  const std::vector<Panels::Hit> hits = Panels::HitsAt(pixel);
  if (hits.empty()) return Failure{std::string(path) + " takes no touches"};
  const SceneObject* top = hits[0].element;
  // Only the topmost hit counts. It may be the element, something inside it, or one of its
  // ancestors.
  if (top != element && !top->IsBelow(*element) && !element->IsBelow(*top)) {
    return Failure{std::string(path) + " is covered by " + top->Path()};
  }
  return pixel;
}

Result<> PanelProbe::Tap(std::string_view path) {
  const Result<Vec2> pixel = TapPoint(path);
  if (!pixel) return Failure{pixel.Error()};
  // A finger that no player has.
  constexpr int kFinger = 99;
  EventSystem::Press(kFinger, *pixel);
  EventSystem::Release(kFinger, *pixel);
  return {};
}

std::string PanelProbe::Text(std::string_view path) {
  const SceneObject* element = Find(path);
  const Label* label = element ? element->GetBelow<Label>() : nullptr;
  return label ? label->GetText() : "";
}

std::vector<std::string> PanelProbe::Texts() {
  std::vector<std::string> texts;
  for (const Label* label : Scene::FindAll<Label>()) {
    if (label->Enabled() && !label->GetText().empty()) texts.push_back(label->GetText());
  }
  return texts;
}

}  // namespace engine
