// Enumerations that the player's records hold; they are stored by number.
#pragma once

#include "engine/base/EnumNames.h"

namespace DataModule {

NAMED_ENUM(FundType, AbilityFund, SummonFund, CardFund, MainCityPass, SeasonPass);
NAMED_ENUM(TimingPushGiftPackType, CardCustom, PropCustom, Resources);
NAMED_ENUM(SeasonStatus, NoSeason, Preparation, InProgress, Settlement);
NAMED_ENUM(WeeklyClashStatus, NoClash, Preparation, Battle, Settlement);
// The featured card of a weekly cycle.
NAMED_ENUM(CycleCardType, DeathKnight, Chief, DemonLord, Panda, Valkyrie);
NAMED_ENUM(UserLable, Rookie, NormalPlayer, Expert, WinningStreak, LosingStreak, PaidUser, AdUser, NoMoney,
           JustPaidUser, InactiveUser, FirstMatchUser);
NAMED_ENUM(E_MainCityTileState, Default, Lock, HasEvent, HadBuilt);

}  // namespace DataModule
