#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/task/Task.h"
#include "game/backend/services/data/NakamaStorage.h"
#include "game/backend/services/data/ServerBaseData.h"

namespace Zandor::Nakama::Data {

class IDataConfigurator;

// The player's records: one object for each registered class, kept in memory, on this device and on the game server.
// Records that are saved reach the device at the next tick and the server in batches.
class DataManager final : public engine::Tracked {
 public:
  DataManager(Server::NakamaServer& server, std::shared_ptr<IDataConfigurator> game)
      : storage_(server), game_(std::move(game)) {}
  ~DataManager() override;

  // Registers a record's class; ignored once a load has been completed. The callback runs when the record is loaded.
  template <class T>
  void AddDataToSystem(std::function<void()> onLoaded = {}) {
    if (!isInitialized_) records_.Set(RecordType::Of<T>().name, {&RecordType::Of<T>(), nullptr, std::move(onLoaded)});
  }
  // None before the load or for another class.
  template <class T>
  std::shared_ptr<T> GetData() const {
    const Record* record = records_.Find(RecordType::Of<T>().name);
    const bool found = record && record->loaded && record->type == &RecordType::Of<T>();
    return found ? std::static_pointer_cast<T>(record->data) : nullptr;
  }
  // The registered classes, and the loaded record of one; none when it is not loaded.
  std::vector<const RecordType*> Types() const;
  const ServerBaseData* GetData(const RecordType& type) const;
  bool HasLoadedData() const { return isInitialized_ && !records_.empty(); }
  bool IsOfAnotherAccount() const { return storage_.IsOfAnotherAccount(); }

  // Reads the copies of this device, then lets the server's win where they are better. Calls back exactly once,
  // whatever fails.
  void LoadAll(std::function<void()> completion) { Load(std::move(completion)).Forget(); }

  void Tick();
  // Writes what was saved since the last tick to this device. When waiting, it is on the disk afterwards.
  void SavePendingData(bool wait = false);

  // Done once nothing is on its way to the server any more. Nothing more goes there while the result is kept.
  engine::Task<std::shared_ptr<const void>> HoldCloudWrites();

  // Takes the values of the new record over into the one in use, and saves it.
  template <class T>
  void ReplaceData(const T& newRecord) {
    Replace(RecordType::Of<T>().name, newRecord);
  }

  // Detaches all records: the game may go on with them, but nothing is saved any more.
  void CleanSystem();
  // Also deletes the copies of this device.
  void ClearData();
  // Detaches all records. The next start finds those of another account, or after a kill or a full disk those of
  // before.
  void ClearOldDataAndWriteNewOne(const std::vector<NakamaHttp::StorageObject>& objects);

 private:
  struct Record {
    const RecordType* type = nullptr;
    std::shared_ptr<ServerBaseData> data;
    std::function<void()> onLoaded;
    bool loaded = false;
  };

  engine::Task<> Load(std::function<void()> completion);
  void ReadFromLocal(const std::string& key, Record& record);
  // Into a fresh record. Empty, or why the text holds none.
  static std::string ReadWhole(const std::string& json, Record& record);
  ServerBaseData::Saved AddDataToSave(const std::string& key);
  ServerBaseData::Saved Replace(const std::string& key, const ServerBaseData& newRecord);

  std::vector<std::string> Keys() const;
  // False when the server had nothing or could not be read.
  engine::Task<bool> ReadFromCloud(std::vector<std::string> keys);
  // Of all records together, when they and the server's are two accounts': whether the server's go on.
  bool IsCloudPlayedLonger(const std::vector<NakamaHttp::StorageObject>& objects) const;
  void TakeOver(const std::vector<NakamaHttp::StorageObject>& objects);
  engine::Task<bool> KeepOwn(std::vector<NakamaHttp::StorageObject> objects);
  void Reconcile(const NakamaHttp::StorageObject& object);
  // Null for one that can't be read, which is then kept on this device.
  std::shared_ptr<ServerBaseData> ReadCloudCopy(const NakamaHttp::StorageObject& object);
  bool IsCloudBetter(const std::string& key, const Record& record, const ServerBaseData& cloud,
                     const NakamaHttp::StorageObject& object, std::string& rule) const;

  void WriteToCloud();
  engine::Task<> WriteBatch();
  engine::Task<> WriteToCloud(std::string key, ServerBaseData::Saved text);
  void ForgetPending(const std::string& key, const ServerBaseData::Saved& text);
  engine::Task<> MeetOtherAccount();

  Storage::NakamaStorage storage_;
  std::shared_ptr<IDataConfigurator> game_;
  engine::OrderedMap<std::string, Record> records_;
  // Saved since the last tick.
  engine::OrderedMap<std::string, ServerBaseData::Saved> toSave_;
  // Saved on this device but not yet on the server.
  engine::OrderedMap<std::string, ServerBaseData::Saved> cloudPending_;
  // Each write on its way to the server holds a share, however it ends.
  std::shared_ptr<const char> writing_ = std::make_shared<char>();
  bool isInitialized_ = false;
};

}  // namespace Zandor::Nakama::Data
