#pragma once

#include <functional>
#include <string>

#include "engine/json/Record.h"
#include "engine/task/Task.h"

namespace FeedbackModule {

NAMED_ENUM(FeedbackReportType, Bug, Suggestion);

// What the developer gets of a player's report.
struct PlayerFeedbackPayload {
  RECORD(PlayerFeedbackPayload);
  STORED_TEXTS(reportType, feedbackContent, contactEmail, playerId, appVersion, buildNumber, timestamp, deviceModel,
               osVersion, cpuModel);
  // Megabytes.
  STORED(systemMemory, int) = 0;
  STORED_TEXTS(networkType, saveDataString);
};

struct PlayerFeedbackHelper {
  using Text = std::function<void(const std::string&)>;

  // Sends the report with facts about the device and a copy of the records. Exactly one of the two is called, with a
  // text for the player.
  static engine::Task<> SendFeedback(FeedbackReportType reportType, std::string text, std::string email, Text onSuccess,
                                     Text onError);

  static PlayerFeedbackPayload BuildFeedbackPayload(FeedbackReportType reportType, const std::string& text,
                                                    const std::string& email);
  static std::string GetPlayerId();
  static std::string GetNetworkType();
  // All records of this device, packed; empty when that fails.
  static std::string GetCompressedSaveData();
};

}  // namespace FeedbackModule
