// Tests loading scenes, which replace the current ones or are added to them, and unloading.
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/scene_object.h"
#include "engine/scenes.h"
#include "files.h"

#include <gtest/gtest.h>

// Writes small scenes as XML, loads and unloads them, and looks for their objects by name. Old
// objects can't be found as soon as Load or Unload is called, but new ones only appear in the next
// step. Objects marked as permanent survive a Load.
TEST(Scenes, CanReplaceOthersOrBeAddedAndUnloaded)
{
    WriteResource("Scenes/City.xml", R"(<Scene><Object name="Wall"/><Object name="Keeper" permanent="true"/></Scene>)");
    WriteResource("Scenes/Night.xml", R"(<Scene><Object name="Moon"/></Scene>)");
    Scenes::Load("City");
    Scenes::LoadAdditively("Night");
    EXPECT_FALSE(Scenes::isLoaded("City"));
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(Scenes::isLoaded("City"));
    EXPECT_TRUE(SceneObject::Find("Wall") && SceneObject::Find("Keeper") && SceneObject::Find("Moon"));

    Scenes::Unload("Night");
    EXPECT_FALSE(SceneObject::Find("Moon") || Scenes::isLoaded("Night"));
    // A scene can be unloaded and loaded again in the same frame.
    Scenes::LoadAdditively("Night");
    FrameLoop::Step(0.02f);
    // This handle must become empty, which proves that the Moon found later is a new one.
    const Ref<SceneObject> oldMoon = SceneObject::Find("Moon");
    Scenes::Unload("Night");
    Scenes::LoadAdditively("Night");
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(Scenes::isLoaded("Night") && SceneObject::Find("Moon"));
    EXPECT_FALSE(oldMoon);

    // Belongs to no scene, but Load removes it too.
    SceneObject::Create("Window");
    Scenes::Load("Night");
    EXPECT_FALSE(SceneObject::Find("Wall") || SceneObject::Find("Window"));
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(SceneObject::Find("Keeper") && SceneObject::Find("Moon"));
    // A missing scene is logged and doesn't stop the frame.
    Scenes::Load("Nowhere");
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Scenes/Nowhere"));
}
