#include "frontend/catalogue/WebCatalogue.h"

#include "engine/services/HttpRequest.h"
#include "model/services/OrvLogger.h"
#include "utility/Base64.h"

namespace tessor {
namespace {

using OnReply = std::function<void(std::span<const std::uint8_t>)>;

Routine Ask(std::string address, int timeoutSeconds, OnReply onReply, CatalogueRequest::Failed onError) {
  OrvLogger::Trace("Trying to connect to:" + address);
  const engine::HttpRequest request(address, {.TimeoutSeconds = timeoutSeconds});
  co_await request.Finished();
  if (request.Error().empty()) {
    onReply(request.Body());
    co_return;
  }
  OrvLogger::Error(request.Error());
  OrvLogger::Error(address);
  if (onError) onError(DataRetrievalException(0, request.Error(), "Web catalogue", address));
}

}  // namespace

WebCatalogue::WebCatalogue(std::string address, StartRoutine starter)
    : _address(New<std::string>(std::move(address))), _starter(std::move(starter)) {}

void WebCatalogue::Send(const std::string& address, int timeoutSeconds, OnReply onReply,
                        CatalogueRequest::Failed onError) const {
  _starter(Ask(address, timeoutSeconds, std::move(onReply), std::move(onError)));
}

std::string WebCatalogue::Code(const std::string& id) { return ToBase64String(id); }

}  // namespace tessor
