#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "app/User.h"
#include "geometry/shapes/Area.h"

namespace tessor {

struct Aperture;
struct IBoxPositionedItem;
struct IPickableItem;
struct Room;

struct UnitSystem {
  std::string Name;
  Distance Square;  // the side of a grid square
  int TypedPerSquare;
  std::string Sign;  // the unit suffix that fields show after a length
};

// Base of the end-to-end tests, which follow a user step by step. Coordinates are in grid squares, so that they are
// round numbers in both unit systems, and count from the start of the first wall: x to the right, y down the plan.
class Story {
 public:
  explicit Story(UnitSystem units);

 protected:
  // Tolerances in squares: Pointed allows for the pointer's whole pixels, Snapped for snapping during a drag.
  static constexpr float Pointed = 0.2f, Snapped = 0.6f;
  static testing::AssertionResult IsNear(Float2 got, Float2 expected, float tolerance = Pointed);

  // Runs one step, keeps a screenshot and expects no logged error. Steps build on each other, so those after a failed
  // step are skipped.
  void Step(const std::string& name, const std::function<void()>& take);
  void Keep(const std::string& name) { Keep(name, *_user.Window()); }
  void Keep(const std::string& name, const engine::Texture& picture);

  // Conversions from grid squares
  void PutInTheMiddle(float x, float y);  // shifts the origin so that (x, y) is in the middle of the shown plan
  Distance3 At(float x, float y, float height = 0) const;
  std::string Typed(int squares) const { return std::to_string(squares * _units.TypedPerSquare); }
  std::string Shown(int squares) const { return Typed(squares) + _units.Sign; }

  // Conversions to grid squares
  Float2 SizeOf(Distance3 size) const { return ToSquares(size.ToMM().XY()); }
  Float2 SizeOf(const Area& area) const;
  Float2 PlaceOf(const IBoxPositionedItem& item) const;
  Float2 PlaceOf(const Aperture& opening) const;
  Float2 PlaceOnWall(const Area& area) const;  // along the wall, and above the floor
  float RotationHandleReach() const;           // the handle's distance from the side of the element that it turns
  std::string Outline() const;                 // the room's corners: "0,0 40,0 …"

  const Room& TheRoom() const;
  std::string RoomAsText() const;
  Ref<IPickableItem> Selection() const;

  const UnitSystem _units;
  User _user;

 private:
  Float2 ToSquares(Float2 millimetres) const { return millimetres / _units.Square.ToMM(); }
  Float2 ToPlace(Float2 millimetres) const { return ToSquares(millimetres - _origin.ToMM()); }

  Distance2 _origin;
  int _pictures = 0;
};

}  // namespace tessor
