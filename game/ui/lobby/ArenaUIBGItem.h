#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/ArenaUIBGItemComponents.h"

namespace DataModule {
struct GlobalArenaInfo;
struct UserArenaData;
}  // namespace DataModule

namespace UIModule {

// The arena that the player climbs, on the lobby's page for battles: its picture, how far it is complete, and what a
// battle is worth. While the player learns the game it shows how many lessons are left. Its button begins a battle.
class ArenaUIBGItem : public ArenaUIBGItemComponents {
 public:
  // An arena that is still closed opens.
  void InitInfo(std::shared_ptr<const DataModule::UserArenaData> data);
  // The button may stand elsewhere on the page.
  void SetStartButton(engine::SceneObject* button) { startBtn_ = button; }
  void UpdateUI();
  // What can still be won today.
  void UpdatePvpTextUI();
  // The trophies count from what is shown to what there are now. False when they are there at once: in the old art
  // those that complete the arena.
  bool TrophyProcessDoAni();
  // The coins fly away from where the old art promises them.
  void PulseReward(bool gems);
  // Whether it stands still, while nobody sees it.
  void SetResting(bool resting);

  // Nothing while rewards fly or a tutorial forbids it. `clicked` is called first, if anything happens.
  void StartBattle(const std::function<void()>& clicked);
  static void OpenTrophyRoad();

  void OnCreated() override;
  void OnTick() override;
  void OnButtonExtendBtnButtonArenaClicked() override;
  void OnButtonExtendStartBtnClicked() override;

 private:
  void ShowTraining();
  void ShowArena();
  // Only the old art has a look for a closed arena.
  void ShowLock();
  void ShowTrophies(int trophies);
  void MoveGently();
  void OnTrainingGroundComplete();
  // The arena has been completed: its reward is due, and the next one opens.
  void UpdateTrophyProgressUI(const std::string& arenaId);
  void CheckStayUnLocakArena();

  std::shared_ptr<const DataModule::UserArenaData> data;
  const DataModule::GlobalArenaInfo* arenaInfo = nullptr;
  engine::Ref<engine::SceneObject> startBtn_;
  engine::Tween floating_, breathing_, _tween;
  engine::Vec2 iconPlace_;
  std::string shownArena_;
  bool banClick = false, resting_ = false;
};

}  // namespace UIModule
