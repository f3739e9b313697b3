/*
 * Declares a card with two pages, the grid of photos and one enlarged photo. The grid follows the
 * project's attachments through an event, and AddContent must have created the widgets before
 * other methods use them.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/ui/Grid.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextInput.h"
#include "frontend/ui/panel/SlidingCard.h"

namespace tessor {

class ImageAttachment;
class TimedObjectEnabler;
struct IAttachment;

// The dialog with the photos attached to the project. New ones come from the camera or the gallery.
class DocumentImageAttachmentsUI : public SlidingCard {
 public:
  void AddContent(engine::SceneObject& card);
  void Close() override;  // if a full-size preview is open, closes only that preview

  void OnCreated() override;
  void OnEnabled() override;

 private:
  // Ties an attachment to the widgets that show it. The scene owns the widgets, so erasing a
  // Thumbnail doesn't remove its item; that has to be destroyed as well.
  struct Thumbnail {
    Ref<ImageAttachment> Attachment;
    engine::Alive<engine::SceneObject> Item = {};
    engine::Alive<engine::Sprite> Placeholder = {};
    engine::Alive<engine::Picture> Preview = {};
    engine::Alive<engine::Label> ImageName = {};
    // True once decoding was tried, even if it failed.
    bool PreviewCreated = false;
  };

  void AddGrid(engine::SceneObject& card);
  void AddFullPreview(engine::SceneObject& card);
  void OnDocumentAttachmentsChanged(const std::vector<Ref<IAttachment>>& attachments);
  void AddThumbnail(const Ref<ImageAttachment>& attachment);
  Routine CreatePreviews();
  static void CreatePreview(const Thumbnail& thumbnail);
  void AddImageFrom(const char* source);

  void OnDeleteRequested(const Ref<ImageAttachment>& attachment);
  void OnUndoRemoveButtonClick();
  void ForgetRemoved();

  void OnFullPreviewRequested(const Ref<ImageAttachment>& attachment);
  void TakeTypedName();
  void CloseFullPreview();

  std::vector<Thumbnail> _thumbnails;
  engine::Alive<engine::Grid> _grid;
  engine::Alive<engine::SceneObject> _gridPage, _noPictures, _addButton, _fullPreviewPage;
  engine::Alive<TimedObjectEnabler> _undoOffer;
  engine::Alive<engine::Picture> _fullPreview;
  engine::Alive<engine::TextInput> _imageName;
  // The run of CreatePreviews, kept so that it can be stopped when the attachments change.
  engine::RoutineHandle _previews;
  // Both are null when there is nothing to undo or no photo is enlarged.
  Ref<ImageAttachment> _lastRemoved, _shownLarge;
};

}  // namespace tessor
