#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/ReflectionProbe.h"

namespace tessor {

// Lets the probes of the room take their pictures, one probe at a time, and hands these to the mirrors. Probes go by
// the ids of their scene objects.
class ReflectionProbes {
 public:
  void Add(std::int64_t id, engine::ReflectionProbe& probe);  // also queues it
  void QueueAll();
  void AddMirror(std::int64_t id, const Ref<engine::Material>& mirror);
  void OnFrame();

 private:
  struct Entry {
    engine::Alive<engine::ReflectionProbe> Probe;
    std::vector<Ref<engine::Material>> Mirrors;
    bool IsQueued = false;
  };
  static void Show(const Entry& entry, engine::Material& mirror);

  std::map<std::int64_t, Entry> _entries;
  std::int64_t _current = -1;  // takes its picture
  int _render = 0;
};

}  // namespace tessor
