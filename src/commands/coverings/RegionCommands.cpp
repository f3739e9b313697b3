/*
 * Edits the regions of a face so that each edit can be undone by running it backwards. Commands
 * that add, remove, replace or restack a region share one routine, which takes one region off and
 * puts another on while noting the z-order that the way back needs. The other edits hold a value
 * and swap it with the region's, so that after each run the command holds what the opposite run
 * needs. Both kinds report the face as invalidated, and some also queue a selection.
 */
#include "commands/coverings/RegionCommands.h"

#include <algorithm>
#include <cmath>

#include "model/elements/ConstructionFace.h"
#include "model/products/Grout.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/SimpleTilingSchema.h"

namespace tessor {
namespace {

// Carries the former places along, so that the bare region keeps the history of the one whose
// outline it takes.
Ref<SurfaceRegion> MakeEmptyLike(const SurfaceRegion& region) {
  const auto empty = New<EmptyRegion>(region.OriginalArea, region.Transform);
  empty->FormerPlaces = region.FormerPlaces;
  return empty;
}

bool IsNear(double length, double other) { return std::abs(length - other) < Tolerances::Rounding; }

bool HaveSameSize(const AffineTransform& a, const AffineTransform& b) {
  return IsNear(a.Width(), b.Width()) && IsNear(a.Height(), b.Height());
}

// The angle is weighed by the longer side, because the same turn moves the edge of a large region
// further: a difference of 0.001 counts as 2 at a size of 2000, but as 0.1 at 100.
bool IsSamePlace(const AffineTransform& a, const AffineTransform& b) {
  const double size = std::max(a.Width(), a.Height());
  return HaveSameSize(a, b) && IsNear(a.OffsetX(), b.OffsetX()) && IsNear(a.OffsetY(), b.OffsetY()) &&
         IsNear(a.Angle() * size, b.Angle() * size);
}

// Selects a region, whether it is done or undone.
class SelectRegionCommand : public CommandBase {
 public:
  SelectRegionCommand(ISelectionManager& selectionManager, Ref<SurfaceRegion> region)
      : _selectionManager(selectionManager), _region(std::move(region)) {}
  void Do(CommandContext&) override { _selectionManager.QueueForSelection(_region); }
  // Queues the same region in both directions; CommitWithSelection relies on this.
  void Undo(CommandContext& context) override { Do(context); }
  bool HasEffect() const override { return false; }

 private:
  // Held by reference, so the manager has to outlive the command.
  ISelectionManager& _selectionManager;
  const Ref<SurfaceRegion> _region;
};

}  // namespace

RegionStackCommand::RegionStackCommand(Ref<ConstructionFace> face, StackedRegion oldRegion, StackedRegion newRegion,
                                       bool background)
    : _face(std::move(face)), _old(std::move(oldRegion)), _new(std::move(newRegion)), _background(background) {}

void RegionStackCommand::Do(CommandContext& context) {
  // Besides changing the face, this writes the z-order of the region taken off into _old, from
  // where Undo reads it. Undo in turn notes that of the new region for a redo.
  Replace(_old, _new);
  context.UpdatesManager.ConstructionFace().NotifyInvalidated(_face);
}

void RegionStackCommand::Undo(CommandContext& context) {
  Replace(_new, _old);
  context.UpdatesManager.ConstructionFace().NotifyInvalidated(_face);
}

// To lay bare what is bare changes nothing, nor does to bring to the front what is there.
bool RegionStackCommand::HasEffect() const {
  // Different regions count as a change, except where one bare background takes the place of
  // another.
  if (_old.Region != _new.Region) return !_background || !As<EmptyRegion>(_old.Region) || !As<EmptyRegion>(_new.Region);
  // The same region on both sides means a change of z-order only. Do must have run before, since
  // _old.ZOrder is filled in by Replace. If the region was at 3 and another lies at 5, it was
  // covered and the move counts; if the others lie at 1 and 2, it doesn't.
  return std::ranges::any_of(_face->Regions(), [&](const Ref<SurfaceRegion>& region) {
    return region != _new.Region && _face->GetRegionZIndex(*region) > *_old.ZOrder;
  });
}

void RegionStackCommand::Replace(StackedRegion& present, const StackedRegion& next) {
  if (_background) {
    // Stores the background that was really there, so a command made without an old region can
    // still restore it on undo.
    present.Region = std::exchange(_face->BackgroundRegion, next.Region);
  } else {
    if (present.Region) {
      // Has to be read before the region is removed, as it is the place to which a later run
      // returns it.
      present.ZOrder = _face->GetRegionZIndex(*present.Region);
      _face->RemoveRegion(*present.Region);
    }
    // The z-order noted for the incoming region comes first, then that of the region just removed,
    // then the top. A replacement for a region at 4 thus goes in at 4, while a newly created
    // region, which replaces none, goes on top.
    if (next.Region)
      _face->AddRegion(next.Region, next.ZOrder.value_or(present.ZOrder.value_or(ConstructionFace::OnTop)));
  }
  // When a region is brought to the front, it is already back on the face here, and its tiling
  // results are dropped all the same.
  if (const auto tiles = As<TiledSurfaceRegion>(present.Region)) tiles->TilingSchema->DropResults();
}

CreateRegionCommand::CreateRegionCommand(ISelectionManager& selectionManager, const Ref<SurfaceRegion>& region,
                                         const Ref<ConstructionFace>& face, bool background)
    : RegionStackCommand(face, {}, {region, {}}, background), _selectionManager(selectionManager) {}

void CreateRegionCommand::Undo(CommandContext& context) {
  RegionStackCommand::Undo(context);
  // The region that was created is no longer on the face, so it mustn't stay selected.
  _selectionManager.QueueForDeselect();
}

// The bare region is made here and not in Do, so it takes the outline that the region has when the
// command is constructed.
DeleteRegionCommand::DeleteRegionCommand(const Ref<ConstructionFace>& face, const Ref<SurfaceRegion>& region,
                                         bool background)
    : RegionStackCommand(face, {region, {}},
                         {As<EmptyRegion>(region) && !background ? nullptr : MakeEmptyLike(*region), {}}, background) {}

ReplaceRegionCommand::ReplaceRegionCommand(ISelectionManager& selectionManager, const Ref<SurfaceRegion>& oldRegion,
                                           const Ref<SurfaceRegion>& newRegion, const Ref<ConstructionFace>& face,
                                           bool background)
    : RegionStackCommand(face, {oldRegion, {}}, {newRegion, {}}, background),
      _selectionManager(selectionManager),
      _oldRegion(oldRegion),
      _newRegion(newRegion) {
  // Written to the new region at once, before Do, and not reverted by Undo. Any offset that the
  // caller gave the new region is lost.
  newRegion->StartingPointOffset = oldRegion->StartingPointOffset;
  newRegion->FormerPlaces = oldRegion->FormerPlaces;
}

void ReplaceRegionCommand::Do(CommandContext& context) {
  RegionStackCommand::Do(context);
  _selectionManager.QueueForSelection(_newRegion);
}

void ReplaceRegionCommand::Undo(CommandContext& context) {
  RegionStackCommand::Undo(context);
  _selectionManager.QueueForSelection(_oldRegion);
}

void CommitWithSelection(const Framework& framework, const Ref<SurfaceRegion>& before, const Ref<SurfaceRegion>& after,
                         const std::function<void(UndoStep&)>& change) {
  UndoStep step(*framework.CommandsAcceptor);
  // On undo this command runs last, so its selection overrides those queued by the commands within
  // `change`. The one after `change` does the same when the step is done.
  step.Do(New<SelectRegionCommand>(*framework.SelectionManager, before));
  change(step);
  step.Do(New<SelectRegionCommand>(*framework.SelectionManager, after));
  step.Commit();
}

// The region is both the old and the new one: it is taken off and put back on top, and undo
// returns it to the z-order noted in between.
BringRegionToFrontCommand::BringRegionToFrontCommand(const Ref<ConstructionFace>& face,
                                                     const Ref<SurfaceRegion>& region)
    : RegionStackCommand(face, {region, {}}, {region, ConstructionFace::OnTop}, false) {}

// The offset and what it is counted from change together; swapping just one would leave a pair
// that doesn't match.
void RegionStart::Exchange(SurfaceRegion& region) {
  std::swap(region.StartingPointOffset, Offset);
  std::swap(region.Start, From);
}

RegionEditCommand::RegionEditCommand(Ref<ConstructionFace> face, Ref<SurfaceRegion> region,
                                     const AffineTransform& deltaTransform, Ref<const SurfaceRegion> before)
    : _face(std::move(face)), _region(std::move(region)), _delta(deltaTransform), _before(std::move(before)) {}

AffineTransform RegionEditCommand::GetPlacement(const AffineTransform& transform,
                                                const AffineTransform& deltaTransform) {
  // The sizes of the delta are factors: a width of 2 and a height of 1 turn 600 x 300 into 1200 x
  // 300. A pure move therefore needs 1 and 1, not 0.
  return AffineTransform::MultiplyTransform(transform, deltaTransform.Width(), deltaTransform.Height(),
                                            deltaTransform.Angle(), deltaTransform.Offset());
}

bool RegionEditCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const RegionEditCommand*>(&later);
  // Nothing needs to be taken from the later command. If this one moved a region from 100 to 150
  // and the later one to 180, this one still holds 100. Its undo swaps that with the 180 found in
  // the region, which a redo then brings back.
  return command && command->_region == _region && command->_face == _face;
}

// Meaningful only once Do has run, because _placement is filled in by Prepare.
bool RegionEditCommand::HasEffect() const { return !IsSamePlace(_region->Transform, _placement.Transform); }

void RegionEditCommand::Prepare() {
  const SurfaceRegion& before = _before ? *_before : *_region;
  const AffineTransform transform = GetPlacement(before.Transform, _delta);
  // The outline is taken back into the transform's own frame and then out through the new
  // transform, so that both stay in step.
  _placement = {before.OriginalArea.InverseTransform(before.Transform).Transform(transform), transform};
  // A copy of the present places: the first exchange leaves them as they are, and undo removes
  // what was added since.
  _formerPlaces = _region->FormerPlaces;
  _start = RegionStart(_region->StartingPointOffset);
  // At an unchanged size From stays empty, so the exchange clears the region's Start and the tiles
  // move along. A resized region keeps its Start, which holds the tiles in place.
  if (!HaveSameSize(_region->Transform, transform)) _start.From = _region->Start;
}

void RegionEditCommand::Exchange(IUpdatesManager& updates) {
  std::swap<RegionPlacement>(*_region, _placement);
  std::swap(_region->FormerPlaces, _formerPlaces);
  _start.Exchange(*_region);
  updates.ConstructionFace().NotifyInvalidated(_face);
}

SetRegionOffsetPointCommand::SetRegionOffsetPointCommand(const Ref<ConstructionFace>& face,
                                                         const Ref<SurfaceRegion>& region, Distance2 offset)
    : SetValueCommand([region](RegionStart& held) { held.Exchange(*region); }, RegionStart(offset), Invalidates(face)),
      _region(region) {}

bool SetRegionOffsetPointCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const SetRegionOffsetPointCommand*>(&later);
  // As the command holds the start from before its own run, its undo also covers the later move.
  return command && command->_region == _region;
}

bool LooksSame(const Ref<const Grout>& grout, const Ref<const Grout>& other) {
  const auto& product = grout->Metadata;
  const auto& otherProduct = other->Metadata;
  // Two products match if they are the same object or have equal info; one with a product never
  // matches one without. The grouts themselves must not be null.
  const bool isSameProduct =
      product == otherProduct || (product && otherProduct && product->GetInfo() == otherProduct->GetInfo());
  return isSameProduct && grout->Color == other->Color;
}

SetTiledRegionGroutCommand::SetTiledRegionGroutCommand(const Ref<ConstructionFace>& face,
                                                       const Ref<TiledSurfaceRegion>& region, Ref<const Grout> newGrout)
    : SetValueCommand(region, &TiledSurfaceRegion::Grout, std::move(newGrout), Invalidates(face)) {}

SetTilingRegionAngleCommand::SetTilingRegionAngleCommand(const Ref<ConstructionFace>& face,
                                                         const Ref<TiledSurfaceRegion>& region, Angle newAngle)
    : SetLayingCommand(
          face, region,
          [](ITilingSchema& schema, Angle& angle) {
            // HasEffect runs this twice to compare and restore, so it has to hand back the earlier
            // angle exactly.
            const Angle before = schema.Angle();
            schema.SetAngle(angle);
            angle = before;
          },
          newAngle) {}

SetSimpleTilingSchemaBandingCommand::SetSimpleTilingSchemaBandingCommand(const Ref<ConstructionFace>& face,
                                                                         const Ref<SimpleTilingSchema>& schema,
                                                                         int newBanding)
    : SetValueCommand(
          [schema](int& banding) {
            const int before = schema->Banding();
            schema->SetBanding(banding);
            banding = before;
          },
          newBanding, Invalidates(face)) {}

SetTilingRegionInsideOutsideDistanceCommand::SetTilingRegionInsideOutsideDistanceCommand(
    const Ref<ConstructionFace>& face, const Ref<TiledSurfaceRegion>& region, Distance insideDistance,
    Distance outsideDistance)
    : SetLayingCommand(
          face, region,
          [](ITilingSchema& schema, std::pair<Distance, Distance>& distances) {
            // Both distances are read before either is set, and they travel as a pair, so one undo
            // restores both. The pair is compared with ==, not with the tolerance used for a
            // single Distance.
            const std::pair before(schema.InsideDistance(), schema.OutsideDistance());
            schema.SetInsideDistance(distances.first);
            schema.SetOutsideDistance(distances.second);
            distances = before;
          },
          std::pair(insideDistance, outsideDistance)) {}

SetTexturedRegionTextureSize::SetTexturedRegionTextureSize(const Ref<ConstructionFace>& face,
                                                           const Ref<TexturedSurfaceRegion>& region,
                                                           Distance2 textureSize)
    : SetValueCommand(region, &TexturedSurfaceRegion::WorldTextureSize, textureSize, Invalidates(face)) {}

SetTexturedRegionTexturingAngle::SetTexturedRegionTexturingAngle(const Ref<ConstructionFace>& face,
                                                                 const Ref<TexturedSurfaceRegion>& region,
                                                                 Angle newAngle)
    : SetValueCommand(region, &TexturedSurfaceRegion::TexturingAngle, newAngle, Invalidates(face)) {}

}  // namespace tessor
