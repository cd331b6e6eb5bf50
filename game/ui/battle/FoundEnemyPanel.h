#pragma once

#include "game/battle/flow/BattleContext.h"
#include "game/ui/bindings/FoundEnemyPanelComponents.h"

namespace UIModule {

// From the start of a battle until its clock runs: an opponent is sought and found, both sides are shown, and when the
// board stands, the clouds over it part. "CloseMatchPanel" tells that.
class FoundEnemyPanel : public FoundEnemyPanelComponents {
 public:
  void OnCreated() override;
  // The kind of battle, as a number.
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;

  void OnButtonExtendBannerParentClicked() override;
  void OnButtonExtendBtnTipLeftClicked() override;
  void OnButtonExtendBtnTipRightClicked() override;

 private:
  void MatchSuccess();
  void OnCreatMainTowerEnd();
  void EnemyTopUIUpdate();
  void EnemyUpdateUI();
  void PlayerUpdateUI();
  // What both have staked, where anything is.
  void SetBetUI();

  void ShowSearching(bool searching);
  // What tells that it still looks: light over the banner in the old art, dots in the new one.
  void SweepStripes(float step);
  void CountDots(float step);
  engine::Task<> Reveal();

  // --- The end
  engine::Task<> CountDownAndClosePanel();
  engine::Task<> CutDown();
  void CloudInit();
  engine::Task<> CloudsAnima();
  engine::Task<> CloseBattleBanner();
  engine::Task<> PullInAnimation();
  // The first battle of a season begins among its monuments. False where it does not.
  bool HasSeasonIntro() const;
  static engine::Task<bool> PlaySeasonBTestIntroAnimation();

  // --- Tips
  void SetTip();
  void ClearTips();
  void ShowTip(int step);
  // From 0, the first, to 1.
  float PlaceOfTip() const;

  GameModule::GameType gameType = GameModule::GameType::PVP;
  int playerBetNum = 0;
  // An opponent is sought, and one has been found.
  bool matching_ = false, matched_ = false;
  bool isCreatMainTowerEnd = false, cloudAniIng = false;
  float angle_ = 0, dotTimer_ = 0, tipTimer_ = 0, stripeTimer_ = 1.2f;
  int dots_ = 0, index = 0, tipCount_ = 0;
  // The player reads them at leisure.
  bool noCarousel = false;
  engine::Vec2 topPlace_, botPlace_, loupePlace_;
  struct Layer {
    engine::SceneObject* clouds;
    float seconds, delay, x;
  };
  std::vector<Layer> layers_;
};

}  // namespace UIModule
