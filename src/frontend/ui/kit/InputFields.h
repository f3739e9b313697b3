#pragma once
#include <string>

#include "engine/Signal.h"
#include "engine/ui/TextInput.h"
#include "frontend/ui/kit/ColourToggles.h"
#include "math/measurements/Distance.h"
#include "math/vectors/Angle.h"

// Numbers that people type into panels. A field reports what they commit with Return or Tab or step with its buttons,
// never what code sets. Left in another way, it shows its value again.
namespace tessor {

class InputField : public engine::Component {
 public:
  engine::Alive<engine::TextInput> Digits = {};
  engine::Alive<SpriteColorToggle> DigitsSpriteToggle = {};
  engine::Alive<SpriteColorToggle> ButtonsSpriteToggle = {};  // its object has the plus and the minus button
  bool CommitsWhenLeft = false;                               // in a form, where nothing happens before it is saved

  bool IsEnabled() const;
  void SetIsEnabled(bool enabled);
  bool IsSelected() const;  // has the focus
  void SetIsSelected(bool selected);
  void Clear();        // the text; the value stays
  void CommitTyped();  // what was typed and not committed yet

  void OnPlusButtonClick();
  void OnMinusButtonClick();
  void OnCreated() override;

 protected:
  virtual void Commit() {}
  virtual void Step(int /*direction*/) {}
  void ShowText(std::string text);

 private:
  void Submit();

  std::string _settled;  // the text, until something is typed
};

// A length, typed with or without a unit. Steps and bounds are read as typed too: a bare number is centimetres, or
// inches while the planner shows inches.
class LengthInputContainer : public InputField {
 public:
  std::string MinimumValue = "-", MaximumValue = "-";  // "-": none
  std::string IncrementStepMetric = "10", IncrementStepImperial = "4\"";
  bool UseMilimetersInMetric = false;  // shows millimetres, and takes a bare number for them
  engine::Signal<Distance> OnDistanceChanged;

  Distance Value() const { return _value; }
  void SetLength(Distance length);
  void SetParsedDistance(Distance length) { _value = length; }  // the text stays
  void SetEmpty();
  void SetTag(std::string tag);        // of the text box's scene object
  void TypeReading(Distance reading);  // of a laser meter: as if it were typed

  void OnCreated() override;

 protected:
  void Commit() override;
  void Step(int direction) override;

 private:
  std::string TextOf(Distance length) const;
  std::string TypedText() const;

  Distance _value;
};

// An angle in degrees.
class AngleInputContainer : public InputField {
 public:
  std::string MinimumValue = "-", MaximumValue = "-", IncrementStepGrads = "10";
  engine::Signal<Angle> OnAngleChanged;

  Angle Value() const;  // as typed; raises a FormatError for a text that is no number
  void SetAngle(Angle angle);

 protected:
  void Commit() override;
  void Step(int direction) override;

 private:
  Angle _value;
};

// A whole number. It shows a new one only when it is told of it.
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

// An area, only shown.
class AreaInputContainer : public InputField {
 public:
  void SetArea(Distance area);  // mm²
};

}  // namespace tessor
