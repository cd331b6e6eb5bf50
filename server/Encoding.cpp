/*
 * Stateless conversions: bytes to and from Base64, percent escapes to bytes, and Unix seconds to
 * UTC text.
 */
#include "server/Encoding.h"

#include <openssl/evp.h>

#include <charconv>
#include <ctime>

namespace server {

std::string ToBase64Url(std::string_view bytes) {
  // EVP_EncodeBlock pads to whole groups of four and adds a zero byte, hence the + 1: two bytes
  // give (2 + 2) / 3 * 4 + 1 = 5, of which 3 characters remain without zero and padding.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(static_cast<std::size_t>(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                                       reinterpret_cast<const unsigned char*>(bytes.data()),
                                                       static_cast<int>(bytes.size()))));
  text.resize(text.find_last_not_of('=') + 1);
  std::ranges::replace(text, '+', '-');
  std::ranges::replace(text, '/', '_');
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  std::string padded(text.substr(0, text.find_last_not_of('=') + 1));
  std::ranges::replace(padded, '-', '+');
  std::ranges::replace(padded, '_', '/');
  // Taken before the padding is restored, because EVP_DecodeBlock counts padding as zero bytes: 3
  // characters give 9 / 4 = 2 bytes, though 3 are decoded.
  const std::size_t size = padded.size() * 3 / 4;
  padded.resize((padded.size() + 3) / 4 * 4, '=');
  std::string bytes(padded.size() / 4 * 3 + 1, '\0');
  if (EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                      reinterpret_cast<const unsigned char*>(padded.data()), static_cast<int>(padded.size())) < 0) {
    return {};
  }
  bytes.resize(size);
  return bytes;
}

std::string UnescapeUri(std::string_view text) {
  std::string result;
  for (std::size_t i = 0; i < text.size(); ++i) {
    int byte = 0;
    const char* digits = text.data() + i + 1;
    // An escape needs two digits within the text: "%2F" becomes "/", while "%2" and "%zz" are
    // copied unchanged.
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
      result += static_cast<char>(byte);
      i += 2;
    } else {
      result += text[i];
    }
  }
  return result;
}

std::string IsoTime(std::int64_t seconds) {
  const std::time_t time = seconds;
  std::tm parts{};
  gmtime_r(&time, &parts);
  char text[40];
  return std::string(text, std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", &parts));
}

}  // namespace server
