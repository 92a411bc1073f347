// A figure made of flat pieces, which are cut from one drawing and attached to joints. An Animator moves the joints.
// All places are in units of the drawing; the origin is between the feet and y points upward. In the drawing, the
// figure faces right.
//
//   <Puppet picture="Atlases/Puppets/Bram">
//     <joints name="Body" at="1 40"/><joints name="ArmFront" parent="Body" at="32 88"/>
//     <pieces joint="Body" at="-53 30" size="106 83" on="130 100"/>
//     <followers object="Muzzle" joint="ArmFront" at="76 199"/>
//   </Puppet>
#pragma once

#include "engine/animation.h"
#include "engine/scene_object.h"
#include "engine/widgets/draw_item.h"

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
        std::string name, parent; // the list has parents before their children
        Vector2 at;               // the point about which it turns
        FIELDS(name, parent, at)
    };
    struct Piece {
        std::string joint;
        Vector2 at, size; // its lower left corner and size in the assembled figure
        Vector2 on;       // the lower left corner in the picture, where all pieces lie side by side
        FIELDS(joint, at, size, on)
    };
    // Keeps another object at a point of the figure, such as the muzzle of its weapon.
    struct Follower {
        Ref<SceneObject> object;
        std::string joint;
        Vector2 at;
        FIELDS(object, joint, at)
    };

    std::string picture; // the path of the picture that contains all pieces
    bool left = false;   // faces left until its object turns to the right
    bool turns = true;   // if false, Turn() doesn't turn it, as for structures
    std::vector<Joint> joints;
    std::vector<Piece> pieces; // from back to front
    std::vector<Follower> followers;

    // Shows the clip's pose at `time`, in seconds. Divides the clip into `posesInClip` steps and rounds `time` to the
    // nearest one, so that each pose is drawn only once and all figures of the same kind share the drawing.
    static constexpr int posesInClip = 24;
    void Pose(const AnimationClip& clip, float time);
    // Turns the figure to the left or right, depending on where its object faces. Call it in every frame.
    void Turn(float seconds);

    // Becomes a copy of another puppet in its current pose, but without its followers.
    void CopyFrom(const Puppet& other);

    // Makes the figure recoil and light up for a moment, as after a hit.
    void Hurt() { hurt = 1; }
    float hurt = 0; // 1 right after Hurt(), then sinks to 0

    struct Drawn {
        SDL_Texture* texture;
        Rect box; // its place relative to the feet
    };
    // Returns a drawing of the figure in its current pose. With `white`, returns its white silhouette, which can be
    // tinted and drawn over the figure.
    Drawn Draw(float pixelsPerUnit, bool white = false);

    // Returns the distance between a point and the nearest piece, in units of the drawing. It is 0 inside a piece.
    float DistanceTo(Vector2 point) const;

    void OnWake() override;
    std::string FieldProblem() const override;

private:
    // How the clip moves a joint in the current pose. AnimationClip::Track explains the values.
    struct Bend {
        float turn = 0, x = 0, y = 0, width = 1, height = 1;
        bool isOver = false; // draws the joint's pieces in front of all others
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

    std::vector<Bone> bones; // the joints, with their parents as indices
    std::vector<Bend> bends;
    std::vector<Transform> placings; // map the points of each joint's pieces to their places in the current pose
    std::vector<int> pieceBones, followerBones; // for each piece or follower, the index of its joint
    // The index of each joint in `bones`, by the number that puppet.cpp gives the joint's name; -1 if the figure has no
    // such joint. A joint whose number is too high for this array never moves.
    std::array<signed char, 64> boneOfName{};
    Ref<Picture> sheet;
    const AnimationClip* clip = nullptr; // the current pose is number `pose` of this clip
    int pose = -1;
    int shownSize = -99; // the last result of SizeFor()
    Quaternion lastRotation;
    float side = 1;      // 1 if the figure faces right, -1 if left; in between while it turns
    float hesitated = 0; // seconds for which its object has faced the other way
};
