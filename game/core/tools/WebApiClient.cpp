/*
 * Sends HTTP requests as coroutines and turns the replies into WebResponse values. WebTool opens a
 * client for a single request and logs a failure, while the shared WebApiClient keeps one client
 * and stores the failure in last_error.
 */
#include "game/core/tools/WebApiClient.h"

#include "engine/base/Log.h"

namespace ToolModule::Web {

WebApiClient& WebApiClient::Instance() {
  static WebApiClient instance;
  return instance;
}

engine::Task<WebResponse> WebTool::SendRequest(std::string url) {
  return SendRequest(WebRequest::Create(std::move(url)));
}

engine::Task<WebResponse> WebTool::SendRequest(engine::HttpRequest request) {
  engine::HttpClient client;
  const WebResponse response = WebRequest::GetResponse(co_await client.Send(std::move(request)));
  if (!response.success) engine::Log::Error(response.error);
  co_return response;
}

engine::Task<WebResponse> WebApiClient::SendRequest(engine::HttpRequest request) {
  WebResponse response = WebRequest::GetResponse(co_await client_.Send(std::move(request)));
  // A success overwrites an earlier failure with an empty text.
  last_error = GetError(response);
  co_return response;
}

}  // namespace ToolModule::Web
