/*
 * Orders hit test results and searches them. The searches run from the front of the list and stop
 * at the first match, so the order of the results decides which one is found. FindShape and
 * ContainsObject both build on FindHitTest.
 */
#include "views/drawing/HitTest.h"

#include <algorithm>
#include <iterator>

#include "views/drawing/UiAdapterShape.h"

namespace tessor {

namespace {

// Requires a HitTestableShapeTag on the shape; a PickableShapeTag will do, because this look-up
// accepts derived tags.
float GetPickHeight(const HitTestResult2D& result) {
  return result.Shape->Tags.FindTagOfType<HitTestableShapeTag>()->PickHeight;
}

}  // namespace

bool HitTestResultZIndexComparer(const HitTestResult2D& x, const HitTestResult2D& y) {
  return x.Shape->ZIndex < y.Shape->ZIndex;
}

bool HitTestResultZHeightComparer(const HitTestResult2D& x, const HitTestResult2D& y) {
  return GetPickHeight(x) < GetPickHeight(y);
}

namespace HitTestResultExtensions {

// Compares by identity, so results without an element never match. The returned pointer points
// into `results` and is valid only while that vector lives unchanged.
const HitTestResult2D* FindHitTest(const Results& results, const ModelObject& item) {
  for (const HitTestResult2D& result : results)
    if (result.DatamodelItem.get() == &item) return &result;
  return nullptr;
}

Ref<IUiAdapterShape> FindShape(const Results& results, const ModelObject& item) {
  const HitTestResult2D* result = FindHitTest(results, item);
  return result ? result->Shape : Ref<IUiAdapterShape>();
}

Ref<IUiAdapterShape> FindShapeWithTag(const Results& results, std::type_index tagType) {
  for (const HitTestResult2D& result : results)
    if (result.Shape->Tags.FindTagOfType(tagType)) return result.Shape;
  return {};
}

bool ContainsObject(const Results& results, const ModelObject& item) { return FindHitTest(results, item) != nullptr; }

Results FindResultsWithDatamodelItems(const Results& results) {
  Results found;
  std::copy_if(results.begin(), results.end(), std::back_inserter(found),
               [](const HitTestResult2D& result) { return result.HasItem(); });
  return found;
}

}  // namespace HitTestResultExtensions

}  // namespace tessor
