#pragma once
#include <memory>

#include "engine/ui/WidgetBatch.h"

namespace tessor::engine {

class VertexBuffer;

// Draws the user interface into the window, on top of what is there. Needs a window.
class WidgetRenderer {
 public:
  WidgetRenderer();
  ~WidgetRenderer();
  void Draw(const UserInterface& interface);

 private:
  void DrawRun(const WidgetRun& run, const UserInterface& interface);

  WidgetBatch _batch;
  std::unique_ptr<VertexBuffer> _vertices;
};

}  // namespace tessor::engine
