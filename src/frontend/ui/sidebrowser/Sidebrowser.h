#pragma once
#include "frontend/ui/panel/Panel.h"
#include "frontend/ui/sidebrowser/ManufacturerSeriesPanel.h"
#include "frontend/ui/sidebrowser/SidebrowserHeaderUI.h"
#include "frontend/ui/sidebrowser/SidebrowserItems.h"
#include "viewmodel/PanelEvents.h"

namespace tessor {

// The catalogue beside the plan: lists what the open tab can put into the room. The view model fills it through events
// and is told what the user chooses.
class Sidebrowser : public Panel {
 public:
  // Builds the browser in `content`. Its entries can be dragged into `workArea`.
  static Sidebrowser& Build(engine::SceneObject& content, engine::SceneObject& workArea);

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

  void OnVendorNameClick();
  void OnSeriesNameClick();
  void OnManufacturerSeriesPanelCloseButtonClick();

  ManufacturerSeriesPanel& SeriesPanel() const { return *_manufacturerSeriesPanel; }

 private:
  using Vendor = SidebrowserEvents::Vendor;
  using Series = SidebrowserEvents::Series;
  using Items = SidebrowserEvents::Items;
  struct Section {
    Series Node;
    engine::Alive<engine::SceneObject> Object, Grid;
    std::vector<engine::Alive<engine::SceneObject>> Tiles = {};
  };

  void FillSidebrowserVendorList(const std::vector<Vendor>& vendors, const std::string& title);
  void FillSidebrowserDisplayedSeriesList(const std::vector<Series>& series);
  void FillSidebrowserCollection(const Series& series, const Items& items);
  void SelectVendor(const Vendor& vendor);
  void SelectSeries(const Series& series);
  void OnShowSidebrowserError();
  void OnTabChanged(UiTab tab);
  bool IsRoomWanted() const;
  void OnSidebrowserFilterChanged(const std::vector<FilterSelection>& appliedFilters);

  void BuildWorkArea(engine::SceneObject& workArea);
  void BuildCovers(engine::SceneObject& content);
  void TieBelowHeader(engine::Widget& widget, int distance);
  Section AddSection(const Series& series, bool hasTitle);
  engine::SceneObject& AddTile(engine::SceneObject& grid, const Ref<SidebrowserItem>& item);
  void UpdatePreviewQueue();
  Routine DownloadPreviews(std::vector<engine::Alive<SidebrowserItemPreview>> queue);
  Routine ShowList(bool fromStart);

  // The browser's widgets, which Build creates.
  engine::Alive<SidebrowserHeaderUI> _header;
  engine::Alive<ManufacturerSeriesPanel> _manufacturerSeriesPanel;
  engine::Alive<engine::ScrollView> _scrollView;
  engine::Alive<engine::Grid> _table;  // lays out the list's sections, one for each series
  engine::Alive<engine::SceneObject> _loadingPanel, _errorPanel, _noResultsObject, _dragLayer, _dropCollider;

  std::vector<Vendor> _manufacturers;
  std::vector<Series> _series;  // the selected manufacturer's series
  std::string _vendorTitleText, _seriesTitleText;
  Vendor _selectedVendor;
  Series _selectedSeries;
  UiTab _currentTab = UiTab::WallMural;
  bool _tabChanged = false;
  std::vector<Section> _sections;
  engine::RoutineHandle _previewDownloads;
};

// The two buttons below the side browser's list that scroll it up and down.
class SidebrowserScrollingUI : public engine::Component {
 public:
  static SidebrowserScrollingUI& Build(engine::SceneObject& footer, engine::ScrollView& scrollView);
  void OnFrame() override;

 private:
  engine::Alive<engine::SceneObject> _scrollDownButton, _scrollUpButton;
  engine::Alive<engine::ScrollView> _scrollView;
};

}  // namespace tessor
