#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace tessor {

// Works through items one after another, each when the one before it is finished.
// Not used by the planner.
template <class Item, class Result>
class GenericQueueProcessor : public std::enable_shared_from_this<GenericQueueProcessor<Item, Result>> {
 public:
  // Works on one item and calls `callback` once, at once or later, when it is finished. The queue stops if it never
  // does.
  using Parser = std::function<void(const Item& item, std::function<void(Result)> callback)>;
  using ResultHandler = std::function<void(Result result, const Item& item)>;

  static void ProcessQueue(std::vector<Item> items, Parser parser, ResultHandler processParsedResult,
                           std::function<void()> onDone) {
    const std::shared_ptr<GenericQueueProcessor> queue(new GenericQueueProcessor);
    queue->_items = std::move(items);
    queue->_parser = std::move(parser);
    queue->_processParsedResult = std::move(processParsedResult);
    queue->_onDone = std::move(onDone);
    queue->Run();
  }

 private:
  GenericQueueProcessor() = default;

  // When the parser calls back at once, this loop goes on and Finish doesn't call Run again, or a long queue would
  // exhaust the stack.
  void Run() {
    _isRunning = true;
    for (std::size_t current = _next; current < _items.size(); current = _next) {
      _parser(_items[current], [queue = this->shared_from_this()](Result result) { queue->Finish(std::move(result)); });
      if (_next == current) {
        _isRunning = false;
        return;
      }
    }
    _onDone();
  }

  void Finish(Result result) {
    _processParsedResult(std::move(result), _items[_next]);
    ++_next;
    if (!_isRunning) Run();
  }

  std::vector<Item> _items;
  Parser _parser;
  ResultHandler _processParsedResult;
  std::function<void()> _onDone;
  std::size_t _next = 0;
  bool _isRunning = false;
};

}  // namespace tessor
