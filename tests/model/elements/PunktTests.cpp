/*
 * Checks how connection points, stored in an object's unstretched catalogue coordinates, end up in
 * the room. The helpers build points and two-point objects. The tests then send a point through
 * the object's scale, rotation and location, put a pin on a socket, map one point's frame onto
 * another's and search objects by socket.
 */
#include "model/elements/Punkt.h"

#include <gtest/gtest.h>

#include "model/elements/RoomObject.h"

namespace tessor {
namespace {

Ref<Punkt> Point(Punkt::PunktType type, Float3 location, Float3 x = Float3::UnitX(), Float3 z = Float3::UnitZ()) {
  const Ref<Punkt> punkt = New<Punkt>();
  punkt->ConnectionPointType = type;
  punkt->Location = location;
  punkt->OrtX = x;
  punkt->OrtZ = z;
  return punkt;
}

// An object that is 500 × 400 × 850 mm in the catalogue, but is stretched to a width of 1000 mm and rotated.
Ref<RoomObject> MakeObject(Punkt::PunktType type, Float3 location) {
  const Ref<RoomObject> object = New<RoomObject>(New<RoomObjectData>());
  object->Data->Dimensions = Distance3::FromMM(500, 400, 850);
  // The snapping point comes first, so the point under test is at index 1 and lookups by kind have
  // one to skip.
  object->Data->Punkts = {Point(Punkt::PunktType::SnappingPoint, {}), Point(type, location)};
  *object->Position = {Distance3::FromMM(3000, 2000, 425), Angle::FromDegrees(90), Distance3::FromMM(1000, 400, 850)};
  return object;
}

TEST(Punkt, StretchesAndTurnsWithItsObject) {
  // Stretching turns the socket into (1000, 200, 850), which is (500, 0, 425) from the stretched
  // centre. The quarter turn makes that (0, 500, 425), and adding the location, which is the
  // object's centre, gives (3000, 2500, 850).
  const Ref<RoomObject> shelf = MakeObject(Punkt::PunktType::Socket, {500, 200, 850});
  const Ref<Punkt> socket = RoomObjectDataExtensions::GetSockets(*shelf->Data).at(0);
  EXPECT_TRUE(PunktExtensions::GetWorldSocketPosition(*socket, *shelf).EpsilonEquals({3000, 2500, 850}, 0.01f));

  const GeometryTransform transform = RoomObjectExtensions::GetRoomObjectTransform(*shelf);
  EXPECT_EQ(transform.Scale, Float3(2, 1, 1));
  // Scale is placed size over catalogue size, 1000 / 500 = 2 in X. A catalogue size of zero has to
  // leave its axis at 1 instead of dividing by it.
  shelf->Data->Dimensions.Y = Distance::Zero;
  EXPECT_EQ(RoomObjectExtensions::GetRoomObjectTransform(*shelf).Scale, Float3(2, 1, 1));
}

TEST(Punkt, LandsOnTheSocket) {
  const Ref<RoomObject> shelf = MakeObject(Punkt::PunktType::Socket, {100, 0, 850});
  const Ref<RoomObject> lamp = MakeObject(Punkt::PunktType::Pin, {400, 300, 0});
  const Ref<Punkt> socket = shelf->Data->Punkts[1], pin = RoomObjectDataExtensions::GetPin(*lamp->Data);
  const Float3 target = PunktExtensions::GetWorldSocketPosition(*socket, *shelf);
  lamp->Position->Location = pin->GetPinToSocketLocation(lamp->Data->Dimensions, lamp->Position->Scale,
                                                         Distance3::FromMM(target), shelf->Position->Rotation);
  EXPECT_TRUE(PunktExtensions::GetWorldSocketPosition(*pin, *lamp).EpsilonEquals(target, 0.01f));
}

TEST(Punkt, MovesOneFrameOntoTheOther) {
  const Ref<Punkt> pin = Point(Punkt::PunktType::Pin, {10, 20, 30});
  const Ref<Punkt> socket = Point(Punkt::PunktType::Socket, {500, 600, 700}, Float3::UnitY(), -Float3::UnitX());
  EXPECT_FALSE(Punkt::IsSocketPinCompatible(*socket, *pin));
  const Float4x4 transform = Punkt::BuildTransform(*pin, *socket);
  const auto expectMoved = [&](Float3 from, Float3 to) {
    EXPECT_TRUE(from.TransformCoordinate(transform).EpsilonEquals(to, 0.01f)) << to.ToString();
  };
  // The origin and one point along each axis settle position and rotation: the X end (110, 20, 30)
  // must land on (500, 700, 700).
  expectMoved(pin->Location, socket->Location);
  expectMoved(pin->Location + pin->OrtX * 100, socket->Location + socket->OrtX * 100);
  expectMoved(pin->Location + pin->OrtZ * 100, socket->Location + socket->OrtZ * 100);
}

TEST(RoomObject, IsFoundByItsSocket) {
  const Ref<RoomObject> shelf = MakeObject(Punkt::PunktType::Socket, {250, 200, 850});
  const Ref<RoomObject> lamp = MakeObject(Punkt::PunktType::Pin, {250, 200, 850});
  const std::vector<Ref<RoomObject>> objects{lamp, shelf};
  const Ref<Punkt> socket = shelf->Data->Punkts[1];
  EXPECT_EQ(RoomObjectExtensions::GetRoomObjectWithSocket(objects, *socket), shelf);
  // The clone's socket has equal values but is another object, so the match is by identity.
  EXPECT_FALSE(RoomObjectExtensions::GetRoomObjectWithSocket(objects, *CloneOf(*shelf)->Data->Punkts[1]));

  const CoordinateSpace2d plan = CoordinateSpace2d::XYSpace();
  const auto find = [&](Float3 pin) {
    return RoomObjectExtensions::TryGetRoomObjectAndSocketAtPosition(objects, Distance3::FromMM(pin), plan);
  };
  // The socket is at (3000, 2000, 850) and the plan ignores Z. The lamp's pin is at the same spot
  // and earlier in the list, but must not count.
  EXPECT_EQ(find({3001, 1999, 0}).Object, shelf) << "at any height";
  EXPECT_FALSE(find({3003, 2000, 0}));
}

}  // namespace
}  // namespace tessor
