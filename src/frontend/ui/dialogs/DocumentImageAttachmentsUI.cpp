/*
 * Shows the project's photos as a grid of thumbnails and, on a click, one of them enlarged with a
 * field for its name. Adding, deleting and undoing go through the proxy's actions; the grid itself
 * changes when the event for changed attachments arrives, where OnDocumentAttachmentsChanged
 * compares the new list with _thumbnails. Previews are decoded later by a routine. _shownLarge is
 * set while a photo is enlarged and decides what Close does, and _lastRemoved holds the photo that
 * the undo button would bring back.
 */
#include "frontend/ui/dialogs/DocumentImageAttachmentsUI.h"

#include <algorithm>

#include "engine/App.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/kit/SmallWidgets.h"
#include "model/project/Attachments.h"
#include "plugins/ImageAttachmentsPlugin.h"
#include "plugins/PluginManager.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr std::size_t MostPictures = 12;
constexpr double SecondsToUndo = 10;
// Four columns take 4 * 160 + 3 * 8 = 664 pixels.
constexpr int Columns = 4, ItemWidth = 160, ItemHeight = 176, ItemGap = 8, PreviewSize = 128, PreviewTop = 12;
constexpr int LargeSize = 2048;  // pixels of an enlarged photo's longer side
constexpr int ButtonWidth = 140, ButtonHeight = 36, DeleteButton = 32;
constexpr Place Content{.Left = 20, .Right = 20, .Top = 64, .Bottom = 20};  // the content's place within the card

}  // namespace

void DocumentImageAttachmentsUI::OnCreated() {
  On(Proxy().WeakEvents.DocumentAttachments.DocumentAttachmentsChanged,
     [this](const std::vector<Ref<IAttachment>>& attachments) { OnDocumentAttachmentsChanged(attachments); });
}

// Thumbnails that are still valid are kept, with their decoded previews; what this adds on
// reopening is mainly the previews that are still to be made.
void DocumentImageAttachmentsUI::OnEnabled() {
  OnDocumentAttachmentsChanged(Proxy().Properties.AttachmentProperties.DocumentAttachments());
}

void DocumentImageAttachmentsUI::Close() {
  if (_shownLarge) return CloseFullPreview();
  ForgetRemoved();  // ends the offer to undo a deletion, which could put the picture into another project
  SlidingCard::Close();
}

// Brings the grid in line with the list without rebuilding it. With thumbnails for A and B and a
// new list of B and C, A's item is destroyed, B stays as it is and C is appended.
void DocumentImageAttachmentsUI::OnDocumentAttachmentsChanged(const std::vector<Ref<IAttachment>>& attachments) {
  std::erase_if(_thumbnails, [&](const Thumbnail& each) {
    const bool gone = std::ranges::find(attachments, each.Attachment) == attachments.end();
    if (gone) each.Item->Destroy();
    return gone;
  });
  for (const Ref<IAttachment>& each : attachments) {
    // The project's attachments include other kinds, such as the text notes; for those the cast
    // gives null and they are skipped.
    const auto image = As<ImageAttachment>(each);
    if (image && std::ranges::find(_thumbnails, image, &Thumbnail::Attachment) == _thumbnails.end())
      AddThumbnail(image);
  }
  _grid->Layout();

  const bool full = _thumbnails.size() >= MostPictures;
  _addButton->SetActive(!full);
  _noPictures->SetActive(_thumbnails.empty());
  // At the limit the offer to undo ends as well, since undoing would add one photo too many.
  // Example: of 12 photos one is deleted, then another is added; the grid is full again and the
  // deleted one can't return.
  if (full) ForgetRemoved();
  // Ends the former run before a new one starts, otherwise two routines would work through the
  // same thumbnails.
  _previews.Stop();
  // While the card is closed no previews are made; OnEnabled catches up.
  if (Object().ActiveInTree()) _previews = Run(CreatePreviews());
}

// The handlers capture the attachment itself by value: the parameter is a reference that they
// outlive, and a position in _thumbnails would shift when an earlier item is erased.
void DocumentImageAttachmentsUI::AddThumbnail(const Ref<ImageAttachment>& attachment) {
  Thumbnail added{.Attachment = attachment};
  added.Item = &_grid->Object().AddChild("Picture", [&](engine::SceneObject& item) {
    engine::Sprite& plate = item.Add<engine::Sprite>();
    plate.Name = "Plate";
    Kit::Tie(plate, {.Width = ItemWidth, .Height = ItemHeight});
    Kit::ListEntry(plate, [this, attachment] { OnFullPreviewRequested(attachment); });

    const Place square{.Top = PreviewTop, .Width = PreviewSize, .Height = PreviewSize};
    // The icon is centred in the height of the preview: (128 - 48) / 2 = 40 below its top.
    added.Placeholder = &Kit::Icon(item, "Photo", {.Top = PreviewTop + 40, .Width = 48, .Height = 48}, Look::Line);
    added.Preview = &Kit::Add<engine::Picture>(item, "Preview", square);
    added.Preview->KeepAspect = true;
    added.ImageName = &Kit::Text(item, {}, {.Left = 8, .Right = 8, .Bottom = 6, .Height = 24},
                                 {.Size = 13, .Align = engine::TextAlign::Centre});
    added.ImageName->SetText(attachment->ImageName);
    Kit::PlateButton(item, "Delete", "Delete", {.Right = 8, .Top = 8, .Width = DeleteButton, .Height = DeleteButton},
                     [this, attachment] { OnDeleteRequested(attachment); });
  });
  _thumbnails.push_back(added);
}

// Decodes one preview in each frame, because photos are large and would stall the UI.
Routine DocumentImageAttachmentsUI::CreatePreviews() {
  while (true) {
    // PreviewCreated is the only record of progress, so a new run goes on where a stopped one
    // ended.
    const auto next = std::ranges::find(_thumbnails, false, &Thumbnail::PreviewCreated);
    if (next == _thumbnails.end()) co_return;
    // Marks the attempt, not its success: a photo that can't be decoded counts as done and is not
    // tried again in the next frame.
    next->PreviewCreated = true;
    engine::Guard([&next] { CreatePreview(*next); });
    co_await Wait::NextFrame();
  }
}

// The icon turns into the warning before the decoding starts, so that it also stays if reading or
// decoding the image throws.
void DocumentImageAttachmentsUI::CreatePreview(const Thumbnail& thumbnail) {
  thumbnail.Placeholder->Name = "Warning";  // this icon stays if the picture can't be decoded
  thumbnail.Preview->Texture = engine::Texture::DecodePhoto(thumbnail.Attachment->GetImageData(), PreviewSize);
  if (!thumbnail.Preview->Texture) return;
  thumbnail.Placeholder->Object().SetActive(false);
}

// The source is the name of the plugin's method to invoke. The receiver is declared with its exact
// type because std::any gives a value back only as the type it was stored with; a bare lambda
// would not be recognized.
void DocumentImageAttachmentsUI::AddImageFrom(const char* source) {
  const auto add = [this](const Bytes& image) { Proxy().Actions.Attachments.AddDocumentImageAttachment(image, ""); };
  const Android::ImageAttachmentsPlugin::ImageReceiver receiver = WhileAlive(add);
  PluginManager::Instance().GetPlugin("ImageAttachmentsPlugin").Invoke(source, {std::any(receiver)});
}

void DocumentImageAttachmentsUI::OnDeleteRequested(const Ref<ImageAttachment>& attachment) {
  // One photo is remembered, so a second deletion replaces the first and just the latest can be
  // undone.
  _lastRemoved = attachment;
  // Passes the member rather than the parameter. The parameter refers to the copy inside the
  // delete button's click handler, which may go when the removal destroys the item.
  Proxy().Actions.Attachments.RemoveDocumentImageAttachment(_lastRemoved);
  _undoOffer->StartTimeframe();
}

void DocumentImageAttachmentsUI::OnUndoRemoveButtonClick() {
  // A copy is needed, since ForgetRemoved clears _lastRemoved. The photo returns as image data and
  // a name, through the same action as a new one.
  const Ref<ImageAttachment> removed = _lastRemoved;
  ForgetRemoved();
  Proxy().Actions.Attachments.AddDocumentImageAttachment(removed->GetImageData(), removed->ImageName);
}

// Clears the photo and ends the offer together, because the undo handler dereferences _lastRemoved
// without a check.
void DocumentImageAttachmentsUI::ForgetRemoved() {
  _lastRemoved = {};
  _undoOffer->StopTimeframe();
}

void DocumentImageAttachmentsUI::OnFullPreviewRequested(const Ref<ImageAttachment>& attachment) {
  _shownLarge = attachment;
  _fullPreview->Texture = engine::Texture::DecodePhoto(attachment->GetImageData(), LargeSize);
  _imageName->SetText(attachment->ImageName);
  _gridPage->SetActive(false);
  _fullPreviewPage->SetActive(true);
}

// Leaving the name field can call this after the preview was closed; _shownLarge is null by then
// and nothing is written. The name goes straight into the attachment, then into the thumbnail's
// label if there still is one.
void DocumentImageAttachmentsUI::TakeTypedName() {
  if (!_shownLarge) return;
  _shownLarge->ImageName = _imageName->Text();
  const auto thumbnail = std::ranges::find(_thumbnails, _shownLarge, &Thumbnail::Attachment);
  if (thumbnail != _thumbnails.end()) thumbnail->ImageName->SetText(_shownLarge->ImageName);
}

void DocumentImageAttachmentsUI::CloseFullPreview() {
  // Must come before _shownLarge is cleared, or the typed name would be lost.
  TakeTypedName();
  _shownLarge = {};
  // Lets go of the enlarged picture, which can be up to 2048 pixels long.
  _fullPreview->Texture = {};
  _fullPreviewPage->SetActive(false);
  _gridPage->SetActive(true);
}

void DocumentImageAttachmentsUI::AddContent(engine::SceneObject& card) {
  AddGrid(card);
  AddFullPreview(card);
}

void DocumentImageAttachmentsUI::AddGrid(engine::SceneObject& card) {
  engine::SceneObject& page = Kit::Add(card, "Pictures", Content).Object();
  _gridPage = &page;
  // Leaves 36 + 8 = 44 pixels free at the bottom for the add button and the undo panel.
  engine::ScrollView& list = Kit::ScrollArea(page, {.Left = 0, .Right = 0, .Top = 0, .Bottom = ButtonHeight + ItemGap});
  _grid = &Kit::Add(list.Object(), "Grid", {.Left = 0, .Top = 0}).Object().Add<engine::Grid>();
  _grid->Columns = Columns;
  _grid->Gap = {ItemGap, ItemGap};
  _noPictures =
      &Kit::Text(page, "No photos yet. They are saved with the project.", {.Left = 0, .Right = 0, .Height = 40},
                 {.Colour = Look::Muted, .Align = engine::TextAlign::Centre})
           .Object();

  // Photos come from the pictures folder alone, since the platform layer knows no camera.
  _addButton = &Kit::TextButton(page, "Add a photo", Kit::ButtonKind::Primary,
                                {.Left = 0, .Bottom = 0, .Width = ButtonWidth, .Height = ButtonHeight},
                                [this] { AddImageFrom("OpenGallery"); })
                    .Object();

  engine::SceneObject& undo =
      Kit::Add(page, "UndoPanel", {.Right = 0, .Bottom = 0, .Width = 300, .Height = ButtonHeight}).Object();
  // The timer sits on the card, not on the panel that it shows and hides, so it isn't deactivated
  // along with its target.
  _undoOffer = &card.Add<TimedObjectEnabler>();
  _undoOffer->Target = &undo;
  _undoOffer->EnabledTimeframe = SecondsToUndo;
  // Only a deletion starts the offer; opening the dialog must not show it, as there may be nothing
  // to undo.
  _undoOffer->StartsOnActivation = false;
  Kit::Text(undo, "Photo deleted", {.Left = 0, .Right = ButtonWidth + Look::Gap, .Top = 0, .Bottom = 0},
            {.Size = 13, .Colour = Look::Muted, .Align = engine::TextAlign::Right});
  Kit::TextButton(undo, "Undo", Kit::ButtonKind::Plain, {.Right = 0, .Top = 0, .Bottom = 0, .Width = ButtonWidth},
                  [this] { OnUndoRemoveButtonClick(); });
  undo.SetActive(false);
}

void DocumentImageAttachmentsUI::AddFullPreview(engine::SceneObject& card) {
  constexpr int BackWidth = 180, CaptionWidth = 56;
  engine::SceneObject& page = Kit::Add(card, "FullPreview", Content).Object();
  _fullPreviewPage = &page;
  Place above = Place::Whole();
  above.Bottom = ButtonHeight + ItemGap;
  _fullPreview = &Kit::Add<engine::Picture>(page, "Preview", above);
  _fullPreview->KeepAspect = true;
  Kit::Text(page, "Name", {.Left = 0, .Bottom = 0, .Width = CaptionWidth, .Height = ButtonHeight},
            {.Size = 13, .Colour = Look::Muted});
  // The field ends before the "Back to photos" button: its right margin is that button's width
  // plus a gap.
  _imageName = &Kit::TextField(
      page, {.Left = CaptionWidth, .Right = BackWidth + Look::Gap, .Bottom = 0, .Height = ButtonHeight});
  _imageName->Submitted.Add([this] { CloseFullPreview(); });
  _imageName->Left.Add(WhileAlive([this] { TakeTypedName(); }));  // the planner may be closed while the photo is shown
  Kit::TextButton(page, "Back to photos", Kit::ButtonKind::Primary,
                  {.Right = 0, .Bottom = 0, .Width = BackWidth, .Height = ButtonHeight},
                  [this] { CloseFullPreview(); });
  // The dialog starts with the grid; OnFullPreviewRequested and CloseFullPreview swap the two
  // pages, so that one is active at a time.
  page.SetActive(false);
}

}  // namespace tessor
