/*
 * Checks a doubly linked list that may be changed while it is walked, and a ring that can be
 * walked once around from any of its nodes. The list hands out nodes that outlive their removal,
 * while the ring gives plain pointers to nodes it owns.
 */
#include <gtest/gtest.h>

#include <string>

#include "utility/CircularLinkedList.h"
#include "utility/LinkedList2.h"

namespace tessor {
namespace {

TEST(LinkedList2, AddsAndRemovesAtBothEnds) {
  LinkedList2<char> list(std::string("abc"));
  list.InsertHead('z');
  EXPECT_EQ(std::string(list.begin(), list.end()), "zabc");
  const auto last = list.LastNode();
  list.Remove(last);
  // The node is no longer in the list, so the second removal does nothing and the count stays
  // right.
  list.Remove(last);
  EXPECT_EQ(list.Count(), 3u);
  EXPECT_EQ(list.LastNode()->Item, 'b');
  // Removing x, which is not in the list, is no error.
  for (char item : {'a', 'x', 'z', 'b'}) list.Remove(item);
  EXPECT_EQ(list.Count(), 0u);
  EXPECT_FALSE(list.FirstNode());
  // An empty list has no first node, but its last node is a placeholder, not null.
  EXPECT_TRUE(list.LastNode()->IsPseudoNode());
  list.AddTail('n');
  EXPECT_EQ(std::string(list.begin(), list.end()), "n");
}

// The walk goes on from a node that was just removed, skips one removed ahead of it and reaches
// one appended while it stands on the last.
TEST(LinkedList2, MayChangeWhileItIsWalked) {
  const auto walk = [](char at, auto change) {
    LinkedList2<char> list(std::string("abc"));
    std::string seen;
    for (char item : list) {
      seen += item;
      if (item == at) change(list);
    }
    return seen;
  };
  EXPECT_EQ(walk('b', [](auto& list) { list.Remove('b'); }), "abc");
  EXPECT_EQ(walk('a', [](auto& list) { list.Remove('c'); }), "ab");
  EXPECT_EQ(walk('c', [](auto& list) { list.AddTail('d'); }), "abcd");
}

// If each node freed the next from its own destructor, a million nodes would exhaust the stack.
// The first node is held here and must still lead to the second after the list has let go.
TEST(LinkedList2, EndsWithoutRecursion) {
  LinkedList2<int> list;
  for (int i = 0; i < 1000000; ++i) list.AddTail(i);
  const auto first = list.FirstNode();
  list = {};
  EXPECT_EQ(first->Next()->Item, 1);
}

TEST(CircularLinkedList, GoesAroundFromAnyNode) {
  const auto around = [](auto nodes) {
    std::string text;
    for (const auto* node : nodes) text += node->Item;
    return text;
  };
  CircularLinkedList ring(std::string("abc"));
  EXPECT_EQ(std::string(ring.begin(), ring.end()), "abc");
  EXPECT_EQ(around(ring.EnumerateFrom(ring.Head()->Next())), "bca");
  EXPECT_EQ(ring.Head()->Previous()->Item, 'c');

  auto copy = ring;
  // The copy has its own nodes, so d does not appear in the original.
  copy.Add('d');
  EXPECT_EQ(around(copy.EnumerateFrom(copy.Head()->Previous())), "dabc");
  EXPECT_EQ(around(ring.Nodes()), "abc");
  ring = std::move(copy);
  EXPECT_EQ(around(ring.Nodes()), "abcd");

  CircularLinkedList<char> small;
  EXPECT_EQ(small.Head(), nullptr);
  EXPECT_EQ(around(small.Nodes()), "");
  small.Add('x');
  EXPECT_EQ(around(small.Nodes()), "x");
  // The start node must belong to the ring itself.
  EXPECT_THROW(small.EnumerateFrom(ring.Head()), InvalidOperationError);
  CircularLinkedList pair(std::string("yz"));
  EXPECT_THROW(small.EnumerateFrom(pair.Head()), InvalidOperationError) << "a ring that is longer by one";
}

}  // namespace
}  // namespace tessor
