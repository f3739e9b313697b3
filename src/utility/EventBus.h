#pragma once
#include "utility/Listeners.h"

namespace tessor {

// Whatever is pushed on a bus. Listeners test for the types that they care about.
struct IEvent {
  virtual ~IEvent() = default;
};

// The side of a bus that senders see.
struct IEventSink {
  virtual ~IEventSink() = default;
  virtual void PushEvent(const IEvent& busEvent) = 0;
};

// Hands each event to every listener before PushEvent returns. This also holds for an event that a listener pushes
// while it handles another.
class EventBus : public IEventSink {
 public:
  void PushEvent(const IEvent& busEvent) override { EventPushed.Send(busEvent); }

  Listeners<const IEvent&> EventPushed;
};

}  // namespace tessor
