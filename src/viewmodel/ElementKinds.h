#pragma once
#include <tuple>

#include "model/room/Room.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"

namespace tessor {

// What the panels and tools need to know of one kind of element.
template <class T>
struct ElementKind {
  UiTab Tab;                               // the tab of the side browser that offers it
  UiTabPage Page;                          // the page with its values
  void (*SetEditTool)(UiCommandContext&);  // installs the tool that moves and sizes it
  bool (*TryDelete)(UiCommandContext&);    // deletes the selection if it is of this kind
  std::vector<Ref<T>> Room::*List;         // all of them
  Ref<T> MiscStates::*LastSelected;        // the one to select again
};

// One row for each kind of element that users can select. Regions are no elements, but parts of their faces.
inline constexpr std::tuple ElementKinds = {
    ElementKind<Wall>{UiTab::WallMural, UiTabPage::Wall, UHelper::SetWallEditModeTool, UHelper::TryDeleteSelectedWall,
                      &Room::Walls, &MiscStates::LastSelectedWall},
    ElementKind<Mural>{UiTab::WallMural, UiTabPage::Mural, UHelper::SetMuralEditModeTool,
                       UHelper::TryDeleteSelectedMural, &Room::Murals, &MiscStates::LastSelectedMural},
    ElementKind<RoofBevel>{UiTab::WallMural, UiTabPage::RoofBevel, UHelper::SetRoofBevelEditModeTool,
                           UHelper::TryDeleteSelectedRoofBevel, &Room::RoofBevels, &MiscStates::LastSelectedRoofBevel},
    ElementKind<Aperture>{UiTab::Aperture, UiTabPage::Aperture, UHelper::SetApertureEditModeTool,
                          UHelper::TryDeleteSelectedAperture, &Room::Apertures, &MiscStates::LastSelectedAperture},
    ElementKind<RoomObject>{UiTab::Sani, UiTabPage::Sani, UHelper::SetRoomObjectEditModeTool,
                            UHelper::TryDeleteSelectedRoomObject, &Room::Objects, &MiscStates::LastSelectedRoomObject}};

template <class T>
inline constexpr const ElementKind<T>& KindOf = std::get<ElementKind<T>>(ElementKinds);

// Calls `use` with one kind after the other until it returns true. Returns whether it did.
template <class Use>
bool AnyKind(const Use& use) {
  return std::apply([&](const auto&... kinds) { return (use(kinds) || ...); }, ElementKinds);
}

template <class Use>
void ForEachKind(const Use& use) {
  std::apply([&](const auto&... kinds) { (use(kinds), ...); }, ElementKinds);
}

}  // namespace tessor
