#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Registry.h"
#include "engine/base/Result.h"
#include "engine/render/Picture.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/framework/PanelArgs.h"

namespace engine {
struct Sprite;
}  // namespace engine

namespace GameModule {

// How a panel or cell looks in play. --view, the contact sheets and the test of all screens show it so; one without an
// example is opened without arguments, and a cell stands as its layout has it. In a .cpp below game/devtools/examples:
//
//   static const Examples::Entry confirm("ConfirmPanel", [] { return PanelArgs{"Really?", "There is no way back."}; });
//   static const Examples::Entry box("BoxItem", [](UIModule::BoxItem& cell) { cell.UpdateInfo(chest); });
//
// The player is somebody who has played for three weeks (ExamplePlayer.h); what a panel needs beyond that, its example
// adds to the records. One example serves both art variants: it goes by the name without "New", unless the newer art
// alone has the layout. A panel with several faces has one example more for each, "ShopPanel/Supplies", that shows it:
//
//   static const Examples::Entry supplies("ShopPanel/Supplies", [](UIModule::ShopPanel& page) { page.ShowPrimary(); });
class Example {
 public:
  using PanelArgs = UIFramework::PanelArgs;

  // Some panels are met under certain test flags only.
  template <class Fill>
  Example(Fill fill, bool (*isMet)() = nullptr) : isMet(isMet) {
    Take(std::function(std::move(fill)));
  }

  bool (*isMet)();

  // What a panel is opened with; how a cell is filled, or what is done with a panel once it is open.
  std::function<PanelArgs()> arguments;
  std::function<void(engine::SceneObject&)> fill;

 private:
  void Take(std::function<PanelArgs()> opensWith) { arguments = std::move(opensWith); }
  template <class Cell>
  void Take(std::function<void(Cell&)> fills) {
    fill = [fills = std::move(fills)](engine::SceneObject& cell) { fills(*cell.Get<Cell>()); };
  }
};
struct Examples : engine::Registry<Examples, Example> {
  // For a layout of either art.
  static const Example* Of(std::string_view layout);
};

// The game in which they are shown.
class ExampleGame {
 public:
  // Begins it in the present art: the tables, the player, and all that runs beside the screens.
  static engine::Result<> Begin();
  // The shipped flags of this art instead, for the next Begin.
  static void UseArt(bool newest);
  // Flags under which this layout or example is shown, where the present ones don't.
  static void UseArtOf(const std::string& name);
  // All layouts that the present art shows, by name, and further examples of them.
  static std::vector<std::string> All();
  // What is drawn for a name that nobody knows a picture for.
  static bool IsQuestionMark(const engine::Sprite& sprite);
  // Opens a panel by its layout's name, or puts a cell in the middle of an empty screen; null when it did not come.
  static engine::SceneObject* Open(const std::string& layout);
  // Lets so many seconds pass.
  static void Pass(double seconds, double step = 1. / 60);
  // Closes it again; false when it stays.
  static bool Close();
  // Opens it, lets it show itself, draws and closes it.
  static engine::Result<engine::Picture> View(const std::string& layout, int width, int height);
};

}  // namespace GameModule
