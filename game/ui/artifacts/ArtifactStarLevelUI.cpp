/*
 * Shows a star level from 0 to 30 as lit slots and lets the slot that comes next pulse.
 * SetStarLevel sets the slots and starts the pulse or leaves a running one alone; disabling pauses
 * it and enabling resumes it. PlayStarUpgradeAnim ends the pulse before it flashes, so
 * SetStarLevel has to be called afterwards to bring it back. Slots that the scene does not have
 * are skipped.
 */
#include "game/ui/artifacts/ArtifactStarLevelUI.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/tween/SceneTweens.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ArtifactStarLevelUI);

namespace UIModule {

engine::Image* ArtifactStarLevelUI::Slot(const char* kind, int number) const {
  // Names in the scene count from 1: number 13 is slot 2 of "Star3", as 13 / 6 is 2 and 13 % 6 is
  // 1.
  const engine::SceneObject* slot =
      Object().Find(engine::Format("Star{0}/{1}/{2}", number / SlotsPerStar + 1, kind, number % SlotsPerStar + 1));
  return slot ? slot->Get<engine::Image>() : nullptr;
}

void ArtifactStarLevelUI::SetStarLevel(int level, bool showNextTier) {
  level = std::clamp(level, 0, MaxLevel);
  engine::Image* next = nullptr;
  for (int number = 0; number < MaxLevel; ++number) {
    if (engine::Image* slot = Slot("CurrentLevel", number)) slot->Object().SetActive(number < level);
    engine::Image* marker = Slot("NextLevel", number);
    if (!marker) continue;
    // The level counts lit slots, so the slot with that index is the first unlit one. At 30 no
    // index matches and nothing pulses.
    const bool isNext = showNextTier && number == level;
    marker->Object().SetActive(isNext);
    if (isNext) next = marker;
  }
  // A repaint at the same level lets the pulse run on instead of jumping back to its start.
  if (next && next == _nextTierImg.Get() && _nextTierSeq.IsActive()) return;
  StopNextTierTween();
  if (!next) return;
  constexpr float kFade = 0.6f, kPale = 0.3f, kPause = 1;
  const auto fade = [next](float from, float to) {
    return engine::Tween::Value(
        from, to, kFade, [next](float alpha) { next->SetAlpha(alpha); }, next);
  };
  // Needed again although the loop switched it on: StopNextTierTween hides the former marker,
  // which may be this very one.
  next->Object().SetActive(true);
  next->SetAlpha(1);
  _nextTierImg = next;
  _nextTierSeq = engine::Sequence::Make(next).Append(fade(1, kPale)).Append(fade(kPale, 1)).AppendInterval(kPause);
  _nextTierSeq.SetLoops(-1);
}

void ArtifactStarLevelUI::StopNextTierTween() {
  _nextTierSeq.Kill();
  if (engine::Image* marker = _nextTierImg.Get()) {
    // The kill can leave the marker half faded, so its full alpha is restored for the next use.
    marker->SetAlpha(1);
    marker->Object().SetActive(false);
  }
  _nextTierImg = nullptr;
}

void ArtifactStarLevelUI::OnEnabled() {
  ArtifactStarLevelUIComponents::OnEnabled();
  _nextTierSeq.Play();
}
void ArtifactStarLevelUI::OnDisabled() {
  ArtifactStarLevelUIComponents::OnDisabled();
  _nextTierSeq.Pause();
}

engine::Task<> ArtifactStarLevelUI::PlayStarUpgradeAnim(int oldLevel) {
  constexpr float kPunch = 0.4f, kStrength = 0.5f;
  // Counted from 0, the old level is the index of the slot just won: from 12 to 13 it is index 12,
  // the first slot of the third star.
  engine::Image* flash = Slot("StarUpgrade", std::clamp(oldLevel, 0, MaxLevel - 1));
  if (!flash) co_return;
  StopNextTierTween();
  engine::SceneObject& element = flash->Object();
  element.SetActive(true);
  element.SetLocalScale(1);
  flash->SetAlpha(1);
  co_await engine::PunchScale(&element, {kStrength, kStrength, kStrength}, kPunch, 1, 0);
  element.SetLocalScale(1);
  element.SetActive(false);
}

}  // namespace UIModule
