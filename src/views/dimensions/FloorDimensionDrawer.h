#pragma once
#include "views/dimensions/DimensionDrawer.h"

namespace tessor {

class Framework;
template <class T>
struct ICollectionUpdates;

// Shows in a plan how long the selected wall and its neighbours are, or where the selected element is. It keeps its
// registry in step with the room.
class FloorDimensionDrawer : public DimensionDrawer {
 public:
  FloorDimensionDrawer(Framework& framework, IZoomChangeNotifier& view);

 private:
  void ReservePlaces(LabelPlacer& labels) const override;
  template <class T>
  void Follow(ICollectionUpdates<T>& updates);
  template <class T>
  void Register(const Ref<T>& element);
  void RegisterRoom();
  void ShowSelection();

  Framework& _framework;
  const std::unique_ptr<DimensionLines> _ofSelection = AddLines(DimensionRank::View);
};

}  // namespace tessor
