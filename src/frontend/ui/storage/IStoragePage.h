#pragma once
#include <string>
#include <variant>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/Signal.h"
#include "engine/ui/Label.h"
#include "frontend/ui/panel/Panel.h"
#include "viewmodel/DialogParameters.h"

namespace tessor {

class FileBrowserUI;
class SaveOpenUI;
struct Place;

// The callbacks with which a page ends the dialog. The type that the variant holds tells whether the dialog is for
// saving or for opening a project.
using StorageCallbacks = std::variant<SaveRoomUICallbacks, OpenRoomUICallbacks>;

// Covers a page and says what has failed.
class StorageErrorPanel : public engine::Component {
 public:
  static StorageErrorPanel& Build(engine::SceneObject& parent, const Place& place);  // the panel starts inactive
  void Show(const std::string& text);                                                // `text` is a localization key
  void Hide() { Object().SetActive(false); }

  engine::Signal<> RetryButtonClick;

 private:
  engine::Alive<engine::Label> _text;
};

// A page of the save and open dialog: one way of storing or opening projects. Its object is active while its tab is
// chosen. All texts passed to or from it are localization keys.
class IStoragePage : public Panel {
 public:
  // Set by the dialog; all its pages share them
  engine::Alive<StorageErrorPanel> ErrorPanel = {};
  engine::Alive<tessor::FileBrowserUI> FileBrowser = {};

  virtual std::string PageIconSpriteName() const = 0;
  virtual std::string PageName() const = 0;
  virtual void AddContent() {}
  // Called each time the dialog opens, before any page is active.
  virtual void Initialize(const StorageCallbacks& callbacks) { _callbacks = callbacks; }
  virtual void OnRetryButtonClick() {}  // called by the error panel's Retry button
  virtual void TakeKeys();              // puts the cursor into the page's first field
  // Whether the page is saving or sending something, which closing the planner would break off.
  virtual bool IsWorking() const { return false; }
  // Ends the page's work: its requests stop, and pending callbacks that were wrapped in WhileAwaited do nothing.
  void Leave();

  void OnEnabled() final;
  void OnDisabled() final;

 protected:
  virtual void Activate() = 0;
  virtual void Disabled() {}

  // False once `Leave` was called, although the page is still visible while the dialog slides away.
  bool IsCurrent() const { return _isCurrent; }
  // Wraps `callback` so that it does nothing once the page was left or has shown an error, even if the page is shown
  // again.
  template <class F>
  auto WhileAwaited(F callback) {
    return WhileAlive([this, asked = _round, callback](auto&&... values) {
      if (asked == _round) callback(std::forward<decltype(values)>(values)...);
    });
  }

  using Placeholders = std::vector<std::pair<std::string, std::string>>;  // "name" for "%name%", and its value
  static std::string Fill(const std::string& key, const Placeholders& values);

  bool Saves() const { return std::holds_alternative<SaveRoomUICallbacks>(_callbacks); }
  virtual void ShowError(const std::string& text);  // overrides also hide their progress indicators
  void ShowNetworkError();
  bool CheckInternetConnection();  // shows an error if there is none
  // Runs `action`. If it throws, the error is logged and the text `failure` is shown.
  void Attempt(const std::string& failure, const std::function<void()>& action);
  void Tell(const std::string& title, const std::string& text, const Placeholders& values = {});
  static void ShowToast(const std::string& text, const Placeholders& values);
  SaveOpenUI& Dialog() const;  // the dialog that the page belongs to
  // Closes the dialog once the project is stored. Goes on with what has waited for that, such as a new project.
  void Finish();
  // Closes the dialog after a report or an e-mail. The planner can open neither of them again, so what waits for the
  // project to be stored doesn't go on.
  void FinishWithoutSaving();

  StorageCallbacks _callbacks;

 private:
  void DropAnswers();

  bool _isCurrent = false;
  int _round = 0;  // incremented by DropAnswers; WhileAwaited ignores callbacks of earlier rounds
};

}  // namespace tessor
