/*
 * Turns a rarity, or whether a price can be paid, into pictures, styles and colours on elements
 * that the caller passes in, keeping no state. ShowRarity skips a null shell or null pips, while
 * ShowPayable needs both of its elements.
 */
#include "game/ui/framework/CellLook.h"

#include <algorithm>
#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"

namespace UIFramework {

void ShowRarity(engine::Image* shell, engine::Image* pips, int rareLevel, bool named, bool found) {
  constexpr const char* kColours[] = {"supply", "r", "sr", "ssr", "sssr"};
  // Moves -1..3 to 0..4 and holds anything outside at the ends. Rarity 2 becomes level 3,
  // "shell/ssr" with "pips/3"; -1 becomes 0, "shell/supply" without pips.
  const int level = std::clamp(rareLevel, -1, 3) + 1;
  if (shell) shell->SetPicture(std::string("shell/") + (found ? kColours[level] : "locked") + (named ? "/named" : ""));
  if (!pips) return;
  pips->Object().SetActive(level > 0);
  if (level > 0) pips->SetPicture("pips/" + std::to_string(level));
}

void ShowPayable(engine::SceneObject* foot, engine::Label* price, bool payable) {
  constexpr engine::Colour kWarning = engine::Colour::Rgb(0xf0483e), kNight = engine::Colour::Rgb(0x2a1c40),
                           kCream = engine::Colour::Rgb(0xfff3da);
  engine::Layouts::ApplyStyle(*foot, payable ? "foot" : "foot.calm");
  price->SetColour(payable ? engine::Colour{1, 1, 1, 1} : kWarning);
  // Red would drown in a dark outline.
  price->SetOutlineColour(payable ? kNight : kCream);
}

}  // namespace UIFramework
