/*
 * Gives camps their opponents and keeps the saved decks in step with the card tables and the
 * talent system in force. Meet creates an opponent or fills in his strength, RepairDecks replaces
 * decks with missing cards, and PruneTalents and the profile methods each work under one talent
 * system only. All of them change the opponent's record in the player's city data in place, and
 * Meet, Power and EnsurePeripheralEnemyTalentProfilesReady also save it.
 */
#include "game/meta/maincity/CityEnemies.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/battle/ai/EnemyConfigController.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalCardTalent2Info.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/data/tables/HeldBackCards.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::EnemyBattleDataCofig;
using DataModule::PlayerMainCityData;
using DataModule::UserTileData;
using StrConstants::HeroCardIds;
using StrConstants::Other;
using ToolModule::StringTool::ToInt;

namespace {

// The order counts: GiveFirstDeck hands out the old levels by position in this list.
const std::vector<std::string> kFirstDeck = {"1001", "1002", "1003", "1004", "1005", "1011", "1013", "1014"};

bool IsCamp(const UserTileData& tile) {
  return tile.tileTypeID == StrConstants::TileType::TileCreatureEnemy;
}

void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerMainCityData>();
}

// All who have a deck.
template <class Call>
void ForEachEnemy(Call call) {
  for (const auto& tile : DataManager::newUserData->playerMainCityData->tileDatas) {
    if (IsCamp(*tile) && tile->enemyConfig) call(*tile->enemyConfig);
  }
}

// A blank entry is an empty place in the deck, not a missing card, so it does not cost the
// opponent his deck.
bool IsGone(const std::string& card) {
  if (engine::IsBlank(card)) return false;
  return DataModule::IsHeldBack(ToInt(card)) || !DataManager::GlobalInfo->heroCardInfos.Find(card);
}

// Appends to what is there already, so that GiveFirstDeck can join two lists for one card.
void AddIds(std::vector<int>& ids, const std::string& list) {
  if (list.empty()) return;
  for (const std::string_view id : engine::Split(list, ';')) ids.push_back(ToInt(id));
}

// The old levels are read before the dictionary is cleared and go to the new cards in turn. With
// old levels 5, 7 and 3, card 1001 gets 5, 1002 gets 7, 1003 gets 3 and the other five get 1.
// Talents are given without regard to level; cutting them down to it is left to PruneTalents.
void GiveFirstDeck(EnemyBattleDataCofig& enemy) {
  std::vector<int> levels;
  for (const auto& [card, level] : enemy.cardLevelDic) levels.push_back(level);
  enemy.battleCardIDList = kFirstDeck;
  enemy.cardLevelDic.clear();
  for (std::size_t i = 0; i < kFirstDeck.size(); ++i) {
    enemy.cardLevelDic.Set(kFirstDeck[i], i < levels.size() ? levels[i] : 1);
  }
  enemy.cardTalentUnLockDic2.clear();
  for (const std::string& card : kFirstDeck) {
    const auto* row = DataManager::GlobalInfo->globalCardTalent2BaseInfoDic.Find(card);
    if (!row || card == BattleDeck::GoldMineId) continue;
    std::vector<int>& talents = enemy.cardTalentUnLockDic2[card];
    AddIds(talents, row->cardHaveTalent);
    if (HeroCardManager::GetCardIsSSSR(card)) AddIds(talents, row->cardGoldTalent);
  }
  // Profiles belong to the cards of the old deck. TryEnsurePeripheralEnemyTalentProfile makes new
  // ones where they are needed.
  enemy.cardTalentProfileV3.clear();
}

// The slot of a talent at any of its three levels; -1 for one that the card does not know.
int SlotOf(const DataModule::GlobalCardTalent2Info& row, int talent) {
  // A negative place accepts any position in the list. The listed id stands for the first level
  // and the next two numbers for the others: with "10;20", talent 22 is found at place 1, while 23
  // is not found.
  const auto holds = [&](const std::string& list, int place) {
    std::vector<int> ids;
    AddIds(ids, list);
    for (int i = 0; i < static_cast<int>(ids.size()); ++i) {
      const int id = ids[static_cast<std::size_t>(i)];
      if ((place < 0 || place == i) && talent >= id && talent <= id + 2) return true;
    }
    return false;
  };
  // The first match wins. Base talents share slot 0, the two epic places are 1 and 2, and the
  // first gold one is 3; epic or gold talents further down their lists yield -1.
  return holds(row.cardHaveTalent, -1)  ? 0
         : holds(row.cardEpicTalent, 0) ? 1
         : holds(row.cardEpicTalent, 1) ? 2
         : holds(row.cardGoldTalent, 0) ? 3
                                        : -1;
}

std::vector<std::string> FirstGoldTalent(const std::string& card) {
  if (!HeroCardManager::GetCardIsSSSR(card)) return {};
  for (const auto* entry : CardTalentV3Manager::Config().GetCardUnlockEntries(card)) {
    if (entry->talentInfo && !entry->talentId.empty() && entry->talentInfo->talentColor == TalentV3TalentColors::Gold) {
      return {entry->talentId};
    }
  }
  return {};
}

}  // namespace

// A strength other than 0 marks an opponent who is complete, so calling this again does not change
// him. One with strength 0 keeps his deck and only has the number set.
void CityEnemies::Meet(UserTileData& tile) {
  if (!IsCamp(tile) || tile.tileState != DataModule::E_MainCityTileState::HasEvent) return;
  const int strength = ToInt(tile.enemyNumber);
  if (tile.enemyConfig && tile.enemyConfig->difficultLevel != 0) return;
  if (!tile.enemyConfig) {
    std::vector<std::string> cards;
    if (!tile.customCardId.empty()) cards.push_back(tile.customCardId);
    tile.enemyConfig = std::make_shared<EnemyBattleDataCofig>(
        EnemyConfigController::GetEnemyBattleDataCofig(strength, GameType::PVE, cards));
    auto& info = tile.enemyConfig->info;
    if (!info) info = std::make_shared<DataModule::RankItemData>();
    info->name = Other::EnemyName;
    info->iconPath = Other::EnemyIconId;
  }
  tile.enemyConfig->SetDifficultLevel(strength);
  Save();
}

// Asking for the power can write a save: missing profiles are added first, because the deck's
// worth is reckoned from them too.
int CityEnemies::Power(UserTileData& tile) {
  if (!tile.enemyConfig) return 0;
  if (TryEnsurePeripheralEnemyTalentProfile(tile)) Save();
  const EnemyBattleDataCofig& enemy = *tile.enemyConfig;
  return HeroCardManager::Instance().GetCardDeckCP(enemy.GetCardList(), enemy.cardTalentUnLockDic2, {},
                                                   &enemy.cardTalentProfileV3);
}

void CityEnemies::RepairDecks() {
  ForEachEnemy([](EnemyBattleDataCofig& enemy) {
    // One missing card is enough to replace the whole deck, not just that card.
    if (std::ranges::any_of(enemy.battleCardIDList, IsGone)) GiveFirstDeck(enemy);
  });
}

void CityEnemies::PruneTalents() {
  if (!TalentSystemRouter::Decided().IsLegacyTalentV2()) return;
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  ForEachEnemy([&](EnemyBattleDataCofig& enemy) {
    for (const std::string& card : enemy.battleCardIDList) {
      std::vector<int>* talents = enemy.cardTalentUnLockDic2.Find(card);
      const auto* row = tables.globalCardTalent2BaseInfoDic.Find(card);
      const int* level = enemy.cardLevelDic.Find(card);
      // Without a talent list, a table row or a level there is nothing to compare, so the card
      // stays as it is.
      if (!talents || !row || !level || card == BattleDeck::GoldMineId) continue;
      std::erase_if(*talents, [&](int talent) {
        const int slot = SlotOf(*row, talent);
        // Slot 0 is kept at any level, and a talent unknown to the card goes.
        if (slot < 1) return slot < 0;
        const auto* price = tables.upgradeTalentPriceDic.Find(slot);
        const bool heroSkill = slot == 3 && HeroCardManager::GetCardIsSSSR(card);
        // The slot is also the key of the price row. If the row of slot 2 unlocks at 7, a card of
        // level 6 loses the talent and one of level 7 keeps it. Without a row the talent stays, as
        // does the gold one of an SSSR card.
        return price && !heroSkill && *level < price->unlockLevel;
      });
    }
  });
}

void CityEnemies::EnsurePeripheralEnemyTalentProfilesReady() {
  bool any = false;
  for (const auto& tile : DataManager::newUserData->playerMainCityData->tileDatas) {
    // The |= calls the method for every tile; a short-circuiting || would stop making profiles
    // after the first tile that lacked one. The save then happens once for all of them.
    any |= TryEnsurePeripheralEnemyTalentProfile(*tile);
  }
  if (any) Save();
}

bool CityEnemies::TryEnsurePeripheralEnemyTalentProfile(UserTileData& tile) {
  if (!TalentSystemRouter::Decided().IsBattleOverhaulV1() || !IsCamp(tile) || !tile.enemyConfig) return false;
  EnemyBattleDataCofig& enemy = *tile.enemyConfig;
  if (enemy.cardLevelDic.empty() || !CardTalentV3Manager::Instance().ConfigService()) return false;
  bool any = false;
  for (const std::string& card : enemy.battleCardIDList) {
    // Existing profiles are left alone, so a second call finds nothing to add and returns false.
    if (engine::IsBlank(card) || card == BattleDeck::GoldMineId || enemy.cardTalentProfileV3.Contains(card)) continue;
    DataModule::TalentV3EnemyCardProfileData profile;
    profile.cardId = card;
    profile.unlockedTalentIdsCache = FirstGoldTalent(card);
    profile.schemaVersion = CardTalentV3ProgressService::CurrentSchemaVersion;
    enemy.cardTalentProfileV3.Set(card, std::move(profile));
    any = true;
  }
  return any;
}

}  // namespace GameModule
