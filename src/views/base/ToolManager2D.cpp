/*
 * Adds snapping, highlighting and overlays to the dispatching of the base class. For each pointer
 * position, `Snap` asks the one tool that wants snapping for its points, movements and constraint,
 * lets the solver find a shift, and shows the feedback in `_snappingOverlay`. That layer lives as
 * long as the manager and only its feedback slot changes. Whether a factory is on is decided when
 * tools are added, from `GlobalSnappingState` and the user's `SnappingStates`.
 */
#include "views/base/ToolManager2D.h"

#include <algorithm>

#include "views/base/EntityHighlightBehaviorBase.h"
#include "views/base/GlobalWatches.h"
#include "views/base/View2DBase.h"
#include "views/base/ViewManipulatorExtensions.h"
#include "views/constraints/Constraint.h"
#include "views/input/InputEvents.h"
#include "views/snapping/SnappingSolver2.h"
#include "views/snapping/SnappingSources.h"

namespace tessor {

namespace {

constexpr int FeedbackSlot = 1;  // a child index in `_snappingOverlay`

Ref<CompositeDrawingLayer2D> OverlaysOf(const Tools& behaviors, const std::string& name) {
  const auto overlays = New<CompositeDrawingLayer2D>(name);
  // The cast result is used unchecked, so all behaviours of a 2D view must derive from
  // `ToolBehavior2D`.
  for (const auto& behavior : behaviors) overlays->AddChildNode(As<ToolBehavior2D>(behavior)->GetToolOverlay());
  return overlays;
}

// How far a point snaps, in millimetres of the view's plane. The distance is constant on the screen, but stays between
// 0.12 and 1.2 grid steps.
float SnapDistance(Distance gridStep, float zoom) {
  const float step = gridStep.ToMM();
  // With a grid step of 100 mm, zoom 1 gives 1.2 * 25 = 30 mm. Zoom 5 would give 5 mm, which is
  // raised to 10, so the result is 12 mm; zoom 0.1 would give 250 mm, which is cut to 100, so the
  // result is 120 mm.
  return 1.2f * std::clamp(step / (4 * zoom), step / 10, step);
}

std::vector<SnappingPrimitive> GetPrimitives(const std::vector<Ref<ISnappingFactory>>& factories,
                                             const ViewInformation& viewPort) {
  std::vector<SnappingPrimitive> primitives;
  for (const auto& factory : factories) {
    if (!factory->Applicable()) continue;
    std::ranges::move(factory->GetSnappingPrimitives(viewPort), std::back_inserter(primitives));
  }
  return primitives;
}

std::string ToText(const std::vector<Float2>& points) {
  std::string text;
  for (const Float2 point : points) text += (text.empty() ? "" : ", ") + point.ToString();
  return text;
}

}  // namespace

ToolManager2D::ToolManager2D(View2DBase& view)
    : ToolManager(view), _view(view), _snappingOverlay(New<CompositeDrawingLayer2D>("snapping overlay layer")) {}

ToolManager2D::~ToolManager2D() = default;

Tools ToolManager2D::GetStaticBehaviors() {
  _entityHighlightBehavior = _view.GetHighlightBehavior();
  Tools behaviors = ToolManager::GetStaticBehaviors();
  // The highlight behaviour comes last, so it handles input after the view's other static
  // behaviours. A view may have none.
  if (_entityHighlightBehavior) behaviors.push_back(_entityHighlightBehavior);
  return behaviors;
}

void ToolManager2D::RefreshHighlight() {
  RefreshHitTestFromCache();
  if (_entityHighlightBehavior) _entityHighlightBehavior->RefreshCachedHighlight();
}

Ref<IDrawingLayer2D> ToolManager2D::GetStaticToolsOverlay() const {
  return OverlaysOf(StaticBehaviors(), "static tool behaviors layer");
}

Ref<IDrawingLayer2D> ToolManager2D::GetToolOverlay() const {
  // The tools' overlays are collected at the time of the call, so the layer must be fetched again
  // after the tools are replaced.
  return New<CompositeDrawingLayer2D>(
      std::vector<Ref<IDrawingLayer2D>>{OverlaysOf(Children(), "tool behaviors layer"), _snappingOverlay});
}

void ToolManager2D::OnChildAdded() {
  if (!GlobalSnappingState) {
    ToolExtensions::DisableAllSnappings(*this);
    return;
  }
  for (const auto& snappingSwitch : GetSnappingSwitches()) {
    // A name seen for the first time is stored as on; a known one keeps its state, so a snapping
    // that the user turned off stays off for the next tool.
    const bool isOn = SnappingStates.try_emplace(snappingSwitch->Name(), true).first->second;
    snappingSwitch->SetEnabled(isOn);
  }
}

std::vector<Ref<ISnappingSwitch>> ToolManager2D::GetSnappingSwitches() const {
  std::vector<Ref<ISnappingSwitch>> switches;
  std::map<std::string, Ref<CompositeSnappingSwitch>> byName;
  for (const auto& tool : Children()) {
    for (const auto& factory : tool->GetSnappingFactories()) {
      auto& snappingSwitch = byName[factory->Name()];
      // The vector keeps the order of the tools, while the map only finds names again. Factories
      // named A, B and A give two switches, and the first controls both factories named A.
      if (!snappingSwitch) switches.push_back(snappingSwitch = New<CompositeSnappingSwitch>(factory->Name()));
      snappingSwitch->Add(factory);
    }
  }
  return switches;
}

PointEventPosition ToolManager2D::Snap(const PointEventPosition& position) {
  const auto wantsSnapping = [](const Ref<ToolBehaviorBase>& tool) { return tool->Snap; };
  const auto tool = std::ranges::find_if(Children(), wantsSnapping);
  if (tool == Children().end()) {
    // Removes the lines left by a tool that snapped before.
    ClearSnappingOverlay();
    return position;
  }
  if (std::find_if(tool + 1, Children().end(), wantsSnapping) != Children().end())
    throw InvalidOperationError("Two tools want to snap at once.");

  const SnapInformation dragged = (*tool)->GetSnapInformation(position);
  const auto primitives = GetPrimitives(dragged.Factories, ViewManipulatorExtensions::GetViewPortInfo(_view));
  const auto constraint = ConstraintsExtensions::OptimizeConstraint((*tool)->GetConstraint(position));
  const auto result = SnappingSolver2::SnapPoints(dragged.Points, *dragged.MovementProvider, primitives, *constraint,
                                                  SnapDistance(_view.GridStep(), _view.Zoom()));
  // The feedback of the previous position is replaced, and the slot is set even if the solver
  // found nothing.
  _snappingOverlay->SetChildNode(FeedbackSlot,
                                 SnappingExtensions::GetFeedback(result)->GetFeedbackDrawingLayer(_view.Zoom()));

  if (GlobalWatches::AreWatched()) {
    GlobalWatches::Set("snapping points: ", ToText(dragged.Points));
    GlobalWatches::Set("snap delta: ", result ? result->Delta.ToString() : "empty");
  }
  const Distance2 delta = result ? Distance2::FromMM(result->Delta) : Distance2::Zero;
  // The pointer is moved by the shift of the dragged points, so it keeps its place relative to
  // them: at (510, 300) with a shift of (-10, 0) it becomes (500, 300). Pixel and room coordinates
  // are then derived anew to match.
  return _view.CalculateWorldPosition(position.World2DPosition + delta);
}

// Only the slot is emptied. The layer itself must stay, since overlays handed out by
// `GetToolOverlay` contain it.
void ToolManager2D::ClearSnappingOverlay() { _snappingOverlay->SetChildNode(FeedbackSlot, {}); }

void ToolExtensions::SetAllSnappingStates(ToolManager2D& manager, bool state) {
  // This reaches the current tools only. Tools added later are set by `OnChildAdded`, which goes
  // back to the user's choices if the global state is on.
  for (const auto& snappingSwitch : manager.GetSnappingSwitches()) snappingSwitch->SetEnabled(state);
  manager.GlobalSnappingState = state;
}

}  // namespace tessor
