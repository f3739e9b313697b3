/*
 * Runs the cloud storage and the e-mail service against a local server whose reply each test sets
 * beforehand. A request starts a routine on the stage; the fixture runs frames until one of its
 * callbacks counts up `_ended`, and then the test looks at the answer and at what the server
 * received. Success and failure callbacks share this counter, so a test tells them apart by a
 * value that only the success callback sets. The replies include plain refusals and the HTML page
 * a network may put in place of the service.
 */
#include <gtest/gtest.h>

#include "catalogue/protocol/EmailMessage.pb.h"
#include "engine/SceneObject.h"
#include "engine/Stage.h"
#include "engine/graphics/Texture.h"
#include "files/Encryption.h"
#include "frontend/Loopback.h"
#include "frontend/storage/EmailDeliveryService.h"
#include "frontend/storage/HalcyraStorageSaveProvider.h"
#include "model/settings/Settings.h"
#include "utility/Stream.h"

namespace tessor {
namespace {

// Has no behaviour of its own; it is in the scene only so that requests have a component whose
// starter runs their routines.
struct Host : engine::Component {};

// The order of the fields matters: the server's handler uses the reply and the bodies, and the
// provider needs the server's address and the host in the stage.
class CloudTest : public testing::Test {
 protected:
  // Runs frames until the request has ended.
  template <class Request>
  void Await(Request request) {
    _ended = 0;
    request();
    // There is no limit on the frames, so each callback given to a request has to count up
    // `_ended`, or the loop won't end.
    while (_ended == 0) {
      _stage.Frames();
      std::this_thread::yield();
    }
    // A few more frames reveal a request that reports its end twice.
    _stage.Frames(3);
    EXPECT_EQ(_ended, 1);
  }
  // Stays empty if the request ended through the provider's failure callback, which counts up
  // `_ended` but gives no value. So yes, no and "could not be found out" remain distinct.
  std::optional<bool> Ask(const std::function<void(HalcyraStorageSaveProvider::Answer)>& request) {
    std::optional<bool> answer;
    Await([&] {
      request([&](bool value) {
        answer = value;
        ++_ended;
      });
    });
    return answer;
  }
  StartRoutine Starter() { return engine::SceneObject::FindFirst<Host>()->Starter(); }

  int _ended = 0;
  std::string _reply = "1";
  std::vector<std::string> _bodies;
  Loopback _server{[this](const httplib::Request& request) -> std::optional<std::string> {
    _bodies.push_back(request.body);
    // The text "404" is a switch of this fixture: the handler then returns no body instead of
    // sending the text.
    if (_reply == "404") return std::nullopt;
    return _reply;
  }};
  engine::Stage _stage{[](engine::SceneObject& scene) { scene.Add<Host>(); }};
  Ref<HalcyraStorageSaveProvider> _cloud =
      New<HalcyraStorageSaveProvider>(_server.Address(), Starter(), [this] { ++_ended; });
};

TEST_F(CloudTest, KeepsTheUserSignedInUntilTheServiceRefuses) {
  const auto validate = [&] { return Ask([&](auto done) { _cloud->ValidateToken(done); }); };
  const auto login = [&] { return Ask([&](auto done) { _cloud->Login("ada", "a b&c#1+", done); }); };
  EXPECT_EQ(validate(), false);
  // Without a token there is nothing to ask the service, so the answer comes without a request.
  EXPECT_TRUE(_server.Requests().empty());

  _reply = "secret+token";
  EXPECT_EQ(login(), true);
  // Characters with a meaning in a query must be escaped: the space becomes %20, & %26, # %23 and
  // + %2B. A bare & would end the password early, and # would cut off the rest.
  EXPECT_EQ(_server.Requests().back(), "GET /Login?login=ada&password=a%20b%26c%231%2B");
  EXPECT_EQ(_cloud->CurrentUser(), "ada");
  _reply = "1";
  EXPECT_EQ(validate(), true);
  EXPECT_EQ(_server.Requests().back(), "GET /CheckToken?token=secret%2Btoken");
  _reply = "<html>";
  EXPECT_EQ(validate(), std::nullopt) << "the log-in page of a network";
  _reply = "0";
  EXPECT_EQ(validate(), false);
  EXPECT_EQ(_cloud->CurrentUser(), "");
  EXPECT_EQ(login(), false);
}

TEST_F(CloudTest, StoresProjectsWithTheirPictures) {
  const MemoryStream project({'r', 'o', 'o', 'm'});
  bool saved = false;
  const auto save = [&] {
    // Called on success only. After a refusal the provider's own callback ends the wait, and
    // `saved` stays false.
    const auto done = [&] {
      saved = true;
      ++_ended;
    };
    Await([&] { _cloud->SaveFile("Küche", project, New<engine::Texture>(4, 4), done); });
  };
  save();
  EXPECT_TRUE(saved);
  ASSERT_EQ(_bodies.size(), 2u);
  EXPECT_EQ(_bodies[0], "room");
  EXPECT_TRUE(engine::Texture::Decode(Bytes(_bodies[1].begin(), _bodies[1].end())));
  // The name is sent as Base64 of its UTF-8 bytes: "Küche" has six of them, as ü takes two, which
  // makes eight characters.
  EXPECT_EQ(_server.Requests()[0], "POST /SaveRoom?name=S8O8Y2hl&token=");

  // The last refusal starts with a space, so a page must be recognised even if its markup isn't
  // the first character.
  for (const char* refusal : {"404", "0", " <html>Please sign in to the network</html>"}) {
    _bodies.clear();
    _reply = refusal;
    saved = false;
    save();
    EXPECT_FALSE(saved) << refusal;
    EXPECT_EQ(_bodies.size(), 1u) << "a project that wasn't stored needs no picture";
  }
  _reply = "";
  save();
  EXPECT_TRUE(saved) << "the service need not say anything";
}

TEST_F(CloudTest, ListsProjectsWhoseNamesAreThenTaken) {
  _reply = R"([{"Name": "Bath", "Preview": "p1"}])";
  std::vector<Ref<FileData>> files;
  const auto list = [&] {
    Await([&] {
      _cloud->GetAvailableFiles([&](const std::vector<Ref<FileData>>& listed) {
        files = listed;
        ++_ended;
      });
    });
  };
  list();
  ASSERT_EQ(files.size(), 1u);
  EXPECT_TRUE(_cloud->FileExists("Bath"));
  _reply = "no list";
  list();
  // FileExists answers at once from the latest listing, so a reply that can't be read leaves no
  // names taken.
  EXPECT_FALSE(_cloud->FileExists("Bath"));
}

TEST_F(CloudTest, GivesAnAddressForAPicture) {
  std::string address;
  _reply = "1234";
  Await([&] {
    _cloud->SendImage("Bath & WC", ".png", {'p'},
                      [&](const std::string& given) {
                        address = given;
                        ++_ended;
                      },
                      {});
  });
  // The reply becomes the guid, and the name is joined with its extension before it is escaped.
  EXPECT_EQ(address, _server.Address() + "RequestTempFile?guid=1234&filename=Bath%20%26%20WC.png");
}

TEST_F(CloudTest, SignsEmails) {
  // The key is a global setting, so it is cleared at the end for the tests that follow.
  Settings::EmailAuthenticationKey = "key";
  webprotocol::OutgoingEMailMessage message;
  message.set_email("ada@example.com");
  const auto send = [&] {
    bool sent = false;
    const auto done = [&] {
      sent = true;
      ++_ended;
    };
    Await([&] { EmailDeliveryService::SendEmail(_server.Address(), message, Starter(), done, [this] { ++_ended; }); });
    return sent;
  };
  EXPECT_TRUE(send());
  const std::string request = _server.Requests().back(), path = "PUT /SendEmail/";
  ASSERT_TRUE(request.starts_with(path));
  const Bytes body(_bodies.back().begin(), _bodies.back().end());
  // The signature is the rest of the path after the prefix. It is checked against the body exactly
  // as it arrived, so the bytes sent must be the bytes signed.
  EXPECT_TRUE(EmailEncryption::ValidateMessage(request.substr(path.size()), body, "key"));
  _reply = "<status>queued</status>";
  EXPECT_TRUE(send()) << "whatever the service says about it";
  _reply = "404";
  EXPECT_FALSE(send());
  Settings::EmailAuthenticationKey.clear();
}

}  // namespace
}  // namespace tessor
