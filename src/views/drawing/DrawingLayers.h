#pragma once
#include "utility/HierarchicalContainer.h"

namespace tessor {

class IUiAdapterShape;

// A node in a view's tree of layers. Each tool or drawer edits only its own layer; the view reads the whole tree. T is
// a drawable of a 2D view or a 3D scene object.
template <class T>
using IDrawingLayer = IHierarchicalContainer<Ref<T>>;

using IDrawingLayer2D = IDrawingLayer<IUiAdapterShape>;
using SimpleDrawingLayer2D = HierarchicalContainerLeaf<Ref<IUiAdapterShape>>;
using CompositeDrawingLayer2D = HierarchicalContainerInternalNode<Ref<IUiAdapterShape>>;

// A layer that is always empty, so that one instance can be shared.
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
