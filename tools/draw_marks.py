#!/usr/bin/env python3
"""Draws the signs of forces, roles, item categories, stars, grades and rarities, and the player's portraits.

Screens find a sign by the name of the value, so don't rename the files. Signs with an `_On` form have a grey `_Off` form,
for filters that are off.
"""
from drawing.parts import *
import drawing.heroes
import drawing.city
from make_tables import RARITY_COLORS

RARITIES = {rarity: f'#{colour[:6]}' for rarity, colour in RARITY_COLORS.items()}
OFF = '#59618C'

BLADE = 'M57 80V30L64 18L71 30V80ZM44 80H84V90H44ZM59 90H69V108H59Z'
SHIELD = 'M64 20L100 33V62Q98 92 64 110Q30 92 28 62V33Z'
PLUS = 'M50 24H78V50H104V78H78V104H50V78H24V50H50Z'
ALL = 'M28 28H58V58H28ZM70 28H100V58H70ZM28 70H58V100H28ZM70 70H100V100H70Z'

FORCES = {
    'Alliance': ('#4A7FC8', 'M30 104V52H24V28H40V40H52V28H76V40H88V28H104V52H98V104H76V84A12 12 0 0 0 52 84V104Z'),
    'Horde': ('#B8443A', 'M56 14H72V30C90 16 108 24 114 44C108 64 90 72 72 58V112H56V58C38 72 20 64 14 44C20 24 38 16 56 30Z'),
    'Nature': ('#4C9A58', 'M26 28C76 20 108 44 100 100C86 98 78 96 70 90L44 60L62 92C36 92 20 68 26 28ZM84 92L104 112L96 114L76 96Z'),
    'Darkness': ('#6A5A96', 'M84 18A48 48 0 1 0 110 86A42 42 0 0 1 84 18Z'),
    'Hell': ('#C2542A', 'M64 108C40 108 28 92 28 74C28 54 16 44 18 20C32 30 40 36 48 38C54 28 60 22 64 14C68 22 74 28 80 38C88 36 96 30 110 20C112 44 100 54 100 74C100 92 88 108 64 108Z'),
    'Heaven': ('#D9A02E', 'M64 46A18 18 0 1 0 64.1 46ZM58 12H70V34H58ZM58 94H70V116H58ZM12 58H34V70H12ZM94 58H116V70H94ZM24 32L32 24L48 40L40 48ZM96 24L104 32L88 48L80 40ZM24 96L40 80L48 88L32 104ZM104 96L96 104L80 88L88 80Z'),
    'All': ('#8E97BF', ALL)}
ROLES = {
    'Tanker': ('#4A7FC8', SHIELD),
    'Assassin': ('#7A4FA0', 'M92 16L104 28L66 78L54 66ZM46 58L74 86L66 94L54 82L32 106L22 96L46 74L38 66Z'),
    'Ranger': ('#4C9A58', 'M110 18L102 62L88 48L48 88L52 104L34 114L28 100L14 94L24 76L40 80L80 40L66 26Z'),
    'Destructor': ('#C2542A', 'M64 12L76 40L104 24L92 52L118 64L92 76L104 104L76 90L64 118L52 90L24 104L36 76L10 64L36 52L24 24L52 40Z'),
    'Healer': ('#3A9A78', PLUS),
    'Dealer': ('#B8443A', BLADE),
    'All': ('#8E97BF', ALL)}
CATEGORIES = {
    'Weapon': ('#B8443A', BLADE),
    'Subweapon': ('#4A7FC8', SHIELD),
    'Helmet': ('#8A6A4A', 'M22 84V64C22 36 40 20 64 20S106 36 106 64V84L84 104V74H72V110H56V74H44V104Z'),
    'Armor': ('#5B6A96', 'M36 20L52 28Q64 40 76 28L92 20L112 46L96 58V104Q64 114 32 104V58L16 46Z'),
    'Accessory': ('#C28A2E', 'M64 44A32 32 0 1 0 64.1 44ZM64 58A19 19 0 1 1 63.9 58ZM44 18H84L94 32L64 56L34 32Z'),
    'Rune': ('#7A4FA0', 'M64 12L104 42V86L64 116L24 86V42ZM58 34V94H70V72L88 60V48L70 58V34Z'),
    'All': ('#8E97BF', ALL)}


def mark(name, ground, sign):
    """Draws a cream sign, on a banner for forces, on a disc for roles, and on a tile for item categories."""
    for state, colour, ink in (('On', ground, CREAM), ('Off', '#2A2F4F', '#8E97BF')):
        shapes = {'UnitForce': 'M14 10H114V84L64 122L14 84Z', 'UnitRole': 'M64 5A59 59 0 1 0 64.1 5Z',
                  'ItemCategory': 'M28 6H100Q122 6 122 28V100Q122 122 100 122H28Q6 122 6 100V28Q6 6 28 6Z'}
        lift = -4 if name.startswith('UnitForce') else 0
        back = shapes[name.split('_')[0]]
        small = f'<g transform="translate(19 {19 + lift}) scale(.7)"><path d="{sign}" fill="{ink}" fill-rule="evenodd"/></g>\n'
        write('Common', f'UI_Control_Check1_Enum_{name}_{state}', 128, 128,
              lambda: outlined(path(back, colour)) + f'<path d="{back}" fill="none" stroke="{light(colour, .4)}" '
              f'stroke-width="3" transform="translate(6.4 6.4) scale(.9)"/>\n' + small)


def empty_slot_sign(name, sign):
    """Draws the sign in an empty slot, which says what kind of item fits there."""
    write('Common', f'UI_Enum_ItemCategory_{name}', 128, 128, lambda: (
        f'<path d="{sign}" fill="{OFF}" fill-rule="evenodd" stroke="#20243F" stroke-width="4" stroke-linejoin="round"/>\n'))


def stars():
    """Draws strips of one to five stars. All are as long as five, so that the stars have the same size on every strip."""
    for count in range(1, 6):
        first = 110 - (count - 1) * 20
        row = [first + index * 40 for index in range(count)]
        for way, width, height in (('Horizontal', 220, 44), ('Vertical', 44, 220)):
            spots = [(at, 23) if way == 'Horizontal' else (22, at + 1) for at in row]
            outline = ''.join(star(x, y, 17, 5, .54) for x, y in spots)
            core = ''.join(star(x, y - 1, 9, 5, .54) for x, y in spots)
            write('Common', f'UI_Enum_Star_{way}_{count:02}', width, height, lambda: (
                f'<path d="{outline}" fill="#FFC145" stroke="{OUTLINE}" stroke-width="7" stroke-linejoin="round"/>\n'
                f'<path d="{outline}" fill="#FFC145"/>\n<path d="{core}" fill="#FFE9A8"/>\n'))


def grades():
    """Draws the two layers of a unit's grade: a badge, whose colour shows the number of stars, and the chevrons of the grade."""
    for index, colour in enumerate(RARITIES.values(), 1):
        write('Common', f'UI_Enum_Grade_B{index}', 96, 96, lambda: outlined(
            path('M48 6L86 24V60Q82 78 48 92Q14 78 10 60V24Z', colour)
                + path('M48 16L77 30V58Q73 71 48 82Q23 71 19 58V30Z', dark(colour, .6), 0)))
    for grade in range(6):
        lines = ''.join(f'M30 {y + 10}L48 {y}L66 {y + 10}' for y in [44 - (grade - 1) * 5
                    + step * 10 for step in range(grade)])
        sign = line(lines, OUTLINE, 10) + line(lines, '#FFE09A', 6) if grade else oval(48, 48, 6, 6, '#8E97BF', 0)
        write('Common', f'UI_Enum_Grade_F{grade}', 96, 96, lambda: outlined(sign))


def rarities():
    """Draws frames for pictures of any size. The game stretches them in nine pieces."""
    for rarity, colour in RARITIES.items():
        write('Common', f'UI_Frame_Rarity_{rarity}', 96, 96, lambda: (
            f'<rect x="4" y="4" width="88" height="88" rx="14" fill="none" stroke="{OUTLINE}" stroke-width="8"/>\n'
            f'<rect x="4" y="4" width="88" height="88" rx="14" fill="none" stroke="{colour}" stroke-width="5"/>\n'
            f'<path d="M4 26V18A14 14 0 0 1 18 4H26M70 4H78A14 14 0 0 1 92 18V26M92 70V78A14 14 0 0 1 78 92H70'
            f'M26 92H18A14 14 0 0 1 4 78V70" fill="none" stroke="{light(colour, .55)}" stroke-width="5"/>\n'))


def radios():
    """Draws round buttons that hold a number, such as that of a deck."""
    for state, core in (('Default', ''), ('Checked', oval(32, 31, 19, 19, EMBER, 0))):
        write('Common', f'UI_Control_Check0_Radio_B_{state}', 64, 64, lambda: outlined(
            oval(32, 32, 27, 27, '#8E97BF' if not core else COPPER) + oval(32, 31, 19, 19, '#1B1E33', 0) + core))


def levels():
    """Draws emblems for the account's level. Only the first is in use: templates show it until the game replaces it by one
    of the sprites Account_Level_…, which are drawn by hand (UISettings.xml)."""
    for rank, metal in enumerate(('#9A6A44', '#C98A4B', '#A9B4D6', '#FFC145', '#FF7A3A'), 1):
        rays = ''.join(path(f'M{64 - 12} 22L64 2L{64 + 12} 22Z', metal) if turn == 0 else place(64, 64, path('M-12 -42L0 -62L12 -42Z', metal), turn)
                       for turn in ((), (0,), (-32, 32), (-40, 0, 40), (-60, -30, 0, 30, 60))[rank - 1])
        write('Common', f'UI_Enum_Level_{rank}', 128, 128, lambda: outlined(
            rays + oval(64, 68, 48, 48, metal) + oval(64, 68, 36, 36, dark(metal, .7), 4)
                + line('M26 52Q36 30 62 25', light(metal, .6), 5)))


def account_portraits():
    """Draws portraits of heroes in a round copper frame, for the player's account."""
    for index, model in enumerate(('Aldra', 'Bram', 'Wren', 'Mosa', 'Morrow', 'Hearth')):
        draw, colour, (x, y, size), _ = units[model]

        def picture():
            layers = draw()
            scale = 1.5 * size if model != 'Hearth' else .95
            bust = layers['head'] if model != 'Hearth' else glow(128, 90, 110, EMBER) + layers['head']
            return (f'<circle cx="128" cy="128" r="120" fill="{dark(colour, .5)}"/>\n<circle cx="128" cy="116" r="92" fill="{colour}" fill-opacity=".5"/>\n'
                    + outlined(bust, 128 - (130 + x) * scale, 136 - (92 + y) * scale, scale)
                    + f'<circle cx="128" cy="128" r="118" fill="none" stroke="{OUTLINE}" stroke-width="18"/>\n<circle cx="128" cy="128" r="118" fill="none" stroke="{COPPER}" stroke-width="10"/>\n'
                    + line('M26 100A106 106 0 0 1 96 28', '#F5CF9C', 5))
        write('Portraits', f'Account_Portrait_{index}', 256, 256, picture)


if __name__ == '__main__':
    for kind, marks in (('UnitForce', FORCES), ('UnitRole', ROLES), ('ItemCategory', CATEGORIES)):
        for name, (ground, sign) in marks.items():
            mark(f'{kind}_{name}', ground, sign)
    for name, (_, sign) in CATEGORIES.items():
        empty_slot_sign(name, sign)
    for group in (stars, grades, rarities, radios, levels, account_portraits):
        group()
