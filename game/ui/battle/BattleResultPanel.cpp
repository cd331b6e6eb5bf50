/*
 * Presents the end of a battle: the outcome, the rewards, the chest and, when allowed, a pack for
 * watching a video. Show stores the result and ShowResult fills the panel from it, rewards before
 * the layout that counts them. ready_ is set once that is over, and until then neither Hide nor
 * the sure button does anything. The pack is drawn up when it is shown, kept in pack_ and granted
 * by AdCallBack, with claimed_ limiting it to once per showing. Leaving by the sure button hides
 * the panel and then raises OnGameOver with the stored result.
 */
#include "game/ui/battle/BattleResultPanel.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerAdData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/battle/BattleResultItem.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/PropDetailsManager.h"
#include "game/ui/framework/RewardedVideo.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/shop/ImgIAPCardItem.h"

PANEL_CLASS(UIModule, BattleResultPanel);

namespace UIModule {

using DataModule::DataManager;
using engine::Ease;
using GameModule::BattleGameManager;
using GameModule::GameType;
using GameModule::RewardConfig;
using GameModule::RewardConfigSingle;

namespace {

constexpr const char* kPackVideo = "success_pack";

// Counts direct children by their own switch, so the number is right even while the parent is
// still hidden, as the rewards' root may be when PlaceRewards asks.
std::ptrdiff_t CountShown(const engine::SceneObject& parent) {
  return std::ranges::count_if(parent.Children(), [](const auto* child) { return child->ActiveSelf(); });
}

}  // namespace

void BattleResultPanel::OnCreated() {
  // Taken before the first animation moves the hero; PlayRoleAnimation starts from it each time.
  heroPlace_ = ObjectImgRoleIcon_Success()->RectPosition();
  EventManager::Instance().StartListening(Events::ShowDefeatPanelAFKTips, this,
                                          &BattleResultPanel::ShowDefeatPanelAFKTips);
}

engine::Task<> BattleResultPanel::Show(PanelArgs args) {
  ready_ = claimed_ = false;
  // Hide cancelled the last source, and its token would end the wait for the sure button at once.
  showing_ = {};
  co_await BattleResultPanelComponents::Show(args);
  // Opened without a result, the panel hides its parts below and leaves just the way out.
  const bool isKnown = args.Has<GameModule::BattleResult>(0);
  result_ = isKnown ? args.Get<GameModule::BattleResult>(0) : GameModule::BattleResult();
  // Whatever is missing or fails, the player can go on.
  try {
    if (isKnown) ShowResult();
  } catch (const std::exception& error) {
    engine::Log::Exception(error.what(), "the result of a battle");
    ObjectBtnSure()->SetActive(true);
  }
  if (!isKnown) {
    for (engine::SceneObject* part :
         {ObjectSuccessBg(), ObjectLoseBg(), ObjectImgRoleIcon_Success(), ObjectImgRoleIcon_Defeat(), ObjectRewardBG(),
          ObjectImgPackBg(), ObjectTxtReason()}) {
      part->SetActive(false);
    }
    ObjectBtnSure()->SetActive(true);
  }
  // Reached after a failure in ShowResult as well; otherwise the sure button would be visible but
  // refuse the tap.
  ready_ = true;
}

void BattleResultPanel::ShowResult() {
  const auto& context = result_.BattleContext;
  const bool isVictory = result_.isVictory, isGuide = context.isOldPlayerFeatureGuideBattle;
  ObjectSuccessBg()->SetActive(isVictory);
  ObjectLoseBg()->SetActive(!isVictory);
  ObjectSparkleAreaYellow()->SetActive(isVictory || !IsNewArt());
  const auto& decision = result_.decision;
  ObjectTxtReason()->SetActive(decision.by != GameModule::BattleEnd::None);
  if (decision.by != GameModule::BattleEnd::None) {
    // The key is put together from the outcome and the name of the BattleEnd value, so a further
    // value needs a text for winning and one for losing.
    LabelTxtReason()->SetText(
        GetLocalization((isVictory ? "BattleWon_" : "BattleLost_") + std::string(engine::EnumName(decision.by)),
                        decision.own, decision.opponents));
  }
  LabelTxtVictoryPack()->SetTerm(isVictory ? "SuccessPanel_VictoryPack" : "DefeatPanel_DefeatPack");
  // A guide battle doesn't count as a win: it raises no GameWin here, and below it sends no
  // report.
  if (isVictory && !isGuide) {
    EventManager::Instance().TriggerEvent(Events::GameWin, context.GameType);
  }
  PlayRoleAnimation();
  if (!isGuide) SDKModule::ReportEventsManager::Instance().BattleEndRbi(result_.isVictory);
  ObjectTrophyExpRoot()->SetActive(context.GameType != GameType::PVE && !isGuide);
  const RewardConfig rewards = context.rewardConfig.value_or(RewardConfig());
  RefreshRewardItems(rewards);
  // The chest comes after the rewards, to stand behind them, and before PlaceRewards, which scales
  // its cell and counts it.
  IsNewArt() ? CreateBoxRewardItem() : ShowChestsPlace();
  PlaceRewards();
  ObjectRewardsRoot()->SetActive(ListsRewards(rewards));
  // An active part can still be empty. The common background needs at least one part that is both
  // active and filled.
  const auto shows = [](const engine::SceneObject* part, const engine::SceneObject* things) {
    return part->ActiveSelf() && CountShown(*things) > 0;
  };
  ObjectRewardBG()->SetActive(shows(ObjectTrophyExpRoot(), ObjectTrophyExpRoot()) ||
                              shows(ObjectRewardsRoot(), ObjectImgRewardLayOutRoot()));
  const bool pack = context.GameType != GameType::PVE && ShouldShowPack();
  ObjectImgPackBg()->SetActive(pack);
  // With a pack on offer the sure button is held back, and ShowSureLater brings it after two
  // seconds.
  ObjectBtnSure()->SetActive(!pack);
  if (!pack) return;
  BuildPackRewardData();
  SDKModule::BFSDKManager::Instance().OnRewardedVideoButtonShown(kPackVideo);
  ShowSureLater().Forget();
}

void BattleResultPanel::Hide() {
  // A second call finds ready_ false and does nothing, so the panel is closed once per showing.
  if (!ready_) return;
  ready_ = false;
  // Without this, ShowSureLater could still switch the sure button on after the panel has closed.
  showing_.Cancel();
  BattleResultPanelComponents::Hide();
  // These three carry endless loops, which would run on behind the closed panel.
  for (engine::SceneObject* moved : {ObjectImgJinGuang(), ObjectImgRoleIcon_Success(), ObjectBtnAd()}) {
    engine::Tween::KillTarget(moved);
  }
  ObjectBtnAd()->SetLocalScale(1);
  ObjectTxtAFK()->SetActive(false);
}

void BattleResultPanel::OnButtonExtendBtnSureClicked() {
  if (!ready_) return;
  BattleResultPanelComponents::OnButtonExtendBtnSureClicked();
  // Hide clears ready_, so a quick second tap returns above and doesn't raise OnGameOver again.
  Hide();
  EventManager::Instance().TriggerEvent(Events::OnGameOver, result_);
}

// Whoever dealt the most, in the light.
void BattleResultPanel::PlayRoleAnimation() {
  constexpr float kTurn = 10, kFloat = 1.5f, kHeight = 40;
  engine::SceneObject *light = ObjectImgJinGuang(), *hero = ObjectImgRoleIcon_Success();
  engine::Tween::KillTarget(light);
  engine::Tween::KillTarget(hero);
  // Full is needed for a whole turn: by the shortest way, -360 degrees is where the light already
  // stands.
  engine::TurnLocalTo(light, {0, 0, -360}, kTurn, engine::TweenTurn::Full).SetEase(Ease::Linear).SetLoops(-1);
  // The last float may have stopped halfway. Starting from the stored place keeps the hero from
  // climbing a little with each showing.
  hero->SetRectPosition(heroPlace_);
  engine::MoveRectYTo(hero, heroPlace_.y + kHeight, kFloat)
      .SetEase(Ease::InOutSine)
      .SetLoops(-1, engine::TweenLoop::Yoyo);
  hero->SetActive(result_.isVictory);
  ObjectImgRoleIcon_Defeat()->SetActive(!result_.isVictory);
  ShowPicture(result_.isVictory ? ImageImgRoleIcon_Success() : ImageImgRoleIcon_Defeat(),
              BattleGameManager::Instance().GetDamageMaxPath())
      .Forget();
}

// --- What was won

void BattleResultPanel::RefreshRewardItems(const RewardConfig& rewards) {
  RemoveChildren(ObjectTrophyExpRoot());
  const auto cells = ObjectImgRewardLayOutRoot()->Children();
  // The children are copied first, because DestroyNow changes the list that is being walked.
  for (engine::SceneObject* cell : std::vector(cells.begin(), cells.end())) {
    // The chest's place is part of the layout and is used again by ShowChestsPlace, so it has to
    // survive the clearing.
    if (cell != ObjectImgBoxBg()) engine::DestroyNow(cell);
  }
  for (const auto& entry : rewards.RewardAssetList) {
    // Entries without a table row or with an amount of zero get no cell, though ListsRewards may
    // still count the zero ones.
    if (!entry->Info || ToInt(entry->Num) == 0) continue;
    if (BattleResultItem::IsFor(entry->Info->Id())) {
      engine::SceneObject* row =
          engine::Layouts::Make(Here("BattleResultItem", "NewBattleResultItem"), ObjectTrophyExpRoot());
      if (row) row->Get<BattleResultItem>()->UpdateInfo(entry, result_.settlement.IsLevelUp());
    } else if (engine::SceneObject* cell = engine::Layouts::Make(
                   Here("RewardItemUI_BattleResultPanel", "NewRewardItemUI"), ObjectImgRewardLayOutRoot())) {
      cell->Get<RewardItemUI>()->UpdateInfo(entry);
    }
  }
}

// There are three cases: no chest hides the place, a chest that was received shows its icon, and
// one that was not shows the cross and the text instead.
void BattleResultPanel::ShowChestsPlace() {
  const auto [chest, given] = std::pair(result_.settlement.chest, result_.settlement.gotChest);
  ObjectImgBoxBg()->SetActive(chest);
  // The reward cells were made after this fixed place, so it is moved behind them again.
  ObjectImgBoxBg()->SetAsLastSibling();
  for (engine::SceneObject* part : {ObjectImgBoxIcon(), ObjectTxtBoxReward()}) part->SetActive(given);
  for (engine::SceneObject* part : {ObjectImgCrosses(), ObjectTxtNoEmpty()}) part->SetActive(!given);
  if (given) ShowPicture(ImageImgBoxIcon(), chest->iconPath).Forget();
}

void BattleResultPanel::OnButtonExtendImgBoxBgClicked() {
  BattleResultPanelComponents::OnButtonExtendImgBoxBgClicked();
  const auto& settled = result_.settlement;
  if (settled.gotChest) PropDetailsManager::Instance().ShowDetails(ObjectImgBoxBg(), settled.chest);
}

void BattleResultPanel::CreateBoxRewardItem() {
  // As in ShowChestsPlace, a chest can be set without having been received; then the cell is made
  // all the same, but locked and without details.
  const auto [chest, given] = std::pair(result_.settlement.chest, result_.settlement.gotChest);
  if (!chest) return;
  engine::SceneObject* made = engine::Layouts::Make("NewRewardItemUI", ObjectImgRewardLayOutRoot());
  if (!made) return;
  auto* cell = made->Get<RewardItemUI>();
  cell->showPropDetails = given;
  cell->UpdateInfo(std::make_shared<RewardConfigSingle>(chest, "1"));
  cell->SetBoxAnimState(given ? RewardItemUI::BoxAnimState::Unlocked : RewardItemUI::BoxAnimState::Locked);
  if (given) return;
  // No room: this is what it would have been, and across it why.
  cell->SetIsShowCount(false);
  cell->showPropName = true;
  cell->SetIsShowName(true);
  cell->LabelName()->SetTerm("SuccessPanel_NoEmptySpace");
  cell->ObjectName()->SetRect({.size = {148, 96}});
}

// There is room for four; more of them make the whole row smaller.
void BattleResultPanel::PlaceRewards() {
  constexpr float kRewardScale = 1.3f, kRoom = 4;
  const auto cells = ObjectImgRewardLayOutRoot()->Children();
  for (engine::SceneObject* cell : cells) cell->SetLocalScale(kRewardScale);
  const auto shown = static_cast<float>(CountShown(*ObjectImgRewardLayOutRoot()));
  // Up to four cells give 4 / 4, so the row keeps its size. Six give 4 / 6, about 0.67, and a cell
  // at 1.3 ends at about 0.87. The lower limit of four also keeps an empty row from dividing by
  // zero.
  ObjectImgRewardLayOutRoot()->SetLocalScale(kRoom / std::max(kRoom, shown));
}

// Decides whether the list of rewards is worth showing. A ranked battle shows it even when empty,
// apart from a guide battle, where it takes the new art and a victory. Otherwise the rewards
// decide.
bool BattleResultPanel::ListsRewards(const RewardConfig& rewards) const {
  const auto& context = result_.BattleContext;
  const bool isRanked = context.GameType == GameType::PVP;
  if (isRanked && (!context.isOldPlayerFeatureGuideBattle || (IsNewArt() && result_.isVictory))) return true;
  int others = 0;
  for (const auto& entry : rewards.RewardAssetList) {
    if (!entry->Info || BattleResultItem::IsFor(entry->Info->Id())) continue;
    const int count = ToInt(entry->Num);
    // Wood is enough on its own. Other rewards need company: one entry of coins leaves the list
    // hidden, coins and a card show it.
    if (count > 0 && entry->Info->Id() == StrConstants::ResourcesId::Wood) return true;
    // The old art also counts what there is none of.
    if (count != 0 || !IsNewArt()) ++others;
  }
  return others > 1;
}

// --- The pack

bool BattleResultPanel::ShouldShowPack() const {
  constexpr int kFirstBattles = 4;
  const auto& player = *DataManager::newUserData;
  // The offer needs all three: no guide battle, at least four games played, and a video left in
  // the allowance. PVE is ruled out by the caller.
  return !result_.BattleContext.isOldPlayerFeatureGuideBattle &&
         player.playerCoreData->PlayerGameCount >= kFirstBattles &&
         player.playerAdData->WatchDailyGiftPackAdCount < player.playerAdData->MaxWatchDailyGiftPackAdCount;
}

void BattleResultPanel::BuildPackRewardData() {
  using DataModule::RareLevel;
  constexpr const char *kCoins = "100", *kWood = "100";
  pack_ = RewardConfig(GameModule::CurrencyTransactionSceneType::gamefinish_ad_packs);
  const auto deck = DataManager::newUserData->playerCardData->GetBattleCardIDList();
  // The gold mine stands first, and comes less often.
  const int first = deck.size() > 1 && engine::Dice::Seen().Range(0, 100) > 29 ? 1 : 0;
  if (!deck.empty()) {
    const auto at = static_cast<std::size_t>(engine::Dice::Seen().Range(first, static_cast<int>(deck.size())));
    const std::string id = std::to_string(deck[at]);
    const RareLevel rarity = GameModule::HeroCardManager::GetCardRare(id);
    const int copies = rarity == RareLevel::R ? 15 : rarity == RareLevel::SR ? 8 : rarity == RareLevel::SSR ? 3 : 1;
    pack_.AddResources(id, copies);
  }
  pack_.AddResources(StrConstants::ResourcesId::OutSideCoin, ToInt(kCoins));
  pack_.AddResources(StrConstants::ResourcesId::Wood, ToInt(kWood));
  engine::SceneObject* cells[] = {ObjectPack1(), ObjectPack2(), ObjectPack3()};
  // The card stands first; without a deck there is none.
  const std::size_t missing = std::size(cells) - pack_.RewardAssetList.size();
  for (std::size_t i = 0; i < std::size(cells); ++i) {
    cells[i]->SetActive(i >= missing);
    cells[i]->Find("DuiHao")->SetActive(false);
    if (i < missing) continue;
    const auto& entry = pack_.RewardAssetList[i - missing];
    if (auto* cell = cells[i]->Get<RewardItemUI>()) {
      cell->UpdateInfo(entry);
    } else {
      // The cell without a RewardItemUI is the card's, which is set up by a text: card 12 with 8
      // copies is "Card:12,8".
      ImgIAPCardItemCard()->Init("Card:" + entry->Info->Id() + "," + entry->Num, false);
      // Its own text, also once the copies are claimed.
      ImgIAPCardItemCard()->CustomSetCardAddNumTxt(ToInt(entry->Num));
      ImgIAPCardItemCard()->LabelTxtNum()->SetText("+ " + entry->Num);
    }
  }
  // Takes back what AdCallBack left on the button after an earlier claim: grey, not to be pressed
  // and, in the old art, hidden.
  ObjectBtnAd()->SetActive(true);
  ButtonExtendBtnAd()->ClearGrayState();
  ButtonExtendBtnAd()->SetInteractable(true);
  UpdateTxtWatchADPackCount();
  // An endless pulse; AdCallBack stops it when the pack is claimed, and Hide when the panel
  // closes.
  engine::ScaleTo(ObjectBtnAd(), 1.2f, 0.8f).SetEase(Ease::Linear).SetLoops(-1, engine::TweenLoop::Yoyo);
}

void BattleResultPanel::OnButtonExtendShowCardClicked() {
  BattleResultPanelComponents::OnButtonExtendShowCardClicked();
  PropDetailsManager::Instance().ShowDetails(ObjectPack1(), pack_.RewardAssetList[0]->Info);
}

engine::Task<> BattleResultPanel::ShowSureLater() {
  // The wait hangs on showing_, so it ends with the panel and not only with the time.
  co_await engine::Seconds(2, showing_.Token());
  ObjectBtnSure()->SetActive(true);
}

void BattleResultPanel::UpdateTxtWatchADPackCount() {
  const auto& ads = *DataManager::newUserData->playerAdData;
  const int most = ads.MaxWatchDailyGiftPackAdCount;
  LabelTxtWatchADPackCount()->SetText(GetLocalization("ShopPanel_Available") + " " +
                                      std::to_string(most - ads.WatchDailyGiftPackAdCount) + "/" +
                                      std::to_string(most));
}

void BattleResultPanel::OnButtonExtendBtnAdClicked() {
  if (claimed_) return;
  BattleResultPanelComponents::OnButtonExtendBtnAdClicked();
  // The video can outlast the panel, so the callback holds a Ref and tests it before use.
  UIFramework::WatchVideo(kPackVideo, [self = engine::Ref<BattleResultPanel>(this)] {
    if (self) self->AdCallBack();
  });
}

void BattleResultPanel::AdCallBack() {
  // exchange sets the flag and returns its old value, so a callback that comes twice grants the
  // pack once. Show clears the flag for the next battle.
  if (std::exchange(claimed_, true)) return;
  GameModule::RewardManager::Instance().RewardUser(pack_);
  // Counted and saved along with the reward, and before the label is drawn again: with 5 allowed
  // and 2 watched, it goes from 3/5 to 2/5.
  ++DataManager::newUserData->playerAdData->WatchDailyGiftPackAdCount;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerAdData>();
  // The pulse has to stop before the scale is reset, or its next step would overwrite the 1.
  engine::Tween::KillTarget(ObjectBtnAd());
  ObjectBtnAd()->SetLocalScale(1);
  // The new art keeps the button in sight, greyed out by the lines below; the old art takes it
  // away.
  ObjectBtnAd()->SetActive(IsNewArt());
  ButtonExtendBtnAd()->SetInteractable(false);
  ButtonExtendBtnAd()->SetGrayState(true);
  for (engine::SceneObject* cell : {ObjectPack1(), ObjectPack2(), ObjectPack3()}) {
    constexpr float kGrow = 0.5f;
    engine::SceneObject* check = cell->Find("DuiHao");
    check->SetActive(true);
    // Starts from nothing, so that the tick visibly springs up on each cell.
    check->SetLocalScale(0);
    engine::ScaleTo(check, 1, kGrow).SetEase(Ease::OutBounce);
  }
  UpdateTxtWatchADPackCount();
}

}  // namespace UIModule
