#pragma once
#include <functional>

#include "utility/Routine.h"

// The catalogues that ship with the program are copied to the data folder, where newer ones may come to lie beside
// them. What is there already is not written again, so that only the first start needs room on the disk.
namespace tessor::BuildInDatabaseProcessor {

// Brings all kinds up to date: lists, and containers that are missing, damaged or older than the shipped ones. Pauses
// after each container that it copied. Calls `advance` after each file, with its share of the whole.
Routine CheckDatabases(std::function<void(float share)> advance);
void CheckDatabasesAtOnce();
bool Installed();  // in whatever version

// What no server has: the categories of materials, and the default grouts unless there are others.
void UnpackDefaults();

}  // namespace tessor::BuildInDatabaseProcessor
