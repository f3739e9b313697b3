/*
 * Stores projects in a web service through HTTP requests and keeps the sign-in in the preferences.
 * Requests pass through Send, which starts a routine; when the reply arrives, a callback checks it
 * and calls the caller's onDone. An error raised in that callback is treated like a failed
 * connection and ends in _onFailed. Listing, opening and changing projects use the token that
 * Login has stored. FileExists sends nothing and relies on the names that the last list has left
 * behind.
 */
#include "frontend/storage/HalcyraStorageSaveProvider.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/services/HttpRequest.h"
#include "engine/services/Preferences.h"
#include "files/DocumentDeserializer.h"
#include "files/migration/MigrationFactory.h"
#include "model/settings/InputLimits.h"
#include "model/text/JsonValues.h"
#include "utility/Base64.h"
#include "utility/Errors.h"
#include "utility/Stream.h"
#include "utility/Text.h"

namespace tessor {

using engine::HttpRequest;

namespace {

constexpr const char *ProtocolVersion = "1", *TokenKey = "TOKEN", *UserKey = "HALCYRAUSER";

// Base64 can contain "+", "/" and "=", which have a meaning of their own in addresses, so it is
// escaped as well: "a" becomes "YQ==", and then its equals signs are escaped.
std::string Code(const std::string& name) { return HttpRequest::EscapeQueryValue(ToBase64String(name)); }

struct ListedProject {
  std::string Address;  // URL of the project's preview
  Ref<FileData> File;
};

// Downloads the previews one after the other. A project whose download fails gets no preview.
Routine FetchPreviews(std::vector<ListedProject> projects) {
  // The FileData objects are shared with the list that was already delivered, so a preview turns
  // up there as soon as it is set. The routine owns the vector, which keeps `project` valid while
  // it waits.
  for (const ListedProject& project : projects) {
    const HttpRequest request(project.Address);
    co_await request.Finished();
    if (request.Error().empty())
      project.File->Preview = engine::Texture::Decode(request.Body(), FileData::LargestPreview);
  }
}

// Sends a request. Its address may hold a password or token, so it must never be logged.
Routine Ask(std::string address, engine::HttpOptions options, std::function<void(const HttpRequest&)> onReply,
            std::function<void()> onFailed) {
  const HttpRequest request(std::move(address), std::move(options));
  co_await request.Finished();
  // The callback runs inside the try block, so a refused or malformed reply ends in onFailed too.
  // This includes errors from the caller's own onDone.
  try {
    if (!request.Error().empty()) throw IoError(request.Error());
    onReply(request);
  } catch (...) {
    engine::LogCurrentException();
    onFailed();
  }
}

[[noreturn]] void Refuse() { throw IoError("The cloud has refused the request."); }

// The whole reply must match, so an empty one or a page counts as a refusal.
void Expect(const HttpRequest& reply, const char* text) {
  if (reply.Text() != text) Refuse();
}

}  // namespace

HalcyraStorageSaveProvider::HalcyraStorageSaveProvider(std::string baseUrl, StartRoutine starter,
                                                       std::function<void()> onFailed)
    : _baseUrl(std::move(baseUrl)), _starter(std::move(starter)), _onFailed(std::move(onFailed)) {}

void HalcyraStorageSaveProvider::Send(const std::string& path, engine::HttpOptions options, OnReply onReply,
                                      const Done& onError) {
  // Replies are dropped once the provider is gone, which is why callbacks passed to Send may
  // capture a plain `this`. The provider must be owned by a shared pointer: without one the weak
  // pointer is empty and no reply would get through.
  const OnReply whileHere = [weak = weak_from_this(), onReply = std::move(onReply)](const HttpRequest& reply) {
    if (const auto self = weak.lock()) onReply(reply);
  };
  // This holds a copy of _onFailed and no pointer to the provider, so a failure can still be
  // reported after the provider is gone.
  const auto failed = [onFailed = _onFailed, onError] {
    onFailed();
    if (onError) onError();
  };
  _starter(Ask(_baseUrl + path, std::move(options), whileHere, failed));
}

void HalcyraStorageSaveProvider::Get(const std::string& path, OnReply onReply) { Send(path, {}, std::move(onReply)); }

void HalcyraStorageSaveProvider::Post(const std::string& path, Bytes body, OnReply onReply, const Done& onError) {
  engine::HttpOptions options;
  options.Method = "POST";
  options.Headers = {"Content-Type: application/octet-stream"};
  options.Body = std::move(body);
  Send(path, std::move(options), std::move(onReply), onError);
}

// The token is read anew for each request, so a login or logout counts from the next one on.
std::string HalcyraStorageSaveProvider::Token() const {
  return "token=" + HttpRequest::EscapeQueryValue(engine::Preferences::GetSecret(TokenKey));
}

std::string HalcyraStorageSaveProvider::CurrentUser() const { return engine::Preferences::Get(UserKey); }

void HalcyraStorageSaveProvider::ValidateProtocol(const Answer& onDone) {
  // A different version is an answer, not a failure: onDone gets false. If the request itself
  // fails, onDone isn't called.
  Get("GetProtocolVersion", [onDone](const HttpRequest& reply) { onDone(reply.Text() == ProtocolVersion); });
}

void HalcyraStorageSaveProvider::ValidateToken(const Answer& onDone) {
  // Without a token the answer comes inside the call, and no request is sent.
  if (engine::Preferences::GetSecret(TokenKey).empty()) return onDone(false);
  Get("CheckToken?" + Token(), [this, onDone](const HttpRequest& reply) {
    // "0" signs the user out and "1" confirms the sign-in. Any other reply raises an error before
    // Logout, so a garbled answer doesn't cost the user the sign-in.
    const bool refused = reply.Text() == "0";
    if (!refused) Expect(reply, "1");
    if (refused) Logout();
    onDone(!refused);
  });
}

void HalcyraStorageSaveProvider::Login(const std::string& login, const std::string& password, const Answer& onDone) {
  const std::string path =
      "Login?login=" + HttpRequest::EscapeQueryValue(login) + "&password=" + HttpRequest::EscapeQueryValue(password);
  Get(path, [this, login, onDone](const HttpRequest& reply) {
    const std::string token = reply.Text();
    // An empty reply is an error and leaves an earlier sign-in alone, whereas "0" is a refusal
    // that also ends the earlier sign-in.
    if (token.empty()) throw IoError("The cloud has given no token.");
    const bool refused = token == "0";
    if (refused) {
      Logout();
    } else {
      // Token and user name are set together, since requests need the one and PlaceOf needs the
      // other.
      engine::Preferences::SetSecret(TokenKey, token);
      engine::Preferences::Set(UserKey, login);
    }
    onDone(!refused);
  });
}

// Only the preferences change; the service isn't told.
void HalcyraStorageSaveProvider::Logout() {
  engine::Preferences::Remove(TokenKey);
  engine::Preferences::Remove(UserKey);
}

void HalcyraStorageSaveProvider::SendImage(const std::string& name, const std::string& extension, Bytes planData,
                                           const std::function<void(const std::string&)>& onDone, const Done& onError) {
  // The extension must bring its own dot: "plan" and ".png" give "plan.png". The reply text is the
  // id under which the uploaded data can be fetched.
  const auto answer = [this, file = name + extension, onDone](const HttpRequest& reply) {
    onDone(_baseUrl + "RequestTempFile?guid=" + HttpRequest::EscapeQueryValue(reply.Text()) +
           "&filename=" + HttpRequest::EscapeQueryValue(file));
  };
  Post("CreateTempPlanFile", std::move(planData), answer, onError);
}

void HalcyraStorageSaveProvider::GetList(std::function<void(const Json&)> onDone) {
  Get("GetFiles?" + Token(), [this, onDone = std::move(onDone)](const HttpRequest& reply) {
    const Json list = ParseJson(reply.Text());
    if (!list.is_array()) throw FormatError("The cloud has sent no list of projects.");
    // The names are replaced only after the reply has proved to be a list, so a Refresh that fails
    // earlier keeps the old ones. They are filled before onDone runs, which may therefore rely on
    // FileExists.
    _takenFileNames.clear();
    for (const Json& entry : list) _takenFileNames.push_back(JsonExtensions::ReadString(entry, "Name"));
    onDone(list);
  });
}

void HalcyraStorageSaveProvider::Refresh(const Done& onDone) {
  GetList([onDone](const Json&) { onDone(); });
}

void HalcyraStorageSaveProvider::GetAvailableFiles(
    const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) {
  // Unlike Refresh, this forgets the names at once, so FileExists says no to every name until the
  // list arrives.
  _takenFileNames.clear();
  GetList([this, onDone](const Json& list) {
    std::vector<ListedProject> projects;
    std::vector<Ref<FileData>> files;
    for (const Json& entry : list) {
      files.push_back(New<FileData>(FileData{JsonExtensions::ReadString(entry, "Name"), {}}));
      const std::string preview = Code(JsonExtensions::ReadString(entry, "Preview"));
      // The entry shares its FileData with `files`, which is how FetchPreviews reaches the
      // delivered list.
      projects.push_back({_baseUrl + "GetPreview?previewName=" + preview + "&" + Token(), files.back()});
    }
    // The list goes out before the first download starts, so it doesn't wait for the pictures.
    onDone(files);
    _starter(FetchPreviews(std::move(projects)));
  });
}

void HalcyraStorageSaveProvider::SaveFile(const std::string& name, const Stream& data,
                                          const Ref<engine::Texture>& preview, const Done& onDone) {
  const std::string target = "?name=" + Code(name) + "&" + Token();
  // The stream is read to its end here, so the caller may drop it after the call. The preview
  // follows only when the project has been accepted. If the preview fails, the project remains
  // stored, but _onFailed is called instead of onDone.
  Store("SaveRoom" + target, ReadAll(data), [this, target, preview, onDone] {
    preview ? Store("SavePreview" + target, preview->EncodePng(), onDone) : onDone();
  });
}

// The service answers "0" to what it refuses, for example if the user is no longer signed in. Any other reply but a
// page is a success.
void HalcyraStorageSaveProvider::Store(const std::string& path, Bytes content, const Done& onDone) {
  Post(path, std::move(content), [onDone](const HttpRequest& reply) {
    if (reply.Text() == "0" || reply.IsPage()) Refuse();
    onDone();
  });
}

void HalcyraStorageSaveProvider::OpenFile(const std::string& name,
                                          const std::function<void(const Ref<Stream>&)>& onDone) {
  engine::HttpOptions options;
  options.LargestReply = InputLimits::LargestProject;
  Send("GetFile?name=" + Code(name) + "&" + Token(), std::move(options), [onDone](const HttpRequest& reply) {
    if (reply.Body().empty()) throw IoError("The cloud has sent an empty project.");
    // The body is copied because the request ends with its routine, while the receiver may keep
    // the stream.
    const auto project = New<MemoryStream>(Bytes(reply.Body().begin(), reply.Body().end()));
    // An encrypted project may begin like a page by chance.
    if (reply.IsPage() && !MigrationFactory::IsProjectFile(DocumentDeserializer::ReadFile(*project)))
      throw IoError("A web page has come in place of the project.");
    onDone(project);
  });
}

// The token is appended with "&", so `path` must already contain a "?" and a parameter. Only the
// reply "1" counts as success, which is stricter than in Store.
void HalcyraStorageSaveProvider::Change(const std::string& path, const Done& onDone) {
  engine::HttpOptions options;
  options.ChangesServer = true;
  Send(path + "&" + Token(), std::move(options), [onDone](const HttpRequest& reply) {
    Expect(reply, "1");
    onDone();
  });
}

void HalcyraStorageSaveProvider::DeleteFile(const std::string& name, const Done& onDone) {
  Change("DeleteRoom?name=" + Code(name), onDone);
}

void HalcyraStorageSaveProvider::RenameFile(const std::string& oldName, const std::string& newName,
                                            const Done& onDone) {
  Change("RenameRoom?oldName=" + Code(oldName) + "&newName=" + Code(newName), onDone);
}

bool HalcyraStorageSaveProvider::FileExists(const std::string& name) const {
  // The comparison is exact, so "Flat" and "flat" are different projects.
  return std::ranges::find(_takenFileNames, name) != _takenFileNames.end();
}

ProjectPlace HalcyraStorageSaveProvider::PlaceOf(const std::string& name) const {
  // User and project name are inserted as they stand, not coded as in the requests: user "ann" and
  // project "Flat" give the base URL followed by "ann/Flat".
  return {.Name = name, .Address = _baseUrl + CurrentUser() + "/" + name};
}

}  // namespace tessor
