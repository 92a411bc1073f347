// A body of flat pieces that hang on joints, cut from one drawing. An animator turns, moves and scales the
// joints by its clips; who draws the puppet asks for its picture. Everything is measured in the units of the
// drawing, from the feet, y upward, and the drawing faces right.
//
//   <Puppet picture="Atlases/Puppets/Bram">
//     <joints name="Body" at="1 40"/><joints name="ArmFront" parent="Body" at="32 88"/>
//     <pieces joint="Body" at="-53 30" size="106 83" on="130 100"/>
//     <followers object="Muzzle" joint="ArmFront" at="76 199"/>
//   </Puppet>
#pragma once

#include "engine/animation.h"
#include "engine/scene_object.h"

#include <array>
#include <string>
#include <vector>

class Picture;
struct SDL_Texture;

class Puppet : public Behaviour {
    CLASS(Puppet, Behaviour)
    FIELDS_OF(Super, picture, left, turns, joints, pieces, followers)

    static constexpr float unitsPerMetre = 120;

    struct Joint {
        std::string name, parent; // a parent comes before its children
        Vector2 at;               // where it turns
        FIELDS(name, parent, at)
    };
    struct Piece {
        std::string joint;
        Vector2 at, size; // lower left corner in the drawing
        Vector2 on;       // the same corner on the picture
        FIELDS(joint, at, size, on)
    };
    // An object that stays with a point of the body, such as the muzzle of its weapon.
    struct Follower {
        Ref<SceneObject> object;
        std::string joint;
        Vector2 at;
        FIELDS(object, joint, at)
    };

    std::string picture; // on which all pieces lie
    bool left = false;   // faces left until its object looks to the right
    bool turns = true;   // else it is the same from all sides
    std::vector<Joint> joints;
    std::vector<Piece> pieces; // from back to front
    std::vector<Follower> followers;

    // Takes the pose of the clip at this second. A clip has so many poses and no more, so that each is drawn once
    // and then serves all bodies of a kind.
    static constexpr int posesInClip = 24;
    void Pose(const AnimationClip& clip, float time);
    // Turns to the side to which its object looks, if it turns.
    void Turn(float seconds);

    // Becomes the other's body as it stands now, without what follows it.
    void StandAs(const Puppet& other);

    // Starts back under a blow and lights up for a moment, whatever its pose.
    void Hurt() { hurt = 1; }
    float hurt = 0; // how much of that is left, 0..1

    // The body as it stands, with `box` its place from the feet. `white` is its silhouette, to be drawn over it in
    // a colour.
    struct Drawn {
        SDL_Texture* texture;
        Rect box;
    };
    Drawn Draw(float pixelsPerUnit, bool white = false);

    // How far a point lies from the nearest piece, measured as the drawing is; 0 on the body.
    float DistanceTo(Vector2 point) const;

    void OnWake() override;
    std::string FieldProblem() const override;

private:
    // How a joint leaves its rest.
    struct Bend {
        float turn = 0, x = 0, y = 0, width = 1, height = 1;
        bool isOver = false; // drawn after the others
    };
    // Where a point of the drawing goes.
    struct Placing {
        Vector2 right{1, 0}, up{0, 1}, origin{};
        Vector2 operator*(Vector2 point) const { return origin + right * point.x + up * point.y; }
    };
    struct Bone {
        int parent;
        Vector2 at;
    };

    int BoneOf(std::string_view joint) const;
    void PlaceBones();
    void PlaceFollowers();
    int SizeFor(float pixelsPerUnit);
    Drawn PutTogether(int size, bool isLeft, bool isWhite) const;
    Drawn Moved(Drawn drawn) const;

    std::vector<Bone> bones;
    std::vector<Bend> bends;
    std::vector<Placing> placings;
    std::vector<int> pieceBones, followerBones;
    std::array<signed char, 64> boneOfName{}; // by the number of a joint's name
    Ref<Picture> sheet;
    const AnimationClip* clip = nullptr; // the pose
    int pose = -1;
    int shownSize = -99; // in steps; none yet
    Quaternion lastTurned;
    float side = 1; // -1 when it faces left; between the two while it turns
};
