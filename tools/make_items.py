#!/usr/bin/env python3
"""Writes the tables of equipment, recipes, chests, loot, the shop and the postbox, and their texts (Texts/Items.xml).

Run it after a change here or in make_tables.py. Running it again changes nothing.
"""
from make_tables import (CHAPTERS, GEM, GOLD, HEROES as HEROES_BY_RARITY, QUALITIES, STAGES_IN_CHAPTER, TICKET, difficulty_of,
                         fees, fragment_of, gold_of, hero_level_of, waves_of, write_table, written_by)
import re
from pathlib import Path
from xml.sax.saxutils import quoteattr

TEXTS = Path(__file__).resolve().parent.parent / "resources" / "Texts" / "Items.xml"

IRON, LEATHER, EMBERGLASS, NIGHTSHARD = "Material_Iron", "Material_Leather", "Material_Emberglass", "Material_Nightshard"

# For each rarity of equipment: its name in Chinese and English, the number of options beside the main one, and the item set
RARITIES = {
    "Normal": ("旧", "Old", 0, None),
    "Magic": ("守夜", "Watch", 1, "Watch"),
    "Rare": ("烬铸", "Emberforged", 2, "Ember"),
    "Epic": ("正午", "Noonlight", 3, "Noon"),
    "Legendary": ("破晓", "Dawnbringer", 4, "Dawn"),
}
# For each kind of equipment: category and subcategory (item_enums.h), attack type (unit_enums.h; it suits units of this type, but all
# can wear it), main material, main options (each item gets one of them), and then the name and description in Chinese and English
KINDS = {
    "Sword": ("Weapon", "Sword", "Melee", IRON, ("Power", "AttackPower"),
              "剑", "Sword", "在一班又一班守夜人手中传下来。", "Handed down from watch to watch."),
    "Axe": ("Weapon", "Axe", "Melee", IRON, ("CriticalFactor", "AttackPower"),
            "斧", "Axe", "劈得开门，也劈得开夜。", "Opens doors, and the night."),
    "Mace": ("Weapon", "Mace", "Melee", IRON, ("Uber", "Weak"),
             "锤", "Mace", "盔甲挡不住它的道理。", "No helmet argues with it for long."),
    "Shield": ("Subweapon", "None", "All", IRON, ("Block", "Defence"),
               "盾", "Shield", "背后总站着一个人。", "Somebody always stands behind it."),
    "Helmet": ("Helmet", "None", "All", IRON, ("Resistance", "Speed"),
               "盔", "Helmet", "里面还留着炉火的味道。", "It still smells of the hearth."),
    "Armor": ("Armor", "None", "All", LEATHER, ("Health", "Regeneration"),
              "甲", "Armour", "每一道划痕都是一个没得逞的夜晚。", "Every scratch is a night that failed."),
    "Amulet": ("Accessory", "None", "All", LEATHER, ("SkillPower", "CriticalChance", "SkillSplash"),
               "护符", "Amulet", "贴着心口，比体温高一点。", "A little warmer than the heart it lies on."),
    "Rune": ("Rune", "None", "All", EMBERGLASS, ("Fire", "Ice", "Lightning", "Earth", "Light", "Dark"),
             "符文", "Rune", "念出声来，它会回答。", "Say it aloud and it answers."),
}
# Epic and Legendary items also have one of these options.
UNIQUES = ("Drain", "Gold", "Chest", "Energy")
# For each item set: its name in Chinese and English, and its rarity
SETS = {"Watch": ("守夜套装", "The Watch", "Magic"), "Ember": ("余烬套装", "Embers", "Rare"),
        "Noon": ("正午套装", "High Noon", "Epic"), "Dawn": ("破晓套装", "Daybreak", "Legendary")}
# Names and descriptions of the materials in Chinese and English
MATERIALS = {
    IRON: ("铁锭", "Iron", "从城墙废墟里熔出来的。打造武器、盾牌和头盔时用。",
           "Melted from what the walls have lost. The forge makes weapons, shields and helmets from it."),
    LEATHER: ("皮革", "Leather", "够硬，挡得住一口。打造护甲和护符时用。",
              "Tough enough for one bite. The forge makes armour and amulets from it."),
    EMBERGLASS: ("烬晶", "Emberglass", "炉火冷却时留下的光。打造符文，以及烬铸以上的装备时用。",
                 "What light leaves when a fire cools. The forge needs it for runes, and for all items from Emberforged up."),
    NIGHTSHARD: ("夜之碎片", "Nightshards", "黑夜也会碎。打造正午和破晓装备时用。",
                 "The night breaks, too. The forge needs its shards for Noonlight and Dawnbringer items."),
}
HEROES = {stars: names.split() for stars, names in enumerate(HEROES_BY_RARITY.values(), 1)}
# The number of fragments for which the altar sells a hero, by the hero's stars
FRAGMENTS = {1: 8, 2: 12, 3: 25, 4: 40, 5: 60}


def fragments(*stars):
    """Returns the fragments of all heroes with these numbers of stars."""
    return [fragment_of(hero) for each in stars for hero in HEROES[each]]


# What the chests of a battle can contain: weight, type, models, lowest and highest amount. For heroes, the amount is the number of
# stars. ITEM_CHANCE is the weight of an item, which each chest can contain as well.
CHESTS = {
    "Normal": [(40, "Asset", (IRON, LEATHER), 2, 5), (20, "Asset", (GOLD,), 200, 400)],
    "Magic": [(20, "Asset", (IRON, LEATHER, EMBERGLASS), 3, 6), (10, "Asset", fragments(1, 2), 8, 12), (10, "Unit", HEROES[1], 1, 1), (10, "Asset", (GEM,), 50, 100)],
    "Rare": [(20, "Asset", (EMBERGLASS, NIGHTSHARD), 2, 4), (10, "Asset", fragments(2, 3), 12, 20), (12, "Unit", HEROES[2], 2, 2), (10, "Asset", (GEM,), 100, 200)],
    "Epic": [(15, "Asset", (EMBERGLASS, NIGHTSHARD), 3, 6), (10, "Asset", fragments(3, 4), 20, 30), (15, "Unit", HEROES[3], 3, 3), (10, "Asset", (GEM,), 300, 500)],
    "Legendary": [(5, "Asset", (NIGHTSHARD,), 5, 8), (10, "Asset", fragments(4, 5), 30, 60), (20, "Unit", HEROES[4], 4, 4), (5, "Unit", HEROES[5], 5, 5)],
}
ITEM_CHANCE = 40
# What an enemy drops, in percent, for each difficulty: nothing, and chests by rarity. In Hell, players can use little from lesser
# chests. So they find fewer chests there, mostly epic ones, which are worth as much in all.
LOOT = {"Normal": (60, 5, 2, 0.6, 0.1, 0.02), "Nightmare": (60, 5, 3, 1, 0.2, 0.04), "Hell": (70, 0, 0, 0, 0.9, 0.06)}
# The chances of the shop's chests in percent: for heroes by their stars, for items by their rarity
SHOP_CHESTS = {
    "Summon_Magic": {1: 70, 2: 27, 3: 3}, "Summon_Rare": {1: 30, 2: 50, 3: 18, 4: 2}, "Summon_Epic": {2: 50, 3: 38, 4: 10, 5: 2},
    "Crate_Magic": {"Normal": 45, "Magic": 45, "Rare": 10}, "Crate_Epic": {"Rare": 70, "Epic": 27, "Legendary": 3},
}


def list_cell(names):
    """Returns a list as the text of one cell. An empty list becomes "None"."""
    return ",".join(names) or "None"


def items():
    for kind, (category, sub, unit, _, mains, *_) in KINDS.items():
        for rarity, (_, _, count, item_set) in RARITIES.items():
            special = [f"{name}_{rarity}" for name in UNIQUES] if rarity in ("Epic", "Legendary") else []
            yield {
                "model": f"{kind}_{rarity}", "icon_atlas": "Items", "icon_sprite": f"{kind}_{rarity}",
                "key_title": f"Item_{kind}_{rarity}_Title", "key_description": f"Item_{kind}_Description", "rarity": rarity,
                "set": item_set or "None", "category_main": category, "category_sub": sub, "unit_type": unit, "chance": 1,
                "option_main": list_cell([f"{name}_{rarity}" for name in mains]), "option_unique": list_cell(special),
                "option_availables": "None", "option_count": count,
            }


def item_levels():
    for level in range(1, 20):
        yield {"idx": level} | fees(gold_of(level * 2), 0)


def item_grades():
    for grade in range(1, 6):
        yield {"idx": grade, "level_capacity": grade * 4, "star": 5, "fee_0_model": EMBERGLASS, "fee_0_amount": grade * 2,
               "fee_1_model": GOLD, "fee_1_amount": gold_of(grade * 8)}


def item_sets():
    for order, (name, (_, _, rarity)) in enumerate(SETS.items(), 1):
        yield {
            "model": name, "order": order, "icon_atlas": "Items", "icon_sprite": f"Shield_{rarity}",
            "key_title": f"ItemSet_{name}_Title", "key_description": "ItemSet_Description",
            "option_set2": f"Health_{rarity}", "option_set3": f"Power_{rarity}", "option_set4": f"Speed_{rarity}",
        }


def forge_cost(kind, rarity, share):
    """Returns the columns for the materials and the price of making an item. With a `share` below 1, returns that part of them, as the
    cost of drawing new options."""
    step = list(RARITIES).index(rarity)
    needed = {KINDS[kind][3]: 4 + 4 * step}
    for model, amount in ((EMBERGLASS, 3 * (step - 1)), (NIGHTSHARD, {"Epic": 4, "Legendary": 16}.get(rarity, 0))):
        if amount > 0:
            needed[model] = needed.get(model, 0) + amount
    row = {}
    for place, (model, amount) in enumerate(needed.items()):
        row |= {f"requirement_{place}_model": model, f"requirement_{place}_amount": max(1, round(amount * share))}
    return row | {"fee_0_model": GOLD, "fee_0_amount": round(300 * 3**step * share)}


def item_recipes():
    for kind in KINDS:
        for rarity in RARITIES:
            yield {"model": f"{kind}_{rarity}", "initial_unlock_state": rarity in ("Normal", "Magic"),
                   "output_model": f"{kind}_{rarity}", "output_star": 1} | forge_cost(kind, rarity, 1)


def item_redices():
    for kind in KINDS:
        for rarity in RARITIES:
            yield {"model": f"{kind}_{rarity}"} | forge_cost(kind, rarity, 0.25)


def unit_recipes():
    """Yields the altar's recipes. Each hero costs gold and any three heroes with one star less."""
    for stars in (2, 3, 4, 5):
        for hero in HEROES[stars]:
            yield {
                "model": hero, "initial_unlock_state": stars < 5, "output_model": hero, "output_star": stars,
                "requirement_0_force": "All", "requirement_0_model": "All", "requirement_0_star": stars - 1, "requirement_0_count": 3,
                "requirement_1_force": "All", "requirement_2_force": "All", "requirement_3_force": "All",
                "requirement_asset_model": GOLD, "requirement_asset_amount": 500 * 3 ** (stars - 1),
            }


def chests():
    for rarity in RARITIES:
        yield {"model": f"Chest_Scenario_{rarity}", "rarity": rarity, "context": "Scenario", "icon_atlas": "Loots",
               "icon_sprite": f"Loot_Chest_{rarity}", "prefab": f"Loot_Chest_{rarity}", "content": rarity}
    # The shop's chests have the context None, so that they never drop in a battle.
    for content in SHOP_CHESTS:
        rarity = content.split("_")[1]
        yield {"model": content, "rarity": rarity, "context": "None", "icon_atlas": "Loots",
               "icon_sprite": f"Loot_Chest_{rarity}", "prefab": f"Loot_Chest_{rarity}", "content": content}


def chest_contents():
    for rarity, others in CHESTS.items():
        own = (ITEM_CHANCE, "Item", [f"{kind}_{rarity}" for kind in KINDS], 1, 1)
        for place, (chance, kind, content, least, most) in enumerate([own, *others]):
            yield {"model": rarity, "idx": place, "chance": chance, "type": kind, "content": list_cell(content),
                   "data_0": least, "data_1": most}
    for chest, chances in SHOP_CHESTS.items():
        for place, (grade, chance) in enumerate(chances.items()):
            isHero = isinstance(grade, int)
            content = HEROES[grade] if isHero else [f"{kind}_{grade}" for kind in KINDS]
            yield {"model": chest, "idx": place, "chance": chance, "type": "Unit" if isHero else "Item", "content": list_cell(content),
                   "data_0": grade if isHero else 1, "data_1": grade if isHero else 1}


def loot_chances():
    """Yields what enemies drop in each chapter. About three of ten drop gold, and a night's gold pays for about one level of a
    hero."""
    for quality, name in enumerate(QUALITIES):
        empty, *chests_by_rarity = LOOT[name]
        for chapter, hook in enumerate(CHAPTERS):
            first = chapter * STAGES_IN_CHAPTER + 1
            middle = STAGES_IN_CHAPTER // 2
            enemies = sum(int(number) for wave in waves_of(quality, chapter, middle) for number in re.findall(r"\d+", wave))
            gold = gold_of(hero_level_of(difficulty_of(quality, first + middle)) - 2) / (0.3 * enemies)
            yield {
                "context": "Scenario", "hook": hook, "quality": name, "stage_from": first, "stage_to": first + STAGES_IN_CHAPTER - 1,
                "chance_empty": empty, **{f"chance_chest_{rarity.lower()}": chance for rarity, chance in zip(RARITIES, chests_by_rarity)},
                "chance_gold": 30, "amount_gold_min": max(1, round(gold * 0.7)), "amount_gold_max": max(2, round(gold * 1.3)),
                "chance_gem": 1, "amount_gem_min": 10, "amount_gem_max": 30,
            }


def loot_levels():
    """Yields what is added to the chances of enemies with a high level. The values are hundredths of those in loot_chances."""
    for first, last, value in ((41, 80, 50), (81, 999, 100)):
        yield {"level_from": first, "level_to": last, "key": "ChestRare", "value": value}


def loot_ranks():
    """Yields what is added to the chances of enemies above the rank Regular, also in hundredths."""
    for rank, key, value in (("Elite", "ChestMagic", 300), ("Elite", "Gold", 1000), ("Champion", "ChestRare", 500),
                             ("Champion", "Gem", 500), ("Boss", "ChestEpic", 600), ("Boss", "ChestRare", 3000), ("Boss", "Gem", 3000)):
        yield {"rank": rank, "key": key, "value": value}


# The shop's products: tab, template of the row, icon, name in Chinese and English, price (currency, for one, for ten), and what the
# player gets (type, model, amount). For a product with an amount but without a price, the player watches a video. The models are
# saved: don't rename them.
PRODUCTS = {
    "Heroes_Free": ("ShopFreeUnitTab", "UIShopHeroes_Free", "Loots/Loot_Chest_Rare", "每日招募", "Daily Call", (GEM, 600, 5400), ("UnitChest", "Summon_Rare", 0)),
    "Heroes_Magic": ("ShopUnitTab", "UIShopHeroes_Video", "Loots/Loot_Chest_Magic", "守夜人招募", "Call of the Watch", (GOLD, 1500, 13500), ("UnitChest", "Summon_Magic", 0)),
    "Heroes_Epic": ("ShopUnitTab", "UIShopHeroes", "Loots/Loot_Chest_Epic", "英雄招募", "Call of Heroes", (GEM, 1000, 9000), ("UnitChest", "Summon_Epic", 0)),
    "Items_Magic": ("ShopItemTab", "UIShopItems_Rare", "Loots/Loot_Chest_Magic", "守夜装备箱", "Crate of the Watch", (GOLD, 1000, 9000), ("ItemChest", "Crate_Magic", 0)),
    "ShopItem_ItemChest_Epic_01": ("ShopItemTab", "UIShopItems_Epic", "Loots/Loot_Chest_Epic", "正午装备箱", "Noonlight Crate", (GEM, 800, 7200), ("ItemChest", "Crate_Epic", 0)),
    "Gems": ("ShopGemTab", "UIShopCurrency_Video", "Assets/Currency_002", "一把钻石", "Some Diamonds", None, ("FixedAsset", GEM, 20)),
    "GoldFilm": ("ShopGoldTab", "UIShopCurrency_Video", "Assets/Currency_001", "一把金币", "Handful of Gold", None, ("LeveledAsset", GOLD, 150)),
    "Gold": ("ShopGoldTab", "UIShopCurrency", "Assets/Currency_001", "一袋金币", "Bag of Gold", (GEM, 200, 1800), ("LeveledAsset", GOLD, 1000)),
    "GoldChest": ("ShopGoldTab", "UIShopCurrency", "Loots/Loot_Gold", "一箱金币", "Chest of Gold", (GEM, 1000, 9000), ("LeveledAsset", GOLD, 6000)),
    "TorchFilm": ("ShopTicketTab", "UIShopCurrency_Video", "Assets/StageToken_Normal", "几支火把", "Some Torches", None, ("FixedAsset", TICKET, 5)),
    "Torches": ("ShopTicketTab", "UIShopCurrency", "Assets/StageToken_Normal", "一捆火把", "Bundle of Torches", (GEM, 100, 900), ("FixedAsset", TICKET, 10)),
    "TorchRack": ("ShopTicketTab", "UITicketMaxUpProduct", "Assets/StageToken_Normal", "火把架", "Torch Rack", None, ("Empty", "None", 0)),
    "WatchPay": ("ShopPremiumTab", "UISubscriptionProduct", "Common/Icon_Menu_Postbox", "守夜人的饷银（7 天）", "The Watch's Pay, 7 Days", (GOLD, 1000, 0), ("Subscription", "WatchPay", 0)),
    "AutoSkillCast": ("ShopPremiumTab", "UISubscriptionProduct", f"Assets/{NIGHTSHARD}", "夜匠（30 天）", "Nightsmith, 30 Days", (GEM, 3000, 0), ("Subscription", "AutoSkillCast", 0)),
    "BattleSpeed": ("ShopPremiumTab", "UISubscriptionProduct", f"Assets/{TICKET}", "掌灯人（30 天）", "Lamplighter, 30 Days", (GEM, 2000, 0), ("Subscription", "BattleSpeed", 0)),
    "BlackMarket_Refresh": ("BlackMarket", "None", "Common/Icon_Menu_Restart", "换一批货", "New Wares", None, ("Empty", "None", 0)),
}
# For each subscription: what the player gets at each purchase, and what the daily message brings
SUBSCRIPTIONS = {
    "WatchPay": ((LEATHER, 10), (GEM, 50)),
    "AutoSkillCast": ((GEM, 1000), (NIGHTSHARD, 1)),
    "BattleSpeed": ((GEM, 1000), (TICKET, 5)),
}
# Descriptions of products in Chinese and English. A product that isn't listed here shows its chances if it is a chest, and
# otherwise its name.
PRODUCT_TEXTS = {
    "TorchRack": ("放得下更多火把", "Room for more torches"),
    "WatchPay": ("每天上线可领 {daily} 钻石，首日另送 {now} 张皮革。", "By mail: {daily} diamonds each day you play, {now} leather now."),
    "AutoSkillCast": ("每天上线可领 {daily} 块夜之碎片，首日另送 {now:,} 钻石。", "By mail: {daily} nightshard each day you play, {now:,} diamonds now."),
    "BattleSpeed": ("每天上线可领 {daily} 支火把，首日另送 {now:,} 钻石。", "By mail: {daily} torches each day you play, {now:,} diamonds now."),
}
# These subscriptions also unlock a feature of battles. The shop adds this sentence to their description until the player has
# unlocked the feature by winning nights.
FEATURE_TEXTS = {
    "AutoSkillCast": ("立即开放自动技能，时长靠听故事获得。", "Lets Odo's stories automate skills."),
    "BattleSpeed": ("立即开放战斗加速，时长靠听故事获得。", "Lets Odo's stories speed up battles."),
}
VIDEOS_PER_DAY, DAY = 5, 86400  # DAY in seconds
DIAMONDS_PER_DROP = 10  # the price of a drop of lamp oil
# Seconds until the product is free again
FREE_INTERVALS = {"Heroes_Free": DAY, "BlackMarket_Refresh": DAY // 4}
# Kinds of messages in the postbox: category, then title and text in Chinese and English. Subscription_… is the daily message of a
# subscription, and …_Instant the one after the purchase.
MESSAGES = {
    "Notice": ("Notice", "城里来信", "A Letter from the City", "读一读吧。", "Read it."),
    "Asset": ("Asset", "包裹", "A Parcel", "里面叮当作响。", "It jingles."),
    "Chest": ("Chest", "宝箱", "A Chest", "有点沉。", "Rather heavy."),
    "Unit": ("Unit", "来客", "A Visitor", "有人想来帮忙。", "Somebody wants to help."),
    "Item": ("Item", "装备", "Equipment", "擦过油了。", "Freshly oiled."),
    "Subscription_WatchPay": ("Asset", "守夜人的饷银", "The Watch's Pay", "守夜人今天的饷银。", "Today's pay from the Watch."),
    "Subscription_WatchPay_Instant": ("Asset", "守夜人的皮革", "Leather from the Watch", "守夜人送的，补一补旧甲。", "From the Watch, for mending."),
    "Subscription_AutoSkillCast": ("Asset", "夜匠的礼物", "The Nightsmith's Gift", "夜匠今天敲下来的一块夜。", "From the Nightsmith's anvil."),
    "Subscription_AutoSkillCast_Instant": ("Asset", "夜匠的见面礼", "The Nightsmith's Welcome", "夜匠送的，交个朋友。", "The Nightsmith says hello."),
    "Subscription_BattleSpeed": ("Asset", "掌灯人的礼物", "The Lamplighter's Gift", "掌灯人今天的火把，还热着。", "Lit today by the Lamplighter."),
    "Subscription_BattleSpeed_Instant": ("Asset", "掌灯人的见面礼", "The Lamplighter's Welcome", "掌灯人送的，路上亮一点。", "A light from the Lamplighter."),
}


def chances_text(content):
    """Yields the chances of a chest in the shop as a Chinese and an English text, such as "1★ 70% · 2★ 27%"."""
    for language in (0, 1):
        yield " · ".join(f"{f'{grade}★' if isinstance(grade, int) else RARITIES[grade][language]} {chance}%" for grade, chance in SHOP_CHESTS[content].items())


def products():
    for order, (model, (tab, row_template, icon, _, _, price, (kind, output, value))) in enumerate(PRODUCTS.items()):
        atlas, sprite = icon.split("/")
        is_video = value and not price
        row = {
            "model": model, "category": tab, "order": order, "prefab": row_template, "icon_atlas": atlas, "icon_sprite": sprite,
            "key_title": f"Product_{model}_Title", "key_description": f"Product_{model}_Description", "initial_enability": True,
            "output_type": kind, "output_model": output, "output_value_standard": value, "output_value_first_time": value * (1 if is_video else 2),
        }
        if kind == "Subscription":
            row |= {"output_duration": 7 if model == "WatchPay" else 30}
        if is_video:
            row |= {"store_product_type": "Ad", "stock_initial": VIDEOS_PER_DAY, "stock_consume": 1, "stock_max": VIDEOS_PER_DAY,
                    "restock_cooldown": DAY // VIDEOS_PER_DAY, "restock_amount": 1}
        else:
            row |= {"store_product_type": "None", "stock_initial": 9999, "stock_max": 9999}
        for count, amount in zip(("01", "10"), price[1:] if price else ()):
            if amount:
                row |= {f"price_standard_{count}_model": price[0], f"price_standard_{count}_value": amount}
        # Products that cost diamonds also give lamp oil, which lights Lantern Street (vip_level.h). Diamonds that a subscription
        # gives back immediately don't count. Products that cost gold give no oil: players earn more and more gold, while the prices
        # stay the same.
        if price and price[0] == GEM:
            back, amount = SUBSCRIPTIONS[model][0] if model in SUBSCRIPTIONS else (None, 0)
            row |= {"vip_exp": (price[1] - (amount if back == GEM else 0)) // DIAMONDS_PER_DROP}
        if model in FREE_INTERVALS:
            row |= {"free_stock_initial": 1, "free_stock_consume": 1, "free_stock_max": 1, "free_restock_cooldown": FREE_INTERVALS[model],
                    "free_restock_amount": 1}
        yield row
    for stars, heroes in HEROES.items():
        for order, hero in enumerate(heroes):
            yield {
                "model": f"Hero_{hero}", "category": "AlterUnitFragmentShopTab", "order": 10 * stars + order, "prefab": "UIHeroProductIcon",
                "icon_atlas": "Units", "icon_sprite": hero, "key_title": f"Unit_{hero}_Title", "key_description": f"Unit_{hero}_Description",
                "initial_enability": True, "output_type": "Unit", "output_model": hero, "output_grade": stars,
                "store_product_type": "None", "stock_initial": 9999, "stock_max": 9999,
                "price_standard_01_model": fragment_of(hero), "price_standard_01_value": FRAGMENTS[stars],
            }


def subscription_rewards():
    for model, ((now, now_amount), (daily, daily_amount)) in SUBSCRIPTIONS.items():
        yield {"model": model, "reward_type": "Daily", "instant_reward_model": now, "instant_reward_amount": now_amount,
               "repeat_reward_model": daily, "repeat_reward_amount": daily_amount}


def black_market():
    """Yields the offers of the black market for each of its levels. Higher levels sell more at a time, for a higher price."""
    for level in range(1, 11):
        # The amount of gold is that for the account's first level, as in the shop, and a diamond buys a fifth more here.
        offers = [(GOLD, 1600 * level, GEM, 200 * level, 20), (TICKET, 10 * level, GEM, 80 * level, 20),
                  (IRON, 10 * level, GOLD, 600 * level, 30), (LEATHER, 10 * level, GOLD, 600 * level, 30),
                  (EMBERGLASS, 5 * level, GOLD, 1500 * level, 20), (NIGHTSHARD, 2 * level, GEM, 300 * level, 8)]
        for place, (model, amount, paying, price, chance) in enumerate(offers):
            yield {"model": f"{level}_{place}", "product_level": level, "output_type": "Asset", "output_model": model,
                   "output_amount": amount, "price_model": paying, "price_amount": price, "chance": chance}
        stars = min(level + 1, 5)
        for hero in HEROES[stars]:
            yield {"model": f"{level}_{hero}", "product_level": level, "output_type": "Unit", "output_model": hero,
                   "output_amount": stars, "price_model": GEM, "price_amount": 300 * 2**stars, "chance": 5}


def messages():
    for model, (category, *_) in MESSAGES.items():
        yield {"model": model, "category": category, "prefab": "UIMessageDetail", "icon_atlas": "Common",
               "icon_sprite": "Icon_Menu_Postbox", "key_title": f"Message_{model}_Title", "key_description": f"Message_{model}_Description"}


def texts():
    """Yields all texts as (term, Chinese, English)."""
    for kind, (*_, zh, en, zh_text, en_text) in KINDS.items():
        for rarity, (zh_rarity, en_rarity, *_) in RARITIES.items():
            yield f"Item_{kind}_{rarity}_Title", zh_rarity + zh, f"{en_rarity} {en}"
        yield f"Item_{kind}_Description", zh_text, en_text
    for name, (zh, en, _) in SETS.items():
        yield f"ItemSet_{name}_Title", zh, en
    yield "ItemSet_Description", "穿戴同套装备的奖励", "For wearing pieces that belong together"
    for model, (zh, en, zh_text, en_text) in MATERIALS.items():
        yield f"Asset_{model}_Title", zh, en
        yield f"Asset_{model}_Description", zh_text, en_text
    for model, (_, _, _, zh, en, _, (_, output, _)) in PRODUCTS.items():
        yield f"Product_{model}_Title", zh, en
        descriptions = chances_text(output) if output in SHOP_CHESTS else PRODUCT_TEXTS.get(model, (zh, en))
        if model in SUBSCRIPTIONS:
            (_, now), (_, daily) = SUBSCRIPTIONS[model]
            descriptions = (text.format(now=now, daily=daily) for text in descriptions)
        yield f"Product_{model}_Description", *descriptions
        if model in FEATURE_TEXTS:
            yield f"Product_{model}_Comfort", *FEATURE_TEXTS[model]
    for model, (_, zh, en, zh_text, en_text) in MESSAGES.items():
        yield f"Message_{model}_Title", zh, en
        yield f"Message_{model}_Description", zh_text, en_text


if __name__ == "__main__":
    for table, rows in {
        "ItemTable": items(), "ItemLevelTable": item_levels(), "ItemGradeTable": item_grades(), "ItemSetTable": item_sets(),
        "ItemRecipeTable": item_recipes(), "ItemRediceTable": item_redices(), "UnitRecipeTable": unit_recipes(),
        "ChestTable": chests(), "ChestContentTable": chest_contents(), "LootChanceTable": loot_chances(),
        "LootLevelMatrixTable": loot_levels(), "LootRankMatrixTable": loot_ranks(),
        "ProductTable": products(), "BlackMarketProductTable": black_market(), "MessageTable": messages(),
        "SubscriptionRewardTable": subscription_rewards(),
    }.items():
        write_table(table, rows, "make_items.py")
    lines = ['<?xml version="1.0" encoding="UTF-8"?>', "<Texts>", f"  <!-- {written_by('make_items.py')} -->"]
    lines += [f"  <Text term={quoteattr(term)} zh={quoteattr(zh)} en={quoteattr(en)}/>" for term, zh, en in texts()]
    TEXTS.write_text("\n".join([*lines, "</Texts>"]) + "\n", encoding="utf-8", newline="\n")
