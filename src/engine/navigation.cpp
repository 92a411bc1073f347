#include "engine/navigation.h"

#include "engine/box_collider.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/timeline.h"

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourCrowd.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <array>
#include <cmath>

DEFINE_CLASS(NavigationMesh)
DEFINE_CLASS(NavigationBody)
DEFINE_CLASS(NavigationObstacle)
DEFINE_CLASS(NavigationAgent)

static constexpr int mostBodies = 512;
static constexpr float widestRadius = 1.5f;
static constexpr float bodyRadius = 0.3f; // metres; holes in the mesh reach this far beyond their obstacles
static constexpr unsigned char walkingFlags =
    DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_SEPARATION;

// --- the mesh

namespace {
template <auto release>
struct Release {
    void operator()(auto* thing) const { release(thing); }
};
using Field = std::unique_ptr<rcHeightfield, Release<rcFreeHeightField>>;
using Compact = std::unique_ptr<rcCompactHeightfield, Release<rcFreeCompactHeightfield>>;
using Contours = std::unique_ptr<rcContourSet, Release<rcFreeContourSet>>;
using Polygons = std::unique_ptr<rcPolyMesh, Release<rcFreePolyMesh>>;
using Mesh = std::unique_ptr<dtNavMesh, Release<dtFreeNavMesh>>;
using CrowdHandle = std::unique_ptr<dtCrowd, Release<dtFreeCrowd>>;

struct Hole {
    Vector3 low, high;
};

// Returns `nullptr` if there is no room to walk.
Mesh BuildMesh(Vector3 center, Vector2 size, const std::vector<Hole>& holes)
{
    static constexpr float cell = 0.1f, cellHeight = 0.1f;
    static constexpr int walkable = 1;
    const float low[3]{center.x - size.x / 2, center.y - 1, center.z - size.y / 2};
    const float high[3]{center.x + size.x / 2, center.y + 1, center.z + size.y / 2};
    const float ground[4 * 3]{low[0],  center.y, low[2],  high[0], center.y, low[2],
                              high[0], center.y, high[2], low[0],  center.y, high[2]};
    const int triangles[2 * 3]{0, 2, 1, 0, 3, 2};
    const unsigned char areas[2]{RC_WALKABLE_AREA, RC_WALKABLE_AREA};

    rcContext context(false);
    int width = 0, depth = 0;
    rcCalcGridSize(low, high, cell, &width, &depth);
    Field field(rcAllocHeightfield());
    Compact compact(rcAllocCompactHeightfield());
    Contours contours(rcAllocContourSet());
    Polygons polygons(rcAllocPolyMesh());
    if (!rcCreateHeightfield(&context, *field, width, depth, low, high, cell, cellHeight) ||
        !rcRasterizeTriangles(&context, ground, 4, triangles, areas, 2, *field, 1) ||
        !rcBuildCompactHeightfield(&context, 10, 4, *field, *compact))
        return nullptr;
    for (const Hole& hole : holes) rcMarkBoxArea(&context, &hole.low.x, &hole.high.x, RC_NULL_AREA, *compact);
    if (!rcBuildDistanceField(&context, *compact) || !rcBuildRegions(&context, *compact, 0, 8, 20) ||
        !rcBuildContours(&context, *compact, 1.3f, 0, *contours) ||
        !rcBuildPolyMesh(&context, *contours, 6, *polygons) || polygons->npolys == 0)
        return nullptr;
    std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(walkable));

    dtNavMeshCreateParams parameters{};
    parameters.verts = polygons->verts;
    parameters.vertCount = polygons->nverts;
    parameters.polys = polygons->polys;
    parameters.polyAreas = polygons->areas;
    parameters.polyFlags = polygons->flags;
    parameters.polyCount = polygons->npolys;
    parameters.nvp = polygons->nvp;
    parameters.walkableHeight = 2;
    parameters.walkableRadius = bodyRadius;
    parameters.walkableClimb = 0.4f;
    std::copy_n(polygons->bmin, 3, parameters.bmin);
    std::copy_n(polygons->bmax, 3, parameters.bmax);
    parameters.cs = cell;
    parameters.ch = cellHeight;
    parameters.buildBvTree = true;
    unsigned char* data = nullptr;
    int length = 0;
    if (!dtCreateNavMeshData(&parameters, &data, &length)) return nullptr;
    Mesh mesh(dtAllocNavMesh());
    if (dtStatusFailed(mesh->init(data, length, DT_TILE_FREE_DATA))) {
        dtFree(data);
        return nullptr;
    }
    return mesh;
}
}

struct NavigationMesh::Crowd {
    Mesh mesh;
    CrowdHandle crowd;
    bool isUnused = true; // becomes false when the first body joins

    // Replaces the crowd by a new, empty one. An old crowd remembers bodies that have left it, so a repeated battle
    // would take another course.
    bool Reset()
    {
        crowd.reset(dtAllocCrowd());
        isUnused = true;
        return crowd->init(mostBodies, widestRadius, mesh.get());
    }

    // Finds the nearest walkable place. Returns false if there is none within this many metres.
    bool FindNearest(Vector3 point, float reach, dtPolyRef& polygon, Vector3& nearest) const
    {
        const std::array<float, 3> box{reach, 4, reach};
        return dtStatusSucceed(crowd->getNavMeshQuery()->findNearestPoly(&point.x, box.data(), crowd->getFilter(0),
                                                                         &polygon, &nearest.x)) &&
               polygon;
    }

    struct Participant {
        NavigationBody* body;
        NavigationAgent* agent; // the same as `body` if it is walking, or else `nullptr`
        Vector3 position;       // before this frame
        float scale;            // the speed of its Timeline
    };
    void Join(NavigationBody& body, Vector3 position);
    Participant Prepare(NavigationBody& body, Vector3 position) const;
    void Relocate(dtCrowdAgent& walker, Vector3 position) const;
    bool RequestMove(NavigationAgent& agent, int place, Vector3 position, float speed) const;
    void MoveAgent(NavigationAgent& agent, dtCrowdAgent& walker, Vector3 position, float seconds) const;
    void MoveAside(NavigationBody& body, dtCrowdAgent& walker, Vector3 position, float seconds) const;
};

NavigationMesh::NavigationMesh() = default;
NavigationMesh::~NavigationMesh() = default;

void NavigationMesh::OnWake()
{
    std::vector<Hole> holes;
    const Vector3 margin{bodyRadius, 0, bodyRadius};
    for (const BoxCollider* box : object().GetAllBelow<BoxCollider>()) {
        if (box->object().layer != "Obstacle") continue;
        const Bounds bounds = box->WorldBounds();
        holes.push_back({bounds.center - bounds.extents - margin, bounds.center + bounds.extents + margin});
    }
    auto built = std::make_unique<Crowd>();
    built->mesh = BuildMesh(object().WorldPosition(), size, holes);
    if (!built->mesh || !built->Reset()) return Log::Error("There is nowhere to walk on " + object().name);
    crowd = std::move(built);
    i = this;
    StartRealTimeUpdate();
}

void NavigationMesh::OnDestroy()
{
    if (i == this) i = nullptr;
}

bool NavigationMesh::isWalkable(Vector3 point) const
{
    dtPolyRef polygon = 0;
    Vector3 nearest;
    return crowd && crowd->FindNearest(point, 1, polygon, nearest) &&
           std::hypot(nearest.x - point.x, nearest.z - point.z) < 0.05f;
}

// --- bodies

void NavigationBody::OnEnable()
{
    list.push_back(this);
}

void NavigationBody::OnDisable()
{
    std::erase(list, this);
    if (mesh && place >= 0) mesh->crowd->crowd->removeAgent(place);
    mesh = nullptr;
    place = -1;
}

void NavigationAgent::SetDestination(Vector3 point)
{
    destination = point;
    hasDestination = true;
}

void NavigationAgent::Warp(Vector3 point)
{
    object().SetWorldPosition(point);
    hasDestination = false;
}

// --- walking

static float Distance(Vector3 a, Vector3 b) // ignores the height
{
    return std::hypot(a.x - b.x, a.z - b.z);
}

void NavigationMesh::Crowd::Join(NavigationBody& body, Vector3 position)
{
    dtCrowdAgentParams parameters{};
    parameters.height = 2;
    parameters.pathOptimizationRange = 6;
    body.place = crowd->addAgent(&position.x, &parameters);
}

// Moves a body within the crowd after other code has moved its object in the scene. If nobody can walk at the new
// position, uses the nearest walkable place.
void NavigationMesh::Crowd::Relocate(dtCrowdAgent& walker, Vector3 position) const
{
    dtPolyRef polygon = 0;
    Vector3 nearest = position;
    if (FindNearest(position, 1, polygon, nearest) || FindNearest(position, 20, polygon, nearest)) {
        walker.corridor.reset(polygon, &nearest.x);
        walker.boundary.reset();
        walker.state = DT_CROWDAGENT_STATE_WALKING;
    }
    dtVcopy(walker.npos, &nearest.x);
    dtVset(walker.vel, 0, 0, 0);
    walker.targetState = DT_CROWDAGENT_TARGET_NONE;
}

// Requests a path to the agent's destination. Returns false if the agent has arrived or can't walk.
bool NavigationMesh::Crowd::RequestMove(NavigationAgent& agent, int place, Vector3 position, float speed) const
{
    const float left = Distance(agent.destination, position);
    if (!agent.hasDestination || left <= agent.stoppingDistance || speed <= 0) return false;
    // While an agent follows a moving target, the old path is good enough until the target has moved by 5 % of the
    // remaining distance.
    const bool isKnown = crowd->getAgent(place)->targetState != DT_CROWDAGENT_TARGET_NONE &&
                         Distance(agent.destination, agent.requested) <= 0.05f * left;
    if (isKnown) return true;
    dtPolyRef polygon = 0;
    Vector3 nearest;
    if (!FindNearest(agent.destination, 4, polygon, nearest)) return false;
    agent.requested = agent.destination;
    return crowd->requestMoveTarget(place, polygon, &nearest.x);
}

// Moves a walking agent to where the simulation has put it, and turns it in that direction. If the place where it
// has to stop is less than half a frame's walk further on, moves it there.
void NavigationMesh::Crowd::MoveAgent(NavigationAgent& agent, dtCrowdAgent& walker, Vector3 position,
                                      float seconds) const
{
    Vector3 next{walker.npos[0], position.y, walker.npos[2]};
    const Vector3 goal{agent.destination.x, position.y, agent.destination.z};
    const float left = Distance(next, goal) - agent.stoppingDistance;
    if (left > 0 && left <= std::max(0.02f, walker.params.maxSpeed * seconds * 0.5f)) {
        next = MoveTowards(next, goal, left * 1.0001f);
        dtVcopy(walker.npos, &next.x);
    }
    agent.object().SetWorldPosition(next);

    agent.ignoresOthers -= seconds;
    agent.sinceMilestone += seconds;
    if (Distance(next, agent.milestone) > walker.params.maxSpeed * 0.2f) {
        agent.milestone = next;
        agent.sinceMilestone = 0;
    } else if (agent.sinceMilestone > 1) {
        agent.sinceMilestone = 0;
        agent.ignoresOthers = 2;
    }

    const Vector3 way{walker.vel[0], 0, walker.vel[2]};
    if (way.LengthSquared() < 0.01f) return;
    const Vector3 faces = agent.object().Forward();
    const float wanted = std::atan2(way.x, way.z), now = std::atan2(faces.x, faces.z);
    const float turn = std::remainder(wanted - now, 2 * pi), most = agent.angularSpeed * degreesToRadians * seconds;
    const float angle = now + std::clamp(turn, -most, most);
    agent.object().SetForward({std::sin(angle), 0, std::cos(angle)});
}

// Pushes a standing agent aside if it overlaps other bodies, but slowly, so that it doesn't seem to slide. Obstacles
// stay where they are.
void NavigationMesh::Crowd::MoveAside(NavigationBody& body, dtCrowdAgent& walker, Vector3 position, float seconds) const
{
    static constexpr float speed = 0.8f; // metres per second
    if (body.Class().Is(NavigationAgent::StaticClass())) {
        position = MoveTowards(position, {walker.npos[0], position.y, walker.npos[2]}, speed * seconds);
        body.object().SetWorldPosition(position);
    }
    dtVcopy(walker.npos, &position.x);
}

// Updates a body's parameters in the crowd before the next step of the simulation.
NavigationMesh::Crowd::Participant NavigationMesh::Crowd::Prepare(NavigationBody& body, Vector3 position) const
{
    dtCrowdAgent& walker = *crowd->getEditableAgent(body.place);
    if (std::hypot(position.x - walker.npos[0], position.z - walker.npos[2]) > 1e-4f) Relocate(walker, position);
    walker.params.radius = std::min(body.radius, widestRadius);
    walker.params.maxSpeed = 0;
    auto* agent = body.Class().Is(NavigationAgent::StaticClass()) ? static_cast<NavigationAgent*>(&body) : nullptr;
    float scale = 1;
    if (agent) {
        const auto* timeline = agent->object().Get<Timeline>();
        if (timeline) scale = timeline->timeScale();
        walker.params.maxSpeed = std::max(agent->speed * scale, 0.0f);
        walker.params.separationWeight = walker.params.maxSpeed; // keeps walking agents apart
        walker.params.maxAcceleration = std::clamp(agent->acceleration * scale, 0.0f, 1e4f);
        if (!RequestMove(*agent, body.place, position, walker.params.maxSpeed)) agent = nullptr;
    }
    walker.params.updateFlags = agent ? walkingFlags : 0;
    // How far around itself, in metres, the body looks for others to avoid.
    walker.params.collisionQueryRange = agent && agent->ignoresOthers > 0 ? 0.01f : 2.5f;
    if (!agent) {
        if (walker.targetState != DT_CROWDAGENT_TARGET_NONE) crowd->resetMoveTarget(body.place);
        dtVset(walker.vel, 0, 0, 0);
        walker.params.maxAcceleration = 0;
        // Bodies at the same point are pushed apart at right angles to this velocity, so it can't be zero.
        dtVset(walker.dvel, 0, 0, 1);
    }
    return {&body, agent, position, scale};
}

void NavigationMesh::OnRealTimeUpdate(float)
{
    const float seconds = GameTime::delta;
    if (seconds <= 0 || i != this || !isActive()) return;
    if (NavigationBody::list.empty()) {
        if (!crowd->isUnused) crowd->Reset();
        return;
    }
    crowd->isUnused = false;
    static std::vector<Crowd::Participant> bodies;
    bodies.clear();
    for (NavigationBody* body : NavigationBody::list) {
        const Vector3 position = body->object().WorldPosition();
        if (body->mesh != this) {
            body->mesh = this;
            crowd->Join(*body, position);
        }
        if (body->place >= 0) bodies.push_back(crowd->Prepare(*body, position)); // -1 if the crowd is full
    }
    crowd->crowd->update(seconds, nullptr);
    for (const Crowd::Participant& each : bodies) {
        dtCrowdAgent& walker = *crowd->crowd->getEditableAgent(each.body->place);
        if (each.agent)
            crowd->MoveAgent(*each.agent, walker, each.position, seconds * each.scale);
        else
            crowd->MoveAside(*each.body, walker, each.position, seconds * each.scale);
    }
}
