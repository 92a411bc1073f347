// What the scene costs beside plain objects and virtual calls.
#include "engine/frame_loop.h"
#include "engine/scene_object.h"
#include "measure.h"

namespace {
class Ember : public Behaviour {
    CLASS(Ember, Behaviour)
    FIELDS_OF(Super, title, heat, color, target)
    std::string title = "Common_Ember";
    float heat = 1;
    Color color;
    Ref<SceneObject> target;
    int frames = 0;
    void OnUpdate() override { ++frames; }
};
DEFINE_CLASS(Ember)

struct PlainBase {
    virtual ~PlainBase() = default;
    virtual void OnUpdate() = 0;
};
struct PlainEmber : PlainBase {
    std::string title = "Common_Ember";
    float heat = 1;
    Color color;
    SceneObject* target = nullptr;
    int frames = 0;
    void OnUpdate() override { ++frames; }
};

// The same tree with the same fields, and nothing that makes it a scene.
struct PlainObject {
    std::string name, layer;
    Vector3 position, scale;
    Quaternion rotation;
    Vector2 size;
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
    for (const auto& child : original.children) copy->children.push_back(Copy(*child));
    return copy;
}
}

MEASURE(BehavioursUpdated)
{
    std::vector<std::unique_ptr<PlainBase>> plain;
    for (int i = 0; i < 10'000; ++i) {
        SceneObject::Create("Ember").Add<Ember>();
        plain.push_back(std::make_unique<PlainEmber>());
    }
    Compare(
        "10,000 behaviours updated", 3, [] { FrameLoop::Step(0.02f); },
        [&] {
            for (const auto& object : plain) object->OnUpdate();
        });
}

MEASURE(ScreenCloned)
{
    // 200 objects with a behaviour each, ten to a row, as a screen of lists has them.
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
        "a screen of 200 objects cloned", 4, [&] { clone = &Clone(screen); }, [&] { copy = Copy(plain); },
        [&] {
            copy.reset();
            if (clone) Destroy(*std::exchange(clone, nullptr));
            FrameLoop::Step(0.02f);
        });
}
