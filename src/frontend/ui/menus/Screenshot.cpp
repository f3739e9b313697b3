/*
 * Renders the 3D view into a texture, writes it as a PNG into the program's data folder and then
 * asks for permission to hand it to the gallery. The camera and the quality level are changed for
 * the one rendering and put back afterwards.
 */
#include "frontend/ui/menus/Screenshot.h"

#include <cstdio>
#include <filesystem>

#include "engine/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/services/Files.h"
#include "frontend/scene3d/QualityManager.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "plugins/AndroidPermissionManager.h"
#include "plugins/AskForPermission.h"

namespace tessor {
namespace {

constexpr int BestQuality = 2;

// The size is read while the camera still has its own target and viewport, so the picture is as
// large as the view. The viewport is then widened to fill the whole texture. Both are restored, or
// later frames would go on being drawn into the texture.
Ref<engine::Texture> Draw(engine::Camera& camera) {
  const engine::Rect size = camera.PixelRect(), viewport = camera.Viewport;
  const Ref<engine::RenderTexture> previous = camera.Target;
  const auto target = New<engine::RenderTexture>(int(size.Width), int(size.Height));
  camera.Target = target;
  camera.Viewport = {0, 0, 1, 1};
  camera.Render();
  camera.Target = previous;
  camera.Viewport = viewport;
  return target->Read();
}

// Also applies the best quality if it is chosen already, since a slow device leaves out the effects for a while after a
// camera move.
Ref<engine::Texture> DrawInBestQuality(engine::Camera& camera) {
  QualityManager* quality = camera.Object().Get<QualityManager>();
  // A camera without a quality manager is drawn as it is.
  if (!quality) return Draw(camera);
  const int level = QualityProperties::CurLevel();
  const auto use = [quality](int wanted) {
    quality->SetQualityLevel(wanted);
    quality->Set3DViewQuality();
  };
  use(BestQuality);
  const Ref<engine::Texture> picture = Draw(camera);
  use(level);
  return picture;
}

void StoreToGallery(const std::filesystem::path& file) {
  AndroidNativeInterface& device = AndroidNativeInterface::Instance();
  // The file is removed only once the gallery has accepted the picture; otherwise it is the sole
  // copy.
  if (!device.SaveImageToGallery(file, "Screenshot")) return;
  std::filesystem::remove(file);
  device.ShowToast(Localization::Get("UI_NOTIFICATION_3D_VIEW_SCREENSHOT_SAVED"), false);
}

}  // namespace

std::string Screenshot::FileName(int width, int height, const std::tm& time) {
  // The pattern gives 19 characters for a four-digit year, which fits with the closing null.
  char date[32];
  std::strftime(date, sizeof date, "%Y-%m-%d_%H-%M-%S", &time);
  return "Tessor_" + std::to_string(width) + "x" + std::to_string(height) + "_" + date;
}

void Screenshot::Take(engine::Camera& camera) {
  const Ref<engine::Texture> picture = DrawInBestQuality(camera);
  const std::time_t now = std::time(nullptr);
  const std::filesystem::path folder = engine::Folders::Current().Data / "Screenshots";
  std::filesystem::create_directories(folder);
  const auto file = folder / (FileName(picture->Width(), picture->Height(), *std::localtime(&now)) + ".png");
  engine::Files::Write(file, picture->EncodePng(false));
  // The picture is on disk before the question is put, so a refusal doesn't lose it. The path is
  // captured by value because the answer may come after Take has returned.
  AskForPermission(AndroidPermissionConstants::EXTERNAL_STORAGE,
                   "UI_NOTIFICATION_PROMPT_PERMISSION_REQUEST_STORAGE_WRITE_DESCRIPTION", [file](bool granted) {
                     if (granted) StoreToGallery(file);
                   });
}

}  // namespace tessor
