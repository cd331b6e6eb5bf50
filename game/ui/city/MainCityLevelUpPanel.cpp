/*
 * Celebrates the city's new title with its picture, its idle rewards and an animated count from
 * the old numbers to the new. The title must already be the player's current one when Show runs,
 * since the old one is looked up from it. Show fills the panel, starts two sequences through
 * Animate and lets taps through a second later. One sequence plays once, the other turns the light
 * without end, and Hide stops both.
 */
#include "game/ui/city/MainCityLevelUpPanel.h"

#include <cmath>

#include "engine/tween/SceneTweens.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/constants/SharedTexts.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, MainCityLevelUpPanel);

namespace UIModule {

using DataModule::DataManager;
using engine::SceneObject;
using StrConstants::Other;

namespace {

// Gives only the end value, so whoever calls it must set the alpha to 0 before. The row must carry
// a CanvasGroup.
engine::Tween Fade(SceneObject* row, float seconds) {
  return engine::Tween::To(row->Get<engine::CanvasGroup>(), engine::CanvasGroup::kAlpha, {1}, seconds);
}

engine::Tween Count(engine::Label* label, int from, int to, const char* format) {
  const auto show = [label, format](float value) {
    label->SetText(engine::Format(format, static_cast<int>(std::lround(value))));
  };
  // Writes the first number at once, not when the tween's turn comes; the label would otherwise
  // show its old text until then.
  show(static_cast<float>(from));
  return engine::Tween::Value(static_cast<float>(from), static_cast<float>(to), 0.2f, show, label);
}

// Two yoyo loops go to the squashed shape and back, 0.2 seconds in all, so the row ends at the
// scale it had.
engine::Tween Squash(SceneObject* row) {
  return engine::ScaleTo(row, engine::Vec3{0.9f, 1.05f, 1}, 0.1f)
      .SetEase(engine::Ease::OutSine)
      .SetLoops(2, engine::TweenLoop::Yoyo);
}

}  // namespace

engine::Task<> MainCityLevelUpPanel::Show(PanelArgs args) {
  // Each opening takes its own number. If the panel is opened again within the second of waiting,
  // the earlier call finds another number in show_ and leaves canClose alone.
  const int show = ++show_;
  canClose = false;
  const auto* title = DataManager::newUserData->playerMainCityData->Title();
  if (!title) co_return;
  // Titles are numbered in a row: for id "5" the last one is "4". The first title has none before
  // it and is then compared with itself, so the gains read +0.
  const auto* last = DataManager::GlobalInfo->mainCityTitleInfos.Find(std::to_string(ToInt(title->id) - 1));
  co_await MainCityLevelUpPanelComponents::Show(std::move(args));
  GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::UpgradeCard);
  ShowPicture(ImageImgNewLord(), engine::Format(Other::MainCityLordImgPath, title->titleLevel)).Forget();
  LabelTxtTitleName()->SetTerm(title->nameKey);
  ShowIdleRewards(*title);
  Animate(last ? *last : *title, *title);
  co_await engine::Seconds(1);
  if (show == show_) canClose = true;
}

void MainCityLevelUpPanel::ShowIdleRewards(const Title& title) {
  const auto rewards = GameModule::RewardConfig(title.idleRewardPerMins, {}).RewardAssetList;
  const std::pair<engine::Image*, engine::Label*> places[] = {{ImageImgReward1(), LabelTxtReward1Num()},
                                                              {ImageImgReward2(), LabelTxtReward2Num()}};
  for (std::size_t i = 0; i < std::size(places); ++i) {
    const auto [image, label] = places[i];
    // A place without a reward, or whose reward has no Info, hides both its picture and its label.
    const bool any = i < rewards.size() && rewards[i]->Info;
    image->Object().SetActive(any);
    label->Object().SetActive(any);
    if (!any) continue;
    // The format keeps at most two decimals: 2.5 stays 2.5 and 3 has no point.
    label->SetText("+" + GetLocalization(StrConstants::LocTermKeys::MainCityPanel_IdlePerMin,
                                         engine::Format("{0:0.##}", ToFloat(rewards[i]->Num))));
    ShowPicture(image, rewards[i]->Info->IconSpritePath(0)).Forget();
  }
}

void MainCityLevelUpPanel::Animate(const Title& last, const Title& title) {
  // Sequences of an earlier opening have to end before the objects are set back, or they would go
  // on writing to them.
  _sq.Kill(true);
  _rotationSeq.Kill(true);
  LabelTxtLevelOldDes()->SetText("Lv." + std::to_string(last.titleLevel));
  LabelTxtLevelNewDes()->SetText("Lv." + std::to_string(title.titleLevel));
  SceneObject* light = ObjectImgLight();
  _rotationSeq = engine::Sequence::Make(this);
  _rotationSeq.Append(
      engine::TurnLocalTo(light, {0, 0, 360}, 10, engine::TweenTurn::Full).SetEase(engine::Ease::Linear));
  constexpr float kGlow = 0.8f;
  light->SetLocalScale(1);
  // Joined tweens start together with the turn. The scale is back at 1 after 6 seconds and the
  // alpha at 0.8 after 10, when the turn ends too, so the endless loop starts over without a jump.
  _rotationSeq.Join(engine::ScaleTo(light, 1.2f, 3).SetLoops(2, engine::TweenLoop::Yoyo));
  auto* glow = ImageImgLight();
  glow->SetAlpha(kGlow);
  _rotationSeq.Join(engine::Tween::To(glow, engine::Graphic::kAlpha, {0.7f}, 5).SetLoops(2, engine::TweenLoop::Yoyo));
  _rotationSeq.SetLoops(-1);

  struct Row {
    SceneObject* row;
    engine::Label *value, *added;
    int from, to;
  };
  const Row rows[] = {{ObjectImgAtkNumBg(), LabelTxtAtkNum(), LabelTxtAtkAddNum(), last.attack, title.attack},
                      {ObjectImgHpNumBg(), LabelTxtHpNum(), LabelTxtHpAddNum(), last.hp, title.hp},
                      {ObjectImgOutPutNumBg(), LabelTxtOutPutNum(), LabelTxtOutPutAddNum(), last.gold, title.gold}};
  // All that fades in later starts invisible; these objects need a CanvasGroup for it.
  for (SceneObject* hidden :
       {ObjectLevel(), ObjectPropertyRootNew(), rows[0].row, rows[1].row, rows[2].row, ObjectIdleRewards()}) {
    hidden->Get<engine::CanvasGroup>()->SetAlpha(0);
  }
  ObjectLord()->SetLocalScale(0);
  _sq = engine::Sequence::Make(this);
  _sq.Append(engine::ScaleTo(ObjectLord(), 1, 0.3f)).Join(Fade(ObjectLevel(), 0.3f));
  _sq.Append(Fade(ObjectPropertyRootNew(), 0.3f));
  // Join starts with the tween appended last, so a row fades in during the step before its count.
  // The first row fades in from 0.3 seconds, counts from 0.6 to 0.8 and squashes until 1.0; the
  // second fades in from 0.8 during that squash. The third is done at 1.8, and the idle rewards
  // end the sequence at 2.0.
  for (const Row& row : rows) {
    _sq.Join(Fade(row.row, 0.2f));
    _sq.Append(Count(row.value, row.from, row.to, "{0}")).Join(Count(row.added, 0, row.to - row.from, "+{0}"));
    _sq.Append(Squash(row.row));
  }
  _sq.Append(Fade(ObjectIdleRewards(), 0.2f));
}

void MainCityLevelUpPanel::OnButtonExtendBGClicked() {
  // Taps count from one second on, while the sequence takes two, so Hide has to cope with a
  // running one.
  if (!canClose) return;
  MainCityLevelUpPanelComponents::OnButtonExtendBGClicked();
  Hide();
}

void MainCityLevelUpPanel::Hide() {
  _sq.Kill(true);
  // The light's loop never ends by itself.
  _rotationSeq.Kill(true);
  MainCityLevelUpPanelComponents::Hide();
}

}  // namespace UIModule
