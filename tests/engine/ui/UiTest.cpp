/*
 * Builds small panels in code, lays them out and checks places, hits, input and drawing. The usual
 * path is to make elements, call Panels::Layout, send input through EventSystem or Input, and look
 * at the result; MainLoop::Frame is used where time has to pass. Screen, clock, scene and input
 * are global, so the fixture sets up the first two and clears the scene, while tests that use
 * Input reset it themselves. On the fixture's screen one pixel is two units, and the origin is the
 * middle.
 */
#include <filesystem>
#include <fstream>

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/platform/Desktop.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/text/Font.h"
#include "engine/ui/Arrival.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/LoopList.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Sizing.h"
#include "engine/ui/Stack.h"

namespace engine {
namespace {

// Gives each test a canvas that fills an upright window of 540 by 1110 pixels, 1080 by 2220 units.
class UiTest : public testing::Test {
 protected:
  UiTest() {
    Clock::Reset();
    Panels::SetScreen(540, 1110);
    root = SceneObject::Create("Panel");
    root->SetRect({});
    root->Add<Canvas>();
  }
  ~UiTest() override { Scene::Clear(); }

  // Size and position are in units; the position is counted from the middle of the parent, with y
  // upwards.
  SceneObject* Element(const std::string& name, SceneObject* parent, Vec2 size, Vec2 position = {}) {
    SceneObject* element = SceneObject::Create(name, parent);
    UiRect rect;
    rect.size = size;
    rect.position = position;
    element->SetRect(rect);
    return element;
  }
  // Pixels from the middle of the screen, in units.
  static Vec2 At(float x, float y) { return Panels::WorldToPixel({x, y, 0}); }

  SceneObject* root;
};

TEST_F(UiTest, StackPlacesWhatIsShownAndLeavesTheRestAlone) {
  SceneObject* list = Element("List", root, {400, 500});
  auto* stack = list->Add<Stack>();
  // The last value is the space at the top, 20; left and right have 10 each, which leaves 380 of
  // the 400 units for the row.
  stack->SetPadding({10, 10, 10, 20});
  stack->SetGap(5);
  SceneObject* a = Element("A", list, {100, 50});
  SceneObject* hidden = Element("Hidden", list, {100, 50});
  hidden->SetActive(false);
  SceneObject* b = Element("B", list, {0, 70});
  b->Add<Sizing>()->SetWidth(Sizing::Mode::fill);
  SceneObject* c = Element("C", list, {60, 30});
  // Puts C into the same row as B instead of below it. B fills what C and the gap leave: 380 - 60
  // - 5 = 315.
  c->Add<Sizing>()->SetBeside(true);
  Panels::Layout();
  // The list's upper edge is at 250. Below the padding of 20, A's middle is half its height
  // further down, at 205. B follows after A and one gap, since the hidden element takes neither
  // place nor gap.
  EXPECT_EQ((Vec2{a->LocalPosition().x, a->LocalPosition().y}), (Vec2{0, 250 - 20 - 25}));
  EXPECT_FLOAT_EQ(b->RectSize().x, 380 - 60 - 5);
  EXPECT_FLOAT_EQ(b->LocalPosition().y, 250 - 20 - 50 - 5 - 35);
  EXPECT_FLOAT_EQ(c->LocalPosition().y, b->LocalPosition().y);
  EXPECT_FLOAT_EQ(c->LocalPosition().x, 200 - 10 - 30);

  // What code moves stays moved until the group's own measures change.
  a->SetRectPosition({7, 7});
  Panels::Layout();
  EXPECT_EQ(a->RectPosition(), (Vec2{7, 7}));
  // Showing the hidden element changes the group's measures, so everything is placed anew and A
  // loses the place that code gave it.
  hidden->SetActive(true);
  Panels::Layout();
  EXPECT_FLOAT_EQ(a->LocalPosition().y, 250 - 20 - 25);
}

TEST_F(UiTest, WideWindowsHaveAPageInTheirMiddle) {
  // Gives an element a strip between two sideways anchors; the width is added to the distance
  // between them, so -40 leaves 20 free at each side.
  const auto place = [](SceneObject* element, float from, float to, float width) {
    element->SetRect({.anchorMin = {from, 0.5f}, .anchorMax = {to, 0.5f}, .size = {width, 100}});
  };
  const auto spans = [](const SceneObject* element) {
    const auto corners = element->WorldCorners();
    return Vec2{corners[0].x, corners[2].x};
  };
  SceneObject *ground = Element("Ground", root, {}), *left = Element("Left", ground, {}),
              *list = Element("List", root, {}), *inset = Element("Inset", root, {});
  place(ground, 0, 1, 0);
  place(left, 0, 0, 100);
  place(list, 0, 1, 0);
  place(inset, 0, 1, -40);
  list->Add<ScrollRect>();
  list->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {}});
  SceneObject* content = Element("Content", list, {400, 9000});
  auto* picture = ground->Add<Image>();
  picture->SetHitTarget(true);
  ground->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {}});
  // The window is now 4440 units wide, while the page in its middle keeps 1080, from -540 to 540.
  Panels::SetScreen(2220, 1110);
  Panels::Layout();
  // Ground, which carries a picture, reaches over the whole window, yet its child still takes its
  // anchor from the page: -540 with 50 to either side.
  EXPECT_EQ(spans(ground), (Vec2{-2220, 2220}));
  EXPECT_EQ(spans(left), (Vec2{-590, -490}));
  EXPECT_EQ(spans(list), (Vec2{-540, 540}));
  EXPECT_EQ(spans(inset), (Vec2{-520, 520}));
  // Beside the page the wheel moves its list, too.
  const float before = content->RectPosition().y;
  EXPECT_TRUE(EventSystem::Wheel(At(-2000, 0), {0, 140}));
  EXPECT_FLOAT_EQ(content->RectPosition().y, before + 140);

  // Zero turns the page off, so the anchors refer to the whole window and Left moves to its edge
  // at -2220.
  root->Get<Canvas>()->SetPage(0);
  Panels::Layout();
  EXPECT_EQ(spans(left), (Vec2{-2270, -2170}));
  EXPECT_EQ(spans(list), (Vec2{-2220, 2220}));
  // An upright window is all page.
  root->Get<Canvas>()->SetPage(1080);
  Panels::SetScreen(540, 1110);
  Panels::Layout();
  EXPECT_EQ(spans(left), (Vec2{-590, -490}));
  EXPECT_EQ(spans(inset), (Vec2{-520, 520}));
}

TEST_F(UiTest, HitsTheTopmostAndWhatLetsThrough) {
  SceneObject* below = Element("Below", root, {400, 400});
  below->Add<Image>()->SetHitTarget(true);
  SceneObject* above = Element("Above", root, {200, 200});
  above->Add<Image>()->SetHitTarget(true);
  auto* group = above->Add<CanvasGroup>();
  SceneObject* other = SceneObject::Create("Other");
  other->SetRect({});
  other->Add<Canvas>()->SetOrder(-1);
  Element("Lowest", other, {1000, 1000})->Add<Image>()->SetHitTarget(true);
  Panels::Layout();
  // Joins the names of what is hit, the foremost first, so one comparison checks both the hits and
  // their order.
  const auto names = [](Vec2 pixel) {
    std::string all;
    for (const Panels::Hit& hit : Panels::HitsAt(pixel)) all += hit.element->Name() + " ";
    return all;
  };
  // A later sibling lies above an earlier one, and a canvas of order -1 lies behind the other.
  EXPECT_EQ(names(At(0, 0)), "Above Below Lowest ");
  // Above is 200 wide and ends at 100, so 150 is beside it but still on Below.
  EXPECT_EQ(names(At(150, 0)), "Below Lowest ");
  // The group takes its element out of the hits though the image on it is still a target; what
  // lies behind is found instead.
  group->SetBlocksTouches(false);
  EXPECT_EQ(names(At(0, 0)), "Below Lowest ");
  other->Get<Canvas>()->SetOrder(5);
  EXPECT_EQ(names(At(0, 0)), "Lowest Below ");
}

TEST_F(UiTest, CanvasesInTheWorldFollowItsCamera) {
  SceneObject* board = SceneObject::Create("Board");
  UiRect rect;
  rect.size = {200, 100};
  board->SetRect(rect);
  board->Add<Canvas>()->SetInWorld(true);
  // Flat on the board, a hundredth of a unit to the pixel, 2 units right of the middle.
  board->SetLocalScale(0.01f);
  board->SetEuler({90, 0, 0});
  board->SetPosition({2, 0, 0});
  Element("Sign", board, {200, 100})->Add<Image>()->SetHitTarget(true);
  // A canvas in the world can't be hit as long as no world camera is set.
  EXPECT_TRUE(Panels::HitsAt({270, 555}).empty());
  Camera camera;
  camera.pixels = {540, 1110};
  Panels::SetWorldCamera(&camera);
  // The board is 200 pixels at a hundredth of a unit, so 2 units wide, and reaches from 1 to 3.
  // 2.9 is just inside, and 20 pixels further is outside.
  const Vec3 middle = camera.WorldToScreen({2, 0, 0}), edge = camera.WorldToScreen({2.9f, 0, 0});
  ASSERT_EQ(Panels::HitsAt({middle.x, middle.y}).size(), 1u);
  EXPECT_EQ(Panels::HitsAt({edge.x, edge.y}).size(), 1u);
  EXPECT_TRUE(Panels::HitsAt({edge.x + 20, edge.y}).empty());
  // The panels hold a pointer to a local camera, which has to be taken back before it goes.
  Panels::SetWorldCamera(nullptr);
}

TEST_F(UiTest, DragOverAButtonScrollsAndDoesNotClick) {
  SceneObject* view = Element("Scroll", root, {400, 300});
  auto* scroll = view->Add<ScrollRect>();
  // 900 units of content in a view of 300 leave 600 to scroll. At -300 its upper edge meets that
  // of the view, which is position 1; the row lies around 100.
  SceneObject* content = Element("Content", view, {400, 900}, {0, -300});
  SceneObject* row = Element("Row", content, {400, 100}, {0, 400});
  int clicks = 0;
  row->Add<Button>()->OnClick().Add([&] { ++clicks; });
  Panels::Layout();
  EXPECT_EQ(scroll->Position(), (Vec2{0, 1}));

  EventSystem::Press(0, At(0, 100));
  // A finger is never quite still: a few units between press and release are still a click.
  EventSystem::Release(0, At(3, 102));
  EXPECT_EQ(clicks, 1);

  EventSystem::Press(0, At(0, 100));
  for (int y = 110; y <= 160; y += 10) {
    EventSystem::Move(0, At(0, static_cast<float>(y)));
    MainLoop::Frame(1 / 60.);
  }
  // The pointer went 60, but the first part is spent on telling a drag from a click, so about 50
  // of the 600 units arrive.
  EXPECT_NEAR(scroll->Position().y, 1 - 50 / 600.f, 0.02);
  EXPECT_GT(scroll->Velocity().y, 100);
  EventSystem::Release(0, At(0, 160));
  EXPECT_EQ(clicks, 1);

  // It runs on, stands still, and never beyond its end.
  scroll->OnDrag({});
  for (int i = 0; i < 300; ++i) MainLoop::Frame(1 / 60.);
  EXPECT_LT(scroll->Position().y, 1 - 60 / 600.f);
  EXPECT_EQ(scroll->Velocity(), Vec2{});
  // Half the range below the end; within two seconds it has to be drawn back to 0.
  scroll->SetPosition({0, -0.5f});
  for (int i = 0; i < 120; ++i) MainLoop::Frame(1 / 60.);
  EXPECT_NEAR(scroll->Position().y, 0, 0.001);
}

TEST_F(UiTest, TheWheelMovesWhatCanMove) {
  SceneObject* view = Element("Page", root, {400, 300});
  auto* page = view->Add<ScrollRect>();
  SceneObject* content = Element("Content", view, {400, 900}, {0, -300});
  // A row of cards that runs sideways, at the top of the page.
  SceneObject* row = Element("Row", content, {400, 100}, {0, 400});
  auto* cards = row->Add<ScrollRect>();
  cards->SetHorizontal(true);
  cards->SetVertical(false);
  Element("Content", row, {1000, 100}, {300, 0})->Add<Image>();
  // Plays one frame of the wheel: the pointer must be over the row first, BeginFrame makes the
  // turn this frame's input, and TakeInput hands it out.
  const auto turn = [&](Vec2 steps) {
    Input::Move(Input::kMouse, At(0, 100));
    Input::Turn(steps);
    Input::BeginFrame();
    EventSystem::TakeInput();
    Panels::Layout();
  };
  Panels::Layout();
  // Sideways goes to the row, which can move that way, and leaves the page alone; up and down
  // passes the row and moves the page.
  turn({1, 0});
  EXPECT_GT(cards->Position().x, 0.1f);
  EXPECT_EQ(page->Position().y, 1);
  turn({0, -0.1f});
  EXPECT_LT(page->Position().y, 1);
  // On a page that stands still, the plain wheel is for the row.
  page->SetPosition({0, 1});
  page->SetEnabled(false);
  turn({0, 1});
  EXPECT_EQ(cards->Position().x, 0);
  // A turn that moved something is used up, so nobody else acts on it too.
  EXPECT_EQ(Input::Wheel(), Vec2{});
  Input::Reset();
}

TEST_F(UiTest, InputFieldsTakeWholeLetters) {
  SceneObject* object = Element("Field", root, {300, 50});
  auto* field = object->Add<InputField>();
  std::string told;
  field->OnChange().Add([&](const std::string& text) { told = text; });
  // Without a focused field, typing is refused.
  EXPECT_FALSE(EventSystem::Type("lost"));
  Panels::Layout();
  EventSystem::Press(0, At(0, 0));
  EventSystem::Release(0, At(0, 0));
  field->SetLimit(5);
  // A field of one line drops the line break and takes the rest.
  EXPECT_TRUE(EventSystem::Type("a\nö狼"));
  EXPECT_EQ(told, "aö狼");
  // Caret and deletion go by letters, not bytes: Left steps over 狼, and Backspace takes the whole
  // ö. Two letters are then left, so a limit of 5 lets in only "bcd" of what is typed.
  EventSystem::Press(Key::Left);
  EventSystem::Press(Key::Backspace);
  EventSystem::Type("bcde");
  EXPECT_EQ(told, "abcd狼");
  EventSystem::Press(Key::Delete);
  EXPECT_EQ(field->GetText(), "abcd");

  // Pressed on its letters, it goes on there; what is being put together is only seen.
  auto* label = Element("Text", object, {300, 50})->Add<Label>();
  TextStyle style;
  style.font = *Font::Load("/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf");
  label->SetStyle(style);
  field->SetText("ab");
  // The press falls between the two letters, and the caret goes there, so what is composed shows
  // up between a and b. Only the label has it; the field's text stays "ab" until something is
  // really entered.
  EventSystem::Press(0, At(0, 0));
  Input::Reset();
  Input::Compose("xy");
  EventSystem::TakeInput();
  EXPECT_EQ(label->GetText(), "axyb");
  EXPECT_EQ(field->GetText(), "ab");
  // The paste goes through the keys, as a player would do it, and lands where the composed letters
  // stood.
  Desktop::Shared().setClipboard("ü");
  Input::KeyDown(Key::Control);
  Input::KeyDown(Key::V);
  Input::Compose("");
  Input::BeginFrame();
  EventSystem::TakeInput();
  EXPECT_EQ(label->GetText(), "aüb");
  Input::Reset();

  // Several lines.
  field->SetLimit(0);
  field->SetLines(true);
  field->SetText("one");
  field->Press(Key::End);
  EventSystem::Press(Key::Return);
  EventSystem::Type("two\nsix");
  // From the end of "six" the caret goes up to the end of "two", where the mark is put.
  EventSystem::Press(Key::Up);
  EventSystem::Type("!");
  EXPECT_EQ(field->GetText(), "one\ntwo!\nsix");

  // A press elsewhere ends it.
  EventSystem::Press(0, At(0, 300));
  EXPECT_FALSE(field->HasFocus());
}

// A list of 1000 items of which only those in view exist as objects. The test jumps, scrolls and
// resizes, and measures where items stand against the edge of the view, first from the top down,
// then from the bottom up.
TEST_F(UiTest, LoopListMakesOnlyWhatIsSeen) {
  const auto folder = std::filesystem::temp_directory_path() / ("ui-test-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder / "new");
  // The list asks for this layout below with another folder and ending; the name Item is what
  // leads to it.
  std::ofstream(folder / "new/Item.layout")
      << "F Item.ui\nE 0 1 1 Item\nR 0.5 0.5 0.5 0.5 0.5 0.5 0 0 300 50\nC Image\n";
  Layouts::SetFolder(folder);
  SceneObject* view = Element("List", root, {400, 300});
  auto* scroll = view->Add<ScrollRect>();
  auto* list = view->Add<LoopList>();
  // As layouts make it for short lists: it would place and measure what is seen.
  SceneObject* content = Element("Content", view, {400, 100});
  // Left in force, the stack would add 24 between items and its sizing would shrink the content to
  // the few in view. The height of exactly 50 * 1000 below shows that the list overrules both.
  content->Add<Stack>()->SetGap(24);
  content->Add<Sizing>()->SetHeight(Sizing::Mode::automatic);
  std::vector<float> heights(1000, 50);
  // Says which index an object was last filled with. Its size is the number of objects made, as
  // reused ones keep their entry.
  std::map<SceneObject*, int> filled;
  list->Init(1000, [&](int index) {
    SceneObject* item = list->New("Prefabs/Item.prefab");
    item->SetRectSize({300, heights[index]});
    filled[item] = index;
    return item;
  });
  Panels::Layout();
  const auto first = static_cast<int>(filled.size());
  // Six items of 50 fill the view of 300; up to two more may be kept ready.
  EXPECT_LE(first, 8);
  EXPECT_EQ(list->ShownRange(), (std::pair{0, first}));
  EXPECT_FLOAT_EQ(scroll->Content()->RectSize().y, 50 * 1000);

  // In the middle, exactly, though nothing before it was ever measured; items are used again.
  list->JumpTo(500, 20);
  Panels::Layout();
  // How far an item's upper edge lies below that of the view, which is 150 above its middle; -1 if
  // the item isn't shown.
  const auto top = [&](int index) {
    const SceneObject* item = list->Shown(index);
    return item ? 150 - view->ToLocal(item->WorldCorners()[1]).y : -1;
  };
  EXPECT_FLOAT_EQ(top(500), 20);
  EXPECT_EQ(filled[list->Shown(500)], 500);
  // A jump far down may make at most two more objects; the others are taken over from the items
  // that left.
  EXPECT_LE(filled.size(), first + 2);
  EXPECT_EQ(list->IndexOf(*list->Shown(501)), 501);

  // Wherever it stands still, nothing is filled again.
  list->SetGap({0, 20});
  // Item and gap together make 70, so these offsets try every whole position of an item against
  // the edge. A second layout without any movement must not fill a single one.
  for (int offset = 0; offset < 70; ++offset) {
    list->JumpTo(500, static_cast<float>(-offset));
    Panels::Layout();
    filled.clear();
    SceneObject::MarkPanelChanged();
    Panels::Layout();
    EXPECT_EQ(filled.size(), 0u) << offset;
  }
  list->SetGap({});
  list->JumpTo(500, 20);
  Panels::Layout();

  // One that grows above the view pushes nothing around.
  heights[499] = 130;
  list->Refresh(499);
  Panels::Layout();
  EXPECT_FLOAT_EQ(top(500), 20 + 80);
  list->MoveTo(900, 0, 0.5f);
  // 40 frames are two thirds of a second, enough for the move of half a second.
  for (int i = 0; i < 40; ++i) MainLoop::Frame(1 / 60.);
  Panels::Layout();
  EXPECT_FLOAT_EQ(top(900), 0);

  // The end is the end.
  list->JumpTo(999);
  for (int i = 0; i < 120; ++i) {
    MainLoop::Frame(1 / 60.);
    Panels::Layout();
  }
  EXPECT_NEAR(top(999), 250, 0.6);
  // Now the list is shorter than the view and has to come back to its beginning from far down.
  list->SetCount(3);
  for (int i = 0; i < 120; ++i) {
    MainLoop::Frame(1 / 60.);
    Panels::Layout();
  }
  EXPECT_NEAR(top(0), 0, 0.6);
  // As wide as the list, if it is to fill it.
  list->Shown(0)->Add<Sizing>()->SetWidth(Sizing::Mode::fill);
  Panels::Layout();
  EXPECT_FLOAT_EQ(list->Shown(0)->RectSize().x, 400);

  // From the bottom up.
  scroll->Content()->SetRect({{0, 0}, {1, 0}, {0.5f, 0}, {}, {0, 100}});
  // The counterpart of top: how far an item's lower edge lies above that of the view.
  const auto bottom = [&](int index) {
    const SceneObject* item = list->Shown(index);
    return item ? view->ToLocal(item->WorldCorners()[0]).y + 150 : -1;
  };
  const auto settle = [&] {
    for (int i = 0; i < 120; ++i) {
      MainLoop::Frame(1 / 60.);
      Panels::Layout();
    }
  };
  settle();
  EXPECT_NEAR(bottom(0), 0, 0.6) << "a short list stands on the lower edge";
  EXPECT_NEAR(bottom(2), 100, 0.6);
  // Takes back the 130 from above, so that the same growth can be tried in the other direction.
  heights.assign(1000, 50);
  list->SetCount(1000);
  list->JumpTo(500, 20);
  Panels::Layout();
  EXPECT_FLOAT_EQ(bottom(500), 20);
  EXPECT_FLOAT_EQ(bottom(501), 70);
  heights[499] = 130;
  list->Refresh(499);
  Panels::Layout();
  EXPECT_FLOAT_EQ(bottom(500), 20 + 80);
  // In this direction, too, 1 is the upper end, which now belongs to the last item.
  scroll->SetPosition({0, 1});
  settle();
  EXPECT_NEAR(bottom(999), 250, 0.6);
  std::filesystem::remove_all(folder);
}

TEST_F(UiTest, StandingPanelsAreNotDrawnAgain) {
  auto* image = Element("Image", root, {10, 10})->Add<Image>();
  SceneObject* closed = Element("Closed", root, {10, 10});
  closed->SetActive(false);
  DrawList list;
  Panels::Layout();
  Panels::Draw(list);
  // Drawing settles the account, and a frame in which nothing changes must not open it again, nor
  // may the closed element.
  MainLoop::Frame(1 / 60.);
  EXPECT_FALSE(Panels::NeedsDrawing());
  // Setting the value it already has is no change; only the new alpha asks for drawing.
  image->SetColour(image->GetColour());
  EXPECT_FALSE(Panels::NeedsDrawing());
  image->SetAlpha(0.5f);
  EXPECT_TRUE(Panels::NeedsDrawing());
}

// Remembers how it was painted.
struct Painted : UiPart {
  // Keeps the height and the alpha that the draw list has in force at this moment, which is where
  // an arrival's shift and fading show.
  void OnPaint(Painter& painter) override {
    height = painter.list.CurrentTransform().t.y;
    alpha = painter.list.Tint().a;
  }
  float height = 0, alpha = 0;
};

TEST_F(UiTest, CellsArriveOneAfterAnother) {
  SceneObject* cells[] = {Element("First", root, {50, 50}), Element("Second", root, {50, 50}, {60, 0})};
  auto *first = cells[0]->Add<Painted>(), *second = cells[1]->Add<Painted>();
  auto* other = Element("Other", root, {50, 50})->Add<Painted>();
  // Lets an exact time pass and draws once. The alphas are cleared first, so that an element that
  // isn't painted at all reads as 0, not as its last value.
  const auto draw = [&](double seconds) {
    MainLoop::SteppedFrame(seconds);
    Panels::Layout();
    DrawList list;
    for (Painted* each : {first, second, other}) each->alpha = 0;
    Panels::Draw(list);
  };
  // The function says which cells take part, in the order of their arrival. "Other" isn't among
  // them and has to stay as it is.
  Arrival::Begin(*root, [&](SceneObject&) { return std::vector(std::begin(cells), std::end(cells)); });
  draw(0.1);
  EXPECT_EQ(first->alpha, 0);
  EXPECT_EQ(other->alpha, 1);
  draw(0.1);
  // After 0.2 seconds both are on their way: the first is ahead, more visible and higher, but
  // still below its final place, which "Other" marks at the same height.
  EXPECT_GT(first->alpha, second->alpha);
  EXPECT_GT(second->alpha, 0);
  EXPECT_GT(first->height, second->height);
  EXPECT_LT(first->height, other->height);
  draw(0.2);
  EXPECT_EQ(second->alpha, 1);
  EXPECT_EQ(second->height, other->height);
  MainLoop::SteppedFrame(0.1);
  EXPECT_FALSE(Panels::NeedsDrawing()) << "then the page rests";
}

}  // namespace
}  // namespace engine
