/*
 * Makes the new murals for the create commands. Each public constructor builds a finished mural,
 * already in its place, and passes it to a private constructor, which gives the same instance to
 * the base class and to the public `New...` member. The mural thus exists as soon as the command
 * does, before it is carried out. Only the corner mural also hands a binding to its base.
 */
#include "commands/elements/MuralCommands.h"

#include "commands/core/ElementFactories.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

// Overwrites the contents of the mural's position record, so the mural must already have one. The
// concrete type is kept, so that the result fits the private constructor for that kind of mural.
template <class T>
Ref<T> PlacedAt(const BoxObjectPositionInfo& position, Ref<T> mural) {
  *mural->Position = position;
  return mural;
}

}  // namespace

CreateBlockCommand::CreateBlockCommand(Room& room, const BoxObjectPositionInfo& position, const MuralFactory& factory)
    : CreateBlockCommand(room, PlacedAt(position, factory.CreateMural(false))) {}

// Completes the box with the factory's size and goes on to the constructor above, where the box
// replaces whatever place and size the new mural had.
CreateBlockCommand::CreateBlockCommand(Room& room, Distance3 blockLocation, Angle blockRotation,
                                       const MuralFactory& factory)
    : CreateBlockCommand(room, {blockLocation, blockRotation, factory.MuralSize}, factory) {}

// The base and `NewBlock` both need the same block, so it has to be made before this initializer
// list starts.
CreateBlockCommand::CreateBlockCommand(Room& room, const Ref<Mural>& block)
    : CreateElementCommand(room, block), NewBlock(block) {}

CreateCornerMuralCommand::CreateCornerMuralCommand(Room& room, const BoxObjectPositionInfo& info,
                                                   Ref<const MuralMetadata> metadata, const Ref<WallKnot>& parentKnot)
    : CreateCornerMuralCommand(room, PlacedAt(info, New<CornerMural>(std::move(metadata))), parentKnot) {}

// The binding to the knot goes to the base along with the mural, so no separate bind command is
// made for it.
CreateCornerMuralCommand::CreateCornerMuralCommand(Room& room, const Ref<CornerMural>& mural,
                                                   const Ref<WallKnot>& parentKnot)
    : CreateElementCommand(room, mural,
                           New<Binding>(New<WallKnotBindingParent>(parentKnot), New<CornerMuralBindingChild>(mural))),
      NewCornerMural(mural) {}

CreateSanitaryMuralCommand::CreateSanitaryMuralCommand(Room& room, const Area& outterShape, const Area& innerShape,
                                                       float muralSize, float segmentLength, float height,
                                                       bool cutCorners, const BoxObjectPositionInfo& info,
                                                       Ref<const MuralMetadata> metadata)
    : CreateSanitaryMuralCommand(
          room, PlacedAt(info, New<SanitaryMural>(std::move(metadata), outterShape, innerShape, muralSize,
                                                  segmentLength, height, cutCorners))) {}

CreateSanitaryMuralCommand::CreateSanitaryMuralCommand(Room& room, const Ref<SanitaryMural>& mural)
    : CreateElementCommand(room, mural), NewSanitaryMural(mural) {}

CreateFreeMuralCommand::CreateFreeMuralCommand(Room& room, const Area& shape, const BoxObjectPositionInfo& info,
                                               Ref<const MuralMetadata> metadata, const CoordinateSpace2d& space)
    : CreateFreeMuralCommand(room, PlacedAt(info, New<FreeMural>(std::move(metadata), shape, space))) {}

CreateFreeMuralCommand::CreateFreeMuralCommand(Room& room, const Ref<FreeMural>& mural)
    : CreateElementCommand(room, mural), NewFreeMural(mural) {}

}  // namespace tessor
