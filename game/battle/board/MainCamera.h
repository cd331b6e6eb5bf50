#pragma once

namespace engine {
class SceneObject;
}

namespace GameModule {

// The scene's "Main Camera" with all that sits on it: what it sees, how the player moves it, and the painter of the
// world.
engine::SceneObject* BuildMainCamera(engine::SceneObject& parent);

}  // namespace GameModule
