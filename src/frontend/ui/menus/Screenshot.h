#pragma once
#include <ctime>
#include <string>

namespace tessor {

namespace engine {
class Camera;
}

// Pictures of the 3D view for the user's gallery.
namespace Screenshot {

std::string FileName(int width, int height, const std::tm& time);  // without its ending

// Draws the view once more in the best quality and stores that. It asks for the permission if need be; a picture that
// can't reach the gallery stays in the program's folder.
void Take(engine::Camera& camera);

}  // namespace Screenshot
}  // namespace tessor
