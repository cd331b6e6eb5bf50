/*
 * Fills the lobby's arena card from a player's arena record and its table row, and starts battles
 * from it. InitInfo stores both and leads to UpdateUI, which picks between the training and the
 * arena look and restarts the idle movement. arenaInfo serves as the guard: it is set only
 * together with data, so where it isn't null, data may be used too. Trophies are drawn by
 * ShowTrophies alone, be it at once or step by step from TrophyProcessDoAni. StartBattle either
 * opens the bet panel or announces the battle through events.
 */
#include "game/ui/lobby/ArenaUIBGItem.h"

#include <cmath>

#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ArenaUIBGItem);

namespace UIModule {

using DataModule::DataManager;
using GameModule::ArenaManager;
using GameModule::GameReadyManager;
using StrConstants::LocTermKeys;
using StrConstants::UIEvents;

namespace {

constexpr int kFirstArena = 1001;

const DataModule::PlayerGuideData& Guide() {
  return *DataManager::newUserData->playerGuideData;
}

}  // namespace

void ArenaUIBGItem::OnCreated() {
  startBtn_ = ObjectStartBtn();
  // The resting place, taken before the picture first floats; MoveGently reckons each step from
  // it, so restarts don't make the picture drift.
  iconPlace_ = ObjectImgIconRoot()->RectPosition();
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::ArenaTrophyCountChange, this, &ArenaUIBGItem::UpdateTrophyProgressUI);
  events.StartListening(Events::CheckStayUnLocakArena, this, &ArenaUIBGItem::CheckStayUnLocakArena);
  // StartBattle does nothing between these two events.
  events.StartListening(Events::BeginBanClick, this, [this] { banClick = true; });
  events.StartListening(Events::EndBanClick, this, [this] { banClick = false; });
  events.StartListening(Events::BetUpdateCoinUI, this, [this](const engine::EventArgument& bonus) {
    if (auto* coins = LabelTxtCoinRewardCount()) coins->SetText(bonus.Text());
  });
  events.StartListening(Events::TrainingGroundComplete, this, &ArenaUIBGItem::OnTrainingGroundComplete);
  TimeModule::TimeManager::Instance().RegisterOnTimeToZero(this, &ArenaUIBGItem::UpdatePvpTextUI);
}

void ArenaUIBGItem::InitInfo(std::shared_ptr<const DataModule::UserArenaData> arena) {
  data = std::move(arena);
  // Null for no record as well as for an unknown arena, which makes UpdateUI and StartBattle do
  // nothing.
  arenaInfo = data ? DataManager::GlobalInfo->arenaInfoDic.Find(data->arenaID) : nullptr;
  if (!data) return;
  if (!arenaInfo) {
    return ToolModule::DebugExtend::LogWarning("NewMainReadyPanel InitArenaInfo: arenaID=" + data->arenaID +
                                               " 竞技场配置为空");
  }
  // Opened before UpdateUI, since ShowLock reads isUnLock.
  if (!data->isUnLock) ArenaManager::Instance().UnLockArena(data->arenaID);
  UpdateUI();
}

void ArenaUIBGItem::UpdateUI() {
  if (!arenaInfo) return;
  const bool training = GameModule::PlayerProgress::IsInTraining();
  ButtonExtendBtnButtonArena()->SetInteractable(!training);
  ObjectImgTrainBG()->SetActive(training);
  for (auto* part : {ObjectImgTitleBg(), ObjectArenaInfoProgress(), ObjectImgAvailableBG()}) part->SetActive(!training);
  if (training) {
    ShowTraining();
  } else {
    ShowArena();
  }
  MoveGently();
}

void ArenaUIBGItem::ShowTraining() {
  const auto lessons = static_cast<int>(DataManager::GlobalInfo->trainingMapInfos.size());
  const int done = Guide().trainingGameIndex;
  // 3 lessons of 12 fill a quarter; an empty table would divide by zero, so it fills nothing.
  ImageImgTrainProcess()->SetFill(lessons < 1 ? 0 : static_cast<float>(done) / static_cast<float>(lessons));
  LabelTxtTrainProcess()->SetText(engine::Format("{0}/{1}", done, lessons));
  ShowPicture(ImageImgFrontIcon(), "SpritesBundleNew/Dynamic/Arena/arena_0.png").Forget();
}

void ArenaUIBGItem::ShowArena() {
  ShowPicture(ImageImgFrontIcon(), arenaInfo->arenaPath()).Forget();
  // Ids begin at 1001, so "1003" is arena 3.
  const std::string number = std::to_string(ToInt(arenaInfo->id) - kFirstArena + 1);
  // Without a label of its own the arena's number moves into the title, in place of the name.
  if (auto* arena = LabelTxtArena()) {
    LabelTxtTitle()->SetTerm("ArenaName_" + arenaInfo->id);
    arena->SetText(GetLocalization(LocTermKeys::MainReadyPanel_Arena) + number);
  } else {
    LabelTxtTitle()->SetText(GetLocalization(LocTermKeys::MainReadyPanel_Arena) + " " + number);
  }
  LabelTxtWin()->SetTerm(LocTermKeys::MainPanel_Win);
  LabelTxtWinCount()->SetText("+" + std::to_string(arenaInfo->trophyReward));
  if (auto* loss = LabelTxtLossCount()) loss->SetText("-" + std::to_string(arenaInfo->trophyPunish));
  UpdatePvpTextUI();
  // Before the rewards have flown, the old count stands.
  if (!GameReadyManager::Instance().isAnimation || shownArena_ != data->arenaID) ShowTrophies(data->trophyNum);
  shownArena_ = data->arenaID;
  ShowLock();
}

void ArenaUIBGItem::ShowLock() {
  if (!ObjectImgUnLockTipBG()) return;
  const bool locked = !data->isUnLock;
  for (auto* part : {ObjectBlackFrontBG(), ObjectImgLockIcon(), ObjectImgUnLockTipBG()}) part->SetActive(locked);
  for (auto* part : {ObjectStartBtn(), ObjectArenaInfoProgress()}) part->SetActive(!locked);
  if (!locked) return;
  ShowPicture(ImageBlackFrontBG(), arenaInfo->arenaPath()).Forget();
  // With 30 asked for and 12 won the text says 18; with 35 won the difference is -5 and 0 is
  // shown.
  const int missing = arenaInfo->winCountUnLock - DataManager::newUserData->playerArenaData->WonTrophyCount;
  LabelTxtTipWinMore()->SetText(engine::Format(GetLocalization(LocTermKeys::ArenaItem_WinMore), std::max(missing, 0)));
}

// Runs for each step of a count too, so the fill, the signs of loss and the masks change as the
// number passes their limits.
void ArenaUIBGItem::ShowTrophies(int trophies) {
  const int all = arenaInfo->completeTrophyRequire;
  LabelTxtProgress()->SetText(engine::Format("{0}/{1}", trophies, all));
  ImageCompleteProgress()->SetFill(all < 1 ? 0 : static_cast<float>(trophies) / static_cast<float>(all));
  // Who has none can lose none; the old art tells what a defeat costs all the same.
  for (engine::SceneObject* loss : {ObjectTxtLoss(), ObjectTxtLossCount(), ObjectImgLoss()}) {
    if (loss) loss->SetActive(trophies > 0 || !IsNewArt());
  }
  // A complete arena gives and takes none.
  for (engine::SceneObject* lock : {ObjectImgBlackMaskLeft(), ObjectImgBlackMaskRight()}) {
    if (lock) lock->SetActive(trophies >= all);
  }
}

void ArenaUIBGItem::PulseReward(bool gems) {
  constexpr float kSize = 1.1f, kSeconds = 0.1f;
  for (engine::SceneObject* reward : {ObjectRewardCoinBG(), gems ? ObjectRewardDiamondBG() : nullptr}) {
    // Two loops back and forth: up to 1.1 in 0.1 seconds and down again in the next 0.1.
    if (reward) engine::ScaleTo(reward, kSize, kSeconds).SetLoops(2, engine::TweenLoop::Yoyo);
  }
}

bool ArenaUIBGItem::TrophyProcessDoAni() {
  if (!arenaInfo) return false;
  constexpr float kSeconds = 0.5f;
  // Stopped before the label is read, so an interrupted count goes on from the number it had
  // reached.
  _tween.Kill();
  if (!IsNewArt() && data->trophyNum >= arenaInfo->completeTrophyRequire) {
    ShowTrophies(data->trophyNum);
    return false;
  }
  // The label still has the old number, while data holds the new one: "12/20" gives 12.
  const int shown = ToInt(engine::Split(LabelTxtProgress()->GetText(), '/').front());
  const auto show = [this](float value) { ShowTrophies(static_cast<int>(value)); };
  _tween = engine::Tween::Value(static_cast<float>(shown), static_cast<float>(data->trophyNum), kSeconds, show, this);
  _tween.OnComplete([this] {
    // Sets the exact count, and with it whether the masks are active, which the loop below reads.
    ShowTrophies(data->trophyNum);
    // Those of an arena that is complete from now on fall into place.
    for (engine::SceneObject* lock : {ObjectImgBlackMaskLeft(), ObjectImgBlackMaskRight()}) {
      if (!lock->ActiveSelf()) continue;
      lock->SetLocalScale(0);
      engine::ScaleTo(lock, 1, kSeconds).SetEase(engine::Ease::OutBounce);
    }
  });
  return true;
}

void ArenaUIBGItem::UpdatePvpTextUI() {
  if (!arenaInfo || GameModule::PlayerProgress::IsInTraining()) return;
  const ArenaManager& arenas = ArenaManager::Instance();
  LabelTxtCoinLimit()->SetText(arenas.GetDailyNoBetGoldString(data->arenaID));
  if (auto* coins = LabelTxtCoinRewardCount()) {
    coins->SetText(std::to_string(arenas.GetNoBetVictoryGold(data->arenaID)));
  }
  // Of "12 / 20" only what is left. The new art does without the chests.
  const auto show = [](engine::SceneObject* icon, engine::Label* label, bool counts, const std::string& left) {
    if (!icon) return;
    icon->SetActive(counts);
    label->Object().SetActive(counts);
    label->SetText(engine::Trim(engine::Split(left, '/').front()));
  };
  // The chest limit is shown to one group of a test only, the season's score once its feature is
  // open.
  show(ObjectImgChestLimit(), LabelTxtChestLimit(), SDKModule::ABTestManager::Instance().ChestImprove01IsBTest(),
       GameModule::BoxManager::Instance().GetDailyChestString());
  show(ObjectImgSeasonScore(), LabelTxtSeasonScoreLimit(),
       GameModule::FeatureUnlockManager::Instance().IsUnlock(StrConstants::FeatureId::Season, false),
       GameModule::SeasonManager::Instance().GetDailySeasonPassScoreString());
}

// The picture floats and the button breathes: a little at a time, so that most frames need not be drawn, and only while
// somebody is there.
void ArenaUIBGItem::MoveGently() {
  constexpr float kFloat = 10, kFloatSeconds = 1, kBreath = 0.05f, kBreathSeconds = 2, kSteps = 20;
  // Both movements last 12 seconds, 12 times 1 and 6 times 2. The counts must stay even: a yoyo
  // ends where it began only after an even number of loops, so the picture and the button come to
  // rest in place.
  constexpr int kBreaths = 6, kFloats = 12;
  floating_.Kill();
  breathing_.Kill();
  // The old movement is already stopped here, so resting leaves the card as it stands.
  if (resting_) return;
  const auto rise = [this](float way) {
    ObjectImgIconRoot()->SetRectPosition({iconPlace_.x, iconPlace_.y - std::round(way * kFloat)});
  };
  const auto breathe = [this](float way) {
    // Halfway, 0.5 becomes step 10 of 20 and the scale 0.975; each step is worth 0.0025.
    if (startBtn_) startBtn_->SetLocalScale(1 - std::round(way * kSteps) / kSteps * kBreath);
  };
  floating_ = engine::Tween::Value(0, 1, kFloatSeconds, rise, this);
  floating_.SetEase(engine::Ease::Linear).SetLoops(kFloats, engine::TweenLoop::Yoyo);
  breathing_ = engine::Tween::Value(0, 1, kBreathSeconds, breathe, this);
  breathing_.SetEase(engine::Ease::InOutSine).SetLoops(kBreaths, engine::TweenLoop::Yoyo);
}

void ArenaUIBGItem::OnTick() {
  // breathing_ stands for both movements, as they end together. A touch after that begins another
  // 12 seconds; while resting, MoveGently returns before it starts any.
  if (engine::Input::PointerPressed() && !breathing_.IsActive()) MoveGently();
}

void ArenaUIBGItem::SetResting(bool resting) {
  // Going to rest stops the movement, and coming back starts it from the beginning.
  resting_ = resting;
  MoveGently();
}

void ArenaUIBGItem::StartBattle(const std::function<void()>& clicked) {
  if (GameReadyManager::Instance().isAnimation || banClick || !arenaInfo) return;
  clicked();
  // A copy, since a listener below may lead to InitInfo and replace data.
  const std::string id = data->arenaID;
  // A guided battle pays nothing.
  const bool guided = GameModule::OldPlayerFeatureGuideManager::Instance().HasCurrentGuideConfig();
  // Arena 1001 and guided battles go without the bet panel and start at once, as every battle does
  // while Stakes is off.
  if (GameModule::BattleModes::Stakes && ToInt(id) != kFirstArena && !guided) {
    return OpenScreen(PanelPaths::BetPanel, {data, arenaInfo});
  }
  // Set before the events go out, so that whoever hears them finds the arena of this battle.
  GameModule::CoreGameManager::NowPlayEdArenaID = id;
  SDKModule::BFSDKManager::Instance().AddZELCurrentArenaIndexSessionContextParameter();
  const ArenaManager& arenas = ArenaManager::Instance();
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(UIEvents::BetNum, arenas.GetNoBetBetAmount(id));
  events.TriggerEvent(UIEvents::BetStartGame, std::to_string(arenas.GetNoBetVictoryGold(id)));
  events.TriggerEvent(UIEvents::OnArenaUIBGItemStartBtnClicked, id);
}

// The event of the old art's button is that of the battle itself.
void ArenaUIBGItem::OnButtonExtendStartBtnClicked() {
  StartBattle([] {});
}

void ArenaUIBGItem::OpenTrophyRoad() {
  using GameModule::ArenaProgressManager;
  if (ArenaProgressManager::arenaRoad) {
    OpenScreen(PanelPaths::ArenaProgressPanel, {DataManager::newUserData->playerArenaData->userArenaDataList});
    return ArenaProgressManager::Instance().ShowArenaProgressPanel();
  }
  OpenScreen(PathInArt(PanelPaths::TrophyProgressPanel, PanelPaths::NewTrophyProgressPanel));
}

// The button's event is ArenaProgressManager's, who says which arena.
void ArenaUIBGItem::OnButtonExtendBtnButtonArenaClicked() {
  OpenTrophyRoad();
}

void ArenaUIBGItem::OnTrainingGroundComplete() {
  UpdateUI();
}

void ArenaUIBGItem::UpdateTrophyProgressUI(const std::string& arenaId) {
  if (!arenaInfo || arenaId != data->arenaID) return;
  // This only leaves a mark in GameReadyManager, and no longer does so once the reward has been
  // taken.
  if (data->trophyNum == arenaInfo->completeTrophyRequire && !data->isGetCompleteReward) {
    GameReadyManager::Instance().isCompleteReward = true;
  }
}

void ArenaUIBGItem::CheckStayUnLocakArena() {
  if (!arenaInfo || data->trophyNum < arenaInfo->completeTrophyRequire) return;
  // The list must begin with arena 1001 and have no gaps: for 1003 the index is 1003 - 1001 + 1 =
  // 3, which is arena 1004. The last arena has no successor, so nothing is raised.
  const auto next = static_cast<std::size_t>(ToInt(data->arenaID) - kFirstArena + 1);
  const auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  if (next < arenas.size()) EventManager::Instance().TriggerEvent(Events::HasArenaStayUnLock, arenas[next]->arenaID);
}

}  // namespace UIModule
