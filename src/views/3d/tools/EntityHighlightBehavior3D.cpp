/*
 * Keeps one overlay in step with the selection. A refresh empties the overlay, finds the scene
 * object bound to the selected item, has a mesh built for it and puts that mesh into one of two
 * scene objects that are made once and reused. An empty mesh is the sign that there is nothing to
 * show, so the overlay then stays empty.
 */
#include "views/3d/tools/EntityHighlightBehavior3D.h"

#include "geometry/Material.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "views/3d/View3D.h"
#include "views/3d/presentation/MaterialManager.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/SelectionBodies.h"
#include "views/3d/tools/ToolObjects.h"

namespace tessor {

EntityHighlightBehavior3D::EntityHighlightBehavior3D()
    : _overlay(New<SimpleDrawingLayer3D>("selection")),
      _body(ToolObjects::MakeObject({}, Presentation::MaterialManager::CorePreset("SELECTION"))),
      _regionOutline(
          ToolObjects::MakeObject({}, ToolObjects::MakeOverlayMaterial(Settings::RegionSelectedStrokeColor))) {}

// An element without a scene object, such as a wall knot, gets no highlight. A selected element is never hidden, but
// the wall of a selected region can be.
void EntityHighlightBehavior3D::Refresh() {
  // Comes first so that each early return below leaves no highlight of the former selection.
  _overlay->Clear();
  const Ref<IPickableItem> item = Context().SelectionManager().Selection();
  const Ref<SceneObject> object = item ? View().FindBoundObject(*item) : Ref<SceneObject>();
  if (!object) return;
  TriangleMesh mesh = BuildHighlight(item, *object);
  if (mesh.IsEmpty()) return;
  const Ref<SceneObject>& highlight = As<SurfaceRegion>(item) ? _regionOutline : _body;
  GetComponentOfType<GeometryFilterComponent>(*highlight)->SetMesh(std::move(mesh));
  _overlay->AddItem(highlight);
}

TriangleMesh EntityHighlightBehavior3D::BuildHighlight(const Ref<IPickableItem>& item,
                                                       const SceneObject& object) const {
  if (const auto mural = As<Mural>(item)) return SelectionBodies::Around(*mural, Context().Room());
  if (const auto roofBevel = As<RoofBevel>(item)) return SelectionBodies::Around(*roofBevel);
  const auto region = As<SurfaceRegion>(item);
  if (!region) return SelectionBodies::AroundPickBox(object);
  // The scene object of a region carries the face that the region lies on, and the face's parent
  // is what can be hidden.
  const auto face = GetCarriedItem<ConstructionFace>(object);
  if (View().IsCurrentlyHidden(face->Parent.Get())) return {};
  // The outline depends on where the camera is, so one built earlier doesn't fit a new viewpoint.
  return SelectionBodies::OutlineOf(*region, *face->CoordinateSpace, View().Camera->Location());
}

}  // namespace tessor
