#pragma once
#include <string>
#include <vector>

#include "geometry/TextureDescriptors.h"
#include "geometry/shapes/Area.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "math/vectors/GeometryTransform.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/IPickableItem.h"
#include "model/elements/Punkt.h"
#include "model/products/CatalogMetadata.h"

namespace tessor {

// Which points of an object the dimension lines on the plans measure to.
enum class DimensioningType { Sides = 0, TopCenter = 1, Midpoint = 2, Lines = 3 };

// What the catalogue says of an object.
struct RoomObjectData {
  struct SaniMetadata : IPreviewableMetadata {
    PrevievableItemInfo GetInfo() const override { return {ObjectID, BrandID}; }
    std::string ObjectID;
    std::string GlobalObjectID;
    std::string BrandID;
    std::string SeriesID;
    MultilingualStringContainer TypeDescription;
    std::string Price;
    MultilingualStringContainer Subcategory;
  };

  // A copy with connection points of its own: two objects must not share them.
  Ref<RoomObjectData> Clone() const;
  Ref<ITextureDescriptor> TopPreviewDescriptor() const;

  Distance3 Dimensions;  // width, depth, height
  std::vector<Ref<Punkt>> Punkts;
  Distance MountingHeight;          // of the pivot above the floor
  float MountingPivotLocation = 0;  // height of the pivot within the object: 0 at its bottom, 1 at its top
  tessor::DimensioningType DimensioningType = tessor::DimensioningType::Sides;
  bool AutoAddSanitaryMural = false;
  Ref<const SaniMetadata> Metadata;
};

// A placed catalogue object: a washbasin, a bathtub, a shelf.
struct RoomObject : IBoxPositionedItem, IPickableItem, IAttachmentHolder {
  explicit RoomObject(Ref<RoomObjectData> data) : Data(std::move(data)) {}

  Ref<RoomObjectData> Data;

  Distance3 GetDimensions() const { return Position->Scale; }
  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return true; }
  Ref<IPickableItem> Clone() const override;
};

// The casing that a catalogue offers for an object such as a bathtub: its height, its outline and the hole in which the
// object stands.
struct SaniMuralingData {
  Distance MuralHeight;
  Area SanitaryMuralOuterArea;
  Area SanitaryMuralInnerCutoutArea;
};

namespace RoomObjectDataExtensions {
std::vector<Ref<Punkt>> GetSockets(const RoomObjectData& data);
Ref<Punkt> GetPin(const RoomObjectData& data);  // the first pin, or null
}  // namespace RoomObjectDataExtensions

namespace RoomObjectExtensions {

struct SocketHit {
  Ref<RoomObject> Object;
  Ref<Punkt> Socket;
  explicit operator bool() const { return bool(Socket); }
};

// The factor from catalogueSize to size along each axis; 1 along an axis on which catalogueSize is 0.
Float3 GetStretching(Distance3 catalogueSize, Distance3 size);
// Places the catalogue geometry, which is modelled at its catalogue size.
GeometryTransform GetRoomObjectTransform(const RoomObject& object);

// Not used by the planner:
Ref<RoomObject> GetRoomObjectWithSocket(const std::vector<Ref<RoomObject>>& objects, const Punkt& socket);
// These find the first socket that coincides with the pin when both are projected into `space`, and return the socket,
// its object or both. The result is empty if there is no such socket.
Ref<Punkt> GetSocketAtLocation(const std::vector<Ref<RoomObject>>& objects, Distance2 pinPositionInSpace,
                               const CoordinateSpace2d& space);
Ref<Punkt> GetSocketAtLocation(const std::vector<Ref<RoomObject>>& objects, Distance3 pinPosition,
                               const CoordinateSpace2d& space);
Ref<RoomObject> GetRoomObjectWithSocketAtPosition(const std::vector<Ref<RoomObject>>& objects, Distance3 pinPosition,
                                                  const CoordinateSpace2d& space);
SocketHit TryGetRoomObjectAndSocketAtPosition(const std::vector<Ref<RoomObject>>& objects, Distance3 pinPosition,
                                              const CoordinateSpace2d& space);

}  // namespace RoomObjectExtensions

}  // namespace tessor
