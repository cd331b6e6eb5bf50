// JSON over HTTP for developers' tools.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/json/Json.h"
#include "engine/net/Http.h"

namespace ToolModule::Web {

struct WebResponse {
  // The status is one of 200 to 299.
  bool success = false;
  std::int64_t status = 0;
  // The body, also that of a failure.
  std::string data;
  // What the connection says about a failure.
  std::string error;

  // The server's own words if it has some, else those of the connection; empty after a success.
  std::string GetError() const;
  bool GetBool() const;
};

struct WebTool {
  template <class T>
  static std::string ToJson(const T& data) {
    return engine::WriteJson(data);
  }
  // A new object for a text that cannot be read.
  template <class T>
  static T JsonToObject(std::string_view json) {
    T object{};
    return engine::ReadJson(json, object) ? object : T{};
  }
  // Empty for a text that cannot be read.
  template <class T>
  static std::vector<T> JsonToArray(std::string_view json) {
    return JsonToObject<std::vector<T>>(json);
  }
  static int Parse(std::string_view text, int defaultValue = 0);
};

class WebApiClient {
 public:
  static WebApiClient& Instance();

  engine::Task<WebResponse> SendGetRequest(std::string url) { return SendRequest(std::move(url), "GET", {}); }
  engine::Task<WebResponse> SendPostRequest(std::string url, std::string jsonData) {
    return SendRequest(std::move(url), "POST", std::move(jsonData));
  }
  // A GET, and an empty text, go without a body. Given up after ten seconds.
  engine::Task<WebResponse> SendRequest(std::string url, std::string method, std::string jsonData);

  // Sent as "Authorization".
  std::string access_token;
  // Of the request that ended last; empty after a success.
  std::string last_error;

 private:
  engine::HttpClient client_;
};

}  // namespace ToolModule::Web
