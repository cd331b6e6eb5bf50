/*
 * Finds which parts of the screen differ from the frame before, so that only those need drawing.
 * Each tile gets a running sum of everything that touches it, in drawing order, and a tile whose
 * sum differs from last time has changed. Sums can't see new pixels inside a texture, so
 * FindRenewed collects those areas first and Tell marks the tiles that show them. Gather then
 * joins the marked tiles into a few rectangles.
 */
#include "engine/render/ShownTiles.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/render/DrawList.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

constexpr std::uint64_t kSpread = 0x9e3779b97f4a7c15;

// The result depends on the order of the values, so two overlapping pieces that swap places change
// the sum. The shift brings high bits down, as a multiplication carries upwards only.
std::uint64_t Mix(std::uint64_t sum, std::uint64_t value) {
  sum = (sum ^ value) * kSpread;
  return sum ^ sum >> 29;
}

// Takes the raw bytes eight at a time and fills up the rest with zeros: 20 bytes make two words
// and a half one. Types with padding don't belong here, since stray bytes would make equal values
// differ.
template <class T>
std::uint64_t MixAll(std::uint64_t sum, const T& value) {
  const char* at = reinterpret_cast<const char*>(&value);
  std::size_t left = sizeof value;
  for (; left >= 8; left -= 8, at += 8) {
    std::uint64_t word = 0;
    std::memcpy(&word, at, 8);
    sum = Mix(sum, word);
  }
  std::uint64_t rest = 0;
  std::memcpy(&rest, at, left);
  return left ? Mix(sum, rest) : sum;
}

}  // namespace

ShownTiles::Band ShownTiles::Band::With(const Band& other) const {
  return {std::min(left, other.left), std::max(right, other.right), std::min(top, other.top),
          std::max(bottom, other.bottom)};
}

// Call it once for each frame, as every call compares with the one before. The returned areas last
// until the next call.
const std::vector<Rect>& ShownTiles::Compare(const DrawList& list, int width, int height) {
  const bool isNew = width != width_ || height != height_;
  width_ = width, height_ = height;
  columns_ = (width + kTile - 1) / kTile, rows_ = (height + kTile - 1) / kTile;
  const auto count = static_cast<std::size_t>(columns_ * rows_);
  // The last frame's sums move to before_, and the older buffer is used again. After a change of
  // size the old sums belong to other tiles, which does no harm because every tile is marked
  // anyway.
  std::swap(now_, before_);
  now_.assign(count, 0);
  before_.resize(count);
  changed_.assign(count, isNew);
  FindRenewed(list);
  Tell(list);
  for (std::size_t i = 0; i < count; ++i) changed_[i] |= now_[i] != before_[i];
  Gather();
  return areas_;
}

void ShownTiles::FindRenewed(const DrawList& list) {
  renewed_.clear();
  for (const auto& texture : list.textures_) {
    for (const auto& part : texture->written_)
      renewed_.push_back({texture.get(), {float(part.x), float(part.y), float(part.width), float(part.height)}});
  }
  for (const auto& canvas : list.canvases_) {
    const float width = float(canvas.texture->width_), height = float(canvas.texture->height_);
    // A wiped canvas counts as new all over, even where nothing is painted afterwards.
    if (canvas.list->wipe_) renewed_.push_back({canvas.texture.get(), {0, 0, width, height}});
    for (const auto& command : canvas.list->commands_) {
      const float* box = command.bounds;
      // Bounds count from the bottom and texture areas from the top: in a canvas 100 high, a box
      // from 10 to 30 starts at 70.
      renewed_.push_back({canvas.texture.get(), {box[0], height - box[3], box[2] - box[0], box[3] - box[1]}});
    }
  }
}

void ShownTiles::Tell(const DrawList& list) {
  for (const auto& command : list.commands_) {
    const auto& state = command.state;
    // What the whole command shares is summed once and starts the sum of each of its pieces.
    // Textures enter by address only; new contents at the same address are left to renewed_.
    std::uint64_t way =
        Mix(reinterpret_cast<std::uintptr_t>(state.texture), reinterpret_cast<std::uintptr_t>(state.mask));
    way = Mix(way, std::uint64_t(state.level) | std::uint64_t(state.grey) << 8 | std::uint64_t(state.solid) << 16 |
                       std::uint64_t(state.cut) << 17);
    way = Mix(MixAll(way, command.depth), std::uint64_t(command.order));
    if (state.holes) {
      // The number is one higher than the index, so that 0 can mean no holes.
      const auto& holes = list.holes_[state.holes - 1u];
      way = MixAll(MixAll(MixAll(Mix(way, holes.count), holes.boxes), holes.radii), holes.softness);
    }
    const auto isIn = [&](const Renewed& each) { return each.texture == state.texture || each.texture == state.mask; };
    const bool isRenewed = std::ranges::any_of(renewed_, isIn);

    // Quads have six corners, and everything else comes in sixes too.
    for (std::uint32_t i = command.firstIndex; i < command.firstIndex + command.indexCount; i += 6) {
      const std::uint32_t* corners = &list.indices_[i];
      Vec2 min = list.vertices_[corners[0]].at, max = min, from = list.vertices_[corners[0]].uv, to = from;
      std::uint64_t sum = way;
      for (int corner = 0; corner < 6; ++corner) {
        // Corners shared by a quad's two triangles count once: 0 1 2 0 2 3 adds four vertices, not
        // six.
        if (corner > 2 && (corners[corner] == corners[0] || corners[corner] == corners[2])) continue;
        const auto& vertex = list.vertices_[corners[corner]];
        sum = MixAll(sum, vertex);
        min = {std::min(min.x, vertex.at.x), std::min(min.y, vertex.at.y)};
        max = {std::max(max.x, vertex.at.x), std::max(max.y, vertex.at.y)};
        from = {std::min(from.x, vertex.uv.x), std::min(from.y, vertex.uv.y)};
        to = {std::max(to.x, vertex.uv.x), std::max(to.y, vertex.uv.y)};
      }
      const Band tiles = TilesOf(min, max);
      for (int row = tiles.top; row < tiles.bottom; ++row) {
        std::uint64_t* shown = &now_[static_cast<std::size_t>(row * columns_)];
        for (int column = tiles.left; column < tiles.right; ++column) shown[column] = Mix(shown[column], sum);
      }
      if (!isRenewed) continue;
      for (const Renewed& each : renewed_) {
        if (!isIn(each)) continue;
        const Rect& area = each.area;
        if (each.texture == state.texture) {
          // The spare pixel on each side is for smoothing, which may draw on a neighbouring texel.
          if (area.x > to.x + 1 || area.y > to.y + 1 || area.Max().x < from.x - 1 || area.Max().y < from.y - 1)
            continue;
          // A picture that stands upright shows what is new at the same place as the texture.
          const auto &left = list.vertices_[corners[0]], &right = list.vertices_[corners[1]];
          const bool isUpright = !command.turned && left.at.x == min.x && left.at.y == min.y && right.at.x == max.x &&
                                 left.uv.x == from.x && left.uv.y == to.y && right.uv.x == to.x && right.uv.y == to.y;
          // A piece showing a single texel has no extent to divide by; it falls through and is
          // marked whole.
          if (isUpright && to.x > from.x && to.y > from.y) {
            const Vec2 scale{(max.x - min.x) / (to.x - from.x), (max.y - min.y) / (to.y - from.y)};
            // For a picture at twice its size, with its low edge at 100 and texture rows 0 to 50,
            // new rows 10 to 20 cover 160 to 180, or 158 to 182 with the spare pixel.
            Mark(TilesOf({min.x + (area.x - 1 - from.x) * scale.x, min.y + (to.y - area.Max().y - 1) * scale.y},
                         {min.x + (area.Max().x + 1 - from.x) * scale.x, min.y + (to.y - area.y + 1) * scale.y}));
            continue;
          }
        }
        // For masks and for turned or otherwise uneven pieces the exact place isn't worked out, so
        // all their tiles are marked.
        Mark(tiles);
      }
    }
  }
}

// Turns pixels counted from the bottom into tiles counted from the top. Right and bottom are one
// past the last tile, and a box off the screen gives an empty band.
ShownTiles::Band ShownTiles::TilesOf(Vec2 min, Vec2 max) const {
  // Clamped before the conversion, as a float too large for an int has no defined result.
  const auto tile = [](float pixel, int most) { return int(std::clamp(pixel / kTile, 0.f, float(most))); };
  // Smooth edges reach a little farther.
  const float left = min.x - 1, right = max.x + 1, top = float(height_) - max.y - 1,
              bottom = float(height_) - min.y + 1;
  if (right <= 0 || bottom <= 0 || left >= float(width_) || top >= float(height_)) return {0, 0, 0, 0};
  // Adding a tile before rounding down gives the end: an edge at 2.5 tiles ends at 3.
  return {tile(left, columns_), tile(right + kTile, columns_), tile(top, rows_), tile(bottom + kTile, rows_)};
}

void ShownTiles::Mark(const Band& tiles) {
  for (int row = tiles.top; row < tiles.bottom; ++row) {
    const auto first = changed_.begin() + row * columns_;
    std::fill(first + tiles.left, first + tiles.right, 1);
  }
}

// Each row is one band; bands are joined until there are few, and where hardly anything is drawn for nothing.
void ShownTiles::Gather() {
  bands_.clear();
  for (int row = 0; row < rows_; ++row) {
    const auto first = changed_.begin() + row * columns_, end = first + columns_;
    const auto left = std::find(first, end, 1);
    if (left == end) continue;
    // The band reaches to the last changed tile and takes in unchanged ones between. The search
    // needs no bound, since `left` has found one.
    int right = columns_;
    while (!first[right - 1]) --right;
    bands_.push_back({int(left - first), right, row, row + 1});
  }
  while (bands_.size() > 1) {
    // Counts the tiles that a joined band would cover and neither band does now. It reads the band
    // that follows, so the search below must leave out the last one.
    const auto wasted = [&](const Band& band) {
      const Band& next = *(&band + 1);
      return band.With(next).Size() - band.Size() - next.Size();
    };
    const auto best = std::min_element(bands_.begin(), bands_.end() - 1,
                                       [&](const Band& a, const Band& b) { return wasted(a) < wasted(b); });
    constexpr int kWorthACall = 6;
    // Above kMostAreas the cheapest pair is joined at whatever cost; from there on, only while it
    // wastes no more than 6 tiles. Only neighbours are joined, so the bands never share a row and
    // the areas never overlap.
    if (bands_.size() <= kMostAreas && wasted(*best) > kWorthACall) break;
    *best = best->With(best[1]);
    bands_.erase(best + 1);
  }
  areas_.clear();
  for (const Band& band : bands_) {
    // The last column and row may stick out of the screen and are cut to its size.
    const int right = std::min(band.right * kTile, width_), bottom = std::min(band.bottom * kTile, height_);
    areas_.push_back({float(band.left * kTile), float(height_ - bottom), float(right - band.left * kTile),
                      float(bottom - band.top * kTile)});
  }
}

}  // namespace engine
