/*
 * Draws plans through the 2D painter and checks the result in three ways: against stored pictures,
 * pixel by pixel against another drawing, or by the vertices that reach the engine. Plan supplies
 * a view with fixed scale and content, and PaintedStage paints it. The texture test replaces the
 * resource fetcher, so that the test itself decides when a download ends. The replay test at the
 * end compares a painter that has followed many random changes with one that starts afresh.
 */
#include "frontend/drawing/View2DPainter.h"

#include <gtest/gtest.h>

#include <random>

#include "catalogue/resources/IResourceFetcher.h"
#include "catalogue/resources/ResourcesProvider.h"
#include "frontend/Picture.h"
#include "frontend/drawing/CoreTexture.h"
#include "geometry/shapes/Ellipse2D.h"
#include "math/vectors/Colors.h"
#include "math/vectors/Float2Extensions.h"
#include "views/ViewStage.h"

namespace tessor {
namespace {

constexpr Float4 Dark{0.25f, 0.28f, 0.32f, 1}, Wood{0.8f, 0.65f, 0.45f, 1}, Sky{0.4f, 0.65f, 0.9f, 0.5f};
constexpr Float4 None{0, 0, 0, 0};

// A view of 640 × 480 pixels, a centimetre each.
struct Plan : ViewStage {
  Plan() {
    View->SetPixelSize({640, 480});
    View->SetShowGrid(true);
  }

  // Returns the drawable as well as adding it, so that a test can change or remove the shape
  // later.
  template <class TShape>
  Ref<UiAdapterShape<TShape>> Add(TShape shape, ZIndexHint hint) {
    const auto drawable = MakeDrawable(std::move(shape), hint);
    View->Drawing->AddItem(drawable);
    return drawable;
  }

  // The base point is in millimetres of the plan. The position says which side of the text lies on
  // that point, before the text is turned by the given degrees.
  void Label(const std::string& text, Float2 at, float degrees, BasePointPosition position, bool isEditable = false) {
    Text label;
    label.IsEditable = isEditable;
    label.TheText = text;
    label.BasePoint = at;
    label.BasePointPosition = position;
    label.Rotation = Angle::FromDegrees(degrees);
    label.Size = 15;
    label.Brush.Color = Dark;
    Add(label, ZIndexHint::Dimension);
  }

  void AddRoom() {
    // Subtracting the inner rectangle leaves a ring 150 mm thick: 500 to 650 on the left, and 5350
    // to 5500 on the right, since 650 + 4700 = 5350.
    Area walls(500, 500, 5000, 3600);
    walls.Subtract(Area(650, 650, 4700, 3300));
    Add(AreaShape(walls, {Dark}, {None, 0}), ZIndexHint::Wall);

    // A door in the lower wall, open into the room
    Add(PolygonShape({{1500, 3950}, {2400, 3950}, {2400, 4100}, {1500, 4100}}, {Colors::White}, {Dark, 1}),
        ZIndexHint::Aperture);
    // The arc's radius of 900 equals the width of the opening, 2400 - 1500, and the length of the
    // leaf drawn from the same hinge point, 3950 - 3050. Change all three together, or the door no
    // longer fits its swing.
    Pie arc({1500, 3950}, 900, {None}, {Dark, 1});
    arc.EndDegree = Angle::FromDegrees(90);
    Add(arc, ZIndexHint::Aperture);
    Add(Path({{1500, 3950}, {1500, 3050}}, {Dark, 2}), ZIndexHint::Aperture);

    // A concave block, a round region over it, an arrow and a slice
    Add(PolygonShape({{3600, 650}, {5350, 650}, {5350, 2200}, {4700, 2200}, {4700, 1300}, {3600, 1300}}, {Wood},
                     {Dark, 1}),
        ZIndexHint::Mural);
    Add(AreaShape(Area(Geom2D::Ellipse2D(3900, 900, 1200, 900)), {Sky}, {{0.1f, 0.3f, 0.7f, 1}, 3}),
        ZIndexHint::Region);
    Add(PolygonShape({{2600, 2000}, {3100, 2200}, {2600, 2400}, {2750, 2200}}, {{0.8f, 0.2f, 0.2f, 1}}, {None, 0}),
        ZIndexHint::Gizmo);
    // From -120 to 120 degrees the slice covers 240, more than half a circle, so its outline is
    // concave at the centre.
    Pie slice({4500, 3200}, 400, {Wood}, {Dark, 3});
    slice.StartDegree = Angle::FromDegrees(-120);
    slice.EndDegree = Angle::FromDegrees(120);
    Add(slice, ZIndexHint::RoomObject);

    Label("4,70 m", {3000, 680}, 0, BasePointPosition::Top);
    Label("3,30 m", {700, 2300}, -90, BasePointPosition::Top, true);
    Label("0,90 m", {1950, 3850}, 0, BasePointPosition::Bottom, true);
    Label("Größe: 15 m² Ω", {2000, 1500}, 20, BasePointPosition::Middle);
  }
};

TEST(View2DPainter, DrawsAPlan) {
  Plan plan;
  plan.AddRoom();
  ExpectPicture("view_plan.png", plan.View);
}

TEST(View2DPainter, FindsTheEditableTextUnderThePointer) {
  Plan plan;
  plan.AddRoom();
  PaintedStage stage(plan.View);
  // The text is looked up only after a picture has been painted with the same painter.
  stage.Picture();
  // Points are pixels, and a pixel is 10 mm. The label "0,90 m" hangs above (1950, 3850), that is
  // pixel (195, 385), so a point 6 pixels higher hits it. "3,30 m" starts from pixel (70, 230) and
  // is turned, so 76 hits and 110 is too far to the right.
  const std::pair<Float2, std::string> places[] = {
      {{195, 379}, "0,90 m"}, {{76, 230}, "3,30 m"}, {{76, 262}, "3,30 m"},  // turned; the pencil
      {{110, 230}, ""},       {{300, 73}, ""},  // The text at the last point is not editable.
  };
  for (const auto& [point, expected] : places) {
    const auto text = stage.Painter.TryGetClickedText(point);
    EXPECT_EQ(text ? text->Shape()->TheText : "", expected) << point.ToString();
  }
}

TEST(View2DPainter, DrawsTheSameAfterPansAndZooms) {
  Plan plan;
  plan.AddRoom();
  PaintedStage stage(plan.View);
  const auto before = stage.Picture();
  // The start is restored from this copy and not by undoing the steps, as inverse zooms and pans
  // would leave rounding errors and the pictures are compared exactly.
  const AnimatableScaleOffset start = plan.View->AnimatableScaleOffset();
  for (int i = 0; i < 10; ++i) {
    // The two factors don't cancel out: each pair of steps multiplies the zoom by 0.8 × 1.7 =
    // 1.36. The painter therefore meets a new scale and offset each time, and has to draw at each
    // of them to build up state that could spoil the last picture.
    plan.View->SetZoom(plan.View->Zoom() * (i % 2 ? 1.7f : 0.8f));
    plan.View->SetViewOffset(plan.View->ViewOffset() + Distance2::FromMM(123.4f, -56.7f));
    stage.Picture();
  }
  plan.View->SetAnimatableScaleOffset(start);
  EXPECT_TRUE(std::ranges::equal(stage.Picture()->Pixels(), before->Pixels()));
}

// In the ground's own colour, a text can't be seen unless it reaches beyond the ground.
TEST(View2DPainter, PutsTheGroundOfATextBehindAllOfIt) {
  for (const char* figure : {"12 m²", "129 sq ft"}) {
    SCOPED_TRACE(figure);
    Plan plan;
    // Grid lines would count as covered pixels below.
    plan.View->SetShowGrid(false);
    Text text;
    text.TheText = figure;
    text.BasePoint = {3000, 2000};
    text.BasePointPosition = BasePointPosition::Middle;
    text.Size = 15;
    text.Brush = text.Ground = {Dark};
    plan.Add(text, ZIndexHint::Gizmo);
    // The span below only points into the picture, so the picture needs a variable that outlives
    // the loop over its pixels.
    const auto picture = PaintedStage(plan.View).Picture();
    const std::span<const engine::Pixel> pixels = picture->Pixels();
    std::vector<Float2> covered;
    // The first pixel, in a corner far from the text, stands for the background. The index is
    // split by the view's width of 640 into column and row.
    for (std::size_t i = 0; i < pixels.size(); ++i)
      if (!(pixels[i] == pixels[0])) covered.emplace_back(float(i % 640), float(i / 640));
    // Pixel indices are inclusive: columns 10 to 12 differ by 2 but are 3 pixels wide, hence the
    // added 1.
    const Float2 size = BoundingBoxN<Float2>::FromPoints(covered).GetDimensions() + Float2(1);
    // A single dot would also fill its own bounding box, so a minimum width makes sure that the
    // ground was really drawn.
    EXPECT_GT(size.X, 30);
    // If a glyph reached beyond its ground, the box would grow by more pixels than are covered,
    // and the two numbers would differ.
    EXPECT_EQ(float(covered.size()), size.X * size.Y);
  }
}

// Textures come when the test says so.
struct TextureFetcher : IResourceFetcher {
  // Start doesn't finish anything; it only leaves a function in the fetcher that does. That
  // function holds the downloader by a plain pointer, so the downloader must still exist when it
  // is called. A later start replaces the function of an earlier one.
  struct TextureDownloader : ResourceDownloaderBase<Ref<ITexture>> {
    explicit TextureDownloader(TextureFetcher& fetcher) : Fetcher(fetcher) {}
    void Start(std::function<void()> onCompleted, ICatalogService::Failed) override {
      Fetcher.Finish = [=, this] {
        // The result is set before the completion is reported, so that whoever is told can already
        // read it.
        SetResult(New<CoreTexture>(FourColours(), true));
        onCompleted();
      };
    }
    TextureFetcher& Fetcher;
  };

  // A texture in quarters: red and green above, blue and transparent below.
  static Ref<engine::Texture> FourColours() {
    const auto texture = New<engine::Texture>(64, 64);
    const engine::Pixel colours[] = {{40, 90, 200, 255}, {0, 0, 0, 0}, {200, 40, 40, 255}, {40, 150, 60, 255}};
    const std::span<engine::Pixel> pixels = texture->Edit();
    // Row 0 is the lowest, so the first two colours form the lower half. For i = 2610, row 40
    // gives 40 / 32 * 2 = 2 and column 50 gives 50 / 32 = 1, which is colour 3, the green at the
    // upper right.
    for (int i = 0; i < 64 * 64; ++i) pixels[std::size_t(i)] = colours[i / 64 / 32 * 2 + i % 64 / 32];
    return texture;
  }

  std::string BackendServiceUrl() const override { return {}; }
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override { return New<TextureDownloader>(*this); }
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier&) override { return {}; }
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier&) override { return {}; }
  Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier&) override { return {}; }
  Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier&) override { return {}; }
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier&) override { return {}; }

  std::function<void()> Finish;  // completes the running download
};

struct ViewWithTextures : PlainView {
  using PlainView::PlainView;
  IResourcesProvider& ResourcesProvider() override { return *Provider; }
  // These three are initialised in the order of their declaration, and each needs the one before
  // it.
  const Ref<TextureFetcher> Fetcher = New<TextureFetcher>();
  const Ref<ResourceDownloadManager> Downloads = New<ResourceDownloadManager>(Fetcher);
  const Ref<IResourcesProvider> Provider = Downloads->MakeResourceProvider();
};

TEST(View2DPainter, ShowsTexturesOnceTheyHaveCome) {
  ViewStage stage;
  const auto view = MakeView<ViewWithTextures>(stage.Framework, nullptr);
  view->SetPixelSize({320, 160});
  Image image;
  image.Texture = New<SaniTextureDescriptor>("maker\\basin.png");
  for (const float degrees : {0.f, 30.f}) {
    image.Location = {800 + 50 * degrees, 800};
    image.Scale = {1000, 700};
    image.Rotation = Angle::FromDegrees(degrees);
    view->Drawing->AddItem(MakeDrawable(image, ZIndexHint::RoomObject));
  }
  PaintedStage window(view);
  const auto isWhite = [](const engine::Pixel& pixel) { return pixel == engine::Pixel{255, 255, 255, 255}; };
  // The view has no grid and the textures are still on their way, so nothing but the white
  // background may appear.
  EXPECT_TRUE(std::ranges::all_of(window.Picture()->Pixels(), isWhite));
  // Finish is empty until a download has started, and calling it then would throw
  // std::bad_function_call. So this line also proves that the texture was asked for.
  view->Fetcher->Finish();
  ExpectPicture("images.png", *window.Picture());
}

TEST(View2DPainter, DrawsABatchAsItsPartsOneByOne) {
  // At 10 mm a pixel these points fall between pixels, 1003 mm being 100.3, so the softened or
  // rounded edges have to agree as well.
  const std::vector<Float2> triangle{{1003, 1007}, {2504, 1202}, {1301, 2908}}, line{{3004, 507}, {3507, 4002}};
  Plan parts, whole;
  parts.Add(PolygonShape(triangle, {Sky}, {None, 0}), ZIndexHint::Tile);
  parts.Add(Path(line, {Dark}), ZIndexHint::Tile);
  BatchShape batch({Sky}, {Dark});
  batch.Triangles = triangle;
  batch.Lines = line;
  whole.Add(batch, ZIndexHint::Tile);
  const auto expected = PaintedStage(parts.View).Picture();
  EXPECT_TRUE(std::ranges::equal(PaintedStage(whole.View).Picture()->Pixels(), expected->Pixels()));
}

// After any history of changes, the painter must draw the same as a new painter that sees the view for the first time.
class Replay : public testing::Test {
 protected:
  // Collects the vertices of one Draw across all primitives, in drawing order. How they are split
  // into primitives is left out, so painters that batch differently still compare equal.
  std::vector<engine::Vertex> Drawn(View2DPainter& painter) {
    std::vector<engine::Vertex> drawn;
    engine::App::Current().Immediate.Observer = [&](engine::PrimitiveKind, const engine::Material&,
                                                    std::span<const engine::Vertex> vertices) {
      drawn.insert(drawn.end(), vertices.begin(), vertices.end());
    };
    painter.Draw();
    // The observer refers to the local vector, so it must be gone before this method returns.
    engine::App::Current().Immediate.Observer = {};
    return drawn;
  }

  // The painter must have been updated by the caller; only the new one is updated here. The
  // assertions return from this method alone, which is why the test wraps the call in
  // ASSERT_NO_FATAL_FAILURE.
  void ExpectDrawnAsNew(View2DPainter& painter) {
    View2DPainter other;
    other.Show(painter.View());
    other.Update();
    const auto drawn = Drawn(painter), expected = Drawn(other);
    ASSERT_EQ(drawn.size(), expected.size());
    for (std::size_t i = 0; i < drawn.size(); ++i) {
      // Positions may differ by rounding, depending on the scale at which they were first
      // computed, while colours must be equal.
      ASSERT_LT((drawn[i].Position - expected[i].Position).Length(), 0.01f);
      ASSERT_EQ(drawn[i].Colour, expected[i].Colour);
    }
  }

  engine::Stage _stage{{}};
};

TEST_F(Replay, DrawsAnyHistoryRight) {
  // The fixed seed lets a failing step be reached again by running the same build.
  std::mt19937 random(7);
  const auto any = [&](int count) { return int(random() % unsigned(count)); };
  const auto path = [&] {
    std::vector<Float2> points(std::size_t(3 + any(12)));
    for (std::size_t i = 0; i < points.size(); ++i) {
      const Angle angle = Angle::FromDegrees(360 * float(i) / float(points.size()));
      // The horizontal offset is drawn anew for each point, so outlines may cross themselves,
      // while the height stays within 1000 of 2000.
      points[i] = Float2(float(any(5000)), 2000) + Rotate(Float2(float(200 + any(800)), 0), angle);
    }
    return points;
  };

  Plan plans[2];
  View2DPainter painter;
  std::vector<Ref<UiAdapterShape<PolygonShape>>> shapes[2];
  int current = 0;
  painter.Show(plans[0].View);
  for (int step = 0; step < 400; ++step) {
    Plan& plan = plans[current];
    auto& shown = shapes[current];
    // The check for an empty list also keeps any from computing a remainder by zero.
    const std::size_t one = shown.empty() ? 0 : std::size_t(any(int(shown.size())));
    switch (any(8)) {
      // Adding has three of the eight cases and removing only one, so the plans fill up over the
      // 400 steps.
      case 0:
      case 1:
      case 2:
        shown.push_back(plan.Add(PolygonShape(path(), {Wood}, {Dark, float(any(3))}),
                                 any(2) ? ZIndexHint::Wall : ZIndexHint::Region));
        break;
      case 3:
        if (!shown.empty()) shown[one]->Change()->Path = path();
        break;
      case 4:
        if (shown.empty()) break;
        plan.View->Drawing->RemoveItem(shown[one]);
        shown.erase(shown.begin() + std::ptrdiff_t(one));
        break;
      case 5:
        plan.View->SetZoom(plan.View->Zoom() * (any(2) ? 1.25f : 0.8f));
        break;
      case 6:  // degenerates a shape, so that it has no area
        if (!shown.empty()) shown[one]->Change()->Path.resize(2);
        break;
      case 7:
        // The other plan keeps its shapes and may have changed since the painter last saw it,
        // which tests a return to a known view.
        if (any(4) == 0) painter.Show(plans[current = 1 - current].View);
        break;
    }
    // The reference plan still means the old one after a switch, so the current plan is looked up
    // again.
    plans[current].View->TransformShapes();
    // One frame in five is skipped, so that several changes pile up before the next update.
    if (any(5) == 0) continue;  // the painter misses this frame
    painter.Update();
    ASSERT_NO_FATAL_FAILURE(ExpectDrawnAsNew(painter)) << "step " << step;
  }
}

}  // namespace
}  // namespace tessor
