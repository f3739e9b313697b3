#pragma once
#include <string>
#include <string_view>

#include "model/text/JsonValues.h"

namespace tessor {

class Stream;

// What has become of a stored project since the planner read or wrote it last. Unknown until its store has told it.
enum class ProjectNow { Same, Changed, Gone, Unknown };

// What a project holds at some time, in a form that can be compared and kept. Unknown until it was read.
class ProjectState {
 public:
  ProjectState() = default;  // unknown
  // `rest` stands for all but the room. It must be the same to the letter, and the room but for the rounding of its
  // numbers. That of a stored project and that of the open document differ, so their states can't be compared.
  ProjectState(std::string rest, Json room);
  static ProjectState Of(const Stream& project);
  static ProjectState OfDeleted();
  static ProjectState FromText(std::string_view text);  // takes what Text has given, also in an earlier planner

  bool IsKnown() const { return _isDeleted || !_rest.empty(); }
  std::string Text() const;  // empty if unknown
  bool HasRoom(const Json& room) const;
  ProjectState WithRoomOf(const ProjectState& other) const;

  // What has become of a project that was in this state, if it is in the state `now`. One whose earlier state is
  // unknown counts as the same.
  ProjectNow Compare(const ProjectState& now) const;

 private:
  bool _isDeleted = false;
  std::string _rest, _room;
};

}  // namespace tessor
