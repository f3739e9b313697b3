/*
 * Checks the wrapper that makes a shape drawable: when it notifies its listeners, what it hands on
 * to another form of the same drawable, and how its tags are looked up.
 */
#include "views/drawing/UiAdapterShape.h"

#include <gtest/gtest.h>

#include <typeinfo>

#include "utility/Errors.h"
#include "views/Element.h"

namespace tessor {
namespace {

TEST(UiAdapterShape, TellsOfEveryChange) {
  const auto drawable = MakeDrawable(Pie({0, 0}, 10, {}, {}), ZIndexHint::Gizmo);
  int changes = 0;
  drawable->AddChanged(this, [&](IUiAdapterShape&) { changes++; });

  drawable->Change()->Location = {5, 5};
  // Setting the hint it already has must not notify, so the count stays at the one change of the
  // location.
  drawable->SetZIndexHint(ZIndexHint::Gizmo);
  EXPECT_EQ(changes, 1);
  drawable->SetZIndexHint(ZIndexHint::HighlightedGizmo);
  EXPECT_EQ(changes, 2);
}

TEST(UiAdapterShape, IsTheSameDrawableInAnotherForm) {
  const auto line = MakeDrawable(LineShape(LineN<Float2>({0, 0}, {1, 0}), {}), ZIndexHint::SnappingLine,
                                 {New<SnappingFeedbackTag>()});
  line->ZIndex = 7;
  // A form built from another drawable keeps its id, z index, hint and tags, so it can stand in
  // for it. Passing true, as for `another`, asks for a new id instead.
  const UiAdapterShape<Path> visiblePiece(Path({{0, 0}, {10, 0}}, {}), *line);
  const EmptyShape outside(*line);
  const UiAdapterShape<Path> another(Path(), *line, true);

  EXPECT_EQ(visiblePiece.Id(), line->Id());
  EXPECT_EQ(visiblePiece.ZIndex, 7);
  EXPECT_EQ(visiblePiece.ZIndexHint(), ZIndexHint::SnappingLine);
  EXPECT_TRUE(visiblePiece.Tags.FindTagOfType<SnappingFeedbackTag>());
  EXPECT_EQ(outside.Id(), line->Id());
  EXPECT_NE(another.Id(), line->Id());
}

TEST(ShapeTags, AreFoundByWhatTheyAre) {
  const auto element = New<Element>();
  ShapeTags tags({New<GridTag>(), New<PickableShapeTag>(element, Distance::FromMM(3))});

  // The template also finds tags of derived types, here the PickableShapeTag. The overload with
  // typeid compares the exact type and finds nothing.
  EXPECT_TRUE(tags.FindTagOfType<HitTestableShapeTag>());
  EXPECT_FALSE(tags.FindTagOfType(typeid(HitTestableShapeTag)));
  EXPECT_EQ(tags.GetDataModelObject(), element.get());

  tags.ReplaceTag(typeid(GridTag), New<SnappingFeedbackTag>());
  // The new tag is listed after the remaining one, although GridTag was given first. GridTag is
  // gone now, so replacing it again throws.
  EXPECT_EQ(tags.ToString(), "PickableShapeTag, SnappingFeedbackTag");
  EXPECT_THROW(tags.ReplaceTag(typeid(GridTag), New<GridTag>()), InvalidOperationError);
}

}  // namespace
}  // namespace tessor
