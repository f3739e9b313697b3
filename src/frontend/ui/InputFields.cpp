/*
 * Number fields for lengths, angles, counts and areas. The base class turns a submitted text into
 * Commit and the plus and minus buttons into Step; each kind decides what these do and raises its
 * own event. Lengths and angles keep the exact value beside the text, because the text is only a
 * formatted form of it.
 */
#include "frontend/ui/InputFields.h"

#include <algorithm>
#include <cstdlib>

#include "engine/SceneObject.h"
#include "math/MathF.h"
#include "model/DistanceFormatter.h"
#include "model/DistanceParser.h"
#include "model/Localization.h"
#include "model/Settings.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {
namespace {

const std::string NoBound = "-";
constexpr int LargestCount = 1'000'000;

// The maximum is applied last, so it wins if the two cross: a minimum of 5 with a maximum of 3
// gives 3.
Distance Bounded(Distance length, const std::string& minimum, const std::string& maximum) {
  if (minimum != NoBound) length = std::max(length, DistanceParser::Parse(minimum));
  if (maximum != NoBound) length = std::min(length, DistanceParser::Parse(maximum));
  return length;
}

bool IsWholeNumber(const std::string& text) {
  return !text.empty() && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace

void InputField::OnCreated() {
  if (!Digits) return;
  Digits->Submitted.Add(WhileAlive([this] {
    Commit();
    Digits->SetFocused(false);
  }));
}

bool InputField::IsEnabled() const { return Digits->Active(); }

void InputField::SetIsEnabled(bool enabled) {
  Digits->SetActive(enabled);
  if (DigitsSpriteToggle) DigitsSpriteToggle->SetState(enabled);
  if (!ButtonsSpriteToggle) return;
  ButtonsSpriteToggle->SetState(enabled);
  for (engine::Button* button : ButtonsSpriteToggle->Object().Below<engine::Button>(true)) button->SetActive(enabled);
}

bool InputField::IsSelected() const { return Digits->Focused(); }
void InputField::SetIsSelected(bool selected) { Digits->SetFocused(selected); }
void InputField::Clear() { Digits->SetText({}); }

void InputField::OnPlusButtonClick() {
  if (IsEnabled()) Step(1);
}
void InputField::OnMinusButtonClick() {
  if (IsEnabled()) Step(-1);
}

void LengthInputContainer::OnCreated() {
  InputField::OnCreated();
  // Zero is also what SetEmpty leaves behind, so it isn't written out and the field stays blank.
  if (_value != Distance::Zero) Show(_value);
}

void LengthInputContainer::SetLength(Distance length) {
  Show(length);
  _value = length;
}

void LengthInputContainer::SetEmpty() {
  Clear();
  _value = Distance::Zero;
}

void LengthInputContainer::Show(Distance length) {
  _shown = UseMilimetersInMetric ? DistanceFormatter::GetCurrentSmallUnitsDimensionString(length, true)
                                 : DistanceFormatter::GetCurrentUnitsDimensionString(length, true);
  Digits->SetText(_shown);
}

std::string LengthInputContainer::TypedText() const {
  const std::string text(Trim(Digits->Text()));
  // In a millimetre field, bare digits get the unit added, so 1200 is read as 1200 mm. Text with a
  // sign, a decimal point or a unit isn't a whole number here and goes to the parser as typed.
  const bool millimetres = UseMilimetersInMetric && IsWholeNumber(text);
  return millimetres ? text + " " + Localization::Get("CORE_DIMENSIONS_UNITS_MM") : text;
}

void LengthInputContainer::CommitTyped() {
  // Compares with the text last written, so that leaving a field untouched doesn't parse the
  // formatted text back over the exact value.
  if (!Digits->Text().empty() && Digits->Text() != _shown) Commit();
}

void LengthInputContainer::Commit() {
  const std::string text = TypedText();
  const std::optional<Distance> typed = DistanceParser::TryParse(text);
  // Unreadable text is replaced by the last good value, and no event is raised.
  if (!typed) return Show(_value);
  _value = Bounded(*typed, MinimumValue, MaximumValue);
  // A length that had to be bounded is written out anew: 50 typed under a minimum of 100 shows
  // 100. An accepted one keeps the user's own wording.
  if (_value != *typed) {
    Show(_value);
  } else {
    Digits->SetText(text);
    _shown = text;
  }
  OnDistanceChanged.Raise(_value);
}

void LengthInputContainer::Step(int direction) {
  const bool imperial = Settings::OutputUnits == Settings::Units::Imperial;
  const Distance step = DistanceParser::Parse(imperial ? IncrementStepImperial : IncrementStepMetric);
  // Starts from the stored value, so typing that hasn't been committed is overwritten.
  const Distance stepped = std::min(_value + step * float(direction), Settings::DistanceMaximumValue);
  // Each button minds the bound ahead of it: a value outside the other one may be stepped back.
  SetLength(direction > 0 ? Bounded(stepped, NoBound, MaximumValue) : Bounded(stepped, MinimumValue, NoBound));
  OnDistanceChanged.Raise(_value);
}

Angle AngleInputContainer::Value() const { return Angle::ParseDegrees(Digits->Text()); }

void AngleInputContainer::SetAngle(Angle angle) {
  Digits->SetText(NumberText::Shortest(MathF::Round(angle.ToDegrees(), 2)));
  _value = angle;
}

void AngleInputContainer::Commit() {
  const std::optional<Angle> typed = Angle::TryParseDegrees(Digits->Text());
  if (!typed || *typed == _value) return;
  _value = *typed;
  OnAngleChanged.Raise(_value);
}

void AngleInputContainer::Step(int direction) {
  const auto bound = [](const std::string& text) { return Angle::ParseDegrees(text); };
  Angle angle = _value + bound(IncrementStepGrads) * float(direction);
  if (direction > 0) {
    // Upwards, the angle wraps before it is bounded: 355 + 10 = 365 becomes 5. Downwards, it is
    // bounded first and then wraps: -355 - 10 = -365 becomes -5. Reaching 360 or -360 exactly
    // gives 0.
    if (angle >= Angle::FromDegrees(360)) angle = angle - Angle::FromDegrees(360);
    if (MaximumValue != NoBound) angle = std::min(angle, bound(MaximumValue));
  } else {
    if (MinimumValue != NoBound) angle = std::max(angle, bound(MinimumValue));
    if (angle <= Angle::FromDegrees(-360)) angle = angle + Angle::FromDegrees(360);
  }
  SetAngle(angle);
  OnAngleChanged.Raise(angle);
}

void CountInputContainer::SetCount(int count) {
  Digits->SetText(std::to_string(count));
  _count = count;
}

void CountInputContainer::Step(int direction) {
  const std::optional<int> typed = NumberText::ReadInt(Digits->Text());
  // Steps from the typed text, not from _count. The limit keeps the sum below far from
  // overflowing, and text beyond it or unreadable is replaced by the last count.
  if (!typed || std::abs(*typed) > LargestCount) return SetCount(_count);
  // Only announces the wanted count; the text and _count change when SetCount is called.
  OnCountChanged.Raise(*typed + direction);
}

void AreaInputContainer::SetArea(Distance area) {
  Digits->SetText(DistanceFormatter::GetCurrentUnitsAreaString(area, true));
}

}  // namespace tessor
