#pragma once

#include <memory>
#include <string>

#include "engine/base/EnumNames.h"
#include "engine/task/Task.h"

namespace NakamaHttp {
class NakamaHttpClient;
struct Empty;
struct Session;
}  // namespace NakamaHttp

namespace Zandor::Nakama::Server {
class NakamaServer;
}

namespace Zandor::Nakama::Account {

// What becomes of two accounts that one identity leads to.
NAMED_ENUM(AccountMergeOption, KeepCurrent, KeepOther, Cancel);

}  // namespace Zandor::Nakama::Account

namespace Zandor::Nakama::AuthProviders {

NAMED_ENUM(LinkResult, Success, Fail, Cancel, AnotherAccountAlreadyExists);

// One way to sign in beside the device itself. It adds a lasting identity to the account, by which the player's records
// follow to another device.
class NakamaAuthProvider : public engine::Tracked {
 public:
  using Client = std::shared_ptr<NakamaHttp::NakamaHttpClient>;
  // What the log says of each provider's successes and failures.
  struct Texts {
    const char *linked, *linkFailed, *unlinked, *unlinkFailed, *signInFailed;
  };

  NakamaAuthProvider(Server::NakamaServer& server, const Texts& texts) : Nakama(server), texts_(texts) {}

  virtual void Init() {}
  // Attaches this identity to the account of the present session.
  virtual engine::Task<LinkResult> Link() = 0;
  virtual engine::Task<bool> Unlink() = 0;
  // Signs in, on a new client, as the account that already has this identity; none when that fails.
  virtual engine::Task<Client> Authenticate() = 0;

  // What this device did last, not what the server holds. Survives restarts.
  void SetLinked();
  void SetUnlinked();
  bool IsLinked() const;

 protected:
  // What becomes of the server's answers.
  engine::Task<LinkResult> LinkBy(engine::Task<NakamaHttp::Empty> request);
  engine::Task<bool> UnlinkBy(engine::Task<NakamaHttp::Empty> request);
  engine::Task<Client> SignInBy(Client client, engine::Task<NakamaHttp::Session> request);
  // Raises when the connection has been closed.
  NakamaHttp::NakamaHttpClient& CurrentClient() const;

  Server::NakamaServer& Nakama;

 private:
  std::string Key() const;

  const Texts& texts_;
};

}  // namespace Zandor::Nakama::AuthProviders
