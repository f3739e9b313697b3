#include "commands/elements/ApertureCommands.h"

#include <algorithm>

#include "commands/core/EditInfos.h"
#include "commands/updates/ConstructionFacesUpdater.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/ApertureBinding.h"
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
  aperture->MountingHeight = ApertureExtensions::GetMountingHeightFor(*aperture, target);
  return aperture;
}

// Replaces oldBinding by newBinding in the list. A null oldBinding only adds, a null newBinding only removes.
void Replace(std::vector<Ref<Binding>>& bindings, const Ref<Binding>& oldBinding, const Ref<Binding>& newBinding) {
  if (!oldBinding)
    bindings.push_back(newBinding);
  else if (!newBinding)
    std::erase(bindings, oldBinding);
  else
    std::ranges::replace(bindings, oldBinding, newBinding);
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

CreateApertureCommand::CreateApertureCommand(Room& room, const Ref<Aperture>& aperture, const Ref<Construction>& host)
    : CreateElementCommand(room, aperture, host ? BindingHelper::BindAperture(aperture, host) : nullptr),
      NewAperture(aperture) {}

ApertureMoveResizeCommand::ApertureMoveResizeCommand(Room& room, Ref<Aperture> item, Ref<Construction> parent,
                                                     const ApertureEditInfo& newInfo,
                                                     Ref<ConstructionFace> targetConstructionFace)
    : _room(room),
      _aperture(std::move(item)),
      _placement{RoundSize(newInfo.Size), RoundSize(newInfo.Size).XZ(), newInfo.CoordinateSpace, {}, {}},
      _host(std::move(parent)),
      _targetFace(std::move(targetConstructionFace)) {}

bool ApertureMoveResizeCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const ApertureMoveResizeCommand*>(&later);
  return command && command->_aperture == _aperture;
}

void ApertureMoveResizeCommand::Exchange(IUpdatesManager& updates) {
  const Placement before{_aperture->Scale, _aperture->FullSize, _aperture->FrontHalfCoordinateSpace(),
                         _aperture->MountingHeight, BindingExtensions::TryGetParentBinding(*_aperture, _room)};
  _aperture->Scale = _placement.Scale;
  _aperture->FullSize = _placement.FullSize;
  AperturableHelper::UpdateHalfApertureCoordinateSpaces(*_aperture->FrontHalf, _placement.Space,
                                                        _aperture->MountingDepth);
  if (_host) BindToHost();
  _aperture->MountingHeight = _placement.MountingHeight;
  Replace(_room.Bindings, before.Binding, _placement.Binding);

  for (const Ref<Binding>& binding : {before.Binding, _placement.Binding})
    if (binding) updates.InvalidateObject(binding->Parent->DataModelParent());
  updates.Aperture().NotifyInvalidated(_aperture);
  _placement = before;
}

void ApertureMoveResizeCommand::BindToHost() {
  _aperture->MountingHeight = ApertureExtensions::GetMountingHeightFor(*_aperture, *_targetFace);
  _placement.MountingHeight = _aperture->MountingHeight;
  _placement.Binding = BindingHelper::BindAperture(_aperture, _host);
  _host = nullptr;
  _targetFace = nullptr;
}

SetApertureHingesDirection::SetApertureHingesDirection(const Ref<Aperture>& aperture, HingesDirections newDirection)
    : SetValueCommand(aperture, &Aperture::HingesDirection, newDirection, Invalidates(aperture)) {}

SetApertureOpeningDirection::SetApertureOpeningDirection(const Ref<Aperture>& aperture, OpeningDirections newDirection)
    : SetValueCommand(aperture, &Aperture::OpeningDirection, newDirection, Invalidates(aperture)) {}

SetApertureMountingDepth::SetApertureMountingDepth(const Ref<Aperture>& aperture, Distance depth)
    : SetValueCommand(aperture, &Aperture::MountingDepth, depth, Invalidates(aperture)) {}

SetApertureRelativeDistanceCommand::SetApertureRelativeDistanceCommand(const Ref<Binding>& binding,
                                                                       Distance2 newDistance)
    : SetValueCommand(As<ApertureBindingChild>(binding->Child), &ApertureBindingChild::RelativeDistance, newDistance,
                      Invalidates(binding->Parent->DataModelParent())) {}

}  // namespace tessor
