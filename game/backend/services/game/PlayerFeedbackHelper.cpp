/*
 * Collects a player's report, with facts about the device and a compressed copy of the saved
 * records, and sends it through HttpServerManager. SendFeedback builds the payload, starts the
 * upload and waits on a shared outcome that the upload's callbacks fill in. It ends with the
 * success text at once, or with an error text after a short pause.
 */
#include "game/backend/services/game/PlayerFeedbackHelper.h"

#include "engine/base/Clock.h"
#include "engine/base/DateTime.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Device.h"
#include "engine/platform/Program.h"
#include "engine/task/Waits.h"
#include "game/backend/services/game/HttpServerManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/GZipTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/SaveManager.h"

namespace FeedbackModule {

RECORD_TABLES(PlayerFeedbackPayload);

using engine::JsonValue;
using engine::Task;
using ToolModule::DebugExtend;
using ToolModule::StringTool::GetLocalization;

namespace {

constexpr double kTimeout = 30;
// Errors come a moment later, so that the player sees that something was tried.
constexpr double kErrorDelay = 1;

// A record type that is not named here doesn't travel with the report.
constexpr const char* kRecords[] = {
    "PlayerAdData",       "PlayerArenaData",         "PlayerArtifactData", "PlayerCardData",     "PlayerChestData",
    "PlayerCoreData",     "PlayerCustomizationData", "PlayerGuideData",    "PlayerMainCityData", "PlayerRankData",
    "PlayerResourceData", "PlayerShopData",          "PlayerTimeData"};

struct Outcome {
  bool completed = false, succeeded = false;
  std::string error;
};

}  // namespace

Task<> PlayerFeedbackHelper::SendFeedback(FeedbackReportType reportType, std::string text, std::string email,
                                          Text onSuccess, Text onError) {
  // Carries the error text out of the try block, since C++ allows no co_await inside a catch
  // handler and the pause comes before onError.
  std::string error;
  try {
    const PlayerFeedbackPayload payload = BuildFeedbackPayload(reportType, text, email);
    // Shared with the callbacks because the network may answer after the wait below has given up.
    // They then write to an outcome that still exists, though nobody reads it any more.
    const auto outcome = std::make_shared<Outcome>();
    SDKModule::HttpServerManager::Instance().UploadPlayerFeedback(
        engine::WriteJson(payload), [outcome](const std::string&) { outcome->completed = outcome->succeeded = true; },
        [outcome](const std::string& why) {
          *outcome = {true, false, why};
        });
    const double start = engine::Clock::GameTime();
    co_await engine::Until([=] { return outcome->completed || engine::Clock::GameTime() - start >= kTimeout; });
    // Success is looked at before the time, so an answer that arrives just as the limit is reached
    // still counts.
    if (outcome->succeeded) {
      if (onSuccess) onSuccess(GetLocalization("PlayerFeedbackPanel_Success"));
      co_return;
    }
    // No answer in time gives the timeout text; a failure without words of its own gives the
    // general one.
    error = !outcome->completed      ? "请求超时，请稍后重试"
            : outcome->error.empty() ? GetLocalization("PlayerFeedbackPanel_Exception")
                                     : outcome->error;
  } catch (const std::exception& failure) {
    error = GetLocalization("PlayerFeedbackPanel_Exception") + failure.what();
    DebugExtend::LogError(error);
  }
  co_await engine::Seconds(kErrorDelay);
  if (onError) onError(error);
}

PlayerFeedbackPayload PlayerFeedbackHelper::BuildFeedbackPayload(FeedbackReportType reportType, const std::string& text,
                                                                 const std::string& email) {
  const engine::Device& device = engine::Device::Facts();
  PlayerFeedbackPayload payload;
  // Sent as the enumerator's name, so renaming one changes what the service receives.
  payload.reportType = engine::EnumName(reportType);
  payload.feedbackContent = text;
  payload.contactEmail = email;
  payload.playerId = GetPlayerId();
  payload.appVersion = payload.buildNumber = engine::Program::Version();
  payload.timestamp = engine::DateTime::UtcNow().ToString("yyyy-MM-ddTHH:mm:ssZ");
  payload.deviceModel = device.model;
  payload.osVersion = device.system;
  payload.cpuModel = device.processor;
  payload.systemMemory = device.memoryMb;
  payload.networkType = GetNetworkType();
  payload.saveDataString = GetCompressedSaveData();
  return payload;
}

// Takes the first id that isn't empty: the account's user id, then its Zandor id, then the
// device's. An exception from the account ends the search there and leads to the device's id, so
// that a report can still be sent.
std::string PlayerFeedbackHelper::GetPlayerId() {
  try {
    const SDKModule::CloudSaveManager& account = SDKModule::CloudSaveManager::Instance();
    if (std::string id = account.GetUserId(); !id.empty()) return id;
    if (std::string id = account.GetUserZandorId(); !id.empty()) return id;
  } catch (const std::exception&) {
  }
  return engine::Device::Facts().id;
}

std::string PlayerFeedbackHelper::GetNetworkType() {
  switch (engine::Desktop::Shared().reachability()) {
    case engine::Reachability::None:
      return "Offline";
    case engine::Reachability::Carrier:
      return "Cellular";
    case engine::Reachability::Local:
      return "WiFi";
  }
  // Reached only by a value outside the three cases.
  return "Unknown";
}

std::string PlayerFeedbackHelper::GetCompressedSaveData() {
  JsonValue::List objects;
  for (const std::string name : kRecords) {
    std::string record = SDKModule::SaveManager::Instance().GetData("DataModule." + name);
    // A record that is absent or damaged is left out instead of spoiling the report; with none
    // left the list is empty but is still sent.
    if (!JsonValue::Parse(record)) continue;
    // The value stays JSON text inside a string and isn't nested as an object, so a reader has to
    // parse it a second time.
    objects.push_back(JsonValue::Object{{"collection", "PlayerData"}, {"key", name}, {"value", std::move(record)}});
  }
  const JsonValue all(JsonValue::Object{{"objects", std::move(objects)}});
  return ToolModule::GZipTool::CompressToBase64(all.Write());
}

}  // namespace FeedbackModule
