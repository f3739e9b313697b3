/*
 * Draws two kinds of widget into a batch, one from a named atlas picture or as a plain rectangle,
 * the other from its own texture.
 */
#include "engine/ui/Sprite.h"

#include <algorithm>

#include "engine/ui/WidgetBatch.h"

namespace tessor::engine {

void Sprite::Draw(WidgetBatch& batch) {
  if (Name.empty()) {
    batch.Rectangle(LocalRect(), Colour);
  } else {
    batch.Sprite(Name, LocalRect(), Colour);
  }
}

void Sprite::CopyFrom(const Component& source) {
  Widget::CopyFrom(source);
  // The cast is unchecked, so source must be a Sprite.
  Name = static_cast<const Sprite&>(source).Name;
}

void Picture::Draw(WidgetBatch& batch) {
  if (!Texture) return;
  Rect rect = LocalRect();
  if (KeepAspect) {
    // The smaller scale fits both sides: a texture of 200 by 100 in a widget of 100 by 100 gets
    // 0.5 and is drawn as 100 by 50, centred.
    const float scale = std::min(Width / float(Texture->Width()), Height / float(Texture->Height()));
    const float width = float(Texture->Width()) * scale, height = float(Texture->Height()) * scale;
    rect = {rect.Centre().X - width / 2, rect.Centre().Y - height / 2, width, height};
  }
  batch.Picture(Texture, rect, Colour);
}

void Picture::CopyFrom(const Component& source) {
  Widget::CopyFrom(source);
  const Picture& picture = static_cast<const Picture&>(source);
  Texture = picture.Texture;
  KeepAspect = picture.KeepAspect;
}

}  // namespace tessor::engine
