/*
 * Drives the placing of a new element: pointer moves are filtered and passed to MovePreview, and a
 * left release or a lifted finger calls Place, whose result decides whether the preview goes or
 * stays. Subclasses fill Preview themselves or by ShowBox. The context is locked from activation
 * to deactivation, so overrides of both have to call the base class.
 */
#include "views/3d/tools/PlacingBehavior3D.h"

#include "geometry/Material.h"
#include "geometry/MeshBuilder.h"
#include "math/primitives/Plane.h"
#include "model/elements/Wall.h"
#include "views/3d/View3D.h"
#include "views/3d/presentation/MaterialManager.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/ToolObjects.h"
#include "views/input/InputEvents.h"

namespace tessor {

PlacingBehavior3D::PlacingBehavior3D(EarlyClick earlyClick)
    : Preview(New<SimpleDrawingLayer3D>("placed element")),
      _overlay(New<CompositeDrawingLayer3D>("placing in 3d")),
      _earlyClick(earlyClick),
      _box(ToolObjects::MakeObject({}, Presentation::MaterialManager::CorePreset("PLACE_PREVIEW"))) {}

void PlacingBehavior3D::OnActivate() { Context().Lock(true); }

void PlacingBehavior3D::OnDeactivate() {
  Context().Lock(false);
  ToolBehaviorBase3D::OnDeactivate();
}

void PlacingBehavior3D::OnMouseMove(const ToolMouseEvent& e) { FollowPointer(e); }

void PlacingBehavior3D::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Right)) {
    if (!e.IsClick) return;  // it has turned the view
    Preview->Clear();
    Cancel();
  } else if (Has(e.ChangedButton, MouseButton::Left)) {
    // With an empty preview, a tool with EarlyClick::Ignored skips the click without calling
    // Place.
    const bool hasPreview = !Preview->Items().empty();
    if ((hasPreview || _earlyClick == EarlyClick::Places) && Place()) Preview->Clear();
  }
}

void PlacingBehavior3D::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Move) FollowPointer(e);
  if (e.Phase == TouchPhase2::End && Place()) Preview->Clear();
}

void PlacingBehavior3D::FollowPointer(const PointerPositions& pointer) {
  constexpr Distance SmallestMove = Distance::FromMM(1);
  // Attached again before the distance check, because OnPointerLeft has detached it and the
  // pointer may come back at nearly the same spot.
  _overlay->SetChildNode(PreviewSlot, Preview);
  // The position is stored only when the preview moves, so slow moves add up: after steps of 0.4
  // mm in one direction, the third is 1.2 mm away and counts.
  if (pointer.World2DPosition().DistanceTo(_previousPosition) < SmallestMove) return;
  _previousPosition = pointer.World2DPosition();
  MovePreview(pointer);
}

std::optional<Float3> PlacingBehavior3D::FindTarget(const PointerPositions& pointer) const {
  // Hits on anything but a wall are passed over, so the target can lie behind another element.
  for (const HitTestResult3D& hit : View().HitTestResults3D)
    if (GetCarriedItem<Wall>(*hit.BoundObject)) return hit.IntersectionPoint;
  return ToolObjects::TryFindPointOnPlane(View(), pointer.PixelPosition(), Plane(Float3(), Float3::UnitZ()));
}

void PlacingBehavior3D::ShowBox(const Float3& size, const GeometryTransform& transform) {
  GetComponentOfType<GeometryFilterComponent>(*_box)->SetMesh(MeshBuilder::BuildCuboid(size.X, size.Y, size.Z));
  _box->SetTransform(transform);
  Preview->Clear();
  Preview->AddItem(_box);
}

}  // namespace tessor
