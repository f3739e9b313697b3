/*
 * Collects the plans and parts lists of a room and makes one PDF of them. The Enqueue methods read
 * the views and the room at once, start loading pictures through the shared loader, and leave
 * drawing functions in _drawings. Compile waits for the loader, runs these functions in the order
 * in which they were added, and hands over the finished stream. They refer to this object, so it
 * must stay alive and in place until then.
 */
#include "report/PdfRoomOutput.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "model/derived/RoomExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/ElementOrder.h"
#include "model/room/Room.h"
#include "model/services/ITexture.h"
#include "model/settings/Settings.h"
#include "report/PageHelper.h"
#include "report/PartList.h"
#include "report/TableBuildHelper.h"
#include "utility/Stream.h"
#include "views/output/WallMultiView.h"

namespace tessor {

namespace {

// Rounds down, so that the page doesn't get larger than the paper: 210 mm are 595.28 points and
// become 595.
float ToPoints(Distance length) {
  constexpr float MillimetresPerPoint = 0.352777f;
  return std::floor(std::trunc(length.ToMM()) / MillimetresPerPoint);
}

// The tiles on all faces, those on walls as one goes around the room. Those on the outside of a closed room were laid
// before it was closed, and aren't ordered.
std::vector<Ref<TiledSurfaceRegion>> GetTiledRegions(const Room& room) {
  const bool isClosed = RoomExtensions::IsClosed(room);
  const auto isOutside = [&](const ConstructionFace& face) {
    const auto wall = As<Wall>(face.Parent.Get());
    return isClosed && wall && &face == wall->BackFace.get();
  };
  std::vector<Ref<Construction>> elements = RoomExtensions::GetAllConstructions(room);
  // Puts the walls back in a different order over their old places. This works as long as
  // OrderWalls returns each wall exactly once; with more, other constructions would be
  // overwritten.
  std::ranges::copy(OrderWalls(room), elements.begin());  // the walls are the first ones
  std::vector<Ref<TiledSurfaceRegion>> tiled;
  for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(elements))
    if (!isOutside(*face))
      for (Ref<TiledSurfaceRegion>& region : ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*face))
        tiled.push_back(std::move(region));
  return tiled;
}

}  // namespace

PdfRoomOutput::PdfRoomOutput(const Ref<ResourceDownloadManager>& downloads, std::string projectName,
                             Distance2 paperSize, const ITexture& watermark)
    : _projectName(std::move(projectName)),
      _pageSize(ToPoints(paperSize.X), ToPoints(paperSize.Y)),
      _watermark(watermark.GetPngTexture()),
      _pictures(downloads) {}

void PdfRoomOutput::EnqueueRoomPlan(const View2DBase& planView) {
  // As a list of one, the plan gets a scale that depends on no other plan.
  AddPlans({RoomPlan::Take(planView, _pageSize, _pictures)});
}

void PdfRoomOutput::EnqueueWallPlan(WallMultiView& wallView) {
  std::vector<RoomPlan::TakenPlan> plans;
  do {
    // The plan is taken before the view moves on, so the page that shows at the call is included.
    // All plans are gathered before AddPlans, because it finds one common factor for them.
    plans.push_back(RoomPlan::Take(wallView, _pageSize, _pictures));
  } while (wallView.ShowNextPage());
  AddPlans(std::move(plans));
}

void PdfRoomOutput::EnqueuePartList(const Room& room, const Ref<ITileCatalogService>& tiles) {
  const int rowWidth = int(_pageSize.X - Settings::PdfLeftBorder.ToMM() - Settings::PdfRightBorder.ToMM());
  for (const Table& table : {TableBuildHelper::BuildTilesTable(tiles, GetTiledRegions(room), rowWidth),
                             TableBuildHelper::BuildRoomTable(room.Objects, rowWidth)}) {
    if (table.Rows.empty()) continue;
    // Loading has to start here and not in the drawing function, which runs only after the wait
    // for the pictures.
    for (const std::vector<ICell>& row : table.Rows)
      for (const ICell& cell : row)
        if (const auto* picture = std::get_if<PictureLoader::Descriptor>(&cell)) _pictures.Load(*picture);
    // The table is captured as a copy, since the one in the loop is gone when the function runs.
    _drawings.push_back([this, table] {
      for (const engine::PdfPage& page : PartList::DrawTable(table, _pageSize, _pictures)) Append(page);
    });
  }
}

void PdfRoomOutput::Compile(std::function<void(Ref<MemoryStream>)> onDone,
                            std::function<void(const std::string&)> onError) {
  _pictures.WhenAllHaveArrived([this, onDone = std::move(onDone), onError = std::move(onError)] {
    Ref<MemoryStream> pdf;
    // Covers the drawing but not onDone. An exception thrown by onDone therefore doesn't lead to a
    // call of onError as well.
    try {
      for (const std::function<void()>& draw : _drawings) draw();
      if (_drawings.empty()) Append({_pageSize.X, _pageSize.Y});  // a PDF needs a page
      pdf = New<MemoryStream>(_document.Finish());
    } catch (const std::exception& error) {
      return onError(error.what());
    }
    // Nothing may use a member after this call, because the callback may have destroyed the
    // object.
    onDone(pdf);
  });
}

// The plans get as large as the margins allow, but all by the same factor: where their views have one scale, they keep
// it on paper.
void PdfRoomOutput::AddPlans(std::vector<RoomPlan::TakenPlan> plans) {
  // A plan with nothing to show would otherwise pull the common factor down to 0 or below.
  std::erase_if(plans, [](const RoomPlan::TakenPlan& plan) { return plan.LargestScale <= 0; });
  float factor = std::numeric_limits<float>::infinity();
  // With a zoom of 0.2 for both plans and largest scales of 0.3 and 0.5, the ratios are 1.5 and
  // 2.5. The factor is 1.5, and both plans are drawn at 0.3.
  for (const RoomPlan::TakenPlan& plan : plans) factor = std::min(factor, plan.LargestScale / plan.Zoom);
  for (RoomPlan::TakenPlan& plan : plans) {
    _drawings.push_back([this, factor, plan = std::move(plan)] {
      const engine::PdfPage page(_pageSize.X, _pageSize.Y);
      RoomPlan::Draw(page, plan, factor * plan.Zoom, _pictures);
      Append(page);
    });
  }
}

void PdfRoomOutput::Append(engine::PdfPage page) {
  // The watermark comes after the contents of the page, and so lies on top of them.
  PageHelper::DrawWatermark(page, _pageSize, _watermark, _projectName);
  _document.Append(page);
}

}  // namespace tessor
