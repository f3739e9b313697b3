#pragma once
#include <optional>
#include <vector>

#include "model/elements/ITilingSchema.h"
#include "views/base/SimpleDrawingHold.h"
#include "views/plan/region/RegionView.h"
#include "views/plan/tools/ItemEditTool.h"

namespace tessor {

// Moves, sizes and turns the selected region by its handles, and moves the point from which its tiles are laid. Of the
// background only the latter can be changed.
class RegionEditBehavior : public ItemEditTool<RegionView> {
 public:
  RegionEditBehavior();

  void OnActivate() override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  std::unique_ptr<ISnapMovementProvider> GetSnapMovementProvider(const PointEventPosition& pointer) override;

 private:
  bool Edits(const IPickableItem& item) const override;
  bool IsOverMovableItem() const override { return IsMovable() && ItemEditTool::IsOverMovableItem(); }
  void DrawHandles() override;
  void StartDrag(Distance2 pointer) override;
  Ref<CommandBase> MakeStep(const PointerPositions& pointer) override;
  Ref<CommandBase> MakeLastStep() override;
  void OnDragEnded() override;

  Ref<SurfaceRegion> Region() const { return As<SurfaceRegion>(Item()); }
  bool IsMovable() const;
  void DrawStartPoints(const TiledSurfaceRegion& region, const AffineTransform& placement);
  void AddKeyPoint(Float2 place);
  void DrawRanks();

  // What the drag has done up to this place of the pointer.
  AffineTransform GetDelta(Distance2 place) const;
  Float2 GetGrowth(Distance2 place) const;  // of the width and the height
  Distance2 GetStartingPointOffset(Distance2 place) const;

  std::vector<TilingRegionKeyPointParameters> _keyPoints;
  std::optional<SimpleDrawingHold> _simpleWhileDragged;

  // Of the drag
  Distance2 _startPointer, _lastPointer, _startOffset;
  Float2 _growth;                             // that the preview shows
  std::optional<AffineTransform> _previewed;  // the change that is shown; the region is hidden meanwhile
};

}  // namespace tessor
