#pragma once

#include "game/backend/services/data/IDataConfigurator.h"

namespace DataModule {

// What the game tells the backend layer about its records, and what happens when the account changes.
class BFDataConfigurator : public Zandor::Nakama::Data::IDataConfigurator {
 public:
  void InstallData(Zandor::Nakama::Managers::NakamaManager& manager) override;
  std::string ReadOwnCopy(const std::string& key) override;
  void ReplaceOwnCopy(const std::string& key, std::shared_ptr<const std::string> json) override;
  void ForgetOwnCopies() override;
  // The account with the longer play time goes on, without asking the player.
  void OpenCloudSaveSelectAccountPopUp(
      const Records& otherData, std::function<void(Zandor::Nakama::Account::AccountMergeOption)> callback) override;
  void OnProgressFound() override;
  void ReloadGame() override;
  void OnDataLoaded(bool isReloading) override {}
};

}  // namespace DataModule
