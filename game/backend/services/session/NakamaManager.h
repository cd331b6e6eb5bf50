#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "game/backend/services/data/DataManager.h"
#include "game/backend/services/session/NakamaServer.h"
#include "game/core/startup/ManagerBase.h"

namespace NakamaHttp {
struct LeaderboardPlayerDataRecordList;
struct PlayerData;
}  // namespace NakamaHttp
namespace Zandor::Nakama::Account {
class NakamaAccountMergeHandler;
}
namespace Zandor::Nakama::Data {
class IDataConfigurator;
}

namespace Zandor::Nakama::Managers {

NAMED_ENUM(ELoginType, Apple, Google, Email);

// The game's way to everything behind it: accounts, records, leaderboards, profiles. Stands in the start scene; after a
// change of account it is gone until the game has been started anew, so ask Instance each time.
class NakamaManager : public ToolModule::SceneSingleton<NakamaManager> {
 public:
  using Done = std::function<void()>;
  using AuthProviders = Server::NakamaServer::AuthProviders;

  NakamaManager();
  ~NakamaManager() override;

  static NakamaManager* Instance() { return Existing(); }
  // Called when the player has signed in to an account.
  static inline std::function<void()> onLogIn;
  // The one connection, which outlives every manager.
  static Server::NakamaServer& NakamaServer();

  // Signs in and loads the records; the callback comes when they are in use, also without a session.
  void StartServer(std::shared_ptr<Data::IDataConfigurator> dataConfigurator, Done onInitComplete);
  void LoadData(Done callback);

  // --- Accounts. A sign-in links the present account; it changes to another one only by a merge.
  engine::Task<bool> LogIn(ELoginType type) const;
  void LogOut();
  void DeleteAccountAndRestart(Done complete, std::function<void(int httpStatus, const std::string&)> onResponseError,
                               std::function<void(const std::exception&)> onGenericError);
  void SetEmailCredentials(const std::string& email, const std::string& password);
  // By any of the platform's ways.
  bool IsLoggedIn() const;
  std::vector<ELoginType> GetSupportedPlatformLoginTypes() const { return AndroidSupportedProviders; }
  AuthProviders GetSupportedPlatformAuthProviders() const;
  std::string ZandorID();
  void SetZandorID(const std::string& id);
  std::string UserId() const { return NakamaServer().UserId(); }

  // --- Records
  bool DatasLoaded() const { return dataManager_ && dataManager_->HasLoadedData(); }
  // The records are still those of an account that has ended; the ones of its successor follow.
  bool IsOfAnotherAccount() const { return dataManager_ && dataManager_->IsOfAnotherAccount(); }
  template <class T>
  void CreateData() {
    if (dataManager_) dataManager_->AddDataToSystem<T>();
  }
  // None, with a line in the log, when there is no such record.
  template <class T>
  std::shared_ptr<T> GetData() const {
    std::shared_ptr<T> data = dataManager_ ? dataManager_->GetData<T>() : nullptr;
    if (!data) LogMissing(Data::RecordType::Of<T>().name);
    return data;
  }
  template <class T>
  void ReplaceData(const T& record) {
    if (dataManager_) dataManager_->ReplaceData(record);
  }
  // Everything saved so far goes to this device without waiting for the next batch. When waiting, it is on the disk
  // afterwards.
  void SavePendingData(bool wait = true);
  void WaitForDataInstallationAndDo(Done callback);

  // --- Leaderboards and profiles
  using OnRecords = std::function<void(const NakamaHttp::LeaderboardPlayerDataRecordList&)>;
  void GetLeaderboardTop(const std::string& leaderboardId, int count, OnRecords success, Done fail);
  void GetLeaderboardAroundUser(const std::string& leaderboardId, int count, OnRecords success, Done fail);
  void SetPersonalLeaderboardRecord(int score, const std::string& leaderboardId, Done success, Done fail);
  void UpdatePlayerProfile(const std::string& displayName, Done success, Done fail);
  // None when the server knows nothing of the player.
  void GetPlayerProfile(std::function<void(const NakamaHttp::PlayerData*)> success, Done fail);

  void OnTick() override;

  // The game's data are being loaded anew for another account.
  static inline bool ReloadingGame = false;
  // From this weight on a merge is decided here, without asking the game.
  int maxMergeConflictWeight = std::numeric_limits<int>::max();
  // In the order in which they are tried. Never empty, and one that needs no typing first.
  std::vector<ELoginType> AndroidSupportedProviders{ELoginType::Google, ELoginType::Email};

 private:
  using Records = std::vector<std::shared_ptr<Data::ServerBaseData>>;

  void LogMissing(const std::string& name) const;
  // Goes on when a merge has ended the manager.
  static engine::Task<bool> Link(std::shared_ptr<Account::NakamaAccountMergeHandler> mergeHandler, ELoginType type);
  void OnServerStarted();
  void OnAccountsMerged(Account::AccountMergeOption option);
  void ReloadGame();
  engine::Task<> WaitForData(Done callback);
  engine::Task<> DeleteAccount(Done complete, std::function<void(int, const std::string&)> onResponseError,
                               std::function<void(const std::exception&)> onGenericError);
  void OnMergeConflict(const Records& otherData, std::function<void(Account::AccountMergeOption)> closeCallback) const;
  int GetArbitratingWeight(const Records& otherData) const;

  std::shared_ptr<Data::DataManager> dataManager_;
  std::shared_ptr<Account::NakamaAccountMergeHandler> mergeHandler_;
  std::shared_ptr<Data::IDataConfigurator> dataConfigurator_;
  Done onInitComplete_;
  bool dataInstalled_ = false;
};

// The provider behind a way to sign in.
struct NakamaUtils {
  static std::shared_ptr<AuthProviders::NakamaAuthProvider> ToNakamaAuthProvider(ELoginType loginType,
                                                                                 Server::NakamaServer& server);
};

}  // namespace Zandor::Nakama::Managers
