// The store: one question for each purchase, one answer for each question.
#include "engine/platform/Program.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Keys.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "tests/game/ui/PanelKit.h"

namespace SDKModule {
namespace {

using StrConstants::IApId;

class Store : public kit::Panels {
 protected:
  Store() {
    UseFlags(R"({"ArtVisualV1": 1})");
    UseShippedTables();
    NewPlayer();
    SetTime(engine::DateTime(2026, 3, 4, 12));
  }
  static BFIAPManager& Sells() { return BFIAPManager::Instance(); }
  void Buy(std::string_view product) {
    Sells().PurchaseProduct(product, "shop", [this](bool bought) { answers += bought ? "yes " : "no "; });
    answers += "asked ";
  }
  static int Bought(std::string_view product) {
    const auto& all = DataModule::DataManager::newUserData->playerShopData->allIAPRecords;
    const auto known = std::ranges::find(all, product, &DataModule::IAPRecord::productId);
    return known == all.end() ? 0 : known->PurchaseCount;
  }

  // So many days ago.
  static void SetFirstDay(int days) {
    const engine::DateTime now = TimeModule::TimeManager::Instance().GetLocalNetworkTime();
    DataModule::DataManager::newUserData->playerCoreData->firstEnterGameTime = now.AddDays(-days);
  }
  static std::string Question() { return engine::PanelProbe::Text("NewConfirmPanel/PopUp/ContentBG/Content"); }

  static constexpr std::string_view kYes = "NewConfirmPanel/PopUp/DoneBtn", kNo = "NewConfirmPanel/PopUp/CloseBtn";
  static inline const std::string kQuestion{StrConstants::PanelPaths::NewConfirmPanel};
  std::string answers;
};

TEST_F(Store, AsksAndGivesAllOfIt) {
  const auto gems = [] { return GameModule::UserResourcesManager::Instance().GetResourceCount("20006"); };
  const int before = gems();
  EXPECT_EQ(Sells().GetLocalizedPrice(IApId::SpecialOffer).front(), '$');
  Buy(IApId::SpecialOffer);
  Seconds(0.5);
  EXPECT_NE(Question().find(Sells().GetLocalizedPrice(IApId::SpecialOffer)), std::string::npos);
  Buy(IApId::ElitePack);
  Seconds(0.1);
  EXPECT_EQ(answers, "asked asked no ") << "one at a time";
  Tap(kYes);
  EXPECT_EQ(answers, "asked asked no ");
  Seconds(0.1);
  EXPECT_EQ(answers, "asked asked no yes ");
  EXPECT_GT(gems(), before);
  EXPECT_EQ(Bought(IApId::SpecialOffer), 1);
  EXPECT_EQ(Bought(IApId::ElitePack), 0);
}

TEST_F(Store, HearsANoHoweverTheQuestionEnds) {
  SetFirstDay(7);
  const std::function<void()> ends[] = {
      [] { Tap(kNo); }, [] { UIFramework::UIManager::HideIfShowing(kQuestion); },
      [] { GameModule::GameManager::Instance().ShowConfirmPanel("Another", "question", "Yes", true, [](bool) {}); }};
  for (const auto& end : ends) {
    answers.clear();
    Buy(IApId::SpecialOffer);
    Seconds(0.5);
    end();
    Seconds(0.5);
    EXPECT_EQ(answers, "asked no ");
    // The next question waits until the panel of the last one has gone.
    UIFramework::UIManager::HideIfShowing(kQuestion);
    Seconds(0.1);
    Buy(IApId::SpecialOffer);
    Seconds(1);
    Tap(kYes);
    Seconds(0.5);
    EXPECT_EQ(answers, "asked no asked yes ");
    UIFramework::UIManager::HideIfShowing(std::string(StrConstants::PanelPaths::NewRewardPanel));
    Seconds(0.5);
  }
  answers.clear();
  Buy("com.tovrin.brackenfall.nothing");
  Seconds(0.1);
  EXPECT_EQ(answers, "asked no ");
  EXPECT_EQ(Bought(IApId::SpecialOffer), 3);
}

TEST_F(Store, SellsWhatASmallPurseCanPay) {
  SetFirstDay(0);
  Buy(IApId::Gem2);
  Seconds(0.5);
  EXPECT_THAT(Question(), testing::AllOf(testing::HasSubstr("$4.99"), testing::HasSubstr("$5.00")));
  Tap(kYes);
  Seconds(0.5);
  EXPECT_EQ(Sells().Purse(), 1);
  Buy(IApId::Gem1);
  Seconds(0.5);
  EXPECT_FALSE(UIFramework::UIManager::IsShowing(kQuestion)) << "nothing to ask";
  EXPECT_EQ(answers, "asked yes asked no ");
  SetTime(engine::DateTime(2026, 3, 5, 0));
  EXPECT_EQ(Sells().Purse(), 101);
  Buy(IApId::Gem1);
  Seconds(0.5);
  // Another device's purchases come while the question is open.
  DataModule::DataManager::newUserData->playerShopData->RecordPurchase(IApId::Gem6);
  Tap(kYes);
  Seconds(0.5);
  EXPECT_EQ(answers, "asked yes asked no asked no ");
  EXPECT_EQ(Bought(IApId::Gem1), 0);
  EXPECT_EQ(Sells().Purse(), 0) << "never less";
  engine::Program::SetDevelopment(true);
  Buy(IApId::Gem6);
  Seconds(0.5);
  Tap(kYes);
  Seconds(0.5);
  engine::Program::SetDevelopment(false);
  EXPECT_EQ(Bought(IApId::Gem6), 2) << "developers have no limit";
}

TEST_F(Store, HasAPurseThatAWrongClockNeitherFillsNorEmpties) {
  auto& core = *DataModule::DataManager::newUserData->playerCoreData;
  EXPECT_EQ(Sells().Purse(), 500) << "before the first day is known";
  for (const auto& [days, hoursPlayed, dollars] :
       {std::tuple{-400, 0, 5}, {1, 0, 6}, {30, 0, 35}, {20'000, 0, 35}, {100, 10, 95}, {100, 20, 105}}) {
    SetFirstDay(days);
    core.gameTime = 3600 * hoursPlayed;
    EXPECT_EQ(Sells().Purse(), 100 * dollars) << days;
  }
}

}  // namespace
}  // namespace SDKModule
