/*
 * Answers the four calls that a game has to implement with a line in the error log and nothing
 * more: no record class is registered, and the callback for the choice between two accounts is
 * dropped without being called.
 */
#include "game/backend/services/data/IDataConfigurator.h"

#include "engine/base/Log.h"

namespace Zandor::Nakama::Data {
namespace {

void Say(const std::string& message) {
  engine::Log::Error(message + ". This is a dummy implementation.");
}

}  // namespace

void DummyDataConfig::InstallData(Managers::NakamaManager&) {
  Say("Fake data installation");
}
void DummyDataConfig::OpenCloudSaveSelectAccountPopUp(const Records&,
                                                      std::function<void(Account::AccountMergeOption)>) {
  Say("Fake cloud save select account popup");
}
void DummyDataConfig::ReloadGame() {
  Say("Fake game reload");
}
void DummyDataConfig::OnDataLoaded(bool isReloading) {
  Say(std::string("On Data Loaded, isReloading: ") + (isReloading ? "True" : "False"));
}

}  // namespace Zandor::Nakama::Data
