#pragma once
#include <optional>
#include <vector>

#include "math/primitives/BoundingSphere.h"
#include "model/services/TimeDeltaCalculator.h"
#include "views/3d/ToolBehavior3D.h"

namespace tessor {

// Moves the camera at any time, whatever tool is chosen: looks around, orbits, walks and flies. It stays near the room.
class CameraMoveBehavior : public ToolBehaviorBase3D {
 public:
  void OnActivate() override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseScroll(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  void OnDrag2Fingers(const TouchEvent& e) override;
  void OnDrag3Fingers(const TouchEvent& e) override;
  void OnPinch(const TouchEvent& e) override;
  void OnKeyDown(const KeyboardEvent& e) override;
  void OnKeyUp(const KeyboardEvent& e) override;
  void OnTick() override;

 private:
  void FollowRoom();
  Float3 RoomCenter() const;
  bool IsOverFloor(const Float3& location) const;

  void MoveTo(const Float3& location);
  void LookAround(Float2 degrees);
  void Orbit(Float2 pixels);
  void Approach(float step);
  void AnnounceMove(TouchPhase2 phase);

  std::vector<Float2> _floorContour;
  BoundingSphere _limits;
  Float3 _orbitTarget, _moveDestination;
  Float2 _previousPosition;  // of the pointer, pixels
  bool _isDown = false;      // a button was pressed over the view
  bool _isOrbiting = false;  // the one-finger drag orbits instead of looking around
  bool _isPinching = false;
  std::optional<TimeDeltaCalculator> _time;
};

}  // namespace tessor
