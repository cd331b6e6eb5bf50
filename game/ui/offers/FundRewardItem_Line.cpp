/*
 * Draws one level of a fund as a row. It picks the layout for two or three tracks, hands each
 * track to a FundRewardItem as far as there are cells, and sizes the line segments that join this
 * row to its neighbours.
 */
#include "game/ui/offers/FundRewardItem_Line.h"

#include <algorithm>

#include "game/data/records/FundData.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/FundRewardItem.h"
#include "game/ui/offers/OfferParts.h"

PANEL_CLASS(UIModule, FundRewardItem_Line);

namespace UIModule {

using GameModule::FundManager;
using OfferParts::Either;

void FundRewardItem_Line::UpdateInfo(const FundManager::FundLevelData& level,
                                     const std::shared_ptr<DataModule::FundData>& fund) {
  const bool isThree = level.allReward.size() > 2;
  // Two measures are used: activity against Need sets the lock sign, while the level number
  // against currentLevel sets the coloured line and the dimmed background.
  const bool isReached = fund->currentActivity >= level.Need, isBehind = level.Level <= fund->currentLevel;
  const int last = FundManager::Instance().GetMaxLevel(fund->fundType);
  engine::SceneObject* const two = Either(ObjectTotalItems2(), ObjectNewTotalItems2());
  engine::SceneObject* const three = Either(ObjectTotalItems3(), ObjectNewTotalItems3());
  two->SetActive(!isThree);
  three->SetActive(isThree);
  ObjectCurrentLevelLine()->SetActive(fund->currentLevel == level.Level);
  ObjectNotEnoughBG()->SetActive(fund->currentLevel < level.Level);

  const auto cells = (isThree ? three : two)->AllBelow<FundRewardItem>(true);
  std::size_t next = 0;
  for (const auto& [track, reward] : level.allReward) {
    // Tracks take the cells in the map's order, and tracks beyond the last cell are not shown.
    if (next < cells.size()) cells[next++]->UpdateInfo(track, level, fund);
  }
  // The way: through the level's sign, half of it up to the level before and half down to the next one; at its ends it
  // leaves the view. The rows tell where it has room.
  ObjectLineUp_Gray()->Parent()->SetRect(*(isThree ? three : two)->Find("Way")->Rect());
  constexpr float kEnd = 999;
  const float half = Object().RectSize().y / 2;
  // In a row 200 high with ten levels, level 1 gets 999 up and 100 down, and level 10 gets 100 up
  // and a grey 999 down. A fund with a single level counts as last, not as first.
  const bool isLast = level.Level == last, isFirst = level.Level == 1 && !isLast;
  for (const auto& [line, height] :
       {std::pair(ObjectLineUp_Gray(), isFirst ? kEnd : half), std::pair(ObjectLineDown_Gray(), isLast ? kEnd : half),
        std::pair(ObjectLineUp_Color(), isFirst ? kEnd : half), std::pair(ObjectLineDown_Color(), half)}) {
    line->SetRectSize({line->RectSize().x, height});
  }
  ObjectLineUp_Color()->SetActive(isBehind);
  ObjectLineDown_Color()->SetActive(isBehind);
  ObjectLevel_Lock()->SetActive(!isReached);
  ObjectLevel_Unlock()->SetActive(isReached);
  // The sign shows the activity needed, not the level's number.
  LabelLevelText()->SetText(std::to_string(level.Need));
}

}  // namespace UIModule
