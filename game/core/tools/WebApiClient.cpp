#include "game/core/tools/WebApiClient.h"

namespace ToolModule::Web {

WebApiClient& WebApiClient::Instance() {
  static WebApiClient instance;
  return instance;
}

engine::Task<WebResponse> WebApiClient::SendRequest(engine::HttpRequest request) {
  WebResponse response = WebRequest::GetResponse(co_await client_.Send(std::move(request)));
  last_error = GetError(response);
  co_return response;
}

}  // namespace ToolModule::Web
