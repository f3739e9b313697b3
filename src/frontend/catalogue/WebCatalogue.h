#pragma once
#include "frontend/catalogue/CatalogueRequest.h"
#include "model/settings/Settings.h"

namespace tessor {

// The catalogues of a web service. Answers come as from containers: each request ends in exactly one callback.
class WebCatalogue {
 public:
  // The address ends with "/". Requests end together with whoever runs their routines.
  WebCatalogue(std::string address, StartRoutine starter);

  const std::string& Address() const { return *_address; }
  void SetBackendURL(std::string address) { *_address = std::move(address); }  // also of all copies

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

  // Ids are parts of the address as Base64.
  static std::string Code(const std::string& id);

 private:
  static CatalogueRequest::Failed Logging(CatalogueRequest::Failed onError);  // logs each failure first
  void Send(const CatalogueRequest::Origin& origin, int timeoutSeconds,
            std::function<void(std::span<const std::uint8_t>)> onReply, CatalogueRequest::Failed onError) const;

  Ref<std::string> _address;
  StartRoutine _starter;
};

}  // namespace tessor
