#include "frontend/catalogue/CatalogServiceSelector.h"

#include "catalogue/protocol/ProtobufExtensions.h"
#include "engine/Log.h"
#include "engine/services/HttpRequest.h"
#include "frontend/Deployment.h"
#include "frontend/catalogue/BuildInDatabaseProcessor.h"
#include "frontend/catalogue/BuiltInCatalogServices.h"
#include "frontend/catalogue/QPXApertureCatalogService.h"
#include "frontend/catalogue/QPXResourceFetcher.h"
#include "frontend/catalogue/WwwCatalogServices.h"
#include "frontend/catalogue/WwwResourceFetcher.h"
#include "frontend/ui/panel/UiHelper.h"
#include "model/catalogue/AperturesDatabase.h"
#include "model/settings/Settings.h"
#include "viewmodel/DialogParameters.h"

namespace tessor {

namespace {

Routine ValidateProtocolVersion(std::string serviceUrl, std::string supportContact) {
  const engine::HttpRequest request(serviceUrl + "version", {.TimeoutSeconds = Settings::NetworkTimeout});
  co_await request.Finished();
  if (!request.Error().empty() || request.Text() == std::to_string(ProtocolVersion)) co_return;
  DialogParameters message;
  message.DialogTitle = "Unsupported protocol version";
  message.DialogText =
      "Client protocol version is not compatible with the server protocol version. Please update your application and "
      "try again. If the error persists, please contact support at " +
      supportContact;
  message.DialogConfirmAction = [] { UiHelper::Instance().HideDialog(); };
  UiHelper::Instance().DisplayDialog(message);
}

}  // namespace

void CatalogServiceSelector::AttachWebCatalogues(const Deployment& deployment) {
  const auto rule = [&](UiTab tab) { return CatalogItemSortingHelper::RuleOf(tab, deployment.Sorting); };
  const WebCatalogue& server = _server.emplace(deployment.ServiceUrl, Starter());
  _services.RoomObjectCatalogService = New<WwwRoomObjectCatalogService>(server, rule(UiTab::Sani));
  _services.TileCatalogService = New<WwwTileCatalogService>(server, rule(UiTab::Tile));
  _services.MaterialLibraryCatalogService = New<WwwMaterialLibraryCatalogService>(server, rule(UiTab::Material));
  _services.GroutCatalogService = New<QPXBuiltInGroutCatalogService>(Starter(), rule(UiTab::Joint));
  _resourceFetcher = New<WwwResourceFetcher>(server, _services.RoomObjectCatalogService);
  Run(ValidateProtocolVersion(deployment.ServiceUrl, deployment.SupportContact));
}

void CatalogServiceSelector::AttachContainers(const Deployment& deployment) {
  engine::Guard([] {  // the planner may start without its start scene
    if (!BuildInDatabaseProcessor::Installed()) BuildInDatabaseProcessor::CheckDatabasesAtOnce();
  });
  const auto rule = [&](UiTab tab) { return CatalogItemSortingHelper::RuleOf(tab, deployment.Sorting); };
  const auto objects = New<QPXRoomObjectCatalogService>(Starter(), rule(UiTab::Sani));
  const auto tiles = New<QPXTileCatalogService>(Starter(), rule(UiTab::Tile));
  const auto materials = New<QPXMaterialLibraryCatalogService>(Starter(), rule(UiTab::Material));
  _services.RoomObjectCatalogService = objects;
  _services.TileCatalogService = tiles;
  _services.MaterialLibraryCatalogService = materials;
  _services.GroutCatalogService = New<QPXFileBasedGroutCatalogService>(Starter(), rule(UiTab::Joint));
  _resourceFetcher = New<QPXResourceFetcher>(deployment.ServiceUrl, objects, tiles, materials);
}

void CatalogServiceSelector::OnCreated() {
  const Deployment deployment = Deployment::Read();
  if (deployment.Online && !deployment.ServiceUrl.empty())
    AttachWebCatalogues(deployment);
  else
    AttachContainers(deployment);
  _services.ProjectFilesCatalogService = New<ProjectFilesCatalogService>();

  // A planner without doors is better than none.
  engine::Guard([this] { _services.ApertureCatalogDatabase = New<QPXApertureCatalogService>(Starter()); });
  engine::Guard([this] { _services.RoomTemplatesCatalogService = New<BuiltInRoomTemplateCatalogService>(); });
  AperturesDatabase::Instance = _services.ApertureCatalogDatabase;
}

void CatalogServiceSelector::OnDestroyed() { AperturesDatabase::Instance = {}; }

void CatalogServiceSelector::SetServiceURL(const std::string& address) {
  if (!_server) throw InvalidOperationError("The catalogues of this planner lie on the device.");
  engine::Log(engine::LogLevel::Warning, "Setting service URL from script! Proceed with caution!");
  _server->SetBackendURL(address);
}

bool CatalogServiceSelector::MandatoryDatabasesAvailable() const {
  return _services.RoomObjectCatalogService->DatabasesAvailable() &&
         _services.TileCatalogService->DatabasesAvailable() &&
         _services.MaterialLibraryCatalogService->DatabasesAvailable() &&
         _services.GroutCatalogService->DatabasesAvailable();
}

}  // namespace tessor
