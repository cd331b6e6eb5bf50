/*
 * Makes, stores, times and pays out chests, by one of two sets of rules that the test group picks.
 * In group B a new chest goes into the stock, userHasAllBoxdata, and PutIntoSlot later gives it
 * one of four places and starts its timer; otherwise it goes straight into a free place.
 * OpenBoxComplete takes it out of the lists, pays it and shows the result. A chest carries its
 * contents as a text of counts, scaled when it is made; which cards these become is drawn when the
 * rewards are built. The lists live in the player's PlayerChestData.
 */
#include "game/meta/progression/BoxManager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Dice.h"
#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Packing.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/progression/PlayedArena.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerChestData;
using DataModule::RareLevel;
using DataModule::UserBoxData;
using engine::Dice;
using EventModule::EventManager;
using StrConstants::Events;
using TimeModule::TimeManager;
using ToolModule::StringTool::ToFloat;
using ToolModule::StringTool::ToInt;
using ToolModule::StringTool::ToList;

namespace {

constexpr std::size_t kSlots = 4;
constexpr const char* kSecondSlot = "Feature_CheatSlot2";
constexpr int kFirstArena = 1001, kVideoMinutes = 30;

PlayerChestData& Record() {
  return *DataManager::newUserData->playerChestData;
}

// The player has seen the chest, or that its time runs: it must outlive a kill.
void Save() {
  auto& saves = SDKModule::CloudSaveManager::Instance();
  saves.SaveData<PlayerChestData>();
  saves.SaveAtOnce();
}

bool HasStock() {
  return SDKModule::ABTestManager::Instance().ChestImprove01IsBTest();
}

void Tell(std::string_view event) {
  EventManager::Instance().TriggerEvent(event, Record().userBoxData);
  EventManager::Instance().TriggerEvent(Events::RefreshMainRedDot);
}

// After loading, a chest in a place and the same one in stock are two objects.
bool IsSame(const UserBoxData& a, const UserBoxData& b) {
  // StartOpenBox gives each chest a key of its own, so a chest whose time runs is told from others
  // of its arena and kind that still wait. The flags are left out: they may change without making
  // it another chest.
  return a.arenaID == b.arenaID && a.boxID == b.boxID && a.UnlockKey == b.UnlockKey;
}

// Takes out the first match only, so others of the same kind stay in stock.
void TakeFromStock(const UserBoxData& chest) {
  auto& stock = Record().userHasAllBoxdata;
  const auto found = std::ranges::find_if(stock, [&](const auto& each) { return each && IsSame(*each, chest); });
  if (found != stock.end()) stock.erase(found);
}

// A kind beyond either end of the table gets the nearest row.
const DataModule::GlobalBoxInfo& RowOf(int kind) {
  const auto& rows = DataManager::GlobalInfo->boxInfos;
  return rows[static_cast<std::size_t>(std::clamp(kind, 0, static_cast<int>(rows.size()) - 1))];
}

// "cards;coins,wood", each count so many times as large; a fifth number of the cards stays.
std::string Scaled(const std::string& contents, float fold) {
  // With a fold of 2, "10,4,2,1,20;50,30" becomes "20,8,4,2,20;100,60": only the first four
  // numbers of the card group grow, and all of the resources.
  constexpr std::size_t kCards = 4;
  std::string scaled;
  const auto groups = ToList(contents, ';');
  for (std::size_t group = 0; group < groups.size(); ++group) {
    if (group > 0) scaled += ';';
    const auto counts = ToList(groups[group]);
    for (std::size_t i = 0; i < counts.size(); ++i) {
      if (i > 0) scaled += ',';
      scaled += group == 0 && i >= kCards ? counts[i] : engine::NumberText(static_cast<float>(ToInt(counts[i])) * fold);
    }
  }
  return scaled;
}

// Splits a contents text into card counts, indexed by rarity, and resource counts, coins before
// wood. A text without both groups leaves the two lists empty.
struct Contents {
  std::vector<std::string> cards, resources;

  explicit Contents(std::string_view text) {
    const auto groups = ToList(text, ';');
    if (groups.size() < 2) return;
    cards = ToList(groups[0]);
    resources = ToList(groups[1]);
  }
  // Ask this before indexing: the readers below take cards[0] to cards[3] and resources[0] and [1]
  // without a further check.
  bool IsWhole() const { return cards.size() >= 4 && resources.size() >= 2; }
};

}  // namespace

// --- The present rules

engine::Task<> BoxManager::Init() {
  PlayerChestData& record = Record();
  if (HasStock()) {
    EventManager::Instance().StartListening(kSecondSlot, this, &BoxManager::OnFeatureCheatSlot2Unlocked);
    // Each side clears the other side's flag and sets its own, so the chests are moved once for
    // each change of group and not at every start.
    record.handleBToABoxSlot = false;
    auto& status = record.chestSlotUnlockData.unlockStatus;
    // The keys of unlockStatus count from 1, while the indices of userBoxData count from 0: key 2
    // is index 1.
    for (const int slot : {1, 3, 4}) status[slot] = 1;
    status[2] |= FeatureUnlockManager::Instance().IsUnlock(kSecondSlot, false);
    if (!std::exchange(record.handleAToBBoxSlot, true)) MoveToStock();
    // Under these rules a chest in a place stands in the stock as well. If the stock is empty, it
    // is filled from the places, so that PutIntoSlot and LoseBox find both lists in agreement.
    if (record.userHasAllBoxdata.empty()) {
      for (const Chest& chest : record.userBoxData) {
        if (chest) record.userHasAllBoxdata.push_back(chest);
      }
    }
  } else {
    record.handleAToBBoxSlot = false;
    if (!std::exchange(record.handleBToABoxSlot, true)) MoveToSlots();
  }
  Save();
  EventManager::Instance().TriggerEvent(Events::RefreshMainRedDot);
  co_return;
}

// Whatever has begun to open is given at once.
void BoxManager::MoveToStock() {
  // The place is emptied before anything else happens to its chest. One that has not begun goes
  // into the stock; for the others the timer is removed and the reward paid, without the opening
  // screen.
  for (Chest& slot : Record().userBoxData) {
    const Chest chest = std::exchange(slot, nullptr);
    if (!chest) continue;
    if (!chest->isUnlockIng && !chest->isUnlockEd) {
      Record().userHasAllBoxdata.push_back(chest);
      continue;
    }
    if (!chest->UnlockKey.empty()) TimeManager::Instance().RemoveTimeInfo(chest->UnlockKey);
    GetBoxReward(chest->boxRewardCofig, CurrencyTransactionSceneType::open_cheast_battle, chest->boxID);
  }
}

void BoxManager::MoveToSlots() {
  PlayerChestData& record = Record();
  record.userBoxData.resize(std::max(record.userBoxData.size(), kSlots));
  // Chests in a place also stand in the stock. They are taken out first, or the front of the stock
  // could be a chest that already has a place and would then fill two.
  for (const Chest& chest : record.userBoxData) {
    if (chest) TakeFromStock(*chest);
  }
  const auto free = std::ranges::find(record.userBoxData, nullptr);
  // Only one chest moves over, into the first free place; the stock is emptied afterwards either
  // way.
  if (!record.userHasAllBoxdata.empty() && free != record.userBoxData.end()) *free = record.userHasAllBoxdata.front();
  record.userHasAllBoxdata.clear();
}

// Covers an unlock while the game runs; at a start Init asks for the feature itself.
void BoxManager::OnFeatureCheatSlot2Unlocked() {
  Record().chestSlotUnlockData.unlockStatus[2] = 1;
  Save();
}

// --- New ones

BoxManager::Chest BoxManager::GetOneBoxDataByArenaId(std::string_view arenaId, int kind, float fold) const {
  const auto& arena = DataManager::GlobalInfo->arenaInfos.Get(arenaId);
  auto chest = std::make_shared<UserBoxData>();
  chest->arenaID = arenaId;
  // A negative kind means to draw one. chestRange holds a range for each set of rules, split by
  // ';', and a text with just one serves both. The upper end is not drawn: with "0,3;1,5" the
  // stock rules give 1 to 4, the others 0 to 2.
  if (kind < 0) {
    const auto ranges = ToList(arena.chestRange, ';');
    const auto range = ToList(ranges[std::min<std::size_t>(HasStock(), ranges.size() - 1)]);
    kind = Dice::Seen().Range(ToInt(range.front()), ToInt(range.back()));
  }
  chest->boxID = kind;
  // The arena's fold and the caller's are multiplied, and the result is stored in the chest, so
  // its counts stay as they are however far the player gets before opening it.
  chest->boxRewardCofig = Scaled(RowOf(kind).boxCardNumCofig, arena.boxRewardFold * fold);
  return chest;
}

// The arena of the running game is the first one after every start, and after a clash.
static std::string LastFoughtIn() {
  const auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  const auto last =
      std::find_if(arenas.rbegin(), arenas.rend(), [](const auto& arena) { return arena->gameCountArena > 0; });
  return last == arenas.rend() ? std::to_string(kFirstArena) : (*last)->arenaID;
}

BoxManager::Chest BoxManager::GetOneBoxDataByBoxId(std::string_view boxId) const {
  // The last digit of the id picks the kind, counted from 1: an id that ends in 3 gives kind 2. An
  // empty id gives kind 0.
  const int kind = boxId.empty() ? 0 : boxId.back() - '1';
  Chest chest = GetOneBoxDataByArenaId(LastFoughtIn(), kind);
  // The counts are scaled for the arena last fought in, but the chest then bears the box's id.
  // GetChestBoxData therefore groups it by that id and not with the arena's own chests.
  chest->arenaID = boxId;
  return chest;
}

BoxManager::Chest BoxManager::ExpUpChestCofig() const {
  constexpr int kMagic = 7;
  const int level = std::max(UserResourcesManager::Instance().ExpLevel(), 1);
  auto chest = std::make_shared<UserBoxData>();
  chest->arenaID = std::to_string(kFirstArena);
  chest->boxID = kMagic;
  // Level 5 gives "20,10,5,5,20;50,50". These counts follow from the level alone; neither the box
  // table nor an arena's fold has a part in them.
  chest->boxRewardCofig = engine::Format("{0},{1},{2},{2},20;{3},{3}", 4 * level, 2 * level, level, 10 * level);
  return chest;
}

// --- Those of battles

std::pair<bool, int> BoxManager::GetBoxByNowPlayEdArenaID() {
  PlayerChestData& record = Record();
  // With a stock the day's count is the limit, and the places do not matter. Without one a free
  // place is needed; a list shorter than four has room too, since GetOneBox lengthens it.
  const bool hasRoom = HasStock() ? record.userGetBoxCount < kMostADay
                                  : record.userBoxData.size() < kSlots ||
                                        std::ranges::find(record.userBoxData, nullptr) != record.userBoxData.end();
  if (!hasRoom) return {false, -1};
  // Adds 1 under the stock rules and 0 otherwise. It has to come before GetOneBox, whose save then
  // includes the new count.
  record.userGetBoxCount += HasStock();
  const Chest chest = GetOneBoxDataByArenaId(PlayedArena::ArenaId(), -1);
  GetOneBox(chest);
  return {true, chest->boxID};
}

void BoxManager::GetOneBox(const Chest& chest) {
  PlayerChestData& record = Record();
  if (HasStock()) {
    record.userHasAllBoxdata.push_back(chest);
  } else {
    record.userBoxData.resize(std::max(record.userBoxData.size(), kSlots));
    const auto free = std::ranges::find(record.userBoxData, nullptr);
    // With all places taken the chest is not stored, which is why GetBoxByNowPlayEdArenaID looks
    // for room first.
    if (free != record.userBoxData.end()) *free = chest;
  }
  Save();
  Tell(Events::GetBox);
}

void BoxManager::AddStayOpenBox(const Chest& chest) {
  Record().userStayOpenBoxData.push_back(chest);
  Save();
}

void BoxManager::RemoveStayOpenBox(const Chest& chest) {
  // Compares pointers, so it takes the very object from the list; another chest with equal fields
  // removes nothing.
  std::erase(Record().userStayOpenBoxData, chest);
  Save();
}

std::string BoxManager::GetDailyChestString() const {
  return engine::Format("{0} / {1}", std::max(0, kMostADay - Record().userGetBoxCount), kMostADay);
}

// --- In a place

int BoxManager::UnlockMinutes(const UserBoxData& chest) {
  constexpr int kMore = 10;
  const int arena = ToInt(chest.arenaID);
  // Ten minutes more for each arena after the first, for 99 of them at most: arena 1004 adds 30
  // minutes to the row's time. Ids below 1001 add nothing.
  return RowOf(chest.boxID).unLockTime + kMore * std::max(0, std::min(arena, kFirstArena + 99) - kFirstArena);
}

int BoxManager::PriceFor(double secondsLeft) {
  // Two for each minute, a begun one counting in full, but just one when less than a minute is
  // left: 45 seconds cost 1, 60 cost 2 and 90 cost 4. Fractions of a second are cut off, and a
  // time that has run out costs nothing.
  const int seconds = static_cast<int>(std::max(0., secondsLeft)), minutes = seconds / 60;
  if (minutes == 0) return seconds > 0;
  return 2 * minutes + (seconds % 60 > 0 ? 2 : 0);
}

void BoxManager::StartOpenBox(const Chest& chest) {
  // The key ties the chest to its timer and is saved with it, so the timer can be found again
  // later. The GUID keeps two chests begun in the same second apart.
  chest->UnlockKey = TimeManager::Instance().GetNetworkTime().ToString("yyyy_M_d_H_m_s_") + engine::NewGuid(false);
  TimeManager::Instance().CreateTimer(chest->UnlockKey, engine::TimeSpan::Minutes(UnlockMinutes(*chest)), true);
  chest->isUnlockIng = true;
  Save();
  EventManager::Instance().TriggerEvent(Events::HasBoxBeginUnLock, chest);
  EventManager::Instance().TriggerEvent(Events::RefreshMainRedDot);
}

bool BoxManager::PutIntoSlot(const UserBoxData& kind, int slot) {
  PlayerChestData& record = Record();
  auto& slots = record.userBoxData;
  slots.resize(std::max(slots.size(), kSlots));
  // A slot outside 0 to 3 asks for the first free place. If none is free, the index found lies
  // past the last place and the next check refuses it.
  if (slot < 0 || slot >= static_cast<int>(kSlots)) {
    const auto free = std::ranges::find(slots, nullptr);
    const int* second = record.chestSlotUnlockData.unlockStatus.Find(2);
    slot = static_cast<int>(free - slots.begin());
    // The second place is passed over while it is locked, for index 2 or, if that is taken, 3.
    // Should 3 be taken as well, the check below returns false. Without an entry in unlockStatus
    // the place counts as open.
    if (slot == 1 && second && *second == 0) slot = slots[2] ? 3 : 2;
  }
  if (slot >= static_cast<int>(kSlots) || slots[static_cast<std::size_t>(slot)]) return false;
  for (const Chest& chest : record.userHasAllBoxdata) {
    // The stock still lists chests that have a place, so these are skipped, or one chest would be
    // started twice.
    const bool placed = std::ranges::any_of(slots, [&](const Chest& other) { return other && IsSame(*other, *chest); });
    if (chest->arenaID != kind.arenaID || chest->boxID != kind.boxID || placed) continue;
    // Place and stock now share one object, so the key that StartOpenBox sets shows in both and
    // LoseBox can match them. The place is filled first because StartOpenBox saves.
    slots[static_cast<std::size_t>(slot)] = chest;
    StartOpenBox(chest);
    Tell(Events::GetBox);
    return true;
  }
  return false;
}

bool BoxManager::IsInPlace(const Chest& chest) const {
  return chest && std::ranges::find(Record().userBoxData, chest) != Record().userBoxData.end();
}

// Takes its own copy of the pointer. LoseBox sets the place to null, and a reference to that same
// place would become null with it while the chest is still needed for the reward.
void BoxManager::OpenBoxComplete(Chest chest) {
  // A second tap gives nothing.
  if (!IsInPlace(chest)) return;
  chest->isUnlockIng = false;
  chest->isUnlockEd = true;
  if (!chest->UnlockKey.empty()) TimeManager::Instance().RemoveTimeInfo(chest->UnlockKey);
  // The chest leaves the lists before it is paid, so a repeated call fails at IsInPlace.
  LoseBox(chest);
  const RewardConfig rewards =
      GetBoxReward(chest->boxRewardCofig, CurrencyTransactionSceneType::open_cheast_battle, chest->boxID);
  ShowOpening(rewards, chest->boxID);
  DataManager::Instance().CheckDanChange(false);
  Tell(Events::HasBoxIsUnLockOpen);
}

void BoxManager::LoseBox(const Chest& chest) {
  if (HasStock()) TakeFromStock(*chest);
  // Finds the place by pointer, while the stock is searched by IsSame, as after loading the two
  // lists hold different objects.
  std::ranges::replace(Record().userBoxData, chest, nullptr);
  Save();
}

bool BoxManager::BoxIsUnLockEd(int slot) const {
  const auto& slots = Record().userBoxData;
  // A slot outside the list counts as an empty one, and both give false.
  const Chest chest = slot < 0 || slot >= std::ssize(slots) ? nullptr : slots[static_cast<std::size_t>(slot)];
  return chest && chest->isUnlockEd;
}

bool BoxManager::HasBoxUnLockIng() const {
  return std::ranges::any_of(Record().userBoxData, [](const Chest& chest) { return chest && chest->isUnlockIng; });
}

void BoxManager::ShortenByVideo(const Chest& chest) {
  const auto timer = TimeManager::Instance().GetTimer(chest->UnlockKey);
  // The order matters: without a timer the test ends before watchAD is set, so the chest keeps its
  // one video for later.
  if (!timer || std::exchange(chest->watchAD, true)) return;
  timer->ChangeTime(engine::TimeSpan::Minutes(kVideoMinutes), false);
  Save();
  EventManager::Instance().TriggerEvent(Events::BoxPanelWatchAdEnd, chest);
}

std::vector<ChooseBoxData> BoxManager::GetChestBoxData() const {
  std::vector<ChooseBoxData> kinds;
  for (const Chest& chest : Record().userHasAllBoxdata) {
    // Chests in a place are left out, so the count is of those that can still be placed. With
    // three of a kind in stock and one of them in a place, BoxCount is 2.
    if (!chest || std::ranges::any_of(Record().userBoxData,
                                      [&](const Chest& other) { return other && IsSame(*other, *chest); })) {
      continue;
    }
    const auto kind = std::ranges::find_if(kinds, [&](const ChooseBoxData& each) {
      return each.BoxData->arenaID == chest->arenaID && each.BoxData->boxID == chest->boxID;
    });
    if (kind == kinds.end()) {
      kinds.push_back({chest, 1});
    } else {
      ++kind->BoxCount;
    }
  }
  return kinds;
}

// --- What is in them

std::vector<int> BoxManager::SplitNumber(int number, int parts) {
  if (number < 1) throw engine::ArgumentError("Number must be at least 1");
  if (parts < 1 || parts > number) throw engine::ArgumentError("Parts must be between 1 and the input number");
  std::vector<int> cuts, split;
  // Cuts fall between 0 and number - parts, and each part is the gap between two sorted cuts plus
  // 1, so none is empty and the sum is right. For 10 in 3 parts, cuts at 2 and 5 give 3, 4 and 3.
  for (int i = 1; i < parts; ++i) cuts.push_back(Dice::Seen().RangeInclusive(0, number - parts));
  std::ranges::sort(cuts);
  int before = 0;
  for (const int cut : cuts) split.push_back(cut - std::exchange(before, cut) + 1);
  split.push_back(number - parts + 1 - before);
  return split;
}

static void Add(BoxManager::Rewards& rewards, std::string_view id, const std::string& count) {
  rewards.push_back(std::make_shared<RewardConfigSingle>(id, std::vector{count}));
}

// Coins and wood are fixed by the text, but the cards are drawn anew at each call, so two calls
// with one text may differ. A text that is not whole gives an empty list.
BoxManager::Rewards BoxManager::GetBoxRewardList(std::string_view text) const {
  Rewards rewards;
  const Contents contents(text);
  if (!contents.IsWhole()) return rewards;
  Add(rewards, StrConstants::ResourcesId::OutSideCoin, contents.resources[0]);
  Add(rewards, StrConstants::ResourcesId::Wood, contents.resources[1]);
  GetBoxCardCofigReward(rewards, text);
  return rewards;
}

void BoxManager::GetBoxCardCofigReward(Rewards& rewards, std::string_view text) const {
  const Contents contents(text);
  if (!contents.IsWhole()) return;
  constexpr std::string_view kGoldMine = "1001";
  std::array<std::vector<std::string>, 4> cards;
  for (const auto& [id, card] : DataManager::newUserData->playerCardData->userHeroCardDataDic) {
    const auto rarity = static_cast<std::size_t>(HeroCardManager::GetCardRare(id));
    // Only cards that the player has unlocked can come out of a chest.
    if (card && card->IsUnlock() && rarity < cards.size()) cards[rarity].push_back(id);
  }
  // In 80 of 100 draws this card is taken out beforehand, which makes it rarer than the others of
  // its rarity.
  if (Dice::Seen().Range(0, 100) < 80) std::erase(cards[0], kGoldMine);
  // Removes what it draws, so the two stacks of a rarity are different cards. The list must not be
  // empty.
  const auto draw = [](std::vector<std::string>& from) {
    const auto at = from.begin() + Dice::Seen().Range(0, static_cast<int>(from.size()));
    const std::string id = *at;
    from.erase(at);
    return id;
  };
  for (const RareLevel rarity : {RareLevel::R, RareLevel::SR, RareLevel::SSR}) {
    auto& from = cards[static_cast<std::size_t>(rarity)];
    const int count = ToInt(contents.cards[static_cast<std::size_t>(rarity)]);
    if (count < 1 || from.empty()) continue;
    int stacks = Dice::Seen().RangeInclusive(1, 2);
    // Two stacks need two different cards and a count of at least 2; otherwise draw would run out
    // of cards or SplitNumber would throw. A count of 5 may come as 5 of one card or as 2 and 3 of
    // two.
    if (from.size() < 2 || stacks > count) stacks = 1;
    for (const int part : SplitNumber(count, stacks)) Add(rewards, draw(from), std::to_string(part));
  }
  const int heroes = ToInt(contents.cards[3]);
  if (heroes >= 2 && !cards[3].empty()) {
    // The upper end is not reached: 6 gives 3 to 5, and 2 gives 1. A count of 1 is left out above,
    // as its half is 0.
    Add(rewards, draw(cards[3]), std::to_string(Dice::Seen().Range(heroes / 2, heroes)));
  }
}

// Pays and returns the same draw. Whoever shows the rewards must use this result, since building
// the list again would draw other cards.
RewardConfig BoxManager::GetBoxReward(std::string_view text, CurrencyTransactionSceneType scene, int boxId) {
  RewardConfig rewards(scene);
  rewards.RewardAssetList = GetBoxRewardList(text);
  if (!rewards.RewardAssetList.empty()) RewardManager::Instance().RewardUser(rewards);
  return rewards;
}

void BoxManager::ShowOpening(const RewardConfig& rewards, int boxId) {
  // Pays nothing itself, so a screen that cannot be shown costs the player no reward.
  const std::string panel(StrConstants::PanelPaths::OpenBoxAnimationPanel);
  if (UIFramework::UIManager::CanShow(panel)) {
    UIFramework::UIManager::Instance().ShowPanel(panel, {rewards, boxId}).Forget();
  }
}

std::string BoxManager::GetBoxRewardUIText(const UserBoxData& chest) const {
  const Contents contents(chest.boxRewardCofig);
  if (!contents.IsWhole()) return {};
  const int epic = ToInt(contents.cards[2]), heroes = ToInt(contents.cards[3]);
  // "10,4,0,1,20;50,30" gives "+50;+30;+10;+4;0 - 1;+ 0 - 1". The order is coins, wood, then the
  // four card counts, and the fifth card number is not shown.
  return "+" + contents.resources[0] + ";+" + contents.resources[1] + ";+" + contents.cards[0] + ";+" +
         contents.cards[1] + ";" + (epic == 0 ? "0 - 1" : "+" + contents.cards[2]) + ";" +
         (heroes < 2 ? "+ 0 - 1" : engine::Format("+ {0} - {1}", heroes / 2, heroes));
}

}  // namespace GameModule
