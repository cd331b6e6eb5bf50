#pragma once

#include <memory>
#include <string>

#include "engine/base/EnumNames.h"
#include "engine/task/Task.h"

namespace NakamaHttp {
class ApiResponseException;
class NakamaHttpClient;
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
  explicit NakamaAuthProvider(Server::NakamaServer& server) : Nakama(server) {}

  virtual void Init() {}
  // Attaches this identity to the account of the present session.
  virtual engine::Task<LinkResult> Link() = 0;
  virtual engine::Task<bool> Unlink() = 0;
  // Signs in, on a new client, as the account that already has this identity; none when that fails.
  virtual engine::Task<std::shared_ptr<NakamaHttp::NakamaHttpClient>> Authenticate() = 0;

  // What this device did last, not what the server holds. Survives restarts.
  void SetLinked();
  void SetUnlinked();
  bool IsLinked() const;

 protected:
  // The outcome of a link that the server refused. The message is logged before the server's own.
  static LinkResult Refused(const NakamaHttp::ApiResponseException& refusal, const std::string& message);

  Server::NakamaServer& Nakama;

 private:
  std::string Key() const;
};

}  // namespace Zandor::Nakama::AuthProviders
