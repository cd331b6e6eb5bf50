#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneObject;

// The screens, popups and cells written under content/ui, ready to be made.
class Layouts {
 public:
  // Where the build has packed them.
  static void SetFolder(std::string folder);
  // "new" or "old": for all that is made from now on.
  static void SetVariant(std::string variant);
  static const std::string& Variant();

  // By name, or by an asset path whose file has that name. Null when there is none; the log then says so. Components
  // get their hooks when the whole tree stands.
  static SceneObject* Make(std::string_view name, SceneObject* parent = nullptr, bool active = true);
  static bool Has(std::string_view name);
  static std::vector<std::string> Names();

  // Another of this element, which must come from a layout: as it was written there, shown, beside the original.
  static SceneObject* MakeAnother(const SceneObject& element, SceneObject* parent = nullptr);

  // A single element with a style, "button.confirm", to stand in a stack or grid.
  static SceneObject* MakeElement(std::string_view style, std::string name, SceneObject* parent);
  // Gives an element the parts and settings of a style, on top of what it has; its place stays.
  static void ApplyStyle(SceneObject& element, std::string_view style);
  static std::vector<std::string> Styles();
};

}  // namespace engine
