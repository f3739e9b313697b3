#pragma once
#include <string>

#include "engine/SceneObject.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

// A dialog that slides in from above and out again.
class SlidingCard : public Panel {
 public:
  // Builds a TCard in front of all panels, at first inactive. `TCard::AddContent` fills it.
  template <class TCard>
  static TCard& Build(engine::SceneObject& root, const std::string& name, Float2 size) {
    TCard& made = root.AddChild(name, {}, false).Add<TCard>();
    made.AddContent(made.BuildCard(name, size));
    return made;
  }

  virtual void Open();
  virtual void Close();  // the card takes no input while it slides away
  virtual void OnCloseButtonClick() { Close(); }

 private:
  engine::SceneObject& BuildCard(const std::string& title, Float2 size);

  engine::Alive<engine::SceneObject> _shield;  // blocks the pointer while the card slides away
};

}  // namespace tessor
