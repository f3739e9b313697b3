#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/BoxSpace.h"
#include "views/constraints/Constraint.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/plan/tools/PlacingTool.h"
#include "views/plan/tools/SocketPlugging.h"

namespace tessor {

class WallView;
enum class DimensioningType;
struct ConstructiveAperture;
struct IPickableItem;
struct MuralFactory;
struct Wall;

// Places a new element in or in front of the wall that an elevation shows. The preview is the front of the box that the
// element fills.
class WallPlacingTool : public PlacingTool {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  // The arrows beside the wall lead to the next one, also with the element in hand.
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnTap(const TouchEvent& e) override;  // only a tap on the preview places the element
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 protected:
  WallPlacingTool(Distance3 size, DimensioningType type, const Ref<UiAdapterShape<PolygonShape>>& front);

  WallView& Elevation() const;
  std::vector<Float2> GetFront(const BoxObjectPositionInfo& position) const;  // in the plane of the view

  BoxObjectPositionInfo Position;

 private:
  void StartAtWall();
  void MoveTo(Float2 middle);
  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override { Announce({}); }

  // Called for each wall that is shown. Puts `Position`, which is in the wall's middle, before or into the wall and
  // gives it the size and angle that it can have there. Returns what then clamps it; empty if there is no place.
  virtual ConstraintsExtensions::ClampPlace StartAt(const Ref<Wall>& wall) = 0;
  virtual Angle GetAngleAt(const BoxObjectPositionInfo& position) const { return position.Rotation; }
  virtual Ref<IPickableItem> Create(const Ref<Wall>& wall) = 0;  // null if the element can't go where the preview is
  // Tells the view model that the tool has finished. `created` is the new element, or null if the tool was cancelled.
  virtual void Announce(const Ref<IPickableItem>& created) = 0;
  // Whether, on a hand-held device, the element is created at the preview when the tool is left without a final tap.
  virtual bool StaysWhenLeft() const { return true; }
  virtual std::optional<BoxObjectPositionInfo> TryPlugIn(Distance2 /*pointer*/) const { return std::nullopt; }

  const DimensioningType _type;
  const Ref<UiAdapterShape<PolygonShape>> _front;
  // For the middle of the preview; empty without a wall that the element fits.
  ConstraintsExtensions::ClampPlace _clamp;
  BoxObjectPositionInfo _atWall;  // the element's box when it isn't plugged into a socket
};

namespace WallBehaviors {

// Places a door or window in the shown wall, inside its outline.
class ApertureCreateBehavior : public WallPlacingTool {
 public:
  ApertureCreateBehavior(Ref<const ConstructiveAperture> data, Distance3 size);

 private:
  ConstraintsExtensions::ClampPlace StartAt(const Ref<Wall>& wall) override;
  Ref<IPickableItem> Create(const Ref<Wall>& wall) override;
  void Announce(const Ref<IPickableItem>& created) override;

  const Ref<const ConstructiveAperture> _data;
  const Distance3 _size;  // the wanted size; `StartAt` shrinks the opening to fit the wall
};

// Places a box that touches the wall and stays in the room. A block that is too long for the wall is shortened; what
// still doesn't fit is turned, so that its side is at this wall and its back at the next.
class BoxAtWallPlacingTool : public WallPlacingTool {
 protected:
  template <class... Args>
  BoxAtWallPlacingTool(Roof roof, Distance3 size, Args&&... args)
      : WallPlacingTool(size, std::forward<Args>(args)...), _roof(roof), _size(size) {}

 private:
  ConstraintsExtensions::ClampPlace StartAt(const Ref<Wall>& wall) override;
  Angle GetAngleAt(const BoxObjectPositionInfo& position) const override;
  bool TryShorten(const Wall& wall);
  bool TryTurn(const Wall& wall);
  void TouchWall(Distance3 middleOfWall);
  ConstraintsExtensions::ClampPlace ClampAt(const Wall& wall) const;

  const Roof _roof;
  const Distance3 _size;  // the wanted size
  bool _isTurned = false;
};

class BlockCreateBehavior : public BoxAtWallPlacingTool {
 public:
  explicit BlockCreateBehavior(Ref<const MuralFactory> factory);

 private:
  Ref<IPickableItem> Create(const Ref<Wall>& wall) override;
  void Announce(const Ref<IPickableItem>& created) override;

  const Ref<const MuralFactory> _factory;
};

class RoomObjectCreateBehavior : public BoxAtWallPlacingTool {
 public:
  explicit RoomObjectCreateBehavior(Ref<RoomObjectData> data);
  void OnActivate() override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  std::optional<BoxObjectPositionInfo> TryPlugIn(Distance2 pointer) const override;
  Ref<IPickableItem> Create(const Ref<Wall>& wall) override;
  void Announce(const Ref<IPickableItem>& created) override;
  bool StaysWhenLeft() const override { return false; }

  const Ref<RoomObjectData> _data;
  const Ref<RoomObject> _inHand = New<RoomObject>(_data);  // the object being placed; not added to the room
  SocketPlugging _plugging{*this, [this] { return _inHand; }};
};

}  // namespace WallBehaviors

}  // namespace tessor
