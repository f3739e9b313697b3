#pragma once
#include <exception>

#include "model/services/OrvLogger.h"

namespace tessor {

// An element that can't be updated stays as it is, and the others are updated all the same.
template <class Update>
void UpdateSafely(Update update) {
  try {
    update();
  } catch (const std::exception& error) {
    OrvLogger::Error(error.what());
  }
}

}  // namespace tessor
