/*
 * Resizes a target widget while its grip is dragged. Each drag step converts pixels to interface
 * units, adds them to an unclamped size, clamps a copy of that to the minimum and the parent's
 * room, and moves only the edges on the grip's side. OnDragStart has to run before OnDrag, since
 * it loads the unclamped size from the target.
 */
#include "engine/ui/ResizeHandle.h"

#include <algorithm>
#include <cmath>

#include "engine/SceneObject.h"

namespace tessor::engine {
namespace {

// Resizes a widget along one axis by moving its low or its high edge. If that edge is anchored, its offset follows.
void Stretch(float& size, float& position, float pivot, bool atLowEnd, float newSize, Edge& low, Edge& high) {
  const float added = newSize - size;
  size = newSize;
  // Position is where the pivot lies, so it shifts by the pivot's share of the growth to keep the
  // opposite edge still. With pivot 0.25, growing from 100 to 140 at the high end moves it by 10,
  // and the low edge stays 25 below the old position.
  position += atLowEnd ? -(1 - pivot) * added : pivot * added;
  Edge& edge = atLowEnd ? low : high;
  if (edge.Target) edge.Offset += int(std::lround(atLowEnd ? -added : added));
}

}  // namespace

void ResizeHandle::OnDragStart() {
  if (Target) _free = {Target->Width, Target->Height};
  Began.Raise();
}

void ResizeHandle::OnDrag(Float2 pixels) {
  const UiRoot* root = Object().Above<UiRoot>();
  if (!Target || !root) return;
  const Float2 fromCentre =
      root->ToSpace(Target->Object(), Object().Get<Widget>()->ScreenRect().Centre()) - Target->LocalRect().Centre();
  const bool left = fromCentre.X < 0, bottom = fromCentre.Y < 0;
  const Float2 moved = pixels * root->UnitsPerPixel();
  // This sum stays unclamped, so after overshooting a limit the pointer must come back to it
  // before the edge moves again.
  _free += Float2(left ? -moved.X : moved.X, bottom ? -moved.Y : moved.Y);

  const SceneObject& parent = *Target->Object().Parent();
  const Rect now = Target->RectIn(parent), room = parent.Get<Widget>()->LocalRect();
  const float widest = (left ? now.X + now.Width - room.X : room.X + room.Width - now.X) - float(Margin);
  const float highest = (bottom ? now.Y + now.Height - room.Y : room.Y + room.Height - now.Y) - float(Margin);
  // The minimum is applied last and wins if the parent has less room than that.
  const float width = std::round(std::max(std::min(_free.X, widest), float(MinimumWidth)));
  const float height = std::round(std::max(std::min(_free.Y, highest), float(MinimumHeight)));
  Float3& position = Target->Object().Position;
  Stretch(Target->Width, position.X, Target->Pivot.X, left, width, Target->Left, Target->Right);
  Stretch(Target->Height, position.Y, Target->Pivot.Y, bottom, height, Target->Bottom, Target->Top);
  Target->Object().Broadcast("UpdateAnchors");
}

}  // namespace tessor::engine
