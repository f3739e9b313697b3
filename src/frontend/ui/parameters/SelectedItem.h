#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

struct IPreviewableMetadata;
class Stack;

// What is told below the name.
struct ItemDetails {
  bool Maker = false, Series = false, OrderNumber = false;
};

// Picture and names of what is selected, as its catalogue has them.
class SelectedItem : public Panel {
 public:
  static SelectedItem& Build(Stack& page, ItemDetails details = {});

  void OnCreated() override;

 private:
  void ShowInfo(const IPreviewableMetadata& data);
  void ShowFrame(const std::string& sprite, const Float4& colour);
  void Clear();

  engine::Alive<engine::Sprite> _frame;  // of the picture
  engine::Alive<engine::Picture> _preview;
  engine::Alive<engine::Label> _notSelected, _name, _maker, _series, _orderNumber;
};

}  // namespace tessor
