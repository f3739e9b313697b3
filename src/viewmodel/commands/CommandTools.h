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

// What most commands do.
namespace tessor {

class Camera;

// The selection if it is a T; else an InvalidOperationError with this text.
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

// The camera of the 3D view; in another view an InvalidOperationError with this text.
Camera& CameraOf(const UiCommandContext& context, const char* otherwise = "This can only be executed in 3D!");

// The face of the room that has this region, or none.
Ref<ConstructionFace> TryGetFaceOf(const Room& room, const SurfaceRegion& region);
// The same, but raises an InvalidOperationError if there is none.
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

// As one step of undo.
void Commit(UiCommandContext& context, Ref<CommandBase> command);

// A field keeps what was typed into it until it is told a value. After a refusal, that is the old one.
template <class T>
void ShowAgain(Observable<T>& field) {
  field.Set(field());
}

// A message with one button.
void ShowMessage(UiCommandContext& context, const std::string& titleKey, const std::string& textKey);

enum class Replaced { Project, Room };  // another room keeps the project's photos and notes

// Offers to save the project before something is replaced. `then` follows unless the user cancels; at once if nothing
// would be lost. Dialog and save page are gone by then.
void AskToSave(UiCommandContext& context, std::function<void()> then, Replaced replaced = Replaced::Project);

}  // namespace tessor
