/*
 * Compiles reports into PDF bytes and checks these with command line tools: the text of the pages,
 * the page size, the stored images and the colours of the rendered page. A test fills the room or
 * a view, enqueues a part list or plan, and calls Compile, which keeps the result in Pdf for the
 * reading functions. Where pictures are needed, SlowPictures holds the download open, so the
 * result arrives only after the test has called Finish for the last one.
 */
#include "report/PdfRoomOutput.h"

#include <gtest/gtest.h>

#include "ReadPdf.h"
#include "catalogue/NoResources.h"
#include "catalogue/resources/ResourceDownloadManager.h"
#include "geometry/TextureDescriptors.h"
#include "model/AddWalls.h"
#include "model/UseTextsOf.h"
#include "model/catalogue/CatalogItems.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/RoomObject.h"
#include "model/elements/SurfaceRegion.h"
#include "model/products/Grout.h"
#include "model/products/Tile.h"
#include "model/room/Room.h"
#include "model/services/ITexture.h"
#include "model/settings/Settings.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "utility/Base64.h"
#include "utility/Text.h"
#include "views/ViewStage.h"

namespace tessor {
namespace {

// Counts how often its content is asked for, which shows whether a picture is reused. The counter
// is mutable because GetPngTexture is const.
struct Png : ITexture {
  explicit Png(Bytes content) : Content(std::move(content)) {}
  Float2 Size() const override { return {8, 1}; }
  Bytes GetPngTexture() const override {
    Encodings++;
    return Content;
  }
  const Bytes Content;
  mutable int Encodings = 0;
};

// A texture with a red and a blue half.
Ref<Png> RedAndBlue() {
  const auto png = BytesFromBase64String(
      "iVBORw0KGgoAAAANSUhEUgAAAAgAAAABCAIAAABsYngUAAAAEElEQVR4nGP4z8AAR0jM/wBjtQf5FDja9QAAAABJRU5ErkJggg==");
  return New<Png>(Bytes(png.begin(), png.end()));
}

// A fetcher whose pictures arrive, or fail, when the test says so.
struct SlowPictures : NoResources {
  struct Downloader : ResourceDownloaderBase<Ref<ITexture>> {
    explicit Downloader(SlowPictures& pictures) : Pictures(pictures) {}
    // Completes nothing by itself but leaves a function in Answer. There is one such place for all
    // downloads, so the tests rely on them running one after another.
    void Start(std::function<void()> onCompleted, ICatalogService::Failed onError) override {
      Pictures.Answer = [this, onCompleted, onError](const Ref<ITexture>& picture) {
        // A null picture stands for a failed download: the error is reported and no result is set.
        // Otherwise the result is stored first, so that it is there when onCompleted runs.
        if (!picture) return onError(DataRetrievalException(0, "offline", "", ""));
        SetResult(picture);
        onCompleted();
      };
    }
    SlowPictures& Pictures;
  };
  NoResources::Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override {
    return New<Downloader>(*this);
  }
  // Answer is emptied before it is called, because the call can start the next download, which
  // stores its own function there. Clearing it afterwards would wipe that one out. Without a
  // running download the empty function throws std::bad_function_call.
  void Finish(const Ref<ITexture>& picture) { std::exchange(Answer, {})(picture); }

  std::function<void(Ref<ITexture>)> Answer;  // completes the running download
};

// Red and blue contain zero bytes, at which a plain C string would end, so their length is given.
const std::string PaperWhite = "\xFF\xFF\xFF", PaperRed("\xFF\0\0", 3), PaperBlue("\0\0\xFF", 3);

struct Report : testing::Test {
  Report() { UseTextsOf("English"); }

  // The objects share three ids but have order numbers of their own: a count of 6 gives the ids 0,
  // 1, 2, 0, 1, 2 and the numbers N1 to N6.
  void Furnish(int count) {
    for (int i = 0; i < count; i++) {
      const auto data = New<RoomObjectData>();
      const auto metadata = New<RoomObjectData::SaniMetadata>();
      metadata->ObjectID = std::to_string(i % 3);
      metadata->OrderNumber = "N" + std::to_string(i + 1);
      data->Metadata = metadata;
      Room.Objects.push_back(New<RoomObject>(data));
    }
  }
  Ref<PdfRoomOutput> Make(const Ref<ResourceDownloadManager>& downloads = {}) {
    return New<PdfRoomOutput>(downloads, "My bath", Distance2::FromMM(297, 210), *RedAndBlue());
  }
  // With downloads pending, the callback runs only later, during Finish. Tests that wait for
  // pictures therefore look at Answers before they read Pdf.
  void Compile(PdfRoomOutput& report) {
    report.Compile(
        [this](const Ref<MemoryStream>& pdf) {
          Answers++;
          Pdf = pdf->Content;
        },
        [](const std::string& error) { ADD_FAILURE() << error; });
  }
  // Renders the first page and returns a function that gives the colour at a point.
  auto RenderFirstPage() const {
    // At 72 dpi one pixel is one point of the page, so tests can give places in points. Smoothing
    // is off so that edges do not mix colours.
    const std::string ppm = ReadPdf(Pdf, "pdftoppm -r 72 -aa no -aaVector no");
    int start = 0, width = 0, height = 0;
    // The %n stores how many characters were read and does not count as a result, hence 2. One
    // whitespace byte follows the header, then three bytes per pixel, row by row from the top.
    EXPECT_EQ(std::sscanf(ppm.c_str(), "P6 %d %d 255%n", &width, &height, &start), 2);
    return [=](int x, int y) { return ppm.substr(std::size_t(start + 1 + 3 * (y * width + x)), 3); };
  }

  // The type is qualified because the member has the same name.
  tessor::Room Room{Distance::FromMM(2500)};
  Bytes Pdf;
  int Answers = 0;
};

TEST_F(Report, PartsLongListsIntoPages) {
  Furnish(18);  // with the total price, one row more than a page holds
  const auto report = Make();
  report->EnqueuePartList(Room, {});
  Compile(*report);
  const std::vector<std::string> pages = ReadPages(Pdf);
  ASSERT_EQ(pages.size(), 2u);
  for (const std::string& page : pages)
    for (const char* text : {"My bath", "Order no."}) EXPECT_NE(page.find(text), page.npos) << text << " in " << page;
  // The 18 objects fill the first page, so the total is the only row left for the second.
  EXPECT_NE(pages[0].find("N18"), std::string::npos);
  EXPECT_EQ(pages[0].find("Total"), std::string::npos);
  EXPECT_NE(pages[1].find("Total"), std::string::npos);
  // 297 × 210 mm are 841.89 × 595.28 points, of which the whole points are kept.
  EXPECT_NE(ReadPdf(Pdf, "pdfinfo").find("841 x 595 pts"), std::string::npos);
}

// A wall that was drawn last, in place of a deleted one, is the last in the room's list.
TEST_F(Report, ListsTheTilesOfTheWallsAroundTheRoom) {
  std::vector<Ref<Wall>> walls = AddWalls(Room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  for (std::size_t i = 0; i < walls.size(); i++) {
    const auto metadata = New<Tile::TileMetadata>();
    // Each wall gets a tile number of its own, so the places of the numbers on the page show the
    // order of the walls.
    metadata->ObjectID = metadata->OrderNumber = "T" + std::to_string(i);
    const auto tile = New<Tile>(Tile{metadata, Distance::FromMM(100), Distance::FromMM(100)});
    const auto tiles =
        New<TiledSurfaceRegion>(Area(0, 0, 1000, 1000), AffineTransform(),
                                New<SimpleTilingSchema>(tile, Distance::Zero, Distance::Zero), New<Grout>());
    tiles->FinalArea = tiles->OriginalArea;
    walls[i]->FrontFace->BackgroundRegion = tiles;
  }
  // The list now holds the walls 0, 3, 2, 1, yet the report has to follow the outline: T0, T1, T2,
  // T3.
  std::swap(Room.Walls[1], Room.Walls[3]);
  const auto report = Make();
  report->EnqueuePartList(Room, {});
  Compile(*report);
  const std::string page = ReadPages(Pdf).at(0);
  std::vector<std::size_t> places;
  for (const char* tile : {"T0", "T1", "T2", "T3"}) places.push_back(page.find(tile));
  EXPECT_TRUE(std::ranges::is_sorted(places)) << page;
}

TEST_F(Report, WaitsForItsPicturesAndLeavesOutTheOnesThatFail) {
  const auto pictures = New<SlowPictures>();
  const auto downloads = New<ResourceDownloadManager>(pictures);
  Furnish(6);  // of three kinds, two each
  const auto report = Make(downloads);
  report->EnqueuePartList(Room, {});
  Compile(*report);
  // The six objects need three downloads. The first fails, the second delivers bytes that are no
  // PNG, and only the third is usable. The report must not be answered before the last has ended.
  pictures->Finish(nullptr);
  pictures->Finish(New<Png>(Bytes{1, 2, 3}));
  EXPECT_EQ(Answers, 0);
  const Ref<Png> last = RedAndBlue();
  pictures->Finish(last);
  EXPECT_EQ(Answers, 1);
  // Two objects show this picture, but it is encoded only once.
  EXPECT_EQ(last->Encodings, 1);
  // The brand mark and the last picture are the same file, which is stored once and drawn three times.
  const std::string images = ReadPdf(Pdf, "pdfimages -list");
  // The tool prints two heading lines and then one line for each drawn image: the brand mark and
  // two objects.
  EXPECT_EQ(std::ranges::count(images, '\n'), 2 + 3) << images;
}

TEST_F(Report, FitsAPlanIntoThePage) {
  ViewStage stage;
  const auto draw = [&](auto shape, ZIndexHint hint) {
    stage.View->Drawing->AddItem(MakeDrawable(std::move(shape), hint));
  };
  Text text;
  text.TheText = "over it";
  text.Size = 20;
  text.BasePoint = {500, 250};
  text.BasePointPosition = BasePointPosition::Middle;
  // The items are added from the top one down, so the plan comes out right only if the hints
  // decide what covers what.
  draw(text, ZIndexHint::Gizmo);
  Area frame(0, 0, 1000, 500);
  frame.Subtract(Area(250, 100, 500, 300));
  draw(AreaShape(frame, {Colors::Blue}, {Colors::Blue}), ZIndexHint::Region);
  draw(PolygonShape({{0, 0}, {1000, 0}, {1000, 500}, {0, 500}}, {Colors::Red}, {Colors::Red}), ZIndexHint::Wall);

  const TemporaryDpi density(40);
  const auto report = Make();
  report->EnqueueRoomPlan(*stage.View);
  Compile(*report);
  EXPECT_NE(ReadPages(Pdf).at(0).find("over it"), std::string::npos);

  // 1000 mm are 715 points wide, from 63 to 778, and 357.5 points are in the middle of the height.
  const auto colourAt = RenderFirstPage();
  EXPECT_EQ(colourAt(60, 297), PaperWhite);
  EXPECT_EQ(colourAt(66, 297), PaperBlue);
  EXPECT_EQ(colourAt(775, 297), PaperBlue);
  EXPECT_EQ(colourAt(781, 297), PaperWhite);
  // The plan's upper edge is at 297.5 − 178.75 = 118.75 points, between these two rows.
  EXPECT_EQ(colourAt(420, 115), PaperWhite);
  EXPECT_EQ(colourAt(420, 122), PaperBlue);
  // This point is (300 − 63) / 0.715 ≈ 331 mm from the left and (200 − 118.75) / 0.715 ≈ 114 mm
  // from the top, just inside the hole, which begins at 250 and 100 mm.
  EXPECT_EQ(colourAt(300, 200), PaperRed);  // through the hole
}

TEST_F(Report, PutsAPictureThatArrivesLateInItsPlace) {
  const auto pictures = New<SlowPictures>();
  ViewStage stage;
  Image red;
  red.Location = {500, 250};
  red.Scale = {1000, 500};
  red.Texture = New<SaniTextureDescriptor>("basin");
  stage.View->Drawing->AddItem(MakeDrawable(red, ZIndexHint::RoomObject));
  // The wall needs no download. If the picture were simply drawn on arrival, it would cover the
  // wall and the point below, about 192 mm from the left, would be red.
  stage.View->Drawing->AddItem(MakeDrawable(AreaShape(Area(0, 0, 500, 500), {Colors::Blue}, {}), ZIndexHint::Wall));
  const TemporaryDpi density(40);
  const auto report = Make(New<ResourceDownloadManager>(pictures));
  report->EnqueueRoomPlan(*stage.View);
  Compile(*report);
  EXPECT_EQ(Answers, 0);
  pictures->Finish(RedAndBlue());
  const auto colourAt = RenderFirstPage();
  EXPECT_EQ(colourAt(200, 297), PaperBlue);  // the wall lies over the picture's red half
}

TEST_F(Report, ShowsTheBathInItsCasingAndTheDoorInItsPartition) {
  // Both kinds of object are added before the mural that surrounds them and must still be seen in
  // front of it. The point at 100 is about 52 mm from the left, where there is only the mural; the
  // one at 420 is in the middle.
  for (const ZIndexHint inMural : {ZIndexHint::RoomObject, ZIndexHint::Aperture}) {
    ViewStage stage;
    stage.View->Drawing->AddItem(MakeDrawable(AreaShape(Area(250, 100, 500, 300), {Colors::Red}, {}), inMural));
    stage.View->Drawing->AddItem(MakeDrawable(AreaShape(Area(0, 0, 1000, 500), {Colors::Blue}, {}), ZIndexHint::Mural));
    const TemporaryDpi density(40);
    const auto report = Make();
    report->EnqueueRoomPlan(*stage.View);
    Compile(*report);
    const auto colourAt = RenderFirstPage();
    EXPECT_EQ(colourAt(100, 297), PaperBlue);
    EXPECT_EQ(colourAt(420, 297), PaperRed);
  }
}

TEST_F(Report, ShowsTheBasinOnItsUnitThoughItWasPlacedFirst) {
  ViewStage stage;
  // Both shapes get the same hint, so only the height can tell which is above: 850 mm covers 360
  // mm in spite of the order.
  const auto place = [&](const Area& outline, Float4 colour, Distance height) {
    const auto shape = MakeDrawable(AreaShape(outline, {colour}, {}), ZIndexHint::RoomObject);
    shape->SetHeight(height);
    stage.View->Drawing->AddItem(shape);
  };
  place(Area(250, 100, 500, 300), Colors::Red, Distance::FromMM(850));
  place(Area(0, 0, 1000, 500), Colors::Blue, Distance::FromMM(360));
  const TemporaryDpi density(40);
  const auto report = Make();
  report->EnqueueRoomPlan(*stage.View);
  Compile(*report);
  EXPECT_EQ(RenderFirstPage()(420, 297), PaperRed);
}

}  // namespace
}  // namespace tessor
