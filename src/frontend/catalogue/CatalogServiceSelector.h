#pragma once
#include "catalogue/resources/IResourceFetcher.h"
#include "engine/Component.h"
#include "frontend/catalogue/WebCatalogue.h"
#include "viewmodel/UiState.h"

namespace tessor {

struct Deployment;

// Decides where the catalogues come from, and has the services for all of them.
class CatalogServiceSelector final : public engine::Component {
 public:
  void OnCreated() override;
  void OnDestroyed() override;

  const PlannerServices& Services() const { return _services; }
  const Ref<IResourceFetcher>& ResourceFetcher() const { return _resourceFetcher; }
  // Without these the planner can only be used for drawing.
  bool MandatoryDatabasesAvailable() const;

  bool IsOnline() const { return _server.has_value(); }  // else the catalogues lie on the device
  std::string ServiceURL() const { return _resourceFetcher->BackendServiceUrl(); }
  void SetServiceURL(const std::string& address);  // for testers; an InvalidOperationError unless online

 private:
  void AttachWebCatalogues(const Deployment& deployment);
  void AttachContainers(const Deployment& deployment);

  std::optional<WebCatalogue> _server;
  PlannerServices _services;
  Ref<IResourceFetcher> _resourceFetcher;
};

}  // namespace tessor
