/*
 * Turns mouse input into camera moves, painted tiles and edits of a single tile. OnTick reads the
 * mouse each frame and passes it to Drag, Select or Paint, while the buttons change what is
 * painted or act on the selected tile. What to paint and the map itself live in GenerateMap; the
 * panel keeps the gesture's state and references to the hovered, selected and last painted tiles.
 * A deck is edited in a second panel, which hands its result back through a callback.
 */
#include "game/devtools/mapeditor/MapEditorPanel.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/devtools/mapeditor/EnemyCardEditorPanel.h"
#include "game/devtools/mapeditor/GenerateMap.h"
#include "game/devtools/mapeditor/MapTileBehaviour.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/presentation/CameraBrain.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/KDMKit.h"
#include "game/presentation/SceneCamera.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, MapEditorPanel);

namespace UIModule {

using engine::Input;
using GenerateMapEditer::GenerateMap;
using GenerateMapEditer::MapSheet;

namespace {

constexpr const char* kEditor = "Prefabs/UI/Panels/EnemyCardEditorPanel.prefab";
constexpr std::string_view kTypes[] = {"10001", "10002", "10003", "10004", "20001", "30001", "30002"};
constexpr std::string_view kBuildings[] = {"1016", "1017", "1018", "1019", "1022", "1023", "1025", "1026",
                                           "1027", "1028", "1029", "1030", "1031", "1032", "1033", "1034"};

// Gives the entry after the present one and wraps at the end: "10002" leads to "10003", and
// "30002" back to "10001". A value that isn't in the list also leads to the first.
template <std::size_t N>
std::string Next(const std::string_view (&all)[N], const std::string& present) {
  const auto* at = std::ranges::find(all, std::string_view(present));
  return std::string(at == std::end(all) || at + 1 == std::end(all) ? all[0] : at[1]);
}

const GameModule::DeveloperScenes::Entry editor("MapEditor", [] {
  // The stage has to stand before the panel and the tiles are made; if it fails, its error is
  // returned and neither is started.
  if (auto set = GameModule::DeveloperScenes::SetStage(); !set) return set;
  UIManager::Instance().ShowPanel("Prefabs/UI/Panels/MapEditorPanel.prefab").Forget();
  // Runs on without being waited for, so the panel can be used while tiles are still being made.
  // Paint and Save check isComplete for that reason.
  GenerateMap::Instance().CreateStart().Forget();
  return engine::Result<>();
});

}  // namespace

void MapEditorPanel::OnCreated() {
  camera_ = engine::SceneObject::Create("ControllerCamera");
  // Height and distance fit the tilt: at 60 degrees the view meets the ground 30 / tan 60 = 17.32
  // ahead, which is the origin.
  camera_->SetPosition({0, 30, -17.32f});
  camera_->SetEuler({60, 0, 0});
  auto* lens = camera_->Add<GameModule::SceneVirtualCamera>();
  lens->orthographicSize = 22;
  lens->priority = 1;
  ShowChoice();
}

// Has to be called after each change of the mode or the kind, as the labels don't follow by
// themselves.
void MapEditorPanel::ShowChoice() {
  const GenerateMap& map = GenerateMap::Instance();
  LabelModeText()->SetText(paintsTypes_ ? "Paints land" : "Paints buildings");
  LabelKindText()->SetText(paintsTypes_ ? MapSheet::CounterOfType(map.currentDraw) + " " + map.currentDraw
                                        : MapSheet::CounterOfBuilding(map.currentDrawBuild));
}

// --- The mouse

MapEditorPanel::Tile* MapEditorPanel::TileUnderMouse() const {
  constexpr float kFar = 1000;
  GameModule::SceneCamera* camera = GameModule::CameraManager::Instance().MainCamera();
  if (!camera) return nullptr;
  // The ray may strike an object below the tile's own, so the tile is looked for upwards from
  // there. Off the land the result is null.
  const auto hit = GameModule::CastRay(camera->View().ScreenRay(Input::PointerPosition()), kFar, "Hex");
  return hit ? hit.object->GetAbove<Tile>() : nullptr;
}

void MapEditorPanel::OnTick() {
  ObjectCounts()->SetActive(GenerateMap::Instance().allData);
  const std::string counts = GenerateMap::Instance().CountsText();
  // Sets the label when the text differs, not on each frame.
  if (counts != LabelCountsText()->GetText()) LabelCountsText()->SetText(counts);
  const engine::Vec2 mouse = Input::PointerPosition();
  const bool overUi = KDMTool::KDMKit::IsPointerOverUIObject(mouse);
  const bool editing = ObjectsetTilePanel()->ActiveSelf() || UIManager::IsShowing(kEditor);
  // A press that begins over the UI doesn't set leftDown_, so it can neither drag the land nor
  // select a tile on release.
  if (Input::PointerPressed() && !overUi) leftDown_ = true, drag_ = false, downPos_ = mouse;
  if (leftDown_) Drag();
  // The deck that is open belongs to the tile that was chosen.
  if (Input::PointerReleased() && std::exchange(leftDown_, false) && !drag_ && !overUi &&
      !UIManager::IsShowing(kEditor)) {
    // Reached when a press off the UI ends without having become a drag. In the condition the
    // exchange comes before the drag and UI tests, so leftDown_ is cleared on release however they
    // turn out.
    Tile* tile = TileUnderMouse();
    if (tile && (tile->data.IsEnemy() || tile->data.IsCitizen())) Select(*tile);
  }
  if (Input::SecondHeld() && !overUi) {
    Tile* tile = TileUnderMouse();
    // While the button is held a tile is painted once, on entering it. Releasing the button, or
    // passing over the UI or off the land, clears painted_, and the same tile can be painted
    // again.
    if (tile && tile != painted_.Get()) Paint(engine::Ref<Tile>(tile)).Forget();
    painted_ = tile;
  } else {
    painted_ = nullptr;
  }
  constexpr float kNearest = 7, kFarthest = 69, kStep = 2;
  auto* lens = camera_->Get<GameModule::SceneVirtualCamera>();
  const float wheel = overUi ? 0 : Input::TakeWheel().y;
  // A smaller size brings the land nearer: one wheel step takes 22 to 20, and from 8 it stops at
  // 7.
  lens->orthographicSize = std::clamp(lens->orthographicSize - wheel * kStep, kNearest, kFarthest);
  // The mark stays where it is during a drag, while a tile is being edited and over the UI.
  if (leftDown_ || editing || overUi) return;
  Tile* tile = TileUnderMouse();
  if (!tile || tile == hovered_.Get()) return;
  if (hovered_) hovered_->SetMarked(false);
  hovered_ = tile;
  tile->SetMarked(true);
}

void MapEditorPanel::Drag() {
  constexpr float kFarEnough = 10, kSpeed = 0.034f, kWidth = 750, kHeight = 1334, kReference = 22;
  const engine::Vec2 way = Input::PointerPosition() - downPos_, screen = engine::Panels::ScreenPixels();
  if (!drag_) {
    // Up to 10 pixels still count as a click. The frame that passes the limit just sets the flag;
    // downPos_ is left alone, so the next frame moves the camera by the whole way since the press.
    drag_ = way.Length() > kFarEnough;
    return;
  }
  const GenerateMap& map = GenerateMap::Instance();
  const float size = camera_->Get<GameModule::SceneVirtualCamera>()->orthographicSize;
  engine::Vec3 place = camera_->Position();
  // The camera goes against the mouse, so the land seems to follow it. The way is scaled to a
  // screen 750 wide and grows with the zoom: at size 22 on such a screen, 100 pixels move it 22 *
  // 0.034 * 100 / 22 = 3.4.
  place.x =
      std::clamp(place.x - size * kSpeed * way.x * kWidth / screen.x / kReference, -map.mapMapSizeX, map.mapMapSizeX);
  // The range reaches further back than forward, -35 to 20 with the default size, since the tilted
  // camera stands behind the place it looks at.
  place.z = std::clamp(place.z - size * kSpeed * way.y * kHeight / screen.y / kReference, -15 - map.mapMapSizeZ,
                       map.mapMapSizeZ);
  camera_->SetPosition(place);
  // The next frame then measures just the new part of the way.
  downPos_ = Input::PointerPosition();
}

engine::Task<> MapEditorPanel::Paint(engine::Ref<Tile> tile) {
  GenerateMap& map = GenerateMap::Instance();
  if (!map.isComplete || !tile) co_return;
  if (!paintsTypes_) {
    // A tile that already has the chosen building, or below the chosen type, is left alone and the
    // map isn't stored.
    if (tile->data.buildModelId.value_or("") == map.currentDrawBuild) co_return;
    co_await tile->ChangeTileBuild(map.currentDrawBuild);
  } else {
    if (tile->data.tileTypeID == map.currentDraw) co_return;
    co_await tile->ChangeTileType(map.currentDraw);
    // Asked after the type has changed, so the new type decides which cache the tile begins with.
    const auto& cache = tile->data.IsEnemy() ? map.enemyCache : map.cityzenCache;
    if (tile->data.IsEnemy() || tile->data.IsCitizen()) tile->ChangeHumanData(cache.first, cache.second, "", "", "");
  }
  map.Save();
}

// --- One tile

void MapEditorPanel::Select(Tile& tile) {
  selected_ = &tile;
  tile.SetMarked(true);
  InputFieldtypeInput()->SetText(tile.data.humanType);
  InputFieldnumberInput()->SetText(tile.data.humanNumber);
  InputFieldbuildModelInput()->SetText(tile.data.buildModelId.value_or(""));
  InputFieldenemyModelInPut()->SetText(tile.data.enemyModelId.value_or(""));
  ObjectsetTilePanel()->SetActive(true);
}

void MapEditorPanel::OnButtonExtendokBtnClicked() {
  MapEditorPanelComponents::OnButtonExtendokBtnClicked();
  ObjectsetTilePanel()->SetActive(false);
  // The tile is held by a reference that can become empty, so the form closes even when there is
  // nothing left to change.
  if (!selected_) return;
  const std::string type = InputFieldtypeInput()->GetText(), number = InputFieldnumberInput()->GetText();
  // Remembers type and number for the tile's kind, and Paint gives them to the next camp or
  // citizens' tile.
  GenerateMap& map = GenerateMap::Instance();
  (selected_->data.IsEnemy() ? map.enemyCache : map.cityzenCache) = {type, number};
  selected_->ChangeHumanData(type, number, InputFieldbuildModelInput()->GetText(),
                             InputFieldenemyModelInPut()->GetText(), InputFieldeventTypeInput()->GetText());
  selected_->SetMarked(false);
}

void MapEditorPanel::OnButtonExtenddeckBtnClicked() {
  MapEditorPanelComponents::OnButtonExtenddeckBtnClicked();
  EditDeck().Forget();
}

engine::Task<> MapEditorPanel::EditDeck() {
  if (!selected_) co_return;
  ObjectsetTilePanel()->SetActive(false);
  auto panel = co_await UIManager::Instance().GetPanel(kEditor);
  auto* editor = dynamic_cast<EnemyCardEditorPanel*>(panel.Get());
  // The tile is checked again because it may have gone while the panel was being loaded.
  if (!editor || !selected_) co_return;
  // Set before the panel is shown, so closing it finds the handler. It holds this panel by
  // reference and does nothing if that is gone by then.
  editor->onClosed = [self = engine::Ref<MapEditorPanel>(this)](std::vector<std::string> cards) {
    if (!self) return;
    self->ObjectsetTilePanel()->SetActive(true);
    if (self->selected_) self->selected_->data.enemyCards = std::move(cards);
  };
  // A tile without a deck of its own opens the editor with an empty one.
  co_await UIManager::Instance().ShowPanel(kEditor, {selected_->data.enemyCards.value_or(std::vector<std::string>())});
}

// --- Buttons

void MapEditorPanel::OnButtonExtendChangeTypeClicked() {
  MapEditorPanelComponents::OnButtonExtendChangeTypeClicked();
  paintsTypes_ = !paintsTypes_;
  ShowChoice();
}
void MapEditorPanel::OnButtonExtendBtnKindClicked() {
  MapEditorPanelComponents::OnButtonExtendBtnKindClicked();
  GenerateMap& map = GenerateMap::Instance();
  if (paintsTypes_) {
    // The choice is kept in GenerateMap, where Paint reads it on the next stroke.
    map.currentDraw = Next(kTypes, map.currentDraw);
  } else {
    map.currentDrawBuild = Next(kBuildings, map.currentDrawBuild);
  }
  ShowChoice();
}
void MapEditorPanel::OnButtonExtendBtnSaveClicked() {
  MapEditorPanelComponents::OnButtonExtendBtnSaveClicked();
  // The deck's handler changes a tile's data without storing it, so that edit waits for a save
  // like this one or the one that follows a painted tile.
  GenerateMap::Instance().Save();
}
void MapEditorPanel::OnButtonExtendBtnNamesClicked() {
  MapEditorPanelComponents::OnButtonExtendBtnNamesClicked();
  GenerateMap::Instance().ChangeIsHaveName();
}
void MapEditorPanel::OnButtonExtendBtnLinesClicked() {
  MapEditorPanelComponents::OnButtonExtendBtnLinesClicked();
  GenerateMap::Instance().ShowTileLine();
}

}  // namespace UIModule
