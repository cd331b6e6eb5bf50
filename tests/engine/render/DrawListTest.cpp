#include "engine/render/DrawList.h"

#include "engine/render/Graphics.h"
#include "engine/render/Picture.h"

namespace engine {
namespace {

TEST(DrawList, First) {
  std::string error;
  auto graphics = Graphics::Offscreen(540, 1110, &error);
  ASSERT_TRUE(graphics) << error;
  DrawList list;
  list.SetSteadyScale(0.5f);
  list.SetTransform(Transform2::Scale({0.5f, 0.5f}));
  list.FillSoft({100, 1000, 800, 300}, 28, 16, Colour::Rgb(0, 0.4f));
  list.FillRound({100, 1008, 800, 300}, 28, Colour::Rgb(0x8a5a36));
  list.FillRound({108, 1016, 784, 284}, 20, Colour::Rgb(0xfff3da));
  const Vec2 points[] = {{100, 100}, {500, 400}, {900, 100}};
  list.Line(points, 20, 40, Colour::Rgb(0xff0000), Colour::Rgb(0x0000ff));
  graphics->Begin(Colour::Rgb(0x4c8fd0));
  graphics->Draw(list);
  graphics->End();
  graphics->Read().Save("/tmp/first.png");
}

}  // namespace
}  // namespace engine
