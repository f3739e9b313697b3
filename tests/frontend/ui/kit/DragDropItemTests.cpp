/*
 * Drags items out of a list with a simulated pointer and looks at where they end up. While a drag
 * lasts, the item or its copy is a child of a separate layer, so the number of children there
 * tells whether a drag has begun. Each round builds its own list and destroys it afterwards.
 */
#include "frontend/ui/kit/DragDropItem.h"

#include "engine/ui/Grid.h"
#include "frontend/ui/KitTest.h"

namespace tessor {

class DragDropItemTest : public KitTest {
 protected:
  // Two items in a list, and a layer for what is dragged.
  void BuildList(Restriction restriction, bool cloneOnDrag) {
    Build([&](engine::SceneObject& root) {
      _layer = &Kit::Add(root, "Layer", {.Left = 40, .Bottom = 70}).Object();
      _list = &Kit::Add(root, "List", {.Left = 100, .Top = 100, .Width = 100, .Height = 200}).Object();
      _list->Add<engine::Grid>();
      for (const char* name : {"First", "Second"})
        _list->AddChild(name, [=, this](engine::SceneObject& item) {
          Kit::Tie(item.Add<engine::Widget>(), {.Width = 80, .Height = 80});
          item.Get<engine::Widget>()->TakesPointer = true;
          UIDragDropItemReparent& drag = item.Add<UIDragDropItemReparent>();
          drag.Restriction = restriction;
          drag.CloneOnDrag = cloneOnDrag;
          drag.ReparentTarget = _layer;
        });
    });
  }
  static Float2 PlaceOf(const engine::SceneObject& item) { return item.Get<engine::Widget>()->ScreenRect().Centre(); }

  engine::Alive<engine::SceneObject> _layer, _list;
};

TEST_F(DragDropItemTest, ItemOrCopyFollowsThePointerAndTheListIsWholeAgain) {
  for (const bool clones : {false, true}) {
    SCOPED_TRACE(clones);
    BuildList(Restriction::None, clones);
    const engine::Alive<engine::SceneObject> item = _list->Children().front();
    const Float2 start = PlaceOf(*item);
    _stage.MoveTo(start + Float2(10, 10));
    _stage.Press();
    _stage.MoveTo(start + Float2(60, -20));
    ASSERT_EQ(_layer->Children().size(), 1);
    // The item keeps the point where it was gripped: the pointer went to (60, -20) from a grip at
    // (10, 10), which moves the centre by (50, -30).
    EXPECT_EQ(PlaceOf(*_layer->Children().front()), start + Float2(50, -30));
    EXPECT_EQ(_list->Children().size(), clones ? 2 : 1);
    _stage.Release();
    _stage.Frames();
    EXPECT_TRUE(_layer->Children().empty());
    EXPECT_EQ(_list->Children().size(), 2);
    // The handle turns false once its object is destroyed, so this shows that the original
    // survived in both modes.
    EXPECT_TRUE(item);
    _list->Parent()->Destroy();
    _stage.Frames();
  }
}

TEST_F(DragDropItemTest, StartsOnlyInItsDirectionOrAfterItsTime) {
  // A horizontal drag needs enough movement across: (30, 10) starts one and (10, 30) doesn't, yet
  // (100, -150) does although it goes further the other way. Press and hold starts by time alone,
  // without any movement, and button 2 starts nothing.
  const struct {
    Restriction Restricted;
    Float2 Move;
    double Seconds;
    int Button;
    bool Drags;
  } cases[] = {{Restriction::Horizontal, {30, 10}, 0, 0, true},   {Restriction::Horizontal, {10, 30}, 0, 0, false},
               {Restriction::Vertical, {10, 30}, 0, 0, true},     {Restriction::Vertical, {30, 10}, 0, 0, false},
               {Restriction::PressAndHold, {30, 0}, 0, 0, false}, {Restriction::PressAndHold, {0, 0}, 1.1, 0, true},
               {Restriction::None, {30, 0}, 0, 2, false},         {Restriction::Horizontal, {100, -150}, 0, 0, true}};
  for (const auto& [restriction, move, seconds, button, drags] : cases) {
    BuildList(restriction, true);
    const Float2 start = PlaceOf(*_list->Children().front());
    _stage.MoveTo(start);
    _stage.Press(button);
    // The time has to pass between the press and the move, since it is the holding that counts.
    if (seconds > 0) _stage.Frames(2, seconds);
    _stage.MoveTo(start + move);
    EXPECT_EQ(_layer->Children().size(), drags ? 1 : 0) << int(restriction) << " " << move.X;
    _stage.Release(button);
    _list->Parent()->Destroy();
    _stage.Frames(1, 1);  // too long for a double click
  }
}

}  // namespace tessor
