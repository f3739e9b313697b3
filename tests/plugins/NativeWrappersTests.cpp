/*
 * Checks the callbacks of the wrappers for text prompts and permission requests. The fixture
 * registers recording fakes, the tests send answers in the native side's place, and frames are run
 * before the results are read. Both wrappers are reached through Instance().
 */
#include <gtest/gtest.h>

#include "engine/Stage.h"
#include "engine/services/NativeDialogs.h"
#include "plugins/AndroidNativeInterface.h"
#include "plugins/AndroidPermissionManager.h"
#include "plugins/FakeClass.h"

namespace tessor {
namespace {

class NativeWrappersTest : public testing::Test {
 protected:
  NativeWrappersTest() {
    engine::NativeClass::Register("com.orvane.tessor.AndroidNativeInterface", _utilities);
    engine::NativeClass::Register("com.orvane.tessor.AndroidPermissionManager", _permissions);
  }
  Ref<FakeClass> _utilities = New<FakeClass>(), _permissions = New<FakeClass>();
  engine::Stage _stage{{}};
};

TEST_F(NativeWrappersTest, PromptsAnswerOnceAndMayAskTheNextQuestion) {
  AndroidNativeInterface& native = AndroidNativeInterface::Instance();
  std::string answers;
  // The second prompt is opened while the first one's callback is still running, so its own
  // callbacks must not be lost when the first one ends.
  native.ShowAlertPrompt({.Title = "A"}, [&](const std::string& text) {
    answers += "A " + text + ", ";
    native.ShowAlertPrompt(
        {.Title = "B"}, [&](const std::string&) { answers += "B, "; }, [&] { answers += "B cancelled, "; });
  });
  _stage.Application().LoadScene(0);
  _stage.Frames();
  _utilities->Send("PromptFinishedWithText", "12");
  _stage.Frames();
  EXPECT_EQ(answers, "A 12, ") << "also after a change of scene";
  // Cancelling uses up the second prompt, and the text sent after it finds no callback.
  _utilities->Send("PromptCanceled", "");
  _utilities->Send("PromptFinishedWithText", "too late");
  _stage.Frames();
  EXPECT_EQ(answers, "A 12, B cancelled, ");
}

TEST_F(NativeWrappersTest, PermissionsKeepTheirIds) {
  AndroidPermissionManager& manager = AndroidPermissionManager::Instance();
  std::string answers;
  const auto ask = [&](const std::string& name) {
    manager.RequestPermission(name, [&, name](bool granted) { answers += name + (granted ? " yes, " : " no, "); });
  };
  ask("camera");
  ask("storage");
  // A name cannot be asked for again while its answer is pending. This request gets no id and does
  // not reach the native class.
  EXPECT_THROW(ask("camera"), ArgumentError);
  // Answers carry the id and may arrive in any order: 1 is storage, 0 is camera.
  _permissions->Send("PermissionRequestResult", "1;False");
  _permissions->Send("PermissionRequestResult", "0;True");
  _stage.Frames();
  EXPECT_EQ(answers, "storage no, camera yes, ");
  // Camera has been answered, so it may be asked for again, and id 0 is free for it.
  ask("camera");
  const std::vector<std::string> calls = {"requestPermission camera 0", "requestPermission storage 1",
                                          "requestPermission camera 0"};
  EXPECT_EQ(_permissions->Calls, calls);
  EXPECT_TRUE(_stage.Log.empty());
  // Only id 0 is pending now: 1 is unknown, x is no number and the last text lacks its answer.
  for (const char* wrong : {"1;True", "x;True", "0"}) _permissions->Send("PermissionRequestResult", wrong);
  _stage.Frames();
  EXPECT_EQ(_stage.Log.size(), 3u);
}

}  // namespace
}  // namespace tessor
