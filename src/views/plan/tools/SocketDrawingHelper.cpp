/*
 * Adds a circle with a diagonal cross for each socket of an object, projected onto the plane in
 * `Space`, which must be set before. Markers add up over several calls until the layer is cleared.
 */
#include "views/plan/tools/SocketDrawingHelper.h"

#include <numbers>

#include "model/elements/RoomObject.h"
#include "model/settings/Settings.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

void SocketDrawingHelper::DrawSockets(const RoomObject& object) {
  // Dividing by the square root of 2 makes the cross end on the circle: radius 10 gives about 7.07
  // along each axis.
  const float radius = Settings::SocketGizmoRadius.ToMM(), side = radius / std::numbers::sqrt2_v<float>;
  const Pen pen{Settings::SocketGizmoColor};
  for (const Ref<Punkt>& socket : RoomObjectDataExtensions::GetSockets(*object.Data)) {
    const Float2 place = Space.Project(PunktExtensions::GetWorldSocketPosition(*socket, object));
    AddItem(MakeDrawable(Pie(place, radius, {Colors::Empty}, pen), ZIndexHint::Gizmo,
                         {New<SocketTag>(socket, Settings::SocketAttachEpsilon)}));
    for (const Float2 diagonal : {Float2(side, side), Float2(side, -side)})
      AddItem(MakeDrawable(Path({place - diagonal, place + diagonal}, pen), ZIndexHint::Gizmo));
  }
}

}  // namespace tessor
