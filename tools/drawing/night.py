"""The enemies. They are dark, each with one cold light."""
from drawing.city import servant
from drawing.parts import *


def glowing_eyes(colour, near=(126, 96), far=(158, 95), size=9):
    """Draws slanted, glowing eyes."""
    (x, y), (u, v) = near, far
    return (path(f'M{x - size} {y - size // 2}L{x + size - 1} {y + 2}Q{x} {y + size} {x - size} {y - size // 2}Z', colour, 0)
            + path(f'M{u + size} {v - size // 2}L{u - size + 1} {v + 2}Q{u} {v + size} {u + size} {v - size // 2}Z', colour, 0))


@unit('#3d4470', (0, 68, .74), (18, 77, 238))
def Gloomling():
    ink, cyan = '#4A5184', '#5FE8FF'
    return {
        'back': moving('ArmBack', limb('M80 176Q30 176 34 226', ink, 17), (80, 176)),
        'body': path('M74 246C50 210 54 116 122 106C126 92 138 82 150 82C146 92 148 100 150 108C206 122 210 212 188 246Q130 256 74 246Z', ink)
            + path('M78 244C56 208 60 126 118 110C92 150 92 210 112 249Q92 249 78 244Z', dark(ink, .4), 0),
        'head': glow(142, 158, 52, cyan, .6) + oval(142, 158, 37, 36, '#F4FBFF') + oval(150, 160, 23, 25, cyan, 4)
            + oval(153, 161, 9, 16, OUTLINE, 0) + oval(158, 150, 5, 6, '#fff', 0)
            + path('M110 212Q144 226 180 208Q172 232 144 232Q120 230 110 212Z', OUTLINE, 0)
            + teeth([(126, 218), (146, 221), (166, 216)], 11, False),
        'front': moving('ArmBack', path('M18 246Q16 224 34 222Q52 224 50 246Z', ink))
            + moving('ArmFront', limb('M194 196Q226 190 222 224', ink, 17) + path('M206 246Q206 222 222 220Q240 224 238 246Z', ink), (194, 196)),
    }


@unit('#7d8f78', (22, 16, .88), (45, 25, 227))
def Ghoul():
    skin, rag, eye = '#8C9E84', '#4F4660', '#FFF3A0'
    return {
        'back': moving('ArmBack', limb('M100 150Q64 186 60 216', skin, 15) + teeth([(50, 226), (60, 230), (70, 226)], 12, False), (100, 150)),
        'body': limb_pair('M100 196Q84 216 96 234M140 200Q156 218 144 234', skin, 16,
                    shapes_of('M80 246Q84 230 98 230L116 246ZM130 246Q134 230 148 230L168 246Z', skin))
            + path('M84 204C56 160 76 112 128 110C168 110 178 140 160 172L156 206L140 222L126 204L110 224L98 206Z', rag)
            + path('M88 202C62 162 80 122 118 112C96 140 92 176 104 206L98 208Z', dark(rag, .4), 0)
            + line('M88 134L76 124M82 154L68 148M90 118L82 106', light(skin, .3), 7),
        'head': path('M98 92C94 58 120 42 148 44C184 46 198 68 196 92L206 110L196 142Q178 160 144 150L134 122C116 122 102 112 98 92Z', skin)
            + path('M101 92C98 66 114 50 134 46C120 62 118 94 138 118L146 148Q142 149 146 150L134 122C116 120 104 110 101 92Z', dark(skin, .25), 0)
            + path('M142 118Q172 126 200 112L194 138Q176 152 150 144Z', OUTLINE, 0)
            + teeth([(152, 122), (168, 123), (184, 119)], 10, False) + teeth([(160, 144), (178, 142)], 10)
            + oval(146, 88, 12, 12, OUTLINE, 0) + oval(180, 86, 11, 12, OUTLINE, 0) + oval(148, 89, 6, 6, eye, 0)
            + oval(181, 87, 6, 6, eye, 0) + line('M120 60L106 40M134 50L128 30', rag, 5),
        'front': moving('ArmFront', limb('M152 142Q196 160 206 192', skin, 15) + teeth([(196, 204), (207, 208), (217, 202)], 13, False), (152, 142)),
    }


@unit('#6f7f9c', (0, 0, 1), (44, 24, 240))
def BoneArcher():
    blue, bone = '#5FB8FF', '#DDD8C6'
    return {
        'back': place(76, 156, path('M-12 -30H12V34H-12Z', '#3A4170') + limb('M-5 -34V-52M6 -34V-56', bone, 3), -20),
        'body': limb_pair('M116 202V232M148 202V232', bone, 10,
                    shapes_of('M102 246Q104 232 118 232Q136 232 136 246ZM136 246Q138 232 150 232Q168 232 168 246Z', bone))
            + limb('M131 136V204', bone, 10)
            + limb('M102 154Q131 168 160 154M104 172Q131 184 158 172M110 190Q131 198 152 190', bone, 7)
            + path('M104 200H158L150 222L131 214L112 222Z', '#3A4170'),
        'head': skull(bone, blue)
            + path('M80 112C64 56 100 26 140 30C176 34 190 56 184 82C164 62 126 58 104 74C98 92 94 112 92 130Z', '#3A4170')
            + path('M84 108C72 64 98 38 124 34C102 54 94 84 90 122Z', '#262B4E', 0),
        'front': held(214, 172, line('M-26 -66L-26 66', '#DDF2FF', 3)
                + limb('M-26 -66Q-10 -54 -2 -14V14Q-10 54 -26 66', bone, 8)
                + ''.join(path(f'M{x} {y - 5}L{x + 22} {y - 2}L{x} {y + 5}Z', bone, 4) for x, y in ((-10, -44), (-1, -22), (-1, 22), (-10, 44))))
            + limb('M154 152Q184 164 206 170', bone, 8) + held(136, 178, arrow(80, blue, blue), -4, joint='Arrow') + oval(211, 172, 9, 9, bone)
            + moving('ArmBack', limb('M108 154Q96 182 128 178', bone, 8) + oval(136, 178, 9, 9, bone), (108, 154)),
    }


def wolf(fur, rim, light_of_eyes, mane=''):
    """Draws a wolf. The light along its back makes it stand out against dark ground."""
    return {
        'back': moving('Tail', limb('M70 184Q28 176 22 130', fur, 20) + path('M8 140L20 104L36 138Z', fur) + line('M20 116L14 134Q20 158 48 172', rim, 5), (70, 184))
            + limb_pair('M88 196Q82 216 92 232M168 196Q176 216 166 232', dark(fur, .4), 17, ('', ''), ('FarLegBack', 'FarLegFront')),
        'body': path('M60 178C56 150 86 138 116 142C134 118 152 110 176 112L190 170C180 206 150 206 130 200C104 214 66 208 60 178Z', fur)
            + path('M84 146L92 124L104 142L116 118L126 138L142 108L150 130Z', fur) + mane
            + line('M64 164Q72 150 88 148L94 132L104 148L117 126L127 144L142 116', rim, 5)
            + limb_pair('M76 190Q58 214 68 232M146 190Q146 214 140 232', fur, 18,
                   shapes_of('M54 246Q56 230 70 230Q90 232 90 246ZM126 246Q128 230 142 230Q162 232 162 246Z', fur))
            + line('M76 160Q98 150 122 158M108 186Q128 190 144 180', light(fur, .2), 5),
        'head': path('M134 92L132 40L162 66Z', fur) + line('M138 82L137 50L152 63', rim, 5) + path('M172 64L196 34L198 80Z', fur)
            + path('M130 104C128 76 150 60 176 62C196 64 204 78 210 92L244 108Q250 124 238 136L206 158Q170 168 150 150L128 152L136 134L118 124Z', fur)
            + path('M158 124Q196 128 238 114L230 136L204 152Q176 158 158 124Z', '#0B0D1A', 0) + line('M160 68Q186 62 203 84L212 96L234 106', rim, 5)
            + teeth([(170, 130), (184, 131), (198, 129), (212, 126), (226, 122)], 13, False, '#fff')
            + teeth([(180, 152), (194, 152), (208, 148)], 11, True, '#fff')
            + path('M236 104L248 110L240 118Z', '#0B0D1A', 0) + glow(176, 96, 30, light_of_eyes, .7)
            + glowing_eyes(light(light_of_eyes, .6), (164, 96), (194, 94), 11),
    }


@unit('#4d5a86', (52, 40, .82), (3, 29, 251))
def Nightwolf():
    return wolf('#414A72', '#93A6E0', '#DDE8FF')


@unit('#7a4058', (46, 34, .74), (3, 19, 251))
def Packleader():
    mane = path('M74 158L66 126L92 136L98 104L118 122L130 90L146 110L160 84L172 108L184 176L150 196L120 176L96 184Z', '#C9D2EA')
    return wolf('#4A3550', '#E6ECFA', '#FF6A8A', mane)


@unit('#7a4f9e', (0, 28, .7), (7, 17, 255))
def Duskbat():
    body, skin, pink = '#6B4A94', '#8E63B8', '#FF6FC0'
    wing = (path('M0 0C24 -46 66 -66 112 -70C104 -50 106 -34 116 -12L98 -22L96 14L80 -4L70 34L54 12L40 44L26 20L4 34Z', skin)
            + path('M14 -8C36 -40 66 -54 104 -64C70 -40 50 -20 44 8L26 14Z', dark(skin, .35), 0)
            + line('M8 0Q60 -20 100 -56M8 4Q50 0 84 -8M8 10Q36 14 60 20', body, 5))
    return {
        'back': held(152, 128, wing, 0, .85, joint='WingFront') + held(110, 128, wing, 0, .85, True, 'WingBack'),
        'behind': path('M96 84L78 24L124 62Z', body) + path('M138 60L180 22L168 84Z', body)
            + path('M98 74L88 42L112 64ZM150 62L172 40L164 74Z', pink, 0),
        'body': path('M94 150C90 200 112 220 131 220C152 220 172 200 168 150Z', body)
            + path('M112 164Q131 156 152 164Q154 196 131 206Q110 196 112 164Z', light(body, .25), 0)
            + limb('M118 218V232M146 218V232', body, 7),
        'head': path('M82 116C82 84 104 66 131 66C160 66 180 84 180 116C180 146 158 162 131 162C104 162 82 146 82 116Z', body)
            + path('M85 116C85 140 104 159 131 159C112 146 100 112 112 72C96 80 85 96 85 116Z', dark(body, .35), 0)
            + glowing_eyes(pink, (120, 108), (158, 107), 13)
            + path('M112 132Q138 142 164 130Q160 150 138 150Q118 150 112 132Z', OUTLINE, 0)
            + teeth([(124, 136), (152, 135)], 13, False),
    }


@unit('#a8b4bc', (0, -8, .86), (27, 0, 249))
def SaltHusk():
    wrap, teal = '#B9C1C6', '#2FD0C4'
    crystal = lambda x, y, size, turn: place(x, y, path('M-10 0L-12 -22L0 -44L12 -22L10 0Z', '#F2FBFF')
            + path('M-8 -2L-10 -21L0 -40L-1 -2Z', '#9CC9D4', 0), turn, size)
    return {
        'back': crystal(80, 150, 1.4, -50) + crystal(94, 134, 1.2, -25) + crystal(172, 138, 1.1, 30),
        'body': legs(wrap, wrap, 108, 154) + torso(wrap, 48)
            + line('M88 160Q130 176 172 156M86 180Q130 194 176 174M86 198Q130 208 174 194', '#7C8894', 5)
            + crystal(110, 196, .7, -10) + crystal(156, 186, .6, 20),
        'head': head(wrap, blush=False)
            + line('M88 74Q132 90 172 70M86 116Q132 130 176 114M96 128Q132 138 166 126', '#7C8894', 5)
            + path('M98 88Q136 82 174 86V108Q136 112 98 108Z', OUTLINE, 0) + oval(124, 98, 8, 7, teal, 0)
            + oval(156, 97, 8, 7, teal, 0) + crystal(104, 58, 1, -28) + crystal(128, 56, 1.1, -4)
            + crystal(154, 56, .85, 22),
        'front': moving('ArmBack', limb('M92 156Q62 166 66 194', wrap, 20) + crystal(74, 160, .6, -50) + crystal(66, 216, .9, 180)
            + oval(66, 200, 14, 13, wrap), (92, 156))
            + moving('ArmFront', limb('M168 156Q196 160 204 178', wrap, 20) + crystal(208, 186, .95, 120)
            + oval(205, 180, 14, 13, wrap), (168, 156)),
    }


@unit('#a8502a', (6, 10, .86), (23, 37, 241))
def Sparkthief():
    soot, green = '#5C6650', '#B6FF3A'
    return {
        'back': glow(66, 122, 62, green, .8) + path('M40 94H94L102 158H32Z', green)
            + path('M50 104H84L88 150H46Z', '#F0FFC0', 0) + line('M58 94L54 158M78 94L82 158', '#2E3328', 6)
            + path('M36 94L66 64L98 94Z', '#59618C') + path('M28 172V156H106V172Z', '#59618C')
            + f'<circle cx="66" cy="60" r="9" fill="none" stroke="{OUTLINE}" stroke-width="6"/>\n',
        'behind': path('M96 98C66 90 48 74 36 48C36 90 58 114 96 118Z', soot)
            + path('M168 96C200 88 222 70 236 42C238 86 212 112 168 116Z', soot),
        'body': legs('#3A3346', '#2E2838', 114, 148, 206) + torso('#4A4058', 34, 144, 208)
            + line('M104 152L160 200M158 152L102 200', '#8E97BF', 7)
            + line('M104 152L160 200M158 152L102 200', OUTLINE, 2),
        'head': head(soot, 'M84 104C84 74 104 62 131 62C160 62 178 76 178 104C178 128 158 141 132 141C104 141 84 128 84 104Z', False)
            + glowing_eyes(green, (124, 100), (158, 99), 12)
            + path('M110 118Q142 130 172 114Q164 138 140 138Q118 136 110 118Z', OUTLINE, 0)
            + teeth([(122, 122), (138, 125), (154, 122)], 10, False)
            + path('M86 80Q96 48 132 48Q170 50 176 80Q130 64 86 80Z', '#3A3346'),
        'front': arm('M102 162Q82 170 78 156', '#4A4058', 78, 152, soot)
            + arm('M160 162Q186 168 198 154', '#4A4058', 200, 150, soot) + moving('Weapon', limb('M200 152L206 116', '#8A4E32', 5)
            + flame(206, 116, .55, green, '#F0FFC0'), (200, 150)),
    }


@unit('#7c3038', (0, 2, .92), (11, 23, 244))
def Raider():
    plate, red = '#4E5470', '#FF3B3B'
    spike = lambda x, y, turn: place(x, y, path('M-9 4L0 -26L9 4Z', STEEL), turn)
    return {
        'back': held(60, 170, limb('M0 30V-70', '#5B4358', 8)
                + path('M4 -82C36 -92 46 -60 34 -32C24 -44 12 -46 4 -46ZM-4 -82C-36 -92 -46 -60 -34 -32C-24 -44 -12 -46 -4 -46Z', STEEL), -10, .9, joint='WeaponBack'),
        'behind': moving('Body', spike(78, 138, -50) + spike(94, 128, -22) + spike(170, 128, 22) + spike(186, 138, 50)),
        'body': legs('#33384E', '#2A2D42', 104, 158) + torso(plate, 56)
            + line('M96 176Q130 190 170 174', '#2A2D42', 5) + path('M76 190H186V206Q130 218 76 206Z', '#6B2A33')
            + oval(88, 156, 27, 22, plate) + oval(176, 156, 25, 21, plate)
            + line('M72 148Q82 140 98 144M164 144Q176 140 188 148', '#8E97BF', 5),
        'head': path('M84 88C82 56 104 42 131 42C160 42 180 56 178 88V120L160 142H104L86 124Z', plate)
            + path('M87 88C86 62 100 50 116 46C102 70 102 110 116 140H106L89 122Z', dark(plate, .4), 0)
            + path('M98 86L136 94L174 84V104L138 108L98 104Z', '#0B0D1A', 0) + glowing_eyes(red, (122, 96), (156, 94), 11)
            + path('M126 40H140V88H126Z', STEEL) + line('M120 122V136M134 124V138M148 122V136', '#0B0D1A', 5)
            + path('M112 46C100 20 118 4 150 6C182 8 202 28 204 62L190 54L192 78L174 62Q160 40 140 42Z', '#D8404A') + line('M128 30Q156 18 184 46', '#FF8A80', 5),
        'front': arm('M80 164Q60 172 60 180', plate, 60, 184, '#2A2D42', 20) + spike(164, 130, -8)
            + spike(194, 124, 0) + spike(224, 130, 8)
            + place(194, 188, shield(90, 118, '#3A3F58', STEEL)
                + path('M-18 -20L0 -6L18 -20L12 8L0 26L-12 8Z', red, 4)
                + ''.join(oval(x, y, 4, 4, STEEL, 3) for x, y in ((-30, -38), (30, -38), (-28, 22), (28, 22)))),
    }


@unit('#5a6b3f', (0, -6, .84), (35, 0, 255))
def Hexer():
    skin, robe, violet = '#6E8250', '#4A3A5E', '#C07BFF'
    bell = lambda x, y: (line(f'M{x} {y - 18}V{y}', OUTLINE, 4)
            + path(f'M{x - 9} {y + 14}Q{x - 8} {y - 4} {x} {y - 4}Q{x + 8} {y - 4} {x + 9} {y + 14}Z', '#D9A94E', 4)
            + oval(x, y + 16, 3, 3, violet, 0))
    return {
        'behind': path('M96 96L40 84Q52 118 94 116ZM168 94L222 82Q212 116 170 114Z', skin)
            + path('M96 60L70 12L112 36L131 6L150 36L190 12L168 60Z', robe)
            + line('M84 28L104 48M131 16V40M178 28L160 48', violet, 5),
        'body': path('M98 134L70 240L90 234L104 248L128 236L152 248L170 234L192 240L164 134Z', robe)
            + path('M100 136L74 236L90 231L106 244L118 140Z', dark(robe, .4), 0)
            + line('M104 150Q131 178 160 150', '#D9A94E', 5)
            + ''.join(oval(x, y, 5, 6, BONE, 3) for x, y in ((112, 162), (131, 170), (150, 162))),
        'head': path('M82 74C86 46 110 36 131 36C154 36 178 46 180 74L172 118Q156 146 132 148Q106 146 92 118Z', '#8A4E32')
            + path('M96 78C100 60 116 54 133 54C152 54 166 60 170 76L164 108Q150 130 133 132Q114 130 104 110Z', BONE)
            + oval(120, 88, 12, 13, OUTLINE, 0) + oval(151, 87, 12, 13, OUTLINE, 0) + oval(121, 89, 6, 7, violet, 0)
            + oval(151, 88, 6, 7, violet, 0) + line('M136 76V104M122 116Q136 108 150 116', '#8A4E32', 5)
            + line('M90 84L96 112M174 82L168 112M112 44L118 52M152 44L146 52', violet, 5)
            + path('M108 138L96 116L118 130ZM158 136L170 112L148 128Z', CREAM, 4),
        'front': arm('M104 152Q78 174 76 188', robe, 76, 192, skin, 17) + moving('Weapon', limb('M215 242V44', '#6B4A3A', 8)
            + limb('M188 58Q214 34 242 58', '#6B4A3A', 7) + bell(192, 82) + bell(241, 82) + bell(226, 104)
            + glow(215, 36, 26, violet) + oval(215, 36, 11, 11, violet), (215, 170))
            + arm('M160 152Q188 170 210 168', robe, 215, 170, skin, 17),
    }


@unit('#7fa3c4', (0, -2, .84), (49, 30, 241))
def Frostwight():
    plate, ice = '#6C8FB4', '#E6F8FF'
    return {
        'back': path('M92 142C62 172 54 210 48 236L66 226L78 240L96 228L116 236L150 150Z', '#3E5478'),
        'behind': path('M84 76L70 30L96 48L104 12L122 40L136 -2L150 40L168 14L172 50L194 34L178 78Z', ice) + path('M88 70L78 40L96 54L106 22L112 60ZM136 8L128 52H140Z', '#A9D3EC', 0),
        'body': legs('#47648A', '#3E5478', 108, 154) + torso(plate, 48)
            + path('M110 170L131 210L152 170L131 160Z', '#47648A') + oval(90, 154, 23, 20, plate)
            + oval(172, 154, 22, 19, plate)
            + path('M74 146L82 122L92 140L102 124L106 146ZM158 146L164 124L174 140L184 122L188 146Z', ice)
            + path('M82 198H180V210Q130 220 82 210Z', '#3E5478'),
        'head': path('M84 92C82 56 104 38 131 38C160 38 180 56 178 92L170 118H94Z', plate)
            + path('M87 92C86 64 100 48 118 42C104 64 102 96 108 116H96Z', '#47648A', 0)
            + path('M96 84H174V106H96Z', '#12182E', 0) + glow(140, 95, 36, '#fff', .5)
            + glowing_eyes('#FFFFFF', (122, 95), (156, 94), 10) + path('M126 36H140V84H126Z', ice)
            + path('M94 112H172L176 132L164 128L162 160L150 142L140 178L128 146L116 164L110 134L92 134Z', ice)
            + path('M97 115H118L114 150L111 131L97 131Z', '#A9D3EC', 0),
        'front': arm('M90 160Q72 176 74 190', plate, 74, 194, '#3E5478', 18)
            + held(206, 178, path('M-11 -14L-14 -62L-6 -84L-10 -104L2 -140L12 -100L9 -78L15 -56L11 -14Z', ice)
                + path('M-8 -16L-11 -62L-3 -84L-7 -104L2 -132L0 -16Z', '#A9D3EC', 0)
                + path('M-26 -18H26V-6H-26Z', '#47648A') + limb('M0 -4V20', '#3E5478', 7), 10)
            + arm('M170 160Q194 170 204 178', plate, 206, 182, '#3E5478', 18),
    }


@unit('#b0652e', (0, 0, .74), (19, 11, 243))
def Ironhoof():
    rust, iron, steam = '#8E5642', '#6B7088', '#F4F8FF'
    return {
        'behind': path('M98 78C56 86 26 60 24 18C44 44 76 48 108 54Z', iron)
            + path('M164 76C206 84 236 58 238 16C218 42 186 46 156 54Z', iron)
            + line('M34 36Q54 62 84 66M228 34Q208 60 178 64', '#A9B4D6', 5),
        'body': limb_pair('M104 196Q92 216 100 228M160 196Q172 216 164 228', rust, 24,
                    shapes_of('M82 246V230H120L124 246ZM146 246L150 230H184L188 246Z', iron)) + torso(rust, 62, 138, 202)
            + path('M72 190H190L186 214L160 208L131 222L102 208L76 214Z', '#3F3444')
            + limb('M82 152L176 196M180 152L86 196', iron, 7) + oval(131, 174, 14, 14, iron)
            + oval(131, 174, 5, 5, steam, 0),
        'head': path('M92 84C88 56 106 42 132 42C158 42 176 56 172 84L176 118Q170 146 136 148Q102 146 96 118Z', iron)
            + path('M95 84C92 62 104 50 118 46C106 74 106 120 124 146Q104 142 99 118Z', dark(iron, .35), 0)
            + path('M126 44H142V110H126Z', '#A9B4D6') + line('M104 84H120M148 84H166', '#3A3F58', 6)
            + ''.join(oval(x, y, 3.5, 3.5, '#C9D2E8', 0) for x, y in ((106, 66), (160, 66), (108, 106), (162, 106)))
            + path('M108 118H164L158 138H114Z', '#1B1E33', 4) + line('M122 122V134M136 122V134M150 122V134', iron, 5) + line('M122 138C122 162 150 162 150 138', OUTLINE, 13) + line('M122 138C122 162 150 162 150 138', '#FFC145', 6),
        'front': moving('Head', oval(186, 138, 13, 10, steam, 0, .85) + oval(206, 132, 16, 13, steam, 0, .7)
            + oval(228, 122, 13, 11, steam, 0, .5) + oval(84, 140, 11, 9, steam, 0, .7))
            + limb_pair('M72 166Q44 186 48 206M190 166Q218 186 214 206', rust, 28,
                   shapes_of('M28 206H70L66 232H34ZM192 206H234L228 232H198Z', iron), ('ArmBack', 'ArmFront')),
    }


@unit('#2f7a58', (6, 4, .98), (21, 16, 238))
def Gravecaller():
    cloak, green, bone = '#54405E', '#4FF08A', '#DDD2B4'
    return {
        'back': held(62, 170, limb('M0 66V-76', '#8A5A36', 8)
                + path('M-24 -84H24V-112Q20 -144 0 -150Q-20 -144 -24 -112Z', STEEL)
                + line('M0 -140V-94', dark(STEEL, .3), 4) + path('M-14 62H14V72H-14Z', '#8A5A36'), -6, joint='WeaponBack'),
        'body': path('M98 136L72 246H194L164 136Z', cloak) + path('M100 138L76 243H104L118 142Z', dark(cloak, .45), 0)
            + line('M131 160V244M150 156L164 242', dark(cloak, .4), 4),
        'head': path('M78 126C56 70 88 24 136 24C184 24 204 66 184 122C180 140 160 152 132 152C104 152 84 142 78 126Z', cloak)
            + path('M98 100C98 70 116 58 140 58C166 58 180 74 178 100C176 128 160 140 140 140C114 140 98 126 98 100Z', '#14162B', 4)
            + place(28, 18, skull(bone, green), 0, .84),
        'front': arm('M104 156Q78 168 68 176', cloak, 64, 180, bone, 17)
            + arm('M158 156Q188 160 204 150', cloak, 206, 146, bone, 17) + moving('Weapon', line('M206 148V168', OUTLINE, 5)
            + glow(206, 200, 46, green) + path('M186 176H226L234 222H178Z', green)
            + path('M192 182H220L226 216H186Z', '#D8FFE4', 0) + path('M184 176L206 160L228 176Z', '#59618C')
            + path('M174 234V220H238V234Z', '#59618C') + line('M206 178V220', '#59618C', 5)
            + oval(198, 200, 4, 6, '#14162B', 0) + oval(214, 200, 4, 6, '#14162B', 0), (206, 146)),
    }


@unit('#5f7fae', (0, 10, .92), (42, 39, 233))
def Gravekin():
    crack = line('M118 47L128 60L120 68L130 78', OUTLINE, 4) + path('M150 46L172 62L166 72L156 64Z', '#8FF0FF', 4)
    return servant('#56648F', '#8FF0FF', crack, '#3A4170', '#39446E')


@unit('#3f5f86', (2, -14, .92), (17, 25, 256))
def Crusher():
    skin, red = '#B5754A', '#FFE14A'
    return {
        'body': legs('#5B4358', skin, 104, 162, 200)
            + path('M52 210C44 140 74 100 130 100C188 100 218 140 208 210Q130 230 52 210Z', skin)
            + path('M56 208C50 146 74 112 108 104C84 140 80 180 92 216Q70 214 56 208Z', dark(skin, .35), 0)
            + path('M52 194Q130 214 208 194L204 226L176 218L158 234L130 220L104 234L84 218L58 226Z', '#5B4358')
            + line('M116 160Q130 168 146 160', dark(skin, .5), 5),
        'head': path('M88 72C88 42 108 30 131 30C156 30 176 42 176 72C186 96 176 122 132 122C88 122 78 96 88 72Z', skin)
            + path('M91 72C91 50 102 38 116 34C104 56 104 96 118 119C90 116 82 94 91 72Z', dark(skin, .3), 0)
            + path('M82 66L112 70L136 76L180 64L176 46Q130 16 88 48Z', '#59618C') + oval(98, 58, 4, 4, STEEL, 0) + oval(132, 62, 4, 4, STEEL, 0) + oval(166, 57, 4, 4, STEEL, 0)
            + glowing_eyes(red, (118, 78), (154, 77), 11)
            + path('M104 98Q134 92 166 98Q162 114 134 114Q108 114 104 98Z', OUTLINE, 0)
            + path('M100 110L104 78L118 108ZM152 108L166 78L172 108Z', CREAM),
        'front': moving('ArmBack', limb('M70 140Q36 160 40 204', skin, 30) + oval(42, 214, 20, 18, skin), (70, 140))
            + moving('ArmFront', limb('M190 140Q214 150 204 176', skin, 28), (190, 140))
            + held(180, 194, path('M-56 -26H44V26H-56Z', '#8A5A36') + line('M-48 -10H36M-48 10H36', '#5E3A24', 4)
                + path('M-40 -30H-24V30H-40ZM4 -30H20V30H4Z', '#59618C')
                + path('M40 -34H56Q74 -16 74 0Q74 16 56 34H40Z', '#59618C') + oval(60, -6, 4, 5, red, 0)
                + line('M-14 -26L-4 26M-4 -26L-14 26', CREAM, 6), 0),
    }


@unit('#6b7386', (0, 2, .8), (0, 5, 256))
def Gargoyle():
    stone, lime = '#78809A', '#B8FF3E'
    wing = (path('M0 0C10 -60 40 -96 88 -112L84 -80L104 -66L92 -44L102 -20L82 -10L84 16L60 12L44 36L20 24Z', stone)
            + path('M16 -8C24 -52 48 -82 78 -98C62 -70 44 -40 44 10L28 20Z', dark(stone, .35), 0)
            + line('M14 0Q50 -40 84 -104M16 6Q56 -16 92 -22', dark(stone, .5), 4))
    return {
        'back': held(152, 146, wing, 0, .94, joint='WingFront') + held(108, 146, wing, 0, .94, True, 'WingBack')
            + moving('Tail', limb('M100 206Q60 236 46 208', stone, 13) + path('M34 214L42 186L60 204Z', stone), (100, 206)),
        'behind': path('M100 68C72 58 66 32 80 10C88 34 104 40 122 48Z', stone)
            + path('M160 66C188 56 182 40 186 28C176 36 162 40 144 46Z', stone),
        'body': limb_pair('M106 200Q86 214 96 232M158 200Q178 214 166 232', stone, 19,
                    shapes_of('M74 246L84 230H112L120 246ZM146 246L152 230H180L190 246Z', stone)) + torso(stone, 48, 138, 206)
            + line('M112 156L124 172L114 184L128 202M160 160L148 172', dark(stone, .6), 4)
            + path('M96 192L108 186L116 198L100 206Z', '#5E8A4A', 0),
        'head': path('M84 92C84 60 104 46 131 46C158 46 178 60 178 92L172 124Q156 142 132 142Q106 142 92 124Z', stone)
            + path('M87 92C87 66 100 54 116 49C102 76 104 116 124 139Q106 138 95 122Z', dark(stone, .35), 0)
            + path('M90 78L134 92L176 74L172 64L134 78L96 68Z', light(stone, .3)) + glow(140, 96, 36, lime, .5)
            + glowing_eyes(lime, (120, 96), (156, 95), 11)
            + path('M110 114Q138 122 166 112Q160 134 138 134Q118 132 110 114Z', OUTLINE, 0)
            + teeth([(120, 118), (154, 117)], 12, False) + teeth([(132, 132), (146, 132)], 9)
            + line('M152 48L146 60L156 68', dark(stone, .6), 4),
        'front': limb_pair('M88 158Q56 172 58 196M174 158Q206 172 206 192', stone, 20,
                      [teeth([(x - 12, y), (x, y + 6), (x + 12, y)], 15, False, light(stone, .4)) + oval(x, y - 12, 15, 13, stone)
                       for x, y in ((58, 212), (206, 208))], ('ArmBack', 'ArmFront')),
    }


@unit('#4a3f9a', (3, -22, 1.02), (7, 0, 253))
def Stormheart():
    cloud, yellow, bone = '#4A5FA6', '#FFE93A', '#C9CFE4'
    rib = lambda y, half, drop: f'M131 {y}C{131 - half} {y - 8} {131 - half - 10} {y + drop} {131 - half + 14} {y + drop + 14}M131 {y}C{131 + half} {y - 8} {131 + half + 10} {y + drop} {131 + half - 14} {y + drop + 14}'
    return {
        'behind': moving('Back', glow(131, 130, 122, '#6C8FFF', .5)
            + path('M52 150C20 146 16 104 46 96C36 60 76 36 104 52C118 20 168 24 174 56C210 46 232 84 212 110C240 126 228 168 196 168C196 200 150 214 128 196C100 216 58 196 52 150Z', cloud)
            + path('M56 148C28 142 24 110 50 100C44 70 72 48 98 56C70 80 66 160 104 200C78 198 60 178 56 148Z', dark(cloud, .4), 0)
            + line('M122 46Q144 30 162 48M190 66Q210 68 210 88', '#7C93D8', 6)),
        'body': glow(131, 130, 60, yellow) + path('M142 84L98 138H126L112 186L170 122H138Z', yellow)
            + path('M136 98L110 132H130Z', '#FFFBD0', 0),
        'head': moving('Body', limb('M131 100V214', bone, 11) + limb(rib(122, 68, 26), bone, 11)
            + limb(rib(160, 54, 22), bone, 11)) + place(39, -4, skull('#E4E8F6', yellow), 0, .72),
        'front': limb_pair('M40 130Q14 160 26 190M220 130Q246 160 234 190', bone, 9,
                      shapes_of('M12 186L20 222L28 200L40 220L42 186ZM218 186L222 220L234 200L242 222L248 186Z', bone), ('ArmBack', 'ArmFront'))
            + moving('Body', path('M112 210L98 232L112 230L104 248L132 224H118L126 210Z', yellow, 4)
            + path('M158 208L150 226L160 224L156 240L178 218H166L172 206Z', yellow, 4)),
    }


@unit('#3f7f96', (-36, 22, 1.5), (10, 0, 253))
def Nightrider():
    steed, plate, ice = '#38426A', '#5A6898', '#7FE3FF'
    return {
        'back': path('M98 96C58 104 30 140 16 180L38 172L40 194L62 176L120 150Z', '#24406E')
            + moving('Tail', limb('M60 178Q24 190 20 226', ice, 9), (60, 178))
            + limb_pair('M82 196Q70 214 82 232M160 196Q172 214 166 232', dark(steed, .4), 14, ('', ''), ('FarLegBack', 'FarLegFront')),
        'behind': moving('Rider', path('M112 44C104 30 112 20 108 4C124 12 128 20 132 8C142 22 152 28 144 46Z', ice)),
        'body': path('M52 176C50 148 90 142 120 150C146 152 164 140 176 128L200 160C188 196 160 204 130 200C96 208 56 204 52 176Z', steed)
            + limb_pair('M68 190Q54 214 62 230M144 192Q150 214 144 230', steed, 15,
                   shapes_of('M48 246L54 230H74L80 246ZM130 246L136 230H156L162 246Z', ice))
            + line('M57 172Q62 150 92 148', '#A9BCF0', 5) + line('M68 164Q92 156 116 166', '#5E6EA0', 5),
        'head': moving('Rider', path('M92 68Q126 44 160 68L158 132Q126 146 94 132Z', plate)
            + path('M95 70L97 130Q106 136 112 136L108 60Z', dark(plate, .4), 0)
            + path('M106 54Q128 42 148 54L144 64H110Z', ice) + oval(88, 78, 18, 16, plate)
            + oval(166, 78, 17, 15, plate) + line('M78 72Q84 66 94 68M158 70Q166 64 174 70', ice, 4)
            + limb('M122 136Q142 154 132 178', plate, 15) + path('M118 190L122 176H142L156 190Z', plate))
            + path('M168 148C164 120 176 96 196 84L200 66L212 82C230 92 244 112 248 130Q242 146 226 140L208 130L196 168Z', steed)
            + path('M168 140L152 132L166 122L156 108L172 106L166 90L184 92L186 76L200 84C180 100 172 120 176 144Z', ice)
            + path('M206 102L220 104L212 112Z', ice, 0) + oval(238, 130, 3, 3, ice, 0)
            + moving('Rider', limb('M90 86Q66 104 84 118', plate, 15)
            + path('M62 118C60 98 76 88 92 90C108 92 116 104 112 120L106 138H70Z', STEEL)
            + path('M70 110L92 114L110 108V118L92 122L70 118Z', '#12182E', 0) + oval(82, 115, 5, 4, '#FFFFFF', 0)
            + oval(101, 114, 5, 4, '#FFFFFF', 0) + path('M86 90C78 74 86 64 98 62C94 72 100 80 98 92Z', ice)),
        'front': moving('Rider', limb('M168 84Q186 100 178 118', plate, 14) + oval(176, 122, 9, 9, '#2A2D42')),
    }


@unit('#7a7078', (38, 6, .66), (7, 0, 253))
def Ashwyrm():
    ash, glowing = '#6E6674', '#FF8A35'
    cracks = 'M70 186L88 176L84 198L104 206M124 196L138 212L156 204M40 150L58 146L62 164M150 150L138 166L150 178M116 148L104 158'
    return {
        'back': moving('Tail', path('M66 214C20 216 4 176 16 132C22 104 40 92 52 78L60 104C44 122 40 160 66 172Z', ash)
            + path('M40 92L46 50L66 92Z', ash) + line('M24 150L38 142M28 180L44 172', glowing, 5), (66, 200)),
        'behind': path('M92 86L58 66L82 108L52 108L84 132L62 142L96 156Z', '#4A4454')
            + path('M112 54C84 42 72 22 76 6C96 20 120 22 138 36Z', '#4A4454')
            + path('M150 34C144 22 148 12 158 6C162 20 174 24 182 40Z', '#4A4454'),
        'body': path('M40 246C16 216 44 168 92 160C84 128 90 100 108 88L176 120C168 140 172 150 184 166C210 182 216 216 200 246Z', ash)
            + path('M44 243C24 216 50 176 98 164C90 132 94 108 108 94C108 140 104 210 116 246Z', dark(ash, .4), 0)
            + path('M146 130Q132 170 150 244H186Q204 200 170 160Z', '#8E8494', 0)
            + line('M142 150L166 148M142 172L178 170M142 194L188 192M144 216L190 214', '#5A5262', 5)
            + line(cracks, '#8E2F1E', 9) + line(cracks, glowing, 5),
        'head': path('M88 76C88 44 116 28 146 30C174 32 188 46 196 60C222 64 246 78 248 98Q246 116 222 118L198 132Q156 148 118 126C98 114 88 96 88 76Z', ash)
            + path('M91 76C91 52 108 38 126 33C110 60 116 108 150 133Q132 132 120 123C100 112 91 94 91 76Z', dark(ash, .4), 0)
            + path('M152 102Q200 112 242 98L222 114L196 126Q168 130 152 102Z', '#FFB13A', 0)
            + path('M166 112Q196 116 222 108L196 120Q178 122 166 112Z', '#FFF0B0', 0)
            + teeth([(166, 106), (182, 109), (198, 109), (214, 107), (230, 103)], 11, False)
            + teeth([(186, 126), (204, 122)], 11) + glow(162, 72, 30, glowing)
            + glowing_eyes('#FFC145', (144, 74), (178, 70), 12) + oval(232, 82, 4, 4, glowing, 0)
            + line('M106 66L118 76L112 92M128 44L136 56', glowing, 5),
        'front': limb_pair('M178 182Q218 186 220 214M66 200Q48 212 52 226', ash, 24,
                      (path('M196 246Q194 216 218 212Q244 216 244 246Z', ash) + teeth([(206, 240), (220, 242), (234, 240)], 14)
                       + line('M206 222L214 230', glowing, 5),
                       path('M28 246Q28 220 50 218Q76 222 76 246Z', ash) + teeth([(38, 240), (52, 242), (66, 240)], 14)
                       + line('M44 228L54 234', glowing, 5)), ('ArmFront', 'ArmBack')),
    }


@unit('#2b2d45', (-2, 30, .52), (0, 0, 256))
def Eclipse():
    black, ring = '#10111F', '#F4F7FF'
    hand = (limb('M0 0Q20 -4 34 -2', '#3A3D5E', 11)
            + path('M30 -12C44 -18 52 -16 50 -10L62 -12L52 -4L66 0L52 4L60 12L48 10C46 18 36 16 30 10Z', '#3A3D5E'))
    corona = ''.join(place(128, 120, path('M-11 -76L0 -104L11 -76Z' if turn % 40 else 'M-13 -76L0 -116L13 -76Z', ring, 0, .55), turn) for turn in range(0, 360, 20))
    return {
        'behind': moving('Back', glow(128, 120, 128, '#C9D2FF', .75) + corona, (128, 120)),
        'body': ''.join(held(128 + x, 120 + y, hand, turn, .88, joint='ArmFront' if x > 0 else 'ArmBack') for x, y, turn in ((62, 40, 34), (70, 6, 0), (60, -36, -34), (-62, 40, 146), (-70, 6, 180), (-60, -36, -146), (30, 66, 66), (-30, 66, 114))),
        'head': f'<circle cx="128" cy="120" r="76" fill="{black}" stroke="{ring}" stroke-width="8"/>\n'
            + path('M70 92Q100 58 150 62Q100 72 82 110Z', '#2B2E4C', 0)
            + path('M88 54L80 14L106 34L128 5L150 34L176 14L168 54Q128 38 88 54Z', '#D8314A')
            + path('M90 56Q128 40 166 56L168 46Q128 30 88 46Z', '#FFD27A', 4) + oval(128, 26, 6, 8, ring, 3)
            + path('M84 120Q128 84 172 120Q128 156 84 120Z', ring) + oval(130, 120, 20, 20, '#D8314A', 4)
            + oval(132, 120, 7, 15, black, 0) + oval(138, 112, 4, 4, '#fff', 0),
        'front': moving('Body', path('M112 206L128 250L144 206Q128 214 112 206Z', '#3A3D5E')),
    }


def nest(name, colour, shell, shine, crown):
    """Registers the drawing of a nest: a heap of things from its land, with a glowing maw."""
    def draw():
        tooth = lambda x, y, turn, size=1: place(x, y, path('M-15 10L0 -52L15 10Z', light(shell, .18)) + path('M-15 10L0 -52L-2 12Z', dark(shell, .3), 0), turn, size)
        root = lambda d, width: limb(d, dark(shell, .2), width)
        return {
            'behind': moving('Flame', glow(128, 150, 124, shine, .55)),
            'body': ''.join(tooth(*each) for each in crown)
                + path('M16 246C4 204 28 158 60 140C70 104 98 86 130 86C164 86 190 106 198 140C230 158 252 204 240 246Z', shell)
                + path('M20 243C10 204 32 162 64 144C74 108 96 92 116 90C92 116 84 200 96 246Z', dark(shell, .35), 0)
                + line('M176 112Q196 132 198 156M206 160Q226 182 228 208M150 98Q166 102 176 112', light(shell, .3), 5),
            'head': path('M70 232C66 186 92 152 130 152C168 152 192 186 188 232Q130 250 70 232Z', OUTLINE)
                + moving('Flame', path('M84 228C82 192 102 168 130 168C158 168 176 192 174 228Q130 242 84 228Z', dark(shine, .45), 0)
                         + path('M98 226C98 200 110 184 130 184C150 184 162 200 160 226Q130 236 98 226Z', shine, 0)
                         + path('M114 224C114 208 120 200 130 200C140 200 146 208 144 224Q130 230 114 224Z', '#FFFFFF', 0, .8), (130, 232))
                + moving('Body', ''.join(path(f'M{x - 9} {y}L{x} {y + 24}L{x + 9} {y}Z', BONE, 4) for x, y in ((96, 172), (118, 157), (142, 157), (164, 172)))),
            'front': moving('Body', root('M24 244Q52 218 84 240', 13) + root('M236 244Q208 216 178 240', 13) + root('M60 246Q98 232 128 246', 10)
                + ''.join(oval(x, y, r, r + 2, OUTLINE) + oval(x, y, r - 5, r - 3, shine, 0) for x, y, r in ((58, 190, 12), (204, 186, 13), (94, 122, 9), (166, 124, 10)))),
        }
    draw.__name__ = name
    unit(colour, (-2, 44, .52), (10, 30, 246))(draw)


nest('NestRotwood', '#4a5a3c', '#56603F', '#9CF06A', ((62, 146, -38), (98, 96, -14, 1.2), (134, 88, 6, 1.35), (168, 102, 24, 1.1), (200, 146, 44)))
nest('NestBone', '#7c7a70', '#8C8878', '#6AF0C8', ((52, 156, -52, 1.1), (84, 108, -26, 1.3), (128, 88, 0, 1.5), (172, 108, 26, 1.3), (206, 156, 52, 1.1)))
nest('NestFrost', '#5f86a8', '#5C82AA', '#C8F4FF', ((58, 150, -30, 1.5), (96, 96, -10, 1.7), (140, 88, 8, 1.3), (172, 106, 22, 1.6), (204, 152, 36, 1.2)))
nest('NestAsh', '#7a4436', '#5C444A', '#FF8A35', ((66, 140, -44, 1.2), (112, 90, -18, 1.1), (152, 90, 18, 1.1), (194, 140, 44, 1.2)))
nest('NestEclipse', '#3a2c50', '#3A3350', '#F0485E', ((48, 166, -64, 1.2), (74, 120, -40, 1.4), (106, 92, -16, 1.5), (152, 92, 16, 1.5), (186, 120, 40, 1.4), (212, 166, 64, 1.2)))
