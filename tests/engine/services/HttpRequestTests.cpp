#include "engine/services/HttpRequest.h"

#include <httplib.h>

#include <thread>

#include "engine/services/ServiceFolders.h"

namespace tessor::engine {

// A server on this machine that tells what it was asked.
class HttpRequestTest : public ServiceFolders {
 protected:
  HttpRequestTest() {
    setenv("no_proxy", "127.0.0.1", 1);
    const auto echo = [](const httplib::Request& request, httplib::Response& response) {
      response.set_content(
          request.method + " " + request.target + " " + request.get_header_value("Content-Type") + " " + request.body,
          "text/plain");
    };
    _server.Get("/echo.*", echo);
    _server.Post("/echo.*", echo);
    _server.Put("/echo.*", echo);
    const auto redirect = [](const httplib::Request& request, httplib::Response& response) {
      response.status = std::stoi(request.matches[1]);
      if (request.has_param("to")) response.set_header("Location", request.get_param_value("to"));
    };
    _server.Get("/moved/(.*)", redirect);
    _server.Post("/moved/(.*)", redirect);
    _server.Put("/moved/(.*)", redirect);
    _server.Get("/circle",
                [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/circle"); });
    _server.Get("/slow", [this](const httplib::Request&, httplib::Response&) {
      while (!_ending) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    });
    _server.Get("/large", [](const httplib::Request&, httplib::Response& response) {
      response.set_content(std::string(5'000'000, 'x'), "application/octet-stream");
    });
    _server.Get("/cut", [](const httplib::Request&, httplib::Response& response) {
      response.set_content_provider(1000, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
        sink.write("only this", 9);
        return false;
      });
    });
    _server.set_keep_alive_max_count(1);  // or the server waits for another request before it stops
    _port = _server.bind_to_any_port("127.0.0.1");
    _thread = std::thread([this] { _server.listen_after_bind(); });
    while (!_server.is_running()) std::this_thread::yield();
  }
  ~HttpRequestTest() override {
    _ending = true;
    _server.stop();
    _thread.join();
  }

  std::string At(std::string_view path) const {
    return "http://127.0.0.1:" + std::to_string(_port) + std::string(path);
  }

 private:
  httplib::Server _server;
  std::atomic<bool> _ending = false;
  int _port = 0;
  std::thread _thread;
};

TEST_F(HttpRequestTest, SendsAddressesAndBodiesAsGiven) {
  const std::string value = "a b&c#d%e+f=ü";
  const std::pair<HttpRequest, std::string> cases[] = {
      {HttpRequest(At("/echo/ab+/=/../x?q=1&r=%2B")), "GET /echo/ab+/=/../x?q=1&r=%2B  "},
      {HttpRequest(At("/echo/Bad Küche\t?q=ü")), "GET /echo/Bad%20K%C3%BCche%09?q=%C3%BC  "},
      {HttpRequest(At("/echo?q=" + HttpRequest::EscapeQueryValue(value))),
       "GET /echo?q=a%20b%26c%23d%25e%2Bf=%C3%BC  "},
      {HttpRequest(At("/echo"),
                   {.Method = "PUT", .Headers = {"Content-Type: application/octet-stream"}, .Body = Bytes("mail")}),
       "PUT /echo application/octet-stream mail"},
      {HttpRequest(At("/echo"), {.Method = "POST", .Headers = {"Content-Type: text/plain"}}), "POST /echo text/plain "},
  };
  for (const auto& [request, expected] : cases) {
    while (!request.Done()) HttpRequest::Advance();
    EXPECT_EQ(request.Error(), "");
    EXPECT_EQ(request.Text(), expected);
  }
}

TEST_F(HttpRequestTest, FailuresHaveAnErrorText) {
  HttpRequest requests[] = {
      HttpRequest(At("/missing")),
      HttpRequest(At("/cut")),
      HttpRequest(At("/moved/302")),
      HttpRequest(At("/circle")),
      HttpRequest(At("/slow"), {.TimeoutSeconds = 1}),
      HttpRequest("http://127.0.0.1:1/"),
      HttpRequest("file:///etc/hostname"),
      HttpRequest(""),
  };
  for (HttpRequest& request : requests) {
    request.Block();
    EXPECT_NE(request.Error(), "") << request.Address();
  }
}

TEST_F(HttpRequestTest, FollowsOnlyRedirectionsThatKeepTheBody) {
  for (const int status : {301, 302, 303, 307, 308}) {
    const std::string address = At("/moved/" + std::to_string(status) + "?to=/echo");
    HttpRequest download(address);
    download.Block();
    EXPECT_EQ(download.Text(), "GET /echo  ") << status;
    for (const std::string method : {"POST", "PUT"}) {
      HttpRequest upload(address, {.Method = method, .Headers = {"Content-Type: text/plain"}, .Body = Bytes("room")});
      upload.Block();
      EXPECT_EQ(upload.Error().empty(), status >= 307) << method << status;
      EXPECT_EQ(upload.Text(), status >= 307 ? method + " /echo text/plain room" : "") << status;
    }
  }
}

TEST_F(HttpRequestTest, SavesAReplyOnlyWhenItIsComplete) {
  HttpRequest large(At("/large"), {.SaveTo = Root / "large"});
  large.Block();
  EXPECT_EQ(large.Error(), "");
  EXPECT_EQ(large.Progress(), 1);
  EXPECT_TRUE(large.Body().empty());
  EXPECT_EQ(std::filesystem::file_size(Root / "large"), 5'000'000u);

  for (const char* path : {"/cut", "/missing"}) {
    HttpRequest failed(At(path), {.SaveTo = Root / "large"});
    failed.Block();
    EXPECT_NE(failed.Error(), "");
  }
  HttpRequest unwritable(At("/large"), {.SaveTo = Root / "no folder/large"});
  unwritable.Block();
  EXPECT_NE(unwritable.Error(), "");
  EXPECT_EQ(std::filesystem::file_size(Root / "large"), 5'000'000u);
  EXPECT_EQ(Names(Root), std::vector<std::string>{"large"});
}

TEST_F(HttpRequestTest, RequestsRunSideBySideAndMayBeDropped) {
  std::optional<HttpRequest> dropped(std::in_place, At("/slow"), HttpOptions{.SaveTo = Root / "dropped"});
  const Wait droppedWait = dropped->Finished();
  HttpRequest quick(At("/echo"));
  const Wait quickWait = quick.Finished();
  quick.Block();
  EXPECT_TRUE(quickWait.Done());
  EXPECT_FALSE(dropped->Done());
  EXPECT_FALSE(droppedWait.Done());
  dropped.reset();
  EXPECT_TRUE(droppedWait.Done());
  EXPECT_TRUE(Names(Root).empty());
}

}  // namespace tessor::engine
