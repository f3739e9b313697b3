#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/ReflectionProbe.h"

namespace tessor {

// Layers of the reflection twins (see Creator3D). Probes render only ReflectionIncludeLayer.
constexpr int ReflectionIgnoreLayer = 11, ReflectionIncludeLayer = 12;

// Renders the reflection probes one at a time, and passes their cube maps to the mirrors' materials. A probe is
// identified by the id of its scene object.
class ReflectionProbes {
 public:
  using Twin = engine::Alive<engine::SceneObject>;
  explicit ReflectionProbes(std::function<Twin(std::int64_t id)> findTwin) : _findTwin(std::move(findTwin)) {}

  // Registers the probe and queues it for rendering.
  void Add(std::int64_t id, engine::ReflectionProbe& probe, std::vector<std::int64_t> ignoredObjects);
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
  // The ids of the probes still to be rendered in the current pass. Probes queued meanwhile wait for the next pass.
  std::deque<std::int64_t> _pass;
  std::int64_t _current = -1;  // id of the probe being rendered, or -1
  int _render = 0;
};

}  // namespace tessor
