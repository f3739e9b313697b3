#pragma once
#include "engine/Component.h"
#include "frontend/catalogue/OnDemandDatabaseProcessor.h"

namespace tessor {

class DatabaseProcessorUI;

// Prepares the catalogues in the start scene, and then goes on to the planner.
class QPXStartupProcessor : public engine::Component {
 public:
  engine::Alive<DatabaseProcessorUI> Display = {};  // set by the scene

  void OnStarted() override;

 private:
  Routine ProcessDatabases();
  void ProcessOnline(const std::string& serviceUrl);
  void DbPreparationComplete();

  std::unique_ptr<OnDemandDatabaseProcessor> _processor;  // null unless a service URL is configured
};

}  // namespace tessor
