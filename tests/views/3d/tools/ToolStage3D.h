#pragma once
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "views/3d/View3DStage.h"

namespace tessor {

// An opening type with metadata, which is needed because the views ask for its name.
inline Ref<ConstructiveAperture> MakeOpeningType() {
  const auto made = New<ConstructiveAperture>();
  made->Metadata = New<ConstructiveAperture::ApertureMetadata>("Opening", MultilingualStringContainer("Opening"));
  return made;
}

// Simulates pointer gestures in the 3D view of a room of 4 × 3 m, 2.5 m high; the camera stands inside and looks along
// x. Places are room coordinates in mm. Each gesture ends with a frame.
struct ToolStage3D : View3DStage {
  explicit ToolStage3D(Ref<tessor::Room> room = RoomsMaker::MakeRectangle()) : View3DStage(std::move(room)) {
    LookFrom({200, 1500, 1250});
  }

  void LookFrom(const Float3& location, float pan = 90, float tilt = 0) {
    Camera().AssignFrom({Angle::FromDegrees(60), location, Angle::FromDegrees(tilt), Angle::FromDegrees(pan)});
    Frame();
  }
  void Use(Ref<ToolBehaviorBase> tool) {
    View->ReplaceBehaviors({std::move(tool)});
    Frame();
  }
  void Select(Ref<IPickableItem> item) {
    Framework.SelectionManager->QueueForSelection(std::move(item));
    Frame();
  }
  Ref<IPickableItem> Selection() const { return Framework.SelectionManager->Selection(); }

  Float2 PixelOf(const Float3& place) const {
    const Float2 size = View->PixelSize();
    return Float3::Project(place, 0, 0, size.X, size.Y, 0, 1, Camera().ViewMatrix * Camera().ProjectionMatrix).XY();
  }
  FrontendMouseEvent MouseAt(Float2 pixel, MouseButton button = MouseButton::None) const {
    return {{button, button}, pixel, View};
  }
  void Click(const Float3& place, MouseButton button = MouseButton::Left) { DragPixels(PixelOf(place), {}, button); }
  void Drag(const Float3& from, const Float3& to) { DragPixels(PixelOf(from), PixelOf(to) - PixelOf(from)); }
  void DragPixels(Float2 from, Float2 way, MouseButton button = MouseButton::Left) {
    View->OnMouseMove(MouseAt(from));
    View->OnMouseDown(MouseAt(from, button));
    View->OnMouseMove(MouseAt(from + way / 2, button));
    View->OnMouseMove(MouseAt(from + way, button));
    View->OnMouseUp(MouseAt(from + way, button));
    Frame();
  }

  void UndoTheOnlyStep() {
    ASSERT_TRUE(Commands->CanUndo());
    Commands->Undo();
    Frame();
    EXPECT_FALSE(Commands->CanUndo());
  }
};

}  // namespace tessor
