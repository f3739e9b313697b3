/*
 * Hands rendered cube maps to mirror materials, with one probe rendering at a time. Add and
 * RefreshReflections only mark entries; OnFrame gathers the marked ones into a pass, starts one,
 * and shows its result in the mirrors once it is finished. Probe and mirrors meet in an entry
 * under the same id, whichever of them comes first.
 */
#include "frontend/scene3d/ReflectionProbes.h"

#include <algorithm>
#include <utility>

#include "engine/SceneObject.h"

namespace tessor {

void ReflectionProbes::Add(std::int64_t id, engine::ReflectionProbe& probe, std::vector<std::int64_t> ignoredObjects) {
  Entry& entry = _entries[id];
  entry.IgnoredObjects = std::move(ignoredObjects);
  entry.Probe = &probe;
  entry.IsQueued = true;
}

void ReflectionProbes::RefreshReflections() {
  for (auto& [id, entry] : _entries) entry.IsQueued = true;
}

void ReflectionProbes::AddMirror(std::int64_t id, const Ref<engine::Material>& mirror) {
  Entry& entry = _entries[id];
  if (std::ranges::find(entry.Mirrors, mirror) != entry.Mirrors.end()) return;
  entry.Mirrors.push_back(mirror);
  Show(entry, *mirror);
}

// Gives the mirror the probe's cube map and bounds. Does nothing until the probe has been rendered.
void ReflectionProbes::Show(const Entry& entry, engine::Material& mirror) {
  const engine::ReflectionProbe* probe = entry.Probe.Get();
  if (!probe || !probe->Cube()) return;
  const BoundingBoxN<Float3> bounds = probe->Bounds();
  mirror.Values["_Cube"] = probe->Cube();
  mirror.Values["_EnvBoxStart"] = Float4(bounds.Minimum, 0);
  mirror.Values["_EnvBoxSize"] = Float4(bounds.GetDimensions(), 0);
}

void ReflectionProbes::OnFrame() {
  if (const auto current = _entries.find(_current); current != _entries.end()) {
    const Entry& entry = current->second;
    // A probe that died during its render doesn't return here, so it can't hold up the others.
    if (entry.Probe && !entry.Probe->Finished(_render)) return;
    for (const Ref<engine::Material>& mirror : entry.Mirrors) Show(entry, *mirror);
    _current = -1;
  }

  // This also drops an entry that AddMirror has made if its probe hasn't been added by now.
  std::erase_if(_entries, [](const auto& entry) { return !entry.second.Probe; });
  if (_pass.empty())
    for (auto& [id, entry] : _entries)
      if (std::exchange(entry.IsQueued, false)) _pass.push_back(id);
  // Ids removed since the pass was gathered are skipped; the first one still known is started.
  while (!_pass.empty()) {
    const auto next = _entries.find(_pass.front());
    _pass.pop_front();
    if (next != _entries.end()) return Start(next->first, next->second);
  }
}

void ReflectionProbes::Start(std::int64_t id, const Entry& entry) {
  entry.Probe->Ignored.clear();
  // Twins are looked up again for each render, so the list follows any that were replaced.
  for (const std::int64_t ignored : entry.IgnoredObjects) entry.Probe->Ignored.push_back(_findTwin(ignored));
  _current = id;
  _render = entry.Probe->Render();
}

}  // namespace tessor
