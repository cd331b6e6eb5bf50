// What a battle costs without being drawn: units of all kinds that fight, with all that they have learnt.
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/Quality.h"
#include "engine/render/ShownTiles.h"
#include "engine/render/StagePainter.h"
#include "engine/ui/Panels.h"
#include "game/battle/board/MainCamera.h"
#include "game/battle/effects/HellfireBehaviour.h"
#include "game/battle/flow/BattleRecord.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/devtools/SampleScenes.h"
#include "game/meta/cards/CardTalentV3EnemyService.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "tests/game/board/BoardWorld.h"

namespace {

using namespace GameModule;

// Seconds of game time in each frame that Run steps, and the step handed to Fight; Draw steps by
// 1/50 instead.
constexpr double kStep = 1 / 60.;

// Gives both sides the same levels and fixed dice, so that runs can be compared. False means that
// the battle didn't start and there is nothing to measure.
bool Begin() {
  BattleRecord battle;
  battle.arena = 15;
  battle.dice = {1, 2, 3, 4};
  battle.player.battleCardIDList = {"1001", "1002", "1004", "1005", "1009", "1007", "1019", "1036"};
  battle.enemy.battleCardIDList = {"1001", "1003", "1016", "1006", "1030", "1011", "1018", "1026"};
  for (auto* side : {&battle.player, &battle.enemy}) {
    side->enemyPropId = "3001";
    side->attackLevel = side->hpLevel = 60;
    side->difficultLevel = 43;
    for (const std::string& card : side->battleCardIDList) side->cardLevelDic.Set(card, 15);
    // Comes after the loop over the cards, because the profile is built from the levels set there.
    side->cardTalentProfileV3 = CardTalentV3Manager::Instance().EnemyService()->BuildEnemyTalentProfile(
        side->battleCardIDList, side->cardLevelDic, side->difficultLevel, "PVP", {});
  }
  if (!battle.Fight(kStep)) return false;
  SampleScenes::BuildOnLand(12);
  return true;
}

// Nobody falls for good, so that there are always as many.
void Heal() {
  // Writes hp directly, between frames, for both sides. Entries of the list can be null or lack
  // their PropertyTemp, hence the two tests.
  for (const bool isEnemy : {false, true}) {
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    for (int i = 0; i < units.Count(); ++i) {
      if (units[i] && units[i]->PropertyTemp) units[i]->PropertyTemp->hp = units[i]->PropertyTemp->maxHp;
    }
  }
}

// Counts entries of the lists, without the null test that Heal makes.
int CountUnits() {
  return BattleRegistry::Instance().Roles(false).Count() + BattleRegistry::Instance().Roles(true).Count();
}

void FillUp(int count) {
  // Sides take turns, even i for the player and odd i for the enemy. A unit that isn't listed yet
  // doesn't raise CountUnits, so the second bound ends the loop: for 200 units at most 400 orders
  // go out.
  for (int i = 0; CountUnits() < count && i < 2 * count; ++i) {
    const bool isEnemy = i % 2;
    const auto& deck = isEnemy ? AIBehaviourManager::Instance().Deck() : EquipCardInfoManager::Instance().Deck();
    // Goes through places 1 to 7 of the deck and passes over place 0, so a deck needs eight cards.
    // Both sides get the same place in turn: i = 0 and 1 give 1, i = 12 and 13 give 7, i = 14
    // gives 1 again.
    SpawnOrder order = SpawnOrder::OfCard(deck.Cards()[static_cast<std::size_t>(1 + i / 2 % 7)]->id, isEnemy);
    order.cardLevel = 15;
    // The sign keeps each side on its own half: z is positive for the enemy and negative for the
    // player, at least 0.5 from the middle.
    order.place = {engine::Dice::Shared().Range(-5.f, 5.f), 0,
                   engine::Dice::Shared().Range(0.5f, 5.f) * (isEnemy ? 1.f : -1.f)};
    UnitSpawner::SpawnLater(order).Forget();
  }
}

struct Course {
  double mean = 0, worst = 0;
  // In a frame like most: nobody comes, falls or casts.
  long allocations = 0;
};

// Times only the stepped frame; healing stays outside. Needs at least one frame, as the median is
// read from the list at the end.
Course Run(int frames) {
  Course course;
  std::vector<long> allocations;
  for (int i = 0; i < frames; ++i) {
    Heal();
    const long before = bench::Allocations();
    const double begun = bench::Computed();
    engine::MainLoop::SteppedFrame(kStep);
    const double passed = bench::Computed() - begun;
    // The difference is taken before push_back runs, and the next count begins after it, so the
    // list's own growth is never counted.
    allocations.push_back(bench::Allocations() - before);
    course.mean += passed / frames;
    course.worst = std::max(course.worst, passed);
  }
  // Puts the median in its place without sorting the rest, index 300 of 600. A few frames with
  // many allocations raise the mean but hardly move this.
  std::ranges::nth_element(allocations, allocations.begin() + frames / 2);
  course.allocations = allocations[static_cast<std::size_t>(frames) / 2];
  return course;
}

// What a window of 1080 x 2220 would show, without a window: the driver's own picture takes its place.
class Window {
 public:
  // Each step that fails returns early and leaves screen null, which is what Draw tests.
  Window() {
    display_ = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
    if (!eglInitialize(display_, nullptr, nullptr)) return;
    // With the bits of a window's pixels.
    const EGLint wanted[] = {
        EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_BUFFER_SIZE, 24, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    // The call can succeed and still find no config, hence the test of count.
    if (!eglChooseConfig(display_, wanted, &config, 1, &count) || !count) return;
    // eglCreateContext makes a context for the API bound at that time, so this comes first.
    eglBindAPI(EGL_OPENGL_ES_API);
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    const EGLint size[] = {EGL_WIDTH, kWidth, EGL_HEIGHT, kHeight, EGL_NONE};
    context_ = eglCreateContext(display_, config, EGL_NO_CONTEXT, version);
    surface_ = eglCreatePbufferSurface(display_, config, size);
    if (!eglMakeCurrent(display_, surface_, surface_, context_)) return;
    if (auto made = engine::Graphics::ForCurrentContext(kWidth, kHeight)) screen = *std::move(made);
    // As weak devices have it.
    constexpr float kScale = 0.75f * 1920 / kHeight;
    // The scale is about 0.65: 2220 times it gives 1440, three quarters of 1920.
    if (screen) screen->Resize(kWidth, kHeight, kScale);
    if (screen) screen->SetKeepsFrames(screen->Software());
  }
  ~Window() {
    // Must go while its context is still current; left to itself, the member would be destroyed
    // only after this body, when the context is gone.
    screen = nullptr;
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroySurface(display_, surface_);
    eglDestroyContext(display_, context_);
  }

  std::unique_ptr<engine::Graphics> screen;

 private:
  static constexpr int kWidth = 1080, kHeight = 2220;
  EGLDisplay display_ = EGL_NO_DISPLAY;
  EGLContext context_ = EGL_NO_CONTEXT;
  EGLSurface surface_ = EGL_NO_SURFACE;
};

// On a computer without a graphics card: all that the program and its driver compute for a frame.
Course Draw(int frames) {
  const Window window;
  if (!window.screen) {
    std::puts("Nothing can be drawn here.");
    // Infinity can't pass for a fast result, as the zeros of a default Course could.
    return {.mean = HUGE_VAL, .worst = HUGE_VAL};
  }
  engine::Quality& quality = engine::Quality::Shared();
  // Quality is shared by the whole program, so a copy is kept and put back at the end.
  const engine::Quality before = quality;
  quality.detailLimit = 200;
  engine::Graphics& screen = *window.screen;
  engine::Panels::SetScreen(screen.Width(), screen.Height());
  BuildMainCamera(*engine::SceneObject::Create("CameraRoot"));
  engine::DrawList list;
  engine::ShownTiles tiles;
  Course course;
  // The first frames read the pictures.
  for (int i = -100; i < frames; ++i) {
    Heal();
    const double begun = bench::Computed();
    engine::MainLoop::SteppedFrame(1 / 50.);
    list.Clear();
    engine::StagePainter::PaintAll(list);
    screen.Begin({}, &tiles.Compare(list, screen.Width(), screen.Height()));
    screen.Draw(list);
    screen.End();
    // Waits until the driver has carried out all commands, so that its work falls within the
    // measured time.
    glFinish();
    const double passed = bench::Computed() - begun;
    // The 100 warming frames are left out of both figures, and so the mean divides by frames
    // alone.
    if (i < 0) continue;
    course.mean += passed / frames;
    course.worst = std::max(course.worst, passed);
  }
  quality = before;
  return course;
}

}  // namespace

BENCH(Crowd) {
  const auto handler = engine::Log::SetHandler([](auto...) {});
  std::vector<bench::Figure> figures;
  SDKModule::ABTestManager::UseFile(engine::Program::ShippedFolder() + "/flags/newest.json");
  if (kit::BoardWorld::Open()) {
    for (const int count : {200, 400}) {
      kit::BoardWorld world;
      // Only the crowd of 400 needs the limits lifted. The switch is static and outlives the
      // world, so it is reset at the end of the round.
      SpawnLimits::ignored = count > 200;
      if (!Begin()) continue;
      FillUp(count);
      // Ten seconds of game time, not reported, in which the ordered units can arrive. Only then
      // are they counted for the name, as there may be more or fewer than asked for.
      Run(600);
      const std::string who = std::to_string(CountUnits()) + " units fight: ";
      const Course course = Run(600);
      figures.push_back({who + "a frame", course.mean, "ms", count > 200 ? 2 : 0.3});
      figures.push_back({who + "allocations in a steady frame", double(course.allocations), "", 0});
      if (count == 200) {
        const Course drawn = Draw(600);
        figures.push_back({who + "a frame drawn in a window of 1080 x 2220", drawn.mean, "ms", 12});
        figures.push_back({who + "the longest of them", drawn.worst, "ms", 24});
      }
      for (const bool isEnemy : {false, true}) {
        RoleBehaviour* caller = BattleRegistry::Instance().Roles(isEnemy)[0];
        if (caller) HellfireBehaviour::Call(KeptHit(caller->BlowOf(10)), isEnemy, {}, 4).Forget();
      }
      // The calls above come just before these 300 frames, five seconds of game time, so their
      // cost shows in the worst frame.
      figures.push_back({who + "the longest frame under a hellfire", Run(300).worst, "ms", 8});
      SpawnLimits::ignored = false;
    }
  }
  engine::Log::SetHandler(handler);
  return figures;
}
