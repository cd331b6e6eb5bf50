#include "game/ui/cards/FetterIntroView.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/ui/cards/FetterShowCardItem.h"
#include "game/ui/cards/Synergies.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, FetterIntroView);

namespace UIModule {

using DataModule::DataManager;

void FetterIntroView::ShowIntro(const std::string& fetterBuffI2LocKey, const std::string& fetterActiveCount,
                                bool isFetter, engine::SceneObject* buttonRect, int fetterValue,
                                const std::string& titleDes) {
  button_ = buttonRect;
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
  // What one has comes first, the rarest before the others; in the old art all stand as in the table.
  if (SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest()) {
    std::ranges::stable_sort(_cardIds, std::greater(),
                             [&](const std::string& id) { return std::pair(isOwned(id), rows.Get(id).RareLevel()); });
  }
  const int count = static_cast<int>(_cardIds.size());
  if (LoopListScrollView()->IsInit()) return LoopListScrollView()->SetCount(count, false);
  LoopListScrollView()->Init(count, [this](int index) {
    engine::SceneObject* item = LoopListScrollView()->New(PathInArt("FetterShowCardItem", "FetterIntroItem"));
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
  constexpr float kEdge = 10, kAway = 20;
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
  float y = high.y + kAway + size.y;
  if (y + size.y > half.y - kEdge) y = low.y - kAway - size.y;
  const auto within = [](float value, float most) { return std::max(std::min(value, most), -most); };
  const engine::Vec2 most = half - size - engine::Vec2{kEdge, kEdge};
  Object().SetPosition(
      area.ToWorld({within((low.x + high.x) / 2, std::max(most.x, 0.f)), within(y, std::max(most.y, 0.f)), 0}));
}

void FetterIntroView::OnTick() {
  const bool opened = std::exchange(opened_, false);
  if (opened || !engine::Input::PointerPressed()) return;
  // In the old art only the list of cards can be touched without closing it.
  const bool isNewArt = SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest();
  const engine::SceneObject& kept = isNewArt ? Object() : LoopListScrollView()->Object();
  if (!engine::Panels::Contains(kept, engine::Input::PointerPosition())) HideIntro();
}

}  // namespace UIModule
