/*
 * Runs the artifacts of both sides through a battle. StartGame makes one object per side and keeps
 * it in sides_, where isEnemy is the index: 0 for the player, 1 for the enemy. Orders and the two
 * trigger methods meet in Trigger, which fires that object first and makes a new one for each
 * later use. Objects stay in their side's list after they have ended, and the next StartGame
 * releases them. The trait bonus is worked out from the player's saved record instead.
 */
#include "game/battle/artifacts/PropManager.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/tables/GlobalArtifactsForgeInfo.h"
#include "game/data/tables/GlobalPropInfo.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;

namespace {

// "UseProp 3004": the player's, at the order's place.
const BattleVerbs::Entry useProp("UseProp", [](const BattleOrder& order) {
  PropManager& props = PropManager::Instance();
  // The place must be set first, because PlayerTriggerProp aims at the one stored last.
  props.SetLastPlayerPropReleaseWorldPos(order.place);
  // Everything after the first space is the id: in "UseProp 3004" the space is at 7, so the text
  // from 8 on is taken.
  props.PlayerTriggerProp(std::string_view(order.what).substr(order.what.find(' ') + 1));
});

}  // namespace

engine::Task<> PropManager::Init() {
  for (const auto end : {Events::GameEnd, Events::OnGameOver}) {
    EventManager::Instance().StartListening(end, this, &PropManager::GameEnd);
  }
  InitCollection();
  co_return;
}

std::unique_ptr<PropBase> PropManager::CreateProp(std::string_view id, bool isEnemy) {
  // Without this check the call below would go through a failed lookup.
  if (!PropTypes::Has(id)) throw engine::ArgumentError("无效道具ID: " + std::string(id));
  std::unique_ptr<PropBase> prop = (*PropTypes::Find(id))();
  prop->propId = id;
  prop->info = &DataManager::GlobalInfo->propInfoDic.Get(id);
  prop->isEnemy = isEnemy;
  // Comes after id, row and side are filled in, and before the level is handed to the AI.
  prop->InitLevel();
  if (isEnemy) AIBehaviourManager::Instance().propLevel = prop->level;
  return prop;
}

void PropManager::StartGame() {
  // Ends what the last battle left while its objects still exist; the assignments to sides_ below
  // destroy them.
  GameEnd();
  LastPlayerPropReleaseWorldPos = {};
  std::string& own = DataManager::newUserData->playerArtifactData->userEquipPropID;
  std::string& enemy = AIBehaviourManager::Instance().enemy.enemyPropId;
  // Pointers to the stored ids, so a replaced id is also written back to the player's record and
  // the AI's data.
  for (std::string* id : {&enemy, &own}) {
    // Saved under other rules, or never chosen.
    if (!PropTypes::Has(*id)) *id = DataModule::PlayerArtifactData::kFirstArtifact;
    const bool isEnemy = id == &enemy;
    sides_[isEnemy] = {.propId = *id};
    sides_[isEnemy].uses.push_back({.prop = CreateProp(*id, isEnemy)});
  }
}

void PropManager::Trigger(std::string_view propID, bool isEnemy, std::optional<engine::Vec3> aim) {
  Side& side = sides_[isEnemy];
  // Also covers a call before the first StartGame, when the lists are empty.
  if (side.uses.empty() || side.propId != propID) return;
  if (!isEnemy) ToolModule::DebugExtend::Log("pppp玩家释放道具");
  // False on the first use, which takes the prepared object; true from then on, when a new one is
  // made.
  const bool again = std::exchange(side.used, true);
  if (again) side.uses.push_back({.prop = CreateProp(propID, isEnemy)});
  PropBase& prop = *side.uses.back().prop;
  prop.Use(aim);
  // The first use isn't listed, so PropCount speaks of later ones only.
  side.uses.back().listed = again;
  EventManager::Instance().TriggerEvent(isEnemy ? Events::EnemyUseProp : Events::PlayerUseProp, side.propId);
}

void PropManager::PlayerTriggerProp(std::string_view propID) {
  // The height is dropped: the artifact always aims at the ground plane, y = 0.
  Trigger(propID, false, engine::Vec3{LastPlayerPropReleaseWorldPos.x, 0, LastPlayerPropReleaseWorldPos.z});
}

void PropManager::EnemyTriggerProp(std::string_view propID, std::optional<engine::Vec3> releasePos) {
  Trigger(propID, true, releasePos);
}

int PropManager::PropCount(bool isEnemy) const {
  return static_cast<int>(std::ranges::count_if(sides_[isEnemy].uses, &Use::listed));
}

void PropManager::RemovePropRecord(const PropBase& prop) {
  for (Use& use : sides_[prop.isEnemy].uses) {
    // Only the mark is taken away. The object stays, as it may be the very one that is calling.
    if (use.prop.get() == &prop) use.listed = false;
  }
}

int PropManager::CountOf(std::string_view propID, bool isEnemy) const {
  const Side& side = sides_[isEnemy];
  return side.uses.empty() || side.propId != propID ? 0 : side.uses.front().prop->Count();
}

void PropManager::GameEnd() {
  for (Side& side : sides_) {
    for (Use& use : side.uses) use.listed = false;
    // Goes by index, which still holds if the list grows during a call.
    for (std::size_t i = 0; i < side.uses.size(); ++i) side.uses[i].prop->GameEnd();
  }
}

float PropManager::GetEquippedArtifactTraitPercent(DataModule::CardFettersType fettersType,
                                                   DataModule::ArtifactTraitAttrType attrType) const {
  if (!PropBase::HasNewRules()) return 0;
  const Artifact artifact = GetPropData(DataManager::newUserData->playerArtifactData->userEquipPropID);
  if (!artifact) return 0;
  constexpr int kRatio = 2;
  const auto& rows = DataManager::GlobalInfo->artifactsForgeInfoList;
  // Tells whether the table numbers the factions from 0. If no row has 0, they begin at 1 and the
  // comparison below adds one: faction 2 then matches CardGrouping 3.
  const bool fromZero =
      rows.empty() || std::ranges::any_of(rows, [](const auto& row) { return row.CardGrouping == 0; });
  double sum = 0;
  for (const std::string& id : artifact->traitList) {
    // Empty ids are slots without a trait; looking them up would log an error.
    const auto* row = id.empty() ? nullptr : GetArtifactTraitConfig(id);
    if (row && row->CardGrouping == static_cast<int>(fettersType) + !fromZero &&
        row->attrType == static_cast<int>(attrType) && row->ValueType == kRatio) {
      sum += row->attrValue;
    }
  }
  // Traits add up, 0.05 and 0.03 to 0.08, and a negative sum counts as 0.
  return std::max(0.f, static_cast<float>(sum));
}

}  // namespace GameModule
