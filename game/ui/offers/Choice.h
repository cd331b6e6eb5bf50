#pragma once

#include <string>
#include <string_view>

#include "game/data/tables/Enums.h"

namespace engine {
class SceneObject;
}

namespace UIModule {

class ImgIAPCardItem;

// What is chosen for a pack: one card or artifact of each of these rarities. An event brings the chosen id.
struct Choice {
  DataModule::RareLevel rare;
  std::string_view event;

  // In the order of the slots.
  static const Choice kAll[3];
  static const Choice* Of(DataModule::RareLevel rare);

  // "Card:1013,30".
  static std::string Part(const std::string& id, int count, bool isCard);
  // The old art's cell takes taps itself: it opens the choice again, or else is what is chosen.
  static void Show(ImgIAPCardItem& cell, const std::string& id, int count, bool isCard, bool opensAgain);
  // What was chosen, in the cell below this element, whichever the art has there.
  static void Show(const engine::SceneObject& place, const std::string& id, int count, bool isCard);
};

}  // namespace UIModule
