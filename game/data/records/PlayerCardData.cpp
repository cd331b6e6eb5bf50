/*
 * Makes the loaded card collection complete and its decks usable. Init sorts the loaded records
 * against the card table, sets aside those the table lacks, adds what is missing, then repairs the
 * decks and gives each card its talent entries. The list and the dictionary by id share the same
 * records and are filled together through Add. The deck checks look cards up in that dictionary,
 * so they have to come after the collection is filled.
 */
#include "game/data/records/PlayerCardData.h"

#include "engine/base/Log.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/DataManager.h"
#include "game/data/records/KeepKnown.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/HeldBackCards.h"

namespace DataModule {

using ToolModule::TimeLine;
using ToolModule::StringTool::IsNullOrEmpty;
using ToolModule::StringTool::ToInt;

RECORD_TABLES(UserCardTalentData, Talent2Data, TalentV3CardProgressData, TalentV3EnemyCardProfileData,
              TalentV3MigrationData, UserCardDeckData, PlayerCardData);

std::vector<int> PlayerCardData::CreateDefaultDeckCardList() {
  return {1001, 1002, 1003, 1004, 1005, 1011, 1013, 1014};
}

void PlayerCardData::ReadOver(const Read& read) {
  // Both guards are made on the collections as they stand before the read and live until after it.
  const KeepKnown cards(userHeroCardDataList, &UserHeroCardData::id);
  const KeepKnown talents(UserHeroCardTalent3Data);
  read();
}

void PlayerCardData::Init() {
  const RowList<GlobalHeroCardInfo>& table = DataManager::GlobalInfo->heroCardInfos;
  BackupAndRemoveExcludedHeroCardData();
  TimeLine("判断保底迁移配置表不存在的卡牌数据逻辑完成_");

  // Goes before the loop over the table, which would otherwise add a plain record for these cards
  // first, and Contains would then skip them here.
  for (const int number : battleCardID) {
    const GlobalHeroCardInfo* info = table.Find(std::to_string(number));
    if (!info || userHeroCardDataDic.Contains(info->id)) continue;
    auto card = TakeBack(info->id);
    if (!card) {
      card = std::make_shared<UserHeroCardData>(*info, true);
      card->AddCardLevel();
    }
    Add(std::move(card));
  }
  engine::Log::Info("初始化卡牌OOO,配置表数据一共条" + std::to_string(table.size()));
  for (const GlobalHeroCardInfo& info : table) {
    if (!IsNullOrEmpty(info.id) && !userHeroCardDataDic.Contains(info.id)) {
      auto card = TakeBack(info.id);
      Add(card ? std::move(card) : std::make_shared<UserHeroCardData>(info));
    }
    // A record already in the collection wins; a set-aside one of the same id is dropped.
    excludedHeroCardDataDic.Remove(info.id);
  }
  TimeLine("判断卡牌数据初始化完成_");

  if (UserCardDeckDataList.empty()) UserCardDeckDataList.assign(5, {CreateDefaultDeckCardList()});
  // GetBattleCardIDList throws on an index outside the decks, so a bad one falls back to the first
  // deck.
  if (cardDeckIndex < 0 || cardDeckIndex >= static_cast<int>(UserCardDeckDataList.size())) cardDeckIndex = 0;
  ResetDecksIf([](const UserCardDeckData& deck) { return std::ranges::any_of(deck.cardDeckList, IsHeldBack); });
  // Every table card has a record by now, so finding one proves nothing; IsUnlock decides whether
  // the deck may use it.
  ResetDecksIf([this](const UserCardDeckData& deck) {
    return deck.cardDeckList.empty() || !std::ranges::all_of(deck.cardDeckList, [this](int card) {
             const auto* owned = userHeroCardDataDic.Find(std::to_string(card));
             return owned && (*owned)->IsUnlock();
           });
  });
  TimeLine("判断卡组是否有玩家不存在的卡牌保底逻辑完成_");

  for (const auto& card : userHeroCardDataList) {
    // TryAdd leaves existing progress alone and only fills gaps.
    UserHeroCardTalentData.TryAdd(card->id);
    UserHeroCardTalentDotData.TryAdd(card->id);
  }
  engine::Log::Info("OOO卡牌初始化完，一共张" + std::to_string(userHeroCardDataList.size()));
  TimeLine("卡牌数据初始化完成_");
}

void PlayerCardData::BackupAndRemoveExcludedHeroCardData() {
  const RowList<GlobalHeroCardInfo>& table = DataManager::GlobalInfo->heroCardInfos;
  userHeroCardDataDic.clear();
  for (auto& card : std::exchange(userHeroCardDataList, {})) {
    if (!card) continue;
    // With an empty table no card would be found and the whole collection would be set aside,
    // hence the first test. Records without an id go on to Add, which drops them.
    if (!table.empty() && !IsNullOrEmpty(card->id) && !table.Find(card->id)) {
      excludedHeroCardDataDic.Set(card->id, card);
    } else {
      Add(std::move(card));
    }
  }
}

std::shared_ptr<UserHeroCardData> PlayerCardData::TakeBack(const std::string& cardId) {
  auto card = excludedHeroCardDataDic.Get(cardId);
  excludedHeroCardDataDic.Remove(cardId);
  return card;
}

// One record for each card: a damaged collection may hold more, or one of no card.
void PlayerCardData::Add(std::shared_ptr<UserHeroCardData> card) {
  // The first record of an id wins. The dictionary decides before the list grows, which keeps the
  // two in step. The card must not be null.
  if (IsNullOrEmpty(card->id) || !userHeroCardDataDic.TryAdd(card->id, card).second) return;
  userHeroCardDataList.push_back(std::move(card));
}

void PlayerCardData::ResetDecksIf(const std::function<bool(const UserCardDeckData&)>& test) {
  bool any = false;
  for (std::size_t i = 0; i < UserCardDeckDataList.size(); ++i) {
    if (!test(UserCardDeckDataList[i])) continue;
    ResetDeckToDefault(&UserCardDeckDataList[i]);
    // If decks 1 and 3 fail the test, the index ends at 3. The equip marks are refreshed once,
    // after the loop, for that final choice.
    cardDeckIndex = static_cast<int>(i);
    any = true;
  }
  if (any) RefreshEquipStateByCurrentDeck();
}

std::vector<int>& PlayerCardData::GetBattleCardIDList() {
  return UserCardDeckDataList.at(static_cast<std::size_t>(cardDeckIndex)).cardDeckList;
}

// Comes in the order of the collection, not in slot order, and a deck number without a record is
// left out.
SharedList<UserHeroCardData> PlayerCardData::GetBattleCardList() const {
  const std::vector<int>& deck = const_cast<PlayerCardData*>(this)->GetBattleCardIDList();
  SharedList<UserHeroCardData> cards;
  for (const auto& card : userHeroCardDataList) {
    if (std::ranges::find(deck, ToInt(card->id)) != deck.end()) cards.push_back(card);
  }
  return cards;
}

void PlayerCardData::ResetDeckToDefault(UserCardDeckData* deckData) {
  if (deckData) deckData->cardDeckList = CreateDefaultDeckCardList();
}

void PlayerCardData::RefreshEquipStateByCurrentDeck() {
  const std::vector<int>& deck = GetBattleCardIDList();
  for (const auto& card : userHeroCardDataList) {
    card->isEquip = std::ranges::find(deck, ToInt(card->id)) != deck.end();
  }
}

}  // namespace DataModule
