/*
 * Joins the room's scene layer and the overlays of the tools under one composite, whose objects
 * serve both picking and the scene listener. On a tick the room layer first refreshes its light
 * and reflections, and then the whole scene is compared with the last reported one. Hidden
 * elements are remembered as model objects, not scene objects, so that hiding outlasts a rebuild
 * of the scene.
 */
#include "views/3d/View3D.h"

#include <algorithm>
#include <functional>

#include "model/project/Framework.h"
#include "views/3d/View3DDrawingLayer.h"
#include "views/3d/ViewpointHelper.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/CameraMoveBehavior.h"
#include "views/3d/tools/EntityHideBehavior.h"
#include "views/3d/tools/EntityHighlightBehavior3D.h"
#include "views/3d/tools/EntitySelectBehavior3D.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/input/InputEvents.h"

namespace tessor {

View3D::View3D(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : ViewBase(framework, uiAdapter),
      _toolManager(*this),
      _room(New<View3DDrawingLayer>(*this, SharedResourcesProvider())),
      _layers("3d view all layers") {
  Camera->GoTo(ViewpointHelper::GetTopViewpoint, framework.Room());
  _layers.SetChildNode(BaseLayer, _room);
}

View3D::~View3D() = default;

void View3D::Initialise() {
  _room->RebuildScene();
  ViewBase::Initialise();
  UpdateToolsOverlay();
}

void View3D::Deactivate() {
  ViewBase::Deactivate();
  _room->NotifyDeactivated();
}

Tools View3D::GetStaticBehaviors() {
  // What is highlighted depends on what is hidden, and that on the camera.
  return {New<EntitySelectBehavior3D>(), New<CameraMoveBehavior>(), New<EntityHideBehavior>(),
          New<EntityHighlightBehavior3D>()};
}

void View3D::ReplaceBehaviors(Tools tools) {
  _toolManager.ReplaceBehaviors(std::move(tools));
  // The composite still holds the overlays of the old behaviours, so it has to be built again
  // after each replacement.
  UpdateToolsOverlay();
}

void View3D::UpdateToolsOverlay() {
  const auto overlays = New<CompositeDrawingLayer3D>("3d view tools");
  // Behaviours that aren't made for the 3D view have no overlay and are left out.
  for (const auto& behavior : _toolManager.GetAllBehaviors())
    if (const auto tool = As<ToolBehaviorBase3D>(behavior)) overlays->AddChildNode(tool->GetToolOverlay());
  _layers.SetChildNode(ToolLayer, overlays);
}

void View3D::SetPixelSize(Float2 value) {
  ViewBase::SetPixelSize(value);
  Camera->ScreenSizeChanged(value);
}

void View3D::SetListener(SceneUpdatesListener* value) {
  // Without the reset, a new listener would hear only of what changed since the last report to the
  // old one.
  _changeTracker.Reset();
  _listener = value;
}

void View3D::OnTick() {
  ViewBase::OnTick();
  _room->OnTick();
  // The room ticks first, so what it changes is part of this same report. Without a listener
  // nothing is tracked.
  if (_listener) _changeTracker.Update(AllSceneObjects(), [this](const auto& changes) { Report(changes); });
}

void View3D::Report(const ChangeTracker<SceneObject>::UpdateInfo& changes) {
  const auto report = [this](std::vector<Ref<SceneObject>> objects, auto order, auto event) {
    // Sorts by the number of ancestors, so that an added parent is reported before its children.
    // The stable sort keeps the scene's order within one depth.
    std::ranges::stable_sort(objects, order, [](const Ref<SceneObject>& object) { return GetParentCount(*object); });
    for (const Ref<SceneObject>& object : objects) (_listener->*event)(*object);
  };
  report(changes.AddedItems, std::less(), &SceneUpdatesListener::SceneObjectAdded);
  report(changes.RemovedItems, std::greater(), &SceneUpdatesListener::SceneObjectRemoved);
  report(changes.ChangedItems, std::less(), &SceneUpdatesListener::SceneObjectUpdated);
}

Ref<SceneObject> View3D::FindBoundObject(const ModelObject& item) const { return _room->FindSceneObject(item); }

void View3D::ProcessObjectsVisibility(const Items& showObjects, const Items& hideObjects) {
  const auto setVisible = [this](const Ref<ModelObject>& item, bool isVisible) {
    // An element may have no scene object yet, for example during a download. It is then only
    // noted in `_hiddenObjects`, which the room layer asks when it adds the object.
    if (const Ref<SceneObject> object = FindBoundObject(*item)) SetVisible(*object, isVisible);
  };
  // `insert` tells whether the element is new in the set, so one that is already hidden isn't
  // hidden again.
  for (const Ref<ModelObject>& item : hideObjects)
    if (_hiddenObjects.insert(item).second) setVisible(item, false);
  for (const Ref<ModelObject>& item : showObjects) {
    _hiddenObjects.erase(item);
    setVisible(item, true);
  }
}

void View3D::UpdateHitTest(const PointEventPosition& snapped) {
  HitTestResults3D = PickHelper::TryPickItem(AllSceneObjects(),
                                             PickHelper::CalculatePickRay(snapped.PixelPosition, PixelSize(), *Camera));
}

PointEventPosition View3D::CalculateWorldPosition(Float2 pixel) const {
  return {CoordinateSpaceConverter::PixelToScreen(pixel), {}, pixel};
}

PointEventPosition View3D::CalculateWorldPosition(Distance2 position) const {
  return {position, {}, CoordinateSpaceConverter::ScreenToPixel(position)};
}

PointEventPosition View3D::CalculateWorldPosition(Distance3) const {
  throw NotImplementedError("The 3D view has no place on the screen for a place in the room.");
}

IDimensionDrawer* View3D::GetDimensionDrawer() { throw NotImplementedError("The 3D view has no dimension lines."); }

}  // namespace tessor
