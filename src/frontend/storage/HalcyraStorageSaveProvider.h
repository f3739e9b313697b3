#pragma once
#include "frontend/storage/IFileSaveProvider.h"
#include "model/text/JsonValues.h"
#include "utility/Routine.h"

namespace tessor::engine {
class HttpRequest;
struct HttpOptions;
}  // namespace tessor::engine

namespace tessor {

// Stores the projects of signed-in users in the cloud. The sign-in survives a restart.
class HalcyraStorageSaveProvider final : public IFileSaveProvider,
                                         public std::enable_shared_from_this<HalcyraStorageSaveProvider> {
 public:
  using Answer = std::function<void(bool)>;

  // `baseUrl` ends with "/". A request that fails calls `onFailed` instead of its own callback.
  HalcyraStorageSaveProvider(std::string baseUrl, StartRoutine starter, std::function<void()> onFailed);

  void ValidateProtocol(const Answer& onDone);  // whether the service speaks the planner's version
  void ValidateToken(const Answer& onDone);     // whether the user is still signed in
  void Login(const std::string& login, const std::string& password, const Answer& onDone);
  void Logout();
  std::string CurrentUser() const;

  void GetAvailableFiles(const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) override;
  void SaveFile(const std::string& name, const Stream& data, const Ref<engine::Texture>& preview,
                const Done& onDone) override;
  void OpenFile(const std::string& name, const std::function<void(const Ref<Stream>&)>& onDone) override;
  void DeleteFile(const std::string& name, const Done& onDone) override;
  bool FileExists(const std::string& name) const override;  // according to the last GetAvailableFiles or Refresh
  void Refresh(const Done& onDone) override;
  ProjectPlace PlaceOf(const std::string& name) const override;
  void RenameFile(const std::string& oldName, const std::string& newName, const Done& onDone) override;

  // Not used by the planner:
  // Uploads a picture and passes `onDone` a temporary public URL of it. A failure calls `onFailed`, then `onError`.
  void SendImage(const std::string& name, const std::string& extension, std::vector<std::uint8_t> planData,
                 const std::function<void(const std::string&)>& onDone, const Done& onError);

 private:
  using OnReply = std::function<void(const engine::HttpRequest&)>;

  void Get(const std::string& path, OnReply onReply);
  void GetList(std::function<void(const Json&)> onDone);
  void Post(const std::string& path, std::vector<std::uint8_t> body, OnReply onReply, const Done& onError = {});
  void Send(const std::string& path, engine::HttpOptions options, OnReply onReply, const Done& onError = {});
  void Change(const std::string& path, const Done& onDone);
  void Store(const std::string& path, std::vector<std::uint8_t> content, const Done& onDone);
  std::string Token() const;  // the query parameter "token=..."

  std::string _baseUrl;
  StartRoutine _starter;
  std::function<void()> _onFailed;
  std::vector<std::string> _takenFileNames;
};

}  // namespace tessor
