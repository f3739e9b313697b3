#pragma once
#include <functional>

#include "utility/Routine.h"

// The catalogues that ship with the program are copied to the data folder, where newer ones may come to lie beside
// them.
namespace tessor::ShippedCatalogues {

// Brings all kinds up to date: lists always, containers that are missing, damaged or older than the shipped ones.
// Pauses after each container that it copied. Calls `advance` after each file, with its share of the whole.
Routine InstallInSteps(std::function<void(float share)> advance);
void Install();    // at once
bool Installed();  // in whatever version

}  // namespace tessor::ShippedCatalogues
