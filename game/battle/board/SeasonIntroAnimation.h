#pragma once

#include <vector>

#include "engine/base/Quat.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace engine {
class SceneObject;
}

namespace GameModule {

class HexBehaviour;
class SceneCamera;

// Opens a season's first battle: the camera passes a set of monuments, a trophy falls into its place, the board's tiles
// turn up row by row, and the battle's own view begins. The set has children called "Trophy", "Statue_A_L",
// "Statue_A_R", "MountainRange" and "TheSceneBelow"; only the trophy must be there.
class SeasonIntroAnimation : public engine::Component {
 public:
  // Whether the whole sequence plays, or the shorter one.
  bool useNewCameraLogic = true;

  // Takes the set and puts it where it begins. False without a trophy.
  bool InitDecorationObjects(engine::SceneObject* decorationObj);
  engine::Task<> PlayIntroAnimation(engine::SceneObject* decorationObj);
  // Once the set is there; after it, the battle's camera owns the view.
  engine::Task<> PlayIntroAnimation();

 private:
  // A thing of the set, and where it comes to stand.
  struct Part {
    engine::Ref<engine::SceneObject> object;
    engine::Vec3 target;
  };
  struct View;
  // How a tile lies when it has turned up.
  struct Tile {
    engine::Ref<HexBehaviour> hex;
    engine::Vec3 place;
    engine::Quat rotation;
  };

  engine::Task<> PlayWhole();
  engine::Task<> PlayShort();
  engine::Task<> PlayPhase2_CameraBackAndStatueRise();
  engine::Task<> PullIn(bool waits, float seconds);
  engine::Task<> PlayHexFlipAnimation();
  engine::Task<> PlayMainTowerFlipAnimation();

  void Set(const View& view);
  void Move(const View& view, float seconds);
  // Through a black screen; the trophy may fall meanwhile.
  engine::Task<> Cut(View view, bool trophyFalls = false);
  void Raise(const Part& part, float seconds, float delay = 0, bool withStones = false);
  void DropTrophy();

  void TakeTiles();
  void TurnUp(const Tile& tile, bool fromBelow);
  void ShowBuildings(bool shown);
  void HideLabelsNear(const HexBehaviour& tower);

  SceneCamera* Camera() const;

  Part trophy_, statueLeft_, statueRight_, mountains_, below_;
  bool _isInitialized = false;
  // In the whole sequence, those of the main towers turn up last.
  std::vector<Tile> tiles_, towers_;
  std::vector<engine::Ref<engine::SceneObject>> hidden_;
};

}  // namespace GameModule
