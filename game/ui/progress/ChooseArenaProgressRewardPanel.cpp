/*
 * Fills up to three cells from a gift text, moves a mark between them on a tap, and on confirm
 * claims the marked gift from the trophy or the arena manager. Show reads the text twice, as raw
 * pieces for the claim and as parsed entries for the cells, and both are addressed by the same
 * position. Confirm then fires an event, waits until no reward panel is showing and has the road
 * redrawn.
 */
#include "game/ui/progress/ChooseArenaProgressRewardPanel.h"

#include <algorithm>

#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, ChooseArenaProgressRewardPanel);

namespace UIModule {

using GameModule::ArenaProgressManager;
using GameModule::TrophyProgressManager;

engine::Task<> ChooseArenaProgressRewardPanel::Show(PanelArgs args) {
  // While a tween plays the call ends before anything is stored, so a choice under way keeps its
  // id, gifts and mark.
  if (IsPlayTween()) co_return;
  co_await ChooseArenaProgressRewardPanelComponents::Show(args);
  arenaId = args.Text(0);
  rewardCofigAll = ToolModule::StringTool::ToList(args.Text(1), ';');
  _isNewTrophyProgress = args.Get<bool>(3);
  engine::SceneObject* const places[] = {ObjectBtnChooseOne(), ObjectBtnChooseTwo(), ObjectBtnChooseThere()};
  const GameModule::RewardConfig gifts(args.Text(1), {});
  for (std::size_t i = 0; i < std::size(places); ++i) {
    const bool shown = i < gifts.RewardAssetList.size();
    places[i]->SetActive(shown);
    if (!shown) continue;
    auto* cell = places[i]->GetBelow<RewardItemUI>(true);
    // A tap chooses.
    cell->showPropDetails = false;
    cell->useXType = false;
    cell->UpdateInfo(gifts.RewardAssetList[i]);
  }
  Choose(args.Get<int>(2, 1));
}

void ChooseArenaProgressRewardPanel::Choose(int index) {
  // With two gifts an index of 2 becomes 1. With none the upper bound is held at 0, as std::clamp
  // needs its bounds in order.
  nowChoose = std::clamp(index, 0, std::max(static_cast<int>(rewardCofigAll.size()) - 1, 0));
  ObjectImgChooseOneEff()->SetActive(nowChoose == 0);
  ObjectImgChooseTwoEff()->SetActive(nowChoose == 1);
  ObjectImgChooseThereEff()->SetActive(nowChoose == 2);
}

void ChooseArenaProgressRewardPanel::OnButtonExtendBtnChooseOneClicked() {
  ChooseArenaProgressRewardPanelComponents::OnButtonExtendBtnChooseOneClicked();
  Choose(0);
}
void ChooseArenaProgressRewardPanel::OnButtonExtendBtnChooseTwoClicked() {
  ChooseArenaProgressRewardPanelComponents::OnButtonExtendBtnChooseTwoClicked();
  Choose(1);
}
void ChooseArenaProgressRewardPanel::OnButtonExtendBtnChooseThereClicked() {
  ChooseArenaProgressRewardPanelComponents::OnButtonExtendBtnChooseThereClicked();
  Choose(2);
}

void ChooseArenaProgressRewardPanel::OnButtonExtendBTnConfirmClicked() {
  // Confirm indexes the list unchecked, so an empty one has to stop here.
  if (IsPlayTween() || rewardCofigAll.empty()) return;
  Once([this] {
    ChooseArenaProgressRewardPanelComponents::OnButtonExtendBTnConfirmClicked();
    return Confirm();
  });
}

engine::Task<> ChooseArenaProgressRewardPanel::Confirm() {
  const std::string gift = rewardCofigAll[static_cast<std::size_t>(nowChoose)], id = arenaId;
  // Kept as a copy because it is read again after the waits, when a new Show may have changed the
  // member.
  const bool road = _isNewTrophyProgress;
  if (road) {
    TrophyProgressManager::Instance().ClaimCardReward(gift, id);
  } else {
    ArenaProgressManager::Instance().GetArenaProgressReward(gift, id);
  }
  EventManager::Instance().TriggerEvent(road ? Events::TrophyProgressRewardClaimed : Events::ChooseArenaProgressReward,
                                        id);
  // In the new art it stays behind what was given.
  if (!IsNewArt()) Hide();
  co_await engine::NextFrame();
  co_await engine::Until([] { return !GameModule::RewardManager::IsAnyRewardPanelShowing(); });
  if (road) {
    TrophyProgressManager::Instance().RefreshPanel();
  } else {
    ArenaProgressManager::Instance().PanelUpdateInfo();
  }
  if (IsNewArt()) Hide();
}

}  // namespace UIModule
