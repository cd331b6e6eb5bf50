// How artifacts look in play.
#include "game/battle/artifacts/PropManager.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/artifacts/AllNewArtifactView.h"
#include "game/ui/artifacts/ArtifactLoopItem.h"
#include "game/ui/artifacts/ArtifactView.h"
#include "game/ui/artifacts/ForgelItem.h"
#include "game/ui/artifacts/ForgingDetailsItem.h"
#include "game/ui/artifacts/ImgIAPArtifactCardItem.h"
#include "game/ui/artifacts/NewAllNewArtifactView.h"
#include "game/ui/artifacts/PropItem.h"
#include "game/ui/artifacts/PropLotteryItem.h"

namespace GameModule {

using UIFramework::PanelArgs;

// Called from inside the lambdas of the cells, so the record is looked up when an example is run
// and not while the statics are set up.
static std::shared_ptr<DataModule::UserPropData> Owned() {
  return PropManager::Instance().GetPropData("3010");
}

// The panels get the id as text, while four of the cells further down get the record from Owned.
static const Examples::Entry kDetails("ArtifactDetailsPanel", [] { return PanelArgs{"3010"}; });
static const Examples::Entry kOldDetails("NewLegacyArtifactDetailsPanel", [] { return PanelArgs{"3010"}; });
static const Examples::Entry kStars("ArtifactStarUpPanel", [] { return PanelArgs{"3010"}; });
// The same "131" and 10 go to ForgingDetailsItem below, so panel and cell are given alike input.
static const Examples::Entry kForge("ArtifactEntryRefreshPanel", [] { return PanelArgs{"3010", "131", 10}; });
static const Examples::Entry kSummon("PropLotteryPanel", [] {
  return PanelArgs{RewardConfig("3001:3;3002:2;3004:2;3005:1;3003:1;3006:1;3010:1", CurrencyTransactionSceneType::none),
                   false};
});

// --- The tabs of the page of cards
template <class View>
static void Open(View& view) {
  // Show gives back a task. Forget lets it run on by itself, so Open does not wait for it to end.
  view.Show({}).Forget();
}
static const Examples::Entry kTab("AllNewArtifactView", Open<UIModule::AllNewArtifactView>);
static const Examples::Entry kOldTab("ArtifactView", Open<UIModule::ArtifactView>);
static const Examples::Entry kNewTab("NewAllNewArtifactView", Open<UIModule::NewAllNewArtifactView>);
// Two names share one class: the layout differs, the code does not.
static const Examples::Entry kOldRulesTab("NewLegacyArtifactView", Open<UIModule::NewAllNewArtifactView>);

// --- Cells
static const Examples::Entry kCell("ArtifactLoopItem",
                                   [](UIModule::ArtifactLoopItem& cell) { cell.InitItem(Owned(), true, false); });
static const Examples::Entry kTrait("ForgingDetailsItem",
                                    [](UIModule::ForgingDetailsItem& cell) { cell.Init(Owned(), "131", 10, false); });
static const Examples::Entry kPlace("ForgelItem", [](UIModule::ForgelItem& cell) { cell.Init(Owned(), "131", 1); });
static const Examples::Entry kPacked("ImgIAPArtifactCardItem",
                                     [](UIModule::ImgIAPArtifactCardItem& cell) { cell.Init(":3010,5"); });
static const Examples::Entry kChosen("PropItem", [](UIModule::PropItem& cell) { cell.UpdateInfo({Owned()}); });
static const Examples::Entry kPrize("PropLotteryItem", [](UIModule::PropLotteryItem& cell) {
  const RewardConfig rewards("3010:2", CurrencyTransactionSceneType::none);
  // The list is made from the one pair above, so front has something to return; the 2 repeats the
  // number in that pair.
  cell.UpdateInfo(rewards.RewardAssetList.front(), 2);
  // Comes last, once the cell has its content.
  cell.ForceShow();
});

}  // namespace GameModule
