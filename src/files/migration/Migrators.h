#pragma once
#include "model/text/JsonValues.h"

// The migration steps from one format of project files to the next, named after the two versions. Most steps change the
// room; the others change the document and the list of its attachments. A missing JSON member raises an error.
namespace tessor::Migrators {

void V100_V110(Json& room);
void V110_V200(Json& room);
void V200_V210(Json& room);
void V210_V220(Json& room);
void V220_V240(Json& room);
void V240_V250(Json& room);
void V250_V260(Json& room);
void V290_V2100(Json& room);
void V2130_V2140(Json& room);
void V2150_V2160(Json& room);
void V2160_V2170(Json& room);

void V250_V260(Json& document, Json& attachments);
void V2110_V2120(Json& document, Json& attachments);
void V2160_V2170(Json& document, Json& attachments);

}  // namespace tessor::Migrators
