#pragma once
#include <limits>
#include <vector>

#include "commands/core/CommandBase.h"
#include "commands/updates/UpdatesManager.h"

namespace tessor {

struct Binding;

// An item of one of the room's lists together with its index, so that undo puts it back at the same position.
template <class T>
struct ListPlace {
  Ref<T> Item;
  size_t Index = std::numeric_limits<size_t>::max();  // by default, the item is appended

  void PutInto(std::vector<Ref<T>>& list) const;
  // Remembers the item's Index. Raises an InvalidOperationError if the item isn't in the list.
  void TakeOutOf(std::vector<Ref<T>>& list);
};

// Puts an element into the room or takes it out, together with all its bindings. T is Aperture, RoomObject, Mural or
// RoofBevel.
template <class T>
class ElementPlace {
 public:
  // `binding` lets a new element follow another one as soon as it is put in.
  ElementPlace(Room& room, Ref<T> element, Ref<Binding> binding = {});

  void PutIn(IUpdatesManager& updates);
  void TakeOut(IUpdatesManager& updates);
  const Ref<T>& Element() const { return _element.Item; }

 private:
  void InvalidateHost(IUpdatesManager& updates) const;

  Room& _room;
  ListPlace<T> _element;
  std::vector<ListPlace<Binding>> _bindings;  // held here while the element is out of the room
};

template <class T>
class CreateElementCommand : public CommandBase {
 public:
  void Do(CommandContext& context) override { _place.PutIn(context.UpdatesManager); }
  void Undo(CommandContext& context) override { _place.TakeOut(context.UpdatesManager); }

 protected:
  explicit CreateElementCommand(Room& room, Ref<T> element, Ref<Binding> binding = {})
      : _place(room, std::move(element), std::move(binding)) {}

 private:
  ElementPlace<T> _place;
};

template <class T>
class DeleteElementCommand : public CommandBase {
 public:
  DeleteElementCommand(Room& room, Ref<T> element) : _place(room, std::move(element)) {}

  void Do(CommandContext& context) override { _place.TakeOut(context.UpdatesManager); }
  void Undo(CommandContext& context) override { _place.PutIn(context.UpdatesManager); }

 private:
  ElementPlace<T> _place;
};

}  // namespace tessor
