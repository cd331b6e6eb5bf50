/*
 * Shows one trait of an artifact as a lock, as its icon and text, or as a lock that springs open
 * to reveal them. Init sets the whole state anew and may be called while an earlier opening still
 * plays, so it stops that one first. The opening is a coroutine that waits on a token from
 * reveal_. The record, trait and level are kept for the button that leads to the forge.
 */
#include "game/ui/artifacts/ForgingDetailsItem.h"

#include <algorithm>

#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/records/UserPropData.h"
#include "game/data/tables/GlobalArtifactsForgeInfo.h"
#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ForgingDetailsItem);

namespace UIModule {

using GameModule::PropManager;

namespace {

constexpr const char *kLocked = "JT", *kOpens = "JS";
// By quality; the first is the lock's.
constexpr std::uint32_t kColours[] = {0xffffff, 0x77ee43, 0x4499ff, 0xcc66ff, 0xfeb801};

}  // namespace

void ForgingDetailsItem::Init(std::shared_ptr<DataModule::UserPropData> artifactData, std::string traitId,
                              int unlockLevel, bool playUnlockEffect) {
  _userData = std::move(artifactData);
  _currentTraitId = std::move(traitId);
  _unlockLevel = unlockLevel;
  const bool unlocked = _userData && _userData->level >= unlockLevel, reveals = unlocked && playUnlockEffect;
  // The old source is cancelled before it is replaced, so an opening still under way ends while
  // the next one gets a fresh token. Otherwise the old one could later hide the lock of a newly
  // shown trait.
  reveal_.Cancel();
  reveal_ = {};
  _unlockRevealTween.Kill();
  // A tween killed halfway leaves the element at some scale in between, so it is put back to 1.
  ObjectUnlock()->SetLocalScale(1);
  // For a reveal the trait stays hidden and the lock visible until PlayUnlockRevealEffect swaps
  // them.
  ObjectUnlock()->SetActive(unlocked && !reveals);
  ObjectLockSpine()->SetActive(!unlocked || reveals);
  ObjectLock()->SetActive(!unlocked);
  if (!unlocked) {
    LabelLock()->SetText(GetLocalization("NewArtifactPanel_UnlockLevel", unlockLevel));
    SkeletalLockSpine()->Play(0, kLocked, true);
    ShowPicture(ImageForgingDetailsItem(), ArtifactLook::TraitGround(0)).Forget();
    return;
  }
  const auto* trait =
      _currentTraitId.empty() ? nullptr : PropManager::Instance().GetArtifactTraitConfig(_currentTraitId);
  // The clamp keeps the index within kColours and off the lock's entry: a quality of 0 counts as
  // 1, and 6 counts as 4. Without a trait the ground is that of quality 1.
  const int quality = trait ? std::clamp(trait->Quality, 1, 4) : 1;
  ObjectIcon()->SetActive(trait);
  ShowPicture(ImageIcon(), trait ? trait->iconPath : "").Forget();
  LabelIntroduce()->SetText(trait ? PropManager::Instance().GetArtifactTraitDes(_currentTraitId) : "");
  LabelIntroduce()->SetColour(engine::Colour::Rgb(kColours[trait ? quality : 0]));
  ShowPicture(ImageForgingDetailsItem(), ArtifactLook::TraitGround(quality)).Forget();
  if (reveals) PlayUnlockRevealEffect().Forget();
}

engine::Task<> ForgingDetailsItem::PlayUnlockRevealEffect() {
  constexpr float kStart = 0.86f, kGrow = 0.22f;
  const engine::CancelToken token = reveal_.Token();
  engine::Skeletal* lock = SkeletalLockSpine();
  lock->Play(0, kOpens, false);
  // With an animation of 1 s the trait appears at 0.5 s, has grown by 0.72 s, and the lock goes at
  // 1 s. Without skeleton data both waits are 0.
  const double half = lock->Data() ? lock->Data()->Find(kOpens)->length / 2 : 0;
  co_await engine::Seconds(half, token);
  ObjectUnlock()->SetActive(true);
  ObjectUnlock()->SetLocalScale(kStart);
  _unlockRevealTween = engine::ScaleTo(ObjectUnlock(), 1, kGrow).SetEase(engine::Ease::OutBack);
  co_await engine::Seconds(half, token);
  ObjectLockSpine()->SetActive(false);
}

void ForgingDetailsItem::OnButtonExtendRefreshClicked() {
  ForgingDetailsItemComponents::OnButtonExtendRefreshClicked();
  if (_userData) ArtifactLook::OpenForge(_userData, _currentTraitId, _unlockLevel);
}

}  // namespace UIModule
