#pragma once
#include <limits>
#include <vector>

#include "commands/core/CommandBase.h"
#include "commands/updates/UpdatesManager.h"

namespace tessor {

struct Binding;

// Something in one of the room's lists that comes back to the same place.
template <class T>
struct ListPlace {
  Ref<T> Item;
  size_t Index = std::numeric_limits<size_t>::max();  // at the end

  void PutInto(std::vector<Ref<T>>& list) const;
  // Raises an InvalidOperationError if it isn't there.
  void TakeOutOf(std::vector<Ref<T>>& list);
};

// An element with everything that binds it, in the room or out of it. T is Aperture, RoomObject, Mural or RoofBevel.
template <class T>
class ElementPlace {
 public:
  // A new element may follow another one from the start.
  ElementPlace(Room& room, Ref<T> element, Ref<Binding> binding = {});

  void PutIn(IUpdatesManager& updates);
  void TakeOut(IUpdatesManager& updates);
  const Ref<T>& Element() const { return _element.Item; }

 private:
  void InvalidateHost(IUpdatesManager& updates) const;

  Room& _room;
  ListPlace<T> _element;
  std::vector<ListPlace<Binding>> _bindings;  // while the element is out of the room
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
