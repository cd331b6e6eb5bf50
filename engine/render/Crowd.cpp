#include "engine/render/Crowd.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

constexpr int kPageWidth = 4096, kPageHeight = 2048;
// Degrees from one painted lean to the next: fine where figures walk and fight, coarse where they tumble.
int LeanStep(float degrees) {
  const float fine = std::min(std::abs(degrees), 24.f), rest = std::abs(degrees) - fine;
  const int steps = int(std::lround(fine / 1.5f)) + int(std::lround(rest / 6));
  return degrees < 0 ? -steps : steps;
}
float LeanOf(int step) {
  const int size = std::abs(step);
  const float degrees = size <= 16 ? float(size) * 1.5f : 24 + float(size - 16) * 6;
  return step < 0 ? -degrees : degrees;
}

}  // namespace

int Crowd::Register(const Prototype& prototype) {
  int number = Find(prototype.name);
  if (number < 0) {
    number = int(prototypes_.size());
    for (std::size_t i = 0; i < prototypes_.size(); ++i) {
      if (prototypes_[i].name.empty()) number = int(i);
    }
    if (number == int(prototypes_.size())) prototypes_.emplace_back();
  }
  prototypes_[std::size_t(number)] = prototype;
  // Repainted when next drawn.
  paintedBy_ = 0;
  return number;
}

int Crowd::Find(std::string_view name) const {
  for (std::size_t i = 0; i < prototypes_.size(); ++i) {
    if (prototypes_[i].name == name && !name.empty()) return int(i);
  }
  return -1;
}

void Crowd::Remove(int id) {
  Instance& instance = instances_[Index(id)];
  if (instance.prototype < 0) return;
  instance = {};
  animations_[2 * Index(id)] = animations_[2 * Index(id) + 1] = {};
  free_.push_back(id);
  --count_;
}

void Crowd::RemovePrototype(int prototype) {
  for (std::size_t i = 0; i < instances_.size(); ++i) {
    if (instances_[i].prototype == prototype) Remove(int(i) + 1);
  }
  prototypes_[std::size_t(prototype)] = {};
}

void Crowd::Clear() {
  instances_.clear();
  animations_.clear();
  controls_.clear();
  free_.clear();
  count_ = 0;
}

int Crowd::Add(int prototype, Vec3 position) {
  int id = int(instances_.size()) + 1;
  if (free_.empty()) {
    instances_.emplace_back();
    animations_.resize(animations_.size() + 2);
    controls_.resize(controls_.size() + 4);
  } else {
    id = free_.back();
    free_.pop_back();
  }
  Instance& instance = instances_[Index(id)];
  instance.prototype = prototype;
  instance.position = position;
  const auto control = controls_.begin() + std::ptrdiff_t(4 * Index(id));
  std::fill(control, control + 4, 0.0);
  control[2] = 1;
  ++count_;
  return id;
}

void Crowd::Face(int id, Vec2 direction) {
  const Vec2 way = direction.Normalised();
  if (way == Vec2{}) return;
  controls_[4 * Index(id) + 2] = way.x;
  controls_[4 * Index(id) + 3] = way.y;
}

void Crowd::Start(int id, const Clip& clip, double now, float speed, float transition, float offset) {
  const std::size_t i = Index(id);
  animations_[2 * i + 1] = animations_[2 * i];
  animations_[2 * i] = {&clip, now - (speed > 0 ? offset / speed : 0), speed};
  controls_[4 * i] = now;
  controls_[4 * i + 1] = transition;
}

void Crowd::SetSpeed(int id, float speed, double now) {
  Animation& a = animations_[2 * Index(id)];
  // What has been played stays played.
  const double played = (now - a.start) * a.speed;
  a.start = speed > 0 ? now - played / speed : now;
  a.speed = speed;
}

const Crowd::Cell* Crowd::CellOf(int prototype, int lean, int zoom, float pixelsPerUnit, DrawList& list) {
  const std::uint32_t key = std::uint32_t(prototype) << 16 | std::uint32_t(zoom + 128) << 8 | std::uint32_t(lean + 128);
  const auto found = cells_.find(key);
  if (found != cells_.end()) return &found->second;

  const Prototype& p = prototypes_[std::size_t(prototype)];
  const float scale = pixelsPerUnit / p.density;
  const Transform2 turn = Transform2::Turn(-LeanOf(lean));
  // The sprite round its foot, in pixels of the screen.
  const Vec2 size = Vec2{p.sprite.width, p.sprite.height} * scale, low = -(p.sprite.pivot * size), high = low + size;
  Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
  for (const Vec2 corner : {low, Vec2{high.x, low.y}, high, Vec2{low.x, high.y}}) {
    const Vec2 at = turn.Direction(corner);
    min = {std::min(min.x, at.x), std::min(min.y, at.y)};
    max = {std::max(max.x, at.x), std::max(max.y, at.y)};
  }
  min = {std::floor(min.x) - 1, std::floor(min.y) - 1};
  max = {std::ceil(max.x) + 1, std::ceil(max.y) + 1};
  const int width = int(max.x - min.x), height = int(max.y - min.y);
  if (width <= 0 || height <= 0 || width > kPageWidth || height > kPageHeight || !p.sprite) return nullptr;
  if (penX_ + width > kPageWidth) {
    penX_ = 0;
    penY_ += rowHeight_;
    rowHeight_ = 0;
  }
  if (penY_ + height > kPageHeight) return nullptr;
  const int x = penX_, y = penY_;
  penX_ += width;
  rowHeight_ = std::max(rowHeight_, height);

  // The canvas counts upwards, sprites from the top.
  DrawList& page = list.Into(page_);
  page.SetTransform(Transform2::Move({float(x) - min.x, float(kPageHeight - y - height) - min.y}) * turn);
  // Replaces what is there, so that a frame drawn twice stays the same.
  page.Draw(p.sprite, {low.x, low.y, size.x, size.y}, {.solid = true});
  return &cells_.emplace(key, Cell{float(x), float(y), float(width), float(height), min}).first->second;
}

void Crowd::Draw(DrawList& list, const Camera& camera, double now) {
  if (!count_) return;
  const float resting = camera.pixels.y / restingView_, unit = camera.PixelsPerUnit(Distance(camera.position, {}));
  if (unit <= 0 || resting <= 0) return;
  const int zoom = int(std::lround(std::log2(unit / resting) * 4));
  const float painted = resting * std::exp2(float(zoom) / 4);
  // Exactly 1 while nothing is zoomed.
  const float grow = std::abs(unit / painted - 1) < 1e-4f ? 1 : unit / painted;
  const Projection project(camera);
  const Rect clip = list.Clip();
  const float left = std::max(0.f, clip.x), bottom = std::max(0.f, clip.y);
  const float right = std::min(camera.pixels.x, clip.x + clip.width),
              top = std::min(camera.pixels.y, clip.y + clip.height);

  if (!page_) page_ = Texture::Canvas(kPageWidth, kPageHeight);
  for (int attempt = 0; attempt < 2; ++attempt) {
    if (paintedBy_ != Graphics::Generation() || attempt) {
      // A new driver, a new picture, or no room left: all is painted again.
      paintedBy_ = Graphics::Generation();
      cells_.clear();
      penX_ = penY_ = rowHeight_ = 0;
      list.Into(page_).Wipe();
    }
    bool full = false;
    figures_.clear();
    for (std::size_t i = 0; i < instances_.size() && !full; ++i) {
      const Instance& instance = instances_[i];
      if (instance.prototype < 0 || !instance.shown) continue;
      const Vec2 foot = project(instance.position);
      const float reach = unit * 3 * instance.scale;
      if (foot.x < left - reach || foot.x > right + reach || foot.y < bottom - reach || foot.y > top + reach) continue;

      Pose pose;
      const Animation* animation = &animations_[2 * i];
      const double* control = &controls_[4 * i];
      if (animation->clip) {
        pose = PoseOf(*animation->clip, float((now - animation->start) * animation->speed));
        const double passed = now - control[0];
        if (passed < control[1] && animation[1].clip) {
          const Pose before = PoseOf(*animation[1].clip, float((now - animation[1].start) * animation[1].speed));
          pose = Blend(before, pose, float(passed / control[1]));
        }
      }
      if (pose.alpha <= 0 || instance.tint.a <= 0) continue;
      const Vec2 facing{float(control[2]), float(control[3])};
      const int lean = LeanStep(facing.x < -0.01f ? -pose.lean : pose.lean);
      const Prototype& prototype = prototypes_[std::size_t(instance.prototype)];
      const Cell* cell = CellOf(instance.prototype, lean, zoom, painted, list);
      if (!cell) {
        full = prototype.sprite && attempt == 0;
        continue;
      }
      const Vec2 at = foot + project.y * pose.rise + (project.x * facing.x + project.z * facing.y) * pose.advance;
      const Colour tint = instance.tint.WithAlpha(instance.tint.a * pose.alpha);
      const std::uint32_t colour = DrawList::Pack(tint * list.Tint());
      figures_.push_back({-foot.y, cell, at, grow * instance.scale, colour,
                          prototype.flat  ? 0
                          : colour == ~0u ? 2
                                          : 1});
    }
    if (!full) break;
  }

  std::sort(figures_.begin(), figures_.end(), [](const Figure& a, const Figure& b) {
    if (a.group != b.group) return a.group < b.group;
    return a.depth != b.depth ? a.depth < b.depth : a.foot.x < b.foot.x;
  });
  static std::vector<DrawList::Quad> quads;
  for (std::size_t i = 0; i < figures_.size();) {
    const int group = figures_[i].group;
    quads.clear();
    for (; i < figures_.size() && figures_[i].group == group; ++i) {
      const Figure& f = figures_[i];
      const Cell& c = *f.cell;
      Vec2 corner = f.foot + c.corner * f.grow;
      if (f.grow == 1) corner = {std::round(corner.x), std::round(corner.y)};
      quads.push_back({{corner.x, corner.y, c.width * f.grow, c.height * f.grow},
                       {c.x, c.y + c.height},
                       {c.width, 0},
                       {0, -c.height},
                       f.colour});
    }
    list.Quads(page_, quads);
  }
}

}  // namespace engine
