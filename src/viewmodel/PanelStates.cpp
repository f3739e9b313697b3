/*
 * Drops the preview download before telling panels to clear the selected item.
 */
#include "viewmodel/PanelStates.h"

namespace tessor {

void RightPanelStates::ClearSelectedObjectInfo() {
  PreviewDownload = {};
  Events.ClearSelectedObjectInfoEvent.Send();
}

}  // namespace tessor
