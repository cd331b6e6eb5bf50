#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/constants/Keys.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {
struct RewardConfigSingle;
}

namespace UIModule {

// What the screens that offer something have in common.
namespace OfferParts {

using Rewards = std::vector<std::shared_ptr<const GameModule::RewardConfigSingle>>;

// The placement that a panel was opened with; the other one where it is missing or blank.
std::string PlacementOf(const UIFramework::PanelArgs& args, int place,
                        std::string_view otherwise = StrConstants::IAPPlacement::MainMenu);
// As it is promised, for instance on a product's row.
Rewards Read(const std::string& reward);
// In the reward cells below an element, which are there already; those without one are hidden.
void Show(engine::SceneObject* below, const Rewards& rewards);
// For offers that end while they are seen: a panel that still grows closes as soon as it has grown, one that is not
// shown stays as it is.
void Close(UIFramework::UIPanel& panel);

// Of two elements the one that this art has.
template <class T>
T* Either(T* one, T* other) {
  return one ? one : other;
}

// Texts that tell a time change once a second: ask in each tick. The first answer is yes.
class EverySecond {
 public:
  bool Passed();
  void Reset() { seconds_ = 1; }

 private:
  float seconds_ = 1;
};

}  // namespace OfferParts

}  // namespace UIModule
