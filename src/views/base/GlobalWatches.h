#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "utility/Listeners.h"
#include "utility/Ref.h"

namespace tessor {

// Named values to watch while the planner runs, such as the pointer's position.
class GlobalWatches {
 public:
  struct Entry {
    std::string Name, Value;
    Listeners<> ValueChanged;
    std::string NameValue() const { return Name + ": " + Value; }
  };

  static GlobalWatches& Instance();

  // Values are set at each move of the pointer: their texts are made only while somebody shows them.
  bool IsShown = false;
  template <class MakeText>
  static void Set(std::string_view name, MakeText makeText) {
    if (Instance().IsShown) Instance().SetText(name, makeText());
  }
  const std::vector<Ref<Entry>>& Values() const { return _entries; }
  Listeners<> ValuesChanged;  // there is a new one

  static void WriteLine(const std::string& text) { Instance().TextOutput.Send(text); }
  Listeners<const std::string&> TextOutput;

 private:
  void SetText(std::string_view name, std::string text);
  std::vector<Ref<Entry>> _entries;
};

}  // namespace tessor
