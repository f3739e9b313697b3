/*
 * Runs a 3D view of a room without a front end and checks that the view reports its scene
 * correctly. The constructor puts the room into a project, raises the pending updates, opens the
 * view and attaches the mirror as its listener. From then on a test changes the model or the
 * camera and calls Frame, which advances the clock, raises the updates, ticks the view and
 * compares the mirrored ids with the view's own.
 */
#pragma once
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "model/project/Framework.h"
#include "model/room/Room.h"
#include "model/room/RoomsMaker.h"
#include "views/3d/View3D.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/ViewStage.h"

namespace tessor {

// Keeps a copy of the scene from what the view reports, as a front end does.
class SceneMirror : public SceneUpdatesListener {
 public:
  std::map<std::int64_t, std::int64_t> Parents;  // each object's id to its parent's id, or to -1
  int Updates = 0;

  void SceneObjectAdded(SceneObject& object) override {
    const std::int64_t parent = object.Parent() ? object.Parent()->Id() : -1;
    EXPECT_TRUE(parent == -1 || Parents.contains(parent)) << "a child came before its parent";
    EXPECT_TRUE(Parents.emplace(object.Id(), parent).second) << "added twice";
  }
  void SceneObjectUpdated(SceneObject& object) override {
    EXPECT_TRUE(Parents.contains(object.Id()));
    ++Updates;
  }
  void SceneObjectRemoved(SceneObject& object) override { EXPECT_EQ(Parents.erase(object.Id()), 1u); }
};

// A 3D view of a room.
struct View3DStage {
  explicit View3DStage(Ref<tessor::Room> room = RoomsMaker::MakeRectangle(), IUiAdapter* adapter = nullptr,
                       Ref<IResourceFetcher> resources = {})
      : Framework("test", Commands, Updates, {}, Clock, std::move(resources)) {
    Framework.Document->Room = std::move(room);
    Updates->InvalidateRoom();
    Updates->UpdateConnectorsAndRaiseEvents(Framework.Room());
    View = MakeView<View3D>(Framework, adapter);
    View->SetPixelSize({1000, 800});
    View->SetListener(&Scene);
    Frame();
  }
  // Members are destroyed in reverse order, so Scene goes before the View that was given its
  // address; the view is therefore deactivated while both still exist.
  ~View3DStage() { View->Deactivate(); }

  void Do(Ref<CommandBase> command) {
    Commands->Do(std::move(command));
    Commands->Commit();
  }

  void Frame(double milliseconds = 16) {
    Clock->Time += std::chrono::duration_cast<TimePoint::duration>(Seconds(milliseconds / 1000));
    Updates->UpdateConnectorsAndRaiseEvents(Framework.Room());
    // Reset after the events and before the tick, so that a test reads only the updates of this
    // tick.
    Scene.Updates = 0;
    View->OnTick();
    // With another listener attached, the mirror no longer hears of changes and can't be compared.
    if (View->Listener() != &Scene) return;
    std::set<std::int64_t> shown;
    for (const auto& object : View->AllSceneObjects()) shown.insert(object->Id());
    std::set<std::int64_t> mirrored;
    for (const auto& [id, parent] : Scene.Parents) mirrored.insert(id);
    EXPECT_EQ(mirrored, shown);
  }

  tessor::Room& Room() const { return Framework.Room(); }
  tessor::Camera& Camera() const { return *View->Camera; }

  // Framework is built from the clock and both managers, so these must stay declared before it.
  const Ref<SetClock> Clock = New<SetClock>();
  const Ref<UpdatesManager> Updates = New<UpdatesManager>();
  const Ref<CommandsManager> Commands = New<CommandsManager>(Updates);
  tessor::Framework Framework;
  Ref<View3D> View;
  SceneMirror Scene;
};

}  // namespace tessor
