/*
 * Applies what is typed for a door or window: distance, mounting height, size, depth and the two
 * directions. Distance, height and size go through Typing, which takes up the wanted measures of
 * earlier entries, lets the caller change them, searches for a place below the roof and commits
 * the move. Wanted and present measures are kept apart, so that a measure that had to give way
 * isn't lost. Depth and directions need no search and are committed directly.
 */
#include "viewmodel/interactions/elements/ApertureInteractions.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "commands/core/EditInfos.h"
#include "commands/core/SameValue.h"
#include "commands/elements/ApertureCommands.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Aperturables.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "model/settings/SizeRounding.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/plan/tools/SizeHandle.h"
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

PlaceInHost GetPlace(const UiCommandContext& context, const Aperture& aperture) {
  return BindingHelper::GetPlaceInHost(aperture, context.Framework.Room());
}

// A measure that is typed for an opening: change what is wanted, and put the opening where there is room for that.
class Typing {
 public:
  const PlaceInHost Present;
  WantedPlace Wanted;

  // The order of the members matters: GetFront needs `_face`, and both `_space` and `_belowRoof`
  // call it. `Wanted` is set in the body because GetPlaceInSide reads `_host` and `_side`, which
  // are declared after it.
  Typing(UiCommandContext& context, const Ref<Aperture>& aperture)
      : Present(GetPlace(context, *aperture)),
        _context(context),
        _aperture(aperture),
        _host(HostOf(context, *aperture)),
        _side(BindingHelper::GetSideOfHost(_host, *aperture)),
        _face(_side.ConstructionFace->Area.GetBounds()),
        _space(Front({float(_face.MinX()), float(_face.MinY())}, {float(_face.MaxX()), float(_face.MaxY())})
                   .Combine(GetFront(Present))),
        _belowRoof(*_side.ConstructionFace, GetFront(Present)) {
    Wanted = context.UiState.TypedOpening.ContinueTyping(aperture, GetPlaceInSide(), {Present});
  }

  Distance GetHostWidth() const { return Distance::FromMM(_space.GetDimensions().X); }

  // Empty if there is no room in the whole host.
  std::optional<PlaceInHost> FindPlace(const WantedPlace& wanted) const {
    constexpr float rounding = 0.5f;  // mm; typed sizes are rounded, and those of the host needn't be
    const Float2 most = _space.GetDimensions(), size = Float2::Minimize(wanted.Size.ToMM(), most), spare = most - size;
    // With a host 2999.7 wide, a typed 3000 lacks 0.3 and is accepted with the width of the host.
    // A typed 3001 lacks 1.3 and has no place.
    if (const Float2 lacking = wanted.Size.ToMM() - size; std::max(lacking.X, lacking.Y) > rounding) return {};
    // Pushes the opening back into the bounds before the roof is considered. In a face 3000 wide,
    // an opening of 900 has 2100 to spare, so a wanted distance of 2500 becomes 2100.
    const Float2 corner = Float2::Clamp(GetFront(wanted).Minimum, _space.Minimum, _space.Minimum + spare);
    const Front held = Front::FromStartAndDimensions(corner, size);

    Float2 first = Float2::UnitX(), second = Float2::UnitY();  // along the host, and down
    // The direction tried first is the one that gives way. If the distance is to be kept, the
    // opening moves down before it moves along the host.
    if (wanted.KeepsDistance) std::swap(first, second);
    for (const Float2 way : {first, second})
      if (const auto shift = _belowRoof.FindShift(held, way)) return GetPlaceAt(corner + way * *shift, size);
    // Neither direction alone leads to a free place, so both may change now.
    const auto nearest = _belowRoof.FindNearest(held);
    return nearest ? std::optional(GetPlaceAt(nearest->Minimum, size)) : std::nullopt;
  }

  // Moves the opening to the place found for `Wanted`, or leaves it at its present one if there is
  // none. `Present` still describes the state before the move afterwards.
  void Put() {
    const PlaceInHost place = FindPlace(Wanted).value_or(Present);
    Room& room = _context.Framework.Room();
    if (LooksSame(place.Size, Present.Size) && LooksSame(place.MountingHeight, Present.MountingHeight)) {
      // The other command forgets what a low wall hides of the opening.
      const auto binding = BindingExtensions::TryGetParentBinding(*_aperture, room);
      Commit(_context, New<SetApertureRelativeDistanceCommand>(binding, Distance2(place.Along, Distance::Zero)));
    } else {
      // The minimum is the upper corner, as y runs down. The edit keeps the opening's own Scale.Y,
      // since only width and height are measured in the face.
      const Float3 corner = _side.CoordinateSpace.ToGlobalSpace(GetFront(place).Minimum);
      const ApertureEditInfo edit{{place.Size.X, _aperture->Scale.Y, place.Size.Y},
                                  _aperture->FrontHalfCoordinateSpace().MoveTo(corner)};
      Commit(_context, New<ApertureMoveResizeCommand>(room, _aperture, _host, edit, _side.ConstructionFace));
    }
    // This must follow the commit: it records the place that the opening really got together with
    // what was wanted, and the next Typing hands the place it finds to ContinueTyping.
    _context.UiState.TypedOpening.Add(GetPlaceInSide(), Wanted);
  }

 private:
  using Front = SpaceBelowRoof::Front;  // in the plane of the host's face, whose y runs down

  PlaceInSide GetPlaceInSide() const { return {GetPlace(_context, *_aperture), _host, _side.ConstructionFace->Area}; }
  // Mounting height counts up from the lower edge of the face, but y runs down. In a face from 0
  // to 2500, an opening 1200 high at a mounting height of 900 has its foot at 1600 and its corner
  // at 400. GetPlaceAt is the inverse.
  Front GetFront(const PlaceInHost& place) const {
    const Float2 foot(float(_face.MinX()) + place.Along.ToMM(), float(_face.MaxY()) - place.MountingHeight.ToMM());
    const Float2 size = place.Size.ToMM();
    return Front::FromStartAndDimensions(foot - Float2(0, size.Y), size);
  }
  PlaceInHost GetPlaceAt(Float2 corner, Float2 size) const {
    return {Distance::FromMM(corner.X - float(_face.MinX())), Distance::FromMM(float(_face.MaxY()) - corner.Y - size.Y),
            Distance2::FromMM(size)};
  }

  UiCommandContext& _context;
  const Ref<Aperture> _aperture;
  const Ref<Construction> _host;
  const AperturableData _side;
  const Geom2D::Rectangle2D _face;
  const Front _space;  // the bounds of the face, and of an opening that sticks out of it already
  const SpaceBelowRoof _belowRoof;
};

}  // namespace

// `distance` is also a result: it returns where the opening went, which differs from the typed
// value if there was no room. For a host other than a wall nothing is moved.
void ApertureInteractions::SetDistance(UiCommandContext& context, Distance& distance) {
  const auto aperture = context.Framework.SelectionManager->GetSelection<Aperture>();
  const auto host = aperture ? RoomExtensions::GetBoundParent(context.Framework.Room(), *aperture) : nullptr;
  if (!host) throw InvalidOperationError("Aperture was not selected or incorrectly bound!");
  ShowAgain(context.UiState.RightPanel.ApertureTab.ApertureDistance);
  if (!As<Wall>(host)) return;
  MoveTo(context, aperture, distance);
  distance = GetPlace(context, *aperture).Along;
}

void ApertureInteractions::MoveTo(UiCommandContext& context, const Ref<Aperture>& aperture, Distance distance) {
  Typing typing(context, aperture);
  typing.Wanted.Along = distance;
  typing.Wanted.KeepsDistance = typing.Wanted.IsDistanceTyped = true;
  typing.Put();
}

void ApertureInteractions::Center(UiCommandContext& context, const Ref<Aperture>& aperture) {
  Typing typing(context, aperture);
  // Uses the wanted width, which may differ from the present one. In a host of 3000, a width of
  // 900 gives a distance of 1050. This distance isn't typed, so it may give way to the roof.
  typing.Wanted.Along = (typing.GetHostWidth() - typing.Wanted.Size.X) / 2;
  typing.Wanted.KeepsDistance = typing.Wanted.IsDistanceTyped = false;
  typing.Put();
}

void ApertureInteractions::SetMountingHeight(UiCommandContext& context, Distance height) {
  Typing typing(context, SelectedAperture(context));
  typing.Wanted.MountingHeight = height;
  typing.Wanted.KeepsDistance = false;
  // Tries the height before anything is committed. FindPlace can answer with another height, and
  // then the opening stays and the panel gets its present height back.
  const auto place = typing.FindPlace(typing.Wanted);
  if (place && LooksSame(place->MountingHeight, height)) return typing.Put();
  context.UiState.RightPanel.ApertureTab.ApertureMountingHeight.Set(typing.Present.MountingHeight);
}

void ApertureInteractions::SetMountingDepth(UiCommandContext& context, Distance depth) {
  const auto aperture = SelectedAperture(context);
  Commit(context, New<SetApertureMountingDepth>(aperture, depth));
  // Shows the depth that the opening has after the command, not the typed one.
  context.UiState.RightPanel.ApertureTab.ApertureMountingDepth.Set(aperture->DepthInHost());
}

void ApertureInteractions::SetWidthHeight(UiCommandContext& context, Distance2 widthHeight) {
  const auto aperture = SelectedAperture(context);
  ShowAgain(context.UiState.RightPanel.ApertureTab.ApertureWidthHeight);
  constexpr float middle = 0.5f;
  Resize(context, aperture, widthHeight, middle);
}

void ApertureInteractions::Resize(UiCommandContext& context, const Ref<Aperture>& aperture, Distance2 size,
                                  float staying) {
  if (std::min(size.X, size.Y) < Settings::MinimumBlockSize) return RefuseLength(context);
  Typing typing(context, aperture);
  // A typed distance for which there was no room comes back as it was typed.
  if (typing.Wanted.IsDistanceTyped && !LooksSame(typing.Wanted.Along, typing.Present.Along)) staying = 0;
  // Turns a growth from the present size into wanted measures. Growing from 900 to 1100 with
  // `staying` at 0.5 gives a shift of -100, so a distance of 500 becomes 400. A shifted distance
  // no longer counts as typed, or the next resize could hold the left end instead.
  const auto grow = [&](Float2 growth) {
    WantedPlace wanted = typing.Wanted;  // the size that isn't typed can have fractions, like the host that it fills
    if (growth.X != 0) wanted.Size.X = RoundSize(typing.Present.Size.X + Distance::FromMM(growth.X));
    if (growth.Y != 0) wanted.Size.Y = RoundSize(typing.Present.Size.Y + Distance::FromMM(growth.Y));
    const Distance moved = (typing.Wanted.Size.X - wanted.Size.X) * staying;
    wanted.Along += moved;
    if (moved != Distance::Zero) wanted.IsDistanceTyped = false;
    return wanted;
  };
  const auto fits = [&](Float2 growth) { return typing.FindPlace(grow(growth)).has_value(); };
  // The growth is shortened until a place is found, and then goes through `grow` again, so that
  // the distance matches the size that is really used.
  typing.Wanted = grow(ShortenToFit((size - typing.Present.Size).ToMM(), false, fits));
  typing.Put();
}

void ApertureInteractions::SetOpeningDirection(UiCommandContext& context, OpeningDirections direction) {
  Commit(context, New<SetApertureOpeningDirection>(SelectedAperture(context), direction));
}

void ApertureInteractions::SetHingesDirection(UiCommandContext& context, HingesDirections direction) {
  Commit(context, New<SetApertureHingesDirection>(SelectedAperture(context), direction));
}

}  // namespace tessor
