#pragma once

#include "game/backend/services/session/NakamaAuthProvider.h"

namespace Zandor::Nakama::AuthProviders {

class EmailPasswordAuthProvider final : public NakamaAuthProvider {
 public:
  using NakamaAuthProvider::NakamaAuthProvider;

  // Held in memory only.
  void SetEmailAndPassword(std::string email, std::string password);

  engine::Task<LinkResult> Link() override;
  engine::Task<bool> Unlink() override;
  engine::Task<std::shared_ptr<NakamaHttp::NakamaHttpClient>> Authenticate() override;

 private:
  std::string email_, password_;
};

}  // namespace Zandor::Nakama::AuthProviders
