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

// The anchor of one edge of a widget: it ties the edge to a place on Target, plus Offset in units.
struct Edge {
  Alive<SceneObject> Target = {};  // null: this edge is not anchored
  float Relative = 0;              // 0 the target's left or bottom edge, 1 the right or top one
  int Offset = 0;
};

// How a scroll view shifts its descendants, and over what distance it fades them at its edges.
struct Scrolling {
  Float2 Shift, Softness;  // in UI units
};

// A rectangle of the user interface. A scene object has one Widget at most. Sizes are in UI units (see UiRoot), and y
// points up.
class Widget : public Component {
 public:
  float Width = 100, Height = 100;
  Float2 Pivot{0.5f, 0.5f};   // the point of the rectangle at the object's position; (0, 0) is bottom left
  Float4 Colour{1, 1, 1, 1};  // its alpha applies to all descendants too
  int Depth = 0;              // added to the parent's; higher is in front, else tree order
  bool TakesPointer = false;  // whether the widget's rectangle is a hit area for the pointer

  Edge Left, Right, Bottom, Top;
  Following Follow = Following::OnEnable;
  void Fill(SceneObject& target, int left = 0, int right = 0, int bottom = 0, int top = 0);  // anchors all four edges
  void ApplyAnchors();  // the message "UpdateAnchors" calls this too

  Rect LocalRect() const { return {-Pivot.X * Width, -Pivot.Y * Height, Width, Height}; }
  // The widget's rectangle as it is shown, scrolling included, in the coordinates of the children of `space`.
  Rect RectIn(const SceneObject& space) const;
  Rect ScreenRect() const;  // pixels from the bottom left
  // The bounds of all active widgets at and below the object, in the coordinates of the object's parent. The content of
  // a scroll view doesn't count.
  static Rect Bounds(const SceneObject& object);

  virtual void Draw(WidgetBatch& /*batch*/) {}
  // A widget that returns a Scrolling here shifts and clips its descendants, as a ScrollView does.
  virtual std::optional<Scrolling> Scrolls() const { return {}; }

  void OnEnabled() override;
  void OnStarted() override;
  void OnMessage(std::string_view operation, std::string_view text) override;
  void CopyFrom(const Component& source) override;

 private:
  friend class UserInterface;
  bool _anchorsApplied = false;  // UserInterface clears this when the anchors are due again
};

// The root of a tree of widgets. It covers the screen, and its centre is (0, 0).
class UiRoot : public Widget {
 public:
  // A unit is one pixel, or more on a dense screen. The scale is then adjusted so that the screen's size in units keeps
  // within these limits.
  int MinimumHeight = 720, MaximumHeight = 1200, MinimumWidth = 0;
  Ref<SpriteAtlas> Sprites = {};  // Sprites and TextFont serve all widgets below this root
  Ref<Font> TextFont = {};

  float UnitsPerPixel() const;
  Float2 ToSpace(const SceneObject& space, Float2 pixels) const;

  bool FitScreen();  // resizes the root to the screen; returns whether its size changed

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace tessor::engine
