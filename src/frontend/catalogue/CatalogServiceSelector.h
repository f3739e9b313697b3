#pragma once
#include "catalogue/resources/IResourceFetcher.h"
#include "engine/Component.h"
#include "viewmodel/UiState.h"

namespace tessor {

// Decides where the catalogues come from, and has the services for all of them.
class CatalogServiceSelector final : public engine::Component {
 public:
  void OnCreated() override;
  void OnDestroyed() override;

  const PlannerServices& Services() const { return _services; }
  const Ref<IResourceFetcher>& ResourceFetcher() const { return _resourceFetcher; }
  // Without these the planner can only be used for drawing.
  bool MandatoryDatabasesAvailable() const;

 private:
  void AttachWebCatalogues(const std::string& address);
  void AttachContainers();

  PlannerServices _services;
  Ref<IResourceFetcher> _resourceFetcher;
};

}  // namespace tessor
