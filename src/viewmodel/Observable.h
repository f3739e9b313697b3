#pragma once
#include <utility>

#include "utility/WeakEvent.h"

namespace tessor {

// Whether Observable::Set sends its event always, or only when the value differs from the current one.
enum class Raises { Always, OnChange };

// A value that panels show. Setting it sends the `changed` event, to which the panels subscribe.
template <class T>
class Observable {
 public:
  explicit Observable(Event<T>& changed, Raises raises = Raises::Always, T start = {})
      : _changed(changed), _raises(raises), _value(std::move(start)) {}
  Observable(const Observable&) = delete;
  Observable& operator=(const Observable&) = delete;

  const T& operator()() const { return _value; }

  void Set(T value) {
    if (_raises == Raises::OnChange && value == _value) return;
    _value = value;
    _changed.Send(value);  // sends the copy, since a subscriber may call Set again and change _value
  }

 private:
  Event<T>& _changed;
  const Raises _raises;
  T _value;
};

}  // namespace tessor
