/*
 * Shows one weekly pack at a time, with its rewards and buy button, and animates the panel in and
 * out. The shown pack is index, set by Show, by the refresh event or by a toggle, and UpdateInfo
 * then redraws everything from it. Records in data say what was bought, while the manager's rows
 * at the same positions give reward and product id. Opening runs through PlayShowAnimation and
 * Move; closing runs from Hide through Move to Closed, which does the real hiding. isAnimating
 * blocks Hide in between.
 */
#include "game/ui/events/WeeklyGoldCardGiftPackPanel.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/offers/OfferParts.h"
#include "game/ui/shop/BFIAPButton.h"

PANEL_CLASS(UIModule, WeeklyGoldCardGiftPackPanel);

namespace UIModule {

using DataModule::DataManager;
using GameModule::WeeklyCardActivityManager;

constexpr float kMoves = 0.3f, kDark = 0.9f;

void WeeklyGoldCardGiftPackPanel::OnCreated() {
  // Read before any animation moves the contents, since this is where they come to rest.
  originalContentPos = Contents()->RectPosition();
  for (engine::Toggle* toggle : Toggles()) toggle->SetGroup(ObjectToggleList());
  // The event may name a pack before Show has filled data; UpdateInfo then returns without
  // drawing.
  EventManager::Instance().StartListening(Events::RefreshGoldCardWeeklyGiftPackPanel, this, [this](int pack) {
    index = pack;
    UpdateInfo({});
  });
}

engine::Task<> WeeklyGoldCardGiftPackPanel::Show(PanelArgs args) {
  co_await WeeklyGoldCardGiftPackPanelComponents::Show(args);
  const auto* packs = args.Get<const Packs*>(0);
  data = packs ? *packs : Packs();
  showFromGameEnd = args.Has<bool>(1) && args.Get<bool>(1);
  const std::string placement = args.Has<std::string>(2) ? args.Text(2) : "";
  _placement = engine::IsBlank(placement) ? std::string(StrConstants::IAPPlacement::MainMenu) : placement;
  // Starts at the first pack not yet bought. With three packs and the first bought, index is 1;
  // with all bought it is the last, 2; with none at all it is 0.
  const auto open = std::ranges::find_if(data, [](const auto& pack) { return !pack->IsPurchase; });
  index =
      static_cast<int>(open == data.end() ? std::max<std::ptrdiff_t>(std::ssize(data) - 1, 0) : open - data.begin());
  UpdateInfo({});
  PlayShowAnimation().Forget();
}

engine::SceneObject* WeeklyGoldCardGiftPackPanel::Contents() const {
  return OfferParts::Either(ObjectContents(), ObjectContentsBg());
}

std::vector<engine::Toggle*> WeeklyGoldCardGiftPackPanel::Toggles() const {
  // Without a toggle list the loops over Toggles simply do nothing.
  if (!ObjectToggleList()) return {};
  return {ToggleBtnChangeGiftToogle1(), ToggleBtnChangeGiftToogle2(), ToggleBtnChangeGiftToogle3()};
}

void WeeklyGoldCardGiftPackPanel::UpdateInfo(const PanelArgs& args) {
  const auto rows = WeeklyCardActivityManager::Instance().GetGiftPackIapInfo();
  // A negative index becomes a huge number here, so the one test below catches both ends. It also
  // guarantees that data.back() exists further down.
  const auto at = static_cast<std::size_t>(index);
  if (at >= rows.size() || at >= data.size()) return;
  const bool bought = data[at]->IsPurchase;
  for (engine::SceneObject* tick : {ObjectImgRewardDuiHao1(), ObjectImgRewardDuiHao2(), ObjectImgRewardDuiHao3()}) {
    tick->SetActive(bought);
  }
  int place = 0;
  for (engine::Toggle* toggle : Toggles()) {
    // Just the shown pack's toggle is visible, and none once the last pack is bought.
    toggle->Object().SetActive(place == index && !data.back()->IsPurchase);
    // This may call back into Turned, which stops there because index already has this value. So
    // index must be set before UpdateInfo is called.
    if (place++ == index) toggle->SetOn(true);
  }
  ShowRewards(rows[at]->reward());
  ObjectBuy()->SetActive(!bought);
  if (!bought) BFIAPButtonBuy()->Init(rows[at]->id, {}, _placement);
}

// Replaces the id in the third reward with the current hero but keeps its count: "a:1;b:2;c:5"
// with hero H is shown as "a:1;b:2;H:5". A reward with fewer than three parts changes nothing on
// the panel.
void WeeklyGoldCardGiftPackPanel::ShowRewards(const std::string& reward) {
  const std::string hero = WeeklyCardActivityManager::Instance().GetNowCycleCardID();
  // The third thing is always the week's hero.
  const auto parts = engine::Split(reward, ';');
  if (parts.size() < 3) return;
  const auto counted = engine::Split(parts[2], ':');
  const std::string count(counted.size() > 1 ? counted[1] : "");
  const auto shown = OfferParts::Read(std::string(parts[0]) + ";" + std::string(parts[1]) + ";" + hero + ":" + count);
  const auto cells = ObjectImgRewardBg()->AllBelow<RewardItemUI>(true);
  // Extra rewards without a cell are dropped, and extra cells keep their content.
  for (std::size_t i = 0; i < std::min(shown.size(), cells.size()); ++i) cells[i]->UpdateInfo(shown[i]);
  const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(hero);
  if (!card) return;
  LabelTxtCardName()->SetText(GetLocalization(card->name));
  ShowPicture(ImageImgCardIcon(), card->iconPath).Forget();
  // The number label and the second icon are not in every layout.
  if (!LabelCardNumber()) return;
  LabelCardNumber()->SetText("x" + std::to_string(ToInt(count)));
  ShowPicture(ImageIcon(), card->iconPath).Forget();
}

void WeeklyGoldCardGiftPackPanel::Turned(int pack, bool on) {
  if (!on || pack == index) return;
  index = pack;
  UpdateInfo({});
}
void WeeklyGoldCardGiftPackPanel::OnToggleBtnChangeGiftToogle1ValueChanged(bool on) {
  WeeklyGoldCardGiftPackPanelComponents::OnToggleBtnChangeGiftToogle1ValueChanged(on);
  Turned(0, on);
}
void WeeklyGoldCardGiftPackPanel::OnToggleBtnChangeGiftToogle2ValueChanged(bool on) {
  WeeklyGoldCardGiftPackPanelComponents::OnToggleBtnChangeGiftToogle2ValueChanged(on);
  Turned(1, on);
}
void WeeklyGoldCardGiftPackPanel::OnToggleBtnChangeGiftToogle3ValueChanged(bool on) {
  WeeklyGoldCardGiftPackPanelComponents::OnToggleBtnChangeGiftToogle3ValueChanged(on);
  Turned(2, on);
}

// --- It grows out of the button that leads here, and goes back into it

engine::Vec2 WeeklyGoldCardGiftPackPanel::Origin() {
  // After a battle there is no button to grow from, so the contents start at the zero position.
  if (showFromGameEnd) return {};
  // The target's world position is brought into this panel's space, as the contents are placed by
  // it.
  const engine::Vec3 place = Object().ToLocal(ObjectanimeTarget()->Position());
  return {place.x, place.y};
}

engine::Task<> WeeklyGoldCardGiftPackPanel::PlayShowAnimation() {
  // Set before the wait, so that the panel can't be closed while its contents are still at scale
  // 0.
  isAnimating = true;
  Contents()->SetRectPosition(Origin());
  Contents()->SetLocalScale(0);
  ImageBg()->SetAlpha(0);
  EventManager::Instance().TriggerEvent(Events::GoldCardGiftPackPanelToggle, true);
  // The contents stay invisible for 0.3 seconds after the event, and only then start to grow.
  co_await engine::Seconds(kMoves);
  Move(true);
}

void WeeklyGoldCardGiftPackPanel::Move(bool opens) {
  const engine::Ease ease = opens ? engine::Ease::OutBack : engine::Ease::InBack;
  engine::MoveRectTo(Contents(), opens ? originalContentPos : Origin(), kMoves).SetEase(ease);
  // The background fades between 0 and 0.9, never to full opacity.
  engine::Tween::Value(
      opens ? 0 : kDark, opens ? kDark : 0, kMoves, [this](float a) { ImageBg()->SetAlpha(a); }, this);
  // The three tweens last equally long, so the end of this one stands for the end of the whole
  // move.
  engine::ScaleTo(Contents(), opens ? 1.f : 0.f, kMoves).SetEase(ease).OnComplete([this, opens] {
    isAnimating = false;
    if (!opens) Closed();
  });
}

void WeeklyGoldCardGiftPackPanel::Hide() {
  // A second press during the closing move is ignored too, so Closed runs once per closing.
  if (!IsShowing() || isAnimating) return;
  isAnimating = true;
  Move(false);
}

void WeeklyGoldCardGiftPackPanel::Closed() {
  EventManager::Instance().TriggerEvent(Events::GoldCardGiftPackPanelToggle, false);
  // The base class hides the panel only now; doing so in Hide would cut the animation short.
  WeeklyGoldCardGiftPackPanelComponents::Hide();
  // Undoes the shrinking, so the hidden panel is left with its contents at their resting place and
  // size.
  Contents()->SetRectPosition(originalContentPos);
  Contents()->SetLocalScale(1);
}

void WeeklyGoldCardGiftPackPanel::OnButtonExtendBtnCloseClicked() {
  WeeklyGoldCardGiftPackPanelComponents::OnButtonExtendBtnCloseClicked();
  Hide();
}

void WeeklyGoldCardGiftPackPanel::OnButtonExtendBgClicked() {
  WeeklyGoldCardGiftPackPanelComponents::OnButtonExtendBgClicked();
  Hide();
}

}  // namespace UIModule
