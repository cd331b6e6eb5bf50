/*
 * Moves records between memory, one file per record in a folder named after the device id, and
 * objects of the signed-in user on the server. The settings hold, per device, each record's last
 * seen server version and save time, and the account its copies belong to. A version learned from
 * the server waits in copies_ until the local write beside it has succeeded; only then does
 * StoreVersions move it to the settings. Each write to the server sends these versions along,
 * which lets the server refuse it when its own copy has changed meanwhile.
 */
#include "game/backend/services/data/NakamaStorage.h"

#include <charconv>
#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/platform/Desktop.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/api/StorageMessages.h"
#include "game/backend/services/data/INakamaStorageEncryptionHandler.h"
#include "game/backend/services/session/NakamaServer.h"

namespace Zandor::Nakama::Storage {

using engine::Files;
using engine::Settings;
using engine::Task;
using NakamaHttp::StorageObject;
using Utils::NakamaLog;

namespace {

constexpr const char* CollectionName = "PlayerData";
constexpr const char* LocalDataFolderPrefix = "NakamaLocal_";
constexpr const char* LastSeenDataVersionsPrefix = "NakamaLastSeenCloudVersions_";
constexpr const char* LastSavedTimestampPrefix = "SavedDataTimestamp_";
constexpr const char* AccountPrefix = "NakamaAccount";
constexpr const char* kDeviceFile = "server/device.txt";
constexpr double kCloudCooldownInSeconds = 15;

void LogInfo(const std::string& message) {
  NakamaLog::LogInfo("<color=cyan>[Storage]</color> " + message);
}

std::int64_t Now() {
  return static_cast<std::int64_t>(engine::Clock::UnixTime());
}

}  // namespace

NakamaStorage::NakamaStorage(Server::NakamaServer& nakama,
                             std::shared_ptr<const INakamaStorageEncryptionHandler> encryptionHandler)
    : nakama_(nakama), encryptionHandler_(std::move(encryptionHandler)) {
  if (!encryptionHandler_) encryptionHandler_ = std::make_shared<NakamaStorageBase64EncryptionHandler>();
}

std::string NakamaStorage::Folder() const {
  return LocalDataFolderPrefix + nakama_.DeviceId();
}
// For the device "abc" and the key "Wallet" this is "NakamaLocal_abc/Wallet.data". FindDevice cuts
// the id back out of the folder's name, so the prefix has to stay in front.
std::string NakamaStorage::FilePath(const std::string& key) const {
  return Folder() + "/" + key + ".data";
}
std::string NakamaStorage::SettingsKey(const char* prefix, const std::string& key) const {
  return prefix + key + "_" + nakama_.DeviceId();
}

// --- This device

std::string NakamaStorage::FindDevice() {
  namespace fs = std::filesystem;
  std::string device;
  // Starts at the earliest time there is, so that the first folder with a readable time wins over
  // nothing. Of two folders with equal times the one met first stays.
  fs::file_time_type latest = fs::file_time_type::min();
  std::error_code error;
  for (fs::directory_iterator entry(Files::Folder(), error), end; !error && entry != end; entry.increment(error)) {
    const std::string name = entry->path().filename().string();
    std::error_code unknown;
    const fs::file_time_type changed = entry->last_write_time(unknown);
    if (unknown || changed <= latest || !name.starts_with(LocalDataFolderPrefix)) continue;
    latest = changed;
    // Drops the 12 characters of the prefix: "NakamaLocal_abc" gives "abc".
    device = name.substr(std::string_view(LocalDataFolderPrefix).size());
  }
  if (device.empty() && Files::Exists(kDeviceFile)) device = Files::Read(kDeviceFile).ValueOr("");
  return device;
}

void NakamaStorage::RememberDevice(const std::string& device) {
  if (device.empty()) {
    (void)Files::Delete(kDeviceFile);
  } else if (!Files::Exists(kDeviceFile) || Files::Read(kDeviceFile).ValueOr("") != device) {
    Files::WriteSoon(kDeviceFile, device);
  }
}

bool NakamaStorage::HasLocalCopy(const std::string& key) const {
  return Files::Exists(FilePath(key));
}

engine::Result<std::string> NakamaStorage::ReadFromLocal(const std::string& key) const {
  LogInfo("Read from local: " + key);
  const auto text = Files::Read(FilePath(key));
  // A failed read is passed on with its own reason; otherwise the result is Decrypt's, so a
  // damaged text fails here as well.
  return text ? encryptionHandler_->Decrypt(*text) : text;
}

engine::Result<> NakamaStorage::WriteToLocal(const std::string& key, const std::string& json) {
  auto written = Files::Write(FilePath(key), encryptionHandler_->Encrypt(json));
  // A new flag instead of a change to the old one, which an earlier write may still hold and set
  // when it ends. After a failure it is false, and the record's version goes on waiting.
  copies_[key].isWritten = std::make_shared<std::atomic<bool>>(static_cast<bool>(written));
  if (!written) {
    NakamaLog::LogError(written.Error());
    return written;
  }
  UpdateLastSavedUnixTime(key, Now());
  LogInfo("Saved to local: " + key + " filepath " + Files::Path(FilePath(key)));
  return written;
}

// Each write gets its own flag. When two follow each other quickly, the end of the first sets a
// flag that copies_ no longer holds, and the version waits for the second. The callback owns its
// flag and never touches this object, so it may run late and on another thread.
std::function<void(const engine::Result<>&)> NakamaStorage::Await(const std::string& key) {
  const auto isWritten = std::make_shared<std::atomic<bool>>(false);
  copies_[key].isWritten = isWritten;
  return [isWritten](const engine::Result<>& result) { *isWritten = static_cast<bool>(result); };
}

void NakamaStorage::WriteToLocalSoon(const std::string& key, std::shared_ptr<const std::string> json) {
  // The text is encoded by whoever writes the file, so the lambda shares the handler and keeps it
  // alive.
  Files::WriteSoon(FilePath(key), std::move(json), Await(key),
                   [handler = encryptionHandler_](std::string_view content) { return handler->Encrypt(content); });
  UpdateLastSavedUnixTime(key, Now());
}

void NakamaStorage::SetAside(const std::string& key, const std::string& why) const {
  Files::SetAside(FilePath(key), why);
}

void NakamaStorage::KeepDamaged(const std::string& key, const std::string& json, const std::string& why) {
  // Await holds back the record's version until the damaged text is on the disk.
  Files::KeepAside(FilePath(key), why, std::make_shared<const std::string>(encryptionHandler_->Encrypt(json)),
                   Await(key));
}

void NakamaStorage::CleanLocalData() {
  // Versions that still wait are dropped with the copies they belong to, or a later StoreVersions
  // would put them into the settings.
  copies_.clear();
  Settings::Shared().Delete(SettingsKey(AccountPrefix, ""));
  if (const auto deleted = Files::DeleteTree(Folder()); !deleted) NakamaLog::LogError(deleted.Error());
}

// --- The server

bool NakamaStorage::IsOnline() const {
  return engine::Desktop::Shared().reachability() != engine::Reachability::None && nakama_.IsUserAuthenticated();
}

bool NakamaStorage::IsAllowed(std::optional<double> lastStart, bool force) const {
  // After a start at 100 s the next one is allowed from 115 s on; the first needs no wait. Force
  // skips this rest, but not the need to be online.
  const bool rested = !lastStart || engine::Clock::RealTime() - *lastStart >= kCloudCooldownInSeconds;
  return IsOnline() && (force || rested);
}

Task<std::vector<StorageObject>> NakamaStorage::ReadFromCloud(std::vector<std::string> keys) {
  NakamaHttp::ReadStorageObjectsRequest request;
  for (const std::string& key : keys) {
    request.ObjectIds.push_back({CollectionName, key, nakama_.UserId()});
    LogInfo("Reading from Cloud " + key);
  }
  // Set before the request is sent, so a read that fails uses up the cooldown too.
  lastCloudRead_ = engine::Clock::RealTime();
  std::string error;
  try {
    auto answer = co_await nakama_.Client()->ReadStorageObjectsAsync(std::move(request));
    co_return std::move(answer.Objects);
  } catch (const NakamaHttp::ApiResponseException& refusal) {
    error = std::string(refusal.what()) + " error code: " + std::string(engine::EnumName(refusal.GrpcStatusCode));
  } catch (const std::exception& failure) {
    error = failure.what();
  }
  for (const std::string& key : keys) NakamaLog::LogError("Failed to read object. " + key + " Reason: " + error);
  // Both handlers only collect the reason. Whatever went wrong, the caller gets a runtime_error
  // and finds the status code only in its text.
  throw std::runtime_error(error);
}

Task<> NakamaStorage::WriteToCloud(Texts records) {
  lastCloudWrite_ = engine::Clock::RealTime();
  NakamaHttp::WriteStorageObjectsRequest request;
  for (const auto& [key, json] : records) {
    LogInfo("Writing to Cloud: " + key);
    // If "v1" was last seen and the server holds "v2" by now, the batch is refused instead of
    // overwriting what another device wrote.
    request.Objects.push_back({CollectionName, key, *json, GetLastSeenVersion(key)});
  }
  const auto answer = co_await nakama_.Client()->WriteStorageObjectsAsync(std::move(request));
  if (answer.Acks.empty()) throw std::runtime_error("no acks received for : " + records.begin()->first);
  for (const auto& ack : answer.Acks) UpdateLastSeenVersion(ack.Key, ack.Version);
  // Enters the account for copies that have none yet. The entry of another account is left alone
  // here; only a direct call of JoinAccount replaces it.
  if (!IsOfAnotherAccount()) JoinAccount();
}

// --- What this device knows of the server's copy

std::string NakamaStorage::GetLastSeenVersion(const std::string& key) const {
  const auto copy = copies_.find(key);
  // A waiting version is newer than the one in the settings. Without this look, a second write
  // before the first copy is on the disk would send an outdated version and be refused.
  if (copy != copies_.end() && copy->second.version) return *copy->second.version;
  return Settings::Shared().GetText(SettingsKey(LastSeenDataVersionsPrefix, key));
}

void NakamaStorage::UpdateLastSeenVersion(const std::string& key, const std::string& version) {
  copies_[key].version = version;
  StoreVersions();
}

void NakamaStorage::AdoptVersion(const std::string& key, const std::string& version) {
  // A version still waiting from before would otherwise overwrite the adopted one at the next
  // StoreVersions.
  copies_[key].version.reset();
  Settings::Shared().SetText(SettingsKey(LastSeenDataVersionsPrefix, key), version);
}

// A version on the disk says that the local copy beside it is at least as new. Were it stored first, a copy that never
// got there would pass for the newest at the next start.
void NakamaStorage::StoreVersions() {
  for (auto& [key, copy] : copies_) {
    // Passes over records with nothing new and those whose file is not written yet; the latter
    // keep their version for a later call. Records not written since the start count as written.
    if (!copy.version || !*copy.isWritten) continue;
    Settings::Shared().SetText(SettingsKey(LastSeenDataVersionsPrefix, key), *copy.version);
    copy.version.reset();
  }
  Settings::Shared().Flush();
}

bool NakamaStorage::IsOfAnotherAccount() const {
  const std::string account = Settings::Shared().GetText(SettingsKey(AccountPrefix, ""));
  return !account.empty() && account != nakama_.UserId();
}

void NakamaStorage::JoinAccount() {
  Settings::Shared().SetText(SettingsKey(AccountPrefix, ""), nakama_.UserId());
  Settings::Shared().Flush();
}

std::int64_t NakamaStorage::GetLastSavedUnixTime(const std::string& key) const {
  const std::string text = Settings::Shared().GetText(SettingsKey(LastSavedTimestampPrefix, key), "0");
  // A record without a stored time counts as saved just now. A text that is no number leaves the 0
  // below, which makes the record as old as can be.
  if (text == "0") return Now();
  std::int64_t seconds = 0;
  std::from_chars(text.data(), text.data() + text.size(), seconds);
  return seconds;
}

void NakamaStorage::UpdateLastSavedUnixTime(const std::string& key, std::int64_t seconds) {
  Settings::Shared().SetText(SettingsKey(LastSavedTimestampPrefix, key), std::to_string(seconds));
}

}  // namespace Zandor::Nakama::Storage
