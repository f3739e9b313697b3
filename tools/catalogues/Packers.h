#pragma once
#include "Models.h"

namespace tessor {

struct Job;

// Each of these functions packs one kind of catalogue from the files in one folder of Job::Sources.
void PackTiles(const Job& job);
void PackObjects(const Job& job, const Looks& looks);
void PackGrouts(const Job& job);
void PackMaterials(const Job& job);
void PackOpenings(const Job& job, const Looks& looks);  // with their handles
void PackRooms(const Job& job, const Looks& looks);     // runs last: it reads what the others have packed

}  // namespace tessor
