#pragma once
#include <optional>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/Line2D.h"
#include "geometry/shapes/QuadCurve2D.h"

namespace tessor::Geom2D {

// A strip along a segment of an outline, between that and its copy moved sideways.
class OutlineBorderPart {
 public:
  virtual ~OutlineBorderPart() = default;

  const Area& GetShape() const;
  Point2D GetStartPointOriginal() const { return GetOriginal().GetP1(); }
  Point2D GetEndPointOriginal() const { return GetOriginal().GetP2(); }
  // Lines that go on where the copy begins, backwards, and where it ends.
  StreightLine2D GetAdjoiningLineAtBeginning() const;
  StreightLine2D GetAdjoiningLineAtEnd() const;

 protected:
  explicit OutlineBorderPart(Ref<Shape> outline) : Outline(std::move(outline)) {}
  virtual const SegmentShape& GetOriginal() const = 0;
  virtual Ref<Shape> GetReversedOriginal() const = 0;

  Ref<Shape> Outline;

 private:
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
  // The copy may be a path of several curves.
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

}  // namespace tessor::Geom2D
