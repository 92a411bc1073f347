"""What skills look like on the battlefield: a drawing on the ground where they hit, and things that rise there.
draw_effects.py writes the pictures and their templates.

Drawings on the ground are 256 units wide. The middle is the point where the skill hits, and the edge is its reach. Up is
away from the player or, for sectors, away from the caster. A band across or along the battlefield is a row of tiles.
"""
import math

from drawing.parts import *

CENTRE = 128


def around(count, part, reach, turn=0, size=1):
    """Repeats a part in a ring around the middle, with its upper side outward."""
    drawn = ''
    for index in range(count):
        angle = turn + index * 360 / count
        drawn += place(number(CENTRE + reach * math.sin(math.radians(angle))),
                       number(CENTRE - reach * math.cos(math.radians(angle))), part, round(angle), size)
    return drawn


def arc(width, rise, colour, thick, opacity=None):
    return line(f'M{-width} {rise}Q0 {-rise} {width} {rise}', colour, thick, opacity)


def sickle(reach, sweep, thick, colour, opacity=None):
    """Draws the trail of a blade: a curve along a circle, thick in the middle."""
    half = math.radians(sweep / 2)
    x, y, inner = reach * math.sin(half), reach * math.cos(half), reach - thick
    return path(f'M{number(CENTRE - x)} {number(CENTRE - y)}A{reach} {reach} 0 0 1 {number(CENTRE + x)} {number(CENTRE - y)}'
                f'Q{number(CENTRE + x * .6)} {number(CENTRE - inner)} {CENTRE} {number(CENTRE - inner)}'
                f'Q{number(CENTRE - x * .6)} {number(CENTRE - inner)} {number(CENTRE - x)} {number(CENTRE - y)}Z', colour, 0, opacity)


def cracks(colour, core):
    crack = 'M0 0L7 -26L-7 -50L6 -78L-3 -112'
    return around(7, line(crack, colour, 13) + line(crack, core, 5), 6, 12) + oval(128, 128, 26, 26, colour, 0) + oval(128, 128, 15, 15, core, 0)


def spiral(arms, colour, core):
    arm = 'M0 -112C48 -100 64 -52 38 -22C24 -6 6 -6 0 0'
    return around(arms, line(arm, colour, 15, .8) + line(arm, core, 5), 0)


def tongues(*colours):
    """Draws three rings of flames. The first colour is that of the outer ring."""
    lick = 'M0 -30C14 -12 20 0 12 16Q0 26 -12 16C-20 0 -8 -8 0 -30Z'
    return ''.join(around(count, path(lick, colour, 0), reach, turn, size) for count, reach, turn, size, colour in
                   ((16, 96, 0, 1.15, colours[0]), (12, 64, 14, 1, colours[1]), (8, 32, 0, .8, colours[2])))


def puffs(colour, core, count=7, reach=78):
    return around(count, oval(0, 0, 30, 26, colour, 0, .85) + oval(-6, -6, 16, 13, core, 0, .8), reach)


def zigzag(colour, core, reach):
    ring = star(CENTRE, CENTRE, reach - 16, 14, reach / (reach - 16))
    return line(ring, colour, 11) + line(ring, core, 4)


def lightning():
    """Draws two flashes from the left edge to the right."""
    return ''.join(line(f'M0 {y}L52 {y - 26}L70 {y + 22}L128 {y - 20}L150 {y + 26}L210 {y - 18}L256 {y}', colour, width)
                   for y in (72, 186) for colour, width in (('#8F7BFF', 15), ('#FFF6A0', 6)))


def spikes(reach, colour, points, inner):
    return path(star(CENTRE, CENTRE, reach, points, inner), colour, 0)


FORK = 'M0 0L14 -30L-4 -34L12 -70L-8 -72L2 -112'
LEAF = path('M0 -34Q22 -6 0 26Q-22 -6 0 -34Z', '#5FE0A0', 0) + line('M0 -22V24', '#F0FFE0', 4)
FLAKE = ''.join(line(f'M0 0V-{length}M-9 -{length - 4}L0 -{length - 16}L9 -{length - 4}', '#F4FCFF', 5) for length in (40,))


# For each skill that hits a circle: the colour of its area, and the drawing in it. If a skill hits a sector, the game shows only this
# sector of its drawing.
GROUNDS = {
    'Bram_Skill': ('#FFB45E', lambda: around(6, arc(20, 7, '#FFD79A', 9) + place(0, -28, arc(28, 9, '#FFB45E', 9))
                                             + place(0, -54, arc(36, 11, '#FF9E43', 8)), 52)),
    'Pip_Skill': ('#FF8A35', lambda: spikes(104, '#FF7A30', 9, .5) + spikes(62, '#FFE09A', 9, .5)
                  + around(6, path('M-12 8L0 -14L13 4Z', '#B8683A', 3), 96, 20)),
    'Mosa_Skill': ('#5FE0A0', lambda: around(8, LEAF, 84) + around(8, oval(0, 0, 6, 6, '#F8FFD0', 0), 48, 22)),
    'Dagna_Skill': ('#D98A4B', lambda: cracks('#5E3A2C', '#FFC15E')),
    'Skarr_Skill': ('#B8D05A', lambda: sickle(112, 130, 26, '#F4F8FF') + place(256, 256, sickle(112, 130, 26, '#C5CDE4'), 180)),
    'Nib_Skill': ('#9BE05A', lambda: puffs('#6E9A3A', '#B8F08A') + puffs('#6A4A86', '#9A74B8', 4, 34)),
    'Aldra_Skill': ('#FF8A35', lambda: ''.join(f'<circle cx="128" cy="128" r="{reach}" fill="none" stroke="{colour}" stroke-width="{width}"/>\n'
                                               for reach, colour, width in ((106, '#FF5A28', 24), (104, '#FFE09A', 9), (72, '#FF8A35', 12), (44, '#FFC15E', 6)))),
    'Oru_Skill': ('#D9B48A', lambda: puffs('#A8805A', '#E8CFA8')),
    'Vesper_Skill': ('#E5405A', lambda: sickle(118, 150, 40, '#E5405A') + place(256, 256, sickle(118, 150, 40, '#A82848'), 180)),
    'Zuma_Skill': ('#4FA4F0', lambda: zigzag('#FF9E43', '#FFE09A', 112) + zigzag('#4FA4F0', '#CFE8FF', 78) + zigzag('#FF9E43', '#FFE09A', 46)),
    'Fenn_Skill': ('#E5402F', lambda: ''.join(path(f'M{40 + x} {24 + y}Q{120 + x} {96 + y} {136 + x} {216 + y}Q{92 + x} {128 + y} {40 + x} {24 + y}Z', colour, 0)
                                              for x, y, colour in ((-8, 18, '#FF6A4A'), (32, 6, '#FFB09A'), (74, -6, '#FF6A4A')))),
    'Hulda_Skill': ('#4FB8E0', lambda: spiral(5, '#3A90C4', '#CFF1FF')),
    'Morrow_Skill': ('#8A7BD0', lambda: oval(128, 128, 96, 96, '#2A2440', 0, .8) + around(8, line('M-10 8L10 -8M-10 -8L10 8', '#E8DFC4', 6), 80)),
    'Lume_Skill': ('#FFE79A', lambda: around(12, path('M-7 30L0 -52L7 30Z', '#FFF3C0', 0, .9), 66) + oval(128, 128, 22, 22, '#FFF8DC', 0)),
    'Ignar_Skill': ('#FF5A28', lambda: tongues('#E5402F', '#FF8A35', '#FFE09A')),
    'Umbra_Skill': ('#B274F2', lambda: around(5, path('M-16 20Q-20 -26 6 -64Q4 -24 16 20Z', '#8A4FC0', 0) + path('M-7 18Q-8 -10 4 -36Q4 -10 8 18Z', '#F03FA8', 0), 50)),
    'Hearth_Skill': ('#FF7A30', lambda: around(20, path('M0 -22C10 -8 14 4 8 14Q0 20 -8 14C-14 4 -6 -8 0 -22Z', '#FF7A30', 0), 100)
                     + around(20, path('M0 -14C6 -4 8 4 5 9Q0 13 -5 9C-8 4 -4 -4 0 -14Z', '#FFE09A', 0), 98)),

    'Raider_Skill': ('#F0CD85', lambda: spikes(116, '#F0CD85', 7, .45) + spikes(66, '#FFFFFF', 7, .45)),
    'Packleader_Skill': ('#AFC0F0', lambda: ''.join(place(128, 128, ''.join(path(f'M{x - 15} -96L{x} {-44 - abs(x) // 4}L{x + 15} -96Z', colour, 0) for x in (-56, -28, 0, 28, 56))
                                                          + line('M-86 -78Q0 -120 86 -78', colour, 14), turn) for turn, colour in ((0, '#F4F8FF'), (180, '#8FA0D8')))),
    'Ironhoof_Skill': ('#8FA8E0', lambda: around(3, path('M-22 22C-40 -34 40 -34 22 22L10 18C20 -14 -20 -14 -10 18Z', '#AFC0F0', 0), 62)),
    'Frostwight_Skill': ('#8FD8F6', lambda: around(6, line('M0 0V-104M-22 -92L0 -70L22 -92M-17 -58L0 -40L17 -58', '#E4F8FF', 8), 4)),
    'Gravecaller_Skill': ('#6FD0A0', lambda: spikes(112, '#2A4A4A', 5, .5) + spikes(74, '#6FD0A0', 5, .4)),
    'Crusher_Skill': ('#9A7BD0', lambda: cracks('#3B2F56', '#C79AF6')),
    'Gargoyle_Skill': ('#A9B4D6', lambda: around(6, path('M-26 18L-18 -26L14 -32L28 4L10 24Z', '#7C84A8', 4), 74) + path('M100 112L132 98L158 118L146 152L112 156Z', '#A9B4D6', 4)),
    'Stormheart_Skill': ('#FFE93A', lambda: around(8, line(FORK, '#8F7BFF', 13, .8) + line(FORK, '#FFF6A0', 6), 8)),
    'Nightrider_Skill': ('#8A4FC0', lambda: ''.join(around(count, path('M-20 14Q0 -30 20 14Q0 -4 -20 14Z', colour, 0), reach, turn, size)
                                                    for count, reach, turn, size, colour in ((12, 104, 0, 1.5, '#5A3A86'), (9, 70, 18, 1.2, '#8A4FC0'), (6, 38, 0, 1, '#D08AF0')))),
    'Ashwyrm_Skill': ('#B03FC0', lambda: tongues('#7A2FA0', '#E5407A', '#FFC0A0')),
    'Eclipse_Skill': ('#F03FA8', lambda: spiral(8, '#5A2F86', '#F03FA8') + oval(128, 128, 40, 40, '#14162B', 0) + f'<circle cx="128" cy="128" r="42" fill="none" stroke="#FFB0E0" stroke-width="6"/>\n')}

# These skills have such large areas that their drawings are half transparent, so that the units stay visible.
WIDE = 'Bram_Skill', 'Zuma_Skill', 'Lume_Skill', 'Hearth_Skill', 'Eclipse_Skill', 'Stormheart_Skill'
# The drawings of these skills shrink towards the middle instead of growing.
INWARD = 'Hulda_Skill', 'Eclipse_Skill'
# These skills sound friendly where they take effect.
HEALING = 'Mosa_Skill', 'Zuma_Skill', 'Lume_Skill'
# The colours of skills that need no drawing on the ground, because their projectile already fills the area
PROJECTILES = {'Wren_Skill': '#9BD05A', 'Nefra_Skill': '#F0CD85', 'Hexer_Skill': '#B8F08A'}

# For each skill that hits a band: the band's colour, whether it lies across the battlefield instead of along it, and the drawing
# that is repeated along the band
BANDS = {
    'Ilse_Skill': ('#8FD8F6', True, lambda: ''.join(place(x, y, around(6, '', 0) + ''.join(place(0, 0, FLAKE, turn) for turn in range(0, 360, 60)), 0, size)
                                                   for x, y, size in ((66, 76, 1), (190, 176, 1.2), (196, 58, .7), (70, 196, .7)))),
    'Zephra_Skill': ('#8F7BFF', True, lightning),
    'BossStormheart_Skill': ('#FFE93A', False, lambda: place(256, 0, lightning(), 90)),
    'Tamsin_Skill': ('#4FD0BE', False, lambda: ''.join(line(f'M{x} {y}V{y + 46}M{x - 12} {y + 34}L{x} {y + 50}L{x + 12} {y + 34}', '#BFF6EC', 7)
                                                      for x, y in ((64, 22), (186, 60), (110, 140), (204, 188)))),
    'Aurel_Skill': ('#FFD75E', False, lambda: f'<path d="M48 0H208V256H48Z" fill="#FFE79A" fill-opacity=".55" stroke="none"/>\n'
                                              '<path d="M96 0H160V256H96Z" fill="#FFFFFF" fill-opacity=".8" stroke="none"/>\n')}

# Things that rise from the ground. They are 128 units wide and stand on their lower edge.
RISING = {
    'Flame': lambda: glow(64, 80, 50, '#FF8A35', .6) + flame(64, 126, 1.9),
    'DarkFlame': lambda: glow(64, 80, 50, '#B03FC0', .6) + flame(64, 126, 1.9, '#8A3FC0', '#F08AC0'),
    'Ice': lambda: path('M20 126L34 66L48 92L66 10L84 84L98 54L110 126Z', '#BFEBFF') + path('M66 14L70 124H96L84 84Z', '#7FB4DC', 0),
    'Stone': lambda: path('M16 126L34 60L52 82L70 22L88 78L104 56L114 126Z', '#8A5A46') + path('M70 28L74 124H104L88 80Z', '#5E3A2C', 0),
    'Rubble': lambda: path('M16 126L34 60L52 82L70 22L88 78L104 56L114 126Z', '#9AA3C4') + path('M70 28L74 124H104L88 80Z', '#6A7298', 0),
    'Bolt': lambda: glow(64, 64, 62, '#8F7BFF', .7) + path('M74 2L40 56H60L44 126L94 46H70L88 2Z', '#FFE93A') + path('M76 8L50 50H68L60 92L82 50H62L80 8Z', '#FFFBD0', 0),
    'Hand': lambda: path('M46 126V84L28 60L36 52L52 68L46 30L56 28L64 62L70 22L80 24L78 64L92 38L101 44L88 78L84 126Z', '#E8DFC4') + path('M30 128Q64 104 100 128Z', '#3B2F56', 0),
    'Note': lambda: line('M50 96V34L92 24V84', OUTLINE, 17) + line('M50 96V34L92 24V84', '#FFE09A', 8) + oval(40, 98, 15, 12, '#FF9E43') + oval(82, 88, 15, 12, '#FF9E43'),
    'Leaf': lambda: path('M64 20Q104 60 64 112Q24 60 64 20Z', '#5FE0A0') + line('M64 38V106', '#F0FFE0', 5),
    'Candle': lambda: glow(64, 44, 44, '#FFE79A') + path('M46 126V70H82V126Z', '#FFF3D0') + flame(64, 72, 1),
    'Arrows': lambda: ''.join(place(x, 126, limb('M0 0V-66', '#8A4E32', 6) + path('M-13 -92L0 -78L13 -92V-66L0 -54L-13 -66Z', '#4FD0BE', 4), turn) for x, turn in ((38, -12), (88, 8))),
    'Pillar': lambda: f'<path d="M44 0H84L100 128H28Z" fill="{fade("#FFE79A", "#FFE79A", 128, 0)}" fill-opacity=".7" stroke="none"/>\n'
        + f'<path d="M58 0H70L78 128H50Z" fill="{fade("#FFFFFF", "#FFFFFF", 128, 0)}" fill-opacity=".8" stroke="none"/>\n',
    'Hourglass': lambda: path('M36 16H92V28C92 52 72 56 72 66S92 82 92 104V116H36V104C36 82 56 76 56 66S36 52 36 28Z', '#F4F0FF') + path('M46 108C48 90 60 88 64 70C68 88 80 90 82 108Z', '#E5405A', 0)
        + path('M28 8H100V22H28ZM28 110H100V124H28Z', '#7A2444'),
    'Fangs': lambda: path('M20 34Q64 8 108 34L98 62L86 40L74 66L64 42L54 66L42 40L30 62Z', '#F4F8FF') + path('M26 104Q64 126 102 104L92 80L80 100L70 78L58 78L48 100L36 80Z', '#C5CDE4'),
    'Star': lambda: path('M64 12L78 46L116 48L86 72L98 110L64 88L30 110L42 72L12 48L50 46Z', '#FFE09A') + path('M64 30L73 54L64 80L46 90L52 68L36 56L55 54Z', '#FFFFFF', 0),
    'Smoke': lambda: path('M26 104C6 100 10 74 30 76C24 46 54 34 64 54C78 30 108 46 98 70C120 72 118 100 100 102C88 116 40 116 26 104Z', '#7A5A96', 0, .9) + oval(50, 76, 15, 13, '#B89AD0', 0, .8)}


def ring(count, reach, turn=0):
    return [(reach * math.sin(math.radians(turn + index * 360 / count)), reach * math.cos(math.radians(turn + index * 360 / count)))
            for index in range(count)]


# For each skill: the thing from RISING that appears, its height, and the places where it rises. Lengths are relative to the skill's
# reach, except for skills in BANDS, where they are in metres.
PARTS = {
    'Pip_Skill': ('Flame', .6, [(0, 0)]), 'Mosa_Skill': ('Leaf', .22, ring(5, .6)), 'Dagna_Skill': ('Stone', .9, [(-.4, .1), (.4, -.1)]),
    'Aldra_Skill': ('Flame', .28, [(-.62, .52), (-.3, .75), (.3, .75), (.62, .52)]),
    'Zuma_Skill': ('Note', .24, ring(4, .6, 45)), 'Morrow_Skill': ('Hand', .9, ring(3, .55)),
    'Lume_Skill': ('Candle', .24, ring(6, .7, 30)), 'Ignar_Skill': ('Flame', .34, [(0, .35), (-.18, .6), (.18, .6), (-.4, .82), (0, .9), (.4, .82)]),
    'Hearth_Skill': ('Flame', .2, ring(12, .92)),
    'Ilse_Skill': ('Ice', 1.2, [(x, (x % 2 - .5) * .7) for x in range(-5, 6)]), 'Zephra_Skill': ('Bolt', 1.7, [(x, 0) for x in range(-5, 6, 2)]),
    'Tamsin_Skill': ('Arrows', .9, [((z % 3 - 1) * .5, z) for z in range(-10, 11, 2)]), 'Aurel_Skill': ('Pillar', 3, [(0, 0)]),
    'Frostwight_Skill': ('Ice', .55, ring(5, .65)), 'Crusher_Skill': ('Rubble', .7, [(-.4, .1), (.4, -.1)]),
    'Stormheart_Skill': ('Bolt', .5, ring(4, .6, 45)), 'BossStormheart_Skill': ('Bolt', 1.7, [(0, z) for z in range(-10, 11, 4)]),
    'Nightrider_Skill': ('Smoke', .3, [(-.5, .5), (0, .8), (.5, .5)]),
    'Ashwyrm_Skill': ('DarkFlame', .34, [(0, .35), (-.18, .6), (.18, .6), (-.4, .82), (0, .9), (.4, .82)])}

# For skills whose area is hardly larger than one unit: the thing from RISING that appears in front of every unit that is hit, its
# height, and the places where it rises. All lengths are in metres.
STRIKES = {
    'Nib_Skill': ('Smoke', 1, [(-.25, 0), (.3, .1)]), 'Vesper_Skill': ('Hourglass', .8, [(0, 0)]), 'Umbra_Skill': ('DarkFlame', .9, [(0, 0)]),
    'Packleader_Skill': ('Fangs', .9, [(0, 0)]), 'Raider_Skill': ('Star', .45, [(-.45, .3), (0, .6), (.45, .3)]), 'Gravecaller_Skill': ('Hand', .7, [(-.3, 0), (.3, 0)]),
    'Gargoyle_Skill': ('Rubble', .8, [(-.25, 0), (.25, .05)])}
