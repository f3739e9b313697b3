#include "views/wallfloor/WallSwitchingBehavior.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"

namespace tessor {

Range<float> IShownWall::ShownWidth() const { return {0, WallExtensions::Length(*Wall()).ToMM()}; }

void WallSwitchingBehavior::OnActivate() {
  SubscribeTo(*this, ShownWall().WallChanged(), [this] { OnWallChanged(); });
  SubscribeTo(*this, Context().UpdatesManager().RoomChanged(), [this] { DrawArrows(); });
  OnWallChanged();
}

void WallSwitchingBehavior::OnDeactivate() {
  PushEvent(NavigationViewWallChangedNotificationEvent({}));
  ToolBehaviorBase2D::OnDeactivate();
}

void WallSwitchingBehavior::OnWallChanged() {
  DrawArrows();
  PushEvent(NavigationViewWallChangedNotificationEvent(ShownWall().Wall()));
}

void WallSwitchingBehavior::DrawArrows() {
  _arrows->Clear();
  const auto wall = ShownWall().Wall();
  if (!wall) return;
  // The arrows stand beside the wall's full rectangle, ignoring slopes. An invisible diagonal makes `FrameAll` fit that
  // whole rectangle, so that the arrows keep their height on the screen from wall to wall, also in an attic.
  const Range<float> width = ShownWall().ShownWidth();
  const BoundingBoxN<Float2> bounds({width.Min, 0}, {width.Max, Context().Room().WallHeight.ToMM()});
  _arrows->AddItem(MakeDrawable(Path({bounds.Minimum, bounds.Maximum}, {Colors::Empty, 0}), ZIndexHint::Gizmo));
  // The gap clears the dimension lines beside the wall. These have a fixed size on the screen, so a larger wall needs
  // more.
  const float gap = 75 + std::max(Width(bounds), Height(bounds)) / 8;  // mm
  const Float2 toSide(Width(bounds) / 2 + gap, 0);
  AddArrow(WallIterationType::Left, bounds.GetCenter() - toSide);
  AddArrow(WallIterationType::Right, bounds.GetCenter() + toSide);
}

void WallSwitchingBehavior::AddArrow(WallIterationType type, Float2 location) {
  constexpr Float2 ToTheLeft[] = {{-0.5f, 0}, {0.3f, -0.8f}, {0.5f, -0.8f}, {-0.3f, 0}, {0.5f, 0.8f}, {0.3f, 0.8f}};
  const float size = type == WallIterationType::Left ? 150 : -150;  // mm; the negative size turns the arrow by 180°
  std::vector<Float2> arrow;
  for (const Float2 corner : ToTheLeft) arrow.push_back(location + corner * size);
  const auto box = GetPolygon(BoundingBoxN<Float2>::FromPoints(arrow));
  const Float4 color = Settings::WallSwitchingArrowColor;
  _arrows->AddItem(
      MakeDrawable(PolygonShape(std::move(arrow), {color}, {color, 0}), ZIndexHint::Gizmo, {New<SwitchingArrowTag>()}));
  _arrows->AddItem(MakeDrawable(PolygonShape({box.begin(), box.end()}, {Colors::Empty}, {Colors::Empty}),
                                ZIndexHint::Gizmo, {New<SwitchingArrowHitboxTag>(type)}));
}

void WallSwitchingBehavior::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left) && !Context().IsSelectionLocked) TrySwitchWall(View());
}

void WallSwitchingBehavior::OnTap(const TouchEvent&) {
  if (!Context().IsSelectionLocked && !Context().IsOneFingerOffsetLocked) TrySwitchWall(View());
}

bool WallSwitchingBehavior::TrySwitchWall(View2DBase& view) {
  const auto arrow = HitTestResultExtensions::FindShapeWithTag(view.HitTestResults2D, typeid(SwitchingArrowHitboxTag));
  if (!arrow) return false;
  const WallIterationType type = arrow->Tags.FindTagOfType<SwitchingArrowHitboxTag>()->Type;
  view.ToolManager().EventBus.PushEvent(NextPreviousWallChangeEvent(type));
  return true;
}

}  // namespace tessor
