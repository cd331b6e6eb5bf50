/*
 * Settles what happens when a sign-in belongs to another account. MergeAccounts loads that
 * account's records, shows them through OnMergeConflict and waits for the choice; AccountsMerged
 * then acts on it. The records wait in otherStorage_ between the two calls, so MergeAccounts must
 * come first.
 */
#include "game/backend/services/session/NakamaAccountMergeHandler.h"

#include "engine/base/Log.h"
#include "engine/task/Completion.h"
#include "game/backend/api/NakamaHttpClient.h"
#include "game/backend/api/StorageMessages.h"
#include "game/backend/services/data/DataManager.h"
#include "game/backend/services/session/NakamaManager.h"

namespace Zandor::Nakama::Account {

using engine::Task;
using NakamaHttp::StorageObject;

NakamaAccountMergeHandler::NakamaAccountMergeHandler(std::shared_ptr<Data::DataManager> dataManager)
    : dataManager_(std::move(dataManager)) {}
// Defined here because the header only declares StorageObject, and destroying the vector of them
// needs the full type.
NakamaAccountMergeHandler::~NakamaAccountMergeHandler() = default;

Task<AccountMergeOption> NakamaAccountMergeHandler::MergeAccounts(Client currentClient, Client newClient) {
  otherStorage_ = co_await LoadStorage(newClient);
  if (!OnMergeConflict) co_return AccountMergeOption::Cancel;
  // The handler may answer during the call or much later, so the callback holds its own copy of
  // the completion.
  engine::Completion<AccountMergeOption> decision;
  OnMergeConflict(newClient->Session()->UserId, GetServerData(otherStorage_),
                  [decision](AccountMergeOption option) mutable { decision.Set(option); });
  selectedOption_ = co_await decision;
  co_return selectedOption_;
}

// Only KeepOther changes local data; the flag for reloading is raised before the records are
// replaced.
void NakamaAccountMergeHandler::AccountsMerged(AccountMergeOption decision) {
  if (decision != AccountMergeOption::KeepOther) return;
  Managers::NakamaManager::ReloadingGame = true;
  dataManager_->ClearOldDataAndWriteNewOne(otherStorage_);
}

// Asks for one object per known record type, under the other account's user id.
Task<std::vector<StorageObject>> NakamaAccountMergeHandler::LoadStorage(Client newClient) {
  NakamaHttp::ReadStorageObjectsRequest request;
  for (const Data::RecordType* type : dataManager_->Types()) {
    request.ObjectIds.push_back({"PlayerData", type->name, newClient->Session()->UserId});
  }
  auto answer = co_await newClient->ReadStorageObjectsAsync(std::move(request));
  co_return std::move(answer.Objects);
}

// Objects with an unknown key are left out. One that cannot be read is logged and stays in the
// list, reset by Init.
NakamaAccountMergeHandler::Records NakamaAccountMergeHandler::GetServerData(
    const std::vector<StorageObject>& storage) const {
  Records records;
  const std::vector<const Data::RecordType*> types = dataManager_->Types();
  for (const StorageObject& object : storage) {
    const auto type = std::ranges::find(types, object.Key, &Data::RecordType::name);
    if (type == types.end()) continue;
    const auto& record = records.emplace_back((*type)->make());
    if (const auto read = (*type)->read(object.Value, *record); !read) {
      engine::Log::Error("Data " + object.Key + " parse error\n " + read.Error());
      record->Init();
    }
  }
  return records;
}

}  // namespace Zandor::Nakama::Account
