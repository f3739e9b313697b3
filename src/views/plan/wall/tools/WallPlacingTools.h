#pragma once
#include <optional>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/RectangularObjectConstraintHelper.h"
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

// Places a new element in or in front of the wall that an elevation shows. It stays inside the wall's outline. The
// preview is the front of the box that the element fills.
class WallPlacingTool : public PlacingTool {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnTap(const TouchEvent& e) override;  // on the preview
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 protected:
  WallPlacingTool(Distance3 size, DimensioningType type, const Ref<UiAdapterShape<PolygonShape>>& front);

  WallView& Elevation() const;
  std::vector<Float2> GetFront(const BoxObjectPositionInfo& position) const;  // in the plane of the view

  BoxObjectPositionInfo Position;

 private:
  void StartAtWall();
  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override { Announce({}); }

  // The element starts in the middle of each wall that is shown, unless this moves it or makes it smaller. False if
  // it has no place in that wall.
  virtual bool PrepareFor(const Ref<Wall>& /*wall*/) { return true; }
  virtual Ref<IPickableItem> Create(const Ref<Wall>& wall) = 0;  // none if it can't be where the preview is
  virtual void Announce(const Ref<IPickableItem>& created) = 0;  // to the view model
  // Under fingers, what has been pushed into place and then left is meant to stay.
  virtual bool StaysWhenLeft() const { return true; }
  virtual std::optional<BoxObjectPositionInfo> TryPlugIn(Distance2 /*pointer*/) const { return std::nullopt; }

  const DimensioningType _type;
  const Ref<UiAdapterShape<PolygonShape>> _front;
  BoxObjectPositionInfo _atWall;                                 // where it is unless it is plugged into something
  std::optional<RectangularObjectConstraintHelper> _constraint;  // none without a wall that takes it
};

namespace WallBehaviors {

// A door or window.
class ApertureCreateBehavior : public WallPlacingTool {
 public:
  ApertureCreateBehavior(Ref<const ConstructiveAperture> data, Distance3 size);

 private:
  bool PrepareFor(const Ref<Wall>& wall) override;
  Ref<IPickableItem> Create(const Ref<Wall>& wall) override;
  void Announce(const Ref<IPickableItem>& created) override;

  const Ref<const ConstructiveAperture> _data;
  const Distance3 _size;  // where the wall is large enough
};

class BlockCreateBehavior : public WallPlacingTool {
 public:
  explicit BlockCreateBehavior(Ref<const MuralFactory> factory);

 private:
  Ref<IPickableItem> Create(const Ref<Wall>& wall) override;
  void Announce(const Ref<IPickableItem>& created) override;

  const Ref<const MuralFactory> _factory;
};

class RoomObjectCreateBehavior : public WallPlacingTool {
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
  const Ref<RoomObject> _inHand = New<RoomObject>(_data);  // in no room
  SocketPlugging _plugging{*this, [this] { return _inHand; }};
};

}  // namespace WallBehaviors

}  // namespace tessor
