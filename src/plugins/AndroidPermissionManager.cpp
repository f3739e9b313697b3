/*
 * Each permission request goes to the native class under a small integer id, and the answer comes
 * back as a message to this component. RequestPermission stores the callback under that id;
 * OnMessage parses the answer, takes the callback out and runs it. The id ties the two maps
 * together, and a stored callback marks a request that still waits.
 */
#include "plugins/AndroidPermissionManager.h"

#include <utility>

#include "engine/App.h"
#include "engine/services/NativeClass.h"
#include "utility/Errors.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {

AndroidPermissionManager& AndroidPermissionManager::Instance() {
  engine::SceneObject& lasting = engine::App::Current().Lasting();
  const auto known = lasting.Below<AndroidPermissionManager>();
  return known.empty() ? lasting.AddChild("Permissions").Add<AndroidPermissionManager>() : *known.front();
}

void AndroidPermissionManager::OnCreated() {
  _native = engine::NativeClass::Bind("com.orvane.tessor.AndroidPermissionManager", Object().Name);
}

bool AndroidPermissionManager::IsPermissionGranted(const std::string& permission) const {
  return std::get<bool>(_native->Call("isPermissionGranted", {permission}));
}

bool AndroidPermissionManager::ShouldDisplayPermissionExplanation(const std::string& permission) const {
  return std::get<bool>(_native->Call("shouldShowPermissionExplanation", {permission}));
}

void AndroidPermissionManager::RequestPermission(const std::string& permission,
                                                 std::function<void(bool)> permissionRequestResult) {
  // The map's size serves as the next free id: the first permission gets 0, the second 1, and a
  // repeated request for the first finds 0 again.
  const int id = _permissionRequestIds.try_emplace(permission, int(_permissionRequestIds.size())).first->second;
  if (!_permissionRequestResults.try_emplace(id, std::move(permissionRequestResult)).second) {
    throw ArgumentError("This permission is being asked for already.", "permission");
  }
  // The callback is stored by now, so an answer finds it however soon it comes.
  _native->Call("requestPermission", {permission, id});
}

void AndroidPermissionManager::OnMessage(std::string_view operation, std::string_view response) {
  if (operation != "PermissionRequestResult") return;
  // The text is an id and a boolean with a semicolon between them. Without the semicolon,
  // `granted` stays empty and the FormatError follows.
  const std::size_t separator = response.find(';');
  const std::optional<int> id = NumberText::ReadInt(response.substr(0, separator));
  const std::optional<bool> granted =
      separator == response.npos ? std::nullopt : ReadBoolean(response.substr(separator + 1));
  if (!id || !granted) throw FormatError("The answer to a request for a permission cannot be read.");

  // The entry is removed before the callback runs, so the callback may request the same permission
  // again.
  const auto result = _permissionRequestResults.extract(*id);
  if (result.empty()) {
    throw InvalidOperationError(
        "Permission request result received, but callback method was not found. Duplicate result?");
  }
  result.mapped()(*granted);
}

}  // namespace tessor
