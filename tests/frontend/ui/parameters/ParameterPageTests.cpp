/*
 * Checks how a parameter page ties its fields to events of the model. Values sent by the model
 * appear in the fields without being sent back, whereas a change made in a field sends the values
 * of the whole group. The page of this test holds its own events and writes what it sends into a
 * string. Removing the page has to end its subscriptions at once.
 */
#include "frontend/ui/parameters/ParameterPage.h"

#include "frontend/ui/KitTest.h"

namespace tessor {

// The pointers to the fields are filled in after the page is added but before OnCreated, which
// dereferences them.
class PageOfTest : public ParameterPage {
 public:
  Event<Distance> WidthChanged;
  Event<Angle> RotationChanged;
  Event<bool> StateChanged;
  LengthInputContainer *Width = nullptr, *Height = nullptr;
  AngleInputContainer* Rotation = nullptr;
  std::string Sent;

  void OnCreated() override {
    Shows(*Width, WidthChanged);
    Shows(*Rotation, RotationChanged);
    Enables({Width, Height}, StateChanged, Clearing::WhenOff);
    // Adds both lengths, so the text shows that the unchanged field was sent along with the
    // changed one.
    Sends([this](Distance width, Distance height) { Sent += (width + height).ToString() + ", "; }, *Width, *Height);
  }
};

class ParameterPageTest : public KitTest {};

TEST_F(ParameterPageTest, ShowsWhatTheModelHoldsAndSendsAllValues) {
  engine::SceneObject& root = Build([](engine::SceneObject& made) {
    PageOfTest& page = made.Add<PageOfTest>();
    Stack stack(Kit::Add(made, "Page", {.Left = 0, .Top = 0, .Width = 272, .Height = 300}).Object(), 0);
    page.Width = &stack.Length({"Width"});
    page.Height = &stack.Length({"Height"});
    page.Rotation = &stack.Angle({"Rotation"});
  });
  PageOfTest& page = *root.Get<PageOfTest>();
  // Switches the fields on first; while they are off they are empty and send nothing.
  page.StateChanged.Send(true);
  page.WidthChanged.Send(Distance::FromCM(30));
  page.RotationChanged.Send(Angle::FromDegrees(45));
  EXPECT_EQ(page.Width->Digits->Text(), "30 cm");
  EXPECT_EQ(page.Rotation->Digits->Text(), "45");
  EXPECT_EQ(page.Sent, "") << "what the model tells does not go back";
  page.Height->OnPlusButtonClick();
  // Height was empty, and one step makes it 10 cm; with the width of 30 cm that gives 400 mm.
  EXPECT_EQ(page.Sent, "400 mm, ");

  page.StateChanged.Send(false);
  EXPECT_FALSE(page.Width->IsEnabled());
  EXPECT_EQ(page.Width->Digits->Text(), "");
  // A disabled field ignores the button, so the text keeps its single entry.
  page.Height->OnPlusButtonClick();
  EXPECT_EQ(page.Sent, "400 mm, ");

  // The event is a member of the page, so this reference is used after the page has been removed.
  Event<bool>& state = page.StateChanged;
  EXPECT_EQ(state.GetSubscribersCount(), 1u);
  root.Remove(page);
  EXPECT_EQ(state.GetSubscribersCount(), 0u) << "its memory lasts to the frame's end";
}

}  // namespace tessor
