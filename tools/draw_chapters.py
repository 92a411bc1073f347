#!/usr/bin/env python3
"""Writes the ten battlefields. Each is a ground seen from above at a slant: calm and free in the middle, scenery
without outlines along both sides, its landmark at the top and the city's warm light at the bottom.
"""
import random
import sys

from drawing.parts import EMBER, dark, fade, flame, glow, light, line, mix, oval, path, place, write

WIDTH, HEIGHT = 1080, 1920
chapters = {}


def chapter(top, bottom, road):
    """Registers a battlefield: the ground's colour far away and near, and the colour of the trodden middle."""
    def register(draw):
        chapters[draw.__name__] = (draw, top, bottom, road)
        return draw
    return register


def blots(chance, count, colour, opacity, left=0, right=WIDTH, top=280, bottom=1900, size=(50, 150)):
    """Flat irregular patches that lie on the ground."""
    d = ''
    for _ in range(count):
        x, y, wide = chance.randint(left, right), chance.randint(top, bottom), chance.randint(*size)
        high = wide // 3
        d += f'M{x - wide} {y}q{wide // 3} {-high} {wide} {-high}t{wide} {high}q{-wide // 3} {high} {-wide} {high}t{-wide} {-high}z'
    return path(d, colour, 0, opacity)


def worn(chance, far, near, colour):
    """The trodden strip from the top to the city, its half width growing from far to near, with uneven edges."""
    left, right = [], []
    for y in range(300, 2100, 150):
        half = far + (near - far) * (y - 300) // 1620
        left.append(f'{540 - half + chance.randint(-30, 30)} {y}')
        right.insert(0, f'{540 + half + chance.randint(-30, 30)} {y}')
    smooth = lambda points: ''.join(f'S{mixed(a, b)} {b}' for a, b in zip(points, points[1:]))
    return path(f'M{left[0]}{smooth(left)}L{right[0]}{smooth(right)}Z', colour, 0, .32)


def mixed(first, second):
    """The control point that lets a curve arrive downwards or upwards at the second point."""
    (_, y), (x, end) = first.split(), second.split()
    return f'{x} {(int(y) + int(end)) // 2}'


def along_the_sides(chance, things, step=150, top=330, bottom=1830, reach=130):
    """Places things down both sides, the nearer ones larger and in front."""
    drawn = ''
    for y in range(top, bottom, step):
        for side in (0, 1):
            x = chance.randint(10, reach)
            at = y + chance.randint(-40, 40)
            size = .8 + at / HEIGHT * .6
            drawn += place(WIDTH - x if side else x, at, chance.choice(things)(chance), 0, round(size, 2), bool(side))
    return drawn


def shadow(half):
    return oval(0, 0, half, half // 4, '#000', 0, .28)


def stones(chance, colour):
    return (shadow(70) + path('M-62 0L-56 -40L-20 -58L14 -44L20 0Z', colour, 0)
            + path('M-56 -40L-20 -58L14 -44L-24 -30Z', light(colour, .18), 0)
            + path('M18 4L24 -22L52 -30L66 4Z', dark(colour, .2), 0))


def bush(colour):
    return lambda chance: (shadow(56)
            + path('M-56 0C-66 -30 -34 -50 -22 -40C-14 -66 30 -62 30 -38C58 -44 66 -10 54 0Z', colour, 0)
            + path('M-46 -14C-40 -34 -24 -34 -18 -28C-10 -50 14 -48 20 -36C4 -36 -26 -20 -46 -14Z', light(colour, .15), 0))


def grass(colour, lean=0):
    return lambda chance: shadow(36) + path(''.join(
        f'M{x - 5} 0Q{x + lean // 2} {-high // 2} {x + lean} {-high}Q{x + lean // 2 + 6} {-high // 2} {x + 7} 0Z'
        for x, high in ((-28, 44), (-14, 70), (0, 84), (14, 64), (28, 40))), colour, 0)


@chapter('#2C3049', '#4A4458', '#5A5266')
def OuterWall(chance):
    stone = '#5C6076'

    def torch(chance):
        return (shadow(26) + path('M-7 0L-5 -96H5L7 0Z', '#3A2A34', 0)
                + path('M-18 -110H18L11 -90H-11Z', '#8A5A36', 0) + glow(0, -130, 80, EMBER, .5)
                + flame(0, -108, .8, outline=0))

    def ruin(chance):
        return (shadow(110) + path('M-100 0V-120H-70V-96H-40V-130H-6V-84L20 -76V-40L60 -30V0Z', stone, 0)
                + path('M-100 -120H-70V-110H-100ZM-40 -130H-6V-120H-40Z', light(stone, .25), 0)
                + line('M-90 -60H-50M-40 -34H0M-84 -20H-50', dark(stone, .35), 6))
    gate = ''.join(f'M{x} 300V150h36v28h30v-28h36v28h30v-28h36V300z' for x in (-20, 150, 762, 932))
    slabs = ''.join(f'M{x} {y}h{w}l8 34h-{w}z' for y in range(380, 1900, 118) for x, w in [(chance.randint(230, 760), chance.randint(60, 120))])
    return (path(gate, stone, 0)
            + path('M318 300V210L350 236L372 300ZM762 300V220L730 250L712 300Z', dark(stone, .2), 0)
            + path(slabs, '#FFF', 0, .05) + along_the_sides(chance, (torch, ruin, stones_of(stone), ruin)))


def stones_of(colour):
    return lambda chance: stones(chance, colour)


@chapter('#3A3550', '#665850', '#7C6C5C')
def WitheredFields(chance):
    straw = '#A08A52'

    def wheat(chance):
        ears = ''.join(oval(x, y, 7, 16, light(straw, .2), 0)
                       for x, y in ((-53, -78), (-27, -102), (5, -94), (32, -106), (56, -80)))
        return shadow(60) + line('M-44 0L-52 -70M-22 0L-26 -92M0 0L4 -84M22 0L30 -96M44 0L54 -72', straw, 6) + ears

    def scarecrow(chance):
        return (shadow(40) + path('M-5 0V-150H5V0ZM-62 -104H62V-94H-62Z', '#4A382E', 0)
                + path('M-40 -112H40L32 -36L14 -46L0 -30L-16 -46L-34 -34Z', '#5A4E6E', 0)
                + oval(0, -136, 22, 24, '#B89C62', 0)
                + path('M-44 -146Q0 -164 44 -146L20 -152L10 -186L-14 -182L-20 -152Z', '#4A382E', 0))
    rows = ''.join(f'M{x} {y}q60 -16 120 0t120 0' for y in range(330, 1880, 90) for x in (chance.randint(-80, 0), chance.randint(850, 900)))
    far = ''.join(f'M{x} 290q4 -60 {chance.randint(-8, 12)} -{chance.randint(70, 120)}l9 4q-2 60 8 116z' for x in range(0, WIDTH, 21))
    return (path(far, dark(straw, .45), 0) + line(rows, '#000', 10, .12)
            + along_the_sides(chance, (wheat, wheat, scarecrow, wheat), 140))


@chapter('#1E3029', '#3C5346', '#587058')
def Wolfwood(chance):
    def trunk(chance):
        eyes = path('M-10 -150L-2 -146L-9 -143ZM14 -151L6 -146L13 -143Z', '#F4FBE0', 0) if chance.random() < .45 else ''
        return (shadow(80)
                + path('M-70 6Q-30 -14 -26 -90L-34 -300H36L26 -90Q34 -12 78 6Q30 4 12 -10Q-20 8 -70 6Z', '#0C1411', 0)
                + path('M26 -200L92 -262L98 -250L28 -176ZM-28 -160L-86 -206L-80 -214L-30 -186Z', '#0C1411', 0)
                + path('M16 -300H36L26 -90Q30 -40 48 -10Q18 -40 14 -90Z', '#24342C', 0) + eyes)
    far = ''.join(f'M{x} 300V{chance.randint(0, 60)}h{w}V300z' for x in range(0, WIDTH, 58) for w in [chance.randint(14, 34)])
    moon = (oval(540, 620, 250, 70, '#E8F4E0', 0, .07) + oval(470, 1140, 210, 56, '#E8F4E0', 0, .06)
            + oval(600, 1540, 260, 66, '#E8F4E0', 0, .05))
    return (path(far, '#0E1814', 0) + moon
            + along_the_sides(chance, (trunk, bush('#1E3026'), trunk, grass('#4A6248')), 145, reach=110))


@chapter('#173238', '#28474A', '#4A5A4C')
def DrownedBell(chance):
    def reeds(chance):
        return (oval(0, 0, 62, 14, '#7FB8B0', 0, .18)
                + line('M-30 0L-36 -80M-10 0V-110M12 0L18 -92M32 0L42 -66', '#3F5E46', 6)
                + path('M-42 -80h11v-34h-11zM-6 -110h11v-34h-11zM13 -92h11v-32h-11z', '#8A6A3A', 0))

    def lilies(chance):
        return (oval(-20, 0, 44, 15, '#3E6E58', 0) + path('M-20 0L20 -10L24 4Z', '#1C3A40', 0)
                + oval(44, 18, 26, 9, '#4A7A60', 0) + oval(-24, -8, 9, 7, '#D9B0C0', 0))
    water = path('M0 300H200Q260 460 190 640T230 1000T180 1380T240 1700T200 1920H0ZM1080 300H880Q820 500 900 700T850 1080T910 1420T840 1720T880 1920H1080Z', '#12303A', 0, .85)
    shore = line('M200 300Q260 460 190 640T230 1000T180 1380T240 1700T200 1920M880 300Q820 500 900 700T850 1080T910 1420T840 1720T880 1920', '#8FC4B8', 6, .22)
    tower = (path('M700 330V90L740 40L790 0H900L930 60V330Z', '#3E5458', 0)
            + path('M700 330V90L740 40L752 330Z', '#2C4044', 0)
            + path('M760 240V130A50 50 0 0 1 860 130V240Z', '#0F2228', 0)
            + path('M812 110C842 110 842 150 846 176L856 194H768L778 176C782 150 782 110 812 110Z', '#C99A3E', 0)
            + oval(812, 200, 11, 10, '#8A6420', 0) + oval(815, 332, 170, 26, '#12303A', 0))
    return water + shore + tower + along_the_sides(chance, (reeds, lilies, reeds), 125, 420)


@chapter('#2C2732', '#4C4046', '#645458')
def CinderVale(chance):
    def crack(chance):
        d = 'M-100 10L-50 -6L-24 14L20 -8L48 6L96 -14M-24 14L-10 40L26 48M20 -8L30 -34'
        return glow(0, 0, 110, '#FF6A2A', .35) + line(d, '#B83A1E', 13) + line(d, '#FFB04A', 5)

    def burnt(chance):
        return (shadow(50)
                + path('M-16 0L-10 -90L-52 -140L-46 -146L-6 -112L0 -190L10 -190L10 -110L44 -150L50 -142L14 -84L20 0Z', '#15121A', 0)
                + line('M6 -20L8 -70', '#E0582A', 5))
    flakes = ''.join(f'M{chance.randint(0, 1076)} {chance.randint(300, 1900)}h{s}v{s}h-{s}z' for s in [chance.choice((4, 5, 7)) for _ in range(70)])
    far = (path('M0 300L120 130L210 210L330 60L460 240L560 180L690 290L800 120L900 200L1000 70L1080 180V300Z', '#1A1720', 0)
            + line('M330 64L350 130L330 180L352 240M1000 76L980 140L1004 200', '#FF7A30', 8))
    return (far + path(flakes, '#D8CCD0', 0, .3)
            + along_the_sides(chance, (crack, burnt, stones_of('#3E3640'), crack), 150))


@chapter('#3C5878', '#5A7490', '#7C96AE')
def FrostPass(chance):
    ice = '#A9D3EC'

    def wall(chance):
        return (shadow(110) + path('M-130 10L-120 -170L-70 -240L-40 -130L0 -200L40 -80L90 -20L110 10Z', '#7FB0D2', 0)
                + path('M-70 -240L-40 -130L-50 10H-10L0 -200L-30 -110ZM40 -80L30 10H110L90 -20Z', ice, 0)
                + line('M-110 -150L-100 -20', '#DDF2FF', 6, .6))

    def banner(chance):
        return (shadow(30) + path('M-5 0V-200H5V0Z', '#4A5A74', 0)
                + path('M5 -194H78L66 -164L82 -130L64 -100L72 -70L5 -80Z', '#5A6E96', 0)
                + path('M30 -150L44 -166L56 -150L44 -112Z', ice, 0)
                + path('M10 -80L16 -50L22 -79L30 -56L38 -75Z', '#DDF2FF', 0))
    far = (path('M0 300V40L90 0H250L330 170L380 300ZM1080 300V60L960 0H830L740 150L700 300Z', '#6C94B8', 0)
            + path('M90 0H250L330 170L230 120L180 300L120 160ZM960 0H830L740 150L850 110L900 300L980 170Z', '#8FBAD8', 0))
    return (far + blots(chance, 9, '#F2FAFF', .16, 200, 880)
            + along_the_sides(chance, (wall, banner, wall, stones_of('#8CA8C2')), 165, reach=90))


@chapter('#5C6A70', '#8A8E84', '#A8A898')
def SaltTombs(chance):
    bone, teal = '#B2B2A2', '#4C8482'

    def head(chance):
        return (shadow(96) + path('M-84 0L-70 -96Q-52 -150 0 -150T70 -96L84 0Z', teal, 0)
                + line('M-66 -84L-78 -6M66 -84L78 -6M-40 -134L-46 -104M40 -134L46 -104', light(teal, .35), 8)
                + path('M-46 0V-74Q-46 -118 0 -118T46 -74V0Z', bone, 0)
                + path('M-46 0V-74Q-46 -114 -8 -118Q-26 -60 -24 0Z', '#8A8C82', 0)
                + line('M-30 -66Q-18 -76 -8 -66M12 -66Q22 -76 34 -66M2 -66L-4 -36H8M-12 -18H16', '#5E665F', 6))

    def column(chance):
        return (shadow(60) + path('M-26 0V-150L-10 -162L8 -146L26 -156V0Z', bone, 0)
                + path('M-26 0V-150L-12 -160V0Z', '#8A8C82', 0)
                + path('M-36 0V-16H36V0ZM-28 -70H28V-60H-28Z', teal, 0))

    def crystals(chance):
        return (shadow(50)
                + path('M-44 0L-36 -54L-18 -66L-8 0ZM-14 0L-4 -92L14 -100L24 0ZM22 0L36 -48L50 -40L48 0Z', '#CBD8D4', 0)
                + path('M-44 0L-36 -54L-28 0ZM-14 0L-4 -92L4 0Z', '#96B0AC', 0))
    dunes = line(''.join(f'M{chance.randint(180, 420)} {y}q120 -34 240 0t240 0' for y in range(380, 1860, 110)), '#FFF', 7, .12)
    far = (path('M0 300Q160 160 330 230T640 210T900 170T1080 240V300Z', '#7C8884', 0)
            + path('M470 300V120L540 40L610 120V300Z', bone, 0) + path('M470 300V120L540 40V300Z', '#8A8C82', 0)
            + path('M516 300V210A24 24 0 0 1 564 210V300Z', '#2F4A50', 0))
    return far + dunes + along_the_sides(chance, (head, crystals, column, crystals), 160)


@chapter('#262A54', '#3E3F66', '#4E4E74')
def StormSteppe(chance):
    def rod(chance):
        return (shadow(34) + path('M-8 0L-3 -220H3L8 0Z', '#8E97BF', 0) + path('M-24 0L0 -44L24 0Z', '#59618C', 0)
                + oval(0, -222, 10, 10, '#D9B54A', 0) + glow(0, -222, 60, '#FFE93A', .5)
                + path('M6 -226L44 -262L36 -240L62 -246L22 -214L30 -230Z', '#FFE93A', 0))
    far = (path('M0 300Q270 200 540 250T1080 210V300Z', '#1E2146', 0)
            + path('M180 0L150 90H184L140 210L230 70H190L220 0ZM860 0L884 80H856L900 180L830 66H858L830 0Z', '#FFE93A', 0, .55))
    wind = line(''.join(f'M{chance.randint(200, 500)} {y}q90 -26 180 0t190 -8' for y in range(420, 1860, 170)), '#C9D2FF', 5, .12)
    tufts = (grass('#6A6A94', 46), grass('#8A8458', 54), rod, grass('#6A6A94', 50))
    return far + wind + along_the_sides(chance, tufts, 110)


@chapter('#22322F', '#42524D', '#5C6C68')
def GraveCity(chance):
    stone, green = '#55635F', '#6BFFA0'

    def grave(chance):
        return (shadow(50) + path('M-40 0V-76Q-40 -112 0 -112T40 -76V0Z', stone, 0)
                + path('M-40 0V-76Q-40 -112 -6 -112Q-24 -100 -24 -76V0Z', dark(stone, .35), 0)
                + line('M0 -86V-44M-14 -72H14', dark(stone, .5), 7) + path('M-50 4V-12H50V4Z', light(stone, .12), 0))

    def tomb(chance):
        return (shadow(110) + path('M-90 0V-110H90V0Z', stone, 0)
                + path('M-106 -106L0 -170L106 -106Z', light(stone, .14), 0)
                + path('M-26 0V-56A26 26 0 0 1 26 -56V0Z', '#0E1614', 0)
                + path('M-74 0V-104H-58V0ZM58 0V-104H74V0Z', dark(stone, .3), 0))

    def lamp(chance):
        return (shadow(26) + path('M-5 0V-140H5V0Z', '#1A2422', 0) + glow(0, -158, 76, green, .5)
                + path('M-15 -142L-20 -176H20L15 -142Z', green, 0) + path('M-24 -174L0 -196L24 -174Z', '#1A2422', 0))
    far = ''.join(f'M{x} 300V{y}l{w // 2} -{w // 2}l{w // 2} {w // 2}V300z' for x in range(-10, WIDTH, 92) for y, w in [(chance.randint(110, 210), chance.choice((80, 96)))])
    return (path(far, '#16211F', 0)
            + path(''.join(f'M{chance.randint(0, 1060)} {chance.randint(200, 280)}h9v14h-9z' for _ in range(24)), green, 0, .7)
            + along_the_sides(chance, (grave, tomb, lamp, grave), 140))


@chapter('#1C1728', '#4C2C3A', '#6A4450')
def EclipseGate(chance):
    def pillar(chance):
        return (shadow(56) + path('M-34 0L-24 -250L0 -290L24 -250L34 0Z', '#1A1622', 0)
                + path('M0 -290L24 -250L34 0H12Z', '#3A3246', 0)
                + path('M-8 -190L0 -210L8 -190L0 -140Z', '#D8314A', 0))

    def shards(chance):
        return (shadow(60) + path('M-52 0L-40 -60L-20 0ZM-24 0L0 -104L20 0ZM14 0L42 -46L54 0Z', '#1A1622', 0)
                + line('M0 -96L6 -10M-40 -54L-34 -8', '#D8314A', 4))
    steps = ''.join(path(f'M{340 - i * 22} {330 + i * 26}H{740 + i * 22}V{356 + i * 26}H{340 - i * 22}Z', mix('#3A2E40', '#221A26', i / 6), 0)
            + path(f'M{340 - i * 22} {330 + i * 26}H{740 + i * 22}v5H{340 - i * 22}Z', '#F4F7FF', 0, .2) for i in range(6))
    sun = (glow(540, 190, 330, '#F4F7FF', .45)
            + '<circle cx="540" cy="190" r="136" fill="#05050C" stroke="#F4F7FF" stroke-width="9"/>\n')
    gate = path('M300 336V60L350 0H380L366 336ZM780 336V60L730 0H700L714 336Z', '#1A1622', 0)
    veins = line(''.join(f'M{chance.randint(230, 700)} {y}l50 16l40 -22l60 18' for y in range(560, 1860, 190)), '#D8314A', 4, .3)
    return (sun + gate + steps + veins
            + along_the_sides(chance, (pillar, shards, stones_of('#241E2C')), 170, 420, reach=110))


def battlefield(name):
    draw, top, bottom, road = chapters[name]
    chance = random.Random(name)
    ground = path(f'M0 0H{WIDTH}V{HEIGHT}H0Z', fade(top, bottom, HEIGHT), 0)
    trodden = worn(chance, 110, 300, road) + worn(chance, 60, 190, road)
    return (ground + trodden + blots(chance, 10, dark(top, .3), .22) + blots(chance, 8, light(road, .3), .12)
            + draw(chance) + glow(540, 1980, 620, EMBER, .34))


if __name__ == '__main__':
    for chosen in sys.argv[1:] or chapters:
        write('Chapters', chosen, WIDTH, HEIGHT, lambda: battlefield(chosen))
