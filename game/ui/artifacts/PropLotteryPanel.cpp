/*
 * Reveals the rewards of a summon one by one and then offers the next summon. Show resets the
 * flags, draws the level bar, builds the cells and starts Reveal, which schedules the pops and
 * waits for their end or for a skip. Finish brings all cells to their last state and sets
 * canClose; before that, the confirm and gem buttons do nothing. The waiting hangs on showing_,
 * which Show and Hide cancel, so that an earlier reveal doesn't finish a later one.
 */
#include "game/ui/artifacts/PropLotteryPanel.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/artifacts/PropLotteryItem.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, PropLotteryPanel);

namespace UIModule {

using GameModule::PropManager;
using GameModule::UserResourcesManager;

void PropLotteryPanel::OnCreated() {
  EventManager::Instance().StartListening(Events::UpdateSummonProgressUI, this,
                                          [this](const engine::EventArgument&) { UpdateArtifacts(true); });
}

engine::Task<> PropLotteryPanel::Show(PanelArgs args) {
  co_await PropLotteryPanelComponents::Show(args);
  showing_.Cancel();
  // A new source is needed after the cancel, as the old one's token would end the coming wait at
  // once.
  showing_ = {};
  canClose = skipped_ = false;
  for (engine::SceneObject* button : {ObjectConfirmBtn(), ObjectBtnGemSummon()}) button->SetActive(false);
  UpdateArtifacts(false);
  const auto offer = PropManager::GemSummon(args.Get<bool>(1));
  // Set before MakeCells, which groups by it. The gem button later asks for a summon of the same
  // size.
  _isHundredSummon = offer.isHundred;
  LabelTxtSummonTenGem()->SetTerm(offer.isHundred ? "ShopPanel_SummonOneHundred" : "ShopPanel_SummonTen");
  LabelTxtGemSummon()->SetText(std::to_string(offer.price));
  GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::UpgradeCard);
  MakeCells(args.Get<GameModule::RewardConfig>(0));
  Reveal().Forget();
}

// Builds the cells for Reveal, in the order in which the rewards first appear. For a hundred,
// entries with the same id share a cell: A, B, A, A gives A with 3 and B with 1. For ten, each
// entry gets its own cell, duplicates too.
void PropLotteryPanel::MakeCells(const GameModule::RewardConfig& rewards) {
  RemoveChildren(ObjectItemsGroup());
  _propItemItemUis.clear();
  struct Kind {
    PropLotteryItem::Entry reward;
    int count;
  };
  std::vector<Kind> kinds;
  const auto id = [](const PropLotteryItem::Entry& reward) {
    return reward->Info ? reward->Info->Id() : std::string();
  };
  for (const auto& reward : rewards.RewardAssetList) {
    // A hundred would fill ten screens.
    const auto same = std::ranges::find_if(kinds, [&](const Kind& kind) { return id(kind.reward) == id(reward); });
    if (_isHundredSummon && same != kinds.end()) {
      ++same->count;
    } else {
      kinds.push_back({reward, 1});
    }
  }
  const std::string cell = PathInArt("PropLotteryItem", "NewPropLotteryItem");
  for (const auto& [reward, count] : kinds) {
    engine::SceneObject* item = engine::Layouts::Make(cell, ObjectItemsGroup());
    // Reveal scales it up to 1; until then the cell takes its place in the layout unseen.
    item->SetLocalScale(0);
    _propItemItemUis.emplace_back(item->Get<PropLotteryItem>());
    try {
      _propItemItemUis.back()->UpdateInfo(reward, count);
    } catch (const std::exception& error) {
      // A reward that can't be drawn is logged and its cell stays in the list, so the others still
      // get theirs.
      engine::Log::Error(error.what());
    }
  }
  ScrollRectRewardContent()->SetPosition({0, 1});
}

// All pops are scheduled at once, each with its own delay. An ordinary, an epic and an ordinary
// reward start at 0.01, 0.11 and 1.61, because the epic one holds the next back by 1.5. That
// leaves 1.71, and with the rest of 0.2 the wait ends at 1.91.
engine::Task<> PropLotteryPanel::Reveal() {
  constexpr float kPop = 0.1f, kNext = 0.1f, kAfterRare = 1.5f, kRest = 0.2f;
  float at = 0.01f;
  for (const auto& cell : _propItemItemUis) {
    engine::ScaleTo(&cell->Object(), 1, kPop).SetDelay(at).OnComplete([cell = cell.Get()] {
      if (cell->IsSpecial()) cell->PlayEffect();
    });
    at += cell->IsSpecial() ? kAfterRare : kNext;
  }
  ObjectSkip()->SetActive(true);
  ObjectTxtSkip()->SetActive(true);
  const double end = engine::Clock::GameTime() + at + kRest;
  // The skip button only sets skipped_; this wait notices it, so both ways end in the same Finish.
  co_await engine::Until([this, end] { return skipped_ || engine::Clock::GameTime() >= end; }, showing_.Token());
  Finish();
}

void PropLotteryPanel::Finish() {
  constexpr int kTwoSummons = 20;
  ObjectSkip()->SetActive(false);
  ObjectTxtSkip()->SetActive(false);
  // After a skip this also ends pops that are still waiting, and shows the prizes whose light
  // hasn't played.
  for (const auto& cell : _propItemItemUis) cell->ForceShow();
  canClose = true;
  ObjectConfirmBtn()->SetActive(true);
  // Who has just been given his first ones is led on.
  ObjectBtnGemSummon()->SetActive(
      Wayfinch::TutorialManager::Instance().IsStepComplete(StrConstants::TutorialIds::TutorialEquipArtifacts) ||
      UserResourcesManager::Instance().SummonExp() >= kTwoSummons);
}

void PropLotteryPanel::Hide() {
  // Cancelled first, so that the reveal doesn't go on to Finish with cells that are removed below.
  showing_.Cancel();
  canClose = false;
  ObjectSkip()->SetActive(false);
  ObjectTxtSkip()->SetActive(false);
  PropLotteryPanelComponents::Hide();
  RemoveChildren(ObjectItemsGroup());
  _propItemItemUis.clear();
}

void PropLotteryPanel::UpdateArtifacts(bool grows) {
  constexpr float kGrow = 0.5f, kFade = 0.75f;
  const auto progress = PropManager::GetSummonProgress();
  const engine::BigInt exp = UserResourcesManager::Instance().SummonExp();
  engine::Image* bar = ImageSummonProgress();
  // An update can arrive while the last one still moves; both tweens are stopped so that they
  // don't write over the new values.
  _tween.Kill();
  _tween2.Kill();
  ObjectTxtSummonAddExp()->SetActive(false);
  if (grows && !progress.isHighest) {
    if (!IsNewArt()) {
      engine::Label* gain = LabelTxtSummonAddExp();
      // The gain is measured from what was last drawn: 30 before and 40 now gives +10. Show draws
      // once without growth, which sets that starting point.
      gain->SetText("+" + (exp - _summonExp).ToString());
      gain->SetAlpha(0);
      gain->Object().SetActive(true);
      _tween = engine::Tween::Value(
          0, 1, kFade, [gain](float alpha) { gain->SetAlpha(alpha); }, gain);
      // Two rounds of a yoyo: the text fades in for 0.75 and out again for 0.75.
      _tween.SetLoops(2, engine::TweenLoop::Yoyo);
    }
    // A level was passed.
    if (bar->Fill() > progress.share) bar->SetFill(0);
    // With the bar at 0.9 and a new share of 0.2, it was emptied just before and grows from 0 to
    // 0.2 instead of shrinking.
    _tween2 = engine::Tween::To(bar, engine::Image::kFill, {progress.share}, kGrow);
  } else {
    bar->SetFill(progress.share);
  }
  ObjectTxtSummonExp()->SetActive(!progress.isHighest);
  LabelTxtSummonExp()->SetText(progress.gained.ToString() + "/" + progress.needed.ToString());
  LabelTxtSummonLevel()->SetText(std::to_string(progress.level));
  // Kept last, since the gain above needs the old value.
  _summonExp = exp;
}

void PropLotteryPanel::OnButtonExtendConfirmBtnClicked() {
  if (!canClose) return;
  PropLotteryPanelComponents::OnButtonExtendConfirmBtnClicked();
  Hide();
}

void PropLotteryPanel::OnButtonExtendBtnGemSummonClicked() {
  if (!canClose) return;
  PropLotteryPanelComponents::OnButtonExtendBtnGemSummonClicked();
  // On true the panel stays open. On false it closes together with the summon panel, if that is
  // showing.
  if (PropManager::Instance().SummonForGems(_isHundredSummon)) return;
  Hide();
  UIManager::HideIfShowing(PanelPaths::ArtifactsSummonPanel);
}

void PropLotteryPanel::OnButtonExtendBtnSummonDesClicked() {
  PropLotteryPanelComponents::OnButtonExtendBtnSummonDesClicked();
  UIManager::Instance().ShowPanel(PathInArt(PanelPaths::SummonOddDesPanel, PanelPaths::NewSummonOddDesPanel)).Forget();
}

}  // namespace UIModule
