#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "utility/Disposable.h"
#include "utility/Ref.h"
#include "views/base/IView.h"
#include "views/base/ToolContext.h"
#include "views/base/ToolManager.h"

namespace tessor {

struct IDimensionDrawer;

// What all views have in common. They are made by MakeView alone.
class ViewBase : public IView, public std::enable_shared_from_this<ViewBase> {
 public:
  ViewBase(const ViewBase&) = delete;
  ViewBase& operator=(const ViewBase&) = delete;
  ~ViewBase() override;

  tessor::Framework& Framework;
  // Ended when the view is deactivated.
  void AddSubscription(Ref<IDisposable> subscription) { _eventSubscriptions.push_back(std::move(subscription)); }

  // The tools that the user works with from now on.
  virtual void ReplaceBehaviors(Tools tools) = 0;
  virtual IDimensionDrawer* GetDimensionDrawer() = 0;  // or none
  // New behaviours that the view always has. Asked for once.
  virtual Tools GetStaticBehaviors() = 0;
  virtual void ClearHitTest() = 0;  // nothing lies under the pointer

  Float2 PixelSize() const override { return _pixelSize; }
  void SetPixelSize(Float2 value) override { _pixelSize = value; }
  BoundingBoxN<Float2> WorkArea() const override { return _workArea; }
  void SetWorkArea(const BoundingBoxN<Float2>& value) override { _workArea = value; }
  IResourcesProvider& ResourcesProvider() override { return *_resourcesProvider; }
  const Ref<IResourcesProvider>& SharedResourcesProvider() const { return _resourcesProvider; }  // none: no downloads
  void Deactivate() override;
  void OnTick() override;

  void OnMouseDown(const FrontendMouseEvent& e) override;
  void OnMouseMove(const FrontendMouseEvent& e) override;
  void OnMouseScroll(const FrontendMouseEvent& e) override;
  void OnMouseUp(const FrontendMouseEvent& e) override;
  void OnDoubleTap(const TouchEvent& e) override;
  void OnKeyDown(const KeyboardEvent& e) override;
  void OnKeyUp(const KeyboardEvent& e) override;
  void OnTap(const TouchEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  void OnDrag2Fingers(const TouchEvent& e) override;
  void OnDrag3Fingers(const TouchEvent& e) override;
  void OnPinch(const TouchEvent& e) override;

 protected:
  ViewBase(tessor::Framework& framework, IUiAdapter* uiAdapter);

  // Starts the view's own behaviours, which want a view whose layers stand: whoever overrides it prepares these first.
  virtual void Initialise();
  // The rest of a view's construction: its behaviours are active now.
  virtual void OnInitialised() {}
  bool IsActive() const { return _isActive; }  // from then until it is deactivated

 private:
  template <class TView, class... Args>
  friend Ref<TView> MakeView(tessor::Framework& framework, IUiAdapter* uiAdapter, Args&&... args);

  tessor::ToolContext _toolContext;
  std::vector<Ref<IDisposable>> _eventSubscriptions;
  Float2 _pixelSize;
  BoundingBoxN<Float2> _workArea;
  Ref<IResourcesProvider> _resourcesProvider;
  bool _isActive = false;
};

// Makes a view and starts it, which a constructor alone can't: its behaviours already use it.
template <class TView, class... Args>
Ref<TView> MakeView(Framework& framework, IUiAdapter* uiAdapter, Args&&... args) {
  auto view = New<TView>(framework, uiAdapter, std::forward<Args>(args)...);
  ViewBase& base = *view;
  base.Initialise();
  base.OnInitialised();
  return view;
}

}  // namespace tessor
