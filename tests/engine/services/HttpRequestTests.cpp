/*
 * Sends real requests to small servers on this machine and checks what arrives there and what the
 * caller is told. Most tests use the fixture's server, which repeats a request in its reply or
 * misbehaves in a way that the path selects. Bare sockets stand in where a server must stay silent
 * or hang up, and an encrypted server where a redirection leads to an open connection. Requests
 * progress while a test calls Advance or Block, whereas the servers run in threads of their own
 * that must be stopped and joined before their data goes.
 */
#include "engine/services/HttpRequest.h"

#include <dlfcn.h>
#include <httplib.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <thread>

#include "engine/services/ServiceFolders.h"
#include "utility/Owned.h"

// Replaces the function of OpenSSL, so that a test can have its own server trusted.
static std::atomic<bool> trustsEveryServer = false;
// A definition in the test program is found before the library's. RTLD_NEXT then looks behind it
// for the real one, which is looked up once.
extern "C" int X509_verify_cert(X509_STORE_CTX* context) {
  static const auto original = reinterpret_cast<int (*)(X509_STORE_CTX*)>(dlsym(RTLD_NEXT, "X509_verify_cert"));
  // The real check runs in either case, since it also fills the context that its caller goes on to
  // use. Then the stored error is cleared along with the result, as callers may look at both.
  const int result = original(context);
  if (!trustsEveryServer) return result;
  X509_STORE_CTX_set_error(context, X509_V_OK);
  return 1;
}

// Replaces the system's function, so that a test need not wait for a minute.
extern "C" int setsockopt(int socket, int level, int option, const void* value, socklen_t size) noexcept {
  // Calling setsockopt from here would call this function again, so the system call is made
  // directly. Options other than the timeout pass through unchanged, and the timeout's replacement
  // is an unsigned int, the type this option takes.
  constexpr unsigned milliseconds = 300;
  if (level == IPPROTO_TCP && option == TCP_USER_TIMEOUT) value = &milliseconds;
  return int(syscall(SYS_setsockopt, socket, level, option, value, size));
}

namespace tessor::engine {

// A server on this machine that tells what it was asked.
class HttpRequestTest : public ServiceFolders {
 protected:
  HttpRequestTest() {
    // A proxy set in the environment must not receive requests meant for this machine.
    setenv("no_proxy", "127.0.0.1", 1);
    const auto echo = [](const httplib::Request& request, httplib::Response& response) {
      // The four parts are joined by spaces even when empty, so a plain GET is answered with two
      // spaces at the end.
      response.set_content(
          request.method + " " + request.target + " " + request.get_header_value("Content-Type") + " " + request.body,
          "text/plain");
    };
    _server.Get("/echo.*", echo);
    _server.Post("/echo.*", echo);
    _server.Put("/echo.*", echo);
    const auto redirect = [](const httplib::Request& request, httplib::Response& response) {
      // The path gives the status: /moved/307 answers with 307. Without the parameter "to" the
      // reply has no Location and leads nowhere.
      response.status = std::stoi(request.matches[1]);
      if (request.has_param("to")) response.set_header("Location", request.get_param_value("to"));
    };
    _server.Get("/moved/(.*)", redirect);
    _server.Post("/moved/(.*)", redirect);
    _server.Put("/moved/(.*)", redirect);
    _server.Get("/circle",
                [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/circle"); });
    // This handler holds its thread until the fixture ends, so the destructor has to set _ending
    // before it joins the server.
    _server.Get("/slow", [this](const httplib::Request&, httplib::Response&) {
      while (!_ending) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    });
    _server.Get("/large", [](const httplib::Request&, httplib::Response& response) {
      response.set_content(std::string(5'000'000, 'x'), "application/octet-stream");
    });
    _server.Get("/cut", [](const httplib::Request&, httplib::Response& response) {
      // The reply promises 1000 bytes, but the connection ends after 9, so the client can tell
      // that it is incomplete.
      response.set_content_provider(1000, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
        sink.write("only this", 9);
        return false;
      });
    });
    _server.set_keep_alive_max_count(1);  // or the server waits for another request before it stops
    // The port is bound before the thread starts, so _port is set before a test can build an
    // address from it.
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
  // What is valid in an address arrives as written, even "/../" and "%2B". Otherwise spaces, tabs
  // and letters beyond ASCII are percent-encoded byte by byte, so ü becomes %C3%BC. A value also
  // needs its &, #, % and + escaped, or they would be taken as part of the address.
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
  // The requests all exist before the first is waited for, and Advance is static: it belongs to no
  // single one of them.
  for (const auto& [request, expected] : cases) {
    while (!request.Done()) HttpRequest::Advance();
    EXPECT_EQ(request.Error(), "");
    EXPECT_EQ(request.Text(), expected);
  }
}

TEST_F(HttpRequestTest, FailuresHaveAnErrorText) {
  // In turn: an unknown path, a reply cut short, a redirection without a target, one to itself, a
  // reply that never comes in time, one of 5,000,000 bytes against a limit of 1,000,000, a port
  // where no server is expected, a scheme other than HTTP, and no address at all.
  HttpRequest requests[] = {
      HttpRequest(At("/missing")),
      HttpRequest(At("/cut")),
      HttpRequest(At("/moved/302")),
      HttpRequest(At("/circle")),
      HttpRequest(At("/slow"), {.TimeoutSeconds = 1}),
      HttpRequest(At("/large"), {.LargestReply = 1'000'000}),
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
  // A download follows each of these. For an upload, 307 and 308 keep method and body, while the
  // others may turn it into a GET.
  for (const int status : {301, 302, 303, 307, 308}) {
    const std::string address = At("/moved/" + std::to_string(status) + "?to=/echo");
    HttpRequest download(address);
    download.Block();
    EXPECT_EQ(download.Text(), "GET /echo  ") << status;
    for (const std::string method : {"POST", "PUT"}) {
      for (const bool endsWithSeeOther : {false, true}) {
        HttpRequest upload(address, {.Method = method,
                                     .Headers = {"Content-Type: text/plain"},
                                     .Body = Bytes("room"),
                                     .EndsWithSeeOther = endsWithSeeOther});
        upload.Block();
        // With 303 an upload succeeds just when EndsWithSeeOther is set. Even then the target
        // isn't fetched, so the text is empty. 301 and 302 are errors with either setting.
        EXPECT_EQ(upload.Error().empty(), status >= 307 || (status == 303 && endsWithSeeOther)) << method << status;
        EXPECT_EQ(upload.Text(), status >= 307 ? method + " /echo text/plain room" : "") << status;
      }
    }
  }
}

// A port whose system takes connections, and a little of what is sent there.
struct OpenPort {
  // Port 0 lets the system choose a free one, and getsockname then writes the choice over place,
  // in network byte order. Nothing here calls accept: the system itself completes the connection
  // and buffers the first bytes.
  OpenPort() {
    sockaddr_in place = {.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof place;
    bind(Socket, reinterpret_cast<sockaddr*>(&place), size);
    listen(Socket, 8);
    getsockname(Socket, reinterpret_cast<sockaddr*>(&place), &size);
    Address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/";
  }
  ~OpenPort() { close(Socket); }

  const int Socket = socket(AF_INET, SOCK_STREAM, 0);
  std::string Address;
};

TEST_F(HttpRequestTest, AnUploadEndsSoonAfterItsConnection) {
  const OpenPort silent;
  // 30 MB are far more than the buffers of both sides hold, so sending comes to a halt as nobody
  // reads. The shortened timeout of setsockopt above applies here, and the deadline of 30 seconds
  // keeps the loop from running forever.
  const HttpRequest upload(silent.Address, {.Method = "POST", .Body = std::vector<std::uint8_t>(30'000'000)});
  const auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(30);
  while (!upload.Done() && std::chrono::steady_clock::now() < latest) HttpRequest::Advance();
  EXPECT_NE(upload.Error(), "");
}

// A server that answers the first request on each connection and hangs up at the second, which it may have carried out.
class ServerThatHangsUp : public OpenPort {
 public:
  ServerThatHangsUp() {
    // The loop ends when accept fails, which the destructor brings about. Only this thread touches
    // _connections until it has been joined, so the list needs no lock.
    _acceptor = std::thread([this] {
      for (int connection; (connection = accept(Socket, nullptr, nullptr)) >= 0;)
        _connections.emplace_back(connection, std::thread([this, connection] { Serve(connection); }));
    });
  }
  ~ServerThatHangsUp() {
    // Shutting the socket down wakes the waiting accept; the base class closes it afterwards.
    shutdown(Socket, SHUT_RDWR);
    _acceptor.join();
    for (auto& [connection, thread] : _connections) {
      // This wakes a Serve that still waits in read. The descriptor is closed after the join, as
      // its number could otherwise be given to another connection while Serve still uses it.
      shutdown(connection, SHUT_RDWR);
      thread.join();
      close(connection);
    }
  }

  std::atomic<int> Requests = 0;

 private:
  void Serve(int connection) {
    // The length lets the client see the end of the reply without the connection closing, so it
    // may use the connection again.
    constexpr std::string_view Reply = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok";
    char request[4096];
    // A read counts as a request, which holds as long as each arrives in one piece. The first is
    // answered; the second is counted and then the connection is shut down.
    for (int count = 0; count < 2 && read(connection, request, sizeof request) > 0; ++count) {
      ++Requests;
      if (count == 0 && write(connection, Reply.data(), Reply.size()) < 0) break;
    }
    shutdown(connection, SHUT_RDWR);
  }

  std::thread _acceptor;
  std::vector<std::pair<int, std::thread>> _connections;
};

TEST_F(HttpRequestTest, SendsWhatChangesSomethingOnce) {
  // The last entry sets no method: ChangesServer alone marks it as a request that must not be
  // repeated.
  const HttpOptions changes[] = {
      {.Method = "PUT", .Body = Bytes("mail")}, {.Method = "POST", .Body = Bytes("room")}, {.ChangesServer = true}};
  for (const HttpOptions& change : changes) {
    ServerThatHangsUp server;
    // The first request may leave its connection open for the second, which then meets the
    // hang-up. Sending that one again on a new connection would raise the count to 3.
    HttpRequest(server.Address).Block();
    HttpRequest(server.Address, change).Block();
    EXPECT_EQ(server.Requests, 2) << change.Method;
  }
}

TEST_F(HttpRequestTest, DoesNotLeaveAnEncryptedConnectionForAnOpenOne) {
  const Owned<EVP_PKEY, EVP_PKEY_free> key(EVP_EC_gen("P-256"));
  const Owned<X509, X509_free> certificate(X509_new());
  // The certificate names the address, since a client may compare the two apart from the check
  // that trustsEveryServer overrides.
  const Owned<X509_EXTENSION, X509_EXTENSION_free> address(
      X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1"));
  X509_set_version(certificate.get(), X509_VERSION_3);
  X509_set_pubkey(certificate.get(), key.get());
  X509_add_ext(certificate.get(), address.get(), -1);
  X509_NAME* name = X509_get_subject_name(certificate.get());
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
  // Issuer and subject are the same and the key signs its own certificate. The signature covers
  // the fields, so signing comes after they are all set. The certificate is valid for an hour from
  // now.
  X509_set_issuer_name(certificate.get(), name);
  X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
  X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
  X509_sign(certificate.get(), key.get(), EVP_sha256());
  httplib::SSLServer server(certificate.get(), key.get());
  std::string target;
  // target is captured by reference, so each call of follows can send the same path somewhere
  // else. Status 307 keeps the method, so a POST would carry its body along.
  const auto redirect = [&](const httplib::Request&, httplib::Response& response) {
    response.set_redirect(target, 307);
  };
  server.Get("/moved", redirect);
  server.Post("/moved", redirect);
  server.Get("/echo", [](const httplib::Request&, httplib::Response& response) { response.status = 204; });
  server.set_keep_alive_max_count(1);
  const std::string encrypted = "https://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
  std::thread thread([&] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();

  trustsEveryServer = true;
  const auto follows = [&](const std::string& to, HttpOptions options) {
    target = to;
    HttpRequest request(encrypted + "/moved", std::move(options));
    request.Block();
    return request.Error();
  };
  // The encrypted target shows that certificate and redirection work, so the two errors after it
  // come from the change to an open connection.
  EXPECT_EQ(follows(encrypted + "/echo", {}), "");
  EXPECT_NE(follows(At("/echo"), {}), "");
  EXPECT_NE(follows(At("/echo"), {.Method = "POST", .Body = Bytes("room")}), "");
  // The flag is shared by the whole program, so it is reset for the tests that follow.
  trustsEveryServer = false;
  server.stop();
  thread.join();
}

TEST_F(HttpRequestTest, SavesAReplyOnlyWhenItIsComplete) {
  HttpRequest large(At("/large"), {.SaveTo = Root / "large"});
  large.Block();
  EXPECT_EQ(large.Error(), "");
  EXPECT_EQ(large.Progress(), 1);
  // A reply that is saved goes to the file and isn't kept in memory as well.
  EXPECT_TRUE(large.Body().empty());
  EXPECT_EQ(std::filesystem::file_size(Root / "large"), 5'000'000u);

  // Both failures aim at the file that was saved before. Its size must stay at 5,000,000, and no
  // partial file may lie beside it.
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
  // The optional lets the test destroy the request at a chosen moment, while the Wait taken from
  // it lives on.
  std::optional<HttpRequest> dropped(std::in_place, At("/slow"), HttpOptions{.SaveTo = Root / "dropped"});
  const Wait droppedWait = dropped->Finished();
  HttpRequest quick(At("/echo"));
  const Wait quickWait = quick.Finished();
  // The slow request can't finish before the fixture ends, so blocking on the quick one must not
  // wait for both.
  quick.Block();
  EXPECT_TRUE(quickWait.Done());
  EXPECT_FALSE(dropped->Done());
  EXPECT_FALSE(droppedWait.Done());
  // Dropping a request must release whoever waits for it and leave no part of its file behind.
  dropped.reset();
  EXPECT_TRUE(droppedWait.Done());
  EXPECT_TRUE(Names(Root).empty());
}

}  // namespace tessor::engine
