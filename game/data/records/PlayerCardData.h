#pragma once

#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"

namespace DataModule {

struct UserCardDeckData {
  RECORD(UserCardDeckData);
  // In slot order.
  STORED(cardDeckList, std::vector<int>);
};

// The collection of cards, the decks and all talents. Once made ready, it has an entry for every card of the table.
struct PlayerCardData : BFServerBaseData {
  RECORD(PlayerCardData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerCardData";
  STORED_AS(userHeroCardDataList, "hcdl", SharedList<UserHeroCardData>);
  // The same by card id.
  SharedMap<UserHeroCardData> userHeroCardDataDic;
  // Cards that still have to be shown as new.
  STORED_AS(userStayGetCardData, "sgcd", std::vector<std::string>);
  // Set aside until the table has their cards again.
  STORED_AS(excludedHeroCardDataDic, "ehcdd", SharedMap<UserHeroCardData>);
  STORED_AS(UserCardDeckDataList, "cddl", std::vector<UserCardDeckData>);
  // The selected deck.
  STORED_AS(cardDeckIndex, "cdi", int) = 0;
  // The one deck of the older form: its cards are always owned.
  STORED_AS(battleCardID, "bcid", std::vector<int>) = CreateDefaultDeckCardList();
  STORED_AS(UserHeroCardTalentData, "uhctd", engine::OrderedMap<std::string, UserCardTalentData>);
  STORED_AS(UserHeroCardTalentDotData, "uhctdd", engine::OrderedMap<std::string, int>);
  STORED_AS(talentIsHandle, "tbtihou", bool) = false;
  STORED(UserHeroCardTalent2Data, engine::OrderedMap<std::string, SharedList<Talent2Data>>);
  STORED(hadHandlePlayerAbilityStone, bool) = false;
  STORED(UserHeroCardTalent3Data, SharedMap<TalentV3CardProgressData>);
  STORED(TalentV3MigrationState, TalentV3MigrationData);

  static std::vector<int> CreateDefaultDeckCardList();

  void Init() override;

  // The selected deck itself.
  std::vector<int>& GetBattleCardIDList();
  SharedList<UserHeroCardData> GetBattleCardList() const;
  static void ResetDeckToDefault(UserCardDeckData* deckData);
  void RefreshEquipStateByCurrentDeck();

 private:
  void ReadOver(const Read& read) override;
  void BackupAndRemoveExcludedHeroCardData();
  std::shared_ptr<UserHeroCardData> TakeBack(const std::string& cardId);
  void Add(std::shared_ptr<UserHeroCardData> card);
  // Every deck to which the test applies becomes a default one; the last of them is selected.
  void ResetDecksIf(const std::function<bool(const UserCardDeckData&)>& test);
};

}  // namespace DataModule
