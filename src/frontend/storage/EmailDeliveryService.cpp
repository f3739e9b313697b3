/*
 * Sends an encoded e-mail to the web service, with its signature as the last part of the address.
 * SendEmail encodes and signs the message, then hands the request to the starter as a routine that
 * reports the outcome.
 */
#include "frontend/storage/EmailDeliveryService.h"

#include "catalogue/protocol/EmailMessage.pb.h"
#include "catalogue/protocol/Message.h"
#include "engine/Log.h"
#include "engine/services/HttpRequest.h"
#include "files/Encryption.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// The parameters are taken by value because the routine outlives the call that starts it.
Routine Send(std::string address, Bytes message, std::function<void()> onDone, std::function<void()> onError) {
  engine::HttpOptions options;
  options.Method = "PUT";
  options.Headers = {"Content-Type: application/octet-stream"};
  options.Body = std::move(message);
  options.EndsWithSeeOther = true;
  const engine::HttpRequest request(address, std::move(options));
  co_await request.Finished();
  if (request.Error().empty()) co_return onDone();  // whatever the service says about it
  engine::Log(engine::LogLevel::Error, "The e-mail could not be sent: " + request.Error());
  onError();
}

}  // namespace

void EmailDeliveryService::SendEmail(const std::string& serviceUrl, const webprotocol::OutgoingEMailMessage& message,
                                     const StartRoutine& starter, std::function<void()> onDone,
                                     std::function<void()> onError) {
  Bytes bytes = EncodeMessage(message);
  // The signature is made from the encoded bytes, so exactly these must be sent, and signing must
  // come before they are moved away.
  const std::string signature = EmailEncryption::CreateSignature(bytes, Settings::EmailAuthenticationKey);
  starter(Send(serviceUrl + "SendEmail/" + signature, std::move(bytes), std::move(onDone), std::move(onError)));
}

}  // namespace tessor
