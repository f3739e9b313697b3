#pragma once
#include <exception>
#include <typeinfo>

namespace tessor {

void LogFailedUpdate(const std::type_info& kind, const std::exception& error);

// Runs one step of the update pass and logs an exception instead of passing it on, so that one element that can't be
// updated doesn't stop the others. `updated` is that element, or the room if the step concerns more than one.
template <class Updated, class Update>
void UpdateSafely(const Updated& updated, Update update) {
  try {
    update();
  } catch (const std::exception& error) {
    LogFailedUpdate(typeid(updated), error);
  }
}

}  // namespace tessor
