/*
 * Checks the shared and weak references: access through an empty one throws an error, and casts
 * keep pointing to the same object.
 */
#include "utility/Ref.h"

#include <gtest/gtest.h>

#include <unordered_set>

namespace tessor {
namespace {

struct Base {
  virtual ~Base() = default;
  int Value = 1;
};
struct Derived : Base {};
struct Other : Base {};

TEST(Ref, UsingAnEmptyOneRaisesAnError) {
  Ref<Base> none;
  EXPECT_THROW(none->Value++, NullReferenceError);
  EXPECT_THROW((*none).Value++, NullReferenceError);
}

TEST(Ref, CastsUpByItselfAndDownByAs) {
  Ref<Base> base = New<Derived>();
  EXPECT_EQ(As<Derived>(base), base);
  // A cast to a type the object does not have gives an empty reference, not an error.
  EXPECT_FALSE(As<Other>(base));
  std::weak_ptr<Base> weak = base;
  Ref<Base> again = weak.lock();
  EXPECT_EQ(std::unordered_set<Ref<Base>>({base, again}).size(), 1u);
}

TEST(Ref, AWeakOneReadsEmptyOnceTheObjectIsGone) {
  Ref<Derived> object = New<Derived>();
  WeakRef<Base> weak = object;
  EXPECT_EQ(weak->Value, 1);
  EXPECT_TRUE(weak == object);
  // This was the last owner, as the weak reference does not keep the object alive.
  object.reset();
  EXPECT_FALSE(weak);
  EXPECT_THROW(weak->Value++, NullReferenceError);
}

}  // namespace
}  // namespace tessor
