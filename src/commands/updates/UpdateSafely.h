#pragma once
#include <exception>

#include "model/services/OrvLogger.h"

namespace tessor {

// Runs one step of the update pass and logs an exception instead of passing it on, so that one element that can't be
// updated doesn't stop the others.
template <class Update>
void UpdateSafely(Update update) {
  try {
    update();
  } catch (const std::exception& error) {
    OrvLogger::Error(error.what());
  }
}

}  // namespace tessor
