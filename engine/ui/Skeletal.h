#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Skeletal.h"
#include "engine/ui/Graphic.h"

namespace engine {

// A moving picture on an element, around its middle. Without data it shows nothing, and its clips end at once.
class Skeletal : public Graphic {
 public:
  Skeletal();
  ~Skeletal() override;

  // Begins anew, standing still.
  void SetData(std::shared_ptr<const SkeletalData> data);
  const std::shared_ptr<const SkeletalData>& Data() const { return data_; }
  // By asset key.
  void SetKey(const std::string& key);
  // None without data.
  SkeletalState* State() const { return data_ ? state_.get() : nullptr; }

  // Takes the place of what the track played; `completed` is called whenever the clip reaches its end.
  void Play(int track, std::string_view clip, bool loop, std::function<void()> completed = nullptr);
  // Loops from the start on.
  void SetClip(const std::string& clip) { Play(0, clip, true); }
  void ClearTracks();
  void SetTimeScale(float scale);
  // How large it is drawn.
  void SetZoom(float zoom) {
    zoom_ = zoom;
    Changed();
  }
  // What loops stands still once nobody has touched the screen for so long, so that it need not be drawn; 0 for never.
  void SetRests(float seconds) { rests_ = seconds; }
  // What was set shows at once, not only in the next frame.
  void Refresh();

  Vec2 Wanted(float width) override { return {}; }
  void OnTick() override;
  void OnPaint(Painter& painter) override;

 private:
  void Show();

  std::shared_ptr<const SkeletalData> data_;
  std::unique_ptr<SkeletalState> state_;
  std::vector<SkeletalState::Posed> drawn_;
  float zoom_ = 1, rests_ = 0, untouched_ = 0;
  bool resting_ = false;
};

}  // namespace engine
