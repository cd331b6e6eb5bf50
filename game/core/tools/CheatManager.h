#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The developers' switches. All are off unless the program was started with --developer, or a tester has given the
// access code of his build; some outlast the program. What a battle asks at every blow is plain and static.
class CheatManager : public ToolModule::ManagerBase<CheatManager> {
 public:
  // Takes over what is stored.
  engine::Task<> Init() override;

  // The developers' tools may be used.
  static bool OpenCheating();
  // A tester's code opens them, now and at later starts. False, and nothing happens, for any other text and in a build
  // without a code.
  bool OpenCheat(std::string_view accessCode, std::string_view typed);
  // Called once they are open.
  static inline std::function<void()> onOpened;
  void CloseCheat();

  // A battle shows what the opponent hides, and the panel that interferes with it.
  bool OpenBattleCheating() const;
  void OpenBattleCheat();
  void CloseBattleCheat();
  // The opponent brings the player's artifact, and it is watched like his own.
  bool ShowEnemyArtifact() const;
  void SetShowEnemyArtifact(bool show);

  // --- Battles full of units. Under high pressure barracks send units without end, and nobody is hurt. The other one
  // begins with a hundred units of the player's deck, and buildings take no harm.
  static bool HighPressureSceneEnabled() { return highPressure_; }
  static bool ConfiguredCardsTestSceneEnabled() { return configuredCards_; }
  void SetHighPressureScene(bool enable);
  void SetConfiguredCardsTestScene(bool enable);

  static constexpr int HighPressureSceneSpawnCountPerWave = 10, HighPressureSceneSpawnIntervalMilliseconds = 1000,
                       ConfiguredCardsTestSceneSpawnCount = 100;
  static bool ShouldIgnoreBattleDamage() { return highPressure_; }
  static bool ShouldIgnoreBuildingDamage() { return highPressure_ || configuredCards_; }
  static bool ShouldIgnoreSpawnLimits() { return highPressure_; }
  static bool ShouldOverrideBarracksSpawnRule() { return highPressure_; }

  // --- For as long as the program runs
  // Whoever would watch a video gets its reward at once.
  static inline bool noWatchAd = false;
  // Artifacts can be fired again and again.
  static inline bool propNoCd = false;
  // Damage shows no numbers.
  static inline bool hideDamageText = false;
  // The map of later battles: its shape and the arena, "0305"; empty for none. And its name, as developers know it.
  static inline std::string polygonMapId;
  static std::string_view PolygonMapName();

  // Something bends the rules of battles: such a battle can't be fought again from its record.
  static bool BendsBattles();

 private:
  static inline bool highPressure_ = false, configuredCards_ = false;
};

}  // namespace GameModule
