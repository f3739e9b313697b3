/*
 * Names key combinations as compile-time constants, to be compared with a key event by `Matches`
 * or with the keys held now by `IsPressed`. Both want the exact modifiers, so S with Control held
 * isn't `Backward`, and `Delete` with Shift held isn't `DeleteSelection`.
 */
#pragma once
#include "views/input/Shortcut.h"

namespace tessor::KeyboardShortcuts {

inline constexpr Shortcut FrameAll{Key::F, Modifier::Control};
inline constexpr Shortcut Undo{Key::Z, Modifier::Control};
inline constexpr Shortcut Redo{Key::Y, Modifier::Control};
inline constexpr Shortcut Copy{Key::C, Modifier::Control};
inline constexpr Shortcut Paste{Key::V, Modifier::Control};
inline constexpr Shortcut DeleteSelection{Key::Delete};
inline constexpr Shortcut Cancel{Key::Escape};
inline constexpr Shortcut Tab{Key::Tab};

// Walking through the room
inline constexpr Shortcut Forward{Key::W};
inline constexpr Shortcut Backward{Key::S};
inline constexpr Shortcut StrafeLeft{Key::A};
inline constexpr Shortcut StrafeRight{Key::D};
inline constexpr Shortcut FlyUp{Key::E};
inline constexpr Shortcut FlyDown{Key::Q};
// The arrows are shortcuts of their own: a test for `Forward` doesn't cover `UpArrow`.
inline constexpr Shortcut UpArrow{Key::Up};
inline constexpr Shortcut DownArrow{Key::Down};
inline constexpr Shortcut LeftArrow{Key::Left};
inline constexpr Shortcut RightArrow{Key::Right};

}  // namespace tessor::KeyboardShortcuts
