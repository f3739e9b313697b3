/*
 * Edits the placement, stacking order and texture of the selected region, and switches the drawing
 * tools for new regions. The edits fetch the region together with its face and commit commands for
 * them, so they can be undone. Since a surface may consist of several faces, centring, resizing
 * and bringing to front first look at the whole surface around that face. Resizing also keeps a
 * record in the UI state, which links one typed size to the next.
 */
#include "viewmodel/interactions/coverings/RegionInteractions.h"

#include "commands/coverings/RegionCommands.h"
#include "commands/coverings/TilingHelper.h"
#include "utility/EnumerableExtensions.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/coverings/SeenRegion.h"

namespace tessor {

namespace {

// Centres the selected region on its surface along one axis. `axis` is (1, 0) or (0, 1).
void Center(UiCommandContext& context, const Vector2D& axis) {
  const auto [region, face] =
      SelectedRegion<SurfaceRegion>(context, "Trying to center when there's no region selected");
  // A background region stays where it is, and no command is committed.
  if (region == face->BackgroundRegion) return;
  const Room& room = context.Framework.Room();
  const Rectangle2D surface = Surfaces::GetBounds(room, Surfaces::GetSurface(room, face), *face);
  // With the surface's centre at (1500, 1200) and the region's at (400, 300), the way is (1100,
  // 900). The axis (1, 0) then leaves a move of (1100, 0).
  const Vector2D way(surface.CenterX() - region->Transform.OffsetX(), surface.CenterY() - region->Transform.OffsetY());
  const auto move = AffineTransform::CreateTransform(1, 1, 0, {way.X * axis.X, way.Y * axis.Y});
  Commit(context, New<RegionEditCommand>(face, region, move));
}

// Moves a region to another face of its surface, on top of the regions there.
void MoveToFace(UiCommandContext& context, const Ref<SurfaceRegion>& region, const Ref<ConstructionFace>& from,
                const Ref<ConstructionFace>& to) {
  // The carried region is a separate one, made for the other face. It therefore also has to take
  // over the selection from `region`, which is detached.
  const Ref<SurfaceRegion> carried = Surfaces::Carry(region, *from, *to);
  const auto commands = New<CompositeCommand>();  // as one, so that an error can't leave the region on neither face
  commands->Add(New<DetachRegionCommand>(from, region));
  commands->Add(New<CreateRegionCommand>(*context.Framework.SelectionManager, carried, to, false));
  CommitWithSelection(context.Framework, region, carried, [&](UndoStep& step) { step.Do(commands); });
}

}  // namespace

void RegionInteractions::ToggleRectangle(UiCommandContext& context) {
  // A click while the button is held leaves drawing and returns to the tool for editing regions.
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
  const Room& room = context.Framework.Room();
  // Reads the region's placement and the corners of its surface at the time of the call. It is
  // called once before the edit and once after it, and has to give the new placement the second
  // time.
  const auto getPlace = [&, &region = region, &face = face] {
    const auto edges = Surfaces::GetEdges(Surfaces::GetSurface(room, face), *face);
    return std::pair<RegionPlacement, std::vector<Float2>>(*region, SelectArray(edges, &LineSegment::Start));
  };
  const auto before = As<SurfaceRegion>(region->Clone());
  // Overwrites only the placement of the clone, with the one that ContinueTyping gives for this
  // typing. The cast keeps the rest of the clone as it is.
  static_cast<RegionPlacement&>(*before) = context.UiState.TypedAreas.ContinueTyping(region, getPlace()).first;
  const SeenRegion seen(room, face, *before);
  RegionTabStates& fields = context.UiState.RightPanel.RegionTab;
  // A size for which there is no room may change nothing.
  for (auto* field : {&fields.WidthValue, &fields.HeightValue}) ShowAgain(*field);
  // The change from Resize is relative to `before`, on which `seen` was measured, so the command
  // needs that same placement as its start.
  Commit(context, New<RegionEditCommand>(face, region, seen.Resize(size), before));
  // Has to follow the commit, so that the next ContinueTyping can compare with the placement that
  // this edit led to.
  context.UiState.TypedAreas.Add(getPlace());
}

void RegionInteractions::BringToFront(UiCommandContext& context) {
  const auto [region, face] = SelectedRegion<SurfaceRegion>(context, "Trying to bring an unselected region to front");
  if (region == face->BackgroundRegion) throw InvalidOperationError("Background region cannot be brought to front!");
  // The region may have to change faces to come out on top. If the surface offers its present
  // face, a change of order there is enough.
  const Ref<ConstructionFace> top =
      Surfaces::GetFaceForTop(Surfaces::GetSurface(context.Framework.Room(), face), region->OriginalArea, face);
  if (top == face)
    Commit(context, New<BringRegionToFrontCommand>(face, region));
  else
    MoveToFace(context, region, face, top);
}

void RegionInteractions::CenterHorizontally(UiCommandContext& context) { Center(context, {1, 0}); }
void RegionInteractions::CenterVertically(UiCommandContext& context) { Center(context, {0, 1}); }

void RegionInteractions::SetTextureAngle(UiCommandContext& context, Angle angle) {
  const auto [region, face] =
      SelectedRegion<TexturedSurfaceRegion>(context, "Trying to set texturing angle for a non-textured region");
  // Builds one command for each face and region that ChangeSurface hands over, so the angle isn't
  // limited to the selected face.
  Commit(context, TilingHelper::ChangeSurface(context.Framework.Room(), face, region, [&](auto& other, auto& texture) {
           return New<SetTexturedRegionTexturingAngle>(other, texture, angle);
         }));
}

void RegionInteractions::SetTextureOffset(UiCommandContext& context, Distance2 offset) {
  const auto [region, face] =
      SelectedRegion<TexturedSurfaceRegion>(context, "Trying to set offset for a non-textured region");
  // Unlike the angle and the size, the offset is set on the selected region alone.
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
