#pragma once

#include <string>
#include <string_view>

namespace ToolModule::GZipTool {

// Texts as Base64 of gzip. An empty one stays empty.
std::string CompressToBase64(std::string_view text);
// Also takes Base64 of plain text. Raises an ArgumentError for what is no Base64 or a damaged stream.
std::string DecompressFromBase64(std::string_view base64Data);

std::string Compress(std::string_view input);
// Bytes that are no gzip stream at all come back as they are.
std::string Decompress(std::string_view compressedData);

}  // namespace ToolModule::GZipTool
