/*
 * Keeps dimensioned shapes for the room's elements and shows the measurements of the selected one.
 * Collection updates add and remove single shapes, and RoomInvalidated rebuilds them all, but
 * neither draws anything. Drawing starts in ShowSelection, when the selection or the room changes.
 * It measures at that moment and hands the results to `_ofSelection`, after which the base class
 * redraws and calls ReservePlaces before it places any label.
 */
#include "views/dimensions/FloorDimensionDrawer.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "math/vectors/Float2Extensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "views/dimensions/AreaLabel.h"
#include "views/dimensions/LabelPlacer.h"

namespace tessor {
namespace {

// Register picks one of these overloads by the element's type, so a new kind of element needs an
// overload here.
Ref<DimensionedShapeBase> MakeShape(const Ref<Wall>& wall) { return New<WallDimensionedShape>(wall); }
Ref<DimensionedShapeBase> MakeShape(const Ref<Aperture>& aperture) { return New<ApertureDimensionedShape>(aperture); }
Ref<DimensionedShapeBase> MakeShape(const Ref<RoomObject>& object) {
  return New<RectangularDimensionShape>(object, object->Data->DimensioningType);
}
// Null for a corner mural: its corner fixes its place, so there is nothing to measure.
Ref<DimensionedShapeBase> MakeShape(const Ref<Mural>& mural) {
  if (As<CornerMural>(mural)) return {};
  return New<RectangularDimensionShape>(mural, DimensioningType::Sides);
}

// Only the selected wall gets `CanEdit`, so the neighbours' lengths are shown but can't be typed
// over. The shapes are temporary and measure the knots as they stand now.
std::vector<DimensionParameters> MeasureWithNeighbours(const Ref<Wall>& wall) {
  WallDimensionedShape selected(wall);
  selected.CanEdit = true;
  std::vector<DimensionParameters> lines{MakeDimensionParameters(selected)};
  for (const Ref<Wall>& neighbour : {WallExtensions::PreviousWall(*wall), WallExtensions::NextWall(*wall)})
    if (neighbour) lines.push_back(MakeDimensionParameters(WallDimensionedShape(neighbour)));
  return lines;
}

// The angles at the joints of the wall and of its neighbours.
std::vector<AngleDimensionParameters> MeasureAngles(const Wall& wall) {
  // With corners A, B, C and D in order and the wall from A to B selected, the list becomes A, B,
  // D, C.
  std::vector<Ref<WallKnot>> knots{wall.StartKnot, wall.EndKnot};
  if (const auto previous = WallExtensions::PreviousWall(wall)) knots.push_back(previous->StartKnot);
  if (const auto next = WallExtensions::NextWall(wall); next && !std::ranges::count(knots, next->EndKnot))
    knots.push_back(next->EndKnot);  // in a triangular room the knot is already listed
  std::vector<AngleDimensionParameters> angles;
  // Other knots are passed over, as AngleDimensionShape would leave its angle unset for them.
  for (const Ref<WallKnot>& knot : knots)
    if (As<WallKnot2>(knot)) angles.push_back(MakeAngleParameters(AngleDimensionShape(knot)));
  return angles;
}

// Keeps labels off the rotation handle, which stands behind the box, just where the distance to the wall is measured.
void ReserveRotationHandle(LabelPlacer& labels, const BoxObjectPositionInfo& box) {
  const Float2 back = BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(box, KeyPoint::TopMiddle).ToMM();
  // The handle keeps its distance on the screen, so in the plan the distance grows as the zoom
  // falls: 10 mm at a zoom of 0.05 would be 200 mm.
  const float offset = Settings::RotationGizmoOffset.ToMM() / labels.Zoom();
  labels.Reserve(back + Rotate(-Float2::UnitY(), box.Rotation) * offset, Distance::FromMM(4));
}

}  // namespace

FloorDimensionDrawer::FloorDimensionDrawer(Framework& framework, IZoomChangeNotifier& view)
    : DimensionDrawer(view), _framework(framework) {
  IUpdatesManager& updates = *framework.UpdatesManager;
  Follow(updates.Wall());
  Follow(updates.Mural());
  Follow(updates.Aperture());
  Follow(updates.RoomObject());
  SubscribeTo(*this, updates.RoomInvalidated(), [this] { RegisterRoom(); });
  SubscribeTo(*this, updates.RoomChanged(), [this] { ShowSelection(); });
  SubscribeTo(*this, framework.SelectionManager->SelectionChanged(), [this] { ShowSelection(); });
}

void FloorDimensionDrawer::ReservePlaces(LabelPlacer& labels) const {
  if (const auto area = AreaLabel::MakeForScreen(_framework.Room())) labels.Reserve(*area);
  const auto selection = _framework.SelectionManager->Selection();
  // The cast also gives null when nothing is selected, and then only the area label's place is
  // reserved.
  const auto* item = dynamic_cast<const IBoxPositionedItem*>(selection.get());
  if (!item) return;
  const BoxObjectPositionInfo& box = *item->Position;
  ReserveRotationHandle(labels, box);
  const auto object = As<RoomObject>(selection);
  if (object && object->Data->DimensioningType == DimensioningType::Midpoint) return;  // the lines begin on it
  // The distance to a near wall would look like a size if it were written on the element.
  labels.Reserve(
      LabelPlacer::Box{box.Location.XY().ToMM(), box.Scale.XY().ToMM() / 2, Rotate(Float2::UnitX(), box.Rotation)});
}

template <class T>
void FloorDimensionDrawer::Follow(ICollectionUpdates<T>& updates) {
  SubscribeTo(*this, updates.Added(), [this](const Ref<T>& element) { Register(element); });
  SubscribeTo(*this, updates.Removed(),
              [this](const Ref<T>& element) { GetAllShapes().RemoveDimensionsForObject(*element); });
}

// The old shape is removed first: an element that was removed and restored within a frame may still have one.
template <class T>
void FloorDimensionDrawer::Register(const Ref<T>& element) {
  GetAllShapes().RemoveDimensionsForObject(*element);
  // A corner mural gives null and stays out of the registry, so ShowSelection finds no shape for
  // it and clears the lines.
  if (auto shape = MakeShape(element)) GetAllShapes().AddDimensionsForShape(std::move(shape));
}

void FloorDimensionDrawer::RegisterRoom() {
  // The shapes keep their elements alive, so without this those of elements no longer in the room
  // would linger.
  GetAllShapes().Clear();
  const Room& room = _framework.Room();
  for (const Ref<Wall>& wall : room.Walls) Register(wall);
  for (const Ref<Mural>& mural : room.Murals) Register(mural);
  for (const Ref<Aperture>& aperture : room.Apertures) Register(aperture);
  for (const Ref<RoomObject>& object : room.Objects) Register(object);
}

void FloorDimensionDrawer::ShowSelection() {
  const auto selection = _framework.SelectionManager->Selection();
  const auto shape = selection ? GetAllShapes().Find(*selection) : Ref<DimensionedShapeBase>();
  if (const auto composite = As<CompositeDimensionedShape>(shape)) {
    // A change in the room doesn't update the registered shapes, so the selected one is measured
    // here, just before its lines are read.
    composite->UpdateShape(GetAllShapes(), _framework.Room());
    _ofSelection->SetDrawnParameters(MakeDimensionParameters(composite->Lines));
  } else if (shape) {
    // Walls are the only registered elements whose shape isn't composite, so the selection must be
    // a wall here. Another such kind would need a branch of its own before this one. Show is used
    // rather than SetDrawnParameters, so even a very short wall keeps its line.
    const auto wall = As<Wall>(selection);
    _ofSelection->Show(MeasureWithNeighbours(wall), MeasureAngles(*wall));
  } else {
    _ofSelection->ClearDimensions();
  }
}

}  // namespace tessor
