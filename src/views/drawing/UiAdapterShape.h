#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "utility/ChangeTracker.h"
#include "utility/Listeners.h"
#include "views/drawing/ShapeTags.h"
#include "views/drawing/Shapes.h"
#include "views/drawing/ZIndexHint.h"

namespace tessor {

class EmptyShape;
class IUiAdapterShape;
template <class TShape>
class UiAdapterShape;

// What has happened to a drawable since the last frame.
enum class ChangeType { None = 0, Added = 1, Updated = 2, Removed = 3 };

// A visitor over the kinds of drawables, such as a renderer.
struct IUiAdapterShapesVisitor {
  virtual ~IUiAdapterShapesVisitor() = default;
  virtual void Accept(UiAdapterShape<AreaShape>& shape) = 0;
  virtual void Accept(UiAdapterShape<PolygonShape>& shape) = 0;
  virtual void Accept(UiAdapterShape<Pie>& shape) = 0;
  virtual void Accept(UiAdapterShape<Path>& shape) = 0;
  virtual void Accept(UiAdapterShape<BatchShape>& shape) = 0;
  virtual void Accept(UiAdapterShape<Image>& shape) = 0;
  virtual void Accept(UiAdapterShape<LineShape>& shape) = 0;
  virtual void Accept(UiAdapterShape<Text>& shape) = 0;
  virtual void Accept(UiAdapterShape<TheGridShape>& shape) = 0;
  virtual void Accept(EmptyShape& shape) = 0;
};

// A drawable: a shape with its z-index and its tags. Views and renderers know it by its id, which its copy in pixels
// shares.
class IUiAdapterShape : public ITrackable<IUiAdapterShape>, public std::enable_shared_from_this<IUiAdapterShape> {
 public:
  std::int64_t Id() const override { return _id; }
  void AddChanged(const void* owner, ChangeNotificationListener<IUiAdapterShape> listener) override {
    _changed.Add(owner, std::move(listener));
  }
  void RemoveChanged(const void* owner) override { _changed.Remove(owner); }
  // Tells the view that the drawable must be drawn anew.
  void Touch() { _changed.Send(*this); }

  tessor::ZIndexHint ZIndexHint() const { return _zIndexHint; }
  void SetZIndexHint(tessor::ZIndexHint value) {
    if (std::exchange(_zIndexHint, value) != value) Touch();
  }

  // Of two drawables with the same ZIndexHint, the one with the greater height lies above the other.
  Distance Height() const { return _height; }
  void SetHeight(Distance value) {
    if (std::exchange(_height, value) != value) Touch();
  }

  // The geometry, read-only; null for an EmptyShape.
  virtual const IShape* Shape() const = 0;
  // The geometry, for editing. Calls `Touch`, so that the drawable is drawn anew.
  virtual IShape* Change() = 0;
  virtual void Visit(IUiAdapterShapesVisitor& visitor) = 0;

  int ZIndex = 0;  // given by the view; the higher lies above the lower
  ShapeTags Tags;

  // Not used by the planner:
  std::string ToString() const { return std::to_string(_id) + ": tags: " + Tags.ToString(); }

 protected:
  IUiAdapterShape(tessor::ZIndexHint zIndexHint, ShapeTags tags)
      : Tags(std::move(tags)), _id(_nextId++), _zIndexHint(zIndexHint) {}
  // Copies the z-index and tags of `source`, and its id unless `newId` is set. Used for the copies in pixels.
  IUiAdapterShape(const IUiAdapterShape& source, bool newId)
      : ZIndex(source.ZIndex),
        Tags(source.Tags),
        _id(newId ? _nextId++ : source._id),
        _zIndexHint(source._zIndexHint),
        _height(source._height) {}

 private:
  inline static std::int64_t _nextId = 0;

  const std::int64_t _id;
  tessor::ZIndexHint _zIndexHint;
  Distance _height;
  Listeners<IUiAdapterShape&> _changed;
};

template <class TShape>
class UiAdapterShape final : public IUiAdapterShape {
 public:
  UiAdapterShape(TShape shape, tessor::ZIndexHint zIndexHint, ShapeTags tags = {})
      : IUiAdapterShape(zIndexHint, std::move(tags)), _shape(std::move(shape)) {}
  UiAdapterShape(TShape shape, const IUiAdapterShape& source, bool newId = false)
      : IUiAdapterShape(source, newId), _shape(std::move(shape)) {}

  const TShape* Shape() const override { return &_shape; }
  TShape* Change() override {
    Touch();
    return &_shape;
  }
  void Visit(IUiAdapterShapesVisitor& visitor) override { visitor.Accept(*this); }

 private:
  TShape _shape;
};

// Stands for a drawable of which nothing can be seen, like a line that runs beside the view.
class EmptyShape final : public IUiAdapterShape {
 public:
  explicit EmptyShape(const IUiAdapterShape& source) : IUiAdapterShape(source, false) {}
  const IShape* Shape() const override { return nullptr; }
  IShape* Change() override { return nullptr; }
  void Visit(IUiAdapterShapesVisitor& visitor) override { visitor.Accept(*this); }
};

// Makes the drawable of a shape, of whatever kind it is.
template <class TShape>
Ref<UiAdapterShape<TShape>> MakeDrawable(TShape shape, ZIndexHint zIndexHint, std::vector<Ref<IShapeTag>> tags = {}) {
  return New<UiAdapterShape<TShape>>(std::move(shape), zIndexHint, std::move(tags));
}

}  // namespace tessor
