/*
 * Runs the weekly card screen: the featured hero with its gains, a bar of stages, the day's tasks,
 * the countdowns and the button to the gift packs. Show repaints through UpdateInfo, which reads
 * the player's weekly record, and may then open the packs by itself. OnTick renews just the times
 * and the turning rays. The pack button's tween is shared state: the toggle event starts it,
 * ShowPacks refuses to open while it runs, and Hide ends it.
 */
#include "game/ui/events/WeeklyCardActivityPanel.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/UserWeeklyActivityData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/tables/GlobalWeeklyCardStageInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/events/GoldCardWeeklyStageRewardRoot.h"
#include "game/ui/events/WeeklyCardDailyTaskUIItem.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/GiftBtn.h"

PANEL_CLASS(UIModule, WeeklyCardActivityPanel);

namespace UIModule {

using DataModule::DataManager;
using GameModule::WeeklyCardActivityManager;

namespace {

// Where the stages stand on their bar.
constexpr float kPlaces[] = {0.1f, 0.23f, 0.37f, 0.5f, 0.64f, 0.78f, 1.f};

// What follows a "+" is what the hero gains.
std::string FormatGreenSuffix(const std::string& text) {
  // Colours from the first plus to the end of the text, so "Attack +20%" gets a green "+20%". Text
  // without a plus is returned as it is.
  const std::size_t plus = text.find('+');
  return plus == text.npos ? text : text.substr(0, plus) + "<color=#00FF00>" + text.substr(plus) + "</color>";
}

}  // namespace

void WeeklyCardActivityPanel::OnCreated() {
  EventManager::Instance().StartListening(Events::GoldCardGiftPackPanelToggle, this,
                                          &WeeklyCardActivityPanel::OnGiftPackPanelToggle);
  ObjectBtnCardGiftPack()->Get<UIAnim::ButtonExtend>()->OnClick().Add(this, &WeeklyCardActivityPanel::ShowPacks);
}

engine::Task<> WeeklyCardActivityPanel::Show(PanelArgs args) {
  co_await WeeklyCardActivityPanelComponents::Show(args);
  // The first argument may be absent or of another type. The result is kept in a field, since the
  // packs can be opened at any later time while the panel stands.
  const std::string placement = args.Has<std::string>(0) ? args.Text(0) : "";
  _giftPackPlacementFromEntry =
      engine::IsBlank(placement) ? std::string(StrConstants::IAPPlacement::MainMenu) : placement;
  auto& week = WeeklyCardActivityManager::Instance();
  if (const auto& record = DataManager::newUserData->playerCoreData->userWeeklyActivityData) {
    week.GetTrackEventController().TrackWeeklyCardsEntry(record->cycleCardType);
  }
  // The screen is painted before the packs may cover it.
  UpdateInfo({});
  if (!week.TryPopupWeeklyCard()) co_return;
  co_await engine::Seconds(0.2);
  // The panel may have been closed during the wait.
  if (IsShowing()) ShowPacks();
}

void WeeklyCardActivityPanel::UpdateInfo(const PanelArgs& args) {
  const auto& week = DataManager::newUserData->playerCoreData->userWeeklyActivityData;
  // ShowStages reads the record without a check of its own, so nothing may be painted without one.
  if (!week) return;
  ObjectBtnClaimStageReward()->SetActive(WeeklyCardActivityManager::Instance().HasClaimableStageReward());
  LabelTxtAllActivityNum()->SetText("x" + std::to_string(week->weeklyProgress.currentActivityLevel));
  ShowHero();
  ShowStages();
  ShowTasks();
}

void WeeklyCardActivityPanel::ShowHero() {
  const auto* hero = WeeklyCardActivityManager::Featured();
  const auto* card = hero ? DataManager::GlobalInfo->heroCardInfos.Find(hero->cardId) : nullptr;
  // With no featured hero there is no card either, so past this line hero is not null, which the
  // portrait path below relies on.
  if (!card) return;
  LabelTxtCardName()->SetText(GetLocalization(card->name));
  LabelTxtCardDes()->SetText(GetLocalization("GoldCardWeeklySystem_CardBuffTitle", GetLocalization(card->name)));
  std::string gains;
  for (const char* key :
       {"GoldCardWeeklySystem_SummonChance", "GoldCardWeeklySystem_Attack", "GoldCardWeeklySystem_Hp"}) {
    const std::string gain = GetLocalization(key);
    gains += (gains.empty() ? "" : "\n") + (IsNewArt() ? FormatGreenSuffix(gain) : gain);
  }
  LabelCardInfoText()->SetText(gains);
  ShowPicture(ImageImgCardIcon(), card->iconPath).Forget();
  GiftBtnBtnCardGiftPack()->UpdateSpine("WeeklyCardActivity/" + std::string(hero->portrait) +
                                        "/GiftBtn/lb_SkeletonData.asset");
}

// --- The week's stages. There are two halves; the second one comes when all of the first is claimed.

void WeeklyCardActivityPanel::ShowStages() {
  const auto& rows = DataManager::GlobalInfo->globalWeeklyCardStageInfo;
  const auto& progress = DataManager::newUserData->playerCoreData->userWeeklyActivityData->weeklyProgress;
  const auto& claimed = progress.claimedMilestoneRewards;
  const int points = progress.currentActivityLevel;
  const std::size_t half = rows.size() / 2;
  // With fewer than two rows there is no first half, and rows[half - 1] would reach outside the
  // table.
  if (half == 0) return;
  // The first half stays while the points are short of its last stage, or while one of its stages
  // is unclaimed. Of 14 rows, rows 0 to 6 are shown first and then 7 to 13. This expects the rows
  // to be sorted by the points they need.
  bool first = points < rows[half - 1].reachStageRequire;
  for (std::size_t i = 0; i < half; ++i) first |= std::ranges::count(claimed, ToInt(rows[i].id)) == 0;
  const std::size_t begin = first ? 0 : half, end = first ? half : rows.size();
  const auto nodes = ObjectProgressList()->AllBelow<GoldCardWeeklyStageRewardRoot>(true);
  float fill = 1;
  bool placed = false;
  for (std::size_t i = 0; i < nodes.size(); ++i) {
    // Nodes beyond the end of the half are switched off, and on again when a longer one needs
    // them.
    nodes[i]->Object().SetActive(begin + i < end);
    if (begin + i >= end) continue;
    const auto& row = rows[begin + i];
    const int need = row.reachStageRequire;
    const GameModule::RewardConfig reward(WeeklyCardActivityManager::Instance().GetStageReward(row.reward),
                                          GameModule::CurrencyTransactionSceneType::shop_related);
    // The stage reads these by position: points, reward, whether another follows, and the row's
    // id. The order must match its UpdateInfo.
    nodes[i]->UpdateInfo({need, reward, begin + i + 1 < end, ToInt(row.id)});
    // The first stage not yet passed sets the fill; later ones are just painted. If all are
    // passed, the fill stays at 1.
    if (placed || need < points) continue;
    const float from = i == 0 ? 0 : kPlaces[i - 1], to = kPlaces[std::min(i, std::size(kPlaces) - 1)];
    const int before = i == 0 ? 0 : rows[begin + i - 1].reachStageRequire;
    // The places are unevenly spaced, so the fill runs between two of them. If the first stage
    // needs 20 and the second 40, 30 points give 0.1 + 10 / 20 * 0.13 = 0.165. Equal needs would
    // divide by zero and take the stage's own place.
    fill = need > before ? from + static_cast<float>(points - before) / static_cast<float>(need - before) * (to - from)
                         : to;
    placed = true;
  }
  ImageImgProgress()->SetFill(std::clamp(fill, 0.f, 1.f));
}

void WeeklyCardActivityPanel::OnButtonExtendBtnClaimStageRewardClicked() {
  WeeklyCardActivityPanelComponents::OnButtonExtendBtnClaimStageRewardClicked();
  Once([] { WeeklyCardActivityManager::Instance().ClaimStageReward(); });
}

// --- The day's tasks

void WeeklyCardActivityPanel::ShowTasks() {
  const int count = static_cast<int>(WeeklyCardActivityManager::Instance().GetSortedTasks().size());
  engine::LoopList* list = LoopListScrollView();
  if (list->IsInit()) return list->SetCount(count);
  list->Init(count, [this](int index) {
    // The tasks are fetched anew for each row, as their order and number may have changed since
    // Init. An index past the end therefore gives a row that is not filled.
    const auto tasks = WeeklyCardActivityManager::Instance().GetSortedTasks();
    engine::SceneObject* row =
        LoopListScrollView()->New(Here("WeeklyCardDailyTaskUIItem", "NewWeeklyCardDailyTaskUIItem"));
    if (index < static_cast<int>(tasks.size())) {
      row->Get<WeeklyCardDailyTaskUIItem>()->Show({tasks[static_cast<std::size_t>(index)]}).Forget();
    }
    return row;
  });
}

void WeeklyCardActivityPanel::OnTick() {
  constexpr int kStyle = 5;
  constexpr float kDegreesASecond = 60;
  if (!IsShowing()) return;
  const std::string left = WeeklyCardActivityManager::Instance().GetMonDayCutDownStr();
  // The new art shows the bare time, the old one puts a label before it.
  LabelTxtMondayCutDown()->SetText((IsNewArt() ? "" : GetLocalization("GoldCardWeeklySystem_EndsIn")) + left);
  LabelTxtDailyTaskCutDown()->SetText(GetLocalization("GoldCardWeeklySystem_DailyTask") +
                                      ToolModule::TimeSpanExtend::GetFormattedRemainingTime(
                                          TimeModule::TimeManager::Instance().GetTimeSpanToZero(), kStyle));
  GiftBtnBtnCardGiftPack()->UpdateCutDown(left);
  if (IsNewArt()) return;
  engine::SceneObject* rays = ObjectImgCardEffBg();
  // Scaled by the frame's time, the rays turn once in six seconds at any frame rate. The new art
  // leaves before this.
  rays->SetLocalEuler({0, 0, rays->LocalEuler().z + kDegreesASecond * engine::Clock::DeltaTime()});
}

// --- The packs

void WeeklyCardActivityPanel::ShowPacks() {
  // While the button still shrinks or grows, a click opens nothing, so a quick second click is
  // ignored.
  if (giftButton_.IsActive()) return;
  WeeklyCardActivityManager::Instance().ShowGoldCardWeekGiftPackPanel(false, _giftPackPlacementFromEntry);
}

// The packs grow out of their button, which is back when they are gone.
void WeeklyCardActivityPanel::OnGiftPackPanelToggle(bool isOpen) {
  constexpr float kSeconds = 0.3f;
  // Two running tweens would pull the scale in different directions, so the older one ends first.
  giftButton_.Kill();
  giftButton_ = engine::ScaleTo(ObjectBtnCardGiftPack(), isOpen ? 0.f : 1.f, kSeconds);
  giftButton_.SetEase(isOpen ? engine::Ease::InBack : engine::Ease::OutBack);
}

void WeeklyCardActivityPanel::Hide() {
  WeeklyCardActivityPanelComponents::Hide();
  // The stages' rocking loops without end and would not stop by itself.
  for (auto* node : ObjectProgressList()->AllBelow<GoldCardWeeklyStageRewardRoot>(true)) node->KillTween();
  for (auto* task : LoopListScrollView()->Object().AllBelow<WeeklyCardDailyTaskUIItem>(true)) task->KillTween();
  giftButton_.Kill();
  // Killing the tween can leave the button shrunk or gone, so its full size is restored for the
  // next Show.
  ObjectBtnCardGiftPack()->SetLocalScale(1);
}

void WeeklyCardActivityPanel::OnButtonExtendBtnBackClicked() {
  WeeklyCardActivityPanelComponents::OnButtonExtendBtnBackClicked();
  Hide();
}

}  // namespace UIModule
