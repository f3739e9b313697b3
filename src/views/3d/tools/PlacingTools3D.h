#pragma once
#include <optional>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/3d/presentation/LoaderHelpers.h"
#include "views/3d/tools/PlacingBehavior3D.h"
#include "views/wallfloor/AperturePlacement.h"

namespace tessor {

class IDownloadToken;
struct CornerMural;
struct MuralFactory;
struct MuralMetadata;
struct RoomObjectData;
struct WallKnot2;

// Places a door or window in the wall or block nearest to what the pointer meets. Its height follows from its kind.
class ApertureCreateBehavior3D : public PlacingBehavior3D {
 public:
  ApertureCreateBehavior3D(Ref<const ConstructiveAperture> apertureData, Distance3 scale);
  void OnActivate() override;

 private:
  void MovePreview(const PointerPositions& pointer) override;
  bool Place() override;
  void Cancel() override;

  const Ref<const ConstructiveAperture> _apertureData;
  const Distance3 _scale;
  std::optional<AperturePlacement> _placement;  // empty until a host is found
};

// Places a block on the floor, parallel to the nearest wall.
class BlockCreateBehavior3D : public PlacingBehavior3D {
 public:
  explicit BlockCreateBehavior3D(Ref<const MuralFactory> factory);
  void OnActivate() override;

 private:
  void MovePreview(const PointerPositions& pointer) override;
  bool Place() override;
  void Cancel() override;

  void MoveTo(Distance2 place);

  const Ref<const MuralFactory> _factory;
  BoxObjectPositionInfo _position;
  bool _fits = false;
};

// Fills the corner of two walls that is nearest to the pointer.
class CornerMuralCreateBehavior3D : public PlacingBehavior3D {
 public:
  CornerMuralCreateBehavior3D(Ref<const MuralMetadata> metadata, Distance3 scale);

 private:
  void MovePreview(const PointerPositions& pointer) override;
  bool Place() override;
  void Cancel() override;
  Ref<WallKnot2> FindCorner(Float2 place) const;  // null if the room has no convex corner

  const Ref<CornerMural> _previewMural;  // has the size of the new one; not added to the room
  Float2 _target;
};

// Places an object of a catalogue at its mounting height, or lower under a low roof, parallel to the nearest wall.
class RoomObjectCreateBehavior3D : public PlacingBehavior3D {
 public:
  explicit RoomObjectCreateBehavior3D(Ref<RoomObjectData> roomObjectData);
  void OnActivate() override;
  void OnDeactivate() override;

 private:
  void MovePreview(const PointerPositions& pointer) override;
  bool Place() override;
  void Cancel() override;
  void PutPreviewAt(Distance2 place);
  void LoadPreview();

  const Ref<RoomObject> _previewRoomObject;  // not added to the room
  bool _fits = false;
  Ref<SceneObject> _shape;  // a box until the catalogue's geometry has come
  Ref<IDownloadToken> _download;
};

}  // namespace tessor
