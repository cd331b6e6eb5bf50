// Enumerations that table columns hold, by name or by number.
#pragma once

#include "engine/base/EnumNames.h"

namespace DataModule {

// "Null" stands for no rarity.
NAMED_ENUM(RareLevel, R, SR, SSR, SSSR, Null, N);

NAMED_ENUM(GlobalAssetsType, All, Resource, Card, Chest, Artifact, RandomCard, Banner, Expression, Hide);

// Stat lines of the card screens.
NAMED_ENUM(PropertyIconType, ArchitectureHP, ArchitectureAttack, SpawnTime, RoleAttack, RoleHP, RoleMoveSpeed,
           RoleAttackRange, SpawnLimit);
// Column attrType of the traits.
NAMED_ENUM(ArtifactTraitAttrType, AttackPercent = 1, HpPercent = 2, LegendarySummonChancePercent = 3);
NAMED_ENUM(CardFettersType, Orcs, Undead, Terran, Machine, Null);
NAMED_ENUM(AtkWayType, Melee, Remote, Null);
NAMED_ENUM(AtkType, OnlyLand, SkyAndLand);

NAMED_ENUM(HexType, resources, UnCharted, barracks, defense, soldierpile);
NAMED_ENUM(Quality, OneStar, TwoStar, ThreeStar, UnCharted);
NAMED_ENUM(MapType, RectangleMap, BridgeMap, CircleMap, PolygonMap);

NAMED_ENUM(GameEventType, OnAttack, OnHurt, OnKill, OnMove, OnHealthChange, OnInit, OnTime, OnDead, OnUpdate);
NAMED_ENUM(TalentSystemVersion, LegacyV2 = 2, BattleOverhaulV1 = 3);

NAMED_ENUM(TutorialActionType, Click, Drag, TapAnywhere);
NAMED_ENUM(FeatureUnlockType, Unfinished, Tier, Arena, TotalMinutes, TotalDays, League, WeeklyUnlock, CycleType);
NAMED_ENUM(WeekLyTaskType, PlayGames, GameWin, CostDiamonds, CostCoin, CostWood);

}  // namespace DataModule
