#pragma once
#include <string>
#include <vector>

#include "engine/ui/TextInput.h"
#include "frontend/ui/panel/SlidingCard.h"
#include "viewmodel/PanelActions.h"

namespace tessor {

class Stack;

// Base of the notes dialogs: text fields that are stored as attachments when the card closes.
class GenericAttachmentsUI : public SlidingCard {
 public:
  void Open() override;
  void Close() override;

 protected:
  Stack AddForm(engine::SceneObject& card);
  void AddField(Stack& rows, const char* caption, const char* attachmentId,
                int height = 32);  // the caption may be null
  virtual std::vector<Ref<IAttachment>> Attachments() const = 0;
  virtual void Update(const std::string& attachmentId, const AttachmentValue& value) = 0;

 private:
  struct Field {
    std::string AttachmentStringId;
    engine::Alive<engine::TextInput> DisplayTarget;
  };
  std::vector<Field> _fields;
};

// The dialog for the notes on the whole project.
class ProjectNotesUI : public GenericAttachmentsUI {
 public:
  void AddContent(engine::SceneObject& card);

 protected:
  std::vector<Ref<IAttachment>> Attachments() const override;
  void Update(const std::string& attachmentId, const AttachmentValue& value) override;
};

// The dialog for the notes on the selected element.
class ObjectNotesUI : public GenericAttachmentsUI {
 public:
  void AddContent(engine::SceneObject& card);

 protected:
  std::vector<Ref<IAttachment>> Attachments() const override;
  void Update(const std::string& attachmentId, const AttachmentValue& value) override;
};

}  // namespace tessor
