#pragma once
#include <algorithm>
#include <list>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

// A node in a tree of named containers. T is a reference to an item.
template <class T>
class IHierarchicalContainer {
 public:
  explicit IHierarchicalContainer(std::string name = {}) : Name(std::move(name)) {}
  virtual ~IHierarchicalContainer() = default;

  // Appends the items of this container and of all below it. They go into one list, without a list for each level of
  // the tree, because every frame walks thousands of them.
  virtual void AppendItems(std::vector<T>& items) const = 0;
  std::vector<T> Items() const {
    std::vector<T> items;
    AppendItems(items);
    return items;
  }

  std::string Name;
};

// Holds a set of items in the order in which they were added.
template <class T>
class HierarchicalContainerLeaf : public IHierarchicalContainer<T> {
 public:
  using IHierarchicalContainer<T>::IHierarchicalContainer;

  void AppendItems(std::vector<T>& items) const override { items.insert(items.end(), _items.begin(), _items.end()); }

  void AddItem(const T& shape) {
    if (!shape) throw InvalidOperationError("Item must not be null!");
    if (_places.contains(shape)) throw InvalidOperationError("Container already contains shape.");
    _places[shape] = _items.insert(_items.end(), shape);
  }
  void AddItems(const std::vector<T>& items) {
    for (const T& item : items) AddItem(item);
  }

  void RemoveItem(const T& shape) {
    const auto place = _places.find(shape);
    if (place == _places.end()) throw InvalidOperationError("Layer does not contain shape.");
    _items.erase(place->second);
    _places.erase(place);
  }
  void RemoveItems(const std::vector<T>& items) {
    for (const T& item : items) RemoveItem(item);
  }

  void Clear() {
    _items.clear();
    _places.clear();
  }

 private:
  std::list<T> _items;
  std::unordered_map<T, typename std::list<T>::iterator> _places;
};

// Holds child containers, each under an id. Their order is that in which they were added, whatever their ids.
template <class TItem, class TNodeBase = IHierarchicalContainer<TItem>>
class HierarchicalContainerInternalNode : public IHierarchicalContainer<TItem> {
 public:
  using IHierarchicalContainer<TItem>::IHierarchicalContainer;
  explicit HierarchicalContainerInternalNode(const std::vector<Ref<TNodeBase>>& childNodes) {
    for (const auto& node : childNodes) AddChildNode(node);
  }

  void AppendItems(std::vector<TItem>& items) const override {
    for (const Entry& child : _children) child.TheNode->AppendItems(items);
  }

  // The child with this number, or empty.
  Ref<TNodeBase> GetChildNode(int id) const {
    const auto child = Find(id);
    return child == _children.end() ? Ref<TNodeBase>() : child->TheNode;
  }

  // Replaces the child with this id; a null `node` removes it. A new node goes to the end of the children.
  void SetChildNode(int id, const Ref<TNodeBase>& node) {
    const auto current = GetChildNode(id);
    if (current == node) return;
    if (current) RemoveChildNode(id);
    if (node) AddChildNode(id, node);
  }

  // Adds a node under the lowest free id and returns that id.
  int AddChildNode(const Ref<TNodeBase>& node) {
    int id = 0;
    while (Find(id) != _children.end()) ++id;
    AddChildNode(id, node);
    return id;
  }
  void AddChildNode(int id, const Ref<TNodeBase>& node) {
    if (!node) throw ArgumentNullError("node");
    if (Find(id) != _children.end()) throw ArgumentError("Node with id " + std::to_string(id) + " already added.");
    _children.push_back({id, node});
  }

  void RemoveChildNode(int id) {
    const auto child = Find(id);
    if (child == _children.end()) throw ArgumentError("Node with id " + std::to_string(id) + " not found.");
    _children.erase(child);
  }

  // Not used by the planner:
  std::vector<Ref<TNodeBase>> DirectChildNodes() const {
    std::vector<Ref<TNodeBase>> nodes;
    for (const Entry& child : _children) nodes.push_back(child.TheNode);
    return nodes;
  }
  // All leaves below this node: first those below its internal children, then the leaves that it holds directly.
  std::vector<Ref<TNodeBase>> AllChildNodes() const {
    std::vector<Ref<TNodeBase>> leaves, ownLeaves;
    for (const Entry& child : _children) {
      if (const auto inner = As<HierarchicalContainerInternalNode>(child.TheNode)) {
        for (const auto& leaf : inner->AllChildNodes()) leaves.push_back(leaf);
      } else if (As<HierarchicalContainerLeaf<TItem>>(child.TheNode)) {
        ownLeaves.push_back(child.TheNode);
      }
    }
    leaves.insert(leaves.end(), ownLeaves.begin(), ownLeaves.end());
    return leaves;
  }

 private:
  struct Entry {
    int Id;
    Ref<TNodeBase> TheNode;
  };

  auto Find(int id) const {
    return std::find_if(_children.begin(), _children.end(), [id](const Entry& child) { return child.Id == id; });
  }

  std::vector<Entry> _children;
};

}  // namespace tessor
