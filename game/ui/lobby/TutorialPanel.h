#pragma once

#include "game/meta/loop/TutorialManager.h"
#include "game/ui/bindings/TutorialPanelComponents.h"

namespace UIModule {

// What a tutorial's step looks like, and the only gesture that it lets through.
class TutorialPanel : public TutorialPanelComponents, public Wayfinch::BaseTutorialPanel {
 public:
  void Base_Open(Wayfinch::TutorialStep step) override;
  void Base_Close() override;

  void OnCreated() override;
  void OnLateTick() override;

 private:
  using Points = Wayfinch::TutorialPoints;
  // What becomes of a press once it is released. It is decided when the finger goes down.
  enum class Press { Nothing, FinishText, Step };

  bool Keeps(engine::Vec2 place) const;
  // The target there; null for none.
  Wayfinch::TutorialPoint TargetAt(engine::Vec2 place) const;
  // The step asks for a tap, but there is nothing left to tap.
  bool IsStranded() const;
  // Neither a mask nor what still flies home keeps a button from taking it, nor what is just opening.
  bool CanTake(engine::Vec2 place) const;
  Press Judge(engine::Vec2 place);
  void Accept();

  void EndCurrentTutorial();
  void ShowText(bool first);
  bool IsTyping() const { return typed_ < letters_; }
  void FinishText();
  void Type();
  void PlaceText();
  void PlaceOpenings();
  void PlaceHands();
  engine::Task<> SlideOut();

  Wayfinch::TutorialStep step_;
  // A step waits for the player; the next one follows the present one without coming in anew.
  bool waits_ = false, follows_ = false, isDragged_ = false;
  Press press_ = Press::Nothing;
  Wayfinch::TutorialPoint pressed_;
  double openedAt_ = 0, lockedUntil_ = 0, typesFrom_ = 0;
  int letters_ = 0, typed_ = 0, closes_ = 0;
};

}  // namespace UIModule
