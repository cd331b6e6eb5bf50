/*
 * Collects reports in memory and starts the adverts. The reporting methods end in Keep, which
 * cleans the values, logs some events and stores each with a copy of the session values set so
 * far. Init hooks up the legal panel, the login and the start of the game, and the last of these
 * starts the adverts. The advert side gets a function for the player's facts, so they are gathered
 * when it asks.
 */
#include "game/publisher/BFSDKManager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "engine/storage/Settings.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/publisher/oxa/OxaPublisherSignals.h"
#include "game/publisher/oxa/OxaSdk.h"

namespace SDKModule {

using engine::JsonValue;
using Zandor::Nakama::Managers::NakamaManager;

static constexpr const char* kLaunches = "app_open_count";

// Null until the player's data is there; callers must test for it.
static const DataModule::PlayerArenaData* Arenas() {
  const auto& player = DataModule::DataManager::newUserData;
  return player ? player->playerArenaData.get() : nullptr;
}

int BFSDKManager::UnlockedArenas() {
  const auto* arenas = Arenas();
  return arenas ? static_cast<int>(std::ranges::count_if(arenas->userArenaDataList,
                                                         [](const auto& arena) { return arena->isUnLock; }))
                : 0;
}

engine::Task<> BFSDKManager::Init() {
  EventModule::EventManager::Instance().StartListening("OnLegalPanelChangeActive", this, [this](bool shown) {
    // Calls a copy, so a handler may add or remove handlers while it runs.
    const engine::Callbacks<> told = shown ? OnPrivacyOpened : OnPrivacyClosed;
    told();
  });
  // The second argument picks the overload with values, so this is kept as "custom" for
  // ZandorAnalytics and not as "design".
  NakamaManager::onLogIn = [] { Instance().TrackCustomEvent("log_in", nullptr); };
  EventModule::EventManager::Instance().StartListeningOnce(StrConstants::Events::GameStarted, this,
                                                           &BFSDKManager::StartAdverts);
  co_return;
}

static Zandor::OXA::OxaPublisherSignals::Facts Facts() {
  Zandor::OXA::OxaPublisherSignals::Facts facts;
  const auto& player = DataModule::DataManager::newUserData;
  // Before the player's data is loaded the facts keep their defaults.
  if (!player) return facts;
  // Each launch counts as one session, so both have the same number.
  facts.launches = facts.sessions = engine::Settings::Shared().GetInt(kLaunches);
  const engine::DateTime first = player->playerCoreData->firstEnterGameTime;
  // The least date means that none was recorded; the install date then stays at its default.
  if (!first.IsMin()) facts.installDate = first.ToString(Zandor::OXA::OxaPublisherSignals::DateForm);
  facts.games = player->playerCoreData->PlayerGameCount;
  // Sums over all placements: 3 videos at one and 4 at another make 7.
  for (const auto& [placement, count] : player->playerShopData->allUserWatchAdRecords) facts.videos += count;
  for (const auto& bought : player->playerShopData->allIAPRecords) {
    const auto* product = DataModule::DataManager::GlobalInfo->iapInfoList.Find(bought.productId);
    // A purchase whose product is not in the table still counts, at price 0.
    facts.purchases.emplace_back(bought.productId, product ? product->price : 0);
  }
  return facts;
}

void BFSDKManager::StartAdverts() {
  using Zandor::OXA::OxaSdk;
  engine::Settings& settings = engine::Settings::Shared();
  // Counted before the SDK begins, so facts it asks for already include this launch: a stored 4 is
  // reported as 5.
  settings.SetInt(kLaunches, settings.GetInt(kLaunches) + 1);
  Zandor::OXA::OxaPublisherSignals::facts = Facts;
  OxaSdk::SetSdkParameter("ads_enforcement", "false");
  OxaSdk::Initialize(Zandor::OXA::OxaSdkInitializationMode::WithMediation, true, false);
}

void BFSDKManager::OnTick() {
  Zandor::OXA::OxaEventExecutor::RunQueued();
}

void BFSDKManager::ShowEULA() {
  if (showLegalPanel) showLegalPanel();
}

// --- Reports

// What is no number has no place in a report.
static void LeaveOutNoNumbers(JsonValue& values) {
  // Null for values that are not an object, such as those of an event without any.
  JsonValue::Object* object = values.AsObject();
  if (!object) return;
  for (auto& [name, value] : *object) {
    // JSON has no form for NaN or infinity. The name stays, with null as its value; nested objects
    // are not looked into.
    if (value.GetKind() == JsonValue::Kind::Real && !std::isfinite(value.ToDouble())) value = nullptr;
  }
}

// Takes name and values by copy or move, so the caller's own are not touched by the cleaning.
void BFSDKManager::Keep(std::string_view kind, std::string name, AnalyticsProvider provider, JsonValue values) {
  constexpr std::size_t kMost = 300;
  LeaveOutNoNumbers(values);
  // Design events are logged in every build, the other kinds in development alone.
  if (kind == "design" || engine::Program::IsDevelopment()) {
    engine::Log::Info("event " + std::string(kind) + " " + name + (values.IsNull() ? "" : " " + values.Write()));
  }
  // The session is copied, so a later change to it does not alter events already kept. Name and
  // values are moved away here, which is why the log comes first.
  events_.push_back({std::string(kind), std::move(name), provider, std::move(values), session_});
  // The 301st event pushes out the oldest, so memory stays bounded in a long session.
  if (events_.size() > kMost) events_.pop_front();
}

void BFSDKManager::OnGameStarted(std::string_view levelNumber, JsonValue::Object context) {
  // OnGameFinished measures the length of the game from here, so this must be called first.
  gameStartedAt_ = engine::Clock::RealTime();
  Keep("game_started", std::string(levelNumber), AnalyticsProvider::All, std::move(context));
}
void BFSDKManager::OnGameFinished(bool levelComplete, int score, std::string_view levelNumber,
                                  JsonValue::Object context) {
  constexpr double kMillis = 1000;
  // The clock counts seconds and the signal takes milliseconds: 12.5 seconds become 12500.
  Zandor::OXA::OxaPublisherSignals::GameFinished(
      levelComplete, static_cast<int>((engine::Clock::RealTime() - gameStartedAt_) * kMillis));
  context.Set("levelComplete", levelComplete);
  context.Set("score", static_cast<double>(score));
  Keep("game_finished", std::string(levelNumber), AnalyticsProvider::All, std::move(context));
}
void BFSDKManager::TrackCustomEvent(std::string name) {
  Keep("design", std::move(name), AnalyticsProvider::All, nullptr);
}
void BFSDKManager::TrackCustomEvent(std::string eventName, JsonValue context, AnalyticsProvider provider) {
  Keep("custom", std::move(eventName), provider, std::move(context));
}
void BFSDKManager::NewDesignEvent(std::string eventName, JsonValue::Object fields) {
  Keep("design", std::move(eventName), AnalyticsProvider::All, std::move(fields));
}
void BFSDKManager::OnItemTransaction(JsonValue::Object parameters) {
  Keep("item_transaction", parameters.Get("item").ToText(), AnalyticsProvider::All, std::move(parameters));
}

// --- What goes with every event

void BFSDKManager::AddZELDanNumSessionContextParameter() {
  // Rank 0 stands for a player whose data is not there yet. The value stays in the session until
  // it is set again.
  const auto* arenas = Arenas();
  session_.Set("league", arenas ? arenas->DanNum : 0);
}
void BFSDKManager::AddZELCurrentArenaIndexSessionContextParameter() {
  // The function is set from outside and calling an empty one would throw, so it is tested first;
  // without it the battle counts as no training.
  session_.Set("currentarenaindex", isTrainingBattle && isTrainingBattle() ? 0 : UnlockedArenas());
}
void BFSDKManager::AddZELMaxArenaIndexSessionContextParameter() {
  session_.Set("maxarenaindex", UnlockedArenas());
}
void BFSDKManager::SetCustomAttribute(std::string_view key, const JsonValue& value) {
  if (value.IsNull()) return engine::Log::Error("ZandorSDK: 属性上报失败 - null");
  // Stored as text whatever its kind, so the number 5 goes out as "5".
  session_.Set(std::string(key), value.ToText());
  engine::Log::Info("ZandorSDK: 属性上报成功 - " + std::string(key) + " = " + value.ToText());
}

void BFSDKManager::OnRewardedVideoButtonShown(std::string_view placement) {
  Keep("custom", "rewarded_video_button_shown", AnalyticsProvider::All, JsonValue::Object{{"type", placement}});
  // Set after the event is kept, so this value goes with the events that follow, not with this
  // one.
  AddZELMaxArenaIndexSessionContextParameter();
}

}  // namespace SDKModule
