/*
 * Fills one tab from its table row and switches its look between marked and quiet. InitInfo has to
 * come before the methods that read _info. A tap only sends an event; the look changes when
 * UpdateSelected is called with the marked id. The icon's animation loads on its own, so the mark
 * may change before it is there, and InitSpine catches up at the end.
 */
#include "game/ui/lobby/MetaSwitchBtn.h"

#include "engine/assets/Skeletal.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalMetaModuleInfo.h"
#include "game/meta/loop/FeatureUnlockEntity.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, MetaSwitchBtn);

namespace UIModule {

using engine::Ease;
using StrConstants::MetaIds;

void MetaSwitchBtn::OnCreated() {
  EventManager& events = EventManager::Instance();
  // Each pair of events drives one flag. Nothing is counted: a single end clears the flag, however
  // many begins came before.
  const auto follow = [&](std::string_view begin, std::string_view end, bool MetaSwitchBtn::*flag) {
    events.StartListening(begin, this, [this, flag] { this->*flag = true; });
    events.StartListening(end, this, [this, flag] { this->*flag = false; });
  };
  follow(Events::UpgradeMainTowerPanelBeginDoAni, Events::UpgradeMainTowerPanelDoAniEnd,
         &MetaSwitchBtn::_isUpgradeMainTowerPanelDoAniIng);
  follow(Events::BeginBanClick, Events::EndBanClick, &MetaSwitchBtn::banClick);
  events.StartListening(Events::TrainingGroundComplete, this, &MetaSwitchBtn::RefreshShopEntryLockAndRedDotState);
}

void MetaSwitchBtn::InitInfo(const DataModule::GlobalMetaModuleInfo& metaModuleInfo) {
  _info = &metaModuleInfo;
  metaInfoId = _info->id;
  Object().SetName("MetaSwitchBtn" + metaInfoId);
  LabelText()->SetTerm(_info->name);
  LabelQuietText()->SetTerm(_info->name);
  auto* feature = FeatureUnlockEntityMetaSwitchBtn();
  feature->SetFeatureId(_info->redDotKey);
  // Tabs other than the shop's get their lock and badge through this callback too, despite the
  // name of the method it leads to.
  feature->RegisterFeatureStateChange(this, &MetaSwitchBtn::OnFeatureUnlockStateChanged);
  InitSpine().Forget();
  // The lobby begins with the battle's page.
  isSelected = metaInfoId == MetaIds::Battle;
  for (auto* part : {ObjectImgBG(), ObjectText()}) part->SetActive(isSelected);
  ObjectQuietText()->SetActive(!isSelected);
}

bool MetaSwitchBtn::IsShopLockedByTraining() {
  return GameModule::PlayerProgress::IsInTraining();
}

bool MetaSwitchBtn::IsShopEntryLockedByTraining() const {
  return metaInfoId == MetaIds::Shop && IsShopLockedByTraining();
}

void MetaSwitchBtn::RefreshShopEntryLockAndRedDotState() {
  const bool locked = IsShopEntryLockedByTraining();
  // Training locks the shop even when its feature is unlocked; for other tabs the feature alone
  // decides.
  ObjectLock()->SetActive(locked || !FeatureUnlockEntityMetaSwitchBtn()->IsUnlock());
  const std::string badge = locked ? "" : _info->redDotKey;
  // The badge is touched only when its name changes, so repeated refreshes don't set it up again.
  if (auto* dot = BadgeButtonIcon(); dot->BadgeName != badge) dot->UpdateBadgeName(badge);
}

void MetaSwitchBtn::UpdateSelected(std::string_view selectedId) {
  constexpr float kSeconds = 0.35f, kUp = 1.08f, kDown = 0.92f, kLow = 0.8f;
  const bool selected = selectedId == metaInfoId;
  // Tabs that were quiet and stay quiet are left alone. One that is marked again plays its
  // animation anew.
  if (selected || isSelected) PlaySpine(selected);
  isSelected = selected;
  // Tweens still running from the last change would write to the same icon and background as the
  // new ones.
  for (engine::Tween* tween : {&iconMove_, &iconScale_, &backWidth_, &backHeight_}) tween->Kill();
  const float height = !selected ? 0 : IsNewArt() ? 80 : 60;
  iconMove_ = engine::MoveRectTo(ObjectIcon(), {0, height}, kSeconds);
  iconScale_ = engine::ScaleTo(ObjectIcon(), selected ? kUp : kDown, kSeconds).SetEase(Ease::OutBack);
  backWidth_ = engine::ScaleXTo(ObjectImgBG(), selected ? kUp : 1, kSeconds);
  backHeight_ = engine::ScaleYTo(ObjectImgBG(), selected ? 1 : kLow, kSeconds);
  for (auto* part : {ObjectImgBG(), ObjectText()}) part->SetActive(selected);
  ObjectQuietText()->SetActive(!selected);
}

void MetaSwitchBtn::OnButtonExtendMetaSwitchBtnClicked() {
  if (banClick) return;
  MetaSwitchBtnComponents::OnButtonExtendMetaSwitchBtnClicked();
  // This check follows the base's handling, so during these animations the tap still gets that,
  // but no event. A ban on clicks stops both.
  if (GameModule::GameReadyManager::Instance().isAnimation || _isUpgradeMainTowerPanelDoAniIng) return;
  if (metaInfoId == GameModule::MetaGameManager::Instance().CurrentId()) {
    constexpr float kSeconds = 0.4f, kMuch = 0.3f, kElasticity = 0.5f;
    constexpr int kVibrations = 5;
    punch_.Kill(true);
    // Back to plain size first, so a quick second tap doesn't punch from a scale caught in
    // mid-swing.
    ObjectIcon()->SetLocalScale(1);
    punch_ = engine::PunchScale(ObjectIcon(), {kMuch, kMuch, 1}, kSeconds, kVibrations, kElasticity);
  }
  // Sent for the page that is already shown as well, so listeners must expect a repeated id.
  EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, metaInfoId);
}

engine::Task<> MetaSwitchBtn::InitSpine() {
  auto data =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SkeletalData>(_info->spineIconPath());
  SkeletalSkeletonGraphicIcon()->SetData(std::move(data));
  SkeletalSkeletonGraphicIcon()->Play(0, _info->spineKey_jingzhi, true);
  // A mark set during loading found no state in PlaySpine and showed nothing; it is made good
  // here.
  if (isSelected) PlaySpine(true);
}

void MetaSwitchBtn::PlaySpine(bool isShow) {
  engine::Skeletal* icon = SkeletalSkeletonGraphicIcon();
  if (!icon->State()) return;
  if (!isShow) return icon->Play(0, _info->spineKey_jingzhi, false);
  // The first animation plays once, and its end starts the looping one, which runs while the tab
  // stays marked.
  icon->Play(0, _info->spineKey_dianji, false, [this, icon] { icon->Play(0, _info->spineKey_xunhuan, true); });
}

}  // namespace UIModule
