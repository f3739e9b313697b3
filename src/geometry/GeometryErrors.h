#pragma once
#include "utility/Errors.h"

namespace tessor::Geom2D {

// The outlines' inner consistency is broken. Operations on areas catch it and try again with straight lines.
class InternalError : public Error {
 public:
  using Error::Error;
};

// A path iterator was read past its end.
class NoSuchElementException : public Error {
 public:
  using Error::Error;
};

class NoninvertibleTransformException : public Error {
 public:
  using Error::Error;
};

}  // namespace tessor::Geom2D
