/*
 * Writes small unit files and loads them through the cache, both directly and by requests that are
 * advanced with MoveNext. Each path yields one shared object, so the tests compare pointers. A
 * failed load is remembered too, until Clear has run.
 */
#include "complaints.h"
#include "data/resource_cache.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "files.h"

#include <gtest/gtest.h>

static void WriteUnit(const std::string& name)
{
    WriteResource("World/Units/" + name + ".xml", "<Object/>");
}

TEST(ResourceCache, LoadsEachResourceOnceAndRemembersMissingOnes)
{
    WriteUnit("Aldra");
    const auto* body = ResourceCache::LoadWorld<SceneObject>({"Units", "Aldra"});
    ASSERT_TRUE(body);
    EXPECT_EQ(body->name, "Aldra");
    EXPECT_EQ(ResourceCache::Load<SceneObject>("World/Units/Aldra"), body);

    EXPECT_EQ(ResourceCache::LoadWorld<SceneObject>({"Units", "Ghoul"}), nullptr);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "World/Units/Ghoul"));
    Log::Clear();
    // The file exists now, but the remembered failure still answers: the load returns null and
    // logs no second error.
    WriteUnit("Ghoul");
    EXPECT_EQ(ResourceCache::LoadWorld<SceneObject>({"Units", "Ghoul"}), nullptr);
    EXPECT_EQ(Complaints(), "");

    EXPECT_TRUE(ResourceCache::Unload(body));
    EXPECT_FALSE(ResourceCache::Unload(body));
    EXPECT_FALSE(ResourceCache::Unload(nullptr))
        << "must ignore `nullptr`, though the cache contains a missing resource";
    FrameLoop::StartCoroutine(ResourceCache::Clear());
    EXPECT_TRUE(ResourceCache::LoadWorld<SceneObject>({"Units", "Ghoul"}));
}

TEST(ResourceCache, ARequestLoadsWithoutDelayingTheFrame)
{
    WriteUnit("Aldra");
    auto request = ResourceCache::RequestWorld<SceneObject>({"Units", "Aldra"});
    ASSERT_TRUE(request.MoveNext());
    EXPECT_EQ(request.Current(), nullptr);
    FrameLoop::Steps(2);
    ASSERT_TRUE(request.MoveNext());
    const SceneObject* body = request.Current();
    ASSERT_TRUE(body);
    EXPECT_FALSE(request.MoveNext());
    EXPECT_EQ(request.Current(), body);

    // The body is already cached, so the first MoveNext delivers it without a frame in between.
    auto second = ResourceCache::RequestWorld<SceneObject>({"Units", "Aldra"});
    ASSERT_TRUE(second.MoveNext());
    EXPECT_EQ(second.Current(), body);
    EXPECT_FALSE(second.MoveNext());

    auto missing = ResourceCache::RequestWorld<SceneObject>({"Units", "Nobody"});
    int steps = 0;
    // MoveNext returns true twice and false the third time, so steps ends at 2.
    for (; missing.MoveNext(); ++steps) FrameLoop::Step(0.02f);
    EXPECT_EQ(steps, 2);
    EXPECT_EQ(missing.Current(), nullptr);
}
