#pragma once
#include <vector>

#include "views/plan/floor/tools/BoxPlacingTool.h"

namespace tessor {

struct Mural;
struct MuralFactory;
struct MuralMetadata;
struct WallKnot2;

namespace FloorBehaviors {

class BlockCreateBehavior : public BoxPlacingTool {
 public:
  explicit BlockCreateBehavior(const Ref<const MuralFactory>& factory);

  void OnTap(const TouchEvent& e) override;  // on the preview

 private:
  BlockCreateBehavior(const Ref<const MuralFactory>& factory, const Ref<Mural>& preview);
  bool Place() override;
  void Cancel() override;

  const Ref<const MuralFactory> _factory;
  const Ref<Mural> _preview;  // in no room
};

// Fills the nearest corner in which two walls enclose less than half a turn of the room.
class CornerMuralCreateBehavior : public PlacingTool {
 public:
  // The width is along the wall that ends in the corner, and the depth along the one that starts there.
  CornerMuralCreateBehavior(Ref<const MuralMetadata> metadata, Distance3 size);

 protected:
  const Distance3 Size;

 private:
  virtual Ref<WallKnot2> ChooseCorner(std::vector<Ref<WallKnot2>> corners, Distance2 pointer) const;  // or none
  virtual std::vector<Float2> GetPreview(const WallKnot2& corner) const { return GetOutline(corner); }

  void MovePreview(Distance2 snapped, Distance2 unsnapped) override;
  bool Place() override;
  void Cancel() override;
  std::vector<Float2> GetOutline(const WallKnot2& corner) const;

  const Ref<const MuralMetadata> _metadata;
  Ref<WallKnot2> _corner;  // none until the preview has found one
};

// Each click adds a corner to the outline, and a right click closes it.
class FreeMuralCreateBehavior : public PlacingTool {
 public:
  explicit FreeMuralCreateBehavior(Ref<const MuralMetadata> metadata);

  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent&) override {}  // fingers move the view

 private:
  // Of a mural whose outline has these bounds in the view.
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
