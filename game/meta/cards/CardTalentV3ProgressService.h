#pragma once

#include "engine/scene/Component.h"
#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/meta/cards/CardTalentV3ConfigService.h"

namespace GameModule {

// Why a card learns nothing now.
struct TalentV3ProgressErrorCodes {
  CONSTANTS(None = "", NAMED(RouterNotBattleOverhaulV1), NAMED(CardDataNotFound), NAMED(CardLocked),
            NAMED(NextUnlockEntryNotFound), NAMED(CardLevelNotEnough), NAMED(AbilityStoneNotEnough),
            NAMED(MigrationCreditNotEnough));
};

// True, or one of the codes.
struct TalentV3Answer {
  StrConstants::Constant errorCode = TalentV3ProgressErrorCodes::None;
  explicit operator bool() const { return errorCode.empty(); }
};

// What a card of the player has learnt and what comes next, as it was when somebody asked.
struct CardTalentV3CardContext {
  std::shared_ptr<DataModule::UserHeroCardData> cardData;
  int cardLevel = 0;
  // The player has the card.
  bool isUnlocked = false;
  std::shared_ptr<DataModule::TalentV3CardProgressData> progressData;
  CardTalentV3ConfigService::Entries allEntries, unlockedEntries;
  // Each talent once.
  CardTalentV3ConfigService::Talents unlockedTalents;
  // None when the card has learnt everything.
  const TalentV3CardUnlockEntryConfig* nextUnlockEntry = nullptr;
  // Of the unlocked entries.
  TalentV3ColourCounts unlockedCounts;
  int availableMigrationCredit = 0;
};

// What the player's cards have learnt of the newer talents, and how they learn more: one entry after the other, the
// first of them for nothing.
class CardTalentV3ProgressService : public engine::Component {
 public:
  using Progress = DataModule::TalentV3CardProgressData;
  static constexpr int CurrentSchemaVersion = 3;

  void Init();
  // Every card that learns something has a record that fits the tables.
  void EnsurePlayerCardTalentV3Data();

  // None for a card that learns nothing.
  std::shared_ptr<Progress> TryGetCardProgress(std::string_view cardId);
  // For another card level than the card's own, from 1 on. None for a card that there isn't or that learns nothing.
  std::optional<CardTalentV3CardContext> TryGetCardContext(std::string_view cardId, int overrideCardLevel = -1);
  // All that a card of this level may have learnt.
  static CardTalentV3ConfigService::Entries GetReachableEntriesByCardLevel(std::string_view cardId, int cardLevel);
  // None when it has learnt everything.
  const TalentV3CardUnlockEntryConfig* GetNextUnlockEntry(std::string_view cardId, int cardLevel = -1);

  TalentV3Answer CanUnlockNext(std::string_view cardId);
  TalentV3Answer CanUnlockNext(const CardTalentV3CardContext& context) const;
  // Takes the price. The context stays as it was.
  TalentV3Answer TryUnlockNext(std::string_view cardId);
  TalentV3Answer TryUnlockNext(const CardTalentV3CardContext& context);

  static std::shared_ptr<Progress> CreateEmptyProgressData(const std::string& cardId);
};

}  // namespace GameModule
