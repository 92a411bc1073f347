/*
 * Poses a figure made of flat pieces on a tree of joints. OnWake() must run first, because it
 * turns joint names into the indices that the other methods use. Pose() samples a clip into
 * `bends`, PlaceBones() chains these into `placings`, and PlaceFollowers() moves attached objects
 * accordingly. Turn() works separately on `side`, which mirrors the figure and passes through zero
 * while it turns.
 */
#include "engine/puppet.h"

#include "engine/atlas.h"
#include "engine/game_time.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>

DEFINE_CLASS(Puppet)

namespace {
// Returns a number for the name of a joint. It is the same for all puppets, so that clips don't have to compare texts
// in each frame.
int NumberOf(const std::string& joint)
{
    static std::map<std::string, int>& numbers = *new std::map<std::string, int>;
    // The size is read before the insertion, so the first name gets 0 and the next 1.
    return numbers.try_emplace(joint, static_cast<int>(numbers.size())).first->second;
}
}

void Puppet::OnWake()
{
    sheet = Picture::Find(picture);
    side = left ? -1.0f : 1.0f;
    boneOfName.fill(-1);
    bones.clear();
    for (const Joint& joint : joints) {
        const auto number = static_cast<std::size_t>(NumberOf(joint.name));
        if (number < boneOfName.size()) boneOfName[number] = static_cast<signed char>(bones.size());
        bones.push_back({BoneOf(joint.parent), joint.at});
    }
    bends.assign(bones.size(), {});
    placings.assign(bones.size(), {});
    for (const Piece& piece : pieces) pieceBones.push_back(std::max(BoneOf(piece.joint), 0));
    for (const Follower& follower : followers) followerBones.push_back(std::max(BoneOf(follower.joint), 0));
    PlaceBones();
    PlaceFollowers();
}

// Reports unknown joints, which OnWake() would silently replace with bone 0.
std::string Puppet::FieldProblem() const
{
    if (!Picture::Find(picture)) return "there is no picture \"" + picture + "\"";
    const auto isJoint = [this](const std::string& name) {
        return std::any_of(joints.begin(), joints.end(), [&](const Joint& joint) { return joint.name == name; });
    };
    for (const Piece& piece : pieces)
        if (!isJoint(piece.joint)) return "a piece hangs on \"" + piece.joint + "\", which is no joint";
    for (const Follower& follower : followers)
        if (!isJoint(follower.joint)) return "an object follows \"" + follower.joint + "\", which is no joint";
    return {};
}

int Puppet::BoneOf(std::string_view joint) const
{
    for (std::size_t i = 0; i < joints.size(); ++i)
        if (joints[i].name == joint) return static_cast<int>(i);
    return -1;
}

void Puppet::Pose(const AnimationClip& newClip, float time)
{
    const float length = std::max(newClip.length, 0.001f);
    // Rounds to the nearest pose: 1 second into a clip of 2 gives half of `posesInClip`. Frames
    // that round to the same pose skip the work below.
    const int newPose = std::clamp(static_cast<int>(time / length * posesInClip + 0.5f), 0, posesInClip);
    if (clip == &newClip && pose == newPose) return;
    clip = &newClip;
    pose = newPose;
    time = length * static_cast<float>(pose) / posesInClip;
    // Joints without a track in this clip return to rest instead of keeping their last bend.
    std::fill(bends.begin(), bends.end(), Bend{});
    for (const AnimationClip::Track& track : clip->tracks) {
        if (track.number < 0) track.number = NumberOf(track.part);
        const auto number = static_cast<std::size_t>(track.number);
        const int bone = number < boneOfName.size() ? boneOfName[number] : -1;
        if (bone < 0) continue;
        const auto value = [time](const Curve& curve, float rest) {
            return curve.keys.empty() ? rest : curve.At(time);
        };
        bends[static_cast<std::size_t>(bone)] = {value(track.turn, 0),   value(track.x, 0),
                                                 value(track.y, 0),      value(track.width, 1),
                                                 value(track.height, 1), value(track.over, 0) > 0};
    }
    PlaceBones();
    PlaceFollowers();
}

void Puppet::CopyFrom(const Puppet& other)
{
    other.Class().CopyFields(other, *this);
    followers.clear();
    // OnWake() resets the bends and the side, so they are copied after it and the bones are placed
    // again.
    OnWake();
    bends = other.bends;
    clip = other.clip;
    pose = other.pose;
    side = other.side;
    PlaceBones();
}

void Puppet::PlaceBones()
{
    // A parent must come before its children in `joints`, because its placing is read in the same
    // pass.
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const Bone& bone = bones[i];
        const Bend& bend = bends[i];
        const float c = std::cos(bend.turn * degreesToRadians), s = std::sin(bend.turn * degreesToRadians);
        Transform own{{c * bend.width, s * bend.width}, {-s * bend.height, c * bend.height}, {}};
        // Keeps the joint itself fixed while its bone turns. With `at` (0, 1) and a turn of 90
        // degrees, `own * bone.at` is (-1, 0), so the origin becomes (1, 1) and the joint lands on
        // (0, 1) again.
        own.origin = bone.at + Vector2{bend.x, bend.y} - own * bone.at;
        placings[i] = bone.parent < 0 ? own : placings[static_cast<std::size_t>(bone.parent)] * own;
    }
}

float Puppet::DistanceTo(Vector2 point) const
{
    if (side < 0) point.x = -point.x;
    float nearest = std::numeric_limits<float>::max();
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const Transform& placing = placings[static_cast<std::size_t>(pieceBones[i])];
        const Vector2 own = placing.ToLocal(point);
        const Piece& piece = pieces[i];
        // In its own space a piece is an upright rectangle, so clamping suffices. A point inside
        // is unchanged and gives the distance 0.
        const Vector2 onPiece{std::clamp(own.x, piece.at.x, piece.at.x + piece.size.x),
                              std::clamp(own.y, piece.at.y, piece.at.y + piece.size.y)};
        nearest = std::min(nearest, (placing * onPiece - point).Length());
    }
    return nearest;
}

void Puppet::Turn(float seconds)
{
    constexpr float secondsOfPain = 0.22f;
    // The recoil ends even while the figure's own clock is stopped.
    if (hurt > 0) hurt = std::max(0.0f, hurt - GameTime::delta / secondsOfPain);
    // A figure whose object faces towards the camera or away from it doesn't turn.
    const Quaternion rotation = object().WorldRotation();
    const float ahead = turns ? (rotation * Vector3{0, 0, 1}).x : 0;
    constexpr float turnsASecond = 12, hesitation = 0.15f;
    // Between -0.2 and 0.2 the figure keeps its side, so it doesn't flicker when the object faces
    // almost along the view.
    const float shown = side < 0 ? -1 : 1, wanted = ahead > 0.2f ? 1 : ahead < -0.2f ? -1 : shown;
    // An object that squeezes past others often faces the other way for a moment. The figure only turns if that lasts.
    hesitated = wanted == shown ? 0 : hesitated + seconds;
    const float aim = hesitated > hesitation ? wanted : shown;
    // A full turn from -1 to 1 takes 2 / 12 of a second. Past zero, `shown` is already the new
    // side, so resetting `hesitated` doesn't stop it.
    side += std::clamp(aim - side, -turnsASecond * seconds, turnsASecond * seconds);
    if (rotation == lastRotation && side == aim) return;
    lastRotation = rotation;
    PlaceFollowers();
}

void Puppet::PlaceFollowers()
{
    const Quaternion inverse = lastRotation.Inverse();
    for (std::size_t i = 0; i < followers.size(); ++i) {
        if (!followers[i].object) continue;
        const Vector2 point = placings[static_cast<std::size_t>(followerBones[i])] * followers[i].at;
        // The inverse cancels the object's rotation, so followers stay in the figure's plane
        // whichever way the object faces.
        followers[i].object->position = inverse * Vector3{point.x * side, point.y, 0} / unitsPerMetre;
    }
}
