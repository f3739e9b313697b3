/*
 * Checks the parameter pages of the right panel against the real planner state. A table drives the
 * main test: for each page it sets the view model, compares the fields, types into one and
 * compares the command that comes out. A second test holds a depth at its lower limit, and the
 * last one draws nine pages into one picture. The pages react to state changes, so the state is
 * set after a page has been chosen or built.
 */
#include "frontend/ui/parameters/ParameterPages.h"

#include "Picture.h"
#include "frontend/ui/PanelStage.h"
#include "frontend/ui/parameters/ParameterPage.h"

namespace tessor {
namespace {

Distance Cm(float value) { return Distance::FromCM(value); }

class ParameterPagesTest : public PanelStage {
 protected:
  ParameterPage& ActivePage() { return *_root->Below<ParameterPage>().front(); }
  // Searches just the active page, since captions such as "Width" and "Height" occur on several.
  // An unknown caption throws with its name instead of giving a null pointer.
  InputField& Field(const std::string& caption) {
    for (InputField* field : ActivePage().Object().Below<InputField>()) {
      if (field->Object().Name == caption) return *field;
    }
    throw ArgumentError("No such field: " + caption);
  }
};

// The fields show the view model's values. Typing into the last field sends its value together with those of the
// others.
TEST_F(ParameterPagesTest, ShowValuesAndSendTypedOnes) {
  // The last entry of Shown is the field that is typed into, so the order of that list matters.
  const struct {
    UiTabPage Page;
    std::function<void(RightPanelStates&)> Tell;
    std::vector<std::pair<const char*, const char*>> Shown;
    const char *Typed, *Sent;
  } rows[] = {
      {UiTabPage::Wall,
       [](RightPanelStates& states) {
         states.WallTab.WallHeight.Set(Cm(260));
         states.WallTab.WallLengthInputEnabled.Set(true);
         // The wall's length is sent alone, without its height: 3.2 m becomes 3200 mm.
         states.WallTab.WallLength.Set(Cm(400));
       },
       {{"Wall height", "260 cm"}, {"Length", "400 cm"}},
       "3.2 m",
       R"(USetWallLength {"length":"3200 mm"})"},
      {UiTabPage::Aperture,
       [](RightPanelStates& states) {
         states.ApertureTab.ApertureWidthHeightInputEnabled.Set(true);
         // A bare number counts as centimetres here: 200 gives 2000 mm, and the untouched width
         // goes along as 900 mm.
         states.ApertureTab.ApertureWidthHeight.Set({Cm(90), Cm(210)});
       },
       {{"Width", "90 cm"}, {"Height", "210 cm"}},
       "200",
       R"(USetApertureWidthHeight {"wh":{"x":"900 mm","y":"2000 mm"}})"},
      {UiTabPage::Sani,
       [](RightPanelStates& states) {
         states.SaniTab.SaniInputFieldsState.Set(true);
         states.SaniTab.SaniObjectPosition.Set({Cm(10), Cm(20), Cm(30)});
         states.SaniTab.SaniObjectRotation.Set(Angle::FromDegrees(90));
         // The size is ordered width, depth, height, so "Depth" shows the second value, and typing
         // 55 changes y.
         states.SaniTab.SaniObjectSize.Set({Cm(40), Cm(50), Cm(60)});
       },
       {{"X", "10 cm"},
        {"Y", "20 cm"},
        {"Mounting height", "30 cm"},
        {"Rotation", "90"},
        {"Width", "40 cm"},
        {"Height", "60 cm"},
        {"Depth", "50 cm"}},
       "55",
       R"(USetRoomObjectScale {"scale":{"x":"400 mm","y":"550 mm","z":"600 mm"}})"},
      {UiTabPage::Mural,
       [](RightPanelStates& states) {
         states.MuralTab.MuralPositionInputEnabled.Set(true);
         // "Y" stands last in the list of fields and so gets the 25; x and z keep 10 and 30 mm.
         states.MuralTab.MuralPosition.Set({Cm(1), Cm(2), Cm(3)});
       },
       {{"X", "1 cm"}, {"Z", "3 cm"}, {"Y", "2 cm"}},
       "25",
       R"(USetMuralLocation {"location":{"x":"10 mm","y":"250 mm","z":"30 mm"}})"},
      {UiTabPage::RoofBevel,
       [](RightPanelStates& states) {
         states.RoofBevelTab.RoofBevelInputFieldsState.Set(true);
         states.RoofBevelTab.RoofBevelDepth.Set(Cm(150));
         // The comma is read as a decimal point. The field shows degrees, but the command carries
         // radians: 22.5 * pi / 180 = 0.3926991.
         states.RoofBevelTab.RoofBevelAngle.Set(Angle::FromDegrees(45));
       },
       {{"Depth", "150 cm"}, {"Angle", "45"}},
       "22,5",
       R"(USetRoofBevelAngle {"roofBevelAngle":"0.3926991"})"},
      {UiTabPage::Region,
       [](RightPanelStates& states) {
         states.RegionTab.WidthInputEnabled.Set(true);
         states.RegionTab.HeightInputEnabled.Set(true);
         states.RegionTab.AreaInputEnabled.Set(true);
         // The area travels in a Distance but counts square millimetres: 2,345,678 / 1,000,000 is
         // shown as 2.35 m². It is not part of the command, which holds width and height.
         states.RegionTab.AreaValue.Set(Distance::FromMM(2'345'678));
         states.RegionTab.HeightValue.Set(Cm(200));
         states.RegionTab.WidthValue.Set(Cm(100));
       },
       {{"Area", "2.35 m²"}, {"Height", "200 cm"}, {"Width", "100 cm"}},
       "120",
       R"(USetRegionDimensions {"Height":{"x":"1200 mm","y":"2000 mm"}})"},
      {UiTabPage::Tile,
       [](RightPanelStates& states) {
         states.TileTab.TilingInputFieldsEnabled.Set(true);
         states.TileTab.TilingBandingInputEnabled.Set(true);
         states.TileTab.TilingAngle.Set(Angle::FromDegrees(30));
         // A plain number without a unit, both in the field and in the command.
         states.TileTab.TilingBanding.Set(2);
       },
       {{"Angle", "30"}, {"Bond", "2"}},
       "4",
       R"(USetTileBanding {"banding":4})"},
      {UiTabPage::Joint,
       [](RightPanelStates& states) {
         states.JointTab.JointInputFieldsEnabled.Set(true);
         // Joints are shown in millimetres, and a bare 2 means 2 mm, unlike the centimetres of the
         // other pages.
         states.JointTab.TilingInsideDistance.Set(Distance::FromMM(3));
         states.JointTab.TilingOutsideDistance.Set(Distance::FromMM(5));
       },
       {{"Around the area", "5 mm"}, {"Between tiles", "3 mm"}},
       "2",
       R"(USetTilingInsideOutsideDistance {"inside":"2 mm","outside":"5 mm"})"},
      {UiTabPage::Material,
       [](RightPanelStates& states) {
         states.MaterialTab.MaterialInputFieldsEnabled.Set(true);
         states.MaterialTab.TextureOffset.Set({Cm(5), Cm(6)});
         // The command's text carries no values, so this row proves just which command is sent.
         states.MaterialTab.TextureSize.Set({Cm(70), Cm(80)});
       },
       {{"Offset X", "5 cm"}, {"Offset Y", "6 cm"}, {"Width", "70 cm"}, {"Height", "80 cm"}},
       "90",
       R"(USetTexturedRegionMaterialTextureSize {})"},
  };
  for (const auto& [page, tell, shown, typed, sent] : rows) {
    // Names the page in a failure message, as the rows share the same checks.
    SCOPED_TRACE(int(page));
    State().RightPanel.ActiveTabPage.Set(page);
    // Comes after the page is made active, so that the fields have to follow changes while they
    // are shown.
    tell(State().RightPanel);
    for (const auto& [caption, text] : shown) {
      EXPECT_TRUE(Field(caption).IsEnabled()) << caption;
      EXPECT_EQ(Field(caption).Digits->Text(), text) << caption;
    }
    engine::TextInput& digits = *Field(shown.back().first).Digits;
    digits.SetText(typed);
    // Setting the text does not submit it; raising the event does, as Return would.
    digits.Submitted.Raise();
    EXPECT_EQ(LastCommand(), sent);
  }
}

TEST_F(ParameterPagesTest, MinusDoesNotPutAnOpeningInFrontOfItsWall) {
  RightPanelStates& states = State().RightPanel;
  states.ActiveTabPage.Set(UiTabPage::Aperture);
  states.ApertureTab.ApertureMountingDepthInputEnabled.Set(true);
  states.ApertureTab.ApertureMountingDepth.Set(Cm(2));
  // Steps of 1 cm lead from 2 to 1 and then to 0, where a further click must not give -1.
  for (const char* shown : {"1 cm", "0 cm", "0 cm"}) {
    Field("Depth").OnMinusButtonClick();
    EXPECT_EQ(Field("Depth").Digits->Text(), shown);
  }
}

class ParameterPagesPictureTest : public KitTest {
 protected:
  ParameterPagesPictureTest() : KitTest(engine::Stage::Windowed(5 * ParameterPage::Width, 1080)) {}
  PlannerStage _planner;
};

TEST_F(ParameterPagesPictureTest, LookAlike) {
  Build([this](engine::SceneObject& root) {
    root.Add<UiHelper>().InitializeHelper(_planner.Proxy);
    Kit::Background(root);
    int index = 0;
    for (const auto build :
         {SaniPage, AperturePage, BlockPage, WallPage, RegionPage, TilePage, MaterialPage, RoofPage, JointsPage}) {
      // Five pages fill the upper row and four the lower one. Index 7, for example, lands in
      // column 7 % 5 = 2 and row 7 / 5 = 1, at a top of 540.
      const Place place{.Left = index % 5 * ParameterPage::Width,
                        .Top = index / 5 * 540,
                        .Width = ParameterPage::Width,
                        .Height = 540};
      build(Kit::Add(root, "Column", place).Object());
      ++index;
    }
  });
  // Just some of the inputs are switched on, so the picture shows fields with values next to
  // disabled ones.
  RightPanelStates& states = _planner.Proxy.Actions.Context.UiState.RightPanel;
  states.SaniTab.SaniInputFieldsState.Set(true);
  states.SaniTab.SaniObjectSize.Set({Cm(40), Cm(50), Cm(60)});
  states.TileTab.TilingInputFieldsEnabled.Set(true);
  states.TileTab.TilingAngle.Set(Angle::FromDegrees(45));
  states.ApertureTab.ApertureOpeningDirectionInputEnabled.Set(true);
  states.ApertureTab.ApertureOpeningDirection.Set(OpeningDirections::Inside);
  _stage.Frames(2);
  ExpectPicture("pages.png", *_stage.Picture());
}

}  // namespace
}  // namespace tessor
