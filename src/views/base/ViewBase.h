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

// The base of the 2D and 3D views: it passes input on to the tool manager. Create views with `MakeView` only.
class ViewBase : public IView, public std::enable_shared_from_this<ViewBase> {
 public:
  ViewBase(const ViewBase&) = delete;
  ViewBase& operator=(const ViewBase&) = delete;
  ~ViewBase() override;

  tessor::Framework& Framework;
  // Keeps a subscription and disposes of it when the view is deactivated.
  void AddSubscription(Ref<IDisposable> subscription) { _eventSubscriptions.push_back(std::move(subscription)); }

  // Replaces the tools that the user works with. The static behaviours stay.
  virtual void ReplaceBehaviors(Tools tools) = 0;
  virtual IDimensionDrawer* GetDimensionDrawer() = 0;  // null for a view without dimensions
  // Makes the behaviours that the view has whatever tool is chosen. Called once, on activation.
  virtual Tools GetStaticBehaviors() = 0;
  virtual void ClearHitTest() = 0;  // forgets what lay under the pointer

  Float2 PixelSize() const override { return _pixelSize; }
  void SetPixelSize(Float2 value) override { _pixelSize = value; }
  BoundingBoxN<Float2> WorkArea() const override { return _workArea; }
  void SetWorkArea(const BoundingBoxN<Float2>& value) override { _workArea = value; }
  IResourcesProvider& ResourcesProvider() override { return *_resourcesProvider; }
  // Null if the framework has no `ResourceDownloadManager`.
  const Ref<IResourcesProvider>& SharedResourcesProvider() const { return _resourcesProvider; }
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

  // Activates the static behaviours. They use the view's layers, so an override sets up its layers before calling this.
  virtual void Initialise();
  // Called by `MakeView` after `Initialise`, to finish the construction once the behaviours are active.
  virtual void OnInitialised() {}
  bool IsActive() const { return _isActive; }  // true from `Initialise` until `Deactivate`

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

// Constructs and initialises a view. The constructor alone can't, as the behaviours call the view's virtual functions.
template <class TView, class... Args>
Ref<TView> MakeView(Framework& framework, IUiAdapter* uiAdapter, Args&&... args) {
  auto view = New<TView>(framework, uiAdapter, std::forward<Args>(args)...);
  ViewBase& base = *view;
  base.Initialise();
  base.OnInitialised();
  return view;
}

}  // namespace tessor
