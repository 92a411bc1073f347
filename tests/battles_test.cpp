// Lets random groups of units fight on random battlefields until one faction is defeated. Every battle must end, no
// unit may get stuck in a state, all values must stay finite, and nothing may be left afterwards. tests/battles plays
// any number of battles.
#include "abilities/buff.h"
#include "abilities/projectile.h"
#include "battlefield.h"
#include "common/object_pool.h"
#include "complaints.h"
#include "fight_watch.h"
#include "units/unit_faction.h"

#include <cmath>
#include <cstdio>
#include <map>

namespace {
// Plays seeded battles in steps of a thirtieth of a second. For each seed, Fight() loads a path
// scene, adds a group for each faction and sends both to the same middle, then steps until a
// faction has no fighter left or the health stops falling. Check() examines every active unit
// after each step. Faults don't stop the run: ReportError() prints and counts them, and the test
// compares the count with zero at the end.
constexpr float frame = 1.0f / 30;

// The hits, errors and `watch` add up over all battles, while `battle`, `time` and `watches` start
// anew with each one.
struct Battles : Battlefield {
    int hits = 0, errors = 0;
    std::string battle; // its name, for messages
    float time = 0;     // seconds since the battle began
    FightWatch watch;   // measures all battles together

    struct Watch {
        FigureStateID state = FigureStateID::None;
        float since = 0; // the battle's time when the state began
    };
    // The keys are plain pointers, so the map is cleared after each battle; a later unit could get
    // the address of a disposed one.
    std::map<Unit*, Watch> watches;

    void ReportError(const std::string& fault)
    {
        ++errors;
        std::printf("%s, second %.1f: %s\n", battle.c_str(), time, fault.c_str());
    }

    static UnitReference& AnyUnit()
    {
        // Built once, at the first call, so the tables must be loaded by then. Entries without a
        // model can't get a figure and are left out.
        static const auto all =
            UnitTable::i->FindReferences([](const UnitReference& unit) { return !unit.model.empty(); });
        return *all[Random::Range(0, static_cast<int>(all.size()))];
    }

    // Adds one to six random units. The first one can walk and attack, so that the battle can be decided.
    void AddGroup(UnitFactionName faction, SceneObject& middle)
    {
        // The same rule as in isFighter(), but for table entries, before a unit exists. Keep the
        // two alike: a group without a fighter would lose at once.
        const auto canDecide = [](const UnitReference& unit) {
            return unit.attribute.category() == UnitCategoryName::Combatant &&
                   unit.attribute.role() != UnitRoleName::Healer;
        };
        std::vector<UnitReference*> group;
        // The upper end is excluded, so this makes one to six units, and the level below is 1 to
        // 29 for the whole group.
        for (int i = Random::Range(1, 7); i > 0; --i) group.push_back(&AnyUnit());
        while (!canDecide(*group[0])) group[0] = &AnyUnit();
        const int level = Random::Range(1, 30);
        for (UnitReference* reference : group) {
            // The player's group starts at z from -5 to -2, the bot's from 2 to 5. Braces evaluate
            // their values from left to right, so a seed gives the same places with any compiler.
            const Vector3 place{Random::Range(-3.0f, 3.0f), 0,
                                Random::Range(2.0f, 5.0f) * (faction == UnitFactionName::Player ? -1.0f : 1.0f)};
            Unit& unit = Unit::Create(false, faction, level, *reference);
            FrameLoop::StartCoroutine(unit.SummonInitialize(unit, place, Unit::MinionDestinationType::SummonPosition));
            // Gives the figure up to 2000 frames, about 67 seconds of game time, and then reports
            // it instead of throwing as Add() does.
            for (int i = 0; i < 2000 && !unit.figure; ++i) FrameLoop::Step(frame);
            if (!unit.figure) ReportError(reference->MID + " has no figure");
            // Both groups get the same destination, so they run into each other.
            unit.destinationPivot = &middle;
        }
    }

    // Returns whether this unit can keep a battle going. Minions, turrets and healers can't.
    static bool isFighter(const Unit& unit)
    {
        return !unit.isMinion() && unit.attribute.category() == UnitCategoryName::Combatant &&
               unit.attribute.role() != UnitRoleName::Healer;
    }
    static bool isStanding(UnitFactionName faction)
    {
        return std::ranges::any_of(Unit::activeList, [&](const Unit* unit) {
            return unit->attribute.faction() == faction && isFighter(*unit);
        });
    }
    // The sum covers the fighters of both factions. Minions are left out, so summoning more of
    // them neither hides nor fakes progress.
    static float Health()
    {
        float sum = 0;
        for (const Unit* unit : Unit::activeList)
            if (isFighter(*unit)) sum += unit->health->current;
        return sum;
    }

    void Check(Unit& unit)
    {
        const Vector3 place = unit.position();
        // Returns at the first bad value, so a unit reports at most one fault per step.
        for (const float value : {place.x, place.y, place.z, unit.health->current, unit.health->max})
            if (!std::isfinite(value)) return ReportError(unit.SID() + " has a value that isn't finite");
        Watch& watch = watches[&unit];
        const FigureStateID state = StateOf(unit);
        const bool mayLast = state == FigureStateID::Idle || state == FigureStateID::Move;
        // Idle and Move restart the clock on each step, so they never count as stuck. Other states
        // keep the time when they began.
        if (state != watch.state || mayLast) watch = {state, time};
        if (time - watch.since > 30) {
            const Vector3 aim = unit.target->position();
            const Unit* target = unit.target->entity();
            ReportError(FormatText("{0} is stuck in {1} at {2} {3}, aiming at {4} at {5} {6}", unit.SID(), state,
                                   place.x, place.z, target ? target->SID() : "nobody", aim.x, aim.z));
            // Restarts the clock, so a lasting fault isn't reported on every step. A state that
            // began at second 12 is reported shortly after second 42 and again after 72.
            watch.since = time;
        }
    }

    // Groups that keep healing themselves might fight forever.
    static void SendHealersAway()
    {
        // Loops over a copy, because Deactivate() may change the list of active units.
        for (Unit* unit : std::vector(Unit::activeList))
            if (unit->attribute.role() == UnitRoleName::Healer) unit->Deactivate();
    }

    void Fight(int seed, const std::string& scene)
    {
        // Brings out the messages of earlier battles, even if this one crashes.
        std::fflush(stdout);
        battle = FormatText("battle {0} at {1}", seed, scene);
        // Must come before the groups are chosen, so that the same seed picks the same units,
        // levels and places.
        Random::Seed(seed);
        // All lines found in the log at the end then belong to this battle.
        Log::Clear();
        time = 0;
        Scenes::LoadAdditively(scene);
        FrameLoop::Steps(2);
        SceneObject& middle = SceneObject::Create("Middle");
        AddGroup(UnitFactionName::Player, middle);
        AddGroup(UnitFactionName::Bot, middle);
        // Units are activated only when both groups are complete, so neither gets a head start
        // while figures load.
        for (Unit* unit : std::vector(UnitTable::i->instanceList)) unit->Activate();

        // Two bosses may need a long time. A battle is only stuck if the total health reaches no new low for two
        // minutes.
        float health = Health(), sinceHurt = 0;
        while (isStanding(UnitFactionName::Player) && isStanding(UnitFactionName::Bot) && sinceHurt < 120) {
            FrameLoop::Step(frame);
            time += frame;
            watch.Look(frame);
            const float now = Health();
            // Only a new low resets the clock. If the health falls from 500 to 480 and is healed
            // to 495, the clock runs until the sum is below 480.
            sinceHurt = now < health ? 0 : sinceHurt + frame;
            health = std::min(health, now);
            // Called on each further step, so healers that become active later are sent away too.
            if (time > 120) SendHealersAway();
            // A copy, since casting a skill can add or remove active units during the loop.
            const std::vector<Unit*> units = Unit::activeList;
            for (Unit* unit : units) {
                Check(*unit);
                if (UnitFaction* faction = unit->faction()) faction->sharedEnergy = 10;
                // Casts the skills that the player would cast.
                if (!unit->isAutoCaster() && unit->isLive() && Random::Range(0, 60) == 0 &&
                    unit->figure->AI->state->CheckCastable())
                    unit->figure->AI->state->CastSkill();
            }
        }
        if (sinceHurt >= 120) {
            ReportError("the battle doesn't end");
            // Lists who is still active, to show why nobody wins.
            for (const Unit* unit : Unit::activeList)
                std::printf("    %s %s %.1f %.1f health %.0f of %.0f\n", unit->SID().c_str(),
                            FormatText("{0}", StateOf(*unit)).c_str(), unit->position().x, unit->position().z,
                            unit->health->current, unit->health->max);
        }

        // Clean up, and report what is left.
        Buff::Clear();
        const std::vector<Unit*> made = UnitTable::i->instanceList;
        for (Unit* unit : made) unit->Dispose();
        ObjectPool::DespawnAllClones();
        Destroy(middle);
        Scenes::Unload(scene);
        watches.clear();
        // Lets a few frames pass before counting, so that things removed with a delay aren't
        // reported as left.
        FrameLoop::Steps(3);
        for (const auto& [name, left] :
             std::map<std::string, std::size_t>{{"units", Unit::activeList.size()},
                                                {"summoned units", Unit::summonList.size()},
                                                {"bodies", Figure::list.size()},
                                                {"buffs", Buff::list().size()},
                                                {"projectiles", Projectile::projectileList.size()}})
            if (left > 0) ReportError(FormatText("{0} {1} are left", static_cast<int>(left), name));
        // Warnings count as errors here too, not only lines of the level Error.
        for (const LogLine& line : Log::Lines())
            if (line.level != LogLevel::Info) ReportError(line.text);
    }
};
}

TEST_F(Battles, RandomGroupsFightToTheEnd)
{
    // Counts the UnitDamage triggers of all battles. It is a local object that refers to this
    // fixture, and it lives until the last battle is over.
    TriggerRegistry hitCount("UnitDamage", {.confirm = {Trigger::i, [this] { ++hits; }}});
    Trigger::Register(hitCount);
    // SetUp() loaded this scene, but Fight() loads and unloads its own, so that only one path
    // exists at a time.
    Scenes::Unload("Path_OuterWall");
    FrameLoop::Step(frame);
    FillPool();
    std::vector<std::string> fields;
    for (const std::string& path : Resources::List("Scenes"))
        if (const std::string name = path.substr(path.rfind('/') + 1); name.starts_with("Path_") && name != "Path_City")
            fields.push_back(name);

    const char* wanted = std::getenv("BATTLES");
    const char* first = std::getenv("FIRST_BATTLE");
    // FIRST_BATTLE=57 with BATTLES=1 plays only battle 57. The seed also picks the field, so this
    // is the same battle as in a longer run, as long as the list of fields is unchanged.
    const int begin = first ? std::atoi(first) : 1, count = wanted ? std::atoi(wanted) : 20;
    for (int seed = begin; seed < begin + count; ++seed) Fight(seed, fields[seed % fields.size()]);
    std::printf("%s\n%d battles, %d hits, %d errors\n", watch.Text().c_str(), count, hits, errors);
    EXPECT_EQ(errors, 0);
    // Guards against battles that end without a fight: 20 battles need at least 21 hits. It also
    // fails if no battle is played, since 0 isn't greater than 0.
    EXPECT_GT(hits, count);
}
