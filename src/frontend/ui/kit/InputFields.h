#pragma once
#include <optional>
#include <string>

#include "engine/Signal.h"
#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/ColourToggles.h"
#include "math/measurements/Distance.h"
#include "math/vectors/Angle.h"
#include "model/settings/Settings.h"

// Base of the number fields in panels. A field raises its signal when the user leaves it with a changed text, by Return
// or in another way, or clicks plus or minus, never when code sets the value. Escape and a text that is no number bring
// the old value back.
//
// A click elsewhere takes the focus away before any view hears of the click, so a typed value still goes to the element
// that was selected while the user typed.
namespace tessor {

class InputField : public engine::Component {
 public:
  engine::Alive<engine::TextInput> Digits = {};
  engine::Alive<SpriteColorToggle> DigitsSpriteToggle = {};
  // Gives the plus and minus buttons their enabled or disabled look. It must be on their parent object.
  engine::Alive<SpriteColorToggle> ButtonsSpriteToggle = {};

  bool IsEnabled() const;
  void SetIsEnabled(bool enabled);
  void SetIsSelected(bool selected);
  void Clear();  // empties the text but keeps the value

  void OnPlusButtonClick();
  void OnMinusButtonClick();
  void OnCreated() override;

  // Not used by the planner:
  bool IsSelected() const;  // whether the field has the keyboard focus

 protected:
  virtual void Commit() {}
  virtual void Confirm() {}  // called when the user presses Return and hasn't changed the text
  virtual void Step(int /*direction*/) {}
  void ShowText(std::string text);

 private:
  void CommitTyped();  // commits the text if the user has changed it

  std::string _settled;  // the text as last set or committed, to detect typing
};

// A field for a length, typed with or without a unit. The steps and bounds are parsed like typed text: a bare number is
// centimetres, or inches while the planner shows inches. So a bound names its unit.
class LengthInputContainer : public InputField {
 public:
  std::string MinimumValue = "-", MaximumValue = "-";  // "-" means no bound
  std::string IncrementStepMetric = "10", IncrementStepImperial = "4\"";
  bool UseMilimetersInMetric = false;         // shows millimetres, and reads a bare number as millimetres
  std::optional<Settings::Units> Units = {};  // in place of the planner's
  engine::Signal<Distance> OnDistanceChanged;
  engine::Signal<Distance> OnConfirmed;  // raised when the user presses Return in the unchanged field
  engine::Signal<> OnUnreadable;         // raised when a text is entered that is no length; the old value has come back

  Distance Value() const { return _value; }
  void SetLength(Distance length);
  void TypeReading(Distance reading);  // enters a laser meter's reading as if it were typed

  void OnCreated() override;

  // Not used by the planner:
  void SetParsedDistance(Distance length) { _value = length; }  // sets the value without updating the text
  void SetEmpty();
  void SetTag(std::string tag);  // tags the text box's scene object

 protected:
  void Commit() override;
  void Confirm() override;
  void Step(int direction) override;

 private:
  std::string TextOf(Distance length) const;
  std::string TypedText() const;
  std::optional<Distance> Read(const std::string& text) const;
  Distance StepSize() const;

  Distance _value;
};

// A field for an angle in degrees.
class AngleInputContainer : public InputField {
 public:
  std::string MinimumValue = "-", MaximumValue = "-", IncrementStepGrads = "10";
  engine::Signal<Angle> OnAngleChanged;

  void SetAngle(Angle angle);

  // Not used by the planner:
  Angle Value() const;  // parses the text; throws a FormatError if it is no number

 protected:
  void Commit() override;
  void Step(int direction) override;

 private:
  Angle _value;
};

// A field for a whole number. A click on plus or minus only raises OnCountChanged; the text changes when the listener
// calls SetCount.
class CountInputContainer : public InputField {
 public:
  engine::Signal<int> OnCountChanged;
  void SetCount(int count);

 protected:
  void Commit() override { Step(0); }
  void Step(int direction) override;

 private:
  int _count = 0;
};

// A read-only field for an area.
class AreaInputContainer : public InputField {
 public:
  void SetArea(Distance area);  // mm²
};

}  // namespace tessor
