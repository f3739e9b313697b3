#include "viewmodel/interactions/coverings/RegionInteractions.h"

#include <algorithm>
#include <cmath>

#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "geometry/Convert.h"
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

// Whether a side of the region, which is given in half widths and half heights from its middle, lies on an edge.
bool LiesOnEdge(const RegionFrame& frame, Float2 side, const Geom2D::Line2DCollection& edges) {
  const int across = side.X == 0, along = 1 - across;
  const float place = side[across] * frame.Size[across] / 2, half = frame.Size[along] / 2;
  return std::ranges::any_of(edges, [&](const Geom2D::Line2D& edge) {
    const Float2 a = frame.ToOwnAxes(ToZelcraftPoint(edge.GetP1()) - frame.Center);
    const Float2 b = frame.ToOwnAxes(ToZelcraftPoint(edge.GetP2()) - frame.Center);
    const auto [least, most] = std::minmax({a[along], b[along]});
    return std::abs(a[across] - place) < Tolerances::Touching && std::abs(b[across] - place) < Tolerances::Touching &&
           std::min(most, half) - std::max(least, -half) > Tolerances::Touching;
  });
}

// Which part of the region stays in its place when it gets another size along `axis`, one of its own: its first side,
// its last one or its middle, as -1, 1 or 0. A side on an edge of the surface stays there. If both are or none is, the
// underside stays on whatever stands upright.
float GetPartToKeep(const RegionFrame& frame, Float2 axis, const ConstructionFace& face,
                    const Geom2D::Line2DCollection& edges) {
  const bool isFirstOnEdge = LiesOnEdge(frame, -axis, edges), isLastOnEdge = LiesOnEdge(frame, axis, edges);
  if (isFirstOnEdge != isLastOnEdge) return isFirstOnEdge ? -1 : 1;
  const CoordinateSpace2d& plane = *face.CoordinateSpace;
  const Float2 upwards(plane.DirectionX.Z, plane.DirectionY.Z);
  const float rise = Float2::Dot(frame.FromOwnAxes(axis), upwards);
  constexpr float diagonal = 0.71f;
  return std::abs(rise) <= diagonal * upwards.Length() ? 0.f : rise > 0 ? -1.f : 1.f;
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
  const AffineTransform& present = region->Transform;
  const RegionFrame frame(present);
  const auto edges = Surfaces::GetEdges(Surfaces::GetSurface(context.Framework.Room(), face), *face);
  const Float2 kept(GetPartToKeep(frame, Float2::UnitX(), *face, edges),
                    GetPartToKeep(frame, Float2::UnitY(), *face, edges));
  const Float2 shift = frame.FromOwnAxes(Float2::Modulate(kept, frame.Size - size.ToMM()) / 2);
  const auto resize = AffineTransform::CreateTransform(size.X.ToMM() / present.Width(),
                                                       size.Y.ToMM() / present.Height(), 0, Geom2D::Vector2D(shift));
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
