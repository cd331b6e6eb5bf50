#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/JsonValue.h"

// The publisher's own network of adverts. Its library is no part of a desktop program, so in play nobody answers; tests
// put one of their own in its place.
namespace Zandor::OXA {

// The library: its methods by their names. This one does nothing.
class IOxaSdk {
 public:
  virtual ~IOxaSdk() = default;
  // Queries answer "true" or a text; everything else nothing.
  virtual std::string Call(std::string_view method, const std::vector<std::string>& arguments) { return {}; }
};

enum class OxaSdkInitializationMode { WithMediation, Standalone };

struct OxaAdInfo {
  std::string Name, Id, AdFormat;
  double Revenue = 0;
  std::string CreativeId;
  std::string ToString() const;
};
struct OxaErrorInfo {
  int Code = -1;
  std::string Message;
  std::string ToString() const;
};

class OxaLogger {
 public:
  enum class LogLevel { None, Error, Warning, Debug };
  static inline LogLevel CurrentLogLevel = LogLevel::Debug;
  // In place of the game's log.
  static inline std::function<void(std::string_view tag, std::string_view message, LogLevel level)> CustomLogger;

  static void LogError(std::string_view message) { Log(message, LogLevel::Error); }
  static void LogWarning(std::string_view message) { Log(message, LogLevel::Warning); }
  static void LogDebug(std::string_view message) { Log(message, LogLevel::Debug); }

 private:
  static void Log(std::string_view message, LogLevel level);
};

// Takes what comes from the library's threads to the main one. From any thread.
class OxaEventExecutor {
 public:
  static void ExecuteOnMainThread(std::function<void()> action);
  // Once a frame, on the main thread.
  static void RunQueued();
};

// Whoever wants to hear of the library's adverts subscribes before it starts.
template <class... A>
class OxaEvent {
 public:
  // Returns what names this subscription.
  int operator+=(std::function<void(A...)> subscriber) {
    subscribers_.emplace_back(++last_, std::move(subscriber));
    return last_;
  }
  void operator-=(int subscription) {
    std::erase_if(subscribers_, [=](const auto& each) { return each.first == subscription; });
  }
  std::size_t Count() const { return subscribers_.size(); }
  void operator()(A... arguments) const {
    for (const auto& [subscription, subscriber] : std::vector(subscribers_)) subscriber(arguments...);
  }

 private:
  std::vector<std::pair<int, std::function<void(A...)>>> subscribers_;
  int last_ = 0;
};

struct OxaSdkCallbacks {
  struct Ads {
    OxaEvent<OxaAdInfo> OnAdLoaded, OnAdDisplayed, OnAdClicked, OnAdHidden;
    // On the library's own thread.
    OxaEvent<OxaAdInfo> OnAdImpression;
    OxaEvent<OxaErrorInfo> OnAdLoadFailed;
  };
  struct RewardedAds : Ads {
    // With whether the player has earned something.
    OxaEvent<bool, OxaAdInfo> OnAdHidden;
  };
  static inline OxaEvent<bool> OnSdkInitialized;
  static inline Ads Interstitial;
  static inline RewardedAds Rewarded;

  // An event as the library sends it, a JSON object; from any thread.
  static void ForwardEvent(std::string_view propsStr);
};

// Switches that outlast the program.
struct OxaPreferences {
  static bool IsTestAdsEnabled() { return GetBool("oxa_test_ads_enabled"); }
  static bool IsDebugModeEnabled() { return GetBool("oxa_debug_mode_enabled"); }
  static void SetIsTestAdsEnabled(bool on) { SetBool("oxa_test_ads_enabled", on); }
  static void SetIsDebugModeEnabled(bool on) { SetBool("oxa_debug_mode_enabled", on); }

  static bool GetBool(std::string_view key, bool otherwise = false);
  static void SetBool(std::string_view key, bool on);
};

class OxaSdk {
 public:
  static constexpr const char* PluginVersion = "1.1.1";

  // From now on, as if nothing had been started.
  static void Use(std::shared_ptr<IOxaSdk> platformSdk);
  static void Initialize(OxaSdkInitializationMode mode, bool consent, bool isCcpaApplicable,
                         const std::map<std::string, std::string>& extraParameters = {});
  static bool IsSdkInitialized() { return Ask("isInitialized") == "true"; }

  static void SetSdkParameter(std::string_view key, std::string_view value);
  static void SetPublisherSignal(std::string_view key, std::string_view value);
  static void SetPublisherSignals(std::string_view json);
  // Other names for the same.
  static void SetExtraParameter(std::string_view key, std::string_view value) { SetSdkParameter(key, value); }
  static void SetExtraParameters(std::string_view json) { SetPublisherSignals(json); }
  // The library has no use for these.
  static void SetHasUserConsent(bool) {}
  static void SetDoNotSell(bool) {}
  // Neither stores the switch.
  static void SetTestAdsEnabled(bool on);
  static void SetDebugModeEnabled(bool on);

  static void LoadInterstitial() { Ask("loadInterstitial"); }
  static bool IsInterstitialReady() { return Ask("isInterstitialReady") == "true"; }
  static void ShowInterstitial() { Ask("showInterstitial"); }
  static void LoadRewardedAd() { Ask("loadRewardedAd"); }
  static bool IsRewardedAdReady() { return Ask("isRewardedAdReady") == "true"; }
  static void ShowRewardedAd() { Ask("showRewardedAd"); }

  static std::string LogSdkStateSnapshot() { return Ask("logSdkDebugInfo"); }
  // The last signals that were sent; empty before.
  static std::string LogSdkDebugInfo();

 private:
  static std::string Ask(std::string_view method, const std::vector<std::string>& arguments = {});
  static inline std::shared_ptr<IOxaSdk> platformSdk_ = std::make_shared<IOxaSdk>();
  static inline bool isInitialized_ = false;
};

}  // namespace Zandor::OXA
