// Draws battles into pictures/battlefield/. Each picture should show what happens without an explanation.
#include "abilities/buff.h"
#include "abilities/projectile.h"
#include "battlefield.h"
#include "common/object_pool.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "units/unit_faction.h"

namespace {
// Stages scenes on the outer wall and saves pictures of them at chosen frames. SetUp() opens a
// headless screen, loads tables and scenes and registers the state particles; then units are added
// and steered by hand. The tests take away vision or abilities so that nobody acts unasked, and
// then set conditions, targets and figure states directly. Most pictures are taken after a fixed
// number of frames, so changing a step count changes what they show.
struct BattlefieldPictures : Battlefield {
    std::vector<Ref<Unit>> heroes, enemies;

    void SetUp() override
    {
        Screen::OpenHeadless(1080, 1920);
        Battlefield::SetUp();
        Scenes::LoadAdditively("Field_OuterWall");
        FrameLoop::StartCoroutine(ObjectPool::RegisterStateParticles());
        FrameLoop::Steps(20);
    }

    // Adds a unit at `from`. It appears there, then walks to the post of its slot.
    void Send(UnitFactionName faction, const std::string& model, UnitCategoryName category, int slot, Vector3 from)
    {
        SceneObject* post = Pathway::i->GetUnitPivot(0, faction, category, slot);
        Unit& unit = Add(faction, model, from);
        // Add() made `from` the unit's post. With the post of the slot in both pivots, the unit
        // has somewhere to walk once it has appeared.
        unit.startPivot = unit.destinationPivot = post;
        unit.figure->AI->SetFigureStateID(FigureStateID::Appear);
        (faction == UnitFactionName::Player ? heroes : enemies).emplace_back(&unit);
    }

    static void Picture(const std::string& name)
    {
        EXPECT_TRUE(Screen::SavePicture("pictures/battlefield/" + name + ".png"));
    }
    static void Apply(IntBoolean& condition)
    {
        // A condition is a number with modifiers, not a plain flag, so it is switched on by adding
        // 1 to it.
        condition.AddModifier(std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f));
    }
};
}

TEST_F(BattlefieldPictures, UnitsAppearWalkShowConditionsAndAreDefeated)
{
    constexpr auto Player = UnitFactionName::Player, Bot = UnitFactionName::Bot;
    constexpr auto Turret = UnitCategoryName::Turret, Combatant = UnitCategoryName::Combatant;
    const char* const playersUnits[]{"Bram", "Aldra", "Dagna", "Fenn", "Hulda", "Ignar", "Wren", "Mosa"};
    const char* const enemyUnits[]{"Ghoul",  "Gravekin", "Nightwolf", "Nightrider",
                                   "Raider", "Hexer",    "Crusher",   "Duskbat"};
    for (int slot = 0; slot < 2; ++slot) {
        // Turrets start on their own posts and so have no way to walk.
        const Vector3 place = Pathway::i->GetUnitPivot(0, Player, Turret, slot)->WorldPosition();
        Send(Player, "Ballista", Turret, slot, place);
    }
    for (int slot = 0; slot < 8; ++slot) {
        // Two rows of four: slot 5 gets column 1 * 1.5 - 2.2 = -0.7 and row 1.5, so its hero
        // starts at z = -9 and its enemy at z = 9.5.
        const float column = static_cast<float>(slot % 4) * 1.5f - 2.2f, row = static_cast<float>(slot / 4) * 1.5f;
        Send(Player, playersUnits[slot], Combatant, slot, {column, 0, -10.5f + row});
        Send(Bot, enemyUnits[slot], Combatant, slot, {column, 0, 11 - row});
    }
    // Without an attack or a skill, the two groups can walk and stand in view of each other
    // without a fight spoiling the pictures.
    for (const Ref<Unit>& unit : heroes) unit->ability.attack = unit->ability.skill = nullptr;
    for (const Ref<Unit>& unit : enemies) unit->ability.attack = unit->ability.skill = nullptr;
    Picture("1_they_appear");
    FrameLoop::Steps(130);
    Picture("2_they_walk_to_their_posts");
    // Being idle isn't enough, the heroes must also be within 0.02 of their targets. Enemies
    // aren't waited for.
    StepUntil([&] {
        return std::ranges::all_of(heroes, [](auto& unit) { return StateOf(*unit) == FigureStateID::Idle; }) &&
               std::ranges::all_of(heroes, [](auto& unit) { return unit->target->sqrtDistance() < 0.02f; });
    });
    Picture("3_they_stand");

    // `heroes` begins with two turrets, so hero(0) is its third unit.
    const auto hero = [&](int index) -> Unit& { return *heroes[static_cast<std::size_t>(index) + 2]; };
    // Each hero gets a different condition, so one picture shows all eight side by side.
    Apply(hero(0).isStunned);
    Apply(hero(1).isFrozen);
    Apply(hero(2).isPanicked);
    Apply(hero(3).isStopped);
    Apply(hero(4).isStonized);
    Apply(hero(5).isShocked);
    Apply(hero(6).isPoisoned);
    Apply(hero(7).isChilling);
    FrameLoop::Steps(30);
    Picture("4_conditions_hold_the_heroes");

    // The last two heroes run to the same place, and one of them is slowed.
    for (int i : {0, 1, 2, 3, 4, 5, 6}) hero(i).ResetBattleFlags();
    SceneObject& gate = SceneObject::Create("Gate");
    gate.SetWorldPosition({0, 0, 5});
    for (int i : {6, 7}) {
        // Hero 6 starts at x = -1 and hero 7 at x = 1, equally far from the gate at x = 0, so a
        // gap between them comes from their speed and not from the start.
        hero(i).figure->object().SetWorldPosition({static_cast<float>(i) * 2 - 13, 0, -0.5f});
        hero(i).destinationPivot = &gate;
        hero(i).figure->AI->SetFigureStateID(FigureStateID::Move);
    }
    hero(7).data.buffed[UnitStat::speed].AddModifier(
        std::make_shared<ValueModifier>(ValueModifier::Method::FactorAdd, -0.6f));
    FrameLoop::Steps(70);
    Picture("5_one_of_two_runners_is_slowed");

    for (const Ref<Unit>& unit : enemies) unit->figure->AI->SetFigureStateID(FigureStateID::Retire);
    // Heroes 4 to 7 and the turrets keep standing, for comparison.
    for (int i : {0, 1, 2, 3}) hero(i).figure->AI->SetFigureStateID(FigureStateID::Retire);
    FrameLoop::Steps(18);
    Picture("6_they_fall");
    FrameLoop::Steps(20);
    Picture("7_they_dissolve");
    // The units themselves stay in `enemies`; what is awaited is that they lose their figures.
    StepUntil([&] { return std::ranges::none_of(enemies, [](auto& unit) { return bool(unit->figure); }); });
    FrameLoop::Steps(2);
    Picture("8_they_are_gone");
    EXPECT_FALSE(Log::Has(LogLevel::Error, ""));
}

// The picture should show who casts each skill and what the skill hits, even with ten skills at once.
TEST_F(BattlefieldPictures, TenSkillsAtOnceAreDrawn)
{
    // SetUp() registers only the state particles. Skills also need projectiles and other
    // particles, so the pool is filled before the first cast.
    FillPool();
    constexpr auto Player = UnitFactionName::Player, Bot = UnitFactionName::Bot;
    constexpr auto Combatant = UnitCategoryName::Combatant;
    const char* const playersUnits[]{"Wren",  "Pip",   "Mosa",   "Dagna",  "Ilse",
                                     "Aldra", "Hulda", "Zephra", "Tamsin", "Vesper"};
    for (int slot = 0; slot < 10; ++slot) {
        Send(Player, playersUnits[slot], Combatant, slot,
             Pathway::i->GetUnitPivot(0, Player, Combatant, slot)->WorldPosition());
        // Two rows of five: slot 7 gets column 2 * 1.8 - 3.6 = 0 and row 1.6, which puts it at z =
        // 3.1.
        const float column = static_cast<float>(slot % 5) * 1.8f - 3.6f, row = static_cast<float>(slot / 5) * 1.6f;
        Send(Bot, "Raider", Combatant, slot, {column, 0, 1.5f + row});
    }
    for (Unit* unit : Unit::activeList) unit->data.finalized.Set(UnitStat::vision, -1); // nobody attacks
    FrameLoop::Steps(60);
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        // The energy belongs to the faction, not to the unit, so it is set again before each cast.
        heroes[i]->faction()->sharedEnergy = 10;
        heroes[i]->ability.skill->ReduceCooltime(99);
        // Units without vision find no target themselves, so each hero is pointed at the enemy
        // with the same index. Both lists have ten units in slot order.
        heroes[i]->target->SetPosition(enemies[i]->position());
        heroes[i]->figure->AI->SetFigureStateID(FigureStateID::Skill_HIT);
    }
    for (int picture = 1; picture <= 6; ++picture) {
        FrameLoop::Steps(9);
        Picture(FormatText("skills_{0}", picture));
    }
}

// The skills are split into parts, each with its own test process. On a busy machine, a single test would take minutes.
namespace {
// Used both as the divisor that deals out the skills and as the end of the parameter range. If the
// two differed, skills would be left out or parts would stay empty.
constexpr int skillParts = 4;
struct EachSkill : BattlefieldPictures, testing::WithParamInterface<int> {};
}

// Draws each skill of the game, cast into a group of units. SKILLS="Bram,Wren" draws only the skills of these units.
TEST_P(EachSkill, IsDrawnWithoutErrors)
{
    // SetUp() opened a screen of 1080 by 1920. This one has half the width and height.
    Screen::OpenHeadless(540, 960);
    FillPool();
    constexpr auto Player = UnitFactionName::Player, Bot = UnitFactionName::Bot;
    const char* const wanted = std::getenv("SKILLS");
    const auto isWanted = [&](const std::string& unit) {
        // The added commas make only whole names match: ",Bram,Wren," contains ",Wren," but not
        // ",Bra,". A space after a comma in SKILLS would prevent a match.
        return !wanted || ("," + std::string(wanted) + ",").find("," + unit + ",") != std::string::npos;
    };
    int number = 0;
    for (const UnitReference* kind : UnitTable::i->referenceList()) {
        if (kind->model.empty() || !AbilityTable::Find(kind->abilitySkill) || !isWanted(kind->model)) continue;
        if (kind->model.starts_with("Nest")) continue; // a copy of an enemy whose skill is drawn anyway
        // Counts only the units that passed the filters above, so the parts stay even. With two
        // wanted units, parts 0 and 1 draw one each and the others draw nothing.
        if (number++ % skillParts != GetParam()) continue;
        const bool isHero = kind->attribute.rank() == UnitRankName::Hero || kind->model == "Hearth";
        // Mirrors the whole scene for enemy casters: a place at z = -2 becomes z = 2, and the
        // caster looks the other way.
        const float ahead = isHero ? 1.0f : -1.0f;
        const auto add = [&](bool isFriend, float x, float z) -> Unit& {
            // Friend means on the caster's side. For a hero, friends are the player's; for an
            // enemy caster, the foes are, since false == false.
            const bool isPlayers = isFriend == isHero;
            Unit& unit = Add(isPlayers ? Player : Bot, isPlayers ? "Dagna" : "Ghoul", {x * ahead, 0, z * ahead});
            unit.data.finalized.Set(UnitStat::vision, -1);
            // The huge health keeps the bystanders standing, whatever hits them while the pictures
            // are taken.
            unit.health->max = unit.health->current = 1e6f;
            return unit;
        };
        Unit& caster = Add(isHero ? Player : Bot, kind->model, {0, 0, -2 * ahead});
        caster.data.finalized.Set(UnitStat::vision, -1);
        std::vector<Ref<Unit>> others{&add(true, -1.4f, -2.6f), &add(true, 1.4f, -3.2f)};
        for (const Vector2 place : {Vector2{-2, 1}, {-0.7f, 0.3f}, {0.7f, 0.6f}, {2, 0.2f}, {0, 1.7f}})
            others.emplace_back(&add(false, place.x, place.y));
        FrameLoop::Steps(3);
        const Ability& skill = *caster.ability.skill;
        caster.faction()->sharedEnergy = 10;
        caster.ability.skill->ReduceCooltime(99);
        const bool helps = skill.main.relation == UnitRelationName::Ally;
        // Skills for allies aim at the friends behind the caster, others at the group of foes
        // ahead. For an enemy caster, these are z = 2.6 and z = -0.4.
        caster.target->SetPosition({0, 0, (helps ? -2.6f : 0.4f) * ahead});
        caster.figure->object().SetForward({0, 0, ahead});
        caster.figure->AI->SetFigureStateID(FigureStateID::Skill_HIT);
        for (int picture = 1; picture <= 6; ++picture) {
            FrameLoop::Steps(12);
            Picture("skill_" + kind->model + "_" + ToText(picture));
        }
        // Projectiles still in flight may refer to the units, so they land before the buffs and
        // units are removed.
        StepUntil([] { return Projectile::projectileList.empty(); });
        Buff::Clear();
        // Loops over a copy, so that the loop stays valid if Dispose() takes units off the list.
        for (Unit* each : std::vector(UnitTable::i->instanceList)) each->Dispose();
        FrameLoop::Steps(5);
    }
    EXPECT_FALSE(Log::Has(LogLevel::Error, ""));
}

// Yields 0 to 3, one part for each remainder of the division above.
INSTANTIATE_TEST_SUITE_P(BattlefieldPictures, EachSkill, testing::Range(0, skillParts));
