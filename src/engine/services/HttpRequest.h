#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "utility/Routine.h"

namespace tessor::engine {

// What an HttpRequest sends, and where its reply goes.
struct HttpOptions {
  std::string Method = "GET";
  std::vector<std::string> Headers = {};  // "Name: value"
  std::vector<std::uint8_t> Body = {};
  int TimeoutSeconds = 0;                // for the whole request; 0: none, but a dead connection still ends it
  std::filesystem::path SaveTo = {};     // the reply goes to this file, which is there only after a success
  std::size_t LargestReply = 256 << 20;  // in bytes, unless it is saved to a file; a larger one is an error
  // Set this for a GET that changes something on the server, such as a deletion. Like an upload, it is then sent once.
  bool ChangesServer = false;
  // Set this where the answer 303 says that the server has taken the body. For other uploads, it is an error.
  bool EndsWithSeeOther = false;
};

// One HTTP or HTTPS request: sent by the constructor, ended by the destructor.
class HttpRequest {
 public:
  explicit HttpRequest(std::string address, HttpOptions options = {});
  HttpRequest(HttpRequest&& other) noexcept;
  HttpRequest& operator=(HttpRequest&& other) noexcept;
  ~HttpRequest();

  Wait Finished() const;  // co_await request.Finished();
  bool Done() const;
  float Progress() const;              // 0 to 1; 0 while the size is unknown
  const std::string& Address() const;  // as given
  // Empty on success. A final HTTP status of 300 or above is an error, unless it is the 303 that was expected.
  const std::string& Error() const;
  std::span<const std::uint8_t> Body() const;
  std::string Text() const;
  // Whether the reply is a web page. Where a service sends none, it comes from a network that wants its own log-in
  // first.
  bool IsPage() const;
  // Whether the server was reached, but has sent an error or only a part of the reply. Other addresses may still work.
  bool ServerFailed() const;

  static std::string EscapeQueryValue(std::string_view value);
  static void Advance();  // drives all running requests; App calls it once a frame

  // Not used by the planner:
  void Block();  // blocks the thread until the request is done

 private:
  struct Transfer;
  std::shared_ptr<Transfer> _transfer;
};

}  // namespace tessor::engine
