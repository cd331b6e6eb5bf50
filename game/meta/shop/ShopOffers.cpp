// The daily offers: free gems, and cards that the player has.
#include <algorithm>

#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/shop/PackDraw.h"
#include "game/meta/shop/ShopManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GlobalShopInfo;
using DataModule::PlayerShopData;
using DataModule::RareLevel;
using DataModule::UserDailyShopCardData;
using ToolModule::StringTool::ToInt;

namespace {

// The gold mine.
constexpr std::string_view kNeverSold = "1001";

// "Card:C,30": the letter and the count.
struct Goods {
  // In "Card:C,30" the colon is at 4 and the comma at 6, which gives "C" and 30. A text without a
  // comma, or without a colon before it, leaves the name empty and the count 0.
  explicit Goods(std::string_view reward) {
    const std::size_t colon = reward.find(':'), comma = reward.find(',');
    if (colon >= comma || comma == std::string_view::npos) return;
    what = reward.substr(colon + 1, comma - colon - 1);
    // Reads up to the first semicolon, so only the first entry of a longer reward counts. Without
    // a semicolon the length is huge, and substr cuts it at the end of the text.
    count = ToInt(reward.substr(comma + 1, reward.find(';') - comma - 1));
  }
  // A view into the text given to the constructor, valid only as long as that text. The uses below
  // read it within the same expression.
  std::string_view what;
  int count = 0;
};

// What the player can be offered. No card comes twice while there is another one.
class OwnedCards {
 public:
  OwnedCards() {
    for (const auto& card : DataManager::newUserData->playerCardData->userHeroCardDataList) {
      // A card has to be unlocked and still have its row in the table to be offered.
      if (card->IsUnlock() && card->GetInfo() && card->id != kNeverSold) all_.push_back(card->id);
    }
    left_ = all_;
  }
  // Of this rarity, or else another one.
  std::string Take(RareLevel rare) {
    PackDraw::Candidates fitting;
    std::ranges::copy_if(left_, std::back_inserter(fitting), [&](const std::string& id) { return RareOf(id) == rare; });
    // Falls back in two steps. With one R card and one SR card owned, the first request for R
    // gives the R card, the second the SR card, and the third draws from both again, so only then
    // can a card repeat.
    if (fitting.empty()) fitting = left_.empty() ? all_ : left_;
    // Reached with nothing only if the player owns no fitting card at all; the caller then makes
    // an offer with an empty id.
    if (fitting.empty()) return {};
    const std::string card = PackDraw::Pick(fitting);
    // Taken from left_ only. When the card came from all_ because left_ was empty, this changes
    // nothing.
    std::erase(left_, card);
    return card;
  }
  // Null stands for a card without a row as well as for a rarity that cannot be read.
  static RareLevel RareOf(const std::string& id) {
    const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(id);
    return card ? engine::ParseEnum<RareLevel>(card->rareLevel).value_or(RareLevel::Null) : RareLevel::Null;
  }

 private:
  PackDraw::Candidates all_, left_;
};

}  // namespace

// Builds the whole list aside and puts it in place at the end. Offers come out as gems, then the
// letters C, R, E and L. For offer i to belong to row i, the table has to list its rows in that
// order, and a row with another letter gets no offer.
void ShopManager::RefreshUserDailyData() {
  std::vector<const GlobalShopInfo*> rows;
  for (const GlobalShopInfo& row : DataManager::GlobalInfo->shopInfoList) {
    if (row.group == "DailyOffers") rows.push_back(&row);
  }
  DataModule::SharedList<UserDailyShopCardData> offers;
  const auto offer = [&](std::string cardId, RareLevel rare, int price, int count) {
    auto& made = *offers.emplace_back(std::make_shared<UserDailyShopCardData>());
    made.cardId = std::move(cardId);
    made.rareLevel = static_cast<int>(rare);
    made.price = price;
    made.count = count;
  };
  if (!rows.empty()) {
    offer(std::string(UserDailyShopCardData::kFreeGems), RareLevel::R, 0, Goods(rows[0]->reward()).count);
    // The gems' row has done its part and must not be looked at again as a card.
    rows.erase(rows.begin());
  }
  OwnedCards cards;
  // Common and rare cards are sold, by the formula of the last row of their letter; the others are free for a video.
  const struct {
    std::string_view letter;
    RareLevel rare;
    bool isSold;
  } kinds[] = {{"C", RareLevel::R, true},
               {"R", RareLevel::SR, true},
               {"E", RareLevel::SSR, false},
               {"L", RareLevel::SSSR, false}};
  for (const auto& kind : kinds) {
    const auto isKind = [&](const GlobalShopInfo* row) { return Goods(row->reward()).what.starts_with(kind.letter); };
    // The last row may be none for a letter that the table lacks, but it is only read inside the
    // loop, once a row of this letter has been found.
    const auto last = std::find_if(rows.rbegin(), rows.rend(), isKind);
    for (const GlobalShopInfo* row : rows) {
      if (!isKind(row)) continue;
      // The count is the row's own, the formula that of the last row: rows with 10 and 20 copies
      // put 10 and 20 into the same formula. A price of -1 marks a card that is not sold, unlike
      // the 0 of the gems.
      const int count = Goods(row->reward()).count;
      const int price =
          kind.isSold ? ToInt(ToolModule::FormulaTool::EvaluateFormula((*last)->priceValue, count).ToString()) : -1;
      // The card may be of another rarity than asked for. The offer then shows the card's true
      // rarity, while count and price stay those of the row.
      const std::string card = cards.Take(kind.rare);
      offer(card, card.empty() ? kind.rare : OwnedCards::RareOf(card), price, count);
    }
  }
  // Replaces the offers as new objects. A screen may still hold an old one, which
  // RecordBuyDaliyReward no longer finds in the list.
  Record().daliyShopCardDataList = std::move(offers);
  PlayerShopData::Save();
}

// The events go out after the new list is stored, so listeners that read the record get today's
// offers.
void ShopManager::RefreshDayCommodity() {
  RefreshUserDailyData();
  AskForRedDot();
  auto& events = EventModule::EventManager::Instance();
  events.TriggerEvent(StrConstants::Events::RefreshDailyItem);
  events.TriggerEvent(StrConstants::Events::RefreshUserDailyData);
}

// An id that is not listed changes nothing. If a card is listed twice, only the first is reached
// this way; the overload for the offer itself can mark the second.
void ShopManager::RecordBuyDaliyReward(std::string_view cardId) {
  const auto& offers = Record().daliyShopCardDataList;
  const auto offer = std::ranges::find_if(offers, [&](const auto& each) { return each->cardId == cardId; });
  if (offer != offers.end()) RecordBuyDaliyReward(*offer);
}

void ShopManager::RecordBuyDaliyReward(const std::shared_ptr<UserDailyShopCardData>& offer) {
  // A new day may have begun since the player saw it.
  if (std::ranges::find(Record().daliyShopCardDataList, offer) == Record().daliyShopCardDataList.end()) return;
  // Saved before the red dots are asked for, since CheckRedDot reads this mark for the gems and
  // the free card.
  offer->isBuy = true;
  PlayerShopData::Save();
  AskForRedDot();
}

}  // namespace GameModule
