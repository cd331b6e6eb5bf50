#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/backend/services/session/NakamaAuthProvider.h"

namespace Zandor::Nakama::Managers {
class NakamaManager;
}

namespace Zandor::Nakama::Data {

class ServerBaseData;

// What the backend layer asks of the game.
class IDataConfigurator {
 public:
  using Records = std::vector<std::shared_ptr<ServerBaseData>>;

  virtual ~IDataConfigurator() = default;
  // Registers the classes of the game's records with CreateData.
  virtual void InstallData(Managers::NakamaManager& manager) = 0;
  // What the game itself has kept of a record, for when the layer's own copy is damaged or gone; empty when there is
  // nothing.
  virtual std::string ReadOwnCopy(const std::string& key) { return {}; }
  // The record of the account that goes on takes the place of what was kept. Must not wait for the disk.
  virtual void ReplaceOwnCopy(const std::string& key, std::shared_ptr<const std::string> json) {}
  // The records that were kept are no longer this player's.
  virtual void ForgetOwnCopies() {}
  // An identity leads to another account: which of the two goes on.
  virtual void OpenCloudSaveSelectAccountPopUp(const Records& otherData,
                                               std::function<void(Account::AccountMergeOption)> callback) = 0;
  // Another account of the player goes on, here and now: the records in use are about to change.
  virtual void OnProgressFound() {}
  // The player is another one from now on.
  virtual void ReloadGame() = 0;
  virtual void OnDataLoaded(bool isReloading) = 0;
};

// Stands in where the game gives none.
class DummyDataConfig final : public IDataConfigurator {
 public:
  void InstallData(Managers::NakamaManager& manager) override;
  void OpenCloudSaveSelectAccountPopUp(const Records& otherData,
                                       std::function<void(Account::AccountMergeOption)> callback) override;
  void ReloadGame() override;
  void OnDataLoaded(bool isReloading) override;
};

}  // namespace Zandor::Nakama::Data
