#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Callbacks.h"
#include "engine/json/JsonValue.h"
#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// Where a report goes: to all services, or to the publisher's own.
enum class AnalyticsProvider { All, ZandorAnalytics };

// The publisher's services. There are none on a desktop: reports stay in this program's memory, where tests and
// developers read them.
class BFSDKManager : public ToolModule::ManagerBase<BFSDKManager> {
 public:
  engine::Task<> Init() override;
  // Set by the start-up, once it has heard how the services began.
  bool InitSuccess = false;
  // The handler takes the outcome as a text, also when it comes late.
  template <class O, class M>
  void SubscribeOnInitFinishedEvent(O* object, M method) {
    (object->*method)("None");
  }

  // --- Reports
  struct Event {
    // "design", "custom", "game_started", "game_finished" or "item_transaction".
    std::string kind, name;
    AnalyticsProvider provider;
    // An object, or null for an event without any.
    engine::JsonValue values;
    // What goes with every event from the moment on at which it was set.
    engine::JsonValue::Object session;
  };
  // The last few hundred, the newest at the end.
  const std::deque<Event>& Events() const { return events_; }

  void OnGameStarted(std::string_view levelNumber, engine::JsonValue::Object context);
  void OnGameFinished(bool levelComplete, int score, std::string_view levelNumber, engine::JsonValue::Object context);
  // A design event: its values stand in the name.
  void TrackCustomEvent(std::string name);
  void TrackCustomEvent(std::string eventName, engine::JsonValue context,
                        AnalyticsProvider provider = AnalyticsProvider::ZandorAnalytics);
  void NewDesignEvent(std::string eventName, engine::JsonValue::Object fields);
  void OnItemTransaction(engine::JsonValue::Object parameters);

  // With every later event go the player's rank, the arena that is played (0 in the training), the number of open
  // arenas, and whatever else is set.
  void AddZELDanNumSessionContextParameter();
  void AddZELCurrentArenaIndexSessionContextParameter();
  void AddZELMaxArenaIndexSessionContextParameter();
  // Null is an error for the log.
  void SetCustomAttribute(std::string_view key, const engine::JsonValue& value);
  // Told by the battles.
  std::function<bool()> isTrainingBattle;
  static int UnlockedArenas();

  void OnTick() override;

  // --- Privacy and licence: one panel holds both.
  void ShowGDPRSettings() { ShowEULA(); }
  void ShowEULA();
  // Told by the start-up.
  std::function<void()> showLegalPanel;
  engine::Callbacks<> OnPrivacyOpened, OnPrivacyClosed;

  // --- Adverts. There is nobody who sends any; videos have a stand-in, see UIFramework::WatchVideo.
  void ShowBanner(std::function<void(float)> onHeight) { onHeight(0); }
  void HideBanner() {}
  bool IsInterstitialAvailable(bool showLogs) const { return false; }
  bool InterstitialCanBeShown() const { return false; }
  // The callback hears whether one was shown to its end.
  void ShowInterstitial(std::function<void(bool)> onEnd, bool ignoreConditions, std::string_view interstitialType) {
    onEnd(false);
  }
  bool IsRewardedAvailable() const { return true; }
  // An offer to watch a video can be seen.
  void OnRewardedVideoButtonShown(std::string_view placement);
  // A good moment to ask for a rating; there is nobody who takes one.
  void AppRater() { OnGameStarted({}, {}); }

 private:
  void StartAdverts();
  void Keep(std::string_view kind, std::string name, AnalyticsProvider provider, engine::JsonValue values);

  std::deque<Event> events_;
  engine::JsonValue::Object session_;
  double gameStartedAt_ = 0;
};

}  // namespace SDKModule
