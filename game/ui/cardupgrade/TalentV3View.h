#pragma once

#include <string>

#include "game/meta/cards/GoldTalentVariantResolver.h"
#include "game/meta/cards/TalentV3ConfigEntries.h"

namespace UIModule {

// How something that a card learns is shown, wherever it is: its own texts and icon, or those of the second form that
// its skill has in a test.
class TalentV3View {
 public:
  using Entry = GameModule::TalentV3CardUnlockEntryConfig;

  explicit TalentV3View(const Entry& entry);

  // Blank where there is none.
  std::string IconPath() const;
  // The badge with the talent's level; blank for a talent that has no levels.
  std::string LevelPath() const;
  std::string Name() const;
  // With its numbers: in full, or in one line for lists.
  std::string Description() const;
  std::string ShortDescription() const;

 private:
  std::string Fill(const std::string& text) const;

  const GameModule::TalentV3TalentConfigEntry* talent_;
  GameModule::GoldTalentVariantUiOverrideInfo shown_;
};

}  // namespace UIModule
