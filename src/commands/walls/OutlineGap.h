#pragma once
#include <optional>

#include "commands/walls/OpenEnds.h"
#include "commands/walls/OutlineFit.h"

// What a gap between the two open ends of an outline is: an error, or a wall that is still to be drawn.
namespace tessor::OutlineGap {

// How large an error in measuring may be, in mm. No wall fits into it, unless the user has said that the ends meet.
double GetLargestError(JoinedBy by);

// The sides at the two open ends: the one that was just brought to its place, and the other one.
struct Ends {
  size_t Brought, Other;
};

// The sides at the ends run along two lines, which cross at a corner.
//
//   one side ends ..   the other one ..      the gap is
//   at the corner      ends there, too       an error
//   at the corner      is longer             an error: the longer side is cut at the corner
//   at the corner      is shorter            a side that runs on to the corner, if the room is to be closed
//   elsewhere          ends elsewhere, too   a wall that is still to be drawn
//
// "At the corner" allows for an error in measuring. Parallel sides have no corner: if they are in line, one runs on to
// the other. A gap that closes once slanted sides turn is an error, too.
struct Gap {
  bool IsWall = false;
  std::optional<size_t> Adapted = {};  // the side that is cut or runs on
  double Growth = 0;                   // of that side, in mm
};

Gap Judge(const OutlineFit::Sides& sides, Ends ends, JoinedBy by);

}  // namespace tessor::OutlineGap
