#include "frontend/catalogue/CatalogServiceSelector.h"

#include "engine/Log.h"
#include "frontend/catalogue/BuiltInCatalogServices.h"
#include "frontend/catalogue/QPXApertureCatalogService.h"
#include "frontend/catalogue/QPXResourceFetcher.h"
#include "frontend/catalogue/ShippedCatalogues.h"
#include "model/AperturesDatabase.h"

namespace tessor {

void CatalogServiceSelector::OnCreated() {
  engine::Guard([] {
    if (!ShippedCatalogues::Installed()) ShippedCatalogues::Install();  // the planner may start without its start scene
  });
  const auto objects = New<QPXRoomObjectCatalogService>(Starter());
  const auto tiles = New<QPXTileCatalogService>(Starter());
  const auto materials = New<QPXMaterialLibraryCatalogService>(Starter());
  _services.RoomObjectCatalogService = objects;
  _services.TileCatalogService = tiles;
  _services.MaterialLibraryCatalogService = materials;
  _services.GroutCatalogService = New<QPXFileBasedGroutCatalogService>(Starter());
  _services.ProjectFilesCatalogService = New<ProjectFilesCatalogService>();
  _resourceFetcher = New<QPXResourceFetcher>("", objects, tiles, materials);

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
