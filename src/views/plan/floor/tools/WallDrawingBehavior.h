#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Clock.h"
#include "views/base/ToolBehavior.h"
#include "views/dimensions/DimensionLines.h"
#include "views/plan/floor/WallDrawingView.h"
#include "views/plan/floor/tools/TypedLength.h"

namespace tessor {

class WallDrawingMarkers;
struct CommandBase;
struct WallKnot1;

// Draws the outline of a room wall by wall. Each wall starts where the last one ended and follows the pointer until it
// is accepted; joined to the other end of the outline, it closes the room. Each accepted wall is one step of undo.
class WallDrawingBehavior : public ToolBehaviorBase2D<WallDrawingView> {
 public:
  WallDrawingBehavior();

  bool OrthogonalMode = false;  // walls run along the axes only
  // Finishes the outline as far as it is drawn: the wall that follows the pointer goes, until the pointer moves again.
  void OnPreDeactivate();

  void OnActivate() override;
  void OnDeactivate() override;
  void OnEvent(const IEvent& busEvent) override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnPointerLeft() override;
  void OnTap(const TouchEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  void OnKeyDown(const KeyboardEvent& e) override;
  void OnKeyUp(const KeyboardEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _overlay; }

  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  std::unique_ptr<ISnapMovementProvider> GetSnapMovementProvider(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  enum class ToolState {
    Start,     // the room is empty
    Continue,  // the outline goes on from one of its open ends
    Drawing,   // the start point of the next wall is set
    Locked     // the outline is closed
  };
  // A drawn wall, and its open end: the knot from which drawing goes on.
  struct DrawnWall {
    Ref<tessor::Wall> Wall;
    Ref<WallKnot1> Knot;
  };
  struct TypedWall {
    Ref<tessor::Wall> Wall;
    Distance Length;
  };

  void RegisterSnappings();
  void Restart();
  void DropWall();
  void EndDrawing();
  void TurnBodiesOutwards();

  bool TryStart(Distance2 position);
  void DrawTo(Distance2 position);
  bool TryDrawWall(Distance2 end);
  bool TryCreateWall(Distance2 end);
  bool TryMoveWall(Distance2 end);
  void Accept(Distance reach);
  Ref<WallKnot1> FindKnotToJoin(Distance2 position, Distance reach) const;
  void JoinTo(const Ref<WallKnot1>& knot);
  void SubmitTypedLength();
  void SetLength(Distance length);
  std::string TryTakeLength(Distance length);
  void TellChangedLengths();
  void BringIntoView(Distance2 place);
  void SetThickness(Distance thickness);
  void SetOrthogonalMode(bool isOn);
  void ReleaseShift();

  void NoteRest();
  void ForgetAim();
  Distance PointerReach() const;
  Distance2 Constrain(Distance2 position) const;
  void ShowDimensions();

  const Ref<CompositeDrawingLayer2D> _overlay;
  const Ref<WallDrawingMarkers> _markers;
  std::unique_ptr<DimensionLines> _dimensions;
  ToolState _state = ToolState::Start;
  Distance2 _start;                    // where `_moving`, or else the next wall, starts
  std::optional<DrawnWall> _moving;    // the wall that follows the pointer
  std::optional<DrawnWall> _previous;  // the wall from which the next one goes on
  bool _isPreviousNew = false;         // whether `_previous` was drawn in this run of the tool
  // Where the pointer asks the next wall to end; nothing until it has moved since the last wall was accepted.
  std::optional<Distance2> _aim;
  std::optional<Distance2> _restingAim;  // what `_aim` was when the mouse last rested
  // The last place of the mouse, and the one near which it has been since `_restingSince`. In unsnapped pixels.
  Float2 _pointer, _restingPlace;
  TimePoint _restingSince;
  bool _areBodiesChecked = false;
  Distance _wallThickness;
  TypedLength _typedLength;
  std::vector<TypedWall> _typedWalls;  // the walls whose lengths were entered, and those lengths
  bool _isShiftHeld = false;
};

}  // namespace tessor
