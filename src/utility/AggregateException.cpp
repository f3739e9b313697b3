#include "utility/AggregateException.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace tessor {
namespace {

const std::string DefaultMessage = "Multiple exceptions occurred";

std::optional<AggregateExceptionCompat> AsAggregate(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const AggregateExceptionCompat& aggregate) {
    return aggregate;
  } catch (...) {
    return std::nullopt;
  }
}

std::string TextOf(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const AggregateExceptionCompat& aggregate) {
    return aggregate.ToString();
  } catch (const std::exception& single) {
    return single.what();
  } catch (...) {
    return "An unknown error occurred.";
  }
}

}  // namespace

AggregateExceptionCompat::AggregateExceptionCompat(const std::string& message, Errors innerExceptions)
    : Error(message), _innerExceptions(std::move(innerExceptions)) {
  if (std::find(_innerExceptions.begin(), _innerExceptions.end(), nullptr) != _innerExceptions.end())
    throw ArgumentError(DefaultMessage);
}

AggregateExceptionCompat::AggregateExceptionCompat(Errors innerExceptions)
    : AggregateExceptionCompat(DefaultMessage, std::move(innerExceptions)) {}

AggregateExceptionCompat AggregateExceptionCompat::Flatten() const {
  Errors level = _innerExceptions, singles;
  while (!level.empty()) {
    Errors nextLevel;
    for (const auto& error : level) {
      if (const auto aggregate = AsAggregate(error)) {
        nextLevel.insert(nextLevel.end(), aggregate->_innerExceptions.begin(), aggregate->_innerExceptions.end());
      } else {
        singles.push_back(error);
      }
    }
    level = std::move(nextLevel);
  }
  return AggregateExceptionCompat(what(), std::move(singles));
}

void AggregateExceptionCompat::Handle(const std::function<bool(const std::exception_ptr&)>& predicate) const {
  if (!predicate) throw ArgumentNullError("predicate");
  Errors unhandled;
  for (const auto& error : _innerExceptions)
    if (!predicate(error)) unhandled.push_back(error);
  if (!unhandled.empty()) throw AggregateExceptionCompat(what(), std::move(unhandled));
}

std::exception_ptr AggregateExceptionCompat::GetBaseException() const {
  std::exception_ptr base = std::make_exception_ptr(*this);
  for (auto aggregate = AsAggregate(base); aggregate && aggregate->_innerExceptions.size() == 1;
       aggregate = AsAggregate(base))
    base = aggregate->_innerExceptions.front();
  return base;
}

std::string AggregateExceptionCompat::ToString() const {
  std::string text = what();
  for (std::size_t i = 0; i < _innerExceptions.size(); ++i)
    text += " \n " + std::to_string(i) + " " + TextOf(_innerExceptions[i]) + " <--- \n";
  return text;
}

}  // namespace tessor
