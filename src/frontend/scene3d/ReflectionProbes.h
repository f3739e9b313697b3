#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/ReflectionProbe.h"

namespace tessor {

// The layer of the twins that probes don't see, and that of the twins that they see.
constexpr int ReflectionIgnoreLayer = 11, ReflectionIncludeLayer = 12;

// Lets the probes of the room take their pictures, one probe at a time, and hands these to the mirrors. Probes go by
// the ids of their scene objects.
class ReflectionProbes {
 public:
  using Twin = engine::Alive<engine::SceneObject>;
  explicit ReflectionProbes(std::function<Twin(std::int64_t id)> findTwin) : _findTwin(std::move(findTwin)) {}

  void Add(std::int64_t id, engine::ReflectionProbe& probe, std::vector<std::int64_t> ignoredObjects);  // and queues it
  void Remove(std::int64_t id) { _entries.erase(id); }
  void RefreshReflections();
  void AddMirror(std::int64_t id, const Ref<engine::Material>& mirror);
  void OnFrame();

 private:
  struct Entry {
    engine::Alive<engine::ReflectionProbe> Probe;
    std::vector<Ref<engine::Material>> Mirrors;
    std::vector<std::int64_t> IgnoredObjects;
    bool IsQueued = false;
  };
  static void Show(const Entry& entry, engine::Material& mirror);
  void Start(std::int64_t id, const Entry& entry);

  const std::function<Twin(std::int64_t)> _findTwin;
  std::map<std::int64_t, Entry> _entries;
  std::deque<std::int64_t> _pass;  // those still to come in this pass; what is queued meanwhile waits for the next one
  std::int64_t _current = -1;      // the probe that is taking its picture
  int _render = 0;
  std::vector<Twin> _ignored;  // hidden from that probe
};

}  // namespace tessor
