#pragma once
#include <vector>

#include "commands/walls/OutlineFit.h"

// Who pays if the sides of an outline leave a gap: which of them change so that it closes. One sum of prices decides,
// and its price list stands in the source file.
namespace tessor::WhoPays {

// A side of the outline, and what is known of it.
struct Payer {
  OutlineFit::Vector Start, End;  // where it is
  OutlineFit::Vector Way;         // as it is to be, with the gap that this leaves
  double Length = 0;              // as it was measured, in mm
  double Turned = 0;              // the angle by which it has paid
  bool IsMeasured = true;         // false for a length that nobody has told yet: it may become any
  bool KeepsLength = false;       // this length was just told, so others pay for it
  bool KeepsDirection = false;    // its direction is known
  bool IsSquare = false;          // it runs at right angles to others
  bool Follows = false;           // it may turn as far as the corner takes it that it shares with the told length
  bool IsCorrected = false;       // its length was measured again
  bool HasGivenWay = false;       // it has paid before by its length
  bool IsOccupied = false;        // something stands at it
};

// A way to close the outline. The start of the side `Fixed` stays where it is.
struct Settlement {
  OutlineFit::Sides Sides;
  size_t Fixed = 0;
  double Price = 0;
};

// All ways to close the outline by two changes, the cheapest first. A change is another length or another direction.
// The start of the first side stays if it can.
std::vector<Settlement> FindWaysToClose(const std::vector<Payer>& payers);

}  // namespace tessor::WhoPays
