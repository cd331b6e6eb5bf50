/*
 * Shows the contents of a pack, reading its arguments by their types. A string at place 0 is the
 * title and moves the rewards to place 1, and a bool at the end picks the grid.
 * CollectRewardDetails turns any accepted form of rewards into one flat list, from which Show
 * sizes the scroll view and fills one of two contents.
 */
#include "game/ui/lobby/RewardDetailsPanel.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, RewardDetailsPanel);

namespace UIModule {

using GameModule::RewardConfig;
using UIFramework::PanelArgs;
using Entries = std::vector<RewardConfig::Entry>;

namespace {

// Whatever kind of rewards stands at the place; those that no table knows are left out.
Entries CollectRewardDetails(const PanelArgs& args, int place) {
  Entries all;
  const auto add = [&](const Entries& entries) {
    std::ranges::copy_if(entries, std::back_inserter(all), [](const auto& entry) { return entry && entry->Info; });
  };
  // An argument has one type, so at most one of these tests holds, and an unknown type gives an
  // empty list. Rewards written as a string need a title before them, since a string at place 0 is
  // taken for the title.
  if (args.Has<std::string>(place)) add(RewardConfig(args.Text(place), {}).RewardAssetList);
  if (args.Has<RewardConfig>(place)) add(args.Get<RewardConfig>(place).RewardAssetList);
  if (args.Has<RewardConfig::Entry>(place)) add({args.Get<RewardConfig::Entry>(place)});
  if (args.Has<Entries>(place)) add(args.Get<Entries>(place));
  if (args.Has<std::vector<RewardConfig>>(place)) {
    for (const auto& rewards : args.Get<std::vector<RewardConfig>>(place)) add(rewards.RewardAssetList);
  }
  return all;
}

}  // namespace

void RewardDetailsPanel::OnCreated() {
  SetTweenRoot(ObjectImgBg());
}

engine::Task<> RewardDetailsPanel::Show(PanelArgs args) {
  // The arguments are passed on as a copy, because they are still read below.
  co_await RewardDetailsPanelComponents::Show(args);
  const bool titled = args.Has<std::string>(0);
  const std::string title = titled ? args.Text(0) : "";
  LabelTxtTitle()->SetText(engine::IsBlank(title) ? GetLocalization(StrConstants::LocTermKeys::ShopPanel_Contains)
                                                  : title);
  const Entries rewards = CollectRewardDetails(args, titled ? 1 : 0);
  const int last = args.Count() - 1;
  const bool useBoxDisplay = args.Has<bool>(last) && args.Get<bool>(last);

  constexpr int kItemsPerRow = 4, kMostRows = 4;
  constexpr float kRow = 187, kLine = 216, kMost = 6 * kLine;
  const auto count = static_cast<int>(rewards.size());
  // Five rewards need 2 rows, so the grid is 374 high. None still gives one row, and from 17 on it
  // stays at 4 rows, 748, and the rest is reached by scrolling.
  const int rows = std::clamp((count + kItemsPerRow - 1) / kItemsPerRow, 1, kMostRows);
  const float height =
      useBoxDisplay ? kRow * static_cast<float>(rows) : std::min(kLine * static_cast<float>(count), kMost);
  ObjectScrollView()->SetRectSize({ObjectScrollView()->RectSize().x, height});
  ObjectContent()->SetActive(useBoxDisplay);
  ObjectContentB()->SetActive(!useBoxDisplay);
  // The two contents share one scroll view, which must be given the visible one or it would move
  // the hidden one.
  ScrollRectScrollView()->SetContent(useBoxDisplay ? ObjectContent() : ObjectContentB());
  const auto fill = [](RewardItemUI& cell, const RewardConfig::Entry& reward) { cell.UpdateInfo(reward); };
  if (useBoxDisplay) {
    UIFramework::FillCells<RewardItemUI>(ObjectContent(), rewards, fill);
  } else {
    const auto lines = UIFramework::ShowChildren(ObjectContentB(), rewards.size());
    for (std::size_t i = 0; i < lines.size(); ++i) {
      fill(*lines[i]->GetBelow<RewardItemUI>(true), rewards[i]);
      lines[i]->Find("Name")->Get<engine::Label>()->SetTerm(rewards[i]->Info->Name());
    }
  }
  // Comes last, when size and content are settled, so that the place from an earlier opening does
  // not remain.
  ScrollRectScrollView()->SetPosition({0, 1});
}

}  // namespace UIModule
