#pragma once

namespace engine {
class Image;
class Label;
class SceneObject;
}  // namespace engine

namespace UIFramework {

// The colour and the pips of a rarity (0 to 3), on the elements of the styles "shell" and "pips". Supplies have none,
// -1; what isn't found yet is grey. A frame with a band for a name is "named".
void ShowRarity(engine::Image* shell, engine::Image* pips, int rareLevel, bool named = false, bool found = true);

// A price in coins, gems and the like, on the style "foot": grey with a red number while the player can't pay it.
void ShowPayable(engine::SceneObject* foot, engine::Label* price, bool payable);

}  // namespace UIFramework
