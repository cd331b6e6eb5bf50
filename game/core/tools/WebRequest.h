// JSON over HTTP for developers' tools: what is sent, and what comes back.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/json/Json.h"
#include "engine/net/Http.h"

namespace ToolModule::Web {

struct WebResponse;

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
  // Once, with nobody's token. It may take as long as the request says.
  static engine::Task<WebResponse> SendRequest(std::string url);
  static engine::Task<WebResponse> SendRequest(engine::HttpRequest request);
};

// The text that came with a request or an answer, and what can be read from it.
struct WebBody {
  std::string data;

  // 0 for what is no such number.
  int GetInt() const { return WebTool::Parse(data); }
  std::uint64_t GetInt64() const;
  // The word "true", in any case.
  bool GetBool() const;
  template <class T>
  T GetData() const {
    return WebTool::JsonToObject<T>(data);
  }
};

struct WebResponse : WebBody {
  // The status is one of 200 to 299.
  bool success = false;
  std::int64_t status = 0;
  // What the connection says about a failure.
  std::string error;

  // The server's own words if it has some, else those of the connection.
  std::string GetError() const;
};

// What can be known of a file without fetching it.
struct HeadResponse {
  bool success = false;
  std::int64_t status = 0;
  // The minimum date and 0 when the server does not say.
  engine::DateTime last_edit;
  int size = 0;
  std::string content_type;
};

// A token that is given goes out as "Authorization", also an empty one.
struct WebRequest {
  using Token = std::optional<std::string>;

  // Seconds for the whole exchange.
  static constexpr double timeout = 10;

  static engine::HttpRequest Create(std::string url) { return Create(std::move(url), "GET", {}, {}); }
  // A GET, and an empty text, go without a body.
  static engine::HttpRequest Create(std::string url, std::string method, std::string jsonData, const Token& token);
  // A GET, and data without a type, go without a body.
  static engine::HttpRequest CreateRaw(std::string url, std::string method, const std::string& contentType,
                                       std::string data, const Token& token);
  static engine::HttpRequest CreateHeader(std::string url);
  static engine::HttpRequest CreateTexture(std::string url);
  static engine::HttpRequest CreateImageUploadForm(std::string url, std::string path, std::string data,
                                                   const Token& token);

  static WebResponse GetResponse(const engine::HttpReply& reply);
  static HeadResponse GetHeadResponse(const engine::HttpReply& reply);
};

}  // namespace ToolModule::Web
