/*
 * Runs the player's account and batches the saving of records. Init starts the backend layer,
 * waits for its data and signs a returning player in before it sets initSuccess; reInit cuts this
 * short when the account has changed. SaveData only queues a record's name, OnTick decides when
 * the queue is due, and ExecuteSaveData turns the queued records into text for SaveManager.
 * Requests made before GameStarted wait in the queue.
 */
#include "game/data/CloudSaveManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/platform/SignInProvider.h"
#include "engine/storage/Files.h"
#include "engine/task/Completion.h"
#include "engine/task/Waits.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/BFDataConfigurator.h"
#include "game/data/DataManager.h"
#include "game/data/SaveManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/time/TimeManager.h"

namespace SDKModule {

using DataModule::DataManager;
using DataModule::NewUserData;
using DataModule::PlayerCoreData;
using engine::Format;
using engine::Task;
using EventModule::EventManager;
using StrConstants::Events;
using ToolModule::DebugExtend;
using Zandor::Nakama::Managers::NakamaManager;

// --- Start

Task<> CloudSaveManager::Init() {
  co_await LoginIn();
  // The account was replaced during the sign-in, so initSuccess stays false and the red dot's
  // listener isn't added.
  if (reInit) co_return;
  engine::Log::Info("CloudSaveManager.initSuccess = true");
  initSuccess = true;
  EventManager::Instance().StartListening(Events::HasArenaUnLock, this, &CloudSaveManager::CheckSignInRedDot);
}

void CloudSaveManager::GameStarted() {
  // Opens the gate that OnTick and ForceSaveAllPendingData check before they write the queue.
  gameStarted_ = true;
  if (initSuccess) CheckSignInRedDot();
}

Task<> CloudSaveManager::LoginIn() {
  const engine::Ref<NakamaManager> backend(NakamaManager::Instance());
  if (!backend) throw engine::InvalidOperation("the start scene has no NakamaManager");
  ToolModule::TimeLine("开始StartServer ");
  engine::Completion<> loaded;
  // StartServer reports through a callback, and the Completion turns that into something to wait
  // for. The lambda sets its own copy, so this relies on copies sharing their state.
  backend->StartServer(std::make_shared<DataModule::BFDataConfigurator>(), [loaded]() mutable { loaded.Set(); });
  co_await loaded;
  ToolModule::TimeLine("结束StartServer ");
  // Set before the callbacks run, because IsLoggedIn answers false without it.
  isInitialized_ = true;
  OnInitialized();

  const auto core = backend->GetData<PlayerCoreData>();
  // Where nobody can sign in, the record came from another computer.
  if (!core || !core->LoginSuccessfully || !CanSignIn()) co_return;
  // Without the account the player might go on with the wrong records. The loading screen tells what it waits for.
  constexpr double kRetrySeconds = 3;
  co_await AutoLogIn();
  // There is no limit on the tries: a failed one is repeated after 3 seconds until the player is
  // signed in. reInit is tested too, since the account may be replaced meanwhile.
  while (!reInit && !isLoggedIn_) {
    engine::Log::Error("登陆过，等待登陆成功中");
    co_await engine::Seconds(kRetrySeconds);
    co_await AutoLogIn();
  }
  if (reInit) engine::Log::Info("需要再次登录");
}

// --- The account. The backend layer's manager is gone once the account has changed.

std::vector<CloudSaveManager::ELoginType> CloudSaveManager::GetSupportedLoginTypes() const {
  const NakamaManager* backend = NakamaManager::Instance();
  return backend ? backend->GetSupportedPlatformLoginTypes() : std::vector<ELoginType>();
}

bool CloudSaveManager::CanSignIn() {
  // Without this provider the start doesn't wait for a sign-in and the red dot stays off.
  return engine::SignInProvider::Find("Google") != nullptr;
}

Task<> CloudSaveManager::AutoLogIn() {
  const std::vector<ELoginType> types = GetSupportedLoginTypes();
  // With no supported type Login isn't reached, so triedToLogIn_ stays as it was and no listener
  // is told.
  if (!types.empty()) co_await Login(types.front());
}

Task<> CloudSaveManager::Login(ELoginType loginType) {
  const std::string type(engine::EnumName(loginType));
  engine::Log::Info(Format("登录的类型：{0}    申请登录", type));
  const NakamaManager* backend = NakamaManager::Instance();
  // A missing manager counts as a failed login and is reported in the same way.
  const bool done = backend && co_await backend->LogIn(loginType);
  engine::Log::Info(Format("登录的类型：{0}    ，回调：{1}", type, done));
  // Both flags change before the callbacks, so a listener that asks gets the new state.
  isLoggedIn_ = done;
  triedToLogIn_ = true;
  OnLoginStatusChanged(done);
  if (!done) OnErrorOccurred("Login failed for type: " + type);
  // Before the records are in use, the data manager does this.
  if (done && gameStarted_ && DataManager::newUserData) {
    // The exchange returns the old value, so a save is queued only when the flag goes from false
    // to true, not at each later sign-in.
    if (!std::exchange(DataManager::newUserData->playerCoreData->LoginSuccessfully, true)) SaveData<PlayerCoreData>();
  }
}

Task<> CloudSaveManager::LoginWithEmail(std::string email, std::string password) {
  // Has to come before Login, which passes on the login type but no credentials.
  if (NakamaManager* backend = NakamaManager::Instance()) backend->SetEmailCredentials(email, password);
  co_await Login(ELoginType::Email);
}

void CloudSaveManager::Logout() {
  if (NakamaManager* backend = NakamaManager::Instance()) backend->LogOut();
  // Ends the sign-in for this run; LoginSuccessfully in the core record isn't touched here.
  isLoggedIn_ = false;
  OnLoginStatusChanged(false);
}

void CloudSaveManager::DeleteAccount(std::function<void()> complete, std::function<void(const std::string&)> onError) {
  // Holds its own copy of onError, because the backend layer may report after this method has
  // returned. It also spares the failure paths a check for an empty callback.
  const auto report = [onError](const std::string& error) {
    if (onError) onError(error);
  };
  NakamaManager* backend = NakamaManager::Instance();
  if (!backend) return report("Exception: the game has to be started anew");
  backend->DeleteAccountAndRestart(
      [complete] {
        // Runs in the success callback, and before complete, so the caller continues with the
        // local data already deleted.
        SaveManager::Instance().DeleteAllLocalData();
        if (complete) complete();
      },
      [report](int status, const std::string& message) { report(Format("Error {0}: {1}", status, message)); },
      [report](const std::exception& error) { report(std::string("Exception: ") + error.what()); });
}

std::string CloudSaveManager::GetUserId() const {
  const NakamaManager* backend = NakamaManager::Instance();
  if (IsLoggedIn() && backend) return backend->UserId();
  OnErrorOccurred("User not logged in");
  return {};
}

// Unlike GetUserId, this needs no sign-in and raises no error when the manager is gone.
std::string CloudSaveManager::GetUserZandorId() const {
  NakamaManager* backend = NakamaManager::Instance();
  return backend ? backend->ZandorID() : std::string();
}

void CloudSaveManager::CheckSignInRedDot() {
  constexpr int kFirstArenas = 2;
  if (!DataManager::newUserData) return;
  const engine::DateTime hidden = DataManager::newUserData->playerCoreData->lastHideLoginRedDotTime;
  const auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  // Wanted when the dot wasn't hidden today, at least three arenas are unlocked, and the player
  // could sign in but hasn't. Only dates are compared: hidden at 23:50, the dot may return at
  // 00:10.
  const bool wanted = hidden.Date() != TimeModule::TimeManager::Instance().GetLocalNetworkTime().Date() &&
                      std::ranges::count_if(arenas, [](const auto& arena) { return arena->isUnLock; }) > kFirstArenas &&
                      CanSignIn() && !IsLoggedIn();
  // Sent with false as well, so a dot that is showing goes out when a condition no longer holds.
  EventManager::Instance().TriggerEvent(Events::InviteToSignIn, wanted);
}

void CloudSaveManager::HideLoginRedDot() {
  if (!DataManager::newUserData) return;
  // Taken from the same clock that CheckSignInRedDot reads, since the two dates are compared.
  DataManager::newUserData->playerCoreData->lastHideLoginRedDotTime =
      TimeModule::TimeManager::Instance().GetLocalNetworkTime();
  EventManager::Instance().TriggerEvent(Events::InviteToSignIn, false);
  SaveData<PlayerCoreData>();
}

// --- Saving

void CloudSaveManager::SaveData(std::string_view savedAs) {
  if (!DataManager::newUserData || !DataManager::newUserData->Find(savedAs)) {
    return DebugExtend::LogError(Format("没有类型为：{0}的数据", savedAs));
  }
  // Each request restarts the quiet second, but not saveDataCurrentInter_, which limits the whole
  // delay.
  lastRegisterSaveDataTime_ = 0;
  // A name asked for twice is queued once; the record is read when it is written, so later changes
  // are included.
  if (std::ranges::find(waitSaveData_, savedAs) == waitSaveData_.end()) waitSaveData_.emplace_back(savedAs);
}

void CloudSaveManager::SaveAllData() {
  if (!DataManager::newUserData) return;
  for (const NewUserData::Part& part : DataManager::newUserData->allServerData) SaveData(part.type->name);
}

void CloudSaveManager::OnTick() {
  constexpr float kQuiet = 1, kLongest = 3;
  // Returns before atOnce_ is used up, so a SaveAtOnce without queued records stays pending until
  // there is one.
  if (waitSaveData_.empty() || !gameStarted_) return;
  if (std::exchange(atOnce_, false)) return ForceSaveAllPendingData();
  saveDataCurrentInter_ += engine::Clock::DeltaTime();
  lastRegisterSaveDataTime_ += engine::Clock::DeltaTime();
  // Requests at 0, 0.8, 1.6 and 2.4 seconds keep the quiet time below 1, yet the write comes in
  // the first frame past 3 seconds.
  if (lastRegisterSaveDataTime_ > kQuiet || saveDataCurrentInter_ > kLongest) ExecuteSaveData();
}

void CloudSaveManager::ForceSaveAllPendingData() {
  if (!waitSaveData_.empty() && gameStarted_) {
    DebugExtend::Log(Format("强制保存数据，待保存数量：{0}", waitSaveData_.size()));
    ExecuteSaveData();
    DebugExtend::Log("强制保存数据完成");
  }
  // The backend layer may hold more, such as what came from the server. The end of a battle must not wait for the disk;
  // the end of the program does.
  if (NakamaManager* backend = NakamaManager::Instance()) backend->SavePendingData(false);
}

void CloudSaveManager::ExecuteSaveData() {
  // Both start from 0 again, so a record that fails below waits another quiet second before its
  // next try.
  saveDataCurrentInter_ = lastRegisterSaveDataTime_ = 0;
  // The backend layer's copies first, then the game's own.
  const engine::Files::Together together;
  // The queue is emptied first. A failed name goes into the new queue, which keeps this loop's
  // list unchanged and puts the retry off to a later run.
  for (const std::string& name : std::exchange(waitSaveData_, {})) {
    // Caught per record, so one failure doesn't stop the others from being saved.
    try {
      SaveSingleData(name);
    } catch (const std::exception& error) {
      engine::Log::Error(Format("保存数据失败，类型：{0}，错误：{1}", name, error.what()));
      waitSaveData_.push_back(name);
    }
  }
  if (NakamaManager* backend = NakamaManager::Instance()) backend->SavePendingData(false);
}

void CloudSaveManager::SaveSingleData(std::string_view savedAs) {
  // Looked up anew, because the records may have been released or replaced since the name was
  // queued.
  const NewUserData::Part* part = DataManager::newUserData ? DataManager::newUserData->Find(savedAs) : nullptr;
  if (!part) return;
  // The current artifact group must be prepared before Save turns the record into text.
  if (part->record == DataManager::newUserData->playerArtifactData.get()) {
    DataManager::newUserData->playerArtifactData->PrepareForSaveCurrentGroup();
  }
  // Stamped before Save, so the record already has the new date when its text is made.
  part->record->lastSaveDataDate = engine::DateTime::UtcNow();
  // None once the account has changed: the files are another player's by now.
  if (const auto text = part->record->Save()) SaveManager::Instance().SaveData(part->name, text);
}

}  // namespace SDKModule
