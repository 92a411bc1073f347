// Plays the scenario as somebody would who pays nothing: with the heroes that come to him, the rewards of his deeds,
// levels for the gold that he earns, and skills as soon as they are ready. Whoever changes the tables sees here whether
// the nights can be won.
// tests/campaign plays as many as it is told to, and prints a line for each chapter.
#include "account/achievement.h"
#include "account/asset.h"
#include "common/clock.h"
#include "core/job.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "platform/random.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "started_game.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>

namespace {
constexpr int nightsInChapter = 20, nightsInQuality = 200;
constexpr float frame = 1 / 30.0f;

struct Battle {
    bool isWon = false;
    float seconds = 0;
};

Asset& Gold()
{
    return *AssetExtension::ToAssetEntity("Currency_001");
}

std::vector<Unit*> Heroes()
{
    return DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0)
        ->slot.units();
}

// Asks for one more level, or one more grade when there is none left. False when it can't be paid.
bool Improve(Unit& unit)
{
    TriggerBlackboard& asked = Trigger::i->blackboard;
    const int level = unit.level(), grade = unit.grade();
    asked.levelingUnit = &unit;
    asked.unitLevelingAmount = 1;
    Trigger::i->Report("UnitLevelUpRequest");
    if (unit.level() > level) return true;
    asked.upgradingUnit = &unit;
    asked.unitGradingAmount = 1;
    Trigger::i->Report("UnitUpgradeRequest");
    return unit.grade() > grade;
}

void CollectRewards()
{
    for (Achievement* achievement : AchievementTable::i->FindInstances(
             [](const Achievement& one) { return !one.reference->system && one.isComplete() && !one.isRewarded(); })) {
        Trigger::i->blackboard.progressingAchievement = achievement;
        Trigger::i->Report("GetReward");
    }
}

// Free places in the line-up go to the strongest of those who came.
void ChooseHeroes()
{
    Deck& deck = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
    std::vector<Unit*> heroes = UnitTable::i->FindInstances([](const Unit& unit) {
        return unit.attribute.faction() == UnitFactionName::Player &&
               unit.attribute.category() == UnitCategoryName::Combatant;
    });
    std::ranges::stable_sort(heroes, std::greater(),
                             [](const Unit* hero) { return UnitExtension::ToBattleScore(*hero); });
    for (Unit* hero : heroes) {
        if (deck.slot.Contains(*hero)) continue;
        for (int place = 0; place < deck.slot.Count(); ++place) {
            if (deck.slot[place]) continue;
            deck.slot.SetSlotUnit(place, hero);
            break;
        }
    }
}

void SpendGold()
{
    for (bool hasSpent = true; hasSpent;) {
        std::vector<Unit*> heroes = Heroes();
        std::ranges::stable_sort(heroes, {}, &Unit::level);
        hasSpent = std::ranges::any_of(heroes, [](Unit* hero) { return Improve(*hero); });
    }
}

void CastSkills()
{
    for (Unit* hero : Heroes())
        if (hero->isRecognizable() && hero->figure->AI->state->CheckCastable()) hero->figure->AI->state->CastSkill();
}

// Who still stands on the field, what he does and how he is.
std::string Standing()
{
    std::string text;
    for (const Unit* unit : Unit::activeList)
        if (unit->isLive())
            text += FormatText("\n  {0} {1}: {2}, {3:P0} of {4:N0} at {5:F1} {6:F1}", unit->attribute.faction(),
                               unit->model(), unit->figure->state, unit->health->percent(), unit->health->max,
                               unit->position().x, unit->position().z);
    return text;
}

Battle Fight(int night)
{
    constexpr float longest = 600;
    const auto quality = static_cast<StageQuality>((night - 1) / nightsInQuality);
    const Ref<Stage> before = Stage::current();
    while (!Stage::Translate(ContextName::Scenario, quality, (night - 1) % nightsInQuality + 1)) FrameLoop::Step(frame);
    StepUntil([&] { return before != Stage::current() && !UIMask::isRunning; });

    Battle battle;
    bool isOver = false;
    TriggerRegistry win("StageWin", {.confirm = {Trigger::i, [&] { isOver = battle.isWon = true; }}}),
        loss("StageLose", {.confirm = {Trigger::i, [&] { isOver = true; }}});
    Trigger::i->Register(win);
    Trigger::i->Register(loss);
    for (int step = 0; !isOver && battle.seconds < longest; ++step) {
        FrameLoop::Step(frame);
        battle.seconds += CLOCK::i->deltaTime();
        if (step % 15 == 0) CastSkills();
    }
    EXPECT_TRUE(isOver) << "night " << night << " never ends" << Standing();
    return battle;
}

// A chapter, or what was played of it.
struct Chapter {
    int nights = 0, wonAtOnce = 0, battles = 0;
    float seconds = 0, shortest = 1e9f, longest = 0;
    int hardest = 0, mostTries = 1; // the night that took the most

    void Print(int number) const
    {
        const std::vector<Unit*> heroes = Heroes();
        int levels = 0;
        for (const Unit* hero : heroes) levels += hero->level();
        std::cout << FormatText("chapter {0}: {1} nights, {2} won at the first try", number, nights, wonAtOnce)
                  << FormatText(", {0} battles of {1:F0} s", battles, seconds / std::max(battles, 1))
                  << FormatText(" ({0:F0} to {1:F0}), heroes at level {2:F1}", shortest, longest,
                                static_cast<float>(levels) / std::max<int>(heroes.size(), 1))
                  << FormatText(", {0:N0} gold left", Gold().currentAmount())
                  << (hardest ? FormatText(", hardest was night {0} with {1} tries", hardest, mostTries) : "")
                  << std::endl;
    }
};

// Plays a night until it is won; after a defeat he fights the one before again, for its gold. False when he gives up.
bool Play(int night, Chapter& chapter)
{
    constexpr int patience = 40;
    ++chapter.nights;
    for (int tries = 1; tries <= patience; ++tries) {
        CollectRewards();
        ChooseHeroes();
        SpendGold();
        const Battle battle = Fight(night);
        ++chapter.battles;
        chapter.seconds += battle.seconds;
        chapter.shortest = std::min(chapter.shortest, battle.seconds);
        chapter.longest = std::max(chapter.longest, battle.seconds);
        if (battle.isWon) {
            chapter.wonAtOnce += tries == 1;
            if (tries > chapter.mostTries) {
                chapter.hardest = night;
                chapter.mostTries = tries;
            }
            return true;
        }
        if (night > 1) Fight(night - 1);
    }
    std::cout << "night " << night << " can't be won" << std::endl;
    return false;
}
}

TEST(Campaign, ANewPlayerWinsTheFirstNights)
{
    const auto told = [](const char* name, int otherwise) {
        const char* text = std::getenv(name);
        return text ? std::atoi(text) : otherwise;
    };
    const int first = told("CAMPAIGN_FIRST", 1), last = told("CAMPAIGN_LAST", 5);
    Random::Seed(7);
    StartGame();
    EnterTheLobby();
    Chapter chapter;
    for (int night = 1; night <= last; ++night) {
        ASSERT_TRUE(Play(night, chapter));
        if (night % nightsInChapter != 0 && night != last) continue;
        if (night >= first) chapter.Print((night - 1) / nightsInChapter + 1);
        EXPECT_TRUE(night > nightsInChapter || chapter.wonAtOnce == chapter.nights);
        chapter = {};
    }
    if (last < nightsInQuality) {
        EXPECT_EQ(ContextExtension::ToContext(ContextName::Scenario)->stageControl.currentStageIdx(), last + 1);
    }
}
