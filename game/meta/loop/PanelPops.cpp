/*
 * Keeps the panels that asked to open after a battle, sorted by type, and hands those that fit
 * this battle to GiftPackageManager in the order of their registration.
 */
#include "game/meta/loop/PanelPops.h"

#include <algorithm>

#include "game/meta/loop/GiftPackageManager.h"

namespace GameModule {

void PanelPops::RegisterPanelPop(GameEndPanelPopType type, std::function<bool(bool isVictory)> showPanel,
                                 std::string panelPath, std::function<engine::Task<>()> showTask,
                                 std::string panelGroupName) {
  pops_[type].push_back({std::move(showPanel), std::move(panelPath), std::move(showTask), std::move(panelGroupName)});
}

int PanelPops::BattleEnd::Queue(GameEndPanelPopType type, int priority) {
  int queued = 0;
  for (const Pop& pop : PanelPops::Instance().pops_[type]) {
    const bool grouped = !pop.group.empty();
    // showPanel is asked before the group is looked at, so it runs even when the group is taken.
    // groups_ belongs to the BattleEnd: a group used for one type also blocks later types queued
    // through the same object.
    if (!pop.showPanel(isVictory_) || (grouped && std::ranges::find(groups_, pop.group) != groups_.end())) continue;
    GiftPackageManager::Instance().AddGiftPackageNotPlay(pop.panelPath, priority, pop.showTask);
    if (grouped) groups_.push_back(pop.group);
    ++queued;
  }
  return queued;
}

}  // namespace GameModule
