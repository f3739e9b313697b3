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

// The list of makers or of series beside the side browser, from which one is chosen. Escape closes it, and so does a
// click in the room, which does its work there as well.
class ManufacturerSeriesPanel : public engine::Component {
 public:
  static constexpr int Width = 140;

  static ManufacturerSeriesPanel& Build(engine::SceneObject& workArea);

  struct Entry {
    Ref<CategoryNode> Node;
    std::function<void()> Choose;
  };
  void Show(const std::string& title, const std::vector<Entry>& entries, const Ref<CategoryNode>& selected);
  void Select(const Ref<CategoryNode>& node);  // highlights the row of `node`; does nothing if it has none
  void Close();
  void OnInput() override;

  engine::Signal<> Opened, Closed;

 private:
  void AddEntry(engine::SceneObject& list, const Entry& entry);

  engine::Alive<engine::SceneObject> _viewCover;  // over the view, behind all widgets, while the panel is open
  engine::Alive<engine::SceneObject> _list;
  engine::Alive<engine::ScrollView> _scrollView;
  engine::Alive<engine::Label> _title;
  struct Row {
    Ref<CategoryNode> Node;
    engine::Alive<engine::Sprite> Plate;
  };
  std::vector<Row> _rows;
};

}  // namespace tessor
