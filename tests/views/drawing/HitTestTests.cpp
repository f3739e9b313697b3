/*
 * Builds hit test results by hand, sorts them by height and by z index, and then queries them. The
 * queries run on the list sorted by z index, so the first match is the lowest shape, and the
 * positions used in the checks depend on that sort.
 */
#include "views/drawing/HitTest.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "views/Element.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {
namespace {

using namespace HitTestResultExtensions;

struct Knot : Element {};
struct Door : Element {};

// Without an item the shape gets a tag that can be hit but names no element. The z index is set by
// hand, since no ZIndexer is involved.
HitTestResult2D Hit(Ref<IPickableItem> item, int zIndex, float pickHeight) {
  std::vector<Ref<IShapeTag>> tags;
  if (item) {
    tags.push_back(New<PickableShapeTag>(item, Distance::Zero, pickHeight));
  } else {
    tags.push_back(New<HitTestableShapeTag>(Distance::Zero, pickHeight));
  }
  const auto shape = MakeDrawable(Pie(), ZIndexHint::Wall, tags);
  shape->ZIndex = zIndex;
  return {item, shape};
}

TEST(HitTest, SortsAndAnswersFromTheLowestUp) {
  const auto door = New<Door>();
  const auto knot = New<Knot>(), upperKnot = New<Knot>();
  Results results{Hit(upperKnot, 7, 0), Hit(nullptr, 3, 2), Hit(knot, 5, 1), Hit(door, 4, 1)};
  // The shape is kept before sorting, as its position changes: last by height (2), first by z
  // index (3).
  const auto plain = results[1].Shape;

  std::stable_sort(results.begin(), results.end(), HitTestResultZHeightComparer);
  EXPECT_EQ(results.back().Shape, plain);
  std::stable_sort(results.begin(), results.end(), HitTestResultZIndexComparer);
  EXPECT_EQ(results.front().Shape, plain);

  // The order is now plain 3, door 4, knot 5, upperKnot 7, so the lower knot is the single one and
  // upperKnot is results[3].
  EXPECT_EQ(GetSingle<Knot>(results)->DatamodelItem, knot);
  ASSERT_EQ(GetObjects<Knot>(results).size(), 2u);
  EXPECT_EQ(GetObjects<Knot>(results)[1].Shape, results[3].Shape);

  EXPECT_EQ(FindShape(results, *upperKnot), results[3].Shape);
  EXPECT_FALSE(FindShape(results, *New<Knot>()));
  EXPECT_FALSE(GetSingle<Door>({results.back()}));
  EXPECT_TRUE(ContainsObject(results, *knot));
  EXPECT_EQ(FindShapeWithTag(results, typeid(HitTestableShapeTag)), plain);
  EXPECT_EQ(FindResultsWithDatamodelItems(results).size(), 3u);
}

}  // namespace
}  // namespace tessor
