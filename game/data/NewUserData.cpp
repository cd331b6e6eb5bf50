/*
 * Gathers the player's records, each taken from the backend layer or else built from its defaults,
 * and lists them under their saved names, so that other code can go through them or look one up
 * without knowing their classes.
 */
#include "game/data/NewUserData.h"

#include "game/backend/services/session/NakamaManager.h"
#include "game/data/PlayerRecords.h"

namespace DataModule {

using Zandor::Nakama::Data::RecordType;
using Zandor::Nakama::Managers::NakamaManager;

namespace {

// A new player's record where there is no backend.
template <class T>
std::shared_ptr<T> Take() {
  // A missing manager and a manager without this record end alike, so no record field is left
  // null.
  const NakamaManager* backend = NakamaManager::Instance();
  std::shared_ptr<T> record = backend ? backend->GetData<T>() : nullptr;
  if (!record) {
    record = std::make_shared<T>();
    record->InitFromDefaults();
  }
  return record;
}

template <class T>
NewUserData::Part PartOf(const std::shared_ptr<T>& record) {
  return {"DataModule." + std::string(T::kSavedAs), record.get(), &RecordType::Of<T>()};
}

}  // namespace

// The list takes its pointers from the record fields, so these must stay declared before it:
// members are initialised in the order of their declaration.
NewUserData::NewUserData()
    :
#define PLAYER_RECORD(Type, field) field(Take<Type>()),
      PLAYER_RECORDS(PLAYER_RECORD)
#undef PLAYER_RECORD
#define PLAYER_RECORD(Type, field) PartOf(field),
          allServerData{PLAYER_RECORDS(PLAYER_RECORD)}
#undef PLAYER_RECORD
{
}

NewUserData::~NewUserData() = default;

void NewUserData::InitData() {
  for (const Part& part : allServerData) part.record->InitGuarded();
}

const NewUserData::Part* NewUserData::Find(std::string_view savedAs) const {
  const auto part =
      std::ranges::find(allServerData, savedAs, [](const Part& each) { return std::string_view(each.type->name); });
  return part == allServerData.end() ? nullptr : &*part;
}

}  // namespace DataModule
