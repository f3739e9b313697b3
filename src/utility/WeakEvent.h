#pragma once
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "utility/Disposable.h"
#include "utility/LinkedList2.h"
#include "utility/Listeners.h"

namespace tessor {

// One subscription, as its handle sees it.
struct IEventRecord {
  virtual ~IEventRecord() = default;
  // Takes the subscription out of its event's list.
  virtual void Unlink() = 0;
};

// The subscriber's side: it owns all subscriptions made through it, and they end with it. A subscriber that stops
// listening earlier calls UnsubscribeAll and then Dispose, in this order.
class WeakEventHandle : public IDisposable {
 public:
  WeakEventHandle() = default;
  WeakEventHandle(const WeakEventHandle&) = delete;
  WeakEventHandle& operator=(const WeakEventHandle&) = delete;
  ~WeakEventHandle() override { UnsubscribeAll(); }

  void UnsubscribeAll() {
    const auto records = std::exchange(_records, {});
    for (const auto& record : records) record->Unlink();
  }

  // Only marks the handle as disposed. An event that still reaches one of its subscriptions then raises an error, which
  // shows who forgot to unsubscribe.
  void Dispose() override { _isDisposed = true; }
  bool IsDisposed() const { return _isDisposed; }

  void Attach(std::shared_ptr<IEventRecord> record) { _records.push_back(std::move(record)); }
  void Detach(const std::shared_ptr<IEventRecord>& record) { std::erase(_records, record); }

  // Not used by the planner:
  const std::vector<std::shared_ptr<IEventRecord>>& GetAttached() const { return _records; }

 private:
  std::vector<std::shared_ptr<IEventRecord>> _records;
  bool _isDisposed = false;
};

// An object that subscribes to events through a handle of its own.
struct IWeakEventHandleOwner {
  virtual ~IWeakEventHandleOwner() = default;
  virtual WeakEventHandle& Handle() = 0;
};

// The side of an event that can only be subscribed to. An owner hands it out so that nobody else can raise the event. T
// is the callback, a std::function.
template <class T>
struct IWeakEventOut {
  virtual ~IWeakEventOut() = default;
  // Disposing the result ends this one subscription; dropping it does nothing.
  virtual Ref<IDisposable> Subscribe(WeakEventHandle& handle, T subscriber) = 0;
};

// An event that never keeps its subscribers alive: their handles own the subscriptions. Subscribers are called in the
// order in which they subscribed; one that subscribes during a Raise is called by that same Raise. A callback may end
// any subscription, and may destroy its subscriber, its handle or the event.
template <class T>
class WeakEvent : public IWeakEventOut<T> {
 public:
  WeakEvent() = default;
  WeakEvent(const WeakEvent&) = delete;
  WeakEvent& operator=(const WeakEvent&) = delete;

  Ref<IDisposable> Subscribe(WeakEventHandle& handle, T subscriber) override {
    auto record = std::make_shared<EventRecord>(std::move(subscriber), handle, _subscribers);
    record->Entry = _subscribers->AddTail(record);
    handle.Attach(record);
    return New<Token>(record);
  }

  // Calls `invoke` with every subscriber.
  template <class Invoke>
  void Raise(Invoke invoke) {
    const auto subscribers = _subscribers;
    Raised.Send();
    for (const auto& entry : *subscribers) {
      const auto record = entry.lock();
      if (!record) continue;  // the subscription has ended during this raise
      if (record->Handle.IsDisposed()) throw InvalidOperationError("A subscriber is disposed but still subscribed.");
      invoke(std::as_const(record->Subscriber));
    }
  }

  template <class... Args>
  void Send(const Args&... args) {
    Raise([&](const T& subscriber) { subscriber(args...); });
  }

  // Called at the start of every raise, also when there is no subscriber.
  Listeners<> Raised;

  // Not used by the planner:
  std::size_t GetSubscribersCount() const { return _subscribers->Count(); }

 private:
  struct EventRecord;
  using Subscribers = LinkedList2<std::weak_ptr<EventRecord>>;

  struct EventRecord : IEventRecord {
    EventRecord(T subscriber, WeakEventHandle& handle, std::shared_ptr<Subscribers> list)
        : Subscriber(std::move(subscriber)), Handle(handle), List(std::move(list)) {}
    void Unlink() override {
      Entry->Item.reset();
      List->Remove(Entry);
    }
    T Subscriber;
    WeakEventHandle& Handle;
    std::shared_ptr<Subscribers> List;
    Ref<typename Subscribers::Node> Entry;
  };

  class Token : public IDisposable {
   public:
    explicit Token(std::weak_ptr<EventRecord> record) : _record(std::move(record)) {}
    void Dispose() override {
      const auto record = std::exchange(_record, {}).lock();
      if (!record || record->Entry->Item.expired()) return;
      record->Unlink();
      record->Handle.Detach(record);
    }

   private:
    std::weak_ptr<EventRecord> _record;
  };

  std::shared_ptr<Subscribers> _subscribers = std::make_shared<Subscribers>();
};

template <class... Args>
using Event = WeakEvent<std::function<void(Args...)>>;
template <class... Args>
using EventOut = IWeakEventOut<std::function<void(Args...)>>;

template <class T>
Ref<IDisposable> SubscribeTo(IWeakEventHandleOwner& owner, IWeakEventOut<T>& event,
                             std::type_identity_t<T> subscriber) {
  return event.Subscribe(owner.Handle(), std::move(subscriber));
}

}  // namespace tessor
