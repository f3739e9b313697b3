/*
 * Runs a real UiProxy in tests, on a clock that moves only when Frame is called. A test acts
 * through Proxy, lets a frame pass so that queued work such as a selection is done, then looks at
 * the room, the adapter's views or Dialogs. The constructor makes the subscriptions that keep
 * Dialogs current.
 */
#pragma once
#include <string>
#include <vector>

#include "model/UseTextsOf.h"
#include "model/project/ISelectionManager.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "views/3d/View3D.h"
#include "views/ViewStage.h"
#include "views/input/IUiAdapter.h"

// PlannerStage: the whole planner without its panels. QuietAdapter stands in for the front end and only records what it
// is told.
namespace tessor {

struct QuietAdapter : IUiAdapter {
  void SetCursor(Cursor) override {}
  bool KeyPressed(Key) const override { return false; }
  Modifier GetKeyModifier() const override { return Modifier::None; }
  bool IsPressInView() const override { return IsPressed; }
  void SetView(Ref<View2DBase> view) override { View = view; }
  void SetView3D(Ref<View3D> view) override { View = view; }
  void SetNavigationView(Ref<View2DBase> view) override { NavigationView = view; }
  void SetAdditionalView(Ref<View2DBase> view) override { AdditionalView = view; }
  // Calls back before it returns, with an empty reference in place of a picture.
  void GetAdditinalViewScreenshot(Float2, std::function<void(Ref<ITexture>)> callback) override { callback({}); }

  // Weak, so the adapter doesn't keep a view alive. View holds the 2D or 3D view, whichever was
  // set last.
  std::weak_ptr<IView> View, NavigationView, AdditionalView;
  bool IsPressed = false;
};

struct PlannerStage : IWeakEventHandleOwner {
  explicit PlannerStage(Ref<IResourceFetcher> fetcher = {})
      : Proxy("Tests", Adapter, {}, std::move(fetcher), {}, Clock) {
    UseTextsOf("English");
    SubscribeTo(*this, Proxy.WeakEvents.Misc.RequestDialogDisplayEvent,
                [this](const DialogParameters& dialog) { Dialogs.push_back(dialog); });
    SubscribeTo(*this, Proxy.WeakEvents.Misc.RequestHideDialogEvent, [this] { Dialogs.clear(); });
    Proxy.UpdateViewSize({1000, 800}, {{0, 0}, {1000, 800}}, {200, 150});
  }
  WeakEventHandle& Handle() override { return _handle; }

  void Frame() {
    // Twenty frames make one second of planner time, however fast the test runs.
    Clock->Time += std::chrono::milliseconds(50);
    Proxy.FrameStart();
    Proxy.FrameEnd();
  }
  void Select(Ref<IPickableItem> item) {
    // This only queues the item, so a frame has to follow before the selection counts.
    Proxy.Framework.SelectionManager->QueueForSelection(std::move(item));
    Frame();
  }
  Room& ShownRoom() { return Proxy.Framework.Room(); }

  // Clock and Adapter are passed to Proxy's constructor, so they must stay declared before it.
  const Ref<SetClock> Clock = New<SetClock>();
  QuietAdapter Adapter;
  UiProxy Proxy;
  std::vector<DialogParameters> Dialogs;  // the dialogs that are open now

 private:
  WeakEventHandle _handle;
};

}  // namespace tessor
