#pragma once
#include <typeindex>
#include <vector>

#include "views/3d/ToolBehavior3D.h"

namespace tessor {

// Selects the nearest element that is clicked or tapped, among the types that the open tab allows.
class EntitySelectBehavior3D : public ToolBehaviorBase3D {
 public:
  void OnEvent(const IEvent& busEvent) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnTap(const TouchEvent&) override { PickItem(); }

 private:
  void PickItem();

  using PickFilter = std::vector<std::type_index>;
  PickFilter _typeFilter;  // the exact types that can be selected; empty allows all
};

}  // namespace tessor
