/*
 * Implements the checks, edits and dialogs that interactions have in common. The longest path is
 * AskToSave: the record of the saved project looks first, then AskNow finishes the room and
 * GetReasonToSave picks a text key or null, which decides between going on at once and asking.
 * Refusals and notices all pass through ShowText and so share one form of dialog. The callbacks of
 * dialogs and the save page hold references to the context or its UiState, which must outlive
 * them.
 */
#include "viewmodel/interactions/InteractionTools.h"

#include <algorithm>

#include "model/derived/RoomExtensions.h"
#include "model/elements/Wall.h"
#include "model/project/Attachments.h"
#include "model/settings/Settings.h"
#include "model/text/Localization.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "views/3d/View3D.h"

namespace tessor {
namespace {

// The key of the text that offers to save the project, or null if nothing would be lost. A project with an empty room
// may already have photos and notes.
const char* GetReasonToSave(const UiCommandContext& context, const Room& room, Replaced replaced) {
  const bool isRoom = replaced == Replaced::Room;
  const bool hasRoom = !RoomExtensions::IsEmpty(room);
  const Document& document = *context.Framework.Document;
  // With Replaced::Room an empty room is enough to return null, even if the project has photos,
  // since these stay. With Project or Nothing the photos and notes must be missing too.
  if (!hasRoom && (isRoom || !HasPhotosOrNotes(document))) return nullptr;
  const SavedProject& saved = context.UiState.Saved;
  const ProjectNow now = saved.Now();
  // Gone and Changed are tested before any contents are compared, so the user is asked in these
  // states even if the project still equals what was saved.
  if (now == ProjectNow::Gone) return "CORE_MESSAGEBOX_SAVE_ROOM_GONE";
  if (now == ProjectNow::Changed) return "CORE_MESSAGEBOX_SAVE_ROOM_CHANGED";
  return (isRoom ? saved.HasRoomOf(document) : saved.HasAllOf(document)) ? nullptr : "CORE_MESSAGEBOX_SAVE_ROOM_TEXT";
}

// Opens the page for saving, and calls `then` after the project is stored.
void SaveFirst(UiState& state, const std::function<void()>& then) {
  SaveRoomUICallbacks page;
  page.SaveCallback = [&state, then] {
    state.Misc.HideSaveUI();
    then();
  };
  page.CancelCallback = [&state] { state.Misc.HideSaveUI(); };
  state.Misc.ShowSaveUI(page);
}

// There are three ways to `then`: directly if there is no reason to ask, after No, or after Yes
// once the save page reports success. Cancelling the dialog or the page drops it.
void AskNow(UiCommandContext& context, const std::function<void()>& then, Replaced replaced) {
  UiState& state = context.UiState;
  const Room& room = UHelper::FinishRoom(context);
  // The photos and notes stay in the project, and so would go unnoticed into the next customer's room.
  const bool notesStay =
      replaced == Replaced::Room && !RoomExtensions::IsEmpty(room) && HasPhotosOrNotes(*context.Framework.Document);
  const char* reason = GetReasonToSave(context, room, replaced);
  if (!reason) {
    state.Misc.HideSaveUI();
    then();
    // Without a question there is no text to add the hint to, so it gets its own message. It comes
    // after `then`, when the room has been replaced. `notesStay` was worked out beforehand, while
    // the old room could still be examined.
    if (notesStay) ShowMessage(context, "CORE_MESSAGEBOX_NOTES_STAY_TITLE", "CORE_MESSAGEBOX_SAVE_ROOM_NOTES_STAY");
    return;
  }
  DialogParameters question;
  question.Type = DialogParameters::DialogType::YesNoCancel;
  question.IsForClosing = replaced == Replaced::Nothing;
  question.DialogTitle = Localization::Get("CORE_MESSAGEBOX_SAVE_ROOM_TITLE");
  question.DialogText = Localization::Get(reason);
  if (notesStay) question.DialogText += " " + Localization::Get("CORE_MESSAGEBOX_SAVE_ROOM_NOTES_STAY");
  question.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  question.DialogNoButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_NO");
  question.DialogCancelButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_CANCEL");
  question.DialogConfirmAction = [&state, then] {
    // The question is hidden before the next step starts. In the other order, HideDialog could
    // take away a dialog which that step has just opened.
    state.HideDialog();
    SaveFirst(state, then);
  };
  question.DialogNoAction = [&state, then] {
    state.HideDialog();
    state.Misc.HideSaveUI();
    then();
  };
  question.DialogCancelAction = [&state] { state.HideDialog(); };
  state.DisplayDialog(question);
}

}  // namespace

Camera& CameraOf(const UiCommandContext& context, const char* otherwise) {
  if (const auto view = context.CurrentView3D()) return *view->Camera;
  throw InvalidOperationError(otherwise);
}

bool IsInView(const UiCommandContext& context, const Ref<ModelObject>& element) {
  if (const auto view = context.CurrentView3D()) return !view->IsCurrentlyHidden(element);
  const auto shown = UHelper::GetShownWall(context);
  // The order matters: `shown` is null when no single wall is shown, and must be tested before it
  // is dereferenced for the elevation.
  return !shown || As<Wall>(element) || RoomExtensions::IsInElevationOf(*shown, *element, context.Framework.Room());
}

Ref<ConstructionFace> TryGetFaceOf(const Room& room, const SurfaceRegion& region) {
  const auto faces = RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room));
  return RoomExtensions::GetRegionOwner(faces, region);
}

Ref<ConstructionFace> FaceOf(const UiCommandContext& context, const SurfaceRegion& region) {
  if (auto face = TryGetFaceOf(context.Framework.Room(), region)) return face;
  throw InvalidOperationError("Region not assigned to any face!");
}

void Commit(UiCommandContext& context, Ref<CommandBase> command) {
  DoAndCommit(*context.Framework.CommandsAcceptor, std::move(command));
}

void ShowText(UiCommandContext& context, const std::string& titleKey, const std::string& text) {
  DialogParameters message;
  message.DialogTitle = Localization::Get(titleKey);
  message.DialogText = text;
  // The context is captured by reference, because the button is pressed after this function has
  // returned.
  message.DialogConfirmAction = [&context] { context.UiState.HideDialog(); };
  context.UiState.DisplayDialog(message);
}

void ShowMessage(UiCommandContext& context, const std::string& titleKey, const std::string& textKey) {
  ShowText(context, titleKey, Localization::Get(textKey));
}

void RefuseLength(UiCommandContext& context) {
  ShowMessage(context, "CORE_MESSAGEBOX_LENGTH_REFUSED_TITLE", "CORE_MESSAGEBOX_LENGTH_REFUSED_TEXT");
}

void RefuseLength(UiCommandContext& context, const std::string& reason) {
  ShowText(context, "CORE_MESSAGEBOX_LENGTH_REFUSED_TITLE", reason);
}

void TellOfAdjustedWalls(UiCommandContext& context, const std::string& changes) {
  if (!changes.empty()) ShowText(context, "CORE_MESSAGEBOX_WALLS_ADJUSTED_TITLE", changes);
}

void ExplainLengths(UiCommandContext& context) {
  const bool isMetric = Settings::OutputUnits == Settings::Units::Metric;
  ShowMessage(context, "CORE_MESSAGEBOX_LENGTH_REFUSED_TITLE",
              isMetric ? "CORE_MESSAGEBOX_LENGTH_UNREADABLE_TEXT" : "CORE_MESSAGEBOX_LENGTH_UNREADABLE_TEXT_INCHES");
}

std::vector<Ref<IAttachment>> AttachmentsOf(const Document& document, const IAttachmentHolder& holder) {
  return AttachmentLookupHelper::FindAttachments(document.AttachmentCollection, holder.Attachments);
}

bool HasPhotosOrNotes(const Document& document) {
  // all_of is true for an empty list, so a project without attachments gives false here, as does
  // one whose attachments are all empty.
  return !std::ranges::all_of(AttachmentsOf(document, document), &IAttachment::IsEmpty);
}

void AskToSave(UiCommandContext& context, std::function<void()> then, Replaced replaced) {
  // `then` is moved into the callback because Look may call it after AskToSave has returned; a
  // reference to the parameter would dangle by then.
  context.UiState.Saved.Look([&context, then = std::move(then), replaced] { AskNow(context, then, replaced); });
}

}  // namespace tessor
