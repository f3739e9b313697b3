#pragma once
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "math/measurements/Distance.h"
#include "math/vectors/Float4.h"
#include "model/elements/IPickableItem.h"
#include "utility/FixedName.h"
#include "utility/Ref.h"

namespace tessor {

struct HitTestableShapeTag;
struct Punkt;
struct SurfaceRegion;
struct Wall;
struct WallKnot;

// A tag on a drawable, which says what the drawable shows and how tools may treat it.
struct IShapeTag {
  virtual ~IShapeTag() = default;
  virtual std::string_view Name() const = 0;

  // These two stand in for dynamic_cast, which is too slow for every drawable at each move of the pointer.
  virtual const ModelObject* InteractiveItem() const { return nullptr; }
  virtual const HitTestableShapeTag* HitTestable() const { return nullptr; }
};

// Ties the drawable to an element.
struct IItemCarrierTag : virtual IShapeTag {
  virtual const ModelObject* Item() const = 0;  // null if the tag carries no ModelObject
};

// Ties the drawable to the element that the user selects or edits through it.
struct IInteractiveItemTag : IItemCarrierTag {
  const ModelObject* InteractiveItem() const override { return Item(); }
};

// Base of the tags that say what a drawable shows: an element of the room, or a value that is no ModelObject.
template <class T, class Base>
struct EntityTag : Base {
  explicit EntityTag(Ref<T> entity) : Entity(std::move(entity)) {}
  const ModelObject* Item() const override {
    if constexpr (std::is_convertible_v<const T*, const ModelObject*>) return Entity.get();
    return nullptr;
  }
  const Ref<T> Entity;
};

template <class T>
struct DataModelItemTag : EntityTag<T, IItemCarrierTag> {
  using EntityTag<T, IItemCarrierTag>::EntityTag;
  std::string_view Name() const override { return "DataModelItemTag"; }
};

// Marks an additional drawable of an element, such as a door's leaf. Highlights colour it together with the element's
// main drawable.
template <class T>
struct SecondaryItemTag : EntityTag<T, IItemCarrierTag> {
  using EntityTag<T, IItemCarrierTag>::EntityTag;
  std::string_view Name() const override { return "SecondaryItemTag"; }
};

// Marks the main drawable of an element, also called its body.
template <class T>
struct InteractiveItemTag : EntityTag<T, IInteractiveItemTag> {
  using EntityTag<T, IInteractiveItemTag>::EntityTag;
  std::string_view Name() const override { return "InteractiveItemTag"; }
};

template <FixedName Text, class T>
struct NamedItemTag : InteractiveItemTag<T> {
  using InteractiveItemTag<T>::InteractiveItemTag;
  std::string_view Name() const override { return Text; }
};
using RegionShapeTag = NamedItemTag<"RegionShapeTag", SurfaceRegion>;

// Makes a drawable take part in hit tests. The pointer finds no drawable without such a tag.
struct HitTestableShapeTag : virtual IShapeTag {
  explicit HitTestableShapeTag(Distance tolerance, float pickHeight = 0)
      : Tolerance(tolerance), PickHeight(pickHeight) {}
  std::string_view Name() const override { return "HitTestableShapeTag"; }
  const HitTestableShapeTag* HitTestable() const override { return this; }

  const Distance Tolerance;  // how far beside the drawable the pointer may be, on the screen
  const float PickHeight;    // orders the hits on stacked elements: the greatest is on top
};

// The pointer selects the element through this drawable.
struct PickableShapeTag : HitTestableShapeTag, IInteractiveItemTag {
  PickableShapeTag(Ref<IPickableItem> item, Distance tolerance, float pickHeight = 0)
      : HitTestableShapeTag(tolerance, pickHeight), DatamodelObject(std::move(item)) {}
  std::string_view Name() const override { return "PickableShapeTag"; }
  const ModelObject* Item() const override { return DatamodelObject.get(); }

  const Ref<IPickableItem> DatamodelObject;
};
struct NavigationViewCameraLocationTag : PickableShapeTag {
  NavigationViewCameraLocationTag(Ref<IPickableItem> item, Distance tolerance)
      : PickableShapeTag(std::move(item), tolerance) {}
  std::string_view Name() const override { return "NavigationViewCameraLocationTag"; }
};
struct NavigationViewCameraFOVTag : PickableShapeTag {
  NavigationViewCameraFOVTag(Ref<IPickableItem> item, Distance tolerance)
      : PickableShapeTag(std::move(item), tolerance) {}
  std::string_view Name() const override { return "NavigationViewCameraFOVTag"; }
};

struct SocketTag : HitTestableShapeTag {
  SocketTag(Ref<Punkt> socket, Distance tolerance, float pickHeight = 0)
      : HitTestableShapeTag(tolerance, pickHeight), Item(std::move(socket)) {}
  std::string_view Name() const override { return "SocketTag"; }
  const Ref<Punkt> Item;
};

// Which neighbour of the current wall is meant, in the order of the room's walls.
enum class WallIterationType { Left = 0, Right = 1 };

struct SwitchingArrowHitboxTag : HitTestableShapeTag, IInteractiveItemTag {
  explicit SwitchingArrowHitboxTag(WallIterationType type) : HitTestableShapeTag(Distance::Zero), Type(type) {}
  std::string_view Name() const override { return "SwitchingArrowHitboxTag"; }
  const ModelObject* Item() const override { return nullptr; }
  const WallIterationType Type;
};

struct WallknotGizmoTag : EntityTag<WallKnot, IInteractiveItemTag> {
  WallknotGizmoTag(Ref<WallKnot> knot, std::vector<Ref<Wall>> walls)
      : EntityTag(std::move(knot)), Walls(std::move(walls)) {}
  std::string_view Name() const override { return "WallknotGizmoTag"; }
  const std::vector<Ref<Wall>> Walls;  // the walls that meet at the knot
};

struct WallSelectionHighlightTag : IShapeTag {
  explicit WallSelectionHighlightTag(Ref<tessor::Wall> wall) : Wall(std::move(wall)) {}
  std::string_view Name() const override { return "WallSelectionHighlightTag"; }
  const Ref<tessor::Wall> Wall;
};

template <FixedName TagName>
struct TextTag : IShapeTag {
  explicit TextTag(std::string text) : Text(std::move(text)) {}
  std::string_view Name() const override { return TagName; }
  const std::string Text;
};
using DimensionTextTag = TextTag<"DimensionTextTag">;
using AngleDimensionTextTag = TextTag<"AngleDimensionTextTag">;

// What a value typed into a dimension line changes: the element's distance from its neighbour, or its own size.
enum class EditType { Relative = 0, Self = 1 };

struct EditableDimensionTextTag : IShapeTag {
  EditableDimensionTextTag(tessor::EditType editType, Float2 direction, Distance measured)
      : EditType(editType), Direction(direction), Measured(measured) {}
  std::string_view Name() const override { return "EditableDimensionTextTag"; }
  const tessor::EditType EditType;
  const Float2 Direction;
  const Distance Measured;  // exactly, while the text is rounded
};

// A tag without data: only its presence on a drawable matters.
template <FixedName Text>
struct MarkerTag : IShapeTag {
  std::string_view Name() const override { return Text; }
};
using AngleDimensionTag = MarkerTag<"AngleDimensionTag">;
using DimensionSizingLineTag = MarkerTag<"DimensionSizingLineTag">;
using DimensionLeftArrowTag = MarkerTag<"DimensionLeftArrowTag">;
using DimensionRightArrowTag = MarkerTag<"DimensionRightArrowTag">;
using LeftDimensionHandleTag = MarkerTag<"LeftDimensionHandleTag">;
using RightDimensionHandleTag = MarkerTag<"RightDimensionHandleTag">;
using RoomAreaTextTag = MarkerTag<"RoomAreaTextTag">;
using SwitchingArrowTag = MarkerTag<"SwitchingArrowTag">;
using GridTag = MarkerTag<"GridTag">;
using RoomObjectPreviewTag = MarkerTag<"RoomObjectPreviewTag">;
using SnappingFeedbackTag = MarkerTag<"SnappingFeedbackTag">;
using WallCreationKnotTag = MarkerTag<"WallCreationKnotTag">;  // where a new wall may start
using WallDrawPreviewTag = MarkerTag<"WallDrawPreviewTag">;
using BlockCreationPreviewTag = MarkerTag<"BlockCreationPreviewTag">;
using BlockRoomObjectResizePreviewTag = MarkerTag<"BlockRoomObjectResizePreviewTag">;
using RoofBevelCreationPreviewTag = MarkerTag<"RoofBevelCreationPreviewTag">;
using ApertureCreationPreviewTag = MarkerTag<"ApertureCreationPreviewTag">;
using RegionCreationPreviewTag = MarkerTag<"RegionCreationPreviewTag">;
using JointPlacementRegionHighlightTag = MarkerTag<"JointPlacementRegionHighlightTag">;
using RegionCreationCrosshairTag = MarkerTag<"RegionCreationCrosshairTag">;
using RulerMarkerTag = MarkerTag<"RulerMarkerTag">;
using WallOutlineTag = MarkerTag<"WallOutlineTag">;
using LiningShapeTag = MarkerTag<"LiningShapeTag">;  // marks the floor and walls drawn beside a region
using ZoomToSelectionPreviewTag = MarkerTag<"ZoomToSelectionPreviewTag">;
using CoordinateSpaceHelperTag = MarkerTag<"CoordinateSpaceHelperTag">;
using TileShapeTag = MarkerTag<"TileShapeTag">;
using RegionGridView = MarkerTag<"RegionGridView">;
using TileKeyPointTextTag = MarkerTag<"TileKeyPointTextTag">;
using NavigationViewCameraObjectTag = MarkerTag<"NavigationViewCameraObjectTag">;

// The tags of one drawable. Look-ups give the first match.
class ShapeTags {
 public:
  ShapeTags() = default;
  ShapeTags(std::vector<Ref<IShapeTag>> tags) : _tags(std::move(tags)) {}

  void Add(Ref<IShapeTag> tag) { _tags.push_back(std::move(tag)); }
  void Replace(std::vector<Ref<IShapeTag>> newTags) { _tags = std::move(newTags); }

  // The first tag that is a T or derives from T, or null.
  template <class T>
  Ref<T> FindTagOfType() const {
    for (const auto& tag : _tags)
      if (auto found = As<T>(tag)) return found;
    return {};
  }
  // The first tag whose type is exactly `tagType`, or null.
  Ref<IShapeTag> FindTagOfType(std::type_index tagType) const;
  // The element of the first `IItemCarrierTag`, or null.
  const ModelObject* GetDataModelObject() const;

  auto begin() const { return _tags.begin(); }
  auto end() const { return _tags.end(); }

  // Not used by the planner:
  void Add(const std::vector<Ref<IShapeTag>>& tags) { _tags.insert(_tags.end(), tags.begin(), tags.end()); }
  // Removes the first tag of exactly `tagType` and appends `newTag`. Raises an InvalidOperationError if there is none.
  void ReplaceTag(std::type_index tagType, Ref<IShapeTag> newTag);
  std::string ToString() const;

 private:
  std::vector<Ref<IShapeTag>> _tags;
};

// Not used by the planner:
template <class T>
struct BoxObjectSelectionHighlightTag : IShapeTag {
  explicit BoxObjectSelectionHighlightTag(Ref<T> item) : Item(std::move(item)) {}
  std::string_view Name() const override { return "BoxObjectSelectionHighlightTag"; }
  const Ref<T> Item;
};

}  // namespace tessor
