// Tests the notices that present new heroes and items. Draws them into pictures/reveals/.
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
// Gives each test a started game that has reached the lobby on a headless screen. The screen is
// opened first, and 20 frames pass in the lobby before a test plays a notice.
struct Reveals : testing::Test {
    Reveals()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        FrameLoop::Steps(20);
    }
    // Creates a hero of this rarity. Returns its SID, or an empty text if there is no such hero.
    static std::string CreateHero(Rarity rarity)
    {
        // The hero is made from a reference with this faction, rank and rarity. Repeated calls can
        // use the same reference and still return a new SID.
        UnitReference* reference = UnitTable::i->FindReference([&](const UnitReference& each) {
            return each.attribute.faction() == UnitFactionName::Player && each.attribute.rank() == UnitRankName::Hero &&
                   each.attribute.rarity() == rarity;
        });
        return reference ? Unit::Create(true, UnitFactionName::Player, 1, *reference).SID() : "";
    }
    static void Tap(const SceneObject& target)
    {
        // The tap needs a frame to take effect, so a check may follow at once.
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

TEST_F(Reveals, AHeroEntersWithTheSoundOfItsRarityAndIsReported)
{
    int reports = 0;
    TriggerRegistry listener("UnitListCreate", {.confirm = {Trigger::i, [&] { ++reports; }}});
    Trigger::Register(listener);
    for (const Rarity rarity : {Rarity::Normal, Rarity::Magic, Rarity::Rare, Rarity::Epic, Rarity::Legendary}) {
        const std::string SID = CreateHero(rarity);
        if (SID.empty()) continue;
        const std::string name(EnumName(rarity));
        // Both counters run on from one rarity to the next, so the checks below compare with the
        // values before Play.
        const int before = reports, sounds = Sound::PlayCount("Reveal_" + name);
        UICreateUnitNotice::Play({SID});
        auto& notice = *UICreateUnitNotice::i();
        // The waits add up: pictures are taken about 0.1, 0.3, 0.7, 1.2 and 1.8 seconds after
        // Play.
        for (const float seconds : {0.1f, 0.2f, 0.4f, 0.5f, 0.6f}) {
            for (float time = 0; time < seconds; time += 0.02f) FrameLoop::Step(0.02f);
            // Static, so the numbers continue over the rarities: 00 to 04 for the first, 05 to 09
            // for the next.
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

TEST_F(Reveals, SkippingTurnsAllCardsOver)
{
    std::vector<std::string> SIDs;
    // Card 6 is legendary, 1, 3, 5, 7 and 9 are rare, and 0, 2, 4 and 8 are normal.
    for (int i = 0; i < 10; ++i)
        SIDs.push_back(CreateHero(i == 6 ? Rarity::Legendary : i % 2 ? Rarity::Rare : Rarity::Normal));
    int reports = 0;
    TriggerRegistry listener("UnitListCreate", {.confirm = {Trigger::i, [&] { ++reports; }}});
    Trigger::Register(listener);
    for (int times = 1; times <= 2; ++times) { // the notice must be able to play again
        UICreateUnitNotice::Play(SIDs);
        auto& notice = *UICreateUnitNotice::i();
        const auto countTurned = [&] {
            return std::ranges::count_if(notice.slotList, [](const auto& card) { return card->face->isActive(); });
        };
        // Without a skip the cards turn one after another: one after 10 frames, two to four after
        // 100. More than half of the ten are therefore still covered when the skip button is
        // tapped.
        FrameLoop::Steps(10);
        EXPECT_EQ(countTurned(), 1);
        FrameLoop::Steps(90);
        EXPECT_GT(countTurned(), 1);
        EXPECT_LT(countTurned(), 5);
        Picture(FormatText("ten_{0}_begin", times));
        Tap(notice.skipButton->object());
        FrameLoop::Steps(10);
        Picture(FormatText("ten_{0}_skipped", times));
        StepUntil([&] { return notice.closeButton->object().isActive(); });
        EXPECT_EQ(countTurned(), 10);
        // One report covers all ten heroes. In the second round this also shows that tapping a
        // card after the first round caused no further report.
        EXPECT_EQ(reports, times);
        Picture(FormatText("ten_{0}_end", times));
        Tap(notice.slotList[1]->object());
        FrameLoop::Steps(30);
        Picture(FormatText("ten_{0}_again", times));
        Tap(notice.closeButton->object());
    }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Reveals, SkippingShowsTheRarestHero)
{
    // With index 0 the legendary hero is already entering when the skip comes and must not start
    // again. With index 2 its turn hasn't come, and the skip must lead to it.
    for (const int legendaryIndex : {0, 2}) {
        std::vector<std::string> SIDs;
        for (int i = 0; i < 3; ++i)
            SIDs.push_back(CreateHero(i == legendaryIndex ? Rarity::Legendary : Rarity::Normal));
        const int entrances = Sound::PlayCount("Reveal_Legendary");
        UICreateUnitNotice::Play(SIDs);
        auto& notice = *UICreateUnitNotice::i();
        FrameLoop::Steps(5); // the first hero is still entering
        Tap(notice.skipButton->object());
        StepUntil([&] { return notice.closeButton->object().isActive(); });
        EXPECT_EQ(notice.rarityLabel->text, Translation::Get(RarityExtensions::ToTranslationKey(Rarity::Legendary)));
        EXPECT_EQ(Sound::PlayCount("Reveal_Legendary"), entrances + 1) << "a legendary hero must enter only once";
        Tap(notice.closeButton->object());
    }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Reveals, SkippingShowsTheRarestHeroAgainAfterALookAtAnother)
{
    UICreateUnitNotice::Play({CreateHero(Rarity::Normal), CreateHero(Rarity::Legendary), CreateHero(Rarity::Normal)});
    auto& notice = *UICreateUnitNotice::i();
    // The legendary card has already been turned by now. The look at card 0 changes the label to
    // Normal, so the skip must actively return to card 1.
    StepUntil([&] { return notice.slotList[1]->face->isActive(); });
    Tap(notice.slotList[0]->object());
    EXPECT_EQ(notice.rarityLabel->text, Translation::Get(RarityExtensions::ToTranslationKey(Rarity::Normal)));
    Tap(notice.skipButton->object());
    StepUntil([&] { return notice.closeButton->object().isActive(); });
    EXPECT_EQ(notice.rarityLabel->text, Translation::Get(RarityExtensions::ToTranslationKey(Rarity::Legendary)));
}

TEST_F(Reveals, HeroesWithoutACardFollowInASecondNotice)
{
    // 14 heroes are more than one notice can hold. The sets ignore order and repeats, so the
    // comparison at the end only asks whether each hero had a card.
    std::set<std::string> created, seen;
    while (created.size() < 14) created.insert(CreateHero(Rarity::Normal));
    UICreateUnitNotice::Play(true, {created.begin(), created.end()});
    auto& notice = *UICreateUnitNotice::i();
    for (int times = 0; times < 2; ++times) {
        FrameLoop::Steps(5);
        for (const auto& card : notice.slotList)
            if (card->object().isActive()) seen.insert(card->unit->SID());
        // Leaving the first notice brings up the remaining heroes in the same object; leaving the
        // second one closes it.
        notice.Leave();
    }
    EXPECT_EQ(seen, created);
    EXPECT_FALSE(isShown("UICreateUnitNotice"));
}

TEST_F(Reveals, ItemsAreShownOneByOneWithTheirDetails)
{
    // The first SID belongs to no item and must be passed over, so the item shown in round i is
    // SIDs[i + 1].
    std::vector<std::string> SIDs{"missing"};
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

TEST_F(Reveals, NoNoticeAppearsWithoutHeroesOrItems)
{
    UICreateUnitNotice::Play(UINotice::Message{});
    UICreateItemNotice::Play({"missing"});
    FrameLoop::Steps(5);
    EXPECT_FALSE(isShown("UICreateUnitNotice"));
    EXPECT_FALSE(isShown("UICreateItemNotice"));
    // With true a notice waits for the one that is playing. It appears at once here, which shows
    // that the empty calls left nothing playing.
    UICreateItemNotice::Play(true, {Item::Create("Sword_Normal")->SID()});
    EXPECT_TRUE(isShown("UICreateItemNotice")) << "empty notices must not block the next one";
    UICancelable::Cancel();
    EXPECT_FALSE(isShown("UICreateItemNotice"));
}

TEST_F(Reveals, AllNewHeroesAreReportedEvenIfTheirNoticeIsReplaced)
{
    // A vector keeps order and repeats, so the final comparison shows that each hero is reported
    // exactly once and in the order of the calls.
    std::vector<std::string> reported;
    TriggerRegistry listener("UnitListCreate",
                             {.confirm = {Trigger::i, [&] {
                                              for (auto& SID : Trigger::i->blackboard.creatingUnitSIDList)
                                                  reported.push_back(SID);
                                          }}});
    Trigger::Register(listener);
    const std::vector<std::string> SIDs{CreateHero(Rarity::Normal), CreateHero(Rarity::Rare), CreateHero(Rarity::Epic)};
    UICreateUnitNotice::Play({SIDs[0]});
    FrameLoop::Steps(5);
    UICreateUnitNotice::Play({SIDs[1]}); // replaces the first notice
    UICreateUnitNotice::Play(true, {SIDs[2]});
    FrameLoop::Steps(5);
    // The hero of the replaced notice has been reported. The second notice is still playing and
    // the third waits, so neither counts yet.
    EXPECT_EQ(reported.size(), 1u);
    // One cancel ends the second notice and lets the third begin, the other ends the third.
    for (int i = 0; i < 2; ++i) {
        UICancelable::Cancel(); // the back key
        FrameLoop::Steps(5);
    }
    EXPECT_FALSE(isShown("UICreateUnitNotice"));
    EXPECT_EQ(reported, SIDs);
    EXPECT_EQ(Complaints(), "");
}
