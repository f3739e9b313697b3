/*
 * Checks that a reference to an object that has ended reads as empty and throws when used, yet
 * keeps its hash and its equality, as a key in a hash table must.
 */
#include "engine/Alive.h"

#include <gtest/gtest.h>

#include <memory>

namespace tessor::engine {
namespace {

struct INamed {
  virtual ~INamed() = default;
  virtual int Name() const = 0;
};

// INamed isn't Mortal itself; only Thing brings both together.
struct Thing : Mortal, INamed {
  int Name() const override { return 5; }
};

TEST(Alive, ReadsEmptyAfterTheEndAndStaysItself) {
  auto thing = std::make_unique<Thing>();
  const Alive<Thing> reference(thing.get()), same(thing.get()), none;
  const Alive<INamed> named(thing.get());
  EXPECT_EQ(named->Name(), 5);
  EXPECT_EQ(reference, same);

  const std::size_t hash = reference.Hash();
  thing.reset();
  EXPECT_FALSE(reference);
  EXPECT_THROW(named->Name(), NullReferenceError);
  EXPECT_EQ(reference, same);
  EXPECT_FALSE(reference == none);
  EXPECT_EQ(reference.Hash(), hash);
}

}  // namespace
}  // namespace tessor::engine
