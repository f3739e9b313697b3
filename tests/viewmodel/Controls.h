#pragma once
#include <random>

#include "model/elements/SurfaceRegion.h"
#include "model/room/Bindings.h"
#include "viewmodel/PlannerStage.h"

namespace tessor {

// A button or a field of the panels.
struct Control {
  const char* Name;
  std::function<bool()> IsOffered;  // shown and enabled
  std::function<void()> Use;
};

// The panels of a planner with sample catalogues. What is typed into their fields is chosen by chance.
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
  SidebrowserStates::Items Entries;  // of the side browser
  std::vector<Control> Editing;      // change the room, each by one step of undo
  std::vector<Control> Looking;      // change what is shown, selected or in hand

 private:
  void AddWallControls();
  void AddElementControls();
  void AddCoveringControls();
  void AddStripControls();
  void AddTabControls();

  std::mt19937 _random;
};

}  // namespace tessor
