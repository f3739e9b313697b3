#pragma once
#include <optional>
#include <vector>

#include "math/vectors/Float2.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

// A registry through which a platform can offer decoders for picture files.
// Not used by the planner.
namespace tessor {

class Stream;

struct IBitmapDecoder {
  using Bitmap = std::vector<std::vector<Float4>>;  // row by row

  virtual ~IBitmapDecoder() = default;
  virtual bool CanDecode(Stream& stream) = 0;
  virtual Bitmap Decode(Stream& stream) = 0;
  virtual std::optional<Float2> TryGetImageSize(Stream& stream) = 0;  // in pixels
};

namespace BitmapDecoders {
void Register(Ref<IBitmapDecoder> decoder);
// A decoder that tries the registered ones in their order, each from the same stream position. Raises an
// InvalidOperationError if none is registered, as does its `Decode` for a stream that no decoder accepts.
IBitmapDecoder& RootDecoder();
}  // namespace BitmapDecoders

}  // namespace tessor
