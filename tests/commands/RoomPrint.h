/*
 * Turns a room into text, one line per element or part, so that two states can be compared as
 * strings. The constructor does all the work: it walks through the room's lists in their own order
 * and writes to one stream, which Text then returns. Line writes a name and its values, the Value
 * overloads decide how a type looks, and the Print methods handle parts that several elements
 * have.
 */
#pragma once
#include <sstream>
#include <string>

#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/Bindings.h"

namespace tessor {

// A fingerprint of a room, for comparing two states: everything that commands can change, bit for bit and with object
// identities. What the update pass derives is left out.
class RoomPrint {
 public:
  explicit RoomPrint(const Room& room) {
    // Hexadecimal output keeps each bit of a floating-point number. With the default six digits,
    // 2500 and 2500.001 would both read 2500. The setting stays on the stream for all that
    // follows.
    _text << std::hexfloat;
    Line("height", room.WallHeight);
    for (const Ref<Wall>& wall : room.Walls) {
      // A joint is printed with both of its walls, so a wall that refers to the wrong knot shows
      // up.
      Line("wall", wall, wall->StartKnot, wall->EndKnot, wall->Thickness);
      Print(*wall->StartKnot);
      Print(*wall->EndKnot);
      PrintFaces(*wall);
    }
    for (const Ref<Aperture>& aperture : room.Apertures) {
      Line("aperture", aperture, aperture->Scale, aperture->MountingDepth, aperture->MountingHeight,
           int(aperture->HingesDirection), int(aperture->OpeningDirection));
      Print(aperture->FrontHalfCoordinateSpace());
    }
    for (const Ref<Mural>& mural : room.Murals) {
      Line("mural", mural, *mural->Position);
      PrintFaces(*mural);
    }
    for (const Ref<RoofBevel>& slope : room.RoofBevels) Line("slope", slope, slope->Angle, slope->DistanceFromWallTop);
    for (const Ref<RoomObject>& object : room.Objects) Line("object", object, *object->Position);
    for (const Ref<Binding>& binding : room.Bindings) {
      Line("binding", binding, binding->Parent->DataModelParent(), binding->Child->DataModelChild());
      if (const auto opening = As<ApertureBindingChild>(binding->Child)) Line("place", opening->RelativeDistance);
    }
    PrintFaces(*room.Floor);
  }

  std::string Text() const { return _text.str(); }

 private:
  // The fold runs from left to right and puts a space before each value.
  template <class... T>
  void Line(const char* name, const T&... values) {
    _text << name;
    ((_text << ' ', Value(values)), ...);
    _text << '\n';
  }

  // Writes the address, not the content: an equal copy in place of the original counts as a
  // difference. Prints are therefore comparable only within one run of the program. Null is fine,
  // as the pointer is not followed.
  template <class T>
  void Value(const Ref<T>& item) {
    _text << static_cast<const void*>(item.get());
  }
  void Value(int64_t value) { _text << value; }
  void Value(int value) { _text << value; }
  void Value(Angle value) { _text << value.ToRadians(); }
  void Value(Distance value) { _text << value.ToMM(); }
  void Value(Distance2 value) { _text << value.X.ToMM() << ',' << value.Y.ToMM(); }
  void Value(Distance3 value) { Value(value.ToMM()); }
  void Value(Float3 value) { _text << value.X << ',' << value.Y << ',' << value.Z; }
  void Value(const BoxObjectPositionInfo& value) {
    Value(value.Location);
    _text << '/';
    Value(value.Rotation);
    _text << '/';
    Value(value.Scale);
  }

  // The casts differ on purpose: the pointer cast gives null for an open end, while the reference
  // cast throws std::bad_cast if the knot is of neither type.
  void Print(const WallKnot& knot) {
    if (const auto* joint = dynamic_cast<const WallKnot2*>(&knot))
      Line("joint", knot.Location, joint->PreviousWall.Get(), joint->NextWall.Get());
    else
      Line("open end", knot.Location, dynamic_cast<const WallKnot1&>(knot).Wall.Get());
  }
  void Print(const CoordinateSpace2d& space) { Line("space", space.OriginNative, space.DirectionX, space.DirectionY); }
  // The background is printed with a fixed order of 0, the other regions with their z index, so a
  // change of stacking is visible.
  void PrintFaces(const Construction& construction) {
    for (const Ref<ConstructionFace>& face : construction.AllFaces()) {
      Print(*face->BackgroundRegion, 0);
      for (const Ref<SurfaceRegion>& region : face->Regions()) Print(*region, face->GetRegionZIndex(*region));
    }
  }
  void Print(const SurfaceRegion& region, int64_t zOrder) {
    const Geom2D::Rectangle2D bounds = region.OriginalArea.GetBounds();
    // This line is put together by hand because the matrix entries are written in a loop; the call
    // to Line after the loop adds the offset and ends it.
    _text << "region " << &region << ' ' << zOrder << ' ' << bounds.MinX() << ',' << bounds.MaxY();
    for (const double entry : region.Transform.GetMatrix()) _text << ' ' << entry;
    Line("", region.StartingPointOffset);
    if (const auto* textured = dynamic_cast<const TexturedSurfaceRegion*>(&region))
      Line("texture", textured->WorldTextureSize, textured->TexturingAngle);
  }

  std::ostringstream _text;
};

}  // namespace tessor
