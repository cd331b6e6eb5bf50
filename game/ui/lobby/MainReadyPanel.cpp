/*
 * Runs the lobby page from which a battle is started: the player's name, rank and level, the arena
 * card, the chests, the offers and the entrances that open in the course of the game. Show redraws
 * the page from the player's records, and events redraw single parts. After a battle DoAnimation
 * takes the rewards from GameReadyManager, lets them fly and fills the experience bar. Meanwhile
 * isAnimationIng and stayUnLoadArenaID hold back the new level and arena; EndAnimation lets a held
 * arena go and brings in the new one.
 */
#include "game/ui/lobby/MainReadyPanel.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Program.h"
#include "engine/tween/SceneTweens.h"
#include "engine/ui/InputField.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/TutorialEventManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/ArenaUIBGItem.h"
#include "game/ui/lobby/ChestSlotsView.h"
#include "game/ui/lobby/GiftBtn.h"
#include "game/ui/lobby/MainReadyPanel_ActivityBtnRoot.h"
#include "game/ui/lobby/OfferColumn.h"
#include "game/ui/lobby/SeasonPassEntranceBtn.h"

PANEL_CLASS(UIModule, MainReadyPanel);

namespace UIModule {

using DataModule::DataManager;
using GameModule::ArenaManager;
using GameModule::GameReadyManager;
using GameModule::SeasonManager;
using GameModule::UserResourcesManager;
using GameModule::PlayerProgress::IsInTraining;
using StrConstants::FeatureId;
using StrConstants::ResourcesId;
using StrConstants::UIEvents;
using ToolModule::CollectTweenManager;

namespace {

// From this level on the experience bar is no longer animated after a battle, and the bubble at
// its end is hidden.
constexpr int kHighestLevel = 100;

// Training, the feature's lock and the calendar can each close the season. The pass entrance and
// the flight of season points both ask here, so they agree.
bool IsSeasonOpen() {
  return !IsInTraining() && GameModule::FeatureUnlockManager::Instance().IsUnlock(FeatureId::Season, false) &&
         SeasonManager::Instance().GetCurrentSeasonStatus() != DataModule::SeasonStatus::NoSeason;
}

// Adds up all entries with this id, since a reward may list an asset more than once: entries of 50
// and 20 give 70. Entries without Info are passed over, and an id that doesn't occur gives 0.
int CountOf(const GameModule::RewardConfig& rewards, std::string_view id) {
  int count = 0;
  for (const auto& entry : rewards.RewardAssetList) {
    if (entry->Info && entry->Info->Id() == id) count += ToInt(entry->Num);
  }
  return count;
}

}  // namespace

void MainReadyPanel::OnCreated() {
  card_ = Object().GetBelow<ArenaUIBGItem>(true);
  if (auto* button = ObjectStartBtn()) card_->SetStartButton(button);
  chests_ = Object().GetBelow<ChestSlotsView>(true);
  offers_ = Object().AllBelow<OfferColumn>(true);
  // The places as the layout has them. PlaceOffers starts from these each time, so that repeated
  // shifts don't add up.
  for (const OfferColumn* column : offers_) offerPlaces_.push_back(column->Object().RectPosition());
  activities_ = Object().GetBelow<MainReadyPanel_ActivityBtnRoot>(true);
  seasonPass_ = Object().GetBelow<SeasonPassEntranceBtn>(true);
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::ChangeBannerEvent, this, &MainReadyPanel::ChangeBanner);
  events.StartListening(Events::UpdatePlayerNameUI, this, &MainReadyPanel::UpdatePlayerNameUI);
  events.StartListening(UIEvents::OnImgHeadShotItemImgHeadShotItemClicked, this, &MainReadyPanel::HeadShotClick);
  events.StartListening(UIEvents::OnClimbRankPanelBtnCloseClicked, this, &MainReadyPanel::DoAnimation);
  events.StartListening(Events::GetNewCardPanelEnd, this, &MainReadyPanel::GetNewCardPanelEnd);
  events.StartListening(Events::RewardAnimationBegin, this, [this] { isAnimationIng = true; });
  // The end of the flights doesn't end the animation while a completed arena still stays on the
  // card. In that case EndAnimation lowers the flag.
  events.StartListening(Events::RewardAnimationEnd, this, [this] { isAnimationIng = !stayUnLoadArenaID.empty(); });
  events.StartListening(Events::HasArenaStayUnLock, this, &MainReadyPanel::ArenaStays);
  events.StartListening(Events::BeginBanClick, this, [this] { banClick = true; });
  events.StartListening(Events::EndBanClick, this, [this] { banClick = false; });
  // In the old art a chest that waits opens once the new arena has been celebrated.
  if (!IsNewArt()) {
    events.StartListening(Events::ArenaUnLockAnimationEnd, this,
                          [] { EventManager::Instance().TriggerEvent(Events::ArenaCompleteShowBoxPanel, true); });
  }
  // Each of these events can change the clash button or the pass, so both are checked again for
  // each.
  for (std::string_view changed :
       {std::string_view(Events::RefreshMainPanelWeeklyClashBtn),
        std::string_view(Events::UpdateSeasonPassEntranceBtnActive), std::string_view(FeatureId::Season)}) {
    events.StartListening(changed, this, &MainReadyPanel::UpdateWeeklyClashActive);
    events.StartListening(changed, this, &MainReadyPanel::UpdateSeasonPassEntranceBtnActive);
  }
  // Texts already set keep the old language, so the whole page is drawn again.
  events.StartListening(Events::OnLanguageChanged, this, [this] { Show({}).Forget(); });
  if (!IsNewArt()) PanelOnOnSecondClickInit();
  constexpr float kSecond = 1;
  GameModule::GameManager& game = GameModule::GameManager::Instance();
  // Both entrances depend on what the managers know, which may not be there yet when the page is
  // created.
  game.RegisterOnGameManagerInitComplete(this, &MainReadyPanel::UpdateWeeklyClashActive);
  game.RegisterOnGameManagerInitComplete(this, &MainReadyPanel::UpdateSeasonPassEntranceBtnActive);
  game.updateController.RegisterOneAction(kSecond, this, &MainReadyPanel::UpdateCountdown);
  // Showing or hiding the pass or the clash button doesn't move the offers by itself. This regular
  // call makes them follow.
  game.updateController.RegisterOneAction(kSecond, this, &MainReadyPanel::PlaceOffers);
}

void MainReadyPanel::OnTick() {
  // The keys below are for development builds, and are ignored while a text field has the focus,
  // so that typing a K or Z doesn't set them off.
  if (!engine::Program::IsDevelopment() || engine::InputField::Focused()) return;
  if (engine::Input::KeyPressed(engine::Key::K)) {
    Wayfinch::TutorialManager::Instance().RegisterTutorialCheck(Here("8001", "2001"), [] { return true; });
  }
  if (engine::Input::KeyPressed(engine::Key::Z) &&
      !Wayfinch::TutorialEventManager::Instance().CheckOldPlayerFeatureGuideEntranceTutorial(true)) {
    ToolModule::DebugExtend::Log(
        "[OldPlayerGuide] F test trigger skipped because current state has no available old-player guide.");
  }
}

// The page is always there, so nothing grows or shrinks.
engine::Task<> MainReadyPanel::Show(PanelArgs args) {
  card_->SetResting(false);
  RefreshTrainingLockUI();
  UpdateWeeklyClashActive();
  UpdateSeasonPassEntranceBtnActive();
  // Comes after the entrances above have been shown or hidden, because it reads which of them are
  // active.
  PlaceOffers();
  chests_->RefreshUI();
  HeadShotClick(DataManager::newUserData->playerCustomizationData->HeadShotID);
  ChangeBanner();
  UpdatePlayerNameUI();
  ShowRank();
  // During the animation the bar must keep the amount from before the battle, from which
  // ExpCollectAni fills it.
  if (!isAnimationIng) UpdateProgressBuUI();
  UpdateArenaInfo();
  co_return;
}

// The page stays where it is; only the card is put to rest until the next Show.
void MainReadyPanel::Hide() {
  card_->SetResting(true);
}

// Called in the old art only. Besides the second click on the tab it notes when either road
// closes, which OnSecondClick needs to tell a new wish from the rest of a double click.
void MainReadyPanel::PanelOnOnSecondClickInit() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::MainOnSecondClick, this, &MainReadyPanel::OnSecondClick);
  for (std::string_view road : {std::string_view(UIEvents::OnTrophyProgressPanelChangeActive),
                                std::string_view(UIEvents::OnArenaProgressPanelChangeActive)}) {
    events.StartListening(road, this, [this](bool active) {
      if (!active) roadClosed_ = engine::Clock::GameTime();
    });
  }
}

void MainReadyPanel::OnSecondClick(int step) {
  // The road's way back lies over the tab: a double click there doesn't lead back again.
  constexpr double kDoubleClick = 0.6;
  // With a road closed at 10.0 seconds, a click at 10.4 is ignored and one at 10.7 opens the
  // trophy road.
  if (IsInTraining() || engine::Clock::GameTime() - roadClosed_ < kDoubleClick) return;
  ArenaUIBGItem::OpenTrophyRoad();
}

// --- Who the player is

void MainReadyPanel::HeadShotClick(std::string id) {
  const auto& cards = DataManager::GlobalInfo->heroCardDic;
  const auto* card = cards.Find(id);
  if (!card) {
    ToolModule::DebugExtend::LogWarning("AvatarItem Init: roleId=" + id + " 角色信息为空,使用骷髅兵的头像");
    card = &cards.Get(StrConstants::HeroCardIds::KuLouBing);
  }
  ShowPicture(ImageImgPlayerIcon(), card->IconSpritePath(-2)).Forget();
}

void MainReadyPanel::UpdatePlayerNameUI() {
  LabelTxtPlayerName()->SetText(DataManager::newUserData->playerCustomizationData->playerName);
}

void MainReadyPanel::ChangeBanner() {
  GameModule::SkinManager::Instance().LoadBanner(ImagePlayerBanner());
}

void MainReadyPanel::ShowRank() {
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  const int number = DataManager::newUserData->playerArenaData->DanNum;
  // DanNum counts from 1 and the table from 0: rank 3 is entry 2. A number of 0 or less shows the
  // first rank and one past the end shows the last. The table needs at least one entry.
  const auto& rank = ranks[std::clamp(number - 1, 0, static_cast<int>(ranks.size()) - 1)];
  ShowPicture(ImageImgProgressIcon(), rank.iconPath()).Forget();
  LabelTxtProgressDes()->SetTerm(rank.danName);
  LabelTxtTrophyProgress()->SetText(UserResourcesManager::Instance().Trophy().ToString());
}

void MainReadyPanel::OnButtonExtendSettingsBtnClicked() {
  if (!MayLeave()) return;
  MainReadyPanelComponents::OnButtonExtendSettingsBtnClicked();
  OpenScreen(PathInArt(PanelPaths::SettingsPanel, PanelPaths::NewSettingsPanel));
}

void MainReadyPanel::OnButtonExtendBtnClickClicked() {
  if (!MayLeave()) return;
  MainReadyPanelComponents::OnButtonExtendBtnClickClicked();
  OpenScreen(PathInArt(PanelPaths::HeadShotDetailPanel, PanelPaths::NewHeadShotDetailPanel));
}

void MainReadyPanel::OnButtonExtendOpenUpgradeRewardsPreviewClicked() {
  MainReadyPanelComponents::OnButtonExtendOpenUpgradeRewardsPreviewClicked();
  OpenScreen(PathInArt(PanelPaths::UpgradeRewardsPreviewPanel, PanelPaths::NewUpgradeRewardsPreviewPanel), {false});
}

// --- The arena

void MainReadyPanel::UpdateArenaInfo() {
  const auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  if (arenas.empty()) return;
  // Unlocking comes first, because the number of unlocked arenas decides below which one is shown.
  RefreshArenaUnlockState();
  // The arena that was just completed stays until its trophies are counted.
  if (isAnimationIng && !stayUnLoadArenaID.empty()) return card_->UpdateUI();
  const int last = static_cast<int>(arenas.size()) - 1;
  // The last unlocked arena is the current one: with 3 of 5 unlocked it is entry 2. With none
  // unlocked it is the first, and a count beyond the list gives the last.
  const int current = std::clamp(ArenaManager::Instance().GetUnLockArenaCount() - 1, 0, last);
  card_->InitInfo(arenas[static_cast<std::size_t>(current)]);
}

// Walks from the last arena to the first, so that next is the one that follows in the list; the
// loop's step sets it even when an arena is skipped. An arena whose trophies are all collected is
// unlocked itself if it wasn't, and so is the next one. With A complete and B not, B is skipped
// and A then unlocks B. Only the opening of a next arena is reported, and the last arena has none.
void MainReadyPanel::RefreshArenaUnlockState() {
  ArenaManager& manager = ArenaManager::Instance();
  const auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  std::shared_ptr<DataModule::UserArenaData> next;
  for (auto arena = arenas.rbegin(); arena != arenas.rend(); next = *arena++) {
    if (!manager.GetArenaIsCollectAllTrophy((*arena)->arenaID)) continue;
    if (!(*arena)->isUnLock) manager.UnLockArena((*arena)->arenaID);
    if (next && !next->isUnLock) {
      manager.UnLockArena(next->arenaID);
      SDKModule::ReportEventsManager::Instance().UnLockNewArenaRbi();
    }
  }
}

void MainReadyPanel::OnButtonExtendStartBtnClicked() {
  // The base handler is handed to the card instead of being run here, so the card decides when it
  // is called.
  card_->StartBattle([this] { MainReadyPanelComponents::OnButtonExtendStartBtnClicked(); });
}

// --- What opens in the course of the game

void MainReadyPanel::RefreshTrainingLockUI() {
  std::vector<UIFramework::UIPanel*> groups(offers_.begin(), offers_.end());
  if (activities_) groups.push_back(activities_);
  for (UIFramework::UIPanel* group : groups) {
    if (IsInTraining()) {
      group->Hide();
    } else {
      group->Show({}).Forget();
    }
  }
}

void MainReadyPanel::UpdateWeeklyClashActive() {
  if (!ObjectWeeklyClashBtn()) return;
  ObjectWeeklyClashBtn()->SetActive(!IsInTraining() && MainReadyPanel_ActivityBtnRoot::IsClashOpen());
  // A button that has just appeared gets its time at once instead of waiting for the next regular
  // update.
  UpdateCountdown();
}

void MainReadyPanel::UpdateCountdown() {
  // The button may be missing from the layout, and while it is hidden there is no time to show.
  if (!ObjectWeeklyClashBtn() || !ObjectWeeklyClashBtn()->ActiveSelf()) return;
  ObjectWeeklyClashBtn()->Get<GiftBtn>()->UpdateCutDown(MainReadyPanel_ActivityBtnRoot::ClashTimeLeft());
}

void MainReadyPanel::OnButtonExtendWeeklyClashBtnClicked() {
  MainReadyPanelComponents::OnButtonExtendWeeklyClashBtnClicked();
  OpenScreen(PathInArt(PanelPaths::WeeklyClashPanel, PanelPaths::NewWeeklyClashPanel));
}

// Until FundManager is ready the pass stays hidden, even in an open season. The call registered
// for the end of the managers' start is then the one that can bring it up.
void MainReadyPanel::UpdateSeasonPassEntranceBtnActive() {
  const auto& funds = DataManager::newUserData->playerShopData->fundData;
  if (IsSeasonOpen() && GameModule::FundManager::Instance().hadInit && funds.Get(DataModule::FundType::SeasonPass)) {
    seasonPass_->Show({}).Forget();
  } else {
    seasonPass_->Hide();
  }
}

// At the left below the pass, at the right below the activities, where those are there.
void MainReadyPanel::PlaceOffers() {
  const engine::SceneObject& pass = seasonPass_->Object();
  // The pass counts only if it is active and lies directly in this page; placed deeper, it doesn't
  // push the offers down. On the right the activities' background decides, or the clash button
  // where there are no activities, so a layout needs one of the two.
  const bool above[] = {
      pass.Parent() == &Object() && pass.ActiveSelf(),
      activities_ ? activities_->ObjectImgBg()->ActiveInTree() : ObjectWeeklyClashBtn()->ActiveSelf()};
  for (std::size_t side = 0; side < std::min(offers_.size(), std::size(above)); ++side) {
    constexpr float kStep = 180;
    // An offer whose place is at a height of 400 goes to 220 with something above it, and back to
    // 400 without. Columns beyond the second keep their places.
    offers_[side]->Object().SetRectPosition(offerPlaces_[side] - engine::Vec2{0, above[side] ? kStep : 0});
  }
}

// --- After a battle

engine::Task<> MainReadyPanel::DoAnimation() {
  // They fly once, whoever asks again meanwhile.
  const auto rewards = std::exchange(GameReadyManager::Instance().rewardCofig, {});
  if (!GameReadyManager::Instance().isAnimation || !rewards) co_return;
  const GameModule::MaskManager::Hold mask(StrConstants::MaskPanelKeys::BattGameEndShowMask);
  // Whatever happens on the way, the mask goes in the end.
  try {
    co_await PlayRewards(*rewards);
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("The battle's rewards cannot be shown: ") + error.what());
  }
  // Stands outside the try, so that after a failed show the animation is still ended and a waiting
  // arena still appears.
  EndAnimation();
}

// Plays the steps in order: flights, trophies, experience. The two results are copied before the
// first wait, so later changes in GameReadyManager don't alter the course of it.
engine::Task<> MainReadyPanel::PlayRewards(const GameModule::RewardConfig& rewards) {
  const GameReadyManager& ready = GameReadyManager::Instance();
  const bool isVictory = ready.isVictory, isComplete = ready.isCompleteReward;
  if (isVictory) FlyRewards(rewards);
  // After a victory the trophies run if there are some among the rewards. After a defeat nothing
  // flies, and they run only if the rewards have more than one entry.
  if (isVictory ? CountOf(rewards, ResourcesId::Trophy) != 0 : rewards.RewardAssetList.size() > 1) {
    constexpr float kTrophies = 0.5f;
    const bool runs = card_->TrophyProcessDoAni();
    // Experience waits half a second for the trophies, but only if they really run and the rewards
    // aren't marked complete.
    if (runs && !isComplete) co_await engine::Seconds(kTrophies);
  }
  co_await ExpCollectAni();
}

// Always five points, whatever the amount won. It runs on its own, and PlayRewards doesn't wait
// for it.
static engine::Task<> FlySeasonPoints() {
  constexpr int kPoints = 5;
  co_await engine::Seconds(0.1);
  CollectTweenManager::Instance().ShowCollectTween(ResourcesId::SeasonPassScore, engine::Vec2(), kPoints);
}

void MainReadyPanel::FlyRewards(const GameModule::RewardConfig& rewards) {
  CollectTweenManager& flights = CollectTweenManager::Instance();
  card_->PulseReward(CountOf(rewards, ResourcesId::Diamond) > 0);
  // Leaves out amounts of 0 or less. Without a place to start from, the flight starts at the card.
  const auto fly = [&](std::string_view id, int count, const engine::SceneObject* from = nullptr) {
    if (count > 0) flights.ShowCollectTween(id, (from ? *from : card_->Object()).Position(), count);
  };
  // The old art promises coins and gems in places of their own.
  fly(ResourcesId::OutSideCoin, CountOf(rewards, ResourcesId::OutSideCoin), card_->ObjectRewardCoinBG());
  fly(ResourcesId::Diamond, CountOf(rewards, ResourcesId::Diamond), card_->ObjectRewardDiamondBG());
  fly(ResourcesId::Trophy, CountOf(rewards, ResourcesId::Trophy));
  // The chest comes from the battle's settlement, not from the list of rewards.
  const auto& settled = GameModule::BattleGameManager::Instance().battleResult.settlement;
  if (settled.gotChest) fly(settled.chest->id, 1);
  if (IsSeasonOpen() && CountOf(rewards, ResourcesId::SeasonPassScore) > 0) FlySeasonPoints().Forget();
}

engine::Task<> MainReadyPanel::ExpCollectAni() {
  constexpr float kFlight = 0.5f, kCount = 0.5f, kBegun = 0.05f;
  // A copy, because the waits below give others time to change the battle's result; before and
  // after refer to it.
  const GameModule::BattleSettlement settled = GameModule::BattleGameManager::Instance().battleResult.settlement;
  const auto &before = settled.before, &after = settled.after;
  CollectTweenManager::Instance().ShowCollectTween(ResourcesId::Exp, card_->Object().Position(),
                                                   (after.experience - before.experience).ToInt());
  co_await engine::Seconds(kFlight);
  // The bar still shows what there was before the battle. It fills, and a new level begins when it is full.
  if (before.level < kHighestLevel) {
    const auto [from, all] = GameReadyManager::GetBTestExpNumber(before.experience);
    // From 80 of 100, a battle that ends at 95 on the same level fills the bar to 95. One that
    // brings a new level fills it to 100, and UpdateProgressBuUI then shows the new level's own
    // numbers.
    const int to = after.level > before.level ? all : GameReadyManager::GetBTestExpNumber(after.experience).first;
    _tween.Kill();
    _tween = engine::Tween::Value(
        static_cast<float>(from), static_cast<float>(to), kCount,
        [this, all](float value) { ShowExp(static_cast<int>(value), all); }, this);
    // Only a new level waits until the bar is full.
    if (UserResourcesManager::Instance().ExpLevel() == before.level) co_return co_await engine::Seconds(kBegun);
    co_await _tween;
  }
  UpdateProgressBuUI();
}

// Runs after the rewards and also when the new card's panel closes. The id is cleared at the first
// call, so a second one doesn't celebrate the arena again.
void MainReadyPanel::EndAnimation() {
  GameReadyManager::Instance().EndAnimation();
  if (stayUnLoadArenaID.empty()) return;
  stayUnLoadArenaID.clear();
  // The id and the flag have to be reset before UpdateArenaInfo, which would otherwise keep the
  // old arena on the card.
  isAnimationIng = false;
  GameModule::ArenaProgressManager::Instance().BeginAnimation();
  UpdateArenaInfo();
  CelebrateArena();
}

// An id holds that arena on the card until EndAnimation. An empty id releases it, and the current
// arena is shown at once unless a battle's animation is still to be played.
void MainReadyPanel::ArenaStays(const std::string& id) {
  stayUnLoadArenaID = id;
  if (!id.empty() || GameReadyManager::Instance().isAnimation) return;
  // Somebody else tells of it.
  isAnimationIng = false;
  UpdateArenaInfo();
}

// The new arena springs up where the old one stood.
void MainReadyPanel::CelebrateArena() {
  constexpr float kSmall = 0.6f, kSeconds = 0.4f;
  card_->Object().SetLocalScale(kSmall);
  // The card must already show the new arena here. OutBack carries it a little past full size
  // before it settles at 1.
  engine::ScaleTo(&card_->Object(), 1, kSeconds).SetEase(engine::Ease::OutBack);
}

void MainReadyPanel::GetNewCardPanelEnd() {
  UpdateProgressBuUI();
  EndAnimation();
}

// --- The player's level

void MainReadyPanel::UpdateProgressBuUI() {
  // A tween still running would write its older numbers over the ones set here.
  _tween.Kill();
  const auto [exp, all] = GameReadyManager::Instance().GetBTestExpNumber();
  LabelTxtLevel()->SetText(std::to_string(UserResourcesManager::Instance().ExpLevel()));
  ShowExp(exp, all);
  UpdateLevelRewardIcon();
}

void MainReadyPanel::ShowExp(int exp, int all) {
  LabelTxtExpProgress()->SetText(engine::Format("{0}/{1}", exp, all));
  // A level that needs nothing shows an empty bar instead of dividing by zero. With 30 of 20 the
  // bar is just full, though the text still says 30/20.
  const float filled = all < 1 ? 0 : std::min(static_cast<float>(exp) / static_cast<float>(all), 1.f);
  ImageImgExpProgress()->SetFill(filled);
  // In the old art a bubble goes along with the bar's end.
  engine::SceneObject* bubble = ObjectImgProgressBubble();
  if (!bubble) return;
  const engine::SceneObject& bar = ImageImgExpProgress()->Object();
  bubble->SetActive(UserResourcesManager::Instance().ExpLevel() < kHighestLevel);
  // Moves sideways only: the bar's first corner plus the filled share of its width. From 100, with
  // a width of 400 and a quarter filled, that is 200.
  bubble->SetPosition({bar.WorldCorners()[0].x + filled * bar.RectSize().x, bubble->Position().y, 0});
  LabelTxtProgress()->SetText(std::to_string(static_cast<int>(filled * 100)) + "%");
}

// The old art shows what the next level brings.
void MainReadyPanel::UpdateLevelRewardIcon() {
  engine::Image* icon = ImageImgLevelRewardIcon();
  if (!icon) return;
  const std::string next = std::to_string(UserResourcesManager::Instance().ExpLevel() + 1);
  const auto* level = DataManager::GlobalInfo->globaUpgradeRewards.Find(next);
  const auto* reward = level ? GameModule::RewardManager::TryFindAssetsInfo(level->rewardId) : nullptr;
  icon->SetEnabled(reward);
  if (reward) ShowPicture(icon, reward->IconSpritePath(-1)).Forget();
}

}  // namespace UIModule
