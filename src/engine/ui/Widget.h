#pragma once
#include <optional>

#include "engine/Component.h"
#include "engine/Rect.h"
#include "math/vectors/Float2.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

namespace tessor::engine {

class Font;
class SpriteAtlas;
class WidgetBatch;

enum class Following { OnEnable, EveryFrame, OnStart };  // when anchors are applied

struct Edge {
  Alive<SceneObject> Target = {};  // none: the widget keeps its size
  float Relative = 0;              // 0 the target's left or bottom edge, 1 the right or top one
  int Offset = 0;
};

// What a scroll view does to all below it.
struct Scrolling {
  Float2 Shift, Softness;  // units
};

// A rectangle of the user interface, one to an object at most. Sizes are units, y points up.
class Widget : public Component {
 public:
  float Width = 100, Height = 100;
  Float2 Pivot{0.5f, 0.5f};   // the object's position in it; (0, 0) is the bottom left
  Float4 Colour{1, 1, 1, 1};  // its alpha acts on all below
  int Depth = 0;              // added to the parent's; higher is in front, else tree order
  bool TakesPointer = false;  // a hit area of the widget's size

  Edge Left, Right, Bottom, Top;
  Following Follow = Following::OnEnable;
  void Fill(SceneObject& target, int left = 0, int right = 0, int bottom = 0, int top = 0);  // ties all four edges
  void ApplyAnchors();  // also told by the message "UpdateAnchors"

  Rect LocalRect() const { return {-Pivot.X * Width, -Pivot.Y * Height, Width, Height}; }
  // As it is seen, in the units that positions of the object's children have.
  Rect RectIn(const SceneObject& space) const;
  Rect ScreenRect() const;  // pixels from the bottom left
  // Around all active widgets at and below the object, in the units of its position; those in a scroll view don't
  // count.
  static Rect Bounds(const SceneObject& object);

  virtual void Draw(WidgetBatch& /*batch*/) {}
  virtual std::optional<Scrolling> Scrolls() const { return {}; }  // none: all below is neither moved nor clipped

  void OnEnabled() override;
  void OnStarted() override;
  void OnMessage(std::string_view operation, std::string_view text) override;
  void CopyFrom(const Component& source) override;

 private:
  friend class UserInterface;
  bool _anchorsApplied = false;  // since the screen has this size
};

// Covers the screen. Its centre is (0, 0).
class UiRoot : public Widget {
 public:
  // A unit is a pixel, or more on a dense screen, as long as the screen then has between these numbers of units.
  int MinimumHeight = 720, MaximumHeight = 1200, MinimumWidth = 0;
  Ref<SpriteAtlas> Sprites = {};  // for all widgets below, as is the font
  Ref<Font> TextFont = {};

  float UnitsPerPixel() const;
  Float2 ToSpace(const SceneObject& space, Float2 pixels) const;

  bool FitScreen();  // takes the screen's size; whether that has changed

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace tessor::engine
