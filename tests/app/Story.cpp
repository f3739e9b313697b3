/*
 * Translates between the grid squares in which the walkthrough is written and the planner's own
 * lengths, and runs its steps. A step acts through the simulated user, then keeps a picture and
 * collects the logged errors. Positions in both directions rest on one origin, which
 * PutInTheMiddle sets before the first wall is drawn.
 */
#include "app/Story.h"

#include <algorithm>
#include <sstream>

#include "Picture.h"
#include "files/RoomDifference.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/Wall.h"
#include "model/elements/WallKnot.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "viewmodel/UiProxy.h"
#include "views/base/View2DBase.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor {

Story::Story(UnitSystem units) : _units(std::move(units)) {
  // Each unit system clears only its own folder, so walkthroughs running in parallel don't delete
  // each other's pictures.
  std::filesystem::remove_all("build/pictures/walkthrough/" + _units.Name);
}

testing::AssertionResult Story::IsNear(Float2 got, Float2 expected, float tolerance) {
  if (got.EpsilonEquals(expected, tolerance)) return testing::AssertionSuccess();
  return testing::AssertionFailure() << got.ToString() << " instead of " << expected.ToString();
}

void Story::Step(const std::string& name, const std::function<void()>& take) {
  if (testing::Test::HasFailure()) return;
  SCOPED_TRACE(name);
  // An exception becomes a test failure here, so the picture that shows where the step got stuck
  // is still taken.
  EXPECT_NO_THROW(take());
  EXPECT_NO_THROW(Keep(name));
  EXPECT_EQ(_user.TakeLoggedErrors(), std::vector<std::string>());
}

void Story::Keep(const std::string& name, const engine::Texture& picture) {
  ++_pictures;
  // The number keeps the files in the order of the story: the second picture, "settings page",
  // becomes 02-settings-page.png.
  std::string file = (_pictures < 10 ? "0" : "") + std::to_string(_pictures) + " " + name + ".png";
  std::ranges::replace(file, ' ', '-');
  KeepPicture("walkthrough/" + _units.Name + "/" + file, picture);
}

void Story::PutInTheMiddle(float x, float y) {
  const Float2 middle = ToSquares(_user.MiddleOfPlan().ToMM());
  // Rounded to whole squares so that the origin stays on the grid. With the middle at (31.4, 20.2)
  // and (20, 16) wanted there, the origin is (11, 4) squares.
  _origin = {_units.Square * std::round(middle.X - x), _units.Square * std::round(middle.Y - y)};
}

Distance3 Story::At(float x, float y, float height) const {
  return {_origin.X + _units.Square * x, _origin.Y + _units.Square * y, _units.Square * height};
}

Float2 Story::SizeOf(const Area& area) const {
  const Rectangle2D bounds = area.GetBounds();
  return ToSquares({float(bounds.Width), float(bounds.Height)});
}

Float2 Story::PlaceOf(const IBoxPositionedItem& item) const { return ToPlace(item.Position->Location.ToMM().XY()); }
Float2 Story::PlaceOf(const Aperture& opening) const { return ToPlace(ApertureExtensions::GetCenter(opening).XY()); }

Float2 Story::PlaceOnWall(const Area& area) const {
  const Rectangle2D bounds = area.GetBounds();
  // Areas count down from the top of the wall. A centre at 900 mm on a wall of 2400 mm is 1500 mm
  // above the floor, or 15 metric squares.
  return ToSquares({float(bounds.CenterX()), TheRoom().WallHeight.ToMM() - float(bounds.CenterY())});
}

float Story::RotationHandleReach() const {
  const float zoom = _user.Planner().CurrentView2D()->Zoom();
  // The offset is fixed on the screen, so the reach in squares changes with the zoom and has to be
  // asked for anew.
  return CoordinateSpaceConverter::ScreenToWorld(Settings::RotationGizmoOffset, zoom) / _units.Square;
}

std::string Story::Outline() const {
  // Going through a whole number also turns a tiny negative value into 0 instead of -0.
  const auto rounded = [](float squares) { return double(std::lround(squares * 100)) / 100; };
  std::ostringstream text;
  for (const Ref<Wall>& wall : TheRoom().Walls) {
    const Float2 corner = ToPlace(wall->StartKnot->Location.ToMM());
    text << (text.tellp() > 0 ? " " : "") << rounded(corner.X) << ',' << rounded(corner.Y);
  }
  return text.str();
}

const Room& Story::TheRoom() const { return _user.Planner().Framework.Room(); }
Ref<IPickableItem> Story::Selection() const { return _user.Planner().Framework.SelectionManager->Selection(); }

std::string Story::RoomAsText() const { return TextOf(TheRoom()); }

}  // namespace tessor
