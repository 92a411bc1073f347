// Compares frames in which figures walk or fight with the time that the navigation library alone needs to move the same
// crowd. Also compares drawing figures with drawing plain textures.
#include "../tests/loaded_tables.h"
#include "benchmark.h"
#include "engine/navigation.h"
#include "engine/puppet.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "engine/world/world_puppet.h"
#include "fighters.h"
#include "pictures.h"

#include <recastnavigation/DetourCrowd.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <array>
#include <cmath>

namespace {
// Returns where a walker starts and where it goes. Walkers come from both ends and meet in the middle.
std::pair<Vector3, Vector3> PathOf(int walker, int count)
{
    // Even walkers start at negative z and odd ones at positive z. Each pair shares a column, and
    // ten columns from -4.5 to 4.5 fill a row, so a row at both ends takes 20 walkers.
    const float side = walker % 2 ? 1.0f : -1.0f, column = static_cast<float>(walker / 2 % 10) - 4.5f;
    // Spreads the rows over 9 units, however many there are. 60 walkers make 3 rows that are 3
    // apart, and 240 make 12 rows that are 0.75 apart, so the last one still starts 2.75 from the
    // middle.
    const float row = static_cast<float>(walker / 20) * 9.0f / static_cast<float>((count + 19) / 20);
    // The target mirrors the start in both directions: walker 0 goes from (-4.5, -11) to (4.5,
    // 11), so paths cross diagonally.
    return {{column, 0, side * (11 - row)}, {-column, 0, -side * (11 - row)}};
}

// Creates walkers that cross a rectangular field, with the navigation library alone.
dtCrowd& MakeCrowd(int count)
{
    // Corners are counted in cells of 0.1, so 120 by 240 cells give the 12 by 24 field between
    // `low` and `high`. The first four numbers of `polygon` are indices of these corners.
    const unsigned short corners[]{0, 0, 0, 0, 0, 240, 120, 0, 240, 120, 0, 0}, polygon[]{0, 1, 2, 3, 0, 0, 0, 0};
    // Must not be 0, because the library's default filter ignores polygons without a flag, and no
    // walker would find its target.
    const unsigned short flags = 1;
    const unsigned char area = 0;
    dtNavMeshCreateParams field{};
    field.verts = corners;
    field.vertCount = 4;
    field.polys = polygon;
    field.polyFlags = &flags;
    field.polyAreas = &area;
    field.polyCount = 1;
    field.nvp = 4;
    const std::array<float, 3> low{-6, 0, -12}, high{6, 1, 12};
    std::copy(low.begin(), low.end(), field.bmin);
    std::copy(high.begin(), high.end(), field.bmax);
    field.walkableHeight = 2;
    field.cs = field.ch = 0.1f;
    unsigned char* data = nullptr;
    int length = 0;
    dtCreateNavMeshData(&field, &data, &length);
    dtNavMesh* mesh = dtAllocNavMesh();
    // With this flag the mesh owns `data` and frees it, so it must not be freed here.
    mesh->init(data, length, DT_TILE_FREE_DATA);
    dtCrowd& crowd = *dtAllocCrowd();
    // There is room for 512 walkers with a radius of up to 1.5. A larger crowd needs a larger
    // number here.
    crowd.init(512, 1.5f, mesh);
    for (int i = 0; i < count; ++i) {
        const auto [from, to] = PathOf(i, count);
        dtCrowdAgentParams walker{};
        walker.radius = 0.3f;
        walker.height = 2;
        walker.maxSpeed = 1;
        // High enough to reach full speed within one step: even 0.005 s allows a change of 50.
        walker.maxAcceleration = 1e4f;
        walker.collisionQueryRange = 2.5f;
        walker.pathOptimizationRange = 6;
        walker.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_SEPARATION;
        walker.separationWeight = 1;
        const int place = crowd.addAgent(&from.x, &walker);
        dtPolyRef nearest = 0;
        Vector3 target;
        const std::array<float, 3> reach{1, 4, 1};
        // Looks for ground up to 1 unit sideways and 4 units up or down. The move request needs
        // both results, the polygon and the point on it.
        crowd.getNavMeshQuery()->findNearestPoly(&to.x, reach.data(), crowd.getFilter(0), &nearest, &target.x);
        crowd.requestMoveTarget(place, nearest, &target.x);
    }
    return crowd;
}

// Gives both crowds the same starts, targets, speed and field. Nothing is reset between rounds:
// each one moves both crowds on by 0.005 s.
void CompareWalkers(int count)
{
    SceneObject::Create("Field").Add<NavigationMesh>().size = {12, 24};
    for (int i = 0; i < count; ++i) {
        const auto [from, to] = PathOf(i, count);
        SceneObject& body = SceneObject::Create("Walker");
        body.position = from;
        auto& agent = body.Add<NavigationAgent>();
        agent.speed = 1;
        agent.acceleration = 1e9f;
        agent.SetDestination(to);
    }
    dtCrowd& crowd = MakeCrowd(count);
    Compare(
        std::to_string(count) + " figures walking for a frame", 2, [] { FrameLoop::Step(0.005f); },
        [&] { crowd.update(0.005f, nullptr); });
}

// Measures a battle that never ends.
void CompareFighters(int count)
{
    AddManagers();
    InstallSettings();
    LoadAllTables();
    Scenes::LoadAdditively("Path_OuterWall");
    FrameLoop::Steps(2);
    // Halving the start positions brings both sides closer together, from 11 to 5.5 units from the
    // middle for the first row.
    for (int i = 0; i < count; ++i) AddFighter(i, PathOf(i, count).first * 0.5f);
    FrameLoop::Steps(100);
    dtCrowd& crowd = MakeCrowd(count);
    // Both sides advance 1.2 s in a round. The minimal crowd only walks, so fighting, animation
    // and the rest must fit into the time that walking takes once more.
    Compare(
        "60 frames of a battle with " + std::to_string(count), 2, [] { FrameLoop::Steps(60, 0.02f); },
        [&] {
            for (int frame = 0; frame < 60; ++frame) crowd.update(0.02f, nullptr);
        });
}
}

BENCHMARK(Fighters60)
{
    CompareFighters(60);
}
BENCHMARK(Fighters240)
{
    CompareFighters(240);
}

BENCHMARK(Walkers60)
{
    CompareWalkers(60);
}
BENCHMARK(Walkers240)
{
    CompareWalkers(240);
}

BENCHMARK(FieldDrawn)
{
    Screen::OpenHeadless(540, 960);
    Scenes::LoadAdditively("Path_OuterWall");
    FrameLoop::Steps(2);
    const char* const names[]{"Bram",  "Wren",      "Pip",        "Mosa",   "Skarr",
                              "Ghoul", "Nightwolf", "BoneArcher", "Raider", "Hexer"};
    std::vector<SceneObject*> bodies;
    for (int i = 0; i < 60; ++i) {
        // The ten names repeat, so there are six figures of each kind.
        SceneObject& body = Clone(*Resources::Template(std::string("World/Units/") + names[i % 10]));
        body.position = {static_cast<float>(i % 8) * 1.3f - 4.5f, 0, static_cast<float>(i / 8) * 2.5f - 9};
        bodies.push_back(&body);
    }
    DrawFrames(150); // until every pose is in the cache

    PlainTextures textures;
    for (const SceneObject* body : bodies) {
        // Turns field units into pixels, 40 across and 26 in depth. A larger z is further up, so
        // it is subtracted: x -4.5 and z -9 become 50 and 674.
        SDL_Rect place{static_cast<int>(body->position.x * 40) + 230, 440 - static_cast<int>(body->position.z * 26), 0,
                       0};
        // Takes the size of the figure's own picture, so that both sides copy equally large
        // textures.
        SDL_QueryTexture(body->GetBelow<Puppet>()->Draw(0.33f).texture, nullptr, nullptr, &place.w, &place.h);
        SDL_Texture* texture = textures.Make(place.w, place.h);
        textures.Add(texture, place);
        textures.Add(texture, {place.x, place.y + 30, place.w, place.h / 3}); // the shadow
    }
    // Measures a whole second, because not every figure changes its pose in each frame.
    Compare(
        "drawing a field of 60 figures for a second", 2, [] { DrawFrames(50); }, [&] { textures.DrawFrames(50); });
}
