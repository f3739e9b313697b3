#pragma once
#include <vector>

#include "views/plan/floor/tools/BoxPlacingTool.h"

namespace tessor {

struct CornerMural;
struct Mural;
struct MuralFactory;
struct MuralMetadata;
struct WallKnot2;

namespace FloorBehaviors {

class BlockCreateBehavior : public BoxPlacingTool {
 public:
  explicit BlockCreateBehavior(const Ref<const MuralFactory>& factory);

  void OnTap(const TouchEvent& e) override;  // only a tap on the preview places the block

 private:
  BlockCreateBehavior(const Ref<const MuralFactory>& factory, const Ref<Mural>& preview);
  void Create() override;
  void Cancel() override;

  const Ref<const MuralFactory> _factory;
  const Ref<Mural> _preview;  // not added to the room
};

// Places a corner mural in the nearest convex corner of the room.
class CornerMuralCreateBehavior : public PlacingTool {
 public:
  // The width is along the wall that ends in the corner, and the depth along the one that starts there.
  CornerMuralCreateBehavior(Ref<const MuralMetadata> metadata, Distance3 size);

 protected:
  const Ref<CornerMural> InHand;  // has the size of the new one; not added to the room

 private:
  // Picks the corner nearest to the pointer; null if `corners` is empty.
  virtual Ref<WallKnot2> ChooseCorner(std::vector<Ref<WallKnot2>> corners, Distance2 pointer) const;
  virtual std::vector<Float2> GetPreview(const WallKnot2& corner) const { return GetOutline(corner); }

  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override;
  std::vector<Float2> GetOutline(const WallKnot2& corner) const;

  Ref<WallKnot2> _corner;  // null until the preview has found a corner
};

// Not used by the planner:
// Draws a mural of free shape: each click adds a corner to the outline, and a right click closes it.
class FreeMuralCreateBehavior : public PlacingTool {
 public:
  explicit FreeMuralCreateBehavior(Ref<const MuralMetadata> metadata);

  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent&) override {}  // finger drags are left to pan the view

 private:
  // The box of a mural whose outline has this centre and size in the view's plane.
  virtual BoxObjectPositionInfo GetPosition(Float2 center, Float2 size) const;
  virtual CoordinateSpace2d GetPlaneOfOutline() const { return View().GetCoordinateSpace(); }

  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override;

  const Ref<const MuralMetadata> _metadata;
  std::vector<Float2> _corners;
};

}  // namespace FloorBehaviors

}  // namespace tessor
