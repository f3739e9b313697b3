#pragma once
#include "catalogue/resources/IResourceFetcher.h"
#include "engine/Component.h"
#include "engine/Signal.h"
#include "frontend/catalogue/Deployment.h"
#include "frontend/catalogue/WebCatalogue.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiState.h"

namespace tessor {

// Chooses between the web service and the containers on the device, and owns the catalogue services.
class CatalogServiceSelector final : public engine::Component {
 public:
  ContentDeliveryConfiguration Configuration = Deployment::Current.ContentDelivery;
  SidebrowserSortingConfiguration SortingConfiguration = Deployment::Current.Sorting;

  engine::Signal<const DialogParameters&> Message;  // raised with what the user must be told about the service

  void OnCreated() override;
  void OnDestroyed() override;

  const PlannerServices& Services() const { return _services; }
  const Ref<IResourceFetcher>& ResourceFetcher() const { return _resourceFetcher; }
  // Whether objects, tiles, materials and grouts are all available. Without them the planner can only be used for
  // drawing.
  bool MandatoryDatabasesAvailable() const;

  bool IsOnline() const { return _server.has_value(); }  // false: the catalogues are read from the device
  const std::string& ServiceURL() const { return _serviceUrl; }
  // For testing. The services keep the old address until SetServiceURLs is called.
  void SetServiceURL(const std::string& address);
  // Passes ServiceURL() on to the web services. Raises an InvalidCastError unless IsOnline().
  void SetServiceURLs();

 private:
  void AttachWebCatalogues();
  void AttachContainers();
  Routine ValidateProtocolVersion();
  SortingRule RuleOf(UiTab tab) const;

  std::string _serviceUrl;
  std::optional<WebCatalogue> _server;
  PlannerServices _services;
  Ref<IResourceFetcher> _resourceFetcher;
};

}  // namespace tessor
