#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "math/primitives/Distance2Rectangle.h"
#include "utility/Ref.h"
#include "views/drawing/DrawingLayers.h"
#include "views/snapping/MovementProviders.h"
#include "views/snapping/SnappingPrimitive.h"

namespace tessor {

struct SnappingResult;

// Shows what something snapped to.
struct ISnappingFeedback {
  virtual ~ISnappingFeedback() = default;
  virtual Ref<IDrawingLayer2D> GetFeedbackDrawingLayer(float zoom) = 0;
};

struct CompositeSnappingFeedback : ISnappingFeedback {
  Ref<IDrawingLayer2D> GetFeedbackDrawingLayer(float zoom) override;
  std::vector<Ref<ISnappingFeedback>> Children;
};

// What a view shows, in millimetres of its plane.
struct ViewInformation {
  Distance GridStep;
  Distance2Rectangle ScreenSize;  // the whole view
  Distance2Rectangle WorkArea;    // the part of the view that no panel covers
};

// Turns snapping factories on and off. Factories of one name are switched together, and the user's choice is stored
// under that name.
struct ISnappingSwitch {
  virtual ~ISnappingSwitch() = default;
  virtual std::string Name() const = 0;
  virtual bool Enabled() const = 0;
  virtual void SetEnabled(bool value) = 0;
};

// A source of the targets that dragged things snap to. Tools register such factories.
struct ISnappingFactory : ISnappingSwitch {
  virtual bool Applicable() const = 0;
  // The snap targets for the present state of the room and the view, each with the feedback that shows a snap to it.
  virtual std::vector<SnappingPrimitive> GetSnappingPrimitives(const ViewInformation& viewPort) = 0;
};

// A snapping factory made of two callbacks. It is disabled until `SetEnabled` is called. A factory can outlive the tool
// that registered it, so neither callback may rely on the factory to keep that tool alive.
class SnappingFactoryBase : public ISnappingFactory {
 public:
  using PrimitivesGetter = std::function<std::vector<SnappingPrimitive>(const ViewInformation& viewPort)>;

  // Without `isApplicable`, Applicable() is always true.
  SnappingFactoryBase(std::string name, PrimitivesGetter getPrimitives, std::function<bool()> isApplicable = {})
      : _name(std::move(name)), _getPrimitives(std::move(getPrimitives)), _isApplicable(std::move(isApplicable)) {}

  std::string Name() const override { return _name; }
  bool Enabled() const override { return _enabled; }
  void SetEnabled(bool value) override { _enabled = value; }
  bool Applicable() const override { return _enabled && (!_isApplicable || _isApplicable()); }
  std::vector<SnappingPrimitive> GetSnappingPrimitives(const ViewInformation& viewPort) override {
    return _getPrimitives(viewPort);
  }

 private:
  std::string _name;
  PrimitivesGetter _getPrimitives;
  std::function<bool()> _isApplicable;
  bool _enabled = false;
};

// One switch for several switches of the same name.
class CompositeSnappingSwitch : public ISnappingSwitch {
 public:
  explicit CompositeSnappingSwitch(std::string name) : _name(std::move(name)) {}
  // Raises an ArgumentError if the switch's name differs from this one's.
  void Add(Ref<ISnappingSwitch> snappingSwitch);

  std::string Name() const override { return _name; }
  bool Enabled() const override;  // the state of the first child
  void SetEnabled(bool value) override;

 private:
  std::string _name;
  std::vector<Ref<ISnappingSwitch>> _children;
};

// What the snapping solver needs from a tool for one snap.
struct SnapInformation {
  std::vector<Ref<ISnappingFactory>> Factories;
  std::vector<Float2> Points;  // the points of the dragged thing that may snap
  std::unique_ptr<ISnapMovementProvider> MovementProvider;
};

namespace SnappingExtensions {
// Notifies the result's targets that they were snapped to, and returns the feedback that draws them all. Without a
// result the feedback is empty.
Ref<ISnappingFeedback> GetFeedback(const std::optional<SnappingResult>& snappingResult);
}  // namespace SnappingExtensions

}  // namespace tessor
