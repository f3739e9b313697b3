/*
 * Keeps the list of running animations and moves each one on by the clock. `Start` adds to the
 * list, and `UpdateAnimations` sets the values and removes what has ended.
 */
#include "views/animations/Animator.h"

#include <algorithm>

namespace tessor {

void Animator::Start(Ref<Animation> animation, Seconds duration) {
  animation->StartTime = _clock->Now();
  animation->Duration = TestMode ? Seconds(0) : duration;
  // Tested before the old animation is cancelled, so replacing the only running one doesn't
  // announce a start.
  if (_animations.empty()) _animationStarted.Send();
  CancelAnimations(animation->Target.lock().get(), animation->Property);
  _animations.push_back(std::move(animation));
  if (TestMode) UpdateAnimations();
}

void Animator::CancelAnimations(const void* target, std::string_view property) {
  std::erase_if(_animations, [&](const auto& animation) { return animation->Is(target, property); });
}

Ref<Animator::Animation> Animator::Find(const void* target, std::string_view property) const {
  const auto found =
      std::ranges::find_if(_animations, [&](const auto& animation) { return animation->Is(target, property); });
  return found == _animations.end() ? Ref<Animation>() : *found;
}

void Animator::UpdateAnimations() {
  const TimePoint now = _clock->Now();
  bool hasEnded = false;
  // The loop runs over a copy, as setters and listeners may start and cancel animations.
  for (const auto& animation : std::vector(_animations)) {
    if (std::ranges::find(_animations, animation) == _animations.end()) continue;
    const Seconds elapsed = now - animation->StartTime;
    // A late frame still lands exactly on the end value. Before that, 0.5 s of a 2 s animation
    // applies 0.25.
    if (elapsed >= animation->Duration || animation->Target.expired()) {
      animation->State = AnimationState::Completed;
      animation->Apply(1);
      // Removed before the event, so that a listener can start the next animation of the same
      // property without finding this one.
      std::erase(_animations, animation);
      animation->Completed.Send();
      hasEnded = true;
    } else if (elapsed > Seconds(0)) {
      animation->State = AnimationState::Running;
      animation->Apply(elapsed / animation->Duration);
    }
  }
  // An animation that a listener has just started holds this event back.
  if (hasEnded && _animations.empty()) _allAnimationsEnded.Send();
}

}  // namespace tessor
