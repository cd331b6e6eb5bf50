#pragma once

#include "engine/scene/Component.h"
#include "game/data/tables/RowList.h"
#include "game/meta/cards/TalentV3ConfigEntries.h"

namespace GameModule {

// The talents of the newer system, and what each card learns of them. It works with faultless tables only: after one
// wrong row every question raises an InvalidOperation that lists the faults.
class CardTalentV3ConfigService : public engine::Component {
 public:
  using Talents = std::vector<const TalentV3TalentConfigEntry*>;
  using Entries = std::vector<const TalentV3CardUnlockEntryConfig*>;

  // Reads the tables at its first call. Every question below makes it.
  void EnsureInitialized();
  const std::vector<std::string>& ValidationErrors() const { return _validationErrors; }

  // None for an id that no row has.
  const TalentV3TalentConfigEntry* TryGetTalentConfig(std::string_view talentId);
  const TalentV3CardUnlockEntryConfig* TryGetUnlockEntry(std::string_view entryId);
  // By level.
  const Talents& GetTalentSeriesConfigs(std::string_view talentSeriesId);
  // In the order in which the card learns them.
  const Entries& GetCardUnlockEntries(std::string_view cardId);
  // Every card that learns something.
  const std::vector<std::string>& GetConfiguredCardIds();

 private:
  enum class State { NotBuilt, Ready, Failed };

  template <class... A>
  void Report(std::string_view pattern, const A&... args);
  void Build();
  void IndexTalents();
  void IndexEntries();
  void CheckCard(const std::string& cardId);
  std::string FailureMessage() const;

  State state_ = State::NotBuilt;
  DataModule::RowList<TalentV3TalentConfigEntry> talents_;
  DataModule::RowGroups<TalentV3TalentConfigEntry> series_;
  DataModule::RowList<TalentV3CardUnlockEntryConfig> entries_;
  DataModule::RowGroups<TalentV3CardUnlockEntryConfig> cards_;
  std::vector<std::string> _configuredCardIds, _validationErrors;
};

}  // namespace GameModule
