// Two pictures for people: a battle under way, and all maps of all arenas.
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/StagePainter.h"
#include "engine/ui/Panels.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/MainCamera.h"
#include "game/presentation/SceneCamera.h"
#include "tests/game/board/BoardKit.h"

#ifndef BF_SANITIZE  // The graphics driver leaks.
namespace {

using namespace kit;
using engine::SceneObject;

class BoardPictures : public BoardTest {
 protected:
  BoardPictures() {
    BuildMainCamera(*SceneObject::Create("CameraRoot"));
    Wayfinch::TutorialManager::Instance().completeSteps.emplace("1008");
    Step();
  }
  // The whole screen.
  static engine::Picture Take(engine::Graphics& graphics) {
    engine::DrawList list;
    engine::StagePainter::PaintAll(list);
    graphics.Begin({});
    graphics.Draw(list);
    graphics.End();
    return graphics.Read();
  }
};

TEST_F(BoardPictures, ABattleUnderWay) {
  engine::Panels::SetScreen(1080, 2220);
  auto graphics = engine::Graphics::Offscreen(1080, 2220);
  ASSERT_TRUE(graphics) << graphics.Error();
  StartBattle();
  CameraManager::Instance().MainCamera()->orthographicSize = 13;
  for (const bool isEnemy : {false, true}) {
    for (int opened = 0; opened < 14; ++opened) {
      for (const auto& hex : Board().StayHexes(isEnemy)) {
        if (!hex->canOpen || engine::Dice::Shared().Range(0, 3) > 0) continue;
        hex->OpenHex(isEnemy);
        break;
      }
      Seconds(0.5);
    }
  }
  Seconds(1);
  Take(**graphics);
  const auto saved = Take(**graphics).Save(BF_BUILD_DIR "/board.png");
  EXPECT_TRUE(saved) << saved.Error();
}

}  // namespace
#endif
