#pragma once
#include <span>
#include <vector>

#include "engine/Alive.h"
#include "engine/Rect.h"
#include "engine/ui/Placement.h"

namespace tessor::engine {

class SceneObject;
class UiRoot;
class Widget;

// The region in pixels to which a scroll view clips its content. The content fades out over Softness at the edges.
struct Clip {
  Rect Region;
  Float2 Softness;
};

// A widget that is on the screen now.
struct ShownWidget {
  engine::Widget* Widget;
  const UiRoot* Root;
  engine::Placement Placement;  // from the widget's units to pixels
  float Alpha;                  // the product of its ancestors' alphas
  int Depth;                    // its own Depth plus that of its ancestors
  int Clip;                     // index into Clips()
};

// Lays out the widgets of all UiRoots, lists them in drawing order, and finds the widget under a point.
class UserInterface {
 public:
  static UserInterface& Current();  // the instance of the current App
  static Placement PixelsOf(const UiRoot& root);

  void Add(UiRoot& root);
  void Remove(UiRoot& root);

  void Layout();  // moves widgets to their anchors and lists what is shown
  // The object of the topmost hit area there, as of the last Layout call; or null.
  SceneObject* ObjectAt(Float2 pixels) const;

  // Sorted from back to front. The pointers in the list are valid until the frame ends.
  const std::vector<ShownWidget>& Shown() const { return _shown; }
  const std::vector<Clip>& Clips() const { return _clips; }

 private:
  struct HitArea {
    Alive<engine::Widget> Widget;
    Rect Pixels;
  };
  void FollowAnchors(const UiRoot& root, bool resized);
  void List(const SceneObject& object, const ShownWidget& above);
  void ListHitAreas();

  std::vector<UiRoot*> _roots;  // from back to front
  std::vector<ShownWidget> _shown;
  std::vector<Clip> _clips;
  std::vector<HitArea> _hitAreas;
};

}  // namespace tessor::engine
