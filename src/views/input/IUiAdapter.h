#pragma once
#include <functional>

#include "math/vectors/Float2.h"
#include "utility/Ref.h"
#include "views/input/Keys.h"

namespace tessor {

class View3D;
class View2DBase;
struct ITexture;

// What the planner asks of the front end that shows it.
struct IUiAdapter {
  virtual ~IUiAdapter() = default;
  virtual void SetCursor(Cursor cursor) = 0;
  virtual bool KeyPressed(Key key) const = 0;
  virtual Modifier GetKeyModifier() const = 0;
  // Whether the left button or a finger was pressed in the shown view, to click or to drag something there, and the
  // view hasn't heard of the release yet. It may not have heard of the press either.
  virtual bool IsPressInView() const = 0;

  // Sets the view that is shown and gets the input.
  virtual void SetView(Ref<View2DBase> view) = 0;
  virtual void SetView3D(Ref<View3D> view) = 0;
  // Sets the small plan beside the 3D view.
  virtual void SetNavigationView(Ref<View2DBase> view) = 0;
  // Sets the off-screen view of which a screenshot is to be taken; null removes it.
  virtual void SetAdditionalView(Ref<View2DBase> view) = 0;
  // Renders the additional view. `callback` must be called before this returns, as the caller then removes the view.
  virtual void GetAdditinalViewScreenshot(Float2 size, std::function<void(Ref<ITexture>)> callback) = 0;
};

}  // namespace tessor
