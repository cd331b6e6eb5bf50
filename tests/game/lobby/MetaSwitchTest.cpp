// The lobby's pages and the bar of tabs below them.
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollRect.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/data/tables/GlobalMetaModuleInfo.h"
#include "game/ui/framework/PanelInterfaces.h"
#include "game/ui/lobby/MetaSwitchBottomLayout.h"
#include "game/ui/lobby/NestedScrollProxy.h"
#include "tests/game/ui/PanelKit.h"

namespace {

using engine::SceneObject;
using engine::Vec2;
using StrConstants::Events;
using UIModule::MetaSwitchBottomLayout;

// Sets up a lobby of five pages with the ids 10001 to 10005 and touches it as a finger would. Open
// shows the panel with the battle's page, 10003, in the middle; Drag sends the presses and moves,
// and the tests read positions, the events raised and the text in said. A page's place is measured
// from the screen, so 0 means that it fills the screen and one page's width that its neighbour
// does.
class MetaSwitchTest : public kit::Panels {
 protected:
  // A tab without any art that keeps what the layout tells it. The scene object hangs below the
  // bar and belongs to the scene; the tab just points to it.
  struct Button final : UIModule::IMetaSwitchBtn {
    Button(int index, SceneObject* bar) : id(std::to_string(10001 + index)) {
      object = SceneObject::Create(id, bar);
      object->SetRect({});
    }
    const std::string& MetaInfoId() const override { return id; }
    SceneObject& RectTransform() const override { return *object; }
    void UpdateSelected(std::string_view selectedId) override { selected = selectedId == id; }
    std::string id;
    SceneObject* object;
    bool selected = false;
  };

  // The rows differ in nothing but their ids, so what a test sees of a page comes from its id and
  // place and not from its table row.
  MetaSwitchTest() {
    NewPlayer();
    std::vector<DataModule::GlobalMetaModuleInfo> rows;
    for (int id = 10001; id <= 10005; ++id) {
      rows.push_back(Make<DataModule::GlobalMetaModuleInfo>(std::to_string(id), [](auto& row) {
        row.name = "Meta_Battle";
        row.redDotKey = "Feature_Battle";
        row.spineIconBPath = "SpineNew/MetaSwitch/Battle_SkeletonData.asset";
      }));
    }
    Fill(Tables().metaModuleInfos, std::move(rows));
  }

  // The page is set without a slide and given a moment to settle. Then said is emptied, so that a
  // test compares only the messages it has caused itself.
  UIFramework::IMetaSwitchPanel& Open() {
    Manager().ShowPanel(StrConstants::PanelPaths::NewMetaSwitchPanel).Forget();
    auto* panel = Manager().panelsParent->GetBelow<UIFramework::UIPanel>();
    panel->UpdateInfo({"10003"});
    auto& shell = dynamic_cast<UIFramework::IMetaSwitchPanel&>(*panel);
    shell.JumpToPage("10003", false);
    Seconds(0.1);
    said.clear();
    return shell;
  }
  // Across the lobby, in parts of the way from the first page to the last.
  static void Drag(float way) {
    // The whole way is four pages of 1080, so 0.25 is one page. The sign is turned round: a
    // positive way moves the finger to the left, towards the later pages.
    const Vec2 from{540, 1200}, by{-way * 4 * 1080, 0};
    engine::EventSystem::Press(0, from);
    // Four equal moves, so that the views see a drag and not one leap from press to release.
    for (int step = 1; step <= 4; ++step) engine::EventSystem::Move(0, from + by * (static_cast<float>(step) / 4));
    engine::EventSystem::Release(0, from + by);
  }
};

TEST_F(MetaSwitchTest, TabsMakeRoomForTheMarkedOne) {
  SceneObject* bar = SceneObject::Create("Bar");
  bar->SetRect({.size = {1080, 250}});
  SceneObject* line = SceneObject::Create("PitchOn", bar);
  line->SetRect({});
  std::vector<std::unique_ptr<Button>> buttons;
  std::vector<UIModule::IMetaSwitchBtn*> list;
  for (int i = 0; i < 5; ++i) list.push_back(buttons.emplace_back(std::make_unique<Button>(i, bar)).get());
  MetaSwitchBottomLayout layout(bar, line);
  // Remembered until there are tabs.
  layout.UpdateSelected("10003");
  layout.SetButtons(list);
  EXPECT_TRUE(buttons[2]->selected);

  const auto expect = [&](std::vector<float> centres, float centre, float width) {
    for (int i = 0; i < 5; ++i) EXPECT_FLOAT_EQ(buttons[i]->object->RectPosition().x, centres[i]) << i;
    EXPECT_FLOAT_EQ(line->RectPosition().x, centre);
    EXPECT_FLOAT_EQ(line->RectSize().x, width);
  };
  // The marked tab is 50 wider than the others, so its centre is 241.25 from its neighbours',
  // while two plain tabs are 216.25 apart.
  expect({82.5f, 298.75f, 540, 781.25f, 997.5f}, 540, 265);
  // Half way between the third tab and the fourth, counted from zero. They share the extra 50,
  // which shifts both by 12.5; the field lies midway, (527.5 + 768.75) / 2 = 648.125, and is 240
  // wide.
  layout.UpdateByProgress(2.5f);
  expect({82.5f, 298.75f, 527.5f, 768.75f, 997.5f}, 648.125f, 240);
  // The bar waits for the pages; once there, the field has grown to its full width.
  layout.UpdateSelected("10001");
  layout.UpdateByProgress(0);
  Seconds(0.3);
  // The field is kept inside the bar: the first tab's centre is at 107.5, but a field of 265 that
  // starts at 0 has its own at 132.5.
  expect({107.5f, 348.75f, 565, 781.25f, 997.5f}, 132.5f, 265);
  layout.UpdateSelected("10005");
  // Past the last page, which is 4, and treated like it. The field then ends at the bar's edge:
  // 1080 - 132.5 = 947.5.
  layout.UpdateByProgress(7);
  Seconds(0.3);
  expect({82.5f, 298.75f, 515, 731.25f, 972.5f}, 947.5f, 265);
  // Only the line beside the marked tab is gone.
  const SceneObject* lines = bar->Find("DividerRoot");
  EXPECT_TRUE(lines->Child(2)->ActiveSelf() && !lines->Child(3)->ActiveSelf());
  // No tab has this id, so the mark goes and the hidden line returns.
  layout.UpdateSelected("");
  EXPECT_TRUE(lines->Child(3)->ActiveSelf() && !buttons[4]->selected);
}

TEST_F(MetaSwitchTest, TabsAreMadeOnceAndPagesAnswerToTheirEvents) {
  Note(Events::MetaSwitchBtnInEnd);
  auto& shell = Open();
  // Showing the panel again must neither make five more tabs nor raise the event a second time.
  Manager().ShowPanel(StrConstants::PanelPaths::NewMetaSwitchPanel).Forget();
  EXPECT_EQ(raised, "MetaSwitchBtnInEnd ");
  const SceneObject* bar = engine::PanelProbe::Find("NewMetaSwitchPanel/BottomBackGround");
  EXPECT_EQ(bar->AllBelow<engine::Button>().size(), 5u);
  // The shop is closed while the player learns the game.
  EXPECT_TRUE(Shows("MetaSwitchBtn10001/Icon/Lock"));

  // Pages are found by the names of the events they answer to. An unknown name gives null here,
  // and ShowChildPanel only logs it.
  UIFramework::UIPanel* page = shell.TryGetChildPanel(Events::HideMainPanel);
  ASSERT_TRUE(page);
  EXPECT_EQ(page->Object().Name(), "NewMainReadyPanel");
  EXPECT_EQ(shell.TryGetChildPanel("Nothing"), nullptr);
  shell.ShowChildPanel("Nothing", {});
  EXPECT_EQ(said, "NewMetaSwitchPanel 未找到子界面显示事件映射: Nothing\n");
}

TEST_F(MetaSwitchTest, ADragTurnsOnePageAtTheMost) {
  auto& shell = Open();
  // Collects the pages that drags ask for. The test answers such a request itself with JumpToPage.
  std::string asked;
  EventModule::EventManager::Instance().StartListening(Events::OnMetaSwitchBtnClick,
                                                       [&](const std::string& id) { asked += id + " "; });
  const SceneObject* page = engine::PanelProbe::Find("NewMainReadyPanel");
  // 0.03 * 4 * 1080 is about 130, an eighth of a page: the page follows the finger, then slides
  // back, and no other is asked for.
  Drag(0.03f);
  EXPECT_NE(page->Position().x, 0);
  Seconds(0.7);
  EXPECT_NEAR(page->Position().x, 0, 0.1);
  EXPECT_EQ(asked, "");
  // Half a page to the right, which is enough to ask for the page before.
  Drag(-0.125f);
  EXPECT_EQ(asked, "10002 ");
  shell.JumpToPage("10002", true);
  Seconds(0.7);
  Drag(0.2f);
  EXPECT_EQ(asked, "10002 10003 ");

  // A touch while they slide, with a drag or without one, doesn't leave the screen between two of them.
  for (const float way : {0.f, 0.01f}) {
    // Back to the same start for both ways, then caught 0.1 seconds into the slide to 10004. The
    // battle's page must end one width to the left, at -1080.
    shell.JumpToPage("10003", false);
    shell.JumpToPage("10004", true);
    Seconds(0.1);
    Drag(way);
    Seconds(0.8);
    EXPECT_NEAR(page->Position().x, -1080, 0.1) << way;
  }
  said.clear();  // The touch without a drag pressed a button of the lobby.
  EXPECT_EQ(asked, "10002 10003 ");

  // Pages other than the battle's are seen to come even when nobody asks for it.
  shell.JumpToPage("10001", false);
  Seconds(0.1);
  EXPECT_GT(std::abs(page->Position().x), 10);
  Seconds(0.7);
  // The battle's page lies two pages after 10001: 2 * 1080 here, and 2 * 1500 once the window is
  // wider.
  EXPECT_NEAR(page->Position().x, 2160, 0.1);
  // They follow the window's shape.
  engine::Panels::SetScreen(1500, 2220);
  Seconds(0.1);
  EXPECT_NEAR(page->Position().x, 3000, 0.1);
  EXPECT_NEAR(page->RectSize().x, 1500, 0.1);
  engine::Panels::SetScreen(1080, 2220);
  shell.JumpToPage("Nowhere", true);
  EXPECT_EQ(said, "MeatScrollRectPageController 未找到页签: Nowhere\n");
}

// Notes what a pager on the outer view is told.
struct Pager : engine::Component, engine::DragHandler {
  void OnBeginDrag(const engine::PointerEvent&) override { told += 'b'; }
  // Left out of the notes, so that told doesn't depend on how many moves a drag is made of.
  void OnDrag(const engine::PointerEvent&) override {}
  void OnEndDrag(const engine::PointerEvent&) override { told += 'e'; }
  std::string told;
};

TEST_F(MetaSwitchTest, AnInnerListHandsSidewaysDragsToAnyPager) {
  SceneObject* panel = SceneObject::Create("Panel");
  panel->SetRect({});
  panel->Add<engine::Canvas>();
  // A view is an object with a ScrollRect and a child named Content, larger than it where there is
  // something to scroll.
  const auto view = [](const char* name, SceneObject* parent, Vec2 size, Vec2 content) {
    SceneObject* object = SceneObject::Create(name, parent);
    object->SetRect({.size = size});
    object->Add<engine::ScrollRect>();
    SceneObject::Create("Content", object)->SetRect({.size = content});
    return object;
  };
  SceneObject* pages = view("Pages", panel, {1000, 1000}, {2000, 1000});
  auto* outer = pages->Get<engine::ScrollRect>();
  outer->SetHorizontal(true);
  outer->SetVertical(false);
  auto* pager = pages->Add<Pager>();
  SceneObject* list = view("List", pages->Find("Content"), {2000, 1000}, {2000, 1000});
  // Sits on the list and passes the sideways drag on to the view around it, whatever component
  // handles drags there.
  list->Add<UIModule::NestedScrollProxy>();
  auto* inner = list->Get<engine::ScrollRect>();
  // A list that is switched off must still pass drags on, and must not be switched on by doing so.
  inner->SetEnabled(false);
  // What lies there is still touched.
  list->Find("Content")->Add<engine::Image>()->SetHitTarget(true);
  engine::Panels::Layout();
  Drag(0.05f);
  // Begin and end reach the pager once each; the outer content has moved while the list's own
  // stays where it was.
  EXPECT_EQ(pager->told, "be");
  EXPECT_NE(pages->Find("Content")->RectPosition().x, 0);
  EXPECT_EQ(list->Find("Content")->RectPosition(), Vec2());
  EXPECT_FALSE(inner->Enabled()) << "a list that doesn't scroll still doesn't";
}

}  // namespace
