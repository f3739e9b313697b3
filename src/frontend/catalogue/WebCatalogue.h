#pragma once
#include "frontend/catalogue/CatalogueRequest.h"
#include "model/settings/Settings.h"

namespace tessor {

// HTTP client for the catalogues of a web service. Each request ends in exactly one of its two callbacks.
class WebCatalogue {
 public:
  // `address` ends with "/". Requests run as routines of `starter`, and are cancelled when the starter's owner ends.
  WebCatalogue(std::string address, StartRoutine starter);

  const std::string& Address() const { return *_address; }
  // Copies of a WebCatalogue share the address, so this changes it for all of them.
  void SetBackendURL(std::string address) { *_address = std::move(address); }

  static constexpr int NoTimeout = 0;  // for pictures, which may be large

  template <class T, class Convert>
  void Get(const std::string& path, Convert convert, std::function<void(T)> onDone, CatalogueRequest::Failed onError,
           int timeoutSeconds = Settings::NetworkTimeout) const {
    const CatalogueRequest::Origin origin{"WebCatalogue :: Get", Address() + path};
    const CatalogueRequest::Failed failed = Logging(std::move(onError));
    const auto answer = [=](std::span<const std::uint8_t> reply) {
      CatalogueRequest::Answer<T>(
          origin, [&]() -> T { return convert(reply); }, onDone, failed);
    };
    Send(origin, timeoutSeconds, answer, failed);
  }

  // Encodes an id as Base64, for use in a URL path.
  static std::string Code(const std::string& id);

 private:
  static CatalogueRequest::Failed Logging(CatalogueRequest::Failed onError);  // logs, then calls `onError`
  void Send(const CatalogueRequest::Origin& origin, int timeoutSeconds,
            std::function<void(std::span<const std::uint8_t>)> onReply, CatalogueRequest::Failed onError) const;

  Ref<std::string> _address;
  StartRoutine _starter;
};

}  // namespace tessor
