#pragma once

#include <initializer_list>

namespace engine {
class SceneObject;
}
namespace DataModule {
struct UserBoxData;
}

namespace UIModule {

// Shows in six reward cells what a chest holds: coins, wood, and cards by rarity. Where chance decides how many, the
// cell says "0-1". Nothing is seen of a chest whose contents are not known.
void ShowChestContents(std::initializer_list<engine::SceneObject*> cells, const DataModule::UserBoxData& chest);

}  // namespace UIModule
