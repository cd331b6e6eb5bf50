/*
 * Reads and changes the profile kept as JSON text in the account's row. Both endpoints answer
 * through Profile, which adds the user's id to the stored fields.
 */
#include "server/Profile.h"

namespace server {
namespace {

using engine::JsonValue;

// Update copies only these from the body and ignores other members.
constexpr const char* kFields[] = {"display_name", "avatar_id", "avatar_url", "country_code", "frame_id", "badge_ids"};

std::string Stored(const Call& call) {
  // Answer has already found the account in the same transaction, so there is a row.
  auto row = call.database.Ask("SELECT profile FROM accounts WHERE id = ?", call.account);
  row.Next();
  return std::string(row.Text(0));
}

JsonObject Read(Call& call) {
  return {{"player_profile", Profile(call.account, Stored(call))}};
}

// Fields that the request leaves out stay as they are.
JsonObject Update(Call& call) {
  JsonValue profile = *JsonValue::Parse(Stored(call));
  for (const char* field : kFields) {
    // An explicit null counts as left out, so it cannot clear a field.
    if (!call.body[field].IsNull()) (*profile.AsObject())[field] = call.body[field];
  }
  const std::string text = profile.Write();
  call.database.Do("UPDATE accounts SET profile = ? WHERE id = ?", text, call.account);
  return {{"player_profile", Profile(call.account, text)}, {"result", "SUCCESS"}};
}

const Family family{
    {"POST", "/v2/player_profile", Access::Session, Read},
    {"POST", "/v2/player_profile/update", Access::Session, Update},
};

}  // namespace

JsonObject Profile(std::string_view user, std::string_view stored) {
  JsonObject profile = std::move(*JsonValue::Parse(stored)->AsObject());
  profile["user_id"] = user;
  return profile;
}

}  // namespace server
