#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/pdf/PdfDocument.h"
#include "math/measurements/Distance2.h"
#include "report/PictureLoader.h"
#include "report/RoomPlan.h"

namespace tessor {

class MemoryStream;
class View2DBase;
class WallMultiView;
struct ITexture;
struct ITileCatalogService;
struct Room;

// The report of a room: its plans, and the lists of its tiles and objects.
class PdfRoomOutput {
 public:
  // With a null `downloads` the report has no pictures of tiles and objects. `watermark` is the brand image on each
  // page.
  PdfRoomOutput(const Ref<ResourceDownloadManager>& downloads, std::string projectName, Distance2 paperSize,
                const ITexture& watermark);

  // Both take a view that is laid out for the report's paper size. EnqueueWallPlan steps the view through all its
  // pages.
  void EnqueueRoomPlan(const View2DBase& planView);
  void EnqueueWallPlan(WallMultiView& wallView);
  // Adds the list of tiles and the list of objects. An empty list is left out.
  void EnqueuePartList(const Room& room, const Ref<ITileCatalogService>& tiles);

  // Finishes the PDF once all pictures have arrived, and calls one of the two callbacks, possibly before returning. The
  // callback may destroy this object.
  void Compile(std::function<void(Ref<MemoryStream>)> onDone, std::function<void(const std::string&)> onError);

 private:
  void AddPlans(std::vector<RoomPlan::TakenPlan> plans);
  void Append(engine::PdfPage page);

  const std::string _projectName;
  const Float2 _pageSize;  // points
  const engine::PdfPicture _watermark;
  engine::PdfDocument _document;
  PictureLoader _pictures;
  std::vector<std::function<void()>> _drawings;  // append the enqueued pages, once their pictures have arrived
};

}  // namespace tessor
