#pragma once
#include <vector>

#include "math/primitives/BoundingBoxN.h"
#include "views/plan/tools/ItemEditTool.h"
#include "views/plan/wall/WallView.h"

namespace tessor {

// Moves the selected element in the elevation of its wall, and sizes it by handles. This class drags the element's
// bounding rectangle, its frame; a subclass turns the new frame into a command in `MakeCommand`.
class WallItemEditTool : public ItemEditTool<WallView> {
 public:
  void OnActivate() override;
  void OnKeyDown(const KeyboardEvent& e) override;
  void OnKeyUp(const KeyboardEvent& e) override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 protected:
  using Frame = BoundingBoxN<Float2>;  // in the plane of the view
  static Frame Around(const std::vector<Distance2>& outline);
  static std::vector<Float2> CornersOf(const Frame& frame);
  // `place` is in half widths and half heights from the frame's centre.
  static Float2 GetPoint(const Frame& frame, Float2 place);

  WallItemEditTool();
  void DrawHandles() override;
  void StartDrag(Distance2 pointer) override;
  Ref<CommandBase> MakeStep(const PointerPositions& pointer) override;

  static const Frame Unlimited;

  // The frame at the start of the drag, and after its latest step.
  Frame StartFrame, LastFrame;
  Frame Limit = Unlimited;  // which the frame must stay within

  // The moved frame, shifted to the nearest place where the element may be.
  virtual Frame ClampMoved(const Frame& frame) const;
  virtual bool MayBeSizedTo(const Frame& frame) const;
  virtual bool MovesSideways() const { return true; }
  virtual bool MovesUpAndDown() const { return true; }

 private:
  virtual Frame GetFrame() const = 0;
  virtual bool CanBeSized() const = 0;
  virtual Ref<CommandBase> MakeCommand(const Frame& frame) const = 0;

  Frame GetMovedFrame(Float2 snapped, Float2 unsnapped) const;
  Frame GetSizedFrame(Float2 pointer) const;

  bool _isAspectLocked = false;
  Float2 _startPointer;
};

}  // namespace tessor
