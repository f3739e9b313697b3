#pragma once
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "commands/core/ExchangeCommand.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

class Framework;
struct Grout;
struct ISelectionManager;
class SimpleTilingSchema;

// Replaces one region of a face by another. Either may be null, to only add or only remove a region.
class RegionStackCommand : public CommandBase {
 public:
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;
  bool HasEffect() const override;

 protected:
  struct StackedRegion {
    Ref<SurfaceRegion> Region;
    std::optional<int64_t> ZOrder;  // nullopt: take the replaced region's z-order, or else go on top
  };
  RegionStackCommand(Ref<ConstructionFace> face, StackedRegion oldRegion, StackedRegion newRegion, bool background);

 protected:
  const Ref<SurfaceRegion>& NewRegion() const { return _new.Region; }

 private:
  void Replace(StackedRegion& present, const StackedRegion& next);

  const Ref<ConstructionFace> _face;
  StackedRegion _old, _new;
  const bool _background;
};

// Adds a region to a face, on top of the others or as the background.
class CreateRegionCommand : public RegionStackCommand {
 public:
  CreateRegionCommand(ISelectionManager& selectionManager, const Ref<SurfaceRegion>& region,
                      const Ref<ConstructionFace>& face, bool background);
  void Undo(CommandContext& context) override;

 private:
  ISelectionManager& _selectionManager;
};

// Replaces a region by an EmptyRegion of the same outline, which can be covered again. Deleting an EmptyRegion removes
// it for good, unless it is the background.
struct DeleteRegionCommand : RegionStackCommand {
  DeleteRegionCommand(const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region, bool background);
  const Ref<SurfaceRegion>& BareRegion() const { return NewRegion(); }  // what is left; null if nothing is
};

// Takes a drawn region off its face, and leaves nothing in its place.
struct DetachRegionCommand : RegionStackCommand {
  DetachRegionCommand(const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region)
      : RegionStackCommand(face, {region, {}}, {}, false) {}
};

// Replaces a region by another, which takes over the old one's start point and becomes the selection.
class ReplaceRegionCommand : public RegionStackCommand {
 public:
  ReplaceRegionCommand(ISelectionManager& selectionManager, const Ref<SurfaceRegion>& oldRegion,
                       const Ref<SurfaceRegion>& newRegion, const Ref<ConstructionFace>& face, bool background);
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;
  bool HasEffect() const override { return true; }  // the new region is selected

 private:
  ISelectionManager& _selectionManager;
  const Ref<SurfaceRegion> _oldRegion, _newRegion;
};

// Does `change` as one step of undo. That leaves `after` selected, and its undo `before`, whatever the commands in it
// select: each ReplaceRegionCommand selects its own region.
void CommitWithSelection(const Framework& framework, const Ref<SurfaceRegion>& before, const Ref<SurfaceRegion>& after,
                         const std::function<void(UndoStep&)>& change);

struct BringRegionToFrontCommand : RegionStackCommand {
  BringRegionToFrontCommand(const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region);
};

// Where the tiles or the texture of a region start, and what the tiles are laid from.
struct RegionStart {
  explicit RegionStart(Distance2 offset) : Offset(offset) {}
  void Exchange(SurfaceRegion& region);

  Distance2 Offset;
  std::optional<TileStart> From = {};
};
inline bool LooksSame(const RegionStart& start, const RegionStart& other) {
  return LooksSame(start.Offset, other.Offset);
}

// Moves, resizes and rotates a region by a transform relative to its present placement. Its tiles go along, but in one
// that is resized they stay where what they are laid from is: see TileStarts.
class RegionEditCommand : public ExchangeCommand {
 public:
  // Applies deltaTransform to a placement: multiplies its sizes, rotates it about its centre, and moves it.
  static AffineTransform GetPlacement(const AffineTransform& transform, const AffineTransform& deltaTransform);

  // With `before`, a copy of the region at an earlier placement, the transform is relative to that.
  RegionEditCommand(Ref<ConstructionFace> face, Ref<SurfaceRegion> region, const AffineTransform& deltaTransform,
                    Ref<const SurfaceRegion> before = {});
  bool Absorb(const CommandBase& later) override;
  bool HasEffect() const override;

 private:
  void Prepare() override;
  void Exchange(IUpdatesManager& updates) override;

  const Ref<ConstructionFace> _face;
  const Ref<SurfaceRegion> _region;
  const AffineTransform _delta;
  const Ref<const SurfaceRegion> _before;
  RegionPlacement _placement;
  std::vector<FormerPlace> _formerPlaces;
  RegionStart _start{{}};
};

// Moves the point from which tiles or a texture are laid.
class SetRegionOffsetPointCommand : public SetValueCommand<RegionStart> {
 public:
  SetRegionOffsetPointCommand(const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region, Distance2 offset);
  bool Absorb(const CommandBase& later) override;

 private:
  const Ref<SurfaceRegion> _region;
};

bool LooksSame(const Ref<const Grout>& grout, const Ref<const Grout>& other);
struct SetTiledRegionGroutCommand : SetValueCommand<Ref<const Grout>> {
  SetTiledRegionGroutCommand(const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& region,
                             Ref<const Grout> newGrout);
};

// A measure of how tiles are laid, such as their angle, and the SurfaceRegion::Start that goes with it.
template <class T>
struct TileMeasure {
  T Value;
  std::optional<TileStart> From = {};
};
template <class T>
bool LooksSame(const TileMeasure<T>& measure, const TileMeasure<T>& other) {
  return LooksSame(measure.Value, other.Value);
}

// Changes how the tiles of a region are laid, and takes away the region's Start, which the next update notes anew. The
// banding has no such command: it shifts rows along themselves, which changes nothing about the Start.
template <class T>
struct SetLayingCommand : SetValueCommand<TileMeasure<T>> {
 protected:
  SetLayingCommand(const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& region,
                   std::function<void(ITilingSchema&, T&)> exchange, T measure)
      : SetValueCommand<TileMeasure<T>>(
            [region, exchange](TileMeasure<T>& held) {
              exchange(*region->TilingSchema, held.Value);
              std::swap(region->Start, held.From);
            },
            {std::move(measure)}, SetValueCommand<TileMeasure<T>>::Invalidates(face)) {}
};

struct SetTilingRegionAngleCommand : SetLayingCommand<Angle> {
  SetTilingRegionAngleCommand(const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& region, Angle newAngle);
};

// Shifts each row of tiles against the previous one by 1/newBanding of a tile; 1 means no shift.
struct SetSimpleTilingSchemaBandingCommand : SetValueCommand<int> {
  SetSimpleTilingSchemaBandingCommand(const Ref<ConstructionFace>& face, const Ref<SimpleTilingSchema>& schema,
                                      int newBanding);
};

// Sets the width of the joints between the tiles, and of the gap along the region's edge.
struct SetTilingRegionInsideOutsideDistanceCommand : SetLayingCommand<std::pair<Distance, Distance>> {
  SetTilingRegionInsideOutsideDistanceCommand(const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& region,
                                              Distance insideDistance, Distance outsideDistance);
};

struct SetTexturedRegionTextureSize : SetValueCommand<Distance2> {
  SetTexturedRegionTextureSize(const Ref<ConstructionFace>& face, const Ref<TexturedSurfaceRegion>& region,
                               Distance2 textureSize);
};

struct SetTexturedRegionTexturingAngle : SetValueCommand<Angle> {
  SetTexturedRegionTexturingAngle(const Ref<ConstructionFace>& face, const Ref<TexturedSurfaceRegion>& region,
                                  Angle newAngle);
};

}  // namespace tessor
