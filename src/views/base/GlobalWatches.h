#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Listeners.h"
#include "utility/Ref.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

// Named values to watch while the planner runs, such as the pointer's position.
class GlobalWatches {
 public:
  struct Entry {
    std::string Name, Value;
    Listeners<> ValueChanged;

    // Not used by the planner:
    std::string NameValue() const { return Name + ": " + Value; }
  };

  static GlobalWatches& Instance();

  // Whether anybody watches. Otherwise nobody needs to make the texts, of which each pointer event has several.
  static bool AreWatched() { return !Instance().ValuesChanged.IsEmpty(); }
  static void Set(std::string_view name, std::string text) { Instance().SetText(name, std::move(text)); }
  Listeners<> ValuesChanged;  // sent when an entry is added

  Listeners<const std::string&> TextOutput;

  // Not used by the planner:
  const std::vector<Ref<Entry>>& Values() const { return _entries; }
  static void WriteLine(const std::string& text) { Instance().TextOutput.Send(text); }
  // A layer for shapes that a developer wants to see. `TransformShapes` copies them, in pixels, to `GetDebugShapes`.
  static CompositeDrawingLayer2D& GetDrawingLayer() { return Instance()._drawingLayer; }
  static const std::vector<Ref<IUiAdapterShape>>& GetDebugShapes() { return Instance()._debugShapes; }
  static void TransformShapes(Float2 viewSize, float zoom, Distance2 offset);

 private:
  void SetText(std::string_view name, std::string text);
  std::vector<Ref<Entry>> _entries;
  CompositeDrawingLayer2D _drawingLayer{"Global Watches Drawing Layer"};
  std::vector<Ref<IUiAdapterShape>> _debugShapes;
};

}  // namespace tessor
