#pragma once
#include "engine/Component.h"

namespace tessor {

class DatabaseProcessorUI;

// Prepares the catalogues in the start scene, and then goes on to the planner.
class QPXStartupProcessor : public engine::Component {
 public:
  engine::Alive<DatabaseProcessorUI> Display = {};  // set by the scene

  void OnStarted() override;

 private:
  Routine ProcessDatabases();
  void DbPreparationComplete();
};

}  // namespace tessor
