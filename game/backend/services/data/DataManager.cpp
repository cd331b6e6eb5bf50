#include "game/backend/services/data/DataManager.h"

#include "engine/base/DateTime.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/task/Waits.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/api/StorageMessages.h"
#include "game/backend/services/data/IDataConfigurator.h"
#include "game/backend/services/session/NakamaLog.h"

namespace Zandor::Nakama::Data {

using engine::Log;
using engine::Task;
using NakamaHttp::StorageObject;
using Utils::NakamaLog;

namespace {

std::int64_t ParseNakamaTimestampToUnix(const std::string& text) {
  if (const auto time = engine::DateTime::ParseIso(text)) return time->ToUnix();
  Log::Warning("[CloudSave] Failed to parse Nakama update time: " + text);
  return 0;
}

}  // namespace

DataManager::~DataManager() {
  SavePendingData(true);
  CleanSystem();
}

std::vector<const RecordType*> DataManager::Types() const {
  std::vector<const RecordType*> types;
  for (const auto& [key, record] : records_) types.push_back(record.type);
  return types;
}

const ServerBaseData* DataManager::GetData(const RecordType& type) const {
  const Record* record = records_.Find(type.name);
  return record && record->loaded ? record->data.get() : nullptr;
}

// --- Loading

Task<> DataManager::Load(std::function<void()> completion) {
  const std::vector<std::string> keys = Keys();
  for (auto& [key, record] : records_) {
    record.loaded = false;
    ReadFromLocal(key, record);
  }
  if (storage_.CanReadFromCloud(false)) co_await ReadFromCloud(keys);

  isInitialized_ = true;
  for (const std::string& key : keys) {
    Record& record = *records_.Find(key);
    record.loaded = true;
    record.data->OnSave = [this, key] { return AddDataToSave(key); };
    record.data->OnLoaded();
    if (record.onLoaded) record.onLoaded();
  }
  completion();
}

std::string DataManager::ReadWhole(const std::string& json, Record& record) {
  record.data = record.type->make();
  const engine::Result<> read = record.type->read(json, *record.data);
  return !read ? read.Error() : record.data->IsWhole(record.type->name) ? "" : "It does not hold this record.";
}

void DataManager::ReadFromLocal(const std::string& key, Record& record) {
  if (storage_.HasLocalCopy(key)) {
    const auto json = storage_.ReadFromLocal(key);
    const std::string why = json ? ReadWhole(*json, record) : json.Error();
    if (why.empty()) return;
    Log::Error(engine::Format("Data {0} json {1} parse error\n {2}", key, json ? json->size() : 0, why));
    storage_.SetAside(key, why);
  }
  const std::string other = game_->ReadOwnCopy(key);
  if (!other.empty() && ReadWhole(other, record).empty()) return;
  record.data = record.type->make();
  record.data->Init();
  // Defaults must never pass for a newer state of what the server holds: without a version their first write is refused
  // and both are compared.
  storage_.UpdateLastSeenVersion(key, "");
}

// --- The server's copies

std::vector<std::string> DataManager::Keys() const {
  std::vector<std::string> keys;
  for (const auto& [key, record] : records_) keys.push_back(key);
  return keys;
}

Task<bool> DataManager::ReadFromCloud(std::vector<std::string> keys) {
  // After two accounts were joined, the records here may be those of the one that ended: the server's answer was lost,
  // or another device asked for it. What is decided then holds for all of them.
  const bool isOther = storage_.IsOfAnotherAccount();
  if (isOther) keys = Keys();
  std::vector<StorageObject> objects;
  try {
    objects = co_await storage_.ReadFromCloud(keys);
  } catch (const std::exception&) {
    co_return false;
  }
  if (isOther && !objects.empty() && IsCloudPlayedLonger(objects)) {
    game_->OnProgressFound();
    TakeOver(objects);
    co_return true;
  }
  if (isOther) co_return co_await KeepOwn(std::move(objects));
  for (const StorageObject& object : objects) {
    Log::Info("[CloudSaveSync] 从云端读取：" + object.Key);
    if (std::ranges::find(keys, object.Key) == keys.end()) {
      Log::Error("[CloudSaveSync] 云端读取后，m_LoadingDatas 中不存在该 key：" + object.Key);
    } else {
      Reconcile(object);
    }
  }
  storage_.JoinAccount();
  co_return !objects.empty();
}

bool DataManager::IsCloudPlayedLonger(const std::vector<StorageObject>& objects) const {
  double here = 0, there = 0;
  for (const auto& [key, record] : records_) here = std::max(here, record.data->PlayTime().value_or(0));
  for (const StorageObject& object : objects) {
    const Record* record = records_.Find(object.Key);
    if (!record) continue;
    const auto cloud = record->type->make();
    if (record->type->read(object.Value, *cloud)) there = std::max(there, cloud->PlayTime().value_or(0));
  }
  Log::Info(engine::Format("[CloudSaveSync] another account: played {0} s here, {1} s there", here, there));
  return there > here;
}

// The records of this device go on in the account that is signed in now. They reach the server in one step, or another
// device would go on with parts of both; until they are there, they count as another account's.
Task<bool> DataManager::KeepOwn(std::vector<StorageObject> objects) {
  Storage::NakamaStorage::Texts all;
  for (const std::string& key : Keys()) {
    const auto object = std::ranges::find(objects, key, &StorageObject::Key);
    storage_.UpdateLastSeenVersion(key, object == objects.end() ? "" : object->Version);
    all[key] = AddDataToSave(key);
  }
  SavePendingData();
  if (!co_await engine::OnWorker(&engine::Files::Finish)) co_return false;
  try {
    co_await storage_.WriteToCloud(all);
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Failed to write. ") + error.what());
    co_return false;
  }
  storage_.JoinAccount();
  for (const auto& [key, text] : all) ForgetPending(key, text);
  co_return true;
}

// The account that is signed in now goes on with its own records alone: what it lacks is as of a new player. They
// belong together, with all that is known of them.
void DataManager::TakeOver(const std::vector<StorageObject>& objects) {
  const engine::Files::Together together;
  for (const std::string& key : Keys()) {
    const auto object = std::ranges::find(objects, key, &StorageObject::Key);
    const bool isThere = object != objects.end();
    std::shared_ptr<ServerBaseData> found = isThere ? ReadCloudCopy(*object) : nullptr;
    if (!found) {
      found = records_.Find(key)->type->make();
      found->Init();
    }
    game_->ReplaceOwnCopy(key, Replace(key, *found));
    storage_.AdoptVersion(key, isThere ? object->Version : "");
  }
  storage_.JoinAccount();
  SavePendingData();
}

std::shared_ptr<ServerBaseData> DataManager::ReadCloudCopy(const StorageObject& object) {
  Record copy{records_.Find(object.Key)->type};
  const std::string why = ReadWhole(object.Value, copy);
  if (why.empty()) return copy.data;
  Log::Error(engine::Format("Data {0} json {1} parse error\n {2}", object.Key, object.Value.size(), why));
  storage_.KeepDamaged(object.Key, object.Value, why);
  return nullptr;
}

void DataManager::Reconcile(const StorageObject& object) {
  const std::string& key = object.Key;
  Record& record = *records_.Find(key);
  const bool localMissing = !storage_.HasLocalCopy(key),
             versionChanged = storage_.GetLastSeenVersion(key) != object.Version;
  Log::Info(engine::Format("[CloudSaveSync][{0}] 判断是否需要对比 | 本地缺失={1} | 版本变化={2}", key, localMissing,
                           versionChanged));
  if (!localMissing && !versionChanged) return;
  Log::Info("[CloudSaveSync] 触发云端对比：" + key + " | 原因=" + (versionChanged ? "版本不一致" : "本地文件缺失"));

  const std::shared_ptr<ServerBaseData> cloud = ReadCloudCopy(object);
  std::string rule = "云端无法读取";
  const bool useCloud = cloud && IsCloudBetter(key, record, *cloud, object, rule);
  Log::Info("[CloudSaveSync] 存档选择判定：" + key + " | 结论=" + (useCloud ? "使用云端" : "使用本地") +
            " | 依据=" + rule);
  if (useCloud) {
    Log::Info("[CloudSaveSync] 应用云端存档并保存到本地：" + key);
    // The copy has to be on the disk before its version counts as seen, or a kill in between revives the old one.
    (void)storage_.WriteToLocal(key, object.Value);
    Replace(key, *cloud);
  } else {
    Log::Info("[CloudSaveSync] 保留本地存档并保存：" + key);
    record.data->Save();
  }
  storage_.UpdateLastSeenVersion(key, object.Version);
}

bool DataManager::IsCloudBetter(const std::string& key, const Record& record, const ServerBaseData& cloud,
                                const StorageObject& object, std::string& rule) const {
  const auto here = record.data->PlayTime(), there = cloud.PlayTime();
  if (!here || !there) {
    rule = "保存时间";
    return storage_.GetLastSavedUnixTime(key) < ParseNakamaTimestampToUnix(object.UpdateTime);
  }
  if (storage_.GetLastSeenVersion(key).empty() && *here != *there) {
    // Most likely made from defaults on this device: its date is young, but it holds less.
    rule = "游戏时长";
    return *there > *here;
  }
  rule = "ShouldReplaceWith";
  return record.data->ShouldReplaceWith(cloud);
}

ServerBaseData::Saved DataManager::Replace(const std::string& key, const ServerBaseData& newRecord) {
  Record* record = records_.Find(key);
  if (!record || !record->data) return nullptr;
  // The game holds the object, so it stays and takes the new values.
  const auto read = [&] {
    const auto done = record->type->read(record->type->write(newRecord), *record->data);
    if (!done) Log::Error("[CloudSaveSync] " + key + ": " + done.Error());
  };
  record->loaded ? record->data->Refill(read) : read();
  return AddDataToSave(key);
}

// --- Saving

void DataManager::Tick() {
  storage_.StoreVersions();
  SavePendingData();
  WriteToCloud();
}

ServerBaseData::Saved DataManager::AddDataToSave(const std::string& key) {
  const Record& record = *records_.Find(key);
  record.data->Sign(record.type->name);
  return toSave_[key] = std::make_shared<const std::string>(record.type->write(*record.data));
}

void DataManager::SavePendingData(bool wait) {
  {
    // What was taken from one record may have been added to another.
    const engine::Files::Together together;
    for (const auto& [key, text] : std::exchange(toSave_, {})) {
      storage_.WriteToLocalSoon(key, text);
      cloudPending_[key] = text;
    }
  }
  if (!wait) return;
  engine::Files::Finish();
  storage_.StoreVersions();
  engine::Files::Finish();
}

void DataManager::WriteToCloud() {
  if (writing_.use_count() > 1 || cloudPending_.empty() || !storage_.CanWriteToCloud(false)) return;
  if (!storage_.IsOfAnotherAccount()) {
    WriteBatch().Forget();
  } else if (storage_.CanReadFromCloud(false)) {
    MeetOtherAccount().Forget();
  }
}

Task<> DataManager::WriteBatch() {
  const std::shared_ptr<const char> inFlight = writing_;
  const auto batch = cloudPending_;
  // Neither a kill nor a full disk must leave the server ahead of this device, and that in some of the records only.
  if (!co_await engine::OnWorker(&engine::Files::Finish)) co_return;
  // Meanwhile another account may have been signed in.
  if (!storage_.IsOnline() || storage_.IsOfAnotherAccount()) co_return;
  for (const auto& [key, text] : batch) WriteToCloud(key, text).Forget();
}

Task<std::shared_ptr<const void>> DataManager::HoldCloudWrites() {
  co_await engine::Until([this] { return writing_.use_count() == 1; });
  co_return writing_;
}

Task<> DataManager::MeetOtherAccount() {
  const std::shared_ptr<const char> inFlight = writing_;
  co_await ReadFromCloud({});
}

Task<> DataManager::WriteToCloud(std::string key, ServerBaseData::Saved text) {
  const std::shared_ptr<const char> inFlight = writing_;
  bool conflict = false;
  try {
    co_await storage_.WriteToCloud({{key, text}});
    NakamaLog::LogInfo("Saved to Cloud: " + key);
  } catch (const NakamaHttp::ApiResponseException& refusal) {
    if (refusal.GrpcStatusCode != NakamaHttp::GrpcStatus::INVALID_ARGUMENT) {
      NakamaLog::LogError(std::string("Failed to write. ") + refusal.what());
      co_return;
    }
    conflict = true;
  } catch (const std::exception& error) {
    NakamaLog::LogError(std::string("Failed to write. ") + error.what());
    co_return;
  }
  if (conflict) {
    NakamaLog::LogInfo("version mismatch on Writing to Cloud, we need to read again : " + key);
    // The winner is saved again. Until it is known, this record stays due.
    if (!co_await ReadFromCloud({key})) co_return;
  }
  ForgetPending(key, text);
}

// A save during the write counts anew.
void DataManager::ForgetPending(const std::string& key, const ServerBaseData::Saved& text) {
  if (cloudPending_.Get(key) == text) cloudPending_.Remove(key);
}

// --- Clearing

void DataManager::CleanSystem() {
  // No answer of the server may bring them back.
  BeginNextLife();
  toSave_.clear();
  for (auto& [key, record] : records_) {
    if (record.data) record.data->OnSave = nullptr;
    record.loaded = false;
  }
}

void DataManager::ClearData() {
  CleanSystem();
  cloudPending_.clear();
  // First, or a kill in between would bring the old player's records back.
  game_->ForgetOwnCopies();
  storage_.CleanLocalData();
}

void DataManager::ClearOldDataAndWriteNewOne(const std::vector<StorageObject>& objects) {
  CleanSystem();
  // The game holds the old ones until it starts anew.
  for (auto& [key, record] : records_) record.data = record.type->make();
  TakeOver(objects);
  cloudPending_.clear();
}

}  // namespace Zandor::Nakama::Data
