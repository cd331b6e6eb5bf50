// How the value types of engine/base are stored.
#include "engine/base/BigInt.h"
#include "engine/base/DateTime.h"
#include "engine/json/JsonTape.h"
#include "engine/json/JsonWriter.h"
#include "engine/json/Record.h"

namespace engine {

namespace {

template <class T>
const T& As(const void* value) {
  return *static_cast<const T*>(value);
}

// Null and an empty text leave the empty value.
template <class T, class Parse>
bool ReadText(void* value, const JsonNode& node, const Parse& parse) {
  // Missing text gives a default-constructed value, without asking parse.
  const bool empty = node.kind == JsonNode::Null || (node.kind == JsonNode::Text && node.size == 0);
  if (!empty && node.kind != JsonNode::Text && node.kind != JsonNode::Number) return false;
  const std::optional<T> parsed = empty ? T() : parse(node.AsText());
  // A text that doesn't parse leaves the old value; the false becomes an error in ReadJsonValue.
  if (parsed) *static_cast<T*>(value) = *parsed;
  return parsed.has_value();
}

}  // namespace

// The three functions stand in the order in which JsonOther is filled: write, read, isDefault.
const JsonOther kJsonBigInt = {
    [](const void* value, JsonWriter& writer) {
      const std::string text = As<BigInt>(value).ToString();
      // Raw puts the digits down without quotes, so their count isn't bound to any built-in number
      // type.
      writer.style.bigIntegersAsText ? writer.Text(text) : writer.Raw(text);
    },
    [](void* value, const JsonNode& node) { return ReadText<BigInt>(value, node, BigInt::Parse); },
    [](const void* value) { return As<BigInt>(value) == BigInt(); }};

// Numbers also reach ParseIso, as the text they were written with, so it alone decides whether
// they are dates.
const JsonOther kJsonDateTime = {
    [](const void* value, JsonWriter& writer) { writer.Text(As<DateTime>(value).ToIso()); },
    [](void* value, const JsonNode& node) { return ReadText<DateTime>(value, node, DateTime::ParseIso); },
    [](const void* value) { return As<DateTime>(value).IsMin(); }};

// A span equal to a default-constructed one counts as default and is left out only under
// LeaveOut::Defaults.
const JsonOther kJsonTimeSpan = {
    [](const void* value, JsonWriter& writer) { writer.Text(As<TimeSpan>(value).ToString()); },
    [](void* value, const JsonNode& node) { return ReadText<TimeSpan>(value, node, TimeSpan::Parse); },
    [](const void* value) { return As<TimeSpan>(value) == TimeSpan(); }};

}  // namespace engine
