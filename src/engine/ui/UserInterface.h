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

// What lies in a scroll view is cut at its region, in pixels; its edges are faded over the softness.
struct Clip {
  Rect Region;
  Float2 Softness;
};

// A widget that is on the screen now.
struct ShownWidget {
  engine::Widget* Widget;
  const UiRoot* Root;
  engine::Placement Placement;  // its units in pixels
  float Alpha;                  // of all above
  int Depth;                    // the sum of its own and all above
  int Clip;                     // its number in Clips()
};

// The widgets of all roots: lays them out once a frame and knows what is where.
class UserInterface {
 public:
  static UserInterface& Current();  // of the application
  static Placement PixelsOf(const UiRoot& root);

  void Add(UiRoot& root);
  void Remove(UiRoot& root);

  void Layout();                               // moves widgets to their anchors and lists what is shown
  SceneObject* ObjectAt(Float2 pixels) const;  // the topmost hit area by the last layout; null: none

  const std::vector<ShownWidget>& Shown() const { return _shown; }  // from back to front; until the frame ends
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
