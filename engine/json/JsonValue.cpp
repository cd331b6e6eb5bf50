/*
 * Holds a document of any shape as a tree of variants that owns all its texts. Parse goes through
 * a JsonTape and copies its nodes into the tree; Write walks the tree with a JsonWriter. The
 * conversions take a stored value of the wanted type directly and otherwise go through ToText, so
 * a number in quotes works like a number. Lookups and conversions don't fail: they give a shared
 * null or the caller's fallback.
 */
#include "engine/json/JsonValue.h"

#include "engine/json/JsonReader.h"
#include "engine/json/JsonTape.h"
#include "engine/json/JsonWriter.h"
#include "engine/json/Record.h"

namespace engine {

namespace {

// Both operator[] return a reference to this when they find nothing, so it has to outlast every
// caller.
const JsonValue kNull;

// Whether a double keeps all that the text says: it has a point or an exponent, and no more digits than a double can
// tell apart.
bool FitsDouble(std::string_view text) {
  const std::size_t exponent = text.find_first_of("eE");
  const std::string_view mantissa = text.substr(0, exponent);
  std::size_t digits = 0;
  // Zeros before the first other digit don't count: 0.00120 has three digits.
  for (const char c : mantissa) digits += c >= '0' && c <= '9' && (digits > 0 || c != '0');
  return digits <= 17 && (exponent != std::string_view::npos || mantissa.find('.') != std::string_view::npos);
}

// Tries the exact forms first: 12 becomes an integer, 1.5 a double. What neither can hold stays as
// text in a BigNumber, such as 9223372036854775808, one above the largest 64-bit integer.
JsonValue FromNumber(std::string_view text) {
  std::int64_t integer = 0;
  const char* end = text.data() + text.size();
  if (const auto [at, error] = std::from_chars(text.data(), end, integer); at == end && error == std::errc()) {
    return integer;
  }
  double real = 0;
  const auto [at, error] = std::from_chars(text.data(), end, real);
  // 1e400 is out of range for a double and is kept as written too.
  if (error != std::errc() || !FitsDouble(text)) return JsonValue::BigNumber{std::string(text)};
  return real;
}

// Recurses once per level; the tape's limit on nesting bounds the depth.
JsonValue FromNode(const JsonNode& node) {
  switch (node.kind) {
    case JsonNode::Null:
      return {};
    case JsonNode::False:
      return false;
    case JsonNode::True:
      return true;
    case JsonNode::Number:
      return FromNumber(node.AsText());
    case JsonNode::Text:
      return node.AsText();
    case JsonNode::List: {
      JsonValue::List list;
      list.reserve(node.size);
      const JsonNode* element = node.First();
      for (std::uint32_t i = 0; i < node.size; ++i, element = element->Next()) list.push_back(FromNode(*element));
      return list;
    }
    default: {
      JsonValue::Object object;
      const JsonNode* member = node.First();
      for (std::uint32_t i = 0; i < node.size; ++i) {
        const JsonNode& value = *member->Next();
        object[member->AsText()] = FromNode(value);
        member = value.Next();
      }
      return object;
    }
  }
}

void WriteValue(JsonWriter& writer, const JsonValue& value) {
  switch (value.GetKind()) {
    case JsonValue::Kind::Null:
      return writer.Null();
    case JsonValue::Kind::Bool:
      return writer.Bool(value.ToBool());
    case JsonValue::Kind::Integer:
      return writer.Integer(value.ToInt64());
    case JsonValue::Kind::Real:
      return writer.Real(value.ToDouble());
    case JsonValue::Kind::BigNumber:
      // Digit for digit as it was read, so nothing is rounded on the way through.
      return writer.Raw(value.ToText());
    case JsonValue::Kind::Text:
      return writer.Text(*value.Text());
    case JsonValue::Kind::List:
      writer.BeginList();
      for (const JsonValue& element : *value.AsList()) WriteValue(writer, element);
      return writer.EndList();
    case JsonValue::Kind::Object:
      writer.BeginObject();
      for (const auto& [name, member] : *value.AsObject()) {
        writer.Name(name);
        WriteValue(writer, member);
      }
      return writer.EndObject();
  }
}

// Gives the fallback for null, booleans, lists and objects, whose texts are no numbers, and for
// numbers that don't fit: 3000000000 or 3.5 as an int.
template <class T>
T ToNumber(const JsonValue& value, T otherwise) {
  T number = 0;
  return ParseJsonNumber(value.ToText(), number) ? number : otherwise;
}

}  // namespace

JsonValue::JsonValue() noexcept = default;
JsonValue::JsonValue(const JsonValue&) = default;
JsonValue::JsonValue(JsonValue&&) noexcept = default;
JsonValue& JsonValue::operator=(const JsonValue&) = default;
JsonValue& JsonValue::operator=(JsonValue&&) noexcept = default;
JsonValue::~JsonValue() = default;

JsonValue::JsonValue(bool value) : value_(value) {}
JsonValue::JsonValue(std::int64_t value) : value_(value) {}
JsonValue::JsonValue(double value) : value_(value) {}
JsonValue::JsonValue(std::string text) : value_(std::move(text)) {}
JsonValue::JsonValue(BigNumber number) : value_(std::move(number)) {}
JsonValue::JsonValue(List list) : value_(std::move(list)) {}
JsonValue::JsonValue(Object object) : value_(std::move(object)) {}

// Values of different kinds differ even if the numbers agree: the integer 1 is not equal to the
// real 1.0.
bool operator==(const JsonValue& a, const JsonValue& b) {
  return a.value_ == b.value_;
}

// Null unless the value is a text; nothing is converted, unlike in ToText. The pointer is good
// only while the value keeps its text.
const std::string* JsonValue::Text() const {
  return std::get_if<std::string>(&value_);
}
const JsonValue::List* JsonValue::AsList() const {
  return std::get_if<List>(&value_);
}
JsonValue::List* JsonValue::AsList() {
  return std::get_if<List>(&value_);
}
const JsonValue::Object* JsonValue::AsObject() const {
  return std::get_if<Object>(&value_);
}
JsonValue::Object* JsonValue::AsObject() {
  return std::get_if<Object>(&value_);
}

Result<JsonValue> JsonValue::Parse(std::string_view text) {
  JsonTape tape;
  if (const Result<> parsed = tape.Parse(text); !parsed) return Failure{parsed.Error()};
  // The tree copies what it needs, so the tape may go at the end of this function.
  return FromNode(tape.Root());
}

std::string JsonValue::Write(bool indented) const {
  const JsonStyle style{.indented = indented};
  JsonWriter writer(style);
  WriteValue(writer, *this);
  return writer.Take();
}

// Takes more than a stored boolean: the words true and false in two spellings, and numbers, quoted
// or not, where all but 0 are true.
bool JsonValue::ToBool(bool otherwise) const {
  if (const bool* value = std::get_if<bool>(&value_)) return *value;
  const std::string text = ToText();
  if (text == "true" || text == "True") return true;
  if (text == "false" || text == "False") return false;
  double number = 0;
  return ParseJsonNumber(text, number) ? number != 0 : otherwise;
}

int JsonValue::ToInt(int otherwise) const {
  return ToNumber(*this, otherwise);
}

std::int64_t JsonValue::ToInt64(std::int64_t otherwise) const {
  const std::int64_t* value = std::get_if<std::int64_t>(&value_);
  // The direct way spares a stored integer the detour through text.
  return value ? *value : ToNumber(*this, otherwise);
}

double JsonValue::ToDouble(double otherwise) const {
  const double* value = std::get_if<double>(&value_);
  return value ? *value : ToNumber(*this, otherwise);
}

std::string JsonValue::ToText() const {
  if (const std::string* text = Text()) return *text;
  // This has to come before Write, which asks ToText for the digits of a BigNumber and would
  // otherwise call back here without end.
  if (const BigNumber* number = std::get_if<BigNumber>(&value_)) return number->text;
  // Null gives an empty text, not the word null. Lists and objects give their JSON.
  return IsNull() ? std::string() : Write();
}

// Chains such as value["a"]["b"] work even if a is missing or no object. A missing member can't be
// told from one that is null.
const JsonValue& JsonValue::operator[](std::string_view member) const {
  const Object* object = AsObject();
  const JsonValue* value = object ? object->Find(member) : nullptr;
  return value ? *value : kNull;
}

const JsonValue& JsonValue::operator[](std::size_t element) const {
  const List* list = AsList();
  // An index behind the end gives null as well.
  return list && element < list->size() ? (*list)[element] : kNull;
}

// Reading accepts every node, null included, and replaces the old value as a whole. IsDefault
// compares with the address of this table to treat a null here as absent.
const JsonOther kJsonAny = {
    [](const void* value, JsonWriter& writer) { WriteValue(writer, *static_cast<const JsonValue*>(value)); },
    [](void* value, const JsonNode& node) {
      *static_cast<JsonValue*>(value) = FromNode(node);
      return true;
    },
    [](const void* value) { return static_cast<const JsonValue*>(value)->IsNull(); }};

}  // namespace engine
