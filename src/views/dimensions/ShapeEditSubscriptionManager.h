#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <unordered_map>

#include "math/measurements/Distance.h"
#include "math/vectors/Angle.h"
#include "utility/Errors.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// Registers the action to run when another value is typed into a dimension's label.
template <class TValue>
struct IEditEventSubscriber {
  using Action = std::function<void(TValue)>;

  virtual ~IEditEventSubscriber() = default;
  // `action` is held weakly, so it is called only while the caller keeps it alive. Raises an ArgumentError if the label
  // already has an action.
  virtual void Subscribe(const IUiAdapterShape& label, std::weak_ptr<Action> action) = 0;
};

template <class TValue>
class EditSubscriptionManager : public IEditEventSubscriber<TValue> {
 public:
  using Action = typename IEditEventSubscriber<TValue>::Action;

  void Subscribe(const IUiAdapterShape& label, std::weak_ptr<Action> action) override {
    CleanCollected();
    if (!_subscriptions.emplace(label.Id(), std::move(action)).second)
      throw ArgumentError("The label has an edit action already.", "label");
  }

  void CleanCollected() {
    std::erase_if(_subscriptions, [](const auto& subscription) { return subscription.second.expired(); });
  }

  // Not used by the planner:
  // Raises an ArgumentError for a label without an action.
  void Edit(const IUiAdapterShape& label, TValue value) {
    CleanCollected();
    const auto found = _subscriptions.find(label.Id());
    if (found == _subscriptions.end()) throw ArgumentError("The label has no edit action.", "label");
    (*found->second.lock())(value);
  }

 private:
  std::unordered_map<std::int64_t, std::weak_ptr<Action>> _subscriptions;  // by the label's id
};

using IDimensionEditEventSubscriber = IEditEventSubscriber<Distance>;
using IAngleEditEventSubscriber = IEditEventSubscriber<Angle>;
using ShapeEditSubscriptionManager = EditSubscriptionManager<Distance>;
using AngleDimensionShapeEditSubscriptionManager = EditSubscriptionManager<Angle>;

}  // namespace tessor
