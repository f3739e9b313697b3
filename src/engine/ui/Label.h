#pragma once
#include <functional>
#include <string>

#include "engine/ui/Widget.h"

namespace tessor::engine {

enum class TextAlign { Left, Centre, Right };
enum class TextFit { Grow, Shrink, Wrap };

// Text, set as it stands or by the key of a translated one.
class Label : public Widget {
 public:
  static inline std::function<std::string(const std::string& key)> Translate;  // set by the front end

  void SetText(std::string text);
  void SetKey(std::string key);  // read again at each enabling and on the message "OnLocalize"
  const std::string& Text() const;
  const std::string& Key() const;

  int Size = 14;
  TextAlign Align = TextAlign::Left;
  TextFit Fit = TextFit::Shrink;
  bool Links = false;  // [url=ADDRESS]text[/url]
  Float2 PrintedSize() const;
  std::string LinkAt(Float2 pixels) const;
};

}  // namespace tessor::engine
