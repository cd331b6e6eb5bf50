/*
 * Builds outgoing HTTP requests and reads numbers, flags and errors from what comes back. Create
 * hands a JSON body on to CreateRaw, and the creators that accept a token end in WithToken, which
 * adds the header. GetResponse and GetHeadResponse flatten a reply into plain structs, whose text
 * WebBody then parses with fallback values.
 */
#include "game/core/tools/WebRequest.h"

#include <charconv>

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace ToolModule::Web {

using engine::HttpReply;
using engine::HttpRequest;

namespace {

struct ErrorResponse {
  RECORD(ErrorResponse);
  STORED(error, std::string);
};

RECORD_TABLES(ErrorResponse);

HttpRequest WithToken(HttpRequest request, const WebRequest::Token& token) {
  if (token) request.headers.emplace_back("Authorization", *token);
  return request;
}

}  // namespace

int WebTool::Parse(std::string_view text, int defaultValue) {
  return engine::ParsePlainInt(text).value_or(defaultValue);
}

// The whole trimmed text must be digits that fit 64 bits: "42" gives 42, while "42x", "-1" and an
// overflow give 0. A result of 0 therefore doesn't prove that a 0 was sent.
std::uint64_t WebBody::GetInt64() const {
  const std::string_view text = engine::Trim(data);
  std::uint64_t value = 0;
  const auto read = std::from_chars(text.data(), text.data() + text.size(), value);
  return read.ec == std::errc() && read.ptr == text.data() + text.size() ? value : 0;
}

bool WebBody::GetBool() const {
  return engine::EqualIgnoringCase(engine::Trim(data), "true");
}

std::string WebResponse::GetError() const {
  ErrorResponse body;
  // The connection's text is the fallback for an empty body or one that ReadJson rejects.
  return !data.empty() && engine::ReadJson(data, body) ? body.error : error;
}

HttpRequest WebRequest::Create(std::string url, std::string method, std::string jsonData, const Token& token) {
  constexpr const char* kJson = "application/json";
  // Without JSON the request still declares the JSON content type, but no body is set.
  if (!jsonData.empty()) return CreateRaw(std::move(url), std::move(method), kJson, std::move(jsonData), token);
  return WithToken(
      {.method = std::move(method), .url = std::move(url), .headers = {{"Content-Type", kJson}}, .timeout = timeout},
      token);
}

HttpRequest WebRequest::CreateRaw(std::string url, std::string method, const std::string& contentType, std::string data,
                                  const Token& token) {
  HttpRequest request{.method = std::move(method),
                      .url = std::move(url),
                      .headers = {{"Content-Type", contentType}},
                      .timeout = timeout};
  // The method is compared as written, so it has to be "GET" in capitals for the data to be
  // dropped.
  if (request.method != "GET" && !contentType.empty()) request.body = std::move(data);
  return WithToken(std::move(request), token);
}

// Sets no timeout, so the default of HttpRequest holds instead of WebRequest::timeout; the same
// goes for CreateTexture.
HttpRequest WebRequest::CreateHeader(std::string url) {
  return {.method = "HEAD", .url = std::move(url)};
}

HttpRequest WebRequest::CreateTexture(std::string url) {
  return {.url = std::move(url), .headers = {{"Content-Type", "image/png"}}};
}

// Sends two form parts, the path as text and the data as a PNG file, and allows 200 seconds
// instead of the usual 10.
HttpRequest WebRequest::CreateImageUploadForm(std::string url, std::string path, std::string data, const Token& token) {
  constexpr double kUploadTimeout = 200;
  return WithToken({.method = "POST",
                    .url = std::move(url),
                    .form = {{"path", std::move(path), "text"}, {"data", std::move(data), "image/png", "file.png"}},
                    .timeout = kUploadTimeout},
                   token);
}

WebResponse WebRequest::GetResponse(const HttpReply& reply) {
  // The inner braces fill the WebBody base, so the reply's body becomes data.
  return {{reply.body}, reply.Ok(), reply.status, reply.error};
}

HeadResponse WebRequest::GetHeadResponse(const HttpReply& reply) {
  return {reply.Ok(), reply.status,
          engine::DateTime::ParseHttp(reply.Header("Last-Modified")).value_or(engine::DateTime()),
          WebTool::Parse(reply.Header("Content-Length")), std::string(reply.Header("Content-Type"))};
}

}  // namespace ToolModule::Web
