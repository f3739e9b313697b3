#include "views/3d/tools/RegionEditBehavior3D.h"

#include "geometry/Material.h"
#include "geometry/MeshBuilder.h"
#include "model/derived/RegionFrame.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "views/3d/View3D.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/ToolObjects.h"

namespace tessor {
namespace {

// The tiling's start point is marked only on the main faces of the floor and of walls, which have a plan or an
// elevation of their own.
bool CanBeMarked(const Ref<ConstructionFace>& face) {
  const Ref<Construction> construction = face->Parent;
  return (As<Floor>(construction) || As<Wall>(construction)) && construction->MainFace() == face;
}

constexpr float Radius = 60;  // mm; of the ring that marks the tiling's start point, when 10 m from the camera

// Builds the marker of the tiling's start point: a ring around the origin, parallel to `plane`.
TriangleMesh BuildMarker(const CoordinateSpace2d& plane) {
  constexpr float Thickness = 10;
  constexpr int Parts = 90;
  return MeshBuilder::BuildCircleSector(Angle(), Angle::FromDegrees(360), plane.Normal, plane.DirectionX * Radius,
                                        Float2(Thickness, Thickness), Parts);
}

}  // namespace

void RegionEditBehavior3D::Refresh() {
  _overlay->Clear();
  const auto region = Context().SelectionManager().GetSelection<SurfaceRegion>();
  const Ref<SceneObject> object = region ? View().FindBoundObject(*region) : Ref<SceneObject>();
  const auto face = object ? GetCarriedItem<ConstructionFace>(*object) : Ref<ConstructionFace>();
  if (!face || !CanBeMarked(face) || View().IsCurrentlyHidden(face->Parent.Get())) return;

  const CoordinateSpace2d& plane = *face->CoordinateSpace;
  const RegionFrame frame(region->Transform);
  const Float2 start = frame.Center + frame.FromOwnAxes(region->StartingPointOffset.ToMM());
  const auto marker =
      ToolObjects::MakeObject(BuildMarker(plane), ToolObjects::MakeOverlayMaterial(Settings::RegionOffsetGizmoColor));
  marker->AddComponent(New<HullCollisionComponent>(MeshBuilder::BuildSphere(Radius, Float3::UnitZ(), 24, 16)));
  marker->SetTransform(ToolObjects::GetHandleTransform(plane.ToGlobalSpace(start), *View().Camera));
  _overlay->AddItem(marker);
}

}  // namespace tessor
