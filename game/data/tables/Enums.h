// Enumerations that several areas share with the tables. Nearly everything includes this file: what one area uses lives
// there.
#pragma once

#include "engine/base/EnumNames.h"

namespace DataModule {

// "Null" stands for no rarity.
NAMED_ENUM(RareLevel, R, SR, SSR, SSSR, Null, N);

NAMED_ENUM(GlobalAssetsType, All, Resource, Card, Chest, Artifact, RandomCard, Banner, Expression, Hide);

NAMED_ENUM(CardFettersType, Orcs, Undead, Terran, Machine, Null);
NAMED_ENUM(AtkWayType, Melee, Remote, Null);
NAMED_ENUM(AtkType, OnlyLand, SkyAndLand);

NAMED_ENUM(HexType, resources, UnCharted, barracks, defense, soldierpile);
NAMED_ENUM(Quality, OneStar, TwoStar, ThreeStar, UnCharted);

NAMED_ENUM(GameEventType, OnAttack, OnHurt, OnKill, OnMove, OnHealthChange, OnInit, OnTime, OnDead, OnUpdate);

}  // namespace DataModule
