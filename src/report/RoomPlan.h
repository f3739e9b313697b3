#pragma once
#include "engine/pdf/PdfDocument.h"

namespace tessor {

class PictureLoader;
class View2DBase;

// A page with a plan.
namespace RoomPlan {

// Draws all that the view shows, as large as the margins allow. They follow the screen density, as the view does.
void DrawRoom(const engine::PdfPage& page, Float2 pageSize, const View2DBase& view, PictureLoader& pictures);

}  // namespace RoomPlan

}  // namespace tessor
