#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callbacks.h"
#include "game/core/startup/ManagerBase.h"

namespace DataModule {
class BFServerBaseData;
}
namespace Zandor::Nakama::Managers {
enum class ELoginType : int;
}

namespace SDKModule {

// Saves the player's records, and speaks with the backend layer about the player's account.
class CloudSaveManager : public ToolModule::ManagerBase<CloudSaveManager> {
 public:
  using ELoginType = Zandor::Nakama::Managers::ELoginType;

  // Loads the records. Done when they are there and a player who once linked an account is signed in with it.
  engine::Task<> Init() override;
  // False after Init when the account has changed and the game must start anew.
  bool initSuccess = false;
  // From then on records are saved.
  void GameStarted();
  // Set when the backend layer has changed the account; nothing is saved from then on.
  bool reInit = false;

  // --- Saving: one second after the last request, or at the latest three seconds after the first, once the game has
  // started.
  template <class T>
  void SaveData() {
    SaveData(T::kSavedAs);
  }
  void SaveData(std::string_view savedAs);
  void SaveAllData();
  // Everything that was asked for goes on its way to the disk now; it gets there even if the program ends next.
  void ForceSaveAllPendingData();
  // The same in the next frame, when what belongs together has been changed: for what must outlive a kill, as a chest
  // or a purchase. RewardManager asks for it with every reward.
  void SaveAtOnce() { atOnce_ = true; }

  // --- The account
  engine::Callbacks<> OnInitialized;
  // With whether the player is signed in now.
  engine::Callbacks<bool> OnLoginStatusChanged;
  engine::Callbacks<const std::string&> OnErrorOccurred;

  // With the first of the supported ways.
  engine::Task<> AutoLogIn();
  engine::Task<> Login(ELoginType loginType);
  engine::Task<> LoginWithEmail(std::string email, std::string password);
  void Logout();
  // Nothing is deleted on this device before the server has agreed.
  void DeleteAccount(std::function<void()> complete, std::function<void(const std::string&)> onError);
  // Empty, with an error raised, for a player who is not signed in.
  std::string GetUserId() const;
  std::string GetUserZandorId() const;
  // In this run.
  bool IsLoggedIn() const { return isInitialized_ && isLoggedIn_; }
  bool TriedToLogged() const { return triedToLogIn_; }
  std::vector<ELoginType> GetSupportedLoginTypes() const;
  // Whether this device keeps an account to sign in with.
  static bool CanSignIn();

  // The red dot that invites to sign in, once a day.
  void CheckSignInRedDot();
  void HideLoginRedDot();

  void OnTick() override;

 private:
  engine::Task<> LoginIn();
  void ExecuteSaveData();
  void SaveSingleData(std::string_view savedAs);

  std::vector<std::string> waitSaveData_;
  float saveDataCurrentInter_ = 0, lastRegisterSaveDataTime_ = 0;
  bool atOnce_ = false, gameStarted_ = false, isInitialized_ = false, isLoggedIn_ = false, triedToLogIn_ = false;
};

}  // namespace SDKModule
