/*
 * Turns what the user types into lengths, angles and counts, and turns values set by code back
 * into text. Signals of the text box lead through CommitTyped to the virtual Commit, which parses
 * the text, stores the value and raises the field's own signal, while the step buttons lead to
 * Step. Both paths, like the setters, write to the box through ShowText, which records the text as
 * settled. Comparing the box with that settled text is how typing is told from display, so code
 * that writes to the box directly makes its text count as typed.
 */
#include "frontend/ui/kit/InputFields.h"

#include <algorithm>
#include <cstdlib>

#include "engine/SceneObject.h"
#include "math/numbers/MathF.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"
#include "model/text/DistanceParser.h"
#include "model/text/Localization.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {
namespace {

// Has to match the "-" that the bounds have by default, and is compared before a bound is parsed.
const std::string NoBound = "-";
// Limits typed counts in both directions, so that adding a step can't overflow: 1,000,000 passes,
// 1,000,001 brings the old count back.
constexpr int LargestCount = 1'000'000;

// Lengths are read and written in `units`, if there are any, for the lifetime of this object.
class TemporaryUnits {
 public:
  explicit TemporaryUnits(std::optional<Settings::Units> units) : _previous(Settings::OutputUnits) {
    Settings::OutputUnits = units.value_or(_previous);
  }
  // Restoring in the destructor also covers early returns and a parser that throws.
  ~TemporaryUnits() { Settings::OutputUnits = _previous; }
  // A copy would write the old units back a second time, at the end of its own life.
  TemporaryUnits(const TemporaryUnits&) = delete;
  TemporaryUnits& operator=(const TemporaryUnits&) = delete;

 private:
  Settings::Units _previous;
};

// The maximum is applied last, so it wins if the bounds cross. With a minimum of "30 cm", a length
// of 20 cm becomes 30 cm.
Distance Bounded(Distance length, const std::string& minimum, const std::string& maximum) {
  if (minimum != NoBound) length = std::max(length, DistanceParser::Parse(minimum));
  if (maximum != NoBound) length = std::min(length, DistanceParser::Parse(maximum));
  return length;
}

// Whether a millimetre field reads `text` as millimetres: any bare number, or only a whole one while inches are shown.
bool MeansMillimetres(const std::string& text) {
  const char* allowed = Settings::OutputUnits == Settings::Units::Metric ? "0123456789.," : "0123456789";
  // Without the check for empty text, an empty field would count as millimetres, because nothing
  // in it is disallowed.
  return !text.empty() && text.find_first_not_of(allowed) == text.npos;
}

}  // namespace

void InputField::OnCreated() {
  if (!Digits) return;
  Digits->Submitted.Add(WhileAlive([this] {
    // Return on unchanged text confirms the value and raises no change. An emptied field goes to
    // CommitTyped, which ignores it.
    Digits->Text() == _settled ? Confirm() : CommitTyped();
    Digits->SetFocused(false);
  }));
  Digits->Tabbed.Add(WhileAlive([this] { CommitTyped(); }));
  Digits->Cancelled.Add(WhileAlive([this] { Digits->SetText(_settled); }));
  // CommitTyped skips an emptied box, so the settled text is put back here.
  Digits->Left.Add(WhileAlive([this] {
    CommitTyped();
    Digits->SetText(_settled);
  }));
}

// Unchanged text is not parsed again, because it is rounded: 4 inches, shown as "10.2 cm", would become 102 mm. The
// text counts as settled before it is committed, because the commit can show a message, which takes the focus away.
void InputField::CommitTyped() {
  if (Digits->Text().empty() || Digits->Text() == _settled) return;
  // This also lets ShowText replace the text during Commit: the field still has the focus, but its
  // text no longer differs from the settled one.
  _settled = Digits->Text();
  Commit();
}

// A new value doesn't replace what the user is typing. It comes, for example, from the tool that draws walls, when the
// pointer returns to the plan.
void InputField::ShowText(std::string text) {
  // Must be worked out before `_settled` changes. If "250" is settled, the user has typed "30" and
  // code sets "260", the box keeps "30", and Escape then brings "260".
  const bool isTyping = Digits->Focused() && Digits->Text() != _settled;
  // An empty text replaces even unfinished typing, so that Clear empties the box.
  const bool replaces = !isTyping || text.empty();
  _settled = std::move(text);
  if (replaces) Digits->SetText(_settled);
}

bool InputField::IsEnabled() const { return Digits->Active(); }

void InputField::SetIsEnabled(bool enabled) {
  Digits->SetActive(enabled);
  if (DigitsSpriteToggle) DigitsSpriteToggle->SetState(enabled);
  // Fields built without step buttons have no such toggle.
  if (!ButtonsSpriteToggle) return;
  ButtonsSpriteToggle->SetState(enabled);
  for (engine::Button* button : ButtonsSpriteToggle->Object().Below<engine::Button>(true)) button->SetActive(enabled);
}

bool InputField::IsSelected() const { return Digits->Focused(); }
void InputField::SetIsSelected(bool selected) { Digits->SetFocused(selected); }
void InputField::Clear() { ShowText({}); }

void InputField::OnPlusButtonClick() {
  if (IsEnabled()) Step(1);
}
void InputField::OnMinusButtonClick() {
  if (IsEnabled()) Step(-1);
}

void LengthInputContainer::OnCreated() {
  InputField::OnCreated();
  // Shows a value that was set before creation without a text, as SetParsedDistance does. Zero
  // leaves the box as it is.
  if (_value != Distance::Zero) ShowText(TextOf(_value));
}

// Keeps the exact length beside its rounded text, and raises no signal.
void LengthInputContainer::SetLength(Distance length) {
  ShowText(TextOf(length));
  _value = length;
}

void LengthInputContainer::SetEmpty() {
  Clear();
  _value = Distance::Zero;
}

void LengthInputContainer::SetTag(std::string tag) { Digits->Object().Tag = std::move(tag); }

// Bypasses ShowText, so the reading differs from the settled text and is committed on Return, Tab
// or leaving.
void LengthInputContainer::TypeReading(Distance reading) { Digits->SetText(TextOf(reading)); }

std::string LengthInputContainer::TextOf(Distance length) const {
  // Stays in force until the returned string has been made.
  const TemporaryUnits units(Units);
  return UseMilimetersInMetric ? DistanceFormatter::GetCurrentSmallUnitsDimensionString(length, true)
                               : DistanceFormatter::GetCurrentUnitsDimensionString(length, true);
}

std::string LengthInputContainer::TypedText() const {
  const std::string text(Trim(Digits->Text()));
  const bool millimetres = UseMilimetersInMetric && MeansMillimetres(text);
  return millimetres ? text + " " + Localization::Get("CORE_DIMENSIONS_UNITS_MM") : text;
}

std::optional<Distance> LengthInputContainer::Read(const std::string& text) const {
  const TemporaryUnits units(Units);
  return DistanceParser::TryParse(text);
}

Distance LengthInputContainer::StepSize() const {
  const TemporaryUnits units(Units);
  const bool imperial = Settings::OutputUnits == Settings::Units::Imperial;
  return DistanceParser::Parse(imperial ? IncrementStepImperial : IncrementStepMetric);
}

void LengthInputContainer::Commit() {
  const std::string text = TypedText();
  const std::optional<Distance> typed = Read(text);
  if (!typed) {
    // The old value is back before the signal, so a listener that shows a message finds the field
    // restored. Text of nothing but spaces is reverted silently.
    ShowText(TextOf(_value));
    if (!text.empty()) OnUnreadable.Raise();
    return;
  }
  _value = Bounded(*typed, MinimumValue, MaximumValue);
  // A length within the bounds keeps the user's own wording; a bounded one is written out anew.
  ShowText(_value == *typed ? text : TextOf(_value));
  OnDistanceChanged.Raise(_value);
}

void LengthInputContainer::Confirm() {
  if (!Digits->Text().empty()) OnConfirmed.Raise(_value);
}

void LengthInputContainer::Step(int direction) {
  // With a maximum of 100 cm and a step of 10 cm, minus takes 130 cm to 120 cm, not to 100 cm.
  const Distance stepped = DistanceParser::Limit(_value + StepSize() * float(direction));
  // Only the bound in the step's direction applies, so that a value outside the range moves back by steps and doesn't
  // jump.
  SetLength(direction > 0 ? Bounded(stepped, NoBound, MaximumValue) : Bounded(stepped, MinimumValue, NoBound));
  OnDistanceChanged.Raise(_value);
}

Angle AngleInputContainer::Value() const { return Angle::ParseDegrees(Digits->Text()); }

// Rounds the text but not the value: 33.333 degrees is shown as 33.33 and kept in full.
void AngleInputContainer::SetAngle(Angle angle) {
  ShowText(NumberText::Shortest(MathF::Round(angle.ToDegrees(), 2)));
  _value = angle;
}

void AngleInputContainer::Commit() {
  const std::optional<Angle> typed = Angle::TryParseDegrees(Digits->Text());
  if (!typed) return SetAngle(_value);
  // The same angle written differently, such as "45.0" for 45, raises nothing.
  if (*typed == _value) return;
  _value = *typed;
  OnAngleChanged.Raise(_value);
}

void AngleInputContainer::Step(int direction) {
  const auto bound = [](const std::string& text) { return Angle::ParseDegrees(text); };
  Angle angle = _value + bound(IncrementStepGrads) * float(direction);
  if (direction > 0) {
    // Wraps before the maximum is applied: 355 + 10 = 365 becomes 5. With a maximum of 90, 85 + 10
    // = 95 becomes 90.
    if (angle >= Angle::FromDegrees(360)) angle = angle - Angle::FromDegrees(360);
    if (MaximumValue != NoBound) angle = std::min(angle, bound(MaximumValue));
  } else {
    if (MinimumValue != NoBound) angle = std::max(angle, bound(MinimumValue));
    // Going down, the minimum comes first, then the wrap: -355 - 10 = -365 becomes -5 if there is
    // no minimum.
    if (angle <= Angle::FromDegrees(-360)) angle = angle + Angle::FromDegrees(360);
  }
  SetAngle(angle);
  OnAngleChanged.Raise(angle);
}

void CountInputContainer::SetCount(int count) {
  ShowText(std::to_string(count));
  _count = count;
}

void CountInputContainer::Step(int direction) {
  // Starts from the text in the box, not from `_count`, because Commit comes here with a direction
  // of 0 to report a typed number. "7" raises 7 when committed and 8 on plus.
  const std::optional<int> typed = NumberText::ReadInt(Digits->Text());
  if (!typed || std::abs(*typed) > LargestCount) return SetCount(_count);
  OnCountChanged.Raise(*typed + direction);
}

void AreaInputContainer::SetArea(Distance area) { ShowText(DistanceFormatter::GetCurrentUnitsAreaString(area, true)); }

}  // namespace tessor
