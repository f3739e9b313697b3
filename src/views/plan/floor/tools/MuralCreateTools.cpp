/*
 * Three tools that put new murals into the room: a block carried with the pointer, a corner mural
 * that jumps to a convex corner, and a free one whose outline is clicked corner by corner. Moving
 * the pointer only updates a preview; the room changes in Create or Place. There each tool runs
 * and commits a creation command, queues the new element for selection and sends the deactivation
 * event with it. Cancel sends the same event without an element.
 */
#include "views/plan/floor/tools/MuralCreateTools.h"

#include <algorithm>

#include "commands/core/ElementFactories.h"
#include "commands/elements/MuralCommands.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/BoundingBoxN.h"
#include "model/derived/MuralHelper.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor::FloorBehaviors {

using CrossBehaviorInteractionEvents::MuralPlaceBehaviorDeactivateEvent;

namespace {

// If a preview is given, the outline is tagged with it, so that a hit on the outline counts as a
// hit on that mural. BlockCreateBehavior::OnTap relies on this.
Ref<UiAdapterShape<PolygonShape>> MakeOutline(const Ref<Mural>& preview = {}) {
  const auto outline =
      MakeDrawable(PolygonShape({}, {Settings::ConstructionFillColor}, {Settings::ConstructionStrokeColor}),
                   ZIndexHint::HighlightedGizmo, {New<BlockCreationPreviewTag>()});
  if (preview) outline->Tags.Add(New<PickableShapeTag>(preview, Settings::BlockPickTolerance));
  return outline;
}

// The size and the height must be set here, since BoxPlacingTool copies them when it is
// constructed. The block stands on the floor: a height of 2000 puts its middle at 1000. Its place
// in the plan is provisional until the tool moves it.
Ref<Mural> MakePreview(const MuralFactory& factory) {
  const Ref<Mural> block = factory.CreateMural(false);
  *block->Position = {Distance3(Distance2::Zero, factory.MuralSize.Z / 2), Angle::Zero, factory.MuralSize};
  return block;
}

// A knot that isn't a WallKnot2 gives null in the cast and is left out, so the list can be empty
// even if the room has knots.
std::vector<Ref<WallKnot2>> GetConvexCorners(const Room& room) {
  std::vector<Ref<WallKnot2>> corners;
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(room))
    if (const auto corner = As<WallKnot2>(knot); corner && WallTools::IsConvex(*corner)) corners.push_back(corner);
  return corners;
}

}  // namespace

// The preview is made before the other constructor runs, because the base class, the dimensions,
// the outline and `_preview` must all share one object.
BlockCreateBehavior::BlockCreateBehavior(const Ref<const MuralFactory>& factory)
    : BlockCreateBehavior(factory, MakePreview(*factory)) {}

BlockCreateBehavior::BlockCreateBehavior(const Ref<const MuralFactory>& factory, const Ref<Mural>& preview)
    : BoxPlacingTool(preview, {preview, DimensioningType::Sides}, MakeOutline(preview)),
      _factory(factory),
      _preview(preview) {
  RegisterSnapping(WallKnotSnappingFactory([this] { return RoomExtensions::EnumerateKnots(Context().Room()); }));
}

// A tap beside the block doesn't place it.
void BlockCreateBehavior::OnTap(const TouchEvent&) {
  if (HitTestResultExtensions::ContainsObject(View().HitTestResults2D, *_preview)) TryPlace();
}

void BlockCreateBehavior::Create() {
  // The command has to run first, as the new block is read from it afterwards.
  const auto creation = New<CreateBlockCommand>(Context().Room(), Position(), *_factory);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewBlock);
  PushEvent(MuralPlaceBehaviorDeactivateEvent(creation->NewBlock));
}

void BlockCreateBehavior::Cancel() { PushEvent(MuralPlaceBehaviorDeactivateEvent({})); }

CornerMuralCreateBehavior::CornerMuralCreateBehavior(Ref<const MuralMetadata> metadata, Distance3 size)
    : PlacingTool(false), InHand(New<CornerMural>(std::move(metadata))) {
  InHand->Position->Scale = size;
}

// Takes the corner nearest to the pointer, and the first in the list if several are equally near.
// The result is null if there are no corners; MovePreview then shows nothing and Place refuses.
Ref<WallKnot2> CornerMuralCreateBehavior::ChooseCorner(std::vector<Ref<WallKnot2>> corners, Distance2 pointer) const {
  if (corners.empty()) return {};
  return std::ranges::min(corners, {},
                          [&](const Ref<WallKnot2>& corner) { return corner->Location.DistanceTo(pointer); });
}

// Snapping is ignored, as the mural can only go into a corner. The corners are collected anew at
// each move, so a change of the room is taken into account.
void CornerMuralCreateBehavior::MovePreview(Distance2, Distance2 unsnapped) {
  _corner = ChooseCorner(GetConvexCorners(Context().Room()), unsnapped);
  Preview->Clear();
  if (!_corner) return;
  const auto outline = MakeOutline();
  outline->Change()->Path = GetPreview(*_corner);
  Preview->AddItem(outline);
}

// The sides are relative to the outline's centre, so the centre is added to the start of each to
// get the corners in the plan.
std::vector<Float2> CornerMuralCreateBehavior::GetOutline(const WallKnot2& corner) const {
  const CornerOutline outline = MuralHelper::GetCornerOutline(*InHand, corner);
  std::vector<Float2> corners;
  for (const LineSegment& side : MuralHelper::GetSideSegments(outline.Triangle))
    corners.push_back(outline.Center + side.Start);
  return corners;
}

bool CornerMuralCreateBehavior::Place() {
  // The corner is the one that the last move of the preview chose.
  if (!_corner) return false;
  const Distance3 size = InHand->Position->Scale;
  const Float2 center = MuralHelper::GetCornerOutline(*InHand, *_corner).Center;
  const BoxObjectPositionInfo position{{Distance2::FromMM(center), size.Z / 2}, Angle::Zero, size};
  const auto creation = New<CreateCornerMuralCommand>(Context().Room(), position, InHand->Metadata, _corner);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewCornerMural);
  PushEvent(MuralPlaceBehaviorDeactivateEvent(creation->NewCornerMural));
  return true;
}

void CornerMuralCreateBehavior::Cancel() { PushEvent(MuralPlaceBehaviorDeactivateEvent({})); }

FreeMuralCreateBehavior::FreeMuralCreateBehavior(Ref<const MuralMetadata> metadata)
    : PlacingTool(false), _metadata(std::move(metadata)) {}

// A left click adds its corner before the preview follows, so that the line already runs through
// it. A right click adds none and tries to finish the outline.
void FreeMuralCreateBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) _corners.push_back(e.World2DPosition().ToMM());
  FollowPointer(e);
  if (Has(e.ChangedButton, MouseButton::Right)) TryPlace();
}

void FreeMuralCreateBehavior::MovePreview(Distance2, Distance2 unsnapped) {
  Preview->Clear();
  if (_corners.empty()) return;
  // A copy, so that the pointer is drawn as the last point but doesn't become a corner.
  std::vector<Float2> points = _corners;
  points.push_back(unsnapped.ToMM());
  Preview->AddItem(MakeDrawable(Path(std::move(points), {Settings::ConstructionStrokeColor}),
                                ZIndexHint::HighlightedGizmo, {New<BlockCreationPreviewTag>()}));
}

// Z is the middle of the height, so the mural stands on the floor.
BoxObjectPositionInfo FreeMuralCreateBehavior::GetPosition(Float2 center, Float2 size) const {
  const Distance height = Settings::DefaultFreeMuralHeight;
  return {{Distance2::FromMM(center), height / 2}, Angle::Zero, {Distance2::FromMM(size), height}};
}

// A refusal leaves the corners as they are, so the user can go on adding to them.
bool FreeMuralCreateBehavior::Place() {
  if (_corners.size() < 3) return false;
  const auto bounds = BoundingBoxN<Float2>::FromPoints(_corners);
  std::vector<Float2> outline = _corners;  // made relative to the centre of its bounds
  // Corners at (1000, 1000), (3000, 1000) and (3000, 2000) have bounds of 2000 by 1000 around
  // (2000, 1500). They become (-1000, -500), (1000, -500) and (1000, 500), while the centre and
  // the size go into the position.
  for (Float2& corner : outline) corner = corner - bounds.GetCenter();
  const Area area = Geom2D::AreaTools::FromPolygonPoints(outline);
  // Three corners or more can still enclose nothing, for example if they lie on one line.
  if (area.IsEmpty()) return false;

  const BoxObjectPositionInfo position = GetPosition(bounds.GetCenter(), bounds.GetDimensions());
  const auto creation = New<CreateFreeMuralCommand>(Context().Room(), area, position, _metadata, GetPlaneOfOutline());
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewFreeMural);
  PushEvent(MuralPlaceBehaviorDeactivateEvent(creation->NewFreeMural));
  return true;
}

void FreeMuralCreateBehavior::Cancel() { PushEvent(MuralPlaceBehaviorDeactivateEvent({})); }

}  // namespace tessor::FloorBehaviors
