#pragma once
#include <optional>
#include <vector>

#include "math/vectors/Float2.h"
#include "math/vectors/Float4.h"
#include "utility/Ref.h"

// Where a platform can offer ways to read picture files into colours.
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
// Asks the registered decoders in their order, each from the same place in the stream. Raises an InvalidOperationError
// while there is none, and so does its `Decode` for a stream that none of them takes.
IBitmapDecoder& RootDecoder();
}  // namespace BitmapDecoders

}  // namespace tessor
