#pragma once

#include <string>

#include "engine/base/Vec.h"
#include "game/battle/flow/SpawnLimits.h"
#include "game/core/constants/UnitsAndCards.h"
#include "game/data/tables/Enums.h"

namespace DataModule {
struct GlobalRoleInfo;
}

namespace GameModule {

// A unit that is to come, whoever calls it: a barracks, a pile of soldiers, a summoner, an artifact.
struct SpawnOrder {
  const DataModule::GlobalRoleInfo* row = nullptr;
  bool isEnemy = false;
  engine::Vec3 place;
  // 0, a card that the side does not have, counts as 1.
  int cardLevel = 1;
  DataModule::RareLevel rareLevel = DataModule::RareLevel::R;
  // The card whose talents it has; none for summons without one.
  std::string cardId;
  DataModule::CardFettersType fetterType = DataModule::CardFettersType::Null;
  DataModule::AtkWayType atkWayType = DataModule::AtkWayType::Null;

  // Clones use no timed skills, and none that a blow or their death sets off. The other two are skeletons: raised ones,
  // and those that died for it.
  bool isClone = false, isSummonKuLou = false, isConvertSkeleton = false;
  // The unit that gets the credit for its damage; itself when empty.
  std::string damageOwnerId;
  BattleSpawnOptions limits;

  // As the card's barracks trains it. No row for a card without a unit.
  static SpawnOrder OfCard(std::string_view cardId, bool isEnemy);
  static SpawnOrder OfCard(StrConstants::CardName card, bool isEnemy) { return OfCard(card.id, isEnemy); }
  // By the unit's own id, without a card.
  static SpawnOrder OfRole(std::string_view roleId, bool isEnemy);
  static SpawnOrder OfRole(StrConstants::UnitName unit, bool isEnemy) { return OfRole(unit.id, isEnemy); }
  // Who died for the other side.
  static SpawnOrder OfConvertedSkeleton(bool isEnemy, engine::Vec3 place, int cardLevel);
};

}  // namespace GameModule
