// Two pictures for people: a battle under way, and all maps of all arenas.
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/StagePainter.h"
#include "engine/ui/Panels.h"
#include "game/battle/board/GenerateHexBehaviour.h"
#include "game/battle/board/MainCamera.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalPolygonArenaInfo.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "tests/game/board/BoardKit.h"

#ifndef BF_SANITIZE  // The graphics driver leaks.
namespace {

using namespace kit;
using engine::SceneObject;

class BoardPictures : public BoardTest {
 protected:
  // The screen size is left to the tests, as each picture needs its own.
  BoardPictures() {
    BuildMainCamera(*SceneObject::Create("CameraRoot"));
    Wayfinch::TutorialManager::Instance().completeSteps.emplace("1008");
    Step();
  }
  // The whole screen.
  static engine::Picture Take(engine::Graphics& graphics) {
    // The stage is first painted into a list, and only that list is drawn between Begin and End.
    // The pixels are read back once the frame has ended.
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
      // At most one tile is opened in a round. A tile that can be opened is still passed over
      // unless the die shows 0, so a round may also open none.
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

// One row for each arena: its three plain shapes, then the polygons that may come there.
TEST_F(BoardPictures, AllMaps) {
  // Each picture is a fifth of 1080 by 2220. A row has room for 16, which leaves 13 for polygons
  // after the three plain shapes.
  constexpr int kWidth = 216, kHeight = 444, kPerRow = 16;
  engine::Panels::SetScreen(kWidth, kHeight);
  auto graphics = engine::Graphics::Offscreen(kWidth, kHeight);
  ASSERT_TRUE(graphics) << graphics.Error();
  const auto& info = *DataModule::DataManager::GlobalInfo;
  engine::Picture sheet(kWidth * kPerRow, kHeight * static_cast<int>(info.arenaInfos.size()), 0xff523a3a);
  SceneObject* generator = SceneObject::Create("Maps");
  int row = 0;
  for (const auto& arena : info.arenaInfos) {
    CoreGameManager::NowPlayEdArenaID = arena.id;
    int column = 0;
    // Builds one map, copies its picture into the cell at row and column, and clears everything
    // away. It captures by reference because it replaces the generator and moves the column on.
    const auto show = [&](DataModule::MapType type, std::string polygon) {
      auto* maps = generator->Add<GenerateHexBehaviour>();
      maps->UseMap(type, std::move(polygon));
      maps->Generate(GameType::PVP).Forget();
      BattleGameManager::Instance().ChangeCoin(1000);
      Seconds(1);
      // All of it.
      const BoardMap& map = maps->Map();
      SceneCamera& camera = *CameraManager::Instance().MainCamera();
      // 17.32 is 30 divided by the tangent of 60 degrees, so a camera tilted down by 60 degrees
      // has the origin in its middle.
      camera.Object().SetPosition({0, 30, -17.32f});
      // The larger of two needs wins. Depth looks shorter by 0.866 from this slant, and width
      // becomes height through 444 / 216. Sizes of 14 in z and 6 in x would give 13.86 and 15.42,
      // so 15.42 is used.
      camera.orthographicSize = std::max((map.mapMapSizeZ + 2) * 0.866f, (map.mapMapSizeX + 1.5f) * kHeight / kWidth);
      const engine::Picture picture = Take(**graphics);
      for (int y = 0; y < kHeight; ++y) {
        std::copy_n(&picture.pixels[std::size_t(y) * kWidth], kWidth, &sheet.At(column * kWidth, row * kHeight + y));
      }
      // The battle ends before its map is destroyed. The new generator and the Step give the next
      // map a clean start.
      Board().EndGame();
      engine::DestroyNow(generator);
      generator = SceneObject::Create("Maps");
      Step();
      ++column;
    };
    for (const auto type :
         {DataModule::MapType::RectangleMap, DataModule::MapType::BridgeMap, DataModule::MapType::CircleMap})
      show(type, {});
    for (const auto& polygon : info.polygonArenaInfos) {
      // For arena "1002" the ending is "02", so the polygons whose id ends in "02" join its row.
      if (polygon.id.ends_with(arena.id.substr(2))) show(DataModule::MapType::PolygonMap, polygon.id);
    }
    ++row;
  }
  const auto saved = sheet.Save(BF_BUILD_DIR "/boards.png");
  EXPECT_TRUE(saved) << saved.Error();
}

}  // namespace
#endif
