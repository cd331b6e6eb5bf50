// The store: one question for each purchase, one answer for each question.
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Keys.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "tests/game/ui/PanelKit.h"

namespace SDKModule {
namespace {

using StrConstants::IApId;

// Sends purchases through the confirm panel and keeps their course in one string. Buy adds "asked
// " once PurchaseProduct has returned, and the callback adds "yes " or "no " when it runs, so the
// order of the words is the order of events. The tests press a button or take the panel away, let
// time pass with Seconds, then compare the whole string and the purchase counts in the user data.
class Store : public kit::Panels {
 protected:
  Store() {
    UseFlags(R"({"ArtVisualV1": 1})");
    UseShippedTables();
    NewPlayer();
  }
  static BFIAPManager& Sells() { return BFIAPManager::Instance(); }
  void Buy(std::string_view product) {
    Sells().PurchaseProduct(product, "shop", [this](bool bought) { answers += bought ? "yes " : "no "; });
    answers += "asked ";
  }
  // A product without a record counts as 0, the same as one recorded with no purchases.
  static int Bought(std::string_view product) {
    const auto& all = DataModule::DataManager::newUserData->playerShopData->allIAPRecords;
    const auto known = std::ranges::find(all, product, &DataModule::IAPRecord::productId);
    return known == all.end() ? 0 : known->PurchaseCount;
  }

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
  EXPECT_NE(engine::PanelProbe::Text("NewConfirmPanel/PopUp/ContentBG/Content")
                .find(Sells().GetLocalizedPrice(IApId::SpecialOffer)),
            std::string::npos);
  // The first question is still open. This second purchase gets its no while the first goes on
  // waiting.
  Buy(IApId::ElitePack);
  Seconds(0.1);
  EXPECT_EQ(answers, "asked asked no ") << "one at a time";
  Tap(kYes);
  // The tap by itself changes nothing yet: the yes comes as time runs on.
  EXPECT_EQ(answers, "asked asked no ");
  Seconds(0.1);
  EXPECT_EQ(answers, "asked asked no yes ");
  EXPECT_GT(gems(), before);
  EXPECT_EQ(Bought(IApId::SpecialOffer), 1);
  EXPECT_EQ(Bought(IApId::ElitePack), 0);
}

TEST_F(Store, HearsANoHoweverTheQuestionEnds) {
  // The close button, the panel hidden from outside, and another question that takes its place.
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
  // No button is tapped here, so the no has to come by itself.
  Buy("com.tovrin.brackenfall.nothing");
  Seconds(0.1);
  EXPECT_EQ(answers, "asked no ");
  // Three rounds with one yes each. The purchases that ended in a no have added nothing.
  EXPECT_EQ(Bought(IApId::SpecialOffer), 3);
}

}  // namespace
}  // namespace SDKModule
