/*
 * Keeps the tree of elements that make up a door or window. The setters pass values down through
 * the ChildElements present at that time, so a child added later keeps its own values until they
 * are called again. The listing methods flatten the tree, and the filters work on such lists or on
 * the direct children.
 */
#include "model/products/ApertureElements.h"

#include <atomic>

#include "utility/Errors.h"
#include "utility/Text.h"

namespace tessor {
namespace {

// Raised before it is read, so the first element gets 2. Being atomic, it gives distinct numbers
// to elements made on several threads.
std::atomic<int> lastSerialNumber = 1;

}  // namespace

// The value of the type is the index, so the names must stay in the order of the enum: Glass is 3
// and takes the fourth.
std::string_view NameOf(ConstructiveElementType type) {
  constexpr std::string_view names[] = {"SingleProfile", "ProfileFrame",  "DoubleSidedFrame",
                                        "Glass",         "RubberSealant", "HorizontalProfile",
                                        "Handle",        "Sanitary",      "SanitaryAnimated"};
  return names[int(type)];
}

ConstructiveElement::ConstructiveElement() : _serialNumber(++lastSerialNumber) {}

std::string ConstructiveElement::ToString() const {
  return std::string(NameOf(ElementType())) + ": " + std::to_string(_serialNumber);
}

void ConstructiveElement::AddChildElement(Ref<ConstructiveElement> element) {
  if (!element) throw ArgumentNullError("element");
  ChildElements.push_back(std::move(element));
}

void ConstructiveElement::DeleteChildElementsOfType(ConstructiveElementType type) {
  std::erase_if(ChildElements, [&](const Ref<ConstructiveElement>& child) { return child->ElementType() == type; });
}

std::vector<Ref<ConstructiveElement>> ConstructiveElement::GetChildElementsOfType(
    const ConstructiveElement& sample) const {
  return sample.SelectSameKind(GetAllChildElements());
}

std::vector<Ref<ConstructiveElement>> ConstructiveElement::WithDescendants(
    const std::vector<Ref<ConstructiveElement>>& elements) {
  std::vector<Ref<ConstructiveElement>> all;
  for (const Ref<ConstructiveElement>& element : elements) {
    all.push_back(element);
    // This calls WithDescendants again for the children. With A holding B and B holding C, the
    // list becomes A, B, C.
    for (const Ref<ConstructiveElement>& descendant : element->GetAllChildElements()) all.push_back(descendant);
  }
  return all;
}

std::vector<Ref<ConstructiveElement>> ConstructiveElement::SelectSameKind(
    std::vector<Ref<ConstructiveElement>> elements) const {
  std::erase_if(elements, [&](const Ref<ConstructiveElement>& other) { return other->ElementType() != ElementType(); });
  return elements;
}

void ConstructiveElement::SetEnabled(bool value, bool setChildren) {
  _enabled = value;
  if (!setChildren) return;
  // The children use the default for setChildren, so the value reaches the whole subtree.
  for (const Ref<ConstructiveElement>& child : ChildElements) child->SetEnabled(value);
}

void ConstructiveElement::SetParentAperture(const ConstructiveAperture* aperture) {
  ParentAperture = aperture;
  for (const Ref<ConstructiveElement>& child : ChildElements) child->SetParentAperture(aperture);
}

void ConstructiveElement::SetParentElement(const ConstructiveElement* element) {
  ParentElement = element;
  // Only this element takes `element`; its children get `this`, and so on downwards.
  for (const Ref<ConstructiveElement>& child : ChildElements) child->SetParentElement(this);
}

void ConstructiveElement::SetDestinationOrientation(std::string_view side) {
  const std::string lowered = ToLower(side);
  DestinationOrientation = lowered == "left"    ? TransformOrientation::Left
                           : lowered == "right" ? TransformOrientation::Right
                                                : TransformOrientation::Undefined;
}

}  // namespace tessor
