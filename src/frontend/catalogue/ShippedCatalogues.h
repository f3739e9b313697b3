#pragma once
#include <functional>

// The catalogues that ship with the program are copied to the data folder, where newer ones may come to lie beside
// them.
namespace tessor::ShippedCatalogues {

// Brings all kinds up to date: lists always, containers that are missing, damaged or older than the shipped ones.
// Calls `advance` after each file, with its share of the whole.
void Install(const std::function<void(float share)>& advance = {});

}  // namespace tessor::ShippedCatalogues
