#pragma once
#include "math/meshes/TriangleMesh.h"
#include "views/3d/tools/SelectionFollower3D.h"

namespace tessor {

struct IPickableItem;

// Highlights the selection: an element by a coloured mesh around it, a region by lines along its edges.
class EntityHighlightBehavior3D : public SelectionFollower3D {
 public:
  EntityHighlightBehavior3D();
  Ref<IDrawingLayer3D> GetToolOverlay() override { return _overlay; }

 private:
  void Refresh() override;
  TriangleMesh BuildHighlight(const Ref<IPickableItem>& item, const SceneObject& object) const;

  const Ref<SimpleDrawingLayer3D> _overlay;
  const Ref<SceneObject> _body, _regionOutline;
};

}  // namespace tessor
