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

// The bottom bar's buttons for the 2D views: pan, ruler, free movement and zoom.
class TwoDBottomUI : public Panel {
 public:
  // Adds the 2D views' buttons to `bar`. Returns the one after which BottomMenuUI puts the overview plan's button.
  static engine::SceneObject& Build(engine::SceneObject& bar);

  void OnCreated() override;

 private:
  engine::Alive<TextureColorToggle> _panTool, _rulerTool, _freeMovement;
};

// The bottom bar's buttons for the 3D view: the viewpoints and the screenshot.
class ThreeDBottomUI : public Panel {
 public:
  // Adds the 3D view's buttons to `bar`. Returns the one after which BottomMenuUI puts the overview plan's button.
  static engine::SceneObject& Build(engine::SceneObject& bar, engine::SceneObject& workArea);

  void OnEnabled() override;
  void OnDisabled() override { Handle().UnsubscribeAll(); }

 private:
  void OnSavePictureButtonClick();
  Routine Flash();
  Routine SavePictureImpl();

  engine::Alive<engine::Widget> _screenshotFlash;
};

}  // namespace tessor
