/*
 * Declares the sign-in by email and password, whose credentials are set on the object first and
 * then used by linking, unlinking and authenticating alike until they are replaced.
 */
#pragma once

#include "game/backend/services/session/NakamaAuthProvider.h"

namespace Zandor::Nakama::AuthProviders {

class EmailPasswordAuthProvider final : public NakamaAuthProvider {
 public:
  explicit EmailPasswordAuthProvider(Server::NakamaServer& server);

  // Held in memory only.
  void SetEmailAndPassword(std::string email, std::string password);

  engine::Task<LinkResult> Link() override;
  engine::Task<bool> Unlink() override;
  engine::Task<Client> Authenticate() override;

 private:
  std::string email_, password_;
};

}  // namespace Zandor::Nakama::AuthProviders
