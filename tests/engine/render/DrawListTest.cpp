#include <filesystem>
#include <set>

#include "engine/render/Texture.h"
#include "tests/engine/render/Drawn.h"

namespace engine {
namespace {

Graphics& Screen() {
  static const auto graphics = *Graphics::Offscreen(64, 64);
  return *graphics;
}

Picture Show(const DrawList& list) {
  return Drawn(Screen(), list);
}

// A sprite whose left half is red and whose right half is green and half clear.
Sprite TwoColours() {
  Picture picture(32, 32, 0xff0000ff);
  for (int y = 0; y < 32; ++y) std::fill_n(&picture.At(16, y), 16, 0x8000ff00);
  return {std::make_shared<Texture>(picture), 0, 0, 32, 32};
}

TEST(DrawList, PaintsWhatItIsTold) {
  // Before the list: a new driver has lost the shapes that other tests have painted.
  Screen();
  const Sprite sprite = TwoColours();
  DrawList list;
  list.Draw(sprite, {0, 0, 32, 32});
  list.Draw(sprite, {32, 0, 32, 32}, {{}, 1});
  list.Fill({0, 32, 64, 32}, Colour::Rgb(0x404040));
  list.Draw(sprite, {0, 32, 32, 32}, {{}, 0, true});
  // The first half stretches, the border keeps its size.
  Sprite frame = sprite;
  frame.right = 8;
  list.DrawFrame(frame, {32, 32, 32, 32});
  auto picture = Show(list);
  EXPECT_EQ(At(picture, 4, 4), "ff0000");
  EXPECT_EQ(At(picture, 28, 4), "008000");
  EXPECT_EQ(At(picture, 36, 4), "4c4c4c");
  EXPECT_EQ(At(picture, 4, 40), "ff4040");
  EXPECT_EQ(At(picture, 28, 40), "40c040");
  EXPECT_EQ(At(picture, 36, 40), "ff0000");

  // Turned about the middle, red lies right.
  list.Clear();
  list.SetTransform(Transform2::Move({32, 32}) * Transform2::Turn(180));
  list.Draw(sprite, {-32, -32, 64, 64});
  picture = Show(list);
  EXPECT_EQ(At(picture, 60, 32), "ff0000");
  EXPECT_EQ(At(picture, 4, 32), "008000");
}

TEST(DrawList, CutsAtClipsAndMasks) {
  DrawList list;
  const Colour white;
  list.PushClip({8, 8, 40, 40});
  list.PushClip({0, 0, 32, 64});
  list.Fill({0, 0, 64, 64}, white);
  list.PopClip();
  list.SetTransform(Transform2::Move({40, 40}) * Transform2::Turn(45));
  list.Fill({-20, -20, 40, 40}, Colour::Rgb(0xff0000));
  list.PopClip();
  auto picture = Show(list);
  EXPECT_EQ(At(picture, 8, 8), "ffffff");
  EXPECT_EQ(At(picture, 7, 8), "000000");
  EXPECT_EQ(At(picture, 32, 8), "000000");
  EXPECT_EQ(At(picture, 47, 47), "ff0000");
  EXPECT_EQ(At(picture, 48, 40), "000000");

  list.Clear();
  list.PushMask(TwoColours(), {16, 16, 32, 32});
  list.Fill({0, 0, 64, 64}, white);
  list.PopMask();
  picture = Show(list);
  EXPECT_EQ(At(picture, 20, 20), "ffffff");
  EXPECT_EQ(At(picture, 44, 20), "808080");
  EXPECT_EQ(At(picture, 50, 20), "000000");
}

// A picture that is shrunk for the first time while a canvas is being painted leaves the canvas as it is.
TEST(DrawList, PaintsCanvasesWithShrunkenPictures) {
  const Sprite small{std::make_shared<Texture>(Picture(32, 32, 0xff0000ff), true), 0, 0, 32, 32}, next = TwoColours();
  const auto canvas = Texture::Canvas(64, 64);
  DrawList list;
  list.Into(canvas).Draw(small, {0, 0, 8, 8});
  list.Into(canvas).Draw(next, {32, 32, 32, 32});
  list.Draw({canvas, 0, 0, 64, 64}, {0, 0, 64, 64});
  const Picture picture = Show(list);
  EXPECT_EQ(At(picture, 4, 4), "ff0000");
  EXPECT_EQ(At(picture, 36, 36), "ff0000");
  EXPECT_EQ(At(picture, 60, 36), "008000");
}

// Pages of files that have been out of sight make room for others, and come back from their files.
TEST(Texture, LeavesWhenOthersNeedTheRoom) {
  const std::string file = testing::TempDir() + "page-" + std::to_string(getpid()) + ".png";
  const auto page = [&](std::uint32_t colour) {
    EXPECT_TRUE(Picture(2700, 2700, colour).Save(file));
    return Sprite{Texture::FromFile(file), 0, 0, 64, 64};
  };
  const auto seen = [](const Sprite& sprite) {
    DrawList list;
    list.Draw(sprite, {0, 0, 64, 64});
    return At(Show(list), 32, 32);
  };
  const Sprite first = page(0xff0000ff), second = page(0xff00ff00);
  EXPECT_EQ(seen(first), "00ff00");
  EXPECT_EQ(seen(second), "00ff00");
  const Sprite third = page(0xffff0000);
  for (int frame = 0; frame < 70; ++frame) EXPECT_EQ(seen(third), "0000ff");
  EXPECT_EQ(seen(second), "00ff00");
  EXPECT_EQ(seen(first), "0000ff");
  std::filesystem::remove(file);
}

// Whatever is drawn together, the picture is that of the order told.
TEST(DrawList, JoinsWithoutChangingTheOrder) {
  const Sprite icon = TwoColours();
  Graphics& screen = Screen();
  screen.Resize(540, 1110);
  DrawList list;
  list.SetSteadyScale(0.5f);
  list.SetTransform(Transform2::Scale({0.5f, 0.5f}));
  for (int i = 0; i < 100; ++i) {
    const float x = float(i % 5) * 210 + 10, y = float(i / 5) * 108 + 10;
    list.FillRound({x, y, 200, 96}, 20, Colour::Rgb(0x8a5a36));
    list.Draw(icon, {x + 10, y + 10, 70, 70});
    list.FillRound({x + 60, y + 10, 60, 40}, 8, Colour::Rgb(0x2f6b1f));
  }
  // Below everything, though it comes last; and one on top, though it came before.
  list.SetOrder(5);
  list.Draw(icon, {0, 0, 100, 100});
  list.SetOrder(-1);
  list.Fill({0, 0, 1080, 2220}, Colour::Rgb(0x101010));
  const auto first = Show(list);
  EXPECT_LE(screen.Frame().drawCalls, 5);
  EXPECT_EQ(first, Show(list));
  EXPECT_EQ(At(first, 10, 10), "ff0000");
  EXPECT_EQ(At(first, 120, 20), "ff0000");
  EXPECT_EQ(At(first, 160, 20), "2f6b1f");
  EXPECT_EQ(At(first, 2, 1100), "101010");
  screen.Resize(64, 64);
}

}  // namespace
}  // namespace engine
