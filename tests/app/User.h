#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Stage.h"
#include "math/measurements/Distance3.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {

class UiProxy;

// A simulated user of the whole application, with a mouse and a keyboard. Like a person, the user waits for widgets to
// appear, scrolls to them and can't reach covered ones; if a widget stays out of reach, an error ends the test.
//
// A widget is identified by its name or its text, if need be after those of its ancestors: "RightPanel/Delete". Places
// are in room coordinates, in whichever plan or elevation is shown.
class User {
 public:
  User();  // starts with an empty home folder, as on a first run
  ~User();

  void StartPlanner();  // a planner that still runs is cut off as by a power failure
  void Wait(double seconds);
  void WaitUntil(const std::string& what, const std::function<bool()>& isSo);

  // The panels
  void Click(std::string_view widget);
  void DoubleClick(std::string_view widget);
  void Type(std::string_view field, std::string_view text);   // replaces the field's text
  void Enter(std::string_view field, std::string_view text);  // like Type, then presses Return
  void Choose(std::string_view list, std::string_view entry);
  void Switch(std::string_view caption);

  // The room
  void PointAt(Distance3 place);
  void Click(Distance3 place);
  void Drag(Distance3 from, Distance3 to);
  void Drag(std::string_view widget, Distance3 to);
  void ClickDimension(const std::string& text);
  void ClickArrow(WallIterationType side);  // clicks the arrow beside a wall

  // The keyboard
  void Press(SDL_Keycode key, int modifiers = 0);
  void Enter(std::string_view text);  // types without clicking a field first, then presses Return

  // What there is to see
  bool Sees(std::string_view widget) const;
  bool CanClick(std::string_view widget) const;
  Float2 PlaceOf(std::string_view widget);  // waits until the widget is clickable; pixels from the bottom left
  std::string Reads(std::string_view field);
  std::vector<std::string> CatalogueEntries();  // the entries that the side browser lists
  Distance2 MiddleOfPlan() const;
  Ref<engine::Texture> Window();
  Ref<engine::Texture> View();  // a screenshot of the area between the panels, with the pointer moved away

  // The planner's internals: for the test to check, never to act on
  const UiProxy& Planner() const;
  std::vector<std::string> TakeLoggedErrors();

 private:
  using Choice = std::function<engine::SceneObject*(engine::SceneObject& named)>;

  engine::SceneObject& Reach(std::string_view widget, const Choice& choose = {});
  void ScrollTowards(const engine::SceneObject& object);
  Float2 PixelOf(Distance3 place) const;
  void ClickAt(Float2 pixel);
  void DragBetween(Float2 from, Float2 to);
  void Pause();
  void ShowWindow(bool shown);

  std::filesystem::path _home;  // outlasts each run of the application
  std::optional<engine::Stage> _stage;
};

}  // namespace tessor
