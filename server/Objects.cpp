// The players' records: named texts with versions.
#include "engine/base/DateTime.h"
#include "engine/base/Packing.h"
#include "server/Endpoint.h"

namespace server {
namespace {

using engine::JsonValue;

JsonObject Read(Call& call) {
  JsonValue::List found;
  for (const JsonValue& id : call.List("object_ids")) {
    if (!id["user_id"].IsNull() && id["user_id"].ToText() != call.account) {
      throw Refusal{403, 7, "Only the owner may read an object"};
    }
    const std::string &collection = RequiredText(id, "collection"), &key = RequiredText(id, "key");
    auto row = call.database.Ask(
        "SELECT value, version, updated FROM objects WHERE account = ? AND collection = ? AND key = ?", call.account,
        collection, key);
    if (!row.Next()) continue;
    found.push_back(JsonObject{{"collection", collection},
                               {"key", key},
                               {"user_id", call.account},
                               {"value", row.Text(0)},
                               {"version", row.Text(1)},
                               {"update_time", engine::DateTime::FromUnix(static_cast<double>(row.Int(2))).ToIso()}});
  }
  return {{"objects", std::move(found)}};
}

// Returns the object's version after the write.
std::string Write(const Call& call, const std::string& collection, const std::string& key, const JsonValue& object) {
  const std::string& value = RequiredText(object, "value");
  {
    auto row = call.database.Ask("SELECT version, value FROM objects WHERE account = ? AND collection = ? AND key = ?",
                                 call.account, collection, key);
    // A client that has outlived a lost file may name a version that is known no more: an object that is missing is
    // written whatever the version.
    if (row.Next()) {
      // Asked again, because the answer was lost.
      if (row.Text(1) == value) return std::string(row.Text(0));
      // "" says that the writer has never seen the object: what it holds are fresh defaults.
      if (!object["version"].IsNull() && object["version"].ToText() != row.Text(0)) {
        throw Refusal{400, 3, "The object has changed since this version"};
      }
    }
  }
  std::string version = engine::NewGuid(false);
  call.database.Do(
      "INSERT INTO objects(account, collection, key, value, version, updated) VALUES(?, ?, ?, ?, ?, ?) "
      "ON CONFLICT DO UPDATE SET value = excluded.value, version = excluded.version, updated = excluded.updated",
      call.account, collection, key, value, version, call.now);
  return version;
}

JsonObject Write(Call& call) {
  JsonValue::List acks;
  for (const JsonValue& object : call.List("objects")) {
    const std::string &collection = RequiredText(object, "collection"), &key = RequiredText(object, "key");
    acks.push_back(JsonObject{{"collection", collection},
                              {"key", key},
                              {"version", Write(call, collection, key, object)},
                              {"user_id", call.account}});
  }
  return {{"acks", std::move(acks)}};
}

const Family family{
    {"POST", "/v2/storage", Access::Session, Read},
    {"PUT", "/v2/storage", Access::Session, Write},
};

}  // namespace
}  // namespace server
