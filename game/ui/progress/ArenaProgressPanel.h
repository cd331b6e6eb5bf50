#pragma once

#include <memory>
#include <vector>

#include "game/ui/bindings/ArenaProgressPanelComponents.h"

namespace DataModule {
struct UserArenaData;
}

namespace UIModule {

// The road of the rules by which arenas pay for themselves; opened with the player's arenas.
class ArenaProgressPanel : public ArenaProgressPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void UpdateInfo(const PanelArgs& args) override;
  void OnButtonExtendBtnBackClicked() override;

 private:
  static int GetScrollIndex();
  engine::Task<> ScrollToItem(int index, bool follows);
  engine::Task<> PlayFollowAnimation(int index);
  // While a new arena is celebrated the road can neither be moved nor left.
  void ScrollRefreshState();

  std::vector<std::shared_ptr<DataModule::UserArenaData>> arenaDataList;
  // The arena to which a tap in the lobby leads, while the road opens; otherwise 0.
  int clicked_ = 0;
  // The bar of the arena that was just completed has still to grow.
  bool waits_ = false;
};

}  // namespace UIModule
