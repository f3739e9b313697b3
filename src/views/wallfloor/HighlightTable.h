#pragma once
#include <functional>
#include <optional>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

class ShapeHighlights;

// How elements of one kind look under the pointer and while they are selected.
struct ElementHighlight {
  using Shapes = std::vector<Ref<IUiAdapterShape>>;

  Ref<IUiAdapterShape> (*Find)(const Shapes& shapes, const ModelObject& element);  // the drawable to colour, or null
  Float4 HoverColor, SelectedColor;
  ZIndexHint Hint = ZIndexHint::None;             // lifts the drawable above others of its kind
  std::optional<Float4> SelectedHoverColor = {};  // for a selected element under the pointer
  std::optional<Float4> HoverStrokeColor = {};

  static ElementHighlight Wall();
  static ElementHighlight Mural();
  static ElementHighlight Aperture();
  static ElementHighlight RoofBevel();
  static ElementHighlight RoomObject(Float4 hoverColor, Float4 selectedColor);
  static ElementHighlight Region();
};

// Colours what belongs to the handle under the pointer.
using HandleHighlight =
    std::function<void(const IPickableItem& handle, const ElementHighlight::Shapes& shapes, ShapeHighlights&)>;

// The elements and handles that a view highlights, by their exact type. Types that aren't listed get no highlight.
struct HighlightTable {
  std::unordered_map<std::type_index, ElementHighlight> Elements;
  std::unordered_map<std::type_index, HandleHighlight> Handles;

  void AddMurals();
  void AddKnots();  // a hovered knot also highlights the walls that meet there

  static HighlightTable ForPlan();
  static HighlightTable ForElevation();
  static HighlightTable ForRegions();
};

}  // namespace tessor
