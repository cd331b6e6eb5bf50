#pragma once

#include "game/backend/services/session/NakamaAuthProvider.h"

namespace Zandor::Nakama::AuthProviders {

class GooglePlayAuthProvider final : public NakamaAuthProvider {
 public:
  explicit GooglePlayAuthProvider(Server::NakamaServer& server);

  engine::Task<LinkResult> Link() override;
  engine::Task<bool> Unlink() override;
  engine::Task<Client> Authenticate() override;

 private:
  engine::Task<bool> EnsureLogin();
  // What proves the player to the game server; empty without a sign-in.
  engine::Task<std::string> GetServerToken();
};

}  // namespace Zandor::Nakama::AuthProviders
