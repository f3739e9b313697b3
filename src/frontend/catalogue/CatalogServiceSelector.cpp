#include "frontend/catalogue/CatalogServiceSelector.h"

#include "catalogue/protocol/ProtobufExtensions.h"
#include "engine/Log.h"
#include "engine/services/HttpRequest.h"
#include "frontend/Deployment.h"
#include "frontend/catalogue/BuiltInCatalogServices.h"
#include "frontend/catalogue/QPXApertureCatalogService.h"
#include "frontend/catalogue/QPXResourceFetcher.h"
#include "frontend/catalogue/ShippedCatalogues.h"
#include "frontend/catalogue/WwwCatalogServices.h"
#include "frontend/catalogue/WwwResourceFetcher.h"
#include "frontend/ui/UiHelper.h"
#include "model/AperturesDatabase.h"
#include "model/Settings.h"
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

void CatalogServiceSelector::AttachWebCatalogues(const std::string& address) {
  const WebCatalogue server(address, Starter());
  _services.RoomObjectCatalogService = New<WwwRoomObjectCatalogService>(server);
  _services.TileCatalogService = New<WwwTileCatalogService>(server);
  _services.MaterialLibraryCatalogService = New<WwwMaterialLibraryCatalogService>(server);
  _resourceFetcher = New<WwwResourceFetcher>(server, _services.RoomObjectCatalogService);
}

void CatalogServiceSelector::AttachContainers() {
  const auto objects = New<QPXRoomObjectCatalogService>(Starter());
  const auto tiles = New<QPXTileCatalogService>(Starter());
  const auto materials = New<QPXMaterialLibraryCatalogService>(Starter());
  _services.RoomObjectCatalogService = objects;
  _services.TileCatalogService = tiles;
  _services.MaterialLibraryCatalogService = materials;
  _resourceFetcher = New<QPXResourceFetcher>(Deployment::Read().ServiceUrl, objects, tiles, materials);
}

void CatalogServiceSelector::OnCreated() {
  engine::Guard([] {
    if (!ShippedCatalogues::Installed()) ShippedCatalogues::Install();  // the planner may start without its start scene
  });
  const Deployment services = Deployment::Read();
  if (services.Online && !services.ServiceUrl.empty()) {
    AttachWebCatalogues(services.ServiceUrl);
    Run(ValidateProtocolVersion(services.ServiceUrl, services.SupportContact));
  } else {
    AttachContainers();
  }
  _services.GroutCatalogService = New<QPXFileBasedGroutCatalogService>(Starter());
  _services.ProjectFilesCatalogService = New<ProjectFilesCatalogService>();

  // A planner without doors is better than none.
  engine::Guard([this] { _services.ApertureCatalogDatabase = New<QPXApertureCatalogService>(Starter()); });
  engine::Guard([this] { _services.RoomTemplatesCatalogService = New<BuiltInRoomTemplateCatalogService>(); });
  AperturesDatabase::Instance = _services.ApertureCatalogDatabase;
}

void CatalogServiceSelector::OnDestroyed() { AperturesDatabase::Instance = {}; }

bool CatalogServiceSelector::MandatoryDatabasesAvailable() const {
  return _services.RoomObjectCatalogService->DatabasesAvailable() &&
         _services.TileCatalogService->DatabasesAvailable() &&
         _services.MaterialLibraryCatalogService->DatabasesAvailable() &&
         _services.GroutCatalogService->DatabasesAvailable();
}

}  // namespace tessor
