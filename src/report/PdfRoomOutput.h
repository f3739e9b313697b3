#pragma once
#include <functional>
#include <string>

#include "engine/pdf/PdfDocument.h"
#include "math/measurements/Distance2.h"
#include "report/PictureLoader.h"

namespace tessor {

class MemoryStream;
class View2DBase;
struct ITileCatalogService;
struct Room;

// The report of a room: its plans, and the lists of its tiles and objects.
class PdfRoomOutput {
 public:
  // Without downloads there are no pictures of tiles and objects. The watermark is the brand mark of each page.
  PdfRoomOutput(const Ref<ResourceDownloadManager>& downloads, std::string projectName, Distance2 paperSize,
                Ref<ITexture> watermark);

  // A view that is ready for paper of this size.
  void AddPlan(const View2DBase& view);
  // Only those in which there is something.
  void AddPartLists(const Room& room, const Ref<ITileCatalogService>& tiles);

  // Answers once, as soon as all pictures have come: possibly before it returns. The report may end then.
  void Compile(std::function<void(Ref<MemoryStream>)> onDone, std::function<void(const std::string&)> onError);

 private:
  void Add(engine::PdfPage page);

  const std::string _projectName;
  const Float2 _pageSize;  // points
  const Ref<ITexture> _watermark;
  engine::PdfDocument _document;
  PictureLoader _pictures;
};

}  // namespace tessor
