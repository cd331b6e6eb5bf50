/*
 * Shows one player level with its gift and lets the player claim it. Refresh works out isUnlock
 * and isGetReward, from which the lock, the picture or chest and the rocking all follow. For a
 * level just reached, Refresh is called with isUpgrad so that it still looks locked, and
 * UpgradeRefresh then plays the opening. A tap claims only in the state that CanClaim describes
 * and refreshes the item afterwards.
 */
#include "game/ui/progress/UpgradeRewardsItem.h"

#include "engine/tween/SceneTweens.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/PropDetailsManager.h"

PANEL_CLASS(UIModule, UpgradeRewardsItem);

namespace UIModule {

using engine::Ease;
using GameModule::UpgradeRewardManager;

namespace {

constexpr const char* kCard = "1";

// Turns around the z axis only, in the plane of the screen.
engine::Tween Turn(engine::SceneObject* element, float degrees, float seconds) {
  return engine::TurnLocalTo(element, {0, 0, degrees}, seconds);
}

}  // namespace

bool UpgradeRewardsItem::IsStart() const {
  return _data->id == "1";
}

void UpgradeRewardsItem::Refresh(const DataModule::GlobaUpgradeReward& data, bool isUpgrad) {
  // Only the address is kept for later taps, so the row has to outlive its use here.
  _data = &data;
  // At player level 5 the row "7" stays locked and "5" is open, unless isUpgrad holds it back. The
  // first level is both open and claimed, so CanClaim is false for it.
  isUnlock = IsStart() || (!isUpgrad && GameModule::UserResourcesManager::Instance().ExpLevel() >= ToInt(data.id));
  isGetReward = IsStart() || UpgradeRewardManager::Instance().IsGetLevelReward(data.id);
  LabelLevel()->SetText(data.id);
  ObjectUnlock()->SetActive(isUnlock);
  ObjectLock()->SetActive(!isUnlock);
  ObjectLockIcon()->SetActive(!isUnlock);
  // UpgradeRefresh leaves the icon faded out, and may be stopped while it is turned; both are
  // undone here.
  ObjectLockIcon()->SetLocalEuler({});
  ImageLockIcon()->SetAlpha(1);
  ObjectIsGet()->SetActive(isUnlock && isGetReward && !IsStart());
  ShowReward();
  PlayTween();
}

void UpgradeRewardsItem::ShowReward() {
  // Three cases: the first level has a fixed picture, a card uses the gift's icon, and the rest is
  // a chest with an animation.
  const bool card = _data->type == kCard, chest = !card && !IsStart();
  const auto* reward = IsStart() ? nullptr : UpgradeRewardManager::GiftOf(*_data);
  LabelRewardName()->SetTerm(IsStart() ? "ArenaUIBGItemSatrtText" : UpgradeRewardManager::GiftName(*_data));
  ObjectCardHint()->SetActive(card && !IsStart());
  ObjectRewardIcon()->SetActive(!chest);
  ObjectRewardSpine()->SetActive(chest && reward);
  if (!chest) {
    ShowPicture(ImageRewardIcon(), IsStart() ? Here("01FirstBundle/Sprites/MetaModule/icon_BF_zjm_Meta_1.png",
                                                    "SpritesBundleNew/Common/zhujiemian_zhandou.png")
                                   : reward  ? reward->IconSpritePath(-1)
                                             : std::string())
        .Forget();
  } else if (reward) {
    const char* clip = !isUnlock ? "dj" : isGetReward ? "ylq" : "klq";
    // The cast relies on each gift that is not a card being a box.
    const std::string path = static_cast<const DataModule::GlobalBoxInfo*>(reward)->CloseSpinePath();
    // Path and clip together form the key, so the same chest in the same state keeps playing
    // instead of starting over.
    if (std::exchange(chest_, path + clip) == path + clip) return;
    SkeletalRewardSpine()->SetKey(path);
    SkeletalRewardSpine()->SetClip(clip);
  }
}

// What can be claimed rocks.
void UpgradeRewardsItem::PlayTween() {
  constexpr float kAngle = 10, kSeconds = 0.4f;
  ObjectRedDot_UI()->SetActive(CanClaim());
  // Already rocking: a further Refresh must not make it jump back to the start.
  if (CanClaim() && getRwardTween.IsActive()) return;
  getRwardTween.Kill();
  // It starts at -10 degrees and swings to 10 and back, 0.4 seconds each way, without end. If
  // nothing can be claimed it is set upright.
  ObjectRewardIcon()->SetLocalEuler({0, 0, CanClaim() ? -kAngle : 0});
  if (!CanClaim()) return;
  getRwardTween = Turn(ObjectRewardIcon(), kAngle, kSeconds)
                      .SetEase(Ease::InOutSine)
                      .SetLoops(-1, engine::TweenLoop::Yoyo)
                      .SetOwner(this);
}

// The lock turns to -40, 40 and 0 degrees and fades; after 1.4 seconds the open look replaces it,
// and the level badge swells and shrinks until 1.8. Only the look changes: isUnlock keeps its
// value until the next Refresh.
engine::Task<> UpgradeRewardsItem::UpgradeRefresh() {
  constexpr float kPause = 0.6f, kAngle = 40, kShort = 0.1f, kStep = 0.2f, kLong = 0.3f, kSwollen = 1.2f;
  engine::Sequence show = engine::Sequence::Make(this);
  show.AppendInterval(kPause)
      .Append(Turn(ObjectLockIcon(), -kAngle, kLong))
      .Append(Turn(ObjectLockIcon(), kAngle, kStep))
      .Append(Turn(ObjectLockIcon(), 0, kShort))
      .Append(engine::Tween::To(ImageLockIcon(), engine::Graphic::kAlpha, {0}, kStep))
      .AppendCall([this] {
        ObjectUnlock()->SetActive(true);
        ObjectLock()->SetActive(false);
      })
      .Append(engine::ScaleTo(ObjectLevelBg(), kSwollen, kStep))
      .Append(engine::ScaleTo(ObjectLevelBg(), 1, kStep));
  co_await show;
}

void UpgradeRewardsItem::OnDisabled() {
  UpgradeRewardsItemComponents::OnDisabled();
  // The rocking has no end of its own, so it is stopped here; the next Refresh starts it again if
  // the gift is still to be claimed.
  getRwardTween.Kill();
}

void UpgradeRewardsItem::OnButtonExtendRewardClicked() {
  UpgradeRewardsItemComponents::OnButtonExtendRewardClicked();
  // There is no row before the first Refresh, and the first level has no gift to claim or explain.
  if (!_data || IsStart()) return;
  if (!CanClaim())
    return PropDetailsManager::Instance().ShowDetails(ObjectRewardIcon(), UpgradeRewardManager::GiftOf(*_data));
  UpgradeRewardManager::Instance().RewardsPreviewPanelGetLevelReward(*_data);
  // Reads the claim state anew, on which the red dot, the rocking and the chest's clip depend.
  Refresh(*_data, false);
}

}  // namespace UIModule
