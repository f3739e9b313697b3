/*
 * Builds the loading screen: a progress bar, a line for the present step and a hidden card for
 * errors. Build sets the references that the other methods write to, so the component has to be
 * made through it. The error card offers to skip, which is left to the listeners of a signal, or
 * to quit the program.
 */
#include "frontend/ui/DatabaseProcessorUI.h"

#include "engine/App.h"
#include "engine/services/Resources.h"
#include "engine/ui/Sprite.h"
#include "frontend/ui/Kit.h"

namespace tessor {
namespace {

constexpr int Width = 480, MarkSize = 96;
constexpr Float2 CardSize{560, 200};

}  // namespace

void DatabaseProcessorUI::ShowError(const std::string& text) {
  // The text is set first, so the card does not appear with an earlier message.
  _errorText->SetKey(text);
  _errorUI->SetActive(true);
}

void DatabaseProcessorUI::AddErrorUI(engine::SceneObject& root) {
  engine::SceneObject& card = Kit::Card(root, "ErrorUI", CardSize, {}, {});
  card.SetActive(false);
  _errorUI = &card;
  _errorText = &Kit::Text(card, {}, {.Left = 24, .Right = 24, .Top = 48, .Height = 64}, {.Size = 16});
  // The click only raises the signal; the card stays open until someone else hides it.
  Kit::TextButton(card, "Skip", Kit::ButtonKind::Plain, {.Right = 132, .Bottom = 20, .Width = 100, .Height = 36},
                  [this] { SkipButtonClick.Raise(); });
  Kit::TextButton(card, "Quit", Kit::ButtonKind::Primary, {.Right = 24, .Bottom = 20, .Width = 100, .Height = 36},
                  [] { engine::App::Current().Quit(); });
}

DatabaseProcessorUI& DatabaseProcessorUI::Build(engine::SceneObject& root) {
  Kit::Background(root);
  DatabaseProcessorUI& made = root.Add<DatabaseProcessorUI>();
  engine::SceneObject& column = Kit::Add(root, "Progress", {.Width = Width, .Height = 220}).Object();
  // The mark is drawn at 2 * 96 = 192 for a place 96 wide, which keeps it sharp on dense screens.
  Kit::Add<engine::Picture>(column, "BrandMark", {.Top = 0, .Width = MarkSize, .Height = MarkSize}).Texture =
      engine::Texture::DrawSvg(engine::Resource("pictures/BrandMark").value(), 2 * MarkSize);
  Kit::Text(column, {}, {.Left = 0, .Right = 0, .Top = 120, .Height = 28},
            {.Size = 18, .Strong = true, .Align = engine::TextAlign::Centre})
      .SetText(engine::App::Current().Setup().Product + " is loading...");
  made._progressBar = &Kit::ProgressBar(column, {.Top = 168, .Width = Width, .Height = 8});
  made._progressStep = &Kit::Text(column, {}, {.Left = 0, .Right = 0, .Top = 188, .Height = 20},
                                  {.Size = 12, .Colour = Look::Muted, .Align = engine::TextAlign::Centre});
  made.AddErrorUI(root);
  return made;
}

}  // namespace tessor
