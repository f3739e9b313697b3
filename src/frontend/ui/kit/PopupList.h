#pragma once
#include <any>
#include <optional>
#include <string>
#include <vector>

#include "engine/Signal.h"
#include "engine/ui/Label.h"

namespace tessor {

enum class PopupPlace { Auto = 0, Above = 1, Below = 2 };
enum class PopupTrigger { ClickOrTap = 0, RightClick = 1, DoubleClick = 2, Manual = 3 };

// A drop-down list. Its object is what people click; the list opens in front of everything and scrolls when it is long.
class UIPopupListWithScrollView : public engine::Component {
 public:
  std::vector<std::string> Items;
  std::vector<std::any> ItemData;  // one for each, or none
  bool IsLocalized = false;        // items are keys of texts
  bool KeepValue = false;          // starts with the first item
  int MaxHeight = 240;             // units
  PopupPlace Place = PopupPlace::Auto;
  PopupTrigger OpenOn = PopupTrigger::ClickOrTap;
  engine::Alive<engine::Label> TextLabel = {};  // shows the value
  engine::Signal<> OnChange;

  const std::optional<std::string>& Value() const { return _value; }
  void SetValue(std::optional<std::string> value);  // tells of it, unless it is none
  std::any Data() const;                            // of the value; empty: none

  void AddItem(std::string text, std::any data = {});
  void RemoveItem(const std::string& text);  // the first of that text
  void Clear();

  static UIPopupListWithScrollView* Current();  // the list that is open, or none
  bool IsOpen() const { return bool(_list); }
  void Show();
  void Close();

  void OnStarted() override;
  void OnDisabled() override { Close(); }
  void OnInput() override;
  void OnClick() override;
  void OnDoubleClick() override;
  void OnMessage(std::string_view operation, std::string_view text) override;

 private:
  std::string TextOf(const std::string& item) const;
  void ShowValue();
  void FillList(engine::SceneObject& list, Float2 size);
  void AddEntry(engine::SceneObject& column, const std::string& item);
  void Choose(int distance);
  void CloseWhenLeft();

  std::optional<std::string> _value;
  engine::Alive<engine::SceneObject> _list;
  std::vector<engine::Alive<engine::SceneObject>> _entries;
  int _selectionWatch = 0;
  bool _telling = false;
};

}  // namespace tessor
