/*
 * Defines what copy and paste mean in the plan, the elevations, the region view and the 3D view.
 * ElementAcceptor compares the exact type of the copied object with a list, and the other two
 * acceptors extend it with rules for the open tab. Pasting puts nothing into the room itself: it
 * starts a tool, supplied with data from the clipboard, with which the user places the element or
 * covers surfaces. ClipboardManager asks CanAcceptCurrent before it lets Paste run.
 */
#include "viewmodel/interactions/editing/ClipboardManager.h"

#include <algorithm>
#include <typeindex>

#include "commands/core/ElementFactories.h"
#include "model/catalogue/CatalogItems.h"
#include "model/catalogue/CatalogService.h"
#include "model/elements/ITilingSchema.h"
#include "model/products/ApertureSerializer.h"
#include "model/room/Bindings.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"

namespace tessor {

namespace {

using Types = std::vector<std::type_index>;
// Compared by exact type, so a derived class needs an entry of its own: CornerMural is accepted
// here, but another kind of Mural is not.
const Types Elements = {typeid(Aperture), typeid(RoomObject), typeid(Block), typeid(CornerMural)};

// Reloads a copied aperture from the catalogue, so that it is pasted in its catalogue size. Returns `copied` if the
// catalogue lacks it or can't be read.
Ref<const ConstructiveAperture> FromCatalogue(const UiCommandContext& context,
                                              const Ref<const ConstructiveAperture>& copied) {
  const Ref<IApertureCatalogService>& catalogue = context.UiState.ApertureCatalogDatabase;
  if (!catalogue) return copied;
  const PrevievableItemInfo info = copied->Metadata->GetInfo();
  const auto item = catalogue->GetItem(info.ManufacturerId, info.Id);
  return item ? ApertureSerializer::LoadAperture(item->Cap) : copied;
}

// Each kind hands its tool something different: a block itself, a corner mural its metadata and
// scale, an aperture its catalogue data, and an object a clone of its data, which keeps the
// clipboard's own data apart from the new object.
void PasteElement(UiCommandContext& context, const Ref<IPickableItem>& copied) {
  if (const auto block = As<Block>(copied))
    UHelper::SetBlockCreateTool(context, New<PredefinedBlockFactory>(block));
  else if (const auto corner = As<CornerMural>(copied))
    UHelper::SetCornerMuralCreateTool(context, corner->Metadata, corner->Position->Scale);
  else if (const auto aperture = As<Aperture>(copied))
    UHelper::SetApertureCreateModeTool(context, FromCatalogue(context, aperture->Data));
  else if (const auto object = As<RoomObject>(copied))
    UHelper::SetRoomObjectCreateTool(context, object->Data->Clone());
  else
    throw NotImplementedError("Unsupported pasted object!");
}

// Passes on neither the offset nor the grout of the copied region, unlike FactoryOf. The schema is
// cloned so that the new covering doesn't share it with the clipboard, which may be pasted from
// again.
void CoverWithTiles(UiCommandContext& context, const TiledSurfaceRegion& region) {
  UHelper::SetRegionAssignTool(context, New<TiledRegionFactory>(region.TilingSchema->Clone()));
}

// Takes only the grout's metadata and colour, so the tiles of the copied region play no part.
void CoverWithGrout(UiCommandContext& context, const TiledSurfaceRegion& region) {
  UHelper::SetJointColorAssignTool(context, New<GroutInfo>(region.Grout->Metadata, region.Grout->Color));
}

// The offset is zero because it belongs to the face that was copied from. The size and angle of
// the texture are kept.
void CoverWithTexture(UiCommandContext& context, const TexturedSurfaceRegion& region) {
  UHelper::SetRegionAssignTool(context, New<TexturedRegionFactory>(region.MaterialInfo, region.WorldTextureSize,
                                                                   Distance2::Zero, region.TexturingAngle));
}

// A factory for regions with the same covering as `region`.
Ref<RegionFactory> FactoryOf(const Ref<SurfaceRegion>& region) {
  // Kept here because the factory is used to paste the region's shape as well, so the pattern
  // starts at the same point within the copy.
  const Distance2 offset = region->StartingPointOffset;
  if (const auto tiled = As<TiledSurfaceRegion>(region))
    return New<TiledRegionFactory>(tiled->TilingSchema->Clone(), offset, tiled->Grout);
  if (const auto textured = As<TexturedSurfaceRegion>(region))
    return New<TexturedRegionFactory>(textured->MaterialInfo, textured->WorldTextureSize, offset,
                                      textured->TexturingAngle);
  // A region that is neither tiled nor textured has no covering to pass on.
  return New<EmptyRegionFactory>(offset);
}

// Copies and pastes elements in the plan and in elevations.
class ElementAcceptor : public ICopyPasteAcceptor {
 public:
  explicit ElementAcceptor(Types accepted = Elements) : _accepted(std::move(accepted)) {}

  void Paste(UiCommandContext& context, const ClipboardData& copied) override {
    PasteElement(context, copied.ClipboardObject);
  }
  // The original isn't needed, and an element is never the covering of a face, hence false.
  ClipboardData Copy(const UiCommandContext&, const Ref<IPickableItem>&, Ref<IPickableItem> copied) override {
    return {std::move(copied), false};
  }
  bool CanAcceptCurrent(const ClipboardData& copied, const UiCommandContext&) const override {
    // Relies on a filled clipboard, which ClipboardManager::UpdateAcceptance checks before it
    // calls this.
    const IPickableItem& object = *copied.ClipboardObject;
    return std::ranges::count(_accepted, std::type_index(typeid(object))) > 0;
  }

 private:
  const Types _accepted;
};

// Takes coverings as well as elements. EmptyRegion is not in the list, as it has no covering that
// could be put on another surface.
class View3DAcceptor : public ElementAcceptor {
 public:
  View3DAcceptor()
      : ElementAcceptor({typeid(Aperture), typeid(RoomObject), typeid(TiledSurfaceRegion),
                         typeid(TexturedSurfaceRegion), typeid(Block), typeid(CornerMural)}) {}

  bool CanAcceptCurrent(const ClipboardData& copied, const UiCommandContext& context) const override {
    const UiTab tab = context.UiState.LeftPanel.ActiveTab();
    // Coverings depend on the tab, elements don't. In the Region tab no region is accepted; a
    // tiled one also needs a covering tab, while a textured one is accepted in every tab but
    // Region. A copied block skips both tests and is accepted in any tab.
    if (As<SurfaceRegion>(copied.ClipboardObject) && tab == UiTab::Region) return false;
    if (As<TiledSurfaceRegion>(copied.ClipboardObject) && !UHelper::IsCoveringTab(tab)) return false;
    return ElementAcceptor::CanAcceptCurrent(copied, context);
  }

  void Paste(UiCommandContext& context, const ClipboardData& copied) override {
    const UiTab tab = context.UiState.LeftPanel.ActiveTab();
    if (const auto tiled = As<TiledSurfaceRegion>(copied.ClipboardObject)) {
      // The tab chooses which part of a tiled region is used: the tiles in Tile and Material, the
      // grout in Joint.
      if (tab == UiTab::Tile || tab == UiTab::Material) CoverWithTiles(context, *tiled);
      if (tab == UiTab::Joint) CoverWithGrout(context, *tiled);
    } else if (const auto textured = As<TexturedSurfaceRegion>(copied.ClipboardObject)) {
      CoverWithTexture(context, *textured);
    } else {
      ElementAcceptor::Paste(context, copied);
    }
  }
};

// Handles regions only. In the Region tab it pastes shapes with their covering, in other tabs just
// the covering.
class RegionViewAcceptor : public ElementAcceptor {
 public:
  RegionViewAcceptor()
      : ElementAcceptor({typeid(EmptyRegion), typeid(TiledSurfaceRegion), typeid(TexturedSurfaceRegion)}) {}

  ClipboardData Copy(const UiCommandContext& context, const Ref<IPickableItem>& source,
                     Ref<IPickableItem> copied) override {
    const auto region = As<SurfaceRegion>(source);
    // Compares the original, since the clone is a different object and could never be the face's
    // background. The test of `region` comes first, so that a source of another type isn't
    // dereferenced.
    return {std::move(copied), region && FaceOf(context, *region)->BackgroundRegion == region};
  }

  bool CanAcceptCurrent(const ClipboardData& copied, const UiCommandContext& context) const override {
    const UiTab tab = context.UiState.LeftPanel.ActiveTab();
    // For example, the texture of a whole face is refused in the Region tab, because IsContentCopy
    // is true, accepted in Material, and refused in Joint. A tiled shape drawn on a face is
    // accepted in all three.
    if (tab == UiTab::Region) return !copied.IsContentCopy && ElementAcceptor::CanAcceptCurrent(copied, context);
    return As<TiledSurfaceRegion>(copied.ClipboardObject) ||
           (As<TexturedSurfaceRegion>(copied.ClipboardObject) && tab == UiTab::Material);
  }

  // The open tab decides what is pasted of a region: its shape, tiles, grout or material.
  void Paste(UiCommandContext& context, const ClipboardData& copied) override {
    const UiTab tab = context.UiState.LeftPanel.ActiveTab();
    const auto region = As<SurfaceRegion>(copied.ClipboardObject);
    if (!region) throw InvalidOperationError("Unsupported pasted object!");
    // The whole shape is pasted here, with its area, transform and covering. A whole face's
    // covering has no drawn shape to place, so nothing happens for it.
    if (tab == UiTab::Region) {
      if (!copied.IsContentCopy)
        UHelper::SetPredefinedRegionCreateTool(context, FactoryOf(region), region->OriginalArea, region->Transform);
    } else if (const auto tiled = As<TiledSurfaceRegion>(region)) {
      if (tab == UiTab::Tile || tab == UiTab::Material) CoverWithTiles(context, *tiled);
      if (tab == UiTab::Joint) CoverWithGrout(context, *tiled);
    } else if (const auto textured = As<TexturedSurfaceRegion>(region)) {
      if (tab == UiTab::Material) CoverWithTexture(context, *textured);
    }
  }
};

}  // namespace

// The plan and the elevations share the default list of elements. Acceptors hold no clipboard
// content, so a new one can be made at each change of view and the copied object stays available.
Ref<ICopyPasteAcceptor> MakeFloorViewAcceptor() { return New<ElementAcceptor>(); }
Ref<ICopyPasteAcceptor> MakeWallViewAcceptor() { return New<ElementAcceptor>(); }
Ref<ICopyPasteAcceptor> MakeRegionViewAcceptor() { return New<RegionViewAcceptor>(); }
Ref<ICopyPasteAcceptor> MakeView3DAcceptor() { return New<View3DAcceptor>(); }

}  // namespace tessor
