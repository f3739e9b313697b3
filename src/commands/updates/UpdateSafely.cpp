/*
 * Logs a failed update step under the readable name of the updated element's type.
 */
#include "commands/updates/UpdateSafely.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string>

#include "model/services/OrvLogger.h"

namespace tessor {

void LogFailedUpdate(const std::type_info& kind, const std::exception& error) {
  // The demangled name is malloc'ed, hence std::free. It is null on failure, and then the raw name
  // is logged.
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(kind.name(), nullptr, nullptr, nullptr),
                                                    std::free);
  OrvLogger::Error(std::string(name ? name.get() : kind.name()) + " can't be updated: " + error.what());
}

}  // namespace tessor
