#!/usr/bin/env python3
"""Draws the icons of abilities, effects, formations, buffs, currencies and relics. All are 128 units wide.

The icon of an ability is round and dark, with a rim in the colour of its hero. That of a buff is a cream sign on a square,
which is warm for helpful buffs and cold for harmful ones.
"""
from drawing.parts import *

RED, JADE, YELLOW, ICE, VIOLET = '#E5605A', '#4FBF8B', '#FFC93A', '#9FD6EC', '#B274F2'


def ability(name, colour, *shapes):
    ground = (f'<circle cx="64" cy="64" r="60" fill="{dark(colour, .72)}" stroke="{colour}" stroke-width="6"/>\n'
              f'<circle cx="64" cy="64" r="46" fill="{colour}" fill-opacity=".22"/>\n')
    write('Abilities', name, 128, 128, lambda: ground + outlined(''.join(shapes)))


def buff(name, helpful, sign):
    ground = '#A8562F' if helpful else '#45508F'
    write('Buffs', name, 128, 128, lambda: (
        f'<rect width="128" height="128" rx="24" fill="{ground}"/>\n'
        f'<path d="M8 26Q8 8 26 8H102Q120 8 120 26" fill="none" stroke="{light(ground, .45)}" stroke-width="5" '
        f'stroke-linecap="round"/>\n'
        f'<g fill="{CREAM}" stroke="{CREAM}" stroke-width="4" stroke-linejoin="round" stroke-linecap="round">\n'
        f'{sign.replace("GROUND", ground)}</g>\n'))


def asset(name, *shapes):
    write('Assets', name, 128, 128, lambda: outlined(''.join(shapes)))


# --- shapes for the signs on the icons of buffs. buff() gives them their colours.

def solid(d, width=None):
    return f'<path d="{d}"{edge(width)}/>\n'


def drawn(d, width=11):
    return f'<path d="{d}" fill="none" stroke-width="{width}"/>\n'


def cut(d, width=7, fill='none'):
    """Draws a line in the colour of the background, which cuts through the sign. buff() fills in that colour."""
    return f'<path d="{d}" fill="{fill}" stroke="GROUND" stroke-width="{width}"/>\n'


def bolt(x, y, size=1, colour=YELLOW):
    return place(x, y, path('M8 -44L-24 8H-4L-12 44L24 -10H4Z', colour), 0, size)


def attacks():
    ability('Attack_Blade', STEEL, place(44, 88, sword(length=88, half=9), 45))
    ability('Attack_Blunt', STEEL, place(52, 84, limb('M0 22V-30', '#8A4E32', 9) + path('M-30 -62H30V-26H-30Z', STEEL)
                + path('M-30 -62H-18V-26H-30Z', CREAM, 0), 35))
    ability('Attack_Claw', STEEL, *(path(f'M{x} 22C{x - 14} 52 {x - 22} 82 {x - 34} 106C{x - 8} 90 {x + 16} 60 {x} 22Z', CREAM) for x in (52, 80, 106)))
    ability('Attack_Arrow', STEEL, place(34, 92, arrow(66), -42, 1.1))
    ability('Attack_Bomb', STEEL, oval(58, 76, 30, 29, '#59618C') + line('M40 70Q44 56 58 54', '#A9B4D6', 6)
            + path('M68 44L84 58L92 48L78 36Z', COPPER) + line('M86 42Q98 36 96 26', OUTLINE, 6)
            + path(star(98, 24, 16, 5, .5), EMBER, 4))
    ability('Attack_Spell', STEEL, oval(64, 64, 28, 28, VIOLET) + path(star(64, 64, 20), CREAM, 0)
            + path(star(98, 34, 12), CREAM, 4) + path(star(30, 92, 10), CREAM, 4))
    ability('Attack_Light', STEEL, path('M46 14H82L96 104H32Z', '#FFE79A') + path('M56 14H72L78 104H50Z', '#fff', 0)
            + oval(64, 104, 36, 9, YELLOW))
    ability('Attack_Heal', STEEL, path('M52 26H76V52H102V76H76V102H52V76H26V52H52Z', JADE)
            + path('M56 30H64V56H30V52L56 52Z', light(JADE, .5), 0))


def skills():
    wave = 'M86 30Q104 64 86 98M102 22Q124 64 102 106'
    ability('Bram_Skill', '#7F93A8', line(wave, OUTLINE, 16), line(wave, EMBER, 7), place(52, 64, shield(58, 74, '#55688A', STEEL)
                + flame(0, 18, .7)))
    ability('Wren_Skill', '#6F9A4D', *(place(28, 64, arrow(58, '#FFD27A', EMBER), turn, 1) for turn in (-38, 38, 0)))
    ability('Pip_Skill', '#D6A02E', *(oval(x, y, 19, 18, '#B8683A')
                + line(f'M{x - 9} {y - 2}Q{x - 6} {y - 10} {x + 1} {y - 10}', '#F0BE84', 4)
                + flame(x, y - 18, .42, '#E5402F') for x, y in ((40, 62), (88, 58), (64, 92))))
    ability('Mosa_Skill', '#7FC9A0', line(star(64, 64, 34, 12, 1), light('#7FC9A0'), 4, .6), *(
        glow(x, y, 17, '#FFE066', .9) + oval(x, y, 7, 7, '#FFF3A0', 4)
        for x, y in ((64, 28), (95, 46), (95, 82), (64, 100), (33, 82), (33, 46))), path('M64 46C48 60 50 78 64 88C78 78 80 60 64 46Z', JADE), line('M64 56V80', dark(JADE)))
    ability('Dagna_Skill', '#B8683A', path('M20 96L36 70L46 84L58 50L72 78L84 58L94 80L110 96Q64 116 20 96Z', '#8A5A46')
            + line('M58 60L62 82L54 96M84 68L88 88', '#FFC15E', 5), place(70, 40, path('M-24 -18H24V10H-24Z', '#FFF3D0')
                + path('M-24 -18H-14V10H-24Z', EMBER) + path('M-5 10H5V20H-5Z', '#8A5A36'), 8))
    ability('Skarr_Skill', '#7C8A3C', line('M24 84A44 44 0 0 1 60 22', CREAM, 6, .7)
            + line('M104 44A44 44 0 0 1 68 106', CREAM, 6, .7),
            place(50, 80, axe(), 40, .95))
    ability('Nib_Skill', '#7A4F86', path('M30 84C14 80 16 58 32 58C28 38 52 28 62 42C76 28 102 40 94 60C112 64 110 86 92 86C86 100 68 100 60 90C50 100 32 98 30 84Z', '#9C8FA6')
            + place(66, 76, dagger('#B8F08A'), 38, 1.25))
    ability('Ilse_Skill', '#9FD6EC', *(place(x, y, path('M0 -24L10 0L0 24L-10 0Z', '#DDF5FF')
                    + path('M0 -22L-8 0L0 22Z', '#7FB4DC', 0), 24, size)
                                       for x, y, size in ((44, 36, .9), (84, 40, 1.1), (34, 78, .8), (64, 76, 1.2), (94, 88, .8))))
    ability('Aldra_Skill', '#C8432B', path('M30 20C92 22 118 70 94 110C90 76 70 46 30 20Z', '#FF8A35')
            + path('M46 30C88 40 106 74 94 100C90 74 74 50 46 30Z', '#FFE09A', 0)
            + path(star(32, 84, 13), '#FFC145', 4) + path(star(54, 102, 8), '#FFC145', 3))
    ability('Oru_Skill', '#8B5E3C', path('M36 74C14 60 16 34 30 22C30 44 44 50 58 54V78ZM92 74C114 60 112 34 98 22C98 44 84 50 70 54V78Z', BONE)
            + path('M44 56H84V82Q80 104 64 104Q48 104 44 82Z', '#8B5E3C')
            + line('M56 90C56 104 72 104 72 90', YELLOW, 5) + oval(56, 70, 4, 5, RED, 0) + oval(72, 70, 4, 5, RED, 0))
    ability('Vesper_Skill', '#9B2E4E', path('M38 30H90C90 52 74 58 70 64C74 70 90 76 90 98H38C38 76 54 70 58 64C54 58 38 52 38 30Z', '#DCE4F4')
            + path('M48 44H80Q76 54 64 58Q52 54 48 44ZM44 94Q48 82 64 78Q80 82 84 94Z', '#D5203C', 0)
            + line('M64 58V78', '#D5203C', 4) + path('M32 20H96V32H32ZM32 96H96V108H32Z', '#5B2338'))
    ability('Tamsin_Skill', '#2F8F83', *(place(x, y, arrow(44, '#DDE4F4', '#4FD0BE'), 90, .9) for x, y in ((36, 30), (64, 20), (92, 30), (50, 60), (78, 60))))
    ability('Nefra_Skill', '#D9B36C', line('M64 66Q72 58 80 68Q80 86 60 86Q38 82 42 58Q52 34 80 42Q106 54 98 86Q84 110 52 106', OUTLINE, 17)
            + line('M64 66Q72 58 80 68Q80 86 60 86Q38 82 42 58Q52 34 80 42Q106 54 98 86Q84 110 52 106', '#F0CD85', 8)
            + oval(30, 36, 4, 4, YELLOW, 0) + oval(104, 30, 4, 4, YELLOW, 0))
    ability('Zuma_Skill', '#3F6FB0', path('M30 62H90V92Q60 110 30 92Z', '#B8683A')
            + line('M34 72L46 94L60 76L74 96L86 72', EMBER, 4) + oval(60, 62, 30, 12, '#F0DDB8')
            + path('M84 46V20L106 14V38', 'none', 12) + line('M84 46V20L106 14V38', CREAM, 5)
            + oval(79, 47, 8, 6, EMBER) + oval(101, 39, 8, 6, EMBER))
    ability('Fenn_Skill', '#7E7068', path('M20 46L58 62Q54 82 38 80Q22 74 20 46ZM108 46L70 62Q74 82 90 80Q106 74 108 46Z', '#FF3B2F')
            + oval(42, 68, 4, 8, OUTLINE, 0) + oval(86, 68, 4, 8, OUTLINE, 0)
            + teeth([(44, 94), (56, 98), (72, 98), (84, 94)], 13, False))
    ability('Hulda_Skill', '#4F86A8', line('M92 26Q112 42 100 58', '#D9B88A', 7)
            + limb('M64 34V100M46 46H82', STEEL, 9) + oval(64, 28, 10, 10, STEEL) + oval(64, 28, 3, 3, OUTLINE, 0)
            + path('M24 70C28 96 46 106 64 106S100 96 104 70L112 84L92 82C86 90 76 94 64 94S42 90 36 82L16 84Z', STEEL))
    ability('Zephra_Skill', '#6A5ACD', path('M70 12L46 50H62L30 76L46 78L20 112L62 84L48 80L72 60L84 82L74 84L104 112L96 82L106 80L84 48H70L88 12Z', YELLOW))
    ability('Morrow_Skill', '#5A6088', glow(64, 92, 40, '#4FE08A')
            + limb('M64 100V72M64 72L46 40M64 72L60 30M64 72L76 32M64 72L90 46M58 84L36 70', BONE, 7)
            + path('M18 98Q40 84 64 94T110 98Q104 114 64 116Q26 114 18 98Z', '#4A3A40'))
    ability('Lume_Skill', '#D9C68F', glow(64, 44, 40, '#FFD27A') + path('M50 62H78V104H50Z', '#FFFBF0')
            + path('M50 62H60V80Q55 84 50 78Z', '#E5D5B0', 0) + line('M64 62V52', OUTLINE, 4) + flame(64, 54, .72)
            + path('M36 100H92L86 112H42Z', YELLOW))
    ability('Ignar_Skill', '#E0531F', path('M16 64L96 20Q116 42 100 50Q120 58 104 68Q118 80 98 84Q106 104 86 106Z', '#FF6A2A')
            + path('M30 64L86 38Q100 50 88 56Q100 64 86 74Q94 84 78 90Z', '#FFC15E', 0)
            + path('M42 64L74 52Q82 62 72 76Z', '#FFF3D0', 0))
    ability('Umbra_Skill', '#9A5AD0', line('M74 22V34', OUTLINE, 26) + line('M74 22V34', STEEL, 16) + line('M74 22V34', dark('#9A5AD0', .6), 5),
            limb('M74 42V76C74 106 36 106 38 74', '#DCE4F4', 11), path('M24 82L36 52L54 78L42 74Z', '#DCE4F4'),
            path(star(98, 62, 13), '#FF6FC0', 4), path(star(94, 94, 9), '#FF6FC0', 3))
    ability('Aurel_Skill', '#F4C542', path('M44 8H84V96H44Z', '#FFF0B8') + path('M56 8H72V96H56Z', '#fff', 0)
            + path(star(64, 94, 34, 8, .55), YELLOW) + oval(64, 94, 11, 11, '#fff', 0))
    ability('Hearth_Skill', EMBER, line('M20 72A45 45 0 0 1 108 72M34 82A31 31 0 0 1 94 82', OUTLINE, 15)
            + line('M20 72A45 45 0 0 1 108 72', RED, 7) + line('M34 82A31 31 0 0 1 94 82', YELLOW, 7)
            + flame(64, 108, .72))


def kinds():
    ability('Skill', '#7C6BE8', path(star(64, 64, 46), '#B9A8FF') + path(star(64, 64, 24, turn=45), CREAM, 0))
    ability('Passive', '#8E97BF', line('M64 26A38 38 0 1 1 63.9 26', CREAM, 7)
            + path(star(64, 64, 22, 4, .45), EMBER))


def effects():
    ability('Effect_Power', RED, place(64, 92, sword(length=82, half=10)))
    ability('Effect_Health', JADE, path('M64 104C20 72 18 30 46 30C56 30 62 38 64 44C66 38 72 30 82 30C110 30 108 72 64 104Z', RED)
            + line('M34 54Q36 42 46 42', '#fff', 6))
    ability('Effect_Defence', '#4FA4F0', place(64, 64, shield(66, 78, '#4FA4F0', CREAM)))
    ability('Effect_Critical', YELLOW, path(star(64, 64, 50, 8, .5), RED)
            + path(star(64, 64, 28, 8, .5, 22), YELLOW, 0))
    ability('Effect_Speed', JADE, path('M24 30L60 64L24 98V76L36 64L24 52ZM62 30L98 64L62 98V76L74 64L62 52Z', YELLOW))
    ability('Effect_Element', VIOLET, flame(42, 66, .72)
            + path('M90 18C102 36 104 42 104 48A15 15 0 0 1 74 48C74 42 80 34 90 18Z', '#4FA4F0') + bolt(44, 90, .52)
            + path('M74 106Q72 76 106 74Q106 104 74 106Z', JADE))
    ability('Effect_Status', '#7C6BE8', oval(54, 46, 16, 16, '#8FE04E') + oval(84, 62, 12, 12, '#8FE04E')
            + oval(50, 84, 20, 20, '#8FE04E') + line('M44 42Q48 36 54 36M38 80Q42 72 50 72', CREAM, 5))
    ability('Effect_Account', COPPER, oval(64, 66, 36, 36, YELLOW) + oval(64, 66, 25, 25, '#E09A2A', 0)
            + flame(64, 86, .66, '#FFF0B8', YELLOW, 0))


def formations():
    places = {'Wall': ((28, 64), (52, 64), (76, 64), (100, 64)), 'Wedge': ((64, 34), (46, 60), (82, 60), (28, 86), (100, 86)),
              'Crescent': ((26, 48), (40, 74), (64, 86), (88, 74), (102, 48)), 'Ring': ((64, 30), (94, 52), (84, 88), (44, 88), (34, 52))}
    for name, spots in places.items():
        ability(f'Formation_{name}', '#8E97BF', *(oval(x, y, 11, 11, EMBER if index == 0 else CREAM) for index, (x, y) in enumerate(spots)))


def buffs():
    shield_line = 'M64 20L102 34V62Q100 92 64 110Q28 92 26 62V34Z'
    heart = 'M64 106C22 74 20 34 46 34C56 34 62 42 64 48C66 42 72 34 82 34C108 34 106 74 64 106Z'
    skull_line = 'M30 58C30 34 46 22 64 22S98 34 98 58C98 70 92 76 88 80V100H40V80C36 76 30 70 30 58Z'
    eye_line = 'M16 64Q64 20 112 64Q64 108 16 64Z'
    snow = 'M64 20V108M26 42L102 86M26 86L102 42M52 26L64 38L76 26M52 102L64 90L76 102M27 56L42 52L38 36M101 72L86 76L90 92M27 72L42 76L38 92M101 56L86 52L90 36'
    flake = drawn(snow, 8)
    helpful = {
        'Might': solid('M56 84V36L64 20L72 36V84Z') + drawn('M40 86H88', 10) + drawn('M64 92V108', 10),
        'Haste': drawn('M30 32L60 64L30 96M66 32L96 64L66 96', 14),
        'Guard': solid(shield_line) + cut('M64 34V96M40 60H88'),
        'Regrowth': drawn('M64 108V60', 9)
            + solid('M62 74C34 74 24 54 26 36C50 36 62 50 62 74ZM66 60C66 34 80 22 104 22C106 46 92 60 66 60Z'),
        'Berserk': solid('M20 38L58 56Q52 76 38 74Q22 68 20 38ZM108 38L70 56Q76 76 90 74Q106 68 108 38Z')
            + solid('M38 90L46 108L54 90ZM74 90L82 108L90 90Z'),
        'Invisible': drawn(eye_line, 9) + solid('M64 50A14 14 0 1 0 64.1 50Z') + cut('M28 104L104 28', 20)
            + drawn('M28 104L104 28', 9),
        'Invulnerable': drawn(shield_line, 10) + solid(star(64, 64, 26, 5, .45)),
        'Revive': solid('M34 108V66Q34 40 64 40T94 66V108Z') + cut('M64 96V62M50 74L64 60L78 74', 9)
            + drawn('M64 16V24M34 26L40 32M94 26L88 32', 8),
        'Summon': solid('M64 26A17 17 0 1 0 64.1 26ZM32 108Q32 68 64 68T96 108Z') + cut('M64 78V102M52 90H76', 8),
        'Teleport': drawn('M28 92A38 14 0 1 0 100 92A38 14 0 1 0 28 92', 8)
            + drawn('M64 88V26M42 46L64 24L86 46', 11),
        'Focus': drawn('M64 30A34 34 0 1 0 64.1 30Z', 9) + drawn('M64 16V42M64 86V112M16 64H42M86 64H112', 9)
            + solid('M64 58A6 6 0 1 0 64.1 58Z')}
    harmful = {
        'Taunt': solid('M22 26H106V84H66L44 106V84H22Z') + cut('M64 38V58M64 71V72', 11),
        'Weaken': solid('M56 60V36L64 20L72 36V50L62 62Z') + solid('M56 88V74L66 66L72 72V88Z')
            + drawn('M40 90H88M64 94V108', 10),
        'Slow': drawn('M72 70Q64 62 72 54Q86 52 88 68Q86 88 66 86Q44 80 50 54Q62 30 88 40', 9)
            + drawn('M18 98H92Q110 96 106 74M20 98L14 74M26 96L32 72', 9),
        'Entangle': drawn('M62 46L72 36A20 20 0 0 1 100 64L84 80A20 20 0 0 1 58 82M66 82L56 92A20 20 0 0 1 28 64L44 48A20 20 0 0 1 70 46', 11),
        'Stun': solid(star(64, 46, 28, 5, .45)) + solid(star(32, 90, 18, 5, .45)) + solid(star(96, 90, 18, 5, .45)),
        'Stop': solid('M44 18H84L110 44V84L84 110H44L18 84V44Z') + cut('M40 64H88', 16),
        'Petrify': solid('M30 46L60 20L98 34L108 78L80 108L36 102L18 72Z')
            + cut('M60 22L52 54L70 72L58 104M52 54L24 66M70 72L104 66'),
        'Bleed': solid('M64 16C90 52 98 66 98 78A34 34 0 0 1 30 78C30 66 38 52 64 16Z')
            + cut('M46 78A18 18 0 0 0 62 96', 8),
        'Burn': solid('M68 14C74 36 102 48 102 78C102 100 84 112 64 112S26 100 26 76C26 58 40 52 44 36C54 42 62 32 68 14Z')
            + cut('M64 100C50 100 48 86 56 78Q62 72 64 62Q78 74 78 86C78 96 72 100 64 100Z', 4, 'GROUND'),
        'Chill': flake,
        'Freeze': solid('M24 24H104V104H24Z', 10) + place(64, 64, place(-64, -64, cut(snow, 8)), 0, .74),
        'Shock': solid('M74 12L26 72H58L50 116L102 52H70Z'),
        'Poison': solid('M50 18H78V46L102 92Q104 110 88 110H40Q24 110 26 92L50 46Z')
            + cut('M40 82Q52 74 64 82T88 82', 7) + cut('M56 98V98.1M74 96V96.1', 10),
        'Sentence': solid(skull_line) + cut('M48 62V62.1M80 62V62.1', 19) + cut('M54 90V102M64 90V102M74 90V102', 5),
        'Blind': drawn('M16 54Q64 100 112 54', 11) + drawn('M28 78L18 92M50 90L46 106M78 90L82 106M100 78L110 92', 9),
        'Silence': solid('M22 24H106V82H66L44 104V82H22Z') + cut('M46 38L82 70M82 38L46 70', 10),
        'Attract': drawn('M32 26V62A32 32 0 0 0 96 62V26', 22) + cut('M20 42H44M84 42H108', 7),
        'Panic': solid('M64 16C30 16 24 48 28 72C32 98 48 112 64 112S96 98 100 72C104 48 98 16 64 16Z')
            + cut('M48 52V52.1M80 52V52.1', 17) + cut('M64 76C54 76 54 98 64 98S74 76 64 76Z', 5, 'GROUND'),
        'Confuse': drawn('M64 66Q70 56 78 66Q80 84 60 84Q38 80 42 56Q54 32 82 42Q108 56 98 88Q80 112 44 104Q20 92 20 62', 10),
        'Possess': solid('M28 108V58Q28 20 64 20T100 58V108L88 96L76 108L64 96L52 108L40 96Z')
            + cut('M50 56L58 62M78 56L70 62', 12),
        'Kidnap': drawn('M24 50Q24 20 64 20T104 50V106H24Z', 9) + drawn('M44 28V104M64 22V104M84 28V104', 8),
        'Knockback': solid('M16 26H34V102H16Z') + drawn('M50 64H106M86 42L108 64L86 86', 12),
        'Pull': drawn('M108 64H52M74 42L52 64L74 86', 12) + solid('M34 26H16V102H34V86H26V42H34Z'),
        'Fuse': solid('M54 50A31 31 0 1 0 54.1 50Z') + drawn('M76 56L88 44Q98 34 92 24', 8)
            + solid(star(96, 22, 15, 6, .4)) + cut('M38 78A18 18 0 0 1 52 64', 7)}
    for name, sign in helpful.items():
        buff(name, True, sign)
    for name, sign in harmful.items():
        buff(name, False, sign)


def assets():
    asset('Currency_001', oval(64, 62, 52, 50, YELLOW) + oval(64, 62, 38, 37, '#E8A52C', 4)
            + flame(64, 88, .88, '#FFF0B8', YELLOW, 0)
            + line('M24 44Q34 22 58 18', '#FFF6D8', 6))
    asset('Currency_002', path('M36 20H92L118 52L64 116L10 52Z', '#FF8A35')
            + path('M36 22L40 52H12ZM92 22L88 52H116ZM42 52H86L64 112Z', '#FFC15E', 0)
            + path('M36 22H92L86 52H42Z', '#FFE7A8', 0)
            + line('M10 52H118M36 20L42 52L64 116L86 52L92 20M42 52L64 22L86 52', OUTLINE, 3)
            + path(star(98, 26, 13), '#fff', 0))
    asset('StageToken_Normal', glow(64, 38, 38, EMBER) + path('M48 56H80L70 118H58Z', '#8A4E32')
            + line('M56 76H74M58 92H72', '#C98A4B', 5) + path('M38 46H90L80 64H48Z', COPPER) + flame(64, 50, .82))
    asset('Relic_FirstCoal', glow(64, 64, 62, '#FF6A2A')
            + path('M22 74L34 38L66 22L100 36L110 74L88 104L44 106Z', '#3A3346')
            + line('M40 46L58 62L50 84M58 62L80 54L96 66M80 54L76 34M64 98L72 82L92 84', '#FF6A2A', 8)
            + line('M40 46L58 62L50 84M58 62L80 54L96 66M80 54L76 34M64 98L72 82L92 84', '#FFD27A', 3))
    asset('Relic_BellOfNoon', oval(64, 104, 12, 11, '#8A5A20') + path('M56 20Q64 8 72 20V30H56Z', COPPER)
            + path('M64 24C92 24 94 56 96 76L110 96H18L32 76C34 56 36 24 64 24Z', YELLOW)
            + path('M44 40Q36 56 36 78L28 92H44Q50 66 52 36Z', '#FFF0B8', 0) + oval(68, 64, 11, 11, '#E08A1E', 4)
            + line('M68 44V47M68 81V84M48 64H51M85 64H88', '#E08A1E', 5))
    asset('Relic_WardensKey', place(64, 64, limb('M0 -8V50M0 34H18M0 50H22', COPPER, 10)
                + oval(0, -26, 28, 27, COPPER) + oval(0, -26, 14, 13, OUTLINE, 0) + flame(0, -15, .38), 35, 1))
    asset('Relic_GlassSun', glow(64, 64, 64, '#FFE79A') + path(star(64, 64, 56, 12, .72), YELLOW)
            + oval(64, 64, 33, 33, '#BFE6FA') + path('M38 78Q64 92 92 74Q84 95 64 96Q46 95 38 78Z', EMBER, 0)
            + line('M44 56Q50 42 66 40', '#fff', 7))


if __name__ == '__main__':
    for group in (attacks, skills, kinds, effects, formations, buffs, assets):
        group()
