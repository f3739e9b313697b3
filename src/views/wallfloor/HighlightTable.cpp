/*
 * Builds the tables by which `EntityHighlightBehavior` looks up how to colour an item. The static
 * methods of `ElementHighlight` pair a function that finds an element's drawable with its colours,
 * and the `For` methods register these pairs under the types that a view highlights. Because the
 * lookup is by exact type, each concrete class needs an entry of its own, even where several look
 * the same.
 */
#include "views/wallfloor/HighlightTable.h"

#include "model/elements/Aperture.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/RoomObject.h"
#include "model/elements/SurfaceRegion.h"
#include "model/elements/Wall.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "views/drawing/FindShape.h"
#include "views/wallfloor/ShapeHighlights.h"

namespace tessor {

using namespace IUIAdapterShapeExtensions;

ElementHighlight ElementHighlight::Wall() {
  return {FindShape<PolygonShape>, Settings::ConstructionHighlightColor, Settings::RectangularObjectSelectionColor};
}

ElementHighlight ElementHighlight::Mural() {
  return {FindShape<AreaShape>, Settings::ConstructionHighlightColor, Settings::RectangularObjectSelectionColor,
          ZIndexHint::MuralHighlight};
}

// The selected hover colour equals the hover colour, so a selected opening under the pointer looks
// like any other hovered one.
ElementHighlight ElementHighlight::Aperture() {
  return {FindShape<PolygonShape>, Settings::ConstructionHighlightColor, Settings::RectangularObjectSelectionColor,
          ZIndexHint::ApertureHighlight, Settings::ConstructionHighlightColor};
}

ElementHighlight ElementHighlight::RoofBevel() {
  return {FindShape<AreaShape>, Settings::RoofBevelHighlightColor, Settings::RoofBevelSelectedColor,
          ZIndexHint::RoofBevelHightlight};
}

// The drawable is found by a secondary tag. The type is qualified because the plain name means
// this method here. The colours are parameters because the plan and the elevation use different
// ones.
ElementHighlight ElementHighlight::RoomObject(Float4 hoverColor, Float4 selectedColor) {
  return {FindShapeWithTag<PolygonShape, SecondaryItemTag<tessor::RoomObject>>, hoverColor, selectedColor,
          ZIndexHint::RoomObjectHighlight};
}

// A selected region under the pointer gets a fill of its own but no hover stroke, because
// `HighlightHover` returns early for an element with a `SelectedHoverColor`.
ElementHighlight ElementHighlight::Region() {
  return {FindShapeWithTag<AreaShape, RegionShapeTag>, Settings::RegionHoveredFillColor,
          Settings::RegionSelectedFillColor,           ZIndexHint::RegionHighlight,
          Settings::RegionSelectedHoverFillColor,      Settings::RegionHoveredStrokeColor};
}

void HighlightTable::AddMurals() {
  // `emplace` keeps an entry that is already there, so a look registered for one of these types
  // before this call wins.
  for (const std::type_index type :
       {std::type_index(typeid(Block)), std::type_index(typeid(FreeMural)), std::type_index(typeid(CornerMural))})
    Elements.emplace(type, ElementHighlight::Mural());
}

void HighlightTable::AddKnots() {
  const HandleHighlight highlight = [](const IPickableItem& handle, const Shapes& shapes, ShapeHighlights& highlights) {
    if (const auto marker = FindShape<PolygonShape>(shapes, handle))
      highlights.SetStrokeColor(marker, Settings::WallKnotGizmoHighlightStrokeColor);
    // On a hand-held device only the marker changes; the walls keep their look.
    if (Settings::IsHandHeldDevice) return;
    // The cast throws for a handle that isn't a `WallKnot`, so register this function only for
    // classes derived from it. Walls without a polygon among the shapes are skipped.
    for (const Ref<Wall>& wall : WallTools::GetWalls(dynamic_cast<const WallKnot&>(handle)))
      if (const auto shape = FindShape<PolygonShape>(shapes, *wall))
        highlights.Fill(shape, Settings::ConstructionHighlightColor);
  };
  Handles.emplace(typeid(WallKnot1), highlight);
  Handles.emplace(typeid(WallKnot2), highlight);
}

HighlightTable HighlightTable::ForPlan() {
  HighlightTable table;
  table.Elements.emplace(typeid(Wall), ElementHighlight::Wall());
  table.Elements.emplace(typeid(Aperture), ElementHighlight::Aperture());
  table.Elements.emplace(typeid(RoofBevel), ElementHighlight::RoofBevel());
  table.Elements.emplace(typeid(RoomObject), ElementHighlight::RoomObject(Settings::RoomObjectPolygonHighlightColor,
                                                                          Settings::RoomObjectPolygonSelectedColor));
  table.AddMurals();
  // Of the three tables only this one has handles. With the others `HighlightHandle` returns
  // false, and the elements are coloured whatever lies on top.
  table.AddKnots();
  return table;
}

// An elevation highlights neither walls nor slopes: the wall fills the view, and its slopes lie behind it.
HighlightTable HighlightTable::ForElevation() {
  HighlightTable table;
  table.Elements.emplace(typeid(Aperture), ElementHighlight::Aperture());
  table.Elements.emplace(typeid(RoomObject), ElementHighlight::RoomObject(Settings::RectangularObjectHighlightColor,
                                                                          Settings::RectangularObjectSelectionColor));
  table.AddMurals();
  return table;
}

HighlightTable HighlightTable::ForRegions() {
  HighlightTable table;
  table.Elements.emplace(typeid(EmptyRegion), ElementHighlight::Region());
  table.Elements.emplace(typeid(TiledSurfaceRegion), ElementHighlight::Region());
  table.Elements.emplace(typeid(TexturedSurfaceRegion), ElementHighlight::Region());
  return table;
}

}  // namespace tessor
