// Remote tuning, diagnostics and service control.
#pragma once

#include <deque>

#include "game/backend/api/Message.h"

namespace NakamaHttp {

// The configuration itself is a JSON text inside a text.
struct GetZandorTuneConfigReq {
  RECORD(GetZandorTuneConfigReq);
  OPTIONAL_TEXTS(ConfigId, FeatureId);
};
struct GetZandorTuneConfigResp {
  RECORD(GetZandorTuneConfigResp);
  // ConfigJson is still unparsed after the answer has been read, so its user has to parse it
  // separately.
  TEXTS(ConfigId, ConfigJson);
};
struct SetZandorTuneConfigReq {
  RECORD(SetZandorTuneConfigReq);
  OPTIONAL_TEXTS(ConfigId, ConfigJson);
};
struct SetZandorTuneConfigResp {
  RECORD(SetZandorTuneConfigResp);
  TEXTS(ConfigId, ConfigJson);
};

NAMED_ENUM(EnumValue, ENUM_VAL_1, ENUM_VAL_2);
// Stands alone, as a map value and as a list item in the message below. It has to be complete
// before that one, since std::optional needs the full type, and it holds no further message, so
// nesting ends here.
struct CodegenEchoSubMessage {
  RECORD(CodegenEchoSubMessage);
  FIELD(StringInt64Map, engine::OrderedMap<std::string, std::int64_t>);
  FIELD(RepeatedString, std::vector<std::string>);
  FIELD(Int32Field, int) = 0;
  FIELD(Int64Field, std::int64_t) = 0;
};
// Every kind of field there is, sent to get it back.
struct CodegenEchoMessage {
  RECORD(CodegenEchoMessage);
  FIELD(NullMessage, std::optional<CodegenEchoSubMessage>);
  // Same type as NullMessage: one optional can stay without a value while the other carries a
  // message.
  FIELD(FilledMessage, std::optional<CodegenEchoSubMessage>);

  FIELD(StringStringMap, engine::OrderedMap<std::string, std::string>);
  FIELD(StringInt32Map, engine::OrderedMap<std::string, int>);
  FIELD(StringInt64Map, engine::OrderedMap<std::string, std::int64_t>);
  FIELD(StringDoubleMap, engine::OrderedMap<std::string, double>);
  FIELD(StringBoolMap, engine::OrderedMap<std::string, bool>);
  FIELD(StringMessageMap, engine::OrderedMap<std::string, CodegenEchoSubMessage>);
  FIELD(StringEnumMap, engine::OrderedMap<std::string, EnumValue>);
  // Maps without text keys do not travel: they are written as {} and read as empty.
  FIELD(Int32Int32Map, engine::OrderedMap<int, int>);
  FIELD(Int32StringMap, engine::OrderedMap<int, std::string>);

// Declares three fields for one element type: LISTS(Int32, std::vector<int>) gives Int32ListEmpty,
// Int32ListSingleItem and Int32ListMultiItem. The type comes last as __VA_ARGS__, so one with a
// comma in it would still arrive whole.
#define LISTS(kind, ...)                    \
  FIELD(kind##ListEmpty, __VA_ARGS__);      \
  FIELD(kind##ListSingleItem, __VA_ARGS__); \
  FIELD(kind##ListMultiItem, __VA_ARGS__)
  LISTS(Int32, std::vector<int>);
  LISTS(Int64, std::vector<std::int64_t>);
  // A deque, because std::vector<bool> packs its elements into bits and can't hand out a plain
  // bool reference to one.
  LISTS(Bool, std::deque<bool>);
  LISTS(Double, std::vector<double>);
  LISTS(Message, std::vector<CodegenEchoSubMessage>);
  LISTS(String, std::vector<std::string>);
  LISTS(Enum, std::vector<EnumValue>);
#undef LISTS

  OPTIONAL_TEXTS(NullString);
  // Unlike NullString, the plain numbers and the flag have no state for a missing value: they
  // start as 0 and false, so null and zero look alike here.
  FIELD(NullInt32, int) = 0;
  FIELD(NullInt64, std::int64_t) = 0;
  FIELD(NullBool, bool) = false;
  FIELD(NullDouble, double) = 0;
  // Optional, so that an empty text can be told from none.
  OPTIONAL_TEXTS(EmptyString, FilledString);
  FIELD(FilledInt32, int) = 0;
  FIELD(FilledInt64, std::int64_t) = 0;
  FIELD(FilledBool, bool) = false;
  FIELD(FilledDouble, double) = 0;
  FIELD(FilledEnum, EnumValue) = EnumValue::ENUM_VAL_1;
};

struct Rpc {
  RECORD(Rpc);
  OPTIONAL_TEXTS(Id, Payload, HttpKey);
};
struct GenericRpcMessageContainer {
  RECORD(GenericRpcMessageContainer);
  // The type is qualified because the field has the same name and hides it inside this struct.
  FIELD(Rpc, std::optional<NakamaHttp::Rpc>);
};

struct EchoResponse {
  RECORD(EchoResponse);
  FIELD(Ips, std::vector<std::string>);
};
struct SleepReq {
  RECORD(SleepReq);
  FIELD(Duration, int) = 0;
};
struct StringValue {
  RECORD(StringValue);
  TEXTS(Value);
};

}  // namespace NakamaHttp
