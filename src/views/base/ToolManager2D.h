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

  // Whether anything snaps. Setting it leaves the switches as they are: the functions below set both.
  bool GlobalSnappingState = false;
  // The user's choice by the names of the switches. New tools follow it.
  std::map<std::string, bool> SnappingStates;
  // One for each name, in the order in which the current tools bring them.
  std::vector<Ref<ISnappingSwitch>> GetSnappingSwitches() const;

  Ref<IDrawingLayer2D> GetStaticToolsOverlay() const;
  // The current tools' overlays, and above them what shows the snapping.
  Ref<IDrawingLayer2D> GetToolOverlay() const;
  // After the view has made its shapes anew.
  void RefreshHighlight() override;

 protected:
  Tools GetStaticBehaviors() override;
  void OnChildAdded() override;
  PointEventPosition Snap(const PointEventPosition& position) override;
  void ClearSnappingOverlay() override;

 private:
  View2DBase& _view;
  Ref<EntityHighlightBehaviorBase> _entityHighlightBehavior;
  Ref<CompositeDrawingLayer2D> _snappingOverlay;
};

namespace ToolExtensions {
// Switch all sources of snapping, and snapping itself. The user's choices stay as they are.
void SetAllSnappingStates(ToolManager2D& manager, bool state);
inline void DisableAllSnappings(ToolManager2D& manager) { SetAllSnappingStates(manager, false); }
inline void EnableAllSnappings(ToolManager2D& manager) { SetAllSnappingStates(manager, true); }
}  // namespace ToolExtensions

}  // namespace tessor
