#pragma once
#include <optional>
#include <vector>

#include "math/vectors/Angle.h"
#include "math/vectors/Float4.h"
#include "views/3d/DrawingLayers3D.h"
#include "views/3d/Picking.h"

namespace tessor {

class GeometryRendererComponent;

// The handles at a selected element in 3D: arrows along which it is moved, and a ring by which it is turned. This class
// draws them and finds the one under the pointer; it moves no element itself.
class View3DBoxObjectManipulator {
 public:
  enum ManipulatorElement { None = 0, X = 1, Y = 2, Z = 4, XY = 8, XZ = 16, ZR = 32 };

  // `elements` is a mask of ManipulatorElement. `angle` turns the arrows about the vertical, and `offset` shifts them
  // along their own axes; neither affects the ring.
  View3DBoxObjectManipulator(int elements, Angle angle, const Float3& offset = {});

  const Ref<SimpleDrawingLayer3D>& GetDrawingLayer() const { return _overlay; }
  void SetTransform(const GeometryTransform& value) { _manipulator->SetTransform(value); }

  struct Grab {
    ManipulatorElement Element;
    Float3 Axis;   // 1 on each axis that the handle moves along or turns about
    Float3 Point;  // where the handle was hit, in the room
  };
  // The nearest handle under the pointer, also behind other things.
  std::optional<Grab> GetTransformState(const std::vector<HitTestResult3D>& hits) const;
  // Whether the handle was hit in the middle of the element, no farther from there than an arrow's head is long. That
  // is measured across the view from `eye`.
  bool IsInMiddle(const Grab& grab, const Float3& eye) const;
  // Grabs another handle at the same point.
  Grab Exchange(const Grab& grab, ManipulatorElement element) const;

  // Highlights this handle alone; None removes the highlight.
  void Highlight(ManipulatorElement element);

 private:
  struct Handle {
    ManipulatorElement Element;
    Float3 Axis;
    Ref<SceneObject> Object;
  };
  struct Arrow {
    const Float3 &Start, &Direction, &Right, &Up;
  };
  void AddHandle(ManipulatorElement element, const Float3& axis, const Ref<SceneObject>& object);
  void AddArrow(ManipulatorElement element, const Float3& axis, const Arrow& arrow);
  void AddPlane(ManipulatorElement element, const Float3& axis, const Arrow& first);
  void AddRing();

  const Ref<SimpleDrawingLayer3D> _overlay;
  const Ref<SceneObject> _manipulator;  // the parent of all handles
  std::vector<Handle> _handles;
  // Draws the rotation ring beyond its curved arrow; visible only while that arrow is highlighted.
  Ref<GeometryRendererComponent> _restOfRing;
  ManipulatorElement _highlighted = None;
};

}  // namespace tessor
