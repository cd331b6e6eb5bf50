// Objects that the server keeps for a user: texts under a collection and a key, each with a version.
#pragma once

#include "engine/json/JsonValue.h"
#include "game/backend/api/Message.h"

namespace NakamaHttp {

struct ReadStorageObjectId {
  RECORD(ReadStorageObjectId);
  OPTIONAL_TEXTS(Collection, Key, UserId);
};
struct ReadStorageObjectsRequest {
  RECORD(ReadStorageObjectsRequest);
  FIELD(ObjectIds, std::vector<ReadStorageObjectId>);
};

struct StorageObject {
  RECORD(StorageObject);
  TEXTS(Collection, Key, UserId, Value);
  // Only ever compared for equality.
  TEXTS(Version);
  TEXTS(UpdateTime);
};
struct StorageObjects {
  RECORD(StorageObjects);
  FIELD(Objects, std::vector<StorageObject>);
};

struct WriteStorageObject {
  RECORD(WriteStorageObject);
  // The version last seen of the object: empty when none was, without a value to write in any case.
  OPTIONAL_TEXTS(Collection, Key, Value, Version);
};
struct WriteStorageObjectsRequest {
  RECORD(WriteStorageObjectsRequest);
  FIELD(Objects, std::vector<WriteStorageObject>);
};

struct StorageObjectAck {
  RECORD(StorageObjectAck);
  TEXTS(Collection, Key, Version, UserId);
};
struct StorageObjectAcks {
  RECORD(StorageObjectAcks);
  FIELD(Acks, std::vector<StorageObjectAck>);
};

// The same with values that are JSON objects instead of texts.
using JsonMembers = engine::OrderedMap<std::string, engine::JsonValue>;
struct StorageObjectJson {
  RECORD(StorageObjectJson);
  TEXTS(Collection, Key, UserId);
  FIELD(Value, JsonMembers);
  TEXTS(Version, UpdateTime);
};
struct StorageObjectsJson {
  RECORD(StorageObjectsJson);
  FIELD(Objects, std::vector<StorageObjectJson>);
};
struct WriteStorageObjectJson {
  RECORD(WriteStorageObjectJson);
  OPTIONAL_TEXTS(Collection, Key);
  FIELD(Value, std::optional<JsonMembers>);
  OPTIONAL_TEXTS(Version);
};
struct WriteStorageObjectsJsonRequest {
  RECORD(WriteStorageObjectsJsonRequest);
  FIELD(Objects, std::vector<WriteStorageObjectJson>);
};

struct DeleteStorageObjectId {
  RECORD(DeleteStorageObjectId);
  OPTIONAL_TEXTS(Collection, Key);
};
struct DeleteStorageObjectsRequest {
  RECORD(DeleteStorageObjectsRequest);
  FIELD(ObjectIds, std::vector<DeleteStorageObjectId>);
};

}  // namespace NakamaHttp
