#pragma once

#include "game/core/tools/WebRequest.h"

namespace ToolModule::Web {

// Sends one request after the other with the same token, and remembers what went wrong.
class WebApiClient {
 public:
  static WebApiClient& Instance();

  engine::Task<WebResponse> SendGetRequest(std::string url) { return SendRequest(std::move(url), "GET", {}); }
  engine::Task<WebResponse> SendPostRequest(std::string url, std::string jsonData) {
    return SendRequest(std::move(url), "POST", std::move(jsonData));
  }
  engine::Task<WebResponse> SendRequest(std::string url, std::string method, std::string jsonData) {
    return SendRequest(WebRequest::Create(std::move(url), std::move(method), std::move(jsonData), access_token));
  }
  engine::Task<WebResponse> SendRequest(engine::HttpRequest request);
  // Empty after a success.
  static std::string GetError(const WebResponse& response) {
    return response.success ? std::string() : response.GetError();
  }

  // Sent as "Authorization".
  std::string access_token;
  // Of the request that ended last.
  std::string last_error;

 private:
  engine::HttpClient client_;
};

}  // namespace ToolModule::Web
