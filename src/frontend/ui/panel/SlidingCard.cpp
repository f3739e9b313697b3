#include "frontend/ui/panel/SlidingCard.h"

#include "engine/ui/Tween.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/UiHelper.h"

namespace tessor {
namespace {

constexpr int CardDepth = 40;
constexpr float FromAbove = 1000;

}  // namespace

void SlidingCard::Open() {
  Hub().FullScreenBlockerEnabled = true;
  engine::Tween& slide = *Object().Get<engine::Tween>();
  slide.Finished.Clear();
  Object().SetActive(true);
  slide.Play();
}

void SlidingCard::Close() {
  engine::Tween& slide = *Object().Get<engine::Tween>();
  slide.Finished.Clear();
  slide.Finished.Add([this] { Object().SetActive(false); });
  slide.Play(false);
}

engine::SceneObject& SlidingCard::BuildCard(const std::string& title, Float2 size) {
  Object().Add<engine::Widget>().Depth = CardDepth;
  engine::Tween& slide = Object().Add<engine::Tween>();
  slide.From = {0, FromAbove, 0, 0};
  return Kit::Card(Object(), "Card", size, title, [this] { Close(); });
}

}  // namespace tessor
