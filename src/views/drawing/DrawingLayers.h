#pragma once
#include "utility/HierarchicalContainer.h"

namespace tessor {

class IUiAdapterShape;

// Whoever draws something has a layer and edits only that one; the view reads the whole tree of them. T is a drawable
// of a 2D view or a scene object.
template <class T>
using IDrawingLayer = IHierarchicalContainer<Ref<T>>;

using IDrawingLayer2D = IDrawingLayer<IUiAdapterShape>;
using SimpleDrawingLayer2D = HierarchicalContainerLeaf<Ref<IUiAdapterShape>>;
using CompositeDrawingLayer2D = HierarchicalContainerInternalNode<Ref<IUiAdapterShape>>;

// Never holds anything, so everybody shares one.
template <class T>
class EmptyDrawingLayer : public IDrawingLayer<T> {
 public:
  EmptyDrawingLayer() : IDrawingLayer<T>("Empty layer") {}
  static const Ref<IDrawingLayer<T>>& Instance() {
    static const Ref<IDrawingLayer<T>> instance = New<EmptyDrawingLayer>();
    return instance;
  }
  void AppendItems(std::vector<Ref<T>>&) const override {}
};

}  // namespace tessor
