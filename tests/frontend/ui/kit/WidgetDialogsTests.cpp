/*
 * Checks the desktop dialogs that stand in for native Android ones: text prompts, toasts and a
 * picture gallery. A test calls them by class and method name, as the app would. Answers return as
 * messages to the scene object named "Receiver", which writes them to a journal. Answer lets
 * frames pass, then hands over the journal and empties it, so every check sees just what came
 * since the last one.
 */
#include "frontend/ui/kit/WidgetDialogs.h"

#include "Picture.h"
#include "engine/services/DesktopClasses.h"
#include "engine/services/Files.h"
#include "engine/services/NativeClass.h"
#include "frontend/ui/KitTest.h"

namespace tessor {
namespace {

// Writes each message as operation(text), so an answer without text still shows as
// "PromptCanceled() ".
class Receiver : public engine::Component {
 public:
  std::string Journal;
  void OnMessage(std::string_view operation, std::string_view text) override {
    Journal += std::string(operation) + "(" + std::string(text) + ") ";
  }
};

class WidgetDialogsTest : public KitTest {
 protected:
  WidgetDialogsTest() : KitTest(engine::Stage::Windowed(960, 600)) {
    // The dialogs are registered before Bind asks for a class by name, and the receiving object
    // has the name that is given to Bind.
    engine::RegisterDesktopClasses(New<WidgetDialogs>());
    _receiver = &engine::App::Current().Scene().AddChild("Receiver").Add<Receiver>();
    _native = engine::NativeClass::Bind("com.orvane.tessor.AndroidNativeInterface", "Receiver");
  }
  // The registration is not owned by the fixture, so it is made again without these dialogs for
  // the tests that follow.
  ~WidgetDialogsTest() override { engine::RegisterDesktopClasses(); }

  // The native call takes its arguments by position and type, so the literals are turned into
  // std::string explicitly.
  void Prompt(std::string text, bool cancellable, int lines) {
    _native->Call("showAlertPrompt", {std::string("New length"), std::string(), std::string("Length"), std::move(text),
                                      std::string("OK"), std::string("Cancel"), cancellable, lines, 8194});
    _stage.Frames();
  }
  std::string Answer() {
    _stage.Frames(2);
    return std::exchange(_receiver->Journal, {});
  }

  Receiver* _receiver;
  Ref<engine::NativeClass> _native;
};

TEST_F(WidgetDialogsTest, AnswersPrompts) {
  Prompt("250", true, 1);
  _stage.Type("1.2 m");
  _stage.Key(SDLK_RETURN);
  EXPECT_EQ(Answer(), "PromptFinishedWithText(1.2 m) ") << "typing replaces the value";

  Prompt("", true, 1);
  // Changes the text of the prompt that is already open; OK then returns the new value.
  _native->Call("setCurrentAlertValue", {std::string("312.5")});
  _stage.Click(*engine::SceneObject::Find("OK"));
  EXPECT_EQ(Answer(), "PromptFinishedWithText(312.5) ");

  Prompt("", true, 1);
  _stage.Key(SDLK_ESCAPE);
  EXPECT_EQ(Answer(), "PromptCanceled() ");

  // A prompt that can't be cancelled ignores Escape and stays open, so Return can still finish it
  // with the empty text.
  Prompt("", false, 0);
  _stage.Key(SDLK_ESCAPE);
  EXPECT_EQ(Answer(), "");
  _stage.Key(SDLK_RETURN);
  EXPECT_EQ(Answer(), "PromptFinishedWithText() ");
  // Four prompts have been answered by now, and none may leave its backdrop behind.
  EXPECT_EQ(engine::SceneObject::FindFirst<Backdrop>(), nullptr);
}

TEST_F(WidgetDialogsTest, LetsPeopleChooseAPicture) {
  const std::filesystem::path folder = engine::Files::Pictures();
  std::filesystem::create_directories(folder);
  for (int i = 0; i < 12; ++i) {
    engine::Texture photo(300, 200);
    std::ranges::fill(photo.Edit(), engine::Pixel{std::uint8_t(i * 20), 120, 110, 255});
    // Numbers start at 10 so that they have two digits and the names sort in numeric order, from
    // "photo 10" to "photo 21".
    engine::Files::Write(folder / ("photo " + std::to_string(10 + i) + ".png"), photo.EncodePng());
  }
  engine::Files::Write(folder / "photo 12a.jpg", std::vector<std::uint8_t>{'n', 'o'});  // can't be chosen
  engine::NativeClass::Bind("com.orvane.tessor.imageattachments.MainActivity", "Receiver")
      ->Call("GetAttachmentsFromGallery");
  _native->Call("ShowToast", {std::string("Project saved"), true});
  // Two toasts in a row: both have to be gone after 130 frames.
  _native->Call("ShowToast", {std::string("Picture saved"), true});
  _stage.Frames(30);
  ExpectPicture("gallery.png", *_stage.Picture());
  _stage.Frames(100);
  EXPECT_EQ(engine::SceneObject::Find("Toast"), nullptr);

  // The second picture, index 1, is "photo 11". The path that comes back lies in the cache folder,
  // not in the folder of pictures.
  _stage.Click(engine::SceneObject::FindAll<engine::DragScroll>()[1]->Object());
  EXPECT_EQ(Answer(), "ImageReceived(" + engine::Files::Cache() + "/photo 11.png) ");
}

}  // namespace
}  // namespace tessor
