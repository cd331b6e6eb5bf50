/*
 * Compares the list of one frame with that of the frame before and repaints only the areas that
 * differ. ShownTiles remembers the last list it was given, and Compare returns rectangles that go
 * to Graphics::Begin, which then keeps the rest of the last frame. This holds only if the earlier
 * list was really shown before the new one is painted over it. Each case therefore ends by
 * comparing the partly painted frame with one painted in full.
 */
#include "engine/render/ShownTiles.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <set>

#include "engine/render/Texture.h"
#include "tests/engine/render/Drawn.h"

namespace engine {
namespace {

constexpr int kWidth = 300, kHeight = 500;

int Pixels(const std::vector<Rect>& areas) {
  float pixels = 0;
  for (const Rect& area : areas) pixels += area.width * area.height;
  return int(pixels);
}

// Where the last frame is kept, what has changed is enough, and nobody sees the difference.
TEST(ShownTiles, DrawsWhatHasChangedOverTheLastFrame) {
  Picture two(40, 40);
  // The right half is half clear, so painting it again over kept pixels would make it brighter; an
  // area has to be built up anew from its background.
  for (int i = 0; i < 1600; ++i) two.pixels[std::size_t(i)] = i % 40 < 20 ? 0xff2040c0 : 0x80ffffff;
  const Sprite icon{std::make_shared<Texture>(two), 0, 0, 40, 40};
  const auto canvas = Texture::Canvas(100, 200);
  const auto graphics = *Graphics::Offscreen(64, 64);
  Graphics& screen = *graphics;

  struct Shown {
    float x = 60, more = 0;
    Colour clock = Colour::Rgb(0xff0000);
    bool front = false;
  };
  // `paint` tells what is new on the canvas.
  const auto tell = [&](DrawList& list, const Shown& shown, const std::function<void(DrawList&)>& paint = {}) {
    list.Fill({0, 0, kWidth, kHeight}, Colour::Rgb(0x204060));
    if (paint) paint(list.Into(canvas));
    list.Draw({canvas, 0, 0, 100, 200}, {180, 280, 100, 200});
    for (int i = 0; i < 9; ++i) list.Draw(icon, {float(i % 3) * 60 + 10, float(i / 3) * 60 + 10, 40, 40});
    list.SetTransform(Transform2::Turn(0.3f));
    list.Fill({shown.x, 40, 30, 12}, shown.clock);
    list.SetTransform({});
    for (float i = 0; i < shown.more; ++i) list.Fill({10 + 20 * i, 450, 9, 9}, shown.clock);
    // The last icon overlaps another one, and order -1 puts it behind even the background, which
    // hides it.
    if (shown.front) list.SetOrder(-1);
    list.Draw(icon, {150, 10, 30, 30});
    list.SetOrder(0);
  };
  const auto patch = [](DrawList& list) { list.Fill({10, 20, 30, 30}, Colour::Rgb(0x00ff00)); };
  // The limits in `most` are pixels, counted in tiles of 64 by 64; a small thing can touch four of
  // them where their corners meet.
  const struct {
    const char* what;
    Shown shown;
    std::function<void(DrawList&)> paint;
    int most;
  } cases[] = {
      {"nothing", {}, {}, 0},
      {"moves", {.x = 64.4f}, {}, 4 * 64 * 64},
      {"another colour", {.clock = Colour::Rgb(0xffff00)}, {}, 4 * 64 * 64},
      {"more things", {.more = 2}, {}, 2 * 64 * 64},
      {"far apart", {.x = 64.4f, .more = 12}, {}, 9 * 64 * 64},
      {"behind the others", {.front = true}, {}, 4 * 64 * 64},
      {"painted on a canvas", {}, patch, 4 * 64 * 64},
  };
  std::set<std::uint32_t> colours[2];
  for (const int samples : {1, 4}) {
    for (const auto& each : cases) {
      SCOPED_TRACE(each.what);
      screen.Resize(kWidth, kHeight, 1, samples);
      ShownTiles tiles;
      const auto show = [&](const DrawList& list, const std::vector<Rect>* changed) {
        screen.Begin({}, changed);
        screen.Draw(list);
        screen.End();
        return screen.Read().pixels;
      };
      DrawList before, now;
      // Painting the whole canvas also wipes out what an earlier case left on it, as the canvas is
      // shared by all of them.
      tell(before, {}, [](DrawList& list) { list.Fill({0, 0, 100, 200}, Colour::Rgb(0x800080)); });
      // With nothing to compare against, all is new. The sum is exactly 300 * 500, though neither
      // side is a multiple of 64, so areas end at the edge of the screen.
      EXPECT_EQ(Pixels(tiles.Compare(before, kWidth, kHeight)), kWidth * kHeight);
      show(before, nullptr);
      tell(now, each.shown, each.paint);
      const auto changed = tiles.Compare(now, kWidth, kHeight);
      EXPECT_LE(Pixels(changed), each.most);
      EXPECT_LE(changed.size(), ShownTiles::kMostAreas);
      // The parts must be shown first, while the frame of `before` is still on the screen; the
      // full frame would replace it.
      const auto parts = show(now, &changed), all = show(now, nullptr);
      EXPECT_EQ(parts, all);
      colours[samples > 1].insert(all.begin(), all.end());
    }
  }
  EXPECT_GT(colours[1].size(), colours[0].size()) << "several samples smooth the edges";
}

// Its smaller copies are made in the middle of the frame.
TEST(ShownTiles, APictureFirstSeenInTheSecondAreaIsWhole) {
  const auto graphics = *Graphics::Offscreen(kWidth, kHeight);
  Picture red(200, 200);
  std::fill(red.pixels.begin(), red.pixels.end(), 0xff0000ffu);
  DrawList list;
  list.Draw({std::make_shared<Texture>(red, true), 0, 0, 200, 200}, {70, 70, 50, 50});
  // The picture covers 70 to 120 both ways and so lies wholly in the second area. It is shrunk
  // from 200 to 50 pixels, which calls for a smaller copy.
  const std::vector<Rect> areas{{192, 384, 64, 64}, {64, 64, 64, 64}};
  graphics->Begin({}, &areas);
  graphics->Draw(list);
  graphics->End();
  EXPECT_EQ(graphics->Read().At(95, kHeight - 95), 0xff0000ffu);
}

}  // namespace
}  // namespace engine
