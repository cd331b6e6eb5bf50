#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/task/Task.h"
#include "game/backend/services/session/NakamaAuthProvider.h"

namespace NakamaHttp {
struct StorageObject;
}
namespace Zandor::Nakama::Data {
class DataManager;
class ServerBaseData;
}  // namespace Zandor::Nakama::Data

namespace Zandor::Nakama::Account {

class INakamaAccountMergeHandler : public engine::Tracked {
 public:
  using Client = std::shared_ptr<NakamaHttp::NakamaHttpClient>;
  // Which of two accounts goes on. The new client is signed in as the other account.
  virtual engine::Task<AccountMergeOption> MergeAccounts(Client currentClient, Client newClient) = 0;
  // The server has joined the accounts as it was decided.
  virtual void AccountsMerged(AccountMergeOption decision) = 0;
};

// Reads the other account's records, has the decision made, and takes those records over once they are the player's.
class NakamaAccountMergeHandler final : public INakamaAccountMergeHandler {
 public:
  using Records = std::vector<std::shared_ptr<Data::ServerBaseData>>;
  using Finish = std::function<void(AccountMergeOption)>;

  explicit NakamaAccountMergeHandler(std::shared_ptr<Data::DataManager> dataManager);
  ~NakamaAccountMergeHandler() override;

  engine::Task<AccountMergeOption> MergeAccounts(Client currentClient, Client newClient) override;
  void AccountsMerged(AccountMergeOption decision) override;
  AccountMergeOption SelectedOption() const { return selectedOption_; }

  // Decides at once or later; only the first answer counts. Without it nothing is merged.
  std::function<void(const std::string& otherUserId, const Records& otherData, Finish finish)> OnMergeConflict;

 private:
  engine::Task<std::vector<NakamaHttp::StorageObject>> LoadStorage(Client newClient);
  Records GetServerData(const std::vector<NakamaHttp::StorageObject>& storage) const;

  std::shared_ptr<Data::DataManager> dataManager_;
  std::vector<NakamaHttp::StorageObject> otherStorage_;
  AccountMergeOption selectedOption_ = AccountMergeOption::KeepCurrent;
};

}  // namespace Zandor::Nakama::Account
