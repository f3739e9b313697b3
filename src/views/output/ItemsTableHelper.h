#pragma once
#include <vector>

#include "utility/Ref.h"

namespace tessor {

struct RoomObject;

// Numbers the objects of a report, for its plans and its list alike: from 0, in the order in which they were first
// added. Two objects made from one catalogue item are two items.
class ItemsTableHelper {
 public:
  explicit ItemsTableHelper(const std::vector<Ref<RoomObject>>& objects);

  struct Item {
    Ref<RoomObject> Object;
    int Count;
  };

  int AddItem(const Ref<RoomObject>& object);  // returns the object's number
  int GetId(const RoomObject& object) const;   // 0 if it was never added
  const std::vector<Item>& Items() const { return _items; }

 private:
  std::vector<Item> _items;
};

}  // namespace tessor
