#pragma once

#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace Zandor::Nakama::Storage {

// How records are written into the files of this device. Encrypt is called on any thread.
class INakamaStorageEncryptionHandler {
 public:
  virtual ~INakamaStorageEncryptionHandler() = default;
  virtual engine::Result<std::string> Decrypt(std::string_view text) const = 0;
  virtual std::string Encrypt(std::string_view text) const = 0;
};

// Base64 text, which keeps nothing secret.
class NakamaStorageBase64EncryptionHandler : public INakamaStorageEncryptionHandler {
 public:
  engine::Result<std::string> Decrypt(std::string_view text) const override;
  std::string Encrypt(std::string_view text) const override;
};

}  // namespace Zandor::Nakama::Storage
