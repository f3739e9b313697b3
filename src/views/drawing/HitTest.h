#pragma once
#include <optional>
#include <typeindex>
#include <vector>

#include "model/elements/IPickableItem.h"
#include "utility/Ref.h"

namespace tessor {

class IUiAdapterShape;

// A drawable under the pointer, with the element that it selects.
struct HitTestResult2D {
  Ref<IPickableItem> DatamodelItem;  // null if the drawable selects no element
  Ref<IUiAdapterShape> Shape;
  bool HasItem() const { return bool(DatamodelItem); }
};

template <class T>
struct StronglyTypedHitTestResult2D {
  Ref<T> DatamodelItem;
  Ref<IUiAdapterShape> Shape;
};

// For sorting: whether x lies below y in the order of drawing, or in the stack of regions on a face.
bool HitTestResultZIndexComparer(const HitTestResult2D& x, const HitTestResult2D& y);
bool HitTestResultZHeightComparer(const HitTestResult2D& x, const HitTestResult2D& y);

// Queries on the hit test results of a view, which are sorted from the lowest drawable to the topmost.
namespace HitTestResultExtensions {

using Results = std::vector<HitTestResult2D>;

template <class T>
std::vector<StronglyTypedHitTestResult2D<T>> GetObjects(const Results& results) {
  std::vector<StronglyTypedHitTestResult2D<T>> found;
  for (const HitTestResult2D& result : results)
    if (Ref<T> item = As<T>(result.DatamodelItem)) found.push_back({std::move(item), result.Shape});
  return found;
}

// The result lowest in the drawing order whose element is a T, if there is one.
template <class T>
std::optional<StronglyTypedHitTestResult2D<T>> GetSingle(const Results& results) {
  for (const HitTestResult2D& result : results)
    if (Ref<T> item = As<T>(result.DatamodelItem)) return {{std::move(item), result.Shape}};
  return std::nullopt;
}

// These two return null if no result matches.
const HitTestResult2D* FindHitTest(const Results& results, const ModelObject& item);
Ref<IUiAdapterShape> FindShapeWithTag(const Results& results, std::type_index tagType);  // derived tags don't count

bool ContainsObject(const Results& results, const ModelObject& item);
Results FindResultsWithDatamodelItems(const Results& results);

// Not used by the planner:
Ref<IUiAdapterShape> FindShape(const Results& results, const ModelObject& item);  // null if no result matches

}  // namespace HitTestResultExtensions

}  // namespace tessor
