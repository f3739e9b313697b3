#pragma once
#include <utility>

#include "engine/Component.h"
#include "engine/Log.h"
#include "utility/WeakEvent.h"

namespace tessor {

class UiHelper;
class UiProxy;

// Whatever listens to the view model. Its subscriptions end with it.
class Panel : public engine::Component, public IWeakEventHandleOwner {
 public:
  WeakEventHandle& Handle() override { return _handle; }
  void OnDestroyed() override {
    _handle.UnsubscribeAll();
    _handle.Dispose();
  }

 protected:
  UiHelper& Hub() const;  // of the present scene, and the view model behind it
  UiProxy& Proxy() const;

  // An error of the panel ends only its handler: the view model goes on.
  template <class... Args, class Handler>
  void On(Event<Args...>& event, Handler handler) {
    event.Subscribe(_handle, [handler](Args... values) { engine::Guard([&] { handler(values...); }); });
  }

 private:
  WeakEventHandle _handle;
};

}  // namespace tessor
