/*
 * Declares the component behind the start-up screens. Build comes first, because the other methods
 * use the pointers it fills; then the caller reports steps and shares, asks for the download,
 * lists the catalogues with ShowDownloads and reports each one with ShowProgress, which needs
 * those rows.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/Signal.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

namespace tessor {

// The screens that are shown while the catalogues are downloaded and prepared, and when that fails.
class DatabaseProcessorUI : public engine::Component {
 public:
  static DatabaseProcessorUI& Build(engine::SceneObject& root);

  engine::Signal<> DownloadButtonClick, SkipButtonClick;

  void ShowStep(const std::string& text) { _progressStep->SetText(text); }
  // Adds to the bar's value: shares of 0.3, 0.2 and 0.3 raise it by 0.8 in all.
  void Advance(float share) { _progressBar->Set(_progressBar->Value() + share); }
  void ShowError(const std::string& text);
  void AskForDownload(const std::string& titleKey, const std::string& text);
  void ShowDownloads(const std::vector<std::string>& names);
  void ShowProgress(int download, float share);  // scrolls the list to the running download

 private:
  void ShowOnly(const engine::SceneObject& screen);
  void AddErrorUI(engine::SceneObject& root);
  void AddQuestion(engine::SceneObject& root);
  void AddDownloadingUI(engine::SceneObject& root);

  engine::Alive<engine::Label> _progressStep, _errorText, _questionTitle, _questionText;
  engine::Alive<engine::Slider> _progressBar;
  engine::Alive<engine::SceneObject> _progress, _errorUI, _question, _downloadingUI;
  engine::Alive<engine::ScrollView> _downloadList;
  std::vector<engine::Alive<engine::Slider>> _downloads;
  // Starts at 0 because ShowDownloads already scrolls to the first row, so the first download
  // needs no scrolling.
  int _runningDownload = 0;
};

}  // namespace tessor
