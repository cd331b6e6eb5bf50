/*
 * Shows one fund with its texts, track prices, reward totals, tabs and a scrolling list of levels.
 * Show stores the tabs and the placement, then passes its arguments on to UpdateInfo, which can
 * also be called alone to switch funds. UpdateInfo rebuilds allFundLevelData first, because the
 * totals, the list's item callback and the starting place all read it.
 */
#include "game/ui/offers/FundPanel.h"

#include <algorithm>

#include "game/core/tools/RichTextExtend.h"
#include "game/data/records/FundData.h"
#include "game/data/tables/FundIAPInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/FundRewardItem_Line.h"
#include "game/ui/offers/OfferParts.h"
#include "game/ui/offers/SwitchFundBtn.h"
#include "game/ui/shop/BFIAPButton.h"

PANEL_CLASS(UIModule, FundPanel);

namespace UIModule {

using DataModule::FundData;
using DataModule::FundItem;
using OfferParts::Either;

void FundPanel::OnCreated() {
  SetTweenRoot(ObjectRoot());
}

engine::Task<> FundPanel::Show(PanelArgs args) {
  co_await FundPanelComponents::Show(args);
  using Types = const std::vector<FundManager::FundType>*;
  // The tab list arrives as a pointer and is copied, so the panel does not depend on the caller's
  // vector later.
  allFundTypes = args.Has<Types>(2) ? *args.Get<Types>(2) : std::vector<FundManager::FundType>();
  _placement = OfferParts::PlacementOf(args, 3);
  UpdateInfo(args);
}

void FundPanel::UpdateInfo(const PanelArgs& args) {
  FundPanelComponents::UpdateInfo(args);
  // With fewer than two arguments the stored fund and levels are kept, and the panel is redrawn
  // from their present state.
  if (args.Count() > 1) {
    fundData = args.Get<std::shared_ptr<FundData>>(0);
    _levelDataDict = args.Get<const FundManager::Levels*>(1);
  }
  if (!fundData || !_levelDataDict) return;
  const auto* info = FundManager::Instance().GetFundIAPInfo(fundData->fundType);
  LabelTitle()->SetTerm("FundSystem_" + std::string(engine::EnumName(fundData->fundType)));
  LabelFundIntroduction()->SetTerm(info->fundIntroduction);
  LabelCurrentActivity()->SetText(GetLocalization(info->currentActivityIntroduction, fundData->currentActivity));
  allFundLevelData.clear();
  // These are pointers into the map behind _levelDataDict. That map has to outlive them, and its
  // entries must not move while the panel uses them.
  for (const auto& [number, level] : *_levelDataDict) allFundLevelData.push_back(&level);
  ShowTracks();
  ShowTotals();
  SetFundBtn();

  // A blank item stands before the levels and behind them.
  engine::LoopList* list = LoopListScrollView();
  // Ten levels give twelve items: index 0 is the upper blank, 1 to 10 are the levels and 11 is the
  // lower blank.
  const int count = static_cast<int>(allFundLevelData.size()) + 2;
  if (!list->IsInit()) {
    // The callback is set once. It reads the members when called, so it serves whichever fund is
    // shown later.
    list->Init(count, [this](int index) { return OnGetItemByIndex(index); });
  } else {
    list->SetCount(count, list->Count() == count);
  }
  constexpr float kBelowTop = 300, kSeconds = 0.2f;
  list->MoveTo(PlaceToShow(), kBelowTop, kSeconds);
  ShowPicture(ImageBG(), info->BgIconPath()).Forget();
}

// Levels have to be in ascending order, because the walk stops at the first one above
// currentLevel. With levels 1 to 5 and currentLevel 3, something claimable at level 2 gives place
// 1; with nothing claimable the walk ends at place 2. If no level is reached, the result is 0.
int FundPanel::PlaceToShow() const {
  int place = 0;
  for (std::size_t i = 0; i < allFundLevelData.size(); ++i) {
    const int level = allFundLevelData[i]->Level;
    if (level > fundData->currentLevel) break;
    place = static_cast<int>(i);
    if (std::ranges::any_of(fundData->fundItem, [&](const auto& track) { return track->CanClaim(level); })) break;
  }
  return place;
}

engine::SceneObject* FundPanel::OnGetItemByIndex(int index) {
  engine::LoopList* list = LoopListScrollView();
  if (index == 0) return list->New("SpaceUp");
  // The upper blank shifts the levels by one, so an index equal to the number of levels is still
  // the last level and the next one is the lower blank.
  if (index > static_cast<int>(allFundLevelData.size())) return list->New("SpaceDown");
  engine::SceneObject* item = list->New(Here("FundRewardItem_Line", "NewFundRewardItem_Line"));
  item->Get<FundRewardItem_Line>()->UpdateInfo(*allFundLevelData[static_cast<std::size_t>(index - 1)], fundData);
  return item;
}

// A track's name, and its price until it is bought. The free one has none.
void FundPanel::ShowTracks() {
  const auto tracks = FundManager::Instance().GetFundIAPInfo(fundData->fundType)->GetAllIAPID();
  const bool isThree = tracks.size() > 2;
  engine::SceneObject* const two = Either(ObjectTotalItems2(), ObjectNewTotalItems2());
  engine::SceneObject* const three = Either(ObjectTotalItems3(), ObjectNewTotalItems3());
  two->SetActive(!isThree);
  three->SetActive(isThree);
  const auto buttons = (isThree ? three : two)->AllBelow<BFIAPButton>(true);
  // Tracks and buttons are paired by position, and the shorter of the two lists sets the limit.
  for (std::size_t i = 0; i < std::min(tracks.size(), buttons.size()); ++i) {
    const auto track = fundData->GetFundItem(tracks[i]);
    // A track for which the fund has no record is not offered either, and its button is hidden.
    const bool isForSale = tracks[i] != FundItem::kFree && track && !track->hadBuy;
    buttons[i]->Object().SetActive(isForSale);
    if (isForSale) buttons[i]->Init(tracks[i], {}, _placement);
  }
  // In the new art a track's name is larger when no price stands below it.
  if (!IsNewArt()) return;
  const auto size = [&](engine::Label* title, std::size_t track, float forSale, float bought) {
    // This reads the button states set by the loop above, so the sizes have to be chosen after it.
    // A two-track fund's second title gets 50 with a price below it and 60 without.
    title->SetSize(track < buttons.size() && buttons[track]->Object().ActiveSelf() ? forSale : bought);
  };
  if (!isThree) return size(LabelTotalItems2_Title2(), 1, 50, 60);
  size(LabelTotalItems3_Title2(), 1, 38, 43.9f);
  size(LabelTotalItems3_Title3(), 2, 38, 47);
}

// Everything that the fund holds, on all tracks.
void FundPanel::ShowTotals() {
  engine::OrderedMap<std::string, int> totals;
  for (const auto* level : allFundLevelData) {
    for (const auto& [track, reward] : level->allReward) {
      const GameModule::RewardConfig rewards = level->GetReward(track);
      for (const auto& entry : rewards.RewardAssetList) {
        // Amounts are added up by id over all levels and tracks: 100 at one level and 200 at
        // another show as 300. Entries without Info have no id to count under and are skipped.
        if (entry->Info) totals[entry->Info->Id()] += ToInt(entry->Num);
      }
    }
  }
  std::string text;
  for (const auto& [id, count] : totals) {
    text += " " + ToolModule::RichTextExtend::GetSpriteString(id) + (IsNewArt() ? "" : " ") + std::to_string(count);
    const bool isFirst = id == totals.begin()->first;
    // In the new art the card fund's first total gets a line to itself.
    if (IsNewArt() && isFirst && fundData->fundType == FundManager::FundType::CardFund) text += "\n";
  }
  LabelTotalGemsNumber()->SetText(text);
}

void FundPanel::SetFundBtn() {
  UIFramework::FillCells<SwitchFundBtn>(
      ObjectSwitchFundBtns(), allFundTypes,
      [this](SwitchFundBtn& tab, FundManager::FundType type) { tab.UpdateInfo(type, type == fundData->fundType); });
}

}  // namespace UIModule
