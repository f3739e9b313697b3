#pragma once
#include <functional>
#include <string>

#include "engine/Signal.h"
#include "engine/ui/Label.h"

namespace tessor::engine {

// Typed text. Switched off, it is read-only.
class TextInput : public Component {
 public:
  const std::string& Text() const;
  void SetText(std::string text, bool notify = true);
  bool Focused() const;
  void SetFocused(bool focused);

  bool Password = false;
  bool SeveralLines = false;  // line breaks come back as they were set
  Alive<Label> Display = {};
  // For each typed or pasted character; 0 refuses it.
  std::function<char32_t(const std::string& text, int position, char32_t added)> Filter;
  Signal<> Changed;    // also from SetText
  Signal<> Submitted;  // Return only
};

}  // namespace tessor::engine
