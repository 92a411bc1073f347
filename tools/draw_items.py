#!/usr/bin/env python3
"""Draws the icons of equipment and materials. All are 128 units wide.

Each kind of equipment has one shape. Its colours show the rarity: plain iron, jade green, blue, violet with a gem, and
glowing gold.
"""
from drawing.parts import *

# For each rarity: the colours of metal, ornaments and gem
RARITIES = {'Normal': ('#A9B0C4', '#8A5A36', ''), 'Magic': ('#BFD8CB', '#3F9A68', ''),
            'Rare': ('#BBD2F0', '#3A78C4', '#9FE0FF'), 'Epic': ('#D6C6F2', '#8450C4', '#F07AD0'),
            'Legendary': ('#FFE09A', '#D98A24', '#FF6A3A')}


def gem(x, y, size, colour):
    if not colour:
        return ''
    return (path(f'M{x} {y - size}L{x + size} {y}L{x} {y + size}L{x - size} {y}Z', colour, 4)
            + path(f'M{x} {y - size * .7}L{x + size * .5} {y}H{x - size * .5}Z', light(colour, .6), 0))


def sword_icon(metal, ornament, stone):
    return place(40, 92, path('M-9 -14V-84L0 -100L9 -84V-14Z', metal) + line('M0 -86V-18', dark(metal, .25), 4)
                 + path('M-6 -8H6V20H-6Z', '#8A4E32') + path('M-25 -20Q0 -12 25 -20V-8Q0 0 -25 -8Z', ornament)
                 + oval(0, 22, 8, 8, ornament) + gem(0, -12, 8, stone), 42)


def axe_icon(metal, ornament, stone):
    return place(46, 84, limb('M0 34V-58', '#8A4E32', 9)
                 + path('M4 -64C30 -82 54 -74 62 -54C66 -36 58 -16 46 -8C36 -22 20 -26 4 -26Z', metal)
                 + path('M61 -54C65 -36 58 -17 46 -9L41 -16C50 -26 54 -40 51 -64Z', light(metal, .6), 0)
                 + path('M-10 -68H10V-22H-10Z', ornament) + gem(0, -45, 9, stone), 28)


def mace_icon(metal, ornament, stone):
    return place(44, 94, limb('M0 20V-44', '#8A4E32', 9)
                 + path('M0 -96L11 -84L28 -82L26 -65L34 -52L21 -42L14 -28L0 -33L-14 -28L-21 -42L-34 -52L-26 -65L-28 -82L-11 -84Z',
                        metal) + oval(0, -62, 17, 17, ornament) + gem(0, -62, 9, stone), 38)


def shield_icon(metal, ornament, stone):
    return place(64, 62, path('M-44 -44Q0 -62 44 -44V10Q40 44 0 60Q-40 44 -44 10Z', metal)
                 + path('M-32 -34Q0 -47 32 -34V8Q29 33 0 46Q-29 33 -32 8Z', ornament, 0)
                 + path('M0 -42V46Q-29 33 -32 8V-34Q-16 -41 0 -42Z', light(ornament, .25), 0)
                 + line('M0 -42V44M-31 -2H31', metal, 8) + gem(0, -2, 14, stone))


def helmet_icon(metal, ornament, stone):
    return (path('M64 8C78 6 92 14 96 26L64 34L32 26C36 14 50 6 64 8Z', ornament)
            + path('M20 84C16 44 36 20 64 20C92 20 112 44 108 84L98 112L80 116V82H48V116L30 112Z', metal)
            + path('M24 78C22 50 36 30 54 24Q38 44 40 80V112L31 109Z', light(metal, .5), 0)
            + path('M22 66Q64 52 106 66V80Q64 66 22 80Z', ornament) + gem(64, 64, 11, stone))


def armor_icon(metal, ornament, stone):
    return (path('M36 26Q64 44 92 26L100 58L96 108Q64 124 32 108L28 58Z', metal)
            + path('M40 32L50 38V114Q40 112 34 107L31 60Z', light(metal, .45), 0)
            + path('M34 72Q64 84 94 72L96 84Q64 97 32 84Z', ornament) + line('M35 98Q64 109 93 98', dark(metal, .25), 4)
            + path('M38 14Q64 34 90 14L96 26Q64 48 32 26Z', ornament)
            + path('M10 62Q8 26 36 20L42 44Q38 58 24 66Z', ornament) + path('M118 62Q120 26 92 20L86 44Q90 58 104 66Z', ornament)
            + line('M16 52Q20 36 32 32M112 52Q108 36 96 32', light(ornament, .5), 4) + gem(64, 60, 13, stone))


def amulet_icon(metal, ornament, stone):
    return (f'<path d="M26 10Q24 64 64 72Q104 64 102 10" fill="none" stroke="{OUTLINE}" stroke-width="12"/>\n'
            + line('M26 10Q24 64 64 72Q104 64 102 10', metal, 5) + oval(64, 88, 30, 30, ornament)
            + oval(64, 88, 20, 20, metal, 4) + gem(64, 88, 13, stone or '#E8E0D0'))


def rune_icon(metal, ornament, stone):
    return (path('M36 12L94 8L118 50L108 104L62 122L16 100L10 46Z', dark(metal, .35))
            + path('M38 18L90 14L98 40L40 46L18 50Z', metal, 0)
            + line('M64 32V98M64 46L88 62L64 78M64 46L42 36', OUTLINE, 16)
            + line('M64 32V98M64 46L88 62L64 78M64 46L42 36', light(stone or ornament, .2), 8))


KINDS = {'Sword': sword_icon, 'Axe': axe_icon, 'Mace': mace_icon, 'Shield': shield_icon, 'Helmet': helmet_icon,
         'Armor': armor_icon, 'Amulet': amulet_icon, 'Rune': rune_icon}


def equipment():
    for kind, draw in KINDS.items():
        for rarity, colours in RARITIES.items():
            shine = {'Epic': .45, 'Legendary': .8}.get(rarity, 0)
            write('Items', f'{kind}_{rarity}', 128, 128, lambda: outlined(
                (glow(64, 64, 64, colours[2], shine) if shine else '') + draw(*colours)))


def materials():
    def asset(name, body):
        write('Assets', name, 128, 128, lambda: outlined(body()))
    asset('Material_Iron', lambda: path('M26 62L44 30H108L120 62V94H14Z', '#8E97B8') + path('M26 62L44 30H108L120 62Z', '#C9D2F0', 0)
          + path('M44 36H104L111 56H34Z', '#E4E9F7', 0) + line('M26 62H120', OUTLINE, 5))
    asset('Material_Leather', lambda: path('M30 20Q64 34 98 20L112 44L100 62L110 104L78 96L64 112L50 96L18 104L28 62L16 44Z', '#B0713F')
          + path('M34 28Q64 42 92 28L100 44L64 56L28 44Z', '#C98A4B', 0) + line('M64 50V96M44 66V88M84 66V88', '#8A4E32', 4))
    asset('Material_Emberglass', lambda: glow(64, 70, 58, '#FF8A35') + path('M64 8L92 46L82 112L50 118L32 58Z', '#FF8A35')
          + path('M64 14L62 58L40 58Z', '#FFE09A', 0) + path('M66 14L88 48L64 60Z', '#FFC15E', 0)
          + line('M62 58L52 114M63 58L90 48', OUTLINE, 3))
    asset('Material_Nightshard', lambda: glow(64, 66, 60, '#8450C4') + path('M40 116L20 74L46 18L66 52L88 10L110 66L92 114Z', '#5A3F96')
          + path('M46 22L60 52L44 110L24 74Z', '#8A6AD0', 0) + path('M88 16L70 56L78 110L90 70Z', '#A98AF0', 0)
          + line('M66 52L60 114M88 14L92 70L90 112', OUTLINE, 3))


if __name__ == '__main__':
    equipment()
    materials()
