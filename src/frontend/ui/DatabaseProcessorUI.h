#pragma once
#include <string>

#include "engine/Signal.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace tessor {

// What is seen while the catalogues are prepared, and when that fails.
class DatabaseProcessorUI : public engine::Component {
 public:
  static DatabaseProcessorUI& Build(engine::SceneObject& root);

  engine::Signal<> SkipButtonClick;

  void ShowStep(const std::string& text) { _progressStep->SetText(text); }
  void Advance(float share) { _progressBar->Set(_progressBar->Value() + share); }
  void ShowError(const std::string& text);  // a key

 private:
  void AddErrorUI(engine::SceneObject& root);

  engine::Alive<engine::Label> _progressStep, _errorText;
  engine::Alive<engine::Slider> _progressBar;
  engine::Alive<engine::SceneObject> _errorUI;
};

}  // namespace tessor
