// Plays the game like players who never spend real money. After changes to the tables, this shows whether the nights
// (the stages of the scenario) can still be won, and with which heroes. The scripts tests/campaign, tests/sieges and
// tests/options run longer versions.
#include "account/account.h"
#include "account/asset.h"
#include "campaign_player.h"
#include "common/clock.h"
#include "core/job.h"
#include "engine/game_time.h"
#include "engine/random.h"
#include "fight_watch.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "items/item.h"
#include "screens/lobby/ui_dungeon_window.h"
#include "shop/chest.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "started_game.h"
#include "units/unit.h"
#include "units/unit_effect.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <iostream>
#include <map>
#include <ranges>

namespace {
constexpr int nightsInChapter = 20, nightsInQuality = 200;
constexpr float frame = 1 / 30.0f;

// Amounts of assets, by name. All fragments count as one asset, and so do all chests.
using Stock = std::map<std::string, std::int64_t>;

struct Battle {
    bool isWon = false, hasHeroFallen = false;
    float seconds = 0;
    float lowestHealth = 1; // the lowest average health of the player's heroes
    Stock pay;
    FightWatch watch;

    void Look(float passed)
    {
        seconds += passed;
        watch.Look(passed);
        const std::vector<Unit*> heroes = Player::Heroes();
        float health = 0;
        for (const Unit* hero : heroes) {
            hasHeroFallen |= hero->isConsumed;
            health += hero->isConsumed ? 0 : hero->isLive() ? hero->health->percent() : 1;
        }
        lowestHealth = std::min(lowestHealth, health / static_cast<float>(heroes.size()));
    }
};

// Returns the number in this environment variable, or `fallback` if it isn't set.
int Setting(const char* name, int fallback)
{
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : fallback;
}

std::string NameOf(const Asset& asset)
{
    if (asset.category() == AssetCategory::Fragment) return "fragments";
    return asset.SID() == Asset::gold ? "gold" : asset.SID() == Asset::gems ? "gems" : asset.SID();
}

Stock StockNow()
{
    Stock stock{{"chests", std::ssize(ChestTable::i->instanceList)}, {"experience", Account::i->accountExp()}};
    for (const Asset* asset : AssetTable::i->instanceList) stock[NameOf(*asset)] += asset->currentAmount();
    return stock;
}

// Describes all living units of a battle that doesn't end.
std::string LivingUnits()
{
    std::string text;
    for (const Unit* unit : Unit::activeList)
        if (unit->isLive())
            text += FormatText("\n  {0} {1}: {2}, {3:P0} of {4:N0} at {5:F1} {6:F1}", unit->attribute.faction(),
                               unit->model(), unit->figure->state, unit->health->percent(), unit->health->max,
                               unit->position().x, unit->position().z);
    return text;
}

Battle Fight(ContextName mode, int night)
{
    constexpr float longest = 600;
    const auto quality = static_cast<StageQuality>((night - 1) / nightsInQuality);
    const Ref<Stage> before = Stage::current();
    while (!Stage::Translate(mode, quality, (night - 1) % nightsInQuality + 1)) FrameLoop::Step(frame);
    StepUntil([&] { return before != Stage::current() && !UIMask::isRunning; });

    Battle battle;
    bool isOver = false;
    const Stock owned = StockNow();
    TriggerBlackboard& blackboard = Trigger::i->blackboard;
    TriggerRegistryList registries;
    const auto listen = [&](const char* event, auto confirm) {
        registries.emplace_back(event, TriggerHandlers{.confirm = {Trigger::i, confirm}});
    };
    listen("StageWin", [&] { isOver = battle.isWon = true; });
    listen("StageLose", [&] { isOver = true; });
    listen("UnitDamage", [&] { battle.watch.SeeDamage(*blackboard.damagingUnit); });
    listen("AbilityHit", [&] { battle.watch.SeeAttacker(blackboard.hittingUnit.Get()); });
    Trigger::Register(registries);
    while (!isOver && battle.seconds < longest) {
        FrameLoop::Step(frame);
        const float seconds = CLOCK::i->deltaTime();
        battle.Look(seconds);
        Player::UseSkills(seconds);
    }
    EXPECT_TRUE(isOver) << "night " << night << " doesn't end" << LivingUnits();
    FrameLoop::Steps(2);
    battle.pay = StockNow();
    for (const auto& [kind, amount] : owned) battle.pay[kind] -= amount;
    return battle;
}

Battle Fight(int night)
{
    return Fight(ContextName::Scenario, night);
}

int Seed()
{
    return Setting("CAMPAIGN_SEED", 7);
}

std::string Name()
{
    return FormatText("{0} {1}", Player::Name(), Seed());
}

// The results of a chapter, or of the part of it that was played.
struct Chapter {
    int nights = 0, wonAtOnce = 0, battles = 0, defeats = 0;
    Stock pay;
    float seconds = 0, shortest = 1e9f, longest = 0;
    FightWatch watch;
    int victoriesWithFallen = 0;
    std::vector<float> lowestHealths; // of the heroes in each victory
    int hardest = 0, mostTries = 1;   // the night that needed the most tries, and their number
    int firstDefeat = 0;
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();

    void Add(const Battle& battle)
    {
        ++battles;
        defeats += !battle.isWon;
        for (const auto& [kind, amount] : battle.pay) pay[kind] += amount;
        seconds += battle.seconds;
        watch += battle.watch;
        shortest = std::min(shortest, battle.seconds);
        longest = std::max(longest, battle.seconds);
        if (!battle.isWon) return;
        victoriesWithFallen += battle.hasHeroFallen;
        lowestHealths.push_back(battle.lowestHealth);
    }

    // Says how dangerous the victories were.
    std::string Danger() const
    {
        if (lowestHealths.empty()) return "no victories";
        std::vector<float> sorted = lowestHealths;
        std::ranges::sort(sorted);
        return FormatText(
            "a hero fell in {0:P0} of the victories, and in half of them the team's health sank below {1:P0}",
            static_cast<float>(victoriesWithFallen) / static_cast<float>(sorted.size()), sorted[sorted.size() / 2]);
    }

    // Returns the average pay of a battle.
    std::string Pay() const
    {
        std::string text;
        for (const auto& [kind, amount] : pay)
            if (amount)
                text += FormatText("{0}{1:N1} {2}", text.empty() ? "" : ", ",
                                   static_cast<double>(amount) / static_cast<double>(battles), kind);
        return text;
    }

    void Print(int number) const
    {
        std::string heroes;
        for (const Unit* hero : Player::Heroes()) heroes += FormatText(" {0} {1}", hero->model(), hero->level());
        const std::chrono::duration<float> taken = std::chrono::steady_clock::now() - begin;
        std::cout << Name()
                  << FormatText(", chapter {0}: {1} nights, {2} won at the first try", number, nights, wonAtOnce)
                  << FormatText(", {0} of {1} battles lost, {2:F0} s each", defeats, battles,
                                seconds / static_cast<float>(battles))
                  << FormatText(" ({0:F0} to {1:F0})", shortest, longest)
                  << (hardest ? FormatText(", hardest was night {0} with {1} tries", hardest, mostTries) : "") << "; "
                  << Danger()
                  << FormatText("; heroes and levels:{0}; average pay {1}; {2:N0} gold and {3:N0} gems left", heroes,
                                Pay(), Player::Gold().currentAmount(), Player::Gems().currentAmount())
                  << "; " << watch.Text()
                  << FormatText("; took {0:F1} s of real time a battle", taken.count() / static_cast<float>(battles))
                  << std::endl;
    }
};

// Plays a night until it is won. After each defeat, repeats the night before it for its gold. Returns false if the
// player gives up.
bool Play(int night, Chapter& chapter)
{
    constexpr int patience = 40;
    const auto fight = [&](int which) {
        Player::Prepare();
        Player::TakeTorch();
        const Battle battle = Fight(which);
        chapter.Add(battle);
        return battle.isWon;
    };
    ++chapter.nights;
    for (int tries = 1; tries <= patience; ++tries) {
        if (fight(night)) {
            chapter.wonAtOnce += tries == 1;
            if (tries > chapter.mostTries) {
                chapter.hardest = night;
                chapter.mostTries = tries;
            }
            return true;
        }
        if (!chapter.firstDefeat) chapter.firstDefeat = night;
        if (Player::habits == Player::Habits::Careless)
            return false; // one defeat is enough, since careless players never get stronger
        if (night > 1) fight(night - 1);
    }
    std::cout << Name() << ": night " << night << " couldn't be won in " << patience << " tries" << std::endl;
    return false;
}

// How many battles the player has fought in each siege of each nest.
std::map<ContextName, std::vector<int>> siegeTries;

// Prints the number of battles for each siege, with a "-" behind it if the siege wasn't won.
void PrintSieges()
{
    for (const auto& [mode, tries] : siegeTries) {
        std::string text;
        const int won = ContextExtension::ToContext(mode)->stageControl.maxStageIdx();
        for (int i = 0; i < std::ssize(tries); ++i) text += FormatText(" {0}{1}", tries[i], i < won ? "" : "-");
        std::cout << Name() << FormatText(", tries for each siege of {0}:", mode) << text << std::endl;
    }
}

// With RAIDS=1, the player attacks a nest after each night: the latest one that is open and has no stronger enemies
// than the night. Keen players try every new siege once, however strong its enemies are.
void Raid(int night, Chapter& raids)
{
    const std::vector<Context*> nests = UIDungeonWindow::Nests();
    for (const Context* each : std::views::reverse(nests)) {
        const Context& nest = *each;
        const ContextName mode = nest.model();
        if (!nest.isEnable()) continue;
        const int siege = UIDungeonWindow::NextSiege(nest);
        std::vector<int>& tries = siegeTries[mode];
        const bool isFirstTry = Player::habits == Player::Habits::Keen && std::ssize(tries) < siege;
        const int difficulty = StageTable::Find(mode, StageQuality::Normal, siege)->difficulty;
        if (difficulty > 1 + (night - 1) / 5 && !isFirstTry) continue;
        if (nest.stageControl.maxStageIdx() < siege) {
            tries.resize(siege);
            ++tries.back();
        }
        Player::Prepare();
        Player::TakeTorch();
        raids.Add(Fight(mode, siege));
        return;
    }
}

// Gives the heroes a new item of this rarity for each slot.
void EquipHeroes(const char* rarity)
{
    const auto& worn = *Account::i->faction()->equip.currentDeck();
    int slot = 0;
    for (const char* kind : {"Sword", "Shield", "Helmet", "Armor", "Amulet", "Rune"})
        worn.GetSlot(slot++)->SetValue(Item::Create(FormatText("{0}_{1}", kind, rarity)));
}
}

TEST(Campaign, NewPlayersWinTheFirstNights)
{
    const int first = Setting("CAMPAIGN_FIRST", 1), last = Setting("CAMPAIGN_LAST", 5);
    Player::habits = static_cast<Player::Habits>(Setting("CAMPAIGN_PLAYER", 2));
    const bool isCareless = Player::habits == Player::Habits::Careless;
    Player::battlesPerDay = Setting("BATTLES_PER_DAY", Player::battlesPerDay);
    Random::Seed(Seed());
    const int begin = Setting("CAMPAIGN_BEGIN", 1); // if above 1, continues a save that tests/campaign has kept
    WallClock::Set(WallClock::ToTicks({2031, 3, 7, 18, 0, 0, 0, 0}));
    WallClock::Advance(24.0 * 60 * 60 * (begin - 1));
    StartGame();
    EnterTheLobby();
    Chapter chapter, raids;
    int firstDefeat = 0, lanterns = Account::i->vipLevel();
    std::string lit; // the nights in which a new VIP level lit a lantern
    for (int night = begin; night <= last; ++night) {
        const bool isHeld = Play(night, chapter);
        for (; lanterns < Account::i->vipLevel(); ++lanterns) lit += FormatText(" {0}", night);
        ASSERT_TRUE(isHeld || isCareless);
        if (!firstDefeat) firstDefeat = chapter.firstDefeat;
        if (isHeld && Setting("RAIDS", 0)) Raid(night, raids);
        if (isHeld && night % nightsInChapter != 0 && night != last) continue;
        if (night >= first) chapter.Print((night - 1) / nightsInChapter + 1);
        if (raids.battles)
            std::cout << Name()
                      << FormatText(", raids: {0} of {1} lost, {2:F0} s each ({3:F0} to {4:F0}), average pay {5}",
                                    raids.defeats, raids.battles, raids.seconds / static_cast<float>(raids.battles),
                                    raids.shortest, raids.longest, raids.Pay())
                      << std::endl;
        if (!isHeld) break;
        chapter = raids = {};
    }
    PrintSieges();
    if (!lit.empty()) std::cout << Name() << ", lanterns lit in nights" << lit << std::endl;
    std::cout << Name() << (firstDefeat ? FormatText(", first defeat in night {0}", firstDefeat) : ", no defeat")
              << std::endl;
    EXPECT_TRUE(firstDefeat == 0 || firstDefeat >= 5) << "new players must win the first four nights";
    if (last < nightsInQuality && !isCareless) {
        EXPECT_EQ(ContextExtension::ToContext(ContextName::Scenario)->stageControl.currentStageIdx(), last + 1);
    }
}

// Sends random groups of heroes into one night of each chapter, and checks how often each hero is in a group that wins.
// Each hero is trained for the same amount of gold. The amount grows after a defeat and shrinks after a victory, so
// that about one group in three wins.
TEST(Campaign, EveryHeroIsUseful)
{
    const int first = Setting("CAMPAIGN_FIRST", 1), last = Setting("CAMPAIGN_LAST", 20), rounds = Setting("LINEUPS", 5);
    constexpr int groupSize = 6;
    constexpr int calibrations = 20; // battles that only find the right amount of gold, and don't count
    Random::Seed(7);
    StartGame();
    EnterTheLobby();
    std::vector<UnitReference*> heroes = UnitTable::i->FindReferences(
        [](const UnitReference& unit) { return unit.attribute.rank() == UnitRankName::Hero; });
    struct Result {
        int fought = 0, won = 0;
        float ShareWon() const { return static_cast<float>(won) / static_cast<float>(std::max(fought, 1)); }
    };
    using Results = std::map<std::string, Result>;
    // Returns the heroes, those first who won the largest part of their battles.
    const auto sort = [](const Results& results) {
        std::vector<std::pair<std::string, Result>> sorted(results.begin(), results.end());
        std::ranges::stable_sort(sorted, std::greater(), [](const auto& hero) { return hero.second.ShareWon(); });
        return sorted;
    };
    Results results;
    int victories = 0;
    for (int night = first + 14; night <= last; night += nightsInChapter) {
        Results here;
        const int enemies = 1 + night / 5;
        for (Unit* unit : UnitTable::i->FindInstances([](const Unit& each) { return each.isCore(); }))
            unit->SetLevel(enemies);
        if (night > nightsInQuality) EquipHeroes("Legendary"); // without it, nobody wins the last nights
        float purse = 20 * std::pow(static_cast<float>(enemies), 2.5f) * std::pow(1.04f, static_cast<float>(enemies));
        for (int round = -calibrations; round < rounds; ++round) {
            std::vector<Unit*> group;
            for (int place = 0; place < groupSize; ++place) {
                std::swap(heroes[place], heroes[Random::Range(place, static_cast<int>(heroes.size()))]);
                group.push_back(&Unit::Create(true, UnitFactionName::Player, 1, *heroes[place]));
                Player::Gold().Set(static_cast<std::int64_t>(purse));
                Player::Gems().Set(1000);
                while (Player::Improve(*group.back())) {
                }
            }
            Player::SetHeroes(group);
            const bool isWon = Fight(night).isWon;
            purse *= isWon ? 0.81f : 1.11f;
            victories += isWon && round >= 0;
            for (Unit* hero : group) {
                for (Results* each : {&results, &here}) {
                    (*each)[hero->model()].fought += round >= 0;
                    (*each)[hero->model()].won += round >= 0 && isWon;
                }
                hero->Dispose();
            }
        }
        std::string text;
        for (const auto& [hero, result] : sort(here)) text += FormatText(" {0} {1:P0}", hero, result.ShareWon());
        std::cout << FormatText("night {0}, battles won with each hero:", night) << text << std::endl;
    }
    for (const auto& [hero, result] : sort(results)) {
        const float share = static_cast<float>(result.won) / static_cast<float>(std::max(victories, 1));
        std::cout << FormatText("{0} is in {1:P0} of the winning groups, and wins {2:P0} of the battles", hero, share,
                                result.ShareWon())
                  << std::endl;
        if (victories < 100) continue;
        EXPECT_GT(share, 0.05f) << hero << " is too weak";
        EXPECT_LT(share, 0.75f) << hero << " is too strong";
    }
}

TEST(Campaign, SkillsAndEquipmentMakeANightEasier)
{
    constexpr int night = 13, battles = 8; // with fewer battles, the result would depend on luck
    WallClock::Set(WallClock::ToTicks({2031, 3, 7, 18, 0, 0, 0, 0}));
    StartGame();
    EnterTheLobby();
    struct Outcome {
        float score = 0;  // battle score of the deck
        float health = 0; // of all heroes at the end of each battle, summed
        int won = 0;
    };
    const auto fight = [&] {
        const Deck* deck =
            DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
        Outcome outcome{.score = DeckExtension::ToBattleScore(*deck)};
        for (int seed = 1; seed <= battles; ++seed) {
            Random::Seed(seed);
            outcome.won += Fight(night).isWon;
            for (const Unit* unit : deck->slot.units())
                if (unit->isLive()) outcome.health += unit->health->percent();
        }
        std::cout << FormatText("score {0:N0}: won {1}, health {2:P0}", outcome.score, outcome.won, outcome.health)
                  << std::endl;
        return outcome;
    };
    Player::habits = Player::Habits::Careless;
    const Outcome withoutSkills = fight();
    Player::habits = Player::Habits::Keen;
    const Outcome bare = fight();
    EXPECT_GT(static_cast<float>(bare.won) + bare.health,
              static_cast<float>(withoutSkills.won) + withoutSkills.health + 1)
        << "casting skills must make a clear difference";
    EquipHeroes("Epic");
    const Outcome worn = fight();
    EXPECT_GT(worn.score, bare.score);
    EXPECT_EQ(worn.won, battles);
    EXPECT_GT(worn.health, bare.health);
}

// Run by tests/sieges, with a save that tests/campaign has kept. SIEGE=1 is the first nest.
TEST(Campaign, SiegesCanBeWon)
{
    const int nest = Setting("SIEGE", 0), first = Setting("SIEGE_FIRST", 1), last = Setting("SIEGE_LAST", 1);
    if (!nest) GTEST_SKIP() << "needs a save; use tests/sieges";
    Player::habits = static_cast<Player::Habits>(Setting("CAMPAIGN_PLAYER", 1));
    WallClock::Set(WallClock::ToTicks({2031, 3, 7, 18, 0, 0, 0, 0}));
    WallClock::Advance(24.0 * 60 * 60 * Setting("CAMPAIGN_BEGIN", 1));
    StartGame();
    EnterTheLobby();
    const std::vector<Context*> nests = UIDungeonWindow::Nests();
    ASSERT_LE(nest, std::ssize(nests)) << "there are no more nests";
    const ContextName mode = nests[nest - 1]->model();
    Player::Prepare();
    for (int siege = first; siege <= last; ++siege) {
        const int battles = Setting("BATTLES", 4);
        int won = 0;
        std::string results;
        for (int seed = 1; seed <= battles; ++seed) {
            Random::Seed(seed);
            const Battle battle = Fight(mode, siege);
            won += battle.isWon;
            int heroes = 0;
            float health = 0;
            for (const Unit* unit : Unit::activeList) {
                heroes += unit->isLive() && unit->attribute.rank() == UnitRankName::Hero;
                if (unit->isLive() && unit->isCore() && unit->attribute.faction() == UnitFactionName::Bot)
                    health = unit->health->percent();
            }
            results += FormatText("; {0} in {1:F0} s, {2} heroes left{3}", battle.isWon ? "won" : "lost",
                                  battle.seconds, heroes, battle.isWon ? "" : FormatText(", nest at {0:P0}", health));
        }
        std::cout << FormatText("{0}, siege {1}: {2} of {3} won", mode, siege, won, battles) << results << std::endl;
    }
}

// Run by tests/options, with a save that tests/campaign has kept. Measures how much an option of equipment helps: the
// heroes wear it five times, and nothing else. They try a later night after each victory and an earlier one after each
// defeat. This finds the night that they win every other time.
TEST(Campaign, MeasuresTheWorthOfOneOption)
{
    const char* model = std::getenv("OPTION");
    if (!model) GTEST_SKIP() << "needs a save; use tests/options";
    constexpr int copies = 5, calibrations = 15, battles = 90, step = 4;
    Player::habits = Player::Habits::Keen;
    StartGame();
    EnterTheLobby();
    UnitFaction& player = *UnitFactionTable::Find(UnitFactionName::Player);
    for (const auto& slot : player.equip.currentDeck()->slotList) slot->SetValue(nullptr);
    if (*model) {
        const std::vector<UnitEffectReference*> worn(copies, UnitEffectExtension::ToUnitEffectModel(model));
        UnitEffectExtension::AddTo(worn, player);
        for (Unit* hero : Player::Heroes()) UnitEffectExtension::AddTo(worn, hero->data.managed);
    }
    int night = Setting("NIGHT", 420), sum = 0;
    for (int battle = -calibrations; battle < battles; ++battle) {
        Random::Seed(battle + calibrations + 1);
        night = std::clamp(night + (Fight(night).isWon ? step : -step), 1, 3 * nightsInQuality);
        if (battle >= 0) sum += night;
    }
    std::cout << "night " << sum / battles << (*model ? " with " : " with nothing") << model << std::endl;
}
