#pragma once
#include <functional>
#include <string>

#include "utility/Routine.h"

namespace webprotocol {
class OutgoingEMailMessage;
}

// The web service sends e-mails for the planner.
namespace tessor::EmailDeliveryService {

// The routine of the request runs with `starter`, and ends in one of the callbacks.
void SendEmail(const std::string& serviceUrl, const webprotocol::OutgoingEMailMessage& message,
               const StartRoutine& starter, std::function<void()> onDone, std::function<void()> onError);

}  // namespace tessor::EmailDeliveryService
