/*
 * Hands a list of shapes to a painter at the size of the device's screen, and looks shapes up in
 * that list.
 */
#include "frontend/DebugFrontend.h"

#include <algorithm>

#include "catalogue/resources/ResourcesProvider.h"
#include "engine/App.h"
#include "utility/Errors.h"

namespace tessor {

// On a screen 1080 high, y = 100 becomes 980.
Float3 DebugFrontend::Transform(float x, float y) { return {x, float(engine::App::Current().Device.Height) - y, 0}; }

bool DebugFrontend::ViewContainsShape(const IUiAdapterShape& shape) const {
  // Compares addresses, so an equal shape that is another object doesn't count.
  return std::ranges::any_of(CurrentShapes, [&](const auto& each) { return each.get() == &shape; });
}

Ref<IUiAdapterShape> DebugFrontend::GetShapeById(std::int64_t id) const {
  for (const auto& shape : CurrentShapes)
    if (shape->Id() == id) return shape;
  throw InvalidOperationError("No shape has this id.");
}

void DebugFrontend::Update() {
  const engine::DeviceInfo& device = engine::App::Current().Device;
  // The provider is dereferenced when the painter asks for it, not here.
  _painter.Show(CurrentShapes, {float(device.Width), float(device.Height)},
                [this]() -> IResourcesProvider& { return *ResourcesProvider; });
}

}  // namespace tessor
