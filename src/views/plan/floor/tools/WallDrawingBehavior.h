#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "math/measurements/Distance2.h"
#include "views/base/ToolBehavior.h"
#include "views/dimensions/DimensionLines.h"
#include "views/plan/floor/WallDrawingView.h"
#include "views/plan/floor/tools/TypedLength.h"
#include "views/plan/floor/tools/WallAim.h"

namespace tessor {

class WallDrawingMarkers;
struct Meeting;
struct PointerPositions;
struct WallKnot1;
struct WallMeasure;

// Draws the outline of a room wall by wall. Each wall starts where the last one ended and follows the pointer until it
// is accepted; joined to the other end of the outline, it closes the room. Each accepted wall is one step of undo.
class WallDrawingBehavior : public ToolBehaviorBase2D<WallDrawingView> {
 public:
  WallDrawingBehavior();

  bool OrthogonalMode = false;  // walls run along the axes only
  // Finishes the outline as far as it is drawn: the wall that follows the pointer goes, until the pointer moves again.
  void OnPreDeactivate();
  // For a button that closes the room: enters what was typed for the wall that was pointed out. Returns false if there
  // is nothing left to close, or if no wall can have that length, which the user is told.
  bool EnterBeforeClosing();

  void OnActivate() override;
  void OnDeactivate() override;
  void OnEvent(const IEvent& busEvent) override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnTick() override;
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

  void RegisterSnappings();
  void Restart();
  void DropWall();
  void EndDrawing();
  void InvertRoom();

  bool TryStart(Distance2 position);
  void ReturnToStart();  // drops the wall that follows the pointer, and keeps its start
  void DrawTo(Distance2 position);
  bool TryDrawWall(Distance2 end, const WallMeasure* measure = nullptr);
  bool IsForbidden(Distance2 end, const WallMeasure* measure) const;
  void CreateWall(Distance2 end);
  void MoveWall(Distance2 end);
  void Accept();
  void AcceptAt(Distance2 pointer);
  void Join(const Meeting& meeting);
  // Return, a click or tap, and the field in the panel enter a length by these three. All end in EnterLength, which
  // tells the user why if no wall can take it.
  bool EnterTyped();
  bool EnterTypedAt(Distance2 pointer, Distance length);
  void EnterFromPanel(Distance length);
  bool TryCloseBy(Distance length, const Ref<WallKnot1>& other);
  bool EnterLength(Distance length);
  std::string TryEnterLength(Distance length);
  std::string TryCorrectPrevious(Distance length);
  std::string TryDrawLength(Distance length, Distance2 aim);
  std::string ExplainRefusal(Float2 direction, Distance length) const;
  WallMeasure MakeMeasure(Distance typed) const;
  void ShowLength(Distance length);
  void ShowPrevious();
  void BringIntoView(Distance2 place);
  void SetThickness(Distance thickness);
  void SetOrthogonalMode(bool isOn);
  void ReleaseShift();

  Ref<WallKnot1> FindEndUnder(Distance2 pointer) const;
  Ref<WallKnot1> FindEndAhead() const;
  Distance2 GetClicked(const PointerPositions& pointer) const;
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
  WallAim _aim;
  std::optional<Float2> _startPress;  // where the present drag of a finger has set `_start`, in pixels
  bool _areBodiesChecked = false;
  Distance _wallThickness;
  TypedLength _typedLength;
  bool _isShiftHeld = false;
};

}  // namespace tessor
