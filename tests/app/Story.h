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
  Distance Square;  // of the grid
  int TypedPerSquare;
  std::string Sign;  // that fields show after a length
};

// What a user does, step by step. It is told in squares of the grid, so that it has round numbers in both systems of
// units, and from the start of the first wall: x to the right of the plan, y down it.
class Story {
 public:
  explicit Story(UnitSystem units);

 protected:
  // How near the pointer gets: by its pixels, and where something pulls at what it drags.
  static constexpr float Pointed = 0.2f, Snapped = 0.6f;
  static testing::AssertionResult IsNear(Float2 got, Float2 expected, float tolerance = Pointed);

  // Leaves a picture, and must log no error. Each builds on the last: after one that fails, no more are taken.
  void Step(const std::string& name, const std::function<void()>& take);
  void Keep(const std::string& name) { Keep(name, *_user.Window()); }
  void Keep(const std::string& name, const engine::Texture& picture);

  // From squares
  void PutInTheMiddle(float x, float y);  // of the plan as it is shown
  Distance3 At(float x, float y, float height = 0) const;
  std::string Typed(int squares) const { return std::to_string(squares * _units.TypedPerSquare); }
  std::string Shown(int squares) const { return Typed(squares) + _units.Sign; }

  // To squares
  Float2 SizeOf(Distance3 size) const { return ToSquares(size.ToMM().XY()); }
  Float2 SizeOf(const Area& area) const;
  Float2 PlaceOf(const IBoxPositionedItem& item) const;
  Float2 PlaceOf(const Aperture& opening) const;
  Float2 PlaceOnWall(const Area& area) const;  // along the wall, and above the floor
  float RotationHandleReach() const;           // from the side of what it turns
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
