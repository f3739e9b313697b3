#include "frontend/ui/storage/AutosaveSlot.h"

#include <algorithm>
#include <vector>

#include "engine/services/Preferences.h"
#include "model/settings/Settings.h"
#include "utility/Base64.h"
#include "utility/Errors.h"
#include "utility/Guid.h"

namespace tessor {
namespace {

// So many that nobody who always puts off the question runs out of them.
constexpr int MostSlots = 99;

// The keys of a slot end with its number, but those of the first one have none.
std::string KeyOf(const char* name, int number) { return name + (number == 1 ? "" : std::to_string(number)); }
std::string RoomKeyOf(int number) { return KeyOf("autosave", number); }

}  // namespace

AutosaveSlot::AutosaveSlot(int number)
    : _room(RoomKeyOf(number)),
      _format(KeyOf("autosave_format", number)),
      _lock(engine::Folders::Current().Data / (_room + ".lock")) {}

std::deque<AutosaveSlot> AutosaveSlot::TakeCopies() {
  std::vector<std::pair<std::filesystem::file_time_type, int>> stored;  // the slots' numbers
  for (int number = 1; number <= MostSlots; ++number)
    if (engine::Preferences::Has(RoomKeyOf(number)))
      stored.emplace_back(engine::Preferences::TimeOf(RoomKeyOf(number)), number);
  std::ranges::sort(stored, std::greater());
  std::deque<AutosaveSlot> copies;
  for (const auto& [time, number] : stored) {
    AutosaveSlot slot(number);
    if (slot.TryTake() && !slot.Read().empty()) copies.push_back(std::move(slot));
  }
  return copies;
}

std::optional<AutosaveSlot> AutosaveSlot::TakeEmpty() {
  for (int number = 1; number <= MostSlots; ++number) {
    AutosaveSlot slot(number);
    if (slot.TryTake() && !engine::Preferences::Has(slot._room)) return slot;
  }
  return {};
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
