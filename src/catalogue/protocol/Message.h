#pragma once
#include <span>

#include "utility/Stream.h"

namespace google::protobuf {
class MessageLite;
}

namespace tessor {

// Decodes the whole block as one message. What is no such message raises a FormatError.
void ParseMessage(google::protobuf::MessageLite& message, std::span<const std::uint8_t> bytes);

template <class Message>
Message ParseMessage(std::span<const std::uint8_t> bytes) {
  Message message;
  ParseMessage(message, bytes);
  return message;
}

Bytes EncodeMessage(const google::protobuf::MessageLite& message);

}  // namespace tessor
