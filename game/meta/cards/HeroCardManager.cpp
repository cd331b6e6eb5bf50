/*
 * Keeps the player's cards and decks in the saved player record and answers questions about
 * levels, rarity and upgrade costs from that record and the game tables. The manager holds no copy
 * of the cards: reads and changes go through Record(), so the player data must be loaded before
 * any of it is used. Methods that change cards or decks alter the record first, then save, and
 * trigger their events last, so listeners meet the finished state. Cards arrive either at once,
 * through GetCardReward, or by way of a waiting list that LetWait fills and RemoveStayNewCard
 * empties. The red dot is worked out by CheckRedDot, which after the start of the game is asked
 * for through a throttle rather than called on each change.
 */
#include "game/meta/cards/HeroCardManager.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/core/abtest/Modes.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/records/UserWeeklyActivityData.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/progression/ApplyRewardBase.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerCardData;
using DataModule::RareLevel;
using DataModule::UserHeroCardData;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::ResourcesId;
using ToolModule::FormulaTool;

const SDKModule::Modes::Entry entry("SinglePayment", HeroCardManager::SinglePayment);

namespace {

// The live record, not a copy: what is changed through the reference is the player's data at once,
// but it is stored only with the next Save().
PlayerCardData& Record() {
  return *DataManager::newUserData->playerCardData;
}
template <class T = PlayerCardData>
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<T>();
}

// What may stand in for copies of a card, by its rarity.
struct Replacement {
  std::string_view universalCard, icon, gemFormula;
};
// The rarity's number is the index into the table, so the rows must stay in the order of
// RareLevel. A value outside the table, also a negative one, which turns into a huge std::size_t,
// gets the empty kNone instead of reading past the end.
const Replacement& ReplacementOf(const UserHeroCardData& card) {
  static constexpr Replacement kOfRarity[] = {
      {ResourcesId::UniversalCardR, "SpritesBundle/Dynamic/Common/General_Card_Green.png", "10021"},
      {ResourcesId::UniversalCardSR, "SpritesBundle/Dynamic/Common/General_Card_Blue.png", "10022"},
      {ResourcesId::UniversalCardSSR, "SpritesBundle/Dynamic/Common/General_Card_Violet.png", "10023"},
      {ResourcesId::UniversalCardSSSR, "SpritesBundle/Dynamic/Common/General_Card_Gold.png", "10024"}};
  const auto rarity = static_cast<std::size_t>(card.GetRareLevel());
  static constexpr Replacement kNone;
  return rarity < std::size(kOfRarity) ? kOfRarity[rarity] : kNone;
}

// Ranks that were reached before their badges were counted.
void HandleDanGetData() {
  auto& core = *DataManager::newUserData->playerCoreData;
  // std::exchange sets the flag and returns its old value, so the ranks are filled in a single
  // time. Flag and ranks lie in the same record and are stored by one save below.
  if (std::exchange(core.handledDanGetData, true)) return;
  for (int dan = 1; dan <= DataManager::newUserData->playerArenaData->DanNum; ++dan) core.ReachedDan(dan) = true;
  Save<DataModule::PlayerCoreData>();
}

}  // namespace

engine::Task<> HeroCardManager::Init() {
  HandleDanGetData();
  GameManager::Instance().RegisterOnGameManagerInitComplete(this, &HeroCardManager::OnGameStarted);
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::ShowHeroPanel, this,
                        [] { MetaGameManager::Instance().ShowCurrentMetaChildPanel(Events::ShowHeroPanel, {}); });
  events.StartListening(Events::HideHeroPanel, this,
                        [] { MetaGameManager::Instance().HideCurrentMetaChildPanel(Events::HideHeroPanel); });
  co_return;
}

void HeroCardManager::OnGameStarted() {
  constexpr float kSeconds = 0.2f;
  // It must be there before ask() runs, since the lambda below reaches for the member when it is
  // called. Several requests close together are gathered by the trigger, which spares a walk over
  // all cards for each of them.
  redDotThrottleTrigger = std::make_unique<Pipwork::ThrottleTrigger>(kSeconds, [this] { CheckRedDot(); });
  const auto ask = [this] { redDotThrottleTrigger->RegisterOneTrigger(); };
  // The first check, so that the badge is right before anything has changed.
  ask();
  // They pay for talents. When one is learnt they are gone before the card knows it.
  UserResourcesManager::Instance().RegisterResourceChangeAction(ResourcesId::AbilityStone, this, ask);
  for (const auto learnt : {Events::Ability2Upgrade, Events::Ability3Upgrade})
    EventManager::Instance().StartListening(learnt, this, ask);
}

// --- Cards

std::shared_ptr<UserHeroCardData> HeroCardManager::GetCardInfo(std::string_view id) const {
  return Record().userHeroCardDataDic.Get(id);
}

// Compares two counts over the same list, so a player without any card records counts as having
// all.
bool HeroCardManager::HasAllCard() const {
  return GetAllUnlockCardCount() == GetAllCardCount();
}

int HeroCardManager::GetAllCardCount() const {
  return static_cast<int>(Record().userHeroCardDataList.size());
}

int HeroCardManager::GetAllUnlockCardCount() const {
  return static_cast<int>(
      std::ranges::count_if(Record().userHeroCardDataList, [](const auto& card) { return card->IsUnlock(); }));
}

// Has no branch for an id that isn't in the table, unlike GetCardIsSSSR, so pass the id of a real
// card.
RareLevel HeroCardManager::GetCardRare(std::string_view cardId) {
  return ToolModule::StringTool::ToEnum<RareLevel>(DataManager::GlobalInfo->heroCardInfos.Get(cardId).rareLevel);
}

bool HeroCardManager::GetCardIsSSSR(std::string_view cardId) {
  const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(cardId);
  return card && card->rareLevel == "SSSR";
}

std::string HeroCardManager::GetFeaturedCardId() {
  const auto& activity = DataManager::newUserData->playerCoreData->userWeeklyActivityData;
  return activity && activity->unLockActivity ? WeeklyCardActivityManager::Instance().GetNowCycleCardID() : "";
}

bool HeroCardManager::PlayerCardIsExceedTenLevel(std::string_view id) const {
  constexpr int kLevel = 10;
  // The level comes from the first row of the talent prices; 10 holds only where that row is
  // missing. Reaching it is enough: with an unlockLevel of 10 a card at level 10 passes and one at
  // level 9 doesn't.
  const auto* slot = DataManager::GlobalInfo->upgradeTalentPriceDic.Find(1);
  const auto card = GetCardInfo(id);
  return card && card->level >= (slot ? slot->unlockLevel : kLevel);
}

bool HeroCardManager::PlayerHaveTenLevelCard() const {
  return std::ranges::any_of(Record().userHeroCardDataList, [this](const auto& card) {
    return card->id != BattleDeck::GoldMineId && PlayerCardIsExceedTenLevel(card->id);
  });
}

// The tables hold both traits as digits in text: atkType "0" is melee and "1" is ranged,
// cardFetters "0" to "3" are orcs, undead, humans and machines. Only ranged machines are split
// further by their type, so "3" with "1" and "defense" gives MachineDefense. Any other combination
// falls back to OrcMelee.
CardFetterAttackTrpe HeroCardManager::GetCardFetterAndAtkType(std::string_view cardId) {
  using Type = CardFetterAttackTrpe;
  const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(cardId);
  const bool melee = card && card->atkType == "0";
  if (!card || (!melee && card->atkType != "1")) return Type::OrcMelee;
  if (card->cardFetters == "0") return melee ? Type::OrcMelee : Type::OrcRemote;
  if (card->cardFetters == "1") return melee ? Type::UndeadMelee : Type::UndeadRange;
  if (card->cardFetters == "2") return melee ? Type::HumanMelee : Type::HumanRange;
  if (card->cardFetters != "3") return Type::OrcMelee;
  return melee                      ? Type::MachineMelee
         : card->type == "barracks" ? Type::MachieRange
         : card->type == "defense"  ? Type::MachineDefense
                                    : Type::OrcMelee;
}

// --- Cards that come to the player

void HeroCardManager::GetCardReward(const std::vector<Card>& cardList, CurrencyTransactionSceneType type,
                                    CurrencyType currencyUsedType, std::string_view placementOverride) {
  auto& reports = SDKModule::ReportEventsManager::Instance();
  int newCards = 0;
  for (const Card& reward : cardList) {
    const auto card = GetCardInfo(reward.id);
    if (!card) {
      engine::Log::Error("There is no card " + reward.id + " to give");
      continue;
    }
    int copies = reward.Count();
    // Has to be read before AddCardLevel(), which unlocks the card. The first copy is spent on
    // that: five copies of a new card make it level 1 and add four, and the report below names
    // four as well. If the same card stands in the list again, it is no longer new and all its
    // copies are added.
    const bool isNew = !card->IsUnlock();
    if (isNew) {
      card->AddCardLevel();
      copies = std::max(0, copies - 1);
    }
    card->ChangeCardCount(copies);
    if (isNew) {
      ++newCards;
      reports.GetNewCardRbi(card->id);
    }
    reports.ShardsItemTransaction(true, type, copies, currencyUsedType, placementOverride);
  }
  // One save for the whole list, ahead of the events, so that the cards are stored whatever a
  // listener does.
  Save();
  // Null until OnGameStarted. Cards that come earlier are covered by the check that is asked for
  // there.
  if (redDotThrottleTrigger) redDotThrottleTrigger->RegisterOneTrigger();
  // Whoever fails to hear of them keeps the player from none.
  for (; newCards > 0; --newCards) EventManager::Instance().TriggerEvent(Events::GetNewCard);
  EventManager::Instance().TriggerEvent(Events::GetCard);
}

// Adds nothing to the record itself but hands a reward to RewardManager. The number of copies must
// be the first argument; currency and placement follow only if they are given.
void HeroCardManager::GetCard(std::string_view cardId, int cardCount, CurrencyTransactionSceneType type,
                              CurrencyType currencyUsedType, std::string_view placementOverride) {
  std::vector<std::string> arguments{std::to_string(cardCount)};
  if (currencyUsedType != CurrencyType::none) {
    arguments.push_back(ApplyRewardBase::BuildCurrencyUsedArg(currencyUsedType));
  }
  if (!placementOverride.empty()) arguments.push_back(ApplyRewardBase::BuildPlacementArg(placementOverride));
  RewardConfig reward(type);
  reward.AddReward(std::make_shared<RewardConfigSingle>(cardId, std::move(arguments)));
  RewardManager::Instance().RewardUser(reward);
}

std::vector<UserHeroCardData> HeroCardManager::GetRandomCardByRareLevel(
    std::string_view rareLevel, int count, bool randomFromOwnedCards,
    const std::vector<std::string>& exculdCard) const {
  std::vector<const DataModule::GlobalHeroCardInfo*> candidates;
  for (const auto& row : DataManager::GlobalInfo->heroCardInfos) {
    const auto card = GetCardInfo(row.id);
    if (row.rareLevel == rareLevel && card && card->IsUnlock() == randomFromOwnedCards &&
        std::ranges::find(exculdCard, row.id) == exculdCard.end()) {
      candidates.push_back(&row);
    }
  }
  std::vector<Card> drawn;
  // Each draw is made among all candidates again, so a card can come up repeatedly: five draws
  // that hit one card three times and another twice return two entries. Without candidates the
  // loop never starts, which keeps the dice from an empty range.
  for (int i = 0; i < count && !candidates.empty(); ++i) {
    const auto& row =
        *candidates[static_cast<std::size_t>(engine::Dice::Seen().Range(0, static_cast<int>(candidates.size())))];
    auto entry = std::ranges::find(drawn, row.id, &Card::id);
    // Inserting may move the vector's contents, so the iterator is taken anew from insert().
    if (entry == drawn.end()) entry = drawn.insert(entry, Card(row));
    entry->ChangeCardCount(1);
  }
  return drawn;
}

void HeroCardManager::LetWait(std::string_view cardID) {
  Record().userStayGetCardData.emplace_back(cardID);
  Save();
}

// Returns false so that callers can pass it on as their own "no card was found".
static bool LetChestWait() {
  BoxManager::Instance().AddStayOpenBox(BoxManager::Instance().ExpUpChestCofig());
  return false;
}

bool HeroCardManager::GetNewCardData() {
  // In parts of a hundred, from common cards to heroes.
  constexpr int kWeights[] = {60, 25, 10, 5};
  // Holds one locked card for each rarity, the last in the list. Chance decides the rarity alone,
  // not the card within it.
  const UserHeroCardData* lastOf[std::size(kWeights)] = {};
  for (const auto& card : Record().userHeroCardDataList) {
    const auto rarity = static_cast<std::size_t>(card->GetRareLevel());
    if (!card->IsUnlock() && rarity < std::size(kWeights)) lastOf[rarity] = card.get();
  }
  // Also guards the loop below, which would never end if no rarity had a card to offer.
  if (std::ranges::none_of(lastOf, std::identity())) return LetChestWait();
  // A rarity of which the player has all cards leaves its share to the next one that he lacks.
  for (;;) {
    int roll = engine::Dice::Seen().Range(0, 100);
    for (std::size_t rarity = 0; rarity < std::size(kWeights); ++rarity) {
      roll -= kWeights[rarity];
      // The roll is from 0 to 99 and falls below zero in the rarity it hits. 70 becomes 10 after
      // the first weight and -15 after the second, so it picks the second rarity. If that has no
      // locked card, the roll stays negative and the next rarity that has one takes it. If none
      // follows, the outer loop rolls again.
      if (roll >= 0 || !lastOf[rarity]) continue;
      LetWait(lastOf[rarity]->id);
      return true;
    }
  }
}

bool HeroCardManager::UnlockNewCard() {
  const int level = UserResourcesManager::Instance().ExpLevel();
  for (const auto& row : DataManager::GlobalInfo->heroCardInfos) {
    const auto card = GetCardInfo(row.id);
    // The level must match exactly, and a single card is taken per call, in table order. Cards
    // found earlier are passed over, so repeated calls at one level work through its cards and
    // then yield chests.
    if (row.cardUnlockLevel != level || !card || card->IsUnlock() || card->isFound) continue;
    // Set before LetWait(), whose save stores the mark together with the waiting card.
    card->isFound = true;
    LetWait(row.id);
    return true;
  }
  return LetChestWait();
}

void HeroCardManager::UserCardRandomGetFive() {
  constexpr int kCopies = 5;
  const auto& cards = Record().userHeroCardDataList;
  if (cards.empty()) return;
  // Drawn among all records, so it may also hit a card that the player hasn't unlocked.
  cards[static_cast<std::size_t>(engine::Dice::Seen().Range(0, GetAllCardCount()))]->ChangeCardCount(kCopies);
  Save();
}

void HeroCardManager::RemoveStayNewCard(std::string_view cardID) {
  auto& waiting = Record().userStayGetCardData;
  const auto found = std::ranges::find(waiting, cardID);
  // Takes out one entry only; if the card waits twice, the other stays.
  if (found != waiting.end()) waiting.erase(found);
  Save();
}

// --- Decks

void HeroCardManager::ChangeEquipHeroCard(int nowCardDeckIndex) {
  Record().cardDeckIndex = nowCardDeckIndex;
  // Goes by the current deck, so the new index must be set first.
  Record().RefreshEquipStateByCurrentDeck();
  Save();
  // Listeners get the deck's number counted from 1: index 0 is sent as 1.
  EventManager::Instance().TriggerEvent(Events::ChangeCardDeckCofig, nowCardDeckIndex + 1);
}

HeroCardManager::Cards HeroCardManager::GetUserCardDataList(int cardDeckIndex) const {
  Cards cards;
  // at() throws for an index without a deck. An id that has no card record is left out, so the
  // result can be shorter than the deck and later cards move forward.
  for (const int id : Record().UserCardDeckDataList.at(static_cast<std::size_t>(cardDeckIndex)).cardDeckList) {
    if (auto card = GetCardInfo(std::to_string(id))) cards.push_back(std::move(card));
  }
  return cards;
}

void HeroCardManager::EquipCardChangeInfo(Card& toEquipData, Card& data) {
  using ToolModule::StringTool::ToInt;
  std::vector<int>& deck = Record().GetBattleCardIDList();
  const auto slot = std::ranges::find(deck, ToInt(data.id));
  const bool isIn = std::ranges::find(deck, ToInt(toEquipData.id)) != deck.end();
  // Nothing is changed or saved unless the outgoing card is in the deck and the incoming one is
  // not; otherwise a card could stand in it twice.
  if (slot == deck.end() || isIn) return;
  *slot = ToInt(toEquipData.id);
  toEquipData.isEquip = true;
  data.isEquip = false;
  Cards& all = Record().userHeroCardDataList;
  // The records are found by address, so both arguments must be the very objects in the player's
  // list; a copy would not be found and the swap would go through an end iterator. Only the shared
  // pointers change places, so references to the cards stay valid.
  std::iter_swap(std::ranges::find(all, &data, &std::shared_ptr<Card>::get),
                 std::ranges::find(all, &toEquipData, &std::shared_ptr<Card>::get));
  Save();
  EventManager::Instance().TriggerEvent(Events::ChangeEquipCardEnd);
}

// --- The next level of a card

int HeroCardManager::GetCardUpgradeConsumption(const Card& data) {
  const auto* row = data.GetInfo();
  if (!row) throw engine::ArgumentError("there is no card " + data.id);
  // Each card's row has its own formula. It gets the present level and the rarity counted from 1,
  // so the lowest rarity goes in as 1, not 0.
  return FormulaTool::EvaluateFormula(row->upLevelRequireCount, data.level, static_cast<int>(data.GetRareLevel()) + 1)
      .ToInt();
}

// One formula serves all cards and depends on the level alone; rarity plays no part.
int HeroCardManager::GetCardUpgradePrice(const Card& data) {
  const auto& price = DataManager::GlobalInfo->formulaInfos.Get(StrConstants::FormulasInfoIds::UpgradeCardRequireCoin);
  return FormulaTool::EvaluateFormula(price.priceFormula, data.level).ToInt();
}

std::string_view HeroCardManager::GetGeneralCardResourcesId(const Card& data) {
  return ReplacementOf(data).universalCard;
}

int HeroCardManager::GetGeneralCardCount(const Card& data) {
  return DataManager::newUserData->playerResourcesData->GetResourceCount(GetGeneralCardResourcesId(data)).ToInt();
}

std::string HeroCardManager::GetGeneralCardIconPath(const Card& data) {
  return std::string(ReplacementOf(data).icon);
}

int HeroCardManager::GetDiamondRefillCost(const Card& data, int cardCount) {
  constexpr std::string_view kGoldMineFormula = "10025";
  if (cardCount < 1) return 0;
  // The gold mine has a price of its own, whatever its rarity.
  const std::string_view id = data.id == BattleDeck::GoldMineId ? kGoldMineFormula : ReplacementOf(data).gemFormula;
  const auto* formula = DataManager::GlobalInfo->formulaInfos.Find(id);
  // Rounded up, so a part of a gem costs a whole one: 2.1 becomes 3.
  if (formula) return engine::CeilToInt(FormulaTool::EvaluateFormulaFloat(formula->priceFormula, cardCount));
  engine::Log::Error("未知卡牌品质，无法匹配补卡公式", data.id);
  return 0;
}

// --- Beside the cards

void HeroCardManager::RecordUserHexData(std::shared_ptr<DataModule::UserOutsiderHexData> data) {
  DataManager::newUserData->playerMainCityData->HexDatas.push_back(std::move(data));
}

std::vector<int> HeroCardManager::GenerateRandomIntegers(int sum, int parts) {
  // Refuses sums below 0 + 1 + ... + (parts - 1): three parts need at least 3. Two parts of 1 are
  // allowed and give 1 and 0.
  if (sum < 0 || parts < 1 || sum < parts * (parts - 1) / 2) return {};
  std::vector<int> numbers;
  for (; parts > 1; --parts) {
    // The upper bound keeps enough for the parts that follow, and the last part takes what is
    // left. For 10 in 3 parts the first is at most (10 - 3 + 1) / 3 = 2; after a 2, the second is
    // at most (8 - 2 + 1) / 2 = 3; after a 3, the last is 5. The last part therefore tends to be
    // the largest.
    numbers.push_back(engine::Dice::Seen().RangeInclusive(1, std::max(1, (sum - parts + 1) / parts)));
    sum -= numbers.back();
  }
  numbers.push_back(sum);
  return numbers;
}

// --- Red dot

void HeroCardManager::CheckRedDot() {
  // Looks at copies only: a card counts even if the coins for its next level are missing.
  const bool canRise = std::ranges::any_of(Record().userHeroCardDataList, [](const auto& card) {
    return card->IsUnlock() && card->Count() >= GetCardUpgradeConsumption(*card);
  });
  // A lambda, so that the talents are searched only when no card can rise. The talent system in
  // force decides which manager is asked.
  const auto canLearn = [] {
    if (TalentSystemRouter::Decided().IsBattleOverhaulV1()) return CardTalentV3Manager::Instance().HasAnyCardRedDot();
    return std::ranges::any_of(Record().UserHeroCardTalent2Data, [](const auto& talents) {
      return CardTalent_2Manager::Instance().GetPlayerCardCanUpgradeTalent(talents.first);
    });
  };
  // The bool becomes a count of 1 or 0, so the same call also takes the dot away.
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::Feature_Units, canRise || canLearn());
}

}  // namespace GameModule
