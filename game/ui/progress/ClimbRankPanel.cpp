/*
 * Shows the player's move through the list of ranks: Show cuts a window of places around the old
 * and the new one, fills the list with it, shows a changed rank first if there is one, then
 * scrolls and lets the player's own card drop into the gap left for it. The steps are awaited one
 * after another, and _canClose is set only at the end, so the close button does nothing before
 * that. Inside the list an index counts from the window's begin, not from the first rank.
 */
#include "game/ui/progress/ClimbRankPanel.h"

#include <algorithm>

#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerRankData.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/progress/RankItem.h"

PANEL_CLASS(UIModule, ClimbRankPanel);

namespace UIModule {

using DataModule::DataManager;
using engine::Ease;

namespace {

constexpr float kLarge = 1.2f, kSwing = 0.5f;

const auto& Ranks() {
  return DataManager::newUserData->playerRankData->rankInfo;
}

// Of a rank, counted from 1; the nearest there is.
std::string IconOf(int dan) {
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  return ranks[static_cast<std::size_t>(std::clamp(dan, 1, static_cast<int>(ranks.size())) - 1)].iconPath();
}

}  // namespace

// From 20 to 12 among 100 ranks the window is 7 to 25, so the last card is place 24. With a
// changed rank only the new place counts: 12 gives 7 to 17. Both ends are cut to the list.
ClimbRankPanel::Climb ClimbRankPanel::WindowOf(int before, int now, bool danChange) {
  constexpr int kAround = 5;
  const int all = static_cast<int>(Ranks().size());
  const int first = danChange ? now : std::min(before, now), last = danChange ? now : std::max(before, now);
  return {before, now, danChange, std::max(first - kAround, 0), std::min(last + kAround, all)};
}

engine::Task<> ClimbRankPanel::Show(PanelArgs args) {
  co_await ClimbRankPanelComponents::Show(args);
  ObjectBtnClose()->SetLocalScale(1);
  Pulse(0);
  // Without ranks nothing is drawn and the panel can be left at once; the code below may rely on
  // at least one row.
  _canClose = Ranks().empty();
  if (_canClose) co_return;
  const int last = static_cast<int>(Ranks().size()) - 1;
  // Places outside the list are pulled to its ends, since ShowRanks indexes the ranks by them
  // unchecked.
  const Climb climb =
      WindowOf(std::clamp(args.Get<int>(0), 0, last), std::clamp(args.Get<int>(1), 0, last), args.Get<bool>(2));
  ShowRanks(climb);
  if (climb.danChange) co_await ShowDanChange(climb);
  co_await Move(climb);
  _canClose = true;
}

void ClimbRankPanel::Pulse(float delay) {
  constexpr float kBeat = 0.8f;
  // The old beat goes first, or two endless tweens would scale the same button.
  _btnTw.Kill();
  _btnTw = engine::ScaleTo(ObjectBtnClose(), 1.2f, kBeat);
  _btnTw.SetEase(Ease::Linear).SetDelay(delay).SetLoops(-1, engine::TweenLoop::Yoyo);
}

void ClimbRankPanel::ShowRanks(const Climb& climb) {
  const int dan = DataManager::newUserData->playerArenaData->DanNum;
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  LabelTxtDanDes()->SetTerm(
      ranks[static_cast<std::size_t>(std::clamp(dan, 1, static_cast<int>(ranks.size())) - 1)].danName);
  ShowPicture(ImageImgDanIcon(), IconOf(dan)).Forget();
  const auto& own = Ranks()[static_cast<std::size_t>(climb.now)];
  RankItemPlayer()->InitInfo(&own, climb.now + 1);
  ObjectPlayer()->SetLocalScale(kLarge);
  ObjectPlayer()->SetRectPosition({});
  // The callback holds its own copy of climb, as the list can ask for rows after this call has
  // returned. With begin 7, index 3 is place 10 and shows as rank 11.
  LoopListMid()->Init(climb.end - climb.begin, [this, climb](int index) {
    engine::SceneObject* item = LoopListMid()->New("RankItem");
    const int place = climb.begin + index;
    // The player's own is still to land there.
    item->Get<RankItem>()->InitInfo(place == climb.now ? nullptr : &Ranks()[static_cast<std::size_t>(place)],
                                    place + 1);
    return item;
  });
}

engine::Task<> ClimbRankPanel::ShowDanChange(Climb climb) {
  constexpr float kSmall = 0.1f;
  const int dan = DataManager::newUserData->playerArenaData->DanNum;
  const auto swing = [](engine::SceneObject* element, float scale) {
    element->SetActive(true);
    element->SetLocalScale(kSmall);
    engine::ScaleTo(element, scale, kSwing).SetEase(Ease::InOutBounce);
  };
  for (engine::SceneObject* later : {ObjectMid(), ObjectBtnClose(), ObjectPlayer()}) later->SetActive(false);
  swing(ObjectHideInterface(), 1);
  // Up from the rank below, down from the one above. They are seen for a second.
  co_await ShowPicture(ImageImgOldDanIcon(), IconOf(climb.now <= climb.before ? dan - 1 : dan + 1));
  co_await ShowPicture(ImageImgChangeDanIcon(), IconOf(dan));
  co_await engine::NextFrame();
  co_await engine::Seconds(1);
  ObjectHideInterface()->SetActive(false);
  swing(ObjectMid(), 1);
  swing(ObjectBtnClose(), 1);
  // Begins anew after the swing's 0.5 seconds, so that the beat started in Show does not scale the
  // button against it.
  Pulse(kSwing);
  swing(ObjectPlayer(), kLarge);
}

engine::Task<> ClimbRankPanel::Move(Climb climb) {
  constexpr float kShort = 0.2f, kLong = 1;
  // Centres a card in the list: heights of 900 and 100 give an offset of 400.
  const float middle = (ObjectMid()->RectSize().y - ObjectPlayer()->RectSize().y) / 2;
  // With a new rank the list stands where the player is from the start.
  const int before = climb.danChange ? climb.now : climb.before;
  LoopListMid()->JumpTo(before - climb.begin, middle);
  co_await engine::NextFrame();
  if (climb.danChange) {
    co_await engine::Seconds(kLong);
  } else {
    co_await LoopListMid()->MoveTo(climb.now - climb.begin, middle, before == climb.now ? kShort : kLong);
  }
  co_await PlayerItemSmashAni(climb.now - climb.begin);
}

// The player's card falls into its place, wherever the list's end has left that.
engine::Task<> ClimbRankPanel::PlayerItemSmashAni(int index) {
  constexpr float kFall = 0.2f, kRest = 0.1f;
  co_await engine::NextFrame();
  // Without a shown row for the place the card only shrinks to normal size where it is.
  if (const engine::SceneObject* place = LoopListMid()->Shown(index)) {
    engine::MoveTo(ObjectPlayer(), place->ToWorld({place->LocalRect().Centre().x, place->LocalRect().Centre().y, 0}),
                   kFall);
  }
  engine::ScaleTo(ObjectPlayer(), 1, kFall).SetEase(Ease::InOutBounce);
  // The tweens are not awaited themselves; this wait covers the fall and a short rest before Show
  // allows closing.
  co_await engine::Seconds(kFall + kRest);
}

void ClimbRankPanel::OnButtonExtendBtnCloseClicked() {
  // Not before the card has landed.
  if (!_canClose) return;
  ClimbRankPanelComponents::OnButtonExtendBtnCloseClicked();
  Hide();
}

void ClimbRankPanel::Hide() {
  ClimbRankPanelComponents::Hide();
  _btnTw.Kill();
  auto& lessons = Wayfinch::TutorialManager::Instance();
  if (lessons.IsStepComplete("1008") && !lessons.IsStepComplete(StrConstants::TutorialIds::YinDaoStep9) &&
      !GameModule::PlayerProgress::IsInFirstBattle()) {
    lessons.RegisterTutorialCheck(std::string(StrConstants::TutorialIds::YinDaoStep9), [] { return true; });
  }
}

}  // namespace UIModule
