/*
 * Puts openings into their hosts, moves or resizes them, and sets single values on them. An
 * opening hangs on its host through a Binding in the room's list, so a move has to change both the
 * opening's own fields and that list. The move command does this by swapping: Prepare completes
 * the target placement, then Exchange trades it for the present one, so that a second Exchange
 * brings the former state back. Prepare must come first, since the constructor leaves the mounting
 * height and the binding empty.
 */
#include "commands/elements/ApertureCommands.h"

#include <algorithm>

#include "commands/core/EditInfos.h"
#include "commands/updates/ConstructionFacesUpdater.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureBinding.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/settings/SizeRounding.h"

namespace tessor {
namespace {

Ref<Aperture> MakeAperture(Distance3 dimensions, Ref<const ConstructiveAperture> data, const CoordinateSpace2d& space,
                           const ConstructionFace& target) {
  const Ref<Aperture> aperture = New<Aperture>(std::move(data));
  aperture->SetSize(dimensions);
  ConstructionFacesUpdater::MakeFaces(*aperture->FrontHalf);
  ConstructionFacesUpdater::MakeFaces(*aperture->BackHalf);
  aperture->SetFrontHalfCoordinateSpace(space);
  // Comes last because the height is worked out from the opening itself, which has its size and
  // place by now.
  aperture->MountingHeight = BindingHelper::GetMountingHeightFor(*aperture, target);
  return aperture;
}

// Replaces oldBinding by newBinding in the list. A null oldBinding only adds, a null newBinding only removes.
void Replace(std::vector<Ref<Binding>>& bindings, const Ref<Binding>& oldBinding, const Ref<Binding>& newBinding) {
  // A swap keeps the position in the list, whereas a binding that was removed and is added again
  // goes to the end.
  if (!oldBinding)
    bindings.push_back(newBinding);
  else if (!newBinding)
    std::erase(bindings, oldBinding);
  else
    std::ranges::replace(bindings, oldBinding, newBinding);
}

// Its depth is that of its host, which can be in fractions of a millimetre.
Distance3 RoundWidthAndHeight(Distance3 size) { return {RoundSize(size.X), size.Y, RoundSize(size.Z)}; }

// The RelativeDistance of an opening at the left edge of the host's face.
Distance2 GetStart(const ApertureBindingChild& opening) {
  // If RelativeDistance.X is 700 and the opening lies 500 from the left edge of the face, this
  // gives 200. Adding a wanted way of 300 then makes a RelativeDistance.X of 500.
  return {opening.RelativeDistance.X - BindingHelper::GetPlaceInFace(opening).X, Distance::Zero};
}

}  // namespace

CreateApertureCommand::CreateApertureCommand(Room& room, Distance3 apertureDimensions,
                                             Ref<const ConstructiveAperture> data,
                                             const CoordinateSpace2d& coordinateSpace,
                                             const Ref<Construction>& parentAperturable,
                                             const ConstructionFace& targetConstructionFace)
    : CreateApertureCommand(room,
                            MakeAperture(apertureDimensions, std::move(data), coordinateSpace, targetConstructionFace),
                            parentAperturable) {}

// The opening is passed in ready-made because the base class, which is initialized before
// NewAperture, needs the same object and a binding made for it.
CreateApertureCommand::CreateApertureCommand(Room& room, const Ref<Aperture>& aperture, const Ref<Construction>& host)
    : CreateElementCommand(room, aperture, host ? BindingHelper::BindAperture(aperture, host) : nullptr),
      NewAperture(aperture) {}

// Scale and FullSize come from the same rounded width and height, so they agree. FullSize leaves
// out the depth.
ApertureMoveResizeCommand::ApertureMoveResizeCommand(Room& room, Ref<Aperture> item, Ref<Construction> parent,
                                                     const ApertureEditInfo& newInfo,
                                                     Ref<ConstructionFace> targetConstructionFace)
    : _room(room),
      _aperture(std::move(item)),
      _placement{RoundWidthAndHeight(newInfo.Size), RoundSize(newInfo.Size).XZ(), newInfo.CoordinateSpace, {}, {}},
      _host(std::move(parent)),
      _targetFace(std::move(targetConstructionFace)) {}

// Nothing is copied from the later command. Once both have run, _placement still holds the state
// before the first one, and the next Exchange reads the later state from the opening itself.
bool ApertureMoveResizeCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const ApertureMoveResizeCommand*>(&later);
  return command && command->_aperture == _aperture;
}

// Needs the binding that Prepare makes, as the target's host is read from it. FullSize isn't
// compared, since it follows from the same size as Scale.
bool ApertureMoveResizeCommand::HasEffect() const {
  const Placement present = GetPresent();
  const auto getPlace = [](const Placement& placement) {
    return Distance3::FromNativeUnits(placement.Space.OriginNative);
  };
  // Hosts are compared rather than bindings: Prepare makes a new Binding even if the host stays
  // the same, so the bindings would differ at every move.
  const auto getHost = [](const Placement& placement) {
    return placement.Binding ? placement.Binding->Parent->DataModelParent() : Ref<ModelObject>();
  };
  return !LooksSame(present.Scale, _placement.Scale) || !LooksSame(getPlace(present), getPlace(_placement)) ||
         present.Space.Normal.DistanceTo(_placement.Space.Normal) > 0.001f || getHost(present) != getHost(_placement);
}

ApertureMoveResizeCommand::Placement ApertureMoveResizeCommand::GetPresent() const {
  return {_aperture->Scale, _aperture->FullSize, _aperture->FrontHalfCoordinateSpace(), _aperture->MountingHeight,
          BindingExtensions::TryGetParentBinding(*_aperture, _room)};
}

// Leaves the room's list of bindings alone, which lets Prepare use it for a trial placement.
// Exchange changes the list separately.
void ApertureMoveResizeCommand::Put(const Placement& placement) {
  _aperture->Scale = placement.Scale;
  _aperture->FullSize = placement.FullSize;
  _aperture->MountingHeight = placement.MountingHeight;
  AperturableHelper::UpdateHalfApertureCoordinateSpaces(*_aperture->FrontHalf, placement.Space,
                                                        _aperture->DepthInHost());
}

void ApertureMoveResizeCommand::Prepare() {
  const Placement present = GetPresent();
  Put(_placement);  // a binding is made for the place where the opening is
  _placement.MountingHeight = BindingHelper::GetMountingHeightFor(*_aperture, *_targetFace);
  _placement.Binding = BindingHelper::BindAperture(_aperture, _host);
  // Without this, Exchange would take the target for the former state, and there would be nothing
  // to go back to.
  Put(present);
}

void ApertureMoveResizeCommand::Exchange(IUpdatesManager& updates) {
  // Must be read before Put and Replace, which overwrite the opening's fields and its entry in the
  // list.
  const Placement before = GetPresent();
  Put(_placement);
  Replace(_room.Bindings, before.Binding, _placement.Binding);

  // The host that loses the opening has to be updated as well as the one that gets it. Either
  // binding can be null if the opening has no host on that side.
  for (const Ref<Binding>& binding : {before.Binding, _placement.Binding})
    if (binding) updates.InvalidateObject(binding->Parent->DataModelParent());
  updates.Aperture().NotifyInvalidated(_aperture);
  _placement = before;
}

SetApertureHingesDirection::SetApertureHingesDirection(const Ref<Aperture>& aperture, HingesDirections newDirection)
    : SetValueCommand(aperture, &Aperture::HingesDirection, newDirection, Invalidates(aperture)) {}

SetApertureOpeningDirection::SetApertureOpeningDirection(const Ref<Aperture>& aperture, OpeningDirections newDirection)
    : SetValueCommand(aperture, &Aperture::OpeningDirection, newDirection, Invalidates(aperture)) {}

SetApertureMountingDepth::SetApertureMountingDepth(const Ref<Aperture>& aperture, Distance depth)
    : SetValueCommand(aperture, &Aperture::MountingDepth, depth, Invalidates(aperture)) {}

// The offset from GetStart is taken on construction, from where the opening is then. It only
// shifts X, so newDistance.Y is stored as given. The host is invalidated here, not the opening as
// in the setters above.
SetApertureRelativeDistanceCommand::SetApertureRelativeDistanceCommand(const Ref<Binding>& binding,
                                                                       Distance2 newDistance)
    : SetValueCommand(As<ApertureBindingChild>(binding->Child), &ApertureBindingChild::RelativeDistance,
                      newDistance + GetStart(*As<ApertureBindingChild>(binding->Child)),
                      Invalidates(binding->Parent->DataModelParent())) {}

}  // namespace tessor
