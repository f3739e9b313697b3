#include "viewmodel/interactions/coverings/RegionInteractions.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "math/numbers/Range.h"
#include "model/settings/Tolerances.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/plan/region/RegionFrame.h"

namespace tessor {

namespace {

// Centres the selected region on its surface along one axis. `axis` is (1, 0) or (0, 1).
void Center(UiCommandContext& context, const Vector2D& axis) {
  const auto [region, face] =
      SelectedRegion<SurfaceRegion>(context, "Trying to center when there's no region selected");
  if (region == face->BackgroundRegion) return;
  const Room& room = context.Framework.Room();
  const Rectangle2D surface = Surfaces::GetBounds(room, Surfaces::GetSurface(room, face), *face);
  const Vector2D way(surface.CenterX() - region->Transform.OffsetX(), surface.CenterY() - region->Transform.OffsetY());
  const auto move = AffineTransform::CreateTransform(1, 1, 0, {way.X * axis.X, way.Y * axis.Y});
  Commit(context, New<RegionEditCommand>(face, region, move));
}

// An edge of the surface as far as it lies before or behind a side of the region. `direction` leads to that side, along
// one of the region's own axes; the places are measured in it from the middle of the region.
struct EdgePart {
  Range<float> Places;
  bool RunsAlongSide;  // nearly: rooms are out of square
};

std::optional<EdgePart> GetPartAt(const RegionFrame& frame, Float2 direction, const LineSegment& edge) {
  constexpr float slant = 0.4f;                           // the sine of 23°
  constexpr float fromCorner = 2 * Tolerances::Touching;  // what only meets an end of the side lies beside it
  const Float2 along = direction.CwOrt();
  const float half = std::abs(Float2::Dot(frame.Size, along)) / 2;
  Float2 start = frame.ToOwnAxes(edge.Start - frame.Center), end = frame.ToOwnAxes(edge.End - frame.Center);
  if (Float2::Dot(start, along) > Float2::Dot(end, along)) std::swap(start, end);
  const float first = Float2::Dot(start, along), last = Float2::Dot(end, along);
  if (last < fromCorner - half || first > half - fromCorner) return {};

  const auto getPlace = [&](float at) {
    const float share = (at - first) / std::max(last - first, Tolerances::Rounding);
    return Float2::Dot(Float2::Lerp(start, end, std::clamp(share, 0.0f, 1.0f)), direction);
  };
  const auto [least, most] = std::minmax({getPlace(-half), getPlace(half)});
  return EdgePart{{least, most}, std::abs(Float2::Dot(end - start, direction)) < slant * edge.Length()};
}

struct RegionSide {
  float Place;    // in mm from the middle of the region
  bool IsOnEdge;  // of the surface
};

// A rectangle that sticks out of its surface counts only as far as that reaches: people type the size that they see.
RegionSide GetSide(const SurfaceRegion& region, Float2 direction, const std::vector<LineSegment>& edges) {
  const RegionFrame frame(region.Transform);
  const float place = std::abs(Float2::Dot(frame.Size, direction)) / 2;
  float reach = -place;
  bool isOnEdge = false;
  for (const LineSegment& edge : edges)
    if (const auto part = GetPartAt(frame, direction, edge)) {
      const auto& [least, most] = part->Places;
      reach = std::max(reach, most);
      isOnEdge |= part->RunsAlongSide && least - Tolerances::Touching < place && place < most + Tolerances::Touching;
    }
  const bool sticksOut = reach > -place && reach < place;
  if (sticksOut && region.OriginalArea.InverseTransform(region.Transform).IsRectangular()) return {reach, true};
  return {place, isOnEdge};
}

// 1 for a direction that leads up, -1 for one that leads down, 0 on the floor and askew.
int GetRise(Float2 direction, const CoordinateSpace2d& plane) {
  constexpr float diagonal = 0.71f;
  const Float2 upwards(plane.DirectionX.Z, plane.DirectionY.Z);
  const float rise = Float2::Dot(direction, upwards), least = diagonal * upwards.Length();
  return (rise > least) - (rise < -least);
}

// How far the middle of the region moves along `axis`, one of its own, when it gets another size there. A side on an
// edge of the surface stays there. If both are or none is, the underside stays, and on the floor the middle.
float GetShift(const SurfaceRegion& region, Float2 axis, float size, const CoordinateSpace2d& plane,
               const std::vector<LineSegment>& edges) {
  const RegionFrame frame(region.Transform);
  if (std::abs(size - Float2::Dot(frame.Size, axis)) < Tolerances::Rounding) return 0;
  const RegionSide first = GetSide(region, -axis, edges), last = GetSide(region, axis, edges);
  const int rise = GetRise(frame.FromOwnAxes(axis), plane);
  const bool isOnOneEdge = first.IsOnEdge != last.IsOnEdge;
  if (isOnOneEdge ? first.IsOnEdge : rise > 0) return size / 2 - first.Place;
  if (isOnOneEdge ? last.IsOnEdge : rise < 0) return last.Place - size / 2;
  return (last.Place - first.Place) / 2;  // the middle of what is seen
}

}  // namespace

void RegionInteractions::ToggleRectangle(UiCommandContext& context) {
  if (context.UiState.RightPanel.RegionTab.DrawRectangularRegionButtonHeld())
    UHelper::SetRegionEditModeTool(context);
  else
    UHelper::SetRectangularRegionCreateTool(context);
}

void RegionInteractions::ToggleEllipse(UiCommandContext& context) {
  if (context.UiState.RightPanel.RegionTab.DrawEllipseRegionButtonHeld())
    UHelper::SetRegionEditModeTool(context);
  else
    UHelper::SetEllipseRegionCreateTool(context);
}

void RegionInteractions::SetDimensions(UiCommandContext& context, Distance2 size) {
  const auto [region, face] = SelectedRegion<SurfaceRegion>(context, "Trying to edit unselected region!");
  const auto edges = Surfaces::GetEdges(Surfaces::GetSurface(context.Framework.Room(), face), *face);
  const CoordinateSpace2d& plane = *face->CoordinateSpace;
  const Float2 shift(GetShift(*region, Float2::UnitX(), size.X.ToMM(), plane, edges),
                     GetShift(*region, Float2::UnitY(), size.Y.ToMM(), plane, edges));
  const AffineTransform& present = region->Transform;
  const auto resize =
      AffineTransform::CreateTransform(size.X.ToMM() / present.Width(), size.Y.ToMM() / present.Height(), 0,
                                       Geom2D::Vector2D(RegionFrame(present).FromOwnAxes(shift)));
  Commit(context, New<RegionEditCommand>(face, region, resize));
}

void RegionInteractions::BringToFront(UiCommandContext& context) {
  const auto [region, face] = SelectedRegion<SurfaceRegion>(context, "Trying to bring an unselected region to front");
  if (region == face->BackgroundRegion) throw InvalidOperationError("Background region cannot be brought to front!");
  Commit(context, New<BringRegionToFrontCommand>(face, region));
}

void RegionInteractions::CenterHorizontally(UiCommandContext& context) { Center(context, {1, 0}); }
void RegionInteractions::CenterVertically(UiCommandContext& context) { Center(context, {0, 1}); }

void RegionInteractions::SetTextureAngle(UiCommandContext& context, Angle angle) {
  const auto [region, face] =
      SelectedRegion<TexturedSurfaceRegion>(context, "Trying to set texturing angle for a non-textured region");
  Commit(context, TilingHelper::ChangeSurface(context.Framework.Room(), face, region, [&](auto& other, auto& texture) {
           return New<SetTexturedRegionTexturingAngle>(other, texture, angle);
         }));
}

void RegionInteractions::SetTextureOffset(UiCommandContext& context, Distance2 offset) {
  const auto [region, face] =
      SelectedRegion<TexturedSurfaceRegion>(context, "Trying to set offset for a non-textured region");
  Commit(context, New<SetRegionOffsetPointCommand>(face, region, offset));
}

void RegionInteractions::SetTextureSize(UiCommandContext& context, Distance2 size) {
  const auto [region, face] =
      SelectedRegion<TexturedSurfaceRegion>(context, "Trying to set texture size for a non-textured region");
  Commit(context, TilingHelper::ChangeSurface(context.Framework.Room(), face, region, [&](auto& other, auto& texture) {
           return New<SetTexturedRegionTextureSize>(other, texture, size);
         }));
}

}  // namespace tessor
