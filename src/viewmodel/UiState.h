#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "math/measurements/Distance2.h"
#include "viewmodel/PanelStates.h"
#include "views/input/Keys.h"

namespace tessor {

class Camera;
class IPersistentConfigurationProvider;
class IView;
class PdfRoomOutput;
class UiProxy;
class View2DBase;
class View3D;
struct IApertureCatalogService;
struct ICatalogService;
struct IGroutCatalogService;
struct IMaterialLibraryCatalogService;
struct IRoomObjectCatalogService;
struct IRoomTemplateCatalogService;
struct IStorageProvider;
struct ITileCatalogService;
struct IUiAdapter;
struct ModelObject;

// What the planner needs from outside. Tests leave most of it empty.
struct PlannerServices {
  Ref<IPersistentConfigurationProvider> PersistentConfigurationProvider;
  Ref<IRoomTemplateCatalogService> RoomTemplatesCatalogService;
  Ref<IApertureCatalogService> ApertureCatalogDatabase;
  Ref<IRoomObjectCatalogService> RoomObjectCatalogService;
  Ref<ITileCatalogService> TileCatalogService;
  Ref<IGroutCatalogService> GroutCatalogService;
  Ref<IMaterialLibraryCatalogService> MaterialLibraryCatalogService;
  Ref<ICatalogService> ProjectFilesCatalogService;
  Ref<IStorageProvider> StorageProvider;
  std::function<bool()> InternetReachable = [] { return true; };
};

// What the user interface remembers between two commands: the states of the panels, and where each kind of view was
// left. It is the one place that changes the main view.
class UiState : public PlannerServices {
 public:
  using ViewType = tessor::ViewType;
  using Tab = UiTab;
  using TabPage = UiTabPage;

  UiState(UiProxy& owner, UiProxyWeakEvents& events, PlannerServices services);
  ~UiState();

  UiProxyWeakEvents& Events;
  RightPanelStates RightPanel{Events.RightPanel, Events.Misc};
  BottomStripStates BottomStrip{Events.BottomStrip};
  MiscStates Misc{Events.Misc, Events.SaveUI};
  SidebrowserStates Sidebrowser{Events.Sidebrowser};
  LeftPanelStates LeftPanel{Events.LeftPanel};
  TopStripStates TopStrip{Events.TopStrip};

  ViewType ActiveViewType = ViewType::None;
  bool IsCreateModeToolActive = false;  // something is being drawn, placed or covered
  Modifier HeldModifiers = Modifier::None;
  std::vector<Ref<PdfRoomOutput>> Reports;  // that wait for pictures

  Ref<IView> ActiveView() const;
  Ref<View2DBase> ActiveView2D() const;  // none while the room is shown in 3D
  Ref<View3D> ActiveView3D() const;      // none while a plan is shown
  Ref<View2DBase> ActiveNavigationView() const;
  IUiAdapter& UiAdapter() const;

  // A view starts where its kind was left; one that copies starts where the current view stands.
  void SetView(ViewType viewType, Ref<View2DBase> view, bool copyViewDataFromCurrent = false);
  // Shows all of the view if it wasn't seen before with this wall or face.
  void SetViewAndTryFrameAll(ViewType viewType, Ref<View2DBase> view, bool copyViewData);
  void SetView3D(Ref<View3D> view);
  void SetNavigationView(Ref<View2DBase> view, float additionalFrameScale);
  // A view that is drawn into a picture alone.
  void SetAdditionalView(Ref<View2DBase> view, float additionalFrameScale);
  void DestroyAdditionalView(const Ref<View2DBase>& additionalView);

  void DisplayDialog(const DialogParameters& parameters);
  void HideDialog();
  void DisplayLoadingWindow(const std::string& localizationKey);
  void HideLoadingWindow();
  void HideApertureList();
  void ViewpointChanged();

 private:
  struct ViewData {
    Distance2 Offset = {};
    float Zoom = 1;
    Ref<tessor::Camera> Camera = {};                // of a 3D view
    std::weak_ptr<const ModelObject> Subject = {};  // the wall that was shown
  };

  void RememberViewData();
  bool WasSeen(ViewType viewType, const IView& view) const;
  static ViewData DataOf(const IView& view);
  static void AssignData(const ViewData& data, IView& view);

  UiProxy& _owner;
  std::map<ViewType, ViewData> _viewData;
  std::map<std::string, bool> _snappingStates;  // of the 2D view that was left last
};

}  // namespace tessor
