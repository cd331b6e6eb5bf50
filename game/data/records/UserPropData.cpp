/*
 * Runs the two tracks of an artifact: a level paid with crystals and stars paid with copies of it.
 * Both stop at MaxLevel, which hangs on an A/B test and can therefore change between calls.
 * IsUpgrade only compares the crystals with the cost and spends none, while AddStarLevel takes the
 * copies itself.
 */
#include "game/data/records/UserPropData.h"

#include "engine/base/Packing.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/tables/GlobalPropInfo.h"

namespace DataModule {

RECORD_TABLES(UserPropData);

UserPropData::UserPropData(const GlobalPropInfo& info) : infoId(info.id), count(std::to_string(info.defaultValue)) {
  id = engine::NewGuid();
  if (info.id == PlayerArtifactData::kFirstArtifact) {
    level = 1;
    isEquip = true;
  }
}

int UserPropData::Count() const {
  return ToolModule::StringTool::ToInt(count);
}

int UserPropData::MaxLevel() const {
  const auto& flags = SDKModule::ABTestManager::Instance();
  // The test group is asked only once hadGetAbTestValue is set; until then the limit is 10.
  return flags.hadGetAbTestValue && flags.NewArtifactsPlayIsBTest() ? 30 : 10;
}

const GlobalPropInfo& UserPropData::GetInfo() const {
  return DataManager::GlobalInfo->propInfoDic.Get(infoId);
}

RareLevel UserPropData::GetRareLevel() const {
  return ToolModule::StringTool::ToEnum<RareLevel>(GetInfo().rareLevel);
}

bool UserPropData::IsUpgrade() const {
  return level < MaxLevel() && DataManager::newUserData->playerResourcesData->GetResourceCount(
                                   StrConstants::ResourcesId::Crystal) >= GetUpgradeCrystalCost();
}

int UserPropData::GetStarUpgradeCost() const {
  // Each entry names the last star count its price covers: at 0 stars the next costs 1 copy, at 1
  // to 6 it costs 2, at 7 to 11 it costs 5. The first match wins, so entries must stay in rising
  // order.
  constexpr struct { int lastStar, copies; } kCosts[] = {{0, 1}, {6, 2}, {11, 5}, {17, 15}, {23, 40}, {30, 100}};
  for (const auto& [lastStar, copies] : kCosts) {
    if (startLevel <= lastStar) return copies;
  }
  return 0;
}

void UserPropData::AddStarLevel() {
  if (startLevel >= MaxLevel()) return;
  // Paid before the star is added, because the cost follows startLevel: at 6 stars it is 2 copies,
  // at 7 already 5.
  ChangePropCount(-GetStarUpgradeCost());
  ++startLevel;
}

float UserPropData::GetStarUpgradeProgress() const {
  const int cost = GetStarUpgradeCost();
  // A cost of 0 means there is no price left, and dividing by it must be avoided.
  return cost == 0 ? 0 : std::clamp(static_cast<float>(Count()) / static_cast<float>(cost), 0.f, 1.f);
}

void UserPropData::ChangePropCount(int delta) {
  ChangeCount(count, delta);
}

}  // namespace DataModule
