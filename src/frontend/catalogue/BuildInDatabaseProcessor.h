#pragma once
#include <functional>

#include "utility/Routine.h"

// Copies the catalogues that ship with the program to the data folder, where newer ones may be added later. Files that
// are up to date are not written again, so that only the first start needs free disk space.
namespace tessor::BuildInDatabaseProcessor {

// For every kind of catalogue, copies the vendor list and the containers that are missing, damaged or older than the
// shipped ones. Yields a frame after each copied container. Calls `advance` after each file with its share of the total
// progress.
Routine CheckDatabases(std::function<void(float share)> advance);
void CheckDatabasesAtOnce();
bool Installed();  // whether every kind's vendor list is in the data folder, in any version

// Unpacks what no server provides: the material categories, and the default grouts unless a usable container of them
// exists.
void UnpackDefaults();

}  // namespace tessor::BuildInDatabaseProcessor
