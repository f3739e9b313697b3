/*
 * Packs each maker's grouts into a container with a series list, one collection per series and a
 * small preview per grout. PackGrouts goes through the makers' files, writes one container for
 * each and gathers the makers in a vendor list, which is written last.
 */
#include "Container.h"
#include "Packers.h"
#include "Source.h"
#include "Surfaces.h"
#include "catalogue/protocol/GroutProtocol.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"

namespace tessor {
namespace {

Container PackMaker(const Source& maker) {
  Container container;
  AddSeriesList(container, maker);
  for (const Source& series : maker.List("series")) {
    webprotocol::GroutCollection grouts;
    for (const Source& grout : series.List("grouts")) {
      auto& message = *grouts.add_objects();
      auto& metadata = *message.mutable_metadata();
      metadata.set_id(int(grout.Number("id")));
      metadata.set_brandid(maker.Text("id"));
      metadata.set_brand(maker.Text("name"));
      Set(metadata.mutable_name(), grout.Names("name"));
      metadata.set_ordernumber(grout.Text("order"));

      // The message's colour and the preview both come from this surface, so they agree. The
      // drawing task takes its own copy.
      const Surface surface{"clay", {ReadColour(grout, "rgb")}};
      Set(message.mutable_color(), surface.Colours.front());
      container.AddPicture("binary_data/Previews/" + grout.Text("id") + ".png", [=] {
        return surface.Draw({100, 100}, 128);
      });
    }
    container.Add("series/" + series.Text("id") + ".bdata", grouts);
  }
  return container;
}

}  // namespace

void PackGrouts(const Job& job) {
  webprotocol::VendorCollection vendors;
  for (const Source& maker : job.ReadFolder("grouts")) {
    AddVendor(vendors, maker);
    PackMaker(maker).Write(job, "Grout/" + maker.Text("id") + ".qpx");
    // This check has to follow the packing, which reads most of the maker's keys.
    maker.RequireAllRead();
  }
  job.Write("grout_vendors.data", vendors);
}

}  // namespace tessor
