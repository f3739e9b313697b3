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

  Ref<IUiAdapterShape> (*Find)(const Shapes& shapes, const ModelObject& element);  // gives none if it isn't drawn
  Float4 HoverColor, SelectedColor;
  ZIndexHint Hint = ZIndexHint::None;             // to lift it above its like
  std::optional<Float4> SelectedHoverColor = {};  // of a selected one wherever the pointer is over it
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

// What a view highlights, by the exact type. Nothing else is.
struct HighlightTable {
  std::unordered_map<std::type_index, ElementHighlight> Elements;
  std::unordered_map<std::type_index, HandleHighlight> Handles;

  void AddMurals();
  void AddKnots();  // with the walls that meet there

  static HighlightTable ForPlan();
  static HighlightTable ForElevation();
  static HighlightTable ForRegions();
};

}  // namespace tessor
