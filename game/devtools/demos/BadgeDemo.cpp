// The red-dot tree: leaves are counted by hand, and everything above them follows.
#include <cmath>
#include <map>

#include "game/devtools/demos/BadgeComponent.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/ui/bindings/BadgeDemoComponents.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/PipworkService.h"

namespace Pipwork::Demo {

class BadgeDemo : public UIModule::BadgeDemoComponents {
 public:
  // The tree takes the place of the game's.
  void BuildTree() {
    struct Node {
      const char *path, *above;
      engine::Vec2 place;
      bool isLeaf;
    };
    // A row must come after the one it hangs under, because the loop looks for the parent among
    // the rows already read. A row whose parent is not found there starts a path of its own. The
    // short names have to differ, as they are the keys of the map and the names the cells ask for.
    static const Node nodes[] = {{"Root", "", {0, 600}, false},
                                 {"Event", "Root", {-370, 330}, false},
                                 {"CardEvent", "Event", {-370, 60}, false},
                                 {"AnimalCardEvent", "CardEvent", {-400, -210}, true},
                                 {"SportCardEvent", "CardEvent", {-400, -450}, true},
                                 {"Mail", "Root", {0, 330}, false},
                                 {"NotifyMail", "Mail", {-60, 60}, true},
                                 {"RewardMail", "Mail", {-60, -180}, true},
                                 {"Task", "Root", {370, 330}, false},
                                 {"BeginnerTask", "Task", {340, 60}, true},
                                 {"DailyTask", "Task", {340, -180}, true},
                                 {"SpecialTask", "Task", {340, -420}, true}};
    std::map<std::string, std::pair<std::string, engine::Vec2>> known;
    std::vector<std::string> paths;
    for (const Node& node : nodes) {
      const auto above = known.find(node.above);
      // "Event" becomes "Root/Event", and "CardEvent" below it "Root/Event/CardEvent".
      const std::string path = above == known.end() ? node.path : above->second.first + "/" + node.path;
      if (above != known.end()) DrawLine(above->second.second, node.place);
      known[node.path] = {path, node.place};
      paths.push_back(path);
    }
    // Comes before the cells are made, because their Init asks the service for counts.
    PipworkService::Initialize("Root", '/', paths);
    for (auto* button : Object().AllBelow<BadgeButton>()) {
      const std::string& name = button->Object().Name();
      // An object called "MailButton" asks for "Mail". A name without that word is taken whole,
      // since find then gives npos.
      button->UpdateBadgeName(name.substr(0, name.find("Button")));
    }
    for (const Node& node : nodes) {
      engine::SceneObject* cell = engine::Layouts::Make("BadgeComponent", ObjectNodes());
      cell->SetRectPosition(node.place);
      cell->Get<BadgeComponent>()->Init(node.path, node.isLeaf);
    }
  }

  void OnButtonExtendEventButtonClicked() override { Open("Event"); }
  void OnButtonExtendCardEventButtonClicked() override { Open("CardEvent"); }
  void OnButtonExtendMailButtonClicked() override { Open("Mail"); }
  void OnButtonExtendTaskButtonClicked() override { Open("Task"); }
  void OnButtonExtendCloseButtonClicked() override { ObjectPanel()->SetActive(false); }

 private:
  // Four buttons share one panel; the title is what differs.
  void Open(const char* title) {
    LabelPanelTitle()->SetText(title);
    ObjectPanel()->SetActive(true);
  }

  // From {0, 600} to {0, 330} the way is {0, -270}: the line is 148.5 long and 10 thick, is placed
  // at {0, 465} and points straight down. The share of 0.55 leaves part of the way free for the
  // cells at its ends.
  void DrawLine(engine::Vec2 from, engine::Vec2 to) const {
    constexpr float kShare = 0.55f, kThick = 10;
    engine::SceneObject* line = engine::Layouts::MakeAnother(*ObjectLine(), ObjectLines());
    const engine::Vec2 way = to - from;
    line->SetRectSize({way.Length() * kShare, kThick});
    line->SetRectPosition((from + to) / 2);
    line->SetLocalEuler({0, 0, std::atan2(way.y, way.x) / engine::kDegrees});
  }
};

}  // namespace Pipwork::Demo

PANEL_CLASS(Pipwork::Demo, BadgeDemo);

namespace Pipwork::Demo {

static const GameModule::DeveloperScenes::Entry demo("BadgeDemo", [] {
  // The tree is built after the layout is shown, because the cells and lines are put into its
  // objects.
  GameModule::DeveloperScenes::ShowLayout("BadgeDemo")->Get<BadgeDemo>()->BuildTree();
  return engine::Result<>();
});

}  // namespace Pipwork::Demo
