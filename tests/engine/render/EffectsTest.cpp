/*
 * Covers the moving and decorative parts of drawing, each in a test of its own: materials,
 * particles, animations, meshes with lines and sky, and atlas files. Those that paint collect
 * everything in one DrawList, draw it offscreen and look at single pixels. Particles and the
 * animator need no screen; they are stepped by hand with fixed times, so counts and progress can
 * be worked out exactly.
 */
#include "engine/render/Animator.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/render/Quality.h"
#include "engine/render/Surroundings.h"
#include "engine/render/Texture.h"
#include "engine/render/Trail.h"
#include "tests/engine/render/Drawn.h"

#include <filesystem>
#include <fstream>

namespace engine {
namespace {

TEST(Material, OpensHolesInATint) {
  const auto graphics = *Graphics::Offscreen(600, 600);
  DrawList list;
  list.Fill({0, 0, 600, 600}, Colour::Rgb(0xffffff));
  Material material;
  material.kind = Material::Kind::Holes;
  material.Set("_NumRegions", 2.f);
  // The first hole is a square from 100 to 300 across and 200 to 400 up. The second spans 200 to
  // 400 both ways, and its corner radius of 100 makes it a circle. The point 395, 395 is about 134
  // from that circle's centre and so stays tinted.
  material.Set("_CenterArray", std::vector<Vec4>{{200, 300}, {300, 300}});
  material.Set("_RectSizeArray", std::vector<Vec4>{{200, 200}, {200, 200}});
  material.Set("_CornerRadiusArray", std::vector<float>{0, 100});
  material.Set("_Softness", 4.f);
  material.Draw(list, {0, 0, 600, 600}, {Colour::Rgb(0, 0.5f)});
  const Picture picture = Drawn(*graphics, list);
  EXPECT_EQ(At(picture, 50, 300), "7f7f7f");
  // Inside the one, the other and both; and in the round one's corner.
  EXPECT_EQ(At(picture, 108, 208), "ffffff");
  EXPECT_EQ(At(picture, 390, 300), "ffffff");
  EXPECT_EQ(At(picture, 250, 300), "ffffff");
  EXPECT_EQ(At(picture, 395, 395), "7f7f7f");
  // Asking for a value as another type than it was set with gives the fallback.
  EXPECT_EQ(material.Get<Colour>("_NumRegions", Colour::Rgb(1)), Colour::Rgb(1));
}

TEST(Particles, LiveAndEnd) {
  ParticleSettings settings;
  settings.burst = 10;
  settings.rate = 20;
  settings.life = {0.5f, 0.5f};
  Particles once(settings);
  once.Play();
  once.Update(0.1f, {});
  // The burst of 10 comes at once, and 0.1 seconds at a rate of 20 add 2 more.
  EXPECT_EQ(once.Count(), 12);
  for (int i = 0; i < 9; ++i) once.Update(0.1f, {});
  EXPECT_FALSE(once.Playing());
  EXPECT_TRUE(once.Alive());
  for (int i = 0; i < 5; ++i) once.Update(0.1f, {});
  EXPECT_FALSE(once.Alive());

  // Slow devices see fewer of them.
  settings.burst = 12;
  settings.rate = 0;
  Quality::Shared().detailLimit = 200;
  Particles fewer(settings);
  fewer.Play();
  fewer.Update(0.1f, {});
  // The quality is shared by the whole program, so it goes back to its defaults before the next
  // particles are made.
  Quality::Shared() = {};
  EXPECT_EQ(fewer.Count(), 8);

  settings = {};
  settings.loop = true;
  settings.ratePerUnit = 2;
  settings.life = {9, 9};
  Particles wake(settings);
  wake.Play();
  // The first update only marks the starting place; the ten after it move one unit each and leave
  // 10 * 2 = 20 particles. All this takes 5.5 seconds, less than a life of 9, so none has ended
  // when they are counted.
  for (int i = 0; i <= 10; ++i) wake.Update(0.5f, {float(i), 0, 0});
  EXPECT_EQ(wake.Count(), 20);
  wake.Stop();
  wake.Update(0.5f, {100, 0, 0});
  EXPECT_EQ(wake.Count(), 20);
}

TEST(Animator, FollowsItsParameters) {
  Animator animator;
  animator.AddState({"Idle", Clip::Motion::Stand, 2});
  animator.AddState({"Open", Clip::Motion::Rise, 1, false});
  animator.AddState({"Attack", Clip::Motion::Strike, 1});
  animator.Lead("Atk", "Attack");
  // The state's name with Speed after it sets how fast that state plays: 0.25 seconds at speed 2
  // are half of the one-second clip.
  animator.SetFloat("AttackSpeed", 2);
  animator.SetTrigger("Atk");
  animator.Update(0.25f);
  EXPECT_EQ(animator.Playing()->name, "Attack");
  EXPECT_FLOAT_EQ(animator.Progress(), 0.5f);
  animator.SetBool("Open", true);
  EXPECT_EQ(animator.Playing()->name, "Open");
  animator.Update(0.5f);
  // Setting what is already true must not start the state again, so the progress stays.
  animator.SetBool("Open", true);
  EXPECT_FLOAT_EQ(animator.Progress(), 0.5f);
  animator.SetBool("Open", false);
  EXPECT_EQ(animator.Playing()->name, "Idle");
  EXPECT_FALSE(animator.CrossFade("Fly"));
}

TEST(World, DrawsMeshesLinesAndSkies) {
  const auto graphics = *Graphics::Offscreen(540, 1110);
  Camera camera;
  camera.pixels = {540, 1110};
  DrawList list;
  Surroundings surroundings;
  surroundings.sky = surroundings.fog = true;
  surroundings.fogDensity = 1;
  surroundings.fogColour = Colour::Rgb(0x1f7fea);
  // The sky comes first in the list because it fills the picture and would otherwise cover the
  // rest.
  surroundings.Draw(list, camera);
  Mesh mesh;
  mesh.positions = {{-2, 0, -2}, {2, 0, -2}, {0, 0, 2}};
  mesh.colours.assign(3, Colour::Rgb(0xff0000));
  mesh.indices = {0, 1, 2};
  mesh.Draw(list, camera, Affine::Make({0, 0, 5}, {}, {1, 1, 1}));
  DrawLine(list, camera, {{-3, 0, -5}, {3, 0, -5}}, 1, 1, Colour::Rgb(0x00ff00), Colour::Rgb(0x00ff00));
  const Picture picture = Drawn(*graphics, list);
  const auto at = [&](Vec3 place) {
    const Vec3 pixel = camera.WorldToScreen(place);
    return At(picture, int(pixel.x), int(pixel.y));
  };
  EXPECT_EQ(at({0, 0, 5}), "ff0000");
  EXPECT_EQ(at({0, 0, 0}), "1f7fea");
  EXPECT_EQ(at({2.5f, 0, -5}), "00ff00");
}

TEST(Atlas, NamesTheBadLine) {
  const auto folder = std::filesystem::temp_directory_path() / ("atlas" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  const std::string path = folder / "a.atlas";
  const auto load = [&](const char* text) {
    // The stream is a temporary that closes at the end of this statement, so the text is in the
    // file before Load reads it.
    std::ofstream(path) << text;
    return Atlas::Load(path);
  };
  const auto good = load("# remark\nicon/sword 0 2 4 64 32 1 2 3 4 0.5 0\n\n");
  ASSERT_TRUE(good) << good.Error();
  const Sprite* sword = (*good)->Find("icon/sword");
  ASSERT_TRUE(sword);
  EXPECT_EQ(sword->top, 2);
  EXPECT_EQ(sword->right, 3);
  // Only whole names are found, not the folder part of one.
  EXPECT_EQ((*good)->Find("icon"), nullptr);
  EXPECT_THAT(load("a 0 1 1 1 1 0 0 0 0 0 0\nb 0 1\n").Error(), testing::HasSubstr("a.atlas: line 2"));
  EXPECT_THAT(load("a 0 1 1 1 1 0 0 0 0 0 0\na 0 1 1 1 1 0 0 0 0 0 0\n").Error(), testing::HasSubstr("twice"));
  std::filesystem::remove_all(folder);
  EXPECT_FALSE(Atlas::Load(path));
}

}  // namespace
}  // namespace engine
