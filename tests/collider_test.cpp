// Tests which colliders touch each other, and what triggers and rays find.
#include "diary.h"
#include "engine/box_collider.h"
#include "engine/frame_loop.h"

#include <gtest/gtest.h>

namespace {
// Writes +name when an object enters the trigger, =name while it stays and -name when it leaves.
class ContactRecorder : public Behaviour, public ContactListener {
    CLASS(ContactRecorder, Behaviour)

    void OnTriggerEnter(Collider& other) override { diary += "+" + other.object().name; }
    void OnTriggerStay(Collider& other) override { diary += "=" + other.object().name; }
    void OnTriggerExit(Collider& other) override { diary += "-" + other.object().name; }
};
DEFINE_CLASS(ContactRecorder)

SceneObject& Sphere(const char* name, Vector3 place, float radius)
{
    SceneObject& object = SceneObject::Create(name);
    object.position = place;
    object.Add<SphereCollider>().radius = radius;
    return object;
}

SceneObject& Box(const char* name, Vector3 place, Vector3 size)
{
    SceneObject& object = SceneObject::Create(name);
    object.position = place;
    object.Add<BoxCollider>().size = size;
    return object;
}

std::string ContactsInNextFrame()
{
    // Throws away earlier entries, so that the result holds only this frame's contacts.
    TakeDiary();
    FrameLoop::Step(0.02f);
    return TakeDiary();
}
}

TEST(Colliders, TouchByTheirShapesNotByTheirBounds)
{
    Collider& sphere = *Sphere("A", {0, 0, 0}, 1).Get<Collider>();
    // The distance 3 equals the sum of the radii, 1 + 2, so mere touching counts.
    EXPECT_TRUE(sphere.Meets(*Sphere("B", {3, 0, 0}, 2).Get<Collider>()));
    // The centres are about 2.12 apart, more than the radii's sum of 2.
    EXPECT_FALSE(sphere.Meets(*Sphere("C", {1.5f, 1.5f, 0}, 1).Get<Collider>())) << "only their bounds overlap";
    // The box's nearest edge runs through x = y = 0.6, about 0.85 from the sphere's centre and so
    // within its radius of 1. For E it is at 0.8, about 1.13 away.
    Collider& near = *Box("D", {1.6f, 1.6f, 0}, {2, 2, 2}).Get<Collider>();
    EXPECT_TRUE(sphere.Meets(near));
    EXPECT_TRUE(near.Meets(sphere));
    EXPECT_FALSE(sphere.Meets(*Box("E", {1.8f, 1.8f, 0}, {2, 2, 2}).Get<Collider>()));

    // A box of length 4 that is turned by 45 degrees extends as far sideways as forwards.
    SceneObject& turned = Box("F", {10, 0, 0}, {0, 2, 4});
    // Half the length, 2, times the sine of 45 degrees gives the square root of 2 on x and z. The
    // scale doubles the half height from 1 to 2.
    turned.rotation = Quaternion::FromAngles({0, 45, 0});
    turned.scale = {1, 2, 1};
    const Bounds bounds = turned.Get<Collider>()->WorldBounds();
    EXPECT_NEAR(bounds.extents.x, std::sqrt(2.0f), 1e-4f);
    EXPECT_NEAR(bounds.extents.y, 2, 1e-4f);
    EXPECT_NEAR(bounds.extents.z, std::sqrt(2.0f), 1e-4f);
}

TEST(Colliders, ReportWhatEntersStaysInAndLeavesATrigger)
{
    SceneObject& post = Sphere("Post", {0, 0, 0}, 2);
    post.Get<SphereCollider>()->isTrigger = true;
    post.Add<ContactRecorder>();
    Box("Button", {0, 0, 0}, {300, 100, 0}); // belongs to the interface, not to the world
    // The wolf touches the post up to x = 3, the sum of the radii 2 + 1, so moving to 3 enters and
    // 3.1 leaves.
    SceneObject& wolf = Sphere("Wolf", {5, 0, 0}, 1);
    SceneObject& cart = Box("Cart", {0, 0, 2}, {1, 1, 1});
    EXPECT_EQ(ContactsInNextFrame(), "+Cart");
    wolf.position.x = 3;
    EXPECT_EQ(ContactsInNextFrame(), "+Wolf=Cart");
    wolf.position.x = 3.1f;
    EXPECT_EQ(ContactsInNextFrame(), "-Wolf=Cart");
    wolf.position.x = 0;
    // Deactivating counts as leaving, in contrast to destroying, and the exit is written before
    // the wolf's entry.
    cart.SetActive(false);
    EXPECT_EQ(ContactsInNextFrame(), "-Cart+Wolf");
    Destroy(wolf);
    EXPECT_EQ(ContactsInNextFrame(), "") << "a destroyed object must not be reported, not even as leaving";
}

TEST(Colliders, AreFoundByRaysNearestFirst)
{
    SceneObject& far = Sphere("Far", {0, 0, 9}, 1);
    SceneObject& near = Box("Near", {0, 0, 5}, {2, 2, 2});
    near.rotation = Quaternion::FromAngles({0, 45, 0});
    near.layer = "Combatant";
    // Lies on the ray in front of Near, but rays must pass through it.
    Box("Button", {0, 0, 1}, {300, 100, 0});
    const auto hit = [](Vector3 from, Vector3 way) { return Collider::Raycast(from, way); };
    ASSERT_EQ(hit({0, 0, 0}, {0, 0, 2}), near.Get<Collider>());
    // The distance is counted in lengths of the direction vector, which is 2 long here. The turned
    // box points an edge at the ray, at about z = 3.59, which gives about 1.79.
    EXPECT_NEAR(near.Get<Collider>()->RayDistance({0, 0, 0}, {0, 0, 2}), (5 - std::sqrt(2.0f)) / 2, 1e-4f);
    // The filter returns true for objects that the ray may hit, so Near is passed over.
    EXPECT_EQ(Collider::Raycast({}, {0, 0, 1}, [](const SceneObject& object) { return object.layer != "Combatant"; }),
              far.Get<Collider>());
    EXPECT_EQ(hit({0, 0, 7.5f}, {0, 0, 1}), far.Get<Collider>());
    EXPECT_EQ(hit({0, 0, 11}, {0, 0, 1}), nullptr) << "the sphere lies behind the ray's origin";
    EXPECT_EQ(hit({0, 3, 0}, {0, 0, 1}), nullptr);

    SceneObject& group = SceneObject::Create("Group");
    near.SetParent(&group);
    // No frame runs before the next ray, so the destroyed group's children must drop out of the
    // search at once.
    Destroy(group);
    EXPECT_EQ(hit({0, 0, 0}, {0, 0, 2}), far.Get<Collider>()) << "the near collider was destroyed with its group";
}
