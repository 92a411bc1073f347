// New heroes and items in their light: each rarity has its own, and nothing stays behind.
#include "common/rank_colors.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/input.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "items/item.h"
#include "screens/parts/ui_created_notices.h"
#include "screens/parts/ui_item_detail.h"
#include "started_game.h"
#include "ui/ui_cancelable.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <set>

namespace {
struct Reveals : testing::Test {
    Reveals()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        FrameLoop::Steps(20);
    }
    // One hero of this rarity.
    static std::string Hire(Rarity rarity)
    {
        UnitReference* reference = UnitTable::i->FindReference([&](const UnitReference& each) {
            return each.attribute.faction() == UnitFactionName::Player && each.attribute.rank() == UnitRankName::Hero &&
                   each.attribute.rarity() == rarity;
        });
        return reference ? Unit::Create(true, UnitFactionName::Player, 1, *reference).SID() : "";
    }
    static void Tap(const SceneObject& target)
    {
        Input::Tap({target.WorldPosition().x, target.WorldPosition().y});
        FrameLoop::Step(0.02f);
    }
    static void Picture(const std::string& name)
    {
        EXPECT_TRUE(Screen::SavePicture("pictures/reveals/" + name + ".png"));
    }
    static bool isShown(const char* notice)
    {
        const SceneObject* screen = UI::Find(notice);
        return screen && screen->isActive();
    }
};
}

TEST_F(Reveals, HeroesComeOneAfterTheOther)
{
    int reports = 0;
    TriggerRegistry heard("UnitListCreate", {.confirm = {Trigger::i, [&] { ++reports; }}});
    Trigger::i->Register(heard);
    for (const Rarity rarity : {Rarity::Normal, Rarity::Magic, Rarity::Rare, Rarity::Epic, Rarity::Legendary}) {
        const std::string SID = Hire(rarity);
        if (SID.empty()) continue;
        const std::string name(EnumName(rarity));
        const int before = reports, sounds = Sound::PlayCount("Reveal_" + name);
        UICreateUnitNotice::Play({SID});
        auto& notice = *UICreateUnitNotice::i();
        for (const float seconds : {0.1f, 0.2f, 0.4f, 0.5f, 0.6f}) {
            for (float time = 0; time < seconds; time += 0.02f) FrameLoop::Step(0.02f);
            static int picture = 0;
            Picture(FormatText("{0:D2}_{1}", picture++, name));
        }
        StepUntil([&] { return notice.closeButton->object().isActive(); });
        EXPECT_EQ(reports, before + 1);
        EXPECT_EQ(Sound::PlayCount("Reveal_" + name), sounds + 1);
        EXPECT_FALSE(notice.skipButton->object().isActive());
        Tap(notice.closeButton->object());
        EXPECT_FALSE(isShown("UICreateUnitNotice"));
    }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Reveals, AllAtOnceByOneTap)
{
    std::vector<std::string> SIDs;
    for (int i = 0; i < 10; ++i)
        SIDs.push_back(Hire(i == 6 ? Rarity::Legendary : i % 2 ? Rarity::Rare : Rarity::Normal));
    int reports = 0;
    TriggerRegistry heard("UnitListCreate", {.confirm = {Trigger::i, [&] { ++reports; }}});
    Trigger::i->Register(heard);
    for (int times = 1; times <= 2; ++times) { // a second reveal is as the first
        UICreateUnitNotice::Play(SIDs);
        auto& notice = *UICreateUnitNotice::i();
        const auto turned = [&] {
            return std::ranges::count_if(notice.slotList, [](const auto& card) { return card->face->isActive(); });
        };
        FrameLoop::Steps(10);
        EXPECT_EQ(turned(), 1);
        FrameLoop::Steps(90);
        EXPECT_GT(turned(), 1);
        EXPECT_LT(turned(), 5);
        Picture(FormatText("ten_{0}_begin", times));
        Tap(notice.skipButton->object());
        FrameLoop::Steps(10);
        Picture(FormatText("ten_{0}_skipped", times));
        StepUntil([&] { return notice.closeButton->object().isActive(); });
        EXPECT_EQ(turned(), 10);
        EXPECT_EQ(reports, times);
        Picture(FormatText("ten_{0}_end", times));
        Tap(notice.slotList[1]->object());
        FrameLoop::Steps(30);
        Picture(FormatText("ten_{0}_again", times));
        Tap(notice.closeButton->object());
    }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Reveals, SkippingLeavesTheRarestHeroOnStage)
{
    for (const int legendaryIndex : {0, 2}) {
        std::vector<std::string> SIDs;
        for (int i = 0; i < 3; ++i) SIDs.push_back(Hire(i == legendaryIndex ? Rarity::Legendary : Rarity::Normal));
        const int entrances = Sound::PlayCount("Reveal_Legendary");
        UICreateUnitNotice::Play(SIDs);
        auto& notice = *UICreateUnitNotice::i();
        FrameLoop::Steps(5); // the first hero is still entering
        Tap(notice.skipButton->object());
        StepUntil([&] { return notice.closeButton->object().isActive(); });
        EXPECT_EQ(notice.rarityLabel->text, Translation::Get(RarityExtensions::ToTranslationKey(Rarity::Legendary)));
        EXPECT_EQ(Sound::PlayCount("Reveal_Legendary"), entrances + 1) << "a Legendary enters only once";
        Tap(notice.closeButton->object());
    }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Reveals, WhoFindsNoCardComesAfterTheOthers)
{
    std::set<std::string> hired, seen;
    while (hired.size() < 14) hired.insert(Hire(Rarity::Normal));
    UICreateUnitNotice::Play(true, {hired.begin(), hired.end()});
    auto& notice = *UICreateUnitNotice::i();
    for (int times = 0; times < 2; ++times) {
        FrameLoop::Steps(5);
        for (const auto& card : notice.slotList)
            if (card->object().isActive()) seen.insert(card->unit->SID());
        notice.Leave();
    }
    EXPECT_EQ(seen, hired);
    EXPECT_FALSE(isShown("UICreateUnitNotice"));
}

TEST_F(Reveals, ItemsTellWhatTheyDo)
{
    std::vector<std::string> SIDs{"gone"};
    for (const char* model : {"Sword_Normal", "Armor_Rare", "Amulet_Legendary"})
        SIDs.push_back(Item::Create(model)->SID());
    UICreateItemNotice::Play(SIDs);
    auto& notice = *UICreateItemNotice::i();
    for (int i = 0; i < 3; ++i) {
        FrameLoop::Steps(40);
        Picture(FormatText("item_{0}_enters", i));
        FrameLoop::Steps(80);
        Picture(FormatText("item_{0}", i));
        EXPECT_EQ(notice.object().GetBelow<UIItemDetail>()->item->SID(), SIDs[i + 1]);
        EXPECT_EQ(notice.closeButton->isActive(), i == 2);
        Tap(i == 2 ? *notice.closeButton : *notice.nextButton);
    }
    EXPECT_FALSE(isShown("UICreateItemNotice"));
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Reveals, NothingNewShowsNothing)
{
    UICreateUnitNotice::Play(UINotice::Message{});
    UICreateItemNotice::Play({"gone"});
    FrameLoop::Steps(5);
    EXPECT_FALSE(isShown("UICreateUnitNotice"));
    EXPECT_FALSE(isShown("UICreateItemNotice"));
    UICreateItemNotice::Play(true, {Item::Create("Sword_Normal")->SID()});
    EXPECT_TRUE(isShown("UICreateItemNotice")) << "the empty ones have ended";
    UICancelable::Cancel();
    EXPECT_FALSE(isShown("UICreateItemNotice"));
}

TEST_F(Reveals, WhoeverIsNewIsTold)
{
    std::vector<std::string> told;
    TriggerRegistry heard("UnitListCreate",
                          {.confirm = {Trigger::i, [&] {
                                           for (auto& SID : Trigger::i->blackboard.creatingUnitSIDList)
                                               told.push_back(SID);
                                       }}});
    Trigger::i->Register(heard);
    const std::vector<std::string> SIDs{Hire(Rarity::Normal), Hire(Rarity::Rare), Hire(Rarity::Epic)};
    UICreateUnitNotice::Play({SIDs[0]});
    FrameLoop::Steps(5);
    UICreateUnitNotice::Play({SIDs[1]}); // in the first one's place
    UICreateUnitNotice::Play(true, {SIDs[2]});
    FrameLoop::Steps(5);
    EXPECT_EQ(told.size(), 1u);
    for (int i = 0; i < 2; ++i) {
        UICancelable::Cancel(); // the back key
        FrameLoop::Steps(5);
    }
    EXPECT_FALSE(isShown("UICreateUnitNotice"));
    EXPECT_EQ(told, SIDs);
    EXPECT_EQ(Complaints(), "");
}
