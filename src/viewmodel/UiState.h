#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "model/elements/SurfaceRegion.h"
#include "viewmodel/PanelStates.h"
#include "viewmodel/SavedProject.h"
#include "viewmodel/TypedBox.h"
#include "viewmodel/TypedOpening.h"
#include "viewmodel/TypedSizes.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/drawing/IZoomChangeNotifier.h"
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

// The catalogues, storage and settings that the front end gives the planner. Tests leave most of them null.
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

// What the user interface remembers between two interactions: the states of the panels, and where each kind of view was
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
  int CreateModeTools = 0;              // how many tools for that have been started so far
  Modifier HeldModifiers = Modifier::None;
  // A place holds the corners of the surface, too: once they have changed, sizes that were typed before don't count.
  TypedSizes<SurfaceRegion, std::pair<RegionPlacement, std::vector<Float2>>> TypedAreas;
  tessor::TypedOpening TypedOpening;
  tessor::TypedBox TypedBox;
  SavedProject Saved;                       // the stored project that the document belongs to
  std::vector<Ref<PdfRoomOutput>> Reports;  // PDF reports that are still waiting for their pictures

  Ref<IView> ActiveView() const;
  Ref<View2DBase> ActiveView2D() const;  // null while the room is shown in 3D
  Ref<View3D> ActiveView3D() const;      // null while a 2D view is shown
  Ref<View2DBase> ActiveNavigationView() const;
  IUiAdapter& UiAdapter() const;

  // Shows `view` with the offset and zoom that the last view of this type had, or with those of the current view if
  // `copyViewDataFromCurrent` is set.
  void SetView(ViewType viewType, Ref<View2DBase> view, bool copyViewDataFromCurrent = false);
  // Like SetView, but zooms to fit unless `copyViewData` is set or the last view of this type showed the same wall or
  // face.
  void SetViewAndTryFrameAll(ViewType viewType, Ref<View2DBase> view, bool copyViewData);
  // Shows `view` from where the room was last looked at in 3D, unless nothing of it could be seen from there.
  void SetView3D(Ref<View3D> view);
  // Interactions call this before a typed length or height, or a step of undo, changes the room, and UiProxy before the
  // window gets another size. See `View2DBase::KeepOverview`.
  void KeepOverview();
  // A larger `additionalFrameScale` leaves more space around the room.
  void SetNavigationView(Ref<View2DBase> view, float additionalFrameScale);
  // Sets the off-screen view, which is only rendered into pictures.
  void SetAdditionalView(Ref<View2DBase> view, float additionalFrameScale);
  void DestroyAdditionalView(const Ref<View2DBase>& additionalView);

  void DisplayDialog(const DialogParameters& parameters);
  void HideDialog();
  void DisplayLoadingWindow(const std::string& localizationKey);
  void HideLoadingWindow();
  void ViewpointChanged();

  // Not used by the planner:
  void HideApertureList();

 private:
  struct ViewData {
    AnimatableScaleOffset ScaleOffset;
    Float2 PixelSize;
    BoundingBoxN<Float2> WorkArea;
    tessor::Overview Overview;
    std::weak_ptr<const ModelObject> Subject;  // the wall or face that was shown
  };
  struct LastCamera {
    Ref<tessor::Camera> Camera;
    std::weak_ptr<const ModelObject> Floor;  // of the room that it looked at
  };

  void RememberViewData();
  bool WasSeen(ViewType viewType, const IView& view) const;
  static ViewData DataOf(const View2DBase& view);
  static void AssignData(const ViewData& data, View2DBase& view);

  UiProxy& _owner;
  std::map<ViewType, ViewData> _viewData;  // of the 2D views
  LastCamera _lastCamera;
  std::map<std::string, bool> _snappingStates;  // the snapping switches by name, carried from one 2D view to the next
};

}  // namespace tessor
