#pragma once
#include "engine/ui/Widget.h"
#include "frontend/ui/kit/ColourToggles.h"
#include "frontend/ui/panel/Panel.h"

// The bar at the bottom. What it offers depends on whether a plan or the 3D view is shown.
namespace tessor {

class BottomMenuUI : public Panel {
 public:
  static BottomMenuUI& Build(engine::SceneObject& bar, engine::SceneObject& workArea);

  void OnCreated() override;

 private:
  void ShowBar(bool is3D);
  void ShowNavigationView(bool shown);

  engine::Alive<engine::SceneObject> _twoDViewUI, _threeDViewUI;
  engine::Alive<engine::SceneObject> _twoDLastElement, _threeDLastElement;
  engine::Alive<engine::SceneObject> _navigationView;
  engine::Alive<engine::Widget> _navigationViewButton;
};

class TwoDBottomUI : public Panel {
 public:
  static engine::SceneObject& Build(engine::SceneObject& bar);  // the last of its controls

  void OnCreated() override;

 private:
  engine::Alive<TextureColorToggle> _panTool, _rulerTool, _freeMovement;
};

// Viewpoints of the 3D view, and pictures of it.
class ThreeDBottomUI : public Panel {
 public:
  static engine::SceneObject& Build(engine::SceneObject& bar, engine::SceneObject& workArea);  // as above

  void OnEnabled() override;
  void OnDisabled() override { Handle().UnsubscribeAll(); }

 private:
  void OnSavePictureButtonClick();
  Routine SavePictureImpl();

  engine::Alive<engine::Widget> _screenshotFlash;
};

}  // namespace tessor
