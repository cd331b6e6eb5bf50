/*
 * Turns the two raw talent tables into sorted, checked rows that can be found by id, by series or
 * by card. The first lookup builds everything: talents, then the unlock entries that point to
 * them, then a check of each card's sequence. Problems are collected rather than thrown at once,
 * so one pass finds as many as it can. A single one makes the service fail as a whole, and each
 * lookup from then on throws the same summary.
 */
#include "game/meta/cards/CardTalentV3ConfigService.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/data/DataManager.h"

namespace GameModule {

using DataModule::DataManager;
using engine::Format;
using engine::IsBlank;
using StrConstants::ConstantTable;

namespace {

constexpr std::string_view kName = "[CardTalentV3ConfigService] ";

// One of the words, however it is written; false for what is none of them.
bool Normalize(std::string& text, const ConstantTable& words) {
  for (const ConstantTable::Row& word : words.Rows()) {
    // A match takes on the table's own spelling, so that later code can compare it exactly.
    // Without one the text stays as it was, for the error message.
    if (!engine::EqualIgnoringCase(text, word.value)) continue;
    text = word.value;
    return true;
  }
  return false;
}

// The same rows, sorted and where they will stay.
template <class Row, class Group, class Key>
void Keep(DataModule::RowList<Row>& list, DataModule::RowGroups<Row>& groups, Group group, std::vector<Row> rows,
          Key key) {
  // Sorted before the groups are made, so each group has its rows in this order too.
  std::ranges::sort(rows, {}, key);
  list.Fill("CardTalentV3", std::move(rows));
  groups.Begin("CardTalentV3", list.size());
  // The groups refer to rows, so they are filled from the list, where the rows remain, and not
  // from the vector that was moved away.
  for (const Row& row : list) groups.Add(row.*group, row);
}

}  // namespace

template <class... A>
void CardTalentV3ConfigService::Report(std::string_view pattern, const A&... args) {
  _validationErrors.push_back(std::string(kName) + Format(pattern, args...));
  engine::Log::Error(_validationErrors.back());
}

// Every public lookup passes through here. The tables are built on the first call only; after a
// failure each further call throws again without another attempt.
void CardTalentV3ConfigService::EnsureInitialized() {
  if (state_ == State::Ready) return;
  if (state_ == State::NotBuilt) {
    Build();
    state_ = _validationErrors.empty() ? State::Ready : State::Failed;
  }
  if (state_ == State::Failed) throw engine::InvalidOperation(FailureMessage());
}

void CardTalentV3ConfigService::Build() {
  // The steps below read through this pointer, so nothing else can be checked without it.
  if (!DataManager::GlobalInfo) return Report("GlobalInfo 为空。");
  // Entries look up their talents while they are indexed, so the talents have to be complete
  // first.
  IndexTalents();
  IndexEntries();
  // Needs the groups by card, which IndexEntries fills at its end.
  for (const std::string& card : _configuredCardIds) CheckCard(card);
  engine::Log::Info(std::string(kName) +
                    Format("初始化完成。卡牌={0}，天赋={1}，解锁条目={2}，解锁卡牌={0}，校验错误={3}",
                           _configuredCardIds.size(), talents_.size(), entries_.size(), _validationErrors.size()));
}

void CardTalentV3ConfigService::IndexTalents() {
  const auto& table = DataManager::GlobalInfo->globalCardTalentV3TalentInfos;
  // With no talents indexed, entries of known cards are reported as well, for naming a talent that
  // does not exist.
  if (!table.IsLoaded()) return Report("globalCardTalentV3TalentInfos 为空。");
  std::vector<TalentV3TalentConfigEntry> talents;
  std::set<std::string> ids;
  for (const auto& row : table) {
    // Works on a copy, so the corrections below leave the loaded table as it was.
    TalentV3TalentConfigEntry talent{row, {}};
    // The row's id stands in for a blank talentId; only a row with neither is reported and
    // dropped.
    if (IsBlank(talent.talentId)) talent.talentId = talent.id;
    if (IsBlank(talent.talentId)) {
      // The index is the row's distance from the first, as there is no id to name it by.
      Report("索引 {0} 处的 Talent 配置缺少 talentId。", &row - table.begin());
      continue;
    }
    // Of rows with the same id the first one stays.
    if (!ids.insert(talent.talentId).second) {
      Report("存在重复的 talentId={0}。", talent.talentId);
      continue;
    }
    // The row is kept despite a wrong colour, so entries that name it still find it and are not
    // reported as pointing nowhere.
    if (!Normalize(talent.talentColor, TalentV3TalentColors::All()))
      Report("talentId={0} 的 talentColor 非法：{1}。", talent.talentId, row.talentColor);
    try {
      // Caught for each row, so that broken arguments in one do not keep the rest of the table
      // from being checked.
      talent.parsedJsonArgs = TalentV3ParsedJsonArgs::Parse(row.paramJson);
    } catch (const engine::ArgumentError& error) {
      Report("解析 Talent:{0} 的 paramJson 失败：{1}", talent.talentId, error.what());
    }
    talent.id = talent.talentId;
    talents.push_back(std::move(talent));
  }
  // The id comes last as a tie-break, which makes the order the same whatever order the table has.
  Keep(talents_, series_, &TalentV3TalentConfigEntry::talentSeriesId, std::move(talents),
       [](const auto& talent) { return std::tie(talent.talentLevel, talent.displayPriority, talent.talentId); });
}

void CardTalentV3ConfigService::IndexEntries() {
  const auto& table = DataManager::GlobalInfo->globalCardTalentV3CardUnlockInfos;
  if (!table.IsLoaded()) return Report("globalCardTalentV3CardUnlockInfos 为空。");
  std::vector<TalentV3CardUnlockEntryConfig> entries;
  std::set<std::string> ids, missingCards, cards;
  for (const auto& row : table) {
    TalentV3CardUnlockEntryConfig entry{row};
    if (IsBlank(entry.entryId)) entry.entryId = entry.id;
    // This refers into entry itself, so it must not be read once entry has been moved into the
    // list.
    const std::string& id = entry.id = entry.entryId;
    if (IsBlank(id)) {
      Report("索引 {0} 处的 CardUnlock 配置缺少 entryId。", &row - table.begin());
    } else if (!ids.insert(id).second) {
      Report("存在重复的解锁条目 id={0}。", id);
    } else if (IsBlank(entry.cardId)) {
      Report("entryId={0} 缺少 cardId。", id);
    } else if (!DataManager::GlobalInfo->heroCardInfos.Find(entry.cardId)) {
      // An entry for an unknown card is left out with a warning, once for each card, and does not
      // make the service fail.
      if (missingCards.insert(entry.cardId).second) {
        engine::Log::Warning(std::string(kName) +
                             Format("Skip unlock entries for missing heroCard config. cardId={0}", entry.cardId));
      }
    } else {
      // From here on a faulty entry is reported but kept, so that all its faults come out in one
      // pass.
      if (IsBlank(entry.talentId)) Report("entryId={0} 缺少 talentId。", id);
      // An empty cost type is allowed; only a word that is not in the list is an error.
      if (!entry.costType.empty() && !Normalize(entry.costType, TalentV3CostTypes::All()))
        Report("entryId={0} 的 costType 非法：{1}。", id, row.costType);
      if (entry.sequence < 1) Report("entryId={0} 的 sequence 非法：{1}。", id, entry.sequence);
      if (entry.unlockCardLevel < 1) Report("entryId={0} 的 unlockCardLevel 非法：{1}。", id, entry.unlockCardLevel);
      if (entry.costValue < 0) Report("entryId={0} 的 costValue 非法：{1}。", id, entry.costValue);
      // Points into talents_, whose rows therefore have to stay in place as long as the entries
      // are used.
      entry.talentInfo = talents_.Find(entry.talentId);
      if (!entry.talentInfo) Report("entryId={0} 引用了不存在的 talentId={1}。", id, entry.talentId);
      // Each card is listed once, in the order of its first accepted entry. This has to happen
      // before the entry is moved.
      if (cards.insert(entry.cardId).second) _configuredCardIds.push_back(entry.cardId);
      entries.push_back(std::move(entry));
    }
  }
  Keep(entries_, cards_, &TalentV3CardUnlockEntryConfig::cardId, std::move(entries),
       [](const auto& entry) { return std::tie(entry.sequence, entry.unlockCardLevel, entry.entryId); });
}

// The sequence counts on from 1, and the card level never falls along it.
void CardTalentV3ConfigService::CheckCard(const std::string& cardId) {
  // Only cards with at least one kept entry are checked, so there is a first one to read at the
  // end.
  const Entries& entries = cards_.Find(cardId);
  // For the sequences 1, 2, 2, 4 the second 2 is reported both as a repeat and as a break, and the
  // 4 as a break, since 3 was expected.
  int expected = 1, level = -1;
  for (const auto* entry : entries) {
    if (entry->sequence == expected - 1) Report("cardId={0} 存在重复的 sequence={1}。", cardId, entry->sequence);
    if (entry->sequence != expected) {
      Report("cardId={0} 的 sequence 不连续：expected={1}，actual={2}，entryId={3}。", cardId, expected,
             entry->sequence, entry->entryId);
    }
    // Counts on from the number found and not from the one expected, so 1, 3, 4 is reported only
    // at the 3.
    expected = entry->sequence + 1;
    if (entry->unlockCardLevel < level) {
      Report("cardId={0} 的 unlockCardLevel 出现倒序：prev={1}，current={2}，entryId={3}。", cardId, level,
             entry->unlockCardLevel, entry->entryId);
    }
    level = entry->unlockCardLevel;
    // A copy, because Normalize writes into its argument and the talent's row must not change
    // here.
    std::string colour = entry->talentInfo ? entry->talentInfo->talentColor : std::string();
    if (entry->talentInfo && !Normalize(colour, TalentV3TalentColors::All()))
      Report("cardId={0} 的 entryId={1} 解析出的 talentColor 非法：{2}。", cardId, entry->entryId, colour);
  }
  // The entries are sorted, so the first has the lowest number. A card that begins at 2 gets this
  // message besides the one about the break.
  if (entries[0]->sequence != 1)
    Report("cardId={0} 缺少 sequence=1，首个 sequence={1}。", cardId, entries[0]->sequence);
}

std::string CardTalentV3ConfigService::FailureMessage() const {
  constexpr std::size_t kShown = 10;
  std::string text = std::string(kName) + "初始化失败，发现无效配置，已阻止进入部分可运行状态。\n" +
                     Format("卡牌={0}，天赋={1}，解锁条目={2}，错误数={3}\n", _configuredCardIds.size(),
                            talents_.size(), entries_.size(), _validationErrors.size());
  // Of 13 errors the first 10 are written out and the other 3 only counted; Report has logged each
  // of them already.
  for (std::size_t i = 0; i < std::min(kShown, _validationErrors.size()); ++i)
    text += "- " + _validationErrors[i] + "\n";
  if (_validationErrors.size() > kShown)
    text += Format("... 其余 {0} 条错误已省略。\n", _validationErrors.size() - kShown);
  return text;
}

const TalentV3TalentConfigEntry* CardTalentV3ConfigService::TryGetTalentConfig(std::string_view talentId) {
  // Throws for a faulty configuration, so a null result means only that the id is unknown.
  EnsureInitialized();
  return talents_.Find(talentId);
}

const TalentV3CardUnlockEntryConfig* CardTalentV3ConfigService::TryGetUnlockEntry(std::string_view entryId) {
  EnsureInitialized();
  return entries_.Find(entryId);
}

const CardTalentV3ConfigService::Talents& CardTalentV3ConfigService::GetTalentSeriesConfigs(
    std::string_view talentSeriesId) {
  EnsureInitialized();
  return series_.Find(talentSeriesId);
}

const CardTalentV3ConfigService::Entries& CardTalentV3ConfigService::GetCardUnlockEntries(std::string_view cardId) {
  EnsureInitialized();
  return cards_.Find(cardId);
}

const std::vector<std::string>& CardTalentV3ConfigService::GetConfiguredCardIds() {
  EnsureInitialized();
  return _configuredCardIds;
}

}  // namespace GameModule
