#pragma once
#include <optional>
#include <vector>

#include "model/elements/ITilingSchema.h"
#include "views/base/SimpleDrawingHold.h"
#include "views/plan/region/RegionView.h"
#include "views/plan/tools/ItemEditTool.h"

namespace tessor {

enum class StartPoints { Hidden, Offered };

// Moves, sizes and turns the selected region by its handles, and moves the start point from which its tiles are laid.
// Of the background region only the start point can be moved.
class RegionEditBehavior : public ItemEditTool<RegionView> {
 public:
  explicit RegionEditBehavior(StartPoints startPoints = StartPoints::Offered);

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
  void AddKeyPoint(Float2 place, Float2 dot, const Float4& color);
  void DrawRanks();

  // The move, scaling or rotation that the drag amounts to with the pointer at `place`.
  AffineTransform GetDelta(Distance2 place) const;
  Float2 GetGrowth(Distance2 place) const;  // how much the width and the height grow, in mm
  Distance2 GetStartingPointOffset(Distance2 place) const;

  const StartPoints _startPoints;
  std::vector<TilingRegionKeyPointParameters> _keyPoints;
  std::optional<SimpleDrawingHold> _simpleWhileDragged;

  // The state of the current drag.
  Distance2 _startPointer, _lastPointer, _startOffset;
  Float2 _growth;                             // the result of GetGrowth that the preview shows
  std::optional<AffineTransform> _previewed;  // the previewed result of GetDelta; the region is hidden meanwhile
};

}  // namespace tessor
