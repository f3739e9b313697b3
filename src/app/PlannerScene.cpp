/*
 * Assembles the planner's scene and wires its objects to one another. BuildPlannerScene adds the
 * services first, then the panels, and then what searches the panels by name: the plugins' status
 * icons, the picture of the small plan and the side panels. The main camera comes last, since its
 * Frontend receives pointers to what was built before it. StartPlanner and BuildScene3D are only
 * handed over there; Frontend calls them, and they search the scene for what they need.
 */
#include "app/PlannerScene.h"

#include "engine/App.h"
#include "engine/graphics/Camera.h"
#include "engine/input/GestureRecogniser.h"
#include "frontend/AdditionalViewFrontend.h"
#include "frontend/FPSMeter.h"
#include "frontend/Frontend.h"
#include "frontend/NavigationViewFrontend.h"
#include "frontend/catalogue/CatalogServiceSelector.h"
#include "frontend/scene3d/Creator3D.h"
#include "frontend/scene3d/QualityManager.h"
#include "frontend/storage/PreferencesPersistentStorageProvider.h"
#include "frontend/storage/StorageProvider.h"
#include "frontend/ui/MainUi.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/menus/LimitedModeUI.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/AutoSaveMonitor.h"
#include "plugins/DevicePlugins.h"
#include "plugins/LaserMeter.h"
#include "plugins/PluginManager.h"
#include "utility/Clock.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

using engine::SceneObject;

// 0x1A00 has the bits 9, 11 and 12, so the inverted mask selects every layer but those three.
constexpr std::uint32_t LayersOfRoom = ~0x1A00u;  // all but those of panels and reflections

// Adds a front end with an inactive camera of its own, for a view that is rendered into a texture.
template <class TFrontend>
TFrontend& AddSmallFrontend(SceneObject& scene, const char* name, int depth) {
  SceneObject& object = scene.AddChild(name, [depth](SceneObject& made) {
    engine::Camera& camera = made.Add<engine::Camera>();
    camera.Depth = depth;
    // A mask of 0 selects no layer, so the camera needs its layers set, as well as being switched
    // on, before it shows anything.
    camera.Layers = 0;
    camera.SetActive(false);
    made.Add<TFrontend>();
  });
  return *object.Get<TFrontend>();
}

// The panel has to be in the scene by now, because the result of Find is used directly. That is
// why the panels are built before the main camera.
engine::Widget* FindPanel(const char* name) { return SceneObject::Find(name)->Get<engine::Widget>(); }

// Gives the views' animations the engine's frame time, so that they run in step with those of the panels.
struct FrameClock : ITimeProvider {
  TimePoint Now() const override {
    // round picks the nearest whole tick, where a duration_cast would cut off the fraction: with
    // ticks of 1 ms, 1.2346 s becomes 1235 ms and not 1234.
    return TimePoint(std::chrono::round<TimePoint::duration>(Seconds(engine::App::Current().Time())));
  }
};

Ref<UiProxy> StartPlanner(IUiAdapter& frontend) {
  const engine::App& app = engine::App::Current();
  // Done before a StorageProvider is made below, and skipped unless Alone() holds.
  if (app.Alone()) engine::Guard([] { StorageProvider::RemoveLeftovers(); });
  const auto& catalogues = *SceneObject::FindFirst<CatalogServiceSelector>();
  // Missing databases don't stop the start: the interface is limited, and the planner is still
  // built with the services there are.
  if (!catalogues.MandatoryDatabasesAvailable()) SceneObject::FindFirst<LimitedModeUI>()->SetLimitedUIMode();
  PlannerServices services = catalogues.Services();
  services.PersistentConfigurationProvider = New<PreferencesPersistentStorageProvider>();
  services.StorageProvider = New<StorageProvider>();
  // Asks the device anew at each call, so the answer follows a connection that comes and goes.
  services.InternetReachable = [] { return engine::App::Current().Device.InternetAvailable(); };
  // This Ref has an empty deleter: the scene owns the PluginManager, and lives as long as the planner.
  const Ref<IPluginManager> plugins(&PluginManager::Instance(), [](IPluginManager*) {});
  // With the setup made in main, where company and product are both Tessor, the first argument is
  // Tessor.Tessor.
  return New<UiProxy>(app.Setup().Company + "." + app.Setup().Product, frontend, std::move(services),
                      catalogues.ResourceFetcher(), plugins, New<FrameClock>());
}

// Builds the plugins, and gives each laser meter its status icon in the panels, which is shown while it is connected.
void BuildPlugins(SceneObject& object) {
  DevicePlugins::Build(object);
  for (LaserMeter* meter : object.Below<LaserMeter>(true)) {
    SceneObject* icon = SceneObject::Find(meter->Kind->StatusIcon);
    meter->StatusIcon = icon;
    meter->PluginStateIndicationOwner = icon->Above<engine::Grid>();
  }
}

void BuildScene3D(SceneObject& scene, const Ref<View3D>& view) {
  const Frontend& frontend = *SceneObject::FindFirst<Frontend>();
  // The settings come from the Frontend's proxy, so this can run only once it has one.
  const MiscProperties& settings = frontend.Proxy()->Properties.MiscProperties;
  scene.AddChild("3dViewRoot", [&](SceneObject& root) {
    auto& creator = root.Add<Creator3D>();
    creator.View = view;
    creator.MainCamera = frontend.Object().Get<engine::Camera>();
    creator.Environment = settings.ActiveEnvironment();
    creator.ShowsGrid = settings.View3DGridState();
  });
}

}  // namespace

void BuildPlannerScene(engine::SceneObject& scene) {
  using engine::SceneObject;
  // Dialogs that outlast the scene get the panels' layer, so that they too block pointer input to the views.
  engine::App::Current().Lasting().Layer = Frontend::PanelLayer;

  scene.AddChild("Services", [](SceneObject& made) {
    // The confirm action is replaced in the handler's own copy of the message, so confirming does
    // nothing but close the dialog. UiHelper is looked up when a message arrives, as the panels
    // are built only after this.
    made.Add<CatalogServiceSelector>().Message.Add([](DialogParameters message) {
      message.DialogConfirmAction = [] { UiHelper::Instance().HideDialog(); };
      UiHelper::Instance().DisplayDialog(message);
    });
  });
  SceneObject& root = scene.AddChild("UI Root", [](SceneObject& made) {
    made.Layer = Frontend::PanelLayer;
    BuildMainUi(made);
    if (engine::App::Current().Setup().Debug)
      Kit::Text(made, {}, {.Left = 324, .Bottom = 56, .Width = 100, .Height = 20}).Object().Add<FPSMeter>();
  });
  scene.AddChild("PluginManager", BuildPlugins);
  scene.AddChild("AutoSave", [](SceneObject& made) { made.Add<AutoSaveMonitor>().SaveIntervalSeconds = 10; });
  auto& navigation = AddSmallFrontend<NavigationViewFrontend>(scene, "Navigation View", -1);
  navigation.TargetUITexture = SceneObject::Find("SmallPlan")->Get<engine::Picture>();
  auto& additional = AddSmallFrontend<AdditionalViewFrontend>(scene, "Additional View", -2);
  SceneObject& gestures = scene.AddChild("Gestures", [](SceneObject& made) { made.Add<engine::GestureRecogniser>(); });

  scene.AddChild("Main Camera", [&](SceneObject& made) {
    made.Add<engine::Camera>().Layers = LayersOfRoom;
    made.Add<QualityManager>();
    Frontend& frontend = made.Add<Frontend>();
    frontend.StartPlanner = StartPlanner;
    frontend.BuildScene3D = BuildScene3D;
    frontend.NavigationViewFrontend = &navigation;
    frontend.AdditionalViewFrontend = &additional;
    frontend.Gestures = gestures.Get<engine::GestureRecogniser>();
    frontend.UiRoot = root.Get<engine::UiRoot>();
    // UiHelper sits on the UI root, which was built before there was a main camera, so it gets the
    // camera now.
    root.Get<UiHelper>()->MainCamera = &made;
    frontend.TopPanelWidget = FindPanel("TopPanel");
    frontend.BottomPanelWidget = FindPanel("BottomPanel");
    frontend.LeftPanelWidget = FindPanel("LeftPanel");
    frontend.SidebrowserWidget = FindPanel("Sidebrowser");
    frontend.RightPanelWidget = FindPanel("RightPanel");
  });
}

}  // namespace tessor
