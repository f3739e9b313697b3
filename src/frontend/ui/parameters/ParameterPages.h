#pragma once

namespace tessor {

namespace engine {
class SceneObject;
}

// The pages of the right panel, one for each kind of element.
engine::SceneObject& WallPage(engine::SceneObject& parent);
engine::SceneObject& BlockPage(engine::SceneObject& parent);
engine::SceneObject& AperturePage(engine::SceneObject& parent);
engine::SceneObject& SaniPage(engine::SceneObject& parent);
engine::SceneObject& RegionPage(engine::SceneObject& parent);
engine::SceneObject& TilePage(engine::SceneObject& parent);
engine::SceneObject& JointsPage(engine::SceneObject& parent);
engine::SceneObject& MaterialPage(engine::SceneObject& parent);
engine::SceneObject& RoofPage(engine::SceneObject& parent);

}  // namespace tessor
