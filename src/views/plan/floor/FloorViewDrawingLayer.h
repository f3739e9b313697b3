#pragma once
#include <unordered_map>
#include <vector>

#include "math/measurements/Distance.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/drawing/DrawingLayers.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct Aperture;
struct Floor;
struct Mural;
struct RoofBevel;
struct Room;
struct RoomObject;
struct Wall;

// Draws a room seen from above. The layer subscribes to no updates: its view tells it what to refresh.
class FloorViewDrawingLayer : public SimpleDrawingLayer2D {
 public:
  // How far beside an element the pointer may be to hit it, on the screen.
  struct ToleranceSet {
    Distance RoofBevel, Wall, Mural, Aperture, RoomObject, Region;
    static ToleranceSet FromSettings();
  };

  FloorViewDrawingLayer(const ToleranceSet& tolerances, std::string name);

  // These draw an element, or bring its drawing up to date.
  void Refresh(const Ref<Wall>& wall);
  void Refresh(const Ref<Mural>& mural);
  void Refresh(const Ref<RoomObject>& roomObject);
  void Refresh(const Ref<Aperture>& aperture);
  template <class T>
  void Refresh(const std::vector<Ref<T>>& items) {
    for (const Ref<T>& item : items) Refresh(item);
  }
  void RefreshRoofBevels(const Room& room);  // redraws all slopes, since each depends on the walls around it

  void Remove(const Ref<Wall>& wall);
  void Remove(const Ref<Mural>& mural);
  void Remove(const Ref<RoomObject>& roomObject);
  void Remove(const Ref<Aperture>& aperture);

  void RemoveAll();  // keeps the tiling

  // Raises an InvalidOperationError for a wall that isn't drawn.
  void SetFill(const Wall& wall, Float4 color);

  // Shows or hides doors, windows and roof slopes, which don't follow while a wall is dragged.
  void ShowBoundObjects(bool areShown);

  void DrawTiling(const Floor& floor);
  void RemoveTiling();

  // Updates the label with the floor's area, which is shown in rooms of 2 m² and more.
  void UpdateAreaDimension(const Room& room);

 private:
  using Shapes = std::vector<Ref<IUiAdapterShape>>;
  using ApertureShapes = ApertureDrawer::ApertureUIAdapterShapeContainer;
  struct RoomObjectShapes {
    Ref<UiAdapterShape<Image>> Picture;
    Ref<UiAdapterShape<PolygonShape>> Outline;  // coloured while the object is hovered or selected
  };

  void AddBoundObject(const Shapes& shapes);
  void RemoveBoundObject(const Shapes& shapes);
  Shapes GetBoundObjects() const;

  const ToleranceSet _tolerances;
  std::unordered_map<Ref<Wall>, Ref<UiAdapterShape<PolygonShape>>> _walls;
  std::unordered_map<Ref<Mural>, Ref<UiAdapterShape<AreaShape>>> _murals;
  std::unordered_map<Ref<RoomObject>, RoomObjectShapes> _roomObjects;
  std::unordered_map<Ref<Aperture>, ApertureShapes> _apertures;
  std::unordered_map<Ref<RoofBevel>, Ref<UiAdapterShape<AreaShape>>> _roofBevels;
  Shapes _tiling;
  Ref<UiAdapterShape<Text>> _areaDimension;  // null while the room is too small for the label
  bool _areBoundObjectsShown = true;
};

}  // namespace tessor
