// The typed client of the game server. Endpoints.def lists what it offers: each endpoint is a pair of operations,
//
//   Task<Answer> NameAsync(request)
//   void Name(request, success, apiFail, genericFail)
//
// The first fails with an ApiResponseException when the server refuses. The second returns at once and later calls
// exactly one of the three.
//
// Include the family's ...Messages.h for its requests and answers.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "engine/task/Task.h"
#include "game/backend/api/NakamaSession.h"

namespace NakamaHttp {

class ApiResponseException;

#define ENDPOINT(Name, Request, Answer, ...) \
  struct Request;                            \
  struct Answer;
#define PLAIN_ENDPOINT(Name, Answer, ...) struct Answer;
#include "game/backend/api/Endpoints.def"
#undef ENDPOINT
#undef PLAIN_ENDPOINT

// Told when the server no longer accepts a session token.
class INakamaCallbacks : public engine::Tracked {
 public:
  virtual void ReAuthenticate() = 0;
};

// Used on the main thread; only the exchange itself runs elsewhere. A call in flight outlives its client.
class NakamaHttpClient {
 public:
  template <class Answer>
  using Success = std::function<void(const Answer&)>;
  using ApiFail = std::function<void(const ApiResponseException&)>;
  using GenericFail = std::function<void(const std::exception&)>;
  using SessionObject = std::shared_ptr<const NakamaSession>;

  // The time-out is in seconds and covers a whole exchange.
  NakamaHttpClient(const std::string& scheme, const std::string& host, int port, const std::string& serverKey,
                   engine::Ref<INakamaCallbacks> callbacks, bool autoRefreshSession, int timeout);
  ~NakamaHttpClient();

  // Scheme, host and port.
  const std::string& BaseUri() const;
  int Timeout() const;
  void SetTimeout(int seconds);
  void SetServerKey(const std::string& serverKey);
  // None before the first sign-in. Its token authorises the calls; every answer that signs a user in replaces it.
  const SessionObject& Session() const;
  void AssignSession(SessionObject session);
  // Receives a line for each request and each reply; silent by default.
  void SetLogger(std::function<void(const std::string&)> logger);
  // "name=value;name=value" of the cookies that the server has set.
  std::string GetCookieString() const;
  // Calls in flight still finish; new ones fail.
  void Dispose();

#define ENDPOINT(Name, Request, Answer, ...)                             \
  engine::Task<NakamaHttp::Answer> Name##Async(NakamaHttp::Request req); \
  void Name(NakamaHttp::Request req, Success<NakamaHttp::Answer> success, ApiFail apiFail, GenericFail genericFail);
#define PLAIN_ENDPOINT(Name, Answer, ...)         \
  engine::Task<NakamaHttp::Answer> Name##Async(); \
  void Name(Success<NakamaHttp::Answer> success, ApiFail apiFail, GenericFail genericFail);
#include "game/backend/api/Endpoints.def"
#undef ENDPOINT
#undef PLAIN_ENDPOINT

  // What the calls share.
  struct Connection;

 private:
  std::shared_ptr<Connection> connection_;
};

}  // namespace NakamaHttp
