/*
 * Checks that the solver finds one movement that brings points onto the targets that pull most,
 * and that a view applies such movements while a tool drags. The solver tests pass points and
 * weighted primitives through Snap and compare the resulting delta, or its absence. The random
 * tests go through Movements and work out by a formula of their own where the points end up. The
 * view tests send mouse events to a stage, and have to choose a tool before the first drag.
 */
#include "views/snapping/SnappingSolver2.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "math/primitives/LineExtensions.h"
#include "math/vectors/Float2Extensions.h"
#include "math/vectors/VectorExtensions.h"
#include "model/RandomOutlines.h"
#include "model/settings/Settings.h"
#include "views/ViewStage.h"
#include "views/constraints/Constraint.h"
#include "views/snapping/SnappingFactories.h"

namespace tessor {
namespace {

SnappingPrimitive LineThrough(Float2 point, Float2 direction, float weight = 1) {
  return LineSnappingPrimitive{{.Weight = weight}, LineN<Float2>(point, direction)};
}
SnappingPrimitive PointAt(Float2 point, float weight = 1) { return PointSnappingPrimitive{{.Weight = weight}, point}; }

std::optional<SnappingResult> Snap(const std::vector<Float2>& points, const std::vector<SnappingPrimitive>& targets,
                                   float distance = 100, const ISnapMovementProvider& movement = FreeMovementProvider(),
                                   const Ref<IConstraint>& constraint = EmptyConstraint::Instance()) {
  return SnappingSolver2::SnapPoints(points, movement, targets, *constraint, distance);
}

// NaN stands for a missing snap, since it fails a comparison with any expected number, where zero
// could pass for a real movement.
Float2 DeltaOf(const std::optional<SnappingResult>& result) { return result ? result->Delta : Float2(NAN, NAN); }

// The point starts at the origin, so a target's x is also the delta that reaches it. Weight 4 at
// 60 mm loses to weight 2.5 at 30 mm, while weight 3 at 25 mm beats weight 2 at 10 mm.
TEST(SnappingSolverTest, TakesTheTargetThatPullsMost) {
  const struct {
    const char* Name;
    float FirstX, FirstWeight, SecondX, SecondWeight, Chosen;
  } cases[]{
      {"the weight alone decides up to 30 mm", -10, 2, 25, 3, 25},
      {"farther ones pull less", -60, 4, 30, 2.5f, 30},
      {"the nearer of two equal ones", -20, 2, 15, 2, 15},
      {"what is too far away doesn't count", -10, 1, 101, 99, -10},
  };
  for (const auto& c : cases) {
    const auto result = Snap({{0, 0}}, {LineThrough({c.FirstX, 0}, Float2::UnitY(), c.FirstWeight),
                                        LineThrough({c.SecondX, 0}, Float2::UnitY(), c.SecondWeight)});
    EXPECT_TRUE(DeltaOf(result).EpsilonEquals({c.Chosen, 0}, 0.01f)) << c.Name;
  }
  EXPECT_FALSE(Snap({{0, 0}}, {LineThrough({101, 0}, Float2::UnitY())}));
  EXPECT_FALSE(Snap({}, {PointAt({0, 0})}));
}

// A move by -20 reaches one wall of weight 3. A move by 10 takes the corners to 10 and 1010, where
// two walls pull with 2 + 2 = 4, and so it wins.
TEST(SnappingSolverTest, TargetsReachedByOneMovementPullTogether) {
  // A box of 1000 mm whose two sides meet two walls that are as far apart.
  const auto result =
      Snap({{0, 0}, {1000, 0}}, {LineThrough({-20, 0}, Float2::UnitY(), 3), LineThrough({10, 0}, Float2::UnitY(), 2),
                                 LineThrough({1010, 0}, Float2::UnitY(), 2)});
  ASSERT_TRUE(result);
  EXPECT_TRUE(result->Delta.EpsilonEquals({10, 0}, 0.01f));
  EXPECT_EQ(result->SnappedPoints.size(), 2u);
}

// Rank comes before weight: a wall of weight 2 beats heavier joints and grid lines as long as it
// is near enough. Each axis may take its target from a different rank.
TEST(SnappingSolverTest, TheGridAndTilesGiveWayToWhatIsNear) {
  const auto gridLine = [](Float2 point, Float2 direction) {
    return LineSnappingPrimitive{{.Weight = 3, .Rank = SnappingRank::Grid}, LineN<Float2>(point, direction)};
  };
  const auto joint = [](Float2 point, Float2 direction) {
    return LineSnappingPrimitive{{.Weight = 5, .Rank = SnappingRank::Tiles}, LineN<Float2>(point, direction)};
  };
  const auto snapBeside = [&](std::vector<SnappingPrimitive> walls) {
    walls.insert(walls.end(), {gridLine({-5, 0}, Float2::UnitY()), gridLine({0, 45}, Float2::UnitX())});
    return DeltaOf(Snap({{0, 0}}, walls, 120));
  };
  const auto upright = [](float x) { return LineThrough({x, 0}, Float2::UnitY(), 2); };
  EXPECT_TRUE(snapBeside({upright(40)}).EpsilonEquals({40, 45}, 0.01f)) << "it says where along the wall";
  EXPECT_TRUE(snapBeside({upright(70)}).EpsilonEquals({-5, 45}, 0.01f)) << "the wall is too far";
  EXPECT_TRUE(snapBeside({upright(40), LineThrough({0, -50}, Float2::UnitX(), 2)}).EpsilonEquals({40, -50}, 0.01f));
  // The joint at x = 10 is nearer and heavier than the wall at 40, yet loses to it. The joint at y
  // = -58 beats the grid line at 45 although it is farther away.
  EXPECT_TRUE(snapBeside({upright(40), joint({10, 0}, Float2::UnitY()), joint({0, -58}, Float2::UnitX())})
                  .EpsilonEquals({40, -58}, 0.01f))
      << "joints come after the wall and before the grid";
}

// The edge runs from y = 0 to y = 1000 and competes with a heavier tile joint. It wins if a corner
// or a side comes beside it, with some tolerance at its ends: 40 mm past the end still counts, 60
// mm doesn't.
TEST(SnappingSolverTest, AnEdgePullsMostWhatComesBesideIt) {
  const auto snap = [](const std::vector<Float2>& points) {
    const LineSnappingPrimitive edge{{.Weight = 2}, LineN<Float2>({30, 0}, Float2::UnitY()), 1000.f};
    const LineSnappingPrimitive joint{{.Weight = 5, .Rank = SnappingRank::Tiles},
                                      LineN<Float2>({-10, 0}, Float2::UnitY())};
    return DeltaOf(Snap(points, {edge, joint}, 100)).X;
  };
  EXPECT_NEAR(snap({{0, 500}}), 30, 0.01f);
  EXPECT_NEAR(snap({{0, 1040}}), 30, 0.01f) << "near its end";
  EXPECT_NEAR(snap({{0, 1060}}), -10, 0.01f) << "only in line with it";
  EXPECT_NEAR(snap({{0, -300}, {0, 1300}}), 30, 0.01f) << "a side that reaches past both of its ends";
  // The corner at y = 1300 is in reach but past the end, and the one at y = 500 is 530 mm away
  // from the edge, so neither gives the edge its advantage.
  EXPECT_NEAR(snap({{0, 1300}, {-500, 500}}), -10, 0.01f) << "only another corner comes beside it";
}

TEST(SnappingSolverTest, AsksWhetherEachMovementIsAllowed) {
  const std::vector<SnappingPrimitive> corner{LineThrough({20, 0}, Float2::UnitY()),
                                              LineThrough({0, 20}, Float2::UnitX())};
  EXPECT_TRUE(DeltaOf(Snap({{0, 0}}, corner)).EpsilonEquals({20, 20}, 0.01f));

  // The move along x and the move along y are each allowed, but not both together.
  const auto isInPillar = [](Float2 delta) { return delta.X > 10 && delta.Y > 10; };
  const auto fast = New<LambdaConstraint>(isInPillar);
  EXPECT_TRUE(DeltaOf(Snap({{0, 0}}, corner, 100, FreeMovementProvider(), fast)).EpsilonEquals({20, 0}, 0.01f));
  const auto precise = New<LambdaConstraint>([](Float2) { return false; }, isInPillar);
  EXPECT_TRUE(DeltaOf(Snap({{0, 0}}, corner, 100, FreeMovementProvider(), precise)).EpsilonEquals({20, 0}, 0.01f));

  const auto nowhere = New<LambdaConstraint>([](Float2) { return true; });
  EXPECT_FALSE(Snap({{0, 0}}, corner, 100, FreeMovementProvider(), nowhere));
}

// Gives the new position of `point` when the pointer moves by `pointerDelta`.
using Mover = std::function<Float2(Float2 point, Float2 pointerDelta)>;

// Pairs the provider that the solver uses with a separate formula for where a delta takes a point,
// so that one checks the other. The delta is the pointer's, which differs from the point's own
// shift when rotating.
struct Movement {
  const char* Name;
  std::function<std::unique_ptr<ISnapMovementProvider>(Float2 center, Float2 pointer)> Provider;
  std::function<Mover(Float2 center, Float2 pointer)> Move;
};

const Movement Movements[]{
    {"free", [](Float2, Float2) { return std::make_unique<FreeMovementProvider>(); },
     [](Float2, Float2) { return [](Float2 point, Float2 delta) { return point + delta; }; }},
    {"along a line",
     [](Float2 center, Float2) { return std::make_unique<AlongLineMovementProvider>(center, Float2(3, 1)); },
     [](Float2, Float2) { return [](Float2 point, Float2 delta) { return point + delta; }; }},
    {"rotating",
     [](Float2 center, Float2 pointer) { return std::make_unique<RotatingMovementProvider>(center, pointer); },
     [](Float2 center, Float2 pointer) {
       return [=](Float2 point, Float2 delta) {
         return RotateAround(point, center, GetAngle(pointer + delta - center, pointer - center));
       };
     }},
};

// Random targets may leave a round without a snap. The test therefore demands more than 300 snaps
// in 500 rounds, or it could pass without having checked a single point.
TEST(SnappingSolverTest, EverySnappedPointReachesItsTarget) {
  std::mt19937 random(7);
  const auto between = [&](float min, float max) { return std::uniform_real_distribution(min, max)(random); };
  for (const Movement& movement : Movements) {
    int snaps = 0, combined = 0;
    for (int round = 0; round < 500; ++round) {
      // A turned box some metres from the origin, and slanted lines and points around its corners.
      const Float2 center(between(-9000, 9000), between(-9000, 9000));
      const Float2 pointer = center + Float2(between(300, 500), between(-200, 200));
      const std::vector<Float2> box =
          RotateAround(std::vector{center + Float2(-400, -300), center + Float2(400, -300), center + Float2(400, 300)},
                       center, between(0, 6));
      std::vector<SnappingPrimitive> targets;
      for (const Float2 corner : box) {
        // At most 60 mm off along each axis, thus less than 85 mm from the corner and within the
        // reach of 100.
        const Float2 near = corner + Float2(between(-60, 60), between(-60, 60));
        const Float2 direction = Float2::FromPolarCoordinates(Angle::FromDegrees(between(0, 360)), 1);
        // Sliding the starting point along the line's own direction leaves the line where it is,
        // so the result must not depend on that point.
        targets.push_back(LineThrough(near + direction * between(-5000, 5000), direction, between(1, 5)));
        if (round % 3 == 0) targets.push_back(PointAt(near, between(1, 5)));
      }
      const auto provider = movement.Provider(center, pointer);
      const auto result = Snap(box, targets, 100, *provider);
      if (!result) continue;
      ++snaps;
      if (result->SnappedPoints.size() > 1) ++combined;
      const Mover move = movement.Move(center, pointer);
      for (const SnappedPoint& snapped : result->SnappedPoints) {
        const Float2 moved = move(snapped.Point, result->Delta);
        EXPECT_LT(NearestPointFinder::FindNearestPoint(*snapped.Primitive, moved).DistanceTo(moved), 0.05f)
            << movement.Name;
      }
    }
    EXPECT_GT(snaps, 300) << movement.Name;
    // Only a free movement has two degrees of freedom and can meet two slanted lines at once. With
    // one degree, meeting a second target would be a coincidence.
    if (&movement == &Movements[0]) {
      EXPECT_GT(combined, 300);
    }
  }
}

// The corners of a box near some corners of a room.
TEST(SnappingSolverTest, MovingTheWholeSceneChangesNothing) {
  RandomOutlines random(8);
  for (int round = 0; round < 200; ++round) {
    const std::vector<Float2> room = random.Next();
    const Float2 corner = room[random.Below(room.size())] + random.Within(80), side = random.Within(600);
    const unsigned seed = round;
    const auto snap = [&](const Movement& movement, Float2 shift) {
      // Starts again from the same seed in each call, so that the shifted and the unshifted room
      // get equal weights.
      RandomOutlines weights(seed);
      std::vector<SnappingPrimitive> walls;
      for (size_t i = 0; i < room.size(); ++i)
        walls.push_back(LineThrough(room[i] + shift, room[(i + 1) % room.size()] - room[i], weights.Between(1, 5)));
      const Float2 first = corner + shift, center = first + (side + side.CwOrt()) / 2;
      const auto result =
          Snap({first, first + side, first + side.CwOrt()}, walls, 100, *movement.Provider(center, first));
      // A finite value far beyond the reach: two misses count as equal, which NaN would prevent,
      // while a miss differs from a snap.
      return result ? result->Delta : Float2(999, 999);
    };
    const Float2 shift = random.Within(5000);
    for (const Movement& movement : Movements)
      EXPECT_TRUE(snap(movement, shift).EpsilonEquals(snap(movement, {}), 0.1f))
          << movement.Name << ", round " << round;
  }
}

TEST(SnappingSolverTest, ATurnThatBringsSeveralPointsToTheirTargetsIsFound) {
  // Each corner of a box shall reach a line of its own, all by the same turn of 3 degrees.
  const Float2 center(4000, 3000), pointer = center + Float2(500, 0);
  const std::vector<Float2> box{center + Float2(-400, -300), center + Float2(400, -300), center + Float2(400, 300)};
  const std::vector<Float2> directions{{1, 2}, {-3, 1}, {1, -1}};
  std::vector<SnappingPrimitive> targets;
  // Each line passes through a corner that is already turned by 3 degrees, so this turn solves all
  // three at once. The corners lie 500 mm from the center and move by about 26 mm, which is well
  // within reach.
  for (std::size_t i = 0; i < box.size(); ++i)
    targets.push_back(LineThrough(RotateAround(box[i], center, Angle::FromDegrees(3)), directions[i]));

  const auto result = Snap(box, targets, 100, RotatingMovementProvider(center, pointer));
  ASSERT_TRUE(result);
  EXPECT_EQ(result->SnappedPoints.size(), 3u);
  EXPECT_NEAR(GetAngle(pointer + result->Delta - center, pointer - center).ToDegrees(), 3, 0.001);
}

// The line at height 10 touches the circle and must give one point, not the same one twice. At
// height 6 the crossings lie at x = 8 and x = -8, since 36 + 64 = 100.
TEST(SnappingPrimitiveTest, MeetsCirclesInNoneOneOrTwoPoints) {
  const auto crossings = [](float y) {
    return CircleIntersector::FindIntersection(Float2(0, 0), 10, LineThrough({-50, y}, Float2::UnitX()));
  };
  EXPECT_EQ(crossings(11).size(), 0u);
  ASSERT_EQ(crossings(10).size(), 1u);
  EXPECT_TRUE(crossings(10)[0].EpsilonEquals({0, 10}, 0.001f));
  ASSERT_EQ(crossings(6).size(), 2u);
  for (const Float2 crossing : crossings(6)) EXPECT_NEAR(crossing.Length(), 10, 0.001);
}

// The constraints a, b and c behave alike, so only their identity shows that the nested tree was
// flattened in order. A composite left with one child becomes that child, and one left with none
// becomes the shared empty constraint.
TEST(ConstraintTest, OptimisingKeepsTheOrderAndDropsWhatForbidsNothing) {
  const auto forbidding = [] { return New<LambdaConstraint>([](Float2) { return true; }); };
  const auto compose = [](std::vector<Ref<IConstraint>> children) {
    return New<CompositeConstraint>(std::move(children));
  };
  const Ref<IConstraint> a = forbidding(), b = forbidding(), c = forbidding();
  const Ref<IConstraint> empty = EmptyConstraint::Instance();

  const auto flat = As<CompositeConstraint>(
      ConstraintsExtensions::OptimizeConstraint(compose({a, compose({b, empty, compose({c})})})));
  ASSERT_TRUE(flat);
  EXPECT_EQ(flat->Children, (std::vector{a, b, c}));
  EXPECT_EQ(ConstraintsExtensions::OptimizeConstraint(compose({empty, a})), a);
  EXPECT_EQ(ConstraintsExtensions::OptimizeConstraint(compose({empty, compose({empty})})), empty);
}

// A tool that drags the pointer's place.
struct DragTool : ToolBehavior2D {
  DragTool() {
    Snap = true;
    RegisterSnapping(GridSnappingFactory());
  }
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override {
    return {pointer.World2DPosition};
  }
  void OnMouseMove(const ToolMouseEvent& e) override { Position = e.World2DPosition().ToMM(); }
  Float2 Position;
};

struct ViewSnappingTest : testing::Test {
  Float2 Drag(Float2 pixel) {
    Stage.View->OnMouseMove(Stage.MouseAt(pixel));
    return Tool->Position;
  }
  void Choose() {
    Tool = New<DragTool>();
    Stage.View->ReplaceBehaviors({Tool});
    Stage.Frame();
  }
  long FeedbackLines() const {
    return std::ranges::count_if(Stage.View->VisibleShapes(), [](const auto& shape) {
      return bool(shape->Tags.template FindTagOfType<SnappingFeedbackTag>());
    });
  }

  ViewStage Stage;
  // Refers into Stage and so must be declared after it, as members are initialised in the order of
  // their declaration.
  ToolManager2D& Tools = Stage.View->ToolManager();
  Ref<DragTool> Tool;
};

// A pixel covers 10 mm here, so (13.2, 27.1) is the place (132, 271), which snaps to (100, 300).
// Releasing the button must remove the feedback, and the tool's own Snap flag must win over the
// global state.
TEST_F(ViewSnappingTest, ADraggedPointSnapsToTheGridAndShowsIt) {
  Tools.GlobalSnappingState = true;
  Choose();
  EXPECT_TRUE(Drag({13.2f, 27.1f}).EpsilonEquals({100, 300}, 0.01f));
  EXPECT_EQ(FeedbackLines(), 2);
  Stage.View->OnMouseUp(Stage.MouseAt({13.2f, 27.1f}));
  EXPECT_EQ(FeedbackLines(), 0);

  Tool->Snap = false;
  EXPECT_TRUE(Drag({13.2f, 27.1f}).EpsilonEquals({132, 271}, 0.01f));
}

TEST_F(ViewSnappingTest, NewToolsFollowTheUsersChoice) {
  Choose();
  EXPECT_TRUE(Drag({13.2f, 27.1f}).EpsilonEquals({132, 271}, 0.01f)) << "snapping is off altogether";
  ToolExtensions::EnableAllSnappings(Tools);
  EXPECT_TRUE(Drag({13.2f, 27.1f}).EpsilonEquals({100, 300}, 0.01f));

  Tools.SnappingStates[Settings::GridSnappingName] = false;
  Choose();
  EXPECT_TRUE(Drag({13.2f, 27.1f}).EpsilonEquals({132, 271}, 0.01f)) << "the grid's switch is off";
  // A kind of snapping that is switched off still keeps its switch in the list.
  EXPECT_EQ(Tools.GetSnappingSwitches().size(), 1u);
}

}  // namespace
}  // namespace tessor
