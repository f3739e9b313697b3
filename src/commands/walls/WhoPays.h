#pragma once
#include <optional>
#include <vector>

#include "commands/walls/OutlineFit.h"

// What changes in a closed outline if one of its sides gets another length. That length may have been misread, the room
// may get another size, or measures just don't fit together: several of these always explain it. One sum of prices
// tells which explanation is the best, and its price list stands in the source file.
namespace tessor::WhoPays {

// A side of the outline, and what is known of it.
struct Payer {
  OutlineFit::Vector Start, End;  // where it is
  double Length = 0;              // as it was measured, in mm
  double Turned = 0;              // the angle by which it has paid
  bool IsTyped = false;           // the user has told its length
  bool IsPointedOut = false;      // it was drawn without right angles, and nobody measures a direction
  bool IsCorrected = false;       // its length was measured again
  bool HasGivenWay = false;       // it has paid before by its length
  bool IsOccupied = false;        // something stands at it
  bool IsBare = false;            // nothing would be lost with it
};

// A way to close the outline again.
struct Settlement {
  OutlineFit::Sides Sides;         // without the one that goes
  std::vector<double> Turns = {};  // the angle by which each of them pays
  std::optional<size_t> Gone;      // this side goes, which only a misread length has left
  std::optional<size_t> Follower;  // this one of the sides, opposite the first one, gets another size with it
  size_t Fixed = 0;                // this one of the sides starts at `Start`
  OutlineFit::Vector Start = {};
  double Price = 0;
};

// All ways to give the first side this length, the best first. With `hasRightAngles`, no side turns that is square to
// others.
std::vector<Settlement> FindWays(const std::vector<Payer>& payers, double length, bool hasRightAngles);

}  // namespace tessor::WhoPays
