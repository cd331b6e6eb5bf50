/*
 * Sends typed requests to the game server and reads its typed answers. At the end Endpoints.def is
 * expanded into two methods for each endpoint: one that returns a task, and one with callbacks
 * that wraps the first through Report. Both run through Call, which hands the written message to
 * Exchange for the HTTP part and reads the reply. An answer of type Session also replaces the
 * connection's session, whose token later calls use. All state lies in a shared Connection, which
 * each running call holds, so a call can outlast the client.
 */
#include "game/backend/api/NakamaHttpClient.h"

#include "engine/base/Errors.h"
#include "engine/base/Packing.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "engine/net/Http.h"
#include "engine/task/Waits.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/api/FriendMessages.h"
#include "game/backend/api/LeaderboardMessages.h"
#include "game/backend/api/ServiceMessages.h"
#include "game/backend/api/StorageMessages.h"

namespace NakamaHttp {
namespace {

using engine::JsonStyle;
using engine::JsonValue;
using engine::Task;

enum class Key { ServerKey, SessionToken };
// Where a message's members go. Nothing puts them into path and query only, Request sends the
// whole message as the body, and Account sends its "account" member as the body and can put others
// into path and query.
enum class Body { Nothing, Request, Account };

// A line of Endpoints.def.
struct Endpoint {
  Key key;
  Body body;
  // Method, path and query fields, as in "GET /user/{user_id}?limit": braces are filled from the
  // message, and the names after the question mark are looked up there.
  std::string_view call;
};

// Gives a message's text.
using Writer = std::function<std::string()>;

// Replaces each {field} with the message's value: "/user/{user_id}/x" with the id 42 gives
// "/user/42/x". A missing value throws, as the path would otherwise lead somewhere else.
std::string FillPath(std::string_view path, const JsonValue& request) {
  std::string filled;
  for (;;) {
    const std::size_t open = path.find('{');
    filled += path.substr(0, open);
    if (open == path.npos) return filled;
    const std::size_t close = path.find('}', open);
    const std::string_view field = path.substr(open + 1, close - open - 1);
    if (request[field].IsNull()) throw std::invalid_argument("The request lacks " + std::string(field));
    filled += engine::EscapeUri(request[field].ToText());
    path.remove_prefix(close + 1);
  }
}

// A list repeats its field and a null is left out: "limit&owner_ids" with 10 and [a, b] gives
// "limit=10&owner_ids=a&owner_ids=b&", with the last "&" left on.
std::string MakeQuery(std::string_view fields, const JsonValue& request) {
  std::string query;
  const auto add = [&](std::string_view field, const JsonValue& value) {
    query += std::string(field) + "=" + engine::EscapeUri(value.ToText()) + "&";
  };
  while (!fields.empty()) {
    const std::string_view field = fields.substr(0, fields.find('&'));
    // The last field has no "&" behind it, so the step is capped: removing more than is left would
    // be undefined.
    fields.remove_prefix(std::min(field.size() + 1, fields.size()));
    const JsonValue& value = request[field];
    if (const auto* list = value.AsList()) {
      for (const JsonValue& element : *list) add(field, element);
    } else if (!value.IsNull()) {
      add(field, value);
    }
  }
  return query;
}

}  // namespace

struct NakamaHttpClient::Connection {
  std::string baseUri, serverKey;
  engine::Ref<INakamaCallbacks> callbacks;
  bool autoRefresh = false;
  int timeout = 0;
  SessionObject session;
  std::function<void(const std::string&)> logger;
  engine::HttpClient http;
  bool disposed = false;

  // All but a body that is the whole message.
  engine::HttpRequest Build(const Endpoint& endpoint, const Writer& write) const {
    const std::size_t space = endpoint.call.find(' ');
    const std::string_view address = endpoint.call.substr(space + 1), path = address.substr(0, address.find('?')),
                           fields = address.substr(std::min(path.size() + 1, address.size()));
    engine::HttpRequest request;
    request.method = endpoint.call.substr(0, space);
    request.url = baseUri;
    request.timeout = timeout;
    request.headers.emplace_back("Accept", "application/json");
    request.headers.emplace_back("Authorization", Authorization(endpoint.key));
    // Here the path is used as it stands, without filling braces or adding a query. The body is
    // left to Exchange, which writes it on a worker.
    if (endpoint.body == Body::Request) {
      request.url += path;
      return request;
    }
    // The message is read back from its own text, so that path and query find its members by the
    // names they are sent under, such as "user_id".
    const auto message = JsonValue::Parse(write());
    request.url += FillPath(path, *message);
    const std::string query = MakeQuery(fields, *message);
    if (!query.empty()) request.url += "?" + query;
    if (endpoint.body == Body::Account) request.body = (*message)["account"].Write();
    return request;
  }

  std::string Authorization(Key key) const {
    // Basic authentication takes "user:password"; the server key is the user and the password
    // stays empty.
    if (key == Key::ServerKey) return "Basic " + engine::Base64(serverKey + ":");
    if (!session) throw std::logic_error("Nobody is signed in");
    return "Bearer " + session->AuthToken;
  }

  void Log(const std::string& line) const {
    if (logger) logger(line);
  }
};

namespace {

using Connection = std::shared_ptr<NakamaHttpClient::Connection>;

// The text of a successful reply.
Task<std::string> Exchange(Connection connection, Endpoint endpoint, Writer write) {
  if (connection->disposed) throw engine::Disposed("NakamaHttpClient");
  engine::HttpRequest request = connection->Build(endpoint, write);
  connection->Log(request.method + " " + request.url);
  // Kept before the first wait, so it is the session whose token Build has just used. Another call
  // may replace the connection's session while this one is on its way.
  const NakamaHttpClient::SessionObject session = connection->session;
  // A record's text is long enough to be felt in a frame.
  if (endpoint.body == Body::Request) request.body = co_await engine::OnWorker(write);
  engine::HttpReply reply = co_await connection->http.Send(std::move(request));
  connection->Log(std::to_string(reply.status));
  if (reply.Ok()) co_return std::move(reply.body);
  // No answer came at all. This and a body that is no JSON object are plain runtime errors, so
  // Report gives them to genericFail and not to apiFail.
  if (reply.outcome != engine::HttpReply::Outcome::Answered) throw std::runtime_error(reply.error);
  auto refusal = ApiResponseException::Read(static_cast<int>(reply.status), reply.body);
  if (!refusal) throw std::runtime_error("The server answered with status " + std::to_string(reply.status));
  // Of many calls that were refused with one session, only those that come back before it was renewed ask for another.
  const bool stillInUse = endpoint.key == Key::ServerKey || session == connection->session;
  // Only asks for a new session; this call still fails below and is not repeated.
  if (refusal->IsUnAuthenticated() && stillInUse && connection->callbacks) connection->callbacks->ReAuthenticate();
  throw *std::move(refusal);
}

// The parameters are taken by value, as in Exchange: a coroutine goes on after its caller has
// returned, when references could point to nothing.
template <class Answer>
Task<Answer> Call(Connection connection, Endpoint endpoint, Writer write) {
  const std::string reply = co_await Exchange(connection, endpoint, std::move(write));
  Answer answer;
  if (const auto read = engine::ReadJson(reply, answer, JsonStyle::Messages()); !read) {
    throw std::runtime_error("The server's answer cannot be read: " + read.Error());
  }
  if constexpr (std::is_same_v<Answer, Session>) {
    // When the tokens can't be read, this throws before the assignment, and the old session stays
    // in place.
    auto session = NakamaSession::Read(answer.Token, answer.RefreshToken, answer.Created);
    if (!session) throw std::runtime_error(session.Error());
    // A new object rather than a changed one: Exchange compares the sessions to see whether one
    // was renewed, and whoever holds the old one keeps it unchanged.
    connection->session = std::make_shared<const NakamaSession>(*std::move(session));
  }
  co_return answer;
}

template <class Answer>
Task<> Report(Task<Answer> call, NakamaHttpClient::Success<Answer> success, NakamaHttpClient::ApiFail apiFail,
              NakamaHttpClient::GenericFail genericFail) {
  // Nobody expects a callback before the call has returned.
  if (call.Done()) co_await engine::NextFrame();
  // Kept outside the try, so that an exception thrown by the success callback isn't taken for a
  // failed call and passed to genericFail.
  std::optional<Answer> answer;
  // The order of the handlers matters: ApiResponseException is a std::exception too, and the
  // general handler would catch it if it came first.
  try {
    answer = co_await call;
  } catch (const ApiResponseException& refusal) {
    apiFail(refusal);
  } catch (const std::exception& error) {
    genericFail(error);
  }
  if (answer) success(*answer);
}

template <class Message>
Writer Write(Message message) {
  // The message is shared because a std::function must be copyable: copies of the writer, such as
  // one for a worker, then use the same constant message instead of copying it.
  return [message = std::make_shared<const Message>(std::move(message))] {
    return engine::WriteJson(*message, JsonStyle::Messages());
  };
}

}  // namespace

NakamaHttpClient::NakamaHttpClient(const std::string& scheme, const std::string& host, int port,
                                   const std::string& serverKey, engine::Ref<INakamaCallbacks> callbacks,
                                   bool autoRefreshSession, int timeout)
    : connection_(std::make_shared<Connection>()) {
  connection_->baseUri = scheme + "://" + host + ":" + std::to_string(port);
  connection_->serverKey = serverKey;
  connection_->callbacks = callbacks;
  connection_->autoRefresh = autoRefreshSession;
  connection_->timeout = timeout;
}
NakamaHttpClient::~NakamaHttpClient() = default;

const std::string& NakamaHttpClient::BaseUri() const {
  return connection_->baseUri;
}
int NakamaHttpClient::Timeout() const {
  return connection_->timeout;
}
// Holds for requests built from now on; those already built keep their own timeout.
void NakamaHttpClient::SetTimeout(int seconds) {
  connection_->timeout = seconds;
}
void NakamaHttpClient::SetServerKey(const std::string& serverKey) {
  connection_->serverKey = serverKey;
}
const NakamaHttpClient::SessionObject& NakamaHttpClient::Session() const {
  return connection_->session;
}
// Without a session, calls that need a token fail before anything is sent. A refusal of the old
// session that arrives after this no longer asks for a new one.
void NakamaHttpClient::AssignSession(SessionObject session) {
  connection_->session = std::move(session);
}
void NakamaHttpClient::SetLogger(std::function<void(const std::string&)> logger) {
  connection_->logger = std::move(logger);
}

// Cookies for the base address, joined as "a=1;b=2", or empty when there are none.
std::string NakamaHttpClient::GetCookieString() const {
  std::string text;
  for (const auto& [name, value] : connection_->http.Cookies(connection_->baseUri)) {
    text += (text.empty() ? "" : ";") + name + "=" + value;
  }
  return text;
}
// Looked at only when a call starts: new calls fail with Disposed, while those already under way
// run to their end.
void NakamaHttpClient::Dispose() {
  connection_->disposed = true;
}

// The callback form starts the task and lets go of it; Report holds what it needs and passes
// failures of the call to the callbacks. The parameters have to match the lines of Endpoints.def.
#define ENDPOINT(Name, Request, Answer, key, body, call)                                                          \
  Task<Answer> NakamaHttpClient::Name##Async(NakamaHttp::Request req) {                                           \
    return Call<NakamaHttp::Answer>(connection_, {Key::key, Body::body, call}, Write(std::move(req)));            \
  }                                                                                                               \
  void NakamaHttpClient::Name(NakamaHttp::Request req, Success<NakamaHttp::Answer> success, ApiFail apiFail,      \
                              GenericFail genericFail) {                                                          \
    Report(Name##Async(std::move(req)), std::move(success), std::move(apiFail), std::move(genericFail)).Forget(); \
  }
// For endpoints without a request message. The writer still gives "{}", because Build reads the
// message's text for these calls too.
#define PLAIN_ENDPOINT(Name, Answer, key, call)                                                                      \
  Task<Answer> NakamaHttpClient::Name##Async() {                                                                     \
    return Call<NakamaHttp::Answer>(connection_, {Key::key, Body::Nothing, call}, [] { return std::string("{}"); }); \
  }                                                                                                                  \
  void NakamaHttpClient::Name(Success<NakamaHttp::Answer> success, ApiFail apiFail, GenericFail genericFail) {       \
    Report(Name##Async(), std::move(success), std::move(apiFail), std::move(genericFail)).Forget();                  \
  }
#include "game/backend/api/Endpoints.def"

}  // namespace NakamaHttp
