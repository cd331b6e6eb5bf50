#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "engine/render/Sprite.h"
#include "engine/task/Task.h"

namespace engine {
class Image;
class SkeletalData;
}  // namespace engine

namespace UIFramework {

// Loads what a widget shows. The widget calls Begin for every new thing: steps that still wait for pictures of the one
// before end where they wait, as they do when the widget is gone.
//
//   loads_.Begin();
//   ImageIcon()->SetSprite(co_await loads_.Picture(path));
class AssetLoads : public engine::Tracked {
 public:
  void Begin() { BeginNextLife(); }

  // None for a blank path. All begin to load at once, so ask for several before awaiting the first.
  engine::Task<engine::Sprite> Picture(std::string path);
  engine::Task<std::shared_ptr<const engine::SkeletalData>> Moving(std::string path);
};

// Gives the image this picture once it is loaded. Ends without doing so when the image is gone by then, or was to show
// another one meanwhile. Nothing for a null, which stands for an element that this art variant does not have.
engine::Task<> ShowPicture(engine::Image* image, std::string path);

}  // namespace UIFramework
