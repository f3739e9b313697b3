#pragma once
#include "commands/core/EditInfos.h"
#include "math/numbers/Range.h"
#include "math/primitives/BoundingBoxN.h"
#include "views/3d/tools/ManipulatorBehavior3D.h"

namespace tessor {

class ConstructionFace;
struct Aperture;

// Moves the selected door or window along its host or up and down. The drag moves a preview box; the opening follows on
// release.
class ApertureMoveBehavior : public ManipulatorBehavior3D {
 public:
  ApertureMoveBehavior();

 private:
  bool TryEdit(const Ref<IPickableItem>& item) override;
  Handles GetHandles() const override;
  Float3 GetCenter() const override;
  Way GetWay(Manipulator::ManipulatorElement handle) const override;

  bool Begin(const Manipulator::Grab& grab, const PointerPositions& pointer) override;
  void Move(const PointerPositions& pointer) override;
  Ref<CommandBase> Finish() override;

  std::optional<Float2> FindPointOnFace(const PointerPositions& pointer) const;
  void ShowPreview();

  Ref<Aperture> _aperture;
  const Ref<SceneObject> _preview;

  // The state of the current drag. Points are in the plane of the host's face.
  Ref<ConstructionFace> _face;
  Float2 _direction;
  Float2 _grabPoint, _startCenter;
  BoundingBoxN<Float2> _allowed;    // where the opening's centre may be
  std::vector<Range<float>> _ways;  // how far the roof lets it go, unless it reached into the roof
  ApertureEditInfo _info;           // the preview's size and plane, which the opening gets on release
};

}  // namespace tessor
