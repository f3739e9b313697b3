#pragma once
#include <unordered_map>
#include <vector>

#include "math/primitives/CoordinateSpace2d.h"
#include "views/drawing/DrawingLayers.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct Aperture;
struct ModelObject;
struct Mural;
struct RoofBevel;
struct Room;
struct RoomObject;
struct TiledSurfaceRegion;
struct Wall;

// A wall with its openings and slopes and with the murals and objects that stand at it, in the plane of its front. Its
// view tells it what to draw. An element keeps its drawable as long as it is shown, however it changes.
class WallViewDrawingLayer : public SimpleDrawingLayer2D {
 public:
  using SimpleDrawingLayer2D::SimpleDrawingLayer2D;

  CoordinateSpace2d Space;  // the view's plane, onto which the elements are projected

  // These draw an element, or bring its drawing up to date.
  void Refresh(const Ref<Wall>& wall);
  void Refresh(const Ref<Mural>& mural);
  void Refresh(const Ref<RoomObject>& object);
  void Refresh(const Ref<RoofBevel>& bevel);
  void Refresh(const Ref<Aperture>& aperture);
  bool IsDrawn(const Ref<ModelObject>& element) const { return _bodies.contains(element); }
  void RemoveAllBut(const std::vector<Ref<ModelObject>>& elements);

  // These two replace their previous drawing. With a null wall or no regions they only remove it.
  void DrawLength(const Wall* wall, const Room& room, float zoom);
  void DrawTiling(const std::vector<Ref<TiledSurfaceRegion>>& regions);

 private:
  using Shapes = std::vector<Ref<IUiAdapterShape>>;

  // Returns the element's drawable, creating it with these colours and this hint if there is none yet.
  template <class TShape>
  UiAdapterShape<TShape>& GetBody(const Ref<ModelObject>& element, Float4 fill, Float4 stroke, ZIndexHint hint);
  void Replace(Shapes& drawn, Shapes shapes);

  std::unordered_map<Ref<ModelObject>, Ref<IUiAdapterShape>> _bodies;
  Shapes _length, _tiling;
};

}  // namespace tessor
