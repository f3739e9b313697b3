#pragma once
#include <string>
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineN.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Colors.h"
#include "math/vectors/Float2.h"
#include "utility/Ref.h"

// The plain geometry that 2D views draw, in millimetres of the view's plane. Whoever changes a shape that is shown
// does so through its drawable (`drawing/UiAdapterShape.h`), which tells the view.
namespace tessor {

struct ITextureDescriptor;

struct Pen {
  Float4 Color = Colors::Magenta;  // glaring, so that an unset colour is noticed
  float Width = 1;                 // in pixels
  bool operator==(const Pen&) const = default;
};

struct Brush {
  Float4 Color = Colors::Magenta;
  bool operator==(const Brush&) const = default;
};

struct IShape {
  virtual ~IShape() = default;
  // Raises an InvalidOperationError for shapes without bounds: texts and the grid.
  virtual BoundingBoxN<Float2> GetBoundingRect() const = 0;
  virtual bool ContainsPoint(Float2 point, float tolerance) const = 0;

  bool BackgroundObject = false;  // decoration, which is ignored when the view zooms to fit the drawing
};

struct IFilledShape : IShape {
  IFilledShape() = default;
  IFilledShape(const tessor::Brush& brush, const tessor::Pen& pen) : Brush(brush), Pen(pen) {}

  tessor::Brush Brush;
  tessor::Pen Pen;
};

struct PolygonShape : IFilledShape {
  PolygonShape() = default;
  PolygonShape(std::vector<Float2> path, const tessor::Brush& brush, const tessor::Pen& pen)
      : IFilledShape(brush, pen), Path(std::move(path)) {}
  BoundingBoxN<Float2> GetBoundingRect() const override;
  bool ContainsPoint(Float2 point, float tolerance) const override;

  std::vector<Float2> Path;  // three points or more; it closes by itself
  std::vector<std::vector<Float2>> Holes;
};

struct AreaShape : IFilledShape {
  AreaShape() = default;
  AreaShape(tessor::Area area, const tessor::Brush& brush, const tessor::Pen& pen)
      : IFilledShape(brush, pen), Area(std::move(area)) {}
  BoundingBoxN<Float2> GetBoundingRect() const override;
  bool ContainsPoint(Float2 point, float tolerance) const override;

  tessor::Area Area;
};

struct Pie : IFilledShape {
  Pie() = default;
  Pie(Float2 location, float radius, const tessor::Brush& brush, const tessor::Pen& pen)
      : IFilledShape(brush, pen), Location(location), RadiusX(radius), RadiusY(radius) {}
  BoundingBoxN<Float2> GetBoundingRect() const override;
  bool ContainsPoint(Float2 point, float tolerance) const override;

  Float2 Location;  // of the centre
  float RadiusX = 0, RadiusY = 0;
  Angle StartDegree, EndDegree = Angle::FromDegrees(360);
};

// An open polyline.
struct Path : IShape {
  Path() = default;
  Path(std::vector<Float2> points, const tessor::Pen& pen) : Pen(pen), Points(std::move(points)) {}
  BoundingBoxN<Float2> GetBoundingRect() const override;
  bool ContainsPoint(Float2 point, float tolerance) const override;  // tests the path as a closed polygon

  tessor::Pen Pen;
  std::vector<Float2> Points;
};

// Many triangles and lines of one look as a single shape, such as the tiles or the joints of a floor: a drawable for
// each of them would make every frame slow. Hit tests never find a batch.
struct BatchShape : IFilledShape {
  using IFilledShape::IFilledShape;
  BoundingBoxN<Float2> GetBoundingRect() const override;
  bool ContainsPoint(Float2, float) const override { return false; }

  std::vector<Float2> Triangles;  // three corners each, filled by the brush
  std::vector<Float2> Lines;      // two ends each, drawn by the pen
};

struct Image : IShape {
  BoundingBoxN<Float2> GetBoundingRect() const override;
  bool ContainsPoint(Float2 point, float tolerance) const override;

  Float2 Location;  // of the centre
  Angle Rotation;
  Float2 Scale{1, 1};  // width and height
  Ref<const ITextureDescriptor> Texture;

  // Not used by the planner:
  Float2 GetActualSize() const { return Scale; }
};

// The point of a box that a position refers to: a corner, the middle of a side, or the centre.
enum class BasePointPosition {
  TopLeft = 0,
  Top = 1,
  TopRight = 2,
  Left = 3,
  Middle = 4,
  Right = 5,
  BottomLeft = 6,
  Bottom = 7,
  BottomRight = 8
};

// A label, which keeps its size at every zoom. It has no bounds, and the pointer doesn't find it.
struct Text : IShape {
  BoundingBoxN<Float2> GetBoundingRect() const override;
  bool ContainsPoint(Float2, float) const override { return false; }

  Float2 BasePoint;
  tessor::BasePointPosition BasePointPosition = tessor::BasePointPosition::TopLeft;
  tessor::Brush Brush;
  tessor::Brush Ground{Colors::Empty};  // fills the rectangle behind the text on the screen
  float KerningMultiplier = 1;
  Angle Rotation;
  int Size = 0;  // of the font
  std::string TheText;
  bool IsEditable = false;  // a dimension whose value can be typed in
};

// An infinite line, drawn across the whole view.
struct LineShape : IShape {
  LineShape(const LineN<Float2>& line, const tessor::Pen& pen) : Line(line), Pen(pen) {}
  BoundingBoxN<Float2> GetBoundingRect() const override;  // unbounded
  bool ContainsPoint(Float2, float) const override { return false; }

  LineN<Float2> Line;
  tessor::Pen Pen;
};

// The grid behind a view, in pixels. Line k is a big one if k minus its direction's big line offset is a multiple of
// `Settings::BigGridLineEvery`. It has no bounds, and the pointer doesn't find it.
struct TheGridShape : IShape {
  BoundingBoxN<Float2> GetBoundingRect() const override;
  bool ContainsPoint(Float2, float) const override { return false; }

  Pen BigLinePen, SmallLinePen;
  float LinesStep = 0;
  float FirstHorizontalLineOffset = 0, FirstVerticalLineOffset = 0;
  int HorizontalLines = 0, VerticalLines = 0;
  int HorizontalBigLineOffset = 0, VerticalBigLineOffset = 0;
};

}  // namespace tessor
