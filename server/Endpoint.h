#pragma once

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/JsonValue.h"
#include "server/Database.h"
#include "server/HttpFront.h"
#include "server/Secrets.h"

namespace server {

// Who may call: anybody who reaches the server, who knows the installation's server key, or a signed-in player.
enum class Access { Anyone, ServerKey, Session };

// Thrown by an endpoint, or before it is asked: nothing that it wrote is kept, and the caller receives status, code and
// text.
struct Refusal {
  int status;
  // One of the standard gRPC set.
  int code;
  std::string message;
};

using JsonObject = engine::JsonValue::Object;

// Refuses the request when the member is missing, empty or no text.
const std::string& RequiredText(const engine::JsonValue& object, const char* key);

struct Settings {
  // The highest score that a player can reach in one weekly clash; rivals stay at or below it.
  int clashCeiling = 40;
  // Unix seconds.
  std::function<std::int64_t()> now;
};

// One request on its way through its endpoint, inside a transaction of its own.
struct Call {
  Database& database;
  const HttpRequest& request;
  const engine::JsonValue& body;
  const Secrets& secrets;
  const Settings& settings;
  std::int64_t now;
  // The pieces of the path that stand for "*" in the endpoint's.
  std::vector<std::string_view> path;
  // Whose session it is; empty without one.
  std::string account;
  // Of the body's "email" and "password", for endpoints that ask for it.
  std::string passwordHash;

  // A text that the body must hold and that must not be empty.
  const std::string& Text(const char* key) const { return RequiredText(body, key); }
  // Empty when the body has none.
  const engine::JsonValue::List& List(const char* key) const;
  std::string Query(const char* key) const;
};

struct Endpoint {
  const char* method;
  // "*" stands for any one piece.
  const char* path;
  Access access;
  JsonObject (*answer)(Call&);
  bool takesPassword = false;
};

// Each file of endpoints declares one; all of them together are what the server answers.
class Family {
 public:
  Family(std::initializer_list<Endpoint> endpoints);
  static std::span<const Endpoint> All();
};

}  // namespace server
