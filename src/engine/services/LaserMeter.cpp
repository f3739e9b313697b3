#include "engine/services/LaserMeter.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/stat.h>
#include <termios.h>
#include <unistd.h>

#include <optional>

#include "engine/services/Preferences.h"
#include "utility/NumberText.h"

namespace tessor::engine {

namespace {

constexpr int MillisecondsBetweenTries = 1000;
constexpr std::size_t LongestLine = 100;
const std::string Disconnected = "0", Connected = "3";

class Descriptor {
 public:
  explicit Descriptor(int number) : Number(number) {}
  ~Descriptor() {
    if (Number >= 0) close(Number);
  }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;

  const int Number;
};

// Opens a serial device or named pipe, or returns -1. It is opened for writing too, so that a pipe gives no end of file
// when the program that feeds it exits.
int OpenDevice(const std::filesystem::path& path) {
  struct stat status = {};
  if (stat(path.c_str(), &status) != 0 || !(S_ISCHR(status.st_mode) || S_ISFIFO(status.st_mode))) return -1;
  const int device = open(path.c_str(), O_RDWR | O_NONBLOCK | O_NOCTTY | O_CLOEXEC);
  termios line;
  if (device >= 0 && tcgetattr(device, &line) == 0) {
    cfmakeraw(&line);  // no echo back to the meter
    tcsetattr(device, TCSANOW, &line);
  }
  return device;
}

// Gives whole lines to the callback until the device is gone or `wake` becomes readable.
template <class Callback>
void ReadLines(int device, int wake, Callback onLine) {
  std::string text;
  while (true) {
    pollfd sources[] = {{wake, POLLIN, 0}, {device, POLLIN, 0}};
    if (poll(sources, 2, -1) < 0 && errno == EINTR) continue;
    if (sources[0].revents) return;
    char block[256];
    const ssize_t count = read(device, block, sizeof block);
    if (count < 0 && (errno == EAGAIN || errno == EINTR)) continue;
    if (count <= 0) return;
    text.append(block, static_cast<std::size_t>(count));
    for (std::size_t end; (end = text.find_first_of("\r\n")) != std::string::npos; text.erase(0, end + 1)) {
      onLine(std::string_view(text).substr(0, end));
    }
    if (text.size() > LongestLine) text.clear();
  }
}

}  // namespace

LaserMeter::LaserMeter(std::string preference, Connecting connecting)
    : _preference(std::move(preference)), _connecting(connecting) {}

NativeValue LaserMeter::Call(std::string_view method, std::vector<NativeValue>) {
  if (method == "ConnectToDevice") Connect();
  if (method == "DisconnectFromDevice" || method == "DestroyBindings") Disconnect();
  return {};
}

void LaserMeter::OnBound() {
  if (_connecting == Connecting::AtOnce) Connect();
}

void LaserMeter::Connect() {
  if (_listener.joinable() || !Preferences::Has(_preference)) return;
  _listener = std::jthread(
      [this, device = Preferences::Get(_preference)](const std::stop_token& stop) { Listen(stop, device); });
}

void LaserMeter::Disconnect() { _listener = {}; }

// The listener thread. It keeps trying to open the device until it is stopped, also after the device was unplugged.
void LaserMeter::Listen(const std::stop_token& stop, const std::filesystem::path& path) const {
  const Descriptor wake(eventfd(0, EFD_CLOEXEC));
  const std::stop_callback onStop(stop, [&] { eventfd_write(wake.Number, 1); });
  while (!stop.stop_requested()) {
    if (const Descriptor device(OpenDevice(path)); device.Number >= 0) {
      Answer("StateChanged", Connected);
      ReadLines(device.Number, wake.Number, [this](std::string_view line) { Forward(line); });
      Answer("StateChanged", Disconnected);
    }
    pollfd waiting = {wake.Number, POLLIN, 0};
    poll(&waiting, 1, MillisecondsBetweenTries);
  }
}

void LaserMeter::Forward(std::string_view line) const {
  if (const std::optional<double> metres = NumberText::ReadDouble(line)) {
    Answer("SendDistance", NumberText::Shortest(*metres));
  }
}

}  // namespace tessor::engine
