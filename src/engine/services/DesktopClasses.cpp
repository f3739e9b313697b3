/*
 * Carries out calls that arrive as a method name and a list of values, using the desktop's files,
 * dialogs and preferences. Call compares the name and, where a method needs arguments, reads them
 * through Arguments, which throws if one is missing. A result is either returned at once or
 * reported through Answer, which for a dialog happens in its callback. An unknown name is logged
 * and gives an empty value. The table of meters feeds both the registration and the device list,
 * so the two stay in step.
 */
#include "engine/services/DesktopClasses.h"

#include <algorithm>
#include <array>

#include "engine/Log.h"
#include "engine/services/Files.h"
#include "engine/services/LaserMeter.h"
#include "engine/services/Preferences.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace fs = std::filesystem;

namespace {

constexpr double ShortToast = 2, LongToast = 3.5;  // seconds

// Library becomes part of the registered class name. Preference is handed to the LaserMeter, and
// its presence also decides whether the scanner reports DeviceName.
struct Meter {
  const char *Library, *Preference, *DeviceName;
  LaserMeter::Connecting Connecting;
};
constexpr std::array Meters = {
    Meter{"boschlasermeter", "METER_BOSCH", "BOSCH", LaserMeter::Connecting::AtOnce},
    Meter{"distolib", "METER_DISTO", "DISTO", LaserMeter::Connecting::WhenAsked},
    Meter{"laserliner", "METER_LASERLINER", "Laserliner", LaserMeter::Connecting::WhenAsked},
};

// Arguments of a call, checked by type.
class Arguments {
 public:
  // Only a reference is kept, so the values must outlive this object. In Call they are a parameter
  // and last until it returns; a callback that runs later can't use them.
  explicit Arguments(const std::vector<NativeValue>& values) : _values(values) {}

  template <class T>
  const T& Get(std::size_t index) const {
    // An index past the end and a value of another type end alike, in the exception. Nothing is
    // converted: Get<bool> on an int 1 throws.
    const T* value = index < _values.size() ? std::get_if<T>(&_values[index]) : nullptr;
    if (!value) throw ArgumentError("A native method was called without this argument.", std::to_string(index));
    return *value;
  }
  const std::string& Text(std::size_t index) const { return Get<std::string>(index); }

 private:
  const std::vector<NativeValue>& _values;
};

NativeValue UnknownMethod(std::string_view method) {
  Log(LogLevel::Warning, "There is no native method \"" + std::string(method) + "\".");
  return {};
}

// A path in the folder that no file has yet: "plan.pdf", "plan (2).pdf" and so on.
fs::path FreePath(const fs::path& folder, const fs::path& name) {
  fs::create_directories(folder);
  fs::path path = folder / name;
  // The status of a link itself is asked for, so a link whose target is gone also counts as taken.
  // Only the last extension is split off: "a.tar.gz" is followed by "a.tar (2).gz".
  for (int number = 2; fs::exists(fs::symlink_status(path)); ++number) {
    path = folder / (name.stem().string() + " (" + std::to_string(number) + ")" + name.extension().string());
  }
  return path;
}

class NativeInterface : public NativeClass {
 public:
  explicit NativeInterface(Ref<NativeDialogs> dialogs) : _dialogs(std::move(dialogs)) {}

  NativeValue Call(std::string_view method, std::vector<NativeValue> values) override {
    const Arguments arguments(values);
    if (method == "ShowToast") {
      _dialogs->ShowToast(arguments.Text(0), arguments.Get<bool>(1) ? ShortToast : LongToast);
    } else if (method == "showAlertPrompt") {
      ShowPrompt(arguments);
    } else if (method == "setCurrentAlertValue") {
      _dialogs->SetPromptText(arguments.Text(0));
    } else if (method == "CreateFile") {
      return CreateFile(arguments.Text(0), arguments.Get<std::vector<std::uint8_t>>(1));
    } else if (method == "SaveImageToGallery") {
      return CopyToPictures(arguments.Text(0));
    } else if (method == "popToFront") {
      _dialogs->RaiseWindow();
    } else if (method != "applicationQuit") {
      // applicationQuit is accepted without a warning and does nothing.
      return UnknownMethod(method);
    }
    return {};
  }

 private:
  // The ninth argument names the keyboard that a device without one shows.
  void ShowPrompt(const Arguments& arguments) {
    const NativePrompt prompt = {.Title = arguments.Text(0),
                                 .Message = arguments.Text(1),
                                 .Hint = arguments.Text(2),
                                 .Text = arguments.Text(3),
                                 .PositiveButton = arguments.Text(4),
                                 .NegativeButton = arguments.Text(5),
                                 .Cancellable = arguments.Get<bool>(6),
                                 .Lines = arguments.Get<int>(7)};
    // The callback copies nothing from the arguments, since they may be gone when the user
    // answers. An empty text still counts as finished; only a missing one means cancelled.
    _dialogs->ShowPrompt(prompt, [this](const std::optional<std::string>& text) {
      if (text) {
        Answer("PromptFinishedWithText", *text);
      } else {
        Answer("PromptCanceled");
      }
    });
  }

  static std::string CreateFile(const std::string& name, const std::vector<std::uint8_t>& content) {
    // AsFileName turns slashes into underscores, so the file stays directly in the folder:
    // "a/b.pdf" becomes "a_b.pdf".
    const fs::path path = FreePath(Files::Documents(), Files::AsFileName(name));
    Files::Write(path, content);
    return path;
  }

  static bool CopyToPictures(const fs::path& picture) {
    // The picture is read before Write begins, so an unreadable one leaves no partial file.
    // Failure shows as an exception, never as false.
    Files::Write(FreePath(Files::Pictures(), picture.filename()), Files::Read(picture));
    return true;
  }

  Ref<NativeDialogs> _dialogs;
};

// The desktop's permissions. Storage and cameras are always granted. The Bluetooth permissions stand for the user's
// wish to measure with a laser meter, so they are granted once they are requested, and that is remembered.
class Permissions : public NativeClass {
 public:
  NativeValue Call(std::string_view method, std::vector<NativeValue> values) override {
    const Arguments arguments(values);
    if (method == "isPermissionGranted") return IsGranted(arguments.Text(0));
    // No explanation is needed, because requestPermission never answers with a refusal.
    if (method == "shouldShowPermissionExplanation") return false;
    if (method != "requestPermission") return UnknownMethod(method);
    if (!IsGranted(arguments.Text(0))) Preferences::Set(arguments.Text(0), "granted");
    // The caller's number comes back in front of the result, so 7 gives "7;True".
    Answer("PermissionRequestResult", std::to_string(arguments.Get<int>(1)) + ";True");
    return {};
  }

 private:
  static bool IsGranted(const std::string& permission) {
    // For other permissions the mere presence of the preference counts, not its value.
    return permission == "android.permission.CAMERA" || permission.ends_with("_EXTERNAL_STORAGE") ||
           Preferences::Has(permission);
  }
};

class BluetoothScanner : public NativeClass {
 public:
  NativeValue Call(std::string_view method, std::vector<NativeValue>) override {
    if (method != "CreateBondedDevicesList") return UnknownMethod(method);
    for (const Meter& meter : Meters) {
      if (Preferences::Has(meter.Preference)) Answer("AddDeviceName", meter.DeviceName);
    }
    // This is also sent when no meter was listed, so that the receiver learns that the list is
    // complete.
    Answer("DeviceListCompleted");
    return {};
  }
};

// Photos come from the pictures folder, into which cameras and phones copy theirs.
class ImageAttachments : public NativeClass {
 public:
  explicit ImageAttachments(Ref<NativeDialogs> dialogs) : _dialogs(std::move(dialogs)) {}

  NativeValue Call(std::string_view method, std::vector<NativeValue>) override {
    if (method == "GetAttachmentsFromCamera") {
      Choose("ImageReceivedFromCamera");
    } else if (method == "GetAttachmentsFromGallery") {
      Choose("ImageReceived");
    } else {
      return UnknownMethod(method);
    }
    return {};
  }

 private:
  // The operation is captured as a bare pointer and used after Call has returned, so it must be a
  // string literal or live as long.
  void Choose(const char* operation) {
    _dialogs->ChoosePicture(ListPictures(), [this, operation](const fs::path& picture) {
      // A copy is handed over, since ImageAttachmentsPlugin deletes the file that it receives. If the disk has no room
      // for one, the plugin doesn't find it, and says so.
      fs::path copy;
      Guard([&] {
        // The path is set before the file is written, so Answer can still name it when writing
        // fails.
        copy = FreePath(Files::Cache(), picture.filename());
        Files::Write(copy, Files::Read(picture));
      });
      Answer(operation, copy);
    });
  }

  static std::vector<fs::path> ListPictures() {
    std::vector<fs::path> pictures;
    // Files::List throws if the folder is missing, so that case gives an empty list here.
    if (!fs::is_directory(Files::Pictures())) return pictures;
    // Endings are compared by case, so "a.Jpg" is left out. No name matches two of them, so no
    // picture is listed twice.
    for (const char* ending : {".jpg", ".jpeg", ".png", ".JPG", ".JPEG", ".PNG"}) {
      std::ranges::copy(Files::List(Files::Pictures(), ending), std::back_inserter(pictures));
    }
    // Each ending's files arrive sorted on their own; this puts "a.png" before "b.jpg".
    std::ranges::sort(pictures);
    return pictures;
  }

  Ref<NativeDialogs> _dialogs;
};

}  // namespace

void RegisterDesktopClasses(Ref<NativeDialogs> dialogs) {
  const std::string package = "com.orvane.tessor.";
  NativeClass::Register(package + "AndroidNativeInterface", New<NativeInterface>(dialogs));
  NativeClass::Register(package + "AndroidPermissionManager", New<Permissions>());
  NativeClass::Register(package + "bluetoothscannerlib.MainActivity", New<BluetoothScanner>());
  NativeClass::Register(package + "imageattachments.MainActivity", New<ImageAttachments>(dialogs));
  for (const Meter& meter : Meters) {
    NativeClass::Register(package + meter.Library + ".MainActivity",
                          New<LaserMeter>(meter.Preference, meter.Connecting));
  }
}

}  // namespace tessor::engine
