#include "frontend/ui/storage/AutosaveSlot.h"

#include "engine/services/Preferences.h"
#include "model/settings/Settings.h"
#include "utility/Base64.h"
#include "utility/Errors.h"
#include "utility/Guid.h"

namespace tessor {
namespace {

constexpr int MostSlots = 9;
constexpr const char* RoomKey = "autosave";

}  // namespace

AutosaveSlot::AutosaveSlot(const std::string& number)
    : _room(RoomKey + number),
      _format("autosave_format" + number),
      _lock(engine::Folders::Current().Data / (_room + ".lock")) {}

std::optional<AutosaveSlot> AutosaveSlot::Take() {
  std::optional<AutosaveSlot> empty;
  for (int number = 1; number <= MostSlots; ++number) {
    const std::string ending = number == 1 ? "" : std::to_string(number);
    if (empty && !engine::Preferences::Has(RoomKey + ending)) continue;
    AutosaveSlot slot(ending);
    if (slot._lock.Take() == engine::FileLock::Result::HeldElsewhere) continue;
    if (!slot.Read().empty()) return slot;
    if (!empty) empty.emplace(std::move(slot));
  }
  return empty;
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
