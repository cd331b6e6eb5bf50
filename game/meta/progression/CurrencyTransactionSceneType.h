#pragma once

#include "engine/base/EnumNames.h"

namespace GameModule {

// Where a change of what a player owns comes from. Reports use the names, rewards the numbers.
NAMED_ENUM(CurrencyTransactionSceneType, none, shop_related, fetter_giftpack, allfetter_giftpack, game_finish,
           game_start, card_upgrade, maincity_upgrade, gamefinish_ad_packs, arena_finish, arena_arrive,
           open_cheast_shop, open_cheast_fund, open_cheast_battle, open_cheast_cardfund, open_cheast_level_up, exp_up,
           daily_ResourcesPack, daily_offer_shop, chest_shop, coins_shop, wood_shop, abilitystone_shop, gems_packs,
           newbie_packs, shop_lottery, artifacts_forge, artifacts_giftpack, upgrade_Prop, prop_packs, upgrade_talent,
           fund, battle_wood, reset_talent, card_custom_pack, artifact_custom_pack, resources_luxurypack,
           commoncard_giftpack, GitfChain, GitfChain2, arena_progress, universalCard, upgradeReward, ArenaPackInfos,
           special_offer, elite_pack, season_leaderboard, weeklyClash_leaderboard, weeklyClashpvp, runeStonePack,
           daily_Bless, talent_upgrade, trophy_progress, weeklycards_task_claim, weekly_line_rewards, runestone_pack,
           weeklyhero_pack, chest_queue, upgradeMainCity_idle_reward, multistage_Newcomer_Package_reward,
           mysteriousStore_Item_buy);

}  // namespace GameModule
