/*
 * Carries out the requests that `WebCatalogue::Get` prepares. `Send` starts an `Ask` routine,
 * which waits for the HTTP request and then passes the body to the reply callback or the error to
 * `CatalogueRequest::Fail`. Errors go through the wrapper made by `Logging` before they reach the
 * caller.
 */
#include "frontend/catalogue/WebCatalogue.h"

#include "engine/services/HttpRequest.h"
#include "model/services/OrvLogger.h"
#include "utility/Base64.h"

namespace tessor {
namespace {

using OnReply = std::function<void(std::span<const std::uint8_t>)>;

// Takes `origin` by value because `Send` has only a reference to it, and the routine outlives that
// call.
Routine Ask(CatalogueRequest::Origin origin, int timeoutSeconds, OnReply onReply, CatalogueRequest::Failed onError) {
  OrvLogger::Trace("Trying to connect to:" + origin.Address);
  const engine::HttpRequest request(origin.Address, {.TimeoutSeconds = timeoutSeconds});
  co_await request.Finished();
  if (request.Error().empty())
    onReply(request.Body());
  else
    CatalogueRequest::Fail(onError, IoError(request.Error()), origin);
}

}  // namespace

WebCatalogue::WebCatalogue(std::string address, StartRoutine starter)
    : _address(New<std::string>(std::move(address))), _starter(std::move(starter)) {}

CatalogueRequest::Failed WebCatalogue::Logging(CatalogueRequest::Failed onError) {
  return [onError = std::move(onError)](const DataRetrievalException& error) {
    OrvLogger::Error(error.what());
    OrvLogger::Error(error.Url);
    // The callback may be empty, in which case the error is just logged.
    if (onError) onError(error);
  };
}

void WebCatalogue::Send(const CatalogueRequest::Origin& origin, int timeoutSeconds, OnReply onReply,
                        CatalogueRequest::Failed onError) const {
  _starter(Ask(origin, timeoutSeconds, std::move(onReply), std::move(onError)));
}

std::string WebCatalogue::Code(const std::string& id) { return ToBase64String(id); }

}  // namespace tessor
