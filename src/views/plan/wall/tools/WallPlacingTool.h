#pragma once
#include <optional>
#include <vector>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/Constraint.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/plan/tools/PlacingTool.h"

namespace tessor {

class WallView;
enum class DimensioningType;
struct IPickableItem;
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
  // The element's box at a wall, and what clamps the middle of its front there.
  struct PlaceAtWall {
    BoxObjectPositionInfo Box;
    ConstraintsExtensions::ClampPlace Clamp;
  };

  WallPlacingTool(Distance3 size, DimensioningType type, const Ref<UiAdapterShape<PolygonShape>>& front);

  WallView& Elevation() const;
  std::vector<Float2> GetFront(const BoxObjectPositionInfo& position) const;  // in the plane of the view

  BoxObjectPositionInfo Position;  // of the preview

 private:
  void StartAtWall();
  void MoveTo(Float2 middle);
  void Show(const BoxObjectPositionInfo& box);
  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override { Announce({}); }

  // Called for each wall that is shown, with a box of the wanted size in the wall's middle. Returns the box with the
  // size and angle that it can have before or in that wall; empty if there is no place for it.
  virtual std::optional<PlaceAtWall> FindPlace(const Ref<Wall>& wall, BoxObjectPositionInfo inMiddle) = 0;
  virtual Angle GetAngleAt(const BoxObjectPositionInfo& position) const { return position.Rotation; }
  virtual Ref<IPickableItem> Create(const Ref<Wall>& wall) = 0;  // null if the element can't go where the preview is
  // Tells the view model that the tool has finished. `created` is the new element, or null if the tool was cancelled.
  virtual void Announce(const Ref<IPickableItem>& created) = 0;
  // Whether, on a hand-held device, the element is created at the preview when the tool is left without a final tap.
  virtual bool StaysWhenLeft() const { return true; }
  virtual std::optional<BoxObjectPositionInfo> TryPlugIn(Distance2 /*pointer*/) const { return std::nullopt; }

  const Distance3 _size;  // the wanted size
  const DimensioningType _type;
  const Ref<UiAdapterShape<PolygonShape>> _front;
  // Its box follows the pointer. The preview shows that box, unless it is plugged into a socket.
  std::optional<PlaceAtWall> _place;
};

}  // namespace tessor
