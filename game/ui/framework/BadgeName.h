#pragma once

#include "game/core/constants/Constants.h"

namespace Pipwork {

// The nodes of the red-dot tree that code counts for; all of them are leaves. How they hang together stands in
// content/settings/RedDotData.json, with the nodes that only sum them up.
struct BadgeName {
  CONSTANTS(NAMED(AbilityFund), NAMED(SummonFund), NAMED(CardFund), NAMED(MainCityPass), NAMED(SigninBtn),
            NAMED(Cheast_1), NAMED(Cheast_2), NAMED(Cheast_3), NAMED(Cheast_4), NAMED(Chest_Slot_1),
            NAMED(Chest_Slot_2), NAMED(Chest_Slot_3), NAMED(Chest_Slot_4), NAMED(MultistageNewcomerPackage1),
            NAMED(MultistageNewcomerPackage2), NAMED(MultistageNewcomerPackage3), NAMED(ArenaProgressReward),
            NAMED(UpgradeReward), NAMED(SeasonPassEnterBtn), NAMED(WeeklyClashBtn), NAMED(GiftChain2),
            NAMED(GoldCardWeeklyActivity), NAMED(Primary_FreeDiamond), NAMED(Primary_FreeCard), NAMED(Primary_FreeCoin),
            NAMED(Primary_FreeWood), NAMED(Primary_FreeStone), NAMED(Feature_Arena), NAMED(Fief_IdleReward),
            NAMED(Fief_TileUnLock), NAMED(Fief_CityPass), NAMED(Feature_Units), NAMED(ShopArtifact_FreeSummon),
            NAMED(HeroCard_ArtifactUpgrade), NAMED(Feature_Ranks), NAMED(root_NewNode));
};

}  // namespace Pipwork
