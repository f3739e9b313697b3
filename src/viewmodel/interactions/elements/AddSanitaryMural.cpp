/*
 * Builds a casing around the selected room object from data that is looked up by the brand and
 * object IDs in its metadata. The casing is built at once if that data is already there, and
 * otherwise when its download finishes. Its outline is placed in the plan, cut to the floor that
 * is still free, and turned back into the casing's own coordinates, in which the new mural is
 * described. Creating the mural and binding it to the object form one undo step.
 */
#include "catalogue/resources/ResourceDownloadManager.h"
#include "catalogue/resources/ResourcesProvider.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/MuralCommands.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/elements/BoxInteractions.h"
#include "viewmodel/interactions/sidebrowser/SidebrowserPopulation.h"

namespace tessor {

namespace {

// Clips an outline in the plan to the floor, and subtracts the murals that reach below `height`.
Area CutToFreeFloor(Area outline, Distance height, const Room& room) {
  const std::vector<Float2> floor = FloorExtensions::GetInnerFloorPolygon(room);
  // Fewer than three points enclose nothing. The empty area makes Build show its message instead
  // of creating a mural.
  if (floor.size() < 3) return {};
  outline.Intersect(Geom2D::AreaTools::FromPolygonPoints(floor));
  // Location.Z is the middle of a mural. One of height 1000 at 1500 begins at 1000, so it leaves
  // room for a casing 900 high and is not subtracted.
  for (const Ref<Mural>& mural : room.Murals)
    if (mural->Position->Location.Z - mural->Position->Scale.Z / 2 < height)
      outline.Subtract(MuralHelper::GetFloorViewDrawableArea(*mural));
  return Geom2D::AreaTools::RemoveHairlines(outline, 0.1);  // rounding leaves some along murals in line
}

// Builds the casing that the catalogue describes around an object, stretched as much as the object was resized. It
// stands on the floor, also if the object doesn't.
void Build(UiCommandContext& context, const Ref<RoomObject>& object, const SaniMuralingData& casing) {
  Room& room = context.Framework.Room();
  const BoxObjectPositionInfo& box = *object->Position;
  const Float3 scale = RoomObjectExtensions::GetStretching(object->Data->Dimensions, box.Scale);
  const Float2 center = box.Location.XY().ToMM();
  const auto placement =
      AffineTransform::CreateTransform(scale.X, scale.Y, box.Rotation.ToRadians(), Vector2D(center.X, center.Y));
  // The top of the casing, measured from the floor: an object 400 high with its middle at 600
  // begins at 400, and an unstretched casing of 1000 then ends at 1400. The position below uses
  // half of this as its middle, so the casing reaches down to 0.
  const Distance height = box.Location.Z - box.Scale.Z / 2 + casing.MuralHeight * scale.Z;
  const Area free = CutToFreeFloor(casing.SanitaryMuralOuterArea.Transform(placement), height, room);
  if (free.IsEmpty() || height < Settings::MinimumBlockSize)
    return ShowMessage(context, "CORE_MESSAGEBOX_NO_CASING_TITLE", "CORE_MESSAGEBOX_NO_ROOM_FOR_CASING_TEXT");

  // The inverse also takes out the stretching, so it has to be multiplied in again for the size:
  // bounds 800 wide at a scale of 1.5 give 1200.
  const Area outline = free.InverseTransform(placement);
  const auto bounds = outline.GetBounds();
  const Distance3 size(Distance2::FromMM(scale.X * float(bounds.Width), scale.Y * float(bounds.Height)), height);
  const BoxObjectPositionInfo place{{box.Location.XY(), height / 2}, box.Rotation, size};
  const auto text = [](const char* english) { return MultilingualStringContainer(english); };
  const auto metadata = New<MuralMetadata>(text("SanitaryMural"), "6", text("Orvane"));
  const auto create = New<CreateSanitaryMuralCommand>(room, outline, casing.SanitaryMuralInnerCutoutArea, 20, 40,
                                                      casing.MuralHeight.ToMM(), true, place, metadata);
  UndoStep step(*context.Framework.CommandsAcceptor);
  // The mural must be created first, because the binding command takes it from `create`.
  step.Do(create);
  step.Do(BindingHelper::TryMakeSanitaryMuralBindingCommand(room, object, create->NewSanitaryMural));
  step.Commit();
}

}  // namespace

void BoxInteractions::AddSanitaryMural(UiCommandContext& context) {
  const auto object = Selected<RoomObject>(context, "Trying to add sani muraling to non-room object");
  const auto provider = context.Framework.ResourceDownloadManager->MakeResourceProvider();
  const auto& metadata = *object->Data->Metadata;
  const auto token = provider->StartLoadingSaniMuralingData({metadata.BrandID, metadata.ObjectID});
  // The callback holds the object, but only a plain pointer to the data: a token that owned itself
  // through its own handler would never be released. Keep() below holds on to the token while the
  // download runs.
  const auto build = [&context, object, data = token.get()] {
    // The object can have been deleted while its data was on the way.
    if (RoomExtensions::Contains(context.Framework.Room(), *object))
      Build(context, object, ResultOf<SaniMuralingData>(*data));
  };
  if (token->IsDownloaded()) return build();
  token->DownloadFinished(build);
  token->DownloadError([&context](const DataRetrievalException&) {
    ShowMessage(context, "CORE_MESSAGEBOX_NO_CASING_TITLE", "CORE_MESSAGEBOX_NO_CASING_TEXT");
  });
  context.CatalogueRequests->Keep(token);
}

}  // namespace tessor
