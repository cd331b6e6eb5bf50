#include "game/ui/framework/RewardedVideoPanel.h"

#include "engine/base/Clock.h"
#include "engine/base/DateTime.h"
#include "engine/base/Dice.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/publisher/BFSDKManager.h"
#include "game/publisher/oxa/OxaPublisherSignals.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/RewardedVideo.h"

PANEL_CLASS(UIModule, RewardedVideoPanel);

namespace UIModule {

using Signals = Zandor::OXA::OxaPublisherSignals;

static constexpr const char *kFormat = "rv", *kNetwork = "brackenfall";
static constexpr const char* kPath = "Prefabs/UI/Panels/RewardedVideoPanel.prefab";

engine::Task<> RewardedVideoPanel::Show(PanelArgs args) {
  constexpr int kSeconds = 5;
  const auto reward = args.Get<std::function<void()>>(1);
  co_await RewardedVideoPanelComponents::Show(args);
  // Each showing needs a fresh source, because Hide has cancelled the one before.
  showing_ = {};
  ObjectBtnClose()->SetActive(true);
  ShowHero();
  Tell();
  for (int left = kSeconds; left > 0; --left) {
    LabelTxtLeft()->SetText(std::to_string(left));
    co_await engine::RealSeconds(1, showing_.Token());
  }
  // It was seen to its end, and pays. Until then it stays, so that nobody begins a second one.
  ObjectBtnClose()->SetActive(false);
  // This wait takes no token, so cancelling showing_ no longer stops the payment.
  co_await engine::Seconds(0.1);
  Signals::Closed(kFormat, advert_, kNetwork, hero_, kSeconds * 1000, true);
  Hide();
  if (reward) reward();
  DataModule::DataManager::newUserData->playerShopData->RecordUserWathcAdCount(args.Text(0));
  if (GameModule::UserLableManager::UserLableIsOpen()) {
    GameModule::UserLableManager::Instance().RefreshUserLableHasWatchedAdData();
  }
  // Both saves come last, after the reward's changes and the new count.
  DataModule::PlayerShopData::Save();
  SDKModule::CloudSaveManager::Instance().SaveAtOnce();
}

void RewardedVideoPanel::Hide() {
  showing_.Cancel();
  RewardedVideoPanelComponents::Hide();
}

void RewardedVideoPanel::OnButtonExtendBtnCloseClicked() {
  RewardedVideoPanelComponents::OnButtonExtendBtnCloseClicked();
  // Real time since Tell, sent in milliseconds: closing after 2.5 s reports 2500, where a video
  // seen through reports 5000.
  const double seen = engine::Clock::RealTime() - begun_;
  Signals::Closed(kFormat, advert_, kNetwork, hero_, static_cast<int>(seen * 1000), false);
  Hide();
  TipManager::ShowTip(GetLocalization("RewardVideoFail_Tip"));
}

// Needs ShowHero to have run, since Loaded already names the hero.
void RewardedVideoPanel::Tell() {
  begun_ = engine::Clock::RealTime();
  advert_ = engine::DateTime::UtcNow().ToIso();
  Signals::LoadRequested(kFormat, advert_);
  Signals::Loaded(kFormat, advert_, kNetwork, hero_, {});
  Signals::Shown(kFormat);
}

void RewardedVideoPanel::ShowHero() {
  const auto& cards = DataModule::DataManager::GlobalInfo->heroCardInfos;
  const auto& card = cards[static_cast<std::size_t>(engine::Dice::Seen().Range(0, static_cast<int>(cards.size())))];
  hero_ = card.enName;
  // Not awaited, so the countdown does not depend on how long the picture takes.
  ShowPicture(ImageHero(), card.iconPath).Forget();
  LabelTxtName()->SetTerm(card.name);
  LabelTxtHint()->SetTerm(card.Explain());
}

}  // namespace UIModule

void UIFramework::WatchVideo(std::string placement, std::function<void()> reward) {
  // The cheat pays at once, with no panel, no signals and no count.
  if (GameModule::CheatManager::noWatchAd) return reward();
  // A call while the panel is open is dropped together with its reward.
  if (UIManager::IsShowing(UIModule::kPath)) return;
  SDKModule::BFSDKManager::Instance().AddZELMaxArenaIndexSessionContextParameter();
  // Show reads these by position: the placement at 0, the reward at 1.
  UIManager::Instance().ShowPanel(UIModule::kPath, {std::move(placement), std::move(reward)}).Forget();
}
