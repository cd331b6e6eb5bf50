#include "game/ui/cards/FetterIntroView.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/ui/cards/FetterShowCardItem.h"
#include "game/ui/cards/Synergies.h"
#include "game/ui/framework/Cells.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, FetterIntroView);

namespace UIModule {

using DataModule::DataManager;

// From the window's edges.
constexpr float kEdge = 10;

void FetterIntroView::ShowIntro(const std::string& fetterBuffI2LocKey, const std::string& fetterActiveCount,
                                bool isFetter, engine::SceneObject* buttonRect, int fetterValue,
                                const std::string& titleDes, std::optional<engine::Vec2> pivot) {
  button_ = buttonRect;
  pivot_ = pivot;
  opened_ = true;
  Show({}).Forget();
  LabelTxtFetterTitle()->SetText(ToolModule::StringExtend::AddWord(titleDes, GetLocalization("Fetter_Synergies")));
  LabelIntroText()->SetText(ColourFetterLines(GetLocalization(fetterBuffI2LocKey), ToInt(fetterActiveCount), isFetter));
  ListCards(isFetter, fetterValue);
  PlaceSoon(++_positionRefreshToken).Forget();
}

void FetterIntroView::HideIntro() {
  ++_positionRefreshToken;
  if (IsShowing()) Hide();
}

void FetterIntroView::ListCards(bool isFetter, int fetterValue) {
  const auto& cards = DataManager::newUserData->playerCardData->userHeroCardDataDic;
  const auto isOwned = [&](const std::string& id) {
    const auto card = cards.Get(id);
    return card && card->IsUnlock();
  };
  _cardIds.clear();
  const auto& rows = DataManager::GlobalInfo->heroCardInfos;
  for (const auto& row : rows) {
    if ((isFetter ? row.cardFetters : row.atkType) == std::to_string(fetterValue)) _cardIds.push_back(row.id);
  }
  // The old art shows all at once, as in the table.
  if (ObjectFetterCardShowImgRoot()) {
    return UIFramework::FillCells<FetterShowCardItem>(
        ObjectFetterCardShowImgRoot(), _cardIds,
        [](FetterShowCardItem& cell, const std::string& id) { cell.Init(id); });
  }
  // What one has comes first, the rarest before the others.
  std::ranges::stable_sort(_cardIds, std::greater(),
                           [&](const std::string& id) { return std::pair(isOwned(id), rows.Get(id).RareLevel()); });
  const int count = static_cast<int>(_cardIds.size());
  if (LoopListScrollView()->IsInit()) return LoopListScrollView()->SetCount(count, false);
  LoopListScrollView()->Init(count, [this](int index) {
    engine::SceneObject* item = LoopListScrollView()->New("FetterIntroItem");
    item->Get<FetterShowCardItem>()->Init(_cardIds[static_cast<std::size_t>(index)]);
    return item;
  });
}

// Its size follows from what it holds, which may still change in the next frame.
engine::Task<> FetterIntroView::PlaceSoon(int token) {
  Place();
  co_await engine::NextFrame();
  if (token == _positionRefreshToken) Place();
}

void FetterIntroView::Place() {
  const auto* canvas = Object().GetAbove<engine::Canvas>();
  if (!button_ || !canvas) return;
  engine::Panels::Layout();
  const engine::SceneObject& area = canvas->Object();
  const engine::Vec2 size = Object().RectSize() / 2;
  // In a wide window it stays beside what it tells of, in the page's column.
  engine::Vec2 half = area.RectSize() / 2;
  half.x = std::min(half.x, canvas->Page() / 2);
  const auto corners = button_->WorldCorners();
  const engine::Vec3 low = area.ToLocal(corners[0]), high = area.ToLocal(corners[2]);
  const engine::Vec2 at = PlaceBeside({low.x, low.y}, {high.x, high.y}, size, half);
  // All of it is seen.
  const auto within = [](float value, float most) {
    return std::clamp(value, -std::max(most, 0.f), std::max(most, 0.f));
  };
  Object().SetPosition(area.ToWorld({within(at.x, half.x - size.x - kEdge), within(at.y, half.y - size.y - kEdge), 0}));
}

// Where its middle would be, given the button's corners and half the sizes of bubble and window.
engine::Vec2 FetterIntroView::PlaceBeside(engine::Vec2 low, engine::Vec2 high, engine::Vec2 size,
                                          engine::Vec2 window) const {
  constexpr float kAway = 20;
  const engine::Vec2 middle = (low + high) / 2;
  if (pivot_) return middle + size * (engine::Vec2{1, 1} - *pivot_ * 2);
  // Behind the upper or right edge; without room there before the other one, in the old art in the middle at last.
  const auto beside = [&](float low, float high, float size, float window) {
    if (high + kAway + 2 * size <= window - kEdge) return high + kAway + size;
    const bool hasRoom = low - kAway - 2 * size >= kEdge - window;
    return hasRoom || IsNewArt() ? low - kAway - size : (low + high) / 2;
  };
  return {IsNewArt() ? middle.x : beside(low.x, high.x, size.x, window.x), beside(low.y, high.y, size.y, window.y)};
}

void FetterIntroView::OnTick() {
  const bool opened = std::exchange(opened_, false);
  if (opened || !engine::Input::PointerPressed()) return;
  if (!IsNewArt() || !engine::Panels::Contains(Object(), engine::Input::PointerPosition())) HideIntro();
}

}  // namespace UIModule
