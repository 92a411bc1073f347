// Tests the particle columns of tables. Each name, such as fx_enter_hit_center, contains a moment and a place on the
// figure. The column must be read into the field for that moment and place.
#include "abilities/ability_fx.h"
#include "abilities/buff_table.h"
#include "loaded_tables.h"
#include "units/unit_figure_table.h"

#include <gtest/gtest.h>

namespace {
// Returns a row in which the value of each particle column is the name of that column, without "fx_".
std::string Row(const std::vector<std::string>& moments, const std::vector<std::string>& places)
{
    std::string row = "<Item><model>A</model>";
    for (const std::string& moment : moments)
        for (const std::string& place : places) row += FormatText("<fx_{0}_{1}>{0}_{1}</fx_{0}_{1}>", moment, place);
    return row + "</Item>";
}

// Returns the particles that a row from Row() has for this moment.
FXAttachment Of(const std::string& moment, const std::string& muzzle = "None")
{
    return {muzzle, moment + "_hud", moment + "_center", moment + "_origin", moment + "_shadow"};
}

FXAttachment WithMuzzle(const std::string& moment)
{
    return Of(moment, moment + "_muzzle");
}
}

TEST(ParticleColumns, AreReadForFiguresAndBuffs)
{
    const std::vector<std::string> places = {"hud", "center", "origin", "shadow"};
    WriteTable("UnitFigureTable",
               Row({"enter_start", "enter_hit", "enter_end", "spawn_start", "spawn_hit", "spawn_end", "live_hit",
                    "idle_hit", "move_hit", "retire_start", "retire_hit", "retire_end", "expire"},
                   places));
    WriteTable("BuffFxTable", Row({"start", "hit", "end"}, places));
    LoadTables({"UnitFigureTable", "BuffFxTable"});
    const UnitFigure::FXData& figure = UnitFigureTable::i->FindFirstReference()->fx;
    EXPECT_EQ(figure.enter, (FXSequence{Of("enter_start"), Of("enter_hit"), noParticles, Of("enter_end")}));
    EXPECT_EQ(figure.spawn, (FXSequence{Of("spawn_start"), Of("spawn_hit"), noParticles, Of("spawn_end")}));
    EXPECT_EQ(figure.live, Of("live_hit"));
    EXPECT_EQ(figure.idle, Of("idle_hit"));
    EXPECT_EQ(figure.move, Of("move_hit"));
    EXPECT_EQ(figure.retire, (FXSequence{Of("retire_start"), Of("retire_hit"), noParticles, Of("retire_end")}));
    EXPECT_EQ(figure.expire, Of("expire"));
    EXPECT_EQ(BuffFxTable::Find("A")->data, (FXSequence{Of("start"), Of("hit"), noParticles, Of("end")}));
}

TEST(ParticleColumns, AreReadForAbilities)
{
    WriteTable("AbilityFxTable", Row({"casting_start", "caster_start", "caster_hit", "caster_abshit", "caster_end",
                                      "target_start", "target_hit", "target_abshit", "target_end"},
                                     {"muzzle", "hud", "center", "origin", "shadow"}));
    LoadTables({"AbilityFxTable"});
    const AbilityFxData& ability = AbilityFxTable::Find("A")->data;
    EXPECT_EQ(ability.casting, WithMuzzle("casting_start"));
    EXPECT_EQ(ability.caster, (FXSequence{WithMuzzle("caster_start"), WithMuzzle("caster_hit"),
                                          WithMuzzle("caster_abshit"), WithMuzzle("caster_end")}));
    EXPECT_EQ(ability.target, (FXSequence{WithMuzzle("target_start"), WithMuzzle("target_hit"),
                                          WithMuzzle("target_abshit"), WithMuzzle("target_end")}));
}
