/*
 * Drives the application through simulated input and reads back what is on the screen. Most
 * actions on widgets go through Reach, which searches the object tree, waits and scrolls until the
 * widget can be hit; actions in the room go through PixelOf, which turns a room position into a
 * window pixel. Actions end in Pause, so that the next one or a check finds the application
 * settled. Window pixels count from the bottom left, but those of the views and the work area
 * count from the top.
 */
#include "app/User.h"

#include <SDL_events.h>
#include <stdlib.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "app/PlannerScene.h"
#include "app/StartScene.h"
#include "catalogue/resources/ResourceDownloadManager.h"
#include "engine/services/DesktopClasses.h"
#include "engine/ui/Button.h"
#include "engine/ui/UserInterface.h"
#include "frontend/Frontend.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/kit/WidgetDialogs.h"
#include "frontend/ui/sidebrowser/SidebrowserItems.h"
#include "math/vectors/Float2Extensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/settings/Settings.h"
#include "viewmodel/UiProxy.h"
#include "views/base/View2DBase.h"
#include "views/drawing/AnchorPointHelper.h"
#include "views/input/InputEvents.h"
#include "views/plan/region/RegionView.h"

namespace tessor {
namespace {

using engine::SceneObject;
using Dimension = Ref<UiAdapterShape<Text>>;

constexpr int WindowWidth = 1280, WindowHeight = 800;
constexpr double PauseBetweenActions = 0.5;   // seconds: too long for a double click, too short for a tooltip
constexpr double TimeToRead = 0.32;           // seconds; at least as long as a message lets answers wait
constexpr std::chrono::seconds Patience{60};  // by the clock, since a busy machine reads the catalogues slowly
// Near the bottom right corner, as window pixels count from the bottom.
constexpr Float2 RestingPlace{WindowWidth - 2, 2};

const Frontend* FindFrontend() { return SceneObject::FindFirst<Frontend>(); }

// Whether a user would call the object `name`. An icon's object is named after its sprite, which users don't know.
bool IsCalled(const SceneObject& object, std::string_view name) {
  // An object with a label answers to the label's text alone; its own name is ignored.
  if (const auto* label = object.Get<engine::Label>()) return label->Text() == name;
  const auto* sprite = object.Get<engine::Sprite>();
  return object.Name == name && !(sprite && sprite->Name == name);
}

// Matches the path from the top down, with any number of levels between its parts. For
// "RightPanel/Delete", the objects below RightPanel are searched for "Delete", while its siblings
// are still searched for the whole path, because every call has its own copy of it. An inactive
// object hides everything below it.
void Collect(SceneObject& object, std::string_view path, std::vector<SceneObject*>& found) {
  if (!object.Active()) return;
  const std::size_t slash = path.find('/');
  if (IsCalled(object, path.substr(0, slash))) {
    // The search goes on below a full match, so nested objects of the same name are found too, the
    // outer one first.
    if (slash == path.npos)
      found.push_back(&object);
    else
      path.remove_prefix(slash + 1);
  }
  for (SceneObject* child : object.Children()) Collect(*child, path, found);
}

std::vector<SceneObject*> FindShown(std::string_view path) {
  std::vector<SceneObject*> found;
  for (SceneObject* root : {&engine::App::Current().Lasting(), &engine::App::Current().Scene()})
    Collect(*root, path, found);
  return found;
}

// Picks the part of a row that is a T.
template <class T>
SceneObject* PartWith(SceneObject& row) {
  const std::vector<T*> parts = row.Below<T>();
  return parts.empty() ? nullptr : &parts.front()->Object();
}

// The object counts as within itself. Running out of parents leaves null, which gives false.
bool IsWithin(const SceneObject* object, const SceneObject* above) {
  while (object && object != above) object = object->Parent();
  return object;
}

Float2 CentreOf(const SceneObject& object) { return object.Get<engine::Widget>()->ScreenRect().Centre(); }

// Whether a click at the object's centre hits the object, a child of it, or the button that it is the label of.
bool IsInReach(const SceneObject& object) {
  // An object without a widget has no rectangle on the screen, so this must come before CentreOf.
  if (!object.Get<engine::Widget>()) return false;
  const SceneObject* hit = engine::UserInterface::Current().ObjectAt(CentreOf(object));
  const auto* button = object.Above<engine::Button>();
  return IsWithin(hit, &object) || (button && hit == &button->Object());
}

std::vector<Dimension> EditableDimensions(const View2DBase& view) {
  std::vector<Dimension> dimensions;
  for (const auto& shape : view.TransformedVisibleShapes())
    if (const auto text = As<UiAdapterShape<Text>>(shape); text && text->Shape()->IsEditable)
      dimensions.push_back(text);
  return dimensions;
}

// Views count their pixels from the top.
Float2 ToWindow(Float2 pixel) { return {std::round(pixel.X), std::round(WindowHeight - pixel.Y)}; }

std::filesystem::path NewFolder() {
  // mkdtemp replaces the six X in place, which takes a string that can be changed, and creates a
  // folder that no other test has.
  std::string path = (std::filesystem::temp_directory_path() / "user-XXXXXX").string();
  return mkdtemp(path.data());
}

}  // namespace

User::User() : _home(NewFolder()) {}

User::~User() {
  // The application goes first, while its folder and its unit settings are still as it knows them.
  // The units are global, so they are reset for the next test in this process.
  _stage.reset();
  Settings::SetMetricSystem();
  std::filesystem::remove_all(_home);
}

void User::StartPlanner() {
  engine::AppSetup setup = engine::Stage::Windowed(WindowWidth, WindowHeight);
  setup.Company = setup.Product = "Tessor";
  setup.Scenes = {BuildPlannerScene};
  // Both folders lie in the home folder, so a second start finds what the first one left behind.
  setup.DataFolder = _home / "data";
  setup.CacheFolder = _home / "cache";
  const auto start = [](SceneObject& scene) {
    // Done inside the scene builder because it needs a current application. The tests look for
    // English captions.
    engine::App::Current().Device.Language = "English";
    engine::RegisterDesktopClasses(New<WidgetDialogs>());
    BuildStartScene(scene);
  };
  // emplace would also destroy the old stage, but only after the units had been reset under the
  // running application.
  _stage.reset();
  Settings::SetMetricSystem();  // as in a new process
  _stage.emplace(start, std::move(setup));
  ShowWindow(false);
  WaitUntil("the planner", [this] { return Sees("TopPanel"); });
  Pause();
}

// Splits the time into two frames: Wait(61) gives the application two frames of 30.5 seconds each.
void User::Wait(double seconds) { _stage->Frames(2, seconds / 2); }

// The condition is checked before the first frame, so nothing moves if it already holds. It is
// asked again after each frame and may act itself, as the one in Reach does when it scrolls.
void User::WaitUntil(const std::string& what, const std::function<bool()>& isSo) {
  const auto end = std::chrono::steady_clock::now() + Patience;
  while (!isSo()) {
    if (std::chrono::steady_clock::now() > end)
      throw InvalidOperationError("The user waited in vain for " + what + ".");
    std::this_thread::sleep_for(std::chrono::milliseconds(1));  // for the threads that read the catalogues
    _stage->Frames(1, 0.005);
  }
}

// The first frame starts what the action has asked for, such as a question. The second one draws that, and the third is
// long enough to read it and to end the animations.
void User::Pause() {
  _stage->Frames();
  // This frame of 0.18 seconds and the next one of 0.32 together make up the pause of 0.5 seconds.
  _stage->Frames(1, PauseBetweenActions - TimeToRead);
  _stage->Frames(1, TimeToRead);
}

// Returns the first match that a click would hit. With `choose`, the name identifies a row and the
// result is a part of it, such as its text box; rows without that part drop out. If nothing is in
// reach, the list scrolls by one notch towards the first candidate and the search starts afresh,
// so no pointer from an earlier round is used again.
SceneObject& User::Reach(std::string_view widget, const Choice& choose) {
  SceneObject* reached = nullptr;
  WaitUntil('"' + std::string(widget) + '"', [&] {
    std::vector<SceneObject*> candidates = FindShown(widget);
    if (choose) std::ranges::transform(candidates, candidates.begin(), [&](auto* named) { return choose(*named); });
    std::erase(candidates, nullptr);
    const auto found = std::ranges::find_if(candidates, [](const auto* each) { return IsInReach(*each); });
    if (found != candidates.end()) reached = *found;
    if (!reached && !candidates.empty()) ScrollTowards(*candidates.front());
    return reached != nullptr;
  });
  return *reached;
}

void User::ScrollTowards(const SceneObject& object) {
  const auto* list = object.Above<engine::ScrollView>();
  // Outside a list, or inside its visible part, scrolling can't help: the widget is covered, and
  // Reach just goes on waiting.
  if (!list || list->ScreenRect().Contains(CentreOf(object))) return;
  const Float2 middle = list->ScreenRect().Centre();
  // The wheel acts on what is under the pointer, so the pointer has to be over the list first.
  _stage->MoveTo(middle);
  // Y counts upwards, so an object above the middle of the list needs a turn up.
  _stage->Wheel(CentreOf(object).Y > middle.Y ? 1 : -1);
  Pause();
}

void User::ClickAt(Float2 pixel) {
  _stage->MoveTo(pixel);
  _stage->Press();
  _stage->Release();
  Pause();
}

void User::DragBetween(Float2 from, Float2 to) {
  constexpr int Steps = 4;
  _stage->MoveTo(from);
  _stage->Press();
  // The pointer stops at a quarter, a half and three quarters of the way, and ends exactly at the
  // target before the release.
  for (int step = 1; step <= Steps; ++step) _stage->MoveTo(from + (to - from) * float(step) / Steps);
  _stage->Release();
  Pause();
}

void User::Click(std::string_view widget) { ClickAt(CentreOf(Reach(widget))); }

void User::DoubleClick(std::string_view widget) {
  // There is no Pause between the two clicks, since its half second would make them two single
  // clicks.
  _stage->Click(Reach(widget));
  _stage->Press();
  _stage->Release();
  Pause();
}

void User::Type(std::string_view field, std::string_view text) {
  _stage->Click(Reach(field, PartWith<engine::TextInput>));
  // Selects the old text, so that what is typed next replaces it.
  _stage->Key(SDLK_a, KMOD_CTRL);
  _stage->Type(text);
  Pause();
}

void User::Enter(std::string_view field, std::string_view text) {
  Type(field, text);
  Press(SDLK_RETURN);
}

void User::Choose(std::string_view list, std::string_view entry) {
  ClickAt(CentreOf(Reach(list, PartWith<engine::Button>)));
  // A list opens either as a drop-down or as a panel of its own. Which one it is gets decided
  // once, after the pause that follows the click.
  Click((Sees("Drop-down List") ? "Drop-down List/" : "ManufacturerSeriesPanel/") + std::string(entry));
  // The panel may stay open after the choice and would then cover other widgets.
  if (Sees("ManufacturerSeriesPanel")) Click("ManufacturerSeriesPanel/UI_MESSAGEBOX_BUTTON_CLOSE");
}

void User::Switch(std::string_view caption) { ClickAt(CentreOf(Reach(caption, PartWith<engine::Toggle>))); }

// Finds where a room position appears in the current view. An elevation projects it onto the face
// of the wall that it shows, any other view onto its own plane. A position outside the work area
// throws, because a click there would land on a panel.
Float2 User::PixelOf(Distance3 place) const {
  const Ref<View2DBase> view = Planner().CurrentView2D();
  const auto surface = As<RegionView>(view);
  const CoordinateSpace2d plane = surface ? surface->Face()->CoordinateSpace.value() : view->GetCoordinateSpace();
  const Float2 pixel = view->CalculateWorldPosition(plane.Project(place)).PixelPosition;
  const BoundingBoxN<Float2>& free = FindFrontend()->ActualWorkAreaSize();
  // Compared before ToWindow flips the pixel, since the work area also counts from the top.
  if (pixel.X < free.Minimum.X || pixel.X > free.Maximum.X || pixel.Y < free.Minimum.Y || pixel.Y > free.Maximum.Y)
    throw InvalidOperationError("The user can't see the place " + place.ToMM().ToString() + ".");
  return ToWindow(pixel);
}

void User::PointAt(Distance3 place) { _stage->MoveTo(PixelOf(place)); }
void User::Click(Distance3 place) { ClickAt(PixelOf(place)); }
// Both pixels are worked out before the button goes down. The target therefore doesn't shift if
// the view changes during the drag, and an invisible place throws without leaving the button
// pressed.
void User::Drag(Distance3 from, Distance3 to) { DragBetween(PixelOf(from), PixelOf(to)); }

// The pointer first moves sideways, because a drag along the list would scroll it.
void User::Drag(std::string_view widget, Distance3 to) {
  const Float2 from = CentreOf(Reach(widget)), end = PixelOf(to);
  _stage->MoveTo(from);
  _stage->Press();
  _stage->MoveTo(from + Float2(20, 0));
  // Nears the target from 5 pixels to its left, pixel by pixel, so that the item receives several
  // moves over the room before it is dropped.
  for (int pixelsLeft = 5; pixelsLeft >= 0; --pixelsLeft) _stage->MoveTo(end - Float2(float(pixelsLeft), 0));
  _stage->Release();
  Pause();
}

void User::ClickDimension(const std::string& text) {
  for (const Dimension& dimension : EditableDimensions(*Planner().CurrentView2D())) {
    const Text& shown = *dimension->Shape();
    // The text has to match exactly, as the planner formats it. If several dimensions read the
    // same, the first is clicked.
    if (shown.TheText != text) continue;
    const float inset = float(shown.Size) / 2;
    // The base point may be on the edge of the text or at a corner. Moving inwards by half the
    // text size, turned along with the text, puts the click on the characters.
    const Float2 inwards = AnchorPointHelper::CalculateCenterForAnchorPoint(shown.BasePointPosition, {}, inset, inset);
    return ClickAt(ToWindow(shown.BasePoint + Rotate(inwards, shown.Rotation)));
  }
  throw InvalidOperationError("The user finds no dimension of " + text + ".");
}

void User::ClickArrow(WallIterationType side) {
  for (const auto& shape : Planner().CurrentView2D()->TransformedVisibleShapes()) {
    // The arrows are found by the tag on their hitbox, which also says to which side they lead.
    const auto arrow = shape->Tags.FindTagOfType<SwitchingArrowHitboxTag>();
    if (!arrow || arrow->Type != side) continue;
    const BoundingBoxN<Float2> bounds = shape->Shape()->GetBoundingRect();
    return ClickAt(ToWindow((bounds.Minimum + bounds.Maximum) / 2));
  }
  throw InvalidOperationError("The user finds no arrow to the next wall.");
}

void User::Press(SDL_Keycode key, int modifiers) {
  _stage->Key(key, modifiers);
  Pause();
}

void User::Enter(std::string_view text) {
  // SDL's key codes for digits, small letters and common punctuation equal their characters, so
  // each character serves as key and as text. Capital letters have no key code of their own.
  for (const char& character : text) _stage->Key(character, 0, {&character, 1});
  Press(SDLK_RETURN);
}

// Being shown is enough here: a widget that is covered or scrolled out of its list counts too.
// CanClick also asks whether a click would hit it, but neither of them waits or scrolls.
bool User::Sees(std::string_view widget) const { return !FindShown(widget).empty(); }

bool User::CanClick(std::string_view widget) const {
  return std::ranges::any_of(FindShown(widget), [](const SceneObject* each) { return IsInReach(*each); });
}

Float2 User::PlaceOf(std::string_view widget) { return CentreOf(Reach(widget)); }

std::string User::Reads(std::string_view field) {
  for (SceneObject* row : FindShown(field))
    if (const SceneObject* box = PartWith<engine::TextInput>(*row)) return box->Get<engine::TextInput>()->Text();
  throw InvalidOperationError("The user finds no field \"" + std::string(field) + "\".");
}

std::vector<std::string> User::CatalogueEntries() {
  WaitUntil("the catalogue", [this] { return !Sees("Sidebrowser/Loading"); });
  std::vector<std::string> names;
  for (const auto* entry : engine::App::Current().Scene().Below<SidebrowserItemPreview>())
    names.push_back(entry->Item->DisplayName());
  return names;
}

Distance2 User::MiddleOfPlan() const {
  const BoundingBoxN<Float2>& free = FindFrontend()->ActualWorkAreaSize();
  return Planner().CurrentView2D()->CalculateWorldPosition((free.Minimum + free.Maximum) / 2).World2DPosition;
}

// Drawing is most of what a frame costs, so the window is hidden while nobody looks.
void User::ShowWindow(bool shown) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = shown ? SDL_WINDOWEVENT_SHOWN : SDL_WINDOWEVENT_HIDDEN;
  _stage->Application().Handle(event);
}

Ref<engine::Texture> User::Window() {
  WaitUntil("pictures and models", [this] { return Planner().Framework.ResourceDownloadManager->IsIdle(); });
  // Lets the pictures and models that have just arrived enter the scene before the one frame that
  // is drawn.
  _stage->Frames();
  ShowWindow(true);
  _stage->Frames();
  ShowWindow(false);
  return _stage->Picture();
}

Ref<engine::Texture> User::View() {
  // Moved before the screenshot, so that no highlight or tooltip under the pointer gets into the
  // picture.
  _stage->MoveTo(RestingPlace);
  const Ref<engine::Texture> window = Window();
  const BoundingBoxN<Float2>& free = FindFrontend()->ActualWorkAreaSize();
  // The picture's rows count from the bottom, the work area from the top. An area from (300, 60)
  // to (1000, 700) starts at column 300 and row 100, and is 700 by 640 pixels.
  const int left = int(free.Minimum.X), bottom = WindowHeight - int(free.Maximum.Y);
  const auto view = New<engine::Texture>(int(free.Maximum.X) - left, int(free.Maximum.Y - free.Minimum.Y));
  for (int y = 0; y < view->Height(); ++y)
    std::ranges::copy(window->Pixels().subspan((bottom + y) * WindowWidth + left, view->Width()),
                      view->EditRows(y, 1).begin());
  return view;
}

const UiProxy& User::Planner() const { return *FindFrontend()->Proxy(); }

std::vector<std::string> User::TakeLoggedErrors() {
  // Empties the log, so each step answers only for the errors since the last call.
  std::vector<std::string> lines = std::exchange(_stage->Log, {});
  // The planner gives this one warning on purpose, whenever the tab for walls is open in 3D.
  const char* expected = "Edit mode tools for 3D are not implemented.";
  std::erase_if(lines, [&](const std::string& line) { return line.starts_with("Info") || line.ends_with(expected); });
  return lines;
}

}  // namespace tessor
