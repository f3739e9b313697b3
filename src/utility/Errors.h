#pragma once
#include <stdexcept>
#include <string>

namespace tessor {

// The root of every error the planner raises itself.
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& message = "An error occurred.") : std::runtime_error(message) {}
};

// A call that the object's state does not allow, or a state that should never be reached.
class InvalidOperationError : public Error {
 public:
  explicit InvalidOperationError(const std::string& message = "The operation is not valid now.") : Error(message) {}
};

class ArgumentError : public Error {
 public:
  explicit ArgumentError(const std::string& message, std::string parameter = {})
      : Error(parameter.empty() ? message : message + " (" + parameter + ")"), Parameter(std::move(parameter)) {}
  std::string Parameter;
};

class ArgumentNullError : public ArgumentError {
 public:
  explicit ArgumentNullError(std::string parameter) : ArgumentError("The value is missing.", std::move(parameter)) {}
};

class ArgumentOutOfRangeError : public ArgumentError {
 public:
  explicit ArgumentOutOfRangeError(std::string parameter, const std::string& message = "The value is out of range.")
      : ArgumentError(message, std::move(parameter)) {}
};

class IndexOutOfRangeError : public Error {
 public:
  explicit IndexOutOfRangeError(const std::string& message = "The index is out of range.") : Error(message) {}
};

class InvalidCastError : public Error {
 public:
  explicit InvalidCastError(const std::string& message = "The value has another type.") : Error(message) {}
};

class NotSupportedError : public Error {
 public:
  explicit NotSupportedError(const std::string& message = "The operation is not supported.") : Error(message) {}
};

class NotImplementedError : public Error {
 public:
  explicit NotImplementedError(const std::string& message = "The operation is not implemented.") : Error(message) {}
};

class NullReferenceError : public Error {
 public:
  explicit NullReferenceError(const std::string& message = "The reference is empty.") : Error(message) {}
};

// A text or file that is not in the form it should have.
class FormatError : public Error {
 public:
  explicit FormatError(const std::string& message = "The format is wrong.") : Error(message) {}
};

class IoError : public Error {
 public:
  explicit IoError(const std::string& message = "Reading or writing failed.") : Error(message) {}
};

// Not used by the planner:
// An internal assertion that failed.
class FalseAssertException : public Error {
 public:
  explicit FalseAssertException(const std::string& message = "An assertion failed.") : Error(message) {}
};

}  // namespace tessor
