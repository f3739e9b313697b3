#pragma once
#include <cstddef>
#include <deque>
#include <type_traits>
#include <utility>
#include <vector>

#include "utility/Errors.h"

// A list that is closed to a ring.
// Not used by the planner.
namespace tessor {

template <class T>
class CircularLinkedList;

template <class T>
class CircularLinkedListNode {
 public:
  explicit CircularLinkedListNode(T item) : Item(std::move(item)) {}
  const CircularLinkedListNode* Next() const { return _next; }
  const CircularLinkedListNode* Previous() const { return _previous; }
  CircularLinkedListNode* Next() { return _next; }
  CircularLinkedListNode* Previous() { return _previous; }

  T Item;

 private:
  friend CircularLinkedList<T>;
  CircularLinkedListNode* _next = this;
  CircularLinkedListNode* _previous = this;
};

// A ring that grows at its end, for outlines: every node has two neighbours. Nodes live as long as their ring.
template <class T>
class CircularLinkedList {
 public:
  using Node = CircularLinkedListNode<T>;

  CircularLinkedList() = default;
  template <class Items>
  explicit CircularLinkedList(const Items& items) {
    AddRange(items);
  }
  CircularLinkedList(const CircularLinkedList& other) { AddRange(other); }
  CircularLinkedList(CircularLinkedList&& other) noexcept { std::swap(_nodes, other._nodes); }
  CircularLinkedList& operator=(CircularLinkedList other) noexcept {
    std::swap(_nodes, other._nodes);
    return *this;
  }

  std::size_t Count() const { return _nodes.size(); }
  // The node added first; null when the ring is empty.
  Node* Head() { return _nodes.empty() ? nullptr : &_nodes.front(); }
  const Node* Head() const { return _nodes.empty() ? nullptr : &_nodes.front(); }

  void Add(T item) {
    Node* const last = _nodes.empty() ? nullptr : &_nodes.back();
    Node& node = _nodes.emplace_back(std::move(item));
    if (!last) return;
    node._next = Head();
    node._previous = last;
    last->_next = &node;
    Head()->_previous = &node;
  }
  template <class Items>
  void AddRange(const Items& items) {
    for (const auto& item : items) Add(item);
  }

  // The nodes once around the ring, from the head or from another one.
  std::vector<Node*> Nodes() { return _nodes.empty() ? std::vector<Node*>() : EnumerateFrom(Head()); }
  std::vector<const Node*> Nodes() const { return _nodes.empty() ? std::vector<const Node*>() : EnumerateFrom(Head()); }
  std::vector<Node*> EnumerateFrom(Node* startNode) { return Around(startNode); }
  std::vector<const Node*> EnumerateFrom(const Node* startNode) const { return Around(startNode); }

  // Walks over the items from the head.
  template <class Base, class Value>
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = T;
    using difference_type = std::ptrdiff_t;
    using pointer = Value*;
    using reference = Value&;

    Iterator() = default;
    explicit Iterator(Base node) : _node(node) {}
    Value& operator*() const { return _node->Item; }
    Iterator& operator++() {
      ++_node;
      return *this;
    }
    Iterator operator++(int) { return Iterator(_node++); }
    bool operator==(const Iterator& other) const { return _node == other._node; }

   private:
    Base _node;
  };

  auto begin() { return Iterator<typename std::deque<Node>::iterator, T>(_nodes.begin()); }
  auto end() { return Iterator<typename std::deque<Node>::iterator, T>(_nodes.end()); }
  auto begin() const { return Iterator<typename std::deque<Node>::const_iterator, const T>(_nodes.begin()); }
  auto end() const { return Iterator<typename std::deque<Node>::const_iterator, const T>(_nodes.end()); }

 private:
  template <class AnyNode>
  std::vector<AnyNode*> Around(AnyNode* startNode) const {
    std::vector<AnyNode*> nodes;
    nodes.reserve(Count());
    AnyNode* node = startNode;
    do {
      if (nodes.size() >= Count()) throw InvalidOperationError("Node does not belong to the list.");
      nodes.push_back(node);
      node = node->Next();
    } while (node != startNode);
    return nodes;
  }

  std::deque<Node> _nodes;
};

template <class Items>
explicit CircularLinkedList(const Items& items)
    -> CircularLinkedList<std::remove_cvref_t<decltype(*std::declval<const Items&>().begin())>>;

}  // namespace tessor
