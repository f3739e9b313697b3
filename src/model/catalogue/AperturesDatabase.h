#pragma once
#include "model/catalogue/CatalogService.h"

namespace tessor {

// The catalogue from which doors and windows are rebuilt when a project is read.
struct AperturesDatabase {
  inline static Ref<IApertureCatalogService> Instance;
};

}  // namespace tessor
