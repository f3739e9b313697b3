#pragma once
#include <algorithm>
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
  std::vector<std::any> ItemData;  // one value for each of Items, or empty
  bool IsLocalized = false;        // whether Items are localization keys
  bool KeepValue = false;          // on start, selects the first item if no value is set
  bool IsAnimated = false;         // the list fades out when it is closed
  int MaxHeight = 240;             // in UI units; 0 is replaced by the list's full height when it first opens
  PopupPlace Place = PopupPlace::Auto;
  PopupTrigger OpenOn = PopupTrigger::ClickOrTap;
  engine::Alive<engine::Label> TextLabel = {};  // shows the value
  engine::Signal<> OnChange;

  const std::optional<std::string>& Value() const { return _value; }
  void SetValue(std::optional<std::string> value);  // raises OnChange, unless `value` is nullopt
  std::any Data() const;                            // the ItemData of the selected item; empty if there is none

  void AddItem(std::string text, std::any data = {});
  void Clear();

  static UIPopupListWithScrollView* Opened();  // the list that is open, or null
  bool IsOpen() const { return bool(_list); }
  void Show();
  void Close();

  void OnStarted() override;
  void OnDisabled() override { Close(); }
  void OnInput() override;
  void OnClick() override;
  void OnDoubleClick() override;
  void OnMessage(std::string_view operation, std::string_view text) override;

  // Not used by the planner:
  void RemoveItem(const std::string& text);  // removes the first item with this text
  template <class T>
  void RemoveItemByData(const T& data) {  // removes the first item whose ItemData equals `data`
    const auto isEqual = [&](const std::any& each) {
      return each.type() == typeid(T) && std::any_cast<const T&>(each) == data;
    };
    if (const auto found = std::ranges::find_if(ItemData, isEqual); found != ItemData.end())
      RemoveAt(std::size_t(found - ItemData.begin()));
  }
  static UIPopupListWithScrollView* Current();  // the list whose OnChange is being raised, or null

 private:
  std::string TextOf(const std::string& item) const;
  void RemoveAt(std::size_t index);
  Float2 PlaceList(const engine::UiRoot& root, Float2 size) const;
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
