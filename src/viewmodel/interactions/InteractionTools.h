#pragma once
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "commands/core/CommandBase.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/SurfaceRegion.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "viewmodel/Observable.h"
#include "viewmodel/UiCommandContext.h"

// Helpers shared by the interactions: reading the selection, committing an edit, showing dialogs.
namespace tessor {

class Camera;
struct IAttachment;

// Returns the selection if it is a T; else raises an InvalidOperationError with the text `otherwise`.
template <class T>
Ref<T> Selected(const UiCommandContext& context, const char* otherwise) {
  if (auto selection = context.Framework.SelectionManager->GetSelection<T>()) return selection;
  throw InvalidOperationError(otherwise);
}

enum class Fallback { First, Newest };

// Selects `preferred` if it is one of `all`, else the fallback among them. False if there is nothing to select.
template <class T>
bool SelectOneOf(UiCommandContext& context, const std::vector<Ref<T>>& all, Fallback fallback, Ref<T> preferred = {}) {
  if (all.empty()) return false;
  if (std::ranges::find(all, preferred) == all.end())
    preferred = fallback == Fallback::First ? all.front() : all.back();
  context.Framework.SelectionManager->QueueForSelection(preferred);
  return true;
}

// False for what doesn't stand at the shown wall, if only one is shown: also for what stands in the middle of the room.
// True for all walls then, since selecting one shows it. In 3D, false for what is hidden because it stands before the
// room.
bool IsInView(const UiCommandContext& context, const Ref<ModelObject>& element);
template <class T>
std::vector<Ref<T>> ThoseInView(const UiCommandContext& context, std::vector<Ref<T>> elements) {
  std::erase_if(elements, [&](const Ref<T>& element) { return !IsInView(context, element); });
  return elements;
}

// Returns the camera of the 3D view; in another view raises an InvalidOperationError with the text `otherwise`.
Camera& CameraOf(const UiCommandContext& context, const char* otherwise = "This can only be executed in 3D!");

// The face of the room that contains the region, or null.
Ref<ConstructionFace> TryGetFaceOf(const Room& room, const SurfaceRegion& region);
// Like TryGetFaceOf, but raises an InvalidOperationError if no face contains the region.
Ref<ConstructionFace> FaceOf(const UiCommandContext& context, const SurfaceRegion& region);

template <class T>
struct OwnedRegion {
  Ref<T> Region;
  Ref<ConstructionFace> Face;
};
template <class T>
OwnedRegion<T> SelectedRegion(const UiCommandContext& context, const char* otherwise) {
  const Ref<T> region = Selected<T>(context, otherwise);
  return {region, FaceOf(context, *region)};
}

// Runs the command and commits it as one undo step.
void Commit(UiCommandContext& context, Ref<CommandBase> command);

// Sends the field's current value again. An input keeps the typed text until it gets a value, so this restores it after
// a refused edit.
template <class T>
void ShowAgain(Observable<T>& field) {
  field.Set(field());
}

// Shows a message dialog with one button. ShowText takes a text in the user's language, ShowMessage the key of one.
void ShowText(UiCommandContext& context, const std::string& titleKey, const std::string& text);
void ShowMessage(UiCommandContext& context, const std::string& titleKey, const std::string& textKey);

// Tells the user that a typed or measured length doesn't fit and wasn't taken.
void RefuseLength(UiCommandContext& context);
void RefuseLength(UiCommandContext& context, const std::string& reason);  // the reason is a text for the user
// Tells the user which sizes the room couldn't keep. Does nothing if `changes`, a text for the user, is empty.
void TellOfAdjustedWalls(UiCommandContext& context, const std::string& changes);
// Tells the user how lengths are written, after a text that couldn't be read as one.
void ExplainLengths(UiCommandContext& context);

// The photos and notes of the project itself, or of one of its elements.
std::vector<Ref<IAttachment>> AttachmentsOf(const Document& document, const IAttachmentHolder& holder);
// Whether the project itself has any; those of walls and furniture belong to the room.
bool HasPhotosOrNotes(const Document& document);

// Replacing only the room keeps the project's photos and notes. Closing the planner replaces nothing.
enum class Replaced { Project, Room, Nothing };

// Offers to save the project before it or its room is replaced, or the planner closed. Calls `then` after the dialog
// and the save page have closed, unless the user cancels. Calls it at once if nothing would be lost, but for a project
// in a cloud, which is asked first whether it still has the project.
void AskToSave(UiCommandContext& context, std::function<void()> then, Replaced replaced = Replaced::Project);

}  // namespace tessor
