/*
 * Draws toasts, prompts and a picture chooser as widgets under one root that is built on first
 * use. A prompt is built by BuildPrompt, and its buttons, keys and text field all lead to
 * EndPrompt, which destroys it and hands the answer to the caller. A toast removes itself instead,
 * through a routine on its own tween. The chooser builds its tiles without pictures and leaves the
 * textures to a routine on its scroll view.
 */
#include "frontend/ui/kit/WidgetDialogs.h"

#include <SDL_video.h>

#include <algorithm>
#include <utility>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/services/Files.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Tween.h"
#include "frontend/ui/kit/Kit.h"
#include "utility/Text.h"

namespace tessor {
namespace {

namespace fs = std::filesystem;
using engine::SceneObject;

constexpr float FadeTime = 0.2f;  // seconds
constexpr int PromptWidth = 420, LineHeight = 20, ToastHeight = 40, ToastDepth = 100;
constexpr int PictureSize = 128, PictureColumns = 4;

// Handles Return and Escape for a prompt, even while no text field has the focus.
class PromptKeys : public engine::Component {
 public:
  std::function<void()> Confirm, Cancel;

  void OnInput() override {
    for (const engine::KeyEvent& key : engine::App::Current().Input.Keys()) {
      if (!key.Down) continue;
      // Returns after the first match: the callback destroys the prompt that holds this component,
      // so later keys of the frame aren't handled.
      if (key.Key == SDLK_ESCAPE && Cancel) return Cancel();
      const bool confirms = key.Key == SDLK_RETURN || key.Key == SDLK_KP_ENTER;
      // While a text field has the focus, Return is left to it, since its Submitted event is bound
      // to the same confirmation.
      if (confirms && !engine::TextInput::Typing()) return Confirm();
    }
  }
};

// Plays the tween backwards after a delay and then destroys its object. The delay starts only once
// a frame has been drawn, and the last wait equals the tween's duration, so that the object isn't
// destroyed in the middle of the fade.
Routine FadeOut(engine::Tween* tween, double after) {
  co_await Wait::Drawn();
  co_await Wait::Seconds(after);
  tween->Play(false);
  co_await Wait::Seconds(tween->Duration);
  tween->Object().Destroy();
}

// Picture is a plain pointer, usable only while its tile exists; the routine that reads it is run
// by the scroll view that holds the tiles.
struct Thumbnail {
  fs::path File;
  engine::Picture* Picture;
};

// Decodes one thumbnail in each frame, and only once it is scrolled into view, because photos are large. A file that
// holds no usable picture gets a warning sign, and can't be chosen.
Routine ShowThumbnails(engine::ScrollView* view, std::vector<Thumbnail> missing) {
  while (!missing.empty()) {
    const auto next =
        std::ranges::find_if(missing, [view](const Thumbnail& each) { return view->Shows(*each.Picture); });
    if (next != missing.end()) {
      const Thumbnail thumbnail = std::move(*next);
      missing.erase(next);
      engine::Guard([&] {
        thumbnail.Picture->Texture = engine::Texture::DecodePhoto(engine::Files::Read(thumbnail.File), PictureSize);
      });
      if (!thumbnail.Picture->Texture) {
        SceneObject& tile = *thumbnail.Picture->Object().Parent();
        // Centres the sign on the picture: the picture spans 6 to 134 with its middle at 70, so a
        // sign 48 units high starts at 46.
        Kit::Icon(tile, "Warning", {.Top = 6 + PictureSize / 2 - 24, .Width = 48, .Height = 48}, Look::Line);
        tile.Get<engine::Button>()->SetActive(false);
      }
    }
    co_await Wait::NextFrame();
  }
}

}  // namespace

SceneObject& WidgetDialogs::Root() {
  if (!_root) _root = &engine::App::Current().Lasting().AddChild("Dialogs", Kit::BuildRoot);
  return *_root;
}

// A new toast takes the lowest free slot, so that it doesn't cover the toasts still shown.
void WidgetDialogs::ShowToast(const std::string& text, double seconds) {
  auto place = std::ranges::find_if(_toasts, [](const auto& toast) { return !toast; });
  // Adding a slot may reallocate the vector, so the iterator that emplace returns replaces the old
  // one.
  if (place == _toasts.end()) place = _toasts.emplace(place);
  const int bottom = 80 + int(place - _toasts.begin()) * (ToastHeight + Look::Gap);
  SceneObject& toast = Root().AddChild("Toast", [=](SceneObject& object) {
    engine::Widget& row = object.Add<engine::Widget>();
    Kit::Tie(row, {.Bottom = bottom, .Height = ToastHeight});
    row.Depth = ToastDepth;
    engine::Sprite& plate = Kit::Plate(object, "Round", {}, Look::Text);
    engine::Label& label = Kit::Text(object, {}, {}, {.Colour = Look::White, .Fit = engine::TextFit::Grow});
    label.SetText(text);
    plate.Fill(label.Object(), -20, 20, -10, 10);
    plate.Follow = engine::Following::EveryFrame;
    engine::Tween& fade = object.Add<engine::Tween>();
    fade.Kind = engine::TweenKind::Alpha;
    fade.To = {1, 0, 0, 0};
    fade.Duration = FadeTime;
    row.Colour.W = 0;
  });
  engine::Tween& fade = *toast.Get<engine::Tween>();
  fade.Play();
  // The fade counts as part of the toast's time: a toast of 3 seconds waits for 2.8 and fades for
  // 0.2.
  fade.Run(FadeOut(&fade, seconds - FadeTime));
  *place = &toast;
}

void WidgetDialogs::ShowPrompt(const engine::NativePrompt& prompt, PromptAnswer answer) {
  // The earlier caller gets its answer, as a cancellation, before the new callback is stored in
  // the same member.
  if (_prompt) EndPrompt(false);
  _answer = std::move(answer);
  BuildPrompt(Root().AddChild("Prompt"), prompt);
  engine::App::Current().Pointer.Select(_field ? &_field->Object() : nullptr);
}

void WidgetDialogs::BuildPrompt(SceneObject& parent, const engine::NativePrompt& prompt) {
  const auto end = [this](bool confirmed) { return [this, confirmed] { EndPrompt(confirmed); }; };
  // An absent part adds no height. A message and a field of one line give 64 + (60 + Gap) + (32 +
  // 2 Gap) + 64, which is 220 + 3 Gap; a prompt with neither is 128 units high.
  const int message = prompt.Message.empty() ? 0 : 3 * LineHeight + Look::Gap;
  const int field = prompt.Lines == 0 ? 0 : prompt.Lines * LineHeight + 12 + 2 * Look::Gap;
  const Float2 size(PromptWidth, float(64 + message + field + 36 + 28));
  _prompt = &parent;
  parent.AddChild("Card", [&](SceneObject& content) {
    SceneObject& card = Kit::Card(content, "Card", size, prompt.Title, prompt.Cancellable ? end(false) : Kit::Click());
    if (message > 0) {
      Kit::Text(card, prompt.Message, {.Left = 24, .Right = 24, .Top = 60, .Height = message - Look::Gap});
    }
    if (field > 0) {
      const int height = prompt.Lines * LineHeight + 12;
      engine::TextInput& input =
          Kit::TextField(card, {.Left = 24, .Right = 24, .Top = 60 + message, .Height = height}, prompt.Hint);
      input.SeveralLines = prompt.Lines > 1;
      input.SetText(prompt.Text);
      input.Submitted.Add(end(true));
      _field = &input;
    }
    const std::pair<std::string, bool> buttons[] = {{prompt.PositiveButton, true}, {prompt.NegativeButton, false}};
    int right = 24;
    for (const auto& [text, confirms] : buttons) {
      if (text.empty()) continue;
      Kit::TextButton(card, text, confirms ? Kit::ButtonKind::Primary : Kit::ButtonKind::Plain,
                      {.Right = right, .Bottom = 20, .Width = 100, .Height = 36}, end(confirms));
      right += 100 + Look::Gap;
    }
    PromptKeys& keys = card.Add<PromptKeys>();
    keys.Confirm = end(true);
    if (prompt.Cancellable) keys.Cancel = end(false);
  });
}

void WidgetDialogs::SetPromptText(const std::string& text) {
  if (_field) _field->SetText(text);
}

// The prompt is cleared before `answer` is called, because the callback may open the next prompt.
void WidgetDialogs::EndPrompt(bool confirmed) {
  if (!_prompt) return;
  // Read before the prompt and its field are destroyed. A confirmed prompt without a field answers
  // with an empty text, a cancelled one with nullopt.
  const std::string text = _field ? _field->Text() : "";
  const PromptAnswer answer = std::exchange(_answer, {});
  _prompt->Destroy();
  _prompt = {};
  _field = {};
  if (answer) answer(confirmed ? std::optional(text) : std::nullopt);
}

void WidgetDialogs::ChoosePicture(const std::vector<fs::path>& pictures, PictureAnswer answer) {
  if (_chooser) _chooser->Destroy();
  // Closing the chooser doesn't call the answer; the caller hears only of a chosen picture.
  const auto close = [this] { _chooser->Destroy(); };
  engine::Alive<engine::ScrollView> view;
  std::vector<Thumbnail> thumbnails;
  _chooser = &Root().AddChild("Pictures", [&](SceneObject& content) {
    constexpr int Pitch = PictureSize + 24;
    SceneObject& card = Kit::Card(content, "Card", {PictureColumns * Pitch + 44, 500}, "Gallery", close);
    // The sentence is translated with its placeholder still in it, and the folder's name is filled
    // in afterwards, so that one key serves for every folder.
    std::string source =
        engine::Label::Translate(pictures.empty() ? "No pictures in your folder %name%" : "From your folder %name%");
    ReplaceAll(source, "%name%", fs::path(engine::Files::Pictures()).filename().string());
    Kit::Text(card, {}, {.Left = 24, .Right = 24, .Top = 52, .Height = LineHeight}, {.Size = 13, .Colour = Look::Muted})
        .SetText(source);
    view = &Kit::ScrollArea(card, {.Left = 24, .Right = 12, .Top = 84, .Bottom = 16});
    SceneObject& tiles = Kit::Add(view->Object(), "Tiles", {.Left = 0, .Top = 0}).Object();
    engine::Grid& grid = tiles.Add<engine::Grid>();
    grid.Columns = PictureColumns;
    grid.Gap = {Look::Gap, Look::Gap};
    for (const fs::path& file : pictures) {
      engine::Sprite& tile = Kit::Plate(tiles, "Plate", {.Width = Pitch - Look::Gap, .Height = Pitch + 12});
      Kit::ListEntry(tile, [close, answer, file] {
        // Closes first: if the answer opens another chooser, a later call would close that one
        // instead.
        close();
        answer(file);
      });
      engine::Picture& picture =
          Kit::Add<engine::Picture>(tile.Object(), "Picture", {.Top = 6, .Width = PictureSize, .Height = PictureSize});
      picture.KeepAspect = true;
      thumbnails.push_back({file, &picture});
      Kit::Text(tile.Object(), {}, {.Left = 6, .Right = 6, .Bottom = 4, .Height = 18},
                {.Size = 12, .Align = engine::TextAlign::Centre})
          .SetText(file.filename());
    }
  });
  view->Run(ShowThumbnails(view.Get(), std::move(thumbnails)));
}

void WidgetDialogs::RaiseWindow() {
  if (SDL_Window* window = SDL_GL_GetCurrentWindow()) SDL_RaiseWindow(window);
}

}  // namespace tessor
