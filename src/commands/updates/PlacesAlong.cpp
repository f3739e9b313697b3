/*
 * Spreads the change of a side's length over the places where areas end. The constructor collects
 * the fixed places in order and treats each section between two of them by itself: Divide cuts it
 * into strips, ShareOut gives its growth to those that FindYielding picks, and the moves add up
 * from strip to strip. GetMove then takes the nearest recorded place.
 */
#include "commands/updates/PlacesAlong.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

constexpr float infinity = std::numeric_limits<float>::infinity();

// A part of the side on which no area begins or ends.
struct Strip {
  float Start, Width;
  float Height = 0;            // how far up areas reach there
  float Narrowest = infinity;  // the width of the narrowest of them
  float Growth = 0;
};

bool Meet(float a, float b) { return std::abs(a - b) <= Tolerances::Touching; }

// Lets two areas that meet at a seam count as one. Returns whether any do.
bool Join(std::vector<PlacesAlong::Covered>& areas, float seam) {
  bool areJoined = false;
  for (auto& [before, height] : areas)
    for (auto& [behind, otherHeight] : areas) {
      if (!Meet(before.Max, seam) || !Meet(behind.Min, seam) || !Meet(height, otherHeight)) continue;
      // Both entries take the joint span, so 0 to 600 and 600 to 1000 each become 0 to 1000, and
      // Divide finds no end of theirs at the seam.
      before = behind = {before.Min, behind.Max};
      areJoined = true;
    }
  return areJoined;
}

std::vector<Strip> Divide(float from, float to, const std::vector<PlacesAlong::Covered>& areas) {
  std::vector<float> ends{from, to};
  for (const PlacesAlong::Covered& area : areas)
    for (const float end : {area.Places.Min, area.Places.Max})
      if (end > from && end < to && std::ranges::none_of(ends, [&](float other) { return Meet(end, other); }))
        ends.push_back(end);
  std::ranges::sort(ends);

  std::vector<Strip> strips;
  for (size_t i = 1; i < ends.size(); i++) {
    Strip strip{ends[i - 1], ends[i] - ends[i - 1]};
    // Areas end at the edges of strips, give or take the tolerance, so the middle tells which of
    // them cover the strip.
    const float middle = strip.Start + strip.Width / 2;
    for (const auto& [places, height] : areas) {
      if (middle < places.Min || middle > places.Max) continue;
      strip.Height = std::max(strip.Height, height);
      strip.Narrowest = std::min(strip.Narrowest, places.Max - places.Min);
    }
    strips.push_back(strip);
  }
  return strips;
}

// The strip that gives way before all others. Null if none is left.
Strip* FindYielding(std::vector<Strip>& strips) {
  const float lowest = std::ranges::min(strips, {}, &Strip::Height).Height;
  Strip* yielding = nullptr;
  // Going backwards, the search stops at the first higher strip after a low one, so only the last
  // low run counts. Of equals, the later strip stays.
  for (size_t i = strips.size(); i-- > 0;) {
    if (strips[i].Height > lowest + Tolerances::Unseen) {
      if (yielding) break;
    } else if (!yielding || strips[i].Narrowest > yielding->Narrowest + Tolerances::Unseen) {
      yielding = &strips[i];
    }
  }
  return lowest < infinity ? yielding : nullptr;
}

void ShareOut(float growth, std::vector<Strip>& strips) {
  constexpr float widestJoint = 10;  // mm; what areas leave between them
  // Infinite height takes a strip out of the choice: here the joints, which keep their width, and
  // below each strip that has had its turn.
  for (Strip& strip : strips)
    if (strip.Width < widestJoint + Tolerances::Touching) strip.Height = infinity;
  while (std::abs(growth) > Tolerances::Rounding) {
    Strip* strip = FindYielding(strips);
    if (!strip) return;
    const bool isBare = strip->Height == 0;
    // A covered strip 30 mm wide that should shrink by 50 keeps a width of Unseen, and about 20
    // are left for the next.
    strip->Growth = isBare ? growth : std::max(growth, Tolerances::Unseen - strip->Width);
    strip->Height = infinity;
    growth -= strip->Growth;
  }
}

}  // namespace

PlacesAlong::PlacesAlong(const std::vector<Known>& known, const std::vector<Known>& seams, std::vector<Covered> areas) {
  // Returns whether the place is a new one: each area that ends there names it.
  const auto add = [](const Known& place, std::vector<Moved>& places) {
    const float was = place.Was;
    const auto next = std::ranges::find_if(places, [&](const Moved& other) { return other.Place > was; });
    // After the two corners, a place counts only if it lies between recorded ones and touches
    // neither, so the first to name it sets its move.
    const bool isBetween =
        next != places.begin() && next != places.end() && !Meet(std::prev(next)->Place, was) && !Meet(next->Place, was);
    const bool isNew = places.size() < 2 || isBetween;
    if (isNew) places.insert(next, {was, place.Is - was});
    return isNew;
  };
  for (const Known& place : known) add(place, _moved);
  std::vector<Moved> fixed = _moved;
  // A seam where areas were joined keeps its known move for GetMove, but doesn't bound a section.
  for (const Known& seam : seams)
    if (add(seam, _moved) && !Join(areas, seam.Was)) add(seam, fixed);
  for (size_t i = 1; i < fixed.size(); i++) {
    std::vector<Strip> strips = Divide(fixed[i - 1].Place, fixed[i].Place, areas);
    ShareOut(fixed[i].By - fixed[i - 1].By, strips);
    float move = fixed[i - 1].By;
    for (const Strip& strip : strips) {
      _moved.push_back({strip.Start, move});
      move += strip.Growth;
    }
  }
}

float PlacesAlong::GetMove(float place) const {
  return std::ranges::min(_moved, {}, [&](const Moved& moved) { return std::abs(moved.Place - place); }).By;
}

}  // namespace tessor
