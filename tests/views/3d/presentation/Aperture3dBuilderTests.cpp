/*
 * Builds doors and windows from hand-made elements and checks where the parts of the resulting
 * geometry lie. MakeOpening puts the elements into an opening that covers x from 0 to 1000 and z
 * from 800 to 2000, and a test may then change sizes, hinges or opening direction before the
 * geometry is built. The expected numbers are positions in that space, compared through bounding
 * boxes or sets of rounded vertex coordinates. The last test checks the extrusion of a frame's
 * profile on its own.
 */
#include "views/3d/presentation/Aperture3dBuilder.h"

#include <gtest/gtest.h>

#include <set>
#include <utility>

#include "files/FurnishedRoom.h"
#include "geometry/MeshBuilder.h"
#include "geometry/RenderGeometry.h"
#include "geometry/shapes/Polygon.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/products/ApertureElements.h"
#include "views/3d/presentation/ApertureProfiles.h"

namespace tessor {
namespace {

Ref<const Material> AnyMaterial() { return New<Material>(); }

// An opening of 1000 x 1200 mm in a wall of 150 mm, whose body runs along y. Its upper left corner lies at z 2000, and
// x runs along the wall.
Ref<Aperture> MakeOpening(const std::vector<Ref<ConstructiveElement>>& elements) {
  const auto construction = New<ConstructiveAperture>();
  construction->BaseScale = Distance3::FromMM(1000, 150, 1200);
  construction->Elements = elements;
  const auto aperture = New<Aperture>(construction);
  aperture->Scale = Distance3::FromMM(1000, 150, 1200);
  aperture->HingesDirection = HingesDirections::Left;
  aperture->FrontHalf->FrontFace = New<ConstructionFace>(*aperture->FrontHalf, false);
  // The first axis points down and the second along the wall, so their cross product, the normal,
  // is (0, -1, 0).
  aperture->SetFrontHalfCoordinateSpace({Float3(0, 0, 2000), -Float3::UnitZ(), Float3::UnitX()});
  return aperture;
}

void Fill(ElementLayout& layout) { layout.WidthRel = layout.HeightRel = 100; }

Ref<DoubleSideFrameElement> MakeFrame() {
  const auto frame = New<DoubleSideFrameElement>();
  // The profile gives only the shape; its 30 x 20 is stretched to the width of 60 and the
  // thickness of 70 set below.
  frame->Profile = IndexedShape::FromShape(Area(0, 0, 30, 20));
  frame->FrameWidthAbs = Distance::FromMM(60);
  frame->FrameThicknessAbs = Distance::FromMM(70);
  frame->InnerMaterial = AnyMaterial();
  Fill(frame->Layout);
  return frame;
}

Ref<GlassElement> MakePane(float shift, float width) {
  const auto pane = New<GlassElement>();
  pane->GlassNumber = 1;
  pane->GlassThickness = pane->Thickness = Distance::FromMM(4);
  pane->Material = AnyMaterial();
  pane->Layout.HeightRel = 100;
  pane->Layout.ShiftXAbs = Distance::FromMM(shift);
  pane->Layout.WidthAbs = Distance::FromMM(width);
  return pane;
}

BoundingBoxN<Float3> BoundsOf(const Aperture& aperture) {
  return GeometryExtensions::GetBoundingBox(*Aperture3dBuilder::MakeAperture(aperture));
}

void ExpectBounds(const Aperture& aperture, const Float3& low, const Float3& high) {
  const BoundingBoxN<Float3> bounds = BoundsOf(aperture);
  EXPECT_TRUE(bounds.Minimum.EpsilonEquals(low, 0.05f)) << bounds.Minimum.ToString();
  EXPECT_TRUE(bounds.Maximum.EpsilonEquals(high, 0.05f)) << bounds.Maximum.ToString();
}

TEST(Aperture3dBuilder, MountsAFrameInTheWallFromTheSideToWhichItOpens) {
  const Ref<Aperture> door = MakeOpening({MakeFrame()});
  door->MountingDepth = Distance::FromMM(50);
  ASSERT_EQ(door->FrontHalfCoordinateSpace().Normal, Float3(0, -1, 0));
  // With its thickness of 70 the frame reaches from -50 to -50 - 70 = -120. Opening outside, it is
  // measured from the other side of the 150 mm wall: from 50 - 150 = -100 to -100 + 70 = -30.
  ExpectBounds(*door, {0, -120, 800}, {1000, -50, 2000});
  door->OpeningDirection = OpeningDirections::Outside;
  ExpectBounds(*door, {0, -100, 800}, {1000, -30, 2000});
}

TEST(Aperture3dBuilder, MakesTheFrameAsWideAsItsProfileAllAround) {
  const Ref<DoubleSideFrameElement> frame = MakeFrame();
  for (const bool hasBottom : {true, false}) {
    frame->BottomFrame = hasBottom;
    // Sets drop repeated values and so show the distinct positions at which vertices lie. Without
    // a bottom frame 860 is missing, while the uprights still reach down to 800.
    std::set<int> heights, widths;
    const Ref<const IGeometry> geometry = Aperture3dBuilder::MakeAperture(*MakeOpening({frame}));
    for (const auto& part : GeometryExtensions::GetObjects(*geometry)) {
      for (const Float3& point : part->Mesh.Points) {
        widths.insert(int(std::lround(point.X)));
        heights.insert(int(std::lround(point.Z)));
      }
    }
    EXPECT_EQ(widths, (std::set<int>{0, 60, 940, 1000}));
    EXPECT_EQ(heights, hasBottom ? (std::set<int>{800, 860, 1940, 2000}) : (std::set<int>{800, 1940, 2000}));
  }
}

TEST(Aperture3dBuilder, MirrorsTheLayoutWithTheHinges) {
  const Ref<Aperture> window = MakeOpening({MakePane(50, 400)});
  ExpectBounds(*window, {50, 0, 800}, {450, 4, 2000});
  window->HingesDirection = HingesDirections::Right;
  // Mirrored within the width of 1000: 1000 - 450 = 550 and 1000 - 50 = 950.
  ExpectBounds(*window, {550, 0, 800}, {950, 4, 2000});
}

TEST(Aperture3dBuilder, LeavesOutWhatIsForOtherHingesButNotWhatLiesInIt) {
  const Ref<GlassElement> left = MakePane(0, 1000), inner = MakePane(0, 300), right = MakePane(500, 100);
  left->DestinationOrientation = TransformOrientation::Left;
  left->ChildElements = {inner};
  // Parent and child are linked by hand in both directions, and the two links must agree.
  inner->ParentElement = left.get();
  right->DestinationOrientation = TransformOrientation::Right;
  const Ref<Aperture> window = MakeOpening({left, right});
  const auto countParts = [&] {
    return GeometryExtensions::GetObjects(*Aperture3dBuilder::MakeAperture(*window)).size();
  };
  EXPECT_EQ(countParts(), 2u);
  ExpectBounds(*window, {0, 0, 800}, {1000, 4, 2000});
  window->HingesDirection = HingesDirections::Right;
  EXPECT_EQ(countParts(), 2u);
  // The left pane is gone, but the one inside it stays and gives the lower bound of 0. The right
  // pane, laid out from 500 to 600, is mirrored to 400 to 500 and gives the upper bound.
  ExpectBounds(*window, {0, 0, 800}, {500, 4, 2000});
}

TEST(Aperture3dBuilder, SetsPanesBehindEachOther) {
  const Ref<GlassElement> glass = MakePane(0, 1000);
  glass->GlassNumber = 2;
  // Each pane keeps its 4 mm, so a unit of 24 mm leaves 16 mm between the two; the bounds check
  // only the outer faces.
  glass->Thickness = Distance::FromMM(24);
  ExpectBounds(*MakeOpening({glass}), {0, 0, 800}, {1000, 24, 2000});
}

TEST(Aperture3dBuilder, LaysABarAcrossTheOpening) {
  const auto bar = New<SingleProfileElement>();
  bar->Profile = IndexedShape::FromShape(Area(0, 0, 1, 1));
  bar->ProfileWidth = Distance::FromMM(20);
  bar->ProfileThickness = Distance::FromMM(30);
  bar->WidthRelative = 100;
  // The quarter turn about y lays the bar along the wall. Half of the height of 1200 then puts its
  // lower side at 800 + 600 = 1400.
  bar->Rotation = Float3(0, MathF::PI / 2, 0);
  bar->ShiftZRelative = 50;
  bar->Material = AnyMaterial();
  Fill(bar->Layout);
  const Ref<Aperture> window = MakeOpening({bar});
  ExpectBounds(*window, {0, 0, 1400}, {1000, 30, 1420});
}

TEST(Aperture3dBuilder, RunsASealAlongAllFourSides) {
  const auto seal = New<RubberSealantElement>();
  seal->Profile = IndexedShape::FromShape(Area(0, 0, 1, 1));
  seal->Width = Distance::FromMM(8);
  seal->Thickness = Distance::FromMM(3);
  seal->Material = AnyMaterial();
  Fill(seal->Layout);
  const Ref<const IGeometry> geometry = Aperture3dBuilder::MakeAperture(*MakeOpening({seal}));
  std::set<int> heights;
  for (const auto& part : GeometryExtensions::GetObjects(*geometry))
    for (const Float3& point : part->Mesh.Points) heights.insert(int(std::lround(point.Z)));
  // The seal is 8 mm wide, so its inner edges lie at 800 + 8 and 2000 - 8.
  EXPECT_EQ(heights, (std::set<int>{800, 808, 1992, 2000}));
  EXPECT_NEAR(GeometryExtensions::GetBoundingBox(*geometry).GetDimensions().Y, 3, 0.01f);
}

TEST(Aperture3dBuilder, FixesAHandleHalfwayUpTheRightEdgeOfItsBox) {
  struct Handles : DoorCatalogue {
    Ref<const HandleItem> GetHandle(int id) override {
      const Punkt pin{.Location = {10, 10, 10}, .OrtX = Float3::UnitX(), .OrtZ = Float3::UnitZ()};
      return New<HandleItem>(
          HandleItem{id, {New<MaterialObject>(MeshBuilder::BuildCuboid(20, 20, 20), AnyMaterial()), pin}});
    }
  };
  // The catalogue is global, so the old one is kept and put back at the end. Nothing in between
  // may leave the test early, or later tests would get this catalogue.
  const auto before = std::exchange(AperturesDatabase::Instance, New<Handles>());
  const auto handle = New<HandleElement>();
  Fill(handle->Layout);
  const Ref<Aperture> door = MakeOpening({handle});
  // The pin meets the point (1000, 0, 1400), halfway between 800 and 2000, and the cube reaches 10
  // mm to each side of it. A box of 10 percent has its right edge at x = 100 instead.
  ExpectBounds(*door, {990, -10, 1390}, {1010, 10, 1410});
  handle->Layout.WidthRel = 10;
  ExpectBounds(*door, {90, -10, 1390}, {110, 10, 1410});
  AperturesDatabase::Instance = before;
}

TEST(ApertureProfiles, TurnsTheProfileOfAReversedFrameByHalf) {
  const Area wedge{Geom2D::Polygon(std::vector<Float2>{{0, 0}, {30, 0}, {0, 20}})};  // deep at the outer edge
  for (const bool reversed : {false, true}) {
    const TriangleMesh frame = ApertureProfiles::ConstructFrameExtrusion(wedge, {{0, 0}, {500, 500}}, 20,
                                                                         CoordinateSpace2d::XYSpace(), true, reversed);
    std::set<std::pair<int, int>> corners;  // of the left side: how far inwards, and how deep
    // The sign of the depth is dropped, so the test doesn't depend on the side to which the
    // profile is extruded.
    for (const Float3& point : frame.Points)
      if (point.X < 250) corners.emplace(std::lround(point.X), std::lround(std::abs(point.Z)));
    using Corners = decltype(corners);
    // Half a turn takes a corner (in, deep) to (20 - in, 30 - deep): (0, 0) becomes (20, 30), (0,
    // 30) becomes (20, 0) and (20, 0) becomes (0, 30).
    EXPECT_EQ(corners, (reversed ? Corners{{0, 30}, {20, 0}, {20, 30}} : Corners{{0, 0}, {0, 30}, {20, 0}}));
  }
}

}  // namespace
}  // namespace tessor
