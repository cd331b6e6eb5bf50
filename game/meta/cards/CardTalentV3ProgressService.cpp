/*
 * Keeps the player's progress records in step with the tables and lets cards learn their next
 * entry. Questions go through a context, a snapshot put together from the card, its record and its
 * entries; the checks and the purchase work on that. Changes to a record pass through one
 * normalising step, which rebuilds the list of talents from the entries. Records are changed in
 * place and saved with the rest of the card data, so the configuration and the migration must be
 * ready before Init().
 */
#include "game/meta/cards/CardTalentV3ProgressService.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/progression/UserResourcesManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerCardData;
using DataModule::TalentV3CardProgressData;
using Codes = TalentV3ProgressErrorCodes;
using Context = CardTalentV3CardContext;
using Entries = CardTalentV3ConfigService::Entries;

namespace {

PlayerCardData& Cards() {
  return *DataManager::newUserData->playerCardData;
}
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerCardData>();
}

// Whether anything had to change: entries that the tables dropped go, and an owned card has its first one.
bool NormalizeProgressData(TalentV3CardProgressData& progress, const Entries& entries) {
  // The set holds views into the record's own strings, so the record must stay untouched until the
  // new lists are complete.
  std::set<std::string_view> had(progress.unlockedEntryIds.begin(), progress.unlockedEntryIds.end());
  const auto card = Cards().userHeroCardDataDic.Get(progress.cardId);
  // Reads the first entry unasked, so callers may not pass an empty list. If the first entry needs
  // level 2 or more, the card doesn't get it for nothing.
  if (card && card->IsUnlock() && entries[0]->unlockCardLevel <= 1) had.insert(entries[0]->entryId);

  std::vector<std::string> unlocked, talents;
  // Walking the tables instead of the saved list restores the order and drops doubles and unknown
  // ids: a saved e3, e1, e1, old becomes e1, e3.
  for (const auto* entry : entries) {
    if (!had.contains(entry->entryId)) continue;
    unlocked.push_back(entry->entryId);
    if (std::ranges::find(talents, entry->talentId) == talents.end()) talents.push_back(entry->talentId);
  }
  std::string last = progress.lastUnlockedEntryId;
  // If the last learnt entry is gone, the furthest one still held takes its place, or an empty id
  // if there is none.
  if (std::ranges::find(unlocked, last) == unlocked.end()) last = unlocked.empty() ? std::string() : unlocked.back();

  // A tuple of references: the comparison reads the record's fields, and the assignment below
  // writes all four back into it.
  auto stored = std::tie(progress.unlockedEntryIds, progress.unlockedTalentIdsCache, progress.lastUnlockedEntryId,
                         progress.schemaVersion);
  const std::tuple right(unlocked, talents, last, CardTalentV3ProgressService::CurrentSchemaVersion);
  if (stored == right) return false;
  stored = right;
  return true;
}

// What is left of the older system's talents pays first.
bool PayFor(const TalentV3CardUnlockEntryConfig& entry) {
  if (entry.IsFree()) return true;
  DataModule::TalentV3MigrationData& migration = Cards().TalentV3MigrationState;
  // Takes as much credit as is left, but no more than the price. With a credit of 50, 20 of it
  // consumed, a price of 45 takes 30 from the credit and 15 in stones.
  const int credit = std::clamp(migration.migrationCredit - migration.migrationCreditConsumed, 0, entry.costValue);
  if (!UserResourcesManager::Instance().Pay(StrConstants::ResourcesId::AbilityStone, entry.costValue - credit,
                                            CurrencyTransactionSceneType::talent_upgrade)) {
    return false;
  }
  // Booked only after the stones were paid, so a refused payment leaves the credit whole.
  migration.migrationCreditConsumed += credit;
  return true;
}

}  // namespace

std::shared_ptr<TalentV3CardProgressData> CardTalentV3ProgressService::CreateEmptyProgressData(
    const std::string& cardId) {
  auto progress = std::make_shared<Progress>();
  progress->cardId = cardId;
  progress->schemaVersion = CurrentSchemaVersion;
  return progress;
}

// The check runs once now and again whenever onRecordRefilled fires, since records that arrive
// later may not fit the tables either.
void CardTalentV3ProgressService::Init() {
  EnsurePlayerCardTalentV3Data();
  DataManager::Instance().onRecordRefilled.Add(this, &CardTalentV3ProgressService::EnsurePlayerCardTalentV3Data);
}

void CardTalentV3ProgressService::EnsurePlayerCardTalentV3Data() {
  bool changed = false;
  for (const std::string& card : CardTalentV3Manager::Config().GetConfiguredCardIds()) {
    // A reference into the map, so that a record created below is stored there and not in a local
    // copy.
    auto& progress = Cards().UserHeroCardTalent3Data[card];
    if (!progress) {
      progress = CreateEmptyProgressData(card);
      changed = true;
    }
    // Set first because the normalising step finds the player's card by this id.
    progress->cardId = card;
    changed |= NormalizeProgressData(*progress, CardTalentV3Manager::Config().GetCardUnlockEntries(card));
  }
  // One save for all cards together, and none if every record was right already.
  if (changed) Save();
}

std::shared_ptr<TalentV3CardProgressData> CardTalentV3ProgressService::TryGetCardProgress(std::string_view cardId) {
  const Entries& entries = CardTalentV3Manager::Config().GetCardUnlockEntries(cardId);
  auto progress = Cards().UserHeroCardTalent3Data.Get(cardId);
  if (entries.empty() || !progress) return nullptr;
  // All that can have changed since the last look: the player got the card.
  if (progress->unlockedEntryIds.empty() && NormalizeProgressData(*progress, entries)) Save();
  return progress;
}

std::optional<Context> CardTalentV3ProgressService::TryGetCardContext(std::string_view cardId, int overrideCardLevel) {
  Context context;
  context.cardData = Cards().userHeroCardDataDic.Get(cardId);
  // Can change and save the record, so it must run before the learnt entries are read from it.
  context.progressData = TryGetCardProgress(cardId);
  if (!context.cardData || !context.progressData) return std::nullopt;
  // Anything below 1, like the default of -1, means the card's own level.
  context.cardLevel = overrideCardLevel >= 1 ? overrideCardLevel : context.cardData->level;
  context.isUnlocked = context.cardData->IsUnlock();
  context.allEntries = CardTalentV3Manager::Config().GetCardUnlockEntries(cardId);
  const std::vector<std::string>& unlocked = context.progressData->unlockedEntryIds;
  for (const auto* entry : context.allEntries) {
    // The first entry not yet learnt is the next one, even if later ones are known: with e1 and e3
    // learnt out of four, e2 comes next. The loop goes on so that e3 is still counted.
    if (std::ranges::find(unlocked, entry->entryId) == unlocked.end()) {
      if (!context.nextUnlockEntry) context.nextUnlockEntry = entry;
      continue;
    }
    context.unlockedEntries.push_back(entry);
    const auto* talent = entry->talentInfo;
    if (std::ranges::find(context.unlockedTalents, talent) == context.unlockedTalents.end())
      context.unlockedTalents.push_back(talent);
    // Added for each learnt entry, so a talent that two entries teach counts twice here but
    // appears once in unlockedTalents.
    context.unlockedCounts.Add(*talent);
  }
  const auto& migration = Cards().TalentV3MigrationState;
  context.availableMigrationCredit = std::max(0, migration.migrationCredit - migration.migrationCreditConsumed);
  return context;
}

Entries CardTalentV3ProgressService::GetReachableEntriesByCardLevel(std::string_view cardId, int cardLevel) {
  // A copy, so that erasing from it leaves the configuration's own list alone.
  Entries entries = CardTalentV3Manager::Config().GetCardUnlockEntries(cardId);
  std::erase_if(entries, [&](const auto* entry) { return entry->unlockCardLevel > cardLevel; });
  return entries;
}

// The entry may need a higher level than the one given; CanUnlockNext is where the two are
// compared.
const TalentV3CardUnlockEntryConfig* CardTalentV3ProgressService::GetNextUnlockEntry(std::string_view cardId,
                                                                                     int cardLevel) {
  const auto context = TryGetCardContext(cardId, cardLevel);
  return context ? context->nextUnlockEntry : nullptr;
}

TalentV3Answer CardTalentV3ProgressService::CanUnlockNext(std::string_view cardId) {
  const auto context = TryGetCardContext(cardId);
  // This code also stands for a card that learns nothing, as neither case has a context.
  return context ? CanUnlockNext(*context) : TalentV3Answer{Codes::CardDataNotFound};
}

// The first obstacle found is the one reported, so a card that is too low and too dear answers
// with its level. Whether there is a next entry must be settled before its level and price are
// read.
TalentV3Answer CardTalentV3ProgressService::CanUnlockNext(const Context& context) const {
  if (!TalentSystemRouter::Decided().IsBattleOverhaulV1()) return {Codes::RouterNotBattleOverhaulV1};
  if (!context.isUnlocked) return {Codes::CardLocked};
  const TalentV3CardUnlockEntryConfig* next = context.nextUnlockEntry;
  if (!next) return {Codes::NextUnlockEntryNotFound};
  if (context.cardLevel < next->unlockCardLevel) return {Codes::CardLevelNotEnough};
  if (next->IsFree()) return {};
  // Credit counts towards either kind of price. For a price of 40 with a credit of 25, 15 are
  // missing: stones can make up for them, but an entry priced in migration credit is refused.
  const int missing = next->costValue - context.availableMigrationCredit;
  if (next->costType == TalentV3CostTypes::MigrationCredit)
    return {missing > 0 ? Codes::MigrationCreditNotEnough : Codes::None};
  return {UserResourcesManager::Instance().AbilityStone() < missing ? Codes::AbilityStoneNotEnough : Codes::None};
}

TalentV3Answer CardTalentV3ProgressService::TryUnlockNext(std::string_view cardId) {
  const auto context = TryGetCardContext(cardId);
  return context ? TryUnlockNext(*context) : TalentV3Answer{Codes::CardDataNotFound};
}

// The context's next entry does not move on after a purchase, so each unlock needs a fresh
// context.
TalentV3Answer CardTalentV3ProgressService::TryUnlockNext(const Context& context) {
  if (const TalentV3Answer answer = CanUnlockNext(context); !answer) return answer;
  // Looks at the credit and the stones as they are now, not as in the context, and can still
  // refuse. Nothing has been added to the record by then.
  if (!PayFor(*context.nextUnlockEntry)) return {Codes::AbilityStoneNotEnough};
  // The context shares the record with the player's data, so this changes the real one although
  // the context is const.
  Progress& progress = *context.progressData;
  progress.unlockedEntryIds.push_back(context.nextUnlockEntry->entryId);
  progress.lastUnlockedEntryId = context.nextUnlockEntry->entryId;
  progress.lastUnlockUnixTime = TimeModule::TimeManager::Instance().GetNetworkTime().ToUnix();
  // Adds the talent to the cached list and puts the entry in its place by the tables. It needs the
  // new id in the record already, or lastUnlockedEntryId would fall back to an earlier one.
  NormalizeProgressData(progress, context.allEntries);
  Save();
  using StrConstants::Events;
  // Raised after the record is complete and the save has been asked for, so listeners that read
  // the progress find the new entry.
  for (const auto event : {Events::Ability3Upgrade, Events::TalentV3ProgressChanged, Events::TalentV3RedDotRefresh})
    EventModule::EventManager::Instance().TriggerEvent(event, progress.cardId);
  return {};
}

}  // namespace GameModule
