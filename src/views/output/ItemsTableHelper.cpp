/*
 * Numbers objects by their index in `_items`, found by comparing addresses, and counts how often
 * each was added. New entries go to the end and none is removed, so a number once given stays
 * valid.
 */
#include "views/output/ItemsTableHelper.h"

#include <algorithm>

namespace tessor {
namespace {

const RoomObject* AddressOf(const ItemsTableHelper::Item& item) { return item.Object.get(); }

}  // namespace

ItemsTableHelper::ItemsTableHelper(const std::vector<Ref<RoomObject>>& objects) {
  for (const Ref<RoomObject>& object : objects) AddItem(object);
}

int ItemsTableHelper::AddItem(const Ref<RoomObject>& object) {
  auto item = std::ranges::find(_items, object.get(), AddressOf);
  // Takes the iterator that `insert` returns, as the old one is invalid afterwards. The count
  // starts at 0 because the next step raises it for new and known objects alike.
  if (item == _items.end()) item = _items.insert(item, {object, 0});
  item->Count++;
  return int(item - _items.begin());
}

int ItemsTableHelper::GetId(const RoomObject& object) const {
  const auto item = std::ranges::find(_items, &object, AddressOf);
  return item == _items.end() ? 0 : int(item - _items.begin());
}

}  // namespace tessor
