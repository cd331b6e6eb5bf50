/*
 * Answers the backend layer's questions about the game's data: it registers the record types,
 * keeps the game's own copies in SaveManager, and settles a conflict between two accounts by play
 * time. When the account is replaced, ReloadGame leaves a flag for the start sequence and fires an
 * event for whoever already listens.
 */
#include "game/data/BFDataConfigurator.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/SaveManager.h"

namespace DataModule {

using Zandor::Nakama::Account::AccountMergeOption;
using Zandor::Nakama::Managers::NakamaManager;

void BFDataConfigurator::InstallData(NakamaManager& manager) {
// Turns the shared list of records into one CreateData call per type; the field name isn't needed
// here.
#define PLAYER_RECORD(Type, field) manager.CreateData<Type>();
  PLAYER_RECORDS(PLAYER_RECORD)
#undef PLAYER_RECORD
}

// The prefix must match the one in ReplaceOwnCopy and in DataManager::ReadRecord, or saved records
// would no longer be found.
std::string BFDataConfigurator::ReadOwnCopy(const std::string& key) {
  return SDKModule::SaveManager::Instance().GetData("DataModule." + key);
}

void BFDataConfigurator::ReplaceOwnCopy(const std::string& key, std::shared_ptr<const std::string> json) {
  SDKModule::SaveManager::Instance().SaveData("DataModule." + key, std::move(json));
}

void BFDataConfigurator::ForgetOwnCopies() {
  SDKModule::SaveManager::Instance().DeleteAllLocalData();
}

void BFDataConfigurator::OpenCloudSaveSelectAccountPopUp(const Records& otherData,
                                                         std::function<void(AccountMergeOption)> callback) {
  const auto otherCore = std::ranges::find_if(
      otherData, [](const auto& record) { return dynamic_cast<const PlayerCoreData*>(record.get()) != nullptr; });
  // An account without a core record counts as 0 and skips the fallback below.
  double other = otherCore == otherData.end() ? 0 : static_cast<const PlayerCoreData&>(**otherCore).gameTime;
  // It could not be read; the others were played as long.
  if (otherCore != otherData.end() && other == 0) {
    // Takes the longest time found: records with 120, none and 300 make it 300.
    for (const auto& record : otherData) other = std::max(other, record->PlayTime().value_or(0));
  }
  const NakamaManager* manager = NakamaManager::Instance();
  const auto core = manager ? manager->GetData<PlayerCoreData>() : nullptr;
  const double current = core ? core->gameTime : 0;
  // A tie keeps the current account: 300 against 300 gives KeepCurrent, 301 against 300 gives
  // KeepOther.
  const AccountMergeOption choice = other > current ? AccountMergeOption::KeepOther : AccountMergeOption::KeepCurrent;
  engine::Log::Error(engine::Format("数据冲突，使用数据：{0} ; otherDataTime = {1} ; currentDateTime = {2}",
                                    engine::EnumName(choice), other, current));
  if (callback) callback(choice);
}

void BFDataConfigurator::OnProgressFound() {
  engine::Notices::Tell(ToolModule::StringTool::GetLocalization("Notice_ProgressFound"));
}

void BFDataConfigurator::ReloadGame() {
  engine::Log::Error("数据冲突已解决，ReloadGame");
  // Set before the event, so listeners already see it. CloudSaveManager's start checks it after
  // its waits and stops there.
  SDKModule::CloudSaveManager::Instance().reInit = true;
  // During the start nobody listens yet: the launcher sees to it by itself.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::AccountReplaced);
}

}  // namespace DataModule
