/*
 * Passes the game's calls to the adverts library by method name and brings the library's events
 * back to subscribers. ForwardEvent parses an event, finds its OxaEvent by name and raises it,
 * impressions at once on the calling thread and the others through a queue. RunQueued empties that
 * queue on the main thread; OxaPublisherSignals uses it too for sending and storing, so nothing
 * queued happens until RunQueued is called.
 */
#include "game/publisher/oxa/OxaSdk.h"

#include <atomic>

#include "engine/base/Format.h"
#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/storage/Settings.h"
#include "game/publisher/oxa/OxaPublisherSignals.h"

namespace Zandor::OXA {

using engine::Format;
using engine::JsonValue;

std::string OxaAdInfo::ToString() const {
  return Format("[OxaAdInfo: name={0}, id={1}, adFormat={2}, revenue={3}, creativeId={4}]", Name, Id, AdFormat, Revenue,
                CreativeId);
}
std::string OxaErrorInfo::ToString() const {
  return Format("[ErrorInfo code: {0}, message: {1}]", Code, Message);
}

// Levels grow from None to Debug, and a message passes if its level is not above the current one:
// at Warning, errors and warnings pass and debug messages do not. A custom logger gets the tag
// separately and replaces the game's log entirely.
void OxaLogger::Log(std::string_view message, LogLevel level) {
  constexpr std::string_view kTag = "[OxaSdk]";
  if (CurrentLogLevel < level) return;
  if (CustomLogger) return CustomLogger(kTag, message, level);
  const std::string text = std::string(kTag) + " " + std::string(message);
  if (level == LogLevel::Error) {
    engine::Log::Error(text);
  } else if (level == LogLevel::Warning) {
    engine::Log::Warning(text);
  } else {
    engine::Log::Info(text);
  }
}

// --- To the main thread

namespace {

std::mutex queueLock;
std::vector<std::function<void()>> queue;
// Lets RunQueued skip the lock in frames without work. It is changed only with queueLock held, so
// that it agrees with the queue.
std::atomic<bool> isQueueEmpty = true;

}  // namespace

void OxaEventExecutor::ExecuteOnMainThread(std::function<void()> action) {
  // An empty function would throw when called, so it is not queued.
  if (!action) return;
  const std::lock_guard hold(queueLock);
  queue.push_back(std::move(action));
  isQueueEmpty = false;
}

void OxaEventExecutor::RunQueued() {
  // An action added just after this look is not lost; the next call finds it.
  if (isQueueEmpty) return;
  std::vector<std::function<void()>> actions;
  {
    const std::lock_guard hold(queueLock);
    // The actions are taken out and run without the lock, since they may queue more themselves, as
    // storing and sending do. Those wait for the next call.
    actions.swap(queue);
    isQueueEmpty = true;
  }
  for (const auto& action : actions) {
    // An exception is logged here for each action, so the ones after it still run.
    try {
      action();
    } catch (const std::exception&) {
      engine::Log::Error(
          Format("[{0}] Exception during event execution: {1}", "OxaEventExecutor", engine::Log::CurrentException()));
    }
  }
}

// --- Events of the library

namespace {

std::string Shown(bool value) {
  return value ? "True" : "False";
}
std::string Shown(const OxaAdInfo& ad) {
  return ad.ToString();
}

// Raises an event now or on the main thread. The arguments are copied because the call may come
// later; the event is held by reference and must outlive the queue, as the static ones in
// OxaSdkCallbacks do.
template <class... A>
void Raise(const OxaEvent<A...>& event, const std::string& name, bool inBackground, A... arguments) {
  constexpr std::size_t kMany = 5;
  // Decided at once: an event without subscribers is dropped, even if one subscribes before the
  // queue runs.
  if (event.Count() == 0) return;
  // Only a warning; the sixth subscriber is called like the others.
  if (event.Count() > kMany) OxaLogger::LogWarning("Event " + name + " has too many subscribers (>5)");
  if constexpr (sizeof...(A) == 2) {
    OxaLogger::LogDebug(Format("Invoking event: {0}. Params: {1}, {2}", name, Shown(arguments)...));
  }
  const auto call = [&event, arguments...] { event(arguments...); };
  if (!inBackground) return OxaEventExecutor::ExecuteOnMainThread(call);
  // No RunQueued stands around this call, so exceptions are caught here. One subscriber that
  // throws keeps the later ones from hearing this event.
  try {
    call();
  } catch (const std::exception&) {
    OxaLogger::LogError(Format("Error in event: {0}, {1}", name, engine::Log::CurrentException()));
  }
}

// None for an event of another format.
bool ForwardAd(OxaSdkCallbacks::Ads& ads, std::string_view what, const std::string& name, const OxaAdInfo& info,
               const OxaErrorInfo& error) {
  // Handled apart from the table below because it carries an error and not an advert.
  if (what == "LoadFailedEvent") {
    Raise(ads.OnAdLoadFailed, name, false, error);
    return true;
  }
  for (const auto& [end, event] :
       {std::pair("LoadedEvent", &ads.OnAdLoaded), std::pair("DisplayedEvent", &ads.OnAdDisplayed),
        std::pair("ClickedEvent", &ads.OnAdClicked), std::pair("ImpressionEvent", &ads.OnAdImpression),
        std::pair("HiddenEvent", &ads.OnAdHidden)}) {
    if (what != end) continue;
    // Only the impression is raised on the calling thread.
    Raise(*event, name, event == &ads.OnAdImpression, info);
    return true;
  }
  return false;
}

}  // namespace

void OxaSdkCallbacks::ForwardEvent(std::string_view propsStr) {
  const auto props = JsonValue::Parse(propsStr);
  if (!props) return OxaLogger::LogError("Publisher callback execution failed: " + props.Error());
  const JsonValue& event = *props;
  if (event.IsNull()) return OxaLogger::LogError("Failed to forward event due to invalid event data");
  const std::string name = event["name"].ToText();
  if (name.empty()) return OxaLogger::LogError("Event name is missing in the forwarded event data");
  if (name == "OnSdkInitializedEvent") {
    return Raise(OnSdkInitialized, name, false, event["isSuccessfullyInitialized"].ToBool());
  }
  // Both are built for any advert event, and ForwardAd passes on the one that the event carries.
  const OxaAdInfo info{name, event["id"].ToText(), event["adFormat"].ToText(), event["revenue"].ToDouble(),
                       event["creativeId"].ToText()};
  const OxaErrorInfo error{event["errorCode"].ToInt(-1), event["errorMessage"].ToText()};
  constexpr std::string_view kInterstitial = "OnInterstitial", kRewarded = "OnRewardedAd";
  // Must come before the prefixes below. RewardedAds hides the OnAdHidden of Ads with one that
  // also tells of the reward, while ForwardAd sees only Ads and would raise the hidden one, which
  // subscribers of Rewarded.OnAdHidden do not hear.
  if (name == "OnRewardedAdHiddenEvent") {
    return Raise(Rewarded.OnAdHidden, name, false, event["rewardUser"].ToBool(true), info);
  }
  const std::string_view whole = name;
  // The rest after the prefix picks the event: OnInterstitialLoadedEvent leaves LoadedEvent. If
  // the rest is unknown, the warning at the end is reached.
  if (whole.starts_with(kInterstitial) &&
      ForwardAd(Interstitial, whole.substr(kInterstitial.size()), name, info, error)) {
    return;
  }
  if (whole.starts_with(kRewarded) && ForwardAd(Rewarded, whole.substr(kRewarded.size()), name, info, error)) return;
  OxaLogger::LogWarning("Unknown OXA Ads event fired: " + name);
}

// --- The library

bool OxaPreferences::GetBool(std::string_view key, bool otherwise) {
  // Only a stored 1 means on; any other number reads as off.
  return engine::Settings::Shared().GetInt(key, otherwise) == 1;
}
void OxaPreferences::SetBool(std::string_view key, bool on) {
  engine::Settings::Shared().SetInt(key, on ? 1 : 0);
}

static const engine::FreshStart first([] { OxaSdk::Use(std::make_shared<IOxaSdk>()); });

// Must not be null, as Ask calls it without looking. The signals keep their own mark of having
// been initialized, which only OxaPublisherSignals::Forget clears.
void OxaSdk::Use(std::shared_ptr<IOxaSdk> platformSdk) {
  platformSdk_ = std::move(platformSdk);
  isInitialized_ = false;
}

std::string OxaSdk::Ask(std::string_view method, const std::vector<std::string>& arguments) {
  return platformSdk_->Call(method, arguments);
}

static std::string Flag(bool on) {
  return on ? "true" : "false";
}

void OxaSdk::Initialize(OxaSdkInitializationMode mode, bool consent, bool isCcpaApplicable,
                        const std::map<std::string, std::string>& extraParameters) {
  // Comes first, so the signals of the first call reach the library before any parameter does.
  OxaPublisherSignals::Initialize(consent, isCcpaApplicable);
  SetSdkParameter("enable_self_attribution_tracking", "true");
  for (const auto& [key, value] : extraParameters) SetSdkParameter(key, value);
  // Set after the extra parameters, so this value arrives last even if they hold the same key.
  SetSdkParameter("tcf_mode", consent ? "1" : "2");
  // Parameters are passed on at each call, but the start below is tried once. The mark is set
  // beforehand, so a start that failed is not repeated.
  if (std::exchange(isInitialized_, true)) return;
  try {
    // The stored switches reach the library before it is asked to start.
    SetTestAdsEnabled(OxaPreferences::IsTestAdsEnabled());
    SetDebugModeEnabled(OxaPreferences::IsDebugModeEnabled());
    // Otherwise another library starts it, and hears its events.
    if (mode == OxaSdkInitializationMode::Standalone) Ask("initialize");
  } catch (...) {
    OxaLogger::LogError("OxaSdkInitializer initialization failed: " + engine::Log::CurrentException());
  }
}

void OxaSdk::SetSdkParameter(std::string_view key, std::string_view value) {
  Ask("setSdkParameter", {std::string(key), std::string(value)});
}
void OxaSdk::SetPublisherSignal(std::string_view key, std::string_view value) {
  Ask("setPublisherSignal", {std::string(key), std::string(value)});
}
void OxaSdk::SetPublisherSignals(std::string_view json) {
  Ask("setPublisherSignals", {std::string(json)});
}
void OxaSdk::SetTestAdsEnabled(bool on) {
  Ask("setTestMode", {Flag(on)});
}
void OxaSdk::SetDebugModeEnabled(bool on) {
  Ask("setVerboseLogging", {Flag(on)});
  // Sent only when switching on; switching off sends nothing for this parameter.
  if (on) SetSdkParameter("diagnostic_sampling_percentage", "100");
}

// Answers from the copy kept by the signals without asking the library. The library's method
// logSdkDebugInfo is reached through LogSdkStateSnapshot instead.
std::string OxaSdk::LogSdkDebugInfo() {
  return OxaPublisherSignals::GetLastCollectedSignals();
}

}  // namespace Zandor::OXA
