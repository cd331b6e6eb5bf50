#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Result.h"
#include "engine/base/Vec.h"
#include "engine/render/Picture.h"

namespace engine {

class DrawList;
class Texture;

// Draws lists into a window or into memory, with the same code for both. One at a time; main thread only.
//
// A frame is Begin, any number of Draw, and End.
class Graphics {
 public:
  // Without a window, for tests and pictures.
  static Result<std::unique_ptr<Graphics>> Offscreen(int width, int height);
  // Into the window whose context is current on this thread; Window makes it.
  static Result<std::unique_ptr<Graphics>> ForCurrentContext(int width, int height);
  ~Graphics();
  Graphics(const Graphics&) = delete;
  Graphics& operator=(const Graphics&) = delete;

  // A window's driver may leave the last frame where the next one is drawn; Window finds out.
  void SetKeepsFrames(bool keeps) { keepsFrames_ = keeps; }
  bool Software() const { return software_; }

  // In pixels; changed between frames only. Below a scale of 1 a window is filled from a smaller picture, and Width and
  // Height are that picture's. With several samples for each pixel the edges of what is turned become smooth, which
  // costs a software driver several times as much.
  void Resize(int width, int height, float scale = 1, int samples = 1);
  int Width() const { return width_; }
  int Height() const { return height_; }

  // When only some areas (in pixels, apart from each other) differ from the last frame, the rest may stay as it is.
  // Everything has to be drawn all the same: where the driver does not keep frames, it is needed.
  void Begin(Colour background, const std::vector<Rect>* changed = nullptr);
  void Draw(const DrawList& list);
  void End();
  // What the frame shows, between Draw and the next Begin (in a window: before the swap).
  Picture Read() const;
  // Its lowest pixel at the left, which is there also while the window changes its size.
  std::uint32_t ReadCorner() const;

  struct Counts {
    int drawCalls = 0, commands = 0, quads = 0;
  };
  // Of the frame begun last.
  const Counts& Frame() const { return counts_; }

  // Differs from one Graphics object to the next: what was painted on a canvas is gone when it has changed.
  static unsigned Generation();

  // What the driver calls itself, for the device report.
  std::string Renderer() const;
  std::string Version() const;

 private:
  friend class Texture;
  struct Platform;
  struct Batch;

  Graphics() = default;
  Result<> Start();
  static void Forget(Texture& texture);
  // The driver's name of the texture at a level, after bringing its pixels up to date; 0 when it has none.
  unsigned Ready(Texture& texture, int level);
  bool Make(Texture& texture);
  void Release(Texture& texture);
  void FillWindow();
  // Makes pixels of their samples, if there are any.
  void Resolve() const;
  // Lets pictures go that come from files and have not been seen for a while.
  void DropPages();
  // In pixels, counted from the lower left corner.
  struct Part {
    int left, bottom, right, top;
  };
  void Sort(const DrawList& list, int width, int height, const Part& part);
  // Into the framebuffer that is bound; `topDown` when its first row is the top one.
  void DrawTo(const DrawList& list, int width, int height, std::span<const Part> parts, bool topDown);
  void DrawBatches(const DrawList& list, const std::array<float, 4>& place);
  static void Clip(const Part& part, int width, int height, bool topDown);
  // Brings a smaller picture's parts to the window.

  std::unique_ptr<Platform> platform_;
  int width_ = 0, height_ = 0, windowWidth_ = 0, windowHeight_ = 0;
  bool window_ = false;
  // `freshBuffer_` is for textures that are made ready while a canvas is being painted.
  unsigned id_ = 0, framebuffer_ = 0, canvasBuffer_ = 0, sourceBuffer_ = 0, freshBuffer_ = 0, target_ = 0,
           vertexArray_ = 0, vertexBuffer_ = 0, indexBuffer_ = 0;
  // Where frames with several samples are drawn; 0 without them.
  unsigned sampleBuffer_ = 0, samples_ = 0;
  struct Program {
    unsigned name = 0;
    int size = -1, place = -1, grey = -1;
  };
  // Masked and grey are added; copies are drawn without any tint, flat areas without a texture.
  enum { kMasked = 1, kGrey = 2, kCopy = 4, kFlat, kHoles, kKinds };
  std::array<Program, kKinds> programs_;
  bool software_ = false, warm_ = false, keepsFrames_ = false;
  // What this frame draws.
  std::vector<Part> parts_;
  Counts counts_;
  unsigned frame_ = 0;
  // Textures of files that the driver holds.
  std::vector<Texture*> pages_;

  // Kept from frame to frame to save allocations.
  std::vector<std::uint32_t> order_, next_, indices_;
  std::vector<Batch> batches_;
  std::vector<int> segmentCounts_;
  std::vector<const void*> segmentStarts_;
};

}  // namespace engine
