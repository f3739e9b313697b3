/*
 * Asks for one length and hands it, with the shape it belongs to, to the listeners of OnSubmitted.
 * Every way out ends in HideInput, which drops the listeners and the shape, so a caller has to add
 * its listener again for each use.
 */
#include "frontend/ui/panel/LengthInputWidget.h"

#include "frontend/ui/kit/Kit.h"
#include "model/text/DistanceParser.h"

namespace tessor {

void LengthInputWidget::Init(Ref<IUiAdapterShape> textShape, const std::string& text) {
  // The text is parsed before the shape is stored, so a text that throws leaves the earlier shape
  // in place.
  text.empty() ? _container->SetEmpty() : _container->SetLength(DistanceParser::Parse(text));
  _textShape = std::move(textShape);
  _container->SetIsSelected(true);
}

void LengthInputWidget::OnSubmit() {
  _container->SetIsSelected(false);  // the field takes what was typed
  // This must come before HideInput, which clears both the listeners and the shape.
  OnSubmitted.Raise(_textShape, _container->Value());
  HideInput();
}

void LengthInputWidget::HideInput() {
  OnSubmitted.Clear();
  _textShape = {};
  Object().SetActive(false);
}

LengthInputWidget& LengthInputWidget::Build(engine::SceneObject& root) {
  constexpr int Depth = 50;
  engine::SceneObject& object = root.AddChild("LengthInputWidget", {}, false);
  object.Add<engine::Widget>().Depth = Depth;
  LengthInputWidget& widget = object.Add<LengthInputWidget>();
  const auto hide = [&widget] { widget.HideInput(); };
  const auto submit = [&widget] { widget.OnSubmit(); };
  engine::SceneObject& card = Kit::Card(object, "Card", {288, 172}, "UI_EDIT_VALUE_DIALOG_TITLE", hide);
  // A click on the backdrop hides the field without submitting. The call to front() relies on
  // Kit::Card having made a backdrop.
  card.Below<Backdrop>(true).front()->Object().Add<engine::Button>().Clicked.Add(hide);
  widget._container = &Stack(card, 64).Length({"Length"});
  widget._container->Digits->Submitted.Add(submit);
  Kit::TextButton(card, "UI_MESSAGEBOX_BUTTON_OK", Kit::ButtonKind::Primary,
                  {.Right = 16, .Bottom = 20, .Width = 100, .Height = 36}, submit);
  return widget;
}

}  // namespace tessor
