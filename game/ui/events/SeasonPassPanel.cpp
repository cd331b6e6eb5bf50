/*
 * Runs the season pass screen: the hero's pictures, the level progress, the offer of the paid
 * track, a list of levels and a preview of a coming tenth-level reward. Show sets the placement
 * and the scroll flag, then UpdateInfo keeps the FundData and levels it is given and repaints; a
 * call with fewer arguments works on the kept ones. OnTick renews the countdown and lets the
 * preview follow the scrolling. claimed_ joins the claim event to UpdateInfo, which uses it up by
 * scrolling to the next claimable level.
 */
#include "game/ui/events/SeasonPassPanel.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/input/Input.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/DataManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/events/SeasonPassRewardItem_Line.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/ReportedPicture.h"
#include "game/ui/lobby/LoadingBackgroundPaths.h"
#include "game/ui/lobby/SeasonPassEntranceBtn.h"
#include "game/ui/shop/BFIAPButton.h"

PANEL_CLASS(UIModule, SeasonPassPanel);

namespace UIModule {

using DataModule::DataManager;
using DataModule::FundData;
using DataModule::FundType;
using GameModule::FundManager;
using GameModule::SeasonManager;

namespace {
// Every tenth level has a great reward.
constexpr int kTen = 10;
}  // namespace

void SeasonPassPanel::OnCreated() {
  // The claim just raises the flag; the scroll waits for the next UpdateInfo, which refreshes the
  // list first.
  EventManager::Instance().StartListening(Events::ClaimFundReward, this, [this] { claimed_ = true; });
  // At midnight another season may begin, with a pass of its own.
  EventManager::Instance().StartListening(Events::UpdateSeasonPassEntranceBtnActive, this, [this] {
    if (!IsShowing()) return;
    ShowCharacter();
    UpdateInfo({});
  });
  // Neither preview has anything to show yet.
  SeasonPassRewardItem_LineNewMaxLevelRewardPreviewItem_Line1()->Object().SetActive(false);
  SeasonPassRewardItem_LineNewMaxLevelRewardPreviewItem_Line2()->Object().SetActive(false);
}

engine::Task<> SeasonPassPanel::Show(PanelArgs args) {
  co_await SeasonPassPanelComponents::Show(args);
  // The third argument may be missing or empty; both count as the main menu.
  const std::string placement = args.Count() > 2 ? args.Text(2) : "";
  _placement = placement.empty() ? std::string(StrConstants::IAPPlacement::MainMenu) : placement;
  ShowCharacter();
  claimed_ = true;
  // The preview level is at least 10, so 0 makes the next tick see a change and slide a row in.
  lastShowMaxLevelRewardLevel = 0;
  UpdateInfo(args);
}

// The hero of the season that runs now.
void SeasonPassPanel::ShowCharacter() {
  const int season = SeasonManager::GetCurrentSeasonNumber();
  // The pictures are loaded again only when the season differs from the one last shown.
  if (std::exchange(season_, season) == season) return;
  const std::string path = StrConstants::LoadingBackgroundPaths::GetSeasonPassCharacterIllustrationPath(season);
  for (engine::Image* image : {ImageCharacterBG(), ImageCharacter()}) {
    UIFramework::ShowReportedPicture(image, path, "加载赛季通行证背景失败" + path).Forget();
  }
}

void SeasonPassPanel::UpdateInfo(const PanelArgs& args) {
  if (args.Count() > 1) {
    // The FundData is shared, but levels_ is a plain pointer: the panel does not own the table,
    // which must stay alive as long as it is read here.
    fundData = args.Get<std::shared_ptr<FundData>>(0);
    levels_ = args.Get<const FundManager::Levels*>(1);
  }
  if (!fundData || !levels_) return;
  if (const auto* season = SeasonManager::Instance().GetCurrentSeasonConfig()) {
    LabelTitle1()->SetText(season->GetName());
  }
  if (IsNewArt()) SeasonPassEntranceBtnNewSeasonPassEntranceBtn()->Show({}).Forget();
  ShowProgress();
  ShowPrice();
  const int count = static_cast<int>(levels_->size());
  engine::LoopList* list = LoopListRewardScrollView();
  // Init comes once and its row builder stays with the list. The builder reads fundData and
  // levels_ through this when it runs, so rows made later use the data of that time.
  if (list->IsInit()) {
    list->SetCount(count);
  } else {
    constexpr float kBelow = 260;
    list->SetPadding({0, kBelow, 0, 10});
    list->Init(count, [this](int index) {
      engine::SceneObject* line =
          LoopListRewardScrollView()->New(Here("SeasonPassRewardItem_Line", "NewSeasonPassRewardItem_Line"));
      // List indexes count from 0 and levels from 1.
      line->Get<SeasonPassRewardItem_Line>()->Show({LevelData(index + 1), fundData}).Forget();
      return line;
    });
  }
  // The great reward below changes with the pass as well, not only with its level.
  const int great = lastShowMaxLevelRewardLevel;
  if (LevelData(great)) GreatRewardRow(great)->Show({LevelData(great), fundData}).Forget();
  // Taking the flag and clearing it in one step gives one scroll for each claim or opening; a
  // refresh that merely brings points leaves the player's scroll position alone.
  if (std::exchange(claimed_, false)) ScrollToWorthwhile().Forget();
}

const FundManager::FundLevelData* SeasonPassPanel::LevelData(int level) const {
  return levels_ ? levels_->Find(level) : nullptr;
}

// --- The head

void SeasonPassPanel::ShowProgress() {
  const FundManager& funds = FundManager::Instance();
  const int level = fundData->currentLevel, last = static_cast<int>(levels_->size());
  const auto* top = LevelData(last);
  // At least 1, because it divides the fill below.
  const int next = std::max(funds.GetActivityToNextLevel(FundType::SeasonPass), 1);
  // Once the last level's need is met the bar is full. Otherwise the points are held between 0 and
  // the step: with a step of 100, 140 points read 100/100.
  const int done = top && fundData->currentActivity >= top->Need
                       ? next
                       : std::clamp(funds.GetCurrentLevelActivity(FundType::SeasonPass), 0, next);
  ImageLevelProgressBar()->SetFill(static_cast<float>(done) / static_cast<float>(next));
  LabelLevelProgressText()->SetText(engine::Format("{0}/{1}", done, next));
  for (engine::SceneObject* part : {ObjectNextLevelBG(), ObjectLevelRightIcon()}) part->SetActive(level < last);
  // At level 30 of 30 this shows 30, not 31. The inner max keeps the clamp's bounds in order when
  // the table is empty.
  LabelNextLevel()->SetText(std::to_string(std::clamp(level + 1, 1, std::max(last, 1))));
}

// Takes the key of the first reward of level 1 that is not free. The same key names the track in
// the FundData and the store product in ShowPrice. It is also empty if level 1 has free rewards
// alone.
std::string SeasonPassPanel::Track() const {
  const auto* first = LevelData(1);
  if (!first) return {};
  for (const auto& [track, reward] : first->allReward) {
    if (track != DataModule::FundItem::kFree) return track;
  }
  return {};
}

// Gone once the track is bought; its first level then comes at once.
void SeasonPassPanel::ShowPrice() {
  const std::string key = Track();
  const auto track = fundData->GetFundItem(key);
  const auto& products = DataManager::GlobalInfo->iapInfoList;
  const auto product = std::ranges::find(products, key, &DataModule::GlobalIAPInfo::googleProductId);
  // The offer needs a known track, not yet bought, and a product row with the same key.
  const bool sells = track && !track->hadBuy && product != products.end();
  ObjectBuy()->SetActive(sells);
  if (!sells) return;
  BFIAPButtonBuy()->Init(
      product->id,
      [key](bool bought) {
        if (bought) FundManager::Instance().ClaimFundRewards(FundType::SeasonPass, key, 1);
      },
      _placement);
}

void SeasonPassPanel::OnTick() {
  constexpr int kStyle = 5;
  // UpdateMaxPreviewReward reads both pointers without checks of its own, so this guard has to
  // come first.
  if (!IsShowing() || !fundData || !levels_) return;
  LabelRemainingTime()->SetText(ToolModule::TimeSpanExtend::GetFormattedString(
      SeasonManager::Instance().GetCurrentSeasonRemainingTime(), kStyle));
  UpdateMaxPreviewReward();
}

// --- The list

// The first thing that can be claimed, else the present level.
engine::Task<> SeasonPassPanel::ScrollToWorthwhile() {
  constexpr float kSeconds = 0.2f, kBefore = 400;
  co_await engine::Seconds(0.1);
  // The panel may have closed during the wait. A held pointer means that the player is scrolling,
  // which this must not fight.
  if (!IsShowing() || !fundData || engine::Input::PointerHeld()) co_return;
  for (int level = 1; level <= fundData->currentLevel; ++level) {
    const bool waits =
        std::ranges::any_of(fundData->fundItem, [&](const auto& track) { return track->CanClaim(level); });
    // At level 7 with level 3 waiting, the list moves to index 2; with nothing waiting the loop
    // runs on to level 7 and index 6. At level 0 it does not run and the list stays put.
    if (!waits && level < fundData->currentLevel) continue;
    LoopListRewardScrollView()->MoveTo(level - 1, kBefore, kSeconds);
    co_return;
  }
}

bool SeasonPassPanel::IsItemVisible(int level) const {
  const engine::SceneObject* line = LoopListRewardScrollView()->Shown(level - 1);
  // A line level with the preview button or above it counts as seen; one lower down, or one the
  // list does not hold now, does not.
  return line && line->Position().y >= ObjectMaxLevelRewardPreviewBtn()->Position().y;
}

// Two rows take turns, so that one can leave while the next comes.
SeasonPassRewardItem_Line* SeasonPassPanel::GreatRewardRow(int level) const {
  // Level 10 gives 1, which is odd, so Line2; 20 gives Line1 and 30 Line2 again. Neighbouring tens
  // therefore use different rows.
  return level / kTen % 2 == 1 ? SeasonPassRewardItem_LineNewMaxLevelRewardPreviewItem_Line2()
                               : SeasonPassRewardItem_LineNewMaxLevelRewardPreviewItem_Line1();
}

// The next great reward, of the tenth, twentieth … level beyond what is seen, lies over the list's end.
void SeasonPassPanel::UpdateMaxPreviewReward() {
  const int last = static_cast<int>(levels_->size()), current = fundData->currentLevel;
  const auto [begin, end] = LoopListRewardScrollView()->ShownRange();
  int seen = 1;
  // The range holds indexes with its end excluded, so the levels run from begin + 1 to end. Levels
  // already reached are skipped.
  for (int level = std::max(begin + 1, current + 1); level <= end; ++level) {
    if (IsItemVisible(level)) seen = std::max(seen, level);
  }
  int shown = seen < current ? current : std::min(seen, last);
  // Rounds up to a ten: 17 gives 26 / 10 * 10 = 20, and 20 itself stays 20. The result is then
  // held between 10 and the last level.
  shown = std::clamp((shown + kTen - 1) / kTen * kTen, kTen, std::max(last, kTen));
  currentShowMaxLevelRewardLevel = shown;
  // This runs on each tick, so the exchange lets the slide start once for each new level.
  if (std::exchange(lastShowMaxLevelRewardLevel, shown) != shown && LevelData(shown)) {
    constexpr float kAway = -200, kSeconds = 0.5f;
    SeasonPassRewardItem_Line* row = GreatRewardRow(shown);
    // Adding ten turns odd to even, which picks the other row as the one that leaves.
    engine::SceneObject &comes = row->Object(), &goes = GreatRewardRow(shown + kTen)->Object();
    row->Show({LevelData(shown), fundData}).Forget();
    // The row that comes may still be sliding out from the change before. Unless that tween is
    // killed, its completion would switch off the row that is now wanted.
    for (engine::SceneObject* each : {&comes, &goes}) engine::Tween::KillTarget(each);
    comes.SetActive(true);
    engine::MoveRectYTo(&comes, 0, kSeconds);
    // The row is switched off after it has slid away. The Ref lets the callback see whether the
    // object still exists.
    engine::MoveRectYTo(&goes, kAway, kSeconds).OnComplete([row = engine::Ref<engine::SceneObject>(&goes)] {
      if (row) row->SetActive(false);
    });
  }
  // The preview goes once the last level is reached or its line can be seen.
  ObjectMaxLevelRewardPreviewBtn()->SetActive(current != last && !IsItemVisible(last));
  // Shown when the present level lies above the first shown line: at level 5 with begin 8, 5 < 9
  // holds. An empty range shows no button.
  ObjectReturnTopBtn()->SetActive(begin < end && std::max(current, 1) < begin + 1);
}

void SeasonPassPanel::OnButtonExtendMaxLevelRewardPreviewBtnClicked() {
  SeasonPassPanelComponents::OnButtonExtendMaxLevelRewardPreviewBtnClicked();
  LoopListRewardScrollView()->MoveTo(currentShowMaxLevelRewardLevel - 1, 800, 0.2f);
}

void SeasonPassPanel::OnButtonExtendReturnTopBtnClicked() {
  SeasonPassPanelComponents::OnButtonExtendReturnTopBtnClicked();
  // Level 0 has no line, so it goes to the first one.
  if (fundData) LoopListRewardScrollView()->MoveTo(std::max(fundData->currentLevel, 1) - 1, 300, 0.2f);
}

// --- How it works

void SeasonPassPanel::OnButtonExtendSeasonPassIntroduceBtnClicked() {
  SeasonPassPanelComponents::OnButtonExtendSeasonPassIntroduceBtnClicked();
  constexpr int kADay = 500;
  const auto range = ToolModule::StringTool::ToList(
      GameConfigModule::GameConfigManager::Instance().GetConfigStr("NormalPVPWinSeasonPassExp"));
  // The points are given as a range, and left blank unless the setting holds at least two values.
  const std::string points = range.size() > 1 ? range[0] + "~" + range[1] : "";
  // What can still be earned today, never below 0: after 480 points it is 20, shown as 20/500.
  const int left =
      std::max(0, kADay - DataManager::newUserData->playerCoreData->seasonData.PlayerDailyGetSeasonPassScore);
  GameModule::GameManager::Instance().ShowConfirmPanel(
      GetLocalization("Season_Introduce"),
      engine::Format("{0}\n{1}/{2}", GetLocalization("Season_SeasonPassIntroduce", kADay, points),
                     ToolModule::IntExtend::AddColor(left), kADay),
      GetLocalization("MainCityPanel_Sure"), true, [](bool) {});
}

void SeasonPassPanel::OnButtonExtendCloseBtnClicked() {
  SeasonPassPanelComponents::OnButtonExtendCloseBtnClicked();
  Hide();
}

}  // namespace UIModule
