/*
 * Checks a 2D view from outside: the changes it reports per frame, the mapping between pixels,
 * plane and room, the hits under the pointer, and the grid. A test sets up a ViewStage, edits its
 * View or the view's Drawing, and calls Frame() before it reads drawn shapes or hits. The
 * randomized tests use fixed seeds and compare the view with a second, simpler model, such as a
 * copy of the shapes or a scan of the drawn polygons. Items are placed in millimetres, while the
 * shapes reported for drawing are in pixels.
 */
#include "views/base/View2DBase.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

#include "math/primitives/BoundingBoxExtensions.h"
#include "model/elements/Wall.h"
#include "model/settings/Settings.h"
#include "views/ViewStage.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/drawing/GridHelper.h"
#include "views/drawing/ViewZoomOffsetHelper.h"

namespace tessor {
namespace {

using Drawable = Ref<IUiAdapterShape>;

Drawable MakeBox(Float2 corner, Float2 size, ZIndexHint hint, std::vector<Ref<IShapeTag>> tags = {}) {
  const auto path = GetPolygon(BoundingBoxN<Float2>::FromStartAndDimensions(corner, size));
  return MakeDrawable(PolygonShape({path.begin(), path.end()}, {Colors::Blue}, {Colors::Black}), hint, std::move(tags));
}

// A stand-in for a renderer: keeps a copy of the shapes, updated from the changes that each frame of a view reports.
class Renderer {
 public:
  // Removals come first, so an id that one frame reports as both removed and new can be entered
  // again. The lists must be exact: removing an unknown id, adding a known one or changing one
  // that is not held fails the test.
  void Draw(const View2DBase& view) {
    for (const auto& shape : view.AllShapesRemoved()) EXPECT_EQ(_shapes.erase(shape->Id()), 1u);
    for (const auto& shape : view.AllNewShapes()) EXPECT_TRUE(_shapes.emplace(shape->Id(), shape).second);
    for (const auto& shape : view.AllChangedShapes()) {
      EXPECT_TRUE(_shapes.contains(shape->Id()));
      _shapes[shape->Id()] = shape;
    }
  }

  // Converts all visible shapes to pixels from scratch and compares them with the held copies,
  // which were built up from changes. A change that went unreported shows up here as an outdated
  // path or index.
  void ExpectShows(const View2DBase& view) const {
    const auto shapes = view.VisibleShapes();
    ASSERT_EQ(_shapes.size(), shapes.size());
    const auto fresh =
        ViewZoomOffsetHelper(view.ViewOffset(), view.PixelSize(), view.Zoom(), view.GridStep()).ToPixels(shapes);
    for (std::size_t i = 0; i < shapes.size(); ++i) {
      const Drawable& held = _shapes.at(shapes[i]->Id());
      EXPECT_EQ(held->ZIndex, shapes[i]->ZIndex);
      EXPECT_EQ(Describe(*held), Describe(*fresh[i]));
    }
  }

  // The hints from the lowest to the highest drawable.
  std::vector<ZIndexHint> Order() const {
    // The map sorts by ZIndex, and a failing emplace reveals two drawables that share an index.
    std::map<int, ZIndexHint> order;
    for (const auto& [id, shape] : _shapes) EXPECT_TRUE(order.emplace(shape->ZIndex, shape->ZIndexHint()).second);
    std::vector<ZIndexHint> hints;
    for (const auto& [index, hint] : order) hints.push_back(hint);
    return hints;
  }

 private:
  // Turns geometry into text so that shapes of different types compare alike. A shape of none of
  // these types gives an empty text, so for it only the index in ExpectShows counts.
  static std::string Describe(const IUiAdapterShape& shape) {
    std::string text;
    if (const auto* polygon = dynamic_cast<const PolygonShape*>(shape.Shape()))
      for (const Float2 point : polygon->Path) text += point.ToString();
    if (const auto* path = dynamic_cast<const Path*>(shape.Shape()))
      for (const Float2 point : path->Points) text += point.ToString();
    if (const auto* grid = dynamic_cast<const TheGridShape*>(shape.Shape()))
      text += Float2(grid->FirstVerticalLineOffset, grid->LinesStep).ToString();
    return text;
  }

  std::map<std::int64_t, Drawable> _shapes;
};

// The list shown mirrors the drawing and hidden holds the shapes outside it, so a shape can leave
// and come back under the same id, even within one frame.
TEST(View2DTest, ARendererThatAppliesTheChangesHoldsWhatTheViewShows) {
  ViewStage stage;
  PlainView& view = *stage.View;
  Renderer renderer;
  std::vector<Drawable> shown, hidden;
  std::mt19937 random(3);
  const auto pick = [&](int count) { return std::uniform_int_distribution(0, count - 1)(random); };
  // Needs a non-empty source, since pick(0) would ask for a number between 0 and -1; the edits
  // check that first. The shape is copied before erase invalidates the iterator.
  const auto moveOne = [&](std::vector<Drawable>& from, std::vector<Drawable>& to) {
    const auto moved = from.begin() + pick(int(from.size()));
    const Drawable shape = *moved;
    from.erase(moved);
    to.push_back(shape);
    return shape;
  };
  const std::vector<std::function<void()>> edits{
      [&] {
        hidden.push_back(MakeBox(Float2(pick(5000)), {100, 200}, ZIndexHint(1 + pick(19))));
      },
      [&] {
        const LineN<Float2> line(Float2(pick(20000)), Float2(1, 0.1f * pick(9)));
        hidden.push_back(MakeDrawable(LineShape(line, {}), ZIndexHint::SnappingLine));
      },
      [&] {
        // Adding is in the list twice, so it gets picked twice as often as removing.
        if (!hidden.empty()) view.Drawing->AddItem(moveOne(hidden, shown));
      },
      [&] {
        if (!hidden.empty()) view.Drawing->AddItem(moveOne(hidden, shown));
      },
      [&] {
        if (!shown.empty()) view.Drawing->RemoveItem(moveOne(shown, hidden));
      },
      [&] {
        if (!shown.empty()) shown[pick(int(shown.size()))]->SetZIndexHint(ZIndexHint(1 + pick(19)));
      },
      [&] {
        if (shown.empty()) return;
        if (auto* polygon = dynamic_cast<PolygonShape*>(shown[pick(int(shown.size()))]->Change()))
          polygon->Path[0] = Float2(pick(5000));
      },
      [&] { view.SetZoom(0.01f + 0.001f * pick(50)); },
      [&] { view.SetViewOffset(Distance2::FromMM(pick(3000), pick(3000))); },
      [&] { view.SetShowGrid(!view.ShowGrid()); },
      [&] { view.SetGridStep(Distance::FromMM(50 + pick(100))); },
  };
  for (int frame = 0; frame < 1000; ++frame) {
    for (int i = pick(4); i > 0; --i) edits[pick(int(edits.size()))]();
    stage.Frame();
    renderer.Draw(view);
    renderer.ExpectShows(view);
    // A failed ASSERT in ExpectShows only leaves that method, so the loop must look for failures
    // itself to stop at the first bad frame.
    ASSERT_FALSE(testing::Test::HasFailure()) << "frame " << frame;
  }
  // Smaller hint values lie higher, so from the bottom up the hints may only fall or stay equal.
  EXPECT_TRUE(std::ranges::is_sorted(renderer.Order(), std::ranges::greater()));

  stage.Frame();
  EXPECT_TRUE(view.AllNewShapes().empty() && view.AllChangedShapes().empty() && view.AllShapesRemoved().empty());
}

TEST(View2DTest, PositionsLeadThereAndBack) {
  // A wall's plane, with y down.
  const CoordinateSpace2d plane(Float3(1000, 2000, 2500), Float3(0.6f, 0.8f, 0), -Float3::UnitZ());
  ViewStage stage({}, plane);
  stage.View->SetZoom(0.05f);
  stage.View->SetViewOffset(Distance2::FromMM(-300, 120));
  // Each pixel is turned into a position and led back twice, once through the 3D room position and
  // once through the 2D position in the plane.
  for (const Float2 pixel : {Float2(0, 0), Float2(999, 0), Float2(333, 555)}) {
    const PointEventPosition there = stage.View->CalculateWorldPosition(pixel);
    const PointEventPosition back = stage.View->CalculateWorldPosition(there.WorldPosition);
    EXPECT_TRUE(back.PixelPosition.EpsilonEquals(pixel, 0.01f));
    EXPECT_TRUE(stage.View->CalculateWorldPosition(back.World2DPosition).PixelPosition.EpsilonEquals(pixel, 0.01f));
  }
  EXPECT_TRUE(
      stage.View->CalculateWorldPosition(Float2(0, 0)).World2DPosition.ToMM().EpsilonEquals({-300, 120}, 0.01f));
}

TEST(View2DTest, FindsWhatLiesUnderThePointerTheTopmostLast) {
  ViewStage stage;
  const auto wall = New<Wall>(), other = New<Wall>();
  const Distance tolerance = Distance::FromMM(1);  // on the screen, so 38 mm in the room
  const auto pickable = [&](const Ref<Wall>& item) { return New<PickableShapeTag>(item, tolerance); };
  const Drawable above = MakeBox({0, 0}, {1000, 1000}, ZIndexHint::Aperture, {pickable(wall)});
  const Drawable below = MakeBox({0, 0}, {2000, 2000}, ZIndexHint::Wall, {pickable(other)});
  const Drawable gizmo = MakeBox({0, 0}, {500, 500}, ZIndexHint::Gizmo, {New<HitTestableShapeTag>(tolerance)});
  // The boxes are not added in the expected order, so the order of the hits has to come from the
  // hints. The last box has no tag and must not be hit, although it covers all tested points.
  stage.View->Drawing->AddItems({above, below, gizmo, MakeBox({0, 0}, {5000, 5000}, ZIndexHint::Dimension)});
  stage.Frame();

  const auto hitsAt = [&](float x) {
    stage.View->UpdateHitTest(stage.View->CalculateWorldPosition(Distance2::FromMM(x, 400)));
    std::vector<Drawable> shapes;
    for (const auto& hit : stage.View->HitTestResults2D) shapes.push_back(hit.Shape);
    return shapes;
  };
  // At x = 400 all three tagged boxes contain the point. At 1030 the box of the first wall ends 30
  // mm away, within the tolerance of 38 mm, but the gizmo ends 530 mm away. At 1060 the distance
  // of 60 mm leaves only the largest tagged box.
  EXPECT_EQ(hitsAt(400), (std::vector{below, above, gizmo}));
  EXPECT_EQ(stage.View->HitTestResults2D[0].DatamodelItem, other);
  EXPECT_FALSE(stage.View->HitTestResults2D[2].HasItem());
  EXPECT_EQ(hitsAt(1030), (std::vector{below, above}));
  EXPECT_EQ(hitsAt(1060), (std::vector{below}));
}

// Whether a renderer fills this pixel: a ray from there crosses the outline an odd number of times.
bool IsFilled(const std::vector<Float2>& path, Float2 pixel) {
  bool isInside = false;
  for (std::size_t i = 0; i < path.size(); ++i) {
    const Float2 a = path[i], b = path[(i + 1) % path.size()];
    // The comparisons of Y differ only for an edge that passes the pixel's height, so a horizontal
    // edge is skipped before it could cause a division by zero. For a square from (0, 0) to (10,
    // 10) and the pixel (5, 5), the right side crosses at 10 and toggles, the left side at 0 does
    // not, and the pixel counts as inside.
    if ((a.Y > pixel.Y) != (b.Y > pixel.Y) && pixel.X < a.X + (pixel.Y - a.Y) / (b.Y - a.Y) * (b.X - a.X))
      isInside = !isInside;
  }
  return isInside;
}

TEST(View2DTest, ThePointerFindsWhatIsDrawnAtItsPixel) {
  ViewStage stage;
  std::mt19937 random(5);
  const auto between = [&](float min, float max) { return std::uniform_real_distribution(min, max)(random); };
  for (int i = 0; i < 60; ++i) {
    const Float2 corner(between(0, 9000), between(0, 7000));
    const auto next = [&] { return corner + Float2(between(-2000, 2000), between(-2000, 2000)); };
    const PolygonShape triangle({corner, next(), next()}, {Colors::Blue}, {Colors::Black});
    stage.View->Drawing->AddItem(
        MakeDrawable(triangle, ZIndexHint(1 + random() % 19), {New<HitTestableShapeTag>(Distance::Zero)}));
  }
  for (const float zoom : {0.01f, 0.03f, 0.2f}) {
    stage.View->SetZoom(zoom);
    stage.View->SetViewOffset(Distance2::FromMM(between(0, 2000), between(0, 2000)));
    stage.Frame();
    auto picture = stage.View->AllNewShapes();
    // The triangles are new only in the first frame; after a later change of zoom and offset they
    // are reported as changed.
    if (picture.empty()) picture = stage.View->AllChangedShapes();
    ASSERT_EQ(picture.size(), 60u);
    // The highest index goes first, so that find_if stops at the topmost polygon filling the
    // pixel.
    std::ranges::sort(picture, std::ranges::greater(), &IUiAdapterShape::ZIndex);

    int differences = 0;
    for (float x = 0.5f; x < 1000; x += 20) {
      for (float y = 0.5f; y < 800; y += 20) {
        const auto seen = std::ranges::find_if(picture, [&](const Drawable& shape) {
          return IsFilled(dynamic_cast<const PolygonShape&>(*shape->Shape()).Path, {x, y});
        });
        stage.View->UpdateHitTest(stage.View->CalculateWorldPosition(Float2(x, y)));
        const auto& hits = stage.View->HitTestResults2D;
        const std::int64_t hit = hits.empty() ? -1 : hits.back().Shape->Id();
        differences += hit != (seen == picture.end() ? -1 : (*seen)->Id());
      }
    }
    EXPECT_LE(differences, 2) << "pixels on an edge may go either way; zoom " << zoom;
  }
}

TEST(GridTest, StandsAtMultiplesOfItsStepWithEveryTenthLineBig) {
  for (const float step : {100.f, 101.6f, 25.f}) {
    for (const float start : {-12345.f, -1000.f, 0.f, 150.f, 20003.2f}) {
      const BoundingBoxN<Float2> box({start, -start}, {start + 4000, 3000 - start});
      int counts[2] = {0, 0};
      for (const GridLine& line : GridHelper::MakeGridLines(box, Distance::FromMM(step))) {
        const float at = line.IsVertical ? line.Line.Start.X : line.Line.Start.Y;
        // Lines are numbered from the origin of the plane, not from the edge of the box. With step
        // 100 and start 150, the first vertical line is at 200, number 2 and secondary; the one at
        // 1000 is number 10 and big.
        const long number = std::lround(at / step);
        EXPECT_NEAR(at, number * double(step), 0.01);
        EXPECT_EQ(line.Secondary, number % 10 != 0) << at;
        EXPECT_TRUE(box.GrowBy(0.01f).Contains(line.Line.Start));
        ++counts[line.IsVertical];
      }
      EXPECT_NEAR(counts[1], 4000 / step, 1);
      EXPECT_NEAR(counts[0], 3000 / step, 1);
    }
  }
}

TEST(GridTest, IsDrawnWhereItSnaps) {
  ViewStage stage;
  stage.View->SetViewOffset(Distance2::FromMM(-1234, 777));
  stage.View->SetShowGrid(true);
  stage.Frame();
  ASSERT_EQ(stage.View->AllNewShapes().size(), 1u);
  const auto& grid = dynamic_cast<const TheGridShape&>(*stage.View->AllNewShapes()[0]->Shape());

  const BoundingBoxN<Float2> shown(stage.View->ViewOffset().ToMM(),
                                   stage.View->CalculateWorldPosition(Float2(1000, 800)).World2DPosition.ToMM());
  int horizontal = 0, vertical = 0;
  for (const GridLine& line : GridHelper::MakeGridLines(shown, stage.View->GridStep())) {
    const Float2 pixel = stage.View->CalculateWorldPosition(Distance2::FromMM(line.Line.Start)).PixelPosition;
    // Each direction has its own counter, which matches the drawn index only while the lines of
    // that direction come in ascending order.
    const int index = line.IsVertical ? vertical++ : horizontal++;
    const int bigOffset = line.IsVertical ? grid.VerticalBigLineOffset : grid.HorizontalBigLineOffset;
    const float first = line.IsVertical ? grid.FirstVerticalLineOffset : grid.FirstHorizontalLineOffset;
    EXPECT_NEAR(first + index * grid.LinesStep, line.IsVertical ? pixel.X : pixel.Y, 0.01);
    // The offset is the index of one big line, and the others lie whole multiples away on both
    // sides; the remainder is 0 for negative multiples too.
    EXPECT_EQ((index - bigOffset) % Settings::BigGridLineEvery != 0, line.Secondary);
  }
  EXPECT_EQ(grid.VerticalLines, vertical);
  EXPECT_EQ(grid.HorizontalLines, horizontal);
}

TEST(GridTest, ShowsOnlyItsBigLinesFromAfar) {
  ViewStage stage;
  stage.View->SetShowGrid(true);
  stage.View->SetZoom(1e-7f);
  stage.Frame();
  const auto& grid = dynamic_cast<const TheGridShape&>(*stage.View->AllNewShapes().at(0)->Shape());
  // At this zoom the lines of the normal step would merge, so the drawn step has to be coarser,
  // between 3 and 30 pixels.
  EXPECT_GE(grid.LinesStep, 3);
  EXPECT_LE(grid.LinesStep, 30);
  // Lines every 100 mm across 1e9 mm would make ten million in each direction, so the number has
  // to be limited for such a box.
  EXPECT_LE(GridHelper::MakeGridLines({{0, 0}, {1e9f, 1e9f}}, Distance::FromCM(10)).size(), 20'000u);
}

TEST(View2DFraming, StaysWhereItIsForAFrameThatIsNotFinite) {
  ViewStage stage;
  stage.View->SetWorkArea({{0, 0}, {1000, 800}});
  const float zoom = stage.View->Zoom();
  const Distance2 offset = stage.View->ViewOffset();
  // Neither value may reach the zoom or the offset, because later positions are computed from
  // them; hence the exact comparisons below.
  for (const float y : {NAN, INFINITY})
    ZoomOffsetHelper::FrameSelection(*stage.View, {Distance2::Zero, Distance2::FromMM(1000, y)}, false);
  EXPECT_EQ(stage.View->Zoom(), zoom);
  EXPECT_EQ(stage.View->ViewOffset(), offset);
}

}  // namespace
}  // namespace tessor
