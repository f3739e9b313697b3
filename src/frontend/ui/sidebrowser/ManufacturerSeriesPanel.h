#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Signal.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "model/catalogue/CatalogItems.h"

namespace tessor {

// The list of makers or of series beside the side browser, from which one is chosen.
class ManufacturerSeriesPanel : public engine::Component {
 public:
  static constexpr int Width = 140;

  // Builds the panel in the work area. `dropCollider` covers the rest of that area, where a click closes the panel.
  static ManufacturerSeriesPanel& Build(engine::SceneObject& workArea, engine::SceneObject& dropCollider);

  struct Entry {
    Ref<CategoryNode> Node;
    std::function<void()> Choose;
  };
  void Show(const std::string& title, const std::vector<Entry>& entries, const Ref<CategoryNode>& selected);
  void Select(const Ref<CategoryNode>& node);  // highlights the row of `node`; does nothing if it has none
  void Close();

  engine::Signal<> Opened, Closed;

 private:
  void AddEntry(engine::SceneObject& list, const Entry& entry);

  engine::Alive<engine::SceneObject> _dropCollider, _list;
  engine::Alive<engine::ScrollView> _scrollView;
  engine::Alive<engine::Label> _title;
  struct Row {
    Ref<CategoryNode> Node;
    engine::Alive<engine::Sprite> Plate;
  };
  std::vector<Row> _rows;
};

}  // namespace tessor
