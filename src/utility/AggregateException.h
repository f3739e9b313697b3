#pragma once
#include <exception>
#include <functional>
#include <string>
#include <vector>

#include "utility/Errors.h"

namespace tessor {

// Several failures reported as one.
class AggregateExceptionCompat : public Error {
 public:
  using Errors = std::vector<std::exception_ptr>;

  explicit AggregateExceptionCompat(const std::string& message, Errors innerExceptions = {});
  explicit AggregateExceptionCompat(Errors innerExceptions = {});

  // Not used by the planner:
  const Errors& InnerExceptions() const { return _innerExceptions; }
  // All errors at any depth that are no aggregates themselves, level by level.
  AggregateExceptionCompat Flatten() const;
  // Asks about each inner error whether it has been dealt with, and raises those that have not.
  void Handle(const std::function<bool(const std::exception_ptr&)>& predicate) const;
  // The innermost error of a chain of aggregates with one error each.
  std::exception_ptr GetBaseException() const;
  // The message, and the texts of the inner errors.
  std::string ToString() const;

 private:
  Errors _innerExceptions;
};

}  // namespace tessor
