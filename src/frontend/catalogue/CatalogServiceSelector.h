#pragma once
#include "catalogue/resources/IResourceFetcher.h"
#include "engine/Component.h"
#include "frontend/Deployment.h"
#include "frontend/catalogue/WebCatalogue.h"
#include "viewmodel/UiState.h"

namespace tessor {

// Decides where the catalogues come from, and has the services for all of them.
class CatalogServiceSelector final : public engine::Component {
 public:
  ContentDeliveryConfiguration Configuration = Deployment::Current.ContentDelivery;
  SidebrowserSortingConfiguration SortingConfiguration = Deployment::Current.Sorting;

  void OnCreated() override;
  void OnDestroyed() override;

  const PlannerServices& Services() const { return _services; }
  const Ref<IResourceFetcher>& ResourceFetcher() const { return _resourceFetcher; }
  // Without these the planner can only be used for drawing.
  bool MandatoryDatabasesAvailable() const;

  bool IsOnline() const { return _server.has_value(); }  // else the catalogues lie on the device
  const std::string& ServiceURL() const { return _serviceUrl; }
  void SetServiceURL(const std::string& address);  // for testers; the services keep theirs until SetServiceURLs
  void SetServiceURLs();                           // an InvalidCastError unless online

 private:
  void AttachWebCatalogues();
  void AttachContainers();
  SortingRule RuleOf(UiTab tab) const;

  std::string _serviceUrl;
  std::optional<WebCatalogue> _server;
  PlannerServices _services;
  Ref<IResourceFetcher> _resourceFetcher;
};

}  // namespace tessor
