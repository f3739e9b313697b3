/*
 * Checks the camera's directions, projection, limits and orbits, the standard viewpoints around a
 * room, and the conversion between angles and directions. PixelOf projects a point with the
 * camera's matrices and so serves as the counterpart to the pick ray and as proof that an orbit
 * keeps its centre in the middle of the screen. The random tests use fixed seeds, so a failure
 * comes back on the next run.
 */
#include "views/3d/Camera.h"

#include <gtest/gtest.h>

#include <random>

#include "math/primitives/Distance2Rectangle.h"
#include "model/AddWalls.h"
#include "model/derived/RoomExtensions.h"
#include "views/3d/CameraHelper.h"
#include "views/3d/Picking.h"
#include "views/3d/ViewpointHelper.h"

namespace tessor {
namespace {

constexpr Float2 Size(1280, 800);

// Sets the screen size as well, since the projection depends on its proportions. Pan comes before
// tilt here, but after it in the viewpoint.
void Place(Camera& camera, const Float3& location, float pan, float tilt) {
  camera.ScreenSizeChanged(Size);
  camera.AssignFrom({Angle::FromDegrees(45), location, Angle::FromDegrees(tilt), Angle::FromDegrees(pan)});
}

// View and projection give coordinates from -1 to 1, which are mapped to pixels: (0, 0) becomes
// (640, 400). Y is turned round because pixel rows count downwards.
Float2 PixelOf(const Float3& point, const Camera& camera) {
  const Float3 seen = point.TransformCoordinate(camera.ViewMatrix).TransformCoordinate(camera.ProjectionMatrix);
  return {(seen.X + 1) / 2 * Size.X, (1 - seen.Y) / 2 * Size.Y};
}

// Takes away the part of the way that runs along the ray and measures the rest. This is right only
// for a direction of length 1.
float DistanceTo(const Ray<Float3>& ray, const Float3& point) {
  const Float3 way = point - ray.Origin;
  return (way - ray.Direction * Float3::Dot(way, ray.Direction)).Length();
}

struct RandomCamera : Camera {
  explicit RandomCamera(std::mt19937& random) {
    // The tilt stays 5° short of vertical and the height above the camera's lower limit of 25,
    // while the pan also goes past a full turn.
    std::uniform_real_distribution<float> place(-8000, 8000), height(100, 5000), pan(-400, 400), tilt(-85, 85);
    Place(*this, {place(random), place(random), height(random)}, pan(random), tilt(random));
  }
};

TEST(Camera3D, LooksWherePanAndTiltSay) {
  const struct {
    float Pan, Tilt;
    Float3 Forward, Up;
  } cases[] = {{0, 0, {0, -1, 0}, {0, 0, 1}},   {90, 0, {1, 0, 0}, {0, 0, 1}},   {180, 0, {0, 1, 0}, {0, 0, 1}},
               {-90, 0, {-1, 0, 0}, {0, 0, 1}}, {0, 90, {0, 0, -1}, {0, -1, 0}}, {90, 90, {0, 0, -1}, {1, 0, 0}},
               {90, -90, {0, 0, 1}, {-1, 0, 0}}};
  Camera camera;
  for (const auto& row : cases) {
    Place(camera, {0, 0, 100}, row.Pan, row.Tilt);
    EXPECT_LT(Float3::Distance(ForwardDirection(camera), row.Forward), 1e-6f) << row.Pan << ", " << row.Tilt;
    EXPECT_LT(Float3::Distance(UpDirection(camera), row.Up), 1e-6f) << row.Pan << ", " << row.Tilt;
  }
  Place(camera, {0, 0, 1000}, 0, 0);  // as on the plan, x is on the right when -y lies ahead
  EXPECT_GT(PixelOf({100, -1000, 1000}, camera).X, Size.X / 2);
  EXPECT_LT(PixelOf({0, -1000, 1100}, camera).Y, Size.Y / 2);
}

TEST(Camera3D, PicksWhatItShows) {
  std::mt19937 random(1);
  std::uniform_real_distribution<float> share(0, 1), depth(500, 10'000);
  for (int i = 0; i < 500; ++i) {
    const RandomCamera camera(random);
    const Float2 pixel(share(random) * Size.X, share(random) * Size.Y);
    const Ray<Float3> ray = PickHelper::CalculatePickRay(pixel, Size, camera);
    // The ray starts 1 mm away from the camera towards the pixel, for pixels at the edge as well
    // as in the middle.
    EXPECT_NEAR(Float3::Distance(ray.Origin, camera.Location()), 1, 0.01f);
    const Float3 point = ray.Origin + ray.Direction * depth(random);
    EXPECT_LT(Float2::Distance(PixelOf(point, camera), pixel), 0.05f);
    EXPECT_LT(DistanceTo(PickHelper::CalculatePickRay(PixelOf(point, camera), Size, camera), point), 0.1f);
  }
}

TEST(Camera3D, TellsEachChangeAndStaysAboveTheFloor) {
  Camera camera;
  WeakEventHandle handle;
  std::string log;
  camera.OnFieldOfViewChanged.Subscribe(handle, [&](Angle) { log += "field "; });
  camera.OnLocationChanged.Subscribe(
      handle, [&](const Float3& location) { log += "location " + std::to_string(int(location.Z)) + " "; });
  camera.OnPanChanged.Subscribe(handle, [&](Angle) { log += "pan "; });
  camera.OnTiltChanged.Subscribe(handle, [&](Angle) { log += "tilt "; });
  // The height of -100 is raised to 25 before anybody is told, so listeners never see a camera
  // below the limit.
  camera.AssignFrom(Viewpoint{Angle(), {0, 0, -100}, Angle(), Angle()});
  EXPECT_EQ(log, "field location 25 pan tilt ");
  EXPECT_EQ(camera.Location(), Float3(0, 0, 25));
}

TEST(Camera3D, KeepsThePointItCirclesInItsPlace) {
  std::mt19937 random(2);
  std::uniform_real_distribution<float> turn(-0.3f, 0.3f), depth(1000, 6000);
  for (int i = 0; i < 300; ++i) {
    RandomCamera camera(random);
    // The orbit radius is at most 6000, so the limit at the floor cannot shorten a turn and change
    // the distance.
    camera.SetLocation(camera.Location() + Float3(0, 0, 8000));  // far from the floor
    const Float3 point = camera.Location() + ForwardDirection(camera) * depth(random);
    const float distance = Float3::Distance(camera.Location(), point);
    camera.RotateAroundPointHorizontal(point, turn(random));
    // A turn of 0.3 is about 17°, so from less than 70° the camera stays short of 90°, where its
    // orbit would stop.
    if (std::abs(camera.Tilt().ToDegrees()) < 70) camera.RotateAroundPointSagittal(point, turn(random));
    EXPECT_NEAR(Float3::Distance(camera.Location(), point), distance, 0.05f);
    EXPECT_LT(Float2::Distance(PixelOf(point, camera), Size * 0.5f), 0.05f);
  }
}

TEST(Camera3D, OrbitsFromStraightAboveInTheDirectionItLooks) {
  Camera camera;
  // Looking straight down, the forward direction is the same for each pan, so only the pan can
  // tell to which side the camera swings.
  for (const float pan : {0.0f, 90.0f, 200.0f}) {
    Place(camera, {0, 0, 5000}, pan, 90);
    camera.RotateAroundPointSagittal({0, 0, 0}, MathF::PI / 4);
    EXPECT_NEAR(camera.Tilt().ToDegrees(), 45, 0.01f);
    EXPECT_LT(Float2::Distance(PixelOf({0, 0, 0}, camera), Size * 0.5f), 0.5f) << pan;
  }
}

TEST(Camera3D, EndsItsOrbitAtTheFloorAndAtTheZenith) {
  Camera camera;
  // The camera is about 18° above the floor as seen from the origin, at a radius of about 3162. A
  // turn of 1, or 57°, would take it below, so it stops at height 25. The turn of -3 goes the
  // other way, past the zenith, and stops at tilt 90°.
  Place(camera, {0, 3000, 1000}, 0, 20);
  camera.RotateAroundPointSagittal({0, 0, 0}, 1);
  EXPECT_NEAR(camera.Location().Z, 25, 0.5f);
  EXPECT_NEAR(camera.Location().Y, std::hypot(3000, 1000), 0.5f);
  camera.RotateAroundPointSagittal({0, 0, 0}, -3);
  EXPECT_NEAR(camera.Tilt().ToDegrees(), 90, 0.001f);
}

TEST(ViewpointHelper, LooksAtTheRoomsCentreFromAllSides) {
  Room room(Distance::FromMM(2500));
  AddWalls(room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  const Float2 size = RoomExtensions::GetTopViewWallBounds(room).GetDimensions().ToMM();
  const Float3 centre = RoomExtensions::GetTopViewRoomCenter(room).ToMM();
  const struct {
    Viewpoint From;
    Float3 Away;
  } cases[] = {
      {ViewpointHelper::GetTopViewpoint(room), {0, 0, (2500 + size.X) * 1.2f - 1250}},
      {ViewpointHelper::GetLeftViewPoint(room), {-2500 - size.X, 0, 0}},
      {ViewpointHelper::GetRightViewPoint(room), {2500 + size.X, 0, 0}},
      {ViewpointHelper::GetBackViewPoint(room), {0, -2500 - size.Y, 0}},
      {ViewpointHelper::GetFrontViewPoint(room), {0, 2500 + size.Y, 0}},
  };
  Camera camera;
  for (const auto& row : cases) {
    camera.AssignFrom(row.From);
    EXPECT_LT(Float3::Distance(camera.Location(), centre + row.Away), 0.1f) << row.Away.ToString();
    const Float3 way = (centre - camera.Location()).Normalize();
    EXPECT_LT(Float3::Distance(way, ForwardDirection(camera)), 0.002f) << row.Away.ToString();
  }
  EXPECT_EQ(ViewpointHelper::GetCenterViewPoint(room).Location, centre);
}

TEST(CameraHelper, FindsTheAnglesOfDirectionsAgain) {
  for (const float tilt : {-90.0f, -30.0f, 0.0f, 75.0f}) {
    for (const float pan : {-170.0f, -90.0f, 0.0f, 40.0f, 179.0f}) {
      // At a tilt of -90° the forward direction is vertical and no longer tells the pan; the up
      // direction does, so both are needed to find the angles again.
      const auto [up, forward] = CameraHelper::CalculateUpForward(Angle::FromDegrees(tilt), Angle::FromDegrees(pan));
      const auto found = CameraHelper::CalculateTiltPan(up, forward);
      EXPECT_NEAR(Angle::FromRadians(found.Tilt).ToDegrees(), tilt, 0.001f);
      EXPECT_NEAR(Angle::FromRadians(found.Pan).ToDegrees(), pan, 0.001f);
    }
  }
}

}  // namespace
}  // namespace tessor
