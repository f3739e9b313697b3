#pragma once
#include <optional>
#include <vector>

#include "commands/core/CommandBase.h"
#include "math/measurements/Distance.h"

namespace tessor {

struct Binding;
struct Room;
struct Wall;
struct WallKnot;

// A snapshot of a room's walls with their thickness, the knots that join them and all bindings, which PutInto restores
// for undo and redo.
class WallGraph {
 public:
  explicit WallGraph(const Room& room);
  void PutInto(Room& room) const;
  bool operator==(const WallGraph&) const = default;

  // Reports what is new, what is gone and which walls are joined differently.
  static void Report(const WallGraph& before, const WallGraph& after, Room& room, IUpdatesManager& updates);

  // Links the knots with the wall in both directions.
  static void Link(const Ref<Wall>& wall, const Ref<WallKnot>& start, const Ref<WallKnot>& end);

  // Lets all walls run the other way, so that their bodies lie on the other side of the outline.
  static void Reverse(const Room& room);

 private:
  struct JoinedWall {
    Ref<tessor::Wall> Wall;
    Ref<WallKnot> Start, End;
    Distance Thickness;
    bool operator==(const JoinedWall&) const = default;
  };
  std::vector<Ref<Wall>> Walls() const;
  std::vector<Ref<WallKnot>> Knots() const;

  std::vector<JoinedWall> _walls;
  std::vector<Ref<Binding>> _bindings;
};

// The base of commands that change which walls there are or how they are joined. Change runs only once; undo and redo
// restore snapshots with the same wall and knot objects. A change that closes the outline also makes walls thinner that
// would overlap.
class WallGraphCommand : public CommandBase {
 public:
  void Do(CommandContext& context) override;
  void Undo(CommandContext& context) override;
  bool HasEffect() const override { return _before != _after; }

 protected:
  explicit WallGraphCommand(Room& room) : _room(room) {}

 private:
  virtual void Change(Room& room) = 0;

  Room& _room;
  std::optional<WallGraph> _before, _after;
};

}  // namespace tessor
