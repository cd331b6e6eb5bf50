/*
 * Keeps the player signed in to the game server and attaches further identities to the account.
 * StartServer settles the device id, creates the timer and the client, and then either takes up
 * the stored session or signs in with the device id. Success and failure both schedule
 * SignInAgain, as a renewal or as a retry, and both call FinishInit, whose event is raised once
 * per start. Link tries to attach an identity and turns to Merge if it belongs to another account;
 * Merge may replace client_, so client pointers should not be kept across it.
 */
#include "game/backend/services/session/NakamaServer.h"

#include <cmath>

#include "engine/base/ClassName.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/json/JsonValue.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Program.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Settings.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/services/data/NakamaStorage.h"
#include "game/backend/services/session/NakamaAccountMergeHandler.h"
#include "game/backend/services/time/TrustedTime.h"

namespace Zandor::Nakama::Server {

using Account::AccountMergeOption;
using engine::Settings;
using engine::Task;
using Nakama::AuthProviders::LinkResult;
using Nakama::AuthProviders::NakamaAuthProvider;
using NakamaHttp::NakamaHttpClient;
using Utils::NakamaLog;
using Zandor::Utils::TrustedTime;

namespace {

constexpr const char* kEnvironmentKey = "Environment";
constexpr const char* kLoginStateKey = "nakama.login_state";
constexpr const char* kTokenKey = "nakama.token";
constexpr int InitialSecondsToWait = 2;
constexpr int MaxSecondsToWait = 120;
constexpr int kRequestTimeout = 15;

// Players send their log to others, and whoever knows the whole id can log in as them.
std::string BeginningOf(const std::string& deviceId) {
  return deviceId.substr(0, 8) + "...";
}

}  // namespace

// --- Life

void NakamaServer::StartServer(const std::string& zandorId, AuthProviders supportedAuthProviders,
                               std::optional<NakamaEnvironmentType> env) {
  zandorId_ = zandorId;
  authProviders_ = std::move(supportedAuthProviders);
  IsUserAuthenticated_ = false;
  NakamaLog::logLevel = logLevel;
  // Has to precede Init, which may sign in with this id straight away.
  LoadDeviceId();
  engine::SceneObject* object = engine::SceneObject::Create("NakamaTimer");
  // Created before Init, because Schedule does nothing without a timer and the session would then
  // never be renewed.
  timer_ = object->Add<Utils::NakamaTimer>();
  engine::Scene::Survive(*object);
  VerifyProductionEnvironment();
  // NewClient, called from Init, reads this to pick the server.
  customEnv_ = env;
  Init();
}

// Takes the id from the settings, else from what NakamaStorage remembers, else makes a new one.
// Whichever it is, NakamaStorage is told, so that it can help when the settings are lost. A login
// state that is present but holds no id skips the search: that is how DEBUG_ClearUserTokens leaves
// it, and the player is to get a new id then.
void NakamaServer::LoadDeviceId() {
  const std::string stored = Settings::Shared().GetText(kLoginStateKey);
  if (!stored.empty()) {
    const auto state = engine::JsonValue::Parse(stored);
    if (state) deviceId_ = (*state)["_deviceID"].ToText();
    if (!deviceId_.empty()) {
      Storage::NakamaStorage::RememberDevice(deviceId_);
      return NakamaLog::LogInfo("Loaded device id: " + BeginningOf(deviceId_));
    }
  }
  // Without even an empty id the settings were lost; the player's progress need not be.
  deviceId_ = Settings::Shared().Has(kLoginStateKey) ? "" : Storage::NakamaStorage::FindDevice();
  const bool isNew = deviceId_.empty();
  if (isNew) deviceId_ = engine::NewGuid();
  Settings::Shared().SetText(kLoginStateKey,
                             engine::JsonValue(engine::JsonValue::Object{{"_deviceID", deviceId_}}).Write());
  // On disk before Init can send it, so that the server does not come to know an id this device
  // might forget.
  Settings::Shared().Flush();
  Storage::NakamaStorage::RememberDevice(deviceId_);
  NakamaLog::LogInfo((isNew ? "Created new device id: " : "Found device id: ") + BeginningOf(deviceId_));
}

void NakamaServer::Init() {
  // The client comes before the providers' Init, so that CurrentClient already works in there.
  client_ = NewClient();
  for (const auto& provider : authProviders_) provider->Init();
  if (const std::string token = Settings::Shared().GetText(kTokenKey); !token.empty()) {
    // A token that can't be read counts as none.
    if (auto session = NakamaHttp::NakamaSession::Read(token)) {
      client_->AssignSession(std::make_shared<const NakamaHttp::NakamaSession>(*std::move(session)));
      // An unexpired session saves the request. An expired one falls through to Authenticate
      // below.
      if (!client_->Session()->IsExpired()) return SessionCreated(client_->Session());
    }
  }
  Authenticate();
}

void NakamaServer::FinishInit() {
  // SessionCreated comes here at each renewal and AuthenticationFailed at each retry, but the
  // records are to be loaded once per start. Dispose clears the flag for the next one.
  if (IsInitFinished_) return;
  IsInitFinished_ = true;
  onInitFinished_();
}

void NakamaServer::Dispose() {
  // Ends what is still waiting for an answer to the earlier start.
  BeginNextLife();
  client_ = nullptr;
  IsInitFinished_ = IsUserAuthenticated_ = authenticating_ = waitingToRetry_ = false;
  authenticationAttempts_ = 0;
  // StartServer makes a new timer that survives scene changes, so without this each restart would
  // leave another one behind.
  if (timer_) engine::Destroy(&timer_->Object());
  timer_ = nullptr;
}

void NakamaServer::ClearUserData() {
  // The linked flags outlive the session in the settings, and would otherwise count for the next
  // account as well.
  for (const auto& provider : authProviders_) provider->SetUnlinked();
  DEBUG_ClearUserTokens();
}

void NakamaServer::DEBUG_ClearUserTokens() {
  Settings::Shared().Delete(kTokenKey);
  // Overwritten, not deleted: a missing key looks to LoadDeviceId like lost settings and makes it
  // search for the old id.
  Settings::Shared().SetText(kLoginStateKey, "");
  Storage::NakamaStorage::RememberDevice("");
  Settings::Shared().Flush();
}

std::string NakamaServer::UserId() const {
  return client_ && client_->Session() ? client_->Session()->UserId : "";
}

// --- Environments

void NakamaServer::SetEnvironments(std::vector<NakamaEnvironmentDefinition> newEnvironments) {
  environments = std::move(newEnvironments);
  // Before the start there is nothing to update, as NewClient will read the list. A client already
  // running gets the new key but keeps the scheme, host and port it was made with.
  if (!client_) return;
  if (const auto* environment = GetCurrentEnvironment(customEnv_)) client_->SetServerKey(environment->serverKey);
}

void NakamaServer::VerifyProductionEnvironment() const {
  if (GetEnvironment(NakamaEnvironmentType::Prod)) return;
  NakamaLog::LogError(
      "No production server defined. Your mobile build Will Not Work unless one exists (define it in the Nakama "
      "environment).");
}

NakamaEnvironmentType NakamaServer::ChosenEnvironment() {
  // Only developers choose.
  if (!engine::Program::IsDevelopment()) return NakamaEnvironmentType::Prod;
  // A development build in which nothing has been chosen goes to Dev.
  const int chosen = Settings::Shared().GetInt(kEnvironmentKey, static_cast<int>(NakamaEnvironmentType::Dev));
  return static_cast<NakamaEnvironmentType>(chosen);
}

const NakamaEnvironmentDefinition* NakamaServer::GetCurrentEnvironment(std::optional<NakamaEnvironmentType> env) const {
  // An environment given to StartServer wins over the stored choice, in any kind of build.
  return GetEnvironment(env ? *env : ChosenEnvironment());
}

const NakamaEnvironmentDefinition* NakamaServer::GetEnvironment(NakamaEnvironmentType type) const {
  for (const NakamaEnvironmentDefinition& each : environments) {
    // The first match wins. The pointer leads into environments, so it is void once
    // SetEnvironments replaces the list.
    if (each.type == type) return &each;
  }
  NakamaLog::LogError("No environment found for the type of " + std::string(engine::EnumName(type)));
  return nullptr;
}

NakamaServer::ClientPointer NakamaServer::NewClient() {
  const NakamaEnvironmentDefinition* environment = GetCurrentEnvironment(customEnv_);
  // Without a matching definition the exception passes through Init and ends StartServer.
  if (!environment) throw std::runtime_error("there is no game server to connect to");
  return std::make_shared<NakamaHttpClient>(environment->scheme, environment->host, environment->port,
                                            environment->serverKey, this, true, kRequestTimeout);
}

// --- Sessions

void NakamaServer::ReAuthenticate() {
  // A refusal of the sign-in itself must not start the next one past its waiting time, nor many refusals many.
  if (authenticating_ || waitingToRetry_) return;
  SignInAgain();
}

// The timer's one callback, for a retry after a failure as well as for the renewal of a session
// that runs out. Because both use it, a single CancelCallback removes whichever is pending.
void NakamaServer::SignInAgain() {
  waitingToRetry_ = false;
  IsUserAuthenticated_ = false;
  Authenticate();
}

void NakamaServer::Schedule(double seconds) {
  if (timer_) timer_->DelayedCallback(seconds, this, &NakamaServer::SignInAgain);
}

void NakamaServer::Authenticate() {
  // This attempt takes the place of the one that was scheduled.
  if (timer_) timer_->CancelCallback(this, &NakamaServer::SignInAgain);
  // At most one sign-in is under way; further calls are dropped until it has its answer.
  if (!authenticating_ && client_) AuthenticateDevice().Forget();
}

Task<> NakamaServer::AuthenticateDevice() {
  authenticating_ = true;
  std::string error;
  try {
    NakamaHttp::AuthenticateDeviceRequest request;
    request.Account.emplace().Id = deviceId_;
    request.ZandorId = zandorId_;
    // The cast drops part hours: an offset of 5.5 hours is sent as 5.
    request.UtcOffset = static_cast<int>(engine::DateTime::Now().ZoneOffset().TotalHours());
    co_await client_->AuthenticateDeviceAsync(std::move(request));
  } catch (const std::exception& failure) {
    error = failure.what();
    // An empty error means success below, so an exception without a text needs one.
    if (error.empty()) error = "The server refused";
  }
  // Cleared before the outcome is handled, since SessionCreated may call Authenticate, which is
  // ignored while this is set.
  authenticating_ = false;
  if (error.empty()) {
    SessionCreated(client_->Session());
  } else {
    AuthenticationFailed(error);
  }
}

void NakamaServer::AuthenticationFailed(const std::string& message) {
  // A player without a session can play: what is on this device is loaded now.
  FinishInit();
  // Only failures with a network lengthen the wait. Offline the count returns to 0, so the server
  // is tried every 2 seconds and the player is soon back once the network is.
  if (engine::Desktop::Shared().reachability() != engine::Reachability::None) {
    ++authenticationAttempts_;
    NakamaLog::LogError("Failed to log in. \n" + message);
  } else {
    authenticationAttempts_ = 0;
  }
  // Keeps ReAuthenticate from cutting the wait short.
  waitingToRetry_ = true;
  // The wait doubles: 4 seconds after the first failure with a network, 8 after the second, 64
  // after the fifth. The sixth would give 128 and is held at 120.
  Schedule(std::min(InitialSecondsToWait * std::pow(2.f, static_cast<float>(authenticationAttempts_)),
                    static_cast<float>(MaxSecondsToWait)));
}

void NakamaServer::SessionCreated(NakamaHttpClient::SessionObject session) {
  if (timer_) timer_->CancelCallback(this, &NakamaServer::SignInAgain);
  waitingToRetry_ = false;
  if (session) {
    // Stored so that Init can take the session up at the next start without a new sign-in.
    Settings::Shared().SetText(kTokenKey, client_->Session()->AuthToken);
    Settings::Shared().Flush();
    IsUserAuthenticated_ = true;
    OnUserAuthenticated();
    authenticationAttempts_ = 0;
    // Seconds until the renewal: with 3600 left it comes in 3600 seconds, with -10 after the
    // minimum of 2.
    const std::int64_t left = session->ExpireTime - TrustedTime::Timestamp();
    // A session that has ended before it began would be asked for in every frame.
    Schedule(std::max<double>(static_cast<double>(left), InitialSecondsToWait));
    NakamaLog::LogInfo("Session expires in " + std::to_string(left) + " seconds, at " +
                       std::to_string(session->ExpireTime));
    NakamaLog::LogInfo("Logged in with id. " + session->UserId);
  } else {
    NakamaLog::LogError("Session is null");
    IsUserAuthenticated_ = false;
    Authenticate();
  }
  // Comes after OnUserAuthenticated, so its subscribers have run before the loading of records
  // begins.
  FinishInit();
}

// --- Identities

std::string NakamaServer::ProviderName(const std::type_info& type) {
  return std::string(engine::SimpleName(engine::ClassName(type)));
}

Task<bool> NakamaServer::Link(std::shared_ptr<NakamaAuthProvider> provider, std::string name,
                              std::shared_ptr<Account::INakamaAccountMergeHandler> mergeHandler) {
  if (!provider) {
    NakamaLog::LogError("Auth Provider not found: " + name);
    co_return false;
  }
  // Every start links anew. A failure must not take an identity off that has long been attached.
  const bool wasLinked = provider->IsLinked();
  try {
    const LinkResult result = co_await provider->Link();
    engine::Log::Info("NakamaServer Link Result: " + std::string(engine::EnumName(result)));
    if (result == LinkResult::Success) co_return true;
    // Leaves before the clean-up at the end, which is for failures.
    if (result == LinkResult::Cancel) co_return false;
    // Awaited inside the try, so that an exception from Merge, such as an account out of reach, is
    // logged here and goes on to the clean-up.
    if (result == LinkResult::AnotherAccountAlreadyExists) co_return co_await Merge(provider, mergeHandler);
  } catch (const std::exception& failure) {
    NakamaLog::LogError("Failed to link with " + name + "\n: " + failure.what());
  }
  // Stands outside the handler because C++ allows no co_await in a catch block.
  if (!wasLinked) co_await provider->Unlink();
  co_return false;
}

Task<bool> NakamaServer::Merge(std::shared_ptr<NakamaAuthProvider> provider,
                               std::shared_ptr<Account::INakamaAccountMergeHandler> mergeHandler) {
  // Held for the whole merge, as client_ may change during the waits below.
  const ClientPointer currentClient = client_;
  const ClientPointer otherClient = co_await provider->Authenticate();
  if (!otherClient) throw std::runtime_error("the other account cannot be reached");
  if (!otherClient->Session()) co_return false;

  const AccountMergeOption decision = co_await mergeHandler->MergeAccounts(currentClient, otherClient);
  if (decision == AccountMergeOption::Cancel) {
    co_await provider->Unlink();
    co_return false;
  }
  const bool keepOther = decision == AccountMergeOption::KeepOther;
  // With KeepOther the other account is kept and the present one merged into it; with KeepCurrent
  // it is the reverse. The kept account sends the request and names the merged one by its token.
  const ClientPointer kept = keepOther ? otherClient : currentClient, merged = keepOther ? currentClient : otherClient;
  bool joined = false;
  try {
    if (!merged->Session()) throw std::runtime_error("there is no session");
    co_await kept->MergeAccountAsync({merged->Session()->AuthToken});
    joined = true;
  } catch (const std::exception& failure) {
    NakamaLog::LogError("Can't merge accounts. Decision was " + std::string(engine::EnumName(decision)) +
                        " Error: " + failure.what());
  }
  // The flag carries the failure out of the catch block, where Unlink could not be awaited.
  if (!joined) {
    co_await provider->Unlink();
    co_return false;
  }
  // Only now: until the server has joined the accounts, the records on this device belong to the present one.
  client_ = kept;
  // Called with client_ already switched, so UserId names the kept account in there.
  mergeHandler->AccountsMerged(decision);
  // The other account's token has still to be stored and its renewal scheduled. The present one
  // already has both.
  if (keepOther) SessionCreated(client_->Session());
  // LinkBy did not set this, as its request was refused.
  provider->SetLinked();
  // Last, because after KeepOther NakamaManager responds by destroying itself and reloading the
  // game; the session and the linked flag have to be settled by then.
  OnAccountMerged(decision);
  co_return true;
}

Task<bool> NakamaServer::Unlink(std::shared_ptr<NakamaAuthProvider> provider, std::string name) {
  if (!provider) {
    NakamaLog::LogError("Auth Provider not found: " + name);
    co_return false;
  }
  try {
    // Awaited here so that exceptions stay within the try. UnlinkBy already turns a failed request
    // into false; what arrives below was thrown outside it, for instance by CurrentClient without
    // a connection.
    co_return co_await provider->Unlink();
  } catch (const std::exception& failure) {
    NakamaLog::LogError("Failed to unlink with " + name + "\n: " + failure.what());
  }
  co_return false;
}

}  // namespace Zandor::Nakama::Server
