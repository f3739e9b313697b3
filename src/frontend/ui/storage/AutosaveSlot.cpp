#include "frontend/ui/storage/AutosaveSlot.h"

#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/services/Preferences.h"
#include "model/settings/Settings.h"
#include "utility/Base64.h"
#include "utility/Errors.h"
#include "utility/Guid.h"

namespace tessor {
namespace {

// So many that a copy is replaced only after its question was put off for weeks.
constexpr int MostSlots = 99;

// The keys of a slot end with its number, but those of the first one have none.
std::string KeyOf(const char* name, int number) { return name + (number == 1 ? "" : std::to_string(number)); }
std::string RoomKeyOf(int number) { return KeyOf("autosave", number); }

// The numbers of all slots: first those without a copy, then the others from the oldest copy to the latest.
std::vector<int> SlotsByAge() {
  std::vector<std::pair<std::filesystem::file_time_type, int>> slots;
  for (int number = 1; number <= MostSlots; ++number)
    slots.emplace_back(engine::Preferences::TimeOf(RoomKeyOf(number)), number);
  std::ranges::sort(slots);
  std::vector<int> numbers;
  for (const auto& [time, number] : slots) numbers.push_back(number);
  return numbers;
}

}  // namespace

AutosaveSlot::AutosaveSlot(int number)
    : _room(RoomKeyOf(number)),
      _format(KeyOf("autosave_format", number)),
      _lock(engine::Folders::Current().Data / (_room + ".lock")) {}

std::deque<AutosaveSlot> AutosaveSlot::TakeCopies() {
  std::deque<AutosaveSlot> copies;
  for (const int number : SlotsByAge()) {
    if (!engine::Preferences::Has(RoomKeyOf(number))) continue;
    AutosaveSlot slot(number);
    if (slot.TryTake() && !slot.Read().empty()) copies.push_front(std::move(slot));
  }
  return copies;
}

AutosaveSlot AutosaveSlot::Take() {
  for (const int number : SlotsByAge()) {
    AutosaveSlot slot(number);
    if (slot.TryTake()) return slot;
  }
  throw InvalidOperationError("Other planners that are running use all places for autosave copies.");
}

Bytes AutosaveSlot::Read() const {
  const bool readable = Guid::TryParse(engine::Preferences::Get(_format)) == Settings::DocumentFormatId;
  std::string room = readable ? engine::Preferences::Get(_room) : "";
  try {
    room = BytesFromBase64String(room);
  } catch (const FormatError&) {
    // A damaged copy is returned as it is, so that the user learns of it on restoring the room.
  }
  return {room.begin(), room.end()};
}

std::time_t AutosaveSlot::Time() const {
  const auto time = std::chrono::file_clock::to_sys(engine::Preferences::TimeOf(_room));
  return std::chrono::system_clock::to_time_t(std::chrono::floor<std::chrono::seconds>(time));
}

void AutosaveSlot::Write(const Bytes& room) const {
  if (Read() == room) return;  // as while the user pauses with an unfinished wall in hand
  // The format is stored first: if the program is killed in between, a room without its format would not be offered.
  const std::string format = Settings::DocumentFormatId.ToString();
  if (engine::Preferences::Get(_format) != format) engine::Preferences::Set(_format, format);
  engine::Preferences::Set(_room, ToBase64String({reinterpret_cast<const char*>(room.data()), room.size()}));
}

void AutosaveSlot::Remove() const {
  engine::Preferences::Remove(_room);
  engine::Preferences::Remove(_format);
}

}  // namespace tessor
