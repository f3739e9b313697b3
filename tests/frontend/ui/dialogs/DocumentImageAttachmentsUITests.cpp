/*
 * Checks the card of pictures attached to a document against a real planner. Most tests add
 * pictures through the planner's actions, let frames pass so that the card follows, then press the
 * card's buttons and read the result from the planner's attachments or from the buttons on offer.
 * The card has to be open before anything in it is clicked, so the fixture opens it and waits for
 * it to slide in.
 */
#include "frontend/ui/dialogs/DocumentImageAttachmentsUI.h"

#include "engine/services/Files.h"
#include "files/MemoryStorage.h"
#include "frontend/ui/PanelStage.h"
#include "model/project/Attachments.h"
#include "plugins/DevicePlugins.h"
#include "plugins/FakeClass.h"
#include "plugins/PluginManager.h"

namespace tessor {
namespace {

constexpr int TimeToSlide = 20;  // frames

class DocumentImageAttachmentsUITest : public PanelStage {
 protected:
  DocumentImageAttachmentsUITest() {
    State().StorageProvider = New<MemoryStorage>();
    _card.Open();
    Frames(TimeToSlide);
  }
  static Bytes Picture(int width, int height) { return engine::Texture(width, height).EncodePng(); }
  void Add(const Bytes& picture, const std::string& name) {
    _planner.Proxy.Actions.Attachments.AddDocumentImageAttachment(picture, name);
    Frames(2);
  }
  // Hides the two-argument Click of the base, hence the qualified call. The search stays within
  // the card and takes the first button of that name, so "Delete" hits the first picture.
  void Click(const char* name) {
    PanelStage::Click(_card.Object(), name);
    Frames();
  }
  bool Offers(const char* button) const {
    for (const engine::Button* each : _card.Object().Below<engine::Button>())
      if (each->Object().Name == button) return true;
    return false;
  }
  std::string Names() const {
    std::string names;
    for (const Ref<IAttachment>& each : _planner.Proxy.Properties.AttachmentProperties.DocumentAttachments())
      names += As<ImageAttachment>(each)->ImageName + " ";
    return names;
  }

  DocumentImageAttachmentsUI& _card = *engine::SceneObject::FindFirst<DocumentImageAttachmentsUI>();
};

TEST_F(DocumentImageAttachmentsUITest, PreviewsFitTheirSquare) {
  Add({1, 2, 3}, "Broken");  // doesn't keep those after it from being shown
  Add(Picture(400, 200), "Wide");
  Add(Picture(100, 300), "High");
  Add(Picture(64, 32), "Small");
  Frames(5);
  std::string sizes;
  for (const engine::Picture* each : _card.Object().Below<engine::Picture>())
    if (each->Texture)
      sizes += std::to_string(each->Texture->Width()) + "x" + std::to_string(each->Texture->Height()) + " ";
  // The longer side becomes 128: 400x200 shrinks to 128x64, 100x300 to 42.7, rounded to 43, by
  // 128, and 64x32 is enlarged to 128x64. The broken one has no texture and adds nothing.
  EXPECT_EQ(sizes, "128x64 43x128 128x64 ");
}

TEST_F(DocumentImageAttachmentsUITest, TakesTwelvePictures) {
  for (int i = 0; i < 11; ++i) Add(Picture(8, 8), "A");
  EXPECT_TRUE(Offers("Add a photo"));
  Add(Picture(8, 8), "A");
  EXPECT_FALSE(Offers("Add a photo"));
  Click("Delete");
  EXPECT_TRUE(Offers("Add a photo"));
}

TEST_F(DocumentImageAttachmentsUITest, ADeletedPictureCanBeHadBackForAWhile) {
  Add(Picture(8, 8), "Bath");
  Add(Picture(8, 8), "Door");
  Click("Delete");
  EXPECT_EQ(Names(), "Door ");
  Click("Undo");
  // The picture comes back at the end, not in its old place.
  EXPECT_EQ(Names(), "Door Bath ");
  EXPECT_FALSE(Offers("Undo"));

  Click("Delete");
  // Frames of one second each: the offer still stands after about nine seconds and is gone after
  // about eleven.
  _stage.Frames(9, 1);
  EXPECT_TRUE(Offers("Undo"));
  _stage.Frames(2, 1);
  EXPECT_FALSE(Offers("Undo"));

  Click("Delete");
  _card.Close();
  Frames(TimeToSlide);
  _card.Open();
  Frames(TimeToSlide);
  EXPECT_FALSE(Offers("Undo")) << "it could come back in another project";
}

TEST_F(DocumentImageAttachmentsUITest, APictureIsRenamedWhereItIsShownLarge) {
  Add(Picture(8, 8), "Bath");
  Click("Picture");
  _card.Object().Below<engine::TextInput>().front()->SetText("Shower");
  _card.Close();
  Frames(TimeToSlide);
  EXPECT_TRUE(_card.Object().Active()) << "the first time it goes back to all pictures";
  EXPECT_EQ(Names(), "Shower ");
}

TEST_F(DocumentImageAttachmentsUITest, TakesPicturesFromTheDevice) {
  const auto gallery = New<FakeClass>();
  engine::NativeClass::Register("com.orvane.tessor.imageattachments.MainActivity", gallery);
  engine::SceneObject& plugins = engine::App::Current().Scene().AddChild("PluginManager", DevicePlugins::Build);
  DevicePlugins::Start(*plugins.Get<PluginManager>());
  Click("Add a photo");
  const std::string file = engine::Files::Cache() + "/photo.png";
  engine::Files::Write(file, Picture(8, 8));
  // The message carries just a path, so the file must be written before it is sent.
  gallery->Send("ImageReceived", file);
  Frames(3);
  EXPECT_EQ(_planner.Proxy.Properties.AttachmentProperties.DocumentAttachments().size(), 1u);
}

}  // namespace
}  // namespace tessor
