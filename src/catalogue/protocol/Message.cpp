/*
 * Turns protobuf messages into bytes and back, and reports a failure either way as a FormatError
 * that names the message's type.
 */
#include "catalogue/protocol/Message.h"

#include <google/protobuf/message_lite.h>
#include <google/protobuf/stubs/logging.h>

#include <limits>

#include "utility/Errors.h"

namespace tessor {

void ParseMessage(google::protobuf::MessageLite& message, std::span<const std::uint8_t> bytes) {
  // Protobuf's log is switched off, or it would print every parse error to stderr.
  [[maybe_unused]] static const auto silenced = google::protobuf::SetLogHandler(nullptr);
  // ParseFromArray takes the size as an int, so a larger one is refused before the cast could
  // change it.
  if (bytes.size() > std::numeric_limits<int>::max() ||
      !message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size())))
    throw FormatError("This is no message of the type " + message.GetTypeName() + ".");
}

Bytes EncodeMessage(const google::protobuf::MessageLite& message) {
  Bytes bytes(message.ByteSizeLong());
  // The buffer has exactly the size that was measured above, so nothing is left over behind the
  // message.
  if (!message.SerializeToArray(bytes.data(), static_cast<int>(bytes.size())))
    throw FormatError("The message of the type " + message.GetTypeName() + " can't be encoded.");
  return bytes;
}

}  // namespace tessor
