/*
 * Edits text attachments in the fields of a card. Open copies the stored texts into the fields and
 * Close writes back those that differ. The derived dialogs list their fields in AddContent and
 * choose where the texts live: the project's attachments or those of the selection. AddForm must
 * come before AddField, as it makes the stack of rows.
 */
#include "frontend/ui/dialogs/GenericAttachmentsUI.h"

#include <algorithm>

#include "frontend/ui/kit/Kit.h"
#include "model/project/Attachments.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int Top = 64, CardMargin = 8, CaptionWidth = 96, NotesHeight = 112;

// The first attachment with the id decides. A missing one and one whose value isn't text both give
// an empty string.
std::string TextOf(const std::vector<Ref<IAttachment>>& attachments, const std::string& id) {
  for (const Ref<IAttachment>& each : attachments) {
    const auto value = As<IMetaAttachment>(each);
    if (!value || value->AttachmentStringIdentifier != id) continue;
    // Kept in a local variable because text points into it.
    const AttachmentValue held = value->GetValue();
    const auto* text = std::get_if<std::string>(&held);
    return text ? *text : std::string();
  }
  return {};
}

}  // namespace

void GenericAttachmentsUI::Open() {
  const std::vector<Ref<IAttachment>> attachments = Attachments();
  SlidingCard::Open();
  for (const Field& field : _fields) field.DisplayTarget->SetText(TextOf(attachments, field.AttachmentStringId));
  // The cursor goes to the first empty field: with customer and address filled in, that is the
  // phone. If none is empty, the last field gets it, so a dialog needs at least one field.
  const auto empty =
      std::ranges::find_if(_fields, [](const Field& each) { return each.DisplayTarget->Text().empty(); });
  (empty == _fields.end() ? _fields.back() : *empty).DisplayTarget->SetFocused(true);
}

void GenericAttachmentsUI::Close() {
  SlidingCard::Close();
  const std::vector<Ref<IAttachment>> attachments = Attachments();
  for (const Field& field : _fields) {
    const std::string& text = field.DisplayTarget->Text();
    // Unchanged texts are not written, so opening and closing alone changes nothing. A field that
    // was empty and stays so creates no attachment, while clearing a text stores the empty one.
    if (text != TextOf(attachments, field.AttachmentStringId)) Update(field.AttachmentStringId, text);
  }
}

Stack GenericAttachmentsUI::AddForm(engine::SceneObject& card) {
  Kit::TextButton(card, "Done", Kit::ButtonKind::Primary, {.Right = 24, .Bottom = 20, .Width = 100, .Height = 36},
                  [this] { Close(); });
  return {Kit::Add(card, "Fields", {.Left = CardMargin, .Right = CardMargin, .Top = Top, .Bottom = 0}).Object(), 0};
}

void GenericAttachmentsUI::AddField(Stack& rows, const char* caption, const char* attachmentId, int height) {
  engine::SceneObject& row = rows.Row(height);
  // Without a caption the field takes the whole width of the row.
  const int left = caption ? CaptionWidth + Look::Gap : 0;
  const Place before{.Left = 0, .Top = 0, .Width = CaptionWidth, .Height = Look::Row};
  if (caption) Kit::Text(row, caption, before, {.Size = 13, .Colour = Look::Muted});
  engine::TextInput& input = Kit::TextField(row, {.Left = left, .Right = 0, .Top = 0, .Bottom = 0});
  // The height decides the kind of field: one taller than a standard row accepts several lines.
  input.SeveralLines = height > Look::Row;
  _fields.push_back({attachmentId, &input});
}

void ProjectNotesUI::AddContent(engine::SceneObject& card) {
  Stack rows = AddForm(card);
  // The last argument is the id under which the text is stored; under a changed id, texts stored
  // before would no longer be found.
  AddField(rows, "Customer", "customer");
  AddField(rows, "Address", "address");
  AddField(rows, "Phone", "phone");
  AddField(rows, "Notes", "DOCUMENT_COMMENT", NotesHeight);
}

std::vector<Ref<IAttachment>> ProjectNotesUI::Attachments() const {
  return Proxy().Properties.AttachmentProperties.DocumentAttachments();
}

void ProjectNotesUI::Update(const std::string& attachmentId, const AttachmentValue& value) {
  Proxy().Actions.Attachments.UpdateDocumentAttachment(attachmentId, value);
}

void ObjectNotesUI::AddContent(engine::SceneObject& card) {
  Stack rows = AddForm(card);
  AddField(rows, nullptr, "notes", NotesHeight);
}

// Uses the attachments of the selection, so the same id can hold a different text for another
// element.
std::vector<Ref<IAttachment>> ObjectNotesUI::Attachments() const {
  return Proxy().Properties.AttachmentProperties.SelectionAttachments();
}

void ObjectNotesUI::Update(const std::string& attachmentId, const AttachmentValue& value) {
  Proxy().Actions.Attachments.UpdateSelectionAttachment(attachmentId, value);
}

}  // namespace tessor
