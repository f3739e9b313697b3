/*
 * Checks a tree whose leaves hold items and whose inner nodes hold numbered children, and whose
 * items can be read as one sequence from any node. Children are read in the order in which they
 * were added, not by number. Many checks therefore compare the joined characters of a whole tree.
 */
#include "utility/HierarchicalContainer.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

using Item = Ref<char>;
using Leaf = HierarchicalContainerLeaf<Item>;
using Node = HierarchicalContainerInternalNode<Item>;

std::string Text(const IHierarchicalContainer<Item>& container) {
  std::string text;
  for (const auto& item : container.Items()) text += *item;
  return text;
}

// Items are compared as pointers, so two leaves made from the same text share no item.
Ref<Leaf> MakeLeaf(const std::string& text) {
  auto leaf = New<Leaf>(text);
  for (char item : text) leaf->AddItem(New<char>(item));
  return leaf;
}

template <class Call>
std::string ErrorOf(Call call) {
  try {
    call();
  } catch (const Error& error) {
    return error.what();
  }
  return "none";
}

TEST(HierarchicalContainer, ALeafIsASetThatKeepsItsOrder) {
  const auto leaf = MakeLeaf("abcd");
  const auto items = leaf->Items();
  leaf->RemoveItems({items[1], items[0]});
  leaf->AddItem(items[0]);
  // An item that is added again goes to the end, not back to its old place.
  EXPECT_EQ(Text(*leaf), "cda");
  EXPECT_EQ(ErrorOf([&] { leaf->AddItem(items[0]); }), "Container already contains shape.");
  EXPECT_EQ(ErrorOf([&] { leaf->AddItem(nullptr); }), "Item must not be null!");
  EXPECT_EQ(ErrorOf([&] { leaf->RemoveItem(items[1]); }), "Layer does not contain shape.");
  leaf->Clear();
  leaf->AddItems(items);
  EXPECT_EQ(Text(*leaf), "abcd");
}

TEST(HierarchicalContainer, ChildrenTakeTheLowestFreeNumber) {
  Node root;
  for (int id : {0, 1, 2}) EXPECT_EQ(root.AddChildNode(MakeLeaf("a")), id);
  root.RemoveChildNode(1);
  EXPECT_EQ(root.AddChildNode(MakeLeaf("b")), 1);
  EXPECT_EQ(ErrorOf([&] { root.AddChildNode(1, MakeLeaf("c")); }), "Node with id 1 already added.");
  EXPECT_EQ(ErrorOf([&] { root.RemoveChildNode(7); }), "Node with id 7 not found.");
  EXPECT_THROW(root.AddChildNode(nullptr), ArgumentNullError);
  // The new child reuses the number 1 but is read last, after the children 0 and 2.
  EXPECT_EQ(Text(root), "aab");
}

TEST(HierarchicalContainer, AReplacedChildMovesToTheEnd) {
  const auto inner = New<Node>(std::vector<Ref<IHierarchicalContainer<Item>>>{MakeLeaf("x"), MakeLeaf("y")});
  Node root;
  root.SetChildNode(5, MakeLeaf("ab"));
  root.SetChildNode(3, MakeLeaf("c"));
  root.SetChildNode(9, inner);
  EXPECT_EQ(Text(root), "abcxy");
  std::string leaves;
  for (const auto& leaf : root.AllChildNodes()) leaves += leaf->Name + " ";
  // The leaves below inner nodes come before the direct ones, unlike the order of the items above.
  EXPECT_EQ(leaves, "x y ab c ");
  root.SetChildNode(5, MakeLeaf("d"));
  // Setting the child that is already there changes nothing. Otherwise c would have moved behind
  // d.
  root.SetChildNode(3, root.GetChildNode(3));
  EXPECT_EQ(Text(root), "cxyd");
  // Setting null removes the child, and doing so for a free number is no error.
  root.SetChildNode(9, nullptr);
  root.SetChildNode(9, nullptr);
  EXPECT_FALSE(root.GetChildNode(9));
  EXPECT_EQ(Text(root), "cd");
}

}  // namespace
}  // namespace tessor
