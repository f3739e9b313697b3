#pragma once
#include <exception>

#include "utility/Errors.h"

namespace tessor {

// Raised where a geometric algorithm finds no result for its input. The message gives the tolerance that was used, and
// source code that reconstructs the input, for debugging.
class AlgorithmProblemException : public Error {
 public:
  float Epsilon = 0;
  std::exception_ptr InnerException;

  std::string MakeEntitiesConstructionCode() const;
  const char* what() const noexcept override;

  // Not used by the planner:
  std::string Message() const { return MakeEntitiesConstructionCode(); }

 protected:
  explicit AlgorithmProblemException(float epsilon, std::exception_ptr innerException = nullptr)
      : Epsilon(epsilon), InnerException(innerException) {}
  explicit AlgorithmProblemException(const std::string& message) : Error(message) {}

  virtual std::string MakeEntitiesConstructionCodeImpl() const = 0;

 private:
  mutable std::string _what;  // made when first asked for, since the constructor can't ask the derived class
};

// An AlgorithmProblemException that doesn't record the input which caused it.
class UnknownAlgorithmProblemException : public AlgorithmProblemException {
 public:
  explicit UnknownAlgorithmProblemException(std::exception_ptr innerException = nullptr)
      : AlgorithmProblemException(0, innerException) {}
  // `message` is stored in the base class Error, but what() and Message() don't show it.
  explicit UnknownAlgorithmProblemException(const std::string& message) : AlgorithmProblemException(message) {}

 protected:
  std::string MakeEntitiesConstructionCodeImpl() const override { return {}; }
};

}  // namespace tessor
