/*
 * Records drawing as vertices, indices and commands. A drawing call packs its tinted colour, opens
 * a command with Begin, adds shapes and closes it with End, which drops the command if nothing was
 * left of it. Clipping cuts the shapes here, while masks travel as extra coordinates in the
 * vertices. Transform, tint, order, clip and mask are read at the moment of the call, so they must
 * be set before it, and pushes need their pops. Two finished lists can be compared to learn what
 * changed.
 */
#include "engine/render/DrawList.h"

#include <algorithm>
#include <cstring>

#include "engine/render/CanvasPage.h"
#include "engine/render/PaintBox.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

// Bounds start inverted, with this as minimum and its negative as maximum, so the first point
// covered sets both sides.
constexpr float kHuge = 1e6f;

// A vertex at part t of the way, for cutting edges. Colours are packed, so their four bytes are
// mixed one by one and rounded: 0 and 255 at t = 0.5 give 128.
DrawList::Vertex Between(const DrawList::Vertex& a, const DrawList::Vertex& b, float t) {
  const auto mix = [t](std::uint32_t from, std::uint32_t to) {
    std::uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8) {
      const float x = float(from >> shift & 255), y = float(to >> shift & 255);
      mixed |= std::uint32_t(x + (y - x) * t + 0.5f) << shift;
    }
    return mixed;
  };
  return {Lerp(a.at, b.at, t), Lerp(a.uv, b.uv, t), Lerp(a.mask, b.mask, t),
          a.colour == b.colour ? a.colour : mix(a.colour, b.colour)};
}

// Pictures that serve as masks, as white with their alpha.
struct MaskPage {
  CanvasPage page{1024, 1024};
  struct Entry {
    Sprite shape, white;
  };
  std::vector<Entry> entries;

  // Looks the picture up by texture, corner and width, and paints a white copy when it is new. The
  // copy stays on the page for later frames.
  Sprite Find(const Sprite& shape, DrawList& list) {
    // Once the page has been wiped, the remembered places show nothing.
    if (!page.Kept(list)) entries.clear();
    for (const Entry& e : entries) {
      const Sprite& s = e.shape;
      if (s.texture == shape.texture && s.x == shape.x && s.y == shape.y && s.width == shape.width) return e.white;
    }
    // No mask is shown larger than this by much.
    const float scale = std::min(1.f, 400 / std::max(shape.width, shape.height));
    // A picture of 800 by 200 is scaled by 0.5 and takes 400 by 100 pixels; one below 400 keeps
    // its size.
    const int width = int(std::ceil(shape.width * scale)), height = int(std::ceil(shape.height * scale));
    int x = 0, y = 0;
    // One more pixel on each side keeps filtering from reaching the neighbours. Room is not given
    // back piece by piece, so a full page is emptied as a whole.
    if (!page.Place(width + 2, height + 2, x, y)) {
      entries.clear();
      page.Wipe(list);
      page.Place(width + 2, height + 2, x, y);
    }
    DrawList& painter = page.Painter(list);
    // Places count from the top and painting from the bottom: on a page 1024 high, y = 0 and a
    // height of 100 give 923.
    const Rect area{float(x + 1), float(page.Height() - y - 1 - height), float(width), float(height)};
    // The solid white supplies the colour, and the cut then leaves only the picture's alpha in it.
    painter.Draw(PaintBox::Shared().White(), area, {.solid = true});
    painter.CutOut(shape, area);
    Sprite white{page.Picture(), float(x + 1), float(y + 1), float(width), float(height)};
    white.white = true;
    entries.push_back({shape, white});
    return white;
  }
};

// Of the one white picture, far from its edges.
Vec2 WhiteSpot(const Sprite& white) {
  return {white.x + white.width / 2, white.y + white.height / 2};
}

}  // namespace

Colour Greyed(Colour c, float grey) {
  // The weights add up to 1, so white stays white, while pure green becomes a grey of 0.587.
  const float light = c.r * 0.299f + c.g * 0.587f + c.b * 0.114f;
  return Lerp(c, {light, light, light, c.a}, Clamp01(grey));
}

void DrawList::Command::Cover(Vec2 pixel) {
  bounds[0] = std::min(bounds[0], pixel.x);
  bounds[1] = std::min(bounds[1], pixel.y);
  bounds[2] = std::max(bounds[2], pixel.x);
  bounds[3] = std::max(bounds[3], pixel.y);
}

// Multiplies the colour by its alpha, with red in the lowest byte. Additive colours get an alpha
// of 0, so blending for such premultiplied colours adds them without dimming what lies behind.
// Full red at alpha 0.5 becomes 128 in both bytes. A result of 0 leaves no trace, and callers use
// that to skip the drawing.
std::uint32_t DrawList::Pack(Colour c, bool additive) {
  const float a = Clamp01(c.a) * 255;
  const auto part = [a](float value) { return std::uint32_t(Clamp01(value) * a + 0.5f); };
  return part(c.r) | part(c.g) << 8 | part(c.b) << 16 | (additive ? 0 : std::uint32_t(a + 0.5f) << 24);
}

void DrawList::Clear() {
  vertices_.clear();
  indices_.clear();
  commands_.clear();
  textures_.clear();
  for (Canvas& canvas : canvases_) {
    canvas.list->Clear();
    // The lists of canvases are kept for the next frame together with the memory of their vectors.
    spare_.push_back(std::move(canvas.list));
  }
  canvases_.clear();
  holes_.clear();
  wipe_ = false;
  clips_.clear();
  masks_.clear();
  // State left over from one frame must not reach the next, even if a pop was forgotten.
  transform_ = {};
  steady_ = 1;
  tint_ = {};
  order_ = 0;
  depth_ = 0;
  sorted_ = true;
}

bool DrawList::ShowsTheSameAs(const DrawList& drawn) const {
  // Canvases and holes are told anew; whoever needs them moves anyway.
  if (!canvases_.empty() || !holes_.empty() || !drawn.holes_.empty()) return false;
  if (vertices_.size() != drawn.vertices_.size() || indices_ != drawn.indices_ || commands_ != drawn.commands_)
    return false;
  // memcmp must not be given the null pointer that an empty vector may hold. The sizes are known
  // to be equal here.
  if (!vertices_.empty() &&
      std::memcmp(vertices_.data(), drawn.vertices_.data(), vertices_.size() * sizeof(Vertex)) != 0)
    return false;
  // The commands compare equal when a texture is the same object, even if its content is new.
  return std::none_of(textures_.begin(), textures_.end(), [](const auto& texture) { return texture->Changed(); });
}

// Three kinds of answer: no value when the difference cannot be told as a region, an empty
// rectangle when no triangle differs, and otherwise a box around all that changed.
std::optional<Rect> DrawList::ChangesFrom(const DrawList& drawn) const {
  const bool painted = !canvases_.empty() || !holes_.empty() || !drawn.canvases_.empty() || !drawn.holes_.empty();
  if (painted || vertices_.size() != drawn.vertices_.size() || indices_ != drawn.indices_ ||
      !std::equal(commands_.begin(), commands_.end(), drawn.commands_.begin(), drawn.commands_.end(),
                  [](const Command& a, const Command& b) { return a.Resembles(b); }) ||
      std::any_of(textures_.begin(), textures_.end(), [](const auto& texture) { return texture->Changed(); })) {
    return {};
  }
  Command changed{.bounds = {kHuge, kHuge, -kHuge, -kHuge}};
  // Both lists have the same indices at this point, so a corner's number means the same corner in
  // each.
  for (std::size_t i = 0; i + 2 < indices_.size(); i += 3) {
    const std::uint32_t* corners = &indices_[i];
    const auto differs = [&](std::uint32_t corner) {
      return std::memcmp(&vertices_[corner], &drawn.vertices_[corner], sizeof(Vertex)) != 0;
    };
    if (std::none_of(corners, corners + 3, differs)) continue;
    for (int corner = 0; corner < 3; ++corner) {
      changed.Cover(vertices_[corners[corner]].at);
      // The old place has to be painted over as well: something that moved from 10–20 to 15–25
      // needs 10–25.
      changed.Cover(drawn.vertices_[corners[corner]].at);
    }
  }
  const float* box = changed.bounds;
  // Still inverted, so nothing was covered.
  if (box[0] > box[2]) return Rect();
  return Rect{box[0], box[1], box[2] - box[0], box[3] - box[1]};
}

void DrawList::SetOrder(int order, float depth) {
  order_ = order;
  depth_ = depth;
}

// Asking again for the same canvas gives the same list, and painting is appended. The list is held
// by a pointer of its own, so the reference stays valid when further canvases are added, until
// Clear.
DrawList& DrawList::Into(const std::shared_ptr<Texture>& canvas) {
  for (auto& one : canvases_) {
    if (one.texture == canvas) return *one.list;
  }
  if (spare_.empty()) spare_.push_back(std::make_unique<DrawList>());
  canvases_.push_back({canvas, std::move(spare_.back())});
  spare_.pop_back();
  return *canvases_.back().list;
}

// Entries on the stack are already cut by those below them, so looking at the top is enough.
void DrawList::PushClip(Rect r) {
  const Rect now = Clip();
  const Vec2 min{std::max(r.x, now.x), std::max(r.y, now.y)};
  const Vec2 max{std::min(r.x + r.width, now.x + now.width), std::min(r.y + r.height, now.y + now.height)};
  // Rectangles that do not meet give a size of 0 instead of a negative one, and then nothing
  // passes. Meeting 0–100 with 80–150 leaves 80–100.
  clips_.push_back({min.x, min.y, std::max(0.f, max.x - min.x), std::max(0.f, max.y - min.y)});
}

void DrawList::PopClip() {
  clips_.pop_back();
}

void DrawList::CutOut(const Sprite& shape, Rect area) {
  Begin(shape.texture, LevelFor(shape, area), 0);
  // Begin has just made this command, so the flag has to be set after it and before End, which may
  // drop the command.
  commands_.back().state.cut = true;
  // Texture rows count downwards while areas count upwards, so the lower corner takes the larger
  // y.
  AddQuad(area, {shape.x, shape.y + shape.height}, {shape.x + shape.width, shape.y}, ~0u);
  End();
}

// Limits drawing to the area's box and to the picture's alpha. Of nested masks just the innermost
// picture counts; the outer ones go on acting through their clips alone.
void DrawList::PushMask(const Sprite& picture, Rect area) {
  // Shared by all lists and kept between frames, so a mask is not painted anew each time.
  static MaskPage masks;
  const Sprite shape = picture.white || !picture ? picture : masks.Find(picture, *this);
  const Vec2 a = transform_.Point(area.Min()), b = transform_.Point(area.Max());
  // A mirroring transform swaps the corners, so they are sorted.
  const Vec2 min{std::min(a.x, b.x), std::min(a.y, b.y)}, max{std::max(a.x, b.x), std::max(a.y, b.y)};
  PushClip({min.x, min.y, max.x - min.x, max.y - min.y});
  Mask mask{shape.texture, {}, {}};
  if (shape.texture && max.x > min.x && max.y > min.y) {
    const float w = float(std::max(1, shape.texture->Width())), h = float(std::max(1, shape.texture->Height()));
    // Leads straight from a pixel to a texture coordinate between 0 and 1. A shape 100 wide at x =
    // 0 in a texture of 200, shown from 50 to 250, gets the scale 0.0025 and the offset -0.125:
    // pixel 50 gives 0 and pixel 250 gives 0.5. The scale for y is negative because texture rows
    // run downwards.
    mask.scale = {shape.width / (max.x - min.x) / w, -shape.height / (max.y - min.y) / h};
    mask.offset = {shape.x / w - min.x * mask.scale.x, shape.y / h - max.y * mask.scale.y};
    Keep(shape.texture);
  }
  // Pushed even when there is no texture or no area, so that PopMask finds its entry.
  masks_.push_back(mask);
}

void DrawList::PopMask() {
  masks_.pop_back();
  PopClip();
}

// White pictures are greyed here, in their vertex colour. For others the grey goes into the
// command's state, which is why callers pass 0 to Begin for white ones.
std::uint32_t DrawList::Tinted(const Paint& paint, bool white) const {
  const Colour colour = paint.colour * tint_;
  return Pack(white && paint.grey > 0 ? Greyed(colour, paint.grey) : colour, paint.additive);
}

// Commands hold bare pointers, so the textures are shared here to outlive them. The order has no
// meaning: moving a found one to the end lets the next call for it succeed at the first test.
void DrawList::Keep(const std::shared_ptr<Texture>& texture) {
  if (!textures_.empty() && textures_.back() == texture) return;
  const auto found = std::find(textures_.begin(), textures_.end(), texture);
  if (found == textures_.end()) {
    textures_.push_back(texture);
  } else {
    std::iter_swap(found, textures_.end() - 1);
  }
}

void DrawList::Begin(const std::shared_ptr<Texture>& texture, std::uint8_t level, float grey, bool solid, bool flat) {
  Keep(texture);
  Command command;
  // Under a mask nothing counts as solid, because the mask may let the background through.
  command.state = {texture.get(), masks_.empty() ? nullptr : masks_.back().texture.get(), level,
                   std::uint8_t(Clamp01(grey) * 255 + 0.5f), solid && masks_.empty()};
  command.flat = flat;
  command.firstVertex = std::uint32_t(vertices_.size());
  command.order = order_;
  command.depth = depth_;
  command.firstIndex = std::uint32_t(indices_.size());
  command.bounds[0] = command.bounds[1] = kHuge;
  command.bounds[2] = command.bounds[3] = -kHuge;
  if (!commands_.empty()) {
    const auto& last = commands_.back();
    // Comparing neighbours is enough to know whether the commands already stand in ascending order
    // and, within an order, in ascending depth.
    if (last.order > order_ || (last.order == order_ && last.depth > depth_)) sorted_ = false;
  }
  commands_.push_back(command);
}

void DrawList::End() {
  auto& command = commands_.back();
  command.indexCount = std::uint32_t(indices_.size()) - command.firstIndex;
  // Everything was clipped away, and a command without indices would be of no use.
  if (!command.indexCount) {
    commands_.pop_back();
    return;
  }
  // Stops at the first vertex whose colour is not opaque white.
  for (auto i = command.firstVertex; command.plain && i < vertices_.size(); ++i) {
    command.plain = vertices_[i].colour == ~0u;
  }
  // Quads have six indices; the driver's quick way for them needs everything else to come in sixes too.
  while ((indices_.size() - command.firstIndex) % 6) indices_.push_back(indices_.back());
  // Counted again after the filling up: a single triangle has 3 indices and gets 3 more, all equal
  // to its last, which make a triangle without area.
  command.indexCount = std::uint32_t(indices_.size()) - command.firstIndex;
}

void DrawList::AddUpright(Vec2 min, Vec2 max, Vec2 uvMin, Vec2 uvMax, std::uint32_t bottom, std::uint32_t top) {
  // Mirrored corners are put in order, since the tests below rely on min being the smaller.
  // Texture coordinates and colours swap along, so the picture still appears mirrored.
  if (min.x > max.x) {
    std::swap(min.x, max.x);
    std::swap(uvMin.x, uvMax.x);
  }
  if (min.y > max.y) {
    std::swap(min.y, max.y);
    std::swap(uvMin.y, uvMax.y);
    std::swap(bottom, top);
  }
  if (!clips_.empty()) {
    const Rect& clip = clips_.back();
    const Vec2 low = clip.Min(), high = clip.Max();
    if (min.x >= high.x || min.y >= high.y || max.x <= low.x || max.y <= low.y) return;
    const Vec2 a{std::max(min.x, low.x), std::max(min.y, low.y)}, b{std::min(max.x, high.x), std::min(max.y, high.y)};
    if (a.x != min.x || a.y != min.y || b.x != max.x || b.y != max.y) {
      const Vec2 size = max - min, uvSize = uvMax - uvMin;
      // Where the visible piece begins and ends, in parts of the full size. A quad from 0 to 100
      // cut at 25 begins at 0.25, and its texture coordinates move in by a quarter too.
      const Vec2 from{(a.x - min.x) / size.x, (a.y - min.y) / size.y},
          to{(b.x - min.x) / size.x, (b.y - min.y) / size.y};
      if (bottom != top) {
        // Copies of both colours, because bottom is overwritten before top is computed. They also
        // hide the clip's corners of the same name.
        const Vertex low{{}, {}, {}, bottom}, high{{}, {}, {}, top};
        bottom = Between(low, high, from.y).colour;
        top = Between(low, high, to.y).colour;
      }
      // The far end comes first, as both lines start from the uncut uvMin.
      uvMax = uvMin + uvSize * to;
      uvMin = uvMin + uvSize * from;
      min = a;
      max = b;
    }
  }
  // Written as a negation so that NaN, which a size of 0 can cause above, is dropped as well.
  if (!(max.x > min.x && max.y > min.y)) return;
  Emit({{min, uvMin, {}, bottom},
        {{max.x, min.y}, {uvMax.x, uvMin.y}, {}, bottom},
        {max, uvMax, {}, top},
        {{min.x, max.y}, {uvMin.x, uvMax.y}, {}, top}});
}

// Takes four corners in order around an upright rectangle and splits it along the diagonal from
// the first to the third.
void DrawList::Emit(const Vertex (&corners)[4]) {
  const auto first = std::uint32_t(vertices_.size());
  vertices_.insert(vertices_.end(), std::begin(corners), std::end(corners));
  if (!masks_.empty()) {
    const Mask& mask = masks_.back();
    // Mask coordinates depend on the pixel alone, so they are right for clipped corners too.
    for (auto i = first; i < first + 4; ++i) vertices_[i].mask = vertices_[i].at * mask.scale + mask.offset;
  }
  const std::uint32_t quad[] = {first, first + 1, first + 2, first, first + 2, first + 3};
  indices_.insert(indices_.end(), std::begin(quad), std::end(quad));
  // Two opposite corners are enough for the bounds only because the rectangle is upright.
  commands_.back().Cover(corners[0].at);
  commands_.back().Cover(corners[2].at);
}

void DrawList::AddQuad(Rect area, Vec2 uvMin, Vec2 uvMax, std::uint32_t colour) {
  if (transform_.Straight()) {
    Vec2 min = transform_.Point(area.Min()), max = transform_.Point(area.Max());
    // Edges are rounded, not sizes, so neighbours that share an edge still meet: edges at 0, 10.4
    // and 20.8 become 0, 10 and 21.
    if (Steady()) {
      min = {std::round(min.x), std::round(min.y)};
      max = {std::round(max.x), std::round(max.y)};
    }
    AddUpright(min, max, uvMin, uvMax, colour, colour);
    return;
  }
  const Vec2 a = area.Min(), b = area.Max();
  const Vertex corners[] = {{transform_.Point(a), uvMin, {}, colour},
                            {transform_.Point({b.x, a.y}), {uvMax.x, uvMin.y}, {}, colour},
                            {transform_.Point(b), uvMax, {}, colour},
                            {transform_.Point({a.x, b.y}), {uvMin.x, uvMax.y}, {}, colour}};
  AddConvex(corners);
}

// Cuts the shape by the clip and adds it as a fan of triangles. The corners must be convex and in
// order, and are given in pixels, already transformed. They must not lie in the scratch buffers,
// which are overwritten here.
void DrawList::AddConvex(std::span<const Vertex> corners) {
  scratch_.assign(corners.begin(), corners.end());
  if (!clips_.empty()) {
    const Rect& clip = clips_.back();
    // Cut at one edge after the other; `away` is positive outside.
    const auto cut = [this](auto away) {
      scratch2_.clear();
      for (std::size_t i = 0; i < scratch_.size(); ++i) {
        const Vertex &from = scratch_[i], &to = scratch_[(i + 1) % scratch_.size()];
        const float a = away(from.at), b = away(to.at);
        // Corners on the edge count as inside. An edge of the shape adds a crossing only when its
        // ends lie strictly on different sides, so a corner on the line is not added twice.
        if (a <= 0) scratch2_.push_back(from);
        // Distances of -30 and 10 put the crossing at -30 / -40 = 0.75 of the way.
        if ((a < 0 && b > 0) || (a > 0 && b < 0)) scratch2_.push_back(Between(from, to, a / (a - b)));
      }
      // What is left after one cut is the input of the next.
      std::swap(scratch_, scratch2_);
    };
    cut([&](Vec2 p) { return clip.x - p.x; });
    cut([&](Vec2 p) { return clip.y - p.y; });
    cut([&](Vec2 p) { return p.x - clip.x - clip.width; });
    cut([&](Vec2 p) { return p.y - clip.y - clip.height; });
  }
  // Fewer than three corners enclose nothing.
  if (scratch_.size() < 3) return;
  commands_.back().turned = true;
  const auto first = std::uint32_t(vertices_.size());
  for (Vertex& v : scratch_) {
    if (!masks_.empty()) v.mask = v.at * masks_.back().scale + masks_.back().offset;
    commands_.back().Cover(v.at);
    vertices_.push_back(v);
  }
  // A fan from the first corner: five corners give three triangles.
  for (std::uint32_t i = 2; i < scratch_.size(); ++i) {
    indices_.insert(indices_.end(), {first, first + i - 1, first + i});
  }
}

std::uint8_t DrawList::LevelFor(const Sprite& sprite, Rect area) const {
  const float across = transform_.x.Length() * area.width, up = transform_.y.Length() * area.height;
  // The direction that is shrunk less decides, so that it does not become blurred by a level that
  // is too small.
  float ratio = std::max(sprite.width > 0 ? across / sprite.width : 1, sprite.height > 0 ? up / sprite.height : 1);
  std::uint8_t level = 0;
  // A ratio of 0.5 takes level 1. At 0.25 it doubles twice and takes level 2, if there are that
  // many. The limit also ends the loop for a ratio of 0.
  while (ratio < 0.6f && level + 1 < Texture::kLevels) {
    ratio *= 2;
    ++level;
  }
  return level;
}

void DrawList::Draw(const Sprite& sprite, Rect area, const Paint& paint) {
  DrawPart(sprite, {0, 0, 1, 1}, area, paint);
}

void DrawList::DrawPart(const Sprite& sprite, Rect part, Rect area, const Paint& paint) {
  const auto colour = Tinted(paint, sprite.white);
  if (!sprite.texture || !colour) return;
  // The size the entire sprite would have at this scale: a quarter of the width shown 50 wide
  // means 200. Judged by the part alone, the level would be too small a picture.
  const Rect whole{0, 0, part.width > 0 ? area.width / part.width : 0, part.height > 0 ? area.height / part.height : 0};
  Begin(sprite.texture, LevelFor(sprite, whole), sprite.white ? 0 : paint.grey, paint.solid && colour >> 24 == 255);
  // Parts count from the bottom and texture rows from the top: with y = 0 and a height of 100, a
  // part from 0.25 on starts at row 75.
  const Vec2 low{sprite.x + sprite.width * part.x, sprite.y + sprite.height * (1 - part.y)};
  AddQuad(area, low, {low.x + sprite.width * part.width, low.y - sprite.height * part.height}, colour);
  End();
}

void DrawList::Nine(const Sprite& s, Rect area, const float (&border)[4], std::uint32_t colour) {
  // Four cuts each way make nine fields. Corners keep the border's size, edges stretch one way and
  // the middle both ways.
  const float xs[] = {area.x, area.x + border[0], area.x + area.width - border[2], area.x + area.width};
  const float ys[] = {area.y, area.y + border[1], area.y + area.height - border[3], area.y + area.height};
  const float us[] = {s.x, s.x + s.left, s.x + s.width - s.right, s.x + s.width};
  // Runs backwards, because ys go up while texture rows go down.
  const float vs[] = {s.y + s.height, s.y + s.height - s.bottom, s.y + s.top, s.y};
  for (int j = 0; j < 3; ++j) {
    for (int i = 0; i < 3; ++i) {
      // A border of 0, or one that leaves no middle, makes fields without size.
      if (xs[i + 1] <= xs[i] || ys[j + 1] <= ys[j]) continue;
      AddQuad({xs[i], ys[j], xs[i + 1] - xs[i], ys[j + 1] - ys[j]}, {us[i], vs[j]}, {us[i + 1], vs[j + 1]}, colour);
    }
  }
}

void DrawList::DrawFrame(const Sprite& sprite, Rect area, const Paint& paint, float unitsPerPixel) {
  const auto colour = Tinted(paint, sprite.white);
  if (!sprite.texture || !colour || area.width <= 0 || area.height <= 0) return;
  // Borders shrink together when the area is smaller than they are.
  float scale = unitsPerPixel;
  // Borders of 20 and 20 in an area 30 wide allow a scale of 0.75. Both directions share the
  // smallest scale, so corners keep their shape.
  if (sprite.left + sprite.right > 0) scale = std::min(scale, area.width / (sprite.left + sprite.right));
  if (sprite.top + sprite.bottom > 0) scale = std::min(scale, area.height / (sprite.top + sprite.bottom));
  const float border[] = {sprite.left * scale, sprite.bottom * scale, sprite.right * scale, sprite.top * scale};
  // The level follows the scale of the borders, not how far the middle is stretched.
  Begin(sprite.texture, LevelFor(sprite, {0, 0, sprite.width * scale, sprite.height * scale}),
        sprite.white ? 0 : paint.grey);
  Nine(sprite, area, border, colour);
  End();
}

void DrawList::Fill(Rect area, Colour colour) {
  FillGradient(area, colour, colour);
}

void DrawList::FillGradient(Rect area, Colour bottom, Colour top) {
  const auto low = Tinted({bottom}, true), high = Tinted({top}, true);
  if (!low && !high) return;
  const Sprite& white = PaintBox::Shared().White();
  const Vec2 uv = WhiteSpot(white);
  // Large solid areas are worth a call of their own, without blending.
  const Vec2 size = transform_.Straight() ? transform_.Direction(area.Size()) : Vec2{};
  // The upper byte of both together is 255 only if each colour is opaque. Turned areas have the
  // size 0 here and so are not taken as solid.
  const bool solid = (low & high) >> 24 == 255 && std::abs(size.x * size.y) > 250000;
  Begin(white.texture, 0, 0, solid, solid);
  if (low == high) {
    AddQuad(area, uv, uv, low);
  } else if (transform_.Straight()) {
    // Goes around AddQuad, which knows only one colour for the whole area.
    AddUpright(transform_.Point(area.Min()), transform_.Point(area.Max()), uv, uv, low, high);
  } else {
    const Vec2 a = area.Min(), b = area.Max();
    const Vertex corners[] = {{transform_.Point(a), uv, {}, low},
                              {transform_.Point({b.x, a.y}), uv, {}, low},
                              {transform_.Point(b), uv, {}, high},
                              {transform_.Point({a.x, b.y}), uv, {}, high}};
    AddConvex(corners);
  }
  End();
}

void DrawList::FillRound(Rect area, float radius, Colour colour) {
  RoundRim(area, radius, 0, colour);
}

// Draws a disc from the paint box as nine fields, so a few small pictures serve areas of any size.
// A width of 0 fills the shape.
void DrawList::RoundRim(Rect area, float radius, float width, Colour colour) {
  const auto packed = Tinted({colour}, true);
  if (!packed || area.width <= 0 || area.height <= 0) return;
  // Beyond half the shorter side the corners would overlap.
  radius = std::min({radius, area.width / 2, area.height / 2});
  const int pixels = int(std::lround(radius * steady_)),
            rim = width > 0 ? std::max(1, int(std::lround(width * steady_))) : 0;
  // A ring's corner holds the whole width of the rim, also where the corner is sharp.
  const Sprite& disc = PaintBox::Shared().Disc(std::max(pixels, rim), rim);
  // The disc's border is in pixels and is turned back into units here. At 2 pixels a unit, a
  // border of 20 reaches 10 units inwards.
  const float reach = std::min({disc.left / steady_, area.width / 2, area.height / 2});
  Begin(disc.texture, 0, 0);
  Nine(disc, area, {reach, reach, reach, reach}, packed);
  End();
}

void DrawList::FillSoft(Rect area, float radius, float blur, Colour colour) {
  const auto packed = Tinted({colour}, true);
  if (!packed || area.width <= 0 || area.height <= 0) return;
  // At least one pixel of softness, since the ring added around the area is measured by it.
  const int pixels = int(std::lround(std::max(radius, blur) * steady_)),
            soft = std::max(1, int(std::lround(blur * steady_)));
  const Sprite& disc = PaintBox::Shared().Disc(pixels, 0, soft);
  const float grow = float(soft) / steady_;
  // The soft edge runs outwards as well, so the drawn area grows by the blur on each side.
  const Rect outer{area.x - grow, area.y - grow, area.width + 2 * grow, area.height + 2 * grow};
  const float reach = std::min({disc.left / steady_, outer.width / 2, outer.height / 2});
  Begin(disc.texture, 0, 0);
  Nine(disc, outer, {reach, reach, reach, reach}, packed);
  End();
}

void DrawList::FillWithHoles(Rect area, std::span<const Hole> holes, float softness, Colour colour) {
  const auto packed = Tinted({colour}, true);
  // Commands keep the number of their holes in one byte, with 0 for none, so 255 sets are the most
  // that can be told apart.
  if (!packed || holes_.size() >= 255) return;
  holes = holes.subspan(0, std::min(holes.size(), kMaxHoles));
  // Only what lies near an opening needs the slow way. The edges of all openings cut the area into a grid.
  std::vector<float> xs{area.x, area.x + area.width}, ys{area.y, area.y + area.height};
  const float grow = transform_.x.Length();
  // In pixels, with half a pixel as the least softness. One factor, taken from the x axis, serves
  // both directions, so the transform must scale both alike.
  Holes made{holes.size(), {}, {}, std::max(softness * grow, 0.5f)};
  for (std::size_t i = 0; i < holes.size(); ++i) {
    const Vec2 half = holes[i].size / 2, centre = transform_.Point(holes[i].centre);
    for (const float side : {-1.f, 1.f}) {
      // Held within the area, so an opening that sticks out does not enlarge what is filled.
      xs.push_back(std::clamp(holes[i].centre.x + half.x * side, area.x, area.x + area.width));
      ys.push_back(std::clamp(holes[i].centre.y + half.y * side, area.y, area.y + area.height));
    }
    made.boxes[i] = {centre.x, centre.y, half.x * grow, half.y * grow};
    made.radii[i] = std::min(holes[i].radius, std::min(half.x, half.y)) * grow;
  }
  std::sort(xs.begin(), xs.end());
  std::sort(ys.begin(), ys.end());
  holes_.push_back(made);
  const Sprite& white = PaintBox::Shared().White();
  const Vec2 uv = WhiteSpot(white);
  // The first round takes the cells outside all openings in an ordinary command, the second those
  // inside an opening's box. One opening in the middle makes nine cells, and just one of them
  // needs the slow way.
  for (const bool near : {false, true}) {
    Begin(white.texture, 0, 0);
    // One above the index of the set just added.
    if (near) commands_.back().state.holes = std::uint8_t(holes_.size());
    for (std::size_t j = 1; j < ys.size(); ++j) {
      for (std::size_t i = 1; i < xs.size(); ++i) {
        const Rect cell{xs[i - 1], ys[j - 1], xs[i] - xs[i - 1], ys[j] - ys[j - 1]};
        if (cell.width <= 0 || cell.height <= 0) continue;
        const bool touched = std::any_of(holes.begin(), holes.end(), [&](const Hole& hole) {
          // Testing the centre is enough: grid lines run along the edges of every opening, so no
          // cell lies partly in one.
          const Vec2 away = cell.Centre() - hole.centre;
          return std::abs(away.x) < hole.size.x / 2 && std::abs(away.y) < hole.size.y / 2;
        });
        if (touched == near) AddQuad(cell, uv, uv, packed);
      }
    }
    End();
  }
}

void DrawList::Line(std::span<const Vec2> points, float startWidth, float endWidth, Colour start, Colour end) {
  if (points.size() < 2) return;
  // The cut through a disc has soft edges.
  const Sprite& disc = PaintBox::Shared().Disc(8);
  // Both sides of the line take the same column through the disc's middle, so only the direction
  // across the line has soft ends.
  const float u = disc.x + disc.width / 2;
  const Vec2 low{u, disc.y + disc.height}, high{u, disc.y};
  float total = 0;
  for (std::size_t i = 1; i < points.size(); ++i) total += Distance(points[i - 1], points[i]);
  Begin(disc.texture, 0, 0);
  Vertex previous[2];
  float along = 0;
  for (std::size_t i = 0; i < points.size(); ++i) {
    if (i) along += Distance(points[i - 1], points[i]);
    // At the two ends one of these is zero, and the line's direction comes from the other alone.
    const Vec2 before = i ? (points[i] - points[i - 1]).Normalised() : Vec2{};
    const Vec2 after = i + 1 < points.size() ? (points[i + 1] - points[i]).Normalised() : Vec2{};
    const Vec2 way = (before + after).Normalised();
    // Corners keep the line's width, up to a point.
    const float turn = i && i + 1 < points.size() ? std::max(0.5f, way.Dot(before)) : 1;
    // The part of the length covered so far, for width and colour; 0 when all the points coincide.
    const float t = total > 0 ? along / total : 0;
    // At a right angle the cosine is 0.707 and the side becomes 1.41 times as long, which keeps
    // the width of both legs. The limit of 0.5 stops sharp corners at twice the length.
    const Vec2 side = Vec2{-way.y, way.x} * (Lerp(startWidth, endWidth, t) / 2 / turn);
    const auto colour = Tinted({Lerp(start, end, t)}, true);
    const Vertex now[2] = {{transform_.Point(points[i] - side), low, {}, colour},
                           {transform_.Point(points[i] + side), high, {}, colour}};
    if (i) {
      // Ordered around the piece, down one side and back along the other; any other order would
      // cross itself.
      const Vertex corners[] = {previous[0], now[0], now[1], previous[1]};
      AddConvex(corners);
    }
    previous[0] = now[0];
    previous[1] = now[1];
  }
  End();
}

void DrawList::Triangles(const std::shared_ptr<Texture>& texture, std::span<const Corner> corners,
                         std::span<const std::uint32_t> indices, const Paint& paint) {
  const Sprite& white = PaintBox::Shared().White();
  // Corners give their places in parts of the texture, while vertices hold them in texture pixels.
  const Vec2 size = texture ? Vec2{float(texture->Width()), float(texture->Height())} : Vec2{};
  const Vec2 plain = WhiteSpot(white);
  Begin(texture ? texture : white.texture, 0, texture ? paint.grey : 0);
  const auto vertex = [&](std::uint32_t index) {
    const Corner& c = corners[index];
    return Vertex{transform_.Point(c.at),
                  texture ? c.uv * size : plain,
                  {},
                  Tinted({c.colour * paint.colour, paint.grey, paint.additive}, !texture)};
  };
  // One or two indices left over at the end are ignored.
  for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vertex triangle[] = {vertex(indices[i]), vertex(indices[i + 1]), vertex(indices[i + 2])};
    AddConvex(triangle);
  }
  End();
}

// For many upright pictures of one texture at once. Places are pixels and colours are packed
// already, so transform and tint have no effect here; clip and mask do.
void DrawList::Quads(const std::shared_ptr<Texture>& texture, std::span<const Quad> quads) {
  if (!texture || quads.empty()) return;
  Begin(texture, 0, 0);
  const Rect clip = Clip();
  const Vec2 low = clip.Min(), high = clip.Max();
  for (const Quad& q : quads) {
    Vec2 min = q.at.Min(), max = q.at.Max(), uv = q.uv, right = q.right, up = q.up;
    if (min.x >= high.x || min.y >= high.y || max.x <= low.x || max.y <= low.y) continue;
    if (min.x < low.x || min.y < low.y || max.x > high.x || max.y > high.y) {
      const Vec2 size = max - min;
      const Vec2 a{std::max(min.x, low.x), std::max(min.y, low.y)}, b{std::min(max.x, high.x), std::min(max.y, high.y)};
      // The picture may lie turned in the texture, so its place is a corner and two edges. Cutting
      // moves the corner along both edges first, while they still have their full length, and then
      // shortens them: losing the left quarter moves it by a quarter of `right` and leaves three
      // quarters.
      uv += right * ((a.x - min.x) / size.x) + up * ((a.y - min.y) / size.y);
      right *= (b.x - a.x) / size.x;
      up *= (b.y - a.y) / size.y;
      min = a;
      max = b;
    }
    Emit({{min, uv, {}, q.colour},
          {{max.x, min.y}, uv + right, {}, q.colour},
          {max, uv + right + up, {}, q.colour},
          {{min.x, max.y}, uv + up, {}, q.colour}});
  }
  End();
}

// Like Quads, takes pixels and packed colours without transform or tint, but with four free
// corners. They must be convex and in order around the patch, as AddConvex expects.
void DrawList::Patches(const std::shared_ptr<Texture>& texture, std::span<const Patch> patches) {
  if (!texture || patches.empty()) return;
  Begin(texture, 0, 0);
  for (const Patch& p : patches) {
    const Vertex corners[] = {{p.at[0], p.uvMin, {}, p.colour},
                              {p.at[1], {p.uvMax.x, p.uvMin.y}, {}, p.colour},
                              {p.at[2], p.uvMax, {}, p.colour},
                              {p.at[3], {p.uvMin.x, p.uvMax.y}, {}, p.colour}};
    AddConvex(corners);
  }
  End();
}

}  // namespace engine
