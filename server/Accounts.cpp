// Accounts and the identities by which players reach them.
#include "engine/base/Packing.h"
#include "server/Endpoint.h"

namespace server {
namespace {

constexpr std::int64_t kSessionSeconds = 24 * 60 * 60;

struct Identity {
  const char* kind;
  std::string subject;
  std::string secret;
};

Identity Device(const Call& call) {
  return {"device", call.Text("id"), ""};
}
Identity Email(const Call& call) {
  call.Text("password");
  return {"email", call.Text("email"), call.passwordHash};
}
Identity Google(const Call& call) {
  return {"google", call.secrets.HashCode(call.Text("code")), ""};
}

struct Owner {
  // Empty when nobody has the identity.
  std::string account;
  std::string secret;
};

Owner Find(const Call& call, const Identity& identity) {
  auto row = call.database.Ask("SELECT account, secret FROM identities WHERE kind = ? AND subject = ?", identity.kind,
                               identity.subject);
  if (!row.Next()) return {};
  return {std::string(row.Text(0)), std::string(row.Text(1))};
}

void Attach(const Call& call, const Identity& identity, const std::string& account) {
  call.database.Do("INSERT OR REPLACE INTO identities(kind, subject, account, secret) VALUES(?, ?, ?, ?)",
                   identity.kind, identity.subject, account, identity.secret);
}

JsonObject SignIn(const Call& call, const Identity& identity, bool mayCreate) {
  auto [account, secret] = Find(call, identity);
  const bool created = account.empty();
  if (!created) {
    if (!SameSecret(secret, identity.secret)) throw Refusal{403, 7, "The password is wrong"};
  } else {
    if (!mayCreate) throw Refusal{404, 5, "Nobody is known by this identity"};
    account = engine::NewGuid();
    call.database.Do("INSERT INTO accounts(id) VALUES(?)", account);
    Attach(call, identity, account);
  }
  return {{"created", created},
          {"token", call.secrets.IssueToken("game", account, call.now + kSessionSeconds)},
          {"user_id", account}};
}

JsonObject Link(const Call& call, const Identity& identity) {
  const Owner owner = Find(call, identity);
  if (!owner.account.empty() && owner.account != call.account) {
    throw Refusal{409, 6, "This identity belongs to another account"};
  }
  // Linking an address again sets its password anew. Games link at every start, which must not need room on the disk.
  if (owner.account.empty() || owner.secret != identity.secret) Attach(call, identity, call.account);
  return {};
}

template <Identity (*identity)(const Call&)>
JsonObject SignInByQuery(Call& call) {
  return SignIn(call, identity(call), call.Query("create") != "false");
}
template <Identity (*identity)(const Call&)>
JsonObject Link(Call& call) {
  return Link(call, identity(call));
}

JsonObject SignInByGoogleCode(Call& call) {
  return SignIn(call, Google(call), call.body["create"].ToBool(true));
}

JsonObject UnlinkEmail(Call& call) {
  call.database.Do("DELETE FROM identities WHERE account = ? AND kind = 'email' AND subject = ?", call.account,
                   call.Text("email"));
  return {};
}
// The request names none: whatever identity of that kind the caller has goes.
JsonObject UnlinkGoogle(Call& call) {
  call.database.Do("DELETE FROM identities WHERE account = ? AND kind = 'google'", call.account);
  return {};
}
JsonObject UnlinkApple(Call& call) {
  call.database.Do("DELETE FROM identities WHERE account = ? AND kind = 'apple'", call.account);
  return {};
}

// The caller's account stays as it is and gains the other's identities, so that every way in leads to it. The other's
// objects stay where they are, as an archive: parts of two accounts are never mixed.
JsonObject Merge(Call& call) {
  const auto other = call.secrets.CheckToken("game", call.Text("from_account_session_token"), call.now);
  if (!other) throw Refusal{403, 7, "The other account's session has ended"};
  if (*other != call.account) {
    auto row = call.database.Ask("SELECT merged_into FROM accounts WHERE id = ?", *other);
    if (!row.Next()) throw Refusal{404, 5, "The other account is gone"};
    // A repeated request whose first answer was lost.
    if (row.Text(0) != call.account) {
      if (!row.IsNull(0)) throw Refusal{403, 7, "The other account's session has ended"};
      call.database.Do("UPDATE identities SET account = ? WHERE account = ?", call.account, *other);
      call.database.Do("UPDATE accounts SET merged_into = ? WHERE id = ?", call.account, *other);
      call.database.Do("DELETE FROM board_rows WHERE account = ?", *other);
    }
  }
  return {{"account", JsonObject{{"user", JsonObject{{"id", call.account}}}}}};
}

JsonObject Delete(Call& call) {
  // Everything else of the account goes with it.
  call.database.Do("DELETE FROM accounts WHERE id = ?", call.account);
  return {};
}

const Family family{
    {"POST", "/v2/account/authenticate/device", Access::ServerKey, SignInByQuery<Device>},
    {"POST", "/v2/account/authenticate/email", Access::ServerKey, SignInByQuery<Email>, true},
    {"POST", "/v2/account/authenticate/google/code", Access::ServerKey, SignInByGoogleCode},
    {"POST", "/v2/account/link/email", Access::Session, Link<Email>, true},
    {"POST", "/v2/account/link/google/code", Access::Session, Link<Google>},
    {"POST", "/v2/account/unlink/email", Access::Session, UnlinkEmail},
    {"POST", "/v2/account/unlink/google", Access::Session, UnlinkGoogle},
    {"POST", "/v2/account/unlink/apple", Access::Session, UnlinkApple},
    {"POST", "/v2/account/merge", Access::Session, Merge},
    {"POST", "/v2/account/delete", Access::Session, Delete},
};

}  // namespace
}  // namespace server
