#pragma once

#include <string>

#include "game/ui/bindings/MapEditorPanelComponents.h"

namespace GenerateMapEditer {
class MapTileBehaviour;
}

namespace UIModule {

// The map editor's mouse and its panel. The left button drags the land, and opens a camp or a citizens' tile; the right
// one paints kinds or buildings; the wheel brings the land nearer.
class MapEditorPanel : public MapEditorPanelComponents {
 public:
  void OnCreated() override;
  void OnTick() override;

  void OnButtonExtendChangeTypeClicked() override;
  void OnButtonExtendBtnKindClicked() override;
  void OnButtonExtendBtnSaveClicked() override;
  void OnButtonExtendBtnNamesClicked() override;
  void OnButtonExtendBtnLinesClicked() override;
  void OnButtonExtendokBtnClicked() override;
  void OnButtonExtenddeckBtnClicked() override;

  // Paints what is chosen onto a tile, and stores the map once the tile has changed.
  engine::Task<> Paint(engine::Ref<GenerateMapEditer::MapTileBehaviour> tile);

 private:
  using Tile = GenerateMapEditer::MapTileBehaviour;

  Tile* TileUnderMouse() const;
  void Drag();
  void Select(Tile& tile);
  void ShowChoice();
  engine::Task<> EditDeck();

  engine::Ref<engine::SceneObject> camera_;
  engine::Ref<Tile> hovered_, selected_, painted_;
  engine::Vec2 downPos_;
  bool leftDown_ = false, drag_ = false;
  // Types of tiles in place of buildings.
  bool paintsTypes_ = false;
};

}  // namespace UIModule
