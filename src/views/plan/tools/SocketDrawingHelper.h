#pragma once
#include "math/primitives/CoordinateSpace2d.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

struct RoomObject;

// A layer with a crossed circle on each socket of some objects.
class SocketDrawingHelper : public SimpleDrawingLayer2D {
 public:
  SocketDrawingHelper() : SimpleDrawingLayer2D("SocketsDrawingLayer") {}

  CoordinateSpace2d Space;  // the view's plane, onto which the sockets are projected

  void DrawSockets(const RoomObject& object);
};

}  // namespace tessor
