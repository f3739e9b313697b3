/*
 * Hides the walls and roof slopes that block the view into the room from outside, together with
 * their openings and the boxes at those walls. Changes of the camera, the room or the selection
 * only queue an update, and `OnTick` does the work at most once per tick. Each update builds a new
 * set of hidden items, takes out what has to stay visible and compares the rest with
 * `_hiddenObjects` to find what to show again.
 */
#include "views/3d/tools/EntityHideBehavior.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/RoofBevelExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "views/3d/View3D.h"
#include "views/3d/tools/WallOverlappingHelper.h"

namespace tessor {
namespace {

// A room without walls has no inside, so the camera then counts as outside.
bool IsInsideRoom(const Float3& location, const Room& room) {
  return !room.Walls.empty() && location.Z < room.WallHeight.ToMM() &&
         room.Floor->Face->Area.Contains(location.X, location.Y);
}

// Whether the camera is on the room's side of the back face of a wall or roof slope. That face's normal points away
// from the room.
bool IsCameraInFrontOfWallPlane(const CoordinateSpace2d& backFace, const Wall& wall, const Room& room,
                                const Float3& location) {
  const Float3 base(wall.StartKnot->Location.ToMM(), room.WallHeight.ToMM());
  // Only the sign matters: the normal (0, 1, 0) and a direction to the camera of (0, -0.8, 0.6)
  // give -0.8, so the camera is on the room's side.
  return Dot(backFace.Normal, DirectionTo(base, location)) < 0;
}

// Whether the camera is within 26 degrees of the vertical above the middle of the wall's top.
bool IsCameraRightAboveWall(const Wall& wall, const Room& room, const Float3& location) {
  const Float3 top(WallExtensions::GetCenterInNativeUnits(wall), room.WallHeight.ToMM());
  // Z of the unit vector is the cosine of the angle to the vertical. From 2000 mm above, 500 mm
  // aside gives 0.97 and passes, while 1000 mm aside gives 0.89 and doesn't.
  return DirectionTo(top, location).Z > 0.9;
}

bool IsWallVisible(const Wall& wall, const Room& room, const Float3& location, const WallOverlappingHelper& overlaps) {
  // One passed test is enough to keep the wall. The overlap is asked for last, so a wall seen from
  // behind still stays if its factor is below 0.5.
  return IsCameraRightAboveWall(wall, room, location) ||
         IsCameraInFrontOfWallPlane(WallExtensions::GetWallBackFaceCoordinateSpace(wall, room), wall, room, location) ||
         overlaps.GetWallOverlapFactor(wall) < 0.5f;
}

// The slope has to be bound to a wall, since that wall's start knot supplies the base point for
// the test.
bool IsRoofVisible(const RoofBevel& bevel, const Room& room, const Float3& location) {
  const Ref<Wall> wall = BindingExtensions::GetParentOfType<Wall>(bevel, room);
  return IsCameraInFrontOfWallPlane(RoofBevelExtensions::GetRoofBevelBackFaceCoordinateSpace(bevel, room, *wall), *wall,
                                    room, location);
}

}  // namespace

void EntityHideBehavior::OnActivate() {
  const auto update = [this](const auto&...) { QueueVisibilityUpdated(); };
  Camera& camera = *View().Camera;
  SubscribeTo(*this, camera.OnLocationChanged, update);
  SubscribeTo(*this, camera.OnPanChanged, update);
  SubscribeTo(*this, camera.OnTiltChanged, update);
  SubscribeTo(*this, Context().UpdatesManager().RoomChanged(), update);

  ISelectionManager& selection = Context().SelectionManager();
  // Remembered so that the first change of selection knows which item was deselected.
  _currentSelection = selection.Selection();
  SubscribeTo(*this, selection.SelectionChanged(), [this] { OnSelectionChanged(); });
}

void EntityHideBehavior::OnTick() {
  // The flag is cleared before the update runs, so a request made meanwhile is kept for the next
  // tick.
  if (std::exchange(_visibilityUpdateQueued, false)) UpdateVisibility();
}

// An element that was visible only because it was selected is kept visible after it is deselected.
void EntityHideBehavior::OnSelectionChanged() {
  // `_currentSelection` still holds the previous item here and is replaced only at the end.
  if (_currentSelection) {
    const Room& room = Context().Room();
    std::vector<Ref<Wall>> walls;
    for (const Ref<Wall>& wall : room.Walls)
      if (RoomExtensions::StandsAt(room, *_currentSelection, *wall)) walls.push_back(wall);
    const auto isHidden = [this](const Ref<Wall>& wall) { return _hiddenObjects.contains(wall); };
    // One hidden wall is enough, but all the walls the item stands at are stored, as `KeepShown`
    // later watches each of them.
    if (std::ranges::any_of(walls, isHidden)) _temporaryShownObjects[_currentSelection] = std::move(walls);
  }
  _currentSelection = Context().SelectionManager().Selection();
  QueueVisibilityUpdated();
}

void EntityHideBehavior::UpdateVisibility() {
  Items hidden;
  // From inside, the set stays empty, so everything that was hidden is shown again.
  if (!IsInsideRoom(View().Camera->Location(), Context().Room())) {
    hidden = FindWhatHidesTheRoom();
    // Needs the old `_hiddenObjects` to see which walls have come back, so it has to run before
    // that set is replaced below.
    KeepShown(hidden);
  }
  View3D::Items shown;
  for (const Ref<ModelObject>& item : _hiddenObjects)
    if (!hidden.contains(item)) shown.push_back(item);
  View().ProcessObjectsVisibility(shown, {hidden.begin(), hidden.end()});
  _hiddenObjects = std::move(hidden);
}

EntityHideBehavior::Items EntityHideBehavior::FindWhatHidesTheRoom() const {
  const Room& room = Context().Room();
  const Camera& camera = *View().Camera;
  Items hidden;
  const auto hide = [&](const Ref<ModelObject>& host) {
    hidden.insert(host);
    for (const auto& aperture : BindingExtensions::GetBoundChildren<Aperture>(*host, room)) hidden.insert(aperture);
  };

  for (const Ref<RoofBevel>& bevel : room.RoofBevels)
    if (!IsRoofVisible(*bevel, room, camera.Location())) hide(bevel);
  const WallOverlappingHelper overlaps(room.Walls, camera);
  for (const Ref<Wall>& wall : room.Walls) {
    if (IsWallVisible(*wall, room, camera.Location(), overlaps)) continue;
    hide(wall);
    // Boxes go through `hide` as well, so openings bound to them vanish with them.
    for (const Ref<ModelObject>& box : RoomExtensions::GetBoxesAt(room, *wall)) hide(box);
  }
  // The ceiling blocks the view only from above, so a camera outside but below the wall tops
  // leaves it visible.
  if (!room.Walls.empty() && camera.Location().Z >= room.WallHeight.ToMM()) hidden.insert(room.Ceiling);
  return hidden;
}

void EntityHideBehavior::KeepShown(Items& hidden) {
  // True for a wall that the last update hid and this one doesn't.
  const auto isShownAgain = [&](const Ref<Wall>& wall) {
    return _hiddenObjects.contains(wall) && !hidden.contains(wall);
  };
  // Once one of its walls is back, an item needs no exception any more. If the camera later moves
  // so that the wall is hidden again, the item is hidden with it, unless it is selected.
  std::erase_if(_temporaryShownObjects,
                [&](const auto& kept) { return std::ranges::any_of(kept.second, isShownAgain); });
  // Takes the item and its openings out of the hidden set, but not the wall it stands at. Erasing
  // what isn't in the set does nothing.
  const auto show = [&](const Ref<ModelObject>& item) {
    hidden.erase(item);
    for (const auto& aperture : BindingExtensions::GetBoundChildren<Aperture>(*item, Context().Room()))
      hidden.erase(aperture);
  };
  for (const auto& [item, walls] : _temporaryShownObjects) show(item);
  if (_currentSelection) show(_currentSelection);
}

}  // namespace tessor
