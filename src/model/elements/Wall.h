#pragma once
#include <optional>
#include <vector>

#include "math/measurements/Distance.h"
#include "math/vectors/Angle.h"
#include "model/elements/Construction.h"
#include "model/elements/IPickableItem.h"
#include "model/elements/WallKnot.h"
#include "model/products/CatalogMetadata.h"

namespace tessor {

struct FormerWall;

// The length that a wall should have. Measures seldom fit together exactly, so the wall may have become a little longer
// or shorter. This is known while the project is open, and is no part of its file.
struct WallMeasure {
  Distance Length;
  Distance Present;          // what the wall became; once it has another length, it was changed on purpose
  bool IsTyped = true;       // false for a length that the wall merely had before another one was corrected
  bool MayTurn = false;      // it was drawn without right angles, and nobody measures a direction
  bool IsCorrected = false;  // it was typed again, or when the room was closed already
  bool HasGivenWay = false;  // the wall has had another length since, as the other walls needed it
  Angle Turned{};            // the wall has turned by that since, as the other walls needed it
  // All walls before the last correction in the closed room, first the corrected one. They share this list.
  Ref<const std::vector<FormerWall>> Before{};
};

// A wall as it was once.
struct FormerWall {
  const struct Wall* Wall;  // only tells which one
  WallMeasure Measure;      // without its own Before
  Distance2 Start, End;
  bool IsOccupied = false;  // something stands at it
};

// A straight wall. Its inner side, the FrontFace, runs from StartKnot to EndKnot and looks into the room; the body lies
// behind that line, Thickness deep.
struct Wall : Construction, IPickableItem, IAperturableDataModel, IAttachmentHolder {
  struct WallMetadata : BuiltInMetadata {
    WallMetadata(MultilingualStringContainer name, MultilingualStringContainer seriesName);
  };

  Wall();

  Ref<WallKnot> StartKnot;
  Ref<WallKnot> EndKnot;
  Distance Thickness;
  std::optional<WallMeasure> Measure;
  Ref<ConstructionFace> FrontFace;
  Ref<ConstructionFace> BackFace;
  std::vector<Ref<ConstructionFace>> AdditionalFaces;  // the caps between front and back; the update pass makes them

  std::vector<Ref<ConstructionFace>> AllFaces() const override;
  Ref<ConstructionFace> MainFace() const override { return FrontFace; }
  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return true; }
  // Raises an InvalidOperationError unless the wall starts at an open end (WallKnot1) and ends at a joint (WallKnot2).
  Ref<IPickableItem> Clone() const override;
};

}  // namespace tessor
