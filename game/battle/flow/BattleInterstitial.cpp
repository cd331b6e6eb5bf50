// The advert between two battles: the part of BattleGameManager that decides whether there is one.
#include <limits>

#include "engine/base/Format.h"
#include "engine/task/Waits.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/time/TimeManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using engine::Format;
using SDKModule::ABTestManager;
using SDKModule::BFSDKManager;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;
using ToolModule::DebugExtend;
using UIFramework::UIManager;

namespace {

// Long enough where it is not known.
double GetMinutesSinceInstall() {
  const auto& records = DataManager::newUserData;
  // The largest double is never below a required number of minutes, so a player without records or
  // a first entry time passes the age check in ShowInterstitial.
  if (!records || records->playerCoreData->firstEnterGameTime.IsMin()) return std::numeric_limits<double>::max();
  return (TimeModule::TimeManager::Instance().GetNetworkTime() - records->playerCoreData->firstEnterGameTime)
      .TotalMinutes();
}

void RequestInterstitial() {
  // Asked a second time because two seconds may have passed since ShowInterstitial asked, and the
  // answer can have changed during the break panel.
  if (!BFSDKManager::Instance().InterstitialCanBeShown()) {
    return DebugExtend::Log("[Interstitial] 跳过: 2秒后再次预检，插屏已不满足展示条件");
  }
  // With the test switched off, the request ends here without a log entry.
  if (!ABTestManager::Instance().NewInterstitialAbIsOn()) return;
  DebugExtend::Log("[Interstitial] 调用 BFSDKManager.ShowInterstitial");
  // The callback only logs. Nothing in the battle's flow waits for the advert or depends on
  // whether it was watched to the end.
  BFSDKManager::Instance().ShowInterstitial(
      [](bool complete) {
        DebugExtend::Log(Format("[Interstitial] ShowInterstitial 回调, showComplete={0}", complete));
      },
      false, "");
}

// It goes on while the battle is taken down.
engine::Task<> BreakForInterstitial() {
  // Kept in a variable so that exactly the panel that was shown is hidden again.
  const std::string panel = PathInArt(PanelPaths::ADSBreakPanel, StrConstants::NewPanelPaths::NewADSBreakPanel);
  UIManager::Instance().ShowPanel(panel).Forget();
  co_await engine::Seconds(2);
  RequestInterstitial();
  // Runs whether or not the request led to an advert, so the panel does not stay open.
  UIManager::Instance().HidePanel(panel).Forget();
}

}  // namespace

void BattleGameManager::ShowInterstitial(const engine::EventArgument& result) {
  if (!BFSDKManager::Instance().InterstitialCanBeShown()) {
    return DebugExtend::Log("[Interstitial] 跳过: 插屏不满足展示条件，提前退出");
  }
  const auto& info = ABTestManager::Instance().GetInterstitialInfoV1();
  // If the event carries something other than a BattleResult, the pointer is null and the battle
  // counts as lost.
  const auto* battle = result.As<BattleResult>();
  const bool isWin = battle && battle->isVictory;
  const double minutes = GetMinutesSinceInstall();
  // A limit of 0 or less switches the check off. With a limit of 30, a player at 29.9 minutes is
  // skipped and one at 30 goes on.
  if (info.MinutesSinceInstall > 0 && minutes < info.MinutesSinceInstall) {
    return DebugExtend::Log(Format("[Interstitial] 跳过: 安装时间不足, minutesSinceInstall={0:F1}, 需要>={1}", minutes,
                                   info.MinutesSinceInstall));
  }
  // Victories and defeats have separate switches, and only the one for this outcome is looked at.
  if (!(isWin ? info.TriggerWinEnabled : info.TriggerLoseEnabled)) {
    return DebugExtend::Log(
        Format("[Interstitial] 跳过: 触发条件不满足, isWin={0}, TriggerWinEnabled={1}, TriggerLoseEnabled={2}", isWin,
               info.TriggerWinEnabled, info.TriggerLoseEnabled));
  }
  DebugExtend::Log(info.IsAdBreakEnabled ? "[Interstitial] 展示 ADSBreakPanel, 2秒后播插屏"
                                         : "[Interstitial] 直接播插屏(无AdBreak)");
  if (info.IsAdBreakEnabled) {
    // Not awaited, so this method returns at once and the two-second break runs alongside whatever
    // follows.
    BreakForInterstitial().Forget();
  } else {
    RequestInterstitial();
  }
}

void BattleGameManager::LogInterstitialDebugInfo() {
  // Existing is asked first, so that the method reports a missing manager and stops.
  if (!Existing()) return DebugExtend::Log("[Interstitial] BattleGameManager 未初始化");
  // Reads the same conditions as ShowInterstitial and prints them together, without requesting an
  // advert.
  const auto& info = ABTestManager::Instance().GetInterstitialInfoV1();
  const double minutes = GetMinutesSinceInstall();
  DebugExtend::Log(
      Format("[Interstitial] InterstitialCanBeShown={0}, NewInterstitialAbIsOn={1}, "
             "MinutesSinceInstall={2}, TriggerWinEnabled={3}, TriggerLoseEnabled={4}, "
             "IsAdBreakEnabled={5}, minutesSinceInstall={6:F1}, installed long enough={7}",
             BFSDKManager::Instance().InterstitialCanBeShown(), ABTestManager::Instance().NewInterstitialAbIsOn(),
             info.MinutesSinceInstall, info.TriggerWinEnabled, info.TriggerLoseEnabled, info.IsAdBreakEnabled, minutes,
             minutes >= info.MinutesSinceInstall));
}

}  // namespace GameModule
