/*
 * Plays clips on a SkeletalState and paints the pictures of its pose around the element's middle.
 * state_ exists from the constructor on, so calls need no check for data. OnTick advances it and
 * asks for a repaint only when the pose differs from drawn_, the copy that Show took last.
 */
#include "engine/ui/Skeletal.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/render/DrawList.h"
#include "engine/ui/UiSources.h"

namespace engine {

Skeletal::Skeletal() : state_(std::make_unique<SkeletalState>()) {}
Skeletal::~Skeletal() = default;

void Skeletal::SetData(std::shared_ptr<const SkeletalData> data) {
  data_ = std::move(data);
  // The time scale outlives the change of data; what the tracks played does not.
  const float scale = state_->TimeScale();
  state_ = std::make_unique<SkeletalState>(data_);
  state_->SetTimeScale(scale);
  Refresh();
}

void Skeletal::SetKey(const std::string& key) {
  SetData(UiSources::FindSkeletal(key));
}

void Skeletal::Play(int track, std::string_view clip, bool loop, std::function<void()> completed) {
  state_->Play(track, clip, loop, std::move(completed));
  Refresh();
}
void Skeletal::ClearTracks() {
  state_->ClearTracks();
  Refresh();
}
void Skeletal::SetTimeScale(float scale) {
  state_->SetTimeScale(scale);
}

void Skeletal::Refresh() {
  // No time passes here, and the wait for rest starts over.
  state_->Advance(0);
  untouched_ = 0;
  resting_ = false;
  Show();
}

void Skeletal::Show() {
  drawn_.assign(state_->Pose().begin(), state_->Pose().end());
  Changed();
}

void Skeletal::OnTick() {
  if (!state_->Moving()) return;
  untouched_ = Input::PointerPressed() || Input::PointerHeld() ? 0 : untouched_ + Clock::DeltaTime();
  // Being tired doesn't stop it yet: it runs on until Advance returns true, and only then are
  // ticks skipped. A touch sets untouched_ to 0 and it goes on.
  const bool tired = rests_ > 0 && untouched_ > rests_;
  if (tired && resting_) return;
  // It stops where its clip begins.
  resting_ = state_->Advance(Clock::DeltaTime()) && tired;
  // Many clips stand still for most of their time.
  if (!std::ranges::equal(state_->Pose(), drawn_)) Show();
}

void Skeletal::OnPaint(Painter& painter) {
  DrawList& list = painter.list;
  const Transform2 own = list.CurrentTransform();
  const Transform2 middle = own * Transform2::Move(Object().LocalRect().Centre()) * Transform2::Scale({zoom_, zoom_});
  const Paint paint = GetPaint();
  for (const SkeletalState::Posed& part : state_->Pose()) {
    const Sprite sprite = UiSources::FindSprite(part.picture);
    if (!sprite) continue;
    // A size of (100, 100) draws a picture of 200 x 50 at 100 x 50.
    const Vec2 native{sprite.width, sprite.height};
    // A single number is the longer side.
    const Vec2 size = part.size == Vec2{}          ? native
                      : part.size.x == part.size.y ? native * (part.size.x / std::max(native.x, native.y))
                                                   : part.size;
    list.SetTransform(middle * part.place);
    list.Draw(sprite, {-size.x / 2, -size.y / 2, size.x, size.y}, {part.colour * paint.colour, paint.grey});
  }
  list.SetTransform(own);
}

}  // namespace engine
