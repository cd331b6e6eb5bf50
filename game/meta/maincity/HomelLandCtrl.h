#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/meta/loop/ThrottleTrigger.h"
#include "game/meta/maincity/CityPage.h"
#include "game/presentation/SceneTemplates.h"

namespace DataModule {
class BFServerBaseData;
struct UserOutsiderHexData;
}  // namespace DataModule

namespace GameModule {

class OutsiderHexBehaviour;

// The city's first form (CityModes::FirstCity): an island around the castle. Each closed tile raises the main tower's
// attack, health or coins by one level when it is opened, and new ones appear around it.
//
// The record changes first, and all of it in one step: whoever leaves then finds everything in its place.
class HomelLandCtrl : public ToolModule::ManagerBase<HomelLandCtrl> {
 public:
  using Record = std::shared_ptr<DataModule::UserOutsiderHexData>;

  // The main tower's worth and the island are ready before it first waits.
  engine::Task<> Init() override;
  // Makes what is seen, once.
  engine::Task<> Generate();

  // --- What a tile raises: "1001" attack, "1002" health, "1003" coins
  static int Level(std::string_view talentId);
  // From that level on.
  static int Price(std::string_view talentId, int level);
  static int Value(std::string_view talentId, int level);
  // How far the player's rank lets them rise.
  static int LevelLimit();
  static int GetMaxTalentLevel();

  // Pays for a closed tile, raises what it is for and lets the island grow.
  void OpenHex(OutsiderHexBehaviour& hex);
  // An opened tile lies there: now its neighbours are seen, and whoever lives on it.
  void HexIsOpen(OutsiderHexBehaviour& hex);
  // Over open land from one tile to another that a citizen may choose; without the first. Empty when there is none.
  std::vector<engine::Vec3> GetPathFindingTarget(engine::Vec3 from) const;

  void OnTick() override;

 private:
  void CreateFirstLayout();
  void CreateOldLayout(int sum);
  void RepairLayout();
  // Closed land around an open tile, where there is none yet.
  void CreatNearHex(std::string_view key);
  void Complete();
  void TakeOver(const DataModule::BFServerBaseData& refilled);
  void UpdateWorth();
  void UpdatePrices();
  void CheckRedDot();

  void Lay(const Record& record);
  void Refresh();
  void PageChanged(bool shown);
  engine::Task<> CreatCitizen(engine::Vec3 place, bool isNew);

  CityPage page_;
  AssetsModule::Template hexPrefab;
  std::map<std::string, engine::Ref<OutsiderHexBehaviour>, std::less<>> HexBehaviours;
  bool isCreated_ = false, isCreating_ = false;
  std::unique_ptr<Pipwork::ThrottleTrigger> redDotThrottleTrigger;
};

}  // namespace GameModule
