#pragma once
#include <httplib.h>

#include <cstdlib>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

namespace tessor {

// A web service on this machine. It answers in a thread of its own, and remembers what it was asked.
class Loopback {
 public:
  // Gives the reply to a request, or nothing for "not found".
  using Answer = std::function<std::optional<std::string>(const httplib::Request&)>;

  explicit Loopback(Answer answer) {
    setenv("no_proxy", "127.0.0.1", 1);
    const auto handle = [this, answer](const httplib::Request& request, httplib::Response& response) {
      {
        const std::lock_guard lock(_mutex);
        _requests.push_back(request.method + " " + request.target);
      }
      if (const auto reply = answer(request))
        response.set_content(*reply, "application/octet-stream");
      else
        response.status = 404;
    };
    _server.Get(".*", handle);
    _server.Post(".*", handle);
    _server.Put(".*", handle);
    _server.set_keep_alive_max_count(1);  // or the server waits for another request before it stops
    _port = _server.bind_to_any_port("127.0.0.1");
    _thread = std::thread([this] { _server.listen_after_bind(); });
    while (!_server.is_running()) std::this_thread::yield();
  }
  ~Loopback() {
    _server.stop();
    _thread.join();
  }

  std::string Address() const { return "http://127.0.0.1:" + std::to_string(_port) + "/"; }
  std::vector<std::string> Requests() {
    const std::lock_guard lock(_mutex);
    return _requests;
  }

 private:
  httplib::Server _server;
  std::mutex _mutex;
  std::vector<std::string> _requests;
  int _port = 0;
  std::thread _thread;
};

}  // namespace tessor
