#include "engine/services/NativeClass.h"

#include <sys/stat.h>

#include <condition_variable>
#include <fstream>
#include <mutex>

#include "engine/services/DesktopClasses.h"
#include "engine/services/Preferences.h"
#include "engine/services/ServiceFolders.h"

namespace tessor::engine {

// Dialogs that a test answers.
struct FakeDialogs : NativeDialogs {
  // The answer is kept and not called, so a test decides when to give it and may do so more than
  // once.
  void ShowPrompt(const NativePrompt& prompt, PromptAnswer answer) override {
    Prompt = prompt;
    AnswerPrompt = std::move(answer);
  }
  // The first picture is chosen at once, before this call returns, so the list must not be empty.
  void ChoosePicture(const std::vector<std::filesystem::path>& pictures, PictureAnswer answer) override {
    Pictures = pictures;
    answer(pictures.front());
  }

  NativePrompt Prompt;
  PromptAnswer AnswerPrompt;
  std::vector<std::filesystem::path> Pictures;
};

class NativeClassTest : public ServiceFolders {
 protected:
  NativeClassTest() {
    NativeClass::DeliverBy([this](const std::string& owner, const std::string& operation, const std::string& text) {
      const std::lock_guard lock(_mutex);
      // A message is kept as one string, such as "owner.StateChanged(3)", so that a check compares
      // owner, operation and text together.
      _messages.push_back(owner + "." + operation + "(" + text + ")");
      _arrived.notify_all();
    });
    RegisterDesktopClasses(_dialogs);
  }
  ~NativeClassTest() override {
    // The function set by the constructor uses this fixture's members, so it is removed before
    // they are destroyed.
    NativeClass::DeliverBy({});
    RegisterDesktopClasses();
  }

  static Ref<NativeClass> Bind(const std::string& name) {
    return NativeClass::Bind("com.orvane.tessor." + name, "owner");
  }

  // Waits until `count` messages have arrived, and removes and returns them.
  std::vector<std::string> Messages(std::size_t count) {
    std::unique_lock lock(_mutex);
    // After 20 seconds the wait ends anyway and returns what is there, so a missing message shows
    // up as a difference and not as a hang. Surplus messages are returned too and fail the
    // comparison.
    _arrived.wait_for(lock, std::chrono::seconds(20), [&] { return _messages.size() >= count; });
    return std::exchange(_messages, {});
  }

  Ref<FakeDialogs> _dialogs = New<FakeDialogs>();

 private:
  std::mutex _mutex;
  std::condition_variable _arrived;
  std::vector<std::string> _messages;
};

TEST_F(NativeClassTest, CreatedFilesNeverReplaceOthers) {
  const auto native = Bind("AndroidNativeInterface");
  const auto create = [&](const std::string& name) {
    return std::filesystem::path(std::get<std::string>(native->Call("CreateFile", {name, Bytes(name)})));
  };
  // A name already taken gets a number before its ending. Slashes and line breaks become
  // underscores, and ".." gets one in front, so the file stays in the documents folder.
  const std::pair<const char*, const char*> cases[] = {
      {"Bad.pdf", "Bad.pdf"}, {"Bad.pdf", "Bad (2).pdf"}, {"Bad.pdf", "Bad (3).pdf"}, {"../a/b\n.pdf", ".._a_b_.pdf"},
      {"..", "_.."},
  };
  for (const auto& [name, file] : cases) {
    const std::filesystem::path path = create(name);
    EXPECT_EQ(path, Root / "documents" / file);
    // The content is the name that was asked for, which shows that the file was really written
    // under its altered name.
    EXPECT_EQ(Text(path), name);
  }
  // The ü takes bytes 196 and 197. The cut comes before it, leaving 195 + 4 = 199 bytes with the
  // ending; one byte more would have kept half a letter.
  const std::string start(195, 'a');
  EXPECT_EQ(create(start + "\u00FC" + std::string(100, 'b') + ".pdf").filename(), start + ".pdf");
}

TEST_F(NativeClassTest, PicturesAreCopied) {
  Put(Root / "shot.png", "pixels");
  EXPECT_EQ(Bind("AndroidNativeInterface")->Call("SaveImageToGallery", {Root / "shot.png", "Screenshot"}),
            NativeValue(true));
  // With the original gone, the text can only come from a copy.
  std::filesystem::remove(Root / "shot.png");
  EXPECT_EQ(Text(Root / "pictures/shot.png"), "pixels");

  // The text file lies in the same folder but must not be offered as a picture.
  Put(Root / "pictures/notes.txt", "no picture");
  Bind("imageattachments.MainActivity")->Call("GetAttachmentsFromGallery");
  EXPECT_EQ(_dialogs->Pictures, std::vector{Root / "pictures/shot.png"});
  EXPECT_EQ(Messages(1), std::vector{"owner.ImageReceived(" + (Root / "cache/shot.png").string() + ")"});
  EXPECT_EQ(Text(Root / "cache/shot.png"), "pixels");

  std::filesystem::remove_all(Root / "cache");
  // A file where the folder should be makes copying impossible. The owner must still get its
  // message, with an empty path.
  Put(Root / "cache", "a file in the folder's place, as if the disk were full");
  Bind("imageattachments.MainActivity")->Call("GetAttachmentsFromGallery");
  EXPECT_EQ(Messages(1), std::vector<std::string>{"owner.ImageReceived()"}) << "whoever waits learns of it";
}

TEST_F(NativeClassTest, PromptsAnswerTheirOwner) {
  const auto native = Bind("AndroidNativeInterface");
  native->Call("showAlertPrompt", {"Length", "", "2.5", "", "OK", "Cancel", true, 1, 8194});
  EXPECT_EQ(_dialogs->Prompt.NegativeButton, "Cancel");
  // Text leads to one operation and no value to another, so an owner can tell an empty answer from
  // a cancelled prompt.
  _dialogs->AnswerPrompt("3.1");
  _dialogs->AnswerPrompt(std::nullopt);
  EXPECT_EQ(Messages(2), (std::vector<std::string>{"owner.PromptFinishedWithText(3.1)", "owner.PromptCanceled()"}));
  // Too few arguments are an error and not filled up with defaults.
  EXPECT_THROW(native->Call("showAlertPrompt", {"Length"}), ArgumentError);
}

TEST_F(NativeClassTest, PermissionsAreKept) {
  const std::string location = "android.permission.ACCESS_COARSE_LOCATION";
  const auto granted = [](const std::string& name) {
    return std::get<bool>(Bind("AndroidPermissionManager")->Call("isPermissionGranted", {name}));
  };
  EXPECT_TRUE(granted("android.permission.CAMERA"));
  EXPECT_TRUE(granted("android.permission.WRITE_EXTERNAL_STORAGE"));
  EXPECT_FALSE(granted(location));
  // The number 3 comes back in the message, so the owner can match the answer to its request.
  Bind("AndroidPermissionManager")->Call("requestPermission", {location, 3});
  EXPECT_EQ(Messages(1), std::vector<std::string>{"owner.PermissionRequestResult(3;True)"});
  // Registering again stands for a new start of the program, so the grant has to outlast the
  // classes that gave it.
  RegisterDesktopClasses();  // as after a restart
  EXPECT_TRUE(granted(location));
}

TEST_F(NativeClassTest, ALaserMeterSendsWhatItsDeviceMeasures) {
  const std::string pipe = Root / "meter";
  // A named pipe plays the device: the meter opens it by its path and reads what the test writes
  // into it.
  ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
  Bind("laserliner.MainActivity")->Call("ConnectToDevice", {""});  // no device is set for this meter, so no message
  // The part of the key after METER_ is the name under which the device is then listed.
  Preferences::Set("METER_DISTO", pipe);
  Bind("bluetoothscannerlib.MainActivity")->Call("CreateBondedDevicesList");
  EXPECT_EQ(Messages(2), (std::vector<std::string>{"owner.AddDeviceName(DISTO)", "owner.DeviceListCompleted()"}));

  const auto meter = Bind("distolib.MainActivity");
  meter->Call("ConnectToDevice", {"DISTO"});
  EXPECT_EQ(Messages(1), std::vector<std::string>{"owner.StateChanged(3)"});
  // Opening a pipe for writing waits until it has a reader. The carriage return and the spaces
  // must not reach the message, and the line that is no number gives none, so two messages come
  // from three lines.
  std::ofstream(pipe) << "2.345\r\nnoise\n 1.5 \n" << std::flush;
  EXPECT_EQ(Messages(2), (std::vector<std::string>{"owner.SendDistance(2.345)", "owner.SendDistance(1.5)"}));
  meter->Call("DisconnectFromDevice");
  EXPECT_EQ(Messages(1), std::vector<std::string>{"owner.StateChanged(0)"});
}

TEST_F(NativeClassTest, AnUnknownClassDoesNothing) {
  // Binding an unknown name still gives an object, and a call on it returns an empty value without
  // throwing.
  EXPECT_EQ(Bind("unknown.MainActivity")->Call("ConnectToDevice", {"x"}), NativeValue());
}

}  // namespace tessor::engine
