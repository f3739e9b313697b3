#pragma once
#include <string>
#include <typeindex>
#include <utility>
#include <vector>

#include "math/measurements/Distance.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float3.h"
#include "utility/EventBus.h"
#include "utility/FixedName.h"
#include "utility/Ref.h"

// The events that behaviours and panels send each other over the `EventBus` of a view.
namespace tessor {

class Camera;
enum class WallIterationType;
struct Aperture;
struct Mural;
struct RoofBevel;
struct RoomObject;
struct SurfaceRegion;
struct TiledSurfaceRegion;
struct Wall;

template <FixedName Text, class T, class Base = IEvent>
struct ItemEvent : Base {
  explicit ItemEvent(T item) : Item(std::move(item)) {}
  T Item;
};

// A placing tool has finished. The event carries the placed element, or null if the tool was cancelled.
namespace CrossBehaviorInteractionEvents {
using AperturePlacedBehaviorDeactivateEvent = ItemEvent<"AperturePlacedBehaviorDeactivateEvent", Ref<Aperture>>;
using MuralPlaceBehaviorDeactivateEvent = ItemEvent<"MuralPlaceBehaviorDeactivateEvent", Ref<Mural>>;
using RoofBevelPlaceBehaviorDeactivateEvent = ItemEvent<"RoofBevelPlaceBehaviorDeactivateEvent", Ref<RoofBevel>>;
using RoomObjectPlaceBehaviorDeactivateEvent = ItemEvent<"RoomObjectPlaceBehaviorDeactivateEvent", Ref<RoomObject>>;
using RegionCreateBehaviorDeactivateEvent = ItemEvent<"RegionCreateBehaviorDeactivateEvent", Ref<SurfaceRegion>>;
using RegionAssignBehaviorDeactivateEvent = ItemEvent<"RegionAssignBehaviorDeactivateEvent", Ref<SurfaceRegion>>;
using GroutColorAssignBehaviorDeactivateEvent =
    ItemEvent<"GroutColorAssignBehaviorDeactivateEvent", Ref<TiledSurfaceRegion>>;
}  // namespace CrossBehaviorInteractionEvents

// Drawing and editing walls
struct RoomClosedEvent : IEvent {};                     // the outline is complete
struct WallDrawingBehaviorDeactivateEvent : IEvent {};  // drawing ended with the outline still open
// The wall drawing tool reports the length of the wall being drawn, for the panel's length field.
using WallLengthChangeKeyboardInputEvent = ItemEvent<"WallLengthChangeKeyboardInputEvent", Distance>;
// A length entered in the panel, which the wall drawing tool gives to the wall being drawn.
using WallLengthInputChangeEvent = ItemEvent<"WallLengthInputChangeEvent", Distance>;
// An entered length couldn't be used. The event carries the reason, as a text for the user.
using WallLengthRefusedEvent = ItemEvent<"WallLengthRefusedEvent", std::string>;
struct WallLengthUnreadableEvent : IEvent {};  // what the user typed is no length
// Names the sizes of walls that had to change as the room was closed. The text is empty if there are none.
using WallsAdjustedEvent = ItemEvent<"WallsAdjustedEvent", std::string>;
using WallThicknessInputChangeEvent = ItemEvent<"WallThicknessInputChangeEvent", Distance>;
using OrthogonalModeChangeEvent = ItemEvent<"OrthogonalModeChangeEvent", bool>;
using NextPreviousWallChangeEvent = ItemEvent<"NextPreviousWallChangeEvent", WallIterationType>;

// Tools and tiles
struct NoRoomEvent : IEvent {};        // a new element fits nowhere in the room
struct NoRoomAtWallEvent : IEvent {};  // a new element fits nowhere at the wall that the elevation shows
using FreeMovementModeChangeEvent = ItemEvent<"FreeMovementModeChangeEvent", bool>;  // true: nothing is constrained
// Carries the types of the behaviours that make up the new tool.
using ToolChangeEvent = ItemEvent<"ToolChangeEvent", std::vector<std::type_index>>;
using DrawTilesInFloorOrWallView = ItemEvent<"DrawTilesInFloorOrWallView", bool>;
using ThreeDViewPickFilterChangeEvent =
    ItemEvent<"ThreeDViewPickFilterChangeEvent", std::vector<std::type_index>>;  // the selectable types in 3D

// The small plan beside the 3D view, and the 3D camera that it shows
using NavigationViewWallChangedNotificationEvent =
    ItemEvent<"NavigationViewWallChangedNotificationEvent", Ref<Wall>>;  // the active wall, or none
struct NavigationViewShowCameraMarkerEvent : IEvent {};
struct NavigationViewHideCameraMarkerEvent : IEvent {};
struct NavigationViewCameraChangedEventBase : IEvent {};
using NavigationViewCameraChangedEvent =
    ItemEvent<"NavigationViewCameraChangedEvent", Ref<Camera>, NavigationViewCameraChangedEventBase>;
using NavigationViewCameraMoveEvent =
    ItemEvent<"NavigationViewCameraMoveEvent", Float3, NavigationViewCameraChangedEventBase>;  // the new position
using NavigationViewCameraPanChangeEvent =
    ItemEvent<"NavigationViewCameraPanChangeEvent", Angle, NavigationViewCameraChangedEventBase>;  // the new pan

// Not used by the planner:
struct WallDrawingBehaviorResetEvent : IEvent {};         // restarts the wall drawing tool
struct NavigationViewToolChangeRequestEvent : IEvent {};  // installs the editing tool of the selection
template <class T>
using HoveredEvent = ItemEvent<"HoveredEvent", Ref<T>>;

}  // namespace tessor
