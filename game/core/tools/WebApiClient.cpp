#include "game/core/tools/WebApiClient.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace ToolModule::Web {

namespace {

struct ErrorResponse {
  RECORD(ErrorResponse);
  STORED(error, std::string);
};

RECORD_TABLES(ErrorResponse);

}  // namespace

std::string WebResponse::GetError() const {
  if (success) return {};
  ErrorResponse body;
  return !data.empty() && engine::ReadJson(data, body) ? body.error : error;
}

bool WebResponse::GetBool() const {
  return engine::EqualIgnoringCase(engine::Trim(data), "true");
}

int WebTool::Parse(std::string_view text, int defaultValue) {
  return engine::ParsePlainInt(text).value_or(defaultValue);
}

WebApiClient& WebApiClient::Instance() {
  static WebApiClient instance;
  return instance;
}

engine::Task<WebResponse> WebApiClient::SendRequest(std::string url, std::string method, std::string jsonData) {
  constexpr double kTimeout = 10;
  engine::HttpRequest request{.method = method,
                              .url = std::move(url),
                              .headers = {{"Content-Type", "application/json"}, {"Authorization", access_token}},
                              .timeout = kTimeout};
  if (method != "GET" && !jsonData.empty()) request.body = std::move(jsonData);
  const engine::HttpReply reply = co_await client_.Send(std::move(request));
  WebResponse response{reply.Ok(), reply.status, reply.body, reply.error};
  last_error = response.GetError();
  co_return response;
}

}  // namespace ToolModule::Web
