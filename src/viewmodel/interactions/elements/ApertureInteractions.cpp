#include "viewmodel/interactions/elements/ApertureInteractions.h"

#include <algorithm>

#include "commands/core/EditInfos.h"
#include "commands/elements/ApertureCommands.h"
#include "model/derived/ApertureBinding.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Aperturables.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/wallfloor/SpaceBelowRoof.h"

namespace tessor {

namespace {

Ref<Aperture> SelectedAperture(const UiCommandContext& context) {
  return Selected<Aperture>(context, "Aperture was not selected but was modified");
}

Ref<Construction> HostOf(const UiCommandContext& context, const Aperture& aperture) {
  if (const auto binding = BindingExtensions::TryGetParentBinding(aperture, context.Framework.Room()))
    return BindingHelper::GetBindedParentConstruction(*binding);
  throw InvalidOperationError("Can not get aperture binding");
}

SpaceBelowRoof::Front GetFront(const Aperture& aperture, const ConstructionFace& face) {
  return SpaceBelowRoof::GetFront({aperture.Scale, aperture.FrontHalfCoordinateSpace()}, face);
}

SpaceBelowRoof::Front MoveBy(const SpaceBelowRoof::Front& front, Float2 way) {
  return {front.Minimum + way, front.Maximum + way};
}

}  // namespace

void ApertureInteractions::SetDistance(UiCommandContext& context, Distance& distance) {
  const auto aperture = context.Framework.SelectionManager->GetSelection<Aperture>();
  const auto binding =
      aperture ? BindingExtensions::TryGetParentBinding(*aperture, context.Framework.Room()) : Ref<Binding>();
  if (!binding) throw InvalidOperationError("Aperture was not selected or incorrectly bound!");

  Distance2 place(BindingHelper::GetPlaceInFace(*As<ApertureBindingChild>(binding->Child)).X, Distance::Zero);
  if (As<Wall>(binding->Parent->DataModelParent())) {
    const Distance longest = GetPlaceableLength(*binding);
    if (longest < Distance::Zero) return ShowAgain(context.UiState.RightPanel.ApertureTab.ApertureDistance);
    place.X = distance = GetDistanceBelowRoof(*binding, std::clamp(distance, Distance::Zero, longest));
  }
  Commit(context, New<SetApertureRelativeDistanceCommand>(binding, place));
}

Distance ApertureInteractions::GetPlaceableLength(const Binding& binding) {
  const auto aperture = As<Aperture>(binding.Child->DataModelChild());
  const auto host = BindingHelper::GetBindedParentConstruction(binding);
  const auto stretch = BindingHelper::GetSideOfHost(host, *aperture).ConstrainedSegment;
  return stretch ? Distance::FromMM(stretch->End.X - stretch->Start.X) : -Distance::NativeEpsilon;
}

Distance ApertureInteractions::GetDistanceBelowRoof(const Binding& binding, Distance wanted) {
  const auto aperture = As<Aperture>(binding.Child->DataModelChild());
  const auto host = BindingHelper::GetBindedParentConstruction(binding);
  const ConstructionFace& face = *BindingHelper::GetSideOfHost(host, *aperture).ConstructionFace;
  const auto present = GetFront(*aperture, face);
  const float start = float(face.Area.GetBounds().X) + wanted.ToMM();
  const auto shift = SpaceBelowRoof(face, present).FindShift(MoveBy(present, {start - present.Minimum.X, 0}));
  return wanted + Distance::FromMM(shift.value_or(0));
}

Distance2 ApertureInteractions::GetLargestSize(const UiCommandContext& context, const Aperture& aperture) {
  const ConstructionFace& face = *BindingHelper::GetSideOfHost(HostOf(context, aperture), aperture).ConstructionFace;
  const auto bounds = face.Area.GetBounds();
  const Distance sill = BindingHelper::GetPlaceInHost(aperture, context.Framework.Room()).MountingHeight;
  const Distance highest = std::max(Distance::FromMM(float(bounds.Height)) - sill, aperture.Scale.Z);
  const auto front = GetFront(aperture, face);
  const Float2 belowRoof = SpaceBelowRoof(face, front).GetLargestSize(front);
  return {Distance::FromMM(std::min(float(bounds.Width), belowRoof.X)),
          std::min(highest, Distance::FromMM(belowRoof.Y))};
}

void ApertureInteractions::SetMountingHeight(UiCommandContext& context, Distance height) {
  const auto aperture = SelectedAperture(context);
  const CoordinateSpace2d& space = aperture->FrontHalfCoordinateSpace();
  const AperturableData place = BindingHelper::GetSideOfHost(HostOf(context, *aperture), *aperture);
  const auto face = place.ConstructionFace->Area.GetBounds();
  const Distance highest = Distance::FromMM(float(face.Height)) - aperture->Scale.Z;
  constexpr Distance rounding = Distance::FromMM(Tolerances::Rounding);  // a rotated face's bounds have rounding errors
  const auto front = GetFront(*aperture, *place.ConstructionFace);
  const auto moved = MoveBy(front, {0, float(face.MaxY()) - height.ToMM() - front.Maximum.Y});
  if (height < Distance::Zero || height > highest + rounding ||
      !SpaceBelowRoof(*place.ConstructionFace, front).Contains(moved)) {
    const Distance present = BindingHelper::GetPlaceInHost(*aperture, context.Framework.Room()).MountingHeight;
    return context.UiState.RightPanel.ApertureTab.ApertureMountingHeight.Set(present);
  }
  const float x = place.CoordinateSpace.Project(space.OriginNative).X;
  const float y = float(face.MaxY()) - (height + aperture->Scale.Z).ToMM();
  MoveOpening(context, aperture, space.MoveTo(place.CoordinateSpace.ToGlobalSpace(Float2(x, y))), aperture->Scale);
}

void ApertureInteractions::SetMountingDepth(UiCommandContext& context, Distance depth) {
  const auto aperture = SelectedAperture(context);
  Commit(context, New<SetApertureMountingDepth>(aperture, depth));
  context.UiState.RightPanel.ApertureTab.ApertureMountingDepth.Set(aperture->DepthInHost());
}

void ApertureInteractions::SetWidthHeight(UiCommandContext& context, Distance2 widthHeight) {
  const auto aperture = SelectedAperture(context);
  const Distance2 largest = GetLargestSize(context, *aperture);
  ShowAgain(context.UiState.RightPanel.ApertureTab.ApertureWidthHeight);
  constexpr float middle = 0.5f;
  Resize(context, aperture, {std::min(widthHeight.X, largest.X), std::min(widthHeight.Y, largest.Y)}, middle);
}

void ApertureInteractions::Resize(UiCommandContext& context, const Ref<Aperture>& aperture, Distance2 size,
                                  float staying) {
  const auto getPlace = [&, host = HostOf(context, *aperture)] {
    return std::pair(host, BindingHelper::GetPlaceInHost(*aperture, context.Framework.Room()));
  };
  const PlaceInHost present = getPlace().second,
                    before = context.UiState.TypedOpenings.ContinueTyping(aperture, getPlace()).second;
  const bool isWidthTyped = size.X != present.Size.X;
  const Distance along = isWidthTyped ? before.Along - (size.X - before.Size.X) * staying : present.Along;
  const Float2 corner((aperture->Scale.Z - size.Y).ToMM(), (along - present.Along).ToMM());
  const CoordinateSpace2d& space = aperture->FrontHalfCoordinateSpace();
  MoveOpening(context, aperture, space.MoveTo(space.ToGlobalSpace(corner)), {size.X, aperture->Scale.Y, size.Y});
  context.UiState.TypedOpenings.Add(getPlace());
}

void ApertureInteractions::SetOpeningDirection(UiCommandContext& context, OpeningDirections direction) {
  Commit(context, New<SetApertureOpeningDirection>(SelectedAperture(context), direction));
}

void ApertureInteractions::SetHingesDirection(UiCommandContext& context, HingesDirections direction) {
  Commit(context, New<SetApertureHingesDirection>(SelectedAperture(context), direction));
}

void ApertureInteractions::MoveOpening(UiCommandContext& context, const Ref<Aperture>& aperture,
                                       const CoordinateSpace2d& newSpace, Distance3 newScale) {
  if (std::min(newScale.X, newScale.Z) < Settings::MinimumBlockSize) return RefuseLength(context);
  const auto host = HostOf(context, *aperture);
  const auto face = BindingHelper::GetSideOfHost(host, newSpace, newScale).ConstructionFace;
  ApertureEditInfo edit{newScale, newSpace};
  const auto shift = SpaceBelowRoof(*face, GetFront(*aperture, *face)).FindShift(SpaceBelowRoof::GetFront(edit, *face));
  if (!shift) return RefuseLength(context);
  edit.CoordinateSpace =
      newSpace.MoveTo(newSpace.OriginNative + face->CoordinateSpace->ToGlobalSpaceVector({*shift, 0}));
  Commit(context, New<ApertureMoveResizeCommand>(context.Framework.Room(), aperture, host, edit, face));
}

}  // namespace tessor
