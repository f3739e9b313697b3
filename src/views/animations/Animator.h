#pragma once
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "utility/Clock.h"
#include "utility/Ref.h"
#include "utility/WeakEvent.h"
#include "views/animations/ValueAnimator.h"

namespace tessor {

// A property that can be animated, known by its target and its name.
template <class TTarget, class TProperty>
struct AnimatedProperty {
  std::string_view Name;
  TProperty (TTarget::*Get)() const;
  void (TTarget::*Set)(const TProperty& value);
};

enum class AnimationState { NotStarted = 0, Running = 1, Completed = 2 };

struct IAnimation {
  virtual ~IAnimation() = default;
  AnimationState State = AnimationState::NotStarted;
  Event<> Completed;  // not sent for an animation that is cancelled or replaced
};

// Animates properties of objects over time. A new animation of a property replaces the old one, which stops where it
// is. An animation ends when its target is destroyed.
class Animator {
 public:
  explicit Animator(Ref<ITimeProvider> clock) : _clock(std::move(clock)) {}

  inline static bool TestMode = false;  // every animation ends as soon as it is started

  EventOut<>& AnimationStarted() { return _animationStarted; }      // sent only if no animation was running
  EventOut<>& AllAnimationsEnded() { return _allAnimationsEnded; }  // sent when the last running animation completes

  // `ease` lets the movement begin and end slowly.
  template <class TTarget, class TProperty>
  void Animate(const std::shared_ptr<TTarget>& target, const AnimatedProperty<TTarget, TProperty>& property,
               ValueAnimator<TProperty> animator, Seconds duration, bool ease) {
    if (ease) animator = WithEase(std::move(animator), QuarticEase, EasingMode::EaseInOut);
    const auto animation = New<AnimationOf<TTarget, TProperty>>();
    animation->Target = target;
    animation->Property = property.Name;
    animation->Setter = property.Set;
    animation->Animator = std::move(animator);
    Start(animation, duration);
  }

  // Stops the animation of a property, which keeps its last value. No event is sent.
  void CancelAnimations(const void* target, std::string_view property);

  // Where the property will be once its running animation has ended.
  template <class TTarget, class TProperty>
  TProperty GetAnimationTarget(const TTarget& target, const AnimatedProperty<TTarget, TProperty>& property) const {
    const auto running = As<AnimationOf<TTarget, TProperty>>(Find(&target, property.Name));
    return running ? running->Animator(1) : (target.*property.Get)();
  }
  // The running animation of the property, or null.
  Ref<IAnimation> GetAnimation(const void* target, std::string_view property) const { return Find(target, property); }

  // Advances all animations. Call it once a frame.
  void UpdateAnimations();

 private:
  struct Animation : IAnimation {
    virtual void Apply(double time) = 0;
    bool Is(const void* target, std::string_view property) const {
      return Target.lock().get() == target && Property == property;
    }

    std::weak_ptr<void> Target;
    std::string_view Property;
    TimePoint StartTime;
    Seconds Duration{};
  };

  template <class TTarget, class TProperty>
  struct AnimationOf : Animation {
    void Apply(double time) override {
      if (const auto target = std::static_pointer_cast<TTarget>(Target.lock())) (target.get()->*Setter)(Animator(time));
    }
    void (TTarget::*Setter)(const TProperty&) = nullptr;
    ValueAnimator<TProperty> Animator;
  };

  void Start(Ref<Animation> animation, Seconds duration);
  Ref<Animation> Find(const void* target, std::string_view property) const;

  Ref<ITimeProvider> _clock;
  std::vector<Ref<Animation>> _animations;
  Event<> _animationStarted, _allAnimationsEnded;
};

}  // namespace tessor
