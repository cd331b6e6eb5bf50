/*
 * Plays the opening of a chest: Show resets the state and builds the cells, Drop lets the chest
 * fall, and then a tap starts the timed reveal, while the skip button puts the rewards out at
 * once. Two flags steer the taps: while isPlayAnition is set they do nothing, and once _canOpen is
 * set a tap on the background closes the panel. Each timed wait carries the token of showing_,
 * which Hide cancels.
 */
#include "game/ui/battle/OpenBoxAnimationPanel.h"

#include "engine/tween/SceneTweens.h"
#include "engine/ui/Panels.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/meta/loop/MaskManager.h"
#include "game/ui/battle/OpenBoxRewardItem.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, OpenBoxAnimationPanel);

namespace UIModule {

namespace {

constexpr const char *kOpening = "dakai", *kIdle = "xunhuan";

}  // namespace

engine::Task<> OpenBoxAnimationPanel::Show(PanelArgs args) {
  // Hide cancels the source, so each showing needs a new one.
  showing_ = {};
  _canOpen = false;
  // Set before the first wait, so that taps do nothing until Drop clears it.
  isPlayAnition = true;
  ObjectBg2()->SetActive(IsNewArt());
  ObjectBtnSkip()->SetActive(false);
  LabelTxtTapToGetReward()->SetText("");
  _rewardConfig = args.Get<GameModule::RewardConfig>(0);
  co_await OpenBoxAnimationPanelComponents::Show(args);
  GameModule::MaskManager::Instance().HideMask(StrConstants::MaskPanelKeys::BattGameEndShowMask);
  MakeCells();
  Drop(args.Get<int>(1)).Forget();
}

void OpenBoxAnimationPanel::MakeCells() {
  RemoveChildren(ObjectRewardPosition());
  RemoveChildren(ObjectRewardRoot());
  for (const auto& entry : _rewardConfig.RewardAssetList) {
    // Places and cells are made in the same order, one of each for a reward. Both reveals pair
    // child i of one root with child i of the other and rely on this.
    engine::SceneObject* place = engine::SceneObject::Create("Place", ObjectRewardPosition());
    place->SetRect({});
    place->SetRectSize({300, 290});
    engine::SceneObject* cell = engine::Layouts::Make("OpenBoxRewardItem", ObjectRewardRoot());
    cell->Get<OpenBoxRewardItem>()->Init(entry);
    cell->SetPosition(ObjectLanding()->Position());
    cell->SetLocalScale(0);
  }
}

engine::Task<> OpenBoxAnimationPanel::Drop(int kind) {
  constexpr float kDrop = 0.5f, kHeight = 3000;
  const auto& rows = DataModule::DataManager::GlobalInfo->boxInfos;
  engine::Skeletal* chest = SkeletalChest();
  chest->SetKey(rows[static_cast<std::size_t>(kind)].SpinePath());
  // The opening clip is started here, but the time scale of 0 below holds it at its start. Reveal
  // sets it to 1, and when the clip ends the idle loop follows.
  chest->Play(0, kOpening, false, [chest] { chest->Play(0, kIdle, true); });
  chest->SetTimeScale(0);
  chest->Refresh();
  const engine::Vec2 place = ObjectLanding()->RectPosition();
  ObjectChest()->SetRectPosition(place + engine::Vec2{0, kHeight});
  engine::MoveRectYTo(ObjectChest(), place.y, kDrop).SetEase(engine::Ease::OutBounce);
  co_await engine::Seconds(kDrop, showing_.Token());
  ObjectBtnSkip()->SetActive(true);
  LabelTxtTapToGetReward()->SetTerm("OpenBoxAniPanel_TapToGetReward");
  isPlayAnition = false;
}

void OpenBoxAnimationPanel::OnButtonExtendBGClicked() {
  if (isPlayAnition) return;
  OpenBoxAnimationPanelComponents::OnButtonExtendBGClicked();
  if (_canOpen) return Hide();
  ShowAllRewardAnimation().Forget();
}

void OpenBoxAnimationPanel::Reveal() {
  _canOpen = true;
  ObjectBtnSkip()->SetActive(false);
  SkeletalChest()->SetTimeScale(1);
}

engine::Task<> OpenBoxAnimationPanel::ShowAllRewardAnimation() {
  constexpr double kOpens = 0.65, kNext = 0.1, kRest = 0.8;
  constexpr float kFlight = 0.3f;
  // A copy, because a later Show replaces showing_ while this may still wait.
  const engine::CancelToken showing = showing_.Token();
  // Reveal sets _canOpen, so isPlayAnition has to go up with it, or a tap would close the panel
  // while the cells still fly.
  Reveal();
  isPlayAnition = true;
  LabelTxtTapToGetReward()->SetText("");
  GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::ChestOpened);
  co_await engine::Seconds(kOpens, showing);
  for (std::size_t i = 0; i < ObjectRewardRoot()->Children().size(); ++i) {
    engine::SceneObject* cell = ObjectRewardRoot()->Children()[i];
    cell->SetLocalScale(1);
    engine::MoveTo(cell, ObjectRewardPosition()->Children()[i]->Position(), kFlight).OnComplete([cell] {
      cell->Get<OpenBoxRewardItem>()->ShowRewardAnime();
    });
    // With three rewards the cells leave at 0.65, 0.75 and 0.85 seconds, and the hint to close
    // comes at 0.95 + 0.8 = 1.75. A flight takes 0.3, so neighbours overlap.
    co_await engine::Seconds(kNext, showing);
  }
  co_await engine::Seconds(kRest, showing);
  LabelTxtTapToGetReward()->SetTerm("OpenBoxAniPanel_TapToClose");
  isPlayAnition = false;
}

void OpenBoxAnimationPanel::OnButtonExtendBtnSkipClicked() {
  if (_canOpen || isPlayAnition) return;
  OpenBoxAnimationPanelComponents::OnButtonExtendBtnSkipClicked();
  ShowAllReward();
}

void OpenBoxAnimationPanel::ShowAllReward() {
  Reveal();
  // Takes the place of the opening clip, which Reveal has just set going.
  SkeletalChest()->Play(0, kIdle, true);
  LabelTxtTapToGetReward()->SetTerm("OpenBoxAniPanel_TapToClose");
  // Comes before the loop, which reads the positions of the places.
  engine::Panels::Layout();
  for (std::size_t i = 0; i < ObjectRewardRoot()->Children().size(); ++i) {
    engine::SceneObject* cell = ObjectRewardRoot()->Children()[i];
    cell->SetPosition(ObjectRewardPosition()->Children()[i]->Position());
    cell->SetLocalScale(1);
    cell->Get<OpenBoxRewardItem>()->ShowReward();
  }
}

void OpenBoxAnimationPanel::Hide() {
  // Comes first, so that the sequence is told to stop before its cells are removed below.
  showing_.Cancel();
  OpenBoxAnimationPanelComponents::Hide();
  RemoveChildren(ObjectRewardPosition());
  RemoveChildren(ObjectRewardRoot());
  _canOpen = isPlayAnition = false;
  // Comes last, so that listeners find the panel already emptied and its flags reset.
  EventManager::Instance().TriggerEvent(Events::OpenBoxAniPanelEnd);
}

}  // namespace UIModule
