/*
 * Renders corner lists and room outlines as text for assertions and failure messages, and checks a
 * staged room for consistency. OutlineOf collects the locations of the room's knots in order and
 * hands them to TextOf, so outlines of rooms and plain corner lists compare as equal strings.
 * ExpectSoundRoom only reads the room and reports through EXPECT, so one call can show several
 * broken rules.
 */
#pragma once
#include <gtest/gtest.h>

#include "math/polygons/PolygonTools.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/room/Bindings.h"
#include "model/room/RoomVerifier.h"
#include "model/room/WallChain.h"
#include "views/plan/PlanStage.h"

namespace tessor {

// The corners as a text, in order and rounded to whole mm: "0,0 4000,0 ".
inline std::string TextOf(const std::vector<Float2>& corners) {
  std::string text;
  for (const Float2 corner : corners)
    text += std::to_string(std::lround(corner.X)) + ',' + std::to_string(std::lround(corner.Y)) + ' ';
  return text;
}
inline std::string OutlineOf(const Room& room) {
  std::vector<Float2> corners;
  for (const Ref<WallKnot>& knot : RoomExtensions::TryEnumerateKnotsInOrder(room))
    corners.push_back(knot->Location.ToMM());
  return TextOf(corners);
}

// Checks the room's invariants, which must hold between gestures whatever the user has done.
template <class TView>
void ExpectSoundRoom(PlanStage<TView>& stage) {
  const Room& room = stage.Room();
  // Pending changes count as a failure, so call this only after the last edit was committed.
  EXPECT_TRUE(dynamic_cast<UpdatesManager&>(*stage.Framework.UpdatesManager).ChangesCommited());
  EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(room));
  if (RoomExtensions::IsClosed(room)) {
    const auto inner = FloorExtensions::GetInnerFloorPolygon(room), outer = FloorExtensions::GetOuterFloorPolygon(room);
    // Absolute values make the comparison independent of the direction in which the polygons run.
    // Equal areas fail too.
    EXPECT_GT(std::abs(PolygonTools::GetArea(outer)), std::abs(PolygonTools::GetArea(inner)));
  }
  for (const Ref<Binding>& binding : room.Bindings) {
    const auto parent = binding->Parent->DataModelParent();
    // A parent may be a wall knot instead of something the room contains, while the child below
    // has no such exception.
    EXPECT_TRUE(RoomExtensions::Contains(room, *parent) || As<WallKnot>(parent));
    EXPECT_TRUE(RoomExtensions::Contains(room, *binding->Child->DataModelChild()));
  }
}

}  // namespace tessor
