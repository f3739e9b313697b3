#pragma once
#include <utility>

#include "utility/Clock.h"

namespace tessor {

// Measures the time between successive calls of NextDelta.
class TimeDeltaCalculator {
 public:
  explicit TimeDeltaCalculator(const ITimeProvider& timeProvider)
      : _timeProvider(timeProvider), _lastTime(timeProvider.Now()) {}

  Seconds NextDelta() {
    const TimePoint now = _timeProvider.Now();
    return now - std::exchange(_lastTime, now);
  }

 private:
  const ITimeProvider& _timeProvider;
  TimePoint _lastTime;
};

}  // namespace tessor
