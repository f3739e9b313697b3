/*
 * Builds small scenes and checks in which order objects and components come to life, change and
 * end. Recorder writes each hook to a static journal and can run a callback in it, so a test can
 * alter the scene from within a hook. Creating a Stage loads the scene and runs a frame, so by
 * then the journal holds created, enabled and started. Recorder::Take empties the journal, which
 * the tests share, and has to be called before the part that is to be compared.
 */
#include "engine/SceneObject.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/Recorder.h"
#include "engine/Stage.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

TEST(SceneObject, AHookActivatesAnotherBranchCompletely) {
  // Drops what earlier tests left in the shared journal; it has to come before the Stage, whose
  // constructor already runs hooks.
  Recorder::Take();
  Stage stage([](SceneObject& scene) {
    scene.AddChild("A", Recording([](const std::string& hook) {
                     if (hook != "created") return;
                     SceneObject::Find("Panel")->SetActive(true);
                     Recorder::Journal += "panel ready, ";
                     SceneObject::Find("A")->AddChild("New", Recording());
                   }));
    scene.AddChild(
        "Panel",
        [](SceneObject& panel) {
          panel.Add<Recorder>();
          panel.AddChild("Button", Recording());
        },
        false);
    SceneObject& off = scene.AddChild("Off", Recording());
    // Switching off the component alone still lets it be created, whereas "Hidden", an inactive
    // object, gets no hook at all.
    off.Get<Recorder>()->SetActive(false);
    scene.AddChild("Hidden", Recording(), false);
  });
  // SetActive creates and enables the whole Panel branch before it returns, hence "panel ready"
  // after "Button enabled". Starting waits until everything is enabled and follows the order of
  // creation: A is enabled last but starts first.
  EXPECT_EQ(Recorder::Take(),
            "A created, Panel created, Button created, Panel enabled, Button enabled, panel ready, New created, "
            "New enabled, Off created, A enabled, A started, Panel started, Button started, New started, ");

  SceneObject::Find("Off")->Get<Recorder>()->SetActive(true);
  SceneObject::Find("Panel")->SetActive(false);
  // "Off" is enabled inside the call above but started by this frame, so its start comes after
  // Panel has been disabled.
  stage.Frames();
  EXPECT_EQ(Recorder::Take(), "Off enabled, Panel disabled, Button disabled, Off started, ");
}

TEST(SceneObject, DestroyEndsTheWholeBranchInsideTheCall) {
  Stage stage([](SceneObject& scene) {
    scene.AddChild("Top", [](SceneObject& top) {
      top.Add<Recorder>().Does = [&top](const std::string& hook) {
        if (hook == "disabled") {
          EXPECT_TRUE(top.Children().front()->Get<Recorder>()) << "references within hold";
          EXPECT_EQ(SceneObject::Find("Top"), nullptr);
          top.Children().front()->SetParent(*SceneObject::Find("Rest"));  // ignored while the branch is being destroyed
          top.SetActive(true);
          EXPECT_THROW(top.AddChild("Late"), InvalidOperationError);
        }
      };
      top.AddChild("Below", Recording());
    });
    scene.AddChild("Rest");
  });
  // Drops the entries from building the scene, so that the journal below begins with Destroy.
  Recorder::Take();

  SceneObject* top = SceneObject::Find("Top");
  // These references turn false as soon as Destroy returns, while plain pointers such as `top`
  // stay usable until the frame ends.
  const Alive<SceneObject> topReference(top), belowReference(SceneObject::Find("Below"));
  const Alive<Recorder> recorder(top->Get<Recorder>());
  top->Destroy();
  // The whole branch is disabled before any of it is destroyed, parents first both times.
  EXPECT_EQ(Recorder::Take(), "Top disabled, Below disabled, Top destroyed, Below destroyed, ");
  EXPECT_FALSE(topReference || belowReference || recorder);
  EXPECT_EQ(top->Name, "Top") << "its own methods may go on until the frame ends";
  EXPECT_TRUE(SceneObject::Find("Rest")->Children().empty());
  stage.Frames();

  // A frame lasts 0.02 seconds, so the object outlives the first frame and is gone after the
  // second, at 0.04.
  SceneObject::Find("Rest")->Destroy(0.03);
  stage.Frames();
  EXPECT_TRUE(SceneObject::Find("Rest"));
  stage.Frames();
  EXPECT_FALSE(SceneObject::Find("Rest"));
  // Exceptions that leave a hook end up in the log, so an empty one shows that the ignored calls
  // above didn't throw.
  EXPECT_TRUE(stage.Log.empty());
}

TEST(SceneObject, EndsItselfAndOthersFromItsHooks) {
  Recorder::Take();
  Stage stage([](SceneObject& scene) {
    scene.AddChild("Suicidal", Recording([](const std::string& hook) {
                     if (hook == "created") SceneObject::Find("Suicidal")->Destroy();
                   }));
    scene.AddChild("Remover", [](SceneObject& object) {
      object.Add<Recorder>().Does = [&object](const std::string& hook) {
        // Takes the object's second Recorder, which is created but not yet enabled. It therefore
        // goes straight to "destroyed", without "disabled".
        if (hook == "enabled") object.Remove(*object.Below<Recorder>(true).back());
      };
      object.Add<Recorder>();
    });
    scene.AddChild("Hider", Recording([](const std::string& hook) {
                     if (hook == "created") SceneObject::Find("Hider")->SetActive(false);
                   }));
  });
  // "Suicidal" and "Hider" end or hide themselves while being created, so neither is enabled or
  // started.
  EXPECT_EQ(Recorder::Take(),
            "Suicidal created, Suicidal destroyed, Remover created, Remover created, Hider created, Remover enabled, "
            "Remover destroyed, Remover started, ");
  EXPECT_EQ(SceneObject::Find("Remover")->Below<Recorder>().size(), 1u);
}

TEST(SceneObject, AFailingHookEndsOnlyItsOwnCall) {
  Recorder::Take();
  Stage stage([](SceneObject& scene) {
    scene.AddChild("A", Recording());
    scene.AddChild("B", Recording([](const std::string& hook) {
                     if (hook == "created") throw std::runtime_error("B has no luck");
                   }));
    scene.AddChild("C", Recording());
  });
  // B goes on to be enabled and started although its first hook threw.
  EXPECT_EQ(Recorder::Take(),
            "A created, B created, C created, A enabled, B enabled, C enabled, "
            "A started, B started, C started, ");
  EXPECT_EQ(stage.Log, std::vector<std::string>{"Exception: B has no luck"});

  SceneObject& scene = stage.Application().Scene();
  // An exception from a template, unlike one from a hook, reaches the caller, and the half-built
  // child is not left in the scene.
  EXPECT_THROW(scene.AddChild("Half", [](SceneObject&) { throw std::runtime_error("no"); }), std::runtime_error);
  EXPECT_EQ(SceneObject::Find("Half"), nullptr);
}

TEST(SceneObject, ClonesTakeOverStateAndStandBesideTheirOriginal) {
  Stage stage([](SceneObject& scene) {
    scene.AddChild("Tile", [](SceneObject& tile) {
      tile.Add<Recorder>().State = 1;
      tile.AddChild("Picture", Recording());
    });
  });
  SceneObject& tile = *SceneObject::Find("Tile");
  tile.Position = {1, 2, 3};
  // Differs from the 1 that the template sets, so the clone has to copy the present state and
  // can't just run the template again.
  tile.Get<Recorder>()->State = 5;
  tile.Children().front()->Get<Recorder>()->State = 6;
  tile.Children().front()->SetActive(false);

  SceneObject& clone = tile.Clone();
  EXPECT_EQ(clone.Parent(), tile.Parent());
  EXPECT_EQ(clone.Position, tile.Position);
  EXPECT_EQ(clone.Get<Recorder>()->State, 5);
  EXPECT_EQ(clone.Children().front()->Get<Recorder>()->State, 6);
  EXPECT_FALSE(clone.Children().front()->Active());
}

TEST(SceneObject, MovesBetweenActiveAndInactiveParents) {
  Stage stage([](SceneObject& scene) {
    scene.AddChild("Shown").AddChild("Item", Recording());
    scene.AddChild("Drawer", {}, false);
  });
  Recorder::Take();
  SceneObject &item = *SceneObject::Find("Item"), &drawer = *SceneObject::Find("Drawer");
  item.SetParent(drawer);
  item.SetParent(*SceneObject::Find("Shown"));
  // Moving back enables the item again without creating it a second time.
  EXPECT_EQ(Recorder::Take(), "Item disabled, Item enabled, ");
  // An object can't go below its own child, as that would close a circle.
  EXPECT_THROW(item.Parent()->SetParent(item), InvalidOperationError);
}

TEST(SceneObject, TurnsAboutZThenXThenY) {
  Stage stage([](SceneObject& scene) { scene.AddChild("Parent").AddChild("Child"); });
  SceneObject &parent = *SceneObject::Find("Parent"), &child = *SceneObject::Find("Child");
  const auto forward = [&] { return Float3::TransformNormal({0, 0, 1}, child.World()); };
  const auto expectNear = [](const Float3& value, const Float3& expected) {
    EXPECT_TRUE(value.EpsilonEquals(expected, 1e-5f)) << value.ToString();
  };
  child.Euler = {30, 0, 0};
  // Turning by 30 degrees gives y = -sin 30 = -0.5 and z = cos 30 = 0.866.
  expectNear(forward(), {0, -0.5f, 0.8660254f});  // looks down
  child.Euler = {0, 90, 0};
  expectNear(forward(), {1, 0, 0});  // to the right
  child.Euler = {90, 90, 90};
  // The x axis turns to y about Z, then to z about X, then back to x about Y. Another order would
  // end elsewhere.
  expectNear(Float3::TransformNormal({1, 0, 0}, child.World()), {1, 0, 0});

  child.Euler = {0, 0, 0};
  child.Position = {1, 0, 0};
  parent.Position = {10, 0, 0};
  parent.Scale = {2, 2, 2};
  parent.Euler = {0, 0, 90};
  // The child's (1, 0, 0) is scaled to (2, 0, 0), turned to (0, 2, 0) and then moved to (10, 2,
  // 0).
  expectNear(Float3::TransformCoordinate({0, 0, 0}, child.World()), {10, 2, 0});
}

}  // namespace
}  // namespace tessor::engine
