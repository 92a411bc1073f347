// A body of flat pieces that hang on joints, cut from one drawing. An animator turns, moves and scales the
// joints; whoever draws the puppet asks for its mesh. Everything is measured in the units of the drawing, from
// the feet, y upward, and the drawing faces right.
//
//   <Puppet picture="Atlases/Puppets/Bram">
//     <joints name="Body" at="1 40"/><joints name="ArmFront" parent="Body" at="32 88"/>
//     <pieces joint="Body" at="-53 30" size="106 83" on="130 100"/>
//     <followers object="Muzzle" joint="ArmFront" at="76 199"/>
//   </Puppet>
#pragma once

#include "platform/animation.h"
#include "platform/atlas.h"
#include "platform/scene_object.h"
#include "platform/widgets/canvas.h"

#include <array>
#include <string>
#include <vector>

class Puppet : public Behaviour {
    CLASS(Puppet, Behaviour)
    FIELDS_OF(Super, picture, joints, pieces, followers)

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
    std::vector<Joint> joints;
    std::vector<Piece> pieces; // from back to front
    std::vector<Follower> followers;

    // Takes the pose of the clip at this second, or so much of the way to it from the held one.
    void Pose(const AnimationClip& clip, float time, float weight = 1);
    // Keeps the present pose, from which the next ones begin.
    void HoldPose();
    // Turns to where its object looks, and takes the followers along.
    void Step(float seconds);

    // Four corners for each piece, from the feet.
    const std::vector<PictureCorner>& Mesh();
    Picture* SharedPicture() const { return sheet; }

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

    std::vector<Bone> bones;
    std::vector<Bend> bends, held;
    std::vector<Placing> placings;
    std::vector<int> pieceBones, followerBones;
    std::array<signed char, 64> boneOfName{}; // by the number of a joint's name
    std::vector<PictureCorner> mesh;
    bool isMeshOld = true;
    Ref<Picture> sheet;
    float side = 1; // -1 when it faces left; between the two while it turns
};
