#pragma once
#include "utility/Errors.h"

namespace tessor::Geom2D {

// Raised when an operation on outlines finds its own data inconsistent. Area's operations catch it and try again with
// straight lines in place of the curves.
class InternalError : public Error {
 public:
  using Error::Error;
};

// A path iterator was read past its end.
class NoSuchElementException : public Error {
 public:
  using Error::Error;
};

// The inverse of an AffineTransform that flattens the plane was asked for.
class NoninvertibleTransformException : public Error {
 public:
  using Error::Error;
};

}  // namespace tessor::Geom2D
