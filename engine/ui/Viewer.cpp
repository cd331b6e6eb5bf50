/*
 * Draws panels into pictures without running the main loop. TakePicture lays out and draws
 * whatever is open; ViewPanel and ViewStyles build a temporary stage, take its picture and destroy
 * it. ViewAllPanels has a function draw the panels, gathers them by ContactSheet and saves the
 * sheets. The layout variant and the open panels are shared by the whole program, so these
 * functions change them for the time of a picture, and calls must not overlap.
 */
#include "engine/ui/Viewer.h"

#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "engine/text/Text.h"
#include "engine/ui/BoundComponent.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Sizing.h"
#include "engine/ui/Stack.h"
#include "engine/ui/UiSources.h"

namespace engine {
namespace {

constexpr Colour kGround = Colour::Rgb(0x7fb4b8);

}  // namespace

Picture TakePicture(Graphics& graphics) {
  // The size has to be known before the layout, and the layout settled before anything is drawn.
  Panels::SetScreen(graphics.Width(), graphics.Height());
  Panels::Layout();
  DrawList list;
  Panels::Draw(list);
  graphics.Begin(kGround);
  graphics.Draw(list);
  graphics.End();
  return graphics.Read();
}

Picture TakePictureOf(Graphics& graphics, SceneObject& element) {
  Picture whole = TakePicture(graphics);
  if (element.Get<Canvas>()) return whole;
  // Measured after the picture was taken, since that is what lays the element out.
  const Rect area = PixelBounds(Panels::ToPixels(element), element.LocalRect());
  // Three tenths of the longer side: an element of 200 by 100 pixels gets 60 on each side.
  const int margin = static_cast<int>(std::max(area.width, area.height) * 0.3f);
  const int left = std::clamp(static_cast<int>(area.x) - margin, 0, whole.width - 1);
  // Panels count y from the bottom, pictures from the top. With a height of 1000, an upper edge at
  // 700 and a margin of 60, the cut begins at row 240.
  const int top = std::clamp(whole.height - static_cast<int>(area.Max().y) - margin, 0, whole.height - 1);
  // The start is at most the last column, so at least one pixel is left even for an element
  // outside of the screen.
  const int width = std::clamp(static_cast<int>(area.width) + 2 * margin, 1, whole.width - left);
  const int height = std::clamp(static_cast<int>(area.height) + 2 * margin, 1, whole.height - top);
  Picture cut(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) cut.At(x, y) = whole.At(left + x, top + y);
  }
  return cut;
}

Result<Picture> ViewPanel(const PanelView& view) {
  const std::string before = Layouts::Variant();
  if (!view.variant.empty()) Layouts::SetVariant(view.variant);
  // A cell has no canvas of its own, so it gets one to stand in.
  SceneObject* stage = SceneObject::Create("Viewer");
  SceneObject* panel = Layouts::Make(view.key, stage);
  // Needed while the layout is made; put back here, it is right again whichever way the rest goes.
  Layouts::SetVariant(before);
  // Stays the answer when there is no panel. Trouble with the graphics is reported just for a
  // layout that exists.
  Result<Picture> picture = Failure{"There is no layout " + view.key};
  auto graphics = Graphics::Offscreen(view.width, view.height);
  if (panel && !graphics) picture = Failure{graphics.Error()};
  if (panel && graphics) {
    if (!panel->Get<Canvas>()) {
      stage->SetRect({});
      stage->Add<Canvas>();
      // Those that hang in a corner elsewhere would be cut there.
      if (UiRect place = *panel->Rect(); place.anchorMin == place.anchorMax) {
        // Equal anchors mean a fixed size hung from one point, which can be moved to the middle.
        // One that stretches with its parent keeps its place.
        place.anchorMin = place.anchorMax = {0.5f, 0.5f};
        place.position = {};
        panel->SetRect(place);
      }
    }
    for (BoundComponent* part : panel->AllBelow<BoundComponent>()) part->Unfold();
    // Comes after the unfolding and before the layout in TakePictureOf, so the examples are
    // measured and drawn as well.
    if (view.prepare) view.prepare(*panel);
    picture = TakePictureOf(**graphics, *panel);
  }
  // Also after a failure: what stays open would appear in the next picture.
  DestroyNow(stage);
  return picture;
}

Result<Picture> ViewStyles(const std::string& variant) {
  const std::string before = Layouts::Variant();
  Layouts::SetVariant(variant);
  std::vector<std::string> styles = Layouts::Styles();
  // Those that show nothing themselves.
  std::erase_if(styles, [](const std::string& style) {
    // Made without a parent just to see which components the style brings, and destroyed at once.
    SceneObject* element = Layouts::MakeElement(style, "Sample", nullptr);
    const bool seen = element->Get<Image>() || element->Get<Label>();
    DestroyNow(element);
    return !seen;
  });
  constexpr int kColumns = 5;
  constexpr Vec2 kCell{344, 190}, kSample{300, 110};
  // Rounded up: 11 styles in 5 columns take (11 + 4) / 5 = 3 rows, and so a height of 3 * 190 + 40
  // = 610. The 40 are the padding of 20 on both sides.
  const int rows = (static_cast<int>(styles.size()) + kColumns - 1) / kColumns;
  const int height = rows * 190 + 40, width = kColumns * 344 + 40;
  auto graphics = Graphics::Offscreen(width, height);
  if (!graphics) return Failure{graphics.Error()};
  SceneObject* stage = SceneObject::Create("Styles");
  stage->SetRect({});
  stage->Add<Canvas>();
  SceneObject* sheet = SceneObject::Create("Sheet", stage);
  UiRect all;
  all.size = {static_cast<float>(width), static_cast<float>(height)};
  sheet->SetRect(all);
  Panels::SetScreen(width, height);
  // Undoes the scale of the screen, so that a unit of the sheet is one pixel and the cells fit the
  // size computed above. PixelsPerUnit depends on the screen, which is therefore set first.
  sheet->SetLocalScale(1 / Panels::PixelsPerUnit());
  auto* grid = sheet->Add<Grid>();
  grid->SetCell(kCell);
  grid->SetColumns(kColumns);
  grid->SetPadding({20, 20, 20, 20});
  for (const std::string& style : styles) {
    SceneObject* cell = SceneObject::Create("Cell", sheet);
    cell->SetRect({});
    Layouts::ApplyStyle(*cell, "column");
    cell->Get<Stack>()->SetGap(6);
    SceneObject* element = Layouts::MakeElement(style, "Sample", cell);
    if (Label* label = element->Get<Label>()) {
      // A text that the style brings itself is kept.
      if (label->GetText().empty()) label->SetText("Abc 123");
    } else if (element->Get<Stack>()) {
      Layouts::MakeElement("caption.small", "Text", element)->Get<Label>()->SetText("Abc");
    } else if (Image* image = element->Get<Image>();
               image && image->GetShape() == Image::Shape{} && !image->GetSprite()) {
      // Reached by an image of the default shape without a sprite; others are shown as the style
      // made them.
      image->SetPicture("icon/coin");
    }
    // What fills its parent elsewhere, or is larger than a cell, is shown in a common size; a picture that would lose
    // its shape, in its own.
    auto* sizing = element->GetOrAdd<Sizing>();
    sizing->SetFree(false);
    const bool fills =
        element->Rect()->anchorMin != element->Rect()->anchorMax || sizing->Height() == Sizing::Mode::fill;
    if (fills) element->SetRect({});
    // Asked after the sample text or picture is in and the stretching anchors are gone, as both
    // change the answer.
    Vec2 size = WantedSize(*element, kSample.x);
    // A sample may be 300 wide and from 10 to 150 high before it gets a size from here.
    if (fills || size.x > kSample.x || size.y > kSample.y + 40 || size.y < 10) {
      const Image* image = element->Get<Image>();
      const Sprite sprite = image ? image->GetSprite() : Sprite{};
      // A sprite without a border would be distorted in the common size. One with a border is made
      // to be stretched.
      size = sprite && !sprite.HasBorder() ? Vec2{sprite.width, sprite.height} : kSample;
      sizing->SetWidth(Sizing::Mode::fixed);
      sizing->SetHeight(Sizing::Mode::fixed);
      // Shrinks to a height of 110 and never enlarges: 400 by 220 becomes 200 by 110.
      element->SetRectSize(size * std::min(1.f, kSample.y / size.y));
    }
    Label* name = Layouts::MakeElement("text.small", "Name", cell)->Get<Label>();
    name->SetText(style);
    name->SetSize(26);
  }
  Picture picture = TakePicture(**graphics);
  DestroyNow(stage);
  Layouts::SetVariant(before);
  return picture;
}

// Works in two passes: the first places the cells from the top down and finds the height of the
// sheet, which the graphics need; the second draws them. `columns` must be at least 1, since it
// divides.
Result<Picture> ContactSheet(const std::vector<std::pair<std::string, Picture>>& pictures, int columns, int cellWidth) {
  constexpr int kGap = 16, kText = 36;
  struct Cell {
    Rect at;
    const std::pair<std::string, Picture>* picture;
  };
  std::vector<Cell> cells;
  float top = kGap, height = 0;
  for (std::size_t i = 0; i < pictures.size(); ++i) {
    const Picture& picture = pictures[i].second;
    if (i % columns == 0) {
      // A new row begins below the tallest cell of the row before; for the first row that height
      // is still 0.
      top += height;
      height = 0;
    }
    // Wide pictures are shrunk to the cell, narrow ones keep their size: 720 in a cell of 360
    // gives 0.5. The 1 guards against dividing by the width of an empty picture.
    const float scale = std::min(1.f, static_cast<float>(cellWidth) / static_cast<float>(std::max(picture.width, 1)));
    const Vec2 size{static_cast<float>(picture.width) * scale, static_cast<float>(picture.height) * scale};
    // With cells of 360, the third in a row starts at 16 + 2 * 376 = 768.
    const float left = kGap + static_cast<float>(i % columns) * (static_cast<float>(cellWidth) + kGap);
    // Centred in its cell. The pointer leads into the caller's list, which outlives the cells.
    cells.push_back({{left + (static_cast<float>(cellWidth) - size.x) / 2, top, size.x, size.y}, &pictures[i]});
    height = std::max(height, size.y + kText + kGap);
  }
  // The last row has not been added to `top` yet, so its height is added here.
  const int width = columns * (cellWidth + kGap) + kGap, whole = static_cast<int>(top + height);
  auto graphics = Graphics::Offscreen(width, whole);
  if (!graphics) return Failure{graphics.Error()};
  DrawList list;
  TextStyle style;
  style.font = UiSources::FindFont({});
  style.size = 20;
  style.smallest = 10;
  style.wrap = false;
  style.colour = Colour::Rgb(0xffffff);
  std::vector<Text> names;
  // Room for all at once, so that no text moves in memory after it was drawn into the list.
  names.reserve(cells.size());
  for (const Cell& cell : cells) {
    // Turns the distance from the top into one from the bottom: on a sheet of 1000, a picture from
    // 16 to 316 has its lower edge at 684.
    const float bottom = static_cast<float>(whole) - cell.at.Max().y;
    const Picture& picture = cell.picture->second;
    Sprite sprite;
    sprite.texture = std::make_shared<Texture>(picture, true);
    sprite.width = static_cast<float>(picture.width);
    sprite.height = static_cast<float>(picture.height);
    list.Draw(sprite, {cell.at.x, bottom, cell.at.width, cell.at.height});
    // The name gets the width of the cell, not of the picture, so it has room below a narrow one.
    const float left = cell.at.Centre().x - static_cast<float>(cellWidth) / 2;
    names.emplace_back(cell.picture->first, style, Vec2{static_cast<float>(cellWidth), kText});
    names.back().Draw(list, {left, bottom - kText});
  }
  (*graphics)->Begin(Colour::Rgb(0x3a2b52));
  (*graphics)->Draw(list);
  (*graphics)->End();
  return (*graphics)->Read();
}

Result<int> ViewAllPanels(const std::string& folder, const std::string& variant, const std::vector<std::string>& names,
                          const std::function<Result<Picture>(const std::string& name)>& view) {
  // Four rows of six. 50 names give sheets of 24, 24 and 2.
  constexpr std::size_t kOnASheet = 24;
  const Result<Picture> styles = ViewStyles(variant);
  if (!styles) return Failure{styles.Error()};
  if (const Result<> saved = styles->Save(folder + "/ui-" + variant + "-styles.png"); !saved)
    return Failure{saved.Error()};
  int sheets = 0;
  for (std::size_t from = 0; from < names.size(); from += kOnASheet) {
    // Made anew for each sheet, so no more than 24 panels are held at a time.
    std::vector<std::pair<std::string, Picture>> pictures;
    for (std::size_t i = from; i < std::min(from + kOnASheet, names.size()); ++i) {
      Result<Picture> picture = view(names[i]);
      // The first panel that fails ends it all; sheets saved before it stay in the folder.
      if (!picture) return Failure{picture.Error()};
      pictures.emplace_back(names[i], *std::move(picture));
    }
    const Result<Picture> sheet = ContactSheet(pictures, 6, 360);
    if (!sheet) return Failure{sheet.Error()};
    const Result<> saved = sheet->Save(folder + "/ui-" + variant + "-" + std::to_string(++sheets) + ".png");
    if (!saved) return Failure{saved.Error()};
  }
  // The sheet of styles counts too: without any names the answer is 1.
  return sheets + 1;
}

}  // namespace engine
