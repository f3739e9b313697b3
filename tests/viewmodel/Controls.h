#pragma once
#include <random>

#include "model/elements/SurfaceRegion.h"
#include "model/room/Bindings.h"
#include "viewmodel/PlannerStage.h"

namespace tessor {

// A button or a field of the panels.
struct Control {
  const char* Name;
  std::function<bool()> IsOffered;  // whether the control is shown and enabled
  std::function<void()> Use;
};

// The controls of the panels, over a planner with sample catalogues. Their fields are given random values.
class ControlStage : public PlannerStage {
 public:
  explicit ControlStage(unsigned seed);
  ~ControlStage() override;

  int Pick(std::size_t count) { return std::uniform_int_distribution<int>(0, int(count) - 1)(_random); }
  Distance PickLength(int fromCm, int toCm) { return Distance::FromCM(float(fromCm + Pick(toCm - fromCm + 1))); }
  template <class T>
  Ref<T> Selected() const {
    return Proxy.Framework.SelectionManager->GetSelection<T>();
  }

  UiCommandContext& Context = Proxy.Actions.Context;
  UiState& State = Context.UiState;
  UiProxyActions& Actions = Proxy.Actions;
  SidebrowserStates::Items Entries;  // the entries that the side browser lists
  std::vector<Control> Editing;      // controls that change the room, each by one undo step
  std::vector<Control> Looking;      // controls that change only the view, the selection or the tool

 private:
  void AddWallControls();
  void AddElementControls();
  void AddCoveringControls();
  void AddStripControls();
  void AddTabControls();

  std::mt19937 _random;
};

}  // namespace tessor
