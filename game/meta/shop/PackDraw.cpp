/*
 * Works out the next contents of card and artifact packs from the present ones, and turns contents
 * into text and back. It keeps no state: each draw takes the old config and returns a new one,
 * which the caller has to store. The draws for peoples and artifacts hand Anew a filter over the
 * config tables, and it goes through the slots in order; the common cards are drawn without it.
 */
#include "game/meta/shop/PackDraw.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GlobalHeroCardInfo;
using ToolModule::StringTool::ToInt;

namespace {

// The gold mine.
constexpr std::string_view kNeverSold = "1001";

// Slot 0 is SSSR, slot 1 SSR, and from slot 2 on it is SR: slot 4 is cut to 2, the last place.
std::string_view RarityOf(int slot) {
  constexpr std::string_view kRarities[] = {"SSSR", "SSR", "SR"};
  return kRarities[std::min<std::size_t>(static_cast<std::size_t>(slot), std::size(kRarities) - 1)];
}

template <class Rows, class Test>
PackDraw::Candidates IdsOf(const Rows& table, const Test& test) {
  PackDraw::Candidates ids;
  for (const auto& row : table) {
    if (test(row)) ids.push_back(row.id);
  }
  return ids;
}

bool IsKeptForTheWeek(std::string_view cardId) {
  return WeeklyCardActivityManager::Instance().ShouldExcludeCardFromExternalRandomPools(cardId);
}

}  // namespace

// The list must not be empty. The result refers into it, so a caller that changes the list copies
// the id first.
const std::string& PackDraw::Pick(const Candidates& from) {
  return from[static_cast<std::size_t>(engine::Dice::Shared().Range(0, static_cast<int>(from.size())))];
}

PackDraw::PackConfig PackDraw::Anew(const PackConfig& old,
                                    const std::function<Candidates(int slot, const std::string& id)>& candidates) {
  PackConfig drawn;
  int slot = 0;
  for (const auto& [id, count] : old) {
    Candidates left = candidates(slot++, id);
    // What earlier slots drew is taken out, so that two slots do not end up under one id.
    std::erase_if(left, [&](const std::string& each) { return drawn.Contains(each); });
    drawn.TryAdd(left.empty() ? id : Pick(left), count);
  }
  return drawn;
}

PackDraw::PackConfig PackDraw::OfPeople(const PackConfig& old, int people) {
  return Anew(old, [&](int slot, const std::string&) {
    return IdsOf(DataManager::GlobalInfo->heroCardInfos, [&](const GlobalHeroCardInfo& card) {
      // cardFetters is text in the table, hence the conversion before comparing.
      return ToInt(card.cardFetters) == people && card.rareLevel == RarityOf(slot) && !old.Contains(card.id) &&
             !IsKeptForTheWeek(card.id);
    });
  });
}

PackDraw::PackConfig PackDraw::OfArtifacts(const PackConfig& old, std::string_view reward) {
  const auto& artifacts = DataManager::GlobalInfo->propInfoList;
  PackConfig held, others;
  // Slots are counted among the artifacts alone, so another item standing first does not shift the
  // first artifact from SSSR to SSR. The other items keep their counts; if the old pack has none,
  // they come from the reward template.
  for (const auto& [id, count] : old) (artifacts.Find(id) ? held : others).TryAdd(id, count);
  if (others.empty()) {
    for (const auto& [id, count] : DataModule::ArtifactPackConfigHelper::BuildConfigFromRewardTemplate(reward)) {
      if (!artifacts.Find(id)) others.TryAdd(id, count);
    }
  }
  PackConfig drawn = Anew(held, [&](int slot, const std::string&) {
    return IdsOf(artifacts, [&](const auto& artifact) { return artifact.rareLevel == RarityOf(slot); });
  });
  for (const auto& [id, count] : others) drawn.TryAdd(id, count);
  return drawn;
}

PackDraw::PackConfig PackDraw::OfCommonCards(const PackConfig& old) {
  constexpr std::size_t kSlots = 3;
  const auto common = [&](bool another) {
    return IdsOf(DataManager::GlobalInfo->heroCardInfos, [&](const GlobalHeroCardInfo& card) {
      return card.rareLevel == "R" && (!another || !old.Contains(card.id));
    });
  };
  Candidates cards = common(true);
  // If fewer than three remain without the old cards, the old ones are allowed again.
  if (cards.size() < kSlots) cards = common(false);
  std::erase(cards, kNeverSold);
  PackConfig drawn;
  for (std::size_t slot = 0; slot < kSlots && !cards.empty(); ++slot) {
    // A copy, because the id is erased from the very list it came from.
    const std::string card = Pick(cards);
    std::erase(cards, card);
    // Counts go by place: old counts of 10 and 20 give 10, 20 and 1.
    drawn.TryAdd(card, slot < old.size() ? (old.begin() + static_cast<std::ptrdiff_t>(slot))->second : 1);
  }
  return drawn;
}

PackDraw::PackConfig PackDraw::OfAllPeoples(const PackConfig& old) {
  const auto& cards = DataManager::GlobalInfo->heroCardInfos;
  return Anew(old, [&](int, const std::string& id) {
    // An id that is no card gives no candidates, so Anew keeps it.
    const GlobalHeroCardInfo* same = cards.Find(id);
    return IdsOf(cards, [&](const GlobalHeroCardInfo& card) {
      return same && card.cardFetters == same->cardFetters && card.rareLevel == same->rareLevel && card.id != id &&
             !IsKeptForTheWeek(card.id);
    });
  });
}

std::string PackDraw::Write(const PackConfig& content) {
  std::string text;
  for (const auto& [id, count] : content) text += (text.empty() ? "" : ";") + id + ":" + std::to_string(count);
  return text;
}

PackDraw::PackConfig PackDraw::Read(std::string_view reward) {
  PackConfig content;
  for (const std::string_view entry : engine::Split(reward, ';')) {
    const std::size_t colon = entry.find(':');
    // Of 1013:10;:5;1004 only 1013 with 10 is read: the second entry has no id, the third no
    // colon.
    if (colon == 0 || colon == std::string_view::npos) continue;
    content.TryAdd(std::string(entry.substr(0, colon)), ToInt(entry.substr(colon + 1)));
  }
  return content;
}

}  // namespace GameModule
