#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/BigInt.h"
#include "engine/task/Waits.h"
#include "engine/tween/Tween.h"
#include "game/ui/bindings/PropLotteryPanelComponents.h"

namespace GameModule {
struct RewardConfig;
}

namespace UIModule {

class PropLotteryItem;

// What a summon brought. Opened with the rewards and whether they are a hundred.
class PropLotteryPanel : public PropLotteryPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  void OnButtonExtendConfirmBtnClicked() override;
  void OnButtonExtendBtnGemSummonClicked() override;
  void OnButtonExtendBtnSummonDesClicked() override;
  void OnButtonExtendSkipClicked() override { skipped_ = true; }

 private:
  void MakeCells(const GameModule::RewardConfig& rewards);
  // One after the other; the others wait for a rare one. Over when all stand there.
  engine::Task<> Reveal();
  void Finish();
  // The bar of the summoning level, as it is, or as it grows to that. The old art also tells by how much.
  void UpdateArtifacts(bool grows);

  std::vector<engine::Ref<PropLotteryItem>> _propItemItemUis;
  bool canClose = false, _isHundredSummon = false, skipped_ = false;
  engine::BigInt _summonExp;
  engine::Tween _tween, _tween2;
  engine::CancelSource showing_;
};

}  // namespace UIModule
