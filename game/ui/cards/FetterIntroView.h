#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/ui/bindings/FetterIntroViewComponents.h"

namespace UIModule {

// The bubble that tells what a synergy brings, beside the button that was tapped. A press beside it closes it; in the
// old art any press does.
class FetterIntroView : public FetterIntroViewComponents {
 public:
  // isFetter: a faction, not a way to attack. The value is its number in the table of cards. With a pivot, this point
  // of the bubble lies on the button.
  void ShowIntro(const std::string& fetterBuffI2LocKey, const std::string& fetterActiveCount, bool isFetter,
                 engine::SceneObject* buttonRect, int fetterValue, const std::string& titleDes,
                 std::optional<engine::Vec2> pivot = {});
  void HideIntro();

  void OnTick() override;

 private:
  void ListCards(bool isFetter, int fetterValue);
  engine::Task<> PlaceSoon(int token);
  void Place();
  engine::Vec2 PlaceBeside(engine::Vec2 low, engine::Vec2 high, engine::Vec2 size, engine::Vec2 window) const;

  std::vector<std::string> _cardIds;
  engine::Ref<engine::SceneObject> button_;
  std::optional<engine::Vec2> pivot_;
  // Rises with every opening and closing, so that what waited for an older one ends.
  int _positionRefreshToken = 0;
  // In this frame: whatever opened it does not close it again.
  bool opened_ = false;
};

}  // namespace UIModule
