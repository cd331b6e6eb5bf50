#pragma once

#include "game/core/tools/WebRequest.h"

namespace ToolModule::Web {

// One request as a small HTTP server of a developer's tool hands it over, and the way to answer it. Nothing here says
// who asks: whoever opens such a server to others has to check the token.
class WebContext : public WebBody {
 public:
  // What any listener knows. The answer is taken once.
  struct Listened {
    std::string method, url, body, remoteAddress;
    engine::HttpHeaders headers;
    std::function<void(int status, engine::HttpHeaders headers, std::string body)> answer;
  };
  explicit WebContext(Listened http);

  std::string method;
  // Without the leading slash.
  std::string path;
  // The header "Authorization".
  std::string token;

  // 0 when the token is no number.
  std::uint64_t GetClientID() const { return WebBody{token}.GetInt64(); }
  const std::string& GetKey() const { return token; }
  bool IsKeyValid(std::string_view key) const { return token == key; }
  const std::string& GetIP() const { return http_.remoteAddress; }
  // Empty, with a line in the log, for a parameter that the address lacks.
  std::string GetQuery(std::string_view key) const;

  void SendResponse() { SendResponse(std::string(), 200); }
  void SendResponse(const char* value) { SendResponse(std::string(value), 200); }
  void SendResponse(std::string value, int code = 200);
  void SendResponse(bool value) { SendResponse(value ? "True" : "False"); }
  template <std::integral T>
  void SendResponse(const T& value) {
    SendResponse(std::to_string(value));
  }
  template <class T>
  void SendResponse(const T& value) {
    SendResponse(WebTool::ToJson(value));
  }
  void SendError(std::string value) { SendResponse(std::move(value), 400); }
  // Whoever has not answered has nothing to say.
  void Close() {
    if (http_.answer) SendResponse();
  }

 private:
  Listened http_;
};

}  // namespace ToolModule::Web
