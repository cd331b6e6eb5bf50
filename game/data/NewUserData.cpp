#include "game/data/NewUserData.h"

#include "engine/base/ClassName.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerTimeData.h"

namespace DataModule {

namespace {

template <class T>
NewUserData::Part PartOf(const std::unique_ptr<T>& record) {
  return {std::string(engine::ClassName<T>()), record.get(), engine::JsonTypeOf<T>()};
}

}  // namespace

NewUserData::NewUserData()
    : playerCoreData(std::make_unique<PlayerCoreData>()),
      playerGuideData(std::make_unique<PlayerGuideData>()),
      playerTimeData(std::make_unique<PlayerTimeData>()),
      allServerData{PartOf(playerCoreData), PartOf(playerGuideData), PartOf(playerTimeData)} {}

NewUserData::~NewUserData() = default;

const NewUserData::Part* NewUserData::Find(std::string_view name) const {
  for (const Part& part : allServerData) {
    if (part.name == name) return &part;
  }
  return nullptr;
}

}  // namespace DataModule
