/*
 * Puts together the opponent's deck as a list of card ids. Without custom cards,
 * RanDomAICardFollowFetter first tries a deck for the arena, either from a table row of category
 * counts or from a single people; with custom cards, or when that fails, it draws at random under
 * rarity limits. Apart from the fixed deck of the first battle, all of these fill a Deck, which
 * starts with the gold mine and refuses duplicates. An empty list is the sign of failure that lets
 * a caller try the next way.
 */
#include "game/battle/ai/CardDeckController.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Text.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/ArenaEnemyCardsInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"

namespace GameModule {

using DataModule::ArenaEnemyCardsInfo;
using DataModule::AtkWayType;
using DataModule::CardFettersType;
using DataModule::DataManager;
using DataModule::RareLevel;
using engine::Dice;
using Card = DataModule::GlobalHeroCardInfo;
using ToolModule::StringTool::ToEnum;
using ToolModule::StringTool::ToInt;

namespace {

// The gold mine is one of the eight, which leaves seven for other cards.
constexpr int kDeckSize = 8;
constexpr RareLevel kRarities[] = {RareLevel::R, RareLevel::SR, RareLevel::SSR, RareLevel::SSSR};

CardFettersType FactionOf(const Card& card) {
  return ToEnum<CardFettersType>(card.cardFetters);
}
RareLevel RarityOf(const Card& card) {
  return ToEnum<RareLevel>(card.rareLevel);
}
// The list must not be empty, which all callers check first. The result refers into the list and
// must not outlive it.
template <class T>
const T& AnyOf(const std::vector<T>& list) {
  return list[static_cast<std::size_t>(Dice::Shared().Range(0, static_cast<int>(list.size())))];
}

int ArenaNumber() {
  // Arena ids start after 1000, so "1005" gives 5.
  return ToInt(CoreGameManager::ArenaId()) - 1000;
}
// Beginners meet no undead.
bool IsSpared(const Card& card) {
  // All the conditions must hold; without a config nothing is spared.
  const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
  return FactionOf(card) == CardFettersType::Undead && ArenaNumber() == 1 && config &&
         config->enableReduceArena12EnemyDifficulty;
}

class Deck {
 public:
  Deck() { Add(BattleDeck::GoldMineId); }

  // Unknown ids and repeated cards are passed over silently, so the deck may grow by less than was
  // asked. It keeps pointers into the card table, which has to stay in place meanwhile.
  void Add(std::string_view id) {
    const Card* card = DataManager::GlobalInfo->heroCardInfos.Find(id);
    if (card && std::ranges::find(cards_, card) == cards_.end()) cards_.push_back(card);
  }
  // Any card of the game that passes and is not in it yet; none when there is no such card.
  template <class Test>
  const Card* Draw(Test passes) {
    std::vector<const Card*> cards;
    for (const Card& card : DataManager::GlobalInfo->heroCardInfos) {
      if (passes(card) && std::ranges::find(cards_, &card) == cards_.end()) cards.push_back(&card);
    }
    // Draws and adds in one go: emplace_back returns the new entry, so the caller gets the card
    // that is now in the deck.
    return cards.empty() ? nullptr : cards_.emplace_back(AnyOf(cards));
  }
  int Count(RareLevel rarity) const {
    return static_cast<int>(std::ranges::count_if(cards_, [&](const Card* card) { return RarityOf(*card) == rarity; }));
  }
  int Size() const { return static_cast<int>(cards_.size()); }
  // Takes out what it has more than one of, from the front.
  void Trim() {
    // Each round removes one card, so it ends at eight. The count is taken anew every time, so a
    // rarity is not emptied while another still has cards to spare.
    while (Size() > kDeckSize) {
      auto found = std::ranges::find_if(cards_, [this](const Card* card) {
        return card->id != BattleDeck::GoldMineId && Count(RarityOf(*card)) > 1;
      });
      // No rarity has a second card to give, so the last one goes.
      if (found == cards_.end()) found = cards_.end() - 1;
      cards_.erase(found);
    }
  }
  std::vector<std::string> Ids() const {
    std::vector<std::string> ids;
    for (const Card* card : cards_) ids.push_back(card->id);
    return ids;
  }

 private:
  std::vector<const Card*> cards_;
};

// --- Mixes of the arena

struct Category {
  // Points to a counter in the arena row, so that DrawMix can both read it and count it down in
  // its own copy.
  int ArenaEnemyCardsInfo::*count;
  CardFettersType faction;
  AtkWayType way;
  const char* type = nullptr;

  bool Has(const Card& card) const {
    // Without a type any card of the faction and attack way fits; the machines need it to tell
    // barracks from defense.
    return FactionOf(card) == faction && ToEnum<AtkWayType>(card.atkType) == way && (!type || card.type == type);
  }
};
constexpr Category kCategories[] = {
    {&ArenaEnemyCardsInfo::orcMeleeCount, CardFettersType::Orcs, AtkWayType::Melee},
    {&ArenaEnemyCardsInfo::orcRangeCount, CardFettersType::Orcs, AtkWayType::Remote},
    {&ArenaEnemyCardsInfo::humanMeleeCount, CardFettersType::Terran, AtkWayType::Melee},
    {&ArenaEnemyCardsInfo::humanRangeCount, CardFettersType::Terran, AtkWayType::Remote},
    {&ArenaEnemyCardsInfo::undeadMeleeCount, CardFettersType::Undead, AtkWayType::Melee},
    {&ArenaEnemyCardsInfo::undeadRangeCount, CardFettersType::Undead, AtkWayType::Remote},
    {&ArenaEnemyCardsInfo::machineRangeCount, CardFettersType::Machine, AtkWayType::Remote, "barracks"},
    {&ArenaEnemyCardsInfo::machineDefenseCount, CardFettersType::Machine, AtkWayType::Remote, "defense"},
    {&ArenaEnemyCardsInfo::machineMeleeCount, CardFettersType::Machine, AtkWayType::Melee, "barracks"}};

// With at least one card of each rarity. Empty for a mix that the cards of the game can't fill.
std::vector<std::string> DrawMix(ArenaEnemyCardsInfo mix) {
  // The row was passed by value because its counts are used up here. Each card drawn takes one
  // off, so the row sets the size: counts adding up to 7 make eight cards with the gold mine.
  Deck deck;
  for (const RareLevel rarity : kRarities) {
    // Finds the first category that fits the card and still has cards to give, by the counts as
    // they are at the time of the call.
    const auto categoryOf = [&](const Card& card) {
      return std::ranges::find_if(kCategories,
                                  [&](const Category& each) { return mix.*each.count > 0 && each.Has(card); });
    };
    const Card* card = deck.Draw([&](const Card& each) {
      return RarityOf(each) == rarity && !IsSpared(each) && categoryOf(each) != std::end(kCategories);
    });
    if (!card) return {};
    // No count has changed since the draw, so this finds the same category that let the card pass.
    --(mix.*categoryOf(*card)->count);
  }
  for (const Category& category : kCategories) {
    // The counter itself is the loop variable, so only what the rarity round has left over is
    // drawn.
    for (int& left = mix.*category.count; left > 0; --left) {
      if (!deck.Draw([&](const Card& card) { return category.Has(card); })) return {};
    }
  }
  return deck.Ids();
}

std::vector<std::string> DrawForArena() {
  std::vector<const ArenaEnemyCardsInfo*> mixes, full;
  for (const ArenaEnemyCardsInfo& mix : DataManager::GlobalInfo->arenaEnemyCardsInfoList) {
    // These rows are gathered whatever their level, unlike the mixes below.
    if (mix.fetterFull == "1") full.push_back(&mix);
    if (mix.minArnenaLevel > ArenaNumber()) continue;
    // Keeps just the rows with the highest level that the arena has reached: in arena 4, levels 1,
    // 3, 3 and 5 leave the two rows of 3. The row order does not matter.
    if (!mixes.empty() && mixes[0]->minArnenaLevel < mix.minArnenaLevel) mixes.clear();
    if (mixes.empty() || mixes[0]->minArnenaLevel == mix.minArnenaLevel) mixes.push_back(&mix);
  }
  constexpr int kFirstWithPeoples = 5;
  if (mixes.empty()) return {};
  if (ArenaNumber() >= kFirstWithPeoples) {
    // Half the time a full row is drawn, otherwise a single people. If there is no full row, or
    // the people has too few cards, the usual mix for the arena follows.
    if (Dice::Shared().Range(0, 100) < 50) {
      if (!full.empty()) return DrawMix(*AnyOf(full));
    } else {
      auto deck = CardDeckController::RandomSingleRaceDeck(static_cast<CardFettersType>(Dice::Shared().Range(0, 4)));
      if (!deck.empty()) return deck;
    }
  }
  return DrawMix(*AnyOf(mixes));
}

// --- Any cards

std::vector<std::string> DrawRandom(std::string_view enemyCardConfig, const std::vector<std::string>& customCards) {
  constexpr int kArenasWithCaps = 3;
  // The first battle has a fixed deck, so the limits and the custom cards are ignored.
  if (PlayerProgress::IsInFirstBattle()) {
    std::vector<std::string> first;
    for (const int card : DataModule::PlayerCardData::CreateDefaultDeckCardList())
      first.push_back(std::to_string(card));
    return first;
  }
  // A 0 means no limit. A config of "2,1" limits the first two rarities and leaves the others
  // free, and with more than three arenas unlocked nothing is limited.
  int caps[std::size(kRarities)] = {};
  if (ArenaManager::Instance().GetUnLockArenaCount() <= kArenasWithCaps) {
    const auto parts = engine::Split(enemyCardConfig, ',');
    for (std::size_t i = 0; i < std::min(parts.size(), std::size(caps)); ++i) caps[i] = ToInt(parts[i]);
  }
  Deck deck;
  for (std::size_t i = 0; i < std::min<std::size_t>(customCards.size(), kDeckSize); ++i) deck.Add(customCards[i]);
  for (const RareLevel rarity : kRarities) {
    // Custom cards and the gold mine count towards these minimums, two for R and one for each
    // other rarity. The limits are not looked at here.
    if (deck.Count(rarity) < (rarity == RareLevel::R ? 2 : 1))
      deck.Draw([&](const Card& card) { return RarityOf(card) == rarity && !IsSpared(card); });
  }
  while (deck.Size() < kDeckSize) {
    const Card* card = deck.Draw([&](const Card& each) {
      const RareLevel rarity = RarityOf(each);
      // The rarity's enum value is the index, so the four rarities must have the values 0 to 3.
      const int cap = rarity <= RareLevel::SSSR ? caps[static_cast<int>(rarity)] : 0;
      return !IsSpared(each) && (cap < 1 || deck.Count(rarity) < cap);
    });
    // The caps leave too few.
    if (!card && !deck.Draw([](const Card& each) { return !IsSpared(each); })) break;
  }
  // Eight custom cards and the gold mine already make nine, and the minimums can add more, so the
  // deck may be too large here.
  deck.Trim();
  return deck.Ids();
}

}  // namespace

std::vector<std::string> CardDeckController::RanDomAICardFollowFetter(
    std::string_view enemyCardConfig, const std::vector<std::string>& customCardListId) {
  std::vector<std::string> deck;
  // Custom cards skip the arena draw altogether, as it has no way to include them.
  if (customCardListId.empty()) deck = DrawForArena();
  return deck.empty() ? DrawRandom(enemyCardConfig, customCardListId) : deck;
}

// The gold mine is in whatever its faction. Four rarities make it five cards, and three more of
// the same people fill it up; a single failed draw discards the whole deck.
std::vector<std::string> CardDeckController::RandomSingleRaceDeck(CardFettersType raceType) {
  Deck deck;
  for (const RareLevel rarity : kRarities) {
    if (!deck.Draw([&](const Card& card) { return FactionOf(card) == raceType && RarityOf(card) == rarity; }))
      return {};
  }
  while (deck.Size() < kDeckSize) {
    if (!deck.Draw([&](const Card& card) { return FactionOf(card) == raceType; })) return {};
  }
  return deck.Ids();
}

}  // namespace GameModule
