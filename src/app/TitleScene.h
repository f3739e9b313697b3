#pragma once

namespace tessor::engine {
class SceneObject;
}

namespace tessor {

// Shows the program's name and version in the middle of the window.
void BuildTitleScene(engine::SceneObject& scene);

}  // namespace tessor
