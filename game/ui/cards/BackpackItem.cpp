/*
 * Fills one backpack cell from an entry that holds a chest, a reward or nothing. InitItem turns a
 * chest into a reward entry of its own, so both kinds are drawn by the same reward widget.
 */
#include "game/ui/cards/BackpackItem.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/meta/progression/BackpackManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, BackpackItem);

namespace UIModule {

RewardItemUI* BackpackItem::Reward() const {
  return RewardItemUIRewardItemUI() ? RewardItemUIRewardItemUI() : RewardItemUINewRewardItemUI();
}

bool BackpackItem::IsEmpty(const GameModule::BackpackData& entry) {
  // A chest fills the place whatever its Count says; a reward needs a Count of at least one.
  return !entry.BoxData && (!entry.RewardConfigSingle || entry.Count < 1);
}

void BackpackItem::InitItem(const GameModule::BackpackData& entry) {
  RewardItemUI& reward = *Reward();
  reward.noUseType = reward.HideCountPrefix = true;
  GameModule::RewardConfig::Entry shown = IsEmpty(entry) ? nullptr : entry.RewardConfigSingle;
  ObjectTxtShowName()->SetActive(entry.BoxData != nullptr);
  if (entry.BoxData) {
    constexpr int kArenas = 1000;
    // The label shows the id less 1000, so 1003 becomes 3.
    LabelTxtShowName()->SetText(GetLocalization("MainReadyPanel_Arena") +
                                std::to_string(ToInt(entry.BoxData->arenaID) - kArenas));
    if (const auto* row = entry.BoxData->GetInfo()) {
      shown = std::make_shared<GameModule::RewardConfigSingle>(row, std::to_string(entry.BoxCount));
    }
  }
  // A chest with neither a table row nor a reward of its own gives an empty place that still bears
  // the arena's name.
  ObjectNull()->SetActive(!shown);
  if (ObjectHave()) ObjectHave()->SetActive(shown != nullptr);
  reward.Object().SetActive(shown != nullptr);
  if (shown) reward.UpdateInfo(std::move(shown));
}

}  // namespace UIModule
