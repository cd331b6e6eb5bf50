/*
 * Runs the shop page with its tabs for sales, supplies and arena packs. Show only marks the page
 * as seen and stale; the next OnLateTick builds the cells through Fill, and from then on OnTick
 * refreshes the times about once a second. Tabs change through OpenTab, which respects the lock
 * during training and announces the step that a second tap goes on from. Supplies come from the
 * shop table by group, the day's offers also from the player's records. Other screens can jump to
 * a section, and what was bought flies from its cell to a counter.
 */
#include "game/ui/shop/ShopPanel.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/Timer.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/shop/ShopManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/framework/AdButtonExtend.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/SubMetaSwitchBtn.h"
#include "game/ui/framework/widgets/TabButtonGroup.h"
#include "game/ui/shop/BtnBuyCardItem.h"
#include "game/ui/shop/BtnBuyCoinItem.h"
#include "game/ui/shop/BtnBuyDiamondItem.h"
#include "game/ui/shop/BtnBuyUniversalCardItem.h"
#include "game/ui/shop/IShopCell.h"

PANEL_CLASS(UIModule, ShopPanel);

namespace UIModule {

using DataModule::DataManager;
using engine::SceneObject;
using GameModule::ShopManager;
using StrConstants::ResourcesId;
using StrConstants::TimerKeys;
using TimeModule::TimeManager;

namespace {

// The button and the reports that it was shown must use the same placement, so both take it from
// here.
constexpr const char* kRefreshVideo = "refresh_daily_shop";

// The pointers lead into the table itself and keep its order, which CreatPrimary and FillResource
// rely on when they pick rows by place.
std::vector<const DataModule::GlobalShopInfo*> RowsOf(std::string_view group) {
  std::vector<const DataModule::GlobalShopInfo*> rows;
  for (const auto& row : DataManager::GlobalInfo->shopInfoList) {
    if (row.group == group) rows.push_back(&row);
  }
  return rows;
}

std::shared_ptr<TimeModule::Timer> TimerOf(std::string_view key) {
  return TimeManager::Instance().GetTimer(key);
}

// Before the first video there is no timer.
bool MayRenewOffers() {
  const auto timer = TimerOf(TimerKeys::TimeToRefreshADKey);
  return !timer || timer->IsCompleted();
}

// Position 1 is the top of a list and 0 its bottom. The list is stopped first, or a glide still
// running could carry it away again. Null is allowed, as OpenTab passes on whatever Get finds.
void ToTop(engine::ScrollRect* list) {
  if (!list) return;
  list->Stop();
  list->SetPosition({0, 1});
}

void TellVideo(std::string_view placement) {
  SDKModule::BFSDKManager::Instance().OnRewardedVideoButtonShown(placement);
}

}  // namespace

// --- The page

void ShopPanel::OnCreated() {
  auto& events = EventManager::Instance();
  // Events can arrive while the page is hidden, which is why RefreshDailyItem looks at seen_
  // before it reports a video.
  events.StartListening(Events::RefreshDailyItem, this, &ShopPanel::RefreshDailyItem);
  events.StartListening(Events::GoToBuyChests, this, &ShopPanel::GoToBuyChests);
  events.StartListening(Events::ShopRewardFlyAni, this, &ShopPanel::RewardFlyCollectAnimation);
  events.StartListening(Events::ArenaPackageRefresh, this, &ShopPanel::ShowArena);
  events.StartListening(Events::RefreshRuneStonePack, this, &ShopPanel::CreatRuneStonePack);
  events.StartListening(Events::PrepareShopPanelSlideUpAnimation, this, &ShopPanel::PreparePlaySlideUpAnimation);
  PanelOnOnSecondClickInit();
  AdButtonExtendBtnWatchAdRefresh()->SetInfo(
      kRefreshVideo, [this] { RefreshDailyAdCallBack(); }, MayRenewOffers);
  ObjectTabGroup()->Get<TabButtonGroup>()->OnTabChanged().Add(this, &ShopPanel::OnTabChanged);
  ScrollRectSvPrimary()->SetContent(ObjectContentPrimary());
  SalesList()->SetContent(ObjectContentSalesB() ? ObjectContentSalesB() : ObjectContentSales());
  // The list starts empty; ShowArena sets the count once it has the packs.
  LoopListSvArena()->Init(0, [this](int index) { return OnGetItemByIndex(index); });
}

// The sales list comes in two layouts, and the B one is taken where it exists. Code that moves or
// hides the list should ask here, so that both layouts work.
engine::ScrollRect* ShopPanel::SalesList() const {
  return ScrollRectSvSalesB() ? ScrollRectSvSalesB() : ScrollRectSvSales();
}

// All pages of the lobby are shown and hidden within a frame when the player comes back to it.
engine::Task<> ShopPanel::Show(PanelArgs args) {
  // The request is used up by this showing whether or not the intro plays, and it counts for
  // nothing once the intro has been triggered before.
  playIntro_ = std::exchange(_pendingPlaySlideUpAnimation, false) && !_hasTriggeredPlaySlideUpAnimationOnce;
  // Building the cells is left to OnLateTick, so a page shown and hidden again within the frame
  // costs nothing.
  seen_ = stale_ = true;
  ShowSales();
  ApplyTrainingLockUI();
  co_return;
}

void ShopPanel::Hide() {
  // Cleared first, which stops both ticks from working on a hidden page. A fill still waiting is
  // dropped, and the next Show asks for it again.
  seen_ = false;
  KillSalesIntroAnimation();
  ToTop(SalesList());
  ToTop(ScrollRectSvPrimary());
  OnHide();
}

void ShopPanel::OnLateTick() {
  if (seen_ && stale_) Fill();
}

void ShopPanel::Fill() {
  stale_ = false;
  for (SubMetaSwitchBtn* tab : Object().AllBelow<SubMetaSwitchBtn>()) tab->UpdateName();
  ObjectTabGroup()->Find("BtnArena")->SetActive(ShopManager::Instance().IsShowShopArenaPack());
  CreatSales();
  CreatPrimary();
  // Zero lets the next OnTick show the times at once instead of up to a second later.
  toldAt_ = 0;
  // The intro starts after the cells are built, as it needs them in place, and the exchange keeps
  // a later fill from playing it again.
  if (std::exchange(playIntro_, false)) PlaySlideUpAnimation().Forget();
}

template <class Do>
void ShopPanel::ForCells(Do tell) {
  // IShopCell is no base of UIPanel, so the cast goes across from the panel to the interface, and
  // panels without it are passed over. This walks the whole page, one more reason to call it once
  // a second and not in each frame.
  for (auto* part : Object().AllBelow<UIFramework::UIPanel>(true)) {
    if (auto* cell = dynamic_cast<IShopCell*>(part)) tell(*cell);
  }
}

void ShopPanel::OnTick() {
  if (!seen_ || stale_) return;
  // A touch or a turn of the wheel ends the intro, so that it does not work against the player's
  // own scrolling.
  if (salesIntroTween.IsActive() && (engine::Input::PointerHeld() || engine::Input::Wheel().y != 0)) {
    KillSalesIntroAnimation();
  }
  if (engine::Clock::RealTime() - toldAt_ < 1) return;
  toldAt_ = engine::Clock::RealTime();
  ShowTimes();
}

void ShopPanel::ShowTimes() {
  ForCells([](IShopCell& cell) { cell.ShowTimeLeft(); });
  const auto day = TimerOf(TimerKeys::TimeToZeroKey), video = TimerOf(TimerKeys::TimeToRefreshADKey);
  LabelTxtCutDown()->SetText(day ? day->GetFormattedRemainingTime(5) : "");
  const bool free = MayRenewOffers();
  AdButtonExtendBtnWatchAdRefresh()->SetVideoBtnInter(true);
  ButtonExtendBtnWatchAdRefresh()->SetGrayState(!free);
  ObjectTxtWatchAdRefreshTip()->SetActive(free);
  ObjectTxtCutDowmTip()->SetActive(!free);
  ObjectTxtWatchAdRefreshCutDown()->SetActive(!free);
  // The timer cannot be null here: MayRenewOffers is false only if the timer exists and is still
  // running.
  if (!free) LabelTxtWatchAdRefreshCutDown()->SetText(video->GetFormattedRemainingTime(5));
  // The exchange stands last, so the flag is set only when the video is really reported. It then
  // blocks further reports until OpenTab leaves the supplies or a video has been watched.
  if (free && primaryIsShow && !std::exchange(refresh_daily_shop, true)) TellVideo(kRefreshVideo);
}

// --- Its tabs

bool ShopPanel::IsShopLockedByTraining() const {
  return GameModule::PlayerProgress::IsInTraining();
}

// This and OpenTab call each other but cannot loop: OpenTab comes here only while locked, and from
// here ShowSales is called only when not locked.
void ShopPanel::ApplyTrainingLockUI() {
  const bool locked = IsShopLockedByTraining();
  ObjectTabGroup()->SetActive(!locked);
  ObjectLock()->SetActive(locked);
  if (!locked) return ShowSales();
  for (SceneObject* list : {&SalesList()->Object(), ObjectSvPrimary(), ObjectSvArena()}) list->SetActive(false);
}

void ShopPanel::OpenTab(Tab tab) {
  if (IsShopLockedByTraining()) return ApplyTrainingLockUI();
  // The steps belong to OnSecondClick: sales are 0, supplies 1 and the arena 4, since 2 and 3
  // scroll within the supplies.
  constexpr int kSteps[] = {0, 1, 4};
  tab_ = tab;
  SceneObject* lists[] = {&SalesList()->Object(), ObjectSvPrimary(), ObjectSvArena()};
  // The tab's value is also the index into lists and kSteps, so the enum and both arrays must keep
  // the same order. Lists that are left go back to their top.
  for (int i = Sales; i <= Arena; ++i) {
    if (i != tab) ToTop(lists[i]->Get<engine::ScrollRect>());
    lists[i]->SetActive(i == tab);
  }
  // The group is set without an event, which would lead through OnTabChanged back into this
  // method.
  ObjectTabGroup()->Get<TabButtonGroup>()->RefreshWithoutNotify(tab);
  primaryIsShow = tab == Primary;
  if (tab != Primary) refresh_daily_shop = false;
  EventManager::Instance().TriggerEvent(Events::UpdateShopOnSecondClickStep, kSteps[tab]);
}

void ShopPanel::ShowSales() {
  OpenTab(Sales);
}

void ShopPanel::ShowPrimary() {
  // Reporting comes before opening the tab and sets refresh_daily_shop, which OpenTab leaves alone
  // for the supplies. ShowTimes therefore does not report the same video a second time.
  if (!IsShopLockedByTraining()) TellOfVideos();
  OpenTab(Primary);
}

void ShopPanel::ShowArena() {
  // The last pack may have ended while another tab was open.
  const bool any = ShopManager::Instance().IsShowShopArenaPack();
  ObjectTabGroup()->Find("BtnArena")->SetActive(any);
  if (!any) return ShowSales();
  // The packs are stored before the count is set, because OnGetItemByIndex reads them when the
  // list asks for cells.
  arenaPackItemList = ShopManager::Instance().GetShowArenaPackData();
  LoopListSvArena()->SetCount(static_cast<int>(arenaPackItemList.size()));
  LoopListSvArena()->Refresh();
  OpenTab(Arena);
}

void ShopPanel::OnTabChanged(int tab) {
  if (tab == Sales) ShowSales();
  if (tab == Primary) ShowPrimary();
  if (tab == Arena) ShowArena();
}

// --- Where a second tap on the shop's tab leads

void ShopPanel::PanelOnOnSecondClickInit() {
  EventManager::Instance().StartListening(Events::ShopOnSecondClick, this, &ShopPanel::OnSecondClick);
}

// Steps 0, 1 and 4 open a tab; 2 and 3 glide the supplies to 0.2, near the bottom, and to 0, the
// bottom itself. Which step comes is decided by the sender of the event.
void ShopPanel::OnSecondClick(int step) {
  if (IsShopLockedByTraining()) return ApplyTrainingLockUI();
  const auto scroll = [this](float to) {
    ScrollRectSvPrimary()->Stop();
    engine::Tween::To(ScrollRectSvPrimary(), engine::ScrollRect::kPosition, {0, to, 0, 0}, 0.4f);
  };
  if (step == 0) ShowSales();
  if (step == 1) ShowPrimary();
  if (step == 2) scroll(0.2f);
  if (step == 3) scroll(0);
  if (step == 4) ShowArena();
}

void ShopPanel::OnHide() {
  // Back to step 0, so that the next round of second taps begins with the sales.
  EventManager::Instance().TriggerEvent(Events::UpdateShopOnSecondClickStep, 0);
}

// --- The way to what is missing

void ShopPanel::JumpToResPos(const std::string& id) {
  // The four universal cards share one section, so each of their ids leads to the same place.
  const bool card = id == ResourcesId::UniversalCardR || id == ResourcesId::UniversalCardSR ||
                    id == ResourcesId::UniversalCardSSR || id == ResourcesId::UniversalCardSSSR;
  SceneObject* section = id == ResourcesId::OutSideCoin    ? ObjectImgSellGoldBg()
                         : id == ResourcesId::Diamond      ? ObjectImgSellDiamondBg()
                         : id == ResourcesId::Wood         ? ObjectImgSellWoodBg()
                         : id == ResourcesId::AbilityStone ? ObjectImgSellAbilityStoneBg()
                         : card                            ? ObjectImgCardBg()
                                                           : nullptr;
  // An id without a section leaves the page as it is, and so does the lock during training.
  if (!section || IsShopLockedByTraining()) return;
  // Opened only if another tab is showing, since ShowPrimary reports the videos each time.
  if (!primaryIsShow) ShowPrimary();
  ScrollTo(section).Forget();
}

void ShopPanel::JumpToUniversalCardPos() {
  JumpToResPos(std::string(ResourcesId::UniversalCardR));
}

void ShopPanel::GoToBuyChests() {
  ShowPrimary();
  ToTop(ScrollRectSvPrimary());
}

// The page may just have been shown: nothing has its place before the next layout.
engine::Task<> ShopPanel::ScrollTo(SceneObject* section) {
  co_await engine::NextFrame();
  engine::Panels::Layout();
  engine::ScrollRect* list = ScrollRectSvPrimary();
  const SceneObject* content = ObjectContentPrimary();
  // The height that can be scrolled: content of 3000 in a viewport of 1000 leaves 2000. With
  // nothing to spare the section is already in view, and the division further down would fail.
  const float spare = content->RectSize().y - list->Viewport()->RectSize().y;
  if (spare <= 0) co_return;
  constexpr float kAbove = 60;
  const engine::Rect whole = content->LocalRect(), own = section->LocalRect();
  // Distance from the top of the content to the top of the section, less a margin of 60. A section
  // starting 1060 down gives 1000, and with 2000 to spare the list goes to 1 - 0.5 = 0.5. The
  // section must lie directly in the content, as its position is relative to its parent.
  const float below = whole.Max().y - (section->LocalPosition().y + own.Max().y) - kAbove;
  list->Stop();
  // The glide starts from the top wherever the list stood before.
  list->SetPosition({0, 1});
  engine::Tween::To(list, engine::ScrollRect::kPosition, {0, 1 - std::clamp(below / spare, 0.f, 1.f), 0, 0}, 0.5f)
      .SetEase(engine::Ease::OutQuad);
}

// --- Arena packs

SceneObject* ShopPanel::OnGetItemByIndex(int index) {
  if (index < 0 || index >= static_cast<int>(arenaPackItemList.size())) return nullptr;
  const std::string layout = PathInArt("ArenaPackItem", "NewArenaPackItem");
  // If the layout does not exist no cell is made, and the list gets null.
  SceneObject* item = engine::Layouts::Has(layout) ? LoopListSvArena()->New(layout) : nullptr;
  if (auto* cell = item ? item->Get<UIFramework::UIPanel>() : nullptr) cell->UpdateInfo({arenaPackItemList[index]});
  return item;
}

// --- What was bought flies to its counter: "Resources:20005,1000;2" from the second cell of coins, ";0" from the first
// of the day's offers

SceneObject* ShopPanel::FlyFrom(std::string_view resource, int cell) const {
  // Gathers the visible cells in the order in which they are counted, then picks one by its
  // number.
  std::vector<SceneObject*> cells;
  const auto add = [&](const SceneObject* root) {
    for (SceneObject* child : root->Children()) {
      if (child->ActiveSelf()) cells.push_back(child);
    }
  };
  // Cell 0 means the day's offers whatever the resource is.
  if (cell == 0) {
    add(ObjectImgBuyCardRoot());
  } else if (resource == ResourcesId::OutSideCoin) {
    add(ObjectImgBuyGoldRoot());
    // This root holds the dearest row, as FillResource lays it out, so its cell is counted after
    // those of the first root.
    add(ObjectImgFreeGoldRoot());
  } else if (resource == ResourcesId::Diamond) {
    add(ObjectImgBuyDiamondRoot());
  } else if (resource == ResourcesId::Wood) {
    add(ObjectImgBuyWoodRoot());
    add(ObjectImgFreeWoodRoot());
  } else if (resource == ResourcesId::AbilityStone) {
    add(ObjectImgBuyAbilityStoneRoot());
    add(ObjectImgFreeAbilityStoneRoot());
  }
  // Cells are counted from 1, and 0 also takes the first. With five cells, 2 gives the second and
  // 6 gives null.
  const std::size_t place = static_cast<std::size_t>(std::max(cell - 1, 0));
  return place < cells.size() ? cells[place] : nullptr;
}

engine::Task<> ShopPanel::RewardFlyCollectAnimation(std::string text) {
  const std::size_t colon = text.find(':'), comma = text.find(','), end = text.find(';');
  if (colon == text.npos || comma == text.npos) co_return;
  const std::string resource = text.substr(colon + 1, comma - colon - 1);
  // "Resources:20005,1000;2" gives resource 20005, count 1000 and cell 2. Without a ';' the cell
  // is 0.
  const int count = ToInt(text.substr(comma + 1, text.find_first_of(",;", comma + 1) - comma - 1));
  const int cell = end == text.npos ? 0 : ToInt(text.substr(end + 1));
  if (const SceneObject* from = FlyFrom(resource, cell)) {
    ToolModule::CollectTweenManager::Instance().ShowCollectTween(resource, from->Position(), count);
  }
  // The counter hears of it a second later, even if no cell was found to fly from.
  co_await engine::Seconds(1);
  constexpr std::pair<std::string_view, std::string_view> kCounters[] = {
      {ResourcesId::OutSideCoin, Events::CoinNoUpdateUI},
      {ResourcesId::Diamond, Events::GemNoUpdateUI},
      {ResourcesId::Wood, Events::WoodNoUpdateUI},
      {ResourcesId::AbilityStone, Events::RuneStoneNoUpdateUI}};
  for (const auto& [id, counter] : kCounters) {
    if (resource == id) EventManager::Instance().TriggerEvent(counter, true);
  }
}

// --- Supplies

void ShopPanel::CreatPrimary() {
  ObjectImgCardBg()->SetActive(true);
  ObjectImgSellBoxBg()->SetActive(false);
  Rows cards = RowsOf("Card"), last;
  // The fourth row stands alone at the bottom: of five, the first three and the fifth stay on top.
  // With three or fewer the bottom stays empty.
  if (cards.size() > 3) {
    last.push_back(cards[3]);
    cards.erase(cards.begin() + 3);
  }
  const auto card = [](BtnBuyUniversalCardItem& cell, const Row* row) { cell.Init(*row); };
  UIFramework::FillCells<BtnBuyUniversalCardItem>(ObjectImgBuyTopCardRoot(), cards, card);
  UIFramework::FillCells<BtnBuyUniversalCardItem>(ObjectImgBuyBotCardRoot(), last, card);
  UIFramework::FillCells<BtnBuyDiamondItem>(ObjectImgBuyDiamondRoot(), RowsOf("Gems"),
                                            [](BtnBuyDiamondItem& cell, const Row* row) { cell.Init(*row); });
  CreatDailyOffers();
  FillResource<BtnBuyCoinItem>(ObjectImgBuyGoldRoot(), ObjectImgFreeGoldRoot(), RowsOf("Coins"), "Primary_FreeCoin");
  FillResource<BtnBuyCoinItem>(ObjectImgBuyWoodRoot(), ObjectImgFreeWoodRoot(), RowsOf("Woods"), "Primary_FreeWood");
  FillResource<BtnBuyCoinItem>(ObjectImgBuyAbilityStoneRoot(), ObjectImgFreeAbilityStoneRoot(), RowsOf("AbilityStone"),
                               "Primary_FreeStone");
}

// First the free one; the dearest has a place of its own.
template <class Cell>
void ShopPanel::FillResource(SceneObject* first, SceneObject* last, const Rows& rows, const char* badge) {
  Rows cells{nullptr}, dearest;
  // The dearest is simply the last row of the group; prices are not compared. Rows A, B and C give
  // the first root null, A and B, where null makes the free cell, and the last root C.
  for (const Row* row : rows) (row == rows.back() ? dearest : cells).push_back(row);
  UIFramework::FillCells<Cell>(first, cells, [](Cell& cell, const Row* row) { cell.Init(row, false); });
  UIFramework::FillCells<Cell>(last, dearest, [](Cell& cell, const Row* row) { cell.Init(row, true); });
  // The first child is there even for a group without rows, because the free cell is always
  // filled.
  first->Child(0)->GetOrAdd<Pipwork::BadgeButton>()->UpdateBadgeName(badge);
}

void ShopPanel::CreatDailyOffers() {
  const auto& offers = DataManager::newUserData->playerShopData->daliyShopCardDataList;
  if (offers.empty()) ShopManager::Instance().RefreshUserDailyData();
  // Looks at the list again through the same reference, in case the refresh brought nothing.
  if (offers.empty()) return;
  const Rows rows = RowsOf("DailyOffers");
  // Table rows and drawn offers are paired by place, so the shorter of the two sets how many are
  // shown.
  const std::size_t count = std::min(rows.size(), offers.size());
  const std::vector<SceneObject*> cells = UIFramework::ShowChildren(ObjectImgBuyCardRoot(), count);
  for (std::size_t i = 0; i < count; ++i) {
    cells[i]->Get<BtnBuyCardItem>()->Init(*rows[i], offers[i]);
    // The first test wins, so a single offer gets the badge of the first cell and not that of the
    // last.
    const char* badge = i == 0 ? "Primary_FreeDiamond" : i + 1 == count ? "Primary_FreeCard" : "";
    cells[i]->GetOrAdd<Pipwork::BadgeButton>()->UpdateBadgeName(badge);
  }
}

void ShopPanel::RefreshDailyItem() {
  CreatDailyOffers();
  if (seen_ && primaryIsShow) TellVideo("free_gems");
}

// What the refresh video earns: new offers at once, then a wait of six hours until the next.
// ShowTimes comes last, so the button shows the wait without the delay of a tick.
void ShopPanel::RefreshDailyAdCallBack() {
  constexpr int kHours = 6;
  ShopManager::Instance().RefreshUserDailyData();
  CreatDailyOffers();
  if (seen_ && primaryIsShow) TellVideo("free_gems");
  EventManager::Instance().TriggerEvent(Events::RefreshUserDailyData);
  const auto wait = engine::TimeSpan::Hours(kHours);
  // The first video creates the timer and later ones restart it.
  if (const auto timer = TimerOf(TimerKeys::TimeToRefreshADKey)) {
    timer->Restart(wait, true);
  } else {
    TimeManager::Instance().CreateTimer(TimerKeys::TimeToRefreshADKey, wait, true, false);
  }
  // Cleared once the timer runs, so ShowTimes does not report the video now but does when the wait
  // is over.
  refresh_daily_shop = false;
  ShopManager::Instance().AskForRedDot();
  ShowTimes();
}

// Reports the videos on offer as the supplies open: the refresh if its wait is over, and the gems
// while the day's first offer has not been taken.
void ShopPanel::TellOfVideos() {
  if (MayRenewOffers()) {
    TellVideo(kRefreshVideo);
    refresh_daily_shop = true;
  }
  const auto& offers = DataManager::newUserData->playerShopData->daliyShopCardDataList;
  if (!offers.empty() && !offers[0]->isBuy) TellVideo("free_gems");
}

}  // namespace UIModule
