#include "game/ui/battle/HexDescribesPanel.h"

#include "game/core/abtest/ABTestManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHexInfo.h"
#include "game/meta/cards/RareLevelManager.h"
#include "game/ui/bindings/HexDescribeProbabilityItemComponents.h"
#include "game/ui/bindings/HexDescribeRowItemComponents.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, HexDescribesPanel);

namespace UIModule {

engine::Task<> HexDescribesPanel::Show(PanelArgs args) {
  engine::SceneObject* rows = ObjectRows();
  for (engine::SceneObject* row : std::vector(rows->Children().begin(), rows->Children().end())) engine::Destroy(row);
  const bool improved = SDKModule::ABTestManager::Instance().SummonChanceImproveV1IsBTest();
  const auto& tiles = DataModule::DataManager::GlobalInfo->hexInfos;
  const auto oddsOf = [&](const char* id) {
    const auto* row = tiles.Find(id);
    if (!row) return std::string();
    return improved && !row->probabilityProfile2.empty() ? row->probabilityProfile2 : row->probabilityProfile;
  };
  AddRow("tile/holds/Res", "HexDes_Gold");
  AddRow("tile/holds/Def", "HexDes_Def");
  AddRow("tile/promise/plain", "HexDes_UnKnow", oddsOf("1004"), true);
  AddRow("tile/promise/r", "HexDes_Bar", oddsOf("1001"));
  AddRow("tile/promise/sr", "HexDes_Bar", oddsOf("1002"));
  AddRow("tile/promise/ssr", "HexDes_Bar", oddsOf("1003"));
  AddRow("tile/promise/sssr", "HexDes_Bar", oddsOf("1005"));
  co_await HexDescribesPanelComponents::Show(args);
}

void HexDescribesPanel::AddRow(const char* picture, const char* term, const std::string& profile, bool nothingFirst) {
  engine::SceneObject* made = engine::Layouts::Make("HexDescribeRowItem", ObjectRows());
  if (!made) return;
  auto* row = made->Get<HexDescribeRowItemComponents>();
  row->ImageImgHex()->SetPicture(picture);
  row->LabelDesText()->SetTerm(term);
  constexpr const char* kNames[] = {"Hex_RareLevel_Common", "Hex_RareLevel_Rare", "Hex_RareLevel_Epic",
                                    "Hex_RareLevel_Legendary", "Hex_RareLevel_Null"};
  constexpr std::size_t kUsual[] = {0, 1, 2, 3, 4}, kUncharted[] = {4, 2, 3, 0, 1};
  const auto odds = ToolModule::StringTool::ToList(profile);
  for (const std::size_t rarity : nothingFirst ? kUncharted : kUsual) {
    const int chance = rarity < odds.size() ? ToInt(odds[rarity]) : 0;
    if (chance < 1) continue;
    engine::SceneObject* cell = engine::Layouts::Make("HexDescribeProbabilityItem", row->ObjectDes_Probability());
    if (!cell) continue;
    auto* item = cell->Get<HexDescribeProbabilityItemComponents>();
    item->LabelTxtRare()->SetTerm(kNames[rarity]);
    item->LabelTxtRare()->SetColour(
        rarity < 4 ? GameModule::RareLevelManager::Instance().GetRareColor(static_cast<DataModule::RareLevel>(rarity))
                   : engine::Colour());
    item->LabelProbabilityValue()->SetText(std::to_string(chance) + "%");
  }
}

void HexDescribesPanel::OnHideAnimationComplete() {
  EventManager::Instance().TriggerEvent(Events::GuideDoAni);
}

}  // namespace UIModule
