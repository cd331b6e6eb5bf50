/*
 * Works out an outline's width and colour and sets both on the label of the same object. The A/B
 * test picks the path: the first art variant takes a row of kOutlines by textKey, the second goes
 * by artVisualTextKey or, when that is Regular, by the size of the letters. OnLocalize passes the
 * label's own size on, while callers that show the text at another size call the refresh directly.
 */
#include "game/core/tools/LocalizeText.h"

#include "engine/ui/Label.h"
#include "game/core/abtest/ABTestManager.h"

namespace LocalizationModule {

namespace {

using engine::Colour;

struct Outline {
  float width;
  Colour colour;
};
constexpr Colour kNight = Colour::Rgb(0x2a1c40), kBlue = Colour::Rgb(0x1d4674), kBrown = Colour::Rgb(0x8a5a36),
                 kDarkBrown = Colour::Rgb(0x4a2f1c), kWhite = Colour::Rgb(0xffffff);

// In the order of FontStyle; Regular leaves the text as it is.
constexpr Outline kOutlines[] = {{0, kNight}, {3, kNight}, {3, kBlue},   {4, kNight},     {2, kNight}, {6, kNight},
                                 {8, kNight}, {3, kNight}, {10, kNight}, {2, kNight},     {3, kWhite}, {5, kBrown},
                                 {4, kBlue},  {3, kBrown}, {2, kBlue},   {4, kDarkBrown}, {4, kNight}, {5, kNight}};

// As wide as suits letters of this size.
float WidthFor(float size) {
  return size * 0.12f;
}

Outline OutlineOf(ArtVisualFontStyle style, float size) {
  switch (style) {
    case ArtVisualFontStyle::NoOutLine:
      return {0, kNight};
    case ArtVisualFontStyle::FixedOutline_Yellow_D9811C:
      return {WidthFor(size), Colour::Rgb(0xd9811c)};
    case ArtVisualFontStyle::FixedOutline_Blue_1D4674:
      return {WidthFor(size), kBlue};
    case ArtVisualFontStyle::FixedOutline_Red_7B1616:
      return {WidthFor(size), Colour::Rgb(0x7b1616)};
    default:
      break;
  }
  // The last digit but one of the name gives the tens: "Outline40" yields 4, so size 40 and a
  // width of 4.8. A style whose name does not end in such a number needs a case above; Regular is
  // resolved to a numbered style before it gets here.
  const std::string_view name = engine::EnumName(style);
  return {WidthFor(static_cast<float>((name[name.size() - 2] - '0') * 10)), kNight};
}

}  // namespace

ArtVisualFontStyle LocalizeText::ResolveArtVisualFontStyle(float fontSize) {
  constexpr std::pair<float, ArtVisualFontStyle> kBelow[] = {
      {40, ArtVisualFontStyle::Outline30}, {50, ArtVisualFontStyle::Outline40}, {60, ArtVisualFontStyle::Outline50},
      {70, ArtVisualFontStyle::Outline60}, {80, ArtVisualFontStyle::Outline70}, {90, ArtVisualFontStyle::Outline80}};
  // The first bound above the size wins, so the table must stay in rising order. Size 45 is not
  // below 40 but below 50 and gives Outline40, as 40 itself does.
  for (const auto& [size, style] : kBelow) {
    if (fontSize < size) return style;
  }
  return ArtVisualFontStyle::Outline90;
}

void LocalizeText::OnLocalize() {
  if (const auto* label = Object().Get<engine::Label>()) RefreshMaterialByDisplayFontSize(label->Style().size);
}

void LocalizeText::RefreshMaterialByDisplayFontSize(float displayFontSize) {
  auto* label = Object().Get<engine::Label>();
  if (!label) return;
  const bool newArt = SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest();
  // Regular must leave before the table is read: its row has width 0 and would wipe out the
  // outline from the layout.
  if (!newArt && textKey == FontStyle::Regular) return;
  // textKey is used as an index, so a new FontStyle needs its row at the same place in kOutlines.
  // OutlineFourBlue, for one, is number 12 and finds width 4 in blue.
  const Outline outline = newArt ? OutlineOf(ResolveConfiguredArtVisualFontStyle(displayFontSize), displayFontSize)
                                 : kOutlines[static_cast<int>(textKey)];
  label->SetOutline(outline.width);
  label->SetOutlineColour(outline.colour);
}

}  // namespace LocalizationModule
