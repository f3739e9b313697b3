#pragma once
#include "math/vectors/Angle.h"
#include "math/vectors/Float2.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4x4.h"
#include "utility/WeakEvent.h"

namespace tessor {

struct Room;

// Where a camera stands and looks.
struct Viewpoint {
  Angle FieldOfView;  // vertical
  Float3 Location;    // mm
  Angle Tilt;         // positive: down
  Angle Pan;          // 0: along -y, 90°: along x
};

// A viewpoint that depends on where the room is and how large.
using Preset = Viewpoint (*)(const Room&);

// The camera of the 3D view. It is never nearer to the floor than the settings allow.
class Camera {
 public:
  Camera();

  Event<Angle> OnFieldOfViewChanged;
  Event<Float3> OnLocationChanged;
  Event<Angle> OnPanChanged, OnTiltChanged;
  Event<> OnUpdateStarted, OnUpdateFinished;  // bracket the many small changes of one move by the user

  Angle FieldOfView() const { return _viewpoint.FieldOfView; }
  void SetFieldOfView(Angle value);
  const Float3& Location() const { return _viewpoint.Location; }
  void SetLocation(const Float3& value);
  Angle Pan() const { return _viewpoint.Pan; }
  void SetPan(Angle value);
  Angle Tilt() const { return _viewpoint.Tilt; }
  void SetTilt(Angle value);
  void AssignFrom(const Viewpoint& other);
  void AssignFrom(const Camera& other);
  // Goes to a preset. As long as nobody moves the camera, `FollowRoom` then takes it to where the preset is by now.
  void GoTo(Preset preset, const Room& room);
  void FollowRoom(const Room& room);

  void ScreenSizeChanged(Float2 newSize);  // pixels

  void UpdateStarted() { OnUpdateStarted.Send(); }
  void UpdateFinished() { OnUpdateFinished.Send(); }

  // Orbit the camera around a point by `angle` radians, turning it with the move: about the vertical, or up and down.
  void RotateAroundPointHorizontal(const Float3& around, float angle);
  void RotateAroundPointSagittal(const Float3& around, float angle);

  // Eye space is left-handed: x to the right, y up, z ahead.
  Float4x4 ViewMatrix, ProjectionMatrix;

  // Not used by the planner:
  float NearClipPlane() const { return _nearClipPlane; }  // mm
  void SetNearClipPlane(float value);
  float FarClipPlane() const { return _farClipPlane; }
  void SetFarClipPlane(float value);

 private:
  void UpdateView();
  void UpdateProjection();

  Viewpoint _viewpoint;
  Preset _preset = nullptr;  // at which the camera stands; null once it was moved
  float _nearClipPlane, _farClipPlane;
  Float2 _pixelSize;
};

Float3 ForwardDirection(const Camera& camera);
Float3 UpDirection(const Camera& camera);
// The viewing direction projected onto the floor; defined even when the camera looks straight up or down.
Float3 LevelForward(const Camera& camera);

Angle LimitTilt(Angle tilt);  // clamps to between straight up and straight down

}  // namespace tessor
