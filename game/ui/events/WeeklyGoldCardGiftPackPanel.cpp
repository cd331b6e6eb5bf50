#include "game/ui/events/WeeklyGoldCardGiftPackPanel.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/shop/BFIAPButton.h"

PANEL_CLASS(UIModule, WeeklyGoldCardGiftPackPanel);

namespace UIModule {

using DataModule::DataManager;
using GameModule::WeeklyCardActivityManager;

constexpr float kMoves = 0.3f, kDark = 0.9f;

void WeeklyGoldCardGiftPackPanel::OnCreated() {
  originalContentPos = ObjectContentsBg()->RectPosition();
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
  const auto open = std::ranges::find_if(data, [](const auto& pack) { return !pack->IsPurchase; });
  index =
      static_cast<int>(open == data.end() ? std::max<std::ptrdiff_t>(std::ssize(data) - 1, 0) : open - data.begin());
  UpdateInfo({});
  PlayShowAnimation().Forget();
}

void WeeklyGoldCardGiftPackPanel::UpdateInfo(const PanelArgs& args) {
  const auto rows = WeeklyCardActivityManager::Instance().GetGiftPackIapInfo();
  const auto at = static_cast<std::size_t>(index);
  if (at >= rows.size() || at >= data.size()) return;
  const bool bought = data[at]->IsPurchase;
  for (engine::SceneObject* tick : {ObjectImgRewardDuiHao1(), ObjectImgRewardDuiHao2(), ObjectImgRewardDuiHao3()}) {
    tick->SetActive(bought);
  }
  // The third thing is always the week's hero.
  const std::string hero = WeeklyCardActivityManager::Instance().GetNowCycleCardID();
  auto parts = engine::Split(rows[at]->reward(), ';');
  RewardItemUI* cells[] = {RewardItemUINewRewardItemUI1(), RewardItemUINewRewardItemUI2(),
                           RewardItemUINewRewardItemUI3()};
  for (std::size_t i = 0; i < std::size(cells); ++i) {
    cells[i]->Object().SetActive(i < parts.size() && !parts[i].empty());
    if (i >= parts.size() || parts[i].empty()) continue;
    const auto counted = engine::Split(parts[i], ':');
    const std::string text =
        i == 2 && counted.size() > 1 ? hero + ":" + std::string(counted[1]) : std::string(parts[i]);
    const GameModule::RewardConfig reward(text, GameModule::CurrencyTransactionSceneType::shop_related);
    if (!reward.RewardAssetList.empty()) cells[i]->UpdateInfo(reward.RewardAssetList.front());
  }
  if (const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(hero)) {
    LabelTxtCardName()->SetText(GetLocalization(card->name));
    ShowPicture(ImageImgCardIcon(), card->iconPath).Forget();
  }
  ObjectBuy()->SetActive(!bought);
  if (!bought) BFIAPButtonBuy()->Init(rows[at]->id, {}, _placement);
}

// --- It grows out of the button that leads here, and goes back into it

engine::Vec2 WeeklyGoldCardGiftPackPanel::Origin() {
  if (showFromGameEnd) return {};
  const engine::Vec3 place = Object().ToLocal(ObjectanimeTarget()->Position());
  return {place.x, place.y};
}

engine::Task<> WeeklyGoldCardGiftPackPanel::PlayShowAnimation() {
  isAnimating = true;
  closesThen_ = false;
  ObjectContentsBg()->SetRectPosition(Origin());
  ObjectContentsBg()->SetLocalScale(0);
  ImageBg()->SetAlpha(0);
  EventManager::Instance().TriggerEvent(Events::GoldCardGiftPackPanelToggle, true);
  co_await engine::Seconds(kMoves);
  Move(true);
}

void WeeklyGoldCardGiftPackPanel::Move(bool opens) {
  const engine::Ease ease = opens ? engine::Ease::OutBack : engine::Ease::InBack;
  engine::MoveRectTo(ObjectContentsBg(), opens ? originalContentPos : Origin(), kMoves).SetEase(ease);
  engine::Tween::Value(
      opens ? 0 : kDark, opens ? kDark : 0, kMoves, [this](float a) { ImageBg()->SetAlpha(a); }, this);
  engine::ScaleTo(ObjectContentsBg(), opens ? 1.f : 0.f, kMoves).SetEase(ease).OnComplete([this, opens] {
    isAnimating = false;
    if (!opens) return Closed();
    if (std::exchange(closesThen_, false)) Hide();
  });
}

void WeeklyGoldCardGiftPackPanel::Hide() {
  if (!IsShowing()) return;
  if (isAnimating) {
    closesThen_ = true;
    return;
  }
  isAnimating = true;
  Move(false);
}

void WeeklyGoldCardGiftPackPanel::Closed() {
  WeeklyGoldCardGiftPackPanelComponents::Hide();
  ObjectContentsBg()->SetRectPosition(originalContentPos);
  ObjectContentsBg()->SetLocalScale(1);
  EventManager::Instance().TriggerEvent(Events::GoldCardGiftPackPanelToggle, false);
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
