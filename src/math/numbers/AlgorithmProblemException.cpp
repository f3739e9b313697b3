/*
 * Composes the exception's message from the tolerance and the text of the derived class.
 */
#include "math/numbers/AlgorithmProblemException.h"

#include "utility/NumberText.h"

namespace tessor {

std::string AlgorithmProblemException::MakeEntitiesConstructionCode() const {
  return "Algorithm problem exception occured. var epsilon = " + NumberText::Shortest(Epsilon) + "; " +
         MakeEntitiesConstructionCodeImpl();
}

const char* AlgorithmProblemException::what() const noexcept {
  try {
    // Kept in a member because the returned pointer must outlive this call.
    if (_what.empty()) _what = MakeEntitiesConstructionCode();
    return _what.c_str();
  } catch (...) {
    // Building the text can throw, which must not leave a noexcept function, so the base class's
    // message stands in.
    return Error::what();
  }
}

}  // namespace tessor
