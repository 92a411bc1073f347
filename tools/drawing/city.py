"""The units of the city: its core, the turrets, summoned helpers, and Odo, who looks after the lamps."""
from drawing.parts import *

STONE = '#7C84A8'


def pedestal(top=206, half=74):
    """Draws the piece of wall on which a turret stands."""
    return (path(f'M{128 - half} 246V{top}H{128 + half}V246Z', STONE)
            + path(f'M{128 - half - 6} {top + 10}V{top - 6}H{128 + half + 6}V{top + 10}Z', light(STONE, .3))
            + line(f'M{128 - half + 14} 226H{128 - 20}M{128} 234H{128 + half - 16}', dark(STONE, .5), 5))


@unit('#c8632b', (-2, 36, .58), (24, 4, 232))
def Hearth():
    ring = ''.join(path(f'M{x} 246V{y}Q{x + 14} {y - 14} {x + 28} {y}V246Z', STONE) for x, y in ((22, 196), (206, 196)))
    return {
        'behind': moving('Flame', glow(128, 100, 98, EMBER, .8))
            + moving('Body', path('M52 238V150L66 132L80 150V238ZM176 238V150L190 132L204 150V238Z', dark(STONE, .35))
            + line('M66 160V184M190 160V184', EMBER, 5)),
        'body': path('M28 246V228H228V246Z', STONE) + path('M64 230V212H192V230Z', light(STONE, .2))
            + path('M112 214V180H144V214Z', COPPER),
        'head': moving('Flame', flame(128, 136, 2.05) + flame(92, 138, .9, '#FF8A35', '#FFC15E')
            + flame(166, 138, 1, '#FF8A35', '#FFC15E'), (128, 138))
            + moving('Body', path('M52 136H204C200 174 164 190 128 190S56 174 52 136Z', COPPER)
            + path('M46 126H210V142H46Z', '#F0BE84') + flame(128, 184, .62, EMBER, '#FFF3D0', 4)),
        'front': moving('Body', ring + line('M32 206L42 204M216 206L226 204', light(STONE, .5), 4)),
    }


@unit('#9a6a3c', (0, 40, .62), (24, 4, 232))
def Ballista():
    wood = '#A5683A'
    return {
        'body': pedestal() + path('M104 202L118 150H138L152 202Z', dark(wood, .3))
            + path('M96 204H160V190H96Z', wood),
        'head': held(132, 128, line('M44 -66L-30 0L44 66', CREAM, 4)
                + limb('M44 -66Q74 -30 56 0Q74 30 44 66', STEEL, 10) + path('M-84 -12H62V12H-84Z', wood)
                + line('M-76 -4H54', light(wood, .4), 4) + limb('M-40 0H92', '#8A4E32', 5)
                + path('M88 -14L116 0L88 14Z', EMBER)
                + path('M-44 -10L-28 0L-44 10L-58 10L-46 0L-58 -10Z', '#E5605A', 4)
                + oval(0, 18, 13, 13, COPPER), -14, joint='Head'),
    }


@unit('#59618c', (0, 34, .6), (24, 4, 232))
def Mortar():
    iron = '#59618C'
    return {
        'body': pedestal() + path('M70 204Q74 164 100 160H160Q184 164 188 204Z', '#8A4E32')
            + line('M84 192H174', '#B0713F', 6),
        'head': held(126, 160, glow(0, -100, 40, EMBER)
                + path('M-46 10C-50 -30 -40 -60 -42 -84H42C40 -60 50 -30 46 10Q0 44 -46 10Z', iron)
                + path('M-34 8C-40 -30 -30 -56 -32 -80H-14C-18 -50 -18 0 -8 26Q-24 22 -34 8Z', light(iron, .25), 0)
                + path('M-52 -98H52V-78H-52Z', COPPER) + path('M-50 -28H50V-14H-50Z', COPPER)
                + oval(0, -98, 46, 13, OUTLINE) + oval(0, -98, 32, 8, EMBER, 0), 18, joint='Head') + moving('Body', oval(130, 176, 17, 17, COPPER)
            + oval(130, 176, 5, 5, OUTLINE, 0)),
        'front': moving('Body', oval(212, 230, 16, 16, '#3A4170') + line('M204 224Q208 218 214 218', '#8E97BF', 4)),
    }


@unit('#6fbfe6', (0, 14, .56), (24, 4, 232))
def FrostSpire():
    ice, iron = '#8FD8F6', '#59618C'
    return {
        'behind': glow(128, 100, 96, ice, .6),
        'body': pedestal() + path('M92 204Q96 178 128 178Q160 178 164 204Z', iron),
        'head': path('M128 12L164 76L150 176H106L92 76Z', ice) + path('M128 16L94 76L108 174H122Z', '#5E9FD0', 0)
            + path('M128 16L146 80L138 174H150L162 76Z', '#D8F5FF', 0)
            + line('M128 16V174M92 76L128 92L164 76', '#F4FDFF', 4)
            + path('M84 116L98 140L92 176H76ZM174 108L160 140L164 176H182Z', '#B9E9FB')
            + limb('M84 200Q52 170 72 136M172 200Q204 170 184 136M128 200V176', iron, 11)
            + path('M64 140L84 110L84 142ZM192 140L172 110L172 142Z', iron),
    }


@unit('#e0a92e', (0, 10, .58), (24, 4, 232))
def SunLens():
    gold = '#F4B93E'
    return {
        'behind': glow(128, 92, 90, '#FFE79A', .9),
        'body': pedestal() + path('M100 204L116 160H140L156 204Z', '#8A5A20') + path('M92 204H164V192H92Z', gold),
        'head': ''.join(place(128, 92, path('M-8 -66L0 -86L8 -66Z', gold), turn) for turn in range(0, 360, 45))
            + oval(128, 92, 66, 66, gold) + oval(128, 92, 50, 50, '#FFF0B8')
            + path('M88 122A50 50 0 0 0 178 92Q160 128 88 122Z', '#FFC15E', 0)
            + line('M96 78Q104 58 126 54', '#fff', 9) + oval(140, 100, 13, 13, '#FF9E43', 0, .8)
            + limb('M62 92Q50 160 114 172M194 92Q206 160 142 172', '#8A5A20', 8) + oval(62, 92, 10, 10, gold)
            + oval(194, 92, 10, 10, gold),
    }


def servant(bone, glowing, hat, spoon, lid):
    """Draws a small skeleton with a spoon as its sword and a lid as its shield."""
    return {
        'body': limb_pair('M116 206V232M146 206V232', bone, 9, (oval(118, 240, 13, 6, bone), oval(150, 240, 13, 6, bone)))
            + limb('M131 140V206', bone, 9)
            + limb('M108 158Q131 168 154 158M110 174Q131 184 152 174M114 190Q131 198 148 190', bone, 6)
            + path('M110 200H152L146 214H116Z', bone),
        'head': skull(bone, glowing) + hat,
        'front': moving('ArmBack', limb('M110 156Q84 168 78 182', bone, 7), (110, 156))
            + held(74, 184, limb('M0 24V-34', spoon, 6) + oval(0, -46, 14, 18, spoon)
                + oval(0, -46, 7, 10, dark(spoon), 0), -16, joint='WeaponBack') + moving('ArmBack', oval(76, 186, 8, 8, bone))
            + limb('M152 156Q178 166 188 176', bone, 7) + oval(196, 182, 32, 36, lid)
            + oval(196, 182, 21, 25, dark(lid, .2), 4) + path('M186 176H206V188H186Z', '#3A4170', 4),
    }


@unit('#a8743c', (0, 6, .86), (42, 14, 233))
def Bonekin():
    pot = (limb('M172 60H212', '#8A4E32', 9) + path('M88 66C86 36 92 26 100 24H164C172 26 178 36 176 66Z', COPPER)
        + path('M97 62C95 42 98 34 104 30H118C108 38 106 50 108 63Z', light(COPPER, .5), 0) + path('M82 62H182V76H82Z', light(COPPER, .25)))
    return servant(BONE, '#4FE08A', pot, '#B0713F', STEEL)


@unit('#c79a3e', (0, 10, .92), (24, 15, 240))
def Decoy():
    straw = '#E0B552'
    return {
        'back': limb('M131 246V120M48 158H214', '#8A5A36', 8),
        'body': path('M88 146H174L182 214L164 206L154 222L138 208L122 224L108 208L90 220L80 212Z', '#6B7FA8')
            + path('M90 148L83 210L98 210L104 148Z', '#48587E', 0) + line('M92 178H172', '#8A4E32', 8)
            + path('M116 196L138 192L142 210L120 212Z', '#C8432B', 4)
            + line('M98 214L94 232M116 216V234M148 216L150 234M168 210L176 228', straw, 6),
        'head': glow(131, 96, 70, EMBER, .7) + path('M92 62H170L178 128Q132 146 84 128Z', '#FFC15E')
            + line('M112 62L108 134M150 62L154 134', COPPER, 5)
            + path('M112 94L130 98L114 108ZM164 92L146 98L162 106Z', OUTLINE, 0)
            + line('M118 120L126 116L134 122L142 116L150 121', OUTLINE, 4)
            + path('M62 66Q131 44 200 64Q190 80 131 78Q72 82 62 66Z', straw)
            + path('M94 62L112 24L146 20L168 60Q131 70 94 62Z', straw)
            + path('M96 60L101 48Q132 56 162 46L168 60Q131 70 96 60Z', '#C8432B', 0),
        'front': moving('Body', line('M50 158L34 146M50 158L32 160M50 158L38 174M212 158L230 146M212 158L232 160M212 158L226 174', OUTLINE, 11)
            + line('M50 158L34 146M50 158L32 160M50 158L38 174M212 158L230 146M212 158L232 160M212 158L226 174', straw, 5)
            + limb('M94 152L58 158M168 152L204 158', '#6B7FA8', 18)),
    }


@unit('#4f7f86', (0, 0, 1), (30, 8, 240))
def Odo():
    coat, moustache = '#4F7F86', '#EDE6DA'
    return {
        'back': held(198, 176, glow(0, -128, 46, '#FFD27A') + limb('M0 62V-108', '#8A5A36', 7)
                + path('M-18 -112H18L13 -148H-13Z', '#FFE09A') + flame(0, -118, .4) + path('M-20 -112H20V-104H-20Z', COPPER)
                + path('M-18 -148Q0 -168 18 -148Z', COPPER), 6),
        'body': legs('#3F4A63', '#5B4358') + path('M102 138L80 222Q130 236 180 222L158 138Z', coat)
            + path('M104 140L82 218Q98 226 112 226L120 142Z', dark(coat), 0) + line('M130 150V226', dark(coat, .45), 4)
            + oval(140, 166, 4, 4, EMBER, 0) + oval(140, 186, 4, 4, EMBER, 0) + oval(140, 206, 4, 4, EMBER, 0)
            + path('M98 142Q130 160 162 142L160 156Q130 172 100 156Z', '#C8632B'),
        'head': head(SKIN) + eyes() + line('M116 84Q124 78 134 83M150 83Q158 78 167 84', moustache, 6)
            + path('M144 112C132 104 110 112 104 126C118 132 136 130 144 120C152 130 170 132 182 124C176 110 156 104 144 112Z', moustache)
            + path('M84 78C86 44 108 28 132 28S178 44 178 76Z', dark(coat, .15)) + path('M76 80Q130 58 192 78L196 90Q130 72 78 92Z', coat)
            + oval(132, 58, 11, 11, COPPER) + flame(132, 66, .26),
        'front': arm('M98 156Q80 172 76 188', coat, 76, 190, SKIN) + arm('M160 156Q182 166 194 176', coat, 198, 178, SKIN),
    }
