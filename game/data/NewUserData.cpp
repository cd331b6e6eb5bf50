#include "game/data/NewUserData.h"

#include "engine/base/ClassName.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerTimeData.h"

namespace DataModule {

namespace {

// A new player's record where there is no backend.
template <class T>
std::shared_ptr<T> Take() {
  const auto* backend = Zandor::Nakama::Managers::NakamaManager::Instance();
  std::shared_ptr<T> record = backend ? backend->GetData<T>() : nullptr;
  if (!record) {
    record = std::make_shared<T>();
    record->InitFromDefaults();
  }
  return record;
}

template <class T>
NewUserData::Part PartOf(const std::shared_ptr<T>& record) {
  return {std::string(engine::ClassName<T>()), record.get(), engine::JsonTypeOf<T>()};
}

}  // namespace

NewUserData::NewUserData()
    : playerCoreData(Take<PlayerCoreData>()),
      playerGuideData(Take<PlayerGuideData>()),
      playerTimeData(Take<PlayerTimeData>()),
      allServerData{PartOf(playerCoreData), PartOf(playerGuideData), PartOf(playerTimeData)} {}

NewUserData::~NewUserData() = default;

const NewUserData::Part* NewUserData::Find(std::string_view name) const {
  for (const Part& part : allServerData) {
    if (part.name == name) return &part;
  }
  return nullptr;
}

}  // namespace DataModule
