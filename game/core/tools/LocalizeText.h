#pragma once

#include "engine/base/EnumNames.h"
#include "engine/scene/Component.h"

namespace LocalizationModule {

// The outline of a text in the first art variant.
NAMED_ENUM(FontStyle, Regular, Outline, OutlineBlue, OutlineFour, OutlineTwo, OutlineSix, OutlineEight, OutlineThere,
           OutlineTen, OutlineTwoShadow, OutlineWhite, OutlineFiveZong, OutlineFourBlue, OutlineThreeZong,
           OutlineTwoBlue, OutlineShenZong, OutlineMainPanelFour, OutlineMainPanelFive);
// In the second one. Regular goes by the letters' size; the numbers are sizes.
NAMED_ENUM(ArtVisualFontStyle, Regular, NoOutLine, Outline30, Outline40, Outline50, Outline60, Outline70, Outline80,
           FixedOutline_Yellow_D9811C, Outline90, FixedOutline_Blue_1D4674, FixedOutline_Red_7B1616);

// Gives the text on its object the outline that fits the art variant and the size of its letters. For texts whose
// outline does not follow from their style in the layout.
class LocalizeText : public engine::Component {
 public:
  FontStyle textKey = FontStyle::Regular;
  ArtVisualFontStyle artVisualTextKey = ArtVisualFontStyle::Regular;

  void OnEnabled() override { OnLocalize(); }
  // After the text or its font has changed.
  void OnLocalize();
  // For a text that is shown at another size than its own.
  void RefreshMaterialByDisplayFontSize(float displayFontSize);

  bool ShouldAutoResolveArtVisualFontStyle() const { return artVisualTextKey == ArtVisualFontStyle::Regular; }
  ArtVisualFontStyle ResolveConfiguredArtVisualFontStyle(float fontSize) const {
    return ShouldAutoResolveArtVisualFontStyle() ? ResolveArtVisualFontStyle(fontSize) : artVisualTextKey;
  }
  static ArtVisualFontStyle ResolveArtVisualFontStyle(float fontSize);
};

}  // namespace LocalizationModule
