#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "frontend/ui/kit/PopupList.h"
#include "frontend/ui/sidebrowser/SidebrowserFilters.h"

namespace tessor {

// The header of the side browser: the maker's name, the series, and the open tab's search field and filters.
class SidebrowserHeaderUI : public engine::Component {
 public:
  using Items = std::vector<Ref<SidebrowserItem>>;
  static constexpr int SIDEBROWSER_HEADER_ELEMENT_HEIGHT = 32;

  static SidebrowserHeaderUI& Build(engine::SceneObject& browser);

  // Set by the scene
  engine::Alive<engine::Label> VendorName = {}, FixedSeriesName = {};
  engine::Alive<engine::Button> VendorSelectionAvailableButton = {}, FixedSeriesButton = {};

  engine::Signal<const std::vector<FilterSelection>&> OnFilteringChanged;  // passes only the filters that have a value

  void Clear();  // removes the maker, the series and the filters
  void RemoveFilters();
  void ShowVendorSelection(bool available);
  void ShowSeriesSelection(bool available);
  // Rebuilds the header for `tab` and `items`, with all filters reset.
  void UpdateSidebrowserHeaderAndFilters(bool drawFixedHeader, UiTab tab, const Items& items);

 private:
  void AddSearchField(engine::SceneObject& row);
  void AddDropdown(engine::SceneObject& row, const SidebrowserTabFilter& filter);
  void OnSearchTermChanged(const FilterSelection& changed);
  void UpdateDropdowns();
  void Layout();

  engine::Alive<engine::SceneObject> _vendorSelectionAvailableIndicator;
  std::vector<engine::Alive<engine::SceneObject>> _spawnedFilteringObjects;
  struct Dropdown {
    CustomMemberInfo FilterTarget;
    bool ChainFilter;
    engine::Alive<UIPopupListWithScrollView> List;
  };
  std::vector<Dropdown> _dropdowns;
  std::vector<FilterSelection> _currentFilters;
  std::vector<Ref<ICatalogItem>> _currentItems;
};

}  // namespace tessor
