/*
 * Gathers facts about the machine from Linux system files, SDL and the list of network interfaces.
 * ReadSystem fills a DeviceInfo when an App with a window starts, and App calls FindNetwork again
 * from time to time, since a connection can come and go. A fact that can't be read doesn't hold up
 * the others: a text becomes empty, and the language keeps its earlier value.
 */
#include "engine/DeviceInfo.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <memory>
#include <string_view>

namespace tessor::engine {
namespace {

// The rest of the file's first line that begins with `start`, without quotes; empty if there is no such line.
std::string ValueIn(const char* file, std::string_view start) {
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(start)) continue;
    // Skips what separates key and value: both `model name : X` and `PRETTY_NAME="X"` give X.
    // Where a character is found here, the search from the end finds one too, so the length below
    // is at least 1.
    const std::size_t begin = line.find_first_not_of(" \t:\"", start.size());
    if (begin == std::string::npos) return {};
    return line.substr(begin, line.find_last_not_of(" \t\"") + 1 - begin);
  }
  return {};
}

}  // namespace

std::string LanguageName(std::string_view code) {
  static constexpr struct {
    std::string_view Code, Name;
  } Languages[] = {
      {"bs", "Serbo-Croatian"}, {"ca", "Catalan"},   {"cs", "Czech"},          {"da", "Danish"},   {"de", "German"},
      {"el", "Greek"},          {"en", "English"},   {"es", "Spanish"},        {"fi", "Finnish"},  {"fr", "French"},
      {"hr", "Serbo-Croatian"}, {"hu", "Hungarian"}, {"it", "Italian"},        {"ja", "Japanese"}, {"nb", "Norwegian"},
      {"nl", "Dutch"},          {"nn", "Norwegian"}, {"no", "Norwegian"},      {"pl", "Polish"},   {"pt", "Portuguese"},
      {"ro", "Romanian"},       {"ru", "Russian"},   {"sh", "Serbo-Croatian"}, {"sk", "Slovak"},   {"sl", "Slovenian"},
      {"sr", "Serbo-Croatian"}, {"sv", "Swedish"},   {"tr", "Turkish"},        {"zh", "Chinese"}};
  for (const auto& language : Languages) {
    if (language.Code == code) return std::string(language.Name);
  }
  return "Unknown";
}

float EnlargementAt(float dpi) {
  constexpr float Step = 0.25f;
  constexpr float Slack = 0.2f;  // added before rounding down: the DPI is inexact, as screens report whole mm
  // At 119 DPI this is 4.96 steps, with the slack 5.16, so 5 steps or 1.25; at 110 DPI it is 4.78
  // and stays at 1.
  return std::max(1.0f, std::floor(dpi / DeviceInfo::UsualDpi / Step + Slack) * Step);
}

Network FindNetwork() {
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return Network::Local;  // assume a network; requests will fail if not
  const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
  for (const ifaddrs* each = first; each; each = each->ifa_next) {
    const bool connected = (each->ifa_flags & IFF_UP) && (each->ifa_flags & IFF_RUNNING);
    // The loopback interface runs even without a network, so it doesn't count. An interface may
    // also be listed without an address.
    if (connected && !(each->ifa_flags & IFF_LOOPBACK) && each->ifa_addr) return Network::Local;
  }
  return Network::None;
}

void ReadSystem(DeviceInfo& device) {
  // Every line begins with the empty text, so this takes the whole first line.
  device.Model = ValueIn("/sys/class/dmi/id/product_name", "");
  device.System = ValueIn("/etc/os-release", "PRETTY_NAME=");
  device.Processor = ValueIn("/proc/cpuinfo", "model name");
  device.Cores = SDL_GetCPUCount();
  device.MemoryMB = SDL_GetSystemRAM();
  device.Network = FindNetwork();
  if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
    // SDL lists the locales by preference, and this reads the first one.
    if (locales->language) device.Language = LanguageName(locales->language);
    SDL_free(locales);
  }
}

}  // namespace tessor::engine
