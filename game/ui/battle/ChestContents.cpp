/*
 * Splits the chest's reward text at the semicolons and gives each count to the card at the same
 * position, together with the id that stands there in kThings.
 */
#include "game/ui/battle/ChestContents.h"

#include <algorithm>

#include "game/data/records/UserBoxData.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

namespace UIModule {

void ShowChestContents(std::initializer_list<engine::SceneObject*> cells, const DataModule::UserBoxData& chest) {
  constexpr const char* kThings[] = {"20005", "20008", "20020", "20021", "20022", "20023"};
  const auto counts = ToolModule::StringTool::ToList(GameModule::BoxManager::Instance().GetBoxRewardUIText(chest), ';');
  std::size_t place = 0;
  for (engine::SceneObject* cell : cells) {
    // A cell needs both a count and an id. With four counts the fifth and sixth cells are hidden,
    // as place moves on only when a cell is filled.
    const bool known = place < std::min(counts.size(), std::size(kThings));
    cell->SetActive(known);
    if (!known) continue;
    // The text has signs and blanks in some places: "+40", "0 - 1", "+ 1 - 2".
    std::string count = counts[place];
    std::erase_if(count, [](char letter) { return letter == '+' || letter == ' '; });
    auto* item = cell->Get<RewardItemUI>();
    item->HideCountPrefix = true;
    item->UpdateInfo(std::make_shared<GameModule::RewardConfigSingle>(kThings[place++], std::vector{count}));
  }
}

}  // namespace UIModule
