/*
 * Sends GET, PUT and POST requests through one shared HTTP client. The Async methods hand the task
 * to the caller, while the callback methods pass the same task to Report, which waits for the
 * reply and picks the callback.
 */
#include "game/backend/services/time/WebRequest.h"

#include "engine/base/Log.h"

namespace Zandor::Network {
namespace {

using engine::HttpReply;
using engine::Task;

Task<HttpReply> Send(std::string method, std::string url, std::optional<std::string> body) {
  // Created at the first request and then used by all later ones.
  static engine::HttpClient client;
  engine::HttpRequest request;
  request.method = std::move(method);
  request.url = std::move(url);
  // Presence counts, not length: a PUT or POST with an empty body still gets the content type, a
  // GET doesn't.
  if (body) request.headers.emplace_back("Content-Type", "application/json");
  request.body = std::move(body);
  const auto& [name, value] = WebRequest::requestHeader;
  // The letter is taken as unsigned char because std::isalnum is undefined for negative values,
  // which a plain char can hold.
  const auto plain = [](unsigned char letter) { return std::isalnum(letter) || letter == ' '; };
  // One other character in the value, such as a hyphen or a line break, leaves the whole header
  // out; the request still goes.
  if (!value.empty() && std::ranges::all_of(value, plain)) request.headers.emplace_back(name, value);
  return client.Send(std::move(request));
}

// The task and callbacks are taken by value, so they live in the coroutine while it waits, after
// the caller has returned.
Task<> Report(Task<HttpReply> request, WebRequest::Callback onSuccess, WebRequest::Callback onError) {
  const HttpReply reply = co_await request;
  // An empty error text means success; the status is only logged.
  if (!WebRequest::HadErrors(reply)) {
    if (onSuccess) onSuccess(reply);
    co_return;
  }
  engine::Log::Error("WebRequest " + reply.url + " " + std::to_string(reply.status) + "\nFailed with message : \n" +
                     reply.error);
  if (onError) onError(reply);
}

}  // namespace

Task<HttpReply> WebRequest::GetAsync(const std::string& url) {
  return Send("GET", url, {});
}
Task<HttpReply> WebRequest::PutAsync(const std::string& url, const std::string& body) {
  return Send("PUT", url, body);
}
Task<HttpReply> WebRequest::PostAsync(const std::string& url, const std::string& body) {
  return Send("POST", url, body);
}

void WebRequest::Get(const std::string& url, Callback onSuccess, Callback onError) {
  Report(GetAsync(url), std::move(onSuccess), std::move(onError)).Forget();
}
void WebRequest::Put(const std::string& url, const std::string& body, Callback onSuccess, Callback onError) {
  Report(PutAsync(url, body), std::move(onSuccess), std::move(onError)).Forget();
}
void WebRequest::Post(const std::string& url, const std::string& body, Callback onSuccess, Callback onError) {
  Report(PostAsync(url, body), std::move(onSuccess), std::move(onError)).Forget();
}

}  // namespace Zandor::Network
