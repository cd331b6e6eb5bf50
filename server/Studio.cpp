// The developer's own services: texts kept for a device, and players' reports.
#include "server/Endpoint.h"

namespace server {
namespace {

constexpr std::int64_t kTokenSeconds = 24 * 60 * 60;

// A token is good for one device and one game.
std::string Holder(const Call& call) {
  // Game "g" and device "u" give "g/u"; Login signs this text into the token and CheckToken
  // compares against it.
  return call.Text("gameId") + "/" + call.Text("uid");
}

JsonObject Success(JsonObject data) {
  return {{"code", 0}, {"data", std::move(data)}, {"msg", "ok"}};
}

// The token runs out 86400 seconds after the call's own time, and the client is told that moment.
JsonObject Login(Call& call) {
  const std::int64_t expires = call.now + kTokenSeconds;
  return Success({{"token", call.secrets.IssueToken("studio", Holder(call), expires)}, {"expiresAt", expires}});
}

void CheckToken(const Call& call) {
  // An empty optional never equals a string, so a token that is forged or expired is refused just
  // like one for another device or game.
  if (call.secrets.CheckToken("studio", call.request.token, call.now) != Holder(call)) {
    throw Refusal{403, 7, "The token is not this device's"};
  }
}

JsonObject Save(Call& call) {
  CheckToken(call);
  // The table's key is uid, game and key together, so saving again replaces the earlier text.
  call.database.Do("INSERT OR REPLACE INTO texts(uid, game, key, json) VALUES(?, ?, ?, ?)", call.Text("uid"),
                   call.Text("gameId"), call.Text("key"), call.body["json"].ToText());
  return Success({});
}

JsonObject Get(Call& call) {
  CheckToken(call);
  auto row = call.database.Ask("SELECT json FROM texts WHERE uid = ? AND game = ? AND key = ?", call.Text("uid"),
                               call.Text("gameId"), call.Text("key"));
  // A missing text is an ordinary answer with code 5, not a Refusal.
  if (!row.Next()) return {{"code", 5}, {"data", JsonObject{{"key", call.Text("key")}}}, {"msg", "not found"}};
  return Success({{"key", call.Text("key")}, {"json", row.Text(0)}});
}

JsonObject Feedback(Call& call) {
  if (call.body["feedbackContent"].ToText().empty()) return {{"code", 1}, {"msg", "feedbackContent"}};
  // Stores the request body as it came, not just the field tested above.
  call.database.Do("INSERT INTO feedback(received, report) VALUES(?, ?)", call.now, call.request.body);
  return Success({});
}

const Family family{
    {"POST", "/public/user/login", Access::ServerKey, Login},
    {"POST", "/server/v1/game/saveData", Access::ServerKey, Save},
    {"POST", "/server/v1/game/getData", Access::ServerKey, Get},
    {"POST", "/api/server/feedback/playerFeedback", Access::ServerKey, Feedback},
};

}  // namespace
}  // namespace server
