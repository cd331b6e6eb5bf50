#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Result.h"
#include "engine/render/Picture.h"

namespace engine {

class Graphics;
class SceneObject;

// Pictures of panels without playing: for looking at a screen while it is made, and for tests.
struct PanelView {
  // The layout's name, or an asset path that has it.
  std::string key;
  // "new" or "old"; empty keeps the present one.
  std::string variant;
  int width = 1080, height = 2220;
  // Fills the panel with examples before it is drawn.
  std::function<void(SceneObject& panel)> prepare;
};

// Everything that is open now, in the size of the graphics.
Picture TakePicture(Graphics& graphics);
// The same around one element, unless it has a canvas of its own: then all that is open.
Picture TakePictureOf(Graphics& graphics, SceneObject& element);

// A single layout on a plain ground. Cells are shown in their own size.
Result<Picture> ViewPanel(const PanelView& view);

// Every style of a variant with its name, for those who write layouts.
Result<Picture> ViewStyles(const std::string& variant);

// Many pictures with their names below, in rows, on one sheet.
Result<Picture> ContactSheet(const std::vector<std::pair<std::string, Picture>>& pictures, int columns, int cellWidth);
// These layouts as FOLDER/ui-VARIANT-N.png, the variant's styles as FOLDER/ui-VARIANT-styles.png; returns how many
// sheets were written. `view` draws one by its name, best in half of the screen's size.
Result<int> ViewAllPanels(const std::string& folder, const std::string& variant, const std::vector<std::string>& names,
                          const std::function<Result<Picture>(const std::string& name)>& view);

}  // namespace engine
