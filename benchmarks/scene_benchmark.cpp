// Compares scene objects with plain objects and virtual calls.
#include "benchmark.h"
#include "engine/frame_loop.h"
#include "engine/scene_object.h"

namespace {
class Ember : public Behaviour {
    CLASS(Ember, Behaviour)
    FIELDS_OF(Super, title, heat, color, target)
    std::string title = "Common_Ember";
    float heat = 1;
    Color color;
    Ref<SceneObject> target;
    // Unlike the four fields above, this one isn't named in FIELDS_OF. Counting here gives both
    // versions of OnUpdate the same small piece of work.
    int frames = 0;
    void OnUpdate() override { ++frames; }
};
DEFINE_CLASS(Ember)

struct PlainBase {
    virtual ~PlainBase() = default;
    virtual void OnUpdate() = 0;
};
// Holds the same values as Ember, but with a raw pointer in place of the Ref. A field added to one
// of them belongs in the other too, or the comparison becomes uneven.
struct PlainEmber : PlainBase {
    std::string title = "Common_Ember";
    float heat = 1;
    Color color;
    SceneObject* target = nullptr;
    int frames = 0;
    void OnUpdate() override { ++frames; }
};

// The minimal version of a scene object: the same fields, but no other features.
struct PlainObject {
    std::string name, layer;
    Vector3 position, scale;
    Quaternion rotation;
    Vector2 size;
    // A parent owns its children and behaviours, so releasing the root frees the whole tree. The
    // unique pointers also rule out the built-in copy, which is why Copy exists.
    std::vector<std::unique_ptr<PlainObject>> children;
    std::vector<std::unique_ptr<PlainEmber>> behaviours;
};

std::unique_ptr<PlainObject> Copy(const PlainObject& original)
{
    auto copy = std::make_unique<PlainObject>();
    copy->name = original.name;
    copy->layer = original.layer;
    copy->position = original.position;
    copy->scale = original.scale;
    copy->rotation = original.rotation;
    copy->size = original.size;
    for (const auto& behaviour : original.behaviours)
        copy->behaviours.push_back(std::make_unique<PlainEmber>(*behaviour));
    // Goes one call deeper per level of the tree; the screen below has three levels: screen, row
    // and cell.
    for (const auto& child : original.children) copy->children.push_back(Copy(*child));
    return copy;
}
}

BENCHMARK(BehavioursUpdated)
{
    // Held through pointers to the base, so the loop below makes a virtual call on a separately
    // allocated object.
    std::vector<std::unique_ptr<PlainBase>> plain;
    for (int i = 0; i < 10'000; ++i) {
        SceneObject::Create("Ember").Add<Ember>();
        plain.push_back(std::make_unique<PlainEmber>());
    }
    Compare(
        "updating 10,000 behaviours", 3, [] { FrameLoop::Step(0.02f); },
        [&] {
            for (const auto& object : plain) object->OnUpdate();
        });
}

BENCHMARK(ScreenCloned)
{
    // 20 rows of 10 objects, each with a behaviour, like a screen with a list.
    SceneObject& screen = SceneObject::Create("Screen");
    PlainObject plain;
    plain.name = "Screen";
    for (int row = 0; row < 20; ++row) {
        SceneObject& line = SceneObject::Create("Row", &screen);
        line.Add<Ember>().target = &screen;
        plain.children.push_back(std::make_unique<PlainObject>());
        PlainObject& plainLine = *plain.children.back();
        plainLine.name = "Row";
        plainLine.behaviours.push_back(std::make_unique<PlainEmber>());
        // Nine cells and their row make 10 objects, and 20 rows make the 200. The screen itself
        // comes on top.
        for (int i = 0; i < 9; ++i) {
            SceneObject::Create("Cell", &line).Add<Ember>().target = &line;
            plainLine.children.push_back(std::make_unique<PlainObject>());
            plainLine.children.back()->name = "Cell";
            plainLine.children.back()->behaviours.push_back(std::make_unique<PlainEmber>());
        }
    }
    SceneObject* clone = nullptr;
    std::unique_ptr<PlainObject> copy;
    Compare(
        "cloning a screen of 200 objects", 4, [&] { clone = &Clone(screen); }, [&] { copy = Copy(plain); },
        [&] {
            copy.reset();
            // The exchange clears the pointer before the object goes, so a second call without a
            // new clone destroys nothing.
            if (clone) Destroy(*std::exchange(clone, nullptr));
            FrameLoop::Step(0.02f);
        });
}
