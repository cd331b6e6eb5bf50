// What the steps of both roads offer: coins, gems and a chest for a tap, and one of three gifts.
#pragma once

#include <memory>
#include <span>
#include <string>

#include "engine/base/Colour.h"

namespace engine {
class SceneObject;
}

namespace UIModule {

class RewardItemUI;

namespace RoadRewards {

// Pictures of what isn't reached.
constexpr engine::Colour kFar = engine::Colour::Rgb(0x808080);

struct Slot {
  engine::SceneObject* place;
  RewardItemUI* cell;
  // Each where there is one: it was claimed, it can be taken, it isn't reached.
  engine::SceneObject *tick = nullptr, *dot = nullptr, *lock = nullptr;
};

// What can be taken rocks.
void Rock(engine::SceneObject* element, bool rocks);
// Puts it so far up the bar that it lies in, from 0 to 1. `pivot` is the point of it that comes to lie there: 0 its
// lower edge, 1 its upper one.
void StandAt(engine::SceneObject* element, float share, float pivot = 0.5f);
// Each slot shows one reward text; blank ones are hidden. Whether there is any.
bool ShowAll(std::span<const Slot> slots, std::span<const std::string> rewards, bool reached, bool claimed);
// Gifts to choose from, as one reward text; once one is chosen, that alone, without marks.
void ShowChoice(std::span<const Slot> slots, const std::string& gifts, const std::string& chosenId, bool ready);

}  // namespace RoadRewards
}  // namespace UIModule
