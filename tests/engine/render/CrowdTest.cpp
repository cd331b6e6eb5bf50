/*
 * Draws figures and plates into a small offscreen picture and checks single pixels or whole
 * pictures. The crowd holds the figures and their clips; for a frame it enters them into a Stage,
 * which fills a DrawList that the graphics then paint. Time is handed in as a number, so one
 * moment can be shown twice and compared exactly. The last two tests add sprites to a stage
 * directly, for pictures too large to fit and for ground that is kept between frames.
 */
#include "engine/render/Crowd.h"

#include "engine/render/Stage.h"
#include "engine/render/Surroundings.h"
#include "engine/render/Texture.h"
#include "tests/engine/render/Drawn.h"

namespace engine {
namespace {

using Motion = Clip::Motion;

struct CrowdTest : testing::Test {
  CrowdTest() {
    camera.pixels = {270, 555};
    Picture card(64, 96, 0xff2040ff);
    // The pivot {0.5, 0} puts the middle of the lower edge on the figure's place. At 64 pixels a
    // unit the card is 96 / 64 = 1.5 units tall, about 32 pixels on a screen with 555 / 26 a unit,
    // so a probe 5 up hits it and one 40 up misses.
    const Sprite sprite{std::make_shared<Texture>(card), 0, 0, 64, 96, 0, 0, 0, 0, {0.5f, 0}};
    red = crowd.Register({"red", sprite, 64});
    Picture plate(64, 32, 0xff40ff20);
    green = crowd.Register({"green", {std::make_shared<Texture>(plate), 0, 0, 64, 32}, 32, -1});
  }
  Picture Show(double now) {
    DrawList list;
    stage.Begin(camera);
    // Begin has to come first, as it gives the stage its camera, and Draw last, as it turns what
    // was entered into the list.
    crowd.Enter(stage, now);
    stage.Draw(list);
    return Drawn(*graphics, list);
  }
  // The picture's colour at a place on the board, so many pixels above the ground.
  std::string At(const Picture& picture, Vec3 place, int up) {
    const Vec3 pixel = camera.WorldToScreen(place);
    return engine::At(picture, int(pixel.x), int(pixel.y) + up);
  }

  std::unique_ptr<Graphics> graphics = *Graphics::Offscreen(270, 555);
  Camera camera;
  Stage stage;
  Crowd crowd;
  int red = 0, green = 0;
};

TEST_F(CrowdTest, StandsWhereItIsPlaced) {
  const Vec3 a{-2, 0, 3}, b{2, 0, -4};
  const int first = crowd.Add(red, a), plate = crowd.Add(green, b);
  EXPECT_EQ(first, 1);
  auto picture = Show(0);
  EXPECT_EQ(At(picture, a, 5), "ff4020");
  EXPECT_EQ(At(picture, a, 40), "000000");
  EXPECT_EQ(At(picture, b, 0), "20ff40");
  // A plate lies below a figure, also when it is nearer to the camera.
  crowd.Place(plate, a + Vec3{0, 0, -0.2f});
  EXPECT_EQ(At(Show(0), a, 5), "ff4020");
  crowd.Remove(first);
  picture = Show(0);
  EXPECT_EQ(At(picture, a, 2), "20ff40");
  // The number of a removed figure is given out again, so a number kept past Remove may come to
  // mean another figure.
  EXPECT_EQ(crowd.Add(red), first);
  // The figures made from the prototype go with it, which leaves the plate alone to be counted.
  crowd.RemovePrototype(red);
  EXPECT_EQ(crowd.Count(), 1);
  EXPECT_EQ(crowd.Find("red"), -1);
}

TEST_F(CrowdTest, IsSmallerAndFlatterFromAfar) {
  camera.orthographic = false;
  camera.nearPlane = 0.1f;
  const Vec3 near{0, 0, -4}, far{0, 0, 30}, behind{0, 0, -60};
  crowd.Add(red, near);
  crowd.Add(red, far);
  crowd.Add(red, behind);
  const auto height = [&](const Picture& picture, Vec3 place) {
    int up = 1;
    while (At(picture, place, up) == "ff4020") ++up;
    return up;
  };
  auto picture = Show(0);
  EXPECT_GT(height(picture, near), height(picture, far) + 3);
  // What lies flat is seen from the side: hardly at all.
  crowd.Clear();
  // Clear takes the figures away but leaves the prototypes, so Known still answers.
  const Sprite card = crowd.Known(red).sprite;
  const auto lying = [&](bool flat) {
    DrawList list;
    stage.Begin(camera);
    stage.Add(card, {.position = {0, 0, 0}, .density = 16, .flat = flat});
    stage.Draw(list);
    return height(Drawn(*graphics, list), {});
  };
  EXPECT_EQ(lying(true), lying(false));
  // From ten degrees above the ground a flat card shows about sin 10 / sin 60 = 0.2 of what it
  // showed from sixty, hence the limit of a third.
  camera.position = {0, 5, -30};
  camera.rotation = Quat::Euler({10, 0, 0});
  EXPECT_LT(lying(true), lying(false) / 3);
}

TEST_F(CrowdTest, PlaysClipsByTheClock) {
  const Clip stand{"Idle", Motion::Stand, 2}, fall{"Dead", Motion::Fall, 1, false};
  const int id = crowd.Add(red);
  crowd.Start(id, stand, 10);
  const auto upright = Show(11);
  EXPECT_EQ(upright, Show(13));
  crowd.Start(id, fall, 20);
  EXPECT_EQ(Show(20), upright);
  EXPECT_NE(Show(20.5), upright);
  EXPECT_EQ(At(Show(21), {}, 5), "000000");
  // Twice as fast from the middle: half of the rest of the time.
  crowd.Start(id, fall, 20);
  // Half of the clip is over at 20.5; the other 0.5 seconds take 0.25 at speed 2, so the fall ends
  // at 20.75.
  crowd.SetSpeed(id, 2, 20.5);
  EXPECT_NE(Show(20.6), Picture(270, 555, 0xff000000));
  EXPECT_EQ(Show(20.75), Picture(270, 555, 0xff000000));
  // The crowd hands back the address of the very clip it was given, even after its end, so a clip
  // must outlive its use by a figure.
  EXPECT_EQ(crowd.Playing(id), &fall);
  // A pause keeps the pose.
  crowd.Start(id, fall, 30);
  const auto falling = Show(30.3);
  crowd.SetSpeed(id, 0, 30.3);
  EXPECT_EQ(Show(33), falling);
  // The fall goes on from 0.3 seconds into the clip, as the time spent at speed 0 does not count.
  crowd.SetSpeed(id, 1, 40);
  EXPECT_EQ(Show(40), falling);
  EXPECT_NE(Show(40.2), falling);
}

TEST_F(CrowdTest, DrawsFourHundredInThreeCalls) {
  const Clip walk{"Run", Motion::Walk, 0.5f}, strike{"Attack", Motion::Strike, 1};
  for (int i = 0; i < 400; ++i) {
    const Vec3 place{float(i % 20) * 0.6f - 6, 0, float(i / 20) * 0.9f - 9};
    crowd.Add(green, place);
    const int id = crowd.Add(red, place);
    crowd.Start(id, i % 3 ? walk : strike, 0, 1, 0, float(i) * 0.01f);
    if (i % 50 == 0) crowd.Tint(id, Colour::Rgb(0xff8080));
  }
  const auto first = Show(5);
  EXPECT_EQ(first, Show(5));
  // The first frame also painted the page.
  EXPECT_LE(graphics->Frame().drawCalls, 3);
  // Another size of the screen is another size of the figures.
  camera.pixels = {135, 277.5f};
  const auto small = Show(5);
  camera.pixels = {270, 555};
  EXPECT_EQ(first, Show(5));
  EXPECT_NE(first, small);
  // A new driver has lost what was painted.
  graphics.reset();
  graphics = *Graphics::Offscreen(270, 555);
  EXPECT_EQ(first, Show(5));
}

// More pictures than the page holds are drawn all the same.
TEST_F(CrowdTest, HasRoomForAll) {
  const auto wide = std::make_shared<Texture>(Picture(2048, 2048, 0xffffffff));
  camera.pixels = {270, 555};
  stage.Begin(camera);
  DrawList list;
  for (int i = 0; i < 12; ++i) {
    // Each part starts one pixel further right, which makes twelve different pictures of one
    // texture. Each is 2000 / 4000 * 94 = 47 units wide, about 1000 pixels on this screen.
    const Sprite part{wide, float(i), 0, 2000, 2000};
    stage.Add(part, {.position = {float(i % 4) * 3 - 4.5f, 0, float(i / 4) * 6 - 6}, .density = 4000, .scale = 94});
  }
  stage.Draw(list);
  EXPECT_EQ(At(Drawn(*graphics, list), {4, 0, 5}, 0), "ffffff");
}

// The ground is painted once and mended where it changes; nobody sees a difference.
TEST_F(CrowdTest, StillGroundLooksAsIfItWereDrawnAnew) {
  const Surroundings surroundings;
  const auto grass = std::make_shared<Texture>(Picture(96, 64, 0xff40c020));
  const Sprite tile{grass, 0, 0, 96, 64};
  Stage plain;
  struct Moment {
    float turned, view;
  };
  int frame = 0;
  // The middle tile changes twice and changes back, then the camera moves and rests. Both stages
  // are told the same each time, but only the one that is given the surroundings at Begin may keep
  // its ground.
  for (const auto [turned, view] :
       {Moment{1, 0}, {1, 0}, {1, 0}, {0.4f, 0}, {0.2f, 0}, {1, 0}, {1, 2}, {1, 2}, {1, 2}}) {
    SCOPED_TRACE(++frame);
    camera.position.x = view;
    const auto tell = [&, turned = turned](Stage& to) {
      for (int i = 0; i < 9; ++i) {
        to.Add(tile, {.position = {float(i % 3) * 2 - 2, 0, float(i / 3) * 3 - 3},
                      .order = -20,
                      .density = 48,
                      .stretch = i == 4 ? turned : 1});
      }
      to.Add(crowd.Known(red).sprite, {.position = {float(frame) / 4, 0, 0}, .density = 64});
    };
    DrawList kept, anew;
    stage.Begin(camera, &surroundings);
    tell(stage);
    stage.Draw(kept);
    surroundings.Draw(anew, camera);
    plain.Begin(camera);
    tell(plain);
    plain.Draw(anew);
    EXPECT_EQ(Drawn(*graphics, kept), Drawn(*graphics, anew));
  }
}

}  // namespace
}  // namespace engine
