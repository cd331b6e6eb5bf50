/*
 * Packs text with gzip and Base64 and unpacks it again. DecompressFromBase64 undoes the Base64 and
 * leaves the rest to Decompress, and it logs a failure before raising it.
 */
#include "game/core/tools/GZipTool.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"

namespace ToolModule::GZipTool {

std::string Compress(std::string_view input) {
  return input.empty() ? std::string() : engine::Gzip(input);
}

std::string Decompress(std::string_view compressedData) {
  // These two bytes open every gzip stream. Plain data that happens to begin with them is treated
  // as a stream too, and then raises if it can't be unpacked.
  if (!compressedData.starts_with("\x1f\x8b")) return std::string(compressedData);
  engine::Result<std::string> plain = engine::Gunzip(compressedData);
  if (!plain) throw engine::ArgumentError(plain.Error());
  return *std::move(plain);
}

std::string CompressToBase64(std::string_view text) {
  return engine::Base64(Compress(text));
}

std::string DecompressFromBase64(std::string_view base64Data) {
  const auto fail = [&](const std::string& why) {
    engine::Log::Error("解压失败：" + why + ", " + std::to_string(base64Data.size()) + " bytes");
    throw engine::ArgumentError(why);
  };
  const std::optional<std::string> packed = engine::FromBase64(base64Data);
  if (!packed) fail("no Base64");
  try {
    return Decompress(*packed);
  } catch (const engine::ArgumentError& error) {
    // Goes through fail so that a damaged stream is logged like bad Base64, with the size of the
    // text as it was given.
    fail(error.what());
    throw;
  }
}

}  // namespace ToolModule::GZipTool
