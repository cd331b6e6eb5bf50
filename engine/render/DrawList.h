#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/render/Sprite.h"
#include "engine/render/Transform2.h"

namespace engine {

class Texture;

// How something is painted, beside its place.
struct Paint {
  Colour colour;
  // From 0 (as it is) to 1 (without any colour).
  float grey = 0;
  // Adds its light to what is below.
  bool additive = false;
  // Nothing of it is clear or half clear: large backgrounds are drawn much faster when they say so.
  bool solid = false;
};

// The colour without as much of its colour as this, from 0 to 1.
Colour Greyed(Colour colour, float grey);

// What one frame shows, told in painter's order: what comes later lies on top. Panels and the world both write into it,
// and Graphics draws it. Everything is cut, turned and projected here, so that the driver sees few, large, plain calls:
// things that do not touch each other are drawn together whatever their order was.
//
// Places are given in the units of the current transform, y upwards, and end as pixels from the lower left corner.
class DrawList {
 public:
  struct Vertex {
    Vec2 at;
    // In pixels of the texture, y from the top.
    Vec2 uv;
    // In parts of the mask's page.
    Vec2 mask;
    std::uint32_t colour = 0;
  };

  void Clear();

  // --- What holds for all that follows ---
  // Higher orders lie on top, whenever they were added; within one order, higher depths do.
  void SetOrder(int order, float depth = 0);
  void SetTransform(const Transform2& toPixels) { transform_ = toPixels; }
  const Transform2& CurrentTransform() const { return transform_; }
  // Pixels per unit when nothing moves. While the transform has just this scale, edges and letters are set on whole
  // pixels, which keeps them sharp.
  void SetSteadyScale(float pixelsPerUnit) { steady_ = pixelsPerUnit; }
  float SteadyScale() const { return steady_; }
  bool Steady() const {
    return transform_.Straight() && std::abs(transform_.x.x - steady_) < steady_ * 1e-4f &&
           std::abs(transform_.y.y - steady_) < steady_ * 1e-4f;
  }
  // Multiplies every colour.
  void SetTint(Colour tint) { tint_ = tint; }
  Colour Tint() const { return tint_; }

  // Cuts everything at this rectangle (in pixels) and at those around it, until the matching PopClip.
  void PushClip(Rect pixels);
  void PopClip();
  // Shows everything only where this sprite, laid over the rectangle (in units), is solid, until the matching PopMask.
  // Of nested masks, the outer ones still cut at their rectangle.
  void PushMask(const Sprite& shape, Rect area);
  void PopMask();
  // Leaves of what is below only as much as the sprite is solid, within the area.
  void CutOut(const Sprite& shape, Rect area);
  // What is painted here lands on a canvas before anything of this list is drawn, over what the canvas holds. Places
  // are its pixels, y upwards. Valid until Clear.
  DrawList& Into(const std::shared_ptr<Texture>& canvas);
  // For such a list: forgets what it was told and clears the canvas first.
  void Wipe() {
    Clear();
    wipe_ = true;
  }

  // In pixels; everything outside is dropped.
  Rect Clip() const { return clips_.empty() ? Rect{-1e6f, -1e6f, 2e6f, 2e6f} : clips_.back(); }

  // --- Things to paint ---
  void Draw(const Sprite& sprite, Rect area, const Paint& paint = {});
  // A part of the sprite, from (0, 0) at its lower left to (1, 1), for bars and fills.
  void DrawPart(const Sprite& sprite, Rect part, Rect area, const Paint& paint = {});
  // Keeps the sprite's borders, at this many units per pixel of the sprite.
  void DrawFrame(const Sprite& sprite, Rect area, const Paint& paint = {}, float unitsPerPixel = 1);
  void Fill(Rect area, Colour colour);
  // Upwards from one colour to the other.
  void FillGradient(Rect area, Colour bottom, Colour top);
  void FillRound(Rect area, float radius, Colour colour);
  void RoundRim(Rect area, float radius, float width, Colour colour);
  // As large as the area, but without an edge: it fades over `blur` units to both sides.
  void FillSoft(Rect area, float radius, float blur, Colour colour);
  // Through the middle of the points; a width for each end.
  void Line(std::span<const Vec2> points, float startWidth, float endWidth, Colour start, Colour end);
  // The area with openings in it, each a rounded rectangle whose edge fades inwards over `softness`.
  struct Hole {
    Vec2 centre, size;
    float radius = 0;
  };
  static constexpr std::size_t kMaxHoles = 10;
  void FillWithHoles(Rect area, std::span<const Hole> holes, float softness, Colour colour);

  // Triangles of one texture (none: plain colour), in units; uv in parts of the texture, y from the top.
  struct Corner {
    Vec2 at, uv;
    Colour colour;
  };
  void Triangles(const std::shared_ptr<Texture>& texture, std::span<const Corner> corners,
                 std::span<const std::uint32_t> indices, const Paint& paint = {});

  // Many upright quads of one texture at once, already in pixels and already sorted: the quickest way in.
  struct Quad {
    Rect at;
    // Texture pixels at the lower left corner, and the way from there to the lower right and upper left ones.
    Vec2 uv, right, up;
    std::uint32_t colour = 0;
  };
  void Quads(const std::shared_ptr<Texture>& texture, std::span<const Quad> quads);
  // The same for quads of any shape; the corners go round from the lower left one.
  struct Patch {
    Vec2 at[4], uvMin, uvMax;
    std::uint32_t colour = 0;
  };
  void Patches(const std::shared_ptr<Texture>& texture, std::span<const Patch> patches);

  // Premultiplied, as vertices carry it; red in the lowest byte.
  static std::uint32_t Pack(Colour colour, bool additive = false);
  // The same after the list's tint, and greyed when the texture itself is white.
  std::uint32_t Tinted(const Paint& paint, bool white) const;

  bool Empty() const { return commands_.empty() && canvases_.empty(); }
  // Whether drawing this list would show what drawing the other one has shown.
  bool ShowsTheSameAs(const DrawList& drawn) const;
  // Where the two differ, in pixels; none when that may be anywhere.
  std::optional<Rect> ChangesFrom(const DrawList& drawn) const;

 private:
  friend class Graphics;
  friend class ShownTiles;

  struct State {
    Texture* texture = nullptr;
    Texture* mask = nullptr;
    std::uint8_t level = 0, grey = 0;
    bool solid = false;
    // Leaves of what is below only as much as it is solid itself.
    bool cut = false;
    // Counted from 1.
    std::uint8_t holes = 0;
    bool operator==(const State&) const = default;
  };
  struct Command {
    State state;
    int order = 0;
    float depth = 0;
    std::uint32_t firstIndex = 0, indexCount = 0, firstVertex = 0;
    // Untinted throughout; nothing but tint; with edges that are not upright.
    bool plain = true, flat = false, turned = false;
    // In pixels: left, bottom, right, top.
    float bounds[4];
    void Cover(Vec2 pixel);
    bool operator==(const Command&) const = default;
    // The same things in the same way, wherever they are.
    bool Resembles(const Command& other) const {
      return state == other.state && order == other.order && depth == other.depth && firstIndex == other.firstIndex &&
             indexCount == other.indexCount;
    }
  };
  struct Mask {
    std::shared_ptr<Texture> texture;
    // Pixels to parts of the mask's page.
    Vec2 scale, offset;
  };

  void Begin(const std::shared_ptr<Texture>& texture, std::uint8_t level, float grey, bool solid = false,
             bool flat = false);
  void End();
  // A parallelogram in units.
  void AddQuad(Rect area, Vec2 uvMin, Vec2 uvMax, std::uint32_t colour);
  void AddUpright(Vec2 min, Vec2 max, Vec2 uvMin, Vec2 uvMax, std::uint32_t bottom, std::uint32_t top);
  // Round from the lower left corner of an upright rectangle.
  void Emit(const Vertex (&corners)[4]);
  void AddConvex(std::span<const Vertex> corners);
  void Nine(const Sprite& sprite, Rect area, const float (&border)[4], std::uint32_t colour);
  void Keep(const std::shared_ptr<Texture>& texture);
  std::uint8_t LevelFor(const Sprite& sprite, Rect area) const;

  std::vector<Vertex> vertices_;
  std::vector<std::uint32_t> indices_;
  std::vector<Command> commands_;
  std::vector<std::shared_ptr<Texture>> textures_;
  std::vector<Rect> clips_;
  std::vector<Mask> masks_;
  std::vector<Vertex> scratch_, scratch2_;
  Transform2 transform_;
  float steady_ = 1;
  Colour tint_;
  // In pixels: centre and half size, and the radii.
  struct Holes {
    std::size_t count = 0;
    std::array<Vec4, kMaxHoles> boxes;
    std::array<float, kMaxHoles> radii;
    float softness = 1;
  };
  std::vector<Holes> holes_;
  struct Canvas {
    std::shared_ptr<Texture> texture;
    std::unique_ptr<DrawList> list;
  };
  std::vector<Canvas> canvases_;
  // Lists of canvases that were painted in earlier frames, with the memory that they have.
  std::vector<std::unique_ptr<DrawList>> spare_;
  bool wipe_ = false;
  int order_ = 0;
  float depth_ = 0;
  bool sorted_ = true;
};

}  // namespace engine
