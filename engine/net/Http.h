#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/task/Task.h"

namespace engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

// One field of a multipart form; with a file name it is a file.
struct HttpPart {
  std::string name, content, type, fileName;
};

struct HttpRequest {
  // GET, HEAD, POST, PUT, PATCH, DELETE.
  std::string method = "GET";
  // Absolute. Plain HTTP goes to this computer only; everything else needs HTTPS with a valid certificate.
  std::string url;
  // Nothing is added for the body: give its Content-Type here, or none goes out.
  HttpHeaders headers;
  std::optional<std::string> body;
  // Sent as multipart/form-data in place of a body.
  std::vector<HttpPart> form;
  // Seconds for the whole exchange; 0 waits for ever.
  double timeout = 30;
};

struct HttpReply {
  enum class Outcome { Answered, TimedOut, Aborted, Failed };

  Outcome outcome = Outcome::Failed;
  // 0 when nothing was answered.
  std::int64_t status = 0;
  HttpHeaders headers;
  // Where the answer came from, after redirections.
  std::string url;
  std::string body;
  // Empty exactly when Ok.
  std::string error;

  bool Ok() const { return outcome == Outcome::Answered && status >= 200 && status < 300; }
  // Names in any case; empty when the header is missing.
  std::string_view Header(std::string_view name) const;
};

// One exchange under way. Copies mean the same one; it goes on when all are gone.
class HttpCall {
 public:
  bool Finished() const;
  // Only once finished.
  const HttpReply& Reply() const;
  // It then finishes as aborted, unless it just has finished otherwise.
  void Abort();
  // Blocks this thread until finished; not for the main loop.
  const HttpReply& Wait() const;

  struct State;

 private:
  friend class HttpClient;
  std::shared_ptr<State> state_;
};

// Requests that share cookies. All clients share their connections and one thread. Safe to use from every thread; what
// is started still finishes when the client is gone.
class HttpClient {
 public:
  HttpClient();

  HttpCall Start(HttpRequest request);
  // For tasks of the main loop. When the waiting task is dropped, so is the exchange.
  Task<HttpReply> Send(HttpRequest request);
  // Hands the reply over on the main loop. The call can be aborted, which gives a reply too.
  HttpCall Send(HttpRequest request, std::function<void(const HttpReply&)> finished);

  // Names and values of the cookies that would go to this address.
  HttpHeaders Cookies(std::string_view url) const;

  // From now on, all that goes to this host, whatever the port, reaches the server that listens at a socket file of
  // this computer, and nobody else.
  static void LeadTo(const std::string& host, const std::string& socketFile);

  struct Store;

 private:
  std::shared_ptr<Store> store_;
};

}  // namespace engine
