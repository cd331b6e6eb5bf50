/*
 * Pages through the summoning levels and lists the odds of each. Show begins at the player's own
 * level and the arrows step by one. All of them go through Browse, which limits the level, stores
 * it for the next step and fills the labels from that level's row.
 */
#include "game/ui/artifacts/SummonOddDesPanel.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalSummonInfo.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SummonOddDesPanel);

namespace UIModule {

engine::Task<> SummonOddDesPanel::Show(PanelArgs args) {
  co_await SummonOddDesPanelComponents::Show(args);
  Browse(GameModule::UserResourcesManager::Instance().SummonLevel());
}

void SummonOddDesPanel::Browse(int to) {
  const auto& rows = DataModule::DataManager::GlobalInfo->summonInfoDic;
  // With 10 rows, a step to 11 stays at 10 and a step to 0 stays at 1. The inner max keeps the
  // upper bound at 1 for an empty table, as std::clamp needs bounds in order.
  level = std::clamp(to, 1, std::max(static_cast<int>(DataModule::DataManager::GlobalInfo->summonInfoList.size()), 1));
  LabelTxtLevelNum()->SetText(std::to_string(level));
  const auto* row = rows.Find(level);
  if (!row) return;
  const struct {
    engine::Label *name, *odds;
    const char* term;
    float weight;
  } lines[] = {{LabelTxtCrystal(), LabelTxtCrystalOdd(), "ArtifactSummonPanel_Crystal", row->crystalWeight},
               {LabelTxtCommon(), LabelTxtCommonOdd(), "ArtifactSummonPanel_CommonArtifact", row->commonPropWeight},
               {LabelTxtRare(), LabelTxtRareOdd(), "ArtifactSummonPanel_RareArtifact", row->rarePropWeight},
               {LabelTxtEpic(), LabelTxtEpicOdd(), "ArtifactSummonPanel_EpicArtifact", row->epicPropWeight},
               {LabelTxtLegend(), LabelTxtLegendOdd(), "ArtifactSummonPanel_LegendaryArtifact", row->legendPropWeight}};
  for (const auto& [name, odds, term, weight] : lines) {
    // The weight is printed as it stands, not divided by the sum, so a row reads as percentages
    // only if its weights add up to 100.
    const std::string percent = engine::NumberText(weight) + "%";
    // A layout without a label for the odds gets name and percentage in one text, which has to be
    // localized here.
    if (odds) {
      name->SetTerm(term);
      odds->SetText(percent);
    } else {
      name->SetText(GetLocalization(term) + " " + percent);
    }
  }
}

void SummonOddDesPanel::OnButtonExtendBtnLeftClicked() {
  SummonOddDesPanelComponents::OnButtonExtendBtnLeftClicked();
  Browse(level - 1);
}

void SummonOddDesPanel::OnButtonExtendBtnRightClicked() {
  SummonOddDesPanelComponents::OnButtonExtendBtnRightClicked();
  Browse(level + 1);
}

}  // namespace UIModule
