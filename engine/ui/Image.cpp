/*
 * Paints an element as a sprite or, if none was ever set, as a shape made of flat layers. OnPaint
 * lets a material go first, clips for a straight partial fill, then chooses between the shape, a
 * round fan, a bordered frame and the plain sprite. The shape is built from the back to the front,
 * each layer covering part of the one before. Heights grow upwards here, so adding to y moves a
 * part towards the top.
 */
#include "engine/ui/Image.h"

#include "engine/render/DrawList.h"
#include "engine/render/Texture.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"

namespace engine {
namespace {

bool Same(const Sprite& a, const Sprite& b) {
  return a.texture == b.texture && a.x == b.x && a.y == b.y && a.width == b.width && a.height == b.height;
}

Rect Inside(Rect area, float by) {
  return {area.x + by, area.y + by, area.width - 2 * by, area.height - 2 * by};
}

}  // namespace

const TweenValue Image::kFill{1,
                              [](const Tracked& target, float* v) { v[0] = static_cast<const Image&>(target).fill_; },
                              [](Tracked& target, const float* v) { static_cast<Image&>(target).SetFill(v[0]); }};

void Image::SetSprite(Sprite sprite) {
  // The first call counts even with an empty sprite: from then on the image is a picture, and an
  // empty one paints nothing instead of the shape.
  if (pictured_ && Same(sprite, sprite_)) return;
  pictured_ = true;
  sprite_ = std::move(sprite);
  Changed();
}

void Image::SetPicture(const std::string& name) {
  SetSprite(UiSources::FindSprite(name));
}

bool Image::FillsScreen() const {
  const Vec2 size = Object().RectSize(), screen = Panels::ScreenSize();
  // One unit of tolerance keeps rounding of the sizes from mattering.
  return sprite_ && !sprite_.HasBorder() && size.x >= screen.x - 1 && size.y >= screen.y - 1;
}

// A plain area or a frame, and a picture that fills the screen; but no tint or glow.
bool Image::LooksLikeSurface() const {
  constexpr float kSeenThrough = 0.5f;
  if (Alpha() < kSeenThrough) return false;
  if (!pictured_) return true;
  return sprite_.HasBorder() || FillsScreen();
}

// The middle of a sprite, in the proportions of an area.
static Sprite CutTo(Sprite sprite, Vec2 area) {
  // The larger scale leaves no gap: for 200 by 100 in an area of 100 by 100 it is 1, so the middle
  // 100 by 100 is kept, starting 50 further right.
  const float scale = std::max(area.x / sprite.width, area.y / sprite.height);
  const Vec2 seen = area / scale;
  sprite.x += (sprite.width - seen.x) / 2;
  sprite.y += (sprite.height - seen.y) / 2;
  sprite.width = seen.x;
  sprite.height = seen.y;
  return sprite;
}

void Image::OnPaint(Painter& painter) {
  if (PaintMaterial(painter)) return;
  Rect area = Object().LocalRect();
  DrawList& list = painter.list;
  if (fill_ <= 0 || (pictured_ && !sprite_) || area.width <= 0 || area.height <= 0) return;
  // A round fill is cut by its own triangles and needs no clip.
  const bool partly = fill_ < 1 && fillFrom_ != FillFrom::round;
  if (partly) {
    Rect shown = area;
    if (fillFrom_ == FillFrom::left || fillFrom_ == FillFrom::right) {
      shown.width *= fill_;
      // With 0.25 of a width of 200 from the right, 50 are shown, starting at 150.
      if (fillFrom_ == FillFrom::right) shown.x += area.width - shown.width;
    } else {
      shown.height *= fill_;
      if (fillFrom_ == FillFrom::top) shown.y += area.height - shown.height;
    }
    // Clipping uncovers the picture bit by bit without squeezing it. The pop at the end depends on
    // the same flag, so no return may come between.
    list.PushClip(PixelBounds(list.CurrentTransform(), shown));
  }
  if (!sprite_) {
    PaintShape(list, area);
  } else {
    const Paint paint = GetPaint();
    const bool fillsScreen = FillsScreen();
    if (keepAspect_ && !fillsScreen && sprite_.width > 0 && sprite_.height > 0) {
      // The smaller scale fits the whole sprite in: 200 by 100 in 100 by 100 becomes 100 by 50,
      // set 25 up.
      const float scale = std::min(area.width / sprite_.width, area.height / sprite_.height);
      const Vec2 size{sprite_.width * scale, sprite_.height * scale};
      area = {area.x + (area.width - size.x) / 2, area.y + (area.height - size.y) / 2, size.x, size.y};
    }
    if (fill_ < 1 && fillFrom_ == FillFrom::round) {
      PaintRound(list, area, paint);
    } else if (sprite_.HasBorder()) {
      list.DrawFrame(sprite_, area, paint);
    } else {
      list.Draw(fillsScreen ? CutTo(sprite_, area.Size()) : sprite_, area, paint);
    }
  }
  if (partly) list.PopClip();
}

void Image::PaintShape(DrawList& list, Rect area) const {
  const float grey = Grey();
  const Colour face = Greyed(GetColour(), grey);
  if (face.a <= 0) return;
  // Each layer's alpha is multiplied by that of the face, so the whole shape fades as one.
  const auto tone = [&](Colour colour) { return Greyed(colour.WithAlpha(colour.a * face.a), grey); };
  // Never more than half the shorter side, so opposite corners cannot overlap.
  const float radius = std::min({shape_.radius, area.width / 2, area.height / 2});
  if (shape_.shadow > 0) {
    list.FillSoft({area.x + 2, area.y - 8, area.width - 4, area.height}, radius, 9,
                  Colour{0.11f, 0.07f, 0.2f, shape_.shadow * face.a});
  }
  if (shape_.edge > 0) {
    list.FillRound(area, radius, tone(shape_.edgeColour));
    // The face moves up and gets shorter, which leaves the edge colour visible as a strip along
    // the bottom.
    area.y += shape_.edge;
    area.height -= shape_.edge;
  }
  if (shape_.rim > 0) {
    list.FillRound(area, radius, tone(shape_.rimColour));
    area = Inside(area, shape_.rim);
  }
  // Reduced by the rim's width, so the inner corners run parallel to the outer ones.
  const float inner = std::max(0.f, radius - shape_.rim);
  const auto fill = [&](Rect part, Colour colour) {
    // Round corners come first: the gradient is only used where the inner corners are square.
    if (inner > 0) {
      list.FillRound(part, inner, colour);
    } else if (shape_.top.a > 0) {
      list.FillGradient(part, colour, tone(shape_.top));
    } else {
      list.Fill(part, colour);
    }
  };
  if (shape_.lit > 0) {
    // The lighter colour covers the whole face, then the face itself leaves out the topmost part,
    // so a light strip remains there.
    fill(area, Lerp(face, {1, 1, 1, face.a}, 0.45f));
    fill({area.x, area.y, area.width, area.height - shape_.lit}, face);
  } else {
    fill(area, face);
  }
  if (shape_.gloss > 0) {
    const float gap = std::min(8.f, area.height * 0.08f), high = area.height * 0.38f;
    const Colour light{1, 1, 1, shape_.gloss * face.a};
    const Rect part{area.x + gap, area.y + area.height - high, area.width - 2 * gap, high - gap};
    // For a face 100 high with an inner radius of 50, the gap is 8 and the part 30 high; 42 is
    // more than 30, so the large round form is painted and clipped to its upper part.
    if (inner - gap > part.height) {
      // Too round for an area of its own: the upper part of the whole.
      list.PushClip(PixelBounds(list.CurrentTransform(), {part.x, part.y, part.width, part.height + gap}));
      list.FillRound(Inside(area, gap), inner - gap, light);
      list.PopClip();
    } else {
      list.FillRound(part, std::min(inner - gap, part.height / 2), light);
    }
  }
}

// A fan from the middle, clockwise from the top, with a corner wherever it crosses one of the area's.
void Image::PaintRound(DrawList& list, Rect area, const Paint& paint) const {
  std::vector<DrawList::Corner> corners;
  const Vec2 texture{static_cast<float>(sprite_.texture->Width()), static_cast<float>(sprite_.texture->Height())};
  const auto add = [&](Vec2 part) {
    // Parts count upwards from the lower edge but the texture's rows count downwards, hence 1 -
    // part.y.
    const Vec2 uv{(sprite_.x + part.x * sprite_.width) / texture.x,
                  (sprite_.y + (1 - part.y) * sprite_.height) / texture.y};
    corners.push_back({{area.x + part.x * area.width, area.y + part.y * area.height}, uv, Colour{}});
  };
  const auto edge = [&](float turn) {
    const float angle = turn * 6.2831853f, x = std::sin(angle), y = std::cos(angle);
    // Stretches the direction until its longer component reaches the border: an eighth of a turn
    // gives 0.707 both ways and so lands on the corner (1, 1).
    const float reach = 0.5f / std::max(std::abs(x), std::abs(y));
    add({0.5f + x * reach, 0.5f + y * reach});
  };
  add({0.5f, 0.5f});
  edge(0);
  for (const float turn : {0.125f, 0.375f, 0.625f, 0.875f}) {
    // Only corners already passed are added. At a fill of 0.5 these are the two on the right,
    // which with the middle, start and end make five points and three triangles.
    if (turn < fill_) edge(turn);
  }
  edge(fill_);
  std::vector<std::uint32_t> indices;
  // Every triangle shares point 0, the middle, with the two neighbouring points on the border.
  for (std::uint32_t i = 2; i < corners.size(); ++i) indices.insert(indices.end(), {0, i - 1, i});
  list.Triangles(sprite_.texture, corners, indices, paint);
}

}  // namespace engine
