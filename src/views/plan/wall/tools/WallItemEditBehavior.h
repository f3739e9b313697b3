#pragma once
#include <vector>

#include "commands/core/EditInfos.h"
#include "math/primitives/BoundingBoxN.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "views/plan/tools/ItemEditTool.h"
#include "views/plan/wall/WallView.h"

namespace tessor {

class SocketDrawingHelper;
enum class CurrentFace;
enum class DimensioningType;
struct TiledSurfaceRegion;

// Moves the selected door, window, mural or object in the elevation of its wall, and sizes it by handles. Objects have
// the size of their catalogue.
class WallItemEditBehavior : public ItemEditTool<WallView> {
 public:
  WallItemEditBehavior();

  void OnActivate() override;
  void OnEvent(const IEvent& busEvent) override;
  void OnKeyDown(const KeyboardEvent& e) override;
  void OnKeyUp(const KeyboardEvent& e) override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  using Frame = BoundingBoxN<Float2>;  // in the plane of the view

  bool Edits(const IPickableItem& item) const override;
  virtual bool Takes(const IPickableItem& item) const { return item.IsEditable(); }
  void DrawHandles() override;
  void StartDrag(Distance2 pointer) override;
  Ref<CommandBase> MakeStep(const PointerPositions& pointer) override;
  Ref<CommandBase> MakeLastStep() override;

  Frame GetFrame() const;
  CurrentFace GetShownSide() const;
  bool CanBeSized() const;
  DimensioningType GetDimensioningType() const;
  std::vector<Ref<TiledSurfaceRegion>> GetTiles() const;
  SocketDrawingHelper Sockets() const;
  Frame GetMovedFrame(Float2 snapped, Float2 unsnapped) const;
  Frame GetSizedFrame(Float2 pointer) const;
  std::vector<Float2> GetHostOutline() const;
  Ref<CommandBase> MakeCommand(const Frame& frame) const;

  bool _freeMovement = false;  // the wall doesn't hold it
  bool _isAspectLocked = false;

  // Of the drag: where it started, how the item was then, and what it has come to.
  Float2 _startPointer;
  Frame _startFrame, _frame;
  bool _isOverSocket = false;
  BoxObjectPositionInfo _startBox;
  ApertureEditInfo _startOpening;
  std::vector<Float2> _outline;  // that holds it; empty if none does
};

// Moves a corner mural, which other tools leave alone, up and down in its corner.
class CornerMuralMoveResizeBehavior : public WallItemEditBehavior {
  bool Takes(const IPickableItem& item) const override;
};

}  // namespace tessor
