/*
 * Ties three rarities to the events that announce a chosen id, and draws a chosen card or
 * artifact. The drawing adapts to the kind of cell found, so callers need not know which art is in
 * use.
 */
#include "game/ui/offers/Choice.h"

#include "game/core/constants/Events.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/shop/ImgIAPCardItem.h"

namespace UIModule {

using DataModule::RareLevel;
using StrConstants::Events;

const Choice Choice::kAll[3] = {{RareLevel::SSSR, Events::RefreshCustomSeletSSSR},
                                {RareLevel::SSR, Events::RefreshCustomSeletSSR},
                                {RareLevel::SR, Events::RefreshCustomSeletSR}};

const Choice* Choice::Of(RareLevel rare) {
  for (const Choice& choice : kAll) {
    if (choice.rare == rare) return &choice;
  }
  // Callers have to check for null, since rarities outside the table have no event.
  return nullptr;
}

std::string Choice::Part(const std::string& id, int count, bool isCard) {
  return (isCard ? "Card:" : "Prop:") + id + "," + std::to_string(count);
}

void Choice::Show(ImgIAPCardItem& cell, const std::string& id, int count, bool isCard, bool opensAgain) {
  // The cell is built with a count of 1, and the real count is written as text afterwards.
  cell.Init(Part(id, 1, isCard), !isCard);
  cell.CustomSetCardAddNumTxt(count);
  cell.SetBtnToCanClick(opensAgain);
}

void Choice::Show(const engine::SceneObject& place, const std::string& id, int count, bool isCard) {
  // The return inside the loop fills the first such cell and ends the method. The loop below is
  // reached when there is none, and it fills all the reward cells it finds.
  for (ImgIAPCardItem* cell : place.AllBelow<ImgIAPCardItem>(true)) return Show(*cell, id, count, isCard, true);
  for (RewardItemUI* cell : place.AllBelow<RewardItemUI>(true)) {
    cell->showPropDetails = false;
    cell->UpdateInfo(std::make_shared<const GameModule::RewardConfigSingle>(id, std::vector{std::to_string(count)}));
  }
}

}  // namespace UIModule
