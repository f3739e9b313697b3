/*
 * Packs the door handles into one container, and the doors and windows into another. PackHandles
 * comes first and also returns the handles as a catalogue service, which has to be installed as
 * AperturesDatabase::Instance before any opening is loaded or built. Each opening's XML is then
 * stored as text and parsed for its name and for the model in its preview. The service is removed
 * again once the container is written.
 */
#include <algorithm>
#include <fstream>
#include <iterator>

#include "Container.h"
#include "Models.h"
#include "Packers.h"
#include "Source.h"
#include "catalogue/protocol/ApertureProtocol.pb.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "geometry/RenderGeometry.h"
#include "model/catalogue/AperturesDatabase.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/products/ApertureSerializer.h"
#include "utility/Errors.h"
#include "utility/Text.h"
#include "views/3d/presentation/Aperture3dBuilder.h"

namespace tessor {
namespace {

// A catalogue service that only supplies the door handles packed so far, for building the doors. It lists no items.
struct PackedHandles : IApertureCatalogService {
  // An id that has not been packed gives a null reference, not an exception.
  Ref<const HandleItem> GetHandle(int id) override {
    return Handles.contains(id) ? New<HandleItem>(id, Handles.at(id)) : Ref<const HandleItem>();
  }
  Ref<const ApertureInfo> GetItem(const std::string&, const std::string&) override { return {}; }
  // The list and preview requests answer before they return, with an empty result, so a caller
  // that waits for onDone is not left hanging.
  void GetRootNodesList(Done<RootNodes> onDone, Failed) override { onDone({}); }
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode>, Done<ChildNodes> onDone, Failed) override { onDone({}); }
  void GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode>, Done<Items> onDone,
                   Failed) override {
    onDone({});
  }
  void GetPreview(Ref<const IPrevievableItem>, int, Done<Ref<ITexture>> onDone, Failed) override { onDone({}); }

  std::map<int, HandleGeometry> Handles;
};

Ref<PackedHandles> PackHandles(const Job& job, const Looks& looks) {
  const auto handles = New<PackedHandles>();
  Container container;
  const Source file = Source::Read(job.Sources / "handles.json");
  for (const Source& handle : file.List("handles")) {
    const std::vector<Solid> model = ReadModel(handle, looks);
    webprotocol::FullSaniObjectData message;
    *message.mutable_sanigeometrydata() = ToMessage(model, "handles");
    AddConnections(*message.mutable_saniobjectdata(), handle, BoundsOf(model).Minimum);
    container.Add("data/" + handle.Text("id") + ".bdata", message);
    // The handle is encoded and read back with the planner's own reader, so the doors are built
    // from the same data that the container holds.
    handles->Handles[int(handle.Number("id"))] = ProtobufHelper::ReadHandleGeometry(EncodeMessage(message), 1);
  }
  file.RequireAllRead();
  container.Write(job, "handles.qpx");
  return handles;
}

std::string ReadText(const std::filesystem::path& file) {
  // The file is read unparsed, since the same text goes both to the loader and into the container.
  std::ifstream stream(file);
  if (!stream) throw IoError("\"" + file.string() + "\" can't be read.");
  return {std::istreambuf_iterator<char>(stream), {}};
}

// The solids of a door or window as it stands in a wall, seen from the room. Each material's preset names its entry in
// `looks`.
std::vector<Solid> BuildModel(Ref<const ConstructiveAperture> construction, const Looks& looks) {
  Aperture aperture(construction);
  aperture.Scale = construction->BaseScale;
  aperture.FrontHalf->FrontFace = New<ConstructionFace>(*aperture.FrontHalf, false);
  // The origin is at the opening's upper edge, with y running down and x to the right. For a
  // height of 2000 it lies at z = 2000, and y = 2000 is the floor.
  aperture.SetFrontHalfCoordinateSpace(
      {Float3(0, 0, construction->BaseHeight().ToMM()), -Float3::UnitZ(), Float3::UnitX()});
  std::vector<Solid> model;
  Aperture3dBuilder::MakeAperture(aperture)->Visit([&](const MaterialObject& part) {
    const std::string preset = part.Material->String["preset"];
    // Looks are searched by their preset and not by the id that is the map's key. If several share
    // a preset, the first by id is taken.
    const auto look = std::ranges::find(looks, preset, [](const auto& entry) { return entry.second.Preset; });
    if (look == looks.end()) throw FormatError("No look has the preset \"" + preset + "\".");
    // Empty meshes are left out only here, so even a part without triangles needs a look with its
    // preset.
    if (!part.Mesh.IsEmpty()) model.push_back({part.Mesh, look->second});
  });
  return model;
}

}  // namespace

void PackOpenings(const Job& job, const Looks& looks) {
  // From here on the doors find their handles through this instance, so it must be set before the
  // loop below.
  AperturesDatabase::Instance = PackHandles(job, looks);

  const Source maker = Source::Read(job.Sources / "openings/list.json");
  const std::string folder = "data/" + maker.Text("id") + "/";
  Container container;
  webprotocol::VendorCollection vendors;
  AddVendor(vendors, maker);
  container.Add("vendor.bdata", vendors.vendors(0));
  AddSeriesList(container, maker, folder);
  for (const Source& series : maker.List("series")) {
    webprotocol::ApertureCollection openings;
    for (const std::string& id : series.Texts("openings")) {
      const std::string text = ReadText(job.Sources / "openings" / (id + ".xml"));
      const Ref<const ConstructiveAperture> construction = ApertureSerializer::LoadAperture(text);
      auto& message = *openings.add_objects();
      message.set_id(id);
      message.set_filename(id + ".data");  // projects find an opening by its id
      Set(message.mutable_name(), construction->Metadata->Name);
      container.Add(folder + "objects/geometry/" + id + ".data", std::string_view(text));
      // The model is built here, on the calling thread, while the closure is made. Only the
      // rendering runs in the background.
      container.AddPicture(folder + "objects/previews/browser/" + id + ".png",
                           [model = BuildModel(construction, looks)] { return Camera::TakePreview(model, 128); });
    }
    container.Add(folder + "series/" + series.Text("id") + ".bdata", openings);
  }
  maker.RequireAllRead();
  // Write waits for the previews, so no drawing is left when the handles are removed below.
  container.Write(job, "apertures.qpx");
  AperturesDatabase::Instance.reset();
}

}  // namespace tessor
