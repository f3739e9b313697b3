#pragma once
#include <string>

#include "frontend/ui/kit/InputFields.h"

namespace tessor {

class IUiAdapterShape;

// Asks for a new length for one dimension in the plan. A click beside it hides it.
class LengthInputWidget : public engine::Component {
 public:
  static LengthInputWidget& Build(engine::SceneObject& root);  // inactive

  engine::Signal<Ref<IUiAdapterShape>, Distance> OnSubmitted;  // cleared when it hides

  void Init(Ref<IUiAdapterShape> textShape, const std::string& text);  // an ArgumentError unless empty or a length
  void OnSubmit();
  void HideInput();

 private:
  engine::Alive<LengthInputContainer> _container;
  Ref<IUiAdapterShape> _textShape;
};

}  // namespace tessor
