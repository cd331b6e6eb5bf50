/*
 * Joins the game to its server connection, its records and the merging of accounts, and passes
 * leaderboard and profile requests on to the client. StartServer has to come first: it builds the
 * data manager and merge handler, lets the configurator install the records and then starts the
 * connection, whose init event leads to loading and to the caller's callback. Logging out,
 * deleting the account and a merge that keeps the other account end in ReloadGame, which destroys
 * the manager. Steps that may finish after that hold a reference they can test, or use only static
 * members and their own copies.
 */
#include "game/backend/services/session/NakamaManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/storage/Settings.h"
#include "engine/task/Waits.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/ApiResponseException.h"
#include "game/backend/api/LeaderboardMessages.h"
#include "game/backend/services/data/IDataConfigurator.h"
#include "game/backend/services/session/AppleAuthProvider.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/EmailPasswordAuthProvider.h"
#include "game/backend/services/session/GooglePlayAuthProvider.h"
#include "game/backend/services/session/NakamaAccountMergeHandler.h"

namespace Zandor::Nakama::Managers {

using Account::AccountMergeOption;
using engine::Log;
using engine::Settings;
using engine::Task;
using Nakama::AuthProviders::AppleAuthProvider;
using Nakama::AuthProviders::EmailPasswordAuthProvider;
using Nakama::AuthProviders::GooglePlayAuthProvider;
using Nakama::AuthProviders::NakamaAuthProvider;
using NakamaHttp::ApiResponseException;

namespace {

constexpr const char* kZandorIdKey = "ZandorID";
// At 60 frames a second this is a tick every two seconds.
constexpr int kTickFrames = 120;

// The two ways in which a call can fail, logged alike.
struct Failure {
  std::string message;
  std::function<void()> fail;
  bool withError = false;

  // With both conversions one Failure can be passed for both error parameters of a client call.
  // The lambdas copy the whole object, because the answer comes after the calling method has
  // returned and its local Failure is gone.
  operator NakamaHttp::NakamaHttpClient::ApiFail() const {
    return [*this](const ApiResponseException& refusal) { Report(refusal.ToString()); };
  }
  operator NakamaHttp::NakamaHttpClient::GenericFail() const {
    return [*this](const std::exception& error) { Report(error.what()); };
  }
  // Also called directly, with an empty text, when there is no client to send a request with. The
  // log line is written even if the caller gave no fail callback.
  void Report(const std::string& error) const {
    Log::Error(withError ? message + error : message);
    if (fail) fail();
  }
};

}  // namespace

std::shared_ptr<NakamaAuthProvider> NakamaUtils::ToNakamaAuthProvider(ELoginType loginType,
                                                                      Server::NakamaServer& server) {
  switch (loginType) {
    case ELoginType::Apple:
      return std::make_shared<AppleAuthProvider>(server);
    case ELoginType::Google:
      return std::make_shared<GooglePlayAuthProvider>(server);
    case ELoginType::Email:
      return std::make_shared<EmailPasswordAuthProvider>(server);
  }
  // Reached only by a number cast to ELoginType that matches none of the cases.
  throw engine::ArgumentOutOfRange("loginType");
}

NakamaManager::NakamaManager() = default;
NakamaManager::~NakamaManager() = default;

Server::NakamaServer& NakamaManager::NakamaServer() {
  // Created on the first call and never deleted, so no destructor runs for it at exit, when other
  // static objects may already be gone.
  static auto* const server = new Server::NakamaServer;
  return *server;
}

// --- Start

void NakamaManager::StartServer(std::shared_ptr<Data::IDataConfigurator> dataConfigurator, Done onInitComplete) {
  if (!dataConfigurator) {
    Log::Error(
        "DataConfigurator is null, please assign a DataConfigurator to the NakamaManager when calling StartServer()");
    dataConfigurator = std::make_shared<Data::DummyDataConfig>();
  }
  dataConfigurator_ = std::move(dataConfigurator);
  // The old handler was built with the old data manager. Dropping it first lets the next
  // assignment free that data manager, unless a merge under way still holds on to them.
  mergeHandler_ = nullptr;
  dataManager_ = std::make_shared<Data::DataManager>(NakamaServer(), dataConfigurator_);
  mergeHandler_ = std::make_shared<Account::NakamaAccountMergeHandler>(dataManager_);
  // CreateData does nothing without dataManager_, so the configurator is called only once that is
  // set.
  dataConfigurator_->InstallData(*this);
  dataInstalled_ = true;
  onInitComplete_ = std::move(onInitComplete);

  Server::NakamaServer& server = NakamaServer();
  // The server outlives managers and may still carry the previous start. Dispose also clears its
  // mark that init has finished; with that mark left set, the event subscribed to below would not
  // be raised again.
  server.Dispose();
  server.SubscribeOnInitFinishedEvent(this, &NakamaManager::OnServerStarted);
  // Removing first keeps a second StartServer on the same manager from being told twice of one
  // merge.
  server.OnAccountMerged.Remove(this, &NakamaManager::OnAccountsMerged);
  server.OnAccountMerged.Add(this, &NakamaManager::OnAccountsMerged);
  server.StartServer(ZandorID(), GetSupportedPlatformAuthProviders());
}

void NakamaManager::OnServerStarted() {
  // One start brings one load; the next StartServer subscribes anew.
  NakamaServer().UnSubscribeOnInitFinishedEvent(this, &NakamaManager::OnServerStarted);
  // A merge under way may keep the records longer than this manager lives.
  dataManager_->LoadAll([self = engine::Ref<NakamaManager>(this)] {
    if (!self) return;
    if (self->onInitComplete_) self->onInitComplete_();
    // ReloadingGame is static, so a value set in LogOut by the manager that was destroyed reaches
    // its successor here. It is reset only after the configurator has seen it.
    self->dataConfigurator_->OnDataLoaded(ReloadingGame);
    ReloadingGame = false;
  });
}

void NakamaManager::LoadData(Done callback) {
  if (dataManager_) dataManager_->LoadAll(std::move(callback));
}

void NakamaManager::OnTick() {
  if (engine::Clock::Frame() % kTickFrames != 0) return;
  Server::BackendHosts::Watch();
  if (dataManager_) dataManager_->Tick();
}

void NakamaManager::SavePendingData(bool wait) {
  if (dataManager_) dataManager_->SavePendingData(wait);
}

void NakamaManager::WaitForDataInstallationAndDo(Done callback) {
  WaitForData(std::move(callback)).Forget();
}

// Waits for the records to be installed, not loaded: dataInstalled_ is set in StartServer before
// the connection starts, so the callback may find records that still have their initial contents.
Task<> NakamaManager::WaitForData(Done callback) {
  co_await engine::Until([this] { return dataInstalled_; });
  if (callback) callback();
}

void NakamaManager::LogMissing(const std::string& name) const {
  // Tells a record type that was not registered from a call that came before StartServer.
  Log::Error(dataManager_ ? "Data of type " + name + " not installed."
                          : "Nakama not initialized when asking data of type " + name + ".");
}

// --- Accounts

std::string NakamaManager::ZandorID() {
  std::string id = Settings::Shared().GetText(kZandorIdKey);
  if (id.empty()) {
    // Made on first use and flushed to disk at once, so that later starts present the same id.
    id = engine::NewGuid();
    SetZandorID(id);
  }
  return id;
}

void NakamaManager::SetZandorID(const std::string& id) {
  Settings::Shared().SetText(kZandorIdKey, id);
  Settings::Shared().Flush();
}

NakamaManager::AuthProviders NakamaManager::GetSupportedPlatformAuthProviders() const {
  AuthProviders providers;
  for (const ELoginType type : GetSupportedPlatformLoginTypes()) {
    // Each call builds new provider objects, apart from those handed to the server at the start.
    providers.push_back(NakamaUtils::ToNakamaAuthProvider(type, NakamaServer()));
  }
  return providers;
}

bool NakamaManager::IsLoggedIn() const {
  // New objects are good enough for this question, because the linked flag lives in the settings
  // and not in the provider.
  return std::ranges::any_of(GetSupportedPlatformAuthProviders(), &NakamaAuthProvider::IsLinked);
}

void NakamaManager::SetEmailCredentials(const std::string& email, const std::string& password) {
  // The credentials have to go to the instance the server holds; an object from
  // GetSupportedPlatformAuthProviders would be a new one that the server does not know.
  if (const auto provider = NakamaServer().GetAuthProvider<EmailPasswordAuthProvider>()) {
    provider->SetEmailAndPassword(email, password);
  } else {
    Log::Error("Auth Provider not found: EmailPasswordAuthProvider");
  }
}

Task<bool> NakamaManager::LogIn(ELoginType type) const {
  if (mergeHandler_) {
    // Set again at each sign-in so that it refers to the present manager. The merge waits for
    // finish to be called, so when the manager has gone the answer is Cancel rather than silence.
    mergeHandler_->OnMergeConflict = [self = engine::Ref<const NakamaManager>(this)](
                                         const std::string&, const Records& records, auto finish) {
      self ? self->OnMergeConflict(records, std::move(finish)) : finish(AccountMergeOption::Cancel);
    };
  }
  return Link(mergeHandler_, type);
}

// After a merge that keeps the other account, the manager is destroyed before co_await returns.
// That is why this is static, takes the handler by value and touches no members afterwards.
Task<bool> NakamaManager::Link(std::shared_ptr<Account::NakamaAccountMergeHandler> mergeHandler, ELoginType type) {
  Server::NakamaServer& server = NakamaServer();
  bool linked = false;
  if (!mergeHandler) co_return linked;
  switch (type) {
    case ELoginType::Apple:
      linked = co_await server.LinkProvider<AppleAuthProvider>(mergeHandler);
      break;
    case ELoginType::Google:
      linked = co_await server.LinkProvider<GooglePlayAuthProvider>(mergeHandler);
      break;
    case ELoginType::Email:
      linked = co_await server.LinkProvider<EmailPasswordAuthProvider>(mergeHandler);
      break;
  }
  // Reached after a plain link and after either outcome of a completed merge.
  if (linked && onLogIn) onLogIn();
  co_return linked;
}

void NakamaManager::LogOut() {
  // Has to be static state, since it is meant for the manager that follows this one.
  ReloadingGame = true;
  if (dataManager_) dataManager_->ClearData();
  NakamaServer().ClearUserData();
  // Comes last because it destroys this manager; records, link flags and the stored session are
  // cleared before it.
  ReloadGame();
}

void NakamaManager::DeleteAccountAndRestart(Done complete, std::function<void(int, const std::string&)> onResponseError,
                                            std::function<void(const std::exception&)> onGenericError) {
  DeleteAccount(std::move(complete), std::move(onResponseError), std::move(onGenericError)).Forget();
}

Task<> NakamaManager::DeleteAccount(Done complete, std::function<void(int, const std::string&)> onResponseError,
                                    std::function<void(const std::exception&)> onGenericError) {
  // A record that reaches the server afterwards finds no account.
  std::shared_ptr<const void> noWrites;
  // The success callback below holds this too, so the hold outlasts this coroutine, which ends as
  // soon as the request is sent. Without a client it is given up on return.
  if (dataManager_) noWrites = co_await dataManager_->HoldCloudWrites();
  const auto& client = NakamaServer().Client();
  if (!client) {
    if (onGenericError) onGenericError(std::runtime_error("The game server is not connected"));
    co_return;
  }
  // The answer may come when the manager has already gone. LogOut is skipped then, but complete is
  // still called.
  const engine::Ref<NakamaManager> self(this);
  client->DeleteAccount(
      {},
      [self, complete, noWrites](const NakamaHttp::DeleteAccountResponse&) {
        if (self) self->LogOut();
        // LogOut has destroyed the manager by now, so complete must not count on it. The callback
        // itself is the lambda's own copy.
        if (complete) complete();
      },
      [onResponseError](const ApiResponseException& refusal) {
        if (onResponseError) onResponseError(refusal.HttpStatusCode, refusal.what());
      },
      [onGenericError](const std::exception& error) {
        if (onGenericError) onGenericError(error);
      });
}

void NakamaManager::OnAccountsMerged(AccountMergeOption option) {
  // After KeepCurrent the records in use are still the right ones, so the game runs on. KeepOther
  // needs a fresh start with the records of the other account.
  if (option == AccountMergeOption::KeepOther) ReloadGame();
}

void NakamaManager::ReloadGame() {
  // The server lives on, and would otherwise keep a subscription to a destroyed manager.
  NakamaServer().OnAccountMerged.Remove(this, &NakamaManager::OnAccountsMerged);
  // A local copy, because the member may be gone after Destroy while ReloadGame is still to be
  // called on it.
  const std::shared_ptr<Data::IDataConfigurator> configurator = dataConfigurator_;
  engine::Destroy(&Object());
  if (configurator) configurator->ReloadGame();
}

// --- Two accounts of one player

void NakamaManager::OnMergeConflict(const Records& otherData,
                                    std::function<void(AccountMergeOption)> closeCallback) const {
  // A positive weight speaks for the present account, a negative one for the other. With a limit
  // of 10, a weight of 9 or -9 opens the choice, 10 gives KeepCurrent and -12 gives KeepOther.
  // Under the default limit, the largest int, practically every conflict is put to the player.
  const int weight = GetArbitratingWeight(otherData);
  Log::Info("Merge conflict score: " + std::to_string(weight));
  if (std::abs(weight) < maxMergeConflictWeight) {
    dataConfigurator_->OpenCloudSaveSelectAccountPopUp(otherData, std::move(closeCallback));
  } else {
    const AccountMergeOption option = weight < 0 ? AccountMergeOption::KeepOther : AccountMergeOption::KeepCurrent;
    Log::Info("Merge conflict " + std::string(engine::EnumName(option)) + "! ");
    closeCallback(option);
  }
}

int NakamaManager::GetArbitratingWeight(const Records& otherData) const {
  int weight = 0;
  for (const auto& pointer : otherData) {
    const Data::ServerBaseData& other = *pointer;
    for (const Data::RecordType* type : dataManager_->Types()) {
      const Data::ServerBaseData* current = dataManager_->GetData(*type);
      // Records are matched by their exact dynamic type. One that has no counterpart on this
      // device adds nothing to the sum.
      if (!current || typeid(*current) != typeid(other)) continue;
      // A tie counts for the present account. If the other account is ahead in a record of weight
      // 5 and equal in one of weight 3, the sum is -5 + 3 = -2, in favour of the other.
      weight += (other.CompareTo(*current) <= 0 ? 1 : -1) * other.GetArbitratingWeight();
    }
  }
  return weight;
}

// --- Leaderboards and profiles

void NakamaManager::GetLeaderboardTop(const std::string& leaderboardId, int count, OnRecords success, Done fail) {
  const Failure failure{"Failed to retrieve TOP leaderboard ", std::move(fail), true};
  const auto& client = NakamaServer().Client();
  // Without a connection the failure takes the same path as a refused request, but fail is called
  // before this method returns.
  if (!client) return failure.Report("");
  NakamaHttp::ListLeaderboardRecordsRequest request;
  request.OwnerIds = {UserId()};
  request.LeaderboardId = leaderboardId;
  request.Limit = count;
  client->ListLeaderboardPlayerDataRecords(std::move(request), std::move(success), failure, failure);
}

void NakamaManager::GetLeaderboardAroundUser(const std::string& leaderboardId, int count, OnRecords success,
                                             Done fail) {
  const Failure failure{"Failed to retrieve TOP leaderboard ", std::move(fail), true};
  const auto& client = NakamaServer().Client();
  if (!client) return failure.Report("");
  client->ListLeaderboardPlayerDataRecordsAroundOwner({leaderboardId, count, UserId()}, std::move(success), failure,
                                                      failure);
}

void NakamaManager::SetPersonalLeaderboardRecord(int score, const std::string& leaderboardId, Done success, Done fail) {
  // withError stays false here, so the log gets the message alone, without the reason.
  const Failure failure{"Failed to share player Record", std::move(fail)};
  const auto& client = NakamaServer().Client();
  if (!client) return failure.Report("");
  // Scores below 1 are raised to 1: 0 and -5 are both sent as 1, while 40 stays 40.
  client->WriteLeaderboardRecord(
      {leaderboardId, std::max(score, 1)},
      [success](const NakamaHttp::LeaderboardRecord&) {
        if (success) success();
      },
      failure, failure);
}

void NakamaManager::UpdatePlayerProfile(const std::string& displayName, Done success, Done fail) {
  const Failure failure{"Failed to share player profile", std::move(fail)};
  const auto& client = NakamaServer().Client();
  if (!client) return failure.Report("");
  NakamaHttp::UpdatePlayerProfileReq request;
  request.DisplayName = displayName;
  client->UpdatePlayerProfile(
      std::move(request),
      [success](const NakamaHttp::UpdatePlayerProfileResp&) {
        if (success) success();
      },
      failure, failure);
}

void NakamaManager::GetPlayerProfile(std::function<void(const NakamaHttp::PlayerData*)> success, Done fail) {
  const Failure failure{"Failed to retrieve player profile ", std::move(fail), true};
  const auto& client = NakamaServer().Client();
  if (!client) return failure.Report("");
  client->GetPlayerProfile(
      {},
      [success](const NakamaHttp::GetPlayerProfileResp& answer) {
        // The pointer leads into the answer, so it holds only during the callback; a receiver that
        // wants to keep the profile has to copy it.
        if (success) success(answer.PlayerProfile ? &*answer.PlayerProfile : nullptr);
      },
      failure, failure);
}

}  // namespace Zandor::Nakama::Managers
