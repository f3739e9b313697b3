// A bathroom of the planner as the platform layer draws it.
#include "frontend/scene3d/Creator3D.h"

#include <gtest/gtest.h>

#include "Picture.h"
#include "catalogue/resources/IResourceFetcher.h"
#include "commands/elements/ApertureCommands.h"
#include "engine/Stage.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SceneDrawing.h"
#include "frontend/drawing/CoreTexture.h"
#include "geometry/MeshBuilder.h"
#include "geometry/RenderGeometry.h"
#include "model/AddWalls.h"
#include "model/catalogue/CatalogItems.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/products/ApertureElements.h"
#include "model/products/ConstructiveAperture.h"
#include "model/products/SurfaceMaterial.h"
#include "model/room/RoomsMaker.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/3d/View3DStage.h"
#include "views/3d/ViewpointHelper.h"

namespace tessor {
namespace {

// A texture with the letter F, which looks different however it is turned or mirrored. Rows are given from the top.
Ref<engine::Texture> DrawLetter() {
  static constexpr const char* Rows[] = {"        ", " #####  ", " #      ", " ###    ",
                                         " #      ", " #      ", " #      ", "        "};
  constexpr int side = 64, cell = side / 8;
  const auto picture = New<engine::Texture>(side, side);
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      // Texture rows count from the bottom, so the row is reversed. For x = 12 and y = 20, the
      // cell is column 1 of Rows[7 - 2], which belongs to the stem of the letter.
      const bool isLetter = Rows[7 - y / cell][x / cell] == '#';
      picture->Edit()[std::size_t(y * side + x)] =
          isLetter ? engine::Pixel{40, 70, 120, 255} : engine::Pixel{226, 234, 236, 255};
    }
  return picture;
}

// A download that is finished from the beginning: the result is set in the constructor, and Start
// neither does anything nor reports completion. The pictures thus need no waiting for resources.
template <class T>
struct ReadyDownload : ResourceDownloaderBase<T> {
  explicit ReadyDownload(T result) { this->SetResult(std::move(result)); }
  void Start(std::function<void()>, ICatalogService::Failed) override {}
};

// Tiles with the letter, dark polished stone, and a mirror.
struct SmallCatalogue : IResourceFetcher {
  std::string BackendServiceUrl() const override { return {}; }
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier&) override {
    // Whatever geometry is asked for, the answer is a square of 1000 × 1000 centred on the origin.
    // It lies at y = 10, the front of an object 20 deep, as AddMirror makes it.
    const auto glass = New<Material>();
    glass->String.Set("preset", Settings::SanitaryMirrorMaterialPresetName);
    return New<ReadyDownload<Ref<const IGeometry>>>(New<MaterialObject>(
        MeshBuilder::MakeQuadrilateral({-500, 10, -500}, {-500, 10, 500}, {500, 10, 500}, {500, 10, -500}), glass));
  }
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override {
    return New<ReadyDownload<Ref<ITexture>>>(New<CoreTexture>(DrawLetter(), true));
  }
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier&) override { return {}; }
  Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier&) override {
    const auto tile = New<Material>();
    // The tile names its texture only by a descriptor, which leads to a second request, answered
    // by FetchTexture with the letter.
    tile->Texture.Set("diffuse", New<SaniTextureDescriptor>("letter"));
    return New<ReadyDownload<Ref<const Material>>>(tile);
  }
  Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier&) override {
    const auto stone = New<Material>();
    stone->Color.Set("diffuse", {0.25f, 0.26f, 0.28f, 1});
    // Reflectivity and gloss give the stone the shine that the test with the block looks for.
    stone->Float.Set("reflectivity", 0.3f);
    stone->Float.Set("glossiness", 0.7f);
    return New<ReadyDownload<Ref<const Material>>>(stone);
  }
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier&) override { return {}; }
};

Ref<const Material> Preset(const std::string& name) {
  const auto material = New<Material>();
  material->Boolean.Set("core_material", true);
  material->String.Set("preset", name);
  return material;
}

// A frame with a leaf of one pane.
Ref<const ConstructiveAperture> MakeConstruction(const std::string& leafMaterial, bool hasBottom) {
  // Serves for both the door and the window. The leaf is a glass element in either case, and its
  // material alone makes it wood or glass. Without a bottom frame, the door is open down to the
  // floor.
  const auto metadata = New<ConstructiveAperture::ApertureMetadata>("leaf", MultilingualStringContainer());
  const auto aperture = New<ConstructiveAperture>();
  aperture->Metadata = metadata;
  aperture->BaseScale = Distance3::FromMM(900, 150, 2000);
  const auto frame = New<DoubleSideFrameElement>();
  frame->Profile = IndexedShape::FromShape(Area(0, 0, 80, 60));
  frame->FrameWidthAbs = Distance::FromMM(60);
  frame->FrameThicknessAbs = Distance::FromMM(80);
  frame->BottomFrame = hasBottom;
  frame->InnerMaterial = Preset("WHITE");
  frame->Layout.WidthRel = frame->Layout.HeightRel = 100;
  const auto leaf = New<GlassElement>();
  leaf->GlassNumber = 1;
  leaf->GlassThickness = leaf->Thickness = Distance::FromMM(30);
  leaf->Material = Preset(leafMaterial);
  leaf->Layout.EdgeShiftAll = Distance::FromMM(50);
  leaf->Layout.WidthRel = leaf->Layout.HeightRel = 100;
  leaf->Layout.ShiftNormalAbs = Distance::FromMM(-60);
  aperture->Elements = {frame, leaf};
  return aperture;
}

class Bathroom : public testing::Test {
 protected:
  // Fills the room before the scene is made: tiles first, then the openings and the mirror, and a
  // frame to let the view take them in. The camera and the creator that turns the view into scene
  // objects come afterwards.
  Bathroom() {
    const auto& walls = _room.Room().Walls;
    for (const Ref<Wall>& wall : {walls[0], walls[5], walls[2]}) Tile(*wall->FrontFace);
    Tile(*walls[1]->BackFace);
    Tile(*_room.Room().Floor->Face);
    Tile(*_room.Room().Ceiling->Face);
    AddAperture(walls[4], {900, 2000}, 500, 0, MakeConstruction("WOOD", false));
    AddAperture(walls[5], {1200, 1000}, 700, 1000, MakeConstruction("GLASS", true));
    // The mirror is 20 deep, so with its centre at 15 its back lies 5 before the room's edge at y
    // = 0, and its glass at 15 + 10 = 25.
    AddMirror({1500, 15, 1500});
    _room.Frame();

    engine::SceneObject& scene = _stage.Application().Scene();
    _eye = &scene.AddChild("Eye").Add<engine::Camera>();
    _eye->Clear = engine::Camera::Clearing::Sky;
    _eye->Background = {0.80f, 0.87f, 0.93f, 1};
    _eye->Layers = ~0x1A00u;
    _eye->Target = New<engine::RenderTexture>(600, 400);
    _eye->SetActive(false);  // renders only when Render is called
    // The view has the same size as the camera's target, so a pixel of the pointer is also a pixel
    // of the picture.
    _room.View->SetPixelSize({600, 400});
    scene.AddChild("Room", [&](engine::SceneObject& object) {
      auto& creator = object.Add<Creator3D>();
      creator.View = _room.View;
      creator.MainCamera = _eye;
    });
  }

  void Tile(ConstructionFace& face) {
    const auto grout = New<Grout>(Grout{{}, {0.55f, 0.55f, 0.52f, 1}});
    face.AddRegion(New<TiledSurfaceRegion>(face.Area, Geom2D::AffineTransform(), MakeSchema(298, 298, 4), grout));
    // The region is added to the face directly, without a command, so the change has to be
    // reported by hand for the view to rebuild the face.
    _room.Updates->ConstructionFace().NotifyInvalidated(RefTo(face));
  }

  void AddAperture(const Ref<Wall>& wall, Float2 size, float along, float height,
                   const Ref<const ConstructiveAperture>& construction) {
    // Heights are given from the floor, but the wall's plane counts down from the top, with 2500
    // being the height from MakeRoom. The door starts at 2500 - 0 - 2000 = 500 and the window at
    // 2500 - 1000 - 1000 = 500, so their upper edges are level.
    const CoordinateSpace2d plane = *wall->FrontFace->CoordinateSpace;
    const CoordinateSpace2d space(plane.ToGlobalSpace(Float2(along, 2500 - height - size.Y)), plane.DirectionY,
                                  plane.DirectionX);
    _room.Do(New<CreateApertureCommand>(_room.Room(), Distance3::FromMM(size.X, 150, size.Y), construction, space, wall,
                                        *wall->FrontFace));
  }

  void AddMirror(const Float3& center) {
    const auto metadata = New<RoomObjectData::SaniMetadata>();
    const auto data = New<RoomObjectData>();
    data->Dimensions = Distance3::FromMM(1000, 20, 1000);
    data->Metadata = metadata;
    const auto mirror = New<RoomObject>(data);
    *mirror->Position = {Distance3::FromMM(center), Angle(), data->Dimensions};
    _room.Room().Objects.push_back(mirror);
    _room.Updates->RoomObject().NotifyAdded(mirror);
  }

  void Look(const Viewpoint& from) { _room.Camera().AssignFrom(from); }
  // Takes pan before tilt, whereas Viewpoint takes tilt before pan; the order is changed here. A
  // positive tilt looks down.
  void Look(const Float3& from, float pan, float tilt, float fieldOfView = 60) {
    Look({Angle::FromDegrees(fieldOfView), from, Angle::FromDegrees(tilt), Angle::FromDegrees(pan)});
  }

  // Mirrors are drawn over several frames, so a test that shows one calls this after its last
  // change and before Picture. The first frame passes the changes on to the scene, and the loop
  // then runs at least one engine frame and goes on until the drawing has no work left.
  void LetTheMirrorLook() {
    _room.Frame();
    do {
      _stage.Frames();
    } while (engine::SceneDrawing::Current().IsBusy());
  }

  Ref<engine::Texture> Picture() {
    _room.Frame();
    _room.Frame();  // a camera move is reported one frame later
    // The camera is inactive and would otherwise leave the target as it was.
    _eye->Render();
    return _eye->Target->Read();
  }

  static Ref<Room> MakeRoom() {
    const Ref<Room> room = New<Room>(Distance::FromMM(2500));
    // An L shape: 4000 × 4000 with one quarter of 2000 × 2000 missing, and the inner corner at
    // (2000, 2000). The constructor picks walls by index, so the order of these points matters.
    AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 2000}, {2000, 2000}, {2000, 4000}, {0, 4000}}, Outline::Closed);
    return room;
  }

  // The engine's stage is declared first, so it exists before the room's view is built and is
  // destroyed after it.
  engine::Stage _stage{{}, engine::Stage::Windowed(320, 200)};
  View3DStage _room{MakeRoom(), nullptr, New<SmallCatalogue>()};
  engine::Camera* _eye = nullptr;
};

// The mirror shows its letters reversed.
TEST_F(Bathroom, FromWithin) {
  Look({3500, 1000, 1600}, -100, 5, 75);
  LetTheMirrorLook();
  ExpectPicture("room-within.png", *Picture());
}

// A marker at the point that the pointer hits is drawn under the pointer.
TEST_F(Bathroom, IsDrawnWhereItIsHit) {
  Look({3500, 1000, 1600}, -100, 5, 75);
  // This picture is not looked at. It lets the camera move take effect before the first hit test
  // uses it.
  Picture();
  engine::SceneObject& marker = _stage.Application().Scene().AddChild("Marker", [](engine::SceneObject& object) {
    auto& renderer = object.Add<engine::MeshRenderer>();
    renderer.Mesh = New<engine::Mesh>();
    // Six points on the axes form three squares that cross at the centre, so the marker has some
    // area from any direction. It is symmetrical, so the mean of its pixels lies close to its
    // centre.
    renderer.Mesh->Points = {{-0.6f, 0, 0}, {0.6f, 0, 0}, {0, -0.6f, 0}, {0, 0.6f, 0}, {0, 0, -0.6f}, {0, 0, 0.6f}};
    renderer.Mesh->Indices = {0, 2, 1, 0, 1, 3, 2, 4, 3, 2, 3, 5, 0, 4, 1, 0, 1, 5};
    renderer.Material = New<engine::Material>(engine::Material{"Unlit/Color Overlay", {1, 0, 1, 1}});
    renderer.Draws = true;
  });
  for (const Float2& pixel : {Float2(100, 300), Float2(300, 200), Float2(420, 60), Float2(560, 350)}) {
    // The hit is in the planner's coordinates and is converted to those of the scene for the
    // marker. Each pixel must hit something, as the first result is read without a check.
    _room.View->UpdateHitTest(_room.View->CalculateWorldPosition(pixel));
    marker.Position = ConvertCoordinateSystemWithScaling(_room.View->HitTestResults3D.front().IntersectionPoint);
    const Ref<engine::Texture> picture = Picture();
    Float2 sum;
    float count = 0;
    for (int y = 0; y < picture->Height(); ++y) {
      for (int x = 0; x < picture->Width(); ++x) {
        // The marker is unlit, so its colour arrives unchanged and can be compared exactly.
        if (picture->At(x, y) != Float4(1, 0, 1, 1)) continue;
        // The centre of a pixel lies half a pixel from its edges. Picture rows count from the
        // bottom and the pointer from the top, so in a picture 400 high, row 99 becomes 400 - 99 -
        // 0.5 = 300.5.
        sum = sum + Float2(float(x) + 0.5f, float(picture->Height() - y) - 0.5f);
        ++count;
      }
    }
    EXPECT_TRUE((sum / count).EpsilonEquals(pixel, 1)) << (sum / count).ToString();
  }
}

// The grout has slightly more red than blue, 0.55 against 0.52, whereas both colours of the tiles
// have more blue than red.
bool IsGrout(const engine::Pixel& pixel) { return pixel.R > pixel.B; }

TEST_F(Bathroom, KeepsTilesBeforeTheirJointsFromAfar) {
  // The line of sight descends at 45 degrees from a height of 70000 and meets the floor at y =
  // 1000, about 99 m away. Depth values of tiles and joints are nearly equal at that distance.
  Look({1000, 71000, 70000}, 0, 45, 0.5f);
  const Ref<engine::Texture> picture = Picture();
  // Joints of 4 between tiles of 298 make up about 2.6 % of a surface, so a limit of 5 % leaves
  // room for edges but not for joints that show through.
  EXPECT_LT(std::ranges::count_if(picture->Pixels(), IsGrout), std::ssize(picture->Pixels()) / 20);
}

TEST_F(Bathroom, DoesNotLookThroughATileOnWhichTheCameraLies) {
  for (const float tilt : {65.0f, 90.0f}) {
    // The camera has height 0, exactly in the plane of the floor, and looks steeply down, the
    // second time straight down.
    Look({1000, 1000, 0}, 0, tilt);
    EXPECT_EQ(std::ranges::count_if(Picture()->Pixels(), IsGrout), 0) << tilt;
  }
}

TEST_F(Bathroom, TowardsTheDoor) {
  Look({1300, 600, 1600}, 180, 10, 70);
  ExpectPicture("room-door.png", *Picture());
}

// The mirror shows the block in the middle of the room, and the floor shines alike on both sides of the inner corner.
TEST_F(Bathroom, WithABlockOnPolishedStone) {
  const Ref<ConstructionFace> floor = _room.Room().Floor->Face;
  const auto stone = New<SurfaceMaterial>();
  stone->Metadata = New<SurfaceMaterial::MaterialMetadata>();
  // The stone covers the whole floor, which the constructor has already tiled.
  floor->AddRegion(New<TexturedSurfaceRegion>(floor->Area, Geom2D::AffineTransform(), stone));
  _room.Updates->ConstructionFace().NotifyInvalidated(floor);
  // The centre lies at 600, half the block's height of 1200, so it stands on the floor. It is
  // added without a command and has to be reported as well.
  RoomsMaker::AddBlock(_room.Room(), Distance3::FromMM(400, 400, 1200), Distance3::FromMM(1000, 2200, 600), {}, {});
  _room.Updates->Mural().NotifyAdded(_room.Room().Murals[0]);
  Look({3200, 7000, 5000}, -12, 37, 40);
  LetTheMirrorLook();
  ExpectPicture("room-stone.png", *Picture());
}

// No joint shows through its tiles.
TEST_F(Bathroom, FromAfarOnTheGround) {
  // From 34 m away at floor level, the slightly upward view through a narrow angle of 8 degrees
  // sees the tiles from a great distance.
  Look({2000, 34000, 0}, 0, -2, 8);
  ExpectPicture("room-afar.png", *Picture());
}

TEST_F(Bathroom, FromAbove) {
  Look({6500, 7000, 5500}, -35, 35, 45);
  LetTheMirrorLook();
  ExpectPicture("room-above.png", *Picture());
}

}  // namespace
}  // namespace tessor
