/*
 * Exercises the small containers, the per-type counters, the dependency sort and the text of
 * key-value pairs through their public results. Each container test builds its own object, fills
 * it and reads it back. The counters belong to a type and not to an object, so their test declares
 * a local type that nothing else can have counted.
 */
#include "utility/SmallContainers.h"

#include <gtest/gtest.h>
#include <optional>

#include "utility/Dag.h"
#include "utility/Tuple.h"

namespace tessor {
namespace {

TEST(SmallContainers, APoolGivesTheOldestFirst) {
  Pool<char> pool;
  pool.Put('a');
  pool.Put('b');
  EXPECT_EQ(pool.TryGet(), 'a');
  EXPECT_EQ(pool.TryGet(), 'b');
  // An empty pool answers with nothing instead of throwing, unlike the random box below.
  EXPECT_FALSE(pool.TryGet());
}

TEST(SmallContainers, ALimitedListKeepsTheLatest) {
  LimitedList<char> list(3);
  for (char item : {'1', '2', '3', '4', '5'}) list.Put(item);
  EXPECT_EQ(std::string(list.begin(), list.end()), "345");
  EXPECT_THROW(LimitedList<int>(0), ArgumentOutOfRangeError);
}

TEST(SmallContainers, ARandomBoxRepeatsItsOrder) {
  // Every call fills a new box, so equal strings show that the random order starts afresh with
  // each box.
  const auto takeAll = [] {
    RandomBox<char> box;
    for (char item = 'a'; item <= 'z'; ++item) box.Put(item);
    std::string taken;
    while (!box.IsEmpty()) taken += box.Take();
    EXPECT_THROW(box.Take(), ArgumentOutOfRangeError);
    return taken;
  };
  std::string taken = takeAll();
  EXPECT_EQ(taken, takeAll());
  EXPECT_FALSE(std::is_sorted(taken.begin(), taken.end()));
  std::sort(taken.begin(), taken.end());
  EXPECT_EQ(taken, "abcdefghijklmnopqrstuvwxyz");
}

TEST(SmallContainers, CountsObjectsAndTheirBirths) {
  struct Wall {};
  EXPECT_EQ(Id<Wall>().ToString(), "1");
  EXPECT_EQ(Id<Wall>().Value, 2);

  BirthControl<Wall> rare;
  // Each of these dies at the end of its pass, but its birth stays counted: the data lists these 3
  // ahead of the single one born earlier.
  for (int i = 0; i < 3; ++i) BirthControl<Wall> often;
  const std::string data = BirthControl<Wall>::Data();
  EXPECT_TRUE(data.starts_with("3: ")) << data;
  EXPECT_NE(data.find("\n\n1: "), std::string::npos) << data;
}

struct Part : IWithDependencies<Part> {
  explicit Part(char name) : Name(name) {}
  std::vector<Ref<Part>> GetDependees() const override { return Dependees; }
  char Name;
  std::vector<Ref<Part>> Dependees;
};

TEST(Dag, PutsItemsAfterWhatTheyDependOn) {
  const auto a = New<Part>('a'), b = New<Part>('b'), c = New<Part>('c'), d = New<Part>('d');
  a->Dependees = {b, c};
  b->Dependees = c->Dependees = {d};
  const auto order = [](const std::vector<Ref<Part>>& parts) {
    std::string names;
    for (const auto& part : Dag<Part>(parts).EnumerateDependeesToDependers()) names += part->Name;
    return names;
  };
  // Both b and c need d, so d comes first and only once; b precedes c as in a's list.
  EXPECT_EQ(order({a}), "dbca");
  EXPECT_EQ(order({c, a, b, d}), "dbca");

  // Now b and d need each other, which must be noticed whether the start is a or the ring itself.
  d->Dependees = {b};
  EXPECT_THROW(order({a}), InvalidOperationError);
  EXPECT_THROW(order({b, d}), InvalidOperationError);
  // Cuts the ring of references between b and d again.
  d->Dependees.clear();
}

TEST(KeyValuePair, HasNoTextForWhatIsAbsent) {
  EXPECT_EQ((KeyValuePair<int, std::optional<float>>{3, {}}).ToString(), "Key: 3 Value: ");
  EXPECT_EQ((KeyValuePair<std::string, std::optional<float>>{"joint", 2.5f}).ToString(), "Key: joint Value: 2.5");
}

}  // namespace
}  // namespace tessor
