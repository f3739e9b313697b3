#pragma once
#include "Models.h"

namespace tessor {

struct Job;

// Each packs what the files in one folder of the sources describe.
void PackTiles(const Job& job);
void PackObjects(const Job& job, const Looks& looks);
void PackGrouts(const Job& job);
void PackMaterials(const Job& job);
void PackOpenings(const Job& job, const Looks& looks);  // with their handles
void PackRooms(const Job& job, const Looks& looks);     // furnished with what the others have packed

}  // namespace tessor
