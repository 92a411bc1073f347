#!/usr/bin/env python3
"""Draws effects of battles: particles, projectiles, loot and the marks for aiming. Also writes the templates that show
them, below resources/World. A sprite and its template have the same name.

Most pictures are 128 units wide, with the effect in the middle. Projectiles face right.
"""
import math

from drawing import skills
from drawing.parts import *

# For each element: the colours of a burst, of its core and of its sparks
ELEMENTS = {'Physical': ('#C9D2F0', '#FFFFFF', '#8E97BF'), 'Fire': ('#FF7A30', '#FFE09A', '#E5402F'),
            'Ice': ('#8FD8F6', '#FFFFFF', '#4F9FD8'), 'Lightning': ('#FFE93A', '#FFFFFF', '#8F7BFF'),
            'Earth': ('#B8804A', '#F0CD85', '#6E4A30'), 'Light': ('#FFE79A', '#FFFFFF', '#F4B93E'),
            'Dark': ('#8A4FC0', '#F03FA8', '#3B2F56'), 'Heal': ('#5FE0A0', '#F0FFE0', '#2F9A6B')}
CHESTS = {'Normal': '#8A5A36', 'Magic': '#3F9A68', 'Rare': '#3A78C4', 'Epic': '#8450C4', 'Legendary': '#D98A24'}


def sprite(atlas, name, draw):
    """Writes a sprite. `draw` is a function, because glows only work in the file for which they were drawn (see write)."""
    write(atlas, name, 128, 128, lambda: outlined(draw()))


def burst(x, y, reach, points, inner=.45, turn=0):
    """Returns the path of a star whose points have different lengths."""
    corners = []
    for index in range(points * 2):
        angle = math.radians(turn + index * 180 / points)
        far = reach * (1 if index % 4 == 0 else .78 if index % 2 == 0 else inner)
        corners.append(f'{number(x + far * math.cos(angle))} {number(y + far * math.sin(angle))}')
    return 'M' + 'L'.join(corners) + 'Z'


def sparks(colour, reach, count, size=5, turn=0):
    """Draws dots in a ring around the middle of the picture."""
    return ''.join(oval(64 + reach * math.cos(math.radians(turn + index * 360 / count)),
                        64 + reach * math.sin(math.radians(turn + index * 360 / count)), size, size, colour, 0)
                   for index in range(count))


def plus(x, y, arm, colour):
    third = arm // 3
    return path(f'M{x - third} {y - arm}h{2 * third}v{arm - third}h{arm - third}v{2 * third}h{third - arm}v{arm - third}'
                f'h{-2 * third}v{third - arm}h{third - arm}v{-2 * third}h{arm - third}z', colour, 4)


def hits_and_blasts():
    for element, (colour, core, spark) in ELEMENTS.items():
        if element == 'Heal':
            sprite('Particles', 'Fx_Hit_Heal', lambda: glow(64, 64, 60, colour, .7) + plus(64, 64, 27, colour)
                    + plus(28, 36, 12, core) + plus(100, 92, 12, core))
        else:
            sprite('Particles', f'Fx_Hit_{element}', lambda: glow(64, 64, 62, colour, .7)
                    + path(burst(64, 64, 50, 8), colour, 0) + path(burst(64, 64, 28, 8, .5, 22), core, 0)
                    + sparks(spark, 54, 6, 4, 30))
        sprite('Particles', f'Fx_Blast_{element}', lambda: glow(64, 64, 64, colour, .8)
                + f'<circle cx="64" cy="64" r="50" fill="none" stroke="{colour}" stroke-width="7"/>\n'
                + f'<circle cx="64" cy="64" r="40" fill="none" stroke="{core}" stroke-width="3"/>\n'
                + path(burst(64, 64, 34, 12, .6), colour, 0, .8) + sparks(spark, 57, 12, 3))


def cast_and_retire():
    sprite('Particles', 'Fx_Cast', lambda: glow(64, 64, 64, EMBER, .5)
            + line('M64 12A52 52 0 1 1 63.9 12M64 24A40 40 0 1 1 63.9 24', '#FFC15E', 4)
            + line('M64 24L99 84H29ZM64 104L29 44H99Z', '#FFE09A', 3) + sparks('#FFF3D0', 52, 6, 5, 30))
    sprite('Particles', 'Fx_Retire_Ember', lambda: glow(64, 76, 50, EMBER, .7) + flame(64, 100, .9, outline=0)
            + ''.join(
        oval(x, y, r, r, '#FFC15E', 0) for x, y, r in ((34, 60, 5), (46, 30, 4), (88, 44, 5), (98, 74, 4), (70, 16, 3), (28, 92, 3))))
    sprite('Particles', 'Fx_Retire_Ash', lambda: path('M26 96C8 92 12 68 30 68C24 44 50 34 62 48C74 26 104 40 96 62C116 64 116 92 98 94C88 108 66 106 60 98C50 108 32 106 26 96Z', '#3A3D5E', 0, .85)
            + path('M40 90C28 86 32 72 44 72C44 58 62 54 68 64C82 58 92 70 84 80C80 92 50 96 40 90Z', '#5E6390', 0, .8)
            + ''.join(oval(x, y, 4, 4, '#3A3D5E', 0, .8) for x, y in ((34, 36), (92, 22), (108, 44), (62, 20))))
    sprite('Particles', 'Fx_Retire_Rubble', lambda: path('M14 100Q64 76 114 100Q64 118 14 100Z', '#8E97BF', 0, .5)
            + path('M28 98L24 72L46 60L62 76L58 100Z', '#7C84A8')
            + path('M62 100L60 74L82 62L104 80L100 102Z', '#9AA3C4') + path('M44 52L58 36L74 46L66 62Z', '#7C84A8')
            + path('M88 44L100 34L108 46L98 54Z', '#9AA3C4') + path('M20 48L30 40L36 52Z', '#9AA3C4'))

    sprite('Particles', 'Fx_Flame', lambda: glow(64, 80, 62, EMBER, .6) + flame(64, 122, 1.75, outline=0))


def projectiles():
    trail = lambda colour, core, size=22: (path(f'M{84} {64 - size}C{50} {64 - size} {30} 56 6 62C28 66 20 72 12 78C34 78 50 {64 + size} 84 {64 + size}Z', colour, 0, .7)
            + oval(86, 64, size, size, colour) + oval(90, 62, size * 6 // 10, size * 6 // 10, core, 0))
    shard = path('M8 64L70 48L120 64L70 80Z', '#CFF1FF') + path('M12 64L70 66L116 64L70 78Z', '#7FB4DC', 0)
    drawings = {
        'Arrow': lambda: place(20, 64, arrow(74, '#F6EBD8', EMBER)),
        'ArrowRain': lambda: ''.join(place(x, y, arrow(40, '#DDE4F4', '#4FD0BE')) for x, y in ((16, 34), (42, 64), (16, 94))),
        'Windshaft': lambda: path('M6 64Q40 14 92 30Q58 42 52 64Q58 86 92 98Q40 114 6 64Z', '#9BD05A', 0, .55)
            + line('M10 40Q50 26 84 44M10 88Q50 102 84 84', '#E4F8B8', 5) + place(22, 64, arrow(74, '#F6FFD8', '#5FA83A')),
        'Bolt': lambda: place(16, 64, limb('M0 0H76', '#8A4E32', 7) + path('M74 -14L108 0L74 14Z', STEEL)
                + path('M-4 -13H18L28 0L18 13H-4L8 0Z', '#E5605A', 4)),
        'Axe': lambda: place(56, 88, axe(), 30),
        'Anchor': lambda: line('M4 64H30', OUTLINE, 12) + line('M4 64H30', '#D9B88A', 6)
            + place(64, 64, limb('M0 -34V34M-20 -20H20', STEEL, 9)
                + path('M-42 6C-38 30 -20 42 0 42S38 30 42 6L50 20L30 18C24 28 12 30 0 30S-24 28 -30 18L-50 20Z', STEEL), -90),
        'FirePot': lambda: place(64, 70, flame(0, -24, .7, '#E5402F') + oval(0, 4, 28, 26, '#B8683A')
                + line('M-16 -2Q-12 -14 2 -14', '#F0BE84', 5) + path('M-12 -18H12V-30H-12Z', '#8A4E32'), 20),
        'Shell': lambda: trail('#59618C', '#8E97BF', 24) + flame(28, 76, .4),
        'FireOrb': lambda: glow(86, 64, 40, EMBER) + trail('#FF7A30', '#FFE09A'),
        'DarkOrb': lambda: glow(86, 64, 40, '#B04FE0') + trail('#5A3A86', '#F03FA8'),
        'Firefly': lambda: glow(86, 64, 40, '#B8F08A') + trail('#5CC98B', '#F6EBD8', 14),
        'SandOrb': lambda: trail('#D9B36C', '#F8E4B0')
            + ''.join(oval(x, y, 4, 4, '#D9B36C', 0) for x, y in ((30, 40), (16, 52), (40, 96))),
        'Spark': lambda: glow(72, 64, 50, '#FFE93A')
            + path('M4 60L44 46L40 58L78 42L70 60L122 62L72 84L76 70L36 84L44 70Z', '#FFE93A'),
        'Thunderbolt': lambda: glow(64, 64, 60, '#8F7BFF') + path('M76 4L34 66H58L44 124L100 50H72L88 4Z', '#FFE93A')
            + path('M76 14L46 60H64L58 90L86 56H64Z', '#FFFBD0', 0),
        'IceShard': lambda: glow(70, 64, 50, '#8FD8F6', .6) + shard,
        'Hail': lambda: ''.join(place(x, y, path('M0 -26L12 0L0 26L-12 0Z', '#DDF5FF')
                    + path('M0 -24L-10 0L0 24Z', '#7FB4DC', 0), 16) for x, y in ((34, 42), (74, 34), (54, 88), (98, 80))),
        'SunRay': lambda: glow(64, 64, 64, '#FFE79A', .7) + path('M4 64L60 50H112Q124 64 112 78H60Z', '#FFE79A', 0)
            + path('M24 64L66 58H108Q114 64 108 70H66Z', '#fff', 0),
        'Sunfall': lambda: glow(64, 64, 64, '#FFE79A', .9) + path('M0 64L40 34H108Q128 64 108 94H40Z', '#FFD75E', 0)
            + path('M20 64L50 46H104Q118 64 104 82H50Z', '#fff', 0),
        'FrostSpear': lambda: glow(64, 64, 60, '#4F9FD8', .7) + path('M64 124L42 70L50 8L64 26L78 8L86 70Z', '#BFEBFF') + path('M64 118V28L76 14L82 70Z', '#5E9AD0', 0),
        'RiftWave': lambda: path('M6 104L20 54L38 84L60 18L78 78L98 36L108 76L122 104Z', '#3B2F56')
            + line('M58 34L64 74L52 98M98 52L90 80L98 98M24 68L28 96', '#C79AF6', 6),
        'ColdCharge': lambda: path('M16 20Q86 28 120 64Q86 100 16 108Q50 86 54 64Q50 42 16 20Z', '#AFC0F0', 0, .85)
            + path('M4 44Q44 50 62 64Q44 78 4 84Q24 72 26 64Q24 56 4 44Z', '#5E78C0', 0, .8),
        'GroundWave': lambda: path('M8 100L26 62L40 82L58 40L74 74L92 28L106 70L120 100Z', '#8A5A46')
            + line('M58 50L62 78L54 96M92 40L88 72L96 94', '#FFC15E', 6),
        'Quicksand': lambda: oval(64, 64, 62, 62, '#C79C54', 0, .8)
            + line('M64 62Q78 52 86 66Q82 90 56 88Q26 78 38 44Q64 20 100 42Q122 74 90 104Q66 118 40 108', '#F0CD85', 6),
        'Miasma': lambda: oval(64, 64, 62, 62, '#6E9A3A', 0, .35) + ''.join(
            oval(64 + far * math.cos(math.radians(angle)), 64 + far * math.sin(math.radians(angle)), size, size, colour, 0, .8)
            for angle, far, size, colour in ((0, 40, 20, '#6E9A3A'), (60, 42, 17, '#8AB84A'), (120, 38, 21, '#6E9A3A'), (180, 42, 18, '#8AB84A'),
                (240, 40, 20, '#6E9A3A'), (300, 40, 17, '#8AB84A'), (20, 8, 20, '#8AB84A'), (90, 22, 8, '#D0F8A0'), (210, 24, 7, '#D0F8A0'), (330, 26, 6, '#D0F8A0'))),
        'Charge': lambda: path('M20 24Q84 30 116 64Q84 98 20 104Q56 84 60 64Q56 44 20 24Z', '#F4F8FF', 0, .8)
            + path('M8 44Q48 50 66 64Q48 78 8 84Q28 72 30 64Q28 56 8 44Z', '#8E97BF', 0, .7)}
    for name, draw in drawings.items():
        sprite('Projectiles', name, draw)


def skill_pictures():
    """Draws what skills show on the ground, what rises there, and signs for skills that have no icon."""
    ground = lambda draw: lambda: f'<g stroke-linejoin="round" stroke-linecap="round" stroke="{OUTLINE}" stroke-width="5">\n{draw()}</g>\n'
    for name, (colour, *_, draw) in (skills.GROUNDS | skills.BANDS).items():
        write('Particles', f'Fx_{name}', 256, 256, ground(draw))
        if not (ATLASES / 'Abilities' / f'{name}.svg').exists():
            write('Particles', f'Fx_Sign_{name}', 128, 128, lambda: (
                f'<circle cx="64" cy="64" r="60" fill="{dark(colour, .75)}" stroke="{colour}" stroke-width="6"/>\n'
                f'<g transform="scale(.36)  translate(50 50)" stroke="{OUTLINE}" stroke-linejoin="round" stroke-linecap="round">\n{draw()}</g>\n'))
    for name, draw in skills.RISING.items():
        sprite('Particles', f'Fx_Rising_{name}', draw)
    write('Particles', 'Fx_Area', 256, 256, lambda: '<circle cx="128" cy="128" r="123" fill="#fff" fill-opacity=".22" stroke="#fff" stroke-width="7"/>\n')
    # Areas of skills that hit a band across or along the whole battlefield. The template stretches them.
    for name, edges in (('Across', 'M0 3H128M0 125H128'), ('Along', 'M3 0V128M125 0V128')):
        write('Particles', f'Fx_Area_{name}', 128, 128, lambda: '<path d="M0 0H128V128H0Z" fill="#fff" fill-opacity=".22" stroke="none"/>\n'
              f'<path d="{edges}" fill="none" stroke="#fff" stroke-width="5"/>\n')
    sprite('Particles', 'Fx_Cast_Skill', lambda: glow(64, 64, 64, '#FFFFFF', .5) + line('M64 8A56 56 0 1 1 63.9 8', '#FFFFFF', 5)
           + line('M64 20A44 44 0 1 1 63.9 20', '#FFFFFF', 3) + sparks('#FFFFFF', 50, 8, 5))


def loots():
    coin = lambda x, y: oval(x, y, 22, 20, '#FFC93A') + flame(x, y + 11, .4, '#FFF0B8', '#FFC93A', 0)
    sprite('Loots', 'Loot_Gold', lambda: coin(42, 82) + coin(86, 84) + coin(64, 52))
    sprite('Loots', 'Loot_Gem', lambda: glow(64, 64, 60, EMBER) + path('M42 34H86L106 58L64 106L22 58Z', '#FF8A35')
            + path('M42 36L46 58H24ZM86 36L82 58H104ZM48 58H80L64 102Z', '#FFC15E', 0)
            + path('M42 36H86L80 58H48Z', '#FFE7A8', 0))
    for rarity, wood in CHESTS.items():
        metal = '#A9B4D6' if rarity == 'Normal' else '#FFC93A'
        sprite('Loots', f'Loot_Chest_{rarity}', lambda: (
            (glow(64, 64, 64, light(wood, .3), .8) if rarity != 'Normal' else '')
                + path('M16 62C16 38 28 28 42 28H86C100 28 112 38 112 62V108H16Z', wood)
                + path('M19 62C19 42 30 31 42 31H52V105H19Z', light(wood, .2), 0) + line('M16 62H112', OUTLINE, 5)
                + line('M34 31V106M94 31V106', OUTLINE, 15) + line('M34 33V104M94 33V104', metal, 7)
                + path('M50 52H78V80H50Z', metal) + line('M64 60V70', OUTLINE, 7)))


def gizmos():
    """Draws shadows and selection rings, which lie under the feet of units, and the marks for aiming a skill. Those are
    white, so that the game can tint them."""
    for name, colour in (('Player_None', '#4FBF8B'), ('Bot_Elite', '#4FA4F0'), ('Bot_Champion', '#B274F2'), ('Bot_Boss', '#E5605A')):
        sprite('Gizmos', f'SelectionGizmo_{name}', lambda: oval(64, 64, 56, 30, colour, 0, .28)
                + f'<ellipse cx="64" cy="64" rx="56" ry="30" fill="none" stroke="{colour}" stroke-width="5"/>\n'
                + f'<ellipse cx="64" cy="64" rx="46" ry="23" fill="none" stroke="{light(colour, .5)}" stroke-width="2"/>\n')
    shadow = oval(64, 64, 54, 22, OUTLINE, 0, .3) + oval(64, 64, 42, 16, OUTLINE, 0, .3)
    sprite('Gizmos', 'Shadow', lambda: shadow)
    sprite('Gizmos', 'Shadow_Player', lambda: oval(64, 64, 54, 24, EMBER, 0, .35) + shadow
            + f'<ellipse cx="64" cy="64" rx="54" ry="24" fill="none" stroke="{EMBER}" stroke-width="5"/>\n')
    sprite('Gizmos', 'Aim_Area', lambda: '<circle cx="64" cy="64" r="62" fill="#fff" fill-opacity=".4" stroke="none"/>\n')
    sprite('Gizmos', 'Aim_Ring', lambda: '<circle cx="64" cy="64" r="60" fill="#fff" fill-opacity=".12" stroke="#fff" stroke-width="4"/>\n')
    sprite('Gizmos', 'Aim_Range', lambda: '<circle cx="64" cy="64" r="63" fill="#fff" fill-opacity=".07" stroke="#fff" stroke-width="1.2"/>\n')
    sprite('Gizmos', 'Aim_Band', lambda: '<path d="M0 0H128V128H0Z" fill="#fff" fill-opacity=".3" stroke="none"/>\n'
            + '<path d="M4 0V128M124 0V128" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="butt"/>\n'
            + '<path d="M34 84L64 48L94 84" fill="none" stroke="#fff" stroke-opacity=".8" stroke-width="12"/>\n')
    sprite('Gizmos', 'Aim_Arrow', lambda: path('M44 128V52H20L64 4L108 52H84V128Z', '#FFFFFF', 0, .75))
    sprite('Gizmos', 'Aim_Point', lambda: '<circle cx="64" cy="64" r="34" fill="none" stroke="#fff" stroke-width="6"/>\n'
            + line('M64 8V40M64 88V120M8 64H40M88 64H120', '#fff', 6) + oval(64, 64, 7, 7, '#fff', 0))


# --- templates

def template(folder, name, behaviours, parts, sound=''):
    """Writes a template. `behaviours` and `parts` are the XML text of its own behaviours and of the objects in it."""
    made = f'<EnableSound sound="{sound}"/>' if sound else ''
    (WORLD / folder).mkdir(parents=True, exist_ok=True)
    (WORLD / folder / f'{name}.xml').write_text(f"""<?xml version="1.0" encoding="UTF-8"?>
<!-- Written by tools/draw_effects.py -->
<Object name="{name}">{behaviours}{made}
  {parts}
</Object>
""")


def sprite_template(folder, name, behaviours, sprite, motion='', inner='Picture', sound=''):
    """Writes a template with a single sprite. `sprite` and `motion` are fields of its WorldSprite and SpriteMotion."""
    moved = f'<SpriteMotion {motion}/>' if motion else ''
    template(folder, name, behaviours,
             f'<Object name="{inner}"><WorldSprite atlas="{folder}" sprite="{name}" {sprite}/>{moved}</Object>', sound)


# For each way of aiming a skill: the shape that marks the area on the battlefield, which is a circle, a sector or an arrow.
# Arrows are named after their fields in ability_gizmo_kinds.h. Circles have a radius of 1 metre, and the game scales them.
AIMS = {
    'SELF_CIRCULAR': 'circle', 'NONTARGET_CIRCULAR': 'circle', 'TARGET_CIRCULAR': 'circle',
    'TARGET_HORIZONTAL': 'horizontalArrow', 'NONTARGET_HORIZONTAL': 'horizontalArrow',
    'TARGET_VERTICAL': 'verticalArrow', 'NONTARGET_VERTICAL': 'verticalArrow',
    'NONTARGET_RADIAL_SPLASH_DEGREE': 'sector', 'NONTARGET_RADIAL_DEPLOY_DEGREE': 'sector',
    'NONTARGET_LINEAR_POSITION': 'linearArrow', 'NONTARGET_LINEAR_RANGE': 'linearArrow'}


def lying_sprite(name, sprite, size='1 1', place='', order=-1, more=''):
    return (f'<Object name="{name}"{place}><WorldSprite atlas="Gizmos" sprite="{sprite}" size="{size}" isLying="true" '
            f'{more}order="{order}"/></Object>')


def aim_templates():
    def size(*parts):
        return f'<Object name="Size">{"".join(parts)}</Object>'

    for kind, shape in AIMS.items():
        name = f'AbilityGizmo_{kind}'
        if shape == 'circle':
            template('Gizmos', name, f'<{name} size="Size"/>', size(lying_sprite('Area', 'Aim_Area', '2 2'), lying_sprite('Ring', 'Aim_Ring', '2 2')))
        elif shape == 'sector':
            template('Gizmos', name, f'<{name} size="Size" circularArea="Size/Area" left="Left" leftArrow="Left/Edge" right="Right" '
                     'rightArrow="Right/Edge"/>', size(lying_sprite('Area', 'Aim_Area', '2 2')) + ''.join(
                     f'<Object name="{side}">{lying_sprite("Edge", "Aim_Arrow")}</Object>' for side in ('Left', 'Right')))
        else:
            template('Gizmos', name, f'<{name} {shape}="Band"/>', lying_sprite('Band', 'Aim_Band', more='isRepeated="true" '))
    template('Gizmos', 'AbilityRangeGizmo', '<AbilityRangeGizmo size="Size"/>', size(lying_sprite('Ring', 'Aim_Range', '2 2', order=-2)))


HIT_SOUNDS = {'Physical': 'Hit', 'Earth': 'Thud', 'Fire': 'Burn', 'Ice': 'Frost', 'Lightning': 'Spark', 'Light': 'Ray',
              'Dark': 'Gloom', 'Heal': 'Heal'}


def particle_templates():
    for element in ELEMENTS:
        sprite_template('Particles', f'Fx_Hit_{element}', '<Particle lifetime="0.35"/><Timeline/>', 'size="1.1 1.1" isCentered="true"',
                        'seconds="0.35" grow="0 0.3, 0.25 1.1, 1 1.2" fade="0.4 1, 1 0"', sound=HIT_SOUNDS[element])
        sprite_template('Particles', f'Fx_Blast_{element}', '<Particle lifetime="0.6"/><Timeline/>', 'size="2.5 2.5" isLying="true" order="-1"',
                        'seconds="0.6" grow="0 0.2, 0.3 1, 1 1.1" fade="0.4 1, 1 0"', sound='Fire' if element == 'Fire' else '')
    sprite_template('Particles', 'Fx_Cast', '<Particle lifetime="0.8"/><Timeline/>', 'size="2 1.4" isCentered="true" order="-1"',
                    'seconds="0.8" grow="0 0.5, 0.3 1, 1 1.05" fade="0 0, 0.2 1, 0.7 1, 1 0"')
    for kind in ('Ember', 'Ash', 'Rubble'):
        sprite_template('Particles', f'Fx_Retire_{kind}', '<Particle lifetime="1"/><Timeline/>', 'size="1.4 1.4" isCentered="true"',
                        'seconds="1" grow="0 0.5, 0.3 1, 1 1.2" rise="0 0, 1 0.8" fade="0 0, 0.2 1, 0.5 1, 1 0"')
    # These particles also shake the camera. Fx_Downfall, for defeated bosses, flashes and slows the battle down as well.
    for name, effects, lifetime in (('Fx_Quake', 'isShakeEffectParticle="true"', 0.5),
                                    ('Fx_Downfall', 'isShakeEffectParticle="true" isFlashEffectParticle="true" isSlowEffectParticle="true"', 0.35)):
        template('Particles', name, f'<Particle lifetime="{lifetime}" {effects}/><Timeline/>',
                 '<Object><WorldSprite sprite="Fx_Blast_Earth" size="5 5" isLying="true" order="-1"/>'
                 f'<SpriteMotion seconds="{lifetime}" grow="0 0.3, 0.4 1, 1 1.1" fade="0 0.7, 1 0"/></Object>')


# The fires that appear on a nest one after the other. Each fire is a list of flames: metres to the right and up from
# the nest's middle, and the flame's size in metres.
FIRES = (((-.85, -.75, .8),), ((.8, -.35, 1), (.35, -.95, .6)), ((-.45, .1, 1.2), (.05, -.55, .8)), ((.3, .35, 1.5), (-.95, -.2, .9), (.95, .1, .9)))


def nest_fires():
    for fire, flames in enumerate(FIRES, 1):
        parts = '\n  '.join(
            f'<Object at="{number(x)} {number(y)} 0"><WorldSprite atlas="Particles" sprite="Fx_Flame" size="{size} {size}" order="1"/>'
            f'<SpriteMotion seconds="{number(.7 + .13 * ((fire + place) % 4))}" loop="true" grow="0 1, 0.3 1.12, 0.6 0.94, 0.8 1.06, 1 1" turn="0 -3, 0.5 3, 1 -3"/></Object>'
            for place, (x, y, size) in enumerate(flames))
        template('Particles', f'Fx_Nest_Fire_{fire}', '<Particle lifetime="0"/><Timeline/>', parts)


def skill_templates():
    """Writes what skills show: the area that they hit, a ring under the caster and a sign above. Areas have a radius of 1
    metre, and the game scales them to the skill's own radius."""
    def save(name, parts):
        sound = ('Cast' if name.startswith('Fx_Cast') else '' if name.startswith('Fx_Sign')
                 else 'Heal' if name.removeprefix('Fx_') in skills.HEALING else 'Blast')
        template('Particles', name, '<Particle lifetime="0.9"/><Timeline/>', parts, sound)

    def lying_part(sprite, size, x=0, z=0, more='', motion='grow="0 0.3, 0.2 1, 1 1"', seen=1):
        return (f'<Object at="{number(x)} 0 {number(z)}"><WorldSprite sprite="{sprite}" size="{size}" isLying="true" order="-1"{more}/>'
                f'<SpriteMotion seconds="0.9" {motion} fade="0 0, 0.08 {seen}, 0.6 {seen}, 1 0"/></Object>')

    def rising(parts, order=0):
        part, height, places = parts or ('', 0, [])
        drawn, above = '', f' order="{order}"' if order else ''
        for index, (x, z) in enumerate(places):
            late = .04 * (index % 5)
            motion = (f'grow="0 0.6, 1 1" rise="0 0, 1 {number(height * 2)}"' if part in ('Note', 'Leaf')
                      else f'grow="0 0, {late + .02:.2f} 0, {late + .14:.2f} 1.15, {late + .22:.2f} 1, 1 1"')
            drawn += (f'\n  <Object at="{x:.2f} 0 {z:.2f}"><WorldSprite sprite="Fx_Rising_{part}" size="{height} {height}"{above}/>'
                      f'<SpriteMotion seconds="0.9" {motion} fade="0.65 1, 1 0"/></Object>')
        return drawn

    for name, (colour, _) in skills.GROUNDS.items():
        tint = f' color="{colour[1:]}"'
        inward = 'grow="0 1, 1 0.3"' if name in skills.INWARD else 'grow="0 0.3, 0.2 1, 1 1"'
        save(f'Fx_{name}', lying_part('Fx_Area', '2 2', more=tint) + '\n  '
             + lying_part(f'Fx_{name}', '2 2', motion=inward, seen=0.55 if name in skills.WIDE else 1) + rising(skills.PARTS.get(name)))
    for name, parts in skills.STRIKES.items():
        save(f'Fx_Strike_{name}', rising(parts, 1).strip())
    for name, (colour, isAcross, _) in skills.BANDS.items():
        area = ('Across', '14 2') if isAcross else ('Along', '2 26')
        places = [(x, 0) for x in range(-6, 7, 2)] if isAcross else [(0, z) for z in range(-12, 13, 2)]
        save(f'Fx_{name}', lying_part(f'Fx_Area_{area[0]}', area[1], more=f' color="{colour[1:]}"', motion='') + '\n  ' + '\n  '.join(lying_part(f'Fx_{name}', '2 2', x, z, motion='') for x, z in places) + rising(skills.PARTS.get(name)))
    colours = {name: row[0] for name, row in (skills.GROUNDS | skills.BANDS).items()} | skills.PROJECTILES
    for name, colour in colours.items():
        sign = 'Abilities', name
        if not (ATLASES / 'Abilities' / f'{name}.svg').exists():
            sign = ('Projectiles', 'Miasma') if name in skills.PROJECTILES else ('Particles', f'Fx_Sign_{name}')
        save(f'Fx_Cast_{name}', f'<Object><WorldSprite sprite="Fx_Cast_Skill" size="2.2 2.2" isLying="true" order="-1" color="{colour[1:]}"/>'
             '<SpriteMotion seconds="0.9" grow="0 0.5, 0.3 1, 1 1.05" fade="0 0, 0.15 1, 0.7 1, 1 0"/></Object>')
        save(f'Fx_Sign_{name}', f'<Object><WorldSprite atlas="{sign[0]}" sprite="{sign[1]}" size="0.9 0.9" isCentered="true" order="2"/>'
             '<SpriteMotion seconds="0.9" grow="0 0.3, 0.12 1.25, 0.2 1, 1 1" rise="0 0.3, 0.2 0.5, 1 0.6" fade="0.75 1, 1 0"/></Object>')


# Buffs whose icon rises over the unit that gets them. The other buffs tint the unit or show themselves in another way.
# Add new ones at the end: the order decides how far aside an icon rises.
SIGNS = ('Attract', 'Bleed', 'Blind', 'Confuse', 'Entangle', 'Focus', 'Guard', 'Haste', 'Might', 'Invulnerable', 'Possess',
         'Regrowth', 'Silence', 'Taunt', 'Weaken')


def buff_templates():
    for index, name in enumerate(SIGNS):
        aside = (index % 3 - 1) * .3  # so that icons of two buffs rarely cover each other
        template('Particles', f'Fx_Buff_{name}', '<Particle lifetime="1"/><Timeline/>',
                 f'<Object at="{number(aside)} 0 0"><WorldSprite atlas="Buffs" sprite="{name}" size="0.45 0.45" isCentered="true" order="1"/>'
                 '<SpriteMotion seconds="1" grow="0 0.3, 0.15 1.3, 0.25 1, 1 1" rise="0 0.1, 0.25 0.3, 1 0.55" fade="0.6 1, 1 0"/></Object>')


def projectile_templates():
    """Writes the projectiles. Those that fly turn into their direction (isAimed); those that stand on the ground or fall
    from the sky don't. Projectiles that stand still or penetrate their targets are as large as the area that they hit:
    draw them 2 metres wide, and the game scales them."""
    standing = {'Quicksand': 'size="2 2" isLying="true" order="-1"', 'Miasma': 'size="2 2" isLying="true" order="-1"',
                'GroundWave': 'size="2 2"', 'RiftWave': 'size="2 2"', 'Hail': 'size="2.4 2.4"', 'FrostSpear': 'size="1.8 2.6"','ArrowRain': 'size="1.8 1.8" isCentered="true" isAimed="true"',
                'Thunderbolt': 'size="1.6 3"'}
    spinning = {'Axe': 'seconds="0.35" loop="true" turn="0 0, 1 -360"', 'Quicksand': 'seconds="1.2" loop="true" grow="0 0.97, 0.5 1, 1 0.97"', 'FirePot': 'seconds="0.7" loop="true" turn="0 0, 1 -360"',
                'Miasma': 'seconds="1.4" loop="true" grow="0 0.95, 0.5 1.05, 1 0.95"'}
    # This projectile hits each time its animation starts again.
    hit_timers = {'Quicksand': '<SpriteMotion seconds="0.2" loop="true" onRound="Projectile.OnHit"/>'}
    large = {'Arrow': 1.2, 'Anchor': 1.4, 'Bolt': 1.3, 'SunRay': 1.8, 'Sunfall': 2.6, 'Windshaft': 2, 'Axe': 1.6, 'Charge': 1.8, 'ColdCharge': 1.8, 'Shell': 1.1}
    for file in sorted((ATLASES / 'Projectiles').glob('*.svg')):
        size = large.get(file.stem, .9)
        look = standing.get(file.stem, f'size="{size} {size}" isCentered="true" isAimed="true" order="1"')
        sprite_template('Projectiles', file.stem, '<Projectile/><Timeline/>' + hit_timers.get(file.stem, ''), look, spinning.get(file.stem, ''), 'Size',
                        'Shot' if file.stem in ('Arrow', 'Bolt', 'Shell') else '')


def gizmo_templates():
    for name in ('Player_None', 'Bot_Elite', 'Bot_Champion', 'Bot_Boss'):
        sprite_template('Gizmos', f'SelectionGizmo_{name}', '', 'size="1.9 1.9" isCentered="true" order="-1"')


def loot_templates():
    """Writes the loot, which jumps out of a defeated enemy, lies there for a moment, and rises out of sight."""
    seconds = 2.2
    times = 'enterDuration="0.5" landDuration="0.2" waitDuration="1.1" exitDuration="0.4"'
    rise = f'<SpriteMotion seconds="{seconds}" rise="0.82 0, 0.9 1, 1 9" fade="0.95 1, 1 0"/>'
    for name, count, worth in (('Loot_Gold', 6, 5), ('Loot_Gem', 3, 10)):
        pieces = [f'Piece{index}' for index in range(count)]
        template('Loots', name, f'<AssetParticle {times} entity="{", ".join(pieces)}" entityDivisionValue="{worth}" enterCurve="0 0, 0.4 1.3, 1 0"/><Timeline/>', ''.join(
            f'<Object name="{piece}"><Object name="Picture"><WorldSprite atlas="Loots" sprite="{name}" size="0.5 0.5"/>'
            f'{rise}</Object></Object>'
            for piece in pieces))
    for rarity in CHESTS:
        name = f'Loot_Chest_{rarity}'
        template('Loots', name, f'<ChestParticle {times} enterHeight="1.6" enterCurve="0 0, 0.5 1, 1 0" enterScale="1.2 1.2 1.2" '
                 'enterScaleCurve="0 0, 0.5 1, 1 0" landScale="1.2 0.75 1" landScaleCurve="0 0, 0.4 1, 1 0" vfx="Shine"/><Timeline/>',
                 f'<Object name="Shine"><WorldSprite atlas="Particles" sprite="Fx_Blast_Light" size="1.6 1.6" isCentered="true"/>'
                 '<SpriteMotion seconds="0.6" grow="0 0.4, 1 1.3" fade="0.3 1, 1 0"/></Object>'
                 f'<Object name="Picture"><WorldSprite atlas="Loots" sprite="{name}" size="0.9 0.9"/>{rise}</Object>')


if __name__ == '__main__':
    for group in (hits_and_blasts, cast_and_retire, projectiles, skill_pictures, loots, gizmos, particle_templates, nest_fires, skill_templates, buff_templates, projectile_templates, gizmo_templates, aim_templates, loot_templates):
        group()
