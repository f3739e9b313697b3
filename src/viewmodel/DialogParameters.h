#pragma once
#include <functional>
#include <memory>
#include <string>

namespace tessor {

class Stream;

// A question to the user, or a message. Its texts are in the user's language already.
struct DialogParameters {
  enum class DialogType { Message = 0, Confirmation = 1, YesNoCancel = 2 };

  // Starts with the default captions of the buttons.
  DialogParameters();

  DialogType Type = DialogType::Message;
  bool Destroys = false;      // for a Confirmation: whether confirming it deletes or replaces something for good
  bool IsForClosing = false;  // whether it is asked because the user closes the planner
  std::string DialogTitle, DialogText;
  std::string DialogConfirmButtonText, DialogCancelButtonText, DialogNoButtonText;
  std::function<void()> DialogConfirmAction, DialogCancelAction, DialogNoAction;  // may be empty
};

// Callbacks through which the pages for saving and opening projects report the user's choice.
struct StorageCallbackBase {
  std::function<void()> CancelCallback = [] {};
};
struct SaveRoomUICallbacks : StorageCallbackBase {
  std::function<void()> SaveCallback = [] {};  // called after the page has saved the project
};
struct OpenRoomUICallbacks : StorageCallbackBase {
  std::function<void(std::shared_ptr<Stream>)> OpenCallback;  // called with the chosen file
};

}  // namespace tessor
