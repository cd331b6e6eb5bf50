/*
 * Turns a record's text into Base64 for its file and back again; text that does not decode becomes
 * a Failure with a reason, not an empty record.
 */
#include "game/backend/services/data/INakamaStorageEncryptionHandler.h"

#include "engine/base/Packing.h"

namespace Zandor::Nakama::Storage {

engine::Result<std::string> NakamaStorageBase64EncryptionHandler::Decrypt(std::string_view text) const {
  auto json = engine::FromBase64(text);
  if (!json) return engine::Failure{"It is no Base64 text."};
  return *std::move(json);
}

std::string NakamaStorageBase64EncryptionHandler::Encrypt(std::string_view text) const {
  return engine::Base64(text);
}

}  // namespace Zandor::Nakama::Storage
