/*
 * Stores the watched texts in one shared instance and tells listeners only about real changes.
 */
#include "views/base/GlobalWatches.h"

#include <algorithm>

#include "model/settings/Settings.h"
#include "views/drawing/ViewZoomOffsetHelper.h"

namespace tessor {

GlobalWatches& GlobalWatches::Instance() {
  static GlobalWatches instance;
  return instance;
}

// A new name sends `ValuesChanged`, after the entry is in the list. A new text for a known name
// sends only that entry's `ValueChanged`, and an equal text sends nothing.
void GlobalWatches::SetText(std::string_view name, std::string text) {
  const auto known = std::ranges::find_if(_entries, [&](const auto& entry) { return entry->Name == name; });
  if (known == _entries.end()) {
    const auto entry = New<Entry>();
    entry->Name = name;
    entry->Value = std::move(text);
    _entries.push_back(entry);
    ValuesChanged.Send();
  } else if ((*known)->Value != text) {
    Entry& entry = **known;
    entry.Value = std::move(text);
    entry.ValueChanged.Send();
  }
}

void GlobalWatches::TransformShapes(Float2 viewSize, float zoom, Distance2 offset) {
  ViewZoomOffsetHelper toPixels(offset, viewSize, zoom, Settings::SmallGridLineStep);
  // Replaces the shapes of the previous call.
  Instance()._debugShapes = toPixels.ToPixels(GetDrawingLayer().Items());
}

}  // namespace tessor
