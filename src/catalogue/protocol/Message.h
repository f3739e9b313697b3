#pragma once
#include <span>

#include "utility/Stream.h"

namespace google::protobuf {
class MessageLite;
}

namespace tessor {

// Decodes all the bytes as one protobuf message. Raises a FormatError if they are no message of this type.
void ParseMessage(google::protobuf::MessageLite& message, std::span<const std::uint8_t> bytes);

template <class Message>
Message ParseMessage(std::span<const std::uint8_t> bytes) {
  Message message;
  ParseMessage(message, bytes);
  return message;
}

Bytes EncodeMessage(const google::protobuf::MessageLite& message);

}  // namespace tessor
