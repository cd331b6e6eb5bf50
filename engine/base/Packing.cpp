/*
 * Packs bytes with gzip, writes them as Base64 or percent escapes, and reads these forms back.
 * Both Base64 alphabets share Encode and Decode; the callers choose the digit table and how the =
 * at the end is treated. Malformed Base64 gives no value, a damaged gzip stream gives a Failure,
 * and UnescapeUri leaves what it can't read as it stands. NewGuid writes random bytes as hex.
 */
#include "engine/base/Packing.h"

#include <libdeflate.h>
#include <openssl/rand.h>

#include <cstring>

namespace engine {

namespace {

constexpr std::string_view kDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view kUrlDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

std::string Encode(std::string_view bytes, std::string_view digits, bool fill) {
  std::string text((bytes.size() + 2) / 3 * 4, '=');
  const auto byte = [&](std::size_t i) -> std::uint32_t {
    return i < bytes.size() ? static_cast<unsigned char>(bytes[i]) : 0;
  };
  char* at = text.data();
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    const std::uint32_t bits = byte(i) << 16 | byte(i + 1) << 8 | byte(i + 2);
    for (int shift = 18; shift >= 0; shift -= 6) *at++ = digits[(bits >> shift) & 63];
  }
  // The last group has one digit more than bytes.
  const std::size_t missing = (3 - bytes.size() % 3) % 3;
  // Digits made only from the zeros read past the end are overwritten: the single byte M gives
  // TQAA first, then TQ==.
  std::fill(at - missing, at, '=');
  if (!fill) text.resize(text.size() - missing);
  return text;
}

constexpr std::array<std::int8_t, 256> Values(std::string_view digits) {
  std::array<std::int8_t, 256> values{};
  // -1 marks a character that is no digit, -2 white space to skip.
  for (std::int8_t& value : values) value = -1;
  for (std::size_t i = 0; i < digits.size(); ++i)
    values[static_cast<unsigned char>(digits[i])] = static_cast<std::int8_t>(i);
  for (const char space : {' ', '\t', '\r', '\n'}) values[static_cast<unsigned char>(space)] = -2;
  return values;
}

std::optional<std::string> Decode(std::string_view text, const std::array<std::int8_t, 256>& values, bool filled) {
  std::string bytes;
  bytes.reserve(text.size() / 4 * 3);
  std::uint32_t bits = 0;
  std::size_t count = 0, fill = 0;
  for (const char c : text) {
    const int value = values[static_cast<unsigned char>(c)];
    if (value == -2) continue;
    if (c == '=') {
      ++fill;
      continue;
    }
    // After the first = only more of them or white space may follow.
    if (value < 0 || fill > 0) return std::nullopt;
    bits = bits << 6 | static_cast<std::uint32_t>(value);
    if (++count % 4 == 0) {
      bytes += static_cast<char>(bits >> 16);
      bytes += static_cast<char>(bits >> 8);
      bytes += static_cast<char>(bits);
    }
  }
  const std::size_t rest = count % 4;
  const std::size_t missing = rest == 0 ? 0 : 4 - rest;
  // One leftover digit has only 6 bits and can't make a byte. With filled the = signs must match
  // the gap exactly; without it they may also be left out altogether.
  if (rest == 1 || (fill != missing && (filled || fill != 0))) return std::nullopt;
  // Two digits hold 12 bits and three hold 18; the shifts drop the unused low ones. For TQ== the
  // bits are 1232, and shifted by 4 that is 77, the M.
  if (rest >= 2) bytes += static_cast<char>(bits >> (rest == 2 ? 4 : 10));
  if (rest == 3) bytes += static_cast<char>(bits >> 2);
  return bytes;
}

int HexValue(char c) {
  return c >= '0' && c <= '9'   ? c - '0'
         : c >= 'a' && c <= 'f' ? c - 'a' + 10
         : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                : -1;
}

}  // namespace

std::string Gzip(std::string_view bytes) {
  const std::unique_ptr<libdeflate_compressor, void (*)(libdeflate_compressor*)> compressor(
      libdeflate_alloc_compressor(9), libdeflate_free_compressor);
  // The bound covers the worst case, so one call has room enough; the text is then cut to what was
  // written.
  std::string packed(libdeflate_gzip_compress_bound(compressor.get(), bytes.size()), '\0');
  packed.resize(libdeflate_gzip_compress(compressor.get(), bytes.data(), bytes.size(), packed.data(), packed.size()));
  return packed;
}

Result<std::string> Gunzip(std::string_view packed) {
  // A gzip stream ends with the size of its content; no more than 1032 bytes come out of one.
  if (packed.size() < 18 || !packed.starts_with("\x1F\x8B")) return Failure{"not a gzip stream"};
  std::uint32_t size = 0;
  std::memcpy(&size, packed.data() + packed.size() - 4, 4);
  // Checked before the allocation, so a few damaged bytes can't ask for gigabytes: 100 packed
  // bytes may claim at most 104231.
  if (size / 1032 > packed.size()) return Failure{"the gzip stream is damaged"};
  std::string bytes(size, '\0');
  const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> decompressor(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  std::size_t written = 0;
  const libdeflate_result result = libdeflate_gzip_decompress(decompressor.get(), packed.data(), packed.size(),
                                                              bytes.data(), bytes.size(), &written);
  // Given a place for the written count, libdeflate also accepts a shorter output, so the size is
  // compared as well.
  if (result != LIBDEFLATE_SUCCESS || written != size) return Failure{"the gzip stream is damaged"};
  return bytes;
}

std::string Base64(std::string_view bytes) {
  return Encode(bytes, kDigits, true);
}
std::string Base64Url(std::string_view bytes) {
  return Encode(bytes, kUrlDigits, false);
}
std::optional<std::string> FromBase64(std::string_view text) {
  static constexpr auto values = Values(kDigits);
  return Decode(text, values, true);
}
std::optional<std::string> FromBase64Url(std::string_view text) {
  static constexpr auto values = Values(kUrlDigits);
  return Decode(text, values, false);
}

std::string EscapeUri(std::string_view text) {
  std::string result;
  for (const char c : text) {
    const bool plain = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '-' ||
                       c == '_' || c == '.' || c == '~';
    if (plain) {
      result += c;
    } else {
      result += '%';
      // Works byte by byte, so the two UTF-8 bytes C3 A9 become %C3%A9. The mask removes the sign
      // bits that the shift brings in where char is signed.
      result += "0123456789ABCDEF"[(c >> 4) & 15];
      result += "0123456789ABCDEF"[c & 15];
    }
  }
  return result;
}

std::string UnescapeUri(std::string_view text) {
  std::string result;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // A percent sign without two hex digits behind it is copied as it is, so 100% stays 100%; %41
    // gives 4 and 1, which is 65, an A.
    const int high = text[i] == '%' && i + 2 < text.size() ? HexValue(text[i + 1]) : -1;
    const int low = high >= 0 ? HexValue(text[i + 2]) : -1;
    result += low >= 0 ? static_cast<char>(high * 16 + low) : text[i];
    if (low >= 0) i += 2;
  }
  return result;
}

std::string NewGuid(bool hyphens) {
  unsigned char bytes[16];
  RAND_bytes(bytes, sizeof(bytes));
  // These six bits mark a random identifier of version 4; the other 122 are left as drawn.
  bytes[6] = (bytes[6] & 0x0F) | 0x40;
  bytes[8] = (bytes[8] & 0x3F) | 0x80;
  std::string text;
  for (int i = 0; i < 16; ++i) {
    if (hyphens && (i == 4 || i == 6 || i == 8 || i == 10)) text += '-';
    text += "0123456789abcdef"[bytes[i] >> 4];
    text += "0123456789abcdef"[bytes[i] & 15];
  }
  return text;
}

}  // namespace engine
