/*
 * Saves the open project, opens a stored one, sends the room for the autosave and puts such a room
 * back. A whole project passes through DocumentSerializer and DocumentDeserializer as a stream,
 * while an autosaved room is compressed JSON with two added keys naming the projects it may belong
 * to. SendRoom writes those keys, PlacesOfRoom reads them, and IsStoredIn removes them to compare
 * the bare room. Opening and restoring read all their data first and only then replace what is
 * open, through ShowDocument or CreateRoom.
 */
#include "viewmodel/interactions/document/StorageInteractions.h"

#include <nlohmann/json.hpp>
#include <optional>
#include <system_error>

#include "catalogue/resources/ResourceDownloadManager.h"
#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "files/DocumentDeserializer.h"
#include "files/DocumentSerializer.h"
#include "files/RoomJson.h"
#include "files/StringCompressor.h"
#include "files/migration/MigrationFactory.h"
#include "model/services/OrvLogger.h"
#include "model/services/Storage.h"
#include "model/settings/Settings.h"
#include "model/text/DamageReport.h"
#include "model/text/JsonValues.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/document/AttachmentInteractions.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "views/input/IUiAdapter.h"
#include "views/output/PlanView.h"

namespace tessor {

namespace {

using DocumentDeserializer::DeserializationResult;
using DocumentDeserializer::DeserializationResultCode;

// In an autosaved room: the stored project that it changes, and SavedProject::Expected.
constexpr const char *ProjectKey = "Project", *SentKey = "Sent";

// In such a project: its state. Copies of older planners have states under another key, which can't be compared with
// today's.
constexpr const char* ContentsKey = "Contents";

// ReadPlace reads the same three keys back, so the two must change together.
Json WritePlace(const ProjectPlace& place) {
  return {{"Name", place.Name}, {"Address", place.Address}, {ContentsKey, place.State.Text()}};
}

// Looks for the state's key before reading it, so that a place written by an older planner still
// gives its name and address.
ProjectPlace ReadPlace(const Json& place) {
  return {.Name = JsonExtensions::ReadString(place, "Name"),
          .Address = JsonExtensions::ReadString(place, "Address"),
          .State = ProjectState::FromText(place.contains(ContentsKey) ? JsonExtensions::ReadString(place, ContentsKey)
                                                                      : "")};
}

// Raises an error for data that can't be unpacked or parsed. PlacesOfRoom and IsStoredIn catch it,
// RestoreRoom passes it on to its caller.
Json ReadRoom(const Bytes& roomData) { return ParseJson(StringCompressor::Decompress(roomData)); }

// Renders a square picture of the plan, at a fixed 96 dpi so that it doesn't depend on the screen.
Ref<ITexture> DrawPlan(UiCommandContext& context, int sideSize, float frameScale) {
  // Has a name so that it lives until the function returns; the view is built, framed and drawn
  // within that time.
  const TemporaryDpi dpi(96);
  UiState& state = context.UiState;
  const Float2 size = Float2(1, 1) * float(sideSize);
  const auto plan = MakeView<PlanView>(context.Framework, &state.UiAdapter());
  plan->SetPixelSize(size);
  plan->SetWorkArea({{0, 0}, size});
  state.SetAdditionalView(plan, frameScale);
  plan->FrameWithDimensions(frameScale);
  Ref<ITexture> picture;
  // The picture is returned below without waiting, so the callback has to run before this call
  // ends, and before the view is destroyed.
  state.UiAdapter().GetAdditinalViewScreenshot(size, [&](Ref<ITexture> drawn) { picture = std::move(drawn); });
  state.DestroyAdditionalView(plan);
  return picture;
}

// The key of a text that says why a project or a room could not be opened.
const char* GetReason(const std::exception& error) {
  // A dynamic_cast also matches derived classes, so an error that derives from another one listed
  // here must be tested before it. In the same way std::system_error covers the errors of
  // std::filesystem.
  if (dynamic_cast<const UnknownFormatError*>(&error)) return "CORE_MESSAGEBOX_OPEN_NEWER_TEXT";
  if (dynamic_cast<const UnknownOpeningError*>(&error)) return "CORE_MESSAGEBOX_OPEN_UNKNOWN_OPENING_TEXT";
  // The photos of a project are unpacked into files of their own.
  if (dynamic_cast<const IoError*>(&error) || dynamic_cast<const std::system_error*>(&error))
    return "CORE_MESSAGEBOX_OPEN_DISK_TEXT";
  return "CORE_MESSAGEBOX_OPEN_FAILED_TEXT";
}

void ShowDocument(UiCommandContext& context, const Ref<Document>& document) {
  // The room is replaced before the document, so that subscribers still get the old room's last update events.
  RoomCreationHelper::CreateRoom(context, document->Room);
  // ShowDocumentAttachments gets nothing but the context, so the new document has to be in place
  // before it runs.
  context.Framework.Document = document;
  AttachmentInteractions::ShowDocumentAttachments(context);
}

void TellOf(const DamageReport& damage, UiCommandContext& context) {
  if (!damage.IsEmpty()) ShowMessage(context, "CORE_MESSAGEBOX_DAMAGED_TITLE", "CORE_MESSAGEBOX_DAMAGED_TEXT");
}

}  // namespace

void StorageInteractions::SaveProject(UiCommandContext& context) {
  // The walls may just have been turned round. What follows from that is saved too, or it would count as a change
  // later.
  context.Framework.UpdatesManager->UpdateConnectorsAndRaiseEvents(UHelper::FinishRoom(context));
  // Drawn after the walls are finished, so that the preview shows the same room that is serialized
  // below.
  const auto preview = DrawPlan(context, 384, Settings::NavigationViewAdditionalScale);
  const Ref<IStorageFile> file = context.UiState.StorageProvider->CreateTemporaryFile();
  const auto downloads = context.Framework.ResourceDownloadManager;
  DocumentSerializer::SerializeDocument(*context.Framework.Document, downloads ? downloads->BackendServiceURL() : "",
                                        file->GetStream());
  // The stream pointer shares ownership with `file`, so the temporary file lives for as long as
  // somebody holds the stream.
  context.UiState.Misc.SaveData(Ref<Stream>(file, &file->GetStream()), preview);
}

void StorageInteractions::OpenProject(UiCommandContext& context, const Ref<Stream>& data) {
  UiState& state = context.UiState;
  state.DisplayLoadingWindow("UI_LOADING_LOADING_SAVED_ROOM");
  // Runs after success and after failure alike, and before any message is shown.
  const auto closePage = [&state] {
    state.HideLoadingWindow();
    state.Misc.HideOpenUI();
  };
  // Is handed to nobody, yet must exist before the reading starts: it gathers the damage found
  // during its lifetime and is asked about it at the end.
  const DamageReport damage;
  std::optional<DeserializationResult> project;
  try {
    // Only the reading is inside the try. The open document hasn't been touched yet, so after an
    // error the user still has it.
    project = DocumentDeserializer::DeserializeDocument(*data, *state.StorageProvider);
  } catch (const std::exception& error) {
    closePage();
    return TellWhyNotOpened(context, error);
  }
  closePage();
  ShowDocument(context, project->Document);
  // An incompatible software ID doesn't prevent opening, as the project is already shown here. Its
  // message takes the place of the one about damage, so at most one of the two appears.
  if (project->ResultCode == DeserializationResultCode::RESULT_INCOMPATIBLE_SOFTWARE_ID)
    ShowMessage(context, "CORE_MESSAGEBOX_INCOMPATIBLE_SOFTWARE_ID_TITLE",
                "CORE_MESSAGEBOX_INCOMPATIBLE_SOFTWARE_ID_TEXT");
  else
    TellOf(damage, context);
}

// The text of the error goes to the log only. The user sees the text whose key GetReason picks.
void StorageInteractions::TellWhyNotOpened(UiCommandContext& context, const std::exception& error) {
  OrvLogger::Warn(std::string("A project or room could not be opened: ") + error.what());
  ShowMessage(context, "CORE_MESSAGEBOX_OPEN_FAILED_TITLE", GetReason(error));
}

void StorageInteractions::CancelSaving(UiCommandContext& context) { context.UiState.Misc.HideSaveUI(); }
void StorageInteractions::CancelOpening(UiCommandContext& context) { context.UiState.Misc.HideOpenUI(); }

void StorageInteractions::SendRoom(UiCommandContext& context) {
  Json room;
  context.CommandsManager().RunWithoutOpenCommand([&] { room = SerializeRoom(context.Framework.Room()); });
  const SavedProject& saved = context.UiState.Saved;
  // Written even if the room was never saved, because PlacesOfRoom takes a missing key as the sign
  // of an older copy.
  room[ProjectKey] = WritePlace(saved.Place());
  // The first push_back creates the array, so without expected projects the key is absent.
  for (const ProjectPlace& place : saved.Expected()) room[SentKey].push_back(WritePlace(place));
  context.UiState.Events.SaveUI.RecieveRoomDataEvent.Send(StringCompressor::Compress(WriteJson(room)));
}

std::vector<ProjectPlace> StorageInteractions::PlacesOfRoom(const Bytes& roomData) {
  try {
    std::vector<ProjectPlace> places;
    const Json room = ReadRoom(roomData);
    // Inserting at the front reverses the order. If A and then B were sent, the result is B, A
    // and, added last, the room's own project. The result is never empty, so callers may rely on a
    // last element.
    if (room.contains(SentKey))
      for (const Json& place : room[SentKey])  // without the state, the project there could be anybody's
        if (place.contains(ContentsKey)) places.insert(places.begin(), ReadPlace(place));
    const bool isOlderCopy = !room.contains(ProjectKey);
    places.push_back(isOlderCopy ? ProjectPlace() : ReadPlace(room[ProjectKey]));
    return places;
  } catch (const std::exception&) {
    return {ProjectPlace()};  // RestoreRoom raises the same error
  }
}

bool StorageInteractions::IsStoredIn(const ProjectState& project, const Bytes& roomData) {
  try {
    Json room = ReadRoom(roomData);
    // SendRoom added these keys to the serialized room. They must go, or the room would differ
    // from the one in the project. Erasing an absent key does nothing.
    for (const char* key : {ProjectKey, SentKey}) room.erase(key);
    return project.HasRoom(room);
  } catch (const std::exception&) {
    return false;  // RestoreRoom raises the same error
  }
}

void StorageInteractions::RestoreRoom(UiCommandContext& context, const Bytes& roomData, const Ref<Stream>& project) {
  if (roomData.empty()) return;
  const DamageReport damage;
  const Ref<Room> room = ParseMeasuredRoom(ReadRoom(roomData));
  if (project) {
    // Reads the whole project before anything is shown, so an error here leaves the open document
    // in place.
    const auto stored = DocumentDeserializer::DeserializeDocument(*project, *context.UiState.StorageProvider).Document;
    // The stored document supplies everything but the room, which must be exchanged before
    // ShowDocument builds the view from it.
    stored->Room = room;
    ShowDocument(context, stored);
  } else {
    RoomCreationHelper::CreateRoom(context, room);
  }
  TellOf(damage, context);
}

// Calls `onDone` before it returns. The walls are finished first, as in SaveProject, so that the
// picture shows them in their final form.
void StorageInteractions::GetFloorPlan(UiCommandContext& context, int sideSize, const PictureCallback& onDone) {
  UHelper::FinishRoom(context);
  onDone(DrawPlan(context, sideSize, 1.05f));
}

}  // namespace tessor
