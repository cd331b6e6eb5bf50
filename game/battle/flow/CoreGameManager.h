#pragma once

#include <string>
#include <vector>

#include "engine/base/Vec.h"
#include "game/battle/flow/BattleContext.h"
#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/PlayedArena.h"
#include "game/presentation/SceneTemplates.h"

namespace DataModule {
struct GlobalRoleInfo;
}

namespace GameModule {

// Brings battles up and down, and turns taps on the board into orders.
class CoreGameManager : public ToolModule::ManagerBase<CoreGameManager>, public PlayedArena {
 public:
  // From the start of a battle to its end.
  static inline bool Gaming = false;
  // The panel that tells of the tiles is open: the board rests.
  static inline bool ShowHexDesPanel = false;
  // For developers: with both on, whatever is uncharted is legendary.
  static inline bool canCheat = true, goldCardTest = false;

  engine::Task<> Init() override;
  // Done when the battle runs. One that cannot begin leads back to the lobby.
  engine::Task<> StartGame(BattleContext battleContext);
  // The clock starts, the opponent may act, and tutorials begin.
  void EndMatchIntro();
  // To the lobby from a battle that did not begin.
  void StartGameDefeat();

  // A unit's figure as a side has it, or grey for -1. None when it cannot be loaded.
  static engine::Task<AssetsModule::Template> LoadRoleAssets(const DataModule::GlobalRoleInfo* info, int enemy);

  static std::string GetHexDescribesPanelPath();
  // Done when the player has closed it again.
  static engine::Task<> ShowHexDescribesPanel();
  void HideCurrentHexDescribesPanel();

  void OnTick() override;
  void OnDestroyed() override;

 private:
  engine::Task<> Begin(BattleContext battleContext);
  // What kind of battle it is; the seconds for which the match intro seeks an opponent.
  double ChooseVariant(BattleContext& battleContext);
  void TakeDown();
  void OnHexDescribesPanelChangeActive(bool active) { ShowHexDesPanel = active; }
  engine::Task<> OnTutorShowHexDescribesAndQueueEnemyOpenHexSeq(std::string sequence);
  void ReadPointer();

  bool _pointerDownStartedOverUi = false;
  engine::Vec2 _mouseDownPos;
};

}  // namespace GameModule
