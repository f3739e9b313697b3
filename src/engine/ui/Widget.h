#pragma once
#include "engine/Component.h"
#include "engine/Rect.h"
#include "math/Float2.h"
#include "math/Float4.h"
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

// A rectangle of the user interface. Sizes are units, y points up.
class Widget : public Component {
 public:
  float Width = 100, Height = 100;
  Float2 Pivot{0.5f, 0.5f};
  Float4 Colour{1, 1, 1, 1};  // its alpha acts on all below
  int Depth = 0;              // added to the parent's; higher is in front, else tree order
  bool TakesPointer = false;  // a hit area of the widget's size

  Edge Left, Right, Bottom, Top;
  Following Follow = Following::OnEnable;
  void Fill(SceneObject& target, int left = 0, int right = 0, int bottom = 0, int top = 0);  // ties all four edges
  void ApplyAnchors();

  Rect RectIn(const SceneObject& space) const;  // units
  Rect ScreenRect() const;                      // pixels from the bottom left
  virtual void Draw(WidgetBatch& /*batch*/) {}
};

// Covers the screen. Its centre is (0, 0).
class UiRoot : public Widget {
 public:
  int MinimumHeight = 720, MaximumHeight = 1200;  // units; between them a unit is a pixel
  Ref<SpriteAtlas> Sprites = {};                  // for all widgets below, as is the font
  Ref<Font> TextFont = {};
  float UnitsPerPixel() const;
  Float2 ToSpace(const SceneObject& space, Float2 pixels) const;
};

}  // namespace tessor::engine
