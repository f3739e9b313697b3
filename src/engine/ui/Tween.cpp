#include "engine/ui/Tween.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

void Tween::Play(bool forward) {
  _forward = forward;
  _played = true;
  SetActive(true);
  Show();  // at once, so that no frame shows the property's stale value
}

void Tween::Reset() {
  _progress = 0;
  SetActive(false);
  Show();
}

void Tween::OnFrame() {
  // Skip the first frame after Play: its FrameTime passed before the animation began.
  if (std::exchange(_played, false)) return;
  const float step = Duration > 0 ? App::Current().FrameTime() / Duration : 1;
  _progress = std::clamp(_progress + (_forward ? step : -step), 0.0f, 1.0f);
  Show();
  if (_progress != (_forward ? 1 : 0)) return;
  SetActive(false);
  Finished.Raise();
}

void Tween::Show() {
  const float left = 1 - _progress, factor = EaseOut ? 1 - left * left : _progress;
  const Float4 value = Float4::Lerp(From, To, factor);
  SceneObject& object = Object();
  Widget* widget = object.Get<Widget>();
  switch (Kind) {
    case TweenKind::Position:
      object.Position = value.XYZ();
      break;
    case TweenKind::Scale:
      object.Scale = value.XYZ();
      break;
    case TweenKind::Rotation:
      object.Euler = value.XYZ();
      break;
    case TweenKind::Colour:
      if (widget) widget->Colour = value;
      break;
    case TweenKind::Alpha:
      if (widget) widget->Colour.W = value.X;
      break;
    case TweenKind::Offsets:
      if (!widget) break;
      widget->Left.Offset = int(std::lround(value.X));
      widget->Right.Offset = int(std::lround(value.Y));
      widget->Bottom.Offset = int(std::lround(value.Z));
      widget->Top.Offset = int(std::lround(value.W));
      widget->ApplyAnchors();
      break;
  }
}

}  // namespace tessor::engine
