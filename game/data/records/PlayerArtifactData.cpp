/*
 * Keeps the player's artifacts in two stored states, groupA and groupB, one for each side of a
 * test, with an active list that the rest of the game uses. Init moves the data along: legacy keys
 * fill the groups, group B is started from group A once, the active list is loaded from the
 * current group, missing artifacts are added, and the result is written back. Active and group
 * lists hold separate objects, so a change to the active list reaches its group only through
 * SyncActiveToGroupMergeFromCurrentAb.
 */
#include "game/data/records/PlayerArtifactData.h"

#include "engine/base/BigInt.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/KeepKnown.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/tables/GlobalPropInfo.h"

namespace DataModule {

using engine::BigInt;
using engine::Log;
using Artifacts = SharedList<UserPropData>;

RECORD_TABLES(ArtifactGroupState, PlayerArtifactData);

namespace {

constexpr std::string_view kCrystal = StrConstants::ResourcesId::Crystal;
// Of any rules.
constexpr int kHighestLevel = 30;

// Copies the artifacts themselves, not just the pointers; otherwise resetting levels in group B
// would also reset them in group A. Null entries are dropped.
Artifacts DeepCopyList(const Artifacts& source) {
  Artifacts copy;
  for (const auto& artifact : source) {
    if (artifact) copy.push_back(std::make_shared<UserPropData>(*artifact));
  }
  return copy;
}

std::shared_ptr<UserPropData> Find(const Artifacts& list, std::string_view infoId) {
  const auto found =
      std::ranges::find_if(list, [&](const auto& artifact) { return artifact && artifact->infoId == infoId; });
  return found == list.end() ? nullptr : *found;
}

bool IsInTable(std::string_view infoId) {
  return DataManager::GlobalInfo->propInfoDic.Contains(infoId);
}

// A result of -5 becomes 0, and one beyond the int range becomes the highest int. An empty or
// failing formula counts as 0, so one bad table row doesn't stop the whole refund.
BigInt EvaluateFormulaToPositiveInt(const std::string& formula, int level) {
  if (formula.empty()) return 0;
  try {
    const BigInt value = ToolModule::FormulaTool::EvaluateFormula(formula, level);
    return std::clamp(value, BigInt(0), BigInt(std::numeric_limits<int>::max()));
  } catch (const std::exception& error) {
    Log::Warning(
        engine::Format("[PlayerArtifactData] Evaluate refund formula failed. formula={0}, level={1}, error={2}",
                       formula, level, error.what()));
    return 0;
  }
}

}  // namespace

bool PlayerArtifactData::IsBGroup() {
  return SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest();
}

void PlayerArtifactData::InitFromDefaults() {
  BFServerBaseData::InitFromDefaults();
  userEquipPropID = kFirstArtifact;
}

void PlayerArtifactData::ReadOver(const Read& read) {
  const KeepKnown artifacts(userPropDataList, &UserPropData::infoId);
  read();
}

void PlayerArtifactData::Init() {
  MergeLegacyKeysToGroupsIfNeeded();
  const bool isB = IsBGroup();
  // Before there were groups, only the active list was filled. It goes to group A even for a
  // player in group B, because the migration below takes group A as its source.
  if (groupA.userPropDataList.empty() && groupB.userPropDataList.empty() && !userPropDataList.empty()) {
    groupA.userPropDataList = DeepCopyList(userPropDataList);
    if (groupA.userEquipPropID.empty()) groupA.userEquipPropID = userEquipPropID;
  }
  if (isB) TryMigrateAToBOnFirstEnter();
  LoadActiveFromGroup(isB);
  // Adds artifacts that are new in the table; those the player has are left as they are.
  for (const GlobalPropInfo& info : DataManager::GlobalInfo->propInfoList) {
    if (!Find(userPropDataList, info.id)) userPropDataList.push_back(std::make_shared<UserPropData>(info));
  }
  // Must come after the loop, so that the added artifacts are stored in the group too.
  SyncActiveToGroupMergeFromCurrentAb();
  ToolModule::TimeLine("神器数据初始化完成_");
}

void PlayerArtifactData::MergeLegacyKeysToGroupsIfNeeded() {
  for (const auto& [legacy, group] : {std::pair(&legacyA_, &groupA), std::pair(&legacyB_, &groupB)}) {
    // Legacy data only fills gaps: a group that has artifacts or an equipped one of its own keeps
    // them. The legacy state is then emptied, so a second run changes nothing.
    if (group->userPropDataList.empty()) group->userPropDataList = DeepCopyList(legacy->userPropDataList);
    if (group->userEquipPropID.empty()) group->userEquipPropID = legacy->userEquipPropID;
    *legacy = {};
  }
  // Carries the old flags over and clears them; without this a player who had already moved would
  // be migrated and refunded again.
  hadMigratedOldToB |= std::exchange(legacyMigrated_, false);
  hadRefundedOnAToB |= std::exchange(legacyRefunded_, false);
}

void PlayerArtifactData::TryMigrateAToBOnFirstEnter() {
  // With an empty group A the flag stays unset, so a later Init can still migrate.
  if (hadMigratedOldToB || groupA.userPropDataList.empty()) return;
  if (groupB.userPropDataList.empty()) {
    groupB.userPropDataList = DeepCopyList(groupA.userPropDataList);
    for (const auto& artifact : groupB.userPropDataList) {
      artifact->startLevel = 0;
      // An artifact at level 7 starts again at 1, and one at level 0 stays at 0. Group A keeps the
      // old levels, which the refund below reads.
      artifact->level = artifact->level > 0 ? 1 : 0;
    }
  }
  if (groupB.userEquipPropID.empty()) {
    groupB.userEquipPropID = groupA.userEquipPropID.empty() ? userEquipPropID : groupA.userEquipPropID;
  }
  // The flag is set before the refund runs, so a refund that breaks off isn't paid a second time.
  if (!std::exchange(hadRefundedOnAToB, true)) RefundMaterialsOnFirstAToB();
  hadMigratedOldToB = true;
}

// Gives back what the levels under the old rules had cost.
void PlayerArtifactData::RefundMaterialsOnFirstAToB() {
  BigInt crystals;
  for (const auto& artifact : groupA.userPropDataList) {
    const GlobalPropInfo* info = artifact ? DataManager::GlobalInfo->propInfoDic.Find(artifact->infoId) : nullptr;
    if (!info) continue;
    BigInt copies;
    // Sums the price of each step taken: level 4 adds up the formulas for 1, 2 and 3, while levels
    // 0 and 1 give nothing. Any level above 30 is treated as 30, so the last step counted is 29.
    for (int level = 1; level < std::min(artifact->level, kHighestLevel); ++level) {
      crystals += EvaluateFormulaToPositiveInt(info->upgradePrice, level);
      copies += EvaluateFormulaToPositiveInt(info->upgradeRequireCount, level);
    }
    // Copies return to the same artifact in group B, while crystals are summed over all artifacts
    // and paid once at the end.
    if (const auto own = Find(groupB.userPropDataList, artifact->infoId)) own->ChangePropCount(copies.ToInt());
    refundIsNews |= copies > 0;
  }
  refundIsNews |= crystals > 0;
  AddCrystalRefundToPlayerData(crystals);
}

void PlayerArtifactData::AddCrystalRefundToPlayerData(const BigInt& crystalCount) {
  if (crystalCount <= 0) return;
  const auto& records = DataManager::newUserData;
  // The resource record has to exist by now; without it the crystals are only logged, not added.
  PlayerResourceData* resources = records ? records->playerResourcesData.get() : nullptr;
  if (!resources) {
    Log::Warning(engine::Format("[PlayerArtifactData] Crystal refund failed: playerResourcesData is null, amount={0}",
                                crystalCount.ToString()));
  } else if (!resources->AddResourceCount(kCrystal, crystalCount)) {
    Log::Warning(
        engine::Format("[PlayerArtifactData] Crystal refund failed: global asset not found, id={0}, amount={1}",
                       kCrystal, crystalCount.ToString()));
  }
}

void PlayerArtifactData::LoadActiveFromGroup(bool isB) {
  const ArtifactGroupState& group = GetGroupState(isB);
  // Goes through ReadOver so that artifacts already in the active list stay the same objects and
  // just take over the group's values. Whoever holds one then sees the new level.
  ReadOver([&] { userPropDataList = DeepCopyList(group.userPropDataList); });
  if (!group.userEquipPropID.empty()) userEquipPropID = group.userEquipPropID;
  // What left the table stays in the group's state.
  std::erase_if(userPropDataList, [](const auto& artifact) { return !IsInTable(artifact->infoId); });
  // Falls back to the first artifact, or to the front of the list if the table lacks that one too.
  // With an empty list the id stays as it was.
  if (!IsInTable(userEquipPropID)) {
    if (IsInTable(kFirstArtifact)) {
      userEquipPropID = kFirstArtifact;
    } else if (!userPropDataList.empty()) {
      userEquipPropID = userPropDataList.front()->infoId;
    }
  }
  // isEquip follows from userEquipPropID, so stored flags that disagree are overwritten.
  for (const auto& artifact : userPropDataList) artifact->isEquip = artifact->infoId == userEquipPropID;
}

// Updates and adds but removes nothing, so artifacts that have left the table survive in the
// group.
void PlayerArtifactData::SyncActiveToGroupMergeFromCurrentAb() {
  ArtifactGroupState& group = GetGroupState(IsBGroup());
  for (const auto& artifact : userPropDataList) {
    if (!artifact || !IsInTable(artifact->infoId)) continue;
    if (const auto stored = Find(group.userPropDataList, artifact->infoId)) {
      // The group's entry keeps its own id while every other value comes from the active one.
      const std::string id = stored->id;
      *stored = *artifact;
      stored->id = id;
    } else {
      group.userPropDataList.push_back(std::make_shared<UserPropData>(*artifact));
    }
  }
  group.userEquipPropID = userEquipPropID;
}

}  // namespace DataModule
