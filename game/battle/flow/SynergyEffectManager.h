#pragma once

#include "game/data/tables/Enums.h"

namespace GameModule {

class BattleDeck;
class EntityBase;

// What the cards of one faction, or of one way to attack, give each other: by their number in the deck that a side
// brought, whoever of them lives. `isEnemy` is the side that has them. Each takes a value and returns what becomes of
// it.
namespace SynergyEffectManager {

using AtkWayType = DataModule::AtkWayType;
using CardFettersType = DataModule::CardFettersType;

const BattleDeck& DeckOf(bool isEnemy);
// 0 for Null.
int GetFetterCount(CardFettersType fetterType, bool isEnemy);
int GetAtkWayTypeCount(AtkWayType atkWayType, bool isEnemy);

// What several synergies give from a number of cards on: a tenth less time, and half as much attack again.
float InternalCalculateProductionSpeed(float spawnTime, int fetterCount, int requiredCount);
int InternalCalculateDamage(int attack, int fetterCount, int requiredCount);

// --- Units
float OrcsFetter2_MoveSpeed(float speed, bool isEnemy);
// Whether it strikes faster now.
bool OrcsFetter4_AttackSpeed(int currentHp, int maxHp, bool isEnemy);
int OrcsFetter6_BuildingDamage(int damage, bool isEnemy, bool isBuilding);
bool UndeadFetter4_Revive(bool isEnemy);
// With somebody of its side beside it.
int HumanFetter4_DamageReduction(int damage, const EntityBase& target, float checkRange);
float MachineFetter2_Range(float range, bool isEnemy);
int MachineFetter4(int attack, bool isEnemy);
// Also for towers.
int MachineFetter6_RemoteDamageReduction(int damage, const EntityBase& target, AtkWayType atkWayType);
int MeleeFetter5(int attack, bool isEnemy);
int MeleeFetter7(int hp, bool isEnemy);
int RemoteFetter5(int attack, bool isEnemy);
float RemoteFetter7(float range, bool isEnemy);

// --- Buildings
int HumanFetter2_BuildingHp(int hp, bool isEnemy);
// Of the building's own faction and way to attack.
float SpawnTime(float spawnTime, CardFettersType fetterType, AtkWayType atkWayType, bool isEnemy);
bool UndeadFetter6(bool isEnemy);
inline bool UndeadFetter6_ExtraSpawn(bool isEnemy) {
  return UndeadFetter6(isEnemy);
}
bool HumanFetter6_GoldPerSecond(bool isEnemy);

}  // namespace SynergyEffectManager
}  // namespace GameModule
