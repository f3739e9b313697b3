#pragma once

// Not used by the planner.
namespace tessor::Geom2D {

// A width and a height, however they are kept, from which a frame or an arc can take its size.
struct Dimension2D {
  virtual ~Dimension2D() = default;
  virtual double GetWidth() const = 0;
  virtual double GetHeight() const = 0;
  virtual void SetSize(double width, double height) = 0;
  void SetSize(const Dimension2D& size) { SetSize(size.GetWidth(), size.GetHeight()); }
};

}  // namespace tessor::Geom2D
