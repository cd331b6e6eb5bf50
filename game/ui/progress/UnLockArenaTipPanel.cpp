/*
 * Presents the rewards of a newly reached arena, hands them over and ends the celebration on
 * closing. The flag arenaRoad selects the source throughout: the arena's own data if it is set,
 * else the trophy step that belongs to the arena. Offered turns either source into the same four
 * strings, from which Show fills the cells and ShowPreview picks the lower part. Claim takes the
 * fixed rewards first, then opens the card choice if something is left. Claim and the claim events
 * all close through Hide, which ends the celebration.
 */
#include "game/ui/progress/UnLockArenaTipPanel.h"

#include <tuple>

#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, UnLockArenaTipPanel);

namespace UIModule {

using engine::SceneObject;
using GameModule::ArenaProgressManager;
using GameModule::TrophyProgressManager;
using StrConstants::ResourcesId;

namespace {

TrophyProgressManager::Step StepOf(const DataModule::GlobalArenaInfo& arena) {
  return TrophyProgressManager::Instance().GetRewardDataByArenaId(arena.id);
}

// Builds the "id:count" text that Fill parses, so 50 of an id x becomes "x:50". A count of zero or
// less gives an empty text, by which Show hides the whole place.
std::string Entry(std::string_view id, int count) {
  return count > 0 ? engine::Format("{0}:{1}", id, count) : std::string();
}

// A cell past the last entry is switched off: with two gifts to choose from, the cell for index 2
// disappears.
void Fill(RewardItemUI* cell, const std::string& reward, std::size_t index = 0) {
  const auto entries = GameModule::RewardConfig(reward, {}).RewardAssetList;
  cell->Object().SetActive(index < entries.size());
  if (index < entries.size()) cell->UpdateInfo(entries[index]);
}

}  // namespace

void UnLockArenaTipPanel::OnCreated() {
  EventManager& events = EventManager::Instance();
  // Without an id something else was claimed.
  events.StartListening(Events::TrophyProgressRewardClaimed, this, [this](const engine::EventArgument& id) {
    // The event also comes for other steps, but CloseWhenClaimed asks about this arena only.
    if (!id.Text().empty()) CloseWhenClaimed();
  });
  events.StartListening(Events::ChooseArenaProgressReward, this, &UnLockArenaTipPanel::CloseWhenClaimed);
}

engine::Task<> UnLockArenaTipPanel::Show(PanelArgs args) {
  co_await UnLockArenaTipPanelComponents::Show(args);
  // Kept for the later claim and close. Without a row nothing is filled in, and Hide then ends no
  // celebration.
  arenaInfo = args.Get<const DataModule::GlobalArenaInfo*>(0);
  if (!arenaInfo) co_return;
  LabelTxtArenaComplete()->SetText(GetLocalization("MainPanel_ArenaComplteDes") + ":");
  const Pay pay = Offered();
  // The tuples hold references to the texts in pay, so pay has to outlive this array.
  const std::tuple<SceneObject*, RewardItemUI*, const std::string&> places[] = {
      {ObjectImgCoinRewardBg(), RewardItemUINewRewardItemUICoin(), pay.coins},
      {ObjectImgGemRewardBg(), RewardItemUINewRewardItemUIGem(), pay.gems},
      {ObjectImgBoxRewardBg(), RewardItemUINewRewardItemUIBox(), pay.chest}};
  for (const auto& [place, cell, reward] : places) {
    place->SetActive(!reward.empty());
    Fill(cell, reward);
  }
  // Claim switches the ticks on, so they have to be reset for each showing.
  for (SceneObject* tick : {ObjectImgCoinDuiHao(), ObjectImgGemDuiHao(), ObjectImgBoxDuiHao()}) tick->SetActive(false);
  ShowPicture(ImageImgArenaIcon(), arenaInfo->arenaPath()).Forget();
  PlayEnterAnimation(ShowPreview(pay));
}

// Without a row on the trophy road all four texts stay empty, and Show hides the three reward
// places.
UnLockArenaTipPanel::Pay UnLockArenaTipPanel::Offered() const {
  if (ArenaProgressManager::arenaRoad) {
    const auto reward = ArenaProgressManager::GetArriveReward(arenaInfo->id);
    const std::string& choice = arenaInfo->arenaProgressReward;
    // An arena reward that starts with 'S' is no choice of cards; it is left empty here, and
    // ShowPreview shows a feature for it instead.
    return {Entry(ResourcesId::OutSideCoin, reward.coins), Entry(ResourcesId::Diamond, reward.gems),
            Entry(reward.chestId, reward.chestId.empty() ? 0 : 1), choice.starts_with('S') ? std::string() : choice};
  }
  const auto step = StepOf(*arenaInfo);
  const auto* row = step ? step->GetConfig() : nullptr;
  if (!row) return {};
  return {Entry(ResourcesId::OutSideCoin, row->Gold), Entry(ResourcesId::Diamond, row->Diamond),
          Entry(std::to_string(row->TreasureBox), row->TreasureBox > 0 ? 1 : 0), row->Card};
}

// Cards come before a feature that opens.
UnLockArenaTipPanel::RewardPreviewType UnLockArenaTipPanel::ShowPreview(const Pay& pay) {
  RewardPreviewType type = RewardPreviewType::None;
  // The name used when the table gives none for the feature, and also for arena rewards that start
  // with 'S'.
  std::string feature = "ArenaProGressPanel_ArtifactFeature";
  if (!pay.choice.empty()) {
    type = RewardPreviewType::HeroReward;
  } else if (ArenaProgressManager::arenaRoad) {
    if (arenaInfo->arenaProgressReward.starts_with('S')) type = RewardPreviewType::UnlockFunction;
  } else if (const auto step = StepOf(*arenaInfo); step && step->GetConfig()) {
    // Reached only without a choice of cards, so a step that has both cards and a feature shows
    // the cards.
    if (const auto* opens = TrophyProgressManager::GetUnlockFunctionDisplayConfig(*step->GetConfig())) {
      type = RewardPreviewType::UnlockFunction;
      if (!opens->UnlockFunctionName.empty()) feature = opens->UnlockFunctionName;
    }
  }
  ObjectCompleteHeroRoot()->SetActive(type == RewardPreviewType::HeroReward);
  ObjectTxtUnLockOrRewardBg()->SetActive(type == RewardPreviewType::UnlockFunction);
  LabelCompleteHeroRootTitle()->SetText(GetLocalization("ArenaProgressPanel_ChooseReward") + ":");
  LabelTxtUnlock()->SetText(GetLocalization("OpenBoxPanel_UnLock") + ":");
  LabelTxtArtifact()->SetTerm(feature);
  RewardItemUI* const choices[] = {RewardItemUINewRewardItemUIOne(), RewardItemUINewRewardItemUITow(),
                                   RewardItemUINewRewardItemUIThere()};
  for (std::size_t i = 0; i < std::size(choices); ++i) Fill(choices[i], pay.choice, i);
  return type;
}

// Fades in the background while the elements pop up one after another. With a preview the starts
// are at 0, 0.2, 0.4 and 0.6 seconds; without one the button already comes at 0.4.
void UnLockArenaTipPanel::PlayEnterAnimation(RewardPreviewType preview) {
  constexpr float kStep = 0.2f;
  auto* back = ObjectBG()->Get<engine::CanvasGroup>();
  engine::Tween::KillTarget(back);
  back->SetAlpha(0);
  engine::Tween::To(back, engine::CanvasGroup::kAlpha, {1}, kStep);
  float delay = 0;
  const auto pop = [&](SceneObject* element) {
    // A tween left from an earlier showing would work against the new one. The scale is set to
    // zero at once, so that the element stays unseen during its delay.
    engine::Tween::KillTarget(element);
    element->SetLocalScale(0);
    engine::ScaleTo(element, 1, kStep).SetDelay(delay);
    delay += kStep;
  };
  pop(ObjectImgArenaIcon());
  pop(ObjectTxtArenaComplete());
  if (preview == RewardPreviewType::HeroReward) pop(ObjectCompleteHeroRoot());
  if (preview == RewardPreviewType::UnlockFunction) pop(ObjectTxtUnLockOrRewardBg());
  pop(ObjectBtnClaim());
}

// --- Claiming

void UnLockArenaTipPanel::OnButtonExtendBtnClaimClicked() {
  Once([this] {
    UnLockArenaTipPanelComponents::OnButtonExtendBtnClaimClicked();
    return Claim();
  });
}

// Missing data counts as claimed, so the panel can close when there is nothing to wait for. On the
// trophy road a kind of reward that the step does not have counts as claimed too.
bool UnLockArenaTipPanel::IsAllClaimed() const {
  if (ArenaProgressManager::arenaRoad) {
    const auto* arena = ArenaProgressManager::Instance().GetArenaData(arenaInfo->id);
    return !arena || (arena->isGetCompleteReward && arena->chaimProgressReward);
  }
  const auto step = StepOf(*arenaInfo);
  return !step || !step->GetConfig() ||
         ((step->IsNormalRewardClaimed || !step->HasNormalReward()) &&
          (step->IsCardRewardClaimed() || !step->HasCardReward()));
}

engine::Task<> UnLockArenaTipPanel::Claim() {
  // Both positions are read before the first wait, while the cells are in place.
  const engine::Vec3 coins = RewardItemUINewRewardItemUICoin()->Object().Position();
  const engine::Vec3 gems = RewardItemUINewRewardItemUIGem()->Object().Position();
  // True for the trophy road, the opposite of arenaRoad. It is read once, so that the claim and
  // the panel opened after it follow the same rules.
  const bool road = !ArenaProgressManager::arenaRoad;
  const auto step = StepOf(*arenaInfo);
  // Whoever puts the choice off sees what he has already.
  for (SceneObject* tick : {ObjectImgCoinDuiHao(), ObjectImgGemDuiHao(), ObjectImgBoxDuiHao()}) tick->SetActive(true);
  if (road) {
    co_await TrophyProgressManager::ClaimNormalReward(step, coins, gems);
  } else {
    co_await ArenaProgressManager::ClaimArriveReward(arenaInfo->id, coins, gems);
  }
  // The claim events may have closed the panel during the wait through CloseWhenClaimed; then
  // there is nothing more to open.
  if (!IsShowing()) co_return;
  if (IsAllClaimed()) co_return Hide();
  const std::string path =
      PathInArt(PanelPaths::ChooseArenaProgressRewardPanel, PanelPaths::NewChooseArenaProgressRewardPanel);
  if (road) {
    // The step is there at this point, since IsAllClaimed would have counted a missing one as
    // claimed. This road identifies the choice by the step's id, the other by the arena's.
    co_await UIManager::Instance().ShowPanel(path, {step->ConfigId, Offered().choice, 1, true});
  } else {
    co_await UIManager::Instance().ShowPanel(path, {arenaInfo->id, Offered().choice, 1});
  }
}

void UnLockArenaTipPanel::CloseWhenClaimed() {
  // Events can also arrive while the panel is closed or before it ever had a row, hence both
  // checks.
  if (IsShowing() && arenaInfo && IsAllClaimed()) Hide();
}

void UnLockArenaTipPanel::Hide() {
  // Claim and a claim event may both ask to close; only the first gets past this, so the
  // celebration is ended once per showing.
  if (!IsShowing()) return;
  UnLockArenaTipPanelComponents::Hide();
  if (arenaInfo) ArenaProgressManager::Instance().EndCelebration(arenaInfo->id);
}

}  // namespace UIModule
