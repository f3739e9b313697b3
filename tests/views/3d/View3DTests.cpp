/*
 * Checks the scene that a 3D view builds from a room and keeps up to date, through what rays hit,
 * where meshes lie and which components the objects carry. The tests change the model by a
 * command, or change it directly and then notify the updates manager by hand; the stage's next
 * frame brings the change into the view. Catalogues defined here decide when a download finishes,
 * so that the scene can be examined before and after an arrival. Lengths are in millimetres unless
 * a comment says otherwise.
 */
#include "views/3d/View3D.h"

#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "catalogue/resources/IResourceFetcher.h"
#include "commands/RandomEditor.h"
#include "commands/elements/RoofBevelCommands.h"
#include "commands/walls/WallCommands.h"
#include "geometry/MeshBuilder.h"
#include "geometry/RenderGeometry.h"
#include "math/polygons/PolygonTools.h"
#include "model/RecordedRooms.h"
#include "model/catalogue/CatalogItems.h"
#include "model/derived/RoofedRooms.h"
#include "model/derived/RoomExtensions.h"
#include "model/products/SurfaceMaterial.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/3d/View3DStage.h"

namespace tessor {
namespace {

Ref<ConstructionFace> FaceOf(const SceneObject& object) {
  for (const auto& component : object.GetComponents())
    if (const auto carrier = As<ItemCarrierComponent>(component))
      if (const auto face = As<ConstructionFace>(carrier->DatamodelItem)) return face;
  return {};
}

// The first face that a ray hits, and where.
std::pair<Ref<ConstructionFace>, Float3> HitFrom(const View3D& view, const Float3& origin, const Float3& direction) {
  for (const HitTestResult3D& hit : PickHelper::TryPickItem(view.AllSceneObjects(), {origin, direction}))
    if (const Ref<ConstructionFace> face = FaceOf(*hit.BoundObject)) return {face, hit.IntersectionPoint};
  return {};
}

// The centre of the default room of 4000 x 3000 x 2500 mm, so a ray along an axis travels 2000,
// 1500 or 1250 mm to a surface.
constexpr Float3 Middle(2000, 1500, 1250);

TEST(View3D, ShowsAClosedRoomFromInside) {
  View3DStage stage;
  stage.Camera().SetLocation(Middle);
  stage.Frame();
  const Room& room = stage.Room();
  const struct {
    Float3 Direction;
    float Distance;
    Ref<ConstructionFace> Face;
  } Rays[] = {{{-1, 0, 0}, 2000, room.Walls[0]->FrontFace}, {{0, -1, 0}, 1500, room.Walls[1]->FrontFace},
              {{1, 0, 0}, 2000, room.Walls[2]->FrontFace},  {{0, 1, 0}, 1500, room.Walls[3]->FrontFace},
              {{0, 0, 1}, 1250, room.Ceiling->Face},        {{0, 0, -1}, 1250, room.Floor->Face}};
  for (const auto& [direction, distance, expected] : Rays) {
    const auto [face, point] = HitFrom(*stage.View, Middle, direction);
    EXPECT_EQ(face, expected) << direction.ToString();
    // The surface that the pointer hits lies 6 mm in front of the face.
    EXPECT_TRUE(point.EpsilonEquals(Middle + direction * (distance - 6), 0.1f)) << point.ToString();
  }
}

// The same ray is cast twice. At first it stops at the back of the near wall; once the camera
// stands at the ray's origin, that wall is hidden and the ray must reach the front of the wall
// opposite.
TEST(View3D, IsHitThroughTheWallsThatItHides) {
  View3DStage stage;
  const Float3 outside(2000, -5000, 1250), ahead(0, 1, 0);
  EXPECT_EQ(HitFrom(*stage.View, outside, ahead).first, stage.Room().Walls[1]->BackFace);
  stage.Camera().AssignFrom({Angle::FromDegrees(45), outside, Angle(), Angle::FromDegrees(180)});
  stage.Frame();
  EXPECT_EQ(HitFrom(*stage.View, outside, ahead).first, stage.Room().Walls[3]->FrontFace);
}

// What a view shows of each element: the area of its meshes in m², and the sum of its triangles' centres weighted by
// it.
std::map<const ModelObject*, Float4> Measure(const View3D& view) {
  std::map<const ModelObject*, Float4> shown;
  for (const Ref<SceneObject>& object : view.AllSceneObjects()) {
    const auto filter = GetComponentOfType<GeometryFilterComponent>(*object);
    // A mesh may hang below the object that carries the item, so the search climbs to the nearest
    // ancestor with one and counts the mesh for that element.
    const SceneObject* carrier = object.get();
    while (carrier && !GetComponentOfType<ItemCarrierComponent>(*carrier)) carrier = carrier->Parent();
    if (!filter || !carrier) continue;
    const GeometryTransform place = GetGlobalTransformForObject(*object);
    const auto corner = [&, mesh = filter->Mesh()](size_t index) {
      return (mesh.Points[size_t(mesh.Indices[index])] * place.Scale + place.Position) / 1000;
    };
    // Because centres are weighted by area, the sum doesn't depend on how a surface is cut into
    // triangles: a square of 1 m² centred at (2, 0, 1) gives (2, 0, 1, 1) with two triangles or
    // with ten.
    Float4& sum = shown[GetComponentOfType<ItemCarrierComponent>(*carrier)->DatamodelItem.get()];
    for (size_t i = 0; i < filter->Mesh().Indices.size(); i += 3) {
      const Float3 a = corner(i), b = corner(i + 1), c = corner(i + 2);
      const float area = Float3::Cross(b - a, c - a).Length() / 2;
      sum += Float4((a + b + c) / 3 * area, area);
    }
  }
  return shown;
}

// Plays 60 random steps for a seed and, after each step, compares the long-lived view with one
// built afresh from the same model. No further seed is tried after a failure, and the trace names
// the seed, so that the run can be repeated.
TEST(View3D, KeepsItsSceneInStepWithAnyEdits) {
  for (unsigned seed = 0; seed < 4 && !testing::Test::HasFailure(); ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    const Ref<Room> room = LoadRoom("open-chain");
    View3DStage stage(room);
    RandomEditor editor(seed, room, *stage.Commands);
    std::mt19937 random(seed);
    for (int step = 0; step < 60; ++step) {
      // Values 0 and 1 undo and redo where that is possible; otherwise, as for a 0 with nothing to
      // undo, the editor makes a new edit.
      const unsigned choice = random() % 8;
      if (choice == 0 && stage.Commands->CanUndo()) {
        stage.Commands->Undo();
      } else if (choice == 1 && stage.Commands->CanRedo()) {
        stage.Commands->Redo();
      } else {
        editor.Edit();
      }
      // The camera lands between -3000 and 8999 mm on both axes, so the walls to hide can change
      // along with the model.
      stage.Camera().SetLocation({float(random() % 12000) - 3000, float(random() % 12000) - 3000, 1500});
      stage.Frame();

      const auto afresh = MakeView<View3D>(stage.Framework, nullptr);
      auto kept = Measure(*stage.View);
      for (const auto& [item, shape] : Measure(*afresh)) {
        // An element that the kept view lacks reads as zero, so its whole shape counts as the
        // difference. An element that only the kept view has isn't met in this loop; the check of
        // the roots after the last step looks for those.
        const Float4 difference = kept[item] - shape;
        EXPECT_LT(Float4::Dot(difference, difference), 1e-4f) << "step " << step << ": " << typeid(*item).name();
      }
      afresh->Deactivate();
    }
    // Each element has its object, and nothing else has one.
    const auto expectShown = [&](const auto& items) {
      for (const auto& item : items) EXPECT_TRUE(stage.View->FindBoundObject(*item));
    };
    expectShown(room->Walls);
    expectShown(room->Apertures);
    expectShown(room->Murals);
    expectShown(room->RoofBevels);
    expectShown(room->Objects);
    for (const auto& object : stage.View->AllSceneObjects()) {
      const auto carrier = GetComponentOfType<ItemCarrierComponent>(*object);
      // Objects with a parent or without an item pass unasked; a root that carries an item must
      // carry one that the room still contains.
      EXPECT_TRUE(!carrier || object->Parent() || RoomExtensions::Contains(*room, *carrier->DatamodelItem));
    }
  }
}

TEST(View3D, ShowsAnEditOfTheFrameInWhichItWasOpened) {
  View3DStage stage;
  const Ref<Wall> wall = stage.Room().Walls[1];
  stage.Do(New<SetWallParametersCommand>(wall, wall->EndKnot->Location, Distance::FromMM(400), stage.Room()));
  // Opened between the command and the stage's next frame. That frame raises the updates but ticks
  // only the stage's own view, so this one has to be right without a tick from the test.
  const auto view = MakeView<View3D>(stage.Framework, nullptr);
  stage.Frame();
  // The wall reaches from y = 0 to -400, and the surface that is hit lies 6 mm in front of its
  // back face: -400 - 6 = -406.
  EXPECT_NEAR(HitFrom(*view, {2000, -5000, 1250}, {0, 1, 0}).second.Y, -406, 0.1f);
  view->Deactivate();
}

// A partition as high as the room, under a slope of 45° that starts at a height of 1250 mm.
TEST(View3D, ShowsNothingOfAPartitionAboveTheRoof) {
  const Ref<Room> room = MakeRoofedRoom({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{0}});
  // The block covers y from 0 to 1500 and heights from 0 to 2500. The roof above it stands at 1250
  // + y until it reaches 2500 at y = 1250.
  RoomsMaker::AddBlock(*room, Distance3::FromMM(100, 1500, 2500), Distance3::FromMM(2000, 750, 1250), {}, {});
  View3DStage stage(room);
  for (const auto& part :
       GetComponentsInChildren<GeometryFilterComponent>(*stage.View->FindBoundObject(*room->Murals[0])))
    for (const Float3& corner : part->Mesh().Points) {
      // At y = 500 the limit is 1750 mm, plus a tolerance of 2. The points are taken as the mesh
      // holds them, without the transform of its object.
      EXPECT_LT(corner.Z, std::min(2500.f, 1250 + corner.Y) + 2) << corner.ToString();
    }
  const Ref<SceneObject> top = stage.View->FindBoundObject(*room->Murals[0]->TopFace);
  const auto lid = GetComponentsInChildren<GeometryFilterComponent>(*top).front()->Mesh().Bounds();
  EXPECT_NEAR(lid.Minimum.Z, 1250, 2) << "its top is cut along the slope";
}

// A cupboard that hangs at a height of 2 m, where the roof is no higher than 1.85 m.
TEST(View3D, ShowsNothingOfABlockThatHangsAboveTheRoof) {
  const Ref<Room> room = MakeRoofedRoom({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{0}});
  RoomsMaker::AddBlock(*room, Distance3::FromMM(500, 400, 400), Distance3::FromMM(2000, 400, 2200), {}, {});
  View3DStage stage(room);
  // The block must still have its scene object, which is dereferenced here; it is the meshes below
  // it that have to be empty.
  for (const auto& part :
       GetComponentsInChildren<GeometryFilterComponent>(*stage.View->FindBoundObject(*room->Murals[0])))
    EXPECT_TRUE(part->Mesh().Points.empty()) << part->Mesh().Bounds().ToString();
}

TEST(View3D, CutsAPartitionAnewWhenTheRoofChanges) {
  const Ref<Room> room = MakeRoofedRoom({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{0}});
  RoomsMaker::AddBlock(*room, Distance3::FromMM(100, 600, 2500), Distance3::FromMM(2000, 300, 1250), {}, {});
  View3DStage stage(room);
  stage.Do(New<SetRoofBevelAngleCommand>(*room, room->RoofBevels[0], Angle::FromDegrees(30)));
  stage.Frame();
  const Ref<SceneObject> top = stage.View->FindBoundObject(*room->Murals[0]->TopFace);
  const auto lid = GetComponentsInChildren<GeometryFilterComponent>(*top).front()->Mesh().Bounds();
  // The far side lies 600 mm from the wall: at 30° the top ends at about 1250 + 346 = 1596 mm,
  // while a cut left over from 45° would end at 1850.
  EXPECT_NEAR(lid.Maximum.Z, 1250 + 600 * std::tan(Angle::FromDegrees(30).ToRadians()), 1);
}

// A fetcher whose materials arrive when the test says so.
struct SlowCatalogue : IResourceFetcher {
  using Result = Ref<const Material>;
  struct MaterialDownloader : ResourceDownloaderBase<Result> {
    explicit MaterialDownloader(SlowCatalogue& catalogue) : Catalogue(catalogue) {}
    void Start(std::function<void()> onCompleted, ICatalogService::Failed) override {
      // There is one slot, so a later Start replaces the closure of an earlier one. The closure
      // refers to this downloader without owning it, so the downloader must still exist when the
      // test calls it. The result is set first, so that it is there when the callback runs.
      Catalogue.Finish = [this, onCompleted] {
        SetResult(New<Material>());
        onCompleted();
      };
    }
    SlowCatalogue& Catalogue;
  };

  std::string BackendServiceUrl() const override { return {}; }
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier&) override { return {}; }
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override { return {}; }
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier&) override { return {}; }
  Downloader<Result> FetchMaterial(const TileMaterialIdentifier&) override { return New<MaterialDownloader>(*this); }
  Downloader<Result> FetchMaterial(const LibraryMaterialIdentifier&) override { return New<MaterialDownloader>(*this); }
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier&) override { return {}; }

  // Empty until a material download has started. Calling it while empty throws, so a test must
  // have started one or check first.
  std::function<void()> Finish;
};

// The stage gets no resource fetcher here, so no model can arrive during the test.
TEST(View3D, ShowsAResizedObjectInItsSizeUntilItsModelArrives) {
  View3DStage stage;
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = Distance3::FromMM(600, 400, 300);
  const auto object = New<RoomObject>(data);
  *object->Position = {Distance3::FromMM(Middle), {}, Distance3::FromMM(1200, 400, 300)};
  stage.Room().Objects.push_back(object);
  // The object was added without a command, so the updates manager has to be told of it by hand.
  stage.Updates->RoomObject().NotifyAdded(object);
  stage.Frame();
  const Ref<SceneObject> shown = stage.View->FindBoundObject(*object);
  const auto mesh = GetComponentsInChildren<GeometryFilterComponent>(*shown).front()->Mesh();
  // The data gives a width of 600 and the position asks for 1200. Size times scale is tested, so
  // the stretch may sit in the mesh or in the transform.
  EXPECT_EQ(mesh.Bounds().GetDimensions() * shown->Transform().Scale, Float3(1200, 400, 300));
}

// A reflection probe takes the picture that mirrors show.
TEST(View3D, SeesTheRoomForItsMirrorsFromBesideTheFurniture) {
  // The first block covers the room's centre, the second ends 100 mm from it and the fourth 50 mm,
  // so there the probe has to move. The third leaves 500 mm.
  const struct {
    Float2 Room;
    Float3 Block, Center;
  } cases[] = {{{4000, 3000}, {200, 1000, 2000}, {2000, 1500, 1000}},
               {{4000, 3000}, {600, 600, 2000}, {1600, 1500, 1000}},
               {{3200, 2400}, {1000, 700, 2000}, {1600, 350, 1000}},
               {{900, 1600}, {400, 800, 2000}, {200, 800, 1000}}};
  for (const auto& row : cases) {
    SCOPED_TRACE(row.Center.ToString());
    View3DStage stage(RoomsMaker::MakeRectangle(Distance::FromMM(row.Room.X), Distance::FromMM(row.Room.Y)));
    // Expects exactly one probe, whose place plus box offset gives the room's centre. A probe that
    // moves needs an offset that makes up for it: at (1600, 1500, 1250) in a room of 4000 x 3000
    // it is (400, 0, 0).
    const auto expectProbes = [&](const std::function<void(const Float3&)>& expect) {
      int count = 0;
      for (const Ref<SceneObject>& object : stage.View->AllSceneObjects()) {
        const auto probe = GetComponentOfType<ReflectionProbeComponent>(*object);
        if (!probe) continue;
        ++count;
        const Float3 place = object->Transform().Position;
        expect(place);
        EXPECT_EQ(place + probe->BoundingBoxOffset(), Float3(row.Room / 2, 1250)) << "covers the same space";
      }
      EXPECT_EQ(count, 1);
    };
    expectProbes([&](const Float3& place) { EXPECT_EQ(place, Float3(row.Room / 2, 1250)); });

    RoomsMaker::AddBlock(stage.Room(), Distance3::FromMM(row.Block), Distance3::FromMM(row.Center), {}, {});
    stage.Updates->Mural().NotifyAdded(stage.Room().Murals[0]);
    stage.Frame();
    // The gap along one axis between a point and the block's nearer side, or 0 within its extent:
    // from 1300 to a block of 200 at 2000 it is 700 - 100 = 600.
    const auto reach = [](float from, float to, float size) { return std::max(std::abs(from - to) - size / 2, 0.0f); };
    expectProbes([&](const Float3& place) {
      const Float2 way(reach(place.X, row.Center.X, row.Block.X), reach(place.Y, row.Center.Y, row.Block.Y));
      EXPECT_GE(way.Length(), 250) << place.ToString();
      EXPECT_TRUE(BoundingBoxN<Float2>({100, 100}, row.Room - Float2(100, 100)).Contains(place.XY()))
          << place.ToString();
    });
  }
}

// Every object of this catalogue is a mirror.
struct MirrorCatalogue : SlowCatalogue {
  // Complete as soon as it is built: the constructor sets the result, so Start has nothing to do
  // and never calls back.
  struct Mirror : ResourceDownloaderBase<Ref<const IGeometry>> {
    Mirror() {
      const auto glass = New<Material>();
      glass->String.Set("preset", Settings::SanitaryMirrorMaterialPresetName);
      SetResult(New<MaterialObject>(MeshBuilder::BuildCuboid(600, 20, 800), glass));
    }
    void Start(std::function<void()>, ICatalogService::Failed) override {}
  };
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier&) override { return New<Mirror>(); }
};

TEST(View3D, SeesTheRoomFromWithinWhereverItsMirrorsAre) {
  // The corner at (-1129, 1099) juts into the room between the two mirrors. The point halfway
  // between them, about (-392, 1846), lies outside the walls, so a place averaged from the mirrors
  // would miss the room.
  const std::vector<Float2> corners{{-3806, -199}, {-2623, -1029}, {-2221, -456}, {-1125, -1226},
                                    {-33, 329},    {-1129, 1099},  {78, 2817},    {-1105, 3647}};
  const auto room = New<Room>(Distance::FromMM(2500));
  AddWalls(*room, corners, Outline::Closed);
  View3DStage stage(room, nullptr, New<MirrorCatalogue>());
  for (const Float2 place : {Float2(-511, 646), Float2(-274, 3046)}) {
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromMM(600, 20, 800);
    const auto mirror = New<RoomObject>(data);
    *mirror->Position = {Distance3::FromMM(Float3(place, 1500)), {}, data->Dimensions};
    room->Objects.push_back(mirror);
    stage.Updates->RoomObject().NotifyAdded(mirror);
  }
  stage.Frame();
  for (const Ref<SceneObject>& object : stage.View->AllSceneObjects()) {
    if (!GetComponentOfType<ReflectionProbeComponent>(*object)) continue;
    const Float2 place = object->Transform().Position.XY();
    EXPECT_TRUE(PolygonTools::ContainsPoint(corners, place)) << place.ToString();
  }
}

// The mirror's material names its probe by the id of a scene object, written as text. The probe
// found by that id must stand within 350 mm of the mirror; the room's centre, about 1800 mm away,
// would fail.
TEST(View3D, SeesTheRoomFromItsMirror) {
  View3DStage stage(RoomsMaker::MakeRectangle(), nullptr, New<MirrorCatalogue>());
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = Distance3::FromMM(600, 20, 800);
  const auto mirror = New<RoomObject>(data);
  const Float3 place(1000, 10, 1500);
  *mirror->Position = {Distance3::FromMM(place), {}, data->Dimensions};
  stage.Room().Objects.push_back(mirror);
  stage.Updates->RoomObject().NotifyAdded(mirror);
  stage.Frame();
  const std::string seen = GetComponentsInChildren<MaterialComponent>(*stage.View->FindBoundObject(*mirror))
                               .front()
                               ->Material()
                               ->String["reflection_sceneobject_id"];
  const auto objects = stage.View->AllSceneObjects();
  const auto probe = std::ranges::find(objects, seen, [](const auto& object) { return std::to_string(object->Id()); });
  ASSERT_NE(probe, objects.end());
  EXPECT_LT((*probe)->Transform().Position.DistanceTo(place), 350);
}

TEST(View3D, HidesWhatArrivesLateForAHiddenWall) {
  const auto catalogue = New<SlowCatalogue>();
  View3DStage stage(RoomsMaker::MakeRectangle(), nullptr, catalogue);
  const Ref<ConstructionFace> face = stage.Room().Walls[1]->FrontFace;
  const auto region = New<TiledSurfaceRegion>(face->Area, Geom2D::AffineTransform(), MakeSchema(300, 300),
                                              GroutFactory::GetDefaultGrout());
  face->AddRegion(region);
  // The region was added straight to the face, so the face is invalidated by hand to have the view
  // rebuild it.
  stage.Updates->ConstructionFace().NotifyInvalidated(face);
  stage.Camera().AssignFrom({Angle::FromDegrees(45), {2000, -5000, 1250}, Angle(), Angle::FromDegrees(180)});
  stage.Frame();
  const Ref<SceneObject> shown = stage.View->FindBoundObject(*region);
  ASSERT_EQ(shown->Children().size(), 1u);  // the joints

  // Delivers the material while the wall is hidden. The piece that this adds must take over the
  // hidden state and not appear as a visible one.
  catalogue->Finish();
  stage.Frame();
  const auto pieces = GetComponentsInChildren<GeometryRendererComponent>(*shown);
  ASSERT_EQ(pieces.size(), 2u);
  // Hidden pieces stay in the scene for their shadows, so they are told apart by their rendering
  // mode and not by their number.
  for (const auto& piece : pieces) EXPECT_EQ(piece->Mode(), GeometryRendererComponent::RenderingMode::ShadowsOnly);

  // A rebuilt face doesn't wait for the downloads that its old scene object had asked for.
  stage.Camera().SetLocation(Middle);
  stage.Updates->ConstructionFace().NotifyInvalidated(face);
  stage.Frame();
  // The test still holds the old object, so the new one can't have got the same address by reuse.
  EXPECT_FALSE(stage.View->FindBoundObject(*region) == shown);
  EXPECT_EQ(stage.View->FindBoundObject(*region)->Children().size(), 2u);
}

TEST(View3D, LaysAPictureFromItsStartPointAtItsSizeAndAngle) {
  const auto catalogue = New<SlowCatalogue>();
  View3DStage stage(RoomsMaker::MakeRectangle(), nullptr, catalogue);
  const Ref<ConstructionFace> face = stage.Room().Walls[1]->FrontFace;
  const auto material = New<SurfaceMaterial>();
  material->Metadata = New<SurfaceMaterial::MaterialMetadata>();
  const auto region = New<TexturedSurfaceRegion>(
      Area(1000, 1000, 800, 400), Geom2D::AffineTransform::CreateTransform(800, 400, 0, {1400, 1200}), material);
  region->WorldTextureSize = Distance2::FromMM(400, 200);
  face->AddRegion(region);
  // The picture measures 400 x 200 mm. Moving its start by (100, 50) moves it by a quarter each
  // way, so the coordinates at the fixed corner go from (0.5, 0.5) to (0.25, 0.75).
  const struct {
    Float2 Offset;
    float Degrees;
    Float2 AtFirstCorner;
  } Cases[] = {{{0, 0}, 0, {0.5f, 0.5f}}, {{100, 50}, 0, {0.25f, 0.75f}}, {{0, 0}, 90, {2, 1.5f}}};
  for (const auto& [offset, degrees, expected] : Cases) {
    region->StartingPointOffset = Distance2::FromMM(offset);
    region->TexturingAngle = Angle::FromDegrees(degrees);
    stage.Updates->ConstructionFace().NotifyInvalidated(face);
    stage.Frame();
    // A case may start no download, and then there is nothing to finish. The slot is emptied by
    // the exchange, so that a later case can't run the same closure again, when its downloader may
    // be gone.
    if (catalogue->Finish) std::exchange(catalogue->Finish, {})();
    stage.Frame();
    const TriangleMesh mesh =
        GetComponentsInChildren<GeometryFilterComponent>(*stage.View->FindBoundObject(*region)).back()->Mesh();
    // Finds the vertex nearest to the region's corner, measured in the face's own plane, so the
    // test doesn't depend on the order of the vertices.
    const auto corner = std::ranges::min_element(mesh.Points, {}, [&](const Float3& point) {
      return face->CoordinateSpace->Project(point).DistanceTo({1000, 1000});
    });
    ASSERT_NE(corner, mesh.Points.end());
    const Float2 found = mesh.TextureCoordinates[size_t(corner - mesh.Points.begin())];
    EXPECT_TRUE(found.EpsilonEquals(expected, 0.001f)) << found.ToString();
  }
}

}  // namespace
}  // namespace tessor
