/*
 * Walks a value and its JsonType side by side, either to write the value as JSON or to fill it
 * from a parsed tape. WriteJsonValue and ReadJsonValue switch on the kind and hand records, lists
 * and maps to helpers, which call back for what lies inside, so the recursion follows the type.
 * Values travel as void pointers: the type must describe the object that is really there. A failed
 * read returns false; the innermost level says why in the shared JsonReader, and the levels around
 * it put their member or index in front of the path on the way out.
 */
#include "engine/json/Json.h"

#include <cassert>
#include <cstring>

#include "engine/json/JsonReader.h"
#include "engine/json/JsonTape.h"
#include "engine/json/JsonWriter.h"

namespace engine {

namespace {

// Calls visit with a value of the number type that the kind stands for.
template <class V>
auto AsNumber(JsonType::Kind kind, const void* value, const V& visit) {
  // The visitor is built for each number type listed here, so it has to return the same type for
  // all of them. What isn't listed is taken for a double; callers must have sorted out texts,
  // lists and the like before.
  switch (kind) {
    case JsonType::Int8:
      return visit(*static_cast<const std::int8_t*>(value));
    case JsonType::Int16:
      return visit(*static_cast<const std::int16_t*>(value));
    case JsonType::Int32:
      return visit(*static_cast<const std::int32_t*>(value));
    case JsonType::Int64:
      return visit(*static_cast<const std::int64_t*>(value));
    case JsonType::Uint8:
      return visit(*static_cast<const std::uint8_t*>(value));
    case JsonType::Uint16:
      return visit(*static_cast<const std::uint16_t*>(value));
    case JsonType::Uint32:
      return visit(*static_cast<const std::uint32_t*>(value));
    case JsonType::Uint64:
      return visit(*static_cast<const std::uint64_t*>(value));
    case JsonType::Float:
      return visit(*static_cast<const float*>(value));
    default:
      return visit(*static_cast<const double*>(value));
  }
}
// The same switch for values to be changed. Casting const away again is allowed because the
// pointer came in without it.
template <class V>
auto AsNumber(JsonType::Kind kind, void* value, const V& visit) {
  return AsNumber(kind, static_cast<const void*>(value), [&](const auto& number) {
    return visit(const_cast<std::remove_cvref_t<decltype(number)>&>(number));
  });
}

// An unsigned 64-bit number above the signed range wraps to a negative one here, and SetEnum wraps
// it back: 18446744073709551615 becomes -1 and then itself again.
std::int64_t EnumNumber(const JsonEnum& type, const void* value) {
  return AsNumber(type.number, value, [](auto number) { return static_cast<std::int64_t>(number); });
}
void SetEnum(const JsonEnum& type, void* value, std::int64_t to) {
  AsNumber(type.number, value, [to](auto& number) { number = static_cast<std::remove_cvref_t<decltype(number)>>(to); });
}
// An empty result means that there is no name to write; both callers then fall back to the number.
std::string_view NameOf(const JsonEnum& type, std::int64_t number) {
  return type.names ? type.names().Name(number) : std::string_view();
}

// Whether a member may be left out. Without emptyToo only values that are absent count, with it
// also zeros and empty ones. A record never counts, so one whose members are all left out is still
// written as {}.
bool IsDefault(const JsonType& type, const void* value, bool emptyToo) {
  switch (type.kind) {
    case JsonType::Bool:
      return emptyToo && !*static_cast<const bool*>(value);
    case JsonType::Text:
      return emptyToo && static_cast<const std::string*>(value)->empty();
    case JsonType::Enum:
      return emptyToo && EnumNumber(*static_cast<const JsonEnum*>(type.details), value) == 0;
    case JsonType::Record:
      return false;
    case JsonType::List:
      return emptyToo && static_cast<const JsonList*>(type.details)->size(value) == 0;
    case JsonType::Map:
      return emptyToo && static_cast<const JsonMap*>(type.details)->empty(value);
    case JsonType::Maybe:
      return !static_cast<const JsonMaybe*>(type.details)->get(value);
    case JsonType::Other:
      // A JsonValue that holds null is as absent as an empty optional, so it goes without
      // emptyToo. It is recognised by the address of its table.
      return static_cast<const JsonOther*>(type.details)->isDefault(value) && (emptyToo || type.details == &kJsonAny);
    default:
      // Negative zero equals 0 and counts as default; NaN equals nothing and is written.
      return emptyToo && AsNumber(type.kind, value, [](auto number) { return number == 0; });
  }
}

// Offsets are in bytes, hence the step through a char pointer.
const void* At(const void* object, const JsonField& field) {
  return static_cast<const char*>(object) + field.offset;
}
void* At(void* object, const JsonField& field) {
  return static_cast<char*>(object) + field.offset;
}

void WriteRecord(JsonWriter& writer, const JsonRecord& record, const void* object) {
  const JsonStyle::LeaveOut leaveOut = writer.style.leaveOut;
  const bool emptyToo = leaveOut == JsonStyle::LeaveOut::Defaults;
  writer.BeginObject();
  for (std::size_t i = 0; i < record.count; ++i) {
    const JsonField& field = record.fields[i];
    // A field with its own writer is written whatever the style leaves out. One with neither
    // writer nor type is passed over.
    if (field.write) {
      writer.PlainName(field.key);
      field.write(object, writer);
    } else if (field.type) {
      const void* value = At(object, field);
      // Both this value and that of a fresh object must be default. If construction sets a member
      // to 5 and it now holds 0, the 0 is written, since a reader that found nothing would keep
      // the 5.
      if (leaveOut != JsonStyle::LeaveOut::Nothing && IsDefault(*field.type, value, emptyToo) &&
          (!record.fresh || IsDefault(*field.type, At(record.fresh(), field), emptyToo))) {
        continue;
      }
      writer.PlainName(field.key);
      WriteJsonValue(writer, *field.type, value);
    }
  }
  writer.EndObject();
}

// The map's each takes a function and a context pointer, so this carries what WriteEntry needs. It
// holds references and lives on the stack of WriteJsonValue during the call.
struct MapVisit {
  JsonWriter& writer;
  const JsonMap& map;
};

// Names in JSON are texts, so other keys are turned into one: enumerations by name where there is
// one, numbers in decimal digits.
void WriteEntry(void* context, const void* key, const void* value) {
  const auto& [writer, map] = *static_cast<MapVisit*>(context);
  if (map.key->kind == JsonType::Text) {
    writer.Name(*static_cast<const std::string*>(key));
  } else {
    // Enumeration keys go by name even when style.enumNames is off, unlike enumeration values.
    const bool named = map.key->kind == JsonType::Enum;
    // Points to a JsonEnum only if named is true, and is used only then.
    const JsonEnum* names = static_cast<const JsonEnum*>(map.key->details);
    const JsonType::Kind kind = named ? names->number : map.key->kind;
    const std::string_view name = named ? NameOf(*names, EnumNumber(*names, key)) : std::string_view();
    writer.Name(name.empty() ? AsNumber(kind, key, [](auto number) { return std::to_string(number); })
                             : std::string(name));
  }
  WriteJsonValue(writer, *map.value, value);
}

// Returns false so that callers can fail in one statement. The path isn't touched here; it grows
// while the levels return.
bool Fail(JsonReader& reader, std::string why) {
  reader.why = std::move(why);
  return false;
}
bool FailBelow(JsonReader& reader, std::string_view member) {
  reader.path.insert(0, "." + std::string(member));
  return false;
}

std::string Describe(const JsonNode& node) {
  switch (node.kind) {
    case JsonNode::Null:
      return "null";
    case JsonNode::False:
      return "false";
    case JsonNode::True:
      return "true";
    case JsonNode::Number:
      return std::string(node.AsText().substr(0, 40));
    case JsonNode::Text:
      return "\"" + std::string(node.AsText().substr(0, 40)) + "\"";
    case JsonNode::List:
      return "a list";
    default:
      return "an object";
  }
}
// The result is false in all cases, which lets callers write a check, then || and this call.
bool Unfit(JsonReader& reader, const JsonNode& node, const char* wanted) {
  return Fail(reader, std::string("expected ") + wanted + ", found " + Describe(node));
}

// Fields that the text doesn't mention are left alone, and unknown names are skipped. A name that
// comes twice is read twice into the same field.
bool ReadRecord(JsonReader& reader, const JsonRecord& record, const JsonNode& node, void* object) {
  if (node.kind != JsonNode::Object) return Unfit(reader, node, "an object");
  // Members mostly come in the order of the fields, so the search goes on where it last ended.
  std::size_t next = 0;
  // In an empty object this points behind the object's node, where there may be nothing; the loop
  // then doesn't look at it.
  const JsonNode* member = node.First();
  for (std::uint32_t i = 0; i < node.size; ++i) {
    const std::string_view key = member->AsText();
    const JsonNode& value = *member->Next();
    // The span leads past everything nested in the value to the next name.
    member = value.Next();
    // One round through the fields at most. With fields a, b, c and members a, c, the c is found
    // on the second try; an unknown name takes three tries and leaves next where it was.
    for (std::size_t tries = 0; tries < record.count; ++tries) {
      const JsonField& field = record.fields[next];
      next = next + 1 == record.count ? 0 : next + 1;
      // Comparing sizes first keeps memcmp within both texts.
      if (field.key.size() != key.size() || std::memcmp(field.key.data(), key.data(), key.size()) != 0) continue;
      const bool read = field.read   ? field.read(object, reader, value)
                        : field.type ? ReadJsonValue(reader, *field.type, value, At(object, field))
                                     : true;
      if (!read) return FailBelow(reader, key);
      break;
    }
  }
  return true;
}

// An object that should be there, and isn't.
bool IsMissing(const JsonType& type, const JsonNode& node) {
  // Other kinds deal with null themselves: texts, lists and maps become empty, numbers and
  // booleans stay as they are.
  return node.kind == JsonNode::Null && (type.kind == JsonType::Maybe || type.kind == JsonType::Record);
}

bool ReadList(JsonReader& reader, const JsonList& list, const JsonNode& node, void* into) {
  if (node.kind != JsonNode::List) return Unfit(reader, node, "a list");
  // Emptied first, so that the elements replace the old ones instead of following them.
  list.clear(into, node.size);
  const JsonNode* element = node.First();
  for (std::uint32_t i = 0; i < node.size; ++i, element = element->Next()) {
    // Without places, a null for a record or a Maybe is dropped and the list gets shorter. The
    // index still counts it, so an error names the position in the text, from 0.
    if (!list.hasPlaces && IsMissing(*list.element, *element)) continue;
    if (!ReadJsonValue(reader, *list.element, *element, list.append(into))) {
      return FailBelow(reader, std::to_string(i));
    }
  }
  return true;
}

bool ReadMap(JsonReader& reader, const JsonMap& map, const JsonNode& node, void* into) {
  if (node.kind != JsonNode::Object) return Unfit(reader, node, "an object");
  // This comes before the check of the style, so a map that the style doesn't read ends up empty.
  map.clear(into);
  if (reader.style.textKeysOnly && map.key->kind != JsonType::Text) return true;
  const JsonNode* member = node.First();
  for (std::uint32_t i = 0; i < node.size; ++i) {
    const std::string_view key = member->AsText();
    const JsonNode& value = *member->Next();
    member = value.Next();
    // Such a member adds no entry, and its key isn't looked at.
    if (IsMissing(*map.value, value)) continue;
    void* place = map.add(into, key);
    // The key is named in the reason, so the path ends at the map itself.
    if (!place) return Fail(reader, "\"" + std::string(key) + "\" is no key of this map");
    if (!ReadJsonValue(reader, *map.value, value, place)) return FailBelow(reader, key);
  }
  return true;
}

// A number is true unless it is 0. Numbers in quotes are refused here, though ReadNumber takes
// them.
bool ReadBool(JsonReader& reader, const JsonNode& node, bool& value) {
  double number = 0;
  if (node.kind == JsonNode::True || node.kind == JsonNode::False) {
    value = node.kind == JsonNode::True;
  } else if (node.kind == JsonNode::Text && (node.AsText() == "true" || node.AsText() == "True")) {
    value = true;
  } else if (node.kind == JsonNode::Text && (node.AsText() == "false" || node.AsText() == "False")) {
    value = false;
  } else if (node.kind == JsonNode::Number && ParseJsonNumber(node.AsText(), number)) {
    value = number != 0;
  } else {
    return Unfit(reader, node, "true or false");
  }
  return true;
}

bool ReadEnum(JsonReader& reader, const JsonEnum& type, const JsonNode& node, void* value) {
  std::int64_t number = 0;
  if (node.kind == JsonNode::Text) {
    const std::optional<std::int64_t> named = type.names ? type.names().Parse(node.AsText()) : std::nullopt;
    // Only a style with enumNames lets an unknown name pass, as 0; otherwise it is an error.
    if (!named && !reader.style.enumNames) return Unfit(reader, node, "a name of the enumeration");
    number = named.value_or(0);
  } else if (node.kind != JsonNode::Number || !ParseJsonNumber(node.AsText(), number)) {
    return Unfit(reader, node, "a name or number of the enumeration");
  }
  // Reached only with a usable number, so a failure leaves the old value in place.
  SetEnum(type, value, number);
  return true;
}

// The target type sets the range: 300 fails for a Uint8, and 1.5 for any whole kind. After a
// failure the target may have changed, because parsing 1.5 as a whole number stores the 1 before
// it stops at the point.
bool ReadNumber(JsonReader& reader, JsonType::Kind kind, const JsonNode& node, void* value) {
  // Numbers in quotes are taken too; so are the names that stand for what JSON has no number for.
  const bool read = (node.kind == JsonNode::Number || node.kind == JsonNode::Text) &&
                    AsNumber(kind, value, [&](auto& number) { return ParseJsonNumber(node.AsText(), number); });
  // Relies on the floating kinds standing behind the whole ones in JsonType::Kind.
  return read || Unfit(reader, node, kind >= JsonType::Float ? "a number" : "a whole number of its size");
}

}  // namespace

// The kind decides which struct type.details is cast to, so the two must always be set together.
void WriteJsonValue(JsonWriter& writer, const JsonType& type, const void* value) {
  switch (type.kind) {
    case JsonType::Bool:
      return writer.Bool(*static_cast<const bool*>(value));
    case JsonType::Text:
      return writer.Text(*static_cast<const std::string*>(value));
    case JsonType::Enum: {
      const JsonEnum& names = *static_cast<const JsonEnum*>(type.details);
      const std::int64_t number = EnumNumber(names, value);
      const std::string_view name = writer.style.enumNames ? NameOf(names, number) : std::string_view();
      return name.empty() ? writer.Integer(number) : writer.Text(name);
    }
    case JsonType::Record:
      return WriteRecord(writer, *static_cast<const JsonRecord*>(type.details), value);
    case JsonType::List: {
      const JsonList& list = *static_cast<const JsonList*>(type.details);
      writer.BeginList();
      for (std::size_t i = 0, size = list.size(value); i < size; ++i) {
        WriteJsonValue(writer, *list.element, list.at(value, i));
      }
      return writer.EndList();
    }
    case JsonType::Map: {
      MapVisit visit{writer, *static_cast<const JsonMap*>(type.details)};
      writer.BeginObject();
      if (!writer.style.textKeysOnly || visit.map.key->kind == JsonType::Text) {
        visit.map.each(value, &visit, WriteEntry);
      }
      return writer.EndObject();
    }
    case JsonType::Maybe: {
      const JsonMaybe& maybe = *static_cast<const JsonMaybe*>(type.details);
      const void* held = maybe.get(value);
      // The text has no mark for a Maybe: what it holds is written as if it stood there directly.
      return held ? WriteJsonValue(writer, *maybe.value, held) : writer.Null();
    }
    case JsonType::Other:
      return static_cast<const JsonOther*>(type.details)->write(value, writer);
    default:
      // The number is passed by value so that decltype gives the bare type for these tests.
      // Unsigned has a call of its own because 18446744073709551615 would come out as -1 through a
      // signed one.
      AsNumber(type.kind, value, [&](auto number) {
        if constexpr (std::is_floating_point_v<decltype(number)>) {
          writer.Real(number);
        } else if constexpr (std::is_signed_v<decltype(number)>) {
          writer.Integer(number);
        } else {
          writer.Unsigned(number);
        }
      });
  }
}

// The first switch holds the kinds that make something of null, the second those that keep their
// value. A kind for which null has a meaning must be handled before the check between them.
bool ReadJsonValue(JsonReader& reader, const JsonType& type, const JsonNode& node, void* value) {
  switch (type.kind) {
    case JsonType::Text: {
      std::string& text = *static_cast<std::string*>(value);
      if (node.kind == JsonNode::Null) {
        text.clear();
      } else if (node.kind == JsonNode::Text || node.kind == JsonNode::Number) {
        // Numbers are taken as written, so 1.50 stays 1.50.
        text = node.AsText();
      } else if (node.kind == JsonNode::True || node.kind == JsonNode::False) {
        // For these two nodes Describe gives the bare word, so its wording ends up in data here
        // and not just in messages.
        text = Describe(node);
      } else {
        return Unfit(reader, node, "a text");
      }
      return true;
    }
    case JsonType::List: {
      const JsonList& list = *static_cast<const JsonList*>(type.details);
      if (node.kind != JsonNode::Null) return ReadList(reader, list, node, value);
      list.clear(value, 0);
      return true;
    }
    case JsonType::Map: {
      const JsonMap& map = *static_cast<const JsonMap*>(type.details);
      if (node.kind != JsonNode::Null) return ReadMap(reader, map, node, value);
      map.clear(value);
      return true;
    }
    case JsonType::Maybe: {
      const JsonMaybe& maybe = *static_cast<const JsonMaybe*>(type.details);
      if (node.kind != JsonNode::Null) return ReadJsonValue(reader, *maybe.value, node, maybe.need(value));
      maybe.reset(value);
      return true;
    }
    case JsonType::Other:
      // These readers get null too. They only say yes or no, so the reason is added here.
      return static_cast<const JsonOther*>(type.details)->read(value, node) || Unfit(reader, node, "another value");
    default:
      break;
  }
  // Null says nothing about a value that is always there.
  if (node.kind == JsonNode::Null) return true;
  switch (type.kind) {
    case JsonType::Bool:
      return ReadBool(reader, node, *static_cast<bool*>(value));
    case JsonType::Enum:
      return ReadEnum(reader, *static_cast<const JsonEnum*>(type.details), node, value);
    case JsonType::Record:
      return ReadRecord(reader, *static_cast<const JsonRecord*>(type.details), node, value);
    default:
      return ReadNumber(reader, type.kind, node, value);
  }
}

// Wraps the key in a single text node, so that keys are converted like quoted values: "12" becomes
// 12 for an Int32. The default style applies, under which an unknown enumeration name is refused
// instead of read as 0. The reason for a failure is dropped.
bool ReadJsonKey(const JsonType& type, std::string_view text, void* key) {
  const JsonNode node{text.data(), static_cast<std::uint32_t>(text.size()), JsonNode::Text, 1};
  const JsonStyle style;
  JsonReader reader{style, {}, {}};
  return ReadJsonValue(reader, type, node, key);
}

std::string WriteJson(const JsonType& type, const void* value, const JsonStyle& style) {
  JsonWriter writer(style);
  WriteJsonValue(writer, type, value);
  return writer.Take();
}

Result<> ReadJson(const JsonType& type, std::string_view text, void* into, const JsonStyle& style) {
  // Must outlive both passes below, since the nodes point into its text.
  JsonTape tape;
  if (Result<> parsed = tape.Parse(text); !parsed) return parsed;
  JsonReader reader{style, {}, {}};
  const JsonRecord* record = type.kind == JsonType::Record ? static_cast<const JsonRecord*>(type.details) : nullptr;
  bool read = true;
  // Other types, and records without make, are read straight into the target, so a failure can
  // leave them partly filled.
  if (record && record->make) {
    // Tried on another object first, so that a failure halfway leaves this one as it was.
    const std::unique_ptr<void, void (*)(void*)> trial(record->make(), record->destroy);
    read = ReadJsonValue(reader, type, tape.Root(), trial.get());
  }
  if (read && ReadJsonValue(reader, type, tape.Root(), into)) return {};
  // Each part of the path starts with a point, and the first is cut off: .items.3 gives "items.3:
  // expected a number, found a list". An empty path means that the root itself didn't fit.
  return Failure{(reader.path.empty() ? std::string() : reader.path.substr(1) + ": ") + reader.why};
}

}  // namespace engine
