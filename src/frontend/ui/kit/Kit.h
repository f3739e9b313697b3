#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/InputFields.h"
#include "frontend/ui/kit/PopupList.h"
#include "frontend/ui/kit/Tooltip.h"

namespace tessor {

// The colours and sizes of the panels: white panels around the plan, one dark rail, one accent colour.
namespace Look {

constexpr Float4 OfHex(unsigned rgb) {
  return {float(rgb >> 16 & 0xFF) / 255, float(rgb >> 8 & 0xFF) / 255, float(rgb & 0xFF) / 255, 1};
}
inline constexpr Float4 Text = OfHex(0x22303C), Muted = OfHex(0x5F6C78), Line = OfHex(0xD5DBE1);
inline constexpr Float4 White = OfHex(0xFFFFFF), Ground = OfHex(0xF2F5F7);
// What shows where a control is, such as the track of a switch, needs a contrast of 3:1 with the white panels.
inline constexpr Float4 Outline = OfHex(0x8B959F);
inline constexpr Float4 Accent = OfHex(0x0B7A75), AccentDark = OfHex(0x096560), AccentPale = OfHex(0xDCEFED);
inline constexpr Float4 Danger = OfHex(0xC0392B), DangerDark = OfHex(0xA33024);
inline constexpr Float4 Rail = Text, RailText = OfHex(0xC9D3DB);
inline constexpr float DisabledAlpha = 0.41f;

inline constexpr int Gap = 8, Row = 32, RowPitch = 40, Bar = 48, IconButton = 44;
inline constexpr int BarButtonPitch = 48, BarButtonTop = 2;         // buttons of the top and the bottom bar
inline constexpr int FormButtonWidth = 116, FormButtonHeight = 36;  // buttons at the end of a form

}  // namespace Look

// Where a widget lies in its parent, as distances from the parent's edges. Unless both opposite distances are given,
// the widget keeps its Width or Height; with neither it is centred. Children of a grid are placed by the grid.
struct Place {
  std::optional<int> Left = {}, Right = {}, Top = {}, Bottom = {};
  int Width = 0, Height = 0;

  static constexpr Place Whole() { return {.Left = 0, .Right = 0, .Top = 0, .Bottom = 0}; }
};

// Factories for every widget of the panels, so that their look is changed in one place. Call them inside an
// engine::Template: then all fields are set before the components' hooks run.
namespace Kit {

using Click = std::function<void()>;

void BuildRoot(engine::SceneObject& object);  // makes `object` a UI root, with fonts, sprites and the tooltip

void Tie(engine::Widget& widget, const Place& place);
template <class T = engine::Widget>
T& Add(engine::SceneObject& parent, std::string name, const Place& place) {
  T& widget = parent.AddChild(std::move(name)).Add<T>();
  Tie(widget, place);
  return widget;
}

struct TextLook {
  int Size = 14;
  Float4 Colour = Look::Text;
  bool Strong = false;
  engine::TextAlign Align = engine::TextAlign::Left;
  engine::TextFit Fit = engine::TextFit::Shrink;
};
engine::Label& Text(engine::SceneObject& parent, const std::string& key, const Place& place, const TextLook& look = {});

// Plate adds a rectangle with this sprite and colour. Background fills its parent and takes the pointer, so that clicks
// don't reach what lies behind the panel.
engine::Sprite& Plate(engine::SceneObject& parent, const std::string& sprite, const Place& place,
                      const Float4& colour = Look::White);
engine::Sprite& Background(engine::SceneObject& parent, const Float4& colour = Look::White);
engine::Sprite& Icon(engine::SceneObject& parent, const std::string& sprite, const Place& place,
                     const Float4& colour = Look::Text);
// A busy icon that rotates.
engine::Sprite& Spinner(engine::SceneObject& parent, const Place& place, const Float4& colour);
void Shadow(engine::SceneObject& parent);  // a drop shadow; call it first, so that later children cover it

// Each of the buttons below has a SpriteColorToggle that shows whether it is enabled.
enum class ButtonKind { Primary, Plain, Danger };
UIButtonEx& IconButton(engine::SceneObject& parent, const std::string& icon, const std::string& tooltip,
                       const Place& place, Click click);
engine::Button& TextButton(engine::SceneObject& parent, const std::string& text, ButtonKind kind, const Place& place,
                           Click click);
UIButtonEx& PlateButton(engine::SceneObject& parent, const std::string& icon, const std::string& tooltip,
                        const Place& place, Click click);
// Turns `plate` into an entry of a list: it takes clicks and is highlighted on hover, and dragging it scrolls the list.
engine::Button& ListEntry(engine::Sprite& plate, Click click);
void Paint(engine::Button& button, ButtonKind kind);  // gives a text button the colours of its kind
void Enable(engine::Button& button, bool enabled);
void Enable(engine::Toggle& toggle, bool enabled);

// Let a button show a state: Checkable that it is checked, Holdable that its tool is in use.
ToggleButton& Checkable(engine::Button& button);
TextureColorToggle& Holdable(engine::Button& button);
engine::SceneObject& AddDot(engine::Button& button);  // adds a badge for "has content", at first inactive

// The look of a tab, which is an icon with a word. One tab of a row is checked.
struct TabLook {
  Place Icon, Word;
  int WordSize = 13;
  engine::TextAlign Align = engine::TextAlign::Left;
  Float4 Colour = Look::Text, CheckedColour = Look::Accent;
  Float4 HoveredPlate = Look::White, CheckedPlate = Look::White;
};
ToggleSprite& Tab(engine::SceneObject& parent, const std::string& icon, const std::string& word, const Place& place,
                  const TabLook& look, Click click);

engine::TextInput& TextField(engine::SceneObject& parent, const Place& place, const std::string& hint = {});
engine::Toggle& Switch(engine::SceneObject& parent, const Place& place);
engine::Slider& ProgressBar(engine::SceneObject& parent, const Place& place);
engine::ScrollView& ScrollArea(engine::SceneObject& parent, const Place& place);
UIPopupListWithScrollView& Choice(engine::SceneObject& parent, const Place& place, std::vector<std::string> items);

// Adds a modal dialog of a fixed size; its content begins 64 units below the top. If `close` is empty, the dialog has
// no close button.
engine::SceneObject& Card(engine::SceneObject& parent, const std::string& name, Float2 size, const std::string& title,
                          Click close);

}  // namespace Kit

// Gives access to the title label of a card. Kit::Card adds it to every card.
struct CardTitle : engine::Component {
  engine::Alive<engine::Label> Text = {};
};

// Dims everything behind a dialog and blocks the pointer there.
class Backdrop : public engine::Component {
 public:
  static bool AnyShown() { return _shown > 0; }
  void OnEnabled() override { ++_shown; }
  void OnDisabled() override { --_shown; }

 private:
  static inline int _shown = 0;
};

struct FieldSpec {
  std::string Caption, Minimum = "-", Maximum = "-";
  bool Millimetres = false;
  std::string StepMetric = "10", StepImperial = "4\"";
};

// Lays out the rows of a page from top to bottom; most rows are a caption with a control beside it.
class Stack {
 public:
  Stack(engine::SceneObject& page, int top) : _page(page), _height(top) {}

  LengthInputContainer& Length(const FieldSpec& spec);
  AngleInputContainer& Angle(const FieldSpec& spec);
  AreaInputContainer& Area(const std::string& caption);
  CountInputContainer& Count(const std::string& caption);
  UIPopupListWithScrollView& Choice(const std::string& caption, std::vector<std::string> items);
  engine::Toggle& Switch(const std::string& caption);
  void Heading(const std::string& text);  // adds a heading for the rows that follow
  engine::SceneObject& Row(int height = Look::Row);
  engine::SceneObject& Captioned(const std::string& caption,
                                 int height = Look::Row);  // the row leaves FieldWidth free at its right for a control
  int Height() const { return _height; }                   // the height of the rows added so far
  static constexpr int FieldWidth = 132;

 private:
  engine::SceneObject& _page;
  int _height;
};

}  // namespace tessor
