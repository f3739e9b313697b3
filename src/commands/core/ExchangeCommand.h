#pragma once
#include <functional>
#include <utility>

#include "commands/core/CommandBase.h"
#include "commands/core/SameValue.h"
#include "commands/updates/UpdatesManager.h"

namespace tessor {

// An edit that swaps the values that it holds with those in the room. Do and Undo are the same swap, so undo restores
// exactly what was there.
class ExchangeCommand : public CommandBase {
 public:
  void Do(CommandContext& context) override {
    if (!std::exchange(_isPrepared, true)) Prepare();
    Exchange(context.UpdatesManager);
  }
  void Undo(CommandContext& context) override { Exchange(context.UpdatesManager); }

 protected:
  // Runs once, before the first exchange: for values that depend on what the room is like by then.
  virtual void Prepare() {}
  virtual void Exchange(IUpdatesManager& updates) = 0;

 private:
  bool _isPrepared = false;
};

// Sets a single value of the model, and then runs a Notice that reports the change.
template <class TValue>
class SetValueCommand : public ExchangeCommand {
 public:
  bool HasEffect() const override {
    TValue value = _value;  // the old one
    _exchange(value);
    const bool isSame = LooksSame(value, _value);
    _exchange(value);
    return !isSame;
  }

 protected:
  using Notice = std::function<void(IUpdatesManager&)>;

  SetValueCommand(std::function<void(TValue&)> exchange, TValue value, Notice notice)
      : _exchange(std::move(exchange)), _notice(std::move(notice)), _value(std::move(value)) {}

  template <class TOwner, class TMember>
  SetValueCommand(Ref<TOwner> owner, TMember member, TValue value, Notice notice)
      : SetValueCommand([owner, member](TValue& held) { std::swap((*owner).*member, held); }, std::move(value),
                        std::move(notice)) {}

  static Notice Invalidates(Ref<ModelObject> object) {
    return [object](IUpdatesManager& updates) { updates.InvalidateObject(object); };
  }

  void Exchange(IUpdatesManager& updates) override {
    _exchange(_value);
    _notice(updates);
  }

 private:
  const std::function<void(TValue&)> _exchange;
  const Notice _notice;
  TValue _value;
};

}  // namespace tessor
