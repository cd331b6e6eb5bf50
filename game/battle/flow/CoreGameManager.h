#pragma once

#include <string>

#include "engine/base/Vec.h"
#include "game/battle/flow/BattleContext.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Brings battles up and down, and turns taps on the board into purchases.
class CoreGameManager : public ToolModule::ManagerBase<CoreGameManager> {
 public:
  // From the start of a battle to its end.
  static inline bool Gaming = false;
  // The panel that tells of the tiles is open: the board rests.
  static inline bool ShowHexDesPanel = false;
  // For developers: with both on, whatever is uncharted is legendary.
  static inline bool canCheat = true, goldCardTest = false;
  // The arena that is played, also between battles.
  static inline std::string NowPlayEdArenaID = "1001";
  // The first one where none is set.
  static std::string ArenaId() { return NowPlayEdArenaID.empty() ? "1001" : NowPlayEdArenaID; }

  engine::Task<> Init() override;
  engine::Task<> StartGame(BattleContext battleContext);

  void OnTick() override;
  void OnDestroyed() override;

 private:
  void OnGameOver();
  void TapBoard(engine::Vec2 pixel);

  bool _pointerDownStartedOverUi = false;
  engine::Vec2 _mouseDownPos;
};

}  // namespace GameModule
