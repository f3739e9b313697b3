/*
 * Moves a dialog in and out with one tween, which Open plays forwards and Close backwards.
 * BuildCard must have run before either, since it creates the tween and the shield that they use.
 */
#include "frontend/ui/panel/SlidingCard.h"

#include "engine/ui/TextInput.h"
#include "engine/ui/Tween.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/UiHelper.h"

namespace tessor {
namespace {

constexpr int CardDepth = 40, ShieldDepth = 10;
constexpr float FromAbove = 1000;

}  // namespace

void SlidingCard::Open() {
  Hub().FullScreenBlockerEnabled = true;
  engine::Tween& slide = *Object().Get<engine::Tween>();
  // Drops the listener of a Close that is still under way, which would deactivate the card once it
  // had slid in.
  slide.Finished.Clear();
  _shield->SetActive(false);
  Object().SetActive(true);
  slide.Play();
}

void SlidingCard::Close() {
  _shield->SetActive(true);
  // The shield stops only the pointer, so a focused field would still take typed keys.
  for (engine::TextInput* field : Object().Below<engine::TextInput>()) field->SetFocused(false);
  engine::Tween& slide = *Object().Get<engine::Tween>();
  slide.Finished.Clear();
  slide.Finished.Add([this] { Object().SetActive(false); });
  slide.Play(false);
}

engine::SceneObject& SlidingCard::BuildCard(const std::string& title, Float2 size) {
  Object().Add<engine::Widget>().Depth = CardDepth;
  engine::Tween& slide = Object().Add<engine::Tween>();
  slide.From = {0, FromAbove, 0, 0};
  engine::SceneObject& card = Kit::Card(Object(), "Card", size, title, [this] { OnCloseButtonClick(); });
  engine::Widget& shield = Kit::Add(card, "Shield", Place::Whole());
  shield.Depth = ShieldDepth;
  shield.TakesPointer = true;
  _shield = &shield.Object();
  return card;
}

}  // namespace tessor
