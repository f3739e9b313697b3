/*
 * Defines the plain values from which input events and shortcuts are built. `Key` names a single
 * key, whereas `Modifier` and `MouseButton` are sets of bits joined with `|`; `TouchPhase2` and
 * `Cursor` are single choices.
 */
#pragma once

// Keys, buttons and pointers as tools know them. Their numbers are those of a desktop keyboard's usual table.
namespace tessor {

// clang-format off
enum class Key {
  // Names with the same number are the same value: `Enter` equals `Return`, and a switch can't
  // have a case for both.
  None = 0, Cancel = 1, Back = 2, Tab = 3, LineFeed = 4, Clear = 5, Enter = 6, Return = 6, Pause = 7, Capital = 8,
  CapsLock = 8, HangulMode = 9, KanaMode = 9, JunjaMode = 10, FinalMode = 11, HanjaMode = 12, KanjiMode = 12,
  Escape = 13, ImeConvert = 14, ImeNonConvert = 15, ImeAccept = 16, ImeModeChange = 17, Space = 18, PageUp = 19,
  Prior = 19, Next = 20, PageDown = 20, End = 21, Home = 22, Left = 23, Up = 24, Right = 25, Down = 26, Select = 27,
  Print = 28, Execute = 29, PrintScreen = 30, Snapshot = 30, Insert = 31, Delete = 32, Help = 33,
  // The digits run without a gap from 34 to 43, and those of the number pad from 74 to 83.
  // `TryGetNumber` relies on this when it subtracts the zero key.
  D0 = 34, D1, D2, D3, D4, D5, D6, D7, D8, D9,
  // Counts up to Z = 69, right before `LWin`. A name put in between would shift the letters after
  // it.
  A = 44, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  LWin = 70, RWin = 71, Apps = 72, Sleep = 73,
  NumPad0 = 74, NumPad1, NumPad2, NumPad3, NumPad4, NumPad5, NumPad6, NumPad7, NumPad8, NumPad9,
  Multiply = 84, Add = 85, Separator = 86, Subtract = 87, Decimal = 88, Divide = 89,
  F1 = 90, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, F13, F14, F15, F16, F17, F18, F19, F20, F21, F22, F23, F24,
  // Left and right keys have numbers of their own, while `Modifier` doesn't tell the sides apart.
  // `IsShift` therefore tests both keys.
  NumLock = 114, Scroll = 115, LeftShift = 116, RightShift = 117, LeftCtrl = 118, RightCtrl = 119, LeftAlt = 120,
  RightAlt = 121, BrowserBack = 122, BrowserForward = 123, BrowserRefresh = 124, BrowserStop = 125,
  BrowserSearch = 126, BrowserFavorites = 127, BrowserHome = 128, VolumeMute = 129, VolumeDown = 130, VolumeUp = 131,
  MediaNextTrack = 132, MediaPreviousTrack = 133, MediaStop = 134, MediaPlayPause = 135, LaunchMail = 136,
  SelectMedia = 137, LaunchApplication1 = 138, LaunchApplication2 = 139, Oem1 = 140, OemSemicolon = 140,
  OemPlus = 141, OemComma = 142, OemMinus = 143, OemPeriod = 144, Oem2 = 145, OemQuestion = 145, Oem3 = 146,
  OemTilde = 146, AbntC1 = 147, AbntC2 = 148, Oem4 = 149, OemOpenBrackets = 149, Oem5 = 150, OemPipe = 150,
  Oem6 = 151, OemCloseBrackets = 151, Oem7 = 152, OemQuotes = 152, Oem8 = 153, Oem102 = 154, OemBackslash = 154,
  ImeProcessed = 155, System = 156, DbeAlphanumeric = 157, OemAttn = 157, DbeKatakana = 158, OemFinish = 158,
  DbeHiragana = 159, OemCopy = 159, DbeSbcsChar = 160, OemAuto = 160, DbeDbcsChar = 161, OemEnlw = 161,
  DbeRoman = 162, OemBackTab = 162, Attn = 163, DbeNoRoman = 163, CrSel = 164, DbeEnterWordRegisterMode = 164,
  DbeEnterImeConfigureMode = 165, ExSel = 165, DbeFlushString = 166, EraseEof = 166, DbeCodeInput = 167, Play = 167,
  DbeNoCodeInput = 168, Zoom = 168, DbeDetermineString = 169, NoName = 169, DbeEnterDialogConversionMode = 170,
  Pa1 = 170, OemClear = 171, DeadCharProcessed = 172
};
// clang-format on

// A set of modifier keys.
enum class Modifier { None = 0, Alt = 1, Control = 2, Shift = 4, Windows = 8 };
// An enum class has no `|` of its own. Control with Shift is 2 | 4 = 6, and joining `None` changes
// nothing, as it is 0.
constexpr Modifier operator|(Modifier a, Modifier b) { return Modifier(int(a) | int(b)); }

// A set of mouse buttons. The empty set is None, which is a bit of its own and is never combined with the others.
enum class MouseButton { None = 1, Left = 2, Middle = 4, Right = 8 };
// Left with Right is 2 | 8 = 10. Here `None` is 1, so joining it to Left would give 3, which isn't
// equal to Left.
constexpr MouseButton operator|(MouseButton a, MouseButton b) { return MouseButton(int(a) | int(b)); }

// A zeroed value means `Start`; `TouchEvent` sets `Stationary` as its default explicitly.
enum class TouchPhase2 { Start = 0, Move = 1, End = 2, Stationary = 3, Canceled = 4 };

// The shape of the pointer.
enum class Cursor { Standard = 0, Cross = 1, Hand = 2, Move = 3, Rotate = 4 };

}  // namespace tessor
