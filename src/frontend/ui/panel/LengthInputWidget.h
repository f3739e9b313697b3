#pragma once
#include <string>

#include "frontend/ui/kit/InputFields.h"

namespace tessor {

class IUiAdapterShape;

// A pop-up field for typing a new length for a dimension in the plan. A click outside the field hides it.
class LengthInputWidget : public engine::Component {
 public:
  static LengthInputWidget& Build(engine::SceneObject& root);  // the widget starts inactive

  engine::Signal<Ref<IUiAdapterShape>, Distance> OnSubmitted;  // its listeners are removed when the widget hides

  void OnSubmit();
  void HideInput();

  // Not used by the planner:
  // Throws an ArgumentError unless `text` is empty or a length.
  void Init(Ref<IUiAdapterShape> textShape, const std::string& text);

 private:
  engine::Alive<LengthInputContainer> _container;
  Ref<IUiAdapterShape> _textShape;
};

}  // namespace tessor
