/*
 * Fills the panel that explains the kinds of tiles and the chances of what they hold. Show clears
 * the old rows and adds one for each kind before the base shows the panel. The odds start from
 * defaults written here, which the tile tables then overwrite as far as they go. AddRow lays out
 * one row and gives it a cell for each chance that is not zero. When the panel has finished
 * hiding, an event lets the guide go on.
 */
#include "game/ui/battle/HexDescribesPanel.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHexInfo.h"
#include "game/data/tables/GlobalPropRareLevelInfo.h"
#include "game/ui/bindings/HexDescribeProbabilityItemComponents.h"
#include "game/ui/bindings/HexDescribeRowItemComponents.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, HexDescribesPanel);

namespace UIModule {

namespace {

// Up to the first part that is no number.
void Read(const std::string& profile, HexDescribesPanel::Odds& odds) {
  // Overwrites the odds from the left and leaves the rest as they came in: "10,20,x" over {74, 20,
  // 5, 1, 0} gives {10, 20, 5, 1, 0}. Parts beyond the fifth are ignored.
  std::size_t place = 0;
  for (const auto part : engine::Split(profile, ',')) {
    const auto chance = engine::ParseInt(engine::Trim(part));
    if (!chance || place == odds.size()) return;
    odds[place++] = *chance;
  }
}

}  // namespace

engine::Task<> HexDescribesPanel::Show(PanelArgs args) {
  RemoveChildren(ObjectRows());
  const bool improved = SDKModule::ABTestManager::Instance().SummonChanceImproveV1IsBTest();
  const auto& tiles = DataModule::DataManager::GlobalInfo->hexInfos;
  // What the tile's row leaves open is as usual.
  const auto oddsOf = [&](const char* id, Odds odds) {
    // `odds` comes in by value with the defaults, which are returned as they are for an unknown
    // id. The second profile counts only in the test group, and only where it is filled in.
    const auto* row = tiles.Find(id);
    if (row)
      Read(improved && !row->probabilityProfile2.empty() ? row->probabilityProfile2 : row->probabilityProfile, odds);
    return odds;
  };
  const auto& board = GameModule::BattleGameSceneManager::Instance();
  AddRow("tile/holds/Res", board.GoldMineRevamp() ? "HexDes_GoldMineRevamp" : "HexDes_Gold");
  AddRow("tile/holds/Def", "HexDes_Def");
  AddRow("tile/promise/plain", "HexDes_UnKnow", oddsOf("1004", {0, 0, 15, 5, 80}));
  AddRow("tile/promise/r", "HexDes_Bar", oddsOf("1001", {74, 20, 5, 1, 0}), 1);
  Odds twoStars = oddsOf("1002", {50, 40, 8, 2, 0});
  // On a mirrored board the common share goes to the rare one, so the sum stays the same: {50, 40,
  // 8, 2, 0} becomes {0, 90, 8, 2, 0}.
  if (board.mirroredHalves) twoStars[1] += std::exchange(twoStars[0], 0);
  AddRow("tile/promise/sr", "HexDes_Bar", twoStars, 2);
  AddRow("tile/promise/ssr", "HexDes_Bar", oddsOf("1003", {0, 0, 90, 10, 0}), 3);
  AddRow("tile/promise/sssr", "HexDes_Bar", oddsOf("1005", {0, 0, 0, 100, 0}), 4);
  ObjectBtnCheat()->SetActive(!IsNewArt() && GameModule::CheatManager::Instance().OpenBattleCheating() &&
                              UIManager::CanShow(PanelPaths::OutsiderCheatPanel));
  // Comes last, so that the panel appears with its rows in place.
  co_await HexDescribesPanelComponents::Show(args);
}

void HexDescribesPanel::AddRow(const char* picture, const char* term, const Odds& odds, int stars) {
  engine::SceneObject* made = engine::Layouts::Make("HexDescribeRowItem", ObjectRows());
  if (!made) return;
  auto* row = made->Get<HexDescribeRowItemComponents>();
  row->ImageImgHex()->SetPicture(picture);
  row->LabelDesText()->SetTerm(term);
  row->ObjectHolds()->SetActive(stars > 0);
  row->ObjectPips()->SetActive(stars > 0);
  if (stars > 0) row->ImagePips()->SetPicture("pips/" + std::to_string(stars));
  constexpr float kOverOdds = 52, kLow = 132;
  // All zeros, the default, stand for a tile without chances: its row is made lower, and its title
  // moves to height 0.
  const bool hasOdds = odds != Odds{};
  row->ObjectDes_Probability()->SetActive(hasOdds);
  row->ObjectTitle()->SetRectPosition({row->ObjectTitle()->RectPosition().x, hasOdds ? kOverOdds : 0});
  if (!hasOdds) made->SetRectSize({made->RectSize().x, kLow});
  constexpr const char* kNames[] = {"Hex_RareLevel_Common", "Hex_RareLevel_Rare", "Hex_RareLevel_Epic",
                                    "Hex_RareLevel_Legendary", "Hex_RareLevel_Null"};
  constexpr const char* kRarities[] = {"R", "SR", "SSR", "SSSR"};
  // Orders in which the indexes of `odds` are shown. For {0, 0, 15, 5, 80} the uncharted order
  // gives 80% for nothing, then 15% epic and 5% legendary.
  constexpr std::size_t kUsual[] = {0, 1, 2, 3, 4}, kUncharted[] = {4, 2, 3, 0, 1};
  for (const std::size_t rarity : stars == 0 ? kUncharted : kUsual) {
    // Chances of zero get no cell, so {0, 0, 0, 100, 0} shows a single one.
    if (odds[rarity] < 1) continue;
    engine::SceneObject* cell = engine::Layouts::Make("HexDescribeProbabilityItem", row->ObjectDes_Probability());
    if (!cell) continue;
    auto* item = cell->Get<HexDescribeProbabilityItemComponents>();
    item->LabelTxtRare()->SetTerm(kNames[rarity]);
    // "Nothing" has index 4 and no entry in kRarities, so it must not be looked up; it takes the
    // default colour, as does a rarity whose row is missing or whose colour cannot be parsed.
    const auto* look =
        rarity < 4 ? DataModule::DataManager::GlobalInfo->globalPropRareLevelInfoDic.Find(kRarities[rarity]) : nullptr;
    item->LabelTxtRare()->SetColour(look ? engine::Colour::Parse(look->color).value_or(engine::Colour())
                                         : engine::Colour());
    item->LabelProbabilityValue()->SetText(std::to_string(odds[rarity]) + "%");
  }
}

void HexDescribesPanel::OnButtonExtendBtnCheatClicked() {
  HexDescribesPanelComponents::OnButtonExtendBtnCheatClicked();
  UIManager::Instance().ShowPanel(PanelPaths::OutsiderCheatPanel).Forget();
}

void HexDescribesPanel::OnHideAnimationComplete() {
  EventManager::Instance().TriggerEvent(Events::GuideDoAni);
}

}  // namespace UIModule
