/*
 * Checks the tree of elements in an aperture: listing, filtering by kind, deleting, enabling and
 * naming. Every test starts from the same small window, built anew by the fixture. What matters
 * throughout is whether an operation reaches the whole subtree or stops at the direct children.
 */
#include "model/products/ApertureElements.h"

#include <gtest/gtest.h>

#include "model/products/ConstructiveAperture.h"

namespace tessor {
namespace {

using ElementList = std::vector<Ref<ConstructiveElement>>;

// A frame with a sash and two fixed panes; the sash has a pane of its own.
struct WindowElements : testing::Test {
  WindowElements() {
    Sash->AddChildElement(SashPane);
    Frame->ChildElements = {Sash, Upper, Lower};
  }
  // The creation order counts: SashPane is made right after Sash, and the naming test expects
  // consecutive serial numbers.
  const Ref<FrameElement> Frame = New<FrameElement>(), Sash = New<FrameElement>();
  const Ref<GlassElement> SashPane = New<GlassElement>(), Upper = New<GlassElement>(), Lower = New<GlassElement>();
};

TEST_F(WindowElements, AreListedEachBeforeItsChildren) {
  EXPECT_EQ(Frame->GetAllChildElements(), (ElementList{Sash, SashPane, Upper, Lower}));
  EXPECT_EQ(Frame->GetChildElementsOfType<GlassElement>(), (std::vector{SashPane, Upper, Lower}));
  // The argument serves only as a sample of the kind wanted; Frame itself isn't listed.
  EXPECT_EQ(Frame->GetChildElementsOfType(*Frame), ElementList{Sash});

  ConstructiveAperture window;
  window.Elements = {Frame, New<HandleElement>()};
  // Unlike the search below an element, this one includes the top-level elements.
  EXPECT_EQ(window.GetElementsOfType<FrameElement>(), (std::vector{Frame, Sash}));
  EXPECT_EQ(window.GetElementsOfType(GlassElement()), (ElementList{SashPane, Upper, Lower}));
}

TEST_F(WindowElements, LoseOnlyDirectChildrenOfAKind) {
  Frame->DeleteChildElementsOfType(ConstructiveElementType::Glass);
  EXPECT_THROW(Frame->AddChildElement(nullptr), ArgumentNullError);
  EXPECT_EQ(Frame->GetAllChildElements(), (ElementList{Sash, SashPane}));
}

TEST_F(WindowElements, AreSwitchedOffAloneOrWithAllBelowThem) {
  Frame->SetEnabled(false, false);
  EXPECT_FALSE(Frame->Enabled());
  EXPECT_TRUE(Sash->Enabled());
  // Without the second argument the change goes down to the grandchildren, even though Frame is
  // already off.
  Frame->SetEnabled(false);
  EXPECT_FALSE(SashPane->Enabled());
}

TEST_F(WindowElements, AreNamedByKindAndSerialNumber) {
  const int first = std::stoi(Sash->ToString().substr(std::string("ProfileFrame: ").size()));
  EXPECT_EQ(SashPane->ToString(), "Glass: " + std::to_string(first + 1));
}

}  // namespace
}  // namespace tessor
