/*
 * Checks the elements of a room and the links between them. The fixture builds a small room in
 * which a window follows a roof bevel, the bevel follows a wall, and a corner mural follows the
 * knot between two walls. Some tests clone elements and check that the copies own their faces and
 * knots; others search along the bindings, up to parents and down to children, or cross an
 * indicator from one side to the other.
 */
#include "model/room/Room.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "model/AddWalls.h"
#include "model/elements/Aperture.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Indicators.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

Ref<const MuralMetadata> Named(const char* orderNumber) {
  return New<MuralMetadata>(MultilingualStringContainer("Mural"), orderNumber, MultilingualStringContainer("Orvane"));
}

Ref<Aperture> MakeWindow() {
  // These defaults matter later: a new window takes over the hinge direction, while the copy test
  // sets a mounting depth other than 40.
  const auto construction = New<ConstructiveAperture>();
  construction->DefaultMountingDepth = Distance::FromMM(40);
  construction->DefaultHingesDirection = HingesDirections::Right;
  const Ref<Aperture> window = New<Aperture>(construction);
  for (HalfAperture* half : {&*window->FrontHalf, &*window->BackHalf}) {
    half->FrontFace = New<ConstructionFace>(*half, true);
    half->BackFace = New<ConstructionFace>(*half, true);
    half->SideFaces = {New<ConstructionFace>(*half, true)};
  }
  return window;
}

// Each face refers back to its owner. A copied face that still named the source as its parent
// would fail here, as would a main face absent from the list of all faces.
void ExpectOwnsItsFaces(const Ref<Construction>& construction) {
  const auto faces = construction->AllFaces();
  EXPECT_TRUE(std::ranges::count(faces, construction->MainFace()));
  for (const Ref<ConstructionFace>& face : faces) EXPECT_EQ(face->Parent.Get(), construction);
}

// A room with every kind of element that refers to another.
struct FurnishedRoom : testing::Test {
  Room room{Distance::FromMM(2500)};
  // Three points with an open outline make two walls, joined at walls[0]->EndKnot. AddWalls works
  // on room, so room must be declared first.
  std::vector<Ref<Wall>> walls = AddWalls(room, {{0, 0}, {4000, 0}, {4000, 3000}}, Outline::Open);
  Ref<RoofBevel> bevel = New<RoofBevel>();
  Ref<Aperture> window = MakeWindow();
  Ref<CornerMural> corner = New<CornerMural>(Named("12"));

  // The bindings form the chain wall, bevel, window, so the window depends on the wall only
  // indirectly.
  FurnishedRoom() {
    room.RoofBevels = {bevel};
    room.Apertures = {window};
    room.Murals = {corner};
    Bind<RoofBevelBindingChild>(New<WallBindingParent>(walls[0]), bevel);
    Bind<ApertureBindingChild>(New<RoofBevelBindingParent>(bevel), window, nullptr);
    Bind<CornerMuralBindingChild>(New<WallKnotBindingParent>(walls[0]->EndKnot), corner);
    room.Indicators = {New<ProximityIndicator>(corner, walls[1])};
  }

  // The caller supplies the finished parent; the child is made from the remaining arguments, whose
  // number varies with its type.
  template <class TChild, class... Args>
  void Bind(Ref<BindingParent> parent, Args... args) {
    room.Bindings.push_back(New<Binding>(std::move(parent), New<TChild>(args...)));
  }
};

TEST_F(FurnishedRoom, CopiesOfItsElementsOwnTheirFaces) {
  bevel->Angle = Angle::FromDegrees(45);
  bevel->DistanceFromWallTop = Distance::FromMM(300);
  const auto block = New<Block>(Named("3"));
  // The block is given its face by hand, with itself as parent, so that there is one to copy.
  block->Faces = {New<ConstructionFace>(*block, true)};
  const auto free = New<FreeMural>(Named("5"), Area(0, 0, 900, 400), CoordinateSpace2d());
  const auto sanitary =
      New<SanitaryMural>(Named("6"), Area(0, 0, 900, 400), Area(100, 100, 700, 200), 20.0f, 40.0f, 600.0f, true);
  const Ref<IPickableItem> items[] = {walls[0], room.Floor, room.Ceiling, bevel, block, corner, free, sanitary};
  for (const Ref<IPickableItem>& item : items) {
    const Ref<Construction> source = As<Construction>(item), clone = As<Construction>(item->Clone());
    ExpectOwnsItsFaces(source);
    ExpectOwnsItsFaces(clone);
    // Clone is called through the common interface, so this makes sure that the copy has the full
    // type of its source and not just a base.
    EXPECT_TRUE(typeid(*source) == typeid(*clone));
    EXPECT_EQ(source->AllFaces().size(), clone->AllFaces().size());
  }

  // At 45° the depth equals the distance from the wall top, 300 mm, so the copy must have kept
  // both angle and distance.
  EXPECT_NEAR(CloneOf(*bevel)->Depth().ToMM(), 300, 0.001);
  const Ref<SanitaryMural> clone = CloneOf(*sanitary);
  EXPECT_TRUE(clone->CutCorners);
  EXPECT_EQ(clone->InnerShape.GetBounds(), sanitary->InnerShape.GetBounds());
  clone->Position->SetScaleX(Distance::FromMM(2));
  EXPECT_EQ(sanitary->Position->Scale, Distance3::FromMM(1)) << "each has a placement of its own";
}

TEST_F(FurnishedRoom, CopiesOnlyTheFirstWallOfAnOpenChain) {
  const Ref<Wall> clone = CloneOf(*walls[0]);
  // The copy gets knots of its own at the same places. Its end knot is still a joint, but with no
  // next wall, so the copy isn't linked to walls[1].
  EXPECT_EQ(clone->EndKnot->Location, walls[0]->EndKnot->Location);
  EXPECT_EQ(As<WallKnot1>(clone->StartKnot)->Wall, clone);
  EXPECT_EQ(As<WallKnot2>(clone->EndKnot)->PreviousWall, clone);
  EXPECT_FALSE(As<WallKnot2>(clone->EndKnot)->NextWall);
  // walls[1] begins at a joint with another wall instead of a free end, and such a wall refuses to
  // be copied.
  EXPECT_THROW(walls[1]->Clone(), InvalidOperationError);
}

TEST_F(FurnishedRoom, CopiedWindowSharesItsConstructionAndKeepsItsPlace) {
  EXPECT_EQ(window->HingesDirection, HingesDirections::Right);
  // The coordinate space has no default: reading it before it is set throws.
  EXPECT_THROW(window->FrontHalfCoordinateSpace(), InvalidOperationError);
  window->SetFrontHalfCoordinateSpace(CoordinateSpace2d::YZSpace());
  window->Scale = Distance3::FromMM(900, 150, 1200);
  // The value differs from the construction's default of 40, so a copy that merely took the
  // default again would be noticed.
  window->MountingDepth = Distance::FromMM(70);

  const Ref<Aperture> clone = CloneOf(*window);
  EXPECT_EQ(clone->Data, window->Data);
  EXPECT_EQ(clone->Scale, window->Scale);
  EXPECT_EQ(clone->MountingDepth, window->MountingDepth);
  EXPECT_EQ(clone->FrontHalfCoordinateSpace(), CoordinateSpace2d::YZSpace());
  EXPECT_EQ(clone->BackHalf->FrontFace->CoordinateSpace, CoordinateSpace2d::YZSpace());
  // Both halves of the source were given a side face, yet the copied back half is expected to list
  // only two faces.
  EXPECT_EQ(clone->FrontHalf->AllFaces().size(), 3u);
  EXPECT_EQ(clone->BackHalf->AllFaces().size(), 2u);
  for (const Ref<HalfAperture>& half : {clone->FrontHalf, clone->BackHalf}) {
    ExpectOwnsItsFaces(half);
    EXPECT_EQ(half->Aperture.Get(), clone);
  }
}

TEST_F(FurnishedRoom, TellsWhatFollowsWhat) {
  using namespace BindingExtensions;
  // The search climbs from the window over the bevel to the wall.
  EXPECT_EQ(GetParentOfType<Wall>(*window, room), walls[0]);
  EXPECT_EQ(GetParentOfType<RoofBevel>(*window, room), bevel);
  EXPECT_FALSE(GetParentOfType<Mural>(*window, room));
  EXPECT_EQ(GetBoundChildren<RoofBevel>(*walls[0], room), std::vector{bevel});
  EXPECT_EQ(GetBoundChildren<Aperture>(std::vector<Ref<ModelObject>>{walls[0], bevel}, room), std::vector{window});
  EXPECT_FALSE(TryGetParentBinding(*walls[0], room));

  // IsBoundTo follows the whole chain, but only from child to parent. IsBoundToDirect looks at a
  // single binding and accepts its two ends in either order.
  EXPECT_TRUE(IsBoundTo(*window, *walls[0], room));
  EXPECT_FALSE(IsBoundTo(*walls[0], *window, room));
  EXPECT_FALSE(IsBoundToDirect(*window, *walls[0], room));
  EXPECT_TRUE(IsBoundToDirect(*window, *bevel, room));
  EXPECT_TRUE(IsBoundToDirect(*bevel, *window, room));
}

TEST_F(FurnishedRoom, RingOfBindingsEndsTheSearch) {
  const Ref<Mural> murals[] = {New<Block>(Named("3")), New<Block>(Named("3")), New<Block>(Named("3"))};
  // Mural 0 hangs on 1, 1 on 2 and 2 on 0 again. A search that didn't notice the return to its
  // start would never end.
  for (int i = 0; i < 3; i++) Bind<SanitaryMuralBindingChild>(New<MuralBindingParent>(murals[(i + 1) % 3]), murals[i]);
  EXPECT_FALSE(BindingExtensions::GetParentOfType<Wall>(*murals[0], room));
  EXPECT_TRUE(BindingExtensions::IsBoundTo(*murals[0], *murals[2], room));
  EXPECT_FALSE(BindingExtensions::IsBoundTo(*murals[0], *corner, room));
}

TEST_F(FurnishedRoom, IndicatorsLeadFromOneElementToTheOther) {
  using IndicatorExtensions::GetOtherObject;
  const Ref<IIndicator> nearby = room.Indicators[0];
  EXPECT_EQ(GetOtherObject(*nearby, *corner), walls[1]);
  EXPECT_EQ(GetOtherObject(*nearby, *walls[1]), corner);
  EXPECT_THROW(GetOtherObject(*nearby, *walls[0]), InvalidOperationError);

  const SurfaceCutoutIndicator cutout(walls[0]->FrontFace, window->FrontHalf->BackFace, 1);
  EXPECT_EQ(cutout.GetOpposite(*walls[0]->FrontFace), window->FrontHalf->BackFace);
  // The back face belongs to the same wall, but the indicator joins particular faces, so it is
  // refused.
  EXPECT_THROW(cutout.GetOpposite(*walls[0]->BackFace), InvalidOperationError);
}

}  // namespace
}  // namespace tessor
