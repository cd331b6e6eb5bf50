// Nothing in the shop is worse than it says, or than the same wares beside it.
#include <cmath>
#include <map>

#include "engine/base/Text.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/tables/GlobaMultistageNewcomerPackageInfo.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalFundInfo.h"
#include "game/data/tables/GlobalGiftChainInfo2.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalMysteriousStore.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"

namespace DataModule {
namespace {

using ToolModule::StringTool::ToFloat;
using ToolModule::StringTool::ToInt;

// Brings all wares to one measure, gems (20006), so that they can be compared. Goods turns a
// reward text into counts by id, Worth adds up their value, Holds finds what a purchase brings and
// Gems what the same money buys as plain gems. The tables are loaded in the constructor, so each
// test has its own.
class Prices : public testing::Test {
 protected:
  Prices() { info.InitInfo().Take(); }

  // "20006:100;1003:5" or "Card:1003,5;Resources:20006,100".
  static std::map<std::string, int> Goods(std::string_view text) {
    std::map<std::string, int> goods;
    for (const auto entry : engine::Split(text, ';')) {
      // In the plain form the id stands before the colon and the count after it; in the other a
      // kind stands before it, and id and count follow with a comma. A digit or a minus in front
      // tells them apart, the minus for the id -1. An id named twice is added up.
      const auto parts = engine::Split(entry, ':'), counted = engine::Split(parts[1], ',');
      const bool isPlain = std::isdigit(parts[0][0]) || parts[0][0] == '-';
      goods[std::string(isPlain ? parts[0] : counted[0])] += ToInt(counted[isPlain ? 0 : 1]);
    }
    return goods;
  }

  // What so many missing copies cost on a card's page.
  double Copies(int rarity, int count) const {
    // Each rarity has its own formula row: 0 reads 10021 and 3 reads 10024.
    const auto& formula = info.formulaInfos.Get(std::to_string(10021 + rarity)).priceFormula;
    return ToolModule::FormulaTool::EvaluateFormulaFloat(formula, count);
  }
  // Gems for which the shelves sell at least as much.
  double Cheapest(std::string_view id, int count) const {
    // Slot i holds the fewest gems for at least 25 * i pieces, and 1e9 marks what can't be bought
    // yet. For 60 pieces there are four slots, of which the last, 3, is the answer.
    std::vector<double> best(static_cast<std::size_t>(count) / 25 + 2, 1e9);
    best[0] = 0;
    for (std::size_t i = 1; i < best.size(); ++i) {
      for (const auto& row : info.shopInfoList) {
        if (row.priceResourceId != "20006" || row.group == "DailyOffers") continue;
        // The pair is copied out, since the map it comes from is gone after this line.
        const auto [sold, amount] = *Goods(row.reward()).begin();
        const auto step = static_cast<std::size_t>(amount / 25);
        // A pack may be bought again and again, and may hold more than is needed: with 100 pieces,
        // step 4, slot 3 builds on slot 0 and costs one pack.
        if (sold == id) best[i] = std::min(best[i], best[i - std::min(i, step)] + ToFloat(row.priceValue));
      }
    }
    return best[static_cast<std::size_t>(std::ceil(count / 25.))];
  }
  double Worth(const std::map<std::string, int>& goods) const {
    // Crystals, artifacts and banners are on no shelf.
    constexpr double kCrystal = 3, kArtifacts[] = {3, 8, 35, 200}, kBanner = 100;
    double gems = 0;
    for (const auto& [id, count] : goods) {
      if (id == "20006") gems += count;
      if (id == "20005" || id == "20008" || id == "20018") gems += Cheapest(id, count);
      if (id == "20009") gems += kCrystal * count;
      // The last digit gives the rarity, 20011 being 0 and 20014 being 3. Ids that match no line
      // here add nothing.
      if (id >= "20011" && id <= "20014") gems += Copies(id[4] - '1', count);
      if (id == "-1") gems += Copies(3, count);
      if (id[0] == '1') gems += Copies(info.heroCardInfos.Get(id).RareLevel(), count);
      if (id[0] == '3') gems += kArtifacts[static_cast<int>(info.propInfoList.Get(id).RareLevel())] * count;
      // A banner counts once, whatever its number.
      if (id[0] == '6') gems += kBanner;
    }
    return gems;
  }
  double Worth(std::string_view goods) const { return Worth(Goods(goods)); }
  // The gems that the money buys beside it.
  double Gems(double price) const {
    double best = 0;
    for (const auto& row : info.shopInfoList) {
      if (row.group != "Gems") continue;
      // For gems the price cell names a product, whose price is in money. Packs dearer than the
      // given price are left out, the others are scaled up by whole units of money: at 9.99 a pack
      // for 4.99 counts twice.
      const double each = info.iapInfoList.Get(row.priceValue).price;
      if (each <= price) best = std::max(best, Goods(row.reward()).at("20006") * std::round(price) / std::round(each));
    }
    return best;
  }
  // All that the purchase brings, at once or later.
  double Holds(const GlobalIAPInfo& product) const {
    // The product's own reward goes first; only without one is the content looked for by the
    // ending of the id and then in the tables that name the product.
    if (!product.reward().empty()) return Worth(product.reward());
    if (product.id.ends_with("selectablecardpack")) return Copies(3, 30) + Copies(2, 60) + Copies(1, 120);
    if (product.id.ends_with("selectableartifactspack")) return Worth("3010:15;3007:30;3004:80");
    for (const auto& row : info.shopInfoList)
      if (row.priceValue == product.id) return Worth(row.reward());
    for (const auto& row : info.multistageNewcomerPackage)
      if (row.iapId == product.id)
        return Worth(row.day1Rewards()) + Worth(row.day2Rewards()) + Worth(row.day3Rewards());
    for (const auto& row : info.globalGiftChainInfos_chain2)
      if (row.iapId == product.id) return Worth(row.rewards());
    // A product whose content is found nowhere is worth nothing, and so fails against the gems its
    // price would buy.
    return 0;
  }

  GlobalInfo info;
};

TEST_F(Prices, KeepWhatTheyPromise) {
  for (const auto& product : info.iapInfoList) {
    // Gem packs are the measure itself, and the funds are checked level by level below.
    if (product.rewardScene == "gems_packs" || product.rewardScene == "fund") continue;
    SCOPED_TRACE(product.id);
    const double held = Holds(product), gems = Gems(product.price);
    // The badge is in percent with 10 points of leeway: goods worth 500 gems, where the money buys
    // 100, allow up to 510.
    EXPECT_LE(product.benefit, 100 * held / gems + 10) << "the badge";
    EXPECT_GE(held, 2 * gems) << "the first purchase of gems brings twice as many";
  }
  const std::pair<const RowList<GlobalFundInfo>*, double> tracks[] = {{&info.globalFundInfos_SummonFund, 9.99},
                                                                      {&info.globalFundInfos_CardFund, 4.99},
                                                                      {&info.globalFundInfos_MainCityPass, 4.99},
                                                                      {&info.globalFundInfos_SeasonPass, 4.99}};
  for (const auto& [levels, price] : tracks) {
    double held = 0;
    // Just reward2B is counted, summed over all levels of the track.
    for (const auto& level : *levels) held += Worth(level.reward2B);
    EXPECT_GE(held, 5 * Gems(price)) << levels - &info.globalFundInfos_SummonFund;
  }
}

TEST_F(Prices, AreNoHigherForMoreOrInAnotherPlace) {
  std::map<std::string, double> each;  // of the shelf's pack before
  for (const auto& row : info.shopInfoList) {
    if (row.group == "DailyOffers" && row.priceResourceId == "20005") {
      // The comparison below serves as the rarity: 1 for R, 0 for any other letter.
      const auto [letter, count] = *Goods(row.reward()).begin();
      const double coins = ToolModule::FormulaTool::EvaluateFormulaFloat(row.priceValue, count);
      // Coins become gems at the rate of the cheapest 1000, so 500 coins count as half of that.
      EXPECT_LE(coins / 1000 * Cheapest("20005", 1000), Copies(letter == "R", count)) << row.id;
    }
    const bool isGems = row.group == "Gems";
    if (!isGems && (row.priceResourceId != "20006" || row.group == "DailyOffers")) continue;
    const double price = isGems ? std::round(info.iapInfoList.Get(row.priceValue).price) : ToFloat(row.priceValue);
    const double now = price / Goods(row.reward()).begin()->second;
    // Each pack is held against the row before it in its group, so the order of the rows matters:
    // a later one may not cost more per piece.
    if (each.contains(row.group)) EXPECT_LE(now, each[row.group]) << row.id;
    each[row.group] = now;
  }
  constexpr std::string_view kCards[] = {"Card_Green", "Card_Blue", "Card_Purple", "Card_Golden"};
  for (const auto& row : info.globalMysteriousStoreInfos) {
    // Goods that are no card give 4, the end of the list, and skip the card check.
    const auto rarity = std::ranges::find(kCards, row.TypeOfMerchandise) - kCards;
    for (int count = row.MinCommodityCount; count <= row.MaxCommodityCount; ++count) {
      // The small addition keeps a product like 6.9999999, meant as 7, from losing a whole gem
      // when rounded down.
      const double find = std::floor(count * row.Price * row.MaxDiscount + 1e-6);
      if (rarity < 4) EXPECT_LE(find, std::ceil(Copies(static_cast<int>(rarity), count))) << row.id;
      if (row.TypeOfMerchandise == "SkillStone") EXPECT_LE(find, Cheapest("20018", count)) << row.id;
    }
  }
  // The trophy road's chests are no worse than those of the battles that lead there.
  for (const auto& node : info.trophyProgressInfos) {
    if (node.TreasureBox == 0) continue;
    // Takes the first arena, in table order, whose unlocking count and required trophies together
    // reach this node.
    const auto next = std::ranges::find_if(info.arenaInfos, [&](const auto& arena) {
      return arena.winCountUnLock + arena.completeTrophyRequire >= node.TrophyRequire;
    });
    // The second range of the arena's chests counts, by its upper end: with 10,20 there, the node
    // needs at least 4020.
    const auto range = engine::Split(engine::Split(next->chestRange, ';')[1], ',');
    EXPECT_GE(node.TreasureBox, 4000 + ToInt(range[1])) << node.id;
  }
}

}  // namespace
}  // namespace DataModule
