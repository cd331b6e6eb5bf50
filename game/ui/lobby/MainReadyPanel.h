#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/MainReadyPanelComponents.h"
#include "game/ui/framework/PanelInterfaces.h"

namespace GameModule {
struct RewardConfig;
}

namespace UIModule {

class ArenaUIBGItem;
class ChestSlotsView;
class MainReadyPanel_ActivityBtnRoot;
class OfferColumn;
class SeasonPassEntranceBtn;

// The lobby's page for battles: who the player is, the arena with the button that begins a battle, chests, offers. When
// the player comes back from a battle, what it brought flies from here to its counters.
class MainReadyPanel : public MainReadyPanelComponents, public UIFramework::IPanelOnOnSecondClick {
 public:
  // Brings everything up to date. While rewards are still to fly, level and trophies stay as they were.
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  // A second tap on the page's tab leads to the trophy road, in the old art.
  void PanelOnOnSecondClickInit() override;
  void OnSecondClick(int step) override;
  void OnHide() override {}

  void OnCreated() override;
  // For developers: K begins the introduction of the older artifacts, or of the clash in the old art; Z that of what is
  // new to players who know the game.
  void OnTick() override;
  void OnButtonExtendSettingsBtnClicked() override;
  void OnButtonExtendBtnClickClicked() override;
  void OnButtonExtendOpenUpgradeRewardsPreviewClicked() override;
  void OnButtonExtendStartBtnClicked() override;
  void OnButtonExtendWeeklyClashBtnClicked() override;

 private:
  // --- Who the player is
  void HeadShotClick(std::string id);
  void UpdatePlayerNameUI();
  void ChangeBanner();
  void ShowRank();

  // --- The arena
  void UpdateArenaInfo();
  // Arenas whose trophies are complete open the next one.
  void RefreshArenaUnlockState();

  // --- What opens in the course of the game
  void RefreshTrainingLockUI();
  void UpdateWeeklyClashActive();
  void UpdateSeasonPassEntranceBtnActive();
  void UpdateCountdown();
  void PlaceOffers();

  // --- After a battle
  engine::Task<> DoAnimation();
  engine::Task<> PlayRewards(const GameModule::RewardConfig& rewards);
  void FlyRewards(const GameModule::RewardConfig& rewards);
  engine::Task<> ExpCollectAni();
  // Takes the mask away and shows an arena that has opened.
  void EndAnimation();
  void CelebrateArena();
  // An arena whose opening is still to be shown; empty for none.
  void ArenaStays(const std::string& id);
  void GetNewCardPanelEnd();

  // --- The player's level
  void UpdateProgressBuUI();
  void ShowExp(int exp, int all);
  void UpdateLevelRewardIcon();

  bool MayLeave() const { return !isAnimationIng && !banClick; }

  // They stand elsewhere in each art.
  ArenaUIBGItem* card_ = nullptr;
  ChestSlotsView* chests_ = nullptr;
  std::vector<OfferColumn*> offers_;
  std::vector<engine::Vec2> offerPlaces_;
  // Only the old art has it; in the new one the clash has a button of its own.
  MainReadyPanel_ActivityBtnRoot* activities_ = nullptr;
  SeasonPassEntranceBtn* seasonPass_ = nullptr;
  // Rewards are still to fly, or an arena is still to open; taps forbidden by a tutorial.
  bool isAnimationIng = false, banClick = false;
  // An arena whose opening is still to be shown.
  std::string stayUnLoadArenaID;
  engine::Tween _tween;
  // When the trophy road was last left, in the game's seconds.
  double roadClosed_ = -1;
};

}  // namespace UIModule
