#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "utility/Routine.h"

// The catalogues that ship with the program are copied to the data folder, where newer ones may come to lie beside
// them.
namespace tessor::ShippedCatalogues {

// Brings all kinds up to date: lists always, containers that are missing, damaged or older than the shipped ones.
// Pauses after each container that it copied. Calls `advance` after each file, with its share of the whole.
Routine InstallInSteps(std::function<void(float share)> advance);
void Install();  // at once
// None for a container that is missing, damaged or made for other versions of the program.
std::optional<std::int64_t> InstalledVersion(const std::string& file);

bool Installed();  // in whatever version

}  // namespace tessor::ShippedCatalogues
