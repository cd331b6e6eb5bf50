// Describes how a class is stored as JSON, once, where its members are declared:
//
//   struct UserBoxData : UserAssetData {
//     RECORD(UserBoxData, UserAssetData);      // or RECORD(Name) without a described base; below "public:" in a class
//     STORED(boxID, int) = 0;                  // a member under its own name
//     STORED_AS(unlockKey, "uk", std::string); // a member under another key
//     STORED_TEXTS(arenaID, boxRewardCofig);   // std::string members
//     STORED_PLACES_AS(slots, "s", std::vector<std::shared_ptr<Chest>>);  // null stands for an empty place
//     int cached = 0;                          // declared as usual: not stored
//     int Count() const;
//     ONLY_WRITTEN(Count);                     // the method's result is written, and ignored when read
//     void TakeOld(std::vector<int> ids);
//     ONLY_READ("oldIds", TakeOld, std::vector<int>);  // handed over when read, never written
//   };
//
// and, in a .cpp file, RECORD_TABLES(UserBoxData, ...); A record declared inside another one stands above the other's
// RECORD.
//
// Members can be numbers, flags, texts, enumerations (by name if declared with NAMED_ENUM), dates, spans, big integers,
// records, JsonValue, and lists, maps, optionals and smart pointers of all these. Objects that a list or map should
// hold but that are null are skipped when read: whoever goes through it need not ask. ReadJson and WriteJson are in
// Json.h.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/EnumNames.h"

#define RECORD(Self, ...)                               \
  using JsonSelf = Self;                                \
  using JsonBase = engine::JsonBaseOf<__VA_ARGS__>;     \
  [[maybe_unused]] static const engine::JsonType kJson; \
  friend struct engine::JsonAccess;                     \
  static constexpr int kJsonFirst = __COUNTER__ + 1;    \
  template <class S>                                    \
  static void JsonAt(engine::JsonIndex<-1>)

#define STORED(name, ...) STORED_AS(name, #name, __VA_ARGS__)
#define STORED_AS(name, key, ...) ENGINE_STORED(name, key, engine::JsonTypeOf<decltype(S::name)>(), __VA_ARGS__)
#define STORED_PLACES_AS(name, key, ...) \
  ENGINE_STORED(name, key, &engine::detail::kPlaces<decltype(S::name)>, __VA_ARGS__)
#define ENGINE_STORED(name, key, type, ...)                                                \
  template <class S>                                                                       \
  static constexpr engine::JsonField JsonAt(engine::JsonIndex<__COUNTER__ - kJsonFirst>) { \
    return {key, offsetof(S, name), type};                                                 \
  }                                                                                        \
  __VA_ARGS__ name
#define STORED_TEXTS(...) ENGINE_FOR_EACH(ENGINE_STORED_TEXT, __VA_ARGS__) static_assert(true)
#define ONLY_WRITTEN(method)                                                                                    \
  template <class S>                                                                                            \
  static constexpr engine::JsonField JsonAt(engine::JsonIndex<__COUNTER__ - kJsonFirst>) {                      \
    return {#method, 0, nullptr, [](const void* object, engine::JsonWriter& writer) {                           \
              const auto value = static_cast<const S*>(object)->method();                                       \
              engine::WriteJsonValue(writer, *engine::JsonTypeOf<std::remove_cv_t<decltype(value)>>(), &value); \
            }};                                                                                                 \
  }                                                                                                             \
  static_assert(true)
#define ONLY_READ(key, method, ...)                                                                                \
  template <class S>                                                                                               \
  static constexpr engine::JsonField JsonAt(engine::JsonIndex<__COUNTER__ - kJsonFirst>) {                         \
    return {key, 0, nullptr, nullptr, [](void* object, engine::JsonReader& reader, const engine::JsonNode& node) { \
              __VA_ARGS__ value{};                                                                                 \
              if (!engine::ReadJsonValue(reader, *engine::JsonTypeOf<__VA_ARGS__>(), node, &value)) return false;  \
              static_cast<S*>(object)->method(std::move(value));                                                   \
              return true;                                                                                         \
            }};                                                                                                    \
  }                                                                                                                \
  static_assert(true)

#define RECORD_TABLES(...) ENGINE_FOR_EACH(ENGINE_RECORD_TABLE, __VA_ARGS__) static_assert(true)

#define ENGINE_STORED_TEXT(name) STORED(name, std::string);
#define ENGINE_RECORD_TABLE(Type) constinit const engine::JsonType Type::kJson = engine::JsonAccess::Record<Type>();
// Calls a macro for each of up to 256 arguments.
#define ENGINE_FOR_EACH(macro, ...) __VA_OPT__(ENGINE_EXPAND4(ENGINE_EACH(macro, __VA_ARGS__)))
#define ENGINE_EACH(macro, first, ...) macro(first) __VA_OPT__(ENGINE_AGAIN ENGINE_PARENS(macro, __VA_ARGS__))
#define ENGINE_AGAIN() ENGINE_EACH
#define ENGINE_PARENS ()
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__

namespace engine {

class BigInt;
class DateTime;
class JsonValue;
class JsonWriter;
class TimeSpan;
struct JsonNode;
struct JsonReader;

// How one C++ type is stored. Everything below this line is the machinery behind the macros: plain constant tables, so
// that a described class costs little to compile and nothing at start.
struct JsonType {
  enum Kind : std::uint8_t {
    Bool,
    Int8,
    Int16,
    Int32,
    Int64,
    Uint8,
    Uint16,
    Uint32,
    Uint64,
    Float,
    Double,
    Text,
    Enum,
    Record,
    List,
    Map,
    Maybe,
    Other
  };
  Kind kind;
  // The struct Json... of the kind.
  const void* details = nullptr;
};

struct JsonField {
  std::string_view key;
  std::size_t offset = 0;
  // None for members that have only one of the two functions.
  const JsonType* type = nullptr;
  void (*write)(const void* object, JsonWriter& writer) = nullptr;
  bool (*read)(void* object, JsonReader& reader, const JsonNode& node) = nullptr;
};

struct JsonRecord {
  const JsonField* fields;
  std::size_t count;
  // A new object; none for classes that can't be made without arguments.
  void* (*make)();
  void (*destroy)(void* object);
  // An object as construction leaves it.
  const void* (*fresh)();
};

struct JsonEnum {
  JsonType::Kind number;
  const EnumNames& (*names)();
};

struct JsonList {
  const JsonType* element;
  void (*clear)(void* list, std::size_t expected);
  void* (*append)(void* list);
  std::size_t (*size)(const void* list);
  const void* (*at)(const void* list, std::size_t index);
  // Its objects may be missing.
  bool hasPlaces;
};

struct JsonMap {
  const JsonType* key;
  const JsonType* value;
  void (*clear)(void* map);
  // Where the value of a key goes; null when the text is no such key.
  void* (*add)(void* map, std::string_view key);
  bool (*empty)(const void* map);
  void (*each)(const void* map, void* context, void (*visit)(void* context, const void* key, const void* value));
};

struct JsonMaybe {
  const JsonType* value;
  const void* (*get)(const void* maybe);
  // The present value, or a new one.
  void* (*need)(void* maybe);
  void (*reset)(void* maybe);
};

// For types with a stored form of their own.
struct JsonOther {
  void (*write)(const void* value, JsonWriter& writer);
  // False when the node holds no such value.
  bool (*read)(void* value, const JsonNode& node);
  bool (*isDefault)(const void* value);
};

extern const JsonOther kJsonBigInt, kJsonDateTime, kJsonTimeSpan, kJsonAny;

void WriteJsonValue(JsonWriter& writer, const JsonType& type, const void* value);
bool ReadJsonValue(JsonReader& reader, const JsonType& type, const JsonNode& node, void* value);
bool ReadJsonKey(const JsonType& type, std::string_view text, void* key);

template <int>
struct JsonIndex {};
template <class B = void>
using JsonBaseOf = B;

template <class T>
constexpr const JsonType* JsonTypeOf();

namespace detail {

template <class T>
constexpr JsonType::Kind NumberKind() {
  if constexpr (std::is_same_v<T, bool>) return JsonType::Bool;
  if constexpr (std::is_same_v<T, float>) return JsonType::Float;
  if constexpr (std::is_same_v<T, double>) return JsonType::Double;
  constexpr int log = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
  return static_cast<JsonType::Kind>((std::is_signed_v<T> ? JsonType::Int8 : JsonType::Uint8) + log);
}

template <class E>
constexpr JsonEnum MakeEnum() {
  if constexpr (NamedEnum<E>) return {NumberKind<std::underlying_type_t<E>>(), &EnumNames::Of<E>};
  return {NumberKind<std::underlying_type_t<E>>(), nullptr};
}
template <class E>
inline constexpr JsonEnum kEnum = MakeEnum<E>();

template <class L, bool hasPlaces = false>
inline constexpr JsonList kList = {
    JsonTypeOf<typename L::value_type>(),
    [](void* list, std::size_t expected) {
      static_cast<L*>(list)->clear();
      if constexpr (requires(L & l) { l.reserve(expected); }) static_cast<L*>(list)->reserve(expected);
    },
    [](void* list) -> void* { return &static_cast<L*>(list)->emplace_back(); },
    [](const void* list) -> std::size_t { return static_cast<const L*>(list)->size(); },
    [](const void* list, std::size_t index) -> const void* { return &(*static_cast<const L*>(list))[index]; },
    hasPlaces};
template <class L>
inline constexpr JsonType kPlaces{JsonType::List, &kList<L, true>};

template <class M>
inline constexpr JsonMap kMap = {JsonTypeOf<typename M::key_type>(),
                                 JsonTypeOf<typename M::mapped_type>(),
                                 [](void* map) { static_cast<M*>(map)->clear(); },
                                 [](void* map, std::string_view text) -> void* {
                                   typename M::key_type key{};
                                   if (!ReadJsonKey(*JsonTypeOf<typename M::key_type>(), text, &key)) return nullptr;
                                   return &(*static_cast<M*>(map))[std::move(key)];
                                 },
                                 [](const void* map) { return static_cast<const M*>(map)->empty(); },
                                 [](const void* map, void* context, void (*visit)(void*, const void*, const void*)) {
                                   for (const auto& [key, value] : *static_cast<const M*>(map))
                                     visit(context, &key, &value);
                                 }};

template <class M>
inline constexpr JsonMaybe kMaybe = {JsonTypeOf<std::remove_cvref_t<decltype(*std::declval<M&>())>>(),
                                     [](const void* maybe) -> const void* {
                                       const M& m = *static_cast<const M*>(maybe);
                                       return m ? &*m : nullptr;
                                     },
                                     [](void* maybe) -> void* {
                                       M& m = *static_cast<M*>(maybe);
                                       using T = std::remove_cvref_t<decltype(*m)>;
                                       if (!m) {
                                         if constexpr (requires { m.emplace(); }) {
                                           m.emplace();
                                         } else {
                                           m = M(new T());
                                         }
                                       }
                                       return &*m;
                                     },
                                     [](void* maybe) { static_cast<M*>(maybe)->reset(); }};

template <class T>
constexpr JsonType MakeType() {
  if constexpr (requires { typename T::StoredAs; }) {
    static_assert(sizeof(T) == sizeof(typename T::StoredAs), "only a plain wrapper can be stored as what it wraps");
    return MakeType<typename T::StoredAs>();
  } else if constexpr (std::is_arithmetic_v<T>) {
    return {NumberKind<T>()};
  } else if constexpr (std::is_enum_v<T>) {
    return {JsonType::Enum, &kEnum<T>};
  } else if constexpr (std::is_same_v<T, std::string>) {
    return {JsonType::Text};
  } else if constexpr (std::is_same_v<T, BigInt>) {
    return {JsonType::Other, &kJsonBigInt};
  } else if constexpr (std::is_same_v<T, DateTime>) {
    return {JsonType::Other, &kJsonDateTime};
  } else if constexpr (std::is_same_v<T, TimeSpan>) {
    return {JsonType::Other, &kJsonTimeSpan};
  } else if constexpr (std::is_same_v<T, JsonValue>) {
    return {JsonType::Other, &kJsonAny};
  } else if constexpr (requires { typename T::mapped_type; }) {
    return {JsonType::Map, &kMap<T>};
  } else if constexpr (requires(T & t) { t.emplace_back(); }) {
    static_assert(!std::is_same_v<T, std::vector<bool>>,
                  "std::vector<bool> has no elements to point to: use std::deque");
    return {JsonType::List, &kList<T>};
  } else {
    static_assert(
        requires(T & t) {
          *t;
          t.reset();
        },
        "this type can't be stored: is its RECORD missing?");
    return {JsonType::Maybe, &kMaybe<T>};
  }
}
template <class T>
inline constexpr JsonType kType = MakeType<T>();

}  // namespace detail

template <class T>
constexpr const JsonType* JsonTypeOf() {
  if constexpr (requires { typename T::JsonSelf; }) {
    static_assert(std::is_same_v<typename T::JsonSelf, T>, "a class derived from a record needs its own RECORD");
    return &T::kJson;
  } else {
    return &detail::kType<T>;
  }
}

struct JsonAccess {
  template <class T>
  static constexpr JsonType Record() {
    static_assert(FindRepeatedKey<T>() == 0,
                  "two members are stored under one key; the second is the one of this number");
    return {JsonType::Record, &kRecord<T>};
  }

 private:
  template <class T, int I = 0>
  static constexpr int CountOwn() {
    if constexpr (requires { T::template JsonAt<T>(JsonIndex<I>()); }) {
      return CountOwn<T, I + 1>();
    } else {
      static_assert(!HasBehind<T, I>(std::make_integer_sequence<int, 32>()),
                    "a record declared inside another one stands above the other's RECORD");
      return I;
    }
  }
  // Members are numbered in one row, which another record in their midst interrupts.
  template <class T, int I, int... K>
  static constexpr bool HasBehind(std::integer_sequence<int, K...>) {
    return (requires { T::template JsonAt<T>(JsonIndex<I + 1 + K>()); } || ...);
  }
  template <class T>
  static constexpr int Count() {
    if constexpr (std::is_void_v<T>) {
      return 0;
    } else {
      return Count<typename T::JsonBase>() + CountOwn<T>();
    }
  }
  // The members that T declares, at their places in an object of class S.
  template <class S, class T, int... I>
  static constexpr void AddOwn(JsonField* out, std::integer_sequence<int, I...>) {
    ((out[I] = T::template JsonAt<S>(JsonIndex<I>())), ...);
  }
  template <class S, class T>
  static constexpr void Add(JsonField* out) {
    if constexpr (!std::is_void_v<T>) {
      Add<S, typename T::JsonBase>(out);
      AddOwn<S, T>(out + Count<typename T::JsonBase>(), std::make_integer_sequence<int, CountOwn<T>()>());
    }
  }
  template <int N>
  struct Fields {
    JsonField fields[N == 0 ? 1 : N];
  };
  template <class T>
  static constexpr Fields<Count<T>()> AllFields() {
    Fields<Count<T>()> all{};
    Add<T, T>(all.fields);
    return all;
  }
  template <class T>
  static constexpr Fields<Count<T>()> kFields = AllFields<T>();
  // Counted from 1, those of the bases first; 0 where each has its own.
  template <class T>
  static constexpr int FindRepeatedKey() {
    for (int i = 0; i < Count<T>(); ++i) {
      for (int k = 0; k < i; ++k) {
        if (kFields<T>.fields[k].key == kFields<T>.fields[i].key) return i + 1;
      }
    }
    return 0;
  }

  template <class T>
  static constexpr JsonRecord MakeRecord() {
    if constexpr (std::is_default_constructible_v<T>) {
      return {kFields<T>.fields, Count<T>(), []() -> void* { return new T(); },
              [](void* object) { delete static_cast<T*>(object); },
              []() -> const void* {
                static const T fresh{};
                return &fresh;
              }};
    } else {
      return {kFields<T>.fields, Count<T>(), nullptr, nullptr, nullptr};
    }
  }
  template <class T>
  static constexpr JsonRecord kRecord = MakeRecord<T>();
};

}  // namespace engine
