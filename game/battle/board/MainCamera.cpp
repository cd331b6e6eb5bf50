/*
 * Builds the board's camera object under a given parent, places it and adds the components it
 * works with.
 */
#include "game/battle/board/MainCamera.h"

#include "engine/scene/SceneObject.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/presentation/CameraBrain.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldPainter.h"

namespace GameModule {

engine::SceneObject* BuildMainCamera(engine::SceneObject& parent) {
  engine::SceneObject* camera = engine::SceneObject::Create("Main Camera", &parent);
  // Looks at the middle of the board.
  camera->SetPosition({0, 30, -17.32f});
  // At a height of 30 and tilted by 60 degrees, the view meets the ground 30 / tan 60 = 17.32
  // ahead, at z = 0.
  camera->SetEuler({60, 0, 0});
  camera->Add<SceneCamera>();
  camera->Add<CameraBrain>();
  camera->Add<WorldPainter>();
  camera->Add<CameraMoveBehaviour>();
  return camera;
}

}  // namespace GameModule
