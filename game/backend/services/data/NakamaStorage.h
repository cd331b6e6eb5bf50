#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Result.h"
#include "engine/task/Task.h"

namespace NakamaHttp {
struct StorageObject;
}
namespace Zandor::Nakama::Server {
class NakamaServer;
}

namespace Zandor::Nakama::Storage {

class INakamaStorageEncryptionHandler;

// Where records lie outside memory: files of this device and objects on the game server, both named by the record's
// key.
class NakamaStorage : public engine::Tracked {
 public:
  // Without a handler the files hold Base64 text.
  explicit NakamaStorage(Server::NakamaServer& nakama,
                         std::shared_ptr<const INakamaStorageEncryptionHandler> encryptionHandler = {});

  // The device whose copies lie in the player's folder, for when its id is lost. Without copies it is the one that was
  // last remembered; empty when there is none.
  static std::string FindDevice();
  // Also beside the game server's file, so that whoever has no more than that comes back to the account in it. An empty
  // one forgets.
  static void RememberDevice(const std::string& device);

  // --- This device
  bool HasLocalCopy(const std::string& key) const;
  engine::Result<std::string> ReadFromLocal(const std::string& key) const;
  // Waits for the disk.
  engine::Result<> WriteToLocal(const std::string& key, const std::string& json);
  // Does not wait.
  void WriteToLocalSoon(const std::string& key, std::shared_ptr<const std::string> json);
  // A copy that can't be read is kept beside the new one.
  void SetAside(const std::string& key, const std::string& why) const;
  // The same for one of the server, before anything takes its place there.
  void KeepDamaged(const std::string& key, const std::string& json, const std::string& why);
  void CleanLocalData();

  // --- The server
  bool IsOnline() const;
  // At most one batch in fifteen seconds, unless forced.
  bool CanWriteToCloud(bool force) const { return IsAllowed(lastCloudWrite_, force); }
  bool CanReadFromCloud(bool force) const { return IsAllowed(lastCloudRead_, force); }
  // Objects that the server does not have are missing in the answer. Fails with what the client raises.
  engine::Task<std::vector<NakamaHttp::StorageObject>> ReadFromCloud(std::vector<std::string> keys);
  // All of them or none. Raises an ApiResponseException with INVALID_ARGUMENT when a copy of the server is another than
  // the one last seen.
  using Texts = engine::OrderedMap<std::string, std::shared_ptr<const std::string>>;
  engine::Task<> WriteToCloud(Texts records);

  // --- The version that this device last wrote or adopted; empty for a record that was made from defaults here. It
  // outlasts the program only together with a local copy that is as new.
  std::string GetLastSeenVersion(const std::string& key) const;
  void UpdateLastSeenVersion(const std::string& key, const std::string& version);
  // For a copy that is written together with the settings.
  void AdoptVersion(const std::string& key, const std::string& version);
  // Those whose copies have reached the disk meanwhile.
  void StoreVersions();

  // The copies of this device were last in step with another account than the one that is signed in now.
  bool IsOfAnotherAccount() const;
  void JoinAccount();

  // Kept by the settings, which whoever writes copies has to flush.
  std::int64_t GetLastSavedUnixTime(const std::string& key) const;
  void UpdateLastSavedUnixTime(const std::string& key, std::int64_t seconds);

 private:
  struct Copy {
    // On the disk. Shared with the thread that writes.
    std::shared_ptr<std::atomic<bool>> isWritten = std::make_shared<std::atomic<bool>>(true);
    // Waits for the copy to be on the disk.
    std::optional<std::string> version;
  };

  // For what is about to be written: the version waits for it.
  std::function<void(const engine::Result<>&)> Await(const std::string& key);
  bool IsAllowed(std::optional<double> lastStart, bool force) const;
  std::string Folder() const;
  std::string FilePath(const std::string& key) const;
  std::string SettingsKey(const char* prefix, const std::string& key) const;

  Server::NakamaServer& nakama_;
  std::shared_ptr<const INakamaStorageEncryptionHandler> encryptionHandler_;
  std::map<std::string, Copy> copies_;
  // By the engine's own time, which no server can put back.
  std::optional<double> lastCloudWrite_, lastCloudRead_;
};

}  // namespace Zandor::Nakama::Storage
