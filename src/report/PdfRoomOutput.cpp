#include "report/PdfRoomOutput.h"

#include <cmath>

#include "model/derived/RoomExtensions.h"
#include "model/room/Room.h"
#include "model/services/ITexture.h"
#include "model/settings/Settings.h"
#include "report/PageHelper.h"
#include "report/PartList.h"
#include "report/RoomPlan.h"
#include "report/TableBuildHelper.h"
#include "utility/Stream.h"
#include "views/output/WallMultiView.h"

namespace tessor {

namespace {

float ToPoints(Distance length) {
  constexpr float MillimetresPerPoint = 0.352777f;
  return std::floor(std::trunc(length.ToMM()) / MillimetresPerPoint);
}

std::vector<Ref<TiledSurfaceRegion>> GetTiledRegions(const Room& room) {
  std::vector<Ref<TiledSurfaceRegion>> tiled;
  for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room)))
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

void PdfRoomOutput::EnqueueWallPlan(WallMultiView& wallView) {
  do {
    AddPlan(wallView);
  } while (wallView.ShowNextPage());
}

void PdfRoomOutput::EnqueuePartList(const Room& room, const Ref<ITileCatalogService>& tiles) {
  const int rowWidth = int(_pageSize.X - Settings::PdfLeftBorder.ToMM() - Settings::PdfRightBorder.ToMM());
  for (const Table& table : {TableBuildHelper::BuildTilesTable(tiles, GetTiledRegions(room), rowWidth),
                             TableBuildHelper::BuildRoomTable(room.Objects, rowWidth)}) {
    if (table.Rows.empty()) continue;
    for (const engine::PdfPage& page : PartList::DrawTable(table, _pageSize, _pictures)) Add(page);
  }
}

void PdfRoomOutput::Compile(std::function<void(Ref<MemoryStream>)> onDone,
                            std::function<void(const std::string&)> onError) {
  _pictures.WhenAllAreDrawn([this, onDone = std::move(onDone), onError = std::move(onError)] {
    Ref<MemoryStream> pdf;
    try {
      pdf = New<MemoryStream>(_document.Finish());
    } catch (const std::exception& error) {
      return onError(error.what());
    }
    onDone(pdf);
  });
}

void PdfRoomOutput::AddPlan(const View2DBase& view) {
  const engine::PdfPage page(_pageSize.X, _pageSize.Y);
  RoomPlan::DrawRoom(page, _pageSize, view, _pictures);
  Add(page);
}

// Copies of a PdfPage share their content, so pictures that arrive after this call still get onto the page.
void PdfRoomOutput::Add(engine::PdfPage page) {
  PageHelper::DrawWatermark(page, _pageSize, _watermark, _projectName);
  _document.Append(page);
}

}  // namespace tessor
