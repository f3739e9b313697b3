#pragma once
#include <functional>
#include <string>
#include <utility>

#include "engine/Component.h"
#include "engine/Log.h"
#include "utility/WeakEvent.h"

namespace tessor {

class UiHelper;
class UiProxy;
struct DialogParameters;

// Base of all components that listen to the view model. A panel's subscriptions end when it is destroyed.
class Panel : public engine::Component, public IWeakEventHandleOwner {
 public:
  WeakEventHandle& Handle() override { return _handle; }
  void OnDestroyed() override {
    _handle.UnsubscribeAll();
    _handle.Dispose();
  }

 protected:
  UiHelper& Hub() const;  // the current scene's UiHelper, through which Proxy reaches the view model
  UiProxy& Proxy() const;
  // A question with the answers Yes and No, to be shown with DisplayDialog. `title` and `text` are localization keys.
  // Both answers close it, and Yes then calls `confirmed`, unless the panel is gone.
  DialogParameters MakeQuestion(const std::string& title, const std::string& text, std::function<void()> confirmed);

  // Subscribes `handler` to `event`. An exception in the handler is caught, so that it doesn't unwind the view model.
  template <class... Args, class Handler>
  void On(Event<Args...>& event, Handler handler) {
    event.Subscribe(_handle, [handler](Args... values) { engine::Guard([&] { handler(values...); }); });
  }

 private:
  WeakEventHandle _handle;
};

}  // namespace tessor
