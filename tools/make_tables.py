#!/usr/bin/env python3
"""Writes the tables whose values follow curves or lists: stages, levels, prices, rewards, assets and effects.

Run it after a change, and make_items.py too, which uses some of these curves. Running it again changes nothing. Tables that
don't begin with a comment about these programs are written by hand.
"""
from pathlib import Path
from xml.sax.saxutils import escape

FOLDER = Path(__file__).resolve().parent.parent / "resources" / "Database" / "Xml Data"

GOLD, GEM, TICKET = "Currency_001", "Currency_002", "StageToken_Normal"
QUALITIES = ["Normal", "Nightmare", "Hell"]
# For each chapter:
# - the hero who helps as a guest in two of its nights,
# - a factor for the number of enemies, which is lower where single enemies are more dangerous.
# The chapter's boss comes in the last night, which should be the hardest of its ten: UnitTable sets how strong it is. Run
# tests/campaign to see whether a chapter is too hard or too easy. A chapter's group in MobGroupTable, its scenes and its texts have
# its name.
CHAPTERS = {
    "OuterWall": ("Ignar", 0.92),
    "WitheredFields": ("Hulda", 0.77),
    "Wolfwood": ("Fenn", 0.9),
    "DrownedBell": ("Zuma", 0.77),
    "CinderVale": ("Ilse", 0.88),
    "FrostPass": ("Zephra", 0.765),
    "SaltTombs": ("Nefra", 0.57),
    "StormSteppe": ("Umbra", 0.87),
    "GraveCity": ("Morrow", 0.66),
    "EclipseGate": ("Aurel", 0.675),
}
STAGES_IN_CHAPTER = 20
STAGES = STAGES_IN_CHAPTER * len(CHAPTERS)
STAGES_IN_DIFFICULTY = 5
LAST_LEVEL = STAGES * len(QUALITIES) // STAGES_IN_DIFFICULTY
# Seconds between two waves. Heroes should have somebody to fight most of the time: check that with tests/campaign.
SECONDS_IN_WAVE = 11
MOST_ENEMIES_IN_WAVE = 15  # there are no more posts on the battlefield
# The nights of the first chapter, which are chosen by hand so that each has something new: the row of MobGroupTable, the seconds
# between waves, and the waves. "4+1e" is a wave of four regular enemies and an elite; c means champion, and b boss. On the
# map, night 7 is described by the text Stage_FirstNight7_Description, and so on.
FIRST_NIGHTS = [
    ("Gloomlings", 10, "2 3 3 4"),
    ("OuterWall", 10, "3 3 4 5"),
    ("Bowmen", 11, "3 4 5 5 6"),
    ("Pack", 9, "4 5 6 7"),
    ("OuterWall", 11, "5 6 7 8 4+1e"),
    ("Bats", 11, "6 7 8 9 10"),
    ("Gloomlings", 7, "9 10 11 12 13"),
    ("Bowmen", 11, "6 7 8 9 5+1e"),
    ("Thieves", 9, "9 10 11 12 9+1e"),
    ("OuterWall", 10, "12 13 10+1e 14 10+1c"),
    ("Pack", 8, "8 9 10 12 7+2e"),
    ("Husks", 12, "6 7 7 8 8 9"),
    ("OuterWall", 12, "2+1e 3+1e 2+2e 3+2e 2+3e"),
    ("Bats", 10, "9 10 12 7+1e 13 14"),
    ("Pack", 11, "10 11 8+1e 12 13 7+1e+1c"),
    ("Bowmen", 11, "8 9 6+1e 11 7+1e 6+2e"),
    ("Gloomlings", 6, "13 14 14 15 15 15"),
    ("Thieves", 11, "9 11 7+1e 12 13 7+2e"),
    ("Bats", 12, "8 9 6+1e 7+1e 10 5+1e+1c"),
    ("OuterWall", 11, "9 10 7+1e 11 8+1e 7+1c 6+2e+1b"),
]
# Factors for the number of enemies when a night with one of these groups returns in Nightmare and Hell
FIRST_CROWDS = {"Husks": 0.73, "Bowmen": 0.76, "Pack": 0.76, "Gloomlings": 1.1}
# For each nest: its name, the chapter whose enemies guard it, the number of guards (an elite counts as two), a factor for the number
# of enemies that it sends, and two nights that set how hard its sieges are.
# - The nest's first siege is as hard as the first of these nights, and its last siege is as hard as the second.
# - Nights are counted through all difficulties: 201 is the first night of Nightmare.
# - AchievementTable unlocks the nest when the player has won the first of its two nights.
# - The nest Rotwood has the unit NestRotwood and the scene Path_NestRotwood. Its guards, the group NestWolfwood in MobGroupTable, are
#   copies of the chapter's enemies that give no experience.
# To balance a nest, change its numbers and run tests/sieges.
NESTS = {
    "DungeonNormal": ("Rotwood", "Wolfwood", 11, 2, 25, 95),
    "DungeonNightmare": ("Bone", "GraveCity", 7, 0.9, 100, 195),
    "DungeonHell": ("Frost", "FrostPass", 7, 0.9, 200, 295),
    "DungeonInferno": ("Ash", "CinderVale", 8, 1, 300, 445),
    "DungeonExtinction": ("Eclipse", "EclipseGate", 7, 0.9, 450, 600),
}
SIEGES = 10
# The first wave guards the nest. The nest sends the others, one every SECONDS_IN_SIEGE, until it burns down (SiegeStage).
WAVES_IN_SIEGE = 3
SECONDS_IN_SIEGE = 20
GUEST_SLOT = 7  # The player's heroes use the slots 0 to 5.

# The heroes that the player can get, by rarity. Normal heroes have one star, Magic heroes two, and so on up to five.
HEROES = {
    "Normal": "Bram Wren Pip Mosa",
    "Magic": "Dagna Skarr Nib Ilse",
    "Rare": "Aldra Oru Vesper Tamsin Nefra Zuma",
    "Epic": "Fenn Hulda Zephra Morrow",
    "Legendary": "Lume Ignar Umbra Aurel",
}
RARITY_COLORS = {"Normal": "A3ABC8FF", "Magic": "5CC98BFF", "Rare": "4FA4F0FF", "Epic": "B274F2FF", "Legendary": "FFB53DFF"}
ACCOUNT_LEVELS = 100

# The levels of regular enemies at some difficulties. Between them, the level rises evenly. Two levels more or less double or halve
# the number of battles that players lose: check changes with tests/campaign and several seeds.
ENEMY_LEVELS = [(1, 1), (2, 5), (3, 10), (4, 13), (5, 21), (6, 24), (8, 28), (10, 34), (12, 38.4), (16, 47), (20, 58.4), (24, 64.4), (30, 72.8), (36, 77), (42, 83.5), (50, 92.5), (56, 100.5), (60, 105.5), (80, 127.4), (82, 131), (90, 137.7), (98, 146.5), (120, 170)]

# Options are the properties that items can have. An item's options have its own rarity, which sets this factor for their amounts.
OPTION_FACTORS = {"Normal": 1, "Magic": 1.5, "Rare": 2, "Epic": 2.5, "Legendary": 3}
# Options that help only some heroes, or little in battle, are drawn less often, so that items of one rarity are about equally good.
RARE_OPTIONS = ("Fire", "Ice", "Lightning", "Earth", "Light", "Dark", "Gold", "Chest", "Energy")
# For each option: its icon, the value of the unit that it changes, how, and its amount at Normal rarity. The option's name is also
# that of its group and its text.
OPTIONS = {
    "Power": ("Power", "PowerBase", "FactorAdd", 0.02),
    "Health": ("Health", "HealthBase", "FactorAdd", 0.05),
    "Defence": ("Defence", "DefenceBase", "FactorAdd", 0.5),
    "Block": ("Defence", "BlockChance", "ValueAdd", 0.06),
    "Resistance": ("Defence", "ResistanceAll", "ValueAdd", 0.02),
    "CriticalChance": ("Critical", "CriticalChance", "ValueAdd", 0.02),
    "CriticalFactor": ("Critical", "CriticalFactor", "ValueAdd", 0.12),
    "Speed": ("Speed", "SpeedFactor", "FactorAdd", 0.026),
    "AttackPower": ("Power", "AttackPower", "FactorAdd", 0.025),
    "SkillPower": ("Power", "SkillPower", "FactorAdd", 0.09),
    "SkillSplash": ("Power", "SkillSplashRadius", "FactorAdd", 0.11),
    "Regeneration": ("Health", "RegenerationFactor", "ValueAdd", 0.006),
    "Drain": ("Health", "DrainOnHitFactor", "ValueAdd", 0.025),
    "Fire": ("Element", "BoostFire", "ValueAdd", 0.07),
    "Ice": ("Element", "BoostIce", "ValueAdd", 0.1),
    "Lightning": ("Element", "BoostLightning", "ValueAdd", 0.1),
    "Earth": ("Element", "BoostEarth", "ValueAdd", 0.12),
    "Light": ("Element", "BoostLight", "ValueAdd", 0.08),
    "Dark": ("Element", "BoostDark", "ValueAdd", 0.08),
    "Uber": ("Status", "BoostUber", "ValueAdd", 0.03),
    "Weak": ("Status", "BoostWeak", "ValueAdd", 0.028),
    "Gold": ("Account", "GoldFactor", "ValueAdd", 0.03),
    "Chest": ("Account", "ChestChance", "ValueAdd", 0.04),
    "Energy": ("Account", "EnergyRegenerationFactor", "ValueAdd", 0.06),
}


def gold_of(level):
    """Returns the price of a hero's next level, before the factor for the hero's rarity. Most amounts of gold are based on it.

    From level 20 on, each level costs 10 % more than the last one. So a player with twice as much gold is only seven levels ahead.
    """
    return round(40 * min(level, 20)**1.5 * 1.1 ** max(level - 20, 0) / 10) * 10


def hero_level_of(difficulty):
    """Returns the level that a player's best heroes have reached at this difficulty."""
    return min(difficulty + 2, 4 + 0.88 * difficulty)


def account_exp_of(level):
    """Returns the total experience at which the account's next level begins.

    The city's core rises with the account, so this curve keeps the core about as strong as the enemies. The account reaches
    level 2 after the first night, 9 after the first chapter, 40 after the first difficulty, and 80 after the third.
    """
    return 70 * level**3


def difficulty_of(quality, stage):
    """Returns a stage's row in DifficultyMatrixTable. It rises by one every five stages, through all three difficulties (`quality`)."""
    return 1 + (quality * STAGES + stage - 1) // STAGES_IN_DIFFICULTY


def enemy_level_of(difficulty):
    """Returns the level of regular enemies. It rises faster than that of heroes, who also get equipment, promotions and turrets."""
    (start, low), (end, high) = next(pair for pair in zip(ENEMY_LEVELS, ENEMY_LEVELS[1:]) if difficulty <= pair[1][0])
    return round(low + (high - low) * (difficulty - start) / (end - start))


def waves_of(quality, chapter, stage):
    """Yields the waves of a stage, such as "Elite=1&Regular=4". On Normal, those of the first chapter come from FIRST_NIGHTS.

    Each wave has a budget: a regular enemy costs 1, an elite 3, a champion 6 and a boss 16. Waves stay so small that the player can
    tell the enemies apart. Nights become harder because the enemies' levels rise. Every fifth stage has more enemies and ends with
    an extra champion, so that strong players have a challenge, and weak ones can win the nights in between.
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
    progress = stage / STAGES_IN_CHAPTER  # within the chapter
    full_budget = 8.1 if quality else min(7.3 + 0.6 * (chapter + progress), 8.5)
    for wave in range(count):
        last = wave == count - 1
        boss = 1 if last and stage == STAGES_IN_CHAPTER else 0
        guard = 1 if last and not boss and stage % 5 == 0 else 0
        size = 0.84 + 0.14 * progress + 0.04 * wave + (0 if stage % 5 else 0.03)
        budget = max(int(crowd * full_budget * size) - 16 * boss - 6 * guard, 2)
        champion = max(budget - 6, 0) // 6
        elite = (budget - 6 * champion) // 5
        regular = min(budget - 6 * champion - 3 * elite, MOST_ENEMIES_IN_WAVE - boss - guard - champion - elite)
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
        for chapter, (name, (guest, *_)) in enumerate(CHAPTERS.items()):
            for stage in range(1, STAGES_IN_CHAPTER + 1):
                index = chapter * STAGES_IN_CHAPTER + stage
                group, seconds, _ = (name, SECONDS_IN_WAVE, "") if chapter else FIRST_NIGHTS[stage - 1]
                description = f"FirstNight{stage}" if quality == 0 and chapter == 0 else name
                row = {
                    "context": "Scenario", "quality": quality_name, "idx": index, "display_idx": index,
                    "difficulty": difficulty_of(quality, index), "mode": "Defence",
                    "key_title": f"Stage_{name}_Title", "key_description": f"Stage_{description}_Description",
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
    """Returns the night that is as hard as this siege, counted through all difficulties."""
    *_, first, last = NESTS[nest]
    return first + (last - first) * (siege - 1) // (SIEGES - 1)


def siege_waves_of(nest, siege):
    """Yields the guards of a nest, then the enemies that it sends. Every fifth siege has fewer of them, but a champion guards the nest."""
    isHard = siege % 5 == 0
    _, _, guards, crowd, *_ = NESTS[nest]
    if isHard:
        crowd *= 0.7
    for wave in range(WAVES_IN_SIEGE):
        champion = int(isHard and wave == 0)
        budget = round(crowd * (1 + 1.1 * wave)) if wave else guards - 6 * champion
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
                "enemy_model": f"Nest{land}", "enemy_core": f"Nest{name}", "enemy_phase_timer": SECONDS_IN_SIEGE,
            }
            for wave, enemies in enumerate(siege_waves_of(nest, siege)):
                row[f"enemy_phase_{wave}"] = f"Bot?{enemies}"
            yield row


def difficulties():
    for difficulty in range(1, LAST_LEVEL + 1):
        level = enemy_level_of(difficulty)
        yield {
            "difficulty": difficulty, "enemy_faction_level": level, "enemy_rank_regular_level": level,
            "enemy_rank_elite_level": level + 1, "enemy_rank_champion_level": level + 2, "enemy_rank_boss_level": level,
        }


def fees(gold, gems):
    """Returns the columns of a price in gold and diamonds. Both name an asset even if the amount is 0: a fee without one couldn't
    be paid."""
    return {"fee_0_model": GOLD, "fee_0_amount": gold, "fee_1_model": GEM, "fee_1_amount": gems}


def unit_levels():
    """Yields the price of the next level for heroes, the core and turrets. Turrets begin at level 0, which is the price to build
    them, and then stay some levels behind the heroes. Nobody can rise above the last row."""
    for category, first, price in (("Combatant", 1, gold_of), ("Core", 1, gold_of), ("Turret", 0, lambda level: gold_of(min(8 + 2 * level, level + 20)))):
        for level in range(first, LAST_LEVEL + 1):
            yield {"category": category, "idx": level, **fees(price(level), 0)}


def unit_grades():
    """Yields the highest level that a hero can reach in each grade, and the price of the next promotion. Heroes can be promoted as
    often as they have stars. After the last promotion, all of them can reach the highest level."""
    for star in range(1, 6):
        for grade in range(star + 1):
            capacity = 20 + (LAST_LEVEL - 20) * grade // star
            yield {"idx": grade, "level_capacity": capacity, "star": star, **fees(2 * gold_of(capacity), 100 * (grade + 1))}


def fragment_of(hero):
    """Returns the model of the hero's fragments, an asset for which the altar sells the hero."""
    for star, (rarity, heroes) in enumerate(HEROES.items(), 1):
        if hero in heroes.split():
            return f"Fragment_{hero}_{star}_{rarity}_Hero"


def storage_levels(column, first, step, levels, gems=200):
    """Yields the sizes of a storage, and the price of its next level. Both grow by the same amount each time."""
    for level in range(levels + 1):
        yield {"idx": level, column: first + step * level, **fees(1000 * (level + 1), gems * (level + 1))}


def stage_ranges():
    """Yields every ten stages as (difficulty, first stage, last stage, gold). The gold is the base of their rewards."""
    for quality, name in enumerate(QUALITIES):
        for first in range(1, STAGES + 1, 10):
            yield name, first, first + 9, gold_of(hero_level_of(difficulty_of(quality, first)))


def random_rewards(*rewards):
    """Returns the columns of random rewards. Each is an asset, its lowest and highest amount, and its weight. The game draws a
    fractional amount and rounds it down, so the column amount_to has to be one higher than the highest amount."""
    columns = {}
    for place, (model, least, most, weight) in enumerate(rewards):
        columns |= {f"reward_{place}_model": model, f"reward_{place}_amount_from": least,
                    f"reward_{place}_amount_to": most + 1, f"reward_{place}_probability": weight}
    return columns


def clear_chests():
    """Yields the random rewards for victories: mostly gold, and sometimes diamonds. The first half of a chapter also gives torches,
    the second half fragments of the chapter's guest."""
    for quality, first, last, gold in stage_ranges():
        guest, *_ = list(CHAPTERS.values())[(first - 1) // STAGES_IN_CHAPTER]
        isSecondHalf = (first - 1) % STAGES_IN_CHAPTER >= STAGES_IN_CHAPTER // 2
        more = (fragment_of(guest), 4, 8, 25) if isSecondHalf else (TICKET, 1, 2, 15)
        yield {"context": "Scenario", "quality": quality, "stage_from": first, "stage_to": last,
               **random_rewards((GOLD, gold // 2, gold, 65), more, (GEM, 30, 70, 20))}


# The random rewards for sieges: a frequent material, a less frequent one, and fragments of heroes of one rarity, each with its lowest
# and highest amount. After a victory, the game draws three rewards from the list, and may draw the same one again. For comparison: a
# night gives about two iron, two leather, half an emberglass and a fifth of a nightshard, and also gold.
NEST_REWARDS = {
    "DungeonNormal": (("Material_Iron", 6, 10), ("Material_Emberglass", 1, 2), ("Magic", 5, 8)),
    "DungeonNightmare": (("Material_Leather", 8, 14), ("Material_Emberglass", 2, 4), ("Rare", 5, 8)),
    "DungeonHell": (("Material_Emberglass", 1, 3), ("Material_Nightshard", 1, 1), ("Rare", 7, 10)),
    "DungeonInferno": (("Material_Nightshard", 1, 1), ("Material_Emberglass", 2, 4), ("Epic", 5, 8)),
    "DungeonExtinction": (("Material_Nightshard", 1, 2), ("Material_Emberglass", 3, 5), ("Legendary", 4, 7)),
}


def siege_chests():
    """Yields the rewards of each siege. The sieges give fragments of different heroes, so that players can choose whom to collect."""
    for place_of_nest, (nest, (common, rare, (rarity, least, most))) in enumerate(NEST_REWARDS.items()):
        heroes = HEROES[rarity].split()
        for siege in range(1, SIEGES + 1):
            hero = heroes[(siege - 1 + place_of_nest) % len(heroes)]
            yield {"context": nest, "quality": "Normal", "stage_from": siege, "stage_to": siege,
                   **random_rewards((*common, 50), (*rare, 20), (fragment_of(hero), least, most, 30))}


def reentry_bonuses():
    """Yields the rewards for starting again at the first night. Their stages are counted through all difficulties: 201 is the first
    of Nightmare."""
    for quality, first, last, gold in stage_ranges():
        before = QUALITIES.index(quality) * STAGES
        row = {"context": "Scenario", "from": before + first, "to": before + last}
        for place, (model, amount) in enumerate([(GOLD, gold * 2), (GEM, 50), (TICKET, 1)]):
            row |= {f"reward_{place}_model": model, f"reward_{place}_amount": amount}
        yield row


def effects():
    """Yields the passive effects of abilities, then the options of items in all rarities."""
    # EndlessHunt takes more seconds off the skill's cooltime than any skill has, so that it is ready after each kill.
    for name, icon, changed, amount in (("EndlessHunt", "Status", "SkillCooltimeReductionOnKill", 60), ("Sandskin", "Defence", "ResistanceAll", 0.25)):
        yield {
            "model": name, "icon_atlas": "Abilities", "icon_sprite": f"Effect_{icon}", "key_title": f"Effect_{name}_Title",
            "value_format": "M", "scope": "Self", "property": changed, "method": "ValueAdd", "amount": amount,
        }
    for name, (icon, changed, method, amount) in OPTIONS.items():
        # Amounts are rounded to what screens show: to whole percents or, if the option's amount at Normal rarity is below 1 %, to
        # tenths of a percent. Halves round up.
        text, number, digits = ("Number", "P1", 3) if amount < 0.01 else ("Percent", "M", 2)
        for rarity, factor in OPTION_FACTORS.items():
            yield {
                "model": f"{name}_{rarity}", "group": name, "chance": 1 if name in RARE_OPTIONS else 5, "rarity": rarity,
                "icon_atlas": "Abilities", "icon_sprite": f"Effect_{icon}", "key_title": f"Effect_{name}_Title",
                "text_format": f"Effect_{text}_FORMAT", "range_text_format": f"Effect_{text}Range_FORMAT", "value_format": number,
                "scope": "Account" if icon == "Account" else "Self",
                "property": changed, "method": method, "amount": round(amount * factor + 1e-9, digits),
            }


def account_levels():
    for level in range(1, ACCOUNT_LEVELS + 1):
        yield {"level": level, "require_exp": account_exp_of(level)}


def trading_factor_of(level):
    """Returns the factor for the amount of gold that the shop sells. It grows with the rewards of the nights: 400 diamonds buy the gold
    of three nights in the first chapters, of two around night 250, and of little more than one at the end. If they bought more,
    players who save diamonds would outgrow all enemies."""
    level = min(level, 77)  # in the last nights
    difficulty = 3 + (level / 7.15) ** 2  # that players of this account level have reached
    return round(max(gold_of(hero_level_of(difficulty)) / 290 * min(level / 20, 1, 30 / level), 1), 1)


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
    """Yields currencies, torches, materials and fragments, in the order in which lists show them. The player gets a free torch
    every 600 seconds."""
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
    in_nests = {rewards[2][0] for rewards in NEST_REWARDS.values()}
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
    "RosterLevelTable": storage_levels("spec_roster_size", 30, 5, 14, gems=40),
    "InventoryLevelTable": storage_levels("spec_inventory_size", 40, 10, 16),
    "BagLevelTable": storage_levels("spec_bag_size", 20, 5, 16),
    "StageTicketMaxLevelTable": storage_levels("spec_stage_ticket_max_size", 20, 5, 10),
    "ClearBonusChestTable": [*clear_chests(), *siege_chests()],
    "ReentryBonusTable": reentry_bonuses(),
    "UnitEffectTable": effects(),
}


def written_by(tool):
    """Returns the comment at the beginning of a generated file."""
    return f"Written by tools/{tool}. Make changes there and run it: it replaces this whole file."


def write_table(table, rows, tool="make_tables.py"):
    lines = ['<?xml version="1.0" encoding="UTF-8"?>', "<Root>", f"  <!-- {written_by(tool)} -->"]
    for cells in rows:
        lines.append("  <Item>" + "".join(f"<{column}>{escape(str(cell))}</{column}>" for column, cell in cells.items()) + "</Item>")
    lines.append("</Root>")
    (FOLDER / f"{table}.xml").write_text("\n".join(lines) + "\n", encoding="utf-8", newline="\n")


if __name__ == "__main__":
    for table, rows in TABLES.items():
        write_table(table, rows)
