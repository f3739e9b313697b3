/*
 * Applies a value typed into a dimension line to whatever is selected. `Edit` bundles its
 * arguments into a `TypedDimension` and picks a branch by the type of the selection. The `Adjust`
 * overloads then either shift the element, for a relative value, or resize it. The typed distance
 * travels by reference throughout, so a size raised to its minimum also changes the caller's
 * value. The command's `Init` and `SerializeData` add the measured length as text to recordings
 * and read it back from there if the number is absent.
 */
#include "viewmodel/interactions/elements/DimensionInteractions.h"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "model/derived/ApertureBinding.h"
#include "model/derived/MuralHelper.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"
#include "model/text/DistanceParser.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/elements/ApertureInteractions.h"
#include "viewmodel/interactions/elements/BoxInteractions.h"
#include "viewmodel/interactions/elements/WallInteractions.h"
#include "views/base/Events.h"

namespace tessor {

namespace {

// A value that was typed into a dimension line: the size of an element, or its distance from something else.
struct TypedDimension {
  Float2 Direction;   // the element moves this way when the value becomes smaller
  Distance Measured;  // before
  EditType Type;
  // Refers to the caller's variable, so a `TypedDimension` must not outlive the call to `Edit`.
  Distance& Value;

  // The shift in millimetres. With 1000 measured and 800 typed it is 200 along `Direction`; with
  // 1300 typed it is -300, so the element moves the other way.
  Float2 Move() const { return Direction.Normalize() * (Measured - Value).ToMM(); }
  // Although const, this writes through the reference: the caller's distance is raised to
  // `smallest` as well.
  Distance LimitSize(Distance smallest) const { return Value = std::max(Value, smallest); }
};

// Tells which side of the box a line measures by comparing it with the top edge, in either sense,
// as a line may run both ways. The direction must be normalised, or the comparison fails for a
// parallel line too.
bool IsWidth(const BoxObjectPositionInfo& box, Float2 direction) {
  using BoxObjectPositionInfoExtensions::Get2DKeyPointLocation;
  const Float2 width =
      Get2DKeyPointLocation(box, KeyPoint::TopLeft).DirectionTo(Get2DKeyPointLocation(box, KeyPoint::TopRight));
  constexpr float epsilon = 0.001f;
  return direction.EpsilonEquals(width, epsilon) || direction.EpsilonEquals(-width, epsilon);
}

template <class T>
void Adjust(UiCommandContext& context, const Ref<T>& item, const TypedDimension& typed) {
  const BoxObjectPositionInfo& box = *item->Position;
  // A distance from something else moves the box in the plan only; its height above the floor
  // stays.
  if (typed.Type == EditType::Relative)
    return BoxInteractions::Move(context, item,
                                 box.Location + Distance3(Distance2::FromMM(typed.Move()), Distance::Zero));
  // Starts from the present size so that only the measured side changes. A direction that isn't
  // the width counts as `Y`.
  Distance3 size = box.Scale;
  (IsWidth(box, typed.Direction.Normalize()) ? size.X : size.Y) = typed.LimitSize(Settings::MinimumDimensionSize);
  BoxInteractions::Reshape(context, item, size, box.Rotation);
}

void Adjust(UiCommandContext& context, const Ref<Aperture>& aperture, const TypedDimension& typed) {
  if (typed.Type == EditType::Relative) {
    // An aperture can only slide along its host, so the shift is projected onto that direction. A
    // shift of 200 against `along` gives -200, and one at right angles to it gives 0.
    const Float2 along = aperture->FrontHalfCoordinateSpace().DirectionY.XY();
    const Distance present = BindingHelper::GetPlaceInHost(*aperture, context.Framework.Room()).Along;
    const Distance way = Distance::FromMM(Float2::Dot(typed.Move(), along));
    return ApertureInteractions::MoveTo(context, aperture, present + way);
  }
  constexpr float leftEnd = 0;
  const Distance width = typed.LimitSize(Settings::MinimumBlockSize);
  ApertureInteractions::Resize(context, aperture, {width, aperture->Scale.Z}, leftEnd);
}

}  // namespace

void DimensionInteractions::Edit(UiCommandContext& context, Float2 direction, Distance measured, EditType editType,
                                 Distance& distance) {
  const TypedDimension typed{direction, measured, editType, distance};
  const auto selection = context.Framework.SelectionManager->Selection();
  // Without a selection, the length can only be meant for a wall that is being drawn.
  if (!selection) {
    if (Has(context.UiState.ActiveViewType, ViewType::WallDrawingView))
      UHelper::TellTools(context, WallLengthInputChangeEvent(distance));
  } else if (As<Wall>(selection)) {
    WallInteractions::SetLength(context, distance);
  } else if (const auto block = As<Block>(selection)) {
    // `Mural` is named because `T` would otherwise be deduced from the block's own type, while
    // `BoxInteractions` works on `Mural` or `RoomObject`.
    Adjust<Mural>(context, block, typed);
  } else if (const auto object = As<RoomObject>(selection)) {
    // A resized object would no longer fit into its casing.
    if (editType == EditType::Self && MuralHelper::HasCasing(*object, context.Framework.Room())) return;
    Adjust(context, object, typed);
  } else if (const auto aperture = As<Aperture>(selection)) {
    Adjust(context, aperture, typed);
  }
}

void UOnDimensionEditedCommand::Init(const nlohmann::ordered_json& data) {
  nlohmann::ordered_json complete = data;
  std::string text;
  // The number is parsed from the text and added to a copy under the usual key, so the base class
  // reads old and new recordings alike.
  if (!data.contains("objectMeasured")) {
    ReadValue(data, "objectText", text);
    WriteValue(complete, "objectMeasured", DistanceParser::Parse(text));
  }
  Interaction::Init(complete);
}

void UOnDimensionEditedCommand::SerializeData(nlohmann::ordered_json& data) const {
  Interaction::SerializeData(data);
  // Index 1 is the measured length, the second of the keys in the command's declaration.
  // Reordering those keys would write the wrong value here.
  WriteValue(data, "objectText", DistanceFormatter::GetCurrentUnitsDimensionString(std::get<1>(_values), false));
}

}  // namespace tessor
