#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callbacks.h"
#include "engine/task/Task.h"
#include "game/backend/api/NakamaHttpClient.h"
#include "game/backend/services/session/NakamaAuthProvider.h"
#include "game/backend/services/session/NakamaEnvironment.h"
#include "game/backend/services/session/NakamaLog.h"
#include "game/backend/services/session/NakamaTimer.h"

namespace Zandor::Nakama::Account {
class INakamaAccountMergeHandler;
}

namespace Zandor::Nakama::Server {

// The connection to the game server. It signs this device in, keeps the session alive and remembers it for the next
// start. There is one for the whole program; managers come and go with the scene and start it anew.
class NakamaServer final : public NakamaHttp::INakamaCallbacks {
 public:
  using AuthProviders = std::vector<std::shared_ptr<AuthProviders::NakamaAuthProvider>>;
  using ClientPointer = std::shared_ptr<NakamaHttp::NakamaHttpClient>;

  NakamaServer() = default;

  // --- Configuration
  std::vector<NakamaEnvironmentDefinition> environments;
  // Also while started: the connection in use goes on with the key that is named here.
  void SetEnvironments(std::vector<NakamaEnvironmentDefinition> newEnvironments);
  Utils::NakamaLog::LogLevel logLevel = Utils::NakamaLog::LogLevel::Info;

  // --- Life. With a remembered session the sign-in is over when this returns: subscribe before.
  void StartServer(const std::string& zandorId, AuthProviders supportedAuthProviders,
                   std::optional<NakamaEnvironmentType> env = {});
  void StopServer() { Dispose(); }
  void Dispose();

  // Called once the first attempt to sign in is over, with or without a session; at once when it already is.
  template <class T>
  void SubscribeOnInitFinishedEvent(T* object, void (T::*method)()) {
    if (IsInitFinished_) {
      (object->*method)();
    } else {
      onInitFinished_.Add(object, method);
    }
  }
  template <class T>
  void UnSubscribeOnInitFinishedEvent(T* object, void (T::*method)()) {
    onInitFinished_.Remove(object, method);
  }

  // --- State
  bool IsInitFinished() const { return IsInitFinished_; }
  // A valid session is held.
  bool IsUserAuthenticated() const { return IsUserAuthenticated_; }
  // None while stopped; replaced when the player goes on as another account.
  const ClientPointer& Client() const { return client_; }
  Utils::NakamaTimer* Timer() const { return timer_.Get(); }
  // Kept for the life of the installation, until the player logs out.
  const std::string& DeviceId() const { return deviceId_; }
  // Empty without a session.
  std::string UserId() const;

  engine::Callbacks<> OnUserAuthenticated;
  engine::Callbacks<Account::AccountMergeOption> OnAccountMerged;

  // --- Sessions
  // The server no longer accepts the session: sign in again, unless that is already on its way.
  void ReAuthenticate() override;
  void SessionCreated(NakamaHttp::NakamaHttpClient::SessionObject session);
  // For the same server, without a session.
  ClientPointer NewClient();

  // --- Environments; none when there is no such one.
  // The one that this program reaches.
  static NakamaEnvironmentType ChosenEnvironment();
  const NakamaEnvironmentDefinition* GetCurrentEnvironment(std::optional<NakamaEnvironmentType> env) const;
  const NakamaEnvironmentDefinition* GetEnvironment(NakamaEnvironmentType type) const;

  // --- Identities
  template <class T>
  std::shared_ptr<T> GetAuthProvider() const {
    for (const auto& provider : authProviders_) {
      if (auto found = std::dynamic_pointer_cast<T>(provider)) return found;
    }
    return nullptr;
  }
  // True when the identity is attached to the account in use afterwards. When it belongs to another account, the
  // handler decides which of the two goes on.
  template <class T>
  engine::Task<bool> LinkProvider(std::shared_ptr<Account::INakamaAccountMergeHandler> mergeHandler) {
    return Link(GetAuthProvider<T>(), ProviderName(typeid(T)), std::move(mergeHandler));
  }
  template <class T>
  engine::Task<bool> UnlinkProvider() {
    return Unlink(GetAuthProvider<T>(), ProviderName(typeid(T)));
  }

  // The next start makes a new device id and with it a new account.
  void ClearUserData();
  static void DEBUG_ClearUserTokens();

 private:
  void VerifyProductionEnvironment() const;
  void LoadDeviceId();
  void Init();
  void FinishInit();
  void SignInAgain();
  void Authenticate();
  engine::Task<> AuthenticateDevice();
  void AuthenticationFailed(const std::string& message);
  void Schedule(double seconds);

  static std::string ProviderName(const std::type_info& type);
  engine::Task<bool> Link(std::shared_ptr<Nakama::AuthProviders::NakamaAuthProvider> provider, std::string name,
                          std::shared_ptr<Account::INakamaAccountMergeHandler> mergeHandler);
  engine::Task<bool> Merge(std::shared_ptr<Nakama::AuthProviders::NakamaAuthProvider> provider,
                           std::shared_ptr<Account::INakamaAccountMergeHandler> mergeHandler);
  engine::Task<bool> Unlink(std::shared_ptr<Nakama::AuthProviders::NakamaAuthProvider> provider, std::string name);

  ClientPointer client_;
  engine::Ref<Utils::NakamaTimer> timer_;
  AuthProviders authProviders_;
  std::string zandorId_, deviceId_;
  std::optional<NakamaEnvironmentType> customEnv_;
  engine::Callbacks<> onInitFinished_;
  // Failures in a row while the network could be reached.
  int authenticationAttempts_ = 0;
  bool IsInitFinished_ = false, IsUserAuthenticated_ = false;
  bool authenticating_ = false, waitingToRetry_ = false;
};

}  // namespace Zandor::Nakama::Server
