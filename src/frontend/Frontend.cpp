/*
 * Connects the planner to the engine's component callbacks. OnCreated builds a chain in which the
 * input translation refers to the actions and the actions to the planner, and OnDestroyed takes it
 * down from the other end. OnInput measures the panels and passes a snapshot of the input on,
 * OnFrame lets the planner compute and then polls the same translation, and OnRendered draws the
 * 2D view. The planner answers through the IUiAdapter methods, which swap views, set the cursor or
 * open prompts. The current view type decides how sizes and pointer positions are converted.
 */
#include "frontend/Frontend.h"

#include <array>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/input/GestureRecogniser.h"
#include "engine/services/NativeDialogs.h"
#include "engine/services/Resources.h"
#include "engine/ui/TextInput.h"
#include "frontend/AdditionalViewFrontend.h"
#include "frontend/LogOutput.h"
#include "frontend/NavigationViewFrontend.h"
#include "frontend/drawing/CoreTexture.h"
#include "frontend/scene3d/QualityManager.h"
#include "frontend/storage/PreferencesPersistentStorageProvider.h"
#include "frontend/ui/kit/InputFields.h"
#include "frontend/ui/kit/SafeArea.h"
#include "frontend/ui/panel/UiHelper.h"
#include "model/text/DistanceFormatter.h"
#include "model/text/DistanceParser.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "plugins/DevicePlugins.h"
#include "plugins/DistanceMeterPluginManager.h"
#include "plugins/PluginManager.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/base/View2DBase.h"

namespace tessor {
namespace {

constexpr float OverlapOfTopPanel = 6;  // pixels by which the 3D view extends under the top panel
// SetView3D creates the scene object under this name and EndScene3D finds it again by it, so no
// other object may use the name.
constexpr const char* SceneName = "3dHelper";

// Forwards input events to the planner's InputActions. An exception is logged and aborts only that one action.
class Actions : public IInputEventsListener {
 public:
  explicit Actions(InputActions& input) : _input(input) {}

  void OnMouseDown(const FrontendMouseEvent& e) override { Call<&InputActions::OnMouseDown>(e); }
  void OnMouseMove(const FrontendMouseEvent& e) override { Call<&InputActions::OnMouseMove>(e); }
  void OnMouseScroll(const FrontendMouseEvent& e) override { Call<&InputActions::OnMouseScroll>(e); }
  void OnMouseUp(const FrontendMouseEvent& e) override { Call<&InputActions::OnMouseUp>(e); }
  void OnKeyDown(const KeyboardEvent& e) override { Call<&InputActions::OnKeyDown>(e); }
  void OnKeyUp(const KeyboardEvent& e) override { Call<&InputActions::OnKeyUp>(e); }
  void OnDoubleTap(const TouchEvent& e) override { Call<&InputActions::OnDoubleTap>(e); }
  void OnTap(const TouchEvent& e) override { Call<&InputActions::OnTap>(e); }
  void OnDrag(const TouchEvent& e) override { Call<&InputActions::OnDrag>(e); }
  void OnDrag2Fingers(const TouchEvent& e) override { Call<&InputActions::OnDrag2Fingers>(e); }
  void OnDrag3Fingers(const TouchEvent& e) override { Call<&InputActions::OnDrag3Fingers>(e); }
  void OnPinch(const TouchEvent& e) override { Call<&InputActions::OnPinch>(e); }

 private:
  template <auto Action, class Event>
  void Call(const Event& e) {
    // The guard sits around a single call, so a tool that throws on a press still gets the release
    // that follows.
    engine::Guard([&] { (_input.*Action)(e); });
  }

  // Not owned: it is part of the planner's proxy, so this object has to go before the proxy does.
  InputActions& _input;
};

// Each picture is drawn when its cursor is first needed and then kept in the static array. The
// names are indexed by the value of the enum, so a new cursor needs its name at the same position.
// The standard cursor yields a null picture.
Ref<engine::Texture> CursorPicture(Cursor cursor) {
  static constexpr std::array Names{"", "CrossCursor", "HandCursor", "MoveCursor", "RotateCursor"};
  static std::array<Ref<engine::Texture>, Names.size()> pictures;
  const auto index = std::size_t(cursor);
  if (cursor != Cursor::Standard && !pictures[index]) {
    const auto file = engine::Resource("cursors/" + std::string(Names[index]));
    pictures[index] = engine::Texture::DrawSvg(file.value(), 32);
  }
  return pictures[index];
}

// Whether the selected element lies under the pointer.
bool IsOverSelection(const UiProxy& proxy) {
  // A view that isn't a View2DBase gives null here, and the answer is then false.
  const auto view = As<View2DBase>(proxy.CurrentView());
  const auto selection = proxy.Framework.SelectionManager->Selection();
  return view && selection && HitTestResultExtensions::ContainsObject(view->HitTestResults2D, *selection);
}

bool IsInWindow(Float2 pointer) {
  const engine::DeviceInfo& device = engine::App::Current().Device;
  return pointer.X >= 0 && pointer.X < float(device.Width) && pointer.Y >= 0 && pointer.Y <= float(device.Height);
}

}  // namespace

// The name is checked against the loaded texts, so LoadLocalization has to run first. A device set
// to "Serbo-Croatian" gets "Croatian" if there is such a translation, otherwise English.
std::string Frontend::GetDefaultLocalizationName() {
  const std::string& device = engine::App::Current().Device.Language;
  const std::string name = device == "Serbo-Croatian" ? "Croatian" : device;
  return Localization::HasLanguage(name) ? name : "English";
}

// The order matters: the logger comes before the first message, and the planner before the actions
// and the input translation that refer to it. The callbacks of the input translation read the
// proxy when they are called, not when they are set.
void Frontend::OnCreated() {
  LoggerBootstrap::InitializeEngineLogger();
  OrvLogger::Trace("Frontend starting up!");
  TextureFactory::Factory = New<CoreTextureFactory>();
  const engine::DeviceInfo& device = engine::App::Current().Device;
  Settings::SetDpi(device.Dpi);
  if (device.HandHeld) Settings::SetHandheld();
  MeasureView();

  _proxy = StartPlanner(*this);
  Object().Get<QualityManager>()->Follow(_proxy->WeakEvents.Misc);
  _actions = std::make_unique<Actions>(_proxy->Actions.Input);
  _input.emplace(*_actions);
  _input->View = [this] { return _proxy->CurrentView(); };
  _input->FindEditableText = [this](Float2 position) { return _painter.TryGetClickedText(position); };
  _input->EditText = [this](const Ref<UiAdapterShape<Text>>& text) { DisplayDimensionsInput(text); };
  _input->IsOverSelection = [this] { return IsOverSelection(*_proxy); };
  NavigationViewFrontend->SetProxy(_proxy.get());
  ListenToGestures();
  _input->ToView = [this](Float2 pointer) { return ToView(pointer); };
  if (auto* panels = engine::SceneObject::FindFirst<UiHelper>()) panels->InitializeHelper(*_proxy);
  for (auto* field : engine::SceneObject::FindAll<LengthInputContainer>())
    field->OnUnreadable.Add(WhileAlive([this] { ExplainLengths(_proxy->Actions.Context); }));

  // Each of these steps is guarded, so that a failure in one doesn't leave the window empty.
  engine::Guard([this] { LoadLocalization(); });
  // Comes after the texts, because the chosen language is checked against those that were loaded.
  engine::Guard([this] { LoadSettings(); });
  engine::Guard([this] { StartPlugins(); });
  UpdateViewSize();
  OrvLogger::Debug("Frontend started!");
  _proxy->Actions.Misc.CreateDefaultRoom();
}

// Subscribes to touch gestures, which replace the mouse on hand-held devices. Other devices get only the double tap.
void Frontend::ListenToGestures() {
  using Listener = IInputEventsListener;
  const auto listen = [this](engine::Signal<const engine::Gesture&>& gesture, InputTranslation::TouchAction action) {
    // The pen flag is read at each gesture, so RegisterTouchEvents and UnregisterTouchEvents take
    // effect without subscribing anew.
    gesture.Add(WhileAlive([this, action](const engine::Gesture& made) {
      if (!_input->OverrideTouchInputByPen || action == &Listener::OnDoubleTap) _input->OnTouch(action, made);
    }));
  };
  listen(Gestures->DoubleTap, &Listener::OnDoubleTap);
  if (!Settings::IsHandHeldDevice) return;
  OrvLogger::Trace("Registering touch callbacks because this appears to be a touch device");
  // A tenth of an inch whatever the density of the screen: 32 pixels at 320 dpi.
  Gestures->Tolerance = engine::App::Current().Device.Dpi * 0.1f;
  listen(Gestures->Tap, &Listener::OnTap);
  listen(Gestures->Drag, &Listener::OnDrag);
  listen(Gestures->Drag2, &Listener::OnDrag2Fingers);
  listen(Gestures->Drag3, &Listener::OnDrag3Fingers);
  listen(Gestures->Pinch, &Listener::OnPinch);
}

void Frontend::StartPlugins() {
  auto* plugins = engine::SceneObject::FindFirst<PluginManager>();
  if (!plugins) return;
  DevicePlugins::Start(*plugins);
  const auto received = [this](Distance reading) { DistanceMeterDistanceReceived(reading); };
  // The meter manager is expected on the same object as the PluginManager.
  auto& meters = *plugins->Object().Get<DistanceMeterPluginManager>();
  meters.SubscribeToEvent<Distance>("DistanceReceived", WhileAlive(received));
}

// Sends a laser meter reading to the open dimension prompt or the focused length field. If nothing is being typed, the
// planner applies it, unless a window covers the room.
void Frontend::DistanceMeterDistanceReceived(Distance reading) {
  // The prompt is asked first, since it isn't an engine text input and Typing() doesn't tell of
  // it.
  if (_editsDimension) {
    const std::string text = DistanceFormatter::GetCurrentUnitsDimensionString(reading, false);
    return AndroidNativeInterface::Instance().SetCurrentAlertValue(text);
  }
  const engine::TextInput* typing = engine::TextInput::Typing();
  if (!typing && UiHelper::Covered()) return;
  if (!typing) return _proxy->Actions.Input.OnDistanceMeterDistanceChanged(reading);
  // A focused field that isn't inside a LengthInputContainer ignores the reading, and the planner
  // doesn't get it either.
  if (auto* field = typing->Object().Above<LengthInputContainer>()) field->TypeReading(reading);
}

void Frontend::GenerateInputDownEvent() {
  if (Settings::IsHandHeldDevice) Gestures->Reset();
  _input->GenerateInputDownEvent(ReadInput());
}

// The snapshot is read at the moment of the call, so the release lands where the pointer is now.
// If the view has no open press or drag, nothing is sent.
void Frontend::GenerateInputUpEvent() {
  _input->GenerateInputUpEvent(ReadInput());
  if (Settings::IsHandHeldDevice) Gestures->Reset();
}

void Frontend::LoadLocalization() {
  const auto texts = engine::Resource("Localization");
  // A failure is only logged. The subscription below is still made, and LoadSettings then falls
  // back to English.
  if (!texts || !Localization::LoadCSV(*texts, false)) OrvLogger::Error("Failed to load localization data!");
  // Tied to the handle, so that OnDestroyed can end it. It is made before LoadSettings sets the
  // language.
  Localization::OnLocalizationChanged.Subscribe(_handle, [] {
    for (const engine::UiRoot* root : engine::SceneObject::FindAll<engine::UiRoot>())
      root->Object().Broadcast("OnLocalize");
  });
}

void Frontend::LoadSettings() {
  // Has a guard of its own, so that unreadable settings don't keep the language and the quality
  // below from being set.
  engine::Guard([this] { _proxy->Actions.Misc.LoadSettings("", GetDefaultLocalizationName()); });
  // The stored language may be one that the loaded texts don't have.
  if (!Localization::HasLanguage(Settings::Language)) Settings::Language = "English";
  Localization::SetLanguage(Settings::Language);

  const PreferencesPersistentStorageProvider settings;
  const auto quality = settings.TryGetValue<int>(Settings::SettingsPermanentStorageSectionName, "QUALITY");
  // An unsupported or absent value leaves the quality manager at the level it has.
  if (quality && QualityProperties::IsSupported(*quality)) Object().Get<QualityManager>()->SetQualityLevel(*quality);
}

// Runs against the order of creation: the input translation refers to the actions, and these to
// the planner's input, so each goes before what it uses. The navigation view outlives this call,
// and therefore has to forget the proxy first.
void Frontend::OnDestroyed() {
  _handle.UnsubscribeAll();
  if (NavigationViewFrontend) NavigationViewFrontend->SetProxy(nullptr);
  _painter.Show({});
  _input.reset();
  _actions.reset();
  _proxy.reset();
  TextureFactory::Factory = {};
  OrvLogger::InitializeLogger({});
}

void Frontend::OnInput() {
  // Comes first, because a press is hit-tested at once, and ToView converts its position with the
  // offsets measured here.
  MeasureView();
  _input->OnInput(ReadInput());
  ShowCursor();
}

void Frontend::OnFrame() {
  // Until the planner has shown its first view there is nothing to update, and no mouse input is
  // polled.
  if (_viewType == RenderableType::None) return;
  // If the planner throws, the painters and the input below still get their turn in this frame.
  engine::Guard([this] {
    _proxy->FrameStart();
    UpdateViewSize();
    _proxy->FrameEnd();
  });
  _painter.Update();
  NavigationViewFrontend->Painter.Update();
  _input->Poll(ReadInput());
}

// In 3D the painter has been emptied, and the camera renders the room instead.
void Frontend::OnRendered() { _painter.Draw(); }

// Computes the view size and work area from the panels' declared sizes, since at start-up they aren't laid out yet.
void Frontend::MeasureView() {
  const engine::DeviceInfo& device = engine::App::Current().Device;
  const float pixels = 1 / UiRoot->UnitsPerPixel();
  // In a small window the panels shrink; the views' texts shrink with them, or they would be larger than any caption.
  Settings::ScaleTexts(std::min(pixels, Settings::ScreenPixelsPerInch / 96));
  const UISafeAreaHelper::Insets unsafe = UISafeAreaHelper::ScreenInsets();
  const float left = unsafe.Left + (LeftPanelWidget->Width + float(SidebrowserWidget->Right.Offset)) * pixels;
  // The offset is negative where the panel reaches in from the right edge. With 2 pixels per unit,
  // an offset of -300 and no inset, this is -600, so the work area of a window 1920 pixels wide
  // ends at 1320.
  const float right = float(RightPanelWidget->Left.Offset) * pixels - unsafe.Right;
  const float bottom = unsafe.Bottom + BottomPanelWidget->Height * pixels;
  _topOffset = unsafe.Top + TopPanelWidget->Height * pixels;
  _viewSize = {float(device.Width), float(device.Height)};
  _workArea = {{left, _topOffset}, {_viewSize.X + right, _viewSize.Y - bottom}};
  // A 2D view keeps the whole window as its size, and the panels only narrow its work area.
  if (_viewType != RenderableType::Native) return;

  engine::Camera& camera = *Object().Get<engine::Camera>();
  // The 3D camera renders only between the side panels, so that its target is in the middle of the visible area.
  camera.SetPixelRect({left, 0, _workArea.Maximum.X - left, _viewSize.Y - _topOffset + OverlapOfTopPanel});
  // Read back from the camera, so that the planner gets the size that is really rendered.
  const engine::Rect shown = camera.PixelRect();
  _viewSize = {shown.Width, shown.Height};
}

// Passes on what MeasureView found last, so a change of the panels or of the view type has to be
// measured before.
void Frontend::UpdateViewSize() { _proxy->UpdateViewSize(_viewSize, _workArea, NavigationViewFrontend->GetViewSize()); }

Float2 Frontend::ToView(Float2 pointer) const {
  // The engine counts Y from the bottom and the views from the top.
  const float fromTop = float(engine::App::Current().Device.Height) - pointer.Y;
  if (_viewType != RenderableType::Native) return {pointer.X, fromTop};
  // The 3D view begins at the left panel and slightly under the top one. In a window 1000 pixels
  // high with a top offset of 60, a pointer at Y 900 is 100 from the top and 46 inside the view:
  // 100 - 60 + 6.
  return {pointer.X - _workArea.Minimum.X, fromTop - _topOffset + OverlapOfTopPanel};
}

// Whether the mouse turns or moves the view, and no tool has the pointer.
bool Frontend::MovesView(MouseButton pressed) const {
  // Without the left button, any other button moves the view. With it, the left button decides,
  // even if others are held too.
  if (!Has(pressed, MouseButton::Left)) return pressed != MouseButton::None;
  // In 2D the left button pans only while the pan button is on. In 3D it turns the view unless a
  // tool has locked the selection.
  if (_viewType != RenderableType::Native) return _proxy->Properties.State.BottomStrip.PanButtonState();
  return !_proxy->CurrentView()->ToolManager().ToolContext().IsSelectionLocked;
}

// What is dragged out of a list can also be put into the part of the room that the small plan covers, until Escape
// drops it.
bool Frontend::IsOverPanel() const {
  const engine::SceneObject* hovered = engine::App::Current().Pointer.Hovered();
  if (!hovered || hovered->Layer != PanelLayer) return false;
  // The UI root counts as empty space, or it would block the view wherever no widget lies.
  if (hovered->Tag == PointerPassesThrough || hovered->Get<engine::UiRoot>()) return false;
  const bool isItemInHand = _input->IsItemDragged() && _proxy->Properties.State.IsCreateModeToolActive;
  // The small plan is recognised by a common parent, so the siblings of its picture let the item
  // through as well.
  return !isItemInHand || hovered->Parent() != NavigationViewFrontend->TargetUITexture->Object().Parent();
}

// Gathers all that the input translation needs into one value, so that it doesn't have to ask the
// engine itself. OnInput, OnFrame and the synthetic events each take a fresh one.
InputFrame Frontend::ReadInput() const {
  const engine::App& app = engine::App::Current();
  InputFrame frame{.Pointer = app.Input.Position(), .Wheel = app.Input.Wheel(), .Modifiers = app.Input.Modifiers()};
  frame.Keys = app.Input.Keys();
  frame.Time = app.Input.Time();
  for (const engine::InputEvent& event : app.Input.Events())
    if (const auto* text = std::get_if<std::string>(&event); text && frame.Text.empty()) frame.Text = *text;
  constexpr MouseButton buttons[] = {MouseButton::Left, MouseButton::Right, MouseButton::Middle};
  for (int i = 0; i < 3; ++i) {
    if (!app.Input.Button(i)) continue;
    // The first held button replaces None, and further ones are added to it.
    frame.Pressed = frame.Pressed == MouseButton::None ? buttons[i] : frame.Pressed | buttons[i];
  }
  frame.OverPanel = IsOverPanel() || app.Pointer.IgnoresPress();
  // A tool's drag counts as blocked once it leaves the window, while turning or panning the view
  // may go on outside.
  frame.DraggedOut = !IsInWindow(frame.Pointer) && !MovesView(frame.Pressed);
  frame.OutsideWindow = !app.Input.OverWindow();
  frame.Typing = UiHelper::WidgetTakesKeys() || UiHelper::Covered();
  const engine::TextInput* typing = engine::TextInput::Typing();
  // Undo and redo then go to the view, since the field has no history of its own to step through.
  frame.InUntouchedField =
      typing && !typing->HasHistory() && typing->Object().Above<InputField>() && !UiHelper::Covered();
  return frame;
}

// Over a panel the standard cursor is shown, but the stored one is kept and returns with the
// pointer. The hot spot is the middle of the 32-pixel picture.
void Frontend::ShowCursor() const {
  const Cursor cursor = IsMouseInputObscured() ? Cursor::Standard : _storedCursor;
  engine::App::Current().Input.ShowCursor(CursorPicture(cursor), {16, 16});
}

// Undoes what a 3D view has set on the shared camera: its sky, its narrowed viewport, its position
// and its angle. EndScene3D has to run while the view type still says Native, or the old scene
// would stay.
void Frontend::SetView(Ref<View2DBase> view) {
  EndScene3D();
  engine::Camera& camera = *Object().Get<engine::Camera>();
  camera.Clear = engine::Camera::Clearing::Colour;
  camera.Background = Colors::White;
  camera.Viewport = {0, 0, 1, 1};
  Gestures->MinimumPinch = 10;
  Object().Get<QualityManager>()->Set2DViewQuality();
  Object().Position = Object().Euler = {0, 0, 0};
  _painter.Show(std::move(view));
  _viewType = RenderableType::GL;
  MeasureView();  // a view in 3D has a size of its own
  UpdateViewSize();
}

void Frontend::SetView3D(Ref<View3D> view) {
  // Also needed when one 3D view follows another, or two scenes would have the same name.
  EndScene3D();
  // Otherwise OnRendered would go on drawing the last 2D view over the room.
  _painter.Show({});
  engine::Camera& camera = *Object().Get<engine::Camera>();
  camera.Clear = engine::Camera::Clearing::Sky;
  camera.Background = Clear3DViewColor;
  Gestures->MinimumPinch = 30;
  Object().Get<QualityManager>()->Set3DViewQuality();
  _viewType = RenderableType::Native;
  // Added even if no BuildScene3D is set, since EndScene3D expects to find it.
  engine::SceneObject& scene = engine::App::Current().Scene().AddChild(SceneName);
  if (BuildScene3D) BuildScene3D(scene, view);
}

void Frontend::EndScene3D() {
  if (_viewType == RenderableType::Native) engine::SceneObject::Find(SceneName)->Destroy();
}

// Asks for a new value for a dimension that was clicked in the plan, with the present figure as
// the hint. The answer arrives later through one of the two callbacks, and both clear the flag
// that sends laser readings to the prompt.
void Frontend::DisplayDimensionsInput(const Ref<UiAdapterShape<Text>>& shape) {
  const bool isMetric = Settings::OutputUnits == Settings::Units::Metric;
  std::string title = Localization::Get("UI_EDIT_VALUE_DIALOG_TITLE");
  if (isMetric)
    title += " (" + Localization::Get("CORE_DIMENSIONS_UNITS_CM") + ")";  // the plan's figures lack the unit
  const engine::NativePrompt prompt{.Title = title,
                                    .Hint = shape->Shape()->TheText,
                                    .PositiveButton = Localization::Get("UI_MESSAGEBOX_BUTTON_OK"),
                                    .NegativeButton = Localization::Get("UI_MESSAGEBOX_BUTTON_CANCEL"),
                                    .DecimalNumber = isMetric};
  // Holds its own reference to the shape, so the shape survives a redraw of the plan while the
  // prompt is open.
  const auto submit = [this, shape](const std::string& text) {
    _editsDimension = false;
    if (const auto distance = DistanceParser::TryParse(text)) return TextInputSubmitted(*shape, *distance);
    // Text that can't be read as a length brings up the explanation; an empty answer just closes
    // the prompt.
    if (!text.empty()) ExplainLengths(_proxy->Actions.Context);
  };
  const auto cancel = [this] { _editsDimension = false; };
  // Set before the prompt is shown, so that a callback that comes at once isn't overwritten.
  _editsDimension = true;
  // WhileAlive ties both callbacks to this component, which they use through its pointer.
  AndroidNativeInterface::Instance().ShowAlertPrompt(prompt, WhileAlive(submit), WhileAlive(cancel));
}

// The shape must have an EditableDimensionTextTag. The tag says which measure the figure stands
// for, as the text alone doesn't.
void Frontend::TextInputSubmitted(const UiAdapterShape<Text>& shape, Distance distance) {
  const auto tag = shape.Tags.FindTagOfType<EditableDimensionTextTag>();
  _proxy->Actions.Misc.OnDimensionEdited(tag->Direction, tag->Measured, tag->EditType, distance);
}

void Frontend::SetNavigationView(Ref<View2DBase> view) {
  NavigationViewFrontend->SetNavigationView(std::move(view));
  // The planner is told the size of the small plan together with that of the main view, so a new
  // plan calls for an update.
  UpdateViewSize();
}

void Frontend::SetAdditionalView(Ref<View2DBase> view) { AdditionalViewFrontend->SetAdditionalView(std::move(view)); }

void Frontend::GetAdditinalViewScreenshot(Float2 size, std::function<void(Ref<ITexture>)> callback) {
  AdditionalViewFrontend->RenderPreviewTexture(
      size, [&](const Ref<engine::Texture>& picture) { callback(New<CoreTexture>(picture, true)); });
}

}  // namespace tessor
