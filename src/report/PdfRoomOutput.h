#pragma once
#include <functional>
#include <string>

#include "engine/pdf/PdfDocument.h"
#include "math/measurements/Distance2.h"
#include "report/PictureLoader.h"

namespace tessor {

class MemoryStream;
class View2DBase;
class WallMultiView;
struct ITileCatalogService;
struct Room;

// The report of a room: its plans, and the lists of its tiles and objects.
class PdfRoomOutput {
 public:
  // Without downloads there are no pictures of tiles and objects. The watermark is the brand mark of each page.
  PdfRoomOutput(const Ref<ResourceDownloadManager>& downloads, std::string projectName, Distance2 paperSize,
                Ref<ITexture> watermark);

  // Both take a view that is laid out for paper of this size. The wall view is leafed through, a page at a time.
  void EnqueueRoomPlan(const View2DBase& planView) { AddPlan(planView); }
  void EnqueueWallPlan(WallMultiView& wallView);
  // The list of tiles and that of objects, each unless it is empty.
  void EnqueuePartList(const Room& room, const Ref<ITileCatalogService>& tiles);

  // Answers once, as soon as all pictures have come: possibly before it returns. The report may end then.
  void Compile(std::function<void(Ref<MemoryStream>)> onDone, std::function<void(const std::string&)> onError);

 private:
  void AddPlan(const View2DBase& view);
  void Add(engine::PdfPage page);

  const std::string _projectName;
  const Float2 _pageSize;  // points
  const Ref<ITexture> _watermark;
  engine::PdfDocument _document;
  PictureLoader _pictures;
};

}  // namespace tessor
