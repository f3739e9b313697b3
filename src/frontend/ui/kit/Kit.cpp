/*
 * Builds the planner's controls in code, as scene objects with engine components under a given
 * parent. Small builders feed larger ones: Plate and Text make the visible parts, the button and
 * field builders combine them, and Card and Stack arrange the results into dialogs and pages. Tie
 * turns a Place into anchors on the parent, and parts added later are drawn in front, so the order
 * of calls matters. Enabled and disabled looks go through a SpriteColorToggle on the control's
 * object, which later calls such as Enable and Holdable look up again. BuildRoot prepares what the
 * controls share: translation, default font, sprite atlas and tooltip.
 */
#include "frontend/ui/kit/Kit.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/graphics/Font.h"
#include "engine/services/Files.h"
#include "engine/services/Resources.h"
#include "engine/ui/Grid.h"
#include "frontend/drawing/Fonts.h"
#include "math/vectors/Colors.h"
#include "model/text/Localization.h"

namespace tessor {
namespace {

using engine::Label;
using engine::SceneObject;
using engine::Sprite;
using engine::Widget;

constexpr int PageMargin = 16, FieldWidth = Stack::FieldWidth, StepButton = 28;
// The backdrop has a fixed size and isn't tied to the screen's edges, so it covers the screen only
// while that stays smaller.
constexpr int IconSize = 24, TooltipDepth = 90, BackdropSize = 6000, NarrowestScreen = 960;
constexpr float BackdropAlpha = 0.35f;

// Rasterises the sprite atlas again when the number of pixels per UI unit changes, so that sprites are always sharp.
class SharpSprites : public engine::Component {
 public:
  // Draws at once, because OnFrame reads the atlas without checking that there is one.
  void OnCreated() override { Draw(); }
  void OnFrame() override {
    const engine::UiRoot& root = *Object().Get<engine::UiRoot>();
    // The product is 1 when the atlas matches the screen. An atlas with 2 pixels per unit fits 0.5
    // units per pixel; at 0.4 units per pixel the product is 0.8, outside the tolerance of 2%.
    const bool sharp = std::abs(root.Sprites->PixelsPerUnit() * root.UnitsPerPixel() - 1) < 0.02f;
    // A single matching frame resets the wait. During a long resize the time keeps adding up, so
    // the atlas is still renewed about every 0.3 seconds.
    _blurredFor = sharp ? 0 : _blurredFor + engine::App::Current().FrameTime();
    if (_blurredFor > 0.3f) Draw();  // the delay avoids redrawing at each step of a window resize
  }

 private:
  void Draw() {
    engine::UiRoot& root = *Object().Get<engine::UiRoot>();
    // The inverse of units per pixel is the pixels per unit that the atlas is drawn for. The new
    // atlas replaces the old one as a whole.
    root.Sprites = New<engine::SpriteAtlas>(engine::Folders::Current().Resources / "sprites", 1 / root.UnitsPerPixel());
    _blurredFor = 0;
  }
  float _blurredFor = 0;  // seconds for which the atlas's resolution hasn't matched the screen's
};

// Shows which field has the focus, and a hint while nothing is typed.
class FieldLook : public engine::Component {
 public:
  // Both have to be set before OnCreated runs, since it uses them unchecked. Kit::TextField does
  // so right after adding the component.
  engine::Alive<Widget> Frame, Hint;

  void OnCreated() override {
    engine::TextInput& input = *Object().Get<engine::TextInput>();
    input.Changed.Add([this, &input] { Hint->SetActive(input.Text().empty()); });
    // Sets the first state, as the handler above runs only on a later change.
    Hint->SetActive(input.Text().empty());
    Frame->SetActive(false);
  }
  // A field that is switched off gets no frame, even when it is selected.
  void OnSelect(bool selected) override { Frame->SetActive(selected && Object().Get<engine::TextInput>()->Active()); }
};

// Turns its object once a second. The angle comes from the app's clock and not from a sum of frame
// times, so spinners run in step and don't drift: at 2.25 seconds the fraction 0.25 gives -90
// degrees.
class Turning : public engine::Component {
 public:
  void OnFrame() override { Object().Euler.Z = -360 * float(std::fmod(engine::App::Current().Time(), 1)); }
};

// Builds the single tooltip of the root. Buttons hold no tooltip of their own but just a key,
// which IconButton sets. The text colour serves as the plate's ground here, with white letters on
// it.
void BuildTooltip(SceneObject& root) {
  Sprite& plate = Kit::Plate(root, "Solid", {}, Look::Text);
  plate.Object().Name = "Tooltip";
  plate.Depth = TooltipDepth;
  UITooltipEx& tooltip = plate.Object().Add<UITooltipEx>();
  tooltip.Background = &plate;
  tooltip.Text = &Kit::Text(plate.Object(), {}, {}, {.Size = 12, .Colour = Look::White, .Fit = engine::TextFit::Grow});
}

// Sets the colours of the button's plate. The icon or text on the plate is coloured by the SpriteColorToggle.
void Colour(engine::Button& button, Sprite& plate, const Float4& rest, const Float4& hovered, const Float4& pressed) {
  button.Target = &plate;
  // The plate gets the rest colour directly too, so it looks right before the button first changes
  // state.
  button.Rest = plate.Colour = rest;
  button.Hovered = hovered;
  button.Pressed = pressed;
}

// Either `icon` or `text` may be null, for a control that has just one of them. The disabled
// colour is the same colour with less alpha; callers that want another one overwrite it
// afterwards.
SpriteColorToggle& AddEnabledLook(SceneObject& object, Widget* icon, Label* text, const Float4& colour) {
  SpriteColorToggle& toggle = object.Add<SpriteColorToggle>();
  toggle.TargetSprite = icon;
  toggle.TargetLabel = text;
  toggle.SpriteActiveColor = toggle.TextActiveColor = colour;
  toggle.SpriteDisabledColor = toggle.TextDisabledColor = Colors::WithAlpha(colour, Look::DisabledAlpha);
  // Comes last, because it applies the colours set above.
  toggle.SetState(true);
  return toggle;
}

// Builds a text field for a number. With `steps` it has a minus and a plus button at its ends.
void BuildNumberField(SceneObject& row, InputField& field, bool steps) {
  // The number field fills the right end of the row and leaves the rest to the caption.
  engine::TextInput& input = Kit::TextField(row, {.Right = 0, .Width = FieldWidth, .Height = Look::Row});
  SceneObject& box = input.Object();
  field.Digits = &input;
  input.IsOneWord = true;
  // Here the toggle colours the box's plate, not the digits.
  field.DigitsSpriteToggle = &AddEnabledLook(box, box.Get<Widget>(), nullptr, Look::White);
  Label& digits = *input.Display;
  digits.Align = engine::TextAlign::Centre;
  if (!steps) return;

  // Keeps the digits clear of the buttons: 28 for the button and 2 for its distance from the edge
  // make 30 units at both ends.
  const int inset = StepButton + 2;
  digits.Left.Offset = inset;
  digits.Right.Offset = -inset;

  // The buttons get a parent of their own, laid over the box, because InputField finds them by
  // searching below the object of ButtonsSpriteToggle.
  Widget& buttons = Kit::Add(row, "Buttons", {.Right = 0, .Width = FieldWidth, .Height = Look::Row});
  field.ButtonsSpriteToggle = &AddEnabledLook(buttons.Object(), &buttons, nullptr, Look::White);
  const auto addButton = [&](const char* icon, Place place, void (InputField::*step)()) {
    place.Width = place.Height = StepButton;
    // The handler outlives this function. Capturing `field` by reference still works then, since
    // it refers to the component itself, while the local `step` has to be copied.
    UIButtonEx& button = Kit::IconButton(buttons.Object(), icon, {}, place, [&field, step] { (field.*step)(); });
    button.Object().Name = icon;
    // IconButton returns just the button, so its icon is reached through the toggle, which keeps
    // it as its target. It shrinks from 24 to 16 units to fit the small button.
    Widget& drawing = *button.Object().Get<SpriteColorToggle>()->TargetSprite;
    drawing.Width = drawing.Height = 16;
  };
  addButton("Minus", {.Left = 2}, &InputField::OnMinusButtonClick);
  addButton("Plus", {.Right = 2}, &InputField::OnPlusButtonClick);
}

}  // namespace

// Turns insets into anchors. The anchor fraction is 0 at the left and bottom of the parent and 1
// at the right and top, where the offset is negated so that a positive inset points inwards: a
// Right of 12 ends 12 units inside the parent, a Right of -12 ends 12 units outside.
void Kit::Tie(Widget& widget, const Place& place) {
  widget.Width = float(place.Width);
  widget.Height = float(place.Height);
  SceneObject* parent = widget.Object().Parent();
  // A grid arranges its children itself, so they get a size but no anchors.
  if (parent->Get<engine::Grid>()) return;
  if (place.Left) widget.Left = {parent, 0, *place.Left};
  if (place.Right) widget.Right = {parent, 1, -*place.Right};
  if (place.Bottom) widget.Bottom = {parent, 0, *place.Bottom};
  if (place.Top) widget.Top = {parent, 1, -*place.Top};
}

void Kit::BuildRoot(SceneObject& object) {
  Label::Translate = [](const std::string& key) {
    // Before a language is loaded the key itself is shown, and an empty key isn't looked up.
    return key.empty() || !Localization::LocalizationHasBeenSet() ? key : Localization::Get(key);
  };
  engine::UiRoot& root = object.Add<engine::UiRoot>();
  root.TextFont = Fonts::Regular();
  root.MinimumWidth = NarrowestScreen;
  // On hand-held devices the height in UI units is pinned to one value.
  if (engine::App::Current().Device.HandHeld) root.MaximumHeight = root.MinimumHeight;
  // Must follow the UiRoot on the same object, since SharpSprites fetches it from there.
  object.Add<SharpSprites>();
  BuildTooltip(object);
}

Label& Kit::Text(SceneObject& parent, const std::string& key, const Place& place, const TextLook& look) {
  Label& label = Add<Label>(parent, "Text", place);
  label.Size = look.Size;
  label.Colour = look.Colour;
  label.Align = look.Align;
  label.Fit = look.Fit;
  // Without Strong the label's font is left unset here, so the default applies.
  if (look.Strong) label.TextFont = Fonts::Strong();
  label.SetKey(key);
  return label;
}

// `sprite` may be empty, as for Background and the card's backdrop. The object is then called
// "Plate", so that it still has a name.
Sprite& Kit::Plate(SceneObject& parent, const std::string& sprite, const Place& place, const Float4& colour) {
  Sprite& plate = Add<Sprite>(parent, sprite.empty() ? "Plate" : sprite, place);
  plate.Name = sprite;
  plate.Colour = colour;
  return plate;
}

Sprite& Kit::Background(SceneObject& parent, const Float4& colour) {
  Sprite& plate = Plate(parent, {}, Place::Whole(), colour);
  plate.Object().Name = "Background";
  // Takes the pointer itself, so that presses on an empty spot don't reach what lies behind.
  plate.TakesPointer = true;
  return plate;
}

Sprite& Kit::Icon(SceneObject& parent, const std::string& sprite, const Place& place, const Float4& colour) {
  Place sized = place;
  // A width of 0 asks for the default size and replaces the height as well: a Place with just a
  // Height of 30 gives an icon of 24 by 24.
  if (sized.Width == 0) sized.Width = sized.Height = IconSize;
  return Plate(parent, sprite, sized, colour);
}

Sprite& Kit::Spinner(SceneObject& parent, const Place& place, const Float4& colour) {
  Sprite& spinner = Icon(parent, "Spinner", place, colour);
  spinner.Object().Add<Turning>();
  return spinner;
}

// Reaches 12 units past both sides, 9 above and 15 below, which moves the shadow's middle 3 units
// down. Call it before adding the plate that casts it, so that the plate is drawn in front.
void Kit::Shadow(SceneObject& parent) {
  Plate(parent, "Shadow", {.Left = -12, .Right = -12, .Top = -9, .Bottom = -15});
}

UIButtonEx& Kit::IconButton(SceneObject& parent, const std::string& icon, const std::string& tooltip,
                            const Place& place, Click click) {
  Place sized = place;
  if (sized.Width == 0) sized.Width = sized.Height = Look::IconButton;
  SceneObject& object = Add(parent, tooltip, sized).Object();
  // The plate is added before the icon, so that the icon is drawn over it.
  Sprite& plate = Plate(object, "Solid", Place::Whole());
  Sprite& drawing = Icon(object, icon, {});
  UIButtonEx& button = object.Add<UIButtonEx>();
  // At rest the plate has the hover colour with an alpha of 0, so it can't be seen until the
  // pointer is over the button.
  Colour(button, plate, Colors::WithAlpha(Look::Ground, 0), Look::Ground, Look::AccentPale);
  button.TooltipKey = tooltip;
  button.Clicked.Add(std::move(click));
  // Enable and Holdable rely on this toggle, and BuildNumberField finds the icon through it.
  AddEnabledLook(object, &drawing, nullptr, Look::Text);
  return button;
}

engine::Button& Kit::TextButton(SceneObject& parent, const std::string& text, ButtonKind kind, const Place& place,
                                Click click) {
  const bool plain = kind == ButtonKind::Plain;
  Sprite& plate = Plate(parent, plain ? "Plate" : "Solid", place);
  SceneObject& object = plate.Object();
  object.Name = text;
  engine::Button& button = object.Add<engine::Button>();
  // Has to be set before Paint, which takes the plate from it.
  button.Target = &plate;
  Paint(button, kind);
  if (click) button.Clicked.Add(std::move(click));  // `click` is empty for MessageBox, which adds its handlers later
  Label& label =
      Text(object, text, {.Left = 6, .Right = 6, .Top = 0, .Bottom = 0}, {.Align = engine::TextAlign::Centre});
  // On a plain button just the label fades when disabled; the plate keeps its colours.
  SpriteColorToggle& enabled = AddEnabledLook(object, nullptr, &label, plain ? Look::Text : Look::White);
  if (plain) return button;
  enabled.TargetSprite = &plate;  // a disabled button turns grey, since a strong colour would invite a click
  // Copies the rest colour that Paint has just set, so that enabling the button again brings its
  // own colour back.
  enabled.SpriteActiveColor = button.Rest;
  enabled.SpriteDisabledColor = Look::Line;
  enabled.TextDisabledColor = Look::Muted;
  return button;
}

UIButtonEx& Kit::PlateButton(SceneObject& parent, const std::string& icon, const std::string& tooltip,
                             const Place& place, Click click) {
  UIButtonEx& button = IconButton(parent, icon, tooltip, place, std::move(click));
  // The cast holds because IconButton made the target with Plate, which returns a Sprite.
  Sprite& plate = static_cast<Sprite&>(*button.Target);
  plate.Name = "Plate";
  // Replaces the invisible rest state of an IconButton with a white one.
  Colour(button, plate, Look::White, Look::Ground, Look::AccentPale);
  return button;
}

engine::Button& Kit::ListEntry(Sprite& plate, Click click) {
  engine::Button& button = plate.Object().Add<engine::Button>();
  Colour(button, plate, Look::White, Look::Ground, Look::AccentPale);
  if (click) button.Clicked.Add(std::move(click));
  plate.Object().Add<engine::DragScroll>();
  return button;
}

// Changes the colours of the plate and nothing else. The sprite and the label's colour depend on
// the kind too, but TextButton chooses them once, when it builds the button. The target has to be
// a Sprite.
void Kit::Paint(engine::Button& button, ButtonKind kind) {
  auto& plate = static_cast<Sprite&>(*button.Target);
  if (kind == ButtonKind::Plain) Colour(button, plate, Look::White, Look::Ground, Look::AccentPale);
  if (kind == ButtonKind::Primary) Colour(button, plate, Look::Accent, Look::AccentDark, Look::Text);
  if (kind == ButtonKind::Danger) Colour(button, plate, Look::Danger, Look::DangerDark, Look::Text);
}

// Needs a SpriteColorToggle on the button's object, as IconButton and TextButton add it; ListEntry
// adds none. When the state is already right, the colours aren't touched either.
void Kit::Enable(engine::Button& button, bool enabled) {
  if (button.Active() == enabled) return;
  button.SetActive(enabled);
  button.Object().Get<SpriteColorToggle>()->SetState(enabled);
}

// A toggle has no SpriteColorToggle, so it is disabled by no longer taking the pointer and by
// fading its own widget.
void Kit::Enable(engine::Toggle& toggle, bool enabled) {
  Widget& area = *toggle.Object().Get<Widget>();
  area.TakesPointer = enabled;
  area.Colour.W = enabled ? 1 : Look::DisabledAlpha;
}

// The two sprite names replace each other on the button's plate, so the normal one matches what
// PlateButton and a plain TextButton already show.
ToggleButton& Kit::Checkable(engine::Button& button) {
  ToggleButton& toggle = button.Object().Add<ToggleButton>();
  toggle.ButtonTarget = &button;
  toggle.NormalStateSprite = "Plate";
  toggle.CheckedStateSprite = "PlateOn";
  return toggle;
}

// Adds a second plate over the button's own one, inset by 2 units so that a rim stays visible. It
// is transparent while off, which is the first state. The button must have an icon in its
// SpriteColorToggle, so a TextButton doesn't qualify.
TextureColorToggle& Kit::Holdable(engine::Button& button) {
  TextureColorToggle& toggle = button.Object().Add<TextureColorToggle>();
  toggle.TargetSprite = &Plate(button.Object(), "PlateOn", {.Left = 2, .Right = 2, .Top = 2, .Bottom = 2});
  toggle.SpriteDisabledColor = Colors::WithAlpha(Look::White, 0);
  toggle.SetState(false);
  button.Object().Get<SpriteColorToggle>()->TargetSprite->Depth = 1;  // the icon stays in front
  return toggle;
}

SceneObject& Kit::AddDot(engine::Button& button) {
  SceneObject& dot = Icon(button.Object(), "Dot", {.Width = 8, .Height = 8}, Look::Accent).Object();
  // The dot has no tied sides, so its position counts: 24 / 2 = 12 units to the right and up,
  // which is the icon's upper right corner. It stays hidden until the caller activates it.
  dot.Position = {IconSize / 2.0f, IconSize / 2.0f, 0};
  dot.SetActive(false);
  return dot;
}

ToggleSprite& Kit::Tab(SceneObject& parent, const std::string& icon, const std::string& word, const Place& place,
                       const TabLook& look, Click click) {
  SceneObject& tab = Add(parent, word, place).Object();
  // Both plates share this place, so the checked plate exactly covers the one that shows hovering.
  const Place inside{.Left = 4, .Right = 4, .Top = 2, .Bottom = 2};
  Sprite& plate = Plate(tab, "Solid", inside);
  engine::Button& button = tab.Add<engine::Button>();
  // Invisible at rest. Pressing looks like hovering, because the visible answer to a click is the
  // checked state.
  Colour(button, plate, Colors::WithAlpha(look.HoveredPlate, 0), look.HoveredPlate, look.HoveredPlate);
  button.Clicked.Add(std::move(click));

  // The ToggleSprite goes on a child object: on the button's own object it would overwrite the Button's Rest colour.
  SceneObject& mark = Add(tab, "Mark", Place::Whole()).Object();
  ToggleSprite& toggle = mark.Add<ToggleSprite>();
  // This plate belongs to the checked state, while icon and word stay and just change colour.
  toggle.CheckedStateSprite = &Plate(mark, "Solid", inside, look.CheckedPlate);
  toggle.StaticSprite = &Icon(mark, icon, look.Icon, look.Colour);
  toggle.SpriteText = &Text(mark, word, look.Word, {.Size = look.WordSize, .Colour = look.Colour, .Align = look.Align});
  toggle.UncheckedStateColor = look.Colour;
  toggle.CheckedStateColor = look.CheckedColour;
  // Applies the unchecked look, so it comes after the sprites and colours are set.
  toggle.SetIsChecked(false);
  return toggle;
}

engine::TextInput& Kit::TextField(SceneObject& parent, const Place& place, const std::string& hint) {
  Sprite& plate = Plate(parent, "Outlined", place);
  SceneObject& object = plate.Object();
  object.Name = "Field";
  // The plate takes the pointer for the whole field, including the margin around the text.
  plate.TakesPointer = true;
  engine::TextInput& input = object.Add<engine::TextInput>();
  const Place inside{.Left = Look::Gap, .Right = Look::Gap, .Top = 6, .Bottom = 6};
  input.Display = &Text(object, {}, inside);
  FieldLook& look = object.Add<FieldLook>();
  // The hint lies exactly where the typed text will be, and FieldLook hides it as soon as there is
  // text.
  look.Hint = &Text(object, hint, inside, {.Colour = Look::Muted});
  look.Frame = &Plate(object, "Focus", Place::Whole());
  return input;
}

// Draws both states on top of each other: first the off state with its knob at the left, then the
// on state with its knob at the right, which covers the first. The toggle needs just the upper one
// as its mark. A size given in `place` is ignored, since the sprites are laid out for 36 by 20.
engine::Toggle& Kit::Switch(SceneObject& parent, const Place& place) {
  Place sized = place;
  sized.Width = 36;
  sized.Height = 20;
  SceneObject& object = Add(parent, "Switch", sized).Object();
  object.Get<Widget>()->TakesPointer = true;
  const Place all = Place::Whole();
  Plate(object, "Round", all, Look::Outline);
  Plate(object, "Knob", {.Left = 0, .Top = 0, .Width = 20, .Height = 20});
  Sprite& on = Plate(object, "Round", all, Look::Accent);
  Plate(on.Object(), "Knob", {.Right = 0, .Top = 0, .Width = 20, .Height = 20});
  engine::Toggle& toggle = object.Add<engine::Toggle>();
  toggle.Mark = &on;
  return toggle;
}

engine::Slider& Kit::ProgressBar(SceneObject& parent, const Place& place) {
  Sprite& track = Plate(parent, "Bar", place, Look::Line);
  engine::Slider& bar = track.Object().Add<engine::Slider>();
  // A slider without input serves as the bar, so progress is set as the slider's value.
  bar.TakesInput = false;
  Sprite& fill = track.Object().AddChild("Fill").Add<Sprite>();
  fill.Name = "Bar";
  fill.Colour = Look::Accent;
  // Taken from `place`, not from the track, so the caller has to give a height; a bar tied at top
  // and bottom alone would get a fill of height 0.
  fill.Height = float(place.Height);
  bar.Fill = &fill;
  return bar;
}

engine::ScrollView& Kit::ScrollArea(SceneObject& parent, const Place& place) {
  engine::ScrollView& view = Add<engine::ScrollView>(parent, "Scroll area", place);
  view.TakesPointer = true;

  // The bar is a child of `parent`, not of the view, so it isn't part of the scrolled content. Its
  // anchors refer to the view's object all the same, which puts it 2 units inside the view's right
  // edge.
  Widget& track = parent.AddChild("Scroll bar").Add<Widget>();
  SceneObject& region = view.Object();
  track.Width = 6;
  track.Depth = 1;
  track.TakesPointer = true;
  track.Right = {&region, 1, -2};
  track.Top = {&region, 1, -2};
  track.Bottom = {&region, 0, 2};
  // The view can move or change its size after this call, so the bar's anchors are followed in
  // each frame.
  track.Follow = engine::Following::EveryFrame;
  engine::Slider& bar = track.Object().Add<engine::Slider>();
  bar.Vertical = true;
  Sprite& thumb = track.Object().AddChild("Thumb").Add<Sprite>();
  thumb.Name = "ScrollBar";
  thumb.Colour = Colors::WithAlpha(Look::Muted, 0.5f);
  thumb.Width = 6;
  bar.Thumb = &thumb;
  view.Bar = &bar;
  return view;
}

UIPopupListWithScrollView& Kit::Choice(SceneObject& parent, const Place& place, std::vector<std::string> items) {
  Sprite& plate = Plate(parent, "Outlined", place);
  SceneObject& object = plate.Object();
  object.Name = "Choice";
  engine::Button& button = object.Add<engine::Button>();
  Colour(button, plate, Look::White, Look::Ground, Look::AccentPale);
  UIPopupListWithScrollView& list = object.Add<UIPopupListWithScrollView>();
  list.Items = std::move(items);
  // The inset of 28 keeps long items clear of the arrow, which takes 6 + 18 = 24 units at the
  // right, and leaves 4 between them.
  list.TextLabel = &Text(object, {}, {.Left = Look::Gap, .Right = 28, .Top = 0, .Bottom = 0});
  Sprite& arrow = Icon(object, "DropDown", {.Right = 6, .Width = 18, .Height = 18}, Look::Muted);
  AddEnabledLook(object, &arrow, list.TextLabel.Get(), Look::Text);
  return list;
}

// The parts are added from back to front: backdrop, shadow, plate, title and close button. The
// card itself gets a size but no anchors, so its position is up to the caller. Without a `close`
// handler there is no close button.
SceneObject& Kit::Card(SceneObject& parent, const std::string& name, Float2 size, const std::string& title,
                       Click close) {
  SceneObject& card = parent.AddChild(name);
  Widget& area = card.Add<Widget>();
  area.Width = size.X;
  area.Height = size.Y;

  Sprite& backdrop =
      Plate(card, {}, {.Width = BackdropSize, .Height = BackdropSize}, Colors::BlackAlpha(BackdropAlpha));
  backdrop.Object().Name = "Backdrop";
  // The backdrop takes the pointer, so that what lies behind the card can't be clicked.
  backdrop.TakesPointer = true;
  backdrop.Object().Add<Backdrop>();
  Shadow(card);
  // The plate takes the pointer as well, so that a click on the card itself doesn't fall through
  // to the backdrop.
  Plate(card, "Round", Place::Whole()).TakesPointer = true;
  // The title ends 64 units before the right edge, which leaves room for the close button.
  card.Add<CardTitle>().Text =
      &Text(card, title, {.Left = 24, .Right = 64, .Top = 16, .Height = 32}, {.Size = 18, .Strong = true});
  if (close) IconButton(card, "Cross", "UI_MESSAGEBOX_BUTTON_CLOSE", {.Right = 12, .Top = 10}, std::move(close));
  return card;
}

// Places a row below the previous ones, so the order of calls is the order on the page. Positions
// are fixed at this moment; a row hidden later leaves its space empty unless something moves the
// others.
SceneObject& Stack::Row(int height) {
  Widget& row = Kit::Add(_page, "Row", {.Left = PageMargin, .Right = PageMargin, .Top = _height, .Height = height});
  // Keeps the gap between rows at RowPitch - Row whatever their height: a row of the usual height
  // advances by RowPitch, one that is 10 higher by 10 more.
  _height += height + Look::RowPitch - Look::Row;
  return row.Object();
}

void Stack::Heading(const std::string& text) { Kit::Text(Row(24), text, Place::Whole(), {.Strong = true}); }

SceneObject& Stack::Captioned(const std::string& caption, int height) {
  SceneObject& row = Row(height);
  row.Name = caption;
  // Ends 4 units before the field. The caption keeps the usual row height at the top even if the
  // row is higher.
  Kit::Text(row, caption, {.Left = 0, .Right = FieldWidth + 4, .Top = 0, .Height = Look::Row},
            {.Size = 13, .Colour = Look::Muted});
  return row;
}

LengthInputContainer& Stack::Length(const FieldSpec& spec) {
  SceneObject& row = Captioned(spec.Caption);
  // The component comes first, because BuildNumberField fills in its text box and toggles. That
  // has to happen before the component's OnCreated, which connects no signals if there is no text
  // box.
  LengthInputContainer& field = row.Add<LengthInputContainer>();
  field.MinimumValue = spec.Minimum;
  field.MaximumValue = spec.Maximum;
  field.UseMilimetersInMetric = spec.Millimetres;
  field.IncrementStepMetric = spec.StepMetric;
  field.IncrementStepImperial = spec.StepImperial;
  BuildNumberField(row, field, true);
  return field;
}

AngleInputContainer& Stack::Angle(const FieldSpec& spec) {
  SceneObject& row = Captioned(spec.Caption);
  AngleInputContainer& field = row.Add<AngleInputContainer>();
  field.MinimumValue = spec.Minimum;
  field.MaximumValue = spec.Maximum;
  // An angle has one step size, so StepMetric serves for it, and StepImperial and Millimetres of
  // `spec` have no effect.
  field.IncrementStepGrads = spec.StepMetric;
  BuildNumberField(row, field, true);
  return field;
}

AreaInputContainer& Stack::Area(const std::string& caption) {
  SceneObject& row = Captioned(caption);
  AreaInputContainer& field = row.Add<AreaInputContainer>();
  BuildNumberField(row, field, false);
  Sprite& box = *field.Digits->Object().Get<Sprite>();
  // Makes the field read-only for the pointer: the box is still a TextInput but no longer takes
  // clicks.
  box.TakesPointer = false;
  box.Name = "Solid";
  // Both states get the same colour, so enabling and disabling don't change the look. SetState has
  // to follow, because the box was already coloured white when it was built.
  field.DigitsSpriteToggle->SpriteActiveColor = field.DigitsSpriteToggle->SpriteDisabledColor = Look::Ground;
  field.DigitsSpriteToggle->SetState(true);
  return field;
}

CountInputContainer& Stack::Count(const std::string& caption) {
  SceneObject& row = Captioned(caption);
  // Takes no bounds, since the listener of OnCountChanged decides which count is shown.
  CountInputContainer& field = row.Add<CountInputContainer>();
  BuildNumberField(row, field, true);
  return field;
}

UIPopupListWithScrollView& Stack::Choice(const std::string& caption, std::vector<std::string> items) {
  return Kit::Choice(Captioned(caption), {.Right = 0, .Width = FieldWidth, .Height = Look::Row}, std::move(items));
}

// The size can be left out, because Kit::Switch sets its own.
engine::Toggle& Stack::Switch(const std::string& caption) { return Kit::Switch(Captioned(caption), {.Right = 0}); }

}  // namespace tessor
