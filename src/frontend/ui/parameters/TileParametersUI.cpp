/*
 * Lets the user set how tiles lie in a region: angle, bond, starting point and small moves.
 * AddRows creates the inputs and stores pointers to them, OnCreated ties them to the tile tab's
 * events and actions, and OnEnabled copies in the current state. OnCreated dereferences the
 * pointers, so AddRows must come first. The bond count is enabled by a state of its own, while the
 * angle and the buttons share one.
 */
#include "frontend/ui/parameters/ParameterPage.h"
#include "frontend/ui/parameters/ParameterPages.h"
#include "frontend/ui/parameters/SelectedItem.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

const Distance PreciseDistanceStep = Distance::FromMM(10);
constexpr int KeyPointWidth = 40, KeyPointGap = 6, KeyPointPitch = 40, DotSize = 8;

class TileParametersUI : public ParameterPage {
 public:
  void AddRows(Stack& rows);
  void OnCreated() override;
  void OnEnabled() override;

 private:
  TileTabActions& Actions() const { return Proxy().Actions.RightPanel.TileTab; }
  void AddKeyPoints(engine::SceneObject& row);
  void AddSteps(engine::SceneObject& row);
  void EnableInputs(bool enabled);

  AngleInputContainer* _angle = nullptr;
  CountInputContainer* _banding = nullptr;
  std::vector<engine::Button*> _keyPoints, _steps;
};

void TileParametersUI::OnCreated() {
  TileTabEvents& events = Proxy().WeakEvents.RightPanel.TileTab;
  Shows(*_angle, events.TilingAngleInputValueChangedEvent);
  On(events.TilingInputFieldStateChangedEvent, [this](bool enabled) { EnableInputs(enabled); });
  On(events.TilingBandingInputValueChangedEvent, [this](int banding) { _banding->SetCount(banding); });
  Enables({_banding}, events.TilingBandingInputStateChangedEvent, Clearing::WhenOff);
  // The subscription above covers later changes; the state that holds now is applied here.
  Enable({_banding}, Proxy().Properties.TileProperties.TileBandingFieldState(), Clearing::WhenOff);
  Sends([this](Angle angle) { Actions().OnTiledRegionAngleChanged(angle); }, *_angle);
  _banding->OnCountChanged.Add([this](int banding) { Actions().OnTiledRegionBandingChanged(banding); });
}

void TileParametersUI::OnEnabled() {
  const TileTabProperties& tiles = Proxy().Properties.TileProperties;
  // The angle is set after EnableInputs because that call passes Clearing::Always for the same
  // field. A value is copied only while its field is enabled.
  EnableInputs(tiles.TileInputFieldsState());
  if (tiles.TileInputFieldsState()) _angle->SetAngle(tiles.TilingAngleValue());
  if (tiles.TileBandingFieldState()) _banding->SetCount(tiles.TilingBandingValue());
}

void TileParametersUI::EnableInputs(bool enabled) {
  Enable({_angle}, enabled, Clearing::Always);
  for (const auto* buttons : {&_keyPoints, &_steps}) {
    for (engine::Button* each : *buttons) Kit::Enable(*each, enabled);
  }
}

void TileParametersUI::AddKeyPoints(engine::SceneObject& row) {
  constexpr KeyPoint Points[3][3] = {{KeyPoint::TopLeft, KeyPoint::TopMiddle, KeyPoint::TopRight},
                                     {KeyPoint::MiddleLeft, KeyPoint::Middle, KeyPoint::MiddleRight},
                                     {KeyPoint::BottomLeft, KeyPoint::BottomMiddle, KeyPoint::BottomRight}};
  // Goes through the table row by row: i / 3 is the row and i % 3 the column. For i = 5 that is
  // row 1, column 2, so MiddleRight at Right 0 and Top 40; i = 3 in the same row gets Right 2 * 46
  // = 92.
  for (int i = 0; i < 9; ++i) {
    const KeyPoint point = Points[i / 3][i % 3];
    const Place place{.Right = (2 - i % 3) * (KeyPointWidth + KeyPointGap),
                      .Top = i / 3 * KeyPointPitch,
                      .Width = KeyPointWidth,
                      .Height = Look::Row};
    engine::Button& button =
        Kit::PlateButton(row, "Dot", {}, place, [this, point] { Actions().OnTiledRegionKeyPointClick(point); });
    button.Object().Name = "Key point " + std::to_string(int(point));
    engine::Widget& dot = *button.Object().Get<SpriteColorToggle>()->TargetSprite;
    dot.Width = dot.Height = DotSize;
    // The dot's offset in the button shows which point of the region the button aligns the tiles to: a corner, the
    // middle of a side, or the centre.
    const int column = i % 3, line = i / 3;
    // Top grows downwards but this y grows upwards, hence 1 - line: TopLeft gets (-11, 7) and
    // BottomRight (11, -7).
    dot.Object().Position = {float(column - 1) * 11, float(1 - line) * 7, 0};
    _keyPoints.push_back(&button);
  }
}

void TileParametersUI::AddSteps(engine::SceneObject& row) {
  const auto add = [&](const char* icon, void (TileTabActions::*move)(Distance)) {
    constexpr int Pitch = (Stack::FieldWidth + 4) / 4;
    // The number of buttons added so far sets the place, so they must be added from left to right:
    // the first gets Right 3 * Pitch, the fourth 0. Each is 4 narrower than Pitch to leave a gap,
    // and the 4 added to FieldWidth makes up for the gap that the last one does not need.
    const Place place{.Right = (3 - int(_steps.size())) * Pitch, .Width = Pitch - 4, .Height = Look::Row};
    engine::Button& button =
        Kit::PlateButton(row, icon, {}, place, [this, move] { (Actions().*move)(PreciseDistanceStep); });
    button.Object().Name = icon;
    _steps.push_back(&button);
  };
  add("Left", &TileTabActions::OnTiledRegionLeftStepButtonClick);
  add("Up", &TileTabActions::OnTiledRegionUpStepButtonClick);
  add("Down", &TileTabActions::OnTiledRegionDownStepButtonClick);
  add("Right", &TileTabActions::OnTiledRegionRightStepButtonClick);
}

void TileParametersUI::AddRows(Stack& rows) {
  SelectedItem::Build(rows, {.Maker = true, .Series = true});
  _angle = &rows.Angle({.Caption = "Angle", .StepMetric = "15"});
  _banding = &rows.Count("Bond");
  // Three rows of buttons need two pitches plus the height of the last row.
  AddKeyPoints(rows.Captioned("Start at", 2 * KeyPointPitch + Look::Row));
  AddSteps(rows.Captioned("Move"));
}

}  // namespace

engine::SceneObject& TilePage(engine::SceneObject& parent) {
  return ParameterPage::Build<TileParametersUI>(parent, "Tiles");
}

}  // namespace tessor
