#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "game/meta/loop/MaskManager.h"
#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/bindings/NewAllNewArtifactViewComponents.h"

namespace UIModule {

// The artifacts' tab on the page of cards: all artifacts, and below them what summons more. Its older twin shows the
// same by the older rules.
class NewAllNewArtifactView : public NewAllNewArtifactViewComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;

  void OnButtonExtendTenSummonClicked() override;
  void OnButtonExtendOneHundredSummonClicked() override;
  void OnButtonExtendSummonIntroduceClicked() override;

 private:
  // Whatever happens within a frame, the list is filled once.
  void EventUpdateView() { listIsOld_ = true; }
  void ShowHint();
  void RefreshArtifactList(bool resetScrollPosition);
  // By the older rules an equipped artifact that isn't owned is replaced.
  static void SyncLegacyEquipState();
  engine::SceneObject* OnGetItem(int index);

  void InitSummonView();
  void RefreshSummonProgress();
  void TryGemSummon(bool isHundredSummon);
  void SummonAdCallBack();
  // The circle gathers light, and calls at its brightest. One at a time.
  void PlaySummonSequence(std::function<void()> onSummon);
  engine::Task<> PlaySummonSequenceAsync(std::function<void()> onSummon);
  void PlaySummonIdleAnimation();
  void MoveSummonAnimAfterBackground();

  std::vector<ArtifactLook::Artifact> _artifactDataList;
  bool listIsOld_ = false;
  std::optional<GameModule::MaskManager::Hold> mask_;
};

}  // namespace UIModule
