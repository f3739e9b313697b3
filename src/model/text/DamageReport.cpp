#include "model/text/DamageReport.h"

#include "model/services/OrvLogger.h"

namespace tessor {

void DamageReport::Add(const std::string& damage) {
  ++_added;
  OrvLogger::Warn(damage);
}

}  // namespace tessor
