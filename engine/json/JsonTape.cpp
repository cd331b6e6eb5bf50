/*
 * Turns a text into the flat node list with RapidJSON's event reader. Builder adds nodes in the
 * order of the document, so a container stands right before its contents, and fills in its size
 * and span once it closes. Strings are decoded in place within text_, and the nodes point there,
 * so they hold only until the tape is parsed again or goes away. After a failure there are no
 * nodes, and Root must not be called.
 */
#include "engine/json/JsonTape.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

namespace engine {

namespace {

// Deeper documents are refused: every level costs stack when values are read.
constexpr int kDeepest = 256;

// The open containers are kept as indices, because pointers would break when the vector grows.
struct Builder {
  std::vector<JsonNode>& nodes;
  std::vector<std::uint32_t> open;

  bool Add(JsonNode::Kind kind, const char* text = nullptr, std::uint32_t size = 0) {
    nodes.push_back({text, size, kind, 1});
    return true;
  }
  bool Begin(JsonNode::Kind kind) {
    open.push_back(static_cast<std::uint32_t>(nodes.size()));
    // Returning false makes the reader stop with a termination error, which Parse reports as
    // nesting.
    return open.size() <= kDeepest && Add(kind);
  }
  bool End(std::uint32_t size) {
    JsonNode& node = nodes[open.back()];
    node.size = size;
    // In [1,[2]] the inner list spans 2 nodes and the outer one 4, itself included.
    node.span = static_cast<std::uint32_t>(nodes.size()) - open.back();
    open.pop_back();
    return true;
  }

  bool Null() { return Add(JsonNode::Null); }
  bool Bool(bool value) { return Add(value ? JsonNode::True : JsonNode::False); }
  bool RawNumber(const char* text, rapidjson::SizeType size, bool) { return Add(JsonNode::Number, text, size); }
  bool String(const char* text, rapidjson::SizeType size, bool) { return Add(JsonNode::Text, text, size); }
  bool Key(const char* text, rapidjson::SizeType size, bool) { return Add(JsonNode::Text, text, size); }
  bool StartObject() { return Begin(JsonNode::Object); }
  bool EndObject(rapidjson::SizeType size) { return End(size); }
  bool StartArray() { return Begin(JsonNode::List); }
  bool EndArray(rapidjson::SizeType size) { return End(size); }
  // The reader hands over numbers as texts, so these are never called.
  bool Int(int) { return false; }
  bool Uint(unsigned) { return false; }
  bool Int64(std::int64_t) { return false; }
  bool Uint64(std::uint64_t) { return false; }
  bool Double(double) { return false; }
};

}  // namespace

Result<> JsonTape::Parse(std::string_view text) {
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  nodes_.clear();
  // Each node takes at least one byte of text, so below this limit every span fits into its 29
  // bits.
  if (text.size() >= (1u << 29)) return Failure{"the document is too large"};
  text_ = text;
  nodes_.reserve(text.size() / 12 + 1);

  Builder builder{nodes_, {}};
  rapidjson::InsituStringStream stream(text_.data());
  rapidjson::Reader reader;
  constexpr unsigned flags = rapidjson::kParseInsituFlag | rapidjson::kParseNumbersAsStringsFlag;
  const rapidjson::ParseResult result = reader.Parse<flags>(stream, builder);
  if (!result.IsError()) return {};

  nodes_.clear();
  // Taken from the caller's text, because parsing in place has changed text_.
  const std::string_view before = text.substr(0, result.Offset());
  const std::size_t line = std::count(before.begin(), before.end(), '\n') + 1;
  const std::size_t column = before.size() - (before.rfind('\n') + 1) + 1;
  const char* why = result.Code() == rapidjson::kParseErrorTermination ? "The document is nested too deeply."
                                                                       : rapidjson::GetParseError_En(result.Code());
  return Failure{"line " + std::to_string(line) + ", column " + std::to_string(column) + ": " + why};
}

}  // namespace engine
