#pragma once
#include <memory>

namespace tessor {

template <auto Free>
struct FreedBy {
  template <class T>
  void operator()(T* handle) const {
    Free(handle);
  }
};

// Owns an object of a C library and releases it by that library's function: Owned<FILE, std::fclose>.
template <class T, auto Free>
using Owned = std::unique_ptr<T, FreedBy<Free>>;

}  // namespace tessor
