/*
 * Derives signatures, tokens and password hashes from one secret. Sign is the base: it signs the
 * tokens that IssueToken writes and CheckToken verifies, and it gives HashPassword its salt.
 */
#include "server/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

#include "engine/base/Packing.h"
#include "engine/json/JsonValue.h"

namespace server {

// CRYPTO_memcmp takes the same time wherever the first difference lies. It reads a.size() bytes of
// both texts, so the sizes must agree first.
bool SameSecret(std::string_view a, std::string_view b) {
  return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string Secrets::Sign(std::string_view purpose, std::string_view text) const {
  std::string message(purpose);
  // The zero byte keeps the two apart: "ab" with "c" signs differently from "a" with "bc".
  message += '\0';
  message += text;
  unsigned char hash[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  HMAC(EVP_sha256(), secret_.data(), static_cast<int>(secret_.size()),
       reinterpret_cast<const unsigned char*>(message.data()), message.size(), hash, &size);
  return engine::Base64Url({reinterpret_cast<const char*>(hash), size});
}

std::string Secrets::IssueToken(std::string_view audience, const std::string& user, std::int64_t expires) const {
  const engine::JsonValue payload(engine::JsonValue::Object{{"uid", user}, {"exp", expires}});
  const std::string signedPart =
      engine::Base64Url(R"({"alg":"HS256","typ":"JWT"})") + "." + engine::Base64Url(payload.Write());
  // The audience is part of the signature but not of the payload; a token issued for one audience
  // fails the check for another.
  return signedPart + "." + Sign(audience, signedPart);
}

std::optional<std::string> Secrets::CheckToken(std::string_view audience, std::string_view token,
                                               std::int64_t now) const {
  const std::size_t dot = token.rfind('.');
  if (dot == token.npos || !SameSecret(token.substr(dot + 1), Sign(audience, token.substr(0, dot)))) return {};
  // Only what was written above carries this signature.
  const std::string_view signedPart = token.substr(0, dot);
  const auto payload = engine::JsonValue::Parse(*engine::FromBase64Url(signedPart.substr(signedPart.find('.') + 1)));
  // With an "exp" of 1000 a token passes at 999 and is refused at 1000.
  if ((*payload)["exp"].ToInt64() <= now) return {};
  return (*payload)["uid"].ToText();
}

std::string Secrets::HashPassword(std::string_view user, std::string_view password) const {
  // The salt depends only on the secret and the user, so the same user and password give the same
  // hash each time.
  const std::string salt = Sign("salt", user);
  std::string hash(32, '\0');
  // These parameters need about 128 * 8 * 16384 bytes = 16 MiB, below the limit of 64 MiB; beyond
  // the limit scrypt fails.
  if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()), salt.size(),
                     1u << 14, 8, 1, 64u << 20, reinterpret_cast<unsigned char*>(hash.data()), hash.size()) != 1) {
    throw std::runtime_error("the password could not be hashed");
  }
  return engine::Base64Url(hash);
}

}  // namespace server
