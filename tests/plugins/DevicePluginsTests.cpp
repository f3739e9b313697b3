/*
 * Replaces the native classes behind the device plugins with recording fakes and checks how the
 * plugins react to them. The fixture registers one fake per native class, and Start builds the
 * plugin manager in the current scene and starts the plugins. A test then plays the native side
 * with Send and runs frames on the stage, so that the plugins can act on the message. What came of
 * it is read from the fakes' Calls, from the stage's log or from what the test's own callbacks
 * noted.
 */
#include "plugins/DevicePlugins.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/SceneObject.h"
#include "engine/Stage.h"
#include "engine/services/DesktopClasses.h"
#include "engine/services/Files.h"
#include "plugins/DistanceMeterPluginManager.h"
#include "plugins/FakeClass.h"
#include "plugins/ImageAttachmentsPlugin.h"
#include "plugins/PluginManager.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

using Calls = std::vector<std::string>;
using engine::Files::Write;

// Shares one stage and one set of fakes within a test; each test gets a fresh fixture and so
// starts with empty Calls.
class DevicePluginsTest : public testing::Test {
 protected:
  DevicePluginsTest() {
    const std::string package = "com.orvane.tessor.";
    engine::NativeClass::Register(package + "AndroidPermissionManager", _permissions);
    engine::NativeClass::Register(package + "boschlasermeter.MainActivity", _bosch);
    engine::NativeClass::Register(package + "distolib.MainActivity", _disto);
    engine::NativeClass::Register(package + "laserliner.MainActivity", _laserliner);
    engine::NativeClass::Register(package + "bluetoothscannerlib.MainActivity", _scanner);
    engine::NativeClass::Register(package + "imageattachments.MainActivity", _images);
    engine::NativeClass::Register(package + "AndroidNativeInterface", _device);
  }
  // The registrations are made through a static function and would outlast the fixture, so the
  // desktop classes are put back for the tests that follow.
  ~DevicePluginsTest() override { engine::RegisterDesktopClasses(); }

  // Returns a reference to a component that belongs to the scene's object. A second call adds
  // another object of the same name with its own manager, so permissions are asked for anew.
  PluginManager& Start() {
    engine::SceneObject& object = engine::App::Current().Scene().AddChild("PluginManager", DevicePlugins::Build);
    PluginManager& manager = *object.Get<PluginManager>();
    DevicePlugins::Start(manager);
    return manager;
  }
  // Every name is followed by a space, the last one too, and the order is that of the list below,
  // not that of registration.
  static std::string Available(const PluginManager& manager) {
    std::string names;
    for (const char* name :
         {"BoschLasermeter", "DistoPlugin", "LaserlinerPlugin", "BSPlugin", "ImageAttachmentsPlugin"})
      if (manager.PluginLoadedAndAvailable(name)) names += std::string(name) + " ";
    return names;
  }

  engine::Stage _stage{{}};
  Ref<FakeClass> _permissions = New<FakeClass>(), _bosch = New<FakeClass>(), _disto = New<FakeClass>(),
                 _laserliner = New<FakeClass>(), _scanner = New<FakeClass>(), _images = New<FakeClass>(),
                 _device = New<FakeClass>();
};

TEST_F(DevicePluginsTest, StartWithWhatTheUserAllows) {
  // The fake compares Denied with the whole recorded call, method and arguments joined by spaces,
  // so just this one permission is refused.
  _permissions->Denied = "isPermissionGranted android.permission.BLUETOOTH_CONNECT";
  PluginManager& manager = Start();
  EXPECT_EQ(Available(manager), "DistoPlugin LaserlinerPlugin BSPlugin ImageAttachmentsPlugin ");
  // A plugin that is not available is reported by an exception, not by an empty result, and a
  // plugin that is already registered cannot be registered again.
  EXPECT_THROW(manager.GetPlugin("BoschLasermeter"), InvalidOperationError);
  EXPECT_THROW(manager.RegisterPlugin(manager.GetPlugin("BSPlugin")), ArgumentError);

  // Denied holds a single call, so this assignment also grants BLUETOOTH_CONNECT again. Without
  // the location permission the four others drop out and only the pictures remain.
  _permissions->Denied = "isPermissionGranted android.permission.ACCESS_COARSE_LOCATION";
  EXPECT_EQ(Available(Start()), "ImageAttachmentsPlugin ");
}

TEST_F(DevicePluginsTest, ReadingsOfAllMetersComeTogether) {
  std::vector<float> readings;
  auto& hub = *Start().Object().Get<DistanceMeterPluginManager>();
  const auto note = [&](Distance reading) { readings.push_back(reading.ToMM()); };
  hub.SubscribeToEvent<Distance>("DistanceReceived", note);
  // The inner call subscribes the same callback a second time and its result is used at once to
  // unsubscribe it. If that had no effect, each reading below would be noted twice.
  hub.UnsubscribeFromEvent<Distance>("DistanceReceived", hub.SubscribeToEvent<Distance>("DistanceReceived", note));
  EXPECT_THROW(hub.SubscribeToEvent<Distance>("StateChanged", note), InvalidOperationError);
  // The meters send metres as text and the hub passes on a Distance: "1.5" becomes 1500 mm, " -0.5
  // " becomes -500 mm in spite of its spaces, and "1e-3" becomes 1 mm.
  _bosch->Send("SendDistance", "1.5");
  _disto->Send("SendDistance", " -0.5 ");
  _laserliner->Send("SendDistance", "1e-3");
  _stage.Frames();
  EXPECT_EQ(readings, (std::vector<float>{1500, -500, 1}));

  _stage.Log.clear();
  // A decimal comma, an empty text and a word are no readings. Each leaves one entry in the log
  // and none reaches the subscriber.
  for (const char* wrong : {"1,5", "", "far"}) _bosch->Send("SendDistance", wrong);
  _stage.Frames();
  EXPECT_EQ(readings.size(), 3u);
  EXPECT_EQ(_stage.Log.size(), 3u);
}

TEST_F(DevicePluginsTest, MetersOfOneMakerAreFoundAmongThePairedDevices) {
  Start();
  _stage.Frames(2);
  EXPECT_EQ(_disto->Calls, Calls{}) << "there is none yet";
  // The first two names must not lead to a connection. "My DISTO 2" does, although the maker's
  // word is not at its start.
  for (const char* name : {"Headphones", "Disto", "DISTO 1", "My DISTO 2"}) _scanner->Send("AddDeviceName", name);
  _stage.Frames(3);
  EXPECT_EQ(_disto->Calls, (Calls{"ConnectToDevice DISTO 1", "ConnectToDevice My DISTO 2"}));
}

TEST_F(DevicePluginsTest, AMeterThatWasLostIsAskedForAgain) {
  Start();
  _stage.Frames(2);
  // The fake puts a space before every text argument, so a connection without a device name is
  // recorded with a space at its end.
  EXPECT_EQ(_laserliner->Calls, Calls{"ConnectToDevice "});
  _laserliner->Send("StateChanged", "3");
  // After state 3 further frames bring no new request, whereas after state 0 they bring exactly
  // one more.
  _stage.Frames(2);
  EXPECT_EQ(_laserliner->Calls.size(), 1u);
  _laserliner->Send("StateChanged", "0");
  _stage.Frames(2);
  EXPECT_EQ(_laserliner->Calls.size(), 2u);
}

TEST_F(DevicePluginsTest, MetersAreLetGoWhileTheProgramRests) {
  PluginManager& manager = Start();
  _stage.Frames(2);
  // The plugins live on child objects of the manager's object, so the pause is handed to the
  // components of each child.
  const auto pause = [&](bool paused) {
    for (engine::SceneObject* plugin : manager.Object().Children())
      for (engine::Component* each : plugin->Components()) each->OnPaused(paused);
  };
  pause(true);
  // State 0 normally makes the plugin ask again, as the test above shows. Here the list may hold
  // only one more request after the release.
  _laserliner->Send("StateChanged", "0");
  _stage.Frames(2);
  pause(false);
  EXPECT_EQ(_laserliner->Calls, (Calls{"ConnectToDevice ", "DisconnectFromDevice", "ConnectToDevice "}));
  EXPECT_EQ(_disto->Calls, Calls{}) << "no device was known";
}

TEST_F(DevicePluginsTest, PicturesAreDeliveredOnceAndTheirFilesRemoved) {
  using Receiver = Android::ImageAttachmentsPlugin::ImageReceiver;
  IPlugin& plugin = Start().GetPlugin("ImageAttachmentsPlugin");
  std::string received;
  // Packs the callback as the argument list that Invoke expects. It is wrapped in Receiver first
  // because a std::any gives back only the exact type that was put in. A picture of three bytes
  // for "second" is noted as "second3 ".
  const auto receiver = [&](const char* name) {
    return std::vector<std::any>{
        Receiver([&, name](const Bytes& image) { received += name + std::to_string(image.size()) + " "; })};
  };
  EXPECT_THROW(plugin.Invoke("OpenCamera", {}), NullReferenceError);
  EXPECT_THROW(plugin.Invoke("OpenCamera", {std::string()}), InvalidCastError);

  const std::string file = engine::Files::Cache() + "/photo.png";
  // The file must be gone after two frames whether or not somebody waits for the picture.
  const auto send = [&] {
    Write(file, Bytes{1, 2, 3});
    _images->Send("ImageReceived", file);
    _stage.Frames(2);
    EXPECT_FALSE(std::filesystem::exists(file));
  };
  // The later request replaces the receiver of the earlier one, so "first" never gets a picture
  // although both calls reach the native class.
  plugin.Invoke("OpenGallery", receiver("first"));
  plugin.Invoke("OpenCamera", receiver("second"));
  EXPECT_EQ(_images->Calls, (Calls{"GetAttachmentsFromGallery", "GetAttachmentsFromCamera"}));
  send();
  EXPECT_EQ(received, "second3 ");
  send();
  EXPECT_EQ(received, "second3 ") << "nobody waits for another one";

  _stage.Log.clear();
  plugin.Invoke("OpenGallery", receiver("third"));
  _images->Send("ImageReceived", file);  // the file no longer exists
  _stage.Frames(3);
  EXPECT_EQ(_stage.Log.size(), 1u) << "told once, not in every frame";
  EXPECT_EQ(_device->Calls.size(), 1u) << "the user is told too";
}

}  // namespace
}  // namespace tessor
