#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/json/Record.h"
#include "game/core/startup/ManagerBase.h"

namespace engine {
struct HttpReply;
}

namespace SDKModule {

struct HttpLoginData {
  RECORD(HttpLoginData);
  STORED(token, std::string);
  STORED(expiresAt, int) = 0;
};
struct HttpLoginResponse {
  RECORD(HttpLoginResponse);
  STORED(code, int) = 0;
  STORED(data, HttpLoginData);
  STORED(msg, std::string);
};
struct HttpGetData {
  RECORD(HttpGetData);
  STORED_TEXTS(key, json);
};
struct HttpGetDataResponse {
  RECORD(HttpGetDataResponse);
  STORED(code, int) = 0;
  STORED(data, HttpGetData);
  STORED(msg, std::string);
};

// The developer's own small web service: texts kept for a device, and players' reports. Callbacks may be missing.
class HttpServerManager : public ToolModule::ManagerBase<HttpServerManager> {
 public:
  engine::Task<> Init() override;
  void Init(const std::string& uid, const std::string& gameId);

  // Code 0 is success; 4 says that nothing was answered. Whoever wants to try again, calls again.
  void Login(std::function<void(const HttpLoginResponse&)> callback);
  void Save(const std::string& key, const std::string& value, std::function<void(const engine::HttpReply&)> callback);
  void Get(const std::string& key, std::function<void(const HttpGetDataResponse&)> callback);
  // Takes the report as JSON text. Exactly one of the two is called.
  using Text = std::function<void(const std::string&)>;
  void UploadPlayerFeedback(const std::string& payload, Text onSuccess, Text onError);

  // A line for the log.
  static void AddTestLog(std::string_view log);

  static inline std::string GameId = "brackenfall_test_uploaddata";
  static inline std::string Uid;
  static inline bool IsSDKInitialized = false, LoginSuccess = false;
  static inline std::string Token;
  static inline int expiresAt = 0;
};

}  // namespace SDKModule
