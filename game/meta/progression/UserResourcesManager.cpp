#include "game/meta/progression/UserResourcesManager.h"

#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerResourceData.h"

namespace GameModule {

namespace {

engine::BigInt Balance(std::string_view id) {
  return DataModule::DataManager::newUserData->playerResourcesData->GetResourceCount(id);
}

}  // namespace

engine::BigInt UserResourcesManager::Trophy() const {
  return Balance(StrConstants::ResourcesId::Trophy);
}
engine::BigInt UserResourcesManager::Crystal() const {
  return Balance(StrConstants::ResourcesId::Crystal);
}

}  // namespace GameModule
