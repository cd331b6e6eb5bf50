#pragma once

#include <memory>

#include "game/ui/bindings/ArenaProgressItem_LineComponents.h"

namespace DataModule {
struct GlobalArenaInfo;
struct UserArenaData;
}  // namespace DataModule

namespace UIModule {

// An arena on the older road. The list uses it again for others.
class ArenaProgressItem_Line : public ArenaProgressItem_LineComponents {
 public:
  using Arena = std::shared_ptr<DataModule::UserArenaData>;
  using ArenaProgressItem_LineComponents::Show;

  void OnCreated() override;
  void Show(Arena arena);
  // As it was before the victory that completed the arena.
  void ShowBeforeVictory();
  // The arena that was just completed: its bar fills up to the next one, which then greets the player.
  engine::Task<> UpdateUIFollowAnimation();
  // The road was opened by a tap in the lobby, which leads to this arena: its bar fills, pictures and gifts pop up.
  void ClickAnimation(int arenaNumber);

  void OnButtonExtendBtnClaimCompleteRewardClicked() override;
  void OnButtonExtendBtnRewardOneClicked() override;
  void OnButtonExtendBtnRewardTwoClicked() override;
  void OnButtonExtendBtnRewardThereClicked() override;

 private:
  void UpdateInfo(const PanelArgs& args) override;
  // Whether one of the gifts can be chosen now; otherwise the player is told why.
  bool CanChoose() const;
  void Choose(int index);
  void ShowBar(float share);
  float ShareBeforeVictory() const;

  Arena data_;
  const DataModule::GlobalArenaInfo* arenaInfo = nullptr;
  bool follows_ = false;
};

}  // namespace UIModule
