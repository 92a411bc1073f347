#!/usr/bin/env python3
"""Writes the tables that follow curves: the scenario's stages with their waves, enemies' levels and rewards, every price, and the effects.

Run it after changing a curve; a second run changes nothing. Tables without the mark below are written by hand.
"""
from pathlib import Path
from xml.sax.saxutils import escape

FOLDER = Path(__file__).resolve().parent.parent / "resources" / "Database" / "Xml Data"

GOLD, GEM, TICKET = "Currency_001", "Currency_002", "StageToken_Normal"
QUALITIES = ["Normal", "Nightmare", "Hell"]
# Each chapter has a mob group, a battlefield and texts of its own name, a hero who lends a hand at its start, and a crowd:
# fewer come where each is worse. tests/campaign shows whether a chapter stands out.
CHAPTERS = {
    "OuterWall": ("Ignar", 0.95),
    "WitheredFields": ("Hulda", 0.81),
    "Wolfwood": ("Fenn", 0.9),
    "DrownedBell": ("Zuma", 0.82),
    "CinderVale": ("Ilse", 0.84),
    "FrostPass": ("Zephra", 0.83),
    "SaltTombs": ("Nefra", 0.6),
    "StormSteppe": ("Umbra", 0.9),
    "GraveCity": ("Morrow", 0.65),
    "EclipseGate": ("Aurel", 0.68),
}
STAGES_IN_CHAPTER = 20
STAGES = STAGES_IN_CHAPTER * len(CHAPTERS)
STAGES_IN_DIFFICULTY = 5
LAST_LEVEL = STAGES * len(QUALITIES) // STAGES_IN_DIFFICULTY
# Somebody should be there to fight for most of the time: whoever changes the waves looks at it in tests/campaign.
SECONDS_IN_WAVE = 11
PLACES_ON_FIELD = 15
# The first chapter's nights, one by one, so that each brings something: who comes (a row of MobGroupTable), the seconds between
# waves, and the waves, such as "4+1e": four regular enemies and an elite; c is a champion, b the boss.
FIRST_NIGHTS = [
    ("Gloomlings", 10, "2 3 3 4"),
    ("OuterWall", 10, "3 3 4 5"),
    ("Bowmen", 11, "3 4 5 5 6"),
    ("Pack", 9, "4 5 6 7"),
    ("OuterWall", 11, "5 6 7 8 4+1e"),
    ("Bats", 11, "6 7 8 9 10"),
    ("Gloomlings", 7, "10 11 12 13 15"),
    ("Bowmen", 11, "8 9 10 10 7+1e"),
    ("Thieves", 9, "9 10 11 12 9+1e"),
    ("OuterWall", 10, "12 13 10+1e 14 10+1c"),
    ("Pack", 8, "8 9 10 12 7+2e"),
    ("Husks", 12, "6 7 8 8 9 10"),
    ("OuterWall", 12, "2+1e 3+1e 2+2e 3+2e 2+3e"),
    ("Bats", 10, "9 10 12 7+1e 13 14"),
    ("Pack", 11, "9 10 7+1e 11 12 6+1c"),
    ("Bowmen", 11, "9 10 7+1e 12 8+1e 7+2e"),
    ("Gloomlings", 6, "13 14 14 15 15 15"),
    ("Thieves", 11, "9 11 7+1e 12 13 7+2e"),
    ("Bats", 12, "8 9 6+1e 7+1e 10 5+1e+1c"),
    ("OuterWall", 11, "9 10 7+1e 12 8+1e 7+1c 6+1b"),
]
# In later difficulties the same groups return in as large a crowd as everybody; these are worse than others, or better.
FIRST_CROWDS = {"Husks": 0.75, "Bowmen": 0.84, "Pack": 0.9, "Gloomlings": 1.1}
# The nests outside the wall, from which the night comes: the unit that is broken there, the land it lies in, whose enemies guard it,
# how many it sends, and two nights: its first siege has the enemies of the one, its last those of the other. AchievementTable opens
# it after the first. Who finds a nest too hard or too easy moves its crowd, and asks tests/sieges.
NESTS = {
    "DungeonNormal": ("Rotwood", "Wolfwood", 2.3, 25, 95),
    "DungeonNightmare": ("Bone", "GraveCity", 1.3, 100, 195),
    "DungeonHell": ("Frost", "FrostPass", 1.1, 200, 295),
    "DungeonInferno": ("Ash", "CinderVale", 1.25, 300, 445),
    "DungeonExtinction": ("Eclipse", "EclipseGate", 1.4, 450, 600),
}
SIEGES = 10
# The guards, and what the nest sends each time that so many seconds have passed, until it burns (SiegeStage).
WAVES_IN_SIEGE = 3
SECONDS_IN_SIEGE = 20
# The player's line-up has six places; guests stand behind it.
GUEST_SLOT = 7

# The heroes that can be called, by their rarity; each has as many stars as its rarity is high.
HEROES = {
    "Normal": "Bram Wren Pip Mosa",
    "Magic": "Dagna Skarr Nib Ilse",
    "Rare": "Aldra Oru Vesper Tamsin Nefra Zuma",
    "Epic": "Fenn Hulda Zephra Morrow",
    "Legendary": "Lume Ignar Umbra Aurel",
}
RARITY_COLORS = {"Normal": "A3ABC8FF", "Magic": "5CC98BFF", "Rare": "4FA4F0FF", "Epic": "B274F2FF", "Legendary": "FFB53DFF"}
ACCOUNT_LEVELS = 100

# The weight with which an item rolls an option of each rarity, and how many times the Normal amount it gives.
OPTION_RARITIES = {"Normal": (50, 1), "Magic": (30, 1.5), "Rare": (14, 2), "Epic": (5, 3), "Legendary": (1, 4)}
# Each option has a group and a text of its own name: its icon, what it changes, how, and by how much when it is Normal.
OPTIONS = {
    "Power": ("Power", "PowerBase", "FactorAdd", 0.04),
    "Health": ("Health", "HealthBase", "FactorAdd", 0.06),
    "Defence": ("Defence", "DefenceBase", "FactorAdd", 0.15),
    "Block": ("Defence", "BlockChance", "ValueAdd", 0.04),
    "Resistance": ("Defence", "ResistanceAll", "ValueAdd", 0.02),
    "CriticalChance": ("Critical", "CriticalChance", "ValueAdd", 0.04),
    "CriticalFactor": ("Critical", "CriticalFactor", "ValueAdd", 0.15),
    "Speed": ("Speed", "SpeedFactor", "FactorAdd", 0.04),
    "AttackPower": ("Power", "AttackPower", "FactorAdd", 0.04),
    "SkillPower": ("Power", "SkillPower", "FactorAdd", 0.12),
    "SkillSplash": ("Power", "SkillSplashRadius", "FactorAdd", 0.06),
    "Regeneration": ("Health", "RegenerationFactor", "ValueAdd", 0.005),
    "Drain": ("Health", "DrainOnHitFactor", "ValueAdd", 0.02),
    "Fire": ("Element", "BoostFire", "ValueAdd", 0.06),
    "Ice": ("Element", "BoostIce", "ValueAdd", 0.06),
    "Lightning": ("Element", "BoostLightning", "ValueAdd", 0.06),
    "Earth": ("Element", "BoostEarth", "ValueAdd", 0.06),
    "Light": ("Element", "BoostLight", "ValueAdd", 0.06),
    "Dark": ("Element", "BoostDark", "ValueAdd", 0.06),
    "Uber": ("Status", "BoostUber", "ValueAdd", 0.06),
    "Weak": ("Status", "BoostWeak", "ValueAdd", 0.04),
    "Gold": ("Account", "GoldFactor", "ValueAdd", 0.03),
    "Chest": ("Account", "ChestChance", "ValueAdd", 0.04),
    "Energy": ("Account", "EnergyRegenerationFactor", "ValueAdd", 0.04),
}


def gold_of(level):
    """What a level is worth: the price of rising from it, before the rarity's factor."""
    return round(40 * level**1.5 / 10) * 10


def account_exp_of(level):
    """All experience with which an account leaves a level.

    The keep rises with the account, so this keeps it at the level of the enemies: 2 after the first night, 4 after the first
    chapter, 50 after the first difficulty, and the last one near the end of the third.
    """
    return 70 * level**3


def difficulty_of(quality, stage):
    """One more every five stages, on through all three qualities."""
    return 1 + (quality * STAGES + stage - 1) // STAGES_IN_DIFFICULTY


def enemy_level_of(difficulty):
    """Enemies run ahead of the heroes, who have more and more help: equipment, promotions, turrets. Later they rise more slowly,
    as heroes do, whose levels grow dear."""
    return round(min(
        difficulty + 1.95 * max(difficulty - 3, 0), 8 + 1.45 * difficulty, 18 + 1.2 * difficulty, 25 + 1.08 * difficulty, 35 + 0.925 * difficulty
    ))


def waves_of(quality, chapter, stage):
    """The enemies of one stage as counts by rank. The first chapter's stand in FIRST_NIGHTS.

    A wave has a budget; a regular enemy costs 1, an elite 3, a champion 6, a boss 16. So few come at once that each of them
    meets a hero of his own and no bodies hide each other: nights grow harder by the enemies' levels. Every fifth stage draws
    a larger crowd, whose last wave has a champion to guard it: so a strong player has something to fear, too, and a weak
    one can win in between.
    """
    if quality == chapter == 0:
        ranks = {"e": "Elite", "c": "Champion", "b": "Boss"}
        for wave in FIRST_NIGHTS[stage - 1][2].split():
            yield "&".join(f"{ranks.get(part[-1], 'Regular')}={part.rstrip('ecb')}" for part in wave.split("+"))
        return
    count = min(5 + (STAGES_IN_CHAPTER * chapter + stage - 1) // 7, 8)
    _, crowd = list(CHAPTERS.values())[chapter]
    if chapter == 0:
        crowd *= FIRST_CROWDS.get(FIRST_NIGHTS[stage - 1][0], 1)
    part = stage / STAGES_IN_CHAPTER
    grown = chapter + part
    full = 8.1 if quality else min(7.3 + 0.6 * grown, 8.5)
    for wave in range(count):
        last = wave == count - 1
        boss = 1 if last and stage == STAGES_IN_CHAPTER else 0
        guard = 1 if last and not boss and stage % 5 == 0 else 0
        size = 0.84 + 0.14 * part + 0.04 * wave + (0 if stage % 5 else 0.03)
        budget = max(int(crowd * full * size) - 16 * boss - 6 * guard, 2)
        champion = max(budget - 6, 0) // 6
        elite = (budget - 6 * champion) // 5
        regular = min(budget - 6 * champion - 3 * elite, PLACES_ON_FIELD - boss - guard - champion - elite)
        ranks = {"Boss": boss, "Champion": champion + guard, "Elite": elite, "Regular": regular}
        yield "&".join(f"{rank}={number}" for rank, number in ranks.items() if number)


def stages():
    yield {
        "context": "Lobby", "quality": "Normal", "idx": 0, "difficulty": 1, "mode": "Base",
        "key_title": "Stage_City_Title", "key_description": "Stage_City_Description",
        "ticket_model": TICKET, "ticket_amount": 0,
        "scene_bgm": "Lobby", "scene_pathway": "Path_City", "scene_background": "Field_City", "app_background": "City",
    }
    for quality, quality_name in enumerate(QUALITIES):
        for chapter, (name, (guest, _)) in enumerate(CHAPTERS.items()):
            for stage in range(1, STAGES_IN_CHAPTER + 1):
                index = chapter * STAGES_IN_CHAPTER + stage
                group, seconds, _ = (name, SECONDS_IN_WAVE, "") if chapter else FIRST_NIGHTS[stage - 1]
                row = {
                    "context": "Scenario", "quality": quality_name, "idx": index, "display_idx": index,
                    "difficulty": difficulty_of(quality, index), "mode": "Defence",
                    "key_title": f"Stage_{name}_Title", "key_description": f"Stage_{name}_Description",
                    "ticket_model": TICKET, "ticket_amount": 1,
                    "scene_bgm": "Battle",
                    "scene_pathway": f"Path_{name}", "scene_background": f"Field_{name}", "app_background": "Battle",
                    "enemy_model": group, "enemy_phase_timer": SECONDS_IN_WAVE if quality else seconds,
                }
                for wave, enemies in enumerate(waves_of(quality, chapter, stage)):
                    row[f"enemy_phase_{wave}"] = f"Bot?{enemies}"
                if quality == 0 and stage in (2, 3):
                    row["enemy_phase_0"] += f",Guest?Model={guest}&Slot={GUEST_SLOT}"
                yield row


def night_of(nest, siege):
    """The night, counted through all difficulties, that has the same enemies."""
    *_, first, last = NESTS[nest]
    return first + (last - first) * (siege - 1) // (SIEGES - 1)


def guards_of(nest, siege):
    """Who guards the nest, and then what it sends. Every fifth siege is a hard one: there are fewer, but a champion leads the guards."""
    isHard = siege % 5 == 0
    crowd = NESTS[nest][2] * (0.8 if isHard else 1)
    for wave in range(WAVES_IN_SIEGE):
        champion = int(isHard and wave == 0)
        budget = round(crowd * (1 + 1.1 * wave)) if wave else 12 - 4 * champion
        elite = budget // 6
        ranks = {"Champion": champion, "Elite": elite, "Regular": budget - 2 * elite}
        yield "&".join(f"{rank}={number}" for rank, number in ranks.items() if number)


def sieges():
    for nest, (name, land, *_) in NESTS.items():
        for siege in range(1, SIEGES + 1):
            row = {
                "context": nest, "quality": "Normal", "idx": siege, "display_idx": siege,
                "difficulty": difficulty_of(0, night_of(nest, siege)), "mode": "Siege",
                "key_title": f"Stage_Nest{name}_Title", "key_description": f"Stage_Nest{name}_Description",
                "ticket_model": TICKET, "ticket_amount": 1,
                "scene_bgm": "Nest", "scene_pathway": f"Path_Nest{name}", "scene_background": f"Field_Nest{name}", "app_background": "Battle",
                "enemy_model": land, "enemy_core": f"Nest{name}", "enemy_phase_timer": SECONDS_IN_SIEGE,
            }
            for wave, enemies in enumerate(guards_of(nest, siege)):
                row[f"enemy_phase_{wave}"] = f"Bot?{enemies}"
            yield row


def difficulties():
    for difficulty in range(1, LAST_LEVEL + 1):
        level = enemy_level_of(difficulty)
        yield {
            "difficulty": difficulty, "enemy_faction_level": level, "enemy_rank_regular_level": level,
            "enemy_rank_elite_level": level + 1, "enemy_rank_champion_level": level + 2, "enemy_rank_boss_level": round(0.88 * level),
        }


def fees(gold, gems):
    """Both fees always name an asset: a fee without one could never be paid."""
    return {"fee_0_model": GOLD, "fee_0_amount": gold, "fee_1_model": GEM, "fee_1_amount": gems}


def hero_price_of(level):
    """From level 60 on it rises faster than what nights pay, so that heroes still grow in the last ones."""
    return round(gold_of(level) * max(level / 60, 1) ** 2 / 10) * 10


def unit_levels():
    """Heroes start at level 1, the core rises with the account, turrets are bought at level 0. The last row ends the climb."""
    for category, first, price in (("Combatant", 1, hero_price_of), ("Core", 1, gold_of), ("Turret", 0, lambda level: hero_price_of(level + 8))):
        for level in range(first, LAST_LEVEL + 1):
            yield {"category": category, "idx": level, **fees(price(level), 0)}


def unit_grades():
    """A hero of n stars can be promoted n times. The last time opens the last level to everyone."""
    for star in range(1, 6):
        for grade in range(star + 1):
            capacity = 20 + (LAST_LEVEL - 20) * grade // star
            yield {"idx": grade, "level_capacity": capacity, "star": star, **fees(2 * gold_of(capacity), 100 * (grade + 1))}


def fragment_of(hero):
    """The asset of which enough bring this hero to the altar."""
    for star, (rarity, heroes) in enumerate(HEROES.items(), 1):
        if hero in heroes.split():
            return f"Fragment_{hero}_{star}_{rarity}_Hero"


def sizes(column, first, step, levels):
    """A storage that grows by the same step each level, for a price that does too."""
    for level in range(levels + 1):
        yield {"idx": level, column: first + step * level, **fees(1000 * (level + 1), 200 * (level + 1))}


def stage_ranges():
    """Ten stages at a time, with the gold that a level of their enemies is worth."""
    for quality, name in enumerate(QUALITIES):
        for first in range(1, STAGES + 1, 10):
            yield name, first, first + 9, gold_of(difficulty_of(quality, first) + 2)


def clear_chests():
    """What a victory rolls: mostly gold, and now and then gems. The first half of a chapter gives tickets, too, the second
    one fragments of the hero who lends a hand there. The game draws a real number and cuts it to a whole one, so the row's
    upper limit is one more than the highest amount."""
    for quality, first, last, gold in stage_ranges():
        guest, _ = list(CHAPTERS.values())[(first - 1) // STAGES_IN_CHAPTER]
        isSecondHalf = (first - 1) % STAGES_IN_CHAPTER >= STAGES_IN_CHAPTER // 2
        more = (fragment_of(guest), 4, 8, 25) if isSecondHalf else (TICKET, 1, 2, 15)
        rewards = [(GOLD, gold // 2, gold, 65), more, (GEM, 30, 70, 20)]
        row = {"context": "Scenario", "quality": quality, "stage_from": first, "stage_to": last}
        for place, (model, least, most, weight) in enumerate(rewards):
            row |= {
                f"reward_{place}_model": model, f"reward_{place}_amount_from": least,
                f"reward_{place}_amount_to": most + 1, f"reward_{place}_probability": weight,
            }
        yield row


# What a nest holds: common and rare material, and the rarity of the heroes whose fragments lie there. A night brings about two
# iron and leather each, half an emberglass and a fifth of a nightshard, so a siege is worth three to ten of them, but for gold.
HOARDS = {
    "DungeonNormal": (("Material_Iron", 6, 10), ("Material_Emberglass", 1, 2), ("Magic", 5, 8)),
    "DungeonNightmare": (("Material_Leather", 8, 14), ("Material_Emberglass", 2, 4), ("Rare", 5, 8)),
    "DungeonHell": (("Material_Emberglass", 3, 5), ("Material_Nightshard", 1, 1), ("Rare", 7, 10)),
    "DungeonInferno": (("Material_Emberglass", 4, 7), ("Material_Nightshard", 1, 2), ("Epic", 5, 8)),
    "DungeonExtinction": (("Material_Emberglass", 5, 8), ("Material_Nightshard", 2, 3), ("Legendary", 4, 7)),
}


def hoards():
    """What nights lack: material, and fragments of a hero whom one can choose by the siege. No gold."""
    for place_of_nest, (nest, (common, rare, (rarity, least, most))) in enumerate(HOARDS.items()):
        heroes = HEROES[rarity].split()
        for siege in range(1, SIEGES + 1):
            hero = heroes[(siege - 1 + place_of_nest) % len(heroes)]
            row = {"context": nest, "quality": "Normal", "stage_from": siege, "stage_to": siege}
            for place, (model, least_of, most_of, weight) in enumerate(((*common, 40), (*rare, 30), (fragment_of(hero), least, most, 30))):
                row |= {f"reward_{place}_model": model, f"reward_{place}_amount_from": least_of,
                        f"reward_{place}_amount_to": most_of + 1, f"reward_{place}_probability": weight}
            yield row


def reentry_bonuses():
    """For each stretch on the way through all difficulties, whose stages are counted on here."""
    for quality, first, last, gold in stage_ranges():
        before = QUALITIES.index(quality) * STAGES
        row = {"context": "Scenario", "from": before + first, "to": before + last}
        for place, (model, amount) in enumerate([(GOLD, gold * 2), (GEM, 50), (TICKET, 1)]):
            row |= {f"reward_{place}_model": model, f"reward_{place}_amount": amount}
        yield row


def effects():
    """What abilities give their owner, and the options of items, formations, relics and forces."""
    # The seconds that a kill gives back are more than any skill needs.
    for name, icon, changed, amount in (("EndlessHunt", "Status", "SkillCooltimeReductionOnKill", 60), ("Sandskin", "Defence", "ResistanceAll", 0.25)):
        yield {
            "model": name, "icon_atlas": "Abilities", "icon_sprite": f"Effect_{icon}", "key_title": f"Effect_{name}_Title",
            "value_format": "M", "scope": "Self", "property": changed, "method": "ValueAdd", "amount": amount,
        }
    for name, (icon, changed, method, amount) in OPTIONS.items():
        # An option is worth exactly what screens show: whole percents, or tenths of one below 1 %. Halves round up.
        text, number, digits = ("Number", "P1", 3) if amount < 0.01 else ("Percent", "M", 2)
        for rarity, (chance, factor) in OPTION_RARITIES.items():
            yield {
                "model": f"{name}_{rarity}", "group": name, "chance": chance, "rarity": rarity,
                "icon_atlas": "Abilities", "icon_sprite": f"Effect_{icon}", "key_title": f"Effect_{name}_Title",
                "text_format": f"Effect_{text}_FORMAT", "range_text_format": f"Effect_{text}Range_FORMAT", "value_format": number,
                "scope": "Account" if icon == "Account" else "Self",
                "property": changed, "method": method, "amount": round(amount * factor + 1e-9, digits),
            }


def account_levels():
    for level in range(1, ACCOUNT_LEVELS + 1):
        yield {"level": level, "require_exp": account_exp_of(level)}


def trading_factor_of(level):
    """The shop's gold keeps up with what the nights bring: their enemies rise about eight levels while the account rises ten."""
    return round(gold_of(2 + 0.8 * level) / gold_of(2.8), 1)


def content_levels():
    for level in range(1, ACCOUNT_LEVELS + 1):
        yield {"idx": level, "exp": account_exp_of(level), "trading_factor": trading_factor_of(level)}


def asset(model, category, rarity, title, color, atlas="Assets", sprite=None, menus="None", seed=0, most=10**12, **more):
    return {
        "model": model, "category": category, "rarity": rarity, "favicon_atlas": atlas, "favicon_sprite": sprite or model,
        "icon_atlas": atlas, "icon_sprite": sprite or model, "key_title": f"{title}_Title", "key_description": f"{title}_Description",
        "key_color": color, "supply_method": menus, "value_seed": seed, "value_min": 0, "value_max": most, **more, "format": "N0",
    }


def assets():
    """What the player holds, in the order in which lists show it. A torch burns down in ten minutes and is replaced by the city."""
    material = "Nests, Battle, ShopBlackMarketTab"
    rows = [
        asset(GOLD, "Currency", "Normal", "Asset_Gold", "FFC93AFF", menus="Battle, ShopGoldTab", seed=500),
        asset(GEM, "Currency", "Epic", "Asset_Diamond", "FF8A35FF", menus="ShopGemTab, Quest", seed=500),
        asset(TICKET, "Token", "Normal", "Asset_Torch", "C98A4BFF", menus="ShopTicketTab", seed=20, most=9999, free_asset_cooltime=600, free_asset_amount=1),
        asset("Material_Iron", "Material", "Normal", "Asset_Material_Iron", RARITY_COLORS["Normal"], menus=material),
        asset("Material_Leather", "Material", "Normal", "Asset_Material_Leather", RARITY_COLORS["Normal"], menus=material),
        asset("Material_Emberglass", "Material", "Rare", "Asset_Material_Emberglass", RARITY_COLORS["Rare"], menus=material),
        asset("Material_Nightshard", "Material", "Epic", "Asset_Material_Nightshard", RARITY_COLORS["Epic"], menus=material),
    ]
    in_nests = {hoard[2][0] for hoard in HOARDS.values()}
    for rarity, heroes in HEROES.items():
        menus = "Nests, Battle" if rarity in in_nests else "Battle"
        for hero in heroes.split():
            rows.append(asset(fragment_of(hero), "Fragment", rarity, f"Unit_{hero}", RARITY_COLORS[rarity], "Units", hero, menus, most=9999))
    for order, row in enumerate(rows):
        yield {**row, "order": order}


TABLES = {
    "AccountLevelTable": account_levels(),
    "ContentLevelTable": content_levels(),
    "AssetTable": assets(),
    "StageTable": [*stages(), *sieges()],
    "DifficultyMatrixTable": difficulties(),
    "UnitLevelTable": unit_levels(),
    "UnitGradeTable": unit_grades(),
    "RosterLevelTable": sizes("spec_roster_size", 30, 5, 14),
    "InventoryLevelTable": sizes("spec_inventory_size", 40, 10, 16),
    "BagLevelTable": sizes("spec_bag_size", 20, 5, 16),
    "StageTicketMaxLevelTable": sizes("spec_stage_ticket_max_size", 20, 5, 10),
    "ClearBonusChestTable": [*clear_chests(), *hoards()],
    "ReentryBonusTable": reentry_bonuses(),
    "UnitEffectTable": effects(),
}


def write_table(table, rows, tool="make_tables.py"):
    mark = f"Written by tools/{tool}: change the curves there."
    lines = ['<?xml version="1.0" encoding="UTF-8"?>', "<Root>", f"  <!-- {mark} -->"]
    for cells in rows:
        lines.append("  <Item>" + "".join(f"<{column}>{escape(str(cell))}</{column}>" for column, cell in cells.items()) + "</Item>")
    lines.append("</Root>")
    (FOLDER / f"{table}.xml").write_text("\n".join(lines) + "\n", encoding="utf-8", newline="\n")


if __name__ == "__main__":
    for table, rows in TABLES.items():
        write_table(table, rows)
