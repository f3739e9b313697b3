/*
 * Builds a dimmed overlay of text bubbles, each tied to a control by the name of its scene object,
 * and opens it on request. The table of explanations is turned into bubbles once, in Build, and
 * each bubble is stored with its target and its condition. A click on help first expands the
 * closed sidebars over several frames and then decides which bubbles to show. A click on the
 * overlay closes it again.
 */
#include "frontend/ui/menus/HelpUI.h"

#include <algorithm>

#include "engine/App.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/HelpTips.h"
#include "frontend/ui/panel/UiHelper.h"
#include "math/vectors/Colors.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int OverlayDepth = 20;
constexpr int Narrow = 140, Wide = 200, BubbleHeight = 44;
// Distances of a help bubble from the control that it explains. A bubble at Far lies beyond a row of bubbles at Near.
// One at Farther explains the view, and so has no line to the control.
constexpr int Near = 12, Far = 68, Farther = 124;

// On which side of its target a bubble lies.
enum class Side { Below, Above, Right, Left };

// One row of the help table. Target is the name under which Build searches for the control, so
// renaming a control means changing its row too.
struct Explanation {
  const char *Target, *Text;
  Side Where;
  int Away = Near;
  int Width = Narrow;
  // For a bubble above or below its target, Shift is an offset to the right. For a bubble beside its target, it is the
  // distance down from the target's top, and 0 centres the bubble.
  int Shift = 0;
  bool (*IsTrue)(const UiState&) = nullptr;  // when the explanation holds; null if it always does
};

// The fold compares the active tab with each listed one, so IsOpen<Tile, Material> holds on either
// of these two tabs and on no other.
template <UiTab... Tabs>
bool IsOpen(const UiState& state) {
  return ((state.LeftPanel.ActiveTab() == Tabs) || ...);
}
bool ShowsWall(const UiState& state) { return Has(state.ActiveViewType, ViewType::WallView); }

// A target may have several rows. The four for Sidebrowser name different tabs, so at most one of
// them shows at a time. The two for Views can show together, and therefore lie at different
// distances.
std::vector<Explanation> Explanations() {
  const bool handHeld = engine::App::Current().Device.HandHeld;
  const char* placing = handHeld ? "Drag things into the room" : "Drag things into the room or double-click them";
  const char* zooming = handHeld ? "Zoom, also with two fingers" : "Closer, further, everything";
  const char* looking =
      handHeld ? "Look from every side, zoom with two fingers" : "Look from every side, or drag with the right button";
  using enum UiTab;
  return {{"Open", "New, open, save, report", Side::Below},
          {"Views", "Plan, wall or 3D", Side::Below, Far},
          {"Photos", "Photos and notes of the project", Side::Below, Near, Narrow, -46},
          {"Settings", "Language, units and more", Side::Below, Near, Narrow, -46},
          {"Other makers", "Other makers and series", Side::Right, 2 * Near},
          {"LeftPanel", "What do you want to work on?", Side::Right, Near, Wide, 138},
          {"Sidebrowser", placing, Side::Right, Near, Wide, 224, IsOpen<WallMural, Aperture, Sani>},
          {"Sidebrowser", "Click a shape, then draw it", Side::Right, Near, Wide, 224, IsOpen<Region>},
          {"Sidebrowser", "Drag it onto an area, or choose the area first", Side::Right, Near, Wide, 224,
           IsOpen<Tile, Material>},
          {"Sidebrowser", "Drag it onto tiles, or choose them first", Side::Right, Near, Wide, 224, IsOpen<Joint>},
          {"RightPanel", "Exact sizes of what is selected", Side::Left, Near, Narrow, 170},
          {"Copy", "Copy what is selected", Side::Left, 2 * Near},
          {"Views", "The big arrows lead to the next wall", Side::Below, Farther, Wide, 0, ShowsWall},
          {"Pan", "Move the view, measure", Side::Above},
          {"Zoom in", zooming, Side::Above},
          {"CameraHightSlider", "Camera height", Side::Right},
          {"Front", looking, Side::Above, Near, Wide},
          {"Screenshot", "Keep this view as a picture", Side::Above, Near, Narrow, -32},
          {"Mini view", "The whole room at a glance", Side::Above, Far}};
}

bool IsBeside(Side side) { return side == Side::Right || side == Side::Left; }

// Adds the line from the bubble to its target, with an arrowhead at the end.
void AddPointer(engine::SceneObject& bubble, const Explanation& explanation) {
  // Clearance is the gap between the arrow's tip and the target. Near (12) leaves a line of length
  // 0, so only the arrowhead is seen; Far (68) leaves a line of 56.
  constexpr int ArrowLength = 8, Clearance = 4;
  // Direction leads from the bubble to its target with y pointing up: a bubble below its target
  // points up, one to the right of it points left. The order must match that of Side.
  constexpr struct {
    Float2 Direction;
    float Turn;
  } Ways[] = {{{0, 1}, 0}, {{0, -1}, 180}, {{-1, 0}, 90}, {{1, 0}, -90}};  // indexed by Side
  const auto [direction, turn] = Ways[int(explanation.Where)];
  const bool beside = IsBeside(explanation.Where);
  const int toEdge = (beside ? explanation.Width : BubbleHeight) / 2;
  const Float2 edge = direction * float(toEdge) - Float2(beside ? 0 : float(explanation.Shift), 0);
  const int length = explanation.Away - Clearance - ArrowLength;
  const auto add = [&, turn = turn](const char* sprite, int width, int height, Float2 centre) {
    engine::SceneObject& part = Kit::Plate(bubble, sprite, {.Width = width, .Height = height}).Object();
    part.Position = {centre.X, centre.Y, 0};
    part.Euler = {0, 0, turn};
  };
  // Parts are placed by their centres, hence the halves. At Far the line's centre is 28 from the
  // rim and the arrow's is 60, so the arrow covers 56 to 64 and stops 4 short of the target.
  const int middle = length / 2, middleOfArrow = length + ArrowLength / 2;
  add("", 2, length, edge + direction * float(middle));
  add("BubbleArrow", 2 * ArrowLength, ArrowLength, edge + direction * float(middleOfArrow));
}

engine::SceneObject& AddBubble(engine::SceneObject& overlay, engine::SceneObject& target,
                               const Explanation& explanation) {
  const auto [name, text, where, away, width, shift, isTrue] = explanation;
  engine::Sprite& bubble = Kit::Plate(overlay, "Solid", {.Width = width, .Height = BubbleHeight});
  // An edge is tied to a fraction of the target's extent, 0 at its bottom or left and 1 at its top
  // or right, plus an offset. The bubble thus follows its target when the layout changes.
  if (where == Side::Below) bubble.Top = {&target, 0, -away};
  if (where == Side::Above) bubble.Bottom = {&target, 1, away};
  if (where == Side::Right) bubble.Left = {&target, 1, away};
  if (where == Side::Left) bubble.Right = {&target, 0, -away};
  // The other axis is set here. With a width of 140 and a shift of -46, the left edge lies 116
  // left of the target's middle, which puts the bubble's centre 46 left of it. Beside a target, a
  // shift of 0 puts the top edge half a bubble above the middle.
  if (!IsBeside(where))
    bubble.Left = {&target, 0.5f, shift - width / 2};
  else
    bubble.Top = shift > 0 ? engine::Edge{&target, 1, -shift} : engine::Edge{&target, 0.5f, BubbleHeight / 2};
  Kit::Text(bubble.Object(), text, {.Left = 6, .Right = 6, .Top = 2, .Bottom = 2},
            {.Size = 13, .Align = engine::TextAlign::Centre});
  if (away < Farther) AddPointer(bubble.Object(), explanation);
  bubble.Object().Name = "Bubble";
  return bubble.Object();
}

}  // namespace

void HelpUI::HelpButtonClick() { Run(ShowWhenExpanded()); }

void HelpUI::OnResetHelpTipsClick() {
  Proxy().Actions.Misc.OnResetInToolTipsButtonClick();
  SetHelpObjectsState(false);
}

// Runs as a routine because sidebars need several frames to expand. Bubbles are chosen last, since
// a control inside a closed sidebar might not count as visible before.
Routine HelpUI::ShowWhenExpanded() {
  Opening.Raise();
  Hub().HideOverlayHelpElements();
  bool slides = false;
  for (const auto& sidebar : _sidebars) {
    // An expanded sidebar is left alone. If all of them are, slides stays false and help appears
    // without either wait.
    if (sidebar->State) continue;
    sidebar->OnPress(false);
    slides = true;
  }
  while (slides && !std::ranges::all_of(_sidebars, [](const auto& each) { return each->State; }))
    co_await Wait::NextFrame();
  if (slides) co_await Wait::Seconds(0.3);
  SetHelpObjectsState(true);
}

// Both opening and closing pass through here. The bubbles are chosen anew from the current state,
// so a change of tab or view between two openings is taken into account.
void HelpUI::SetHelpObjectsState(bool state) {
  if (state) Hub().FullScreenBlockerEnabled = true;
  const UiState& now = Proxy().Properties.State;
  for (const auto& [target, helpElement, isTrue] : _helpObjects)
    helpElement->SetActive(target->ActiveInTree() && (!isTrue || isTrue(now)));
  _overlay->SetActive(state);
}

HelpUI& HelpUI::Build(engine::SceneObject& mainUI, std::vector<engine::Alive<DraggableSidebar>> sidebars) {
  HelpUI& help = mainUI.Add<HelpUI>();
  help._sidebars = std::move(sidebars);
  const Place all = Place::Whole();
  engine::Widget& area = Kit::Add(mainUI, "HelpOverlay", all);
  engine::SceneObject& overlay = area.Object();
  overlay.SetActive(false);
  overlay.Add<Backdrop>();
  area.Depth = OverlayDepth;
  Kit::Plate(overlay, {}, all, Colors::BlackAlpha(0.5f));
  help._overlay = &overlay;
  // The overlay itself is the button, so a click on the dimmed area closes help.
  overlay.Add<engine::Button>().Clicked.Add([&help] { help.SetHelpObjectsState(false); });

  for (const Explanation& each : Explanations()) {
    // The controls must exist by now, as they are looked up by name only this once. A row whose
    // target isn't found is logged and gets no bubble, and the remaining rows still work.
    if (engine::SceneObject* target = engine::SceneObject::Find(each.Target))
      help._helpObjects.push_back({target, &AddBubble(overlay, *target, each), each.IsTrue});
    else
      engine::Log(engine::LogLevel::Error, std::string("The help explains what the panels lack: ") + each.Target);
  }
  Kit::TextButton(overlay, "Show all tips again", Kit::ButtonKind::Primary, {.Bottom = 200, .Width = 200, .Height = 36},
                  [&help] { help.OnResetHelpTipsClick(); });
  return help;
}

}  // namespace tessor
