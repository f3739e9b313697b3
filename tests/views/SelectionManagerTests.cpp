/*
 * Checks that a selection made by a handler of the change event is announced within the same
 * update, and that handlers which keep changing it cannot hold the update up endlessly.
 */
#include "views/SelectionManager.h"

#include <gtest/gtest.h>

#include "commands/updates/UpdatesManager.h"
#include "model/elements/Wall.h"

namespace tessor {
namespace {

TEST(SelectionAnnouncement, AnnouncesWhatIsSelectedMeanwhileButNotForEver) {
  Room room(Distance::FromMM(2500));
  const Ref<Wall> a = New<Wall>(), b = New<Wall>(), c = New<Wall>();
  UpdatesManager updates;
  SelectionManager selection(updates);
  WeakEventHandle handle;
  std::vector<Ref<IPickableItem>> announced;
  bool isAgreed = true;
  const auto token = selection.SelectionChanged().Subscribe(handle, [&] {
    announced.push_back(selection.Selection());
    if (selection.Selection() == a) selection.QueueForSelection(b);
    if (selection.Selection() == b && !isAgreed) selection.QueueForSelection(c);
    if (selection.Selection() == c) selection.QueueForSelection(a);
  });
  selection.QueueForSelection(a);
  updates.UpdateConnectorsAndRaiseEvents(room);
  EXPECT_EQ(announced, (std::vector<Ref<IPickableItem>>{a, b}));
  isAgreed = false;
  // Here b is still selected, so a is a change, and the handler now leads from a to b to c and
  // back to a. The update has to break off this circle by itself.
  selection.QueueForSelection(a);
  updates.UpdateConnectorsAndRaiseEvents(room);
  EXPECT_LT(announced.size(), 20u);
}

}  // namespace
}  // namespace tessor
