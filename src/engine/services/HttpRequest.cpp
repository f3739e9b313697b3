#include "engine/services/HttpRequest.h"

#include <curl/curl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>

#include <cstdio>
#include <fstream>
#include <new>

#include "utility/Owned.h"
#include "utility/Text.h"

namespace tessor::engine {

namespace {

constexpr long ReceiveBuffer = 512 * 1024;  // large, since the transfers run only once a frame
constexpr long SecondsToConnect = 30, SecondsWithoutByte = 60, MostRedirections = 20;
// A service may need minutes for what it was sent, such as a report that it passes on by e-mail.
constexpr long SecondsWithoutByteOfUpload = 300;
constexpr long SeeOther = 303;

// Has the system end a connection that no longer takes what is sent. A service that is busy with an upload still does.
int LimitSilence(void*, curl_socket_t socket, curlsocktype) {
  constexpr unsigned milliseconds = 1000 * SecondsWithoutByte;
  setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof milliseconds);
  return CURL_SOCKOPT_OK;
}

// Percent-encodes each byte that a URL may not hold, and the characters in `alsoEscaped`.
std::string Escape(std::string_view text, std::string_view alsoEscaped) {
  std::string escaped;
  for (const char character : text) {
    const auto byte = static_cast<unsigned char>(character);
    if (byte > 0x20 && byte < 0x7f && alsoEscaped.find(character) == std::string_view::npos) {
      escaped += character;
    } else {
      char code[4];
      std::snprintf(code, sizeof code, "%%%02X", byte);
      escaped += code;
    }
  }
  return escaped;
}

bool IsEncrypted(const std::string& address) { return curl_strnequal(address.c_str(), "https:", 6) != 0; }

// All requests share one curl multi handle, and with it their connections.
CURLM* Transfers() {
  struct Library {
    Library() { curl_global_init(CURL_GLOBAL_DEFAULT); }
    ~Library() { curl_global_cleanup(); }
  };
  static Library library;
  static const Owned<CURLM, curl_multi_cleanup> transfers(curl_multi_init());
  return transfers.get();
}

}  // namespace

struct HttpRequest::Transfer {
  Transfer(std::string address, HttpOptions options) : Address(std::move(address)), Options(std::move(options)) {}
  ~Transfer() { Stop(); }

  void Send();
  void End(CURLcode result);
  void Stop();
  bool Receive(std::span<const std::uint8_t> data);
  long Status() const;  // of the latest reply
  bool RedirectionDropsBody() const;

  std::string Address;
  HttpOptions Options;
  bool Done = false, ServerFailed = false;
  std::string Error;
  std::vector<std::uint8_t> Reply;

  std::filesystem::path PartFile;  // takes the reply until it is complete
  std::ofstream Part;
  Owned<curl_slist, curl_slist_free_all> Headers;
  Owned<CURL, curl_easy_cleanup> Handle;
  char Details[CURL_ERROR_SIZE] = "";
};

void HttpRequest::Transfer::Send() {
  if (!Options.SaveTo.empty()) {
    PartFile = Options.SaveTo.string() + ".part";
    Part.open(PartFile, std::ios::binary);
  }
  Handle.reset(curl_easy_init());
  const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(Handle.get(), option, value); };

  set(CURLOPT_URL, Escape(Address, "").c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, IsEncrypted(Address) ? "https" : "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, MostRedirections);
  set(CURLOPT_PATH_AS_IS, 1L);
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_BUFFERSIZE, ReceiveBuffer);
  set(CURLOPT_ERRORBUFFER, Details);
  set(CURLOPT_SOCKOPTFUNCTION, LimitSilence);

  // On a connection that it has used before, curl sends a request again if the server closes it without a reply. The
  // server may have done already what was asked.
  if (Options.ChangesServer || (Options.Method != "GET" && Options.Method != "HEAD")) set(CURLOPT_FRESH_CONNECT, 1L);

  if (Options.Method == "HEAD") set(CURLOPT_NOBODY, 1L);
  if (!Options.Body.empty() || Options.Method == "POST") {
    set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(Options.Body.size()));
    set(CURLOPT_POSTFIELDS, Options.Body.empty() ? "" : reinterpret_cast<const char*>(Options.Body.data()));
  }
  if (Options.Method != "GET" && Options.Method != "POST") set(CURLOPT_CUSTOMREQUEST, Options.Method.c_str());
  Options.Headers.push_back("Expect:");  // keeps curl from waiting for "100 Continue" before a large body
  for (const std::string& header : Options.Headers) {
    Headers.reset(curl_slist_append(Headers.release(), header.c_str()));
  }
  set(CURLOPT_HTTPHEADER, Headers.get());

  if (Options.TimeoutSeconds > 0) {
    set(CURLOPT_TIMEOUT, static_cast<long>(Options.TimeoutSeconds));
  } else {
    set(CURLOPT_CONNECTTIMEOUT, SecondsToConnect);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, Options.Body.empty() ? SecondsWithoutByte : SecondsWithoutByteOfUpload);
  }

  using Receiver = std::size_t (*)(const char*, std::size_t, std::size_t, void*);
  set(CURLOPT_WRITEFUNCTION, static_cast<Receiver>([](const char* data, std::size_t, std::size_t size, void* transfer) {
        const std::span bytes(reinterpret_cast<const std::uint8_t*>(data), size);
        return static_cast<Transfer*>(transfer)->Receive(bytes) ? size : 0;
      }));
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_HEADERFUNCTION, static_cast<Receiver>([](const char*, std::size_t, std::size_t size, void* transfer) {
        return static_cast<Transfer*>(transfer)->RedirectionDropsBody() ? 0 : size;
      }));
  set(CURLOPT_HEADERDATA, this);
  set(CURLOPT_PRIVATE, this);
  curl_multi_add_handle(Transfers(), Handle.get());
}

// Stores a block of the reply. Returning false aborts the transfer; no exception may pass through curl, which calls
// this.
bool HttpRequest::Transfer::Receive(std::span<const std::uint8_t> data) {
  if (!PartFile.empty()) {
    return Part.write(reinterpret_cast<const char*>(data.data()), static_cast<std::streamsize>(data.size())).good();
  }
  if (data.size() > Options.LargestReply - Reply.size()) return false;
  try {
    Reply.insert(Reply.end(), data.begin(), data.end());
    return true;
  } catch (const std::bad_alloc&) {
    return false;
  }
}

long HttpRequest::Transfer::Status() const {
  long status = 0;
  curl_easy_getinfo(Handle.get(), CURLINFO_RESPONSE_CODE, &status);
  return status;
}

// Only the statuses 307 and 308 have the body sent again. Following any other redirection would upload nothing, and
// the new address might answer that with a success.
bool HttpRequest::Transfer::RedirectionDropsBody() const {
  const long status = Status();
  return !Options.Body.empty() && status / 100 == 3 && status != 307 && status != 308;
}

void HttpRequest::Transfer::End(CURLcode result) {
  const long status = Status();
  if (result != CURLE_OK && !RedirectionDropsBody()) {
    ServerFailed = status != 0 && result != CURLE_WRITE_ERROR;
    Error = *Details ? Details : curl_easy_strerror(result);
  } else if (status >= 300 && !(status == SeeOther && Options.EndsWithSeeOther)) {
    ServerFailed = true;
    Error = "The server answered with the HTTP status " + std::to_string(status) + ".";
  } else if (!PartFile.empty()) {
    Part.close();
    std::error_code failure;
    if (Part.good()) std::filesystem::rename(PartFile, Options.SaveTo, failure);
    if (!Part.good() || failure) Error = "The reply could not be saved as " + Options.SaveTo.string() + ".";
  }
  Done = true;
  Stop();
}

void HttpRequest::Transfer::Stop() {
  if (!Handle) return;
  curl_multi_remove_handle(Transfers(), Handle.get());
  Handle.reset();
  std::error_code ignored;
  if (!PartFile.empty()) std::filesystem::remove(PartFile, ignored);
}

HttpRequest::HttpRequest(std::string address, HttpOptions options)
    : _transfer(std::make_shared<Transfer>(std::move(address), std::move(options))) {
  _transfer->Send();
}

HttpRequest::HttpRequest(HttpRequest&& other) noexcept = default;
HttpRequest& HttpRequest::operator=(HttpRequest&& other) noexcept = default;
HttpRequest::~HttpRequest() = default;

void HttpRequest::Advance() {
  int count = 0;
  curl_multi_perform(Transfers(), &count);
  while (const CURLMsg* message = curl_multi_info_read(Transfers(), &count)) {
    if (message->msg != CURLMSG_DONE) continue;
    const CURLcode result = message->data.result;
    Transfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    transfer->End(result);
  }
}

Wait HttpRequest::Finished() const {
  const auto done = [request = std::weak_ptr(_transfer)] {
    const auto transfer = request.lock();
    return !transfer || transfer->Done;
  };
  return Wait::Until(done);
}

void HttpRequest::Block() {
  for (Advance(); !_transfer->Done; Advance()) curl_multi_poll(Transfers(), nullptr, 0, 1000, nullptr);
}

bool HttpRequest::Done() const { return _transfer->Done; }

float HttpRequest::Progress() const {
  if (!_transfer->Handle) return 1;
  curl_off_t received = 0, expected = 0;
  curl_easy_getinfo(_transfer->Handle.get(), CURLINFO_SIZE_DOWNLOAD_T, &received);
  curl_easy_getinfo(_transfer->Handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
  return expected > 0 ? static_cast<float>(static_cast<double>(received) / static_cast<double>(expected)) : 0;
}

const std::string& HttpRequest::Address() const { return _transfer->Address; }
const std::string& HttpRequest::Error() const { return _transfer->Error; }
std::span<const std::uint8_t> HttpRequest::Body() const { return _transfer->Reply; }
std::string HttpRequest::Text() const { return {_transfer->Reply.begin(), _transfer->Reply.end()}; }

bool HttpRequest::IsPage() const { return Trim(Text()).starts_with('<'); }
bool HttpRequest::ServerFailed() const { return _transfer->ServerFailed; }

std::string HttpRequest::EscapeQueryValue(std::string_view value) { return Escape(value, "&#%+"); }

}  // namespace tessor::engine
