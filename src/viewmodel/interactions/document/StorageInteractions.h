#pragma once
#include <exception>
#include <functional>

#include "utility/Stream.h"
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

class ProjectState;
struct ITexture;
struct ProjectPlace;

// Interactions behind the front end's pages for saving, opening and sending projects.
namespace StorageInteractions {

// Serializes the project and passes it, with a preview of its plan, to MiscStates::SaveData.
void SaveProject(UiCommandContext& context);
void OpenProject(UiCommandContext& context, const Ref<Stream>& data);
// Logs the error and tells the user why a project, a ready-made room or the autosaved one could not be opened.
void TellWhyNotOpened(UiCommandContext& context, const std::exception& error);
void CancelSaving(UiCommandContext& context);
void CancelOpening(UiCommandContext& context);

// For the autosave: sends the compressed room, without attachments, through RecieveRoomDataEvent. What the user is
// dragging or drawing is sent as it was before, and stays in hand.
void SendRoom(UiCommandContext& context);
// The projects that such a room may belong to, in the states that they had then. If it was just being stored when the
// planner ended, the first ones are where it may have arrived. The last one has no address if the room was never saved,
// or if the data is damaged.
std::vector<ProjectPlace> PlacesOfRoom(const Bytes& roomData);
bool IsStoredIn(const ProjectState& project, const Bytes& roomData);  // whether the project has such a room
// Puts such a room back. With the room's stored `project`, the photos and notes are those of the project; without it,
// those of the open document stay.
void RestoreRoom(UiCommandContext& context, const Bytes& roomData, const Ref<Stream>& project);

using PictureCallback = std::function<void(Ref<ITexture>)>;
using ReportCallback = std::function<void(Ref<MemoryStream>)>;
using ErrorCallback = std::function<void(const std::string&)>;
void GetFloorPlan(UiCommandContext& context, int sideSize, const PictureCallback& onDone);  // `sideSize` is in pixels
void SaveFloorPlan(UiCommandContext& context, Distance2 paperSize, const std::string& projectName,
                   const ReportCallback& onDone, const ErrorCallback& onError);

}  // namespace StorageInteractions

using USaveButtonClick = Interaction<StorageInteractions::SaveProject>;
using UOpenDocument = Interaction<StorageInteractions::OpenProject>;
using USaveUICancelButtonClick = Interaction<StorageInteractions::CancelSaving>;
using UOpenUICancelButtonClick = Interaction<StorageInteractions::CancelOpening>;
using UGetSerializedRoom = Interaction<StorageInteractions::SendRoom>;
using UOpenAutoSaveRoom = Interaction<StorageInteractions::RestoreRoom>;
using UGetFloorPlan = Interaction<StorageInteractions::GetFloorPlan>;
using USaveFloorPlan = Interaction<StorageInteractions::SaveFloorPlan>;

}  // namespace tessor
