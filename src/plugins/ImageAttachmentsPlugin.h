#pragma once
#include <functional>
#include <optional>

#include "plugins/NativePlugin.h"
#include "utility/Stream.h"

namespace tessor::Android {

// Takes photos and picks pictures: Invoke("OpenCamera") and Invoke("OpenGallery"), each with an ImageReceiver. A new
// request takes the place of one that waits.
class ImageAttachmentsPlugin : public NativePlugin {
 public:
  using ImageReceiver = std::function<void(const Bytes& pngOrJpeg)>;

  std::string GetPluginName() const override { return "ImageAttachmentsPlugin"; }
  std::vector<AndroidPermission> RequiredPermissions() const override;
  std::vector<std::any> Invoke(std::string_view methodName, const std::vector<std::any>& parameters) override;
  void UnsubscribeFromEvent(std::string_view /*eventName*/, int /*subscription*/) override {}
  void PluginUpdate() override;

  void OnMessage(std::string_view operation, std::string_view text) override;

 protected:
  std::string NativeClassName() const override { return "com.orvane.tessor.imageattachments.MainActivity"; }

 private:
  void OpenCamera();

  ImageReceiver _onSuccess;
  std::optional<std::string> _imagePath;  // a temporary copy of the picture, not yet handed to _onSuccess
};

}  // namespace tessor::Android
