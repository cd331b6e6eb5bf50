// What a frame costs when the processor draws it, on one core.
#include <GLES3/gl3.h>

#include <cstdlib>
#include <ctime>

#include "benches/Bench.h"
#include "engine/render/Crowd.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/Stage.h"
#include "engine/render/Surroundings.h"
#include "engine/render/Texture.h"
#include "engine/text/Text.h"

using namespace engine;

namespace {

// Returns null when no offscreen context can be made; the benchmark then gives no figures.
std::unique_ptr<Graphics> Screen() {
  auto graphics = Graphics::Offscreen(1080, 2220);
  return graphics ? *std::move(graphics) : nullptr;
}

// A page of cards, each with a clear rim, as figures and tiles have one.
std::shared_ptr<Texture> Cards(int across, int up) {
  Picture page(2048, 2048);
  for (int y = 0; y < 2048; ++y) {
    for (int x = 0; x < 2048; ++x) {
      const int u = x % across, v = y % up;
      // Leaves at least ten pixels clear on each side: for a card 116 wide, columns 11 to 105 are
      // filled.
      const bool inside = u > 10 && v > 10 && u < across - 10 && v < up - 10;
      // Full alpha with a colour that varies by position. For the largest cell used, 304 by 284,
      // the sum stays below 400,000 and so never reaches the alpha byte.
      if (inside) page.At(x, y) = 0xff000000u | std::uint32_t(u * 977 + v * 331);
    }
  }
  return std::make_shared<Texture>(page, true);
}

// A scene with 400 figures on a board of tiles. The constructor registers the cards and places the
// figures; Show then fills a draw list for one moment in time.
struct Battle {
  Camera camera;
  Stage stage;
  Crowd crowd;
  std::shared_ptr<Texture> tiles = Cards(304, 284), cards = Cards(116, 164);
  Clip walk{"Run", Clip::Motion::Walk, 0.5f}, strike{"Attack", Clip::Motion::Strike, 0.8f};

  Battle() {
    for (int i = 0; i < 24; ++i) {
      // Two rows of twelve cards on the page: card 13 begins at x 116, y 164.
      const Sprite card{cards, float(i % 12) * 116, float(i / 12) * 164, 112, 160, 0, 0, 0, 0, {0.5f, 0.14f}};
      crowd.Register({"card" + std::to_string(i), card});
    }
    for (int i = 0; i < 400; ++i) {
      // Twenty columns and twenty rows, x from -6 to 5.4 and z from -9 to 8.1.
      const int id = crowd.Add(i % 24, {float(i % 20) * 0.6f - 6, 0, float(i / 20) * 0.9f - 9});
      // Walkers and strikers alternate, and the last argument spreads them over 17 values from 0
      // to 0.8, so that they do not all move in step.
      crowd.Start(id, i % 2 ? walk : strike, 0, 1, 0, float(i % 17) * 0.05f);
    }
  }

  void Show(DrawList& list, double now) {
    list.Clear();
    Surroundings().Draw(list, camera);
    stage.Begin(camera);
    const Sprite tile{tiles, 0, 0, 296, 276};
    // 27 rows of nine columns make 243 tiles. Odd columns are shifted by 1, half the distance
    // between rows; for column -3 the remainder is -1, which also counts as odd.
    for (int row = 13; row >= -13; --row) {
      for (int column = -4; column <= 4; ++column) {
        stage.Add(tile, {{float(column) * 1.73f, 0, float(row) * 2 + (column % 2 ? 1.f : 0.f)}, -9});
      }
    }
    // The figures join the stage after the tiles, and only Draw passes the stage on to the list.
    crowd.Enter(stage, now);
    stage.Draw(list);
  }
};

// Milliseconds of processor time, which other programs at work do not lengthen much.
double Frame(Graphics& graphics, const DrawList& list) {
  std::vector<double> times;
  for (int i = 0; i < 21; ++i) {
    const std::clock_t begin = std::clock();
    graphics.Begin({});
    graphics.Draw(list);
    // Waits until the picture is really drawn; without it the clock would stop when the commands
    // have merely been handed over.
    glFinish();
    times.push_back(double(std::clock() - begin) * 1000 / CLOCKS_PER_SEC);
  }
  // The middle one of 21 times, at index 10.
  std::nth_element(times.begin(), times.begin() + 10, times.end());
  return times[10];
}

}  // namespace

BENCH(Rendering) {
  std::vector<bench::Figure> figures;
  const auto graphics = Screen();
  if (!graphics) return figures;

  Battle battle;
  DrawList list;
  double now = 0;
  const auto show = [&] { battle.Show(list, now += 1 / 60.0); };
  // A second of frames before the timing starts, so that one-time work such as first uploads is
  // over.
  for (int i = 0; i < 60; ++i) {
    show();
    graphics->Begin({});
    graphics->Draw(list);
  }
  figures.push_back({"400 figures: own time", bench::MedianMicros(show, 10) / 1000, "ms", 0.5});
  // Building lists draws nothing, so this is still the count of the last warm-up frame.
  figures.push_back({"400 figures: calls", double(graphics->Frame().drawCalls), "calls", 3});

  // Fills the list once more without moving time on; the same list is then drawn in every round.
  battle.Show(list, now);
  const double quick = Frame(*graphics, list);
  // The same straight from the pages, each figure turned as it leans.
  list.Clear();
  Surroundings().Draw(list, battle.camera);
  for (int row = 13; row >= -13; --row) {
    for (int column = -4; column <= 4; ++column) {
      const Vec3 at =
          battle.camera.WorldToScreen({float(column) * 1.73f, 0, float(row) * 2 + (column % 2 ? 1.f : 0.f)});
      // The tile is 198 by 184 pixels, so taking off 99 and 92 centres it on its point.
      list.Draw({battle.tiles, 0, 0, 296, 276}, {at.x - 99, at.y - 92, 198, 184});
    }
  }
  // Counts on the crowd having given out the ids 1 to 400.
  for (int id = 1; id <= 400; ++id) {
    const Vec3 foot = battle.camera.WorldToScreen(battle.crowd.Position(id));
    // The turn runs from -4 to 4 by id: id 9 gives -4, id 8 gives 4. The card is drawn around the
    // origin, and the transform brings it to its foot point.
    list.SetTransform(Transform2::Move({foot.x, foot.y}) * Transform2::Turn(float(id % 9) - 4));
    list.Draw({battle.cards, float(id % 12) * 116, 0, 112, 160}, {-37, -15, 75, 107});
  }
  figures.push_back({"1080 x 2220 with 400 figures, one core", quick, "ms", 16, Frame(*graphics, list)});

  // A list of sixty rows: panel, icon, badge, two texts.
  const auto font = Font::Load("/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf");
  // Without this font the figures gathered so far are returned and the list of rows is left out.
  if (!font) return figures;
  TextStyle style;
  style.font = *font;
  style.size = 26;
  style.outline = 3;
  std::vector<Text> texts;
  for (int i = 0; i < 120; ++i)
    texts.emplace_back((i % 2 ? "Level " : "Archer ") + std::to_string(i), style, Vec2{200, 36});
  const auto badges = Cards(64, 64);
  const auto panel = [&] {
    list.Clear();
    list.SetSteadyScale(1);
    list.Fill({0, 0, 1080, 2220}, Colour::Rgb(0x523f73));
    for (int i = 0; i < 60; ++i) {
      // Three to a line: i = 7 stands at x 370, y 236. The last line ends at 2172, still within
      // the 2220 pixels.
      const float x = float(i % 3) * 350 + 20, y = float(i / 3) * 108 + 20;
      list.FillRound({x, y, 340, 100}, 20, Colour::Rgb(0xfff3da));
      list.Draw({battle.cards, 0, 0, 112, 160}, {x + 10, y + 10, 60, 80});
      list.Draw({badges, 0, 0, 60, 60}, {x + 50, y + 50, 40, 40});
      // Entry i owns the texts 2i and 2i + 1.
      texts[std::size_t(2 * i)].Draw(list, {x + 110, y + 10});
      texts[std::size_t(2 * i + 1)].Draw(list, {x + 110, y + 50});
    }
  };
  panel();
  // Drawn before the calls are read below, so that the count belongs to this list and not to the
  // battle.
  const double drawn = Frame(*graphics, list);
  figures.push_back({"300 elements: calls", double(graphics->Frame().drawCalls), "calls", 12});
  figures.push_back({"300 elements: own time", bench::MedianMicros(panel, 10) / 1000, "ms", 1});
  figures.push_back({"300 elements: drawing, one core", drawn, "ms", 16});
  return figures;
}
