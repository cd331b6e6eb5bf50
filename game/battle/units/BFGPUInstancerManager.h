#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "game/core/startup/ManagerBase.h"
#include "game/presentation/SceneTemplates.h"

namespace engine {
class Material;
struct Device;
}  // namespace engine

namespace GameModule {

class BattleDeck;
class WorldCrowd;
struct FigureLook;

// Lets one crowd draw the units of a battle, where the device can do that; elsewhere each unit plays by itself.
class BFGPUInstancerManager : public ToolModule::ManagerBase<BFGPUInstancerManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // Tested once in a run.
  static bool IsGPUInstancerSupported();
  // What speaks against a device; nothing when it will do.
  static std::string WhyUnsupported(const engine::Device& device);
  static bool IsProblematicGPU(std::string_view gpuName);
  // The settings name devices on which a crowd brings the game down: either text contains one of those names.
  static bool IsDeviceInCrashList(std::string_view deviceModel, std::string_view deviceName);

  // Before a battle runs: loads the units of both decks and those that they may call, and makes the crowd for them.
  engine::Task<> GameInit();
  // A template that is loaded later. Once is enough for all battles of the run.
  void AddInstance(const AssetsModule::Template& prefab);
  // At the end of a battle. The units are out of sight at once.
  void DestroyCrowdManager();

  // For all units of this look, in this battle.
  void ChangeMaterial(const FigureLook& look, const engine::Material& material);

  // The templates of a battle's units. A summoner brings those of its summoned with it.
  static std::set<std::string> UnitPaths(const BattleDeck& player, const BattleDeck& enemy, bool playerHasNecroBook,
                                         bool enemyHasNecroBook);

 private:
  void Register(const AssetsModule::Template& prefab);

  engine::Ref<WorldCrowd> crowd_;
  // Those that were added; the next battles' crowds know them too.
  std::vector<AssetsModule::Template> added_;
};

}  // namespace GameModule
