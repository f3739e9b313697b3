#include "engine/ui/ResizeHandle.h"

#include <algorithm>
#include <cmath>

#include "engine/SceneObject.h"

namespace tessor::engine {
namespace {

// Makes one side of a widget longer at its lower or upper end. An anchor of that end moves too.
void Stretch(float& size, float& position, float pivot, bool atLowEnd, float newSize, Edge& low, Edge& high) {
  const float added = newSize - size;
  size = newSize;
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
  _free += Float2(left ? -moved.X : moved.X, bottom ? -moved.Y : moved.Y);

  Float3& position = Target->Object().Position;
  const float width = std::round(std::max(_free.X, float(MinimumWidth)));
  const float height = std::round(std::max(_free.Y, float(MinimumHeight)));
  Stretch(Target->Width, position.X, Target->Pivot.X, left, width, Target->Left, Target->Right);
  Stretch(Target->Height, position.Y, Target->Pivot.Y, bottom, height, Target->Bottom, Target->Top);
  Target->Object().Broadcast("UpdateAnchors");
}

}  // namespace tessor::engine
