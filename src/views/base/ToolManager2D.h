#pragma once
#include <map>
#include <string>
#include <vector>

#include "utility/Ref.h"
#include "views/base/ToolManager.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

class EntityHighlightBehaviorBase;
class View2DBase;
struct ISnappingSwitch;

// The tool manager of a 2D view: it snaps positions, knows the switches of what they snap to, and collects what the
// behaviours draw.
class ToolManager2D : public ToolManager {
 public:
  explicit ToolManager2D(View2DBase& view);
  ~ToolManager2D() override;

  // Whether snapping is on at all. Setting it leaves the snapping switches as they are; `SetAllSnappingStates` sets
  // both.
  bool GlobalSnappingState = false;
  // Which snapping switches the user has turned on, by their names. New tools start with these states.
  std::map<std::string, bool> SnappingStates;
  // One switch for each name among the current tools' snapping factories, in the order of the tools.
  std::vector<Ref<ISnappingSwitch>> GetSnappingSwitches() const;

  Ref<IDrawingLayer2D> GetStaticToolsOverlay() const;
  // The current tools' overlays, with the snapping feedback above them.
  Ref<IDrawingLayer2D> GetToolOverlay() const;
  // Repeats the hit test and applies the highlight again, after the view has recreated its shapes.
  void RefreshHighlight() override;
  void ClearSnappingOverlay() override;  // until the pointer moves again

 protected:
  Tools GetStaticBehaviors() override;
  void OnChildAdded() override;
  PointEventPosition Snap(const PointEventPosition& position) override;

 private:
  View2DBase& _view;
  Ref<EntityHighlightBehaviorBase> _entityHighlightBehavior;
  Ref<CompositeDrawingLayer2D> _snappingOverlay;
};

namespace ToolExtensions {
// Sets all snapping switches and `GlobalSnappingState`. The user's choices in `SnappingStates` stay as they are.
void SetAllSnappingStates(ToolManager2D& manager, bool state);
inline void DisableAllSnappings(ToolManager2D& manager) { SetAllSnappingStates(manager, false); }

// Not used by the planner:
inline void EnableAllSnappings(ToolManager2D& manager) { SetAllSnappingStates(manager, true); }

}  // namespace ToolExtensions

}  // namespace tessor
