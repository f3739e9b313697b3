/*
 * Checks the helpers for sequences, lists, combinations, flag enums and a counted boolean. Most
 * tests use pairs of a one-letter name and a number as the key, so that a result can be compared
 * as a short string that also shows the order. Much of what is pinned down here concerns ties,
 * empty input and duplicates, where helpers of similar name behave differently: some throw, others
 * return a default value.
 */
#include "utility/EnumerableExtensions.h"

#include <gtest/gtest.h>

#include <cmath>
#include <queue>
#include <string>

#include "utility/Combinations.h"
#include "utility/EnumerationExtensions.h"
#include "utility/ListExtensions.h"
#include "utility/ReferencedBoolean.h"

namespace tessor {
namespace {

using Keyed = std::pair<std::string, float>;
const auto Key = &Keyed::second;

std::string Names(const std::vector<Keyed>& items) {
  std::string names;
  for (const auto& item : items) names += item.first;
  return names;
}

TEST(EnumerableExtensions, FindsTheFirstOfEqualExtremes) {
  const std::vector<Keyed> items = {{"a", 5}, {"b", 2}, {"c", 2}, {"d", 7}, {"e", 7}};
  EXPECT_EQ(Min2(items, Key).first, "b");
  EXPECT_EQ(Max2(items, Key).first, "d");
  EXPECT_THROW(Min2(std::vector<Keyed>(), Key), InvalidOperationError);
  // NaN ranks below every number, even negative infinity. It therefore wins the minimum and never
  // hides the maximum, wherever it stands in the list.
  const std::vector<Keyed> withNaN = {{"a", 5}, {"n", NAN}, {"b", -INFINITY}};
  EXPECT_EQ(Min2(withNaN, Key).first, "n");
  EXPECT_EQ(Max2(withNaN, Key).first, "a");
  EXPECT_EQ(Min(items, Key, std::less<>()), 2);
  // This form returns the key's default value for an empty list, where Min2 throws.
  EXPECT_EQ(Min(std::vector<Keyed>(), Key, std::less<>()), 0);
}

TEST(EnumerableExtensions, FindsAllWithinATolerance) {
  const std::vector<Keyed> items = {{"a", 1}, {"b", 1.5f}, {"c", 2}};
  // The tolerance is measured from the extreme and includes its bound: the minimum is 1, so 1.5
  // still belongs and 2 does not.
  EXPECT_EQ(Names(MultiMin(items, Key, 0.5f)), "ab");
  EXPECT_EQ(Names(MultiMin(items, Key, 0)), "a");
  EXPECT_EQ(Names(MultiMax(items, Key, 0.5f)), "bc");
}

TEST(EnumerableExtensions, LeavesOutAndComparesItems) {
  const std::string text = "abac";
  // The result is also freed of duplicates: a occurs twice in the text but once here.
  EXPECT_EQ(Except(text, 'c'), (std::vector<char>{'a', 'b'}));
  EXPECT_EQ(Except(text, [](char c) { return c == 'a'; }), (std::vector<char>{'b', 'c'}));
  // This overload finds the last match: a stands at 0 and at 2. The list overload with a comparer,
  // tested further down, returns the first.
  EXPECT_EQ(IndexOf(text, 'a'), 2);
  EXPECT_EQ(IndexOf(text, 'x'), -1);
  EXPECT_FALSE(AreUnique(text));
  EXPECT_TRUE(AreUnique(std::string("abc")));
  // Duplicates are an error unless the last argument allows them.
  EXPECT_THROW(ToHashSet(text), InvalidOperationError);
  EXPECT_EQ(ToHashSet(text, DefaultEqualityComparer<char>(), true).size(), 3u);

  const std::vector<Keyed> items = {{"a", 1}, {"b", 2}, {"c", 1}, {"d", 1}};
  EXPECT_EQ(Names(Distinct(items, Key)), "ab");
  std::string pairs;
  // Each pair of items with an equal key is reported, not just each repeat with its first: a, c
  // and d share the key 1 and give three pairs.
  for (const auto& pair : FindDuplicates(items, Key)) pairs += pair.Item1.first + pair.Item2.first + " ";
  EXPECT_EQ(pairs, "ac ad cd ");
}

TEST(EnumerableExtensions, TakesTheOnlyItemOrNone) {
  const auto isUpper = [](char c) { return c < 'a'; };
  EXPECT_EQ(SingleOrDefault2(std::string("x")), 'x');
  // More than one item counts as none and gives the default value instead of an error.
  EXPECT_EQ(SingleOrDefault2(std::string("xy")), '\0');
  EXPECT_EQ(SingleOrDefault2(std::string("xYz"), isUpper), 'Y');
  EXPECT_EQ(FirstLast(std::string("xyz")).Item2, 'z');
  EXPECT_THROW(FirstLast(std::string()), InvalidOperationError);
}

TEST(EnumerableExtensions, PairsSequencesOfOneLength) {
  const auto sum = [](int a, int b) { return a + b; };
  const std::vector<int> items = {1, 2};
  EXPECT_EQ(Zip2(items, std::vector<int>{10, 20}, sum), (std::vector<int>{11, 22}));
  EXPECT_THROW(Zip2(items, std::vector<int>{1, 2, 3}, sum), InvalidOperationError);
  EXPECT_EQ(Concat(items, ReverseArray(items)), (std::vector<int>{1, 2, 2, 1}));
  // The argument is an index and wraps around: after index 1 of two items comes index 0, which
  // holds 1.
  EXPECT_EQ(Next(items, 1), 1);
  EXPECT_EQ(Previous(items, 0), 2);
}

TEST(EnumerableExtensions, DequeuesWhatTheCallerHasPassed) {
  const auto isSmall = [](int item) { return item < 4; };
  std::queue<int> queue({1, 2, 5, 3});
  // An item leaves the queue only when the loop moves on from it. The break comes before that, so
  // 1 is still there and the queue keeps its four items.
  for (int item : DequeueWhile(queue, isSmall)) {
    EXPECT_EQ(item, 1);
    break;
  }
  EXPECT_EQ(queue.size(), 4u);
  std::vector<int> taken;
  for (int item : DequeueWhile(queue, isSmall)) taken.push_back(item);
  // The queue now starts with 5. This takes items up to the first small one, which is 3 and stays
  // in front.
  for (int item : DequeueUntil(queue, isSmall)) taken.push_back(item);
  EXPECT_EQ(taken, (std::vector<int>{1, 2, 5}));
  EXPECT_EQ(queue.front(), 3);
}

TEST(Combinations, ComeInTheirOrder) {
  const std::vector<char> list = {'a', 'b', 'c'};
  const auto combine = [&](std::optional<int> size, bool withRepetition) {
    std::string text;
    const auto add = [&](const std::vector<char>& items) { text += std::string(items.begin(), items.end()) + " "; };
    GetCombinations(list, add, size, withRepetition);
    return text;
  };
  // Within a combination the later list items come first, and the combinations grow from the front
  // of the list: all those of a and b come before the first with c.
  EXPECT_EQ(combine(2, false), "ba ca cb ");
  EXPECT_EQ(combine(2, true), "aa ba bb ca cb cc ");
  // Without a size the whole list forms the one combination.
  EXPECT_EQ(combine({}, false), "cba ");
  EXPECT_EQ(combine(5, false), "");
  EXPECT_THROW(combine(0, false), ArgumentError);
  // Three items have 2 * 2 * 2 - 1 = 7 combinations, as the empty one is left out.
  EXPECT_EQ(GetAllCombinations(list).size(), 7u);
  EXPECT_TRUE(GetAllCombinations(std::vector<char>()).empty());
}

TEST(ListExtensions, ComparesAsTold) {
  // The hash has to agree with the comparison: numbers with equal tens must get equal hashes, or a
  // hash set would not find them.
  const LambdaEqualityComparer<int> sameTens([](int a, int b) { return a / 10 == b / 10; },
                                             [](int item) { return item / 10; });
  std::vector<int> list = {11, 25, 12};
  EXPECT_EQ(IndexOf(list, 19, sameTens), 0);
  // Only the first match goes: 11 is removed and 12, which also matches 19, stays.
  EXPECT_TRUE(Remove(list, 19, sameTens));
  EXPECT_FALSE(Remove(list, 30, sameTens));
  AddUnique(list, 12);
  AddUnique(list, 13);
  EXPECT_EQ(list, (std::vector<int>{25, 12, 13}));
  EXPECT_FALSE(AreUnique(list, sameTens));
  auto set = ToHashSet(list, sameTens, true);
  // The set holds one number of the tens and one of the twenties. 14 takes the place of the
  // former, so the size stays 2 and a search for 10 finds 14.
  AddOrReplace(set, 14);
  EXPECT_EQ(set.size(), 2u);
  EXPECT_EQ(*set.find(10), 14);
}

TEST(EnumerationExtensions, HasAllBits) {
  enum class Side { None = 0, Left = 1, Right = 2, Top = 4 };
  constexpr auto both = Side(3);
  EXPECT_TRUE(Has(both, Side::Left));
  EXPECT_TRUE(Has(both, Side::None));
  // 5 is Left and Top. Only Left is in 3, and one shared bit is not enough.
  EXPECT_FALSE(Has(both, Side(5)));
}

TEST(ReferencedBoolean, StaysTrueUntilAllHaveReleasedIt) {
  ReferencedBoolean flag;
  std::string values;
  // The count behind the flag runs 0, 0, 1, 0, 1, 2, 1, 0. It must not fall below zero, or the two
  // releases at the start would swallow the first true.
  for (bool value : {false, false, true, false, true, true, false, false}) {
    flag.SetValue(value);
    values += flag.Value() ? '1' : '0';
  }
  EXPECT_EQ(values, "00101110");
}

}  // namespace
}  // namespace tessor
