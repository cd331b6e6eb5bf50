#pragma once

#include "engine/base/Ref.h"
#include "engine/render/Sprite.h"

namespace engine {
class Component;
class SceneObject;
}  // namespace engine

namespace GameModule {

class WorldPicture;
class WorldText;
struct HexContent;

// What lies on a closed tile: what it costs and the sign of what it holds, or the mark of a tile that the opponent may
// open. They are made when they are first seen.
class HexLabels {
 public:
  // An unknown tile is one that nobody can open yet.
  enum class Shown { Nothing, Unknown, Offer, EnemyMark };

  explicit HexLabels(const engine::Component& tile) : tile_(tile) {}

  void Show(Shown shown, const HexContent& content);
  // The tile holds something else: its offer is made anew.
  void Refresh(const HexContent& content);
  bool IsOfferShown() const { return shown_ == Shown::Offer; }

  // White when the coins cover the price; else red, on a grey disc.
  void SetAffordable(bool affordable);
  // For a tap without enough coins.
  void ShakePrice();

 private:
  void MakeOffer(const HexContent& content);
  void ShowAffordable();

  const engine::Component& tile_;
  Shown shown_ = Shown::Nothing;
  // A legendary offer shines.
  engine::Ref<engine::SceneObject> price_, icon_, shine_, enemyMark_, unknown_;
  engine::Ref<WorldText> text_;
  engine::Ref<WorldPicture> disc_;
  // Its own picture, while the grey one takes its place.
  engine::Sprite discPicture_;
  bool affordable_ = true;
};

}  // namespace GameModule
