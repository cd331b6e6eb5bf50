/*
 * Draws a frame's sprites as copies of cells on one page, each cell painted when its sprite is
 * first seen at that lean and zoom. Begin sets the projection and scales, Add culls things and
 * turns them into items, and Draw finds or paints their cells, sorts the items and hands quads to
 * the list. Cells outlive the frame, so cells_ and the contents of page_ must go together. What
 * finds no room on the page is drawn straight from its texture.
 */
#include "engine/render/Stage.h"

#include "engine/render/DrawList.h"
#include "engine/render/StillGround.h"
#include "engine/render/Surroundings.h"

namespace engine {

namespace {

// Half the height of view, in units, at which sprites are copied exactly. At others they are stretched a little.
constexpr float kRestingSize = 13;

// Things of this order and of higher ones may move.
constexpr int kMoving = -12;

// Degrees from one painted lean to the next: fine where figures walk and fight, coarse where they tumble.
constexpr float kFine = 2, kCoarse = 10, kFineUpTo = 24;
// A step is 2 degrees up to 24 and 10 beyond, so 37 degrees give 12 + 1 = 13 steps, which LeanOf
// turns back into 34.
int LeanStep(float degrees) {
  const float fine = std::min(std::abs(degrees), kFineUpTo), rest = std::abs(degrees) - fine;
  const int steps = int(std::lround(fine / kFine)) + int(std::lround(rest / kCoarse));
  return degrees < 0 ? -steps : steps;
}
float LeanOf(int step) {
  const float fine = std::min(float(std::abs(step)), kFineUpTo / kFine), rest = float(std::abs(step)) - fine;
  return (step < 0 ? -1.f : 1.f) * (fine * kFine + rest * kCoarse);
}

}  // namespace

Stage::Stage() : ground_(std::make_unique<StillGround>()) {}
Stage::~Stage() = default;

void Stage::Begin(const Camera& camera, const Surroundings* surroundings) {
  camera_ = camera;
  surroundings_ = surroundings;
  project_ = Projection(camera);
  unit_ = project_.x.Length();
  resting_ = camera.pixels.y / (2 * kRestingSize);
  // A camera looking down at 60 degrees gives 1, one from straight above about 1.15. Values next
  // to 1 become exactly 1, so rounding errors do not stretch flat things.
  flatness_ = std::max(-camera.Forward().y, 0.f) / std::sin(60 * kDegrees);
  if (std::abs(flatness_ - 1) < 1e-3f) flatness_ = 1;
  items_.clear();
}

void Stage::Add(const Sprite& sprite, const Thing& thing) {
  const float alpha = thing.tint.a * thing.pose.alpha;
  if (!sprite || alpha <= 0) return;
  float unit = unit_ * thing.scale;
  Vec2 ground = project_(thing.position);
  // Drawing goes by rising depth, so what is lower on the screen, or has a smaller z in
  // perspective, gets the greater value.
  float depth = -ground.y;
  if (!camera_.orthographic) {
    const Vec3 seen = camera_.WorldToScreen(thing.position);
    if (seen.z <= camera_.nearPlane) return;
    ground = {seen.x, seen.y};
    depth = -seen.z;
    unit = camera_.PixelsPerUnit(seen.z) * thing.scale;
  }
  if (!(unit > 0)) return;
  // Width plus height is at least the diagonal, which covers any lean; the extra unit leaves room
  // for the pose's rise and advance.
  const float reach = unit / thing.density * (sprite.width + sprite.height) + unit;
  if (ground.x < -reach || ground.x > camera_.pixels.x + reach || ground.y < -reach ||
      ground.y > camera_.pixels.y + reach) {
    return;
  }
  const Pose& pose = thing.pose;
  const Vec2 way = project_.x * thing.facing.x + project_.z * thing.facing.y;
  // No sprite is painted larger than it is; closer views stretch it.
  const float wanted = std::round(std::log2(unit / resting_) * 4),
              most = std::floor(std::log2(thing.density / resting_) * 4);
  // Zoom counts quarters of a doubling, and its limit never falls below 0, the resting size. With
  // 80 pixels at rest, density 128 allows floor(2.71) = 2; a unit of 160 asks for 4, gets 2, and a
  // factor of about 1.41 is left to grow.
  const int zoom = int(std::clamp(std::min(wanted, std::max(most, 0.f)), -100.f, 100.f));
  const float left = unit / (resting_ * std::exp2(float(zoom) / 4));
  const Colour tint = thing.tint.WithAlpha(alpha);
  items_.push_back({sprite, thing.density, LeanStep(thing.facing.x < -0.01f ? -pose.lean : pose.lean), zoom,
                    std::abs(left - 1) < 1e-4f ? 1 : left, thing.stretch, thing.flat ? flatness_ : 1, thing.order,
                    tint != Colour{}, depth, ground + project_.y * pose.rise + way * pose.advance, tint, nullptr});
}

const Stage::Cell* Stage::CellOf(const Item& item, DrawList& list) {
  const Sprite& s = item.sprite;
  const auto whole = [](float value) { return std::uint64_t(std::uint16_t(std::lround(value))); };
  // Zoom and lean take a byte each, offset by 128 to be positive. Tint, grow, stretch and squash
  // are left out, as they are applied when the cell is copied.
  const Key key{s.texture.get(), whole(s.x) << 48 | whole(s.y) << 32 | whole(s.width) << 16 | whole(s.height),
                whole(item.density * 8) << 32 | whole(s.pivot.x * 1000) << 48 | std::uint64_t(item.zoom + 128) << 8 |
                    std::uint64_t(item.lean + 128)};
  const auto found = cells_.find(key);
  if (found != cells_.end()) return &found->second;

  const float scale = resting_ * std::exp2(float(item.zoom) / 4) / item.density;
  const Transform2 turn = Transform2::Turn(-LeanOf(item.lean));
  // The sprite round its foot, in pixels of the screen.
  const Vec2 size = Vec2{s.width, s.height} * scale, low = -(s.pivot * size), high = low + size;
  Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
  for (const Vec2 corner : {low, Vec2{high.x, low.y}, high, Vec2{low.x, high.y}}) {
    const Vec2 at = turn.Direction(corner);
    min = {std::min(min.x, at.x), std::min(min.y, at.y)};
    max = {std::max(max.x, at.x), std::max(max.y, at.y)};
  }
  // Rounded outwards to whole pixels with one to spare: -20.3 to 20.3 becomes -22 to 22, a width
  // of 44. A whole min lets the copy land exactly on the screen's pixels.
  min = {std::floor(min.x) - 1, std::floor(min.y) - 1};
  max = {std::ceil(max.x) + 1, std::ceil(max.y) + 1};
  const int width = int(max.x - min.x), height = int(max.y - min.y);
  int x = 0, y = 0;
  if (!page_.Place(width, height, x, y)) return nullptr;

  // The canvas counts upwards, sprites from the top.
  DrawList& page = page_.Painter(list);
  page.SetTransform(Transform2::Move({float(x) - min.x, float(page_.Height() - y - height) - min.y}) * turn);
  // Replaces what is there, so that a frame drawn twice stays the same.
  page.Draw(s, {low.x, low.y, size.x, size.y}, {.solid = true});
  // Map nodes stay where they are when others are added, so items may keep this pointer until
  // cells_ is cleared.
  return &cells_.emplace(key, Cell{float(x), float(y), float(width), float(height), min, s.texture}).first->second;
}

void Stage::DrawStraight(const Item& item, DrawList& list) const {
  const float scale = resting_ * std::exp2(float(item.zoom) / 4) * item.grow / item.density;
  const Vec2 size = Vec2{item.sprite.width * item.stretch, item.sprite.height * item.squash} * scale,
             low = -(item.sprite.pivot * size);
  const Transform2 before = list.CurrentTransform();
  list.SetTransform(Transform2::Move(item.foot) * Transform2::Turn(-LeanOf(item.lean)));
  list.Draw(item.sprite, {low.x, low.y, size.x, size.y}, {item.tint});
  list.SetTransform(before);
}

void Stage::Draw(DrawList& list) {
  // Cells painted for another resting scale have the wrong size. This counts on a new page not
  // being reported as kept: only the branch below drops the old cells and notes the new scale.
  if (paintedFor_ != resting_) {
    // Room for some four hundred poses, however many pixels they have.
    const int side = std::clamp(int(resting_ * 48), 512, 4096);
    page_ = CanvasPage(side, resting_ > 110 ? side : side / 2);
  }
  if (!page_.Kept(list)) {
    cells_.clear();
    paintedFor_ = resting_;
    drawn_ = 0;
  }
  ++drawn_;
  bool room = true;
  const auto find = [&] {
    room = true;
    for (Item& item : items_) {
      item.cell = CellOf(item, list);
      room &= item.cell != nullptr;
    }
  };
  find();
  // Old poses make room for new ones; but a view that never fits would be painted anew for every frame.
  if (!room && drawn_ > 60) {
    // Clearing leaves the items' pointers without their cells, hence the second find.
    cells_.clear();
    page_.Wipe(list);
    drawn_ = 0;
    find();
  }

  order_.resize(items_.size());
  for (std::uint32_t i = 0; i < order_.size(); ++i) order_[i] = i;
  std::sort(order_.begin(), order_.end(), [this](std::uint32_t a, std::uint32_t b) {
    const Item &x = items_[a], &y = items_[b];
    if (x.order != y.order) return x.order < y.order;
    if (x.tinted != y.tinted) return x.tinted;
    return x.depth != y.depth ? x.depth < y.depth : a < b;
  });
  static std::vector<DrawList::Quad> quads;
  const auto tell = [&](const Item& item) {
    const Cell& c = *item.cell;
    const float across = item.grow * item.stretch, up = item.grow * item.squash;
    Vec2 corner = item.foot + c.corner * Vec2{across, up};
    if (item.grow == 1) corner = {std::round(corner.x), std::round(corner.y)};
    // The page counts from the top, so reading starts at the cell's lower edge and goes up: a cell
    // at y 20 with height 40 starts at 60.
    quads.push_back({{corner.x, corner.y, c.width * across, c.height * up},
                     {c.x, c.y + c.height},
                     {c.width, 0},
                     {0, -c.height},
                     list.Tinted({item.tint}, false)});
  };
  std::size_t i = 0;
  if (surroundings_) {
    quads.clear();
    // Sorted by order, the still things come first. One without a cell ends this run, because
    // quads can only copy from the page; it and the rest follow in the loop below.
    for (; i < order_.size() && items_[order_[i]].order < kMoving && items_[order_[i]].cell; ++i)
      tell(items_[order_[i]]);
    ground_->Draw(list, camera_, *surroundings_, page_.Picture(), quads);
  }
  while (i < order_.size()) {
    const bool tinted = items_[order_[i]].tinted;
    quads.clear();
    for (; i < order_.size() && items_[order_[i]].tinted == tinted; ++i) {
      const Item& item = items_[order_[i]];
      if (item.cell) {
        tell(item);
        continue;
      }
      // What was gathered so far lies beneath this item, so it must go out first.
      list.Quads(page_.Picture(), quads);
      quads.clear();
      DrawStraight(item, list);
    }
    list.Quads(page_.Picture(), quads);
  }
}

}  // namespace engine
