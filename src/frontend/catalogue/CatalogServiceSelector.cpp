/*
 * Decides on creation where the catalogues come from and builds the matching services. OnCreated
 * takes the web branch only for the online type with a non-empty address, and otherwise reads
 * containers on the device. Both branches fill the same _services and _resourceFetcher, so users
 * of these needn't know which one ran. Only the web branch sets _server, on which IsOnline and
 * SetServiceURLs depend.
 */
#include "frontend/catalogue/CatalogServiceSelector.h"

#include "catalogue/protocol/ProtobufExtensions.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/services/HttpRequest.h"
#include "frontend/catalogue/BuildInDatabaseProcessor.h"
#include "frontend/catalogue/BuiltInCatalogServices.h"
#include "frontend/catalogue/QPXApertureCatalogService.h"
#include "frontend/catalogue/QPXResourceFetcher.h"
#include "frontend/catalogue/WwwCatalogServices.h"
#include "frontend/catalogue/WwwResourceFetcher.h"
#include "model/catalogue/AperturesDatabase.h"
#include "model/settings/Settings.h"

namespace tessor {

Routine CatalogServiceSelector::ValidateProtocolVersion() {
  const engine::HttpRequest request(_serviceUrl + "version", {.TimeoutSeconds = Settings::NetworkTimeout});
  co_await request.Finished();
  // A failed request ends the check silently, so an unreachable server isn't reported as a wrong
  // version. The reply must be the bare number as text. A mismatch only raises the message; the
  // services stay attached.
  if (!request.Error().empty() || request.Text() == std::to_string(ProtocolVersion)) co_return;
  DialogParameters message;
  message.DialogTitle = "Unsupported protocol version";
  message.DialogText =
      "Client protocol version is not compatible with the server protocol version. Please update your application and "
      "try again.";
  const std::string& supportContact = Deployment::Current.SupportContact;
  if (!supportContact.empty())
    message.DialogText += " If the error persists, please contact support at " + supportContact;
  Message.Raise(message);
}

SortingRule CatalogServiceSelector::RuleOf(UiTab tab) const {
  return CatalogItemSortingHelper::RuleOf(tab, SortingConfiguration.Configuration);
}

void CatalogServiceSelector::AttachWebCatalogues() {
  // The web services are built from the object inside _server, the same one whose address
  // SetServiceURLs changes later.
  const WebCatalogue& server = _server.emplace(_serviceUrl, Starter());
  _services.RoomObjectCatalogService = New<WwwRoomObjectCatalogService>(server, RuleOf(UiTab::Sani));
  _services.TileCatalogService = New<WwwTileCatalogService>(server, RuleOf(UiTab::Tile));
  _services.MaterialLibraryCatalogService = New<WwwMaterialLibraryCatalogService>(server, RuleOf(UiTab::Material));
  // Grouts don't come from the server even when online: this service is given no `server`.
  _services.GroutCatalogService = New<QPXBuiltInGroutCatalogService>(Starter(), RuleOf(UiTab::Joint));
  // Must follow the assignment of the room object service, or the fetcher would be given an empty
  // reference.
  _resourceFetcher = New<WwwResourceFetcher>(server, _services.RoomObjectCatalogService);
  if (engine::App::Current().Device.InternetAvailable()) Run(ValidateProtocolVersion());
}

void CatalogServiceSelector::AttachContainers() {
  // The start scene normally installs the shipped catalogues, but the planner may start without it. With a service URL
  // they are not installed, or they would take the place of the service's catalogues.
  engine::Guard([this] {
    // The address can be set in this branch too, namely when the configured type isn't Online, so
    // it has to be tested here.
    if (_serviceUrl.empty() && !BuildInDatabaseProcessor::Installed()) BuildInDatabaseProcessor::CheckDatabasesAtOnce();
  });
  // The locals keep the concrete container types for the fetcher below, while the members of
  // _services must also be able to hold the web variants.
  const auto objects = New<QPXRoomObjectCatalogService>(Starter(), RuleOf(UiTab::Sani));
  const auto tiles = New<QPXTileCatalogService>(Starter(), RuleOf(UiTab::Tile));
  const auto materials = New<QPXMaterialLibraryCatalogService>(Starter(), RuleOf(UiTab::Material));
  _services.RoomObjectCatalogService = objects;
  _services.TileCatalogService = tiles;
  _services.MaterialLibraryCatalogService = materials;
  _services.GroutCatalogService = New<QPXFileBasedGroutCatalogService>(Starter(), RuleOf(UiTab::Joint));
  _resourceFetcher = New<QPXResourceFetcher>(_serviceUrl, objects, tiles, materials);
}

void CatalogServiceSelector::OnCreated() {
  _serviceUrl = Configuration.serviceUrl;
  if (Configuration.serviceType == ServiceType::Online && !_serviceUrl.empty())
    AttachWebCatalogues();
  else
    AttachContainers();
  _services.ProjectFilesCatalogService = New<ProjectFilesCatalogService>();

  // These services are guarded, so that the planner still starts if its doors or room templates can't be read.
  engine::Guard([this] { _services.ApertureCatalogDatabase = New<QPXApertureCatalogService>(Starter()); });
  engine::Guard([this] { _services.RoomTemplatesCatalogService = New<BuiltInRoomTemplateCatalogService>(); });
  // Follows the guarded creation, so that Instance gets the new database, or stays without one if
  // the creation failed.
  AperturesDatabase::Instance = _services.ApertureCatalogDatabase;
}

// Instance is static and would otherwise still refer to this component's database after the
// component is gone.
void CatalogServiceSelector::OnDestroyed() { AperturesDatabase::Instance = {}; }

void CatalogServiceSelector::SetServiceURL(const std::string& address) {
  engine::Log(engine::LogLevel::Warning, "Setting service URL from script! Proceed with caution!");
  // Only the stored text changes. The choice between web and device was made in OnCreated and
  // isn't made again.
  _serviceUrl = address;
}

void CatalogServiceSelector::SetServiceURLs() {
  // After AttachContainers _server is empty, and dereferencing an empty optional is undefined
  // behaviour.
  if (!_server) throw InvalidCastError("The catalogues of this planner lie on the device.");
  _server->SetBackendURL(_serviceUrl);
}

bool CatalogServiceSelector::MandatoryDatabasesAvailable() const {
  // Needs OnCreated to have run, since the four services are set there and are used here without a
  // null check.
  return _services.RoomObjectCatalogService->DatabasesAvailable() &&
         _services.TileCatalogService->DatabasesAvailable() &&
         _services.MaterialLibraryCatalogService->DatabasesAvailable() &&
         _services.GroutCatalogService->DatabasesAvailable();
}

}  // namespace tessor
