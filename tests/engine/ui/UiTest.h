#pragma once
#include <gtest/gtest.h>

#include "engine/Stage.h"
#include "engine/graphics/Font.h"
#include "engine/services/Files.h"
#include "engine/services/Resources.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// A stage of 1280 × 800 pixels with a root of widgets, in which a unit is a pixel.
class UiTest : public testing::Test {
 protected:
  explicit UiTest(AppSetup setup = Stage::Windowless()) : _stage({}, std::move(setup)) {
    _root = &App::Current().Scene().AddChild("Root", [](SceneObject& object) {
      UiRoot& root = object.Add<UiRoot>();
      root.TextFont = OpenSans();
    });
  }

  static Ref<Font> OpenSans() {
    static const Ref<Font> font =
        New<Font>(std::vector<std::vector<std::uint8_t>>{*Resource("fonts/OpenSans-Regular")});
    return font;
  }

  SceneObject& Root() { return *_root; }

  // Adds a child with a widget of type T that covers `rect`, in the parent's units.
  template <class T = Widget>
  static T& Add(SceneObject& parent, std::string name, Rect rect, std::function<void(T&)> settle = {}) {
    SceneObject& added = parent.AddChild(std::move(name), [rect, settle](SceneObject& object) {
      T& widget = object.Add<T>();
      widget.Width = rect.Width;
      widget.Height = rect.Height;
      object.Position = {rect.Centre().X, rect.Centre().Y, 0};
      if (settle) settle(widget);
    });
    return *added.Get<T>();
  }

  Stage _stage;

 private:
  SceneObject* _root;
};

}  // namespace tessor::engine
