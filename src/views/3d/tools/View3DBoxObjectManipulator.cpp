/*
 * Builds the handles as children of one scene object, so that a single transform places and scales
 * them together. The constructor's mask chooses the handles, and each is listed with its element,
 * axis and scene object. Picking looks up the hit object in that list and returns a `Grab`, which
 * the other queries take. Highlighting goes through the same list to recolour the arrows. What is
 * drawn and what can be picked are separate meshes, so either may be larger or missing.
 */
#include "views/3d/tools/View3DBoxObjectManipulator.h"

#include <algorithm>

#include "geometry/Material.h"
#include "geometry/MeshBuilder.h"
#include "math/vectors/Float3Extensions.h"
#include "math/vectors/VectorExtensions.h"
#include "model/settings/Settings.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/ToolObjects.h"

namespace tessor {
namespace {

using RenderingMode = GeometryRendererComponent::RenderingMode;

// The sizes of the handles, in mm at a distance of 10 m. For fingers the settings give larger handles, with a pick area
// that is wider than they look.
struct HandleSize {
  // The members are initialised in the order in which they stand, so `Size` must come first and
  // `Length` before the two lengths derived from it. A length of 500 gives a head of 100 and a
  // shaft of 400.
  const Float4& Size = Settings::ManipulatorArrowSize;
  const float Width = Size.X, Height = Size.Y, Length = Size.Z, PickFactor = Size.W;
  const float HeadLength = Length / 5, ShaftLength = Length - HeadLength;

  Float3 Head() const { return {Width, Height, HeadLength}; }
  Float3 Shaft() const { return {Width / 3, Height / 3, ShaftLength}; }
  // The ring's start relative to its centre, which also sets its radius to half an arrow's length.
  Float3 RingStart() const { return -Float3::UnitX() * (Length / 2); }
};

Float4 GetColor(View3DBoxObjectManipulator::ManipulatorElement arrow) {
  if (arrow == View3DBoxObjectManipulator::X) return Settings::ThreeDManipulatorXArrowColor;
  if (arrow == View3DBoxObjectManipulator::Y) return Settings::ThreeDManipulatorYArrowColor;
  return Settings::ThreeDManipulatorZArrowColor;
}

Ref<SceneObject> MakeColored(TriangleMesh mesh, const Float4& color) {
  return ToolObjects::MakeObject(std::move(mesh), ToolObjects::MakeOverlayMaterial(color));
}

}  // namespace

View3DBoxObjectManipulator::View3DBoxObjectManipulator(int elements, Angle angle, const Float3& offset)
    : _overlay(New<SimpleDrawingLayer3D>("manipulator")), _manipulator(New<SceneObject>()) {
  const Float3 x = RotateAround(Float3::UnitX(), Float3::UnitZ(), angle);
  const Float3 y = RotateAround(Float3::UnitY(), Float3::UnitZ(), angle);
  const Float3 z = Float3::UnitZ(), left = -x;
  const Float3 start = x * offset.X + y * offset.Y + z * offset.Z;
  // The axis stays unturned although the arrow is drawn along the turned `x`: a `Grab` tells which
  // axis is meant, not its direction in the room. `Arrow` only holds references to these locals,
  // so it must not be kept after the call.
  if (elements & X) AddArrow(X, Float3::UnitX(), {start, x, y, z});
  if (elements & Y) AddArrow(Y, Float3::UnitY(), {start, y, left, z});
  if (elements & Z) AddArrow(Z, Float3::UnitZ(), {start, z, y, left});
  if (elements & XY) AddPlane(XY, {1, 1, 0}, {start, x, y, z});
  if (elements & XZ) AddPlane(XZ, {1, 0, 1}, {start, x, z, -y});
  if (elements & ZR) AddRing();
  _overlay->AddItemWithChildren(_manipulator);
}

void View3DBoxObjectManipulator::AddHandle(ManipulatorElement element, const Float3& axis,
                                           const Ref<SceneObject>& object) {
  _manipulator->AddChild(object);
  // Only objects in this list can be grabbed; being a child of the manipulator isn't enough.
  _handles.push_back({element, axis, object});
}

void View3DBoxObjectManipulator::AddArrow(ManipulatorElement element, const Float3& axis, const Arrow& arrow) {
  const HandleSize size;
  const auto object = MakeColored(
      MeshBuilder::BuildArrowMesh(arrow.Start, arrow.Direction, arrow.Right, arrow.Up, size.Shaft(), size.Head()),
      GetColor(element));
  // The pick area is a plain box as long as the whole arrow. The factor widens it only across the
  // arrow.
  object->AddComponent(New<HullCollisionComponent>(
      MeshBuilder::BuildCube(arrow.Start, arrow.Direction, arrow.Right, arrow.Up,
                             {size.Length, size.Width * size.PickFactor, size.Height * size.PickFactor})));
  AddHandle(element, axis, object);
}

// Adds an invisible square between the arrow `first` and the one at its right, for moving along both at once.
void View3DBoxObjectManipulator::AddPlane(ManipulatorElement element, const Float3& axis, const Arrow& first) {
  const HandleSize size;
  // Leaves one width free beside both arrows. With a width of 40 and a length of 500, the middle
  // lies 40 + 250 = 290 to the right, so the square reaches from 40 to 540 along both.
  const Float3 start = first.Start + first.Direction * size.Width + first.Right * (size.Width + size.Length / 2);
  const auto object = New<SceneObject>();
  object->AddComponent(New<HullCollisionComponent>(
      MeshBuilder::BuildCube(start, first.Direction, first.Right, first.Up, {size.Length, size.Length, size.Width})));
  AddHandle(element, axis, object);
}

void View3DBoxObjectManipulator::AddRing() {
  constexpr int ArrowParts = 20, RingParts = 50;
  const HandleSize size;
  // The arrow's head is straight: it leaves the circle at 90° and ends at 112°.
  const Angle quarter = Angle::FromDegrees(90), tip = Angle::FromDegrees(112);
  const auto arrow = MakeColored(
      MeshBuilder::BuildSectorArrow(Angle(), quarter, size.RingStart(), size.Head(), ArrowParts), GetColor(Y));
  // The pick area follows the curve to the tip at 112°, past the 90° where the head begins.
  arrow->AddComponent(New<HullCollisionComponent>(MeshBuilder::BuildCircleSector(
      Angle(), tip, Float3::UnitZ(), size.RingStart(), Float2(size.Width, size.Height) * size.PickFactor, RingParts)));
  AddHandle(ZR, Float3::UnitZ(), arrow);

  // Begins at 110°, 2° before the arrow's tip, so that no gap shows between them.
  const auto rest =
      MakeColored(MeshBuilder::BuildCircleSector(Angle::FromDegrees(110), Angle::FromDegrees(360), Float3::UnitZ(),
                                                 size.RingStart(), Float2(size.Width, size.Height) / 3, RingParts),
                  Settings::ThreeDManipulatorHighlightedArrowColor);
  _restOfRing = GetComponentOfType<GeometryRendererComponent>(*rest);
  // Has to be hidden here, because `Highlight(None)` returns at once on a new manipulator.
  _restOfRing->SetMode(RenderingMode::None);
  // Added as a child but not as a handle, so this part is drawn without being something to grab.
  _manipulator->AddChild(rest);
}

std::optional<View3DBoxObjectManipulator::Grab> View3DBoxObjectManipulator::GetTransformState(
    const std::vector<HitTestResult3D>& hits) const {
  // The hits form the outer loop, so their order decides and not that of the handles. Hits on
  // other objects are passed over.
  for (const HitTestResult3D& hit : hits)
    for (const Handle& handle : _handles)
      if (hit.BoundObject == handle.Object) return Grab{handle.Element, handle.Axis, hit.IntersectionPoint};
  return std::nullopt;
}

bool View3DBoxObjectManipulator::IsInMiddle(const Grab& grab, const Float3& eye) const {
  const GeometryTransform& place = _manipulator->Transform();
  // The cross product of a unit direction and the way to the centre is as long as the centre's
  // distance from the line of sight through the grabbed point.
  const Float3 reach = Float3::Cross(DirectionTo(eye, grab.Point), place.Position - eye);
  // Handle sizes apply at scale 1, so the limit is scaled as well: a head of 100 at scale 0.5
  // allows 50 mm.
  return reach.Length() <= HandleSize().HeadLength * place.Scale.X;
}

View3DBoxObjectManipulator::Grab View3DBoxObjectManipulator::Exchange(const Grab& grab,
                                                                      ManipulatorElement element) const {
  const auto handle = std::ranges::find(_handles, element, &Handle::Element);
  // Without such a handle the grab comes back unchanged, so the result can have another element
  // than the one asked for.
  return handle == _handles.end() ? grab : Grab{element, handle->Axis, grab.Point};
}

void View3DBoxObjectManipulator::Highlight(ManipulatorElement element) {
  if (element == _highlighted) return;
  _highlighted = element;
  // A plane stands for its two arrows: XY becomes 1 | 2 = 3, which matches X and Y but not Z. ZR
  // shares no bit with an arrow, so it returns them all to their own colours.
  const int arrows = element == XY ? X | Y : element == XZ ? X | Z : element;
  for (const Handle& handle : _handles) {
    // The planes have no material to replace, and the curved arrow keeps its colour, as the rest
    // of the ring shows its highlight.
    if (handle.Element != X && handle.Element != Y && handle.Element != Z) continue;
    const bool isHighlighted = arrows & handle.Element;
    GetComponentOfType<MaterialComponent>(*handle.Object)
        ->SetMaterial(ToolObjects::MakeOverlayMaterial(isHighlighted ? Settings::ThreeDManipulatorHighlightedArrowColor
                                                                     : GetColor(handle.Element)));
  }
  // Null if the manipulator was made without ZR.
  if (_restOfRing) _restOfRing->SetMode(element == ZR ? RenderingMode::NoShadows : RenderingMode::None);
}

}  // namespace tessor
