#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

struct IPreviewableMetadata;
class Stack;

// Which details SelectedItem shows below the item's name.
struct ItemDetails {
  bool Maker = false, Series = false, OrderNumber = false;
};

// Shows the catalogue picture and name of the selected item on a parameter page.
class SelectedItem : public Panel {
 public:
  static SelectedItem& Build(Stack& page, ItemDetails details = {});

  void OnCreated() override;

 private:
  void ShowInfo(const IPreviewableMetadata& data);
  void ShowFrame(const std::string& sprite, const Float4& colour);
  void Clear();

  engine::Alive<engine::Sprite> _frame;  // the frame around _preview
  engine::Alive<engine::Picture> _preview;
  engine::Alive<engine::Label> _notSelected, _name, _maker, _series, _orderNumber;
};

}  // namespace tessor
