#pragma once
#include <ctime>
#include <string>

namespace tessor {

namespace engine {
class Camera;
}

// Saves screenshots of the 3D view to the user's gallery.
namespace Screenshot {

std::string FileName(int width, int height, const std::tm& time);  // without the extension

// Renders the view again in the best quality and saves the picture, asking for the permission if need be. A picture
// that can't be put into the gallery stays in the program's folder.
void Take(engine::Camera& camera);

}  // namespace Screenshot
}  // namespace tessor
