/*
 * Takes each request from the HTTP front to its endpoint and back. Answer finds the endpoint by
 * method and path, checks the caller's right, parses the body and runs the endpoint inside a store
 * transaction. A Refusal thrown on the way becomes the reply here, because it is no std::exception
 * and the front's own handler would not catch it.
 */
#include "server/GameServer.h"

#include <filesystem>

#include "engine/base/Packing.h"

namespace server {
namespace {

// A random text that is made once for each installation.
std::string Secret(Store& store, std::string_view name) {
  return store.Transact([&](Database& database) {
    // On later starts the insert is ignored and the stored text is read back. A changed "secret"
    // would void the issued tokens and password hashes.
    database.Do("INSERT OR IGNORE INTO settings(name, value) VALUES(?, ?)", name,
                engine::NewGuid(false) + engine::NewGuid(false));
    auto row = database.Ask("SELECT value FROM settings WHERE name = ?", name);
    row.Next();
    return std::string(row.Text(0));
  });
}

// Walks pattern and pieces side by side: "v2" and "storage" use up "/v2/storage", while a piece
// too few or too many fails. The stars are views into request.path, so the request must outlive
// them.
bool Matches(const Endpoint& endpoint, const HttpRequest& request, std::vector<std::string_view>& stars) {
  if (request.method != endpoint.method) return false;
  stars.clear();
  std::string_view rest = endpoint.path;
  for (const std::string& piece : request.path) {
    if (rest.empty()) return false;
    rest.remove_prefix(1);
    const std::string_view expected = rest.substr(0, rest.find('/'));
    rest.remove_prefix(expected.size());
    if (expected == "*") {
      stars.push_back(piece);
    } else if (expected != piece) {
      return false;
    }
  }
  return rest.empty();
}

// The first match wins, and endpoints of different files have no fixed order, so no two patterns
// should fit the same request.
const Endpoint& Find(const HttpRequest& request, std::vector<std::string_view>& stars) {
  for (const Endpoint& endpoint : Family::All()) {
    if (Matches(endpoint, request, stars)) return endpoint;
  }
  const bool ofTheGame = !request.path.empty() && request.path[0] == "v2";
  throw ofTheGame ? Refusal{501, 12, "This server does not offer that"} : Refusal{404, 5, "There is nothing here"};
}

engine::JsonValue ReadBody(const HttpRequest& request) {
  if (request.body.empty()) return {};
  auto body = engine::JsonValue::Parse(request.body);
  if (!body || !body->AsObject()) throw Refusal{400, 3, "The body is not a JSON object"};
  return *std::move(body);
}

// Without the prefix the result is empty, which fails both checks in Authorise: it has neither a
// token's dot nor the key's colon.
std::string_view After(std::string_view prefix, std::string_view text) {
  return text.starts_with(prefix) ? text.substr(prefix.size()) : std::string_view();
}

}  // namespace

// Members are built in the order of the header. The front comes last because requests can arrive
// once it listens; it is also destroyed first, so running requests still find the store and the
// secrets.
GameServer::GameServer(const std::string& file, Settings settings)
    : settings_(std::move(settings)),
      store_(file, settings_.now),
      serverKey_(Secret(store_, "server key")),
      secrets_(std::make_unique<Secrets>(Secret(store_, "secret"))),
      front_(std::make_unique<HttpFront>([this](const HttpRequest& request) { return Answer(request); }, settings_.now,
                                         std::filesystem::path(file).parent_path() / "server.socket")) {}

std::string GameServer::Authorise(const Endpoint& endpoint, const HttpRequest& request, std::int64_t now) const {
  if (endpoint.access == Access::ServerKey) {
    const auto given = engine::FromBase64(After("Basic ", request.authorization));
    // Basic credentials have the form "name:password"; here the key is the name and the password
    // is empty.
    if (!given || !SameSecret(*given, serverKey_ + ":")) throw Refusal{403, 7, "The server key is wrong"};
  }
  if (endpoint.access != Access::Session) return {};
  auto user = secrets_->CheckToken("game", After("Bearer ", request.authorization), now);
  if (!user) throw Refusal{401, 16, "The session has ended"};
  return *std::move(user);
}

HttpReply GameServer::Answer(const HttpRequest& request) {
  try {
    std::vector<std::string_view> stars;
    const Endpoint& endpoint = Find(request, stars);
    const std::int64_t now = settings_.now();
    const std::string account = Authorise(endpoint, request, now);
    const engine::JsonValue body = ReadBody(request);
    std::string passwordHash;
    // The costly hashing is done before the transaction opens.
    if (endpoint.takesPassword) {
      passwordHash = secrets_->HashPassword(body["email"].ToText(), body["password"].ToText());
    }
    return store_.Transact([&](Database& database) {
      Call call{database, request, body, *secrets_, settings_, now, stars, account, passwordHash};
      // A token's signature still holds after its account is deleted or merged, so the account
      // itself is looked up too.
      if (endpoint.access == Access::Session &&
          !database.Ask("SELECT 1 FROM accounts WHERE id = ? AND merged_into IS NULL", account).Next()) {
        throw Refusal{401, 16, "The account is gone"};
      }
      return HttpReply{200, engine::JsonValue(endpoint.answer(call)).Write()};
    });
  } catch (const Refusal& refusal) {
    return Refuse(refusal.status, refusal.code, refusal.message);
  }
}

}  // namespace server
