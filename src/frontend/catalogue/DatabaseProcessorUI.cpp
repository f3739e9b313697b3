/*
 * Builds the start-up screens under one root object and switches between them. Build adds the
 * component, the progress column and three hidden cards, and stores pointers to the parts that
 * later calls fill with text or values. The column is active from the start; ShowOnly then leaves
 * just one card active, and no method here brings the column back. Skip and Download go out as
 * signals, while Quit acts on the program directly.
 */
#include "frontend/catalogue/DatabaseProcessorUI.h"

#include <utility>

#include "engine/App.h"
#include "engine/services/Resources.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Sprite.h"
#include "frontend/ui/kit/Kit.h"

namespace tessor {
namespace {

constexpr int Width = 480, MarkSize = 96;
constexpr Float2 CardSize{560, 200};

}  // namespace

// Compares by address, so the argument has to be one of these four objects; a different one would
// hide them all. Build must have filled the four pointers before the first call.
void DatabaseProcessorUI::ShowOnly(const engine::SceneObject& screen) {
  for (const auto& each : {_progress, _question, _downloadingUI, _errorUI}) each->SetActive(each.Get() == &screen);
}

void DatabaseProcessorUI::ShowError(const std::string& text) {
  _errorText->SetText(text);
  ShowOnly(*_errorUI);
}

void DatabaseProcessorUI::AddErrorUI(engine::SceneObject& root) {
  engine::SceneObject& card = Kit::Card(root, "ErrorUI", CardSize, {}, {});
  card.SetActive(false);
  _errorUI = &card;
  _errorText = &Kit::Text(card, {}, {.Left = 24, .Right = 24, .Top = 48, .Height = 64}, {.Size = 16});
  // The button on the right takes 24 + 124 = 148 from the card's edge, so 156 leaves a gap of 8
  // between the two.
  Kit::TextButton(card, "Quit", Kit::ButtonKind::Plain, {.Right = 156, .Bottom = 20, .Width = 100, .Height = 36},
                  [] { engine::App::Current().Quit(); });
  Kit::TextButton(card, "Skip", Kit::ButtonKind::Primary, {.Right = 24, .Bottom = 20, .Width = 124, .Height = 36},
                  [this] { SkipButtonClick.Raise(); });
}

void DatabaseProcessorUI::AddQuestion(engine::SceneObject& root) {
  engine::SceneObject& card = Kit::Card(root, "UserInputRequestObject", CardSize, {}, {});
  card.SetActive(false);
  _question = &card;
  _questionTitle =
      &Kit::Text(card, {}, {.Left = 24, .Right = 24, .Top = 24, .Height = 28}, {.Size = 18, .Strong = true});
  _questionText = &Kit::Text(card, {}, {.Left = 24, .Right = 24, .Top = 64, .Height = 48});
  Kit::TextButton(card, "Skip", Kit::ButtonKind::Plain, {.Right = 156, .Bottom = 20, .Width = 124, .Height = 36},
                  [this] { SkipButtonClick.Raise(); });
  Kit::TextButton(card, "Download", Kit::ButtonKind::Primary, {.Right = 24, .Bottom = 20, .Width = 124, .Height = 36},
                  [this] { DownloadButtonClick.Raise(); });
}

void DatabaseProcessorUI::AskForDownload(const std::string& titleKey, const std::string& text) {
  _questionTitle->SetKey(titleKey);
  _questionText->SetText(text);
  ShowOnly(*_question);
}

void DatabaseProcessorUI::AddDownloadingUI(engine::SceneObject& root) {
  engine::SceneObject& card = Kit::Card(root, "DownloadingUI", {CardSize.X, 456}, "UI_STARTUP_DB_DOWNLOADING", {});
  card.SetActive(false);
  _downloadingUI = &card;
  // The card is 456 high: 64 above and 72 below leave 320 for the list, the height of eight rows
  // of 40.
  _downloadList = &Kit::ScrollArea(card, {.Left = 24, .Right = 24, .Top = 64, .Bottom = 72});
  Kit::TextButton(card, "Quit", Kit::ButtonKind::Plain, {.Right = 24, .Bottom = 20, .Width = 100, .Height = 36},
                  [] { engine::App::Current().Quit(); });
}

void DatabaseProcessorUI::ShowDownloads(const std::vector<std::string>& names) {
  constexpr int RowWidth = 480, RowHeight = 40;
  ShowOnly(*_downloadingUI);
  engine::SceneObject& rows = _downloadList->Object().AddChild("Downloads", [&](engine::SceneObject& made) {
    Kit::Tie(made.Add<engine::Widget>(), {.Left = 0, .Top = 0});
    made.Add<engine::Grid>();
    for (const std::string& name : names) {
      engine::SceneObject& row = Kit::Add(made, "Download", {.Width = RowWidth, .Height = RowHeight}).Object();
      Kit::Text(row, {}, {.Left = 0, .Right = 0, .Top = 0, .Height = 20}).SetText(name);
      // Bars are stored in the order of the names, so that an index into the names also finds the
      // bar in ShowProgress.
      _downloads.push_back(&Kit::ProgressBar(row, {.Top = 26, .Width = RowWidth, .Height = 6}));
    }
  });
  rows.Get<engine::Grid>()->Layout();
  _downloadList->ToStart();
}

void DatabaseProcessorUI::ShowProgress(int download, float share) {
  // A number outside the list raises std::out_of_range; a negative one turns into a huge index and
  // ends the same way.
  engine::Slider& bar = *_downloads.at(std::size_t(download));
  bar.Set(share);
  // Scrolls only when the number changes: calls with 0, 0, 1, 1 scroll once, at the first 1, so
  // the user can move the list in between. The bar's parent is revealed, because that row also
  // holds the name.
  if (std::exchange(_runningDownload, download) != download)
    _downloadList->Reveal(*bar.Object().Parent()->Get<engine::Widget>());
}

DatabaseProcessorUI& DatabaseProcessorUI::Build(engine::SceneObject& root) {
  Kit::Background(root);
  DatabaseProcessorUI& made = root.Add<DatabaseProcessorUI>();
  engine::SceneObject& column = Kit::Add(root, "Progress", {.Width = Width, .Height = 220}).Object();
  made._progress = &column;
  // The picture is drawn at 192, twice its layout size of 96, which keeps detail on displays that
  // scale it up. A missing resource raises an error in value().
  Kit::Add<engine::Picture>(column, "BrandMark", {.Top = 0, .Width = MarkSize, .Height = MarkSize}).Texture =
      engine::Texture::DrawSvg(engine::Resource("pictures/BrandMark").value(), 2 * MarkSize);
  Kit::Text(column, {}, {.Left = 0, .Right = 0, .Top = 120, .Height = 28},
            {.Size = 18, .Strong = true, .Align = engine::TextAlign::Centre})
      .SetText(engine::App::Current().Setup().Product + " is loading...");
  made._progressBar = &Kit::ProgressBar(column, {.Top = 168, .Width = Width, .Height = 8});
  made._progressStep = &Kit::Text(column, {}, {.Left = 0, .Right = 0, .Top = 188, .Height = 20},
                                  {.Size = 12, .Colour = Look::Muted, .Align = engine::TextAlign::Centre});
  made.AddQuestion(root);
  made.AddDownloadingUI(root);
  made.AddErrorUI(root);
  return made;
}

}  // namespace tessor
