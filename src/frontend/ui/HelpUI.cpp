/*
 * Lays a dark overlay over the main window, with bubbles that explain its parts. Build looks up
 * the explained objects by name, once, so they have to exist before it runs, and pairs each one it
 * finds with a bubble anchored to it. The help button first unfolds collapsed sidebars and waits
 * for them, then shows the overlay with the bubbles whose targets are active. A click on the
 * overlay, or on the button that resets the tips, hides it again.
 */
#include "frontend/ui/HelpUI.h"

#include <algorithm>

#include "engine/App.h"
#include "frontend/ui/Kit.h"
#include "frontend/ui/UiHelper.h"
#include "math/Colors.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int OverlayDepth = 20;
constexpr int BubbleWidth = 200, BubbleHeight = 40, Distance = 12, FarDistance = 64;

// Where a bubble lies, seen from what it explains.
enum class Side { Below, Above, Right, Left };

struct Explanation {
  const char *Target, *Text;
  Side Where;
  int Away = Distance;
  int Down = 0;  // beside a whole panel: from its top
};

std::vector<Explanation> Explanations() {
  const bool handHeld = engine::App::Current().Device.HandHeld;
  // FarDistance makes a second row: a near bubble covers 12 to 52 from its target's edge, a far
  // one 64 to 104. Bubbles are 200 wide, so those of close neighbours would overlap in a single
  // row.
  return {{"Save", "Keep the project", Side::Below},
          {"Undo", "Take back, redo", Side::Below, FarDistance},
          {"Views", "Plan, wall or 3D", Side::Below},
          {"LeftPanel", "What do you want to work on?", Side::Right, Distance, 144},
          {"Sidebrowser", handHeld ? "Drag things into the room" : "Drag things into the room or double-click them",
           Side::Right, Distance, 96},
          {"RightPanel", "Exact sizes of what is selected", Side::Left, Distance, 96},
          {"Copy", "Copy what is selected", Side::Left},
          {"Mini view", "The whole room at a glance", Side::Above},
          {"Zoom in", "Closer, further, everything", Side::Above},
          {"Screenshot", "Keep this view as a picture", Side::Above, FarDistance}};
}

// From the bubble to its target, with an arrow at the end.
void AddPointer(engine::SceneObject& bubble, const Explanation& explanation) {
  // The pointer stops 4 short of the target. With Away 64 the length is 60: a line of 52 from the
  // bubble's edge, then the arrow, which is 8 long. With Away 12 the length is 8, so the line
  // shrinks to nothing and only the arrow is left.
  const int length = explanation.Away - 4;
  const auto add = [&](Float2 direction, float turn, int halfSize) {
    engine::Sprite& line = Kit::Plate(
        bubble, {}, {.Width = direction.X == 0 ? 2 : length - 8, .Height = direction.X == 0 ? length - 8 : 2});
    const Float2 middle = direction * (float(halfSize) + float(length - 8) / 2);
    line.Object().Position = {middle.X, middle.Y, 0};
    engine::Sprite& arrow = Kit::Plate(bubble, "BubbleArrow", {.Width = 16, .Height = 8});
    const Float2 tip = direction * (float(halfSize) + float(length) - 4);
    arrow.Object().Position = {tip.X, tip.Y, 0};
    arrow.Object().Euler = {0, 0, turn};
  };
  // The direction runs from the bubble to the target, with Y upwards, so a bubble below its target
  // points up. The turns suit an arrow sprite that points up when it isn't turned.
  switch (explanation.Where) {
    case Side::Below:
      return add({0, 1}, 0, BubbleHeight / 2);
    case Side::Above:
      return add({0, -1}, 180, BubbleHeight / 2);
    case Side::Right:
      return add({-1, 0}, 90, BubbleWidth / 2);
    case Side::Left:
      return add({1, 0}, -90, BubbleWidth / 2);
  }
}

engine::SceneObject& AddBubble(engine::SceneObject& overlay, engine::SceneObject& target,
                               const Explanation& explanation) {
  engine::Sprite& bubble = Kit::Plate(overlay, "Solid", {.Width = BubbleWidth, .Height = BubbleHeight});
  const int away = explanation.Away;
  const bool beside = explanation.Where == Side::Right || explanation.Where == Side::Left;
  // An edge names an object, a fraction of its size from the left or the bottom, and an offset.
  // Half the target's width minus half the bubble's centres the bubble.
  if (!beside) bubble.Left = {&target, 0.5f, -BubbleWidth / 2};
  if (explanation.Where == Side::Below) bubble.Top = {&target, 0, -away};
  if (explanation.Where == Side::Above) bubble.Bottom = {&target, 1, away};
  if (explanation.Where == Side::Right) bubble.Left = {&target, 1, away};
  if (explanation.Where == Side::Left) bubble.Right = {&target, 0, -away};
  // The pointer leaves from the bubble's middle, so with Down 144 it points at 144 + 20 = 164
  // below the target's top. Down 0 centres the bubble on the target's height instead.
  if (beside && explanation.Down > 0) bubble.Top = {&target, 1, -explanation.Down};
  if (beside && explanation.Down == 0) bubble.Bottom = {&target, 0.5f, -BubbleHeight / 2};
  Kit::Text(bubble.Object(), explanation.Text, {.Left = 8, .Right = 8, .Top = 2, .Bottom = 2},
            {.Size = 13, .Align = engine::TextAlign::Centre});
  AddPointer(bubble.Object(), explanation);
  return bubble.Object();
}

}  // namespace

void HelpUI::HelpButtonClick() { Run(ShowWhenExpanded()); }

Routine HelpUI::ShowWhenExpanded() {
  bool slides = false;
  for (const auto& sidebar : _sidebars) {
    if (sidebar->State) continue;
    sidebar->OnPress(false);
    slides = true;
  }
  while (slides && !std::ranges::all_of(_sidebars, [](const auto& each) { return each->State; }))
    co_await Wait::NextFrame();
  // The overlay waits another 0.3 seconds after the last State has turned true. If no sidebar was
  // collapsed, both waits are skipped and it appears at once.
  if (slides) co_await Wait::Seconds(0.3);
  SetHelpObjectsState(true);
}

void HelpUI::SetHelpObjectsState(bool state) {
  if (state) Hub().FullScreenBlockerEnabled = true;
  // Read afresh on each call, because targets come and go with the panels they are in. One that
  // changes while the overlay is open keeps its bubble as it is.
  for (const auto& [target, helpElement] : _helpObjects) helpElement->SetActive(target->ActiveInTree());
  _overlay->SetActive(state);
}

HelpUI& HelpUI::Build(engine::SceneObject& mainUI, std::vector<engine::Alive<DraggableSidebar>> sidebars) {
  HelpUI& help = mainUI.Add<HelpUI>();
  help._sidebars = std::move(sidebars);
  const Place all{.Left = 0, .Right = 0, .Top = 0, .Bottom = 0};
  engine::Widget& area = Kit::Add(mainUI, "HelpOverlay", all);
  engine::SceneObject& overlay = area.Object();
  overlay.SetActive(false);
  overlay.Add<Backdrop>();
  area.Depth = OverlayDepth;
  Kit::Plate(overlay, {}, all, Colors::BlackAlpha(0.6f));
  help._overlay = &overlay;
  const auto hide = [&help] { help.SetHelpObjectsState(false); };
  overlay.Add<engine::Button>().Clicked.Add(hide);

  for (const Explanation& each : Explanations()) {
    if (engine::SceneObject* target = engine::SceneObject::Find(each.Target))
      help._helpObjects.push_back({target, &AddBubble(overlay, *target, each)});
  }
  Kit::TextButton(overlay, "Show all tips again", Kit::ButtonKind::Primary, {.Bottom = 128, .Width = 240, .Height = 36},
                  [&help, hide] {
                    help.Proxy().Actions.Misc.OnResetInToolTipsButtonClick();
                    hide();
                  });
  return help;
}

}  // namespace tessor
