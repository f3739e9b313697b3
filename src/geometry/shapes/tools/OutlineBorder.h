#pragma once
#include <list>
#include <memory>
#include <optional>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/Line2D.h"
#include "geometry/shapes/QuadCurve2D.h"
#include "utility/Errors.h"

// The border along an outline, as one strip for each segment and a piece for each corner.
// Not used by the planner.
namespace tessor::Geom2D {

// The strip between a segment of an outline (the original) and a copy of that segment moved sideways.
class OutlineBorderPart {
 public:
  virtual ~OutlineBorderPart() = default;

  const Area& GetShape() const;
  Point2D GetStartPointOriginal() const { return GetOriginal().GetP1(); }
  Point2D GetEndPointOriginal() const { return GetOriginal().GetP2(); }
  // The lines that continue the segment's offset copy: backwards from its start, and forwards from its end.
  virtual StreightLine2D GetAdjoiningLineAtBeginning() const;
  virtual StreightLine2D GetAdjoiningLineAtEnd() const;

  // For the caller's use: the shape and the border part that form this part's back side. Both are empty until set.
  std::optional<Area> BacksideShape;
  std::weak_ptr<OutlineBorderPart> BacksidePart;

 protected:
  explicit OutlineBorderPart(Ref<Shape> outline) : Outline(std::move(outline)) {}
  explicit OutlineBorderPart(Area shape) : _shape(std::move(shape)) {}
  virtual const SegmentShape& GetOriginal() const = 0;
  virtual Ref<Shape> GetReversedOriginal() const = 0;

  Ref<Shape> Outline;

 private:
  Area BuildPartShape() const;

  mutable std::optional<Area> _shape;  // built when first asked for
};

class LinePart : public OutlineBorderPart {
 public:
  LinePart(const Line2D& originalLine, const Line2D& outlineLine)
      : OutlineBorderPart(outlineLine.Copy()), _original(originalLine) {}

 protected:
  const SegmentShape& GetOriginal() const override { return _original; }
  Ref<Shape> GetReversedOriginal() const override { return New<Line2D>(_original.GetP2(), _original.GetP1()); }

 private:
  Line2D _original;
};

class QuadPart : public OutlineBorderPart {
 public:
  // `outlineQuad`, the copy moved sideways, may be a path of several curves.
  QuadPart(const QuadCurve2D& originalQuad, Ref<Shape> outlineQuad)
      : OutlineBorderPart(std::move(outlineQuad)), _original(originalQuad) {}

 protected:
  const SegmentShape& GetOriginal() const override { return _original; }
  Ref<Shape> GetReversedOriginal() const override {
    return New<QuadCurve2D>(_original.GetP2(), _original.GetCtrlPt(), _original.GetP1());
  }

 private:
  QuadCurve2D _original;
};

class CubicPart : public OutlineBorderPart {
 public:
  CubicPart(const CubicCurve2D& originalCubic, Ref<Shape> outlineCubic)
      : OutlineBorderPart(std::move(outlineCubic)), _original(originalCubic) {}

 protected:
  const SegmentShape& GetOriginal() const override { return _original; }
  Ref<Shape> GetReversedOriginal() const override {
    return New<CubicCurve2D>(_original.GetP2(), _original.GetCtrlP2(), _original.GetCtrlP1(), _original.GetP1());
  }

 private:
  CubicCurve2D _original;
};

// The piece that fills the gap between two strips. It has a shape but no original segment, so asking for one raises an
// error.
class CornerPart : public OutlineBorderPart {
 public:
  explicit CornerPart(const Shape& shape) : OutlineBorderPart(Area(shape)) {}

  StreightLine2D GetAdjoiningLineAtBeginning() const override { throw NotImplementedError(); }
  StreightLine2D GetAdjoiningLineAtEnd() const override { throw NotImplementedError(); }

 protected:
  const SegmentShape& GetOriginal() const override { throw NotImplementedError(); }
  Ref<Shape> GetReversedOriginal() const override { throw NotImplementedError(); }
};

// The parts along an outline, in order, and the shape of them all once SetShape has been called.
class OutlineBorder : public std::list<Ref<OutlineBorderPart>> {
 public:
  const Shape& GetShape() const;
  void SetShape(Ref<Shape> shape) { _shape = std::move(shape); }

 private:
  Ref<Shape> _shape;
};

}  // namespace tessor::Geom2D
