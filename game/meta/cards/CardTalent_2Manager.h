#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"

namespace DataModule {
struct EnemyBattleDataCofig;
}

namespace GameModule {

// One talent with which a card comes into battle.
struct LegacyBattleTalentEntry {
  // Of its present level, and of the first.
  std::string talentId, baseTalentId;
  int level = 0;
  // It is no talent among others, but the skill that a hero uses.
  bool isGoldActiveSkill = false;
  // Of a skill that exists in several forms.
  std::string skillVariantKey;
};

// The older talent system: each card has normal talents from the beginning, epic ones and a gold one, which ability
// stones raise to the third level. Heroes begin with their gold one.
class CardTalent_2Manager : public ToolModule::ManagerBase<CardTalent_2Manager> {
 public:
  using Talent = DataModule::Talent2Data;
  using Card = DataModule::UserHeroCardData;

  engine::Task<> Init() override;
  // The run plays by this system.
  static bool NewAbility2IsBTest();

  // Of a card in battle, in the order of its slots: the player's, or an opponent's.
  static std::vector<LegacyBattleTalentEntry> GetBattleCardTalentEntries(
      std::string_view cardId, const DataModule::EnemyBattleDataCofig* enemy = nullptr);

  // --- What the player does with them
  // The caller has taken the price.
  void UpgradeCardTalent(std::string_view cardId, std::string_view talentId);
  bool GetTalentCanUpgrade(const Talent& talent, const Card& card) const;
  // Any of the card's.
  bool GetPlayerCardCanUpgradeTalent(std::string_view cardId) const;
  // Ids of the unlocked talents, by card.
  engine::OrderedMap<std::string, std::vector<int>> GetPlayerCardDeckTreeUnLock(
      const DataModule::SharedList<Card>& cards) const;
  // Null for what is no talent.
  static DataModule::RareLevel GetTalenRareLevel(int talentId);

  // --- The shop's pack of ability stones, from the first card on that can have talents
  // The store's product that is offered now.
  std::optional<std::string> PlayerCanPushStonePack();

 private:
  void GiveTalentsToNewCards();
  void ConvertOldPlayer();
  bool TryUnlockRuneStonePack(const Card& card);
  void EnsureRuneStonePackUnlockForExistingCards();
  void CardUpgrade(Card* card);
  void BuyRuneStonePack(const std::string& productId);
};

}  // namespace GameModule
