#pragma once
#include <functional>
#include <optional>
#include <utility>
#include <vector>

// Recognises objects by their type and by tests on them.
// Not used by the planner.
namespace tessor {

// A filter for objects, made of predicates: an object matches if any predicate holds for it. A predicate added by
// `Add<TTag>` is called only for objects that are a TTag.
template <class T>
class Matcher {
 public:
  template <class TTag, class Test>
  void Add(Test test) {
    _tests.push_back([test = std::move(test)](const T& tag) {
      const auto* typed = dynamic_cast<const TTag*>(&tag);
      return typed && test(*typed);
    });
  }

  bool Matches(const T& tag) const {
    for (const auto& test : _tests)
      if (test(tag)) return true;
    return false;
  }

  // Whether any object in `tags` matches. `tags` is a range of raw or smart pointers.
  template <class Tags>
  bool MatchesAny(const Tags& tags) const {
    for (const auto& tag : tags)
      if (Matches(*tag)) return true;
    return false;
  }

 private:
  std::vector<std::function<bool(const T&)>> _tests;
};

// Matches every object whose dynamic type is TItem or derives from it.
template <class TBase, class TItem>
class TypeMatcher : public Matcher<TBase> {
 public:
  TypeMatcher() {
    this->template Add<TItem>([](const TItem&) { return true; });
  }
  // The object as a TItem, or null if it doesn't match.
  const TItem* TryMatch(const TBase& carrierBase) const {
    return this->Matches(carrierBase) ? dynamic_cast<const TItem*>(&carrierBase) : nullptr;
  }
};

// Recognises each TCarrier that meets the predicate, and takes out what it carries as its `Item`, which is a data
// member or a function.
template <class TCarrierBase, class TCarrier, class TItem>
class ItemCarrierMatcher : public Matcher<TCarrierBase> {
 public:
  ItemCarrierMatcher() : ItemCarrierMatcher([](const TCarrier&) { return true; }) {}
  template <class Predicate>
  explicit ItemCarrierMatcher(Predicate predicate) {
    this->template Add<TCarrier>(std::move(predicate));
  }

  std::optional<TItem> TryMatch(const TCarrierBase& carrierBase) const {
    if (!this->Matches(carrierBase)) return std::nullopt;
    return std::invoke(&TCarrier::Item, dynamic_cast<const TCarrier&>(carrierBase));
  }
};

}  // namespace tessor
