// How each kind of reward reaches the player.
#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/UserBoxData.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRandomHeroCardInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/ApplyRewardBase.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/GetNewCardPanelManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using SDKModule::CloudSaveManager;

namespace {

using Shown = std::vector<RewardConfig::Entry>;

int CountOf(const RewardConfigSingle& one) {
  return ToolModule::StringTool::ToBigInter(one.Num).ToInt();
}

// The last argument that begins with this; empty without one.
std::string_view ArgumentOf(const RewardConfigSingle& one, std::string_view prefix) {
  // Searches from the end, so a later argument overrides an earlier one: with the prefix "p:" the
  // arguments "p:a" and "p:b" give "b". The result is a view into MoreArgs and must not outlive
  // the reward.
  const auto found = std::find_if(one.MoreArgs.rbegin(), one.MoreArgs.rend(),
                                  [&](const std::string& argument) { return argument.starts_with(prefix); });
  return found == one.MoreArgs.rend() ? std::string_view() : std::string_view(*found).substr(prefix.size());
}

// A missing argument and a name that CurrencyType does not have both end as none.
CurrencyType PaidWith(const RewardConfigSingle& one) {
  return engine::ParseEnum<CurrencyType>(ArgumentOf(one, ApplyRewardBase::kCurrencyUsed)).value_or(CurrencyType::none);
}

// --- Balances; a negative count takes away.

const RewardAppliers::Entry resources("ApplyRewardResources", [](const RewardConfigSingle& one, const RewardConfig& all,
                                                                 Shown&) {
  const auto* row = DataManager::GlobalInfo->baseAssetInfos.Find(one.Info->Id());
  // An id without a row, or a row of type Display, changes no balance.
  if (!row || row->type == "Display") return;
  UserResourcesManager& balances = UserResourcesManager::Instance();
  const engine::BigInt count = ToolModule::StringTool::ToBigInter(one.Num);
  const auto scene = all.currencyTransactionSceneType;
  // LoseResourceCount gets the amount as a positive number: -5 here takes away 5.
  if (count < 0) return balances.LoseResourceCount(row->id, -count, false, scene);
  balances.AddResourceCount(row->id, count, false, scene, false, CurrencyType::gems);
  constexpr int kMostIcons = 10;
  // The balance is credited by now; what follows is only for show. A count of 0, a finished game
  // or an entry without further arguments gets no flight.
  if (scene == CurrencyTransactionSceneType::game_finish || one.MoreArgs.empty() || count < 1) return;
  // A count of 250 flies as 10 icons, a count of 4 as 4.
  ToolModule::CollectTweenManager::Instance().ShowCollectTween(row->id, engine::Vec2{0, 200},
                                                               std::min(CountOf(one), kMostIcons));
});

// --- Cards

void GiveCard(const DataModule::UserHeroCardData& card, const RewardConfigSingle& one, const RewardConfig& all) {
  HeroCardManager& cards = HeroCardManager::Instance();
  const auto own = cards.GetCardInfo(card.id);
  // Noted before the grant, because the grant may unlock the card and the two states are compared
  // below. It is false where the card is not found, which also keeps own from being used as null.
  const bool isNew = own && !own->IsUnlock();
  cards.GetCardReward({card}, all.currencyTransactionSceneType, PaidWith(one),
                      ArgumentOf(one, ApplyRewardBase::kPlacement));
  // Further copies of a card that was already unlocked bring no panel. The queue gets its own
  // copy.
  if (isNew && own->IsUnlock()) GetNewCardPanelManager::Instance().AddQuene(*own);
}

const RewardAppliers::Entry heroCard("ApplyRewardHeroCard",
                                     [](const RewardConfigSingle& one, const RewardConfig& all, Shown&) {
                                       const auto* row = DataManager::GlobalInfo->heroCardInfos.Find(one.Info->Id());
                                       if (!row) return;
                                       DataModule::UserHeroCardData card(*row);
                                       // The count comes from the reward and replaces whatever the
                                       // row brought.
                                       card.count = std::to_string(CountOf(one));
                                       GiveCard(card, one, all);
                                     });

// By weight; the first one where none has any.
std::string SelectRarity(const engine::OrderedMap<std::string, int>& weights) {
  int total = 0;
  for (const auto& [rarity, weight] : weights) total += weight;
  // With weights 70, 25 and 5 the roll lies in 0 to 99; a roll of 80 becomes 10 after the first
  // and -15 after the second, which is chosen. A total of 0 is raised to 1 so that the range is
  // not empty; the roll is then 0, and weights of 0 do not bring it below 0.
  int roll = engine::Dice::Seen().Range(0, std::max(total, 1));
  for (const auto& [rarity, weight] : weights) {
    if ((roll -= weight) < 0) return rarity;
  }
  // Needs at least one entry; DrawCard asks only while some are left.
  return weights.begin()->first;
}

// Of a rarity, and of it a card that the player has, or hasn't yet; if there is none, another rarity, and at last a
// card of the other kind.
std::optional<DataModule::UserHeroCardData> DrawCard(const DataModule::GlobalRandomHeroCardInfo& row) {
  const auto excluded = WeeklyCardActivityManager::Instance().GetExcludedCardIdsForExternalRandomPools();
  for (const bool owned : {row.randomFromOwnedCards, !row.randomFromOwnedCards}) {
    if (owned != row.randomFromOwnedCards) {
      engine::Log::Info(std::string("Switched search mode to: ") + (owned ? "owned" : "unowned"));
    }
    // Read anew for each pass, since the first one ends with no rarity left.
    auto weights = ToolModule::StringTool::ToDictionary<std::string, int>(row.randomProbability);
    // Ends because each miss takes its rarity out: three rarities mean at most three draws in a
    // pass. Those that remain share the chance by their weights, so 25 and 5 become 25 and 5 of
    // 30.
    while (!weights.empty()) {
      const std::string rarity = SelectRarity(weights);
      auto cards = HeroCardManager::Instance().GetRandomCardByRareLevel(rarity, 1, owned, excluded);
      if (!cards.empty()) return std::move(cards.front());
      weights.Remove(rarity);
      engine::Log::Info("No cards found for rarity: " + rarity + ", removed from current selection pool");
    }
  }
  engine::Log::Warning("Failed to find any valid card after all retries");
  return std::nullopt;
}

const RewardAppliers::Entry randomHeroCard("ApplyRewardRandomHeroCard", [](const RewardConfigSingle& one,
                                                                           const RewardConfig& all, Shown& shown) {
  const auto* row = DataManager::GlobalInfo->randomHeroCardInfos.Find(one.Info->Id());
  if (!row) return;
  RewardConfig drawn;
  for (int left = CountOf(one); left > 0; --left) {
    const auto card = DrawCard(*row);
    // A failed draw still uses up its turn, so fewer cards than asked for may come out.
    if (!card) continue;
    GiveCard(*card, one, all);
    drawn.AddResources(card->id, card->count);
  }
  // The entry for the random card gives way to the cards that were drawn, so the player is shown
  // those. If nothing was drawn, it disappears without a replacement.
  std::erase_if(shown, [&](const RewardConfig::Entry& entry) { return entry->Info == one.Info; });
  shown.insert(shown.end(), drawn.RewardAssetList.begin(), drawn.RewardAssetList.end());
});

// --- A chest is opened at once, one for each entry.

const RewardAppliers::Entry box("ApplyRewardBox", [](const RewardConfigSingle& one, const RewardConfig& all, Shown&) {
  BoxManager& boxes = BoxManager::Instance();
  const auto chest = boxes.GetOneBoxDataByBoxId(one.Info->Id());
  // The contents are drawn and given before ShowOpening is called, so they do not depend on the
  // panel.
  boxes.ShowOpening(boxes.GetBoxReward(chest->boxRewardCofig, all.currencyTransactionSceneType, chest->boxID),
                    chest->boxID);
  DataManager::Instance().CheckDanChange(false);
});

// --- Looks

void Own(std::vector<std::string>& all, const std::string& id) {
  // Something already owned is neither added twice nor saved again.
  if (std::ranges::find(all, id) != all.end()) return;
  all.push_back(id);
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCustomizationData>();
}

const RewardAppliers::Entry banner("ApplyRewardBanner", [](const RewardConfigSingle& one, const RewardConfig&, Shown&) {
  // Without skin data nothing is recorded.
  if (const auto& skin = DataManager::newUserData->playerCustomizationData->playerSkinData) {
    Own(skin->HaveBanner, one.Info->Id());
  }
});
const RewardAppliers::Entry expression("ApplyRewardExpression", [](const RewardConfigSingle& one, const RewardConfig&,
                                                                   Shown&) {
  if (const auto& emotes = DataManager::newUserData->playerCustomizationData->playerExpressionData) {
    Own(emotes->HaveExpression, one.Info->Id());
  }
});

}  // namespace
}  // namespace GameModule
