/*
 * Leads into a battle: the search for an opponent, the reveal, a countdown, and clouds that part
 * over the board. Show closes the clouds and resets the flags; OnTick animates the search until
 * MatchSuccess has set matched_, then Reveal presents the opponent and goes on to
 * CountDownAndClosePanel. In PVE and in the first battle nobody is sought, and OnCreatMainTowerEnd
 * starts that last step instead. It waits for the game and the board, opens the clouds, hides the
 * panel and ends the intro.
 */
#include "game/ui/battle/FoundEnemyPanel.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/tween/SceneTweens.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ScrollRect.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/board/SeasonIntroAnimation.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GamePanelManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/RankItemData.h"
#include "game/data/records/SeasonData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalTipInfo.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/ui/battle/BlessBadge.h"
#include "game/ui/battle/FetterItem.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/AvatarItem.h"
#include "game/ui/lobby/LoadingManager.h"

PANEL_CLASS(UIModule, FoundEnemyPanel);

namespace UIModule {

using DataModule::DataManager;
using engine::Ease;
using engine::Vec2;
using GameModule::AIBehaviourManager;
using GameModule::CoreGameManager;
using GameModule::GameType;
using GameModule::HeroCardManager;
using GameModule::PlayerProgress::IsInFirstBattle;

namespace {

constexpr float kCloudsAside = 1000;
// Off the screen to either side.
float Aside() {
  // At least 1800, and more in a wide window: a width of 2400 gives 2500.
  return std::max(1800.f, engine::Panels::ScreenSize().x + 100);
}
// Seconds from one light over the banner to the next.
constexpr float kSweep = 1.2f;

bool IsGuided() {
  return GameModule::TrainingGroundManager::Instance().GetCurrentTrainingConfig() ||
         GameModule::OldPlayerFeatureGuideManager::Instance().HasCurrentGuideConfig();
}

// Of a card, or of the skeleton where there is none.
void ShowPortrait(engine::Image* image, std::string_view cardId) {
  const auto& cards = DataManager::GlobalInfo->heroCardInfos;
  const auto* card = cards.Find(cardId);
  // An id that the table doesn't know gets the same portrait as an empty one.
  if (!card) card = cards.Find("1003");
  if (card) ShowPicture(image, card->iconPath).Forget();
}

void ShowArtifact(engine::Label* name, engine::Image* icon, std::string_view id) {
  const auto* artifact = DataManager::GlobalInfo->propInfoList.Find(id);
  if (!artifact) return;
  name->SetTerm(artifact->name);
  ShowPicture(icon, artifact->iconPath).Forget();
}

void ShowRank(engine::Label* name, engine::Image* icon, const DataModule::GlobalDanInfo& rank) {
  name->SetTerm(rank.danName);
  ShowPicture(icon, PathInArt(rank.iconPathOld, rank.iconPathNew)).Forget();
}

int PowerOfPlayer() {
  const auto& cards = HeroCardManager::Instance();
  const auto deck = cards.GetUserCardDataList(DataManager::newUserData->playerCardData->cardDeckIndex);
  return cards.GetCardDeckCP(deck, GameModule::CardTalent_2Manager::Instance().GetPlayerCardDeckTreeUnLock(deck));
}

int PowerOfEnemy() {
  const auto& enemy = AIBehaviourManager::Instance().enemy;
  HeroCardManager::Cards deck;
  for (const std::string& id : enemy.battleCardIDList) {
    const auto* row = DataManager::GlobalInfo->heroCardInfos.Find(id);
    if (!row) continue;
    // Each enemy card is made anew from its row, since the level set on it belongs to this
    // opponent and not to the shared table. Ids without a row add nothing to the power.
    auto card = std::make_shared<HeroCardManager::Card>(*row);
    card->level = AIBehaviourManager::Instance().CardLevel(id);
    deck.push_back(std::move(card));
  }
  return HeroCardManager::Instance().GetCardDeckCP(deck, enemy.cardTalentUnLockDic2, {}, &enemy.cardTalentProfileV3);
}

void Slide(engine::SceneObject* element, Vec2 to, float seconds, Ease ease = Ease::InOutQuad) {
  // A tween still running on the element would go on pulling it to its old goal.
  engine::Tween::KillTarget(element);
  engine::MoveRectTo(element, to, seconds).SetEase(ease);
}

}  // namespace

void FoundEnemyPanel::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(StrConstants::OtherUIEvents::BetNum, this, [this](int stake) { playerBetNum = stake; });
  events.StartListening(Events::CreatMainTowerEnd, this, &FoundEnemyPanel::OnCreatMainTowerEnd);
  events.StartListening(Events::MatchSuccess, this, &FoundEnemyPanel::MatchSuccess);
  events.StartListening(Events::EnemyTopUIUpdate, this, &FoundEnemyPanel::EnemyTopUIUpdate);
  // The places of the layout are read once, before anything has moved. Show puts the banners back
  // there, the closing keeps their heights, and the loupe circles about its own.
  topPlace_ = ObjectImgTopBG()->RectPosition();
  botPlace_ = ObjectImgBotBG()->RectPosition();
  loupePlace_ = ObjectImgLoupeIcon()->RectPosition();
  // The first two pairs start at once, and the last waits 0.2 seconds but is quicker, so it is
  // done after 0.9 seconds while the first needs 1.2. Left layers go left, right layers go right.
  layers_ = {
      {ObjectLeftClouds_Layer3(), 1.2f, 0, -kCloudsAside},    {ObjectRightClouds_Layer3(), 1.2f, 0, kCloudsAside},
      {ObjectLeftClouds_Layer2(), 1.1f, 0, -kCloudsAside},    {ObjectRightClouds_Layer2(), 1.1f, 0, kCloudsAside},
      {ObjectLeftClouds_Layer1(), 0.7f, 0.2f, -kCloudsAside}, {ObjectRightClouds_Layer1(), 0.7f, 0.2f, kCloudsAside}};
}

engine::Task<> FoundEnemyPanel::Show(PanelArgs args) {
  // Reset before the first wait below: an event that comes in during it sets its flag again, and
  // that must not be wiped out afterwards.
  isCreatMainTowerEnd = cloudAniIng = matched_ = noCarousel = false;
  gameType = static_cast<GameType>(args.Get<int>(0));
  CloudInit();
  co_await FoundEnemyPanelComponents::Show(args);
  // The last closing slid the banners off the screen and didn't wait for the end of it, so the
  // tweens are stopped before the places are restored.
  for (engine::SceneObject* banner : {ObjectImgTopBG(), ObjectImgBotBG()}) engine::Tween::KillTarget(banner);
  ObjectImgTopBG()->SetRectPosition(topPlace_);
  ObjectImgBotBG()->SetRectPosition(botPlace_);
  ObjectTxtCutDown()->SetLocalScale(0);
  GameModule::SkinManager::Instance().LoadBanner(ImagePlayerBanner());
  GameModule::SkinManager::Instance().LoadEnemyBanner(ImageEnemyBanner());
  ShowSearching(true);
  // Holds while somebody is being sought; without it OnTick moves neither the loupe nor the tips.
  matching_ = gameType != GameType::PVE && !IsInFirstBattle();
  ObjectPage1()->SetActive(matching_);
  // Where nobody is sought, only that somebody was found is said.
  ObjectTxtDes()->SetActive(matching_);
  ObjectOtherParnet()->SetActive(matching_);
  // A guided battle has a fixed opponent. It must be written before EnemyUpdateUI reads it below.
  if (gameType == GameType::PVP && IsGuided()) {
    auto guide = std::make_shared<DataModule::RankItemData>();
    guide->iconPath = "1002";
    guide->name = GetLocalization("SteerEnemyName");
    AIBehaviourManager::Instance().enemy.info = guide;
    GameModule::AudioManager::Instance().PlayBGM();
    GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::BattleStart);
  }
  if (!matching_) co_return;
  // In the other modes the opponent's side is filled when EnemyTopUIUpdate comes in.
  if (gameType == GameType::PVP) EnemyUpdateUI();
  PlayerUpdateUI();
  SetTip();
}

void FoundEnemyPanel::Hide() {
  // Whatever it still counts down belongs to this battle.
  BeginNextLife();
  FoundEnemyPanelComponents::Hide();
  matching_ = cloudAniIng = false;
  ObjectTxtDes()->SetActive(false);
  // The next search begins anew.
  dotTimer_ = tipTimer_ = 0;
  // Starts at the full interval, so the first light of the next search comes at once and not after
  // 1.2 seconds.
  stripeTimer_ = kSweep;
  dots_ = 0;
  ClearTips();
}

// --- Both sides

void FoundEnemyPanel::EnemyTopUIUpdate() {
  if (IsShowing()) EnemyUpdateUI();
}

void FoundEnemyPanel::EnemyUpdateUI() {
  const AIBehaviourManager& opponent = AIBehaviourManager::Instance();
  const auto& enemy = opponent.enemy;
  // As long as no opponent is known there is nothing to show; EnemyTopUIUpdate calls this again
  // later.
  if (!enemy.info) return;
  LabelTxtTopName()->SetText(enemy.info->ShownName());
  LabelTxtTopTrophyNum()->SetText(std::to_string(enemy.info->trophyNum));
  if (!IsNewArt()) {
    AvatarItemEnemyAvatarItem()->InitAvatarItem(enemy.info->iconPath, true);
  } else {
    ShowPortrait(ImageImgCardTopIcon(), enemy.info->iconPath);
  }
  ShowArtifact(LabelTxtEnemyPropName(), ImageImgEnemyPropIcon(), enemy.enemyPropId);
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  // Goes down from the highest rank to the first one whose trophies are reached: with needs of 0,
  // 100 and 300, 250 trophies give the second. The lowest is the floor whatever it needs. The
  // table must rise and must not be empty, or the size less one would wrap around.
  std::size_t rank = ranks.size() - 1;
  while (rank > 0 && ranks[rank].trophyRequire > enemy.info->trophyNum) --rank;
  ShowRank(LabelTxtTopDanName(), ImageImgTopDanIcon(), ranks[rank]);
  LabelTxtEnemyCPNum()->SetText(std::to_string(PowerOfEnemy()));
  FetterItem::FillWith(ObjectFetterItemTopRoot(), opponent.Deck());
  BlessBadgeImgEnemyBlessBg()->ShowBlessing({enemy.blessId});
}

void FoundEnemyPanel::PlayerUpdateUI() {
  const auto& player = *DataManager::newUserData;
  LabelTxtBotName()->SetText(player.playerCustomizationData->playerName);
  LabelTxtBotTrophyNum()->SetText(GameModule::UserResourcesManager::Instance().Trophy().ToString());
  if (!IsNewArt()) {
    AvatarItemPlayerAvatarItem()->InitAvatarItem(player.playerCustomizationData->HeadShotID, false);
  } else {
    ShowPortrait(ImageImgCardBotIcon(), player.playerCustomizationData->HeadShotID);
  }
  ShowArtifact(LabelTxtPlayerPropName(), ImageImgPlayerPropIcon(), player.playerArtifactData->userEquipPropID);
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  // DanNum counts from 1, so 3 gives index 2. Anything below 1 is taken as the first rank, and
  // anything beyond the table as the last.
  const auto rank = static_cast<std::size_t>(std::max(player.playerArenaData->DanNum, 1) - 1);
  ShowRank(LabelTxtBotDanName(), ImageImgBotDanIcon(), ranks[std::min(rank, ranks.size() - 1)]);
  LabelTxtPlayerCPNum()->SetText(std::to_string(PowerOfPlayer()));
  FetterItem::FillWith(ObjectFetterItemBotRoot(), GameModule::EquipCardInfoManager::Instance().Deck());
  BlessBadgeImgPlayerBlessBg()->ShowBlessing(player.playerCoreData->playerDayBless);
  SetBetUI();
}

void FoundEnemyPanel::SetBetUI() {
  const std::string arena = CoreGameManager::ArenaId();
  const bool stakes = GameModule::BattleModes::Stakes && gameType == GameType::PVP && arena != "1001" && !IsNewArt();
  ObjectEnemyBet()->SetActive(stakes);
  ObjectPlayerBet()->SetActive(stakes);
  if (!stakes) return;
  // The enemy's stake is drawn anew on each call and goes nowhere but into the label. A limit of
  // 500 gives a multiple of ten from 0 to 500.
  const int most = DataManager::GlobalInfo->arenaInfos.Get(arena).playDiamondRequire() / 10;
  LabelTxtEnemyCoinNum()->SetText(std::to_string(10 * engine::Dice::Seen().Range(0, most + 1)));
  LabelTxtPlayerCoinNum()->SetText(std::to_string(playerBetNum));
}

void FoundEnemyPanel::OnButtonExtendBannerParentClicked() {
  FoundEnemyPanelComponents::OnButtonExtendBannerParentClicked();
  engine::SceneObject* banners = ObjectBannerParent();
  // A tap during the bounce would otherwise begin from whatever size the banners had just reached.
  engine::Tween::KillTarget(banners);
  banners->SetLocalScale(1);
  engine::Sequence::Make(banners)
      .Append(engine::ScaleTo(banners, 0.98f, 0.1f))
      .Append(engine::ScaleTo(banners, 1, 0.3f).SetEase(Ease::OutElastic, 0.5f, 10));
}

// --- Looking for somebody

void FoundEnemyPanel::ShowSearching(bool searching) {
  ObjectSearching()->SetActive(searching);
  ObjectStripes()->SetActive(!IsNewArt());
  ObjectTopInfoRoot()->SetActive(!searching);
  if (IsNewArt()) ObjectTxtAniDian()->SetActive(searching);
  // Hidden in both states, since Reveal turns the sign on itself after this call.
  ObjectImgVS()->SetActive(false);
  if (IsNewArt()) LabelTxtAniDian()->SetText("");
  LabelTxtDes()->SetTerm(searching ? "FoundEnemyPanel_Founding" : "FoundEnemyPanel_Founded");
}

// Only leaves a note for OnTick, so that the reveal starts from there, and just once even if the
// event comes twice before the next tick.
void FoundEnemyPanel::MatchSuccess() {
  matched_ = true;
}

void FoundEnemyPanel::OnTick() {
  constexpr float kRadius = 50, kTurn = 5, kTip = 1.5f;
  const float step = engine::Clock::DeltaTime();
  if (matched_) {
    matched_ = false;
    // In the first battle the note is dropped without a reveal; there the finished board starts
    // the closing.
    if (!IsInFirstBattle()) return Reveal().Forget();
  }
  if (!matching_) return;
  // Kept within one turn, so that the angle doesn't grow and lose precision. At 5 radians a second
  // a round takes about 1.3 seconds.
  angle_ = std::fmod(angle_ + kTurn * step, 6.2831855f);
  ObjectImgLoupeIcon()->SetRectPosition(loupePlace_ + Vec2{std::cos(angle_), std::sin(angle_)} * kRadius);
  IsNewArt() ? CountDots(step) : SweepStripes(step);
  // Once the player has used an arrow the timer isn't even advanced, and the tips change only by
  // hand.
  if (!noCarousel && (tipTimer_ += step) >= kTip) ShowTip(1);
}

// Adds a dot every half second up to six and then clears them, so a whole round of seven states
// takes 3.5 seconds.
void FoundEnemyPanel::CountDots(float step) {
  constexpr float kDot = 0.5f;
  constexpr int kMostDots = 6;
  if ((dotTimer_ += step) < kDot) return;
  dotTimer_ = 0;
  dots_ = dots_ < kMostDots ? dots_ + 1 : 0;
  std::string text;
  for (int i = 0; i < dots_; ++i) text += ". ";
  LabelTxtAniDian()->SetText(text);
}

// Sends three stripes across, 0.2 seconds apart. The last one arrives after 0.9 seconds, before
// the next sweep at 1.2, so each is back at its start by then.
void FoundEnemyPanel::SweepStripes(float step) {
  if ((stripeTimer_ += step) <= kSweep) return;
  stripeTimer_ = 0;
  constexpr float kRight = 150, kSeconds = 0.5f, kApart = 0.2f;
  float delay = 0;
  for (const auto& [stripe, home] :
       {std::pair(ObjectImgTopRedEffBg_3(), -900.f), std::pair(ObjectImgTopRedEffBg_2(), -1200.f),
        std::pair(ObjectImgTopRedEffBg_1(), -1500.f)}) {
    // Both are captured by value, because the tween completes after the loop and its variables
    // have gone.
    engine::MoveRectXTo(stripe, kRight, kSeconds).SetDelay(delay).OnComplete([stripe = stripe, home = home] {
      stripe->SetRectPosition({home, 0});
    });
    delay += kApart;
  }
}

engine::Task<> FoundEnemyPanel::Reveal() {
  constexpr float kSlide = 0.5f;
  // Stops the loupe, the dots or stripes and the tips, which OnTick would otherwise keep moving
  // during the reveal.
  matching_ = false;
  ShowSearching(false);
  ObjectTxtDes()->SetActive(true);
  engine::SceneObject* info = ObjectTopInfoRoot();
  info->SetRectPosition({Aside(), 0});
  Slide(info, {}, kSlide, IsNewArt() ? Ease::InOutQuad : Ease::InOutBounce);
  engine::Tween::KillTarget(ObjectImgVS());
  // In the old art the closing shrinks the sign to nothing, so its size must be restored before it
  // is shown.
  ObjectImgVS()->SetLocalScale(1);
  ObjectImgVS()->SetActive(true);
  SkeletalImgVS()->Play(0, "action1", false);
  GameModule::AudioManager::Instance().PlayBGM();
  GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::BattleStart);
  co_await engine::Seconds(1.6);
  ObjectOtherParnet()->SetActive(false);
  // In the main city the clouds may have parted already.
  if (IsShowing()) CountDownAndClosePanel().Forget();
}

// --- The board is there

void FoundEnemyPanel::OnCreatMainTowerEnd() {
  // Noted in every mode, as CountDownAndClosePanel waits for it. Only where nobody is sought does
  // it start the closing as well; elsewhere Reveal does.
  isCreatMainTowerEnd = true;
  if (IsShowing() && (IsInFirstBattle() || gameType == GameType::PVE)) CountDownAndClosePanel().Forget();
}

engine::Task<> FoundEnemyPanel::CountDownAndClosePanel() {
  // Lets a single run through for each showing, whichever way it was started; Show and Hide clear
  // the flag.
  if (std::exchange(cloudAniIng, true)) co_return;
  co_await engine::Seconds(0.1);
  if (!IsNewArt()) {
    engine::ScaleTo(ObjectImgVS(), 0.f, 0.2f).SetEase(Ease::InBack);
  } else {
    ObjectImgVS()->SetActive(false);
  }
  // The enemy is read after this wait, so the game panel gets the opponent that stands when the
  // battle runs.
  co_await engine::Until([] { return CoreGameManager::Gaming; });
  const auto& enemy = AIBehaviourManager::Instance().enemy;
  GameModule::GamePanelManager::Instance().ShowGamePanel(enemy.info, enemy.enemyPropId);
  // The same condition that set matching_ in Show. It is worked out again because Reveal has
  // cleared that flag by now.
  const bool counts = gameType != GameType::PVE && !IsInFirstBattle();
  if (counts) co_await CutDown();
  // The clouds shall open on the board, not on the loading screen.
  co_await engine::Until([this] {
    const auto* loading = LoadingModule::LoadingManager::Existing();
    return isCreatMainTowerEnd && !(loading && loading->IsScreenShown());
  });
  if (counts) {
    // The banners leave while the clouds part, and the panel is hidden only when both have
    // finished waiting.
    co_await engine::WhenAll(CloseBattleBanner(), CloudsAnima());
  } else {
    ObjectPage1()->SetActive(false);
    ObjectTxtDes()->SetActive(false);
    co_await CloudsAnima();
    if (!IsInFirstBattle()) co_await PullInAnimation();
  }
  Hide();
  CoreGameManager::Instance().EndMatchIntro();
}

// Counts 3, 2, 1 at half a second each, 1.5 seconds in all. Each number starts large and clear,
// and settles within the first 0.2 seconds.
engine::Task<> FoundEnemyPanel::CutDown() {
  constexpr float kPop = 0.2f;
  engine::SceneObject* number = ObjectTxtCutDown();
  for (int left = 3; left > 0; --left) {
    LabelTxtCutDown()->SetText(std::to_string(left));
    number->SetLocalScale(1.5f);
    LabelTxtCutDown()->SetAlpha(0);
    engine::ScaleTo(number, 1, kPop);
    engine::Tween::To(LabelTxtCutDown(), engine::Graphic::kAlpha, {1}, kPop);
    co_await engine::Seconds(0.5);
  }
  // Not waited for: the last number shrinks while the closing already goes on.
  engine::ScaleTo(number, 0.f, 0.5f).SetEase(Ease::InBack);
}

// Closes the clouds again after CloudsAnima has left them aside and their background clear. The
// tweens are stopped first, because the slowest layers move for 1.2 seconds, longer than
// CloudsAnima may wait, and would draw the clouds apart once more.
void FoundEnemyPanel::CloudInit() {
  for (const Layer& layer : layers_) {
    engine::Tween::KillTarget(layer.clouds);
    layer.clouds->SetRectPosition({});
  }
  engine::Tween::KillTarget(ImageCloudBG());
  ImageCloudBG()->SetAlpha(1);
  ImageCloudBG()->SetHitTarget(true);
}

engine::Task<> FoundEnemyPanel::CloudsAnima() {
  engine::Image* back = ImageCloudBG();
  // Given up at the start, so that the background no longer catches taps while it fades.
  back->SetHitTarget(false);
  // The image is also handed over as the tween's target, by which CloudInit can stop the fade.
  engine::Tween::Value(
      1, 0, 0.5f, [back](float alpha) { back->SetAlpha(alpha); }, back)
      .SetDelay(0.2f)
      .SetEase(Ease::InExpo);
  for (const Layer& layer : layers_) {
    // In a wide window they are larger, and have further to go.
    const float aside = layer.x * layer.clouds->LocalScale().x;
    engine::MoveRectXTo(layer.clouds, aside, layer.seconds).SetDelay(layer.delay).SetEase(Ease::InOutQuad);
  }
  co_await engine::Seconds(0.4);
  // A season's intro sets its own length, so it is awaited in full. Otherwise the camera moves
  // beside the clouds, and the waits add up to one second.
  if (HasSeasonIntro()) co_return co_await PullInAnimation();
  if (!IsInFirstBattle()) PullInAnimation().Forget();
  co_await engine::Seconds(0.6);
}

// Returns after 0.7 seconds, though the slides end only after 1.2; Show stops them if the panel
// comes back sooner.
engine::Task<> FoundEnemyPanel::CloseBattleBanner() {
  LabelTxtDes()->SetText("");
  co_await engine::Seconds(0.2);
  // The top banner leaves to the right and the bottom one to the left, each at its own height.
  Slide(ObjectImgTopBG(), {Aside(), topPlace_.y}, 1);
  Slide(ObjectImgBotBG(), {-Aside(), botPlace_.y}, 1);
  co_await engine::Seconds(0.5);
}

engine::Task<> FoundEnemyPanel::PullInAnimation() {
  // When the intro was played before or can't be loaded this yields false, and the usual camera
  // move follows.
  if (HasSeasonIntro() && co_await PlaySeasonBTestIntroAnimation()) co_return;
  auto* camera = GameModule::CameraManager::Instance().MainCamera();
  auto* mover = camera ? camera->Object().Get<GameModule::CameraMoveBehaviour>() : nullptr;
  // The move runs by itself; the caller waits a fixed 0.8 seconds, even where there is no camera
  // to move.
  if (mover) mover->DoPullInAni(true).Forget();
  co_await engine::Seconds(0.8);
}

bool FoundEnemyPanel::HasSeasonIntro() const {
  return gameType == GameType::SeasonPVP && GameModule::BattleModes::SeasonLook;
}

// True only if the intro has been played to its end, which tells PullInAnimation to leave the
// camera alone.
engine::Task<bool> FoundEnemyPanel::PlaySeasonBTestIntroAnimation() {
  const auto season = GameModule::SeasonManager::Instance().GetCurrentSeasonData();
  if (!season || season->hadPlayedIntroAnimation) co_return false;
  const auto set =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>("SeasonIntro");
  engine::SceneObject* monuments = set ? set->Instantiate() : nullptr;
  if (!monuments) co_return false;
  // They stand as long as the battle lasts.
  EventManager::Instance().StartListeningOnce(Events::OnGameOver,
                                              [monuments = engine::Ref<engine::SceneObject>(monuments)] {
                                                // The monuments may have gone by the time the battle
                                                // ends, hence the reference and the check.
                                                if (monuments) engine::Destroy(monuments.Get());
                                              });
  co_await monuments->Add<GameModule::SeasonIntroAnimation>()->PlayIntroAnimation(monuments);
  // Set and saved only after the animation, so an intro that was broken off is played again next
  // time.
  season->hadPlayedIntroAnimation = true;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  co_return true;
}

// --- Tips

// All of them stand side by side, each as wide as the view.
void FoundEnemyPanel::SetTip() {
  ClearTips();
  const auto& tips = DataManager::GlobalInfo->tipInfoList;
  tipCount_ = static_cast<int>(tips.size());
  // The old art never begins with the last one.
  index = tipCount_ > 1 ? engine::Dice::Seen().Range(0, IsNewArt() ? tipCount_ : tipCount_ - 1) : 0;
  for (const auto& tip : tips) {
    engine::SceneObject* text = engine::Layouts::Make("TipTxtItem", ObjectContent());
    if (!text) continue;
    text->Get<engine::Label>()->SetTerm(tip.name);
    if (IsNewArt()) text->Get<engine::Label>()->SetColour({1, 1, 1, 1});
  }
  // The new texts must be laid out first, since the scroll position is a share of the content's
  // width.
  engine::Panels::Layout();
  ScrollRectTipScrollView()->SetPosition({PlaceOfTip(), 0});
}

void FoundEnemyPanel::ClearTips() {
  engine::Tween::KillTarget(ScrollRectTipScrollView());
  RemoveChildren(ObjectContent());
}

float FoundEnemyPanel::PlaceOfTip() const {
  // The position runs from 0 to 1: of five tips the third, with index 2, lies at 0.5. A single tip
  // would divide by zero.
  return tipCount_ > 1 ? static_cast<float>(index) / static_cast<float>(tipCount_ - 1) : 0;
}

void FoundEnemyPanel::ShowTip(int step) {
  constexpr float kSlide = 0.5f;
  // Reset even when there are no tips, or OnTick would call this on every tick from then on.
  tipTimer_ = 0;
  if (tipCount_ == 0) return;
  // The count is added so that a step back from the first tip leads to the last: of five, (0 - 1 +
  // 5) % 5 is 4, whereas -1 % 5 would stay -1.
  index = (index + step + tipCount_) % tipCount_;
  engine::ScrollRect* tips = ScrollRectTipScrollView();
  engine::Tween::KillTarget(tips);
  engine::Tween::To(tips, engine::ScrollRect::kPosition, {PlaceOfTip(), 0}, kSlide);
}

void FoundEnemyPanel::OnButtonExtendBtnTipLeftClicked() {
  FoundEnemyPanelComponents::OnButtonExtendBtnTipLeftClicked();
  // Lasts until the next Show, so the tips don't move on by themselves while the player reads.
  noCarousel = true;
  ShowTip(-1);
}

void FoundEnemyPanel::OnButtonExtendBtnTipRightClicked() {
  FoundEnemyPanelComponents::OnButtonExtendBtnTipRightClicked();
  noCarousel = true;
  ShowTip(1);
}

}  // namespace UIModule
