#pragma once
#include <functional>
#include <string>

#include "utility/Routine.h"

namespace webprotocol {
class OutgoingEMailMessage;
}

// Sends e-mails through the web service.
namespace tessor::EmailDeliveryService {

// The request runs as a routine of `starter`, and ends in either `onDone` or `onError`.
void SendEmail(const std::string& serviceUrl, const webprotocol::OutgoingEMailMessage& message,
               const StartRoutine& starter, std::function<void()> onDone, std::function<void()> onError);

}  // namespace tessor::EmailDeliveryService
