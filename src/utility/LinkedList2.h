#pragma once
#include <cstddef>
#include <iterator>
#include <memory>
#include <type_traits>
#include <utility>

#include "utility/Ref.h"

namespace tessor {

template <class T>
class LinkedList2;

template <class T>
class LinkedListNode2 {
 public:
  LinkedListNode2() = default;
  explicit LinkedListNode2(T item) : Item(std::move(item)) {}
  LinkedListNode2(const LinkedListNode2&) = delete;
  LinkedListNode2& operator=(const LinkedListNode2&) = delete;
  ~LinkedListNode2() {
    // The chain is released in a loop: if each node released the next one, a long list would use up the stack.
    for (auto next = std::move(_next); next.use_count() == 1;) next = std::move(next->_next);
  }

  // The neighbours; empty where there is none. A removed node keeps those it had.
  const Ref<LinkedListNode2>& Next() const { return _next; }
  Ref<LinkedListNode2> Previous() const { return _previous.lock(); }

  T Item{};

  // Not used by the planner:
  // Whether this is the node that stands in front of the list and has no item.
  bool IsPseudoNode() const { return _isPseudoNode; }

 private:
  friend LinkedList2<T>;
  Ref<LinkedListNode2> _next;
  std::weak_ptr<LinkedListNode2> _previous;
  bool _isPseudoNode = false;
};

// A list that may change while it is walked. A walk reaches items added after its position, skips those removed before
// it gets there, and goes on when the node it stands on is removed.
template <class T>
class LinkedList2 {
 public:
  using Node = LinkedListNode2<T>;

  LinkedList2() { _head->_isPseudoNode = true; }
  template <class Items>
  explicit LinkedList2(const Items& items) : LinkedList2() {
    for (const auto& item : items) AddTail(item);
  }
  LinkedList2(LinkedList2&&) noexcept = default;
  LinkedList2& operator=(LinkedList2&&) noexcept = default;

  const Ref<Node>& FirstNode() const { return _head->_next; }  // null if the list is empty

  Ref<Node> AddTail(T item) { return Insert(_last, std::move(item)); }

  // Inserts `item` behind `after`, which must be a node of this list, or HeadNode() to insert at the front.
  Ref<Node> Insert(const Ref<Node>& after, T item) {
    auto node = New<Node>(std::move(item));
    node->_previous = after;
    node->_next = after->_next;
    if (node->_next) node->_next->_previous = node;
    const bool isLast = after == _last;
    after->_next = node;
    if (isLast) _last = node;
    ++_count;
    return node;
  }

  // Removing a node a second time does nothing.
  void Remove(const Ref<Node>& node) {
    // `node` may refer to a member of the list, which the removal changes, so a copy is needed.
    const Ref<Node> removed = node, previous = node->Previous();  // NOLINT(performance-unnecessary-copy-initialization)
    if (!previous || previous->_next != removed) return;
    previous->_next = removed->_next;
    if (removed->_next) removed->_next->_previous = previous;
    if (removed == _last) _last = previous;
    --_count;
  }

  // Removes the first item that equals this one, if there is one.
  void Remove(const T& item) {
    for (const auto& node : Nodes())
      if (node->Item == item) return Remove(node);
  }

  // Walks over the items, or over the nodes themselves.
  template <class Value>
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = std::remove_const_t<Value>;
    using difference_type = std::ptrdiff_t;
    using pointer = Value*;
    using reference = Value&;

    Iterator() = default;
    explicit Iterator(Ref<Node> node) : _node(std::move(node)) {}
    Value& operator*() const {
      if constexpr (std::is_same_v<Value, const Ref<Node>>) {
        return _node;
      } else {
        return _node->Item;
      }
    }
    Iterator& operator++() {
      _node = Ref<Node>(_node->Next());  // copied first, since the assignment may destroy the node that holds it
      return *this;
    }
    Iterator operator++(int) {
      Iterator before = *this;
      ++*this;
      return before;
    }
    bool operator==(const Iterator& other) const { return _node == other._node; }

   private:
    Ref<Node> _node;
  };

  struct NodeRange {
    Iterator<const Ref<Node>> begin() const { return Iterator<const Ref<Node>>(First); }
    Iterator<const Ref<Node>> end() const { return {}; }
    Ref<Node> First;
  };

  Iterator<T> begin() const { return Iterator<T>(FirstNode()); }
  Iterator<T> end() const { return {}; }

  // Not used by the planner:
  std::size_t Count() const { return _count; }
  const Ref<Node>& HeadNode() const { return _head; }  // the pseudo-node: a sentinel before the first item
  const Ref<Node>& LastNode() const { return _last; }  // HeadNode() if the list is empty
  Ref<Node> InsertHead(T item) { return Insert(_head, std::move(item)); }
  NodeRange Nodes() const { return {FirstNode()}; }

 private:
  Ref<Node> _head = New<Node>();
  Ref<Node> _last = _head;
  std::size_t _count = 0;
};

}  // namespace tessor
