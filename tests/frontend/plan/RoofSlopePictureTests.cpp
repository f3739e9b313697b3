/*
 * Compares the floor view of a room with roof slopes, redrawn before it is framed, with a stored
 * picture in which the captions are in English.
 */
#include <gtest/gtest.h>

#include "frontend/Picture.h"
#include "model/RecordedRooms.h"
#include "model/UseTextsOf.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/FloorView.h"

namespace tessor {
namespace {

TEST(FloorPlanPicture, ShowsRoofSlopes) {
  UseTextsOf("English");
  PlanStage<FloorView> stage(LoadRoom("attic"));
  stage.View->SetPixelSize({480, 360});
  stage.View->SetWorkArea({{0, 0}, {480, 360}});
  stage.Redraw();
  ZoomOffsetHelper::FrameAll(*stage.View, false, 1.1f);
  ExpectPicture("attic.png", stage.View);
}

}  // namespace
}  // namespace tessor
