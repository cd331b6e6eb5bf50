/*
 * Works out the bonuses a side gets for having enough cards of one faction or one attack way in
 * its deck. Each bonus counts the cards anew through DeckOf, compares the count with its
 * threshold, and returns either the changed value or the one it was given. Nothing is stored here,
 * so callers pass in the base value; feeding a result back in would apply the bonus twice. Some
 * functions only answer whether a bonus holds and leave its effect to the caller.
 */
#include "game/battle/flow/SynergyEffectManager.h"

#include "engine/base/Dice.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/effects/Targets.h"
#include "game/meta/cards/EquipCardInfoManager.h"

namespace GameModule {
namespace {

using DataModule::AtkWayType;
using DataModule::CardFettersType;

// A share of a whole number, cut to what is whole.
int Share(int value, float share) {
  // Cuts toward zero, so small values may gain nothing: half of 5 is 2, and half of 1 is 0.
  return static_cast<int>(static_cast<float>(value) * share);
}

bool Has(CardFettersType faction, int cards, bool isEnemy) {
  return SynergyEffectManager::GetFetterCount(faction, isEnemy) >= cards;
}
bool Has(AtkWayType way, int cards, bool isEnemy) {
  return SynergyEffectManager::GetAtkWayTypeCount(way, isEnemy) >= cards;
}

}  // namespace

// The opponent's deck comes from the AI and the player's from the equipped cards. What is counted
// is cards in the deck, not units on the field.
const BattleDeck& SynergyEffectManager::DeckOf(bool isEnemy) {
  return isEnemy ? AIBehaviourManager::Instance().Deck() : EquipCardInfoManager::Instance().Deck();
}

int SynergyEffectManager::GetFetterCount(CardFettersType fetterType, bool isEnemy) {
  return DeckOf(isEnemy).Count(fetterType);
}

int SynergyEffectManager::GetAtkWayTypeCount(AtkWayType atkWayType, bool isEnemy) {
  return DeckOf(isEnemy).Count(atkWayType);
}

float SynergyEffectManager::InternalCalculateProductionSpeed(float spawnTime, int fetterCount, int requiredCount) {
  // The result is a time, so the bonus makes it smaller: 10 seconds become 9.
  return fetterCount < requiredCount ? spawnTime : spawnTime + spawnTime * -0.1f;
}

int SynergyEffectManager::InternalCalculateDamage(int attack, int fetterCount, int requiredCount) {
  // An attack of 15 gains 7 and becomes 22.
  return fetterCount < requiredCount ? attack : attack + Share(attack, 0.5f);
}

// --- Units

float SynergyEffectManager::OrcsFetter2_MoveSpeed(float speed, bool isEnemy) {
  return Has(CardFettersType::Orcs, 2, isEnemy) ? speed * 0.2f + speed : speed;
}

bool SynergyEffectManager::OrcsFetter4_AttackSpeed(int currentHp, int maxHp, bool isEnemy) {
  // Testing maxHp first avoids a division by zero. Exactly half does not count: 50 of 100 is
  // false, 49 of 100 is true.
  return maxHp > 0 && static_cast<float>(currentHp) / static_cast<float>(maxHp) < 0.5f &&
         Has(CardFettersType::Orcs, 4, isEnemy);
}

int SynergyEffectManager::OrcsFetter6_BuildingDamage(int damage, bool isEnemy, bool isBuilding) {
  // Against a building, 100 damage becomes 175; other targets take the damage unchanged.
  return isBuilding && Has(CardFettersType::Orcs, 6, isEnemy) ? damage + Share(damage, 0.75f) : damage;
}

bool SynergyEffectManager::UndeadFetter4_Revive(bool isEnemy) {
  // The dice are rolled only when the four cards are there, so a side without them draws nothing
  // from the shared dice.
  return Has(CardFettersType::Undead, 4, isEnemy) && engine::Dice::Shared().Range(0, 100) < 10;
}

int SynergyEffectManager::HumanFetter4_DamageReduction(int damage, const EntityBase& target, float checkRange) {
  // Both the faction and the deck are those of the unit being hit. These tests come first and
  // spare the search for allies in most other cases.
  if (target.fetterType != CardFettersType::Terran || !Has(CardFettersType::Terran, 4, target.isEnemy)) return damage;
  // The target is left out of the search, or it would always count as its own company.
  const bool accompanied = Targets::Allies(target.Place(), checkRange, target.isEnemy).Without(&target).Count() > 0;
  // The share taken off is rounded down: of 9 damage 1 is removed and 8 remain.
  return accompanied ? damage - Share(damage, 0.2f) : damage;
}

float SynergyEffectManager::MachineFetter2_Range(float range, bool isEnemy) {
  return Has(CardFettersType::Machine, 2, isEnemy) ? range * 0.2f + range : range;
}

int SynergyEffectManager::MachineFetter4(int attack, bool isEnemy) {
  return InternalCalculateDamage(attack, GetFetterCount(CardFettersType::Machine, isEnemy), 4);
}

int SynergyEffectManager::MachineFetter6_RemoteDamageReduction(int damage, const EntityBase& target,
                                                               AtkWayType atkWayType) {
  const bool holds = atkWayType == AtkWayType::Remote && target.fetterType == CardFettersType::Machine &&
                     Has(CardFettersType::Machine, 6, target.isEnemy);
  // Rounding favours the damage: 7 becomes 4, and 1 stays 1, so a hit is never reduced to nothing.
  return holds ? damage - Share(damage, 0.5f) : damage;
}

int SynergyEffectManager::MeleeFetter5(int attack, bool isEnemy) {
  return InternalCalculateDamage(attack, GetAtkWayTypeCount(AtkWayType::Melee, isEnemy), 5);
}

int SynergyEffectManager::MeleeFetter7(int hp, bool isEnemy) {
  // With seven melee cards 99 hit points gain 19 and become 118.
  return Has(AtkWayType::Melee, 7, isEnemy) ? hp + Share(hp, 0.2f) : hp;
}

int SynergyEffectManager::RemoteFetter5(int attack, bool isEnemy) {
  return InternalCalculateDamage(attack, GetAtkWayTypeCount(AtkWayType::Remote, isEnemy), 5);
}

float SynergyEffectManager::RemoteFetter7(float range, bool isEnemy) {
  return Has(AtkWayType::Remote, 7, isEnemy) ? range * 0.1f + range : range;
}

// --- Buildings

int SynergyEffectManager::HumanFetter2_BuildingHp(int hp, bool isEnemy) {
  return Has(CardFettersType::Terran, 2, isEnemy) ? hp + Share(hp, 0.5f) : hp;
}

float SynergyEffectManager::SpawnTime(float spawnTime, CardFettersType fetterType, AtkWayType atkWayType,
                                      bool isEnemy) {
  // The two cuts multiply instead of adding up: 10 seconds become 8 through the faction, then 7.2
  // through three cards of the same attack way, not 7.
  if (fetterType == CardFettersType::Undead && Has(fetterType, 2, isEnemy)) spawnTime += spawnTime * -0.2f;
  return InternalCalculateProductionSpeed(spawnTime, GetAtkWayTypeCount(atkWayType, isEnemy), 3);
}

bool SynergyEffectManager::UndeadFetter6(bool isEnemy) {
  // Tells only whether the six cards are there; what follows from it is up to the caller, as with
  // HumanFetter6_GoldPerSecond.
  return Has(CardFettersType::Undead, 6, isEnemy);
}

bool SynergyEffectManager::HumanFetter6_GoldPerSecond(bool isEnemy) {
  return Has(CardFettersType::Terran, 6, isEnemy);
}

}  // namespace GameModule
