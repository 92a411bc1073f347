#!/usr/bin/env python3
"""Draws the battlefields of the ten chapters and the five nests, the chapters' obstacles, and their lands on the map.

A battlefield is drawn as the battle's camera sees it: to_picture() converts metres on the ground to places in the picture.
At the top are sky and silhouettes. The ground below is calm and lighter than the units, with scenery along both sides,
which has no outlines. The far end is misty and cold, and the near end is lit by the city's fire.

The map shows a chapter's land from above, with a road through its twenty nights and a landmark from its skyline.

With names of chapters, such as OuterWall, it only draws those chapters, the city and the nests.
"""
import math
import random

from arguments import chosen
from drawing.parts import EMBER, dark, fade, flame, glow, glows, light, line, mix, oval, path, place, write

# The size of the picture. On each side, it extends 60 units beyond the screen. Above and below, it extends 80 units beyond the
# tallest screen. SPARE is the height of the strips at its top and bottom that only tall screens show.
WIDTH, HEIGHT, SPARE = 1200, 2560, 240
# The camera of World/Parts/Battleground.xml: its pitch and half its field of view, and its place in metres
PITCH, HALF_VIEW, EYE_Y, EYE_Z = math.radians(39.5), math.radians(13.4), 32.2, -40.2
RIM = 13.2     # where the ground ends, in metres
SKYLINE = 444  # how far the ground's end is below the top of the picture, without the strip of SPARE units there
HORIZON = SPARE + SKYLINE
chapters = {}


def to_picture(x, z):
    """Converts a place on the ground, in metres, to its place in the picture. Also returns the scale there: at 1, a metre is
    80 units long."""
    away, up = z - EYE_Z, -EYE_Y
    depth = away * math.cos(PITCH) - up * math.sin(PITCH)
    scale = 960 / math.tan(HALF_VIEW) / depth
    return (WIDTH / 2 + x * scale, HEIGHT / 2 - (away * math.sin(PITCH) + up * math.cos(PITCH)) * scale, scale / 80)


def chapter(sky, ground, road, cold):
    """Registers the decorated function as a chapter. The colours are those of the sky (above, at the skyline), the ground
    (far, near), the trodden strip in its middle, and the cold light at the far end."""
    def register(draw):
        chapters[draw.__name__] = (draw, sky, ground, road, cold)
        return draw
    return register


# --- on the ground; all places are in metres

def flat(points, closed=True):
    """Returns the path through these points on the ground."""
    spots = [to_picture(x, z) for x, z in points]
    return 'M' + 'L'.join(f'{x:.0f} {y:.0f}' for x, y, _ in spots) + ('Z' if closed else '')


def smooth(points):
    """Returns a closed path with rounded corners through these points of the picture."""
    middle = lambda a, b: f'{(a[0] + b[0]) / 2:.0f} {(a[1] + b[1]) / 2:.0f}'
    d = f'M{middle(points[-1], points[0])}'
    for here, after in zip(points, points[1:] + points[:1]):
        d += f'Q{here[0]:.0f} {here[1]:.0f} {middle(here, after)}'
    return d + 'Z'


def blot(rng, x, z, wide, deep):
    turns = [i * math.tau / 9 for i in range(9)]
    return smooth([to_picture(x + math.cos(turn) * wide * rng.uniform(.7, 1.15),
                              z + math.sin(turn) * deep * rng.uniform(.7, 1.15)) for turn in turns])


def blots(rng, count, colour, opacity, size=(.6, 2.2), reach=8):
    return path(''.join(blot(rng, rng.uniform(-reach, reach), rng.uniform(-14, 12), wide, wide * .6)
                        for wide in [rng.uniform(*size) for _ in range(count)]), colour, 0, opacity)


def trodden_strip(rng, half, colour, opacity):
    """Draws the strip on which the enemies come, with uneven edges. `half` is half its width."""
    steps = range(-17, 14, 3)
    edge = lambda side: [(side * half * rng.uniform(.75, 1.25), z) for z in steps]
    below = [(half, -24), (-half, -24)]
    return path(smooth([to_picture(x, z) for x, z in edge(-1) + edge(1)[::-1] + below]), colour, 0, opacity)


def light_on_ground(x, z, metres, colour, strength):
    left, top, size = to_picture(x, z)
    return (f'<g transform="translate({left:.0f} {top:.0f}) scale(1 .62)">'
            + glow(0, 0, round(metres * size * 80), colour, strength) + '</g>\n')


def veil(top, bottom, colour, above, below):
    """Draws mist or shade across the whole width of the picture. Its opacity changes from `above` to `below`."""
    name = f'g{len(glows)}'
    glows.append(f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x1="0" y1="{top}" x2="0" y2="{bottom}">'
                 f'<stop offset="0" stop-color="{colour}" stop-opacity="{above}"/>'
                 f'<stop offset="1" stop-color="{colour}" stop-opacity="{below}"/></linearGradient>')
    return path(f'M0 {top}H{WIDTH}V{bottom}H0Z', f'url(#{name})', 0)


def shaded_edges(colour, strength=.5, wide=300):
    drawn = ''
    for start, end in ((0, wide), (WIDTH, WIDTH - wide)):
        name = f'g{len(glows)}'
        glows.append(f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x1="{start}" y1="0" x2="{end}" y2="0">'
                     f'<stop offset="0" stop-color="{colour}" stop-opacity="{strength}"/>'
                     f'<stop offset="1" stop-color="{colour}" stop-opacity="0"/></linearGradient>')
        drawn += path(f'M{start} {HORIZON}H{end}V{HEIGHT}H{start}Z', f'url(#{name})', 0)
    return drawn


# --- standing things, such as trees. Each is a function that takes a random generator and returns a drawing. The thing stands on
# the point (0, 0) of its drawing.

def along_the_sides(rng, things, from_z=11.6, to_z=-21, step=2.9, size=1.3):
    """Places random things along both sides of the battlefield. Near ones are larger, and in front of the others."""
    spots, z = [], from_z
    while z > to_z:
        for side in (-1, 1):
            at = z + side * step / 4 + rng.uniform(-.5, .5)
            half = 540 / (to_picture(0, at)[2] * 80)  # metres to the edge of the screen
            spots.append((-at, side * (half - rng.uniform(-.1, .5))))
        z -= step
    drawn, last = '', None
    for at, x in sorted(spots):
        thing = rng.choice([thing for thing in things if thing is not last])
        last = thing
        left, y, scale = to_picture(x, -at)
        drawn += place(round(left), round(y), thing(rng), 0, round(scale * size, 2), x > 0)
    return drawn


def row(rng, thing, count, size, y=SKYLINE + 8, uneven=12):
    """Places copies of a thing in a row along the skyline."""
    return ''.join(place(round((i + .5) * WIDTH / count + rng.uniform(-20, 20)), round(y + rng.uniform(-uneven, uneven)),
                         thing(rng), 0, round(size * rng.uniform(.85, 1.2), 2), rng.random() < .5)
                   for i in range(count))


def hills(rng, base, low, high, colour, steps=9):
    """Draws hills whose tops are between `low` and `high` above the base."""
    tops = [(i * WIDTH / (steps - 1), base - rng.uniform(low, high)) for i in range(steps)]
    d = f'M0 {base + 40}V{tops[0][1]:.0f}'
    for (x, y), (to_x, to_y) in zip(tops, tops[1:]):
        d += f'C{x + 60:.0f} {y:.0f} {to_x - 60:.0f} {to_y:.0f} {to_x:.0f} {to_y:.0f}'
    return path(d + f'V{base + 40}Z', colour, 0)


def peaks(rng, base, low, high, colour, count=7, cap=None):
    drawn = ''
    for i in range(count):
        x, high_y = (i + .5) * WIDTH / count + rng.uniform(-40, 40), base - rng.uniform(low, high)
        half = rng.uniform(.75, 1.1) * WIDTH / count
        drawn += path(f'M{x - half:.0f} {base + 40}L{x - half * .3:.0f} {high_y + 40:.0f}L{x:.0f} {high_y:.0f}'
                      f'L{x + half * .4:.0f} {high_y + 60:.0f}L{x + half:.0f} {base + 40}Z', colour, 0)
        if cap:
            drawn += path(f'M{x:.0f} {high_y:.0f}L{x + half * .4:.0f} {high_y + 60:.0f}L{x + half * .12:.0f} {high_y + 52:.0f}'
                          f'L{x + half * .1:.0f} {high_y + 100:.0f}L{x - half * .1:.0f} {high_y + 50:.0f}L{x - half * .3:.0f} {high_y + 40:.0f}Z', cap, 0)
    return drawn


def stars(rng, count=40, colour='#E8ECFF'):
    return ''.join(oval(rng.randint(20, 1180), rng.randint(20, 330), size, size, colour, 0, round(rng.uniform(.3, .8), 2))
                   for size in (rng.choice((1.5, 2, 3)) for _ in range(count)))


def shadow(half):
    return oval(0, 0, half, half // 3, '#0C0E1E', 0, .3)


def stones(rng, colour):
    return (shadow(78) + path('M-62 0L-56 -40L-20 -58L14 -44L20 0Z', colour, 0)
            + path('M-56 -40L-20 -58L14 -44L-24 -30Z', light(colour, .18), 0)
            + path('M18 4L24 -22L52 -30L66 4Z', dark(colour, .2), 0))


def stones_of(colour):
    return lambda rng: stones(rng, colour)


def bush(colour):
    return lambda rng: (shadow(66)
                        + path('M-56 0C-66 -30 -34 -50 -22 -40C-14 -66 30 -62 30 -38C58 -44 66 -10 54 0Z', colour, 0)
                        + path('M-46 -14C-40 -34 -24 -34 -18 -28C-10 -50 14 -48 20 -36C4 -36 -26 -20 -46 -14Z', light(colour, .15), 0))


def grass(colour, lean=0):
    return lambda rng: shadow(40) + path(''.join(
        f'M{x - 5} 0Q{x + lean // 2} {-high // 2} {x + lean} {-high}Q{x + lean // 2 + 6} {-high // 2} {x + 7} 0Z'
        for x, high in ((-28, 44), (-14, 70), (0, 84), (14, 64), (28, 40))), colour, 0)


def landmark(drawing, x, size, half):
    """Turns a part of a skyline into the landmark for the map. `x` is its middle, and `half` half the width of its shadow."""
    return lambda: shadow(half) + place(0, 0, place(-x, -SKYLINE - 18, drawing), 0, size)


# --- the chapters. Each function returns the skyline, what lies on the ground, the things for both sides, the obstacle in
# the middle of the battlefield, and the landmark for the map.
@chapter(('#12162E', '#4A4F7C'), ('#5C6088', '#5E5668'), '#767088', '#7C8CD8')
def OuterWall(rng):
    stone = '#6A6E88'

    def torch(rng):
        return (shadow(28) + path('M-7 0L-5 -96H5L7 0Z', '#3A2A34', 0)
                + path('M-18 -110H18L11 -90H-11Z', '#8A5A36', 0) + glow(0, -130, 90, EMBER, .5)
                + flame(0, -108, .8, outline=0))

    def ruin(rng):
        return (shadow(116) + path('M-100 0V-120H-70V-96H-40V-130H-6V-84L20 -76V-40L60 -30V0Z', stone, 0)
                + path('M-100 -120H-70V-110H-100ZM-40 -130H-6V-120H-40Z', light(stone, .25), 0)
                + path('M20 -76V-40L60 -30V0H30V-20L4 -30V-80Z', dark(stone, .25), 0)
                + line('M-90 -60H-50M-40 -34H0M-84 -20H-50', dark(stone, .35), 6))

    def tower(x, top, wide, colour):
        teeth = ''.join(f'M{x + i * wide / 5:.0f} {top}h{wide / 10:.0f}v-18h-{wide / 10:.0f}z' for i in range(5))
        return path(f'M{x} {SKYLINE + 30}V{top}H{x + wide}V{SKYLINE + 30}Z{teeth}', colour, 0)
    far = ''.join(tower(x, y, w, '#3B4068') for x, y, w in ((60, 250, 60), (330, 210, 74), (700, 230, 64), (930, 190, 80), (1110, 260, 50)))
    wall = tower(-10, 330, 420, '#4C5178') + tower(790, 330, 420, '#4C5178')
    gate = (tower(356, 262, 96, '#565B84') + tower(748, 262, 96, '#565B84') + path('M452 330L486 352L478 396L520 430V474H452ZM748 330L716 344L722 392L690 420V474H748Z', '#454A70', 0)
            + path('M396 320h16v34h-16zM788 320h16v34h-16z', '#FFC46A', 0))
    slabs = ['', '']
    for z in [i * 1.3 - 15 for i in range(22)]:
        for x in [i * 1.9 - 9.5 + rng.uniform(-.2, .2) for i in range(11)]:
            if rng.random() < .42:
                w, d = rng.uniform(1.3, 1.75), 1.12
                slabs[rng.randint(0, 1)] += flat([(x, z), (x + w, z), (x + w, z + d), (x, z + d)])
    return (stars(rng) + far + wall + gate, path(slabs[0], '#FFF', 0, .05) + path(slabs[1], '#101430', 0, .1),
            (torch, ruin, stones_of(stone), ruin), ruin,
            landmark(tower(352, 270, 104, '#8A90B4') + tower(744, 270, 104, '#8A90B4')
                     + path(f'M456 340L520 358L494 400L512 {SKYLINE + 30}H456ZM744 336L712 350L718 404L680 {SKYLINE + 30}H744Z', '#70769C', 0)
                     + path('M396 336h16v38h-16zM788 336h16v38h-16z', '#FFC46A', 0), 600, .86, 250))


@chapter(('#241F3E', '#8A6470'), ('#7A6A62', '#6E5C50'), '#8A7862', '#C08A9A')
def WitheredFields(rng):
    straw = '#B49A58'

    def wheat(rng):
        ears = ''.join(oval(x, y, 7, 16, light(straw, .2), 0)
                       for x, y in ((-53, -78), (-27, -102), (5, -94), (32, -106), (56, -80)))
        return shadow(66) + line('M-44 0L-52 -70M-22 0L-26 -92M0 0L4 -84M22 0L30 -96M44 0L54 -72', straw, 6) + ears

    def scarecrow(rng):
        return (shadow(44) + path('M-5 0V-150H5V0ZM-62 -104H62V-94H-62Z', '#4A382E', 0)
                + path('M-40 -112H40L32 -36L14 -46L0 -30L-16 -46L-34 -34Z', '#5A4E6E', 0)
                + oval(0, -136, 22, 24, '#B89C62', 0) + oval(-8, -138, 4, 5, '#3A2C2A', 0) + oval(9, -138, 4, 5, '#3A2C2A', 0)
                + path('M-44 -146Q0 -164 44 -146L20 -152L10 -186L-14 -182L-20 -152Z', '#4A382E', 0))

    def cart(rng):
        return (shadow(110) + path('M-96 -30L-84 -78H80L96 -30Z', '#6A4A38', 0) + path('M-84 -78H80L84 -66H-87Z', '#8E6A4C', 0)
                + line('M-92 -46H92', '#4A3228', 5) + path('M-76 -78Q-60 -118 -20 -112Q30 -130 70 -78Z', straw, 0)
                + line('M96 -34L150 -4', '#4A3228', 9) + oval(-50, -22, 28, 28, '#4A3228', 0) + oval(-50, -22, 19, 19, '#7A5A44', 0)
                + oval(54, -20, 28, 28, '#4A3228', 0) + oval(54, -20, 19, 19, '#7A5A44', 0))
    mill = (path(f'M800 {SKYLINE + 20}L822 250H888L910 {SKYLINE + 20}Z', '#4A3A50', 0) + path('M812 256L855 206L898 256Z', '#3A2C42', 0)
            + path('M855 250L962 172L974 190L860 262ZM855 250L752 176L742 192L850 262ZM852 246L776 352L792 364L862 256ZM852 256L938 356L952 344L862 246Z', '#3A2C42', 0)
            + path('M846 330h18v30h-18z', '#FFC46A', 0))
    stalks = path(''.join(f'M{x} {SKYLINE + 14}q4 -30 {rng.randint(-8, 12)} -{rng.randint(36, 66)}l8 3q-2 30 8 64z' for x in range(0, WIDTH, 13)), '#7E6644', 0)
    rows = ''.join(flat([(x - .13, -22), (x + .13, -22), (x + .13, RIM), (x - .13, RIM)])
                   for x in [i * .9 - 9 for i in range(21)] if abs(x) > 2.4)
    return (stars(rng, 24) + hills(rng, SKYLINE, 50, 130, '#5C4860') + mill + hills(rng, SKYLINE, 10, 44, '#6A5458') + stalks,
            path(rows, '#2E2030', 0, .16), (wheat, wheat, scarecrow, wheat), cart, landmark(mill, 855, 1.35, 110))


@chapter(('#0E1C24', '#5E8A80'), ('#4C6E5E', '#46604C'), '#688468', '#A8E0C8')
def Wolfwood(rng):
    bark = '#1E2C2A'

    def trunk(rng):
        eyes = path('M-14 -155Q-3 -152 -2 -143Q-11 -144 -14 -155ZM18 -155Q7 -152 6 -143Q15 -144 18 -155Z', '#F4FBE0', 0) if rng.random() < .45 else ''
        return (shadow(86)
                + path('M-70 6Q-30 -14 -26 -90L-30 -270L-40 -330L-16 -300L-6 -372L10 -312L30 -350L32 -270L26 -90Q34 -12 78 6Q30 4 12 -10Q-20 8 -70 6Z', bark, 0)
                + path('M26 -200L92 -262L98 -250L28 -176ZM-28 -160L-86 -206L-80 -214L-30 -186Z', bark, 0)
                + path('M14 -300L30 -350L32 -270L26 -90Q30 -40 48 -10Q18 -40 14 -90Z', '#34483E', 0) + eyes)

    def log(rng):
        return (shadow(120) + path('M-110 0Q-122 -30 -104 -52L92 -60Q112 -34 98 -2Z', '#3E4A3A', 0)
                + path('M-104 -52L92 -60Q96 -56 98 -50L-108 -40Z', '#6E9A58', 0) + oval(98, -31, 20, 30, '#8A7A58', 0)
                + oval(98, -31, 12, 19, '#A89668', 0) + path('M-40 -54L-62 -92L-50 -96L-22 -56Z', '#3E4A3A', 0)
                + oval(-70, -50, 13, 6, '#E5605A', 0) + path('M-74 -48h8v12h-8z', '#F6EBD8', 0))
    def wolf_rock():
        return (shadow(190) + glow(40, -300, 190, '#E8F4E0', .5) + oval(40, -300, 84, 84, '#E8F4DC', 0)
                + path('M-190 0L-150 -70L-96 -92L-60 -150L30 -176L110 -160L128 -96L176 -64L196 0Z', '#3E5A52', 0)
                + path('M-60 -150L30 -176L110 -160L60 -140L20 -110L-30 -120Z', '#62806E', 0)
                + path('M-28 -150L-30 -206Q-24 -250 14 -272L40 -316L48 -290L92 -330L84 -284Q72 -262 62 -244Q70 -200 60 -158L44 -158L38 -196'
                       'L20 -200L4 -154ZM-28 -156Q-76 -170 -66 -214Q-50 -184 -26 -190Z', bark, 0))
    moon = glow(800, 170, 190, '#E8F4E0', .45) + oval(800, 170, 62, 62, '#E8F4DC', 0) + oval(782, 158, 11, 11, '#C8DCC4', 0) + oval(818, 188, 15, 15, '#C8DCC4', 0)
    trees = lambda colour, low, high, step: path(''.join(
        f'M{x} {SKYLINE + 20}V{SKYLINE - h}l{w // 2} -30l{w // 2} 30V{SKYLINE + 20}z' for x in range(-10, WIDTH, step)
        for h, w in [(rng.randint(low, high), rng.randint(16, 34))]), colour, 0)
    crowns = lambda colour, y: path(''.join(f'M{x - 90} {y}q10 -70 90 -70t90 70q-40 26 -90 26t-90 -26z' for x in range(0, WIDTH + 60, 84)), colour, 0)
    return (stars(rng, 20) + moon + trees('#44685F', 130, 250, 66) + trees('#2E4A45', 90, 330, 88) + path(f'M0 {SKYLINE + 20}V{SKYLINE - 30}Q300 {SKYLINE - 60} 600 {SKYLINE - 26}T1200 {SKYLINE - 34}V{SKYLINE + 20}Z', '#2E4A45', 0)
            + crowns('#1A2E2E', 40) + path(f'M0 {-SPARE}H{WIDTH}V20H0Z', '#1A2E2E', 0)
            + ''.join(oval(x, 10 + x // 75 % 3 * 16, 62, 44 + x // 75 % 2 * 14, '#1A2E2E', 0) for x in range(0, WIDTH + 60, 75)),
            blots(rng, 9, '#E8F4D8', .13, (1, 2.4), 5) + blots(rng, 12, '#16281E', .16),
            (trunk, bush('#2E4A3A'), trunk, grass('#62805A')), log, wolf_rock)


@chapter(('#0C222E', '#4E8C8C'), ('#4E7A78', '#4A6A60'), '#72846E', '#8FE0D8')
def DrownedBell(rng):
    def reeds(rng):
        return (oval(0, 0, 66, 18, '#9FD8D0', 0, .2)
                + line('M-30 0L-36 -80M-10 0V-110M12 0L18 -92M32 0L42 -66', '#4F7656', 6)
                + path('M-42 -80h11v-34h-11zM-6 -110h11v-34h-11zM13 -92h11v-32h-11z', '#9A7A48', 0))

    def lilies(rng):
        return (oval(-20, 0, 44, 18, '#4A8268', 0) + path('M-20 0L20 -12L24 5Z', '#1F4C56', 0)
                + oval(44, 20, 26, 11, '#5A9274', 0) + oval(-24, -8, 11, 8, '#F0C0D0', 0) + oval(-24, -11, 5, 5, '#FFF0C0', 0))

    def boat(rng):
        return (shadow(120) + path('M-120 -52Q-100 0 -40 2H50Q104 0 124 -58L96 -46H-96Z', '#6A4E3C', 0)
                + path('M-120 -52L-96 -46H96L124 -58L100 -34H-98Z', '#8E6C50', 0) + path('M-20 -2L4 -30L26 -8L16 2H-14Z', '#2A2028', 0)
                + line('M-70 -44L-96 -110', '#5A4234', 7) + line('M-98 -28H98', '#4A3428', 5))

    shore = lambda side, extra: [(side * (x + extra), z) for x, z in
                                 ((12, RIM), (5.4, RIM), (6.0, 10), (4.9, 7), (5.9, 3.5), (5.0, 0), (5.8, -4), (4.6, -8), (5.4, -12), (4.5, -17), (5, -23), (12, -23))]
    water = ''.join(path(smooth([to_picture(x, z) for x, z in shore(side, extra)]), colour, 0, strength)
                    for side in (-1, 1) for extra, colour, strength in ((-.25, '#B8F0E4', .28), (0, '#1F4C56', 1), (.8, '#173C48', 1)))
    gleams = path(''.join(flat([(x - w, z), (x, z + .05), (x + w, z), (x, z - .05)]) for side in (-1, 1) for z in range(-14, 13, 2)
                          for x, w in [(side * rng.uniform(5.9, 7.6), rng.uniform(.4, .9))]), '#BFF4EA', 0, .35)
    tower = (path(f'M520 {SKYLINE + 30}V190L570 120L620 66L670 120L720 190V{SKYLINE + 30}Z', '#3E6468', 0)
             + path(f'M520 {SKYLINE + 30}V190L570 120L620 66V{SKYLINE + 30}Z', '#345458', 0)
             + path('M560 360V250A60 60 0 0 1 680 250V360Z', '#12303A', 0) + glow(620, 290, 120, '#FFD27A', .35)
             + path('M620 214C656 214 656 262 660 292L674 316H566L580 292C584 262 584 214 620 214Z', '#D9A94A', 0)
             + path('M620 214C604 214 598 240 596 292L584 316H566L580 292C584 262 584 214 620 214Z', '#A87C34', 0) + oval(620, 322, 13, 12, '#8A6420', 0))
    lake = path(f'M0 400H{WIDTH}V{SKYLINE + 20}H0Z', '#2C5C66', 0) + line('M60 414H300M380 426H520M740 412H980M900 430H1160', '#9FE0DA', 4, .45)
    return (stars(rng, 24) + hills(rng, 404, 30, 100, '#33626A') + lake + tower + oval(620, SKYLINE + 14, 170, 18, '#1F4C56', 0),
            water + gleams + blots(rng, 8, '#1F4C56', .2, (.5, 1.2), 4), (reeds, lilies, reeds), boat,
            landmark(oval(620, SKYLINE + 14, 200, 50, '#9FE0DA', 0, .6) + oval(620, SKYLINE + 14, 190, 44, '#1F4C56', 0) + tower + oval(620, SKYLINE + 20, 130, 20, '#1F4C56', 0), 620, .98, 200))


@chapter(('#1A1420', '#A8482E'), ('#6E5456', '#5A464A'), '#7E666A', '#FF8A4A')
def CinderVale(rng):
    def burnt(rng):
        return (shadow(56)
                + path('M-16 0L-10 -90L-52 -140L-46 -146L-6 -112L0 -190L10 -190L10 -110L44 -150L50 -142L14 -84L20 0Z', '#241C24', 0)
                + line('M6 -20L8 -70', '#F0682E', 6))

    def ember_rock(rng):
        return (shadow(92) + path('M-84 0L-70 -62L-26 -96L20 -74L66 -84L88 0Z', '#3E3238', 0)
                + path('M-70 -62L-26 -96L20 -74L-20 -56Z', '#5E4C52', 0)
                + line('M-50 -6L-36 -34L-10 -30L4 -58M30 -4L44 -40L62 -50', '#FF7A30', 7) + line('M-36 -34L-10 -30M44 -40L62 -50', '#FFC860', 3))

    def crack(x, z, way):
        points, widths = [], []
        for i in range(9):
            points.append((x, z))
            x, z = x + rng.uniform(.1, .9) * way, z + rng.uniform(-.9, .9)
        lava = lambda half: path(flat([(a, b + half * (1 - abs(i - 4) / 4.6)) for i, (a, b) in enumerate(points)]
                                      + [(a, b - half * (1 - abs(i - 4) / 4.6)) for i, (a, b) in reversed(list(enumerate(points)))]), '#FFF', 0)
        return (light_on_ground(points[4][0], points[4][1], 2.4, '#FF6A2A', .5) + lava(.3).replace('#FFF', '#30222A') + lava(.2).replace('#FFF', '#D8441E')
                + lava(.09).replace('#FFF', '#FFC25A'))
    volcano = (glow(600, 200, 330, '#FF7A30', .6) + path(f'M250 {SKYLINE + 20}L470 220L540 196L600 214L668 190L730 226L960 {SKYLINE + 20}Z', '#3A2830', 0)
               + path(f'M540 196L600 214L668 190L690 204L650 262L664 330L628 {SKYLINE + 20}H596L612 330L580 276L566 330L556 270Z', '#FF7A30', 0)
               + path(f'M572 206L600 214L640 200L628 262L640 330L616 400L622 330L600 268L590 240Z', '#FFD27A', 0)
               + path('M520 190C420 150 470 60 560 80C580 10 700 10 720 70C800 60 830 140 750 170C700 190 680 170 660 186C620 160 560 200 520 190Z', '#4E3238', 0, .9))
    flakes = ''.join(f'M{rng.randint(0, 1190)} {rng.randint(60, 1900)}h{s}v{s}h-{s}z' for s in [rng.choice((4, 5, 7)) for _ in range(80)])
    cracks = ''.join(crack(side * 4.2, z, side) for side, z in ((-1, 9), (1, 6), (-1, 2), (1, -2), (-1, -6), (1, -10)))
    # Battles show the night's number in the middle of the sky, so the volcano stands beside it.
    return (place(-200, 0, volcano) + peaks(rng, SKYLINE, 40, 130, '#2C2028', 9), cracks + path(flakes, '#FFD8B8', 0, .3),
            (burnt, ember_rock, stones_of('#4E4048'), burnt), ember_rock, landmark(volcano, 600, .68, 270))


@chapter(('#16264E', '#8FC4E4'), ('#A6C6DE', '#8CA6C4'), '#C8DCEC', '#DDF4FF')
def FrostPass(rng):
    ice = '#B9E0F4'

    def wall(rng):
        return (shadow(116) + path('M-130 10L-120 -170L-70 -240L-40 -130L0 -200L40 -80L90 -20L110 10Z', '#6FA0C8', 0)
                + path('M-70 -240L-40 -130L-50 10H-10L0 -200L-30 -110ZM40 -80L30 10H110L90 -20Z', ice, 0)
                + line('M-110 -150L-100 -20', '#EAF8FF', 6, .7))

    def banner(rng):
        return (shadow(32) + path('M-5 0V-200H5V0Z', '#4A5A74', 0)
                + path('M5 -194H78L66 -164L82 -130L64 -100L72 -70L5 -80Z', '#5A6E96', 0)
                + path('M30 -150L44 -166L56 -150L44 -112Z', ice, 0)
                + path('M10 -80L16 -50L22 -79L30 -56L38 -75Z', '#EAF8FF', 0))

    def fir(rng):
        return (shadow(60) + path('M-8 0H8V-30H-8Z', '#4A4452', 0) + path('M-64 -22L0 -110L64 -22ZM-52 -74L0 -158L52 -74ZM-36 -126L0 -204L36 -126Z', '#4E7E96', 0)
                + path('M-26 -74L0 -110L34 -64L8 -76ZM-22 -122L0 -158L28 -114L6 -124ZM-18 -164L0 -204L20 -160L4 -170Z', '#EAF8FF', 0))

    def crystal(rng):
        return (shadow(84) + path('M-70 0L-60 -70L-38 -96L-18 0ZM-26 0L-10 -140L18 -160L38 0ZM30 0L48 -78L72 -62L74 0Z', '#6FA8D4', 0)
                + path('M-38 -96L-18 0H-40ZM18 -160L38 0H8ZM72 -62L74 0H56Z', '#DDF4FF', 0) + path('M-80 6Q-40 -16 0 -4T84 6Z', '#F2FAFF', 0))
    def summit():
        return (shadow(230) + path('M-240 0L-130 -190L-96 -170L20 -380L120 -200L150 -220L250 0Z', '#6C94C0', 0)
                + path('M20 -380L120 -200L150 -220L250 0H60L90 -130L30 -200Z', '#557BAA', 0)
                + path('M20 -380L-58 -238L-30 -250L-8 -214L22 -262L50 -216L84 -264ZM-130 -190L-176 -110L-150 -122L-126 -96L-104 -132L-82 -194L-96 -170Z'
                       'M150 -220L132 -180L158 -166L186 -140Z', '#F2FAFF', 0))
    aurora = ''.join(path(f'M0 {y}C260 {y - 90} 420 {y + 70} 660 {y - 20}S1040 {y - 70} 1200 {y + 10}V{y + 60}C1040 {y + 10} 880 {y + 70} 660 {y + 60}S260 {y + 10} 0 {y + 80}Z', colour, 0, .2)
                     for y, colour in ((120, '#7CF0C8'), (170, '#8FB8FF')))
    drifts = path(''.join(blot(rng, rng.uniform(-8, 8), z, rng.uniform(1.4, 3), .5) for z in range(-14, 13)), '#FFF', 0, .3)
    shade = path(''.join(blot(rng, rng.uniform(-8, 8), z, rng.uniform(1, 2.4), .4) for z in range(-14, 13, 2)), '#4E78A8', 0, .16)
    return (stars(rng) + aurora + peaks(rng, SKYLINE, 150, 260, '#6C94C0', 5, '#DDF0FC') + peaks(rng, SKYLINE, 50, 130, '#86AED0', 8, '#F2FAFF'),
            shade + drifts, (wall, banner, fir, fir, stones_of('#8CA8C8')), crystal, summit)


@chapter(('#243848', '#C0B8A0'), ('#A8A490', '#94907E'), '#BEB8A0', '#CFF0E8')
def SaltTombs(rng):
    bone, teal = '#CCC8B0', '#4C8C88'

    def head(rng):
        return (shadow(100) + path('M-84 0L-70 -96Q-52 -150 0 -150T70 -96L84 0Z', teal, 0)
                + line('M-66 -84L-78 -6M66 -84L78 -6M-40 -134L-46 -104M40 -134L46 -104', light(teal, .35), 8)
                + path('M-46 0V-74Q-46 -118 0 -118T46 -74V0Z', bone, 0)
                + path('M-46 0V-74Q-46 -114 -8 -118Q-26 -60 -24 0Z', '#9A9A88', 0)
                + line('M-30 -66Q-18 -76 -8 -66M12 -66Q22 -76 34 -66M2 -66L-4 -36H8M-12 -18H16', '#5E665F', 6))

    def column(rng):
        return (shadow(64) + path('M-26 0V-150L-10 -162L8 -146L26 -156V0Z', bone, 0)
                + path('M-26 0V-150L-12 -160V0Z', '#9A9A88', 0)
                + path('M-36 0V-16H36V0ZM-28 -70H28V-60H-28Z', teal, 0))

    def crystals(rng):
        return (shadow(56)
                + path('M-44 0L-36 -54L-18 -66L-8 0ZM-14 0L-4 -92L14 -100L24 0ZM22 0L36 -48L50 -40L48 0Z', '#E6EEE8', 0)
                + path('M-44 0L-36 -54L-28 0ZM-14 0L-4 -92L4 0Z', '#A6BEB8', 0))

    def sarcophagus(rng):
        return (shadow(116) + path('M-106 0L-98 -58H98L106 0Z', '#9A9A88', 0) + path('M-110 -54L-96 -84H96L110 -54Z', bone, 0)
                + path('M-60 -60L-52 -78H52L60 -60Z', teal, 0) + line('M-96 -28H96', teal, 7) + line('M-70 -52V-6M0 -52V-6M70 -52V-6', '#7E8074', 5))
    pyramid = lambda x, half, top, sunny='#A29E8C': (path(f'M{x - half} {SKYLINE + 20}L{x} {top}L{x + half} {SKYLINE + 20}Z', sunny, 0)
                                    + path(f'M{x - half} {SKYLINE + 20}L{x} {top}L{x - half * .1:.0f} {SKYLINE + 20}Z', '#7C8480', 0))
    gate = path('M560 360V300A40 40 0 0 1 640 300V360Z', '#2F4A50', 0) + glow(600, 330, 90, '#7CF0D8', .45)
    ripples = line(''.join(flat([(x + i * .5, z + math.sin(i * .9) * .16) for i in range(12)], False)
                           for z in [i * .95 - 15 for i in range(29)] for x in [rng.uniform(-8, 3)]), '#6A6A5E', 5, .16)
    return (glow(300, 150, 200, '#FFF0D0', .3) + pyramid(170, 200, 250) + pyramid(1010, 240, 220) + pyramid(600, 330, 120)
            + gate + hills(rng, SKYLINE, 4, 40, '#B0AA96'),
            ripples + blots(rng, 8, '#FFF', .12), (head, crystals, column, crystals), sarcophagus, landmark(pyramid(600, 330, 120, '#E2DCC0') + gate, 600, .66, 260))


@chapter(('#23265C', '#8A84CC'), ('#747AA8', '#5E6284'), '#8886A6', '#C8C0FF')
def StormSteppe(rng):
    def rod(rng):
        return (shadow(36) + path('M-8 0L-3 -220H3L8 0Z', '#A8B0D8', 0) + path('M-24 0L0 -44L24 0Z', '#59618C', 0)
                + oval(0, -222, 10, 10, '#D9B54A', 0) + glow(0, -222, 70, '#FFE93A', .5)
                + path('M6 -226L44 -262L36 -240L62 -246L22 -214L30 -230Z', '#FFE93A', 0))

    def menhir(rng):
        return (shadow(84) + path('M-62 0L-52 -120L-14 -164L34 -146L60 0Z', '#7A80A8', 0) + path('M-14 -164L34 -146L60 0H20Z', '#5A608A', 0)
                + line('M-26 -110L-10 -86L-30 -66L-8 -40', '#FFE96A', 6) + path('M-76 6Q-56 -26 -40 2ZM40 4Q62 -24 80 6Z', '#6A7A8A', 0))
    def bolt(x, top, points, wide):
        """Draws a flash of lightning, which becomes thinner towards the ground."""
        down = [(x, top)]
        for step_x, step_y in points:
            down.append((down[-1][0] + step_x, down[-1][1] + step_y))
        left = [(a - wide * (1 - i / len(points)), b) for i, (a, b) in enumerate(down)]
        right = [(a + wide * (1 - i / len(points)), b) for i, (a, b) in enumerate(down)]
        d = 'M' + 'L'.join(f'{a:.0f} {b:.0f}' for a, b in left + right[::-1]) + 'Z'
        return glow(x, top + 160, 300, '#B8A8FF', .5) + path(d, '#FFF6B0', 0)
    flashes = (bolt(300, 60, ((-34, 70), (52, 44), (-60, 90), (30, 50), (-22, 80)), 9)
               + bolt(264, 174, ((-60, 44), (-14, 60)), 4) + bolt(900, 60, ((40, 60), (-30, 60), (56, 70), (-16, 70), (20, 90)), 8)
               + bolt(966, 250, ((50, 40), (10, 50)), 4))

    def cloud(base, colour, wide):
        d, x = f'M0 {-SPARE}V{base}', 0
        while x < WIDTH:
            step = rng.randint(wide * 2 // 3, wide)
            d += f'q{step // 8} {step * 2 // 5} {step // 2} {step // 3}t{step // 2} {-step // 3}'
            x += step
        return path(d + f'V{-SPARE}Z', colour, 0)
    clouds = cloud(96, '#3C3F7E', 260) + cloud(52, '#2C2F66', 220) + cloud(10, '#1E204C', 200)
    grasses = path(''.join(flat([(x, z), (x + .12, z), (x + .5, z + .55)]) for z in [i * .42 - 15 for i in range(67)]
                           for x in [rng.uniform(-8.5, 8) for _ in range(7)]), '#9AA6C8', 0, .28)
    def ring():
        return (place(-270, -450, bolt(300, 60, ((-34, 70), (52, 44), (-60, 90), (30, 50), (-22, 80)), 10))
                + ''.join(place(x, y, menhir(rng), 0, size, x > 0)
                          for x, y, size in ((-60, -84, .8), (96, -80, .8), (-170, -30, 1), (190, -26, 1), (-70, 24, 1.2), (110, 30, 1.1))))
    waves = path(''.join(blot(rng, rng.uniform(-7, 7), z, rng.uniform(2, 3.6), .35) for z in range(-14, 13, 2)), '#DDE4FF', 0, .1)
    tufts = (grass('#8288B4', 46), grass('#A89C66', 54), rod, grass('#8288B4', 50))
    return (flashes + clouds + hills(rng, SKYLINE, 60, 120, '#474E86') + hills(rng, SKYLINE, 16, 50, '#565D92'),
            waves + grasses, tufts, menhir, ring)


@chapter(('#0C1A1E', '#4C7C6C'), ('#5C7A70', '#52665E'), '#7A8E84', '#8CFFB8')
def GraveCity(rng):
    stone, green = '#73877E', '#8CFFB8'

    def grave(rng):
        return (shadow(56) + path('M-40 0V-76Q-40 -112 0 -112T40 -76V0Z', stone, 0)
                + path('M-40 0V-76Q-40 -112 -6 -112Q-24 -100 -24 -76V0Z', dark(stone, .35), 0)
                + line('M0 -86V-44M-14 -72H14', dark(stone, .5), 7) + path('M-50 4V-12H50V4Z', light(stone, .12), 0))

    def tomb(rng):
        return (shadow(116) + path('M-90 0V-110H90V0Z', stone, 0)
                + path('M-106 -106L0 -170L106 -106Z', light(stone, .14), 0)
                + path('M-26 0V-56A26 26 0 0 1 26 -56V0Z', '#16241F', 0)
                + path('M-74 0V-104H-58V0ZM58 0V-104H74V0Z', dark(stone, .3), 0))

    def lamp(rng):
        return (shadow(28) + path('M-5 0V-140H5V0Z', '#1A2422', 0) + glow(0, -158, 90, green, .5)
                + path('M-15 -142L-20 -176H20L15 -142Z', green, 0) + path('M-24 -174L0 -196L24 -174Z', '#1A2422', 0))
    houses = lambda colour, low, high, step: path(''.join(f'M{x} {SKYLINE + 20}V{SKYLINE - h}l{w // 2} -{w * 3 // 5}l{w // 2} {w * 3 // 5}V{SKYLINE + 20}z'
                                                  for x in range(-30, WIDTH, step) for h, w in [(rng.randint(low, high), rng.choice((70, 84, 100)))]), colour, 0)
    windows = path(''.join(f'M{x} {SKYLINE - rng.randint(20, 80)}h9v15h-9z' for x in range(20, WIDTH, 37) if rng.random() < .6), green, 0, .85)
    chapel = (path(f'M540 {SKYLINE + 20}V230L600 90L660 230V{SKYLINE + 20}Z', '#2A423E', 0) + line('M600 96V50M584 66H616', '#2A423E', 8)
              + path('M586 300V262A14 14 0 0 1 614 262V300Z', green, 0) + glow(600, 280, 110, green, .4))
    cobbles = ['', '']
    for z in [i * .62 - 15 for i in range(46)]:
        for x in [i * .8 - 2.8 + rng.uniform(-.1, .1) + (z * 7 % 2) * .2 for i in range(7)]:
            if rng.random() < .6:
                cobbles[rng.randint(0, 1)] += flat([(x + .05, z), (x + .6, z), (x + .68, z + .25), (x + .6, z + .48), (x + .05, z + .48), (x, z + .25)])
    return (stars(rng, 20) + houses('#3C5E56', 110, 200, 96) + chapel + houses('#2C4640', 30, 90, 84) + windows,
            path(cobbles[0], '#FFF', 0, .07) + path(cobbles[1], '#0C1A16', 0, .1), (grave, tomb, lamp, grave), tomb,
            landmark(path(''.join(f'M{x} {SKYLINE + 20}V{y}l36 -44l36 44V{SKYLINE + 20}z' for x, y in ((440, 330), (490, 280), (650, 290), (700, 340))), '#3C5E56', 0)
                     + chapel + path('M466 370h10v18h-10zM516 330h10v18h-10zM686 340h10v18h-10zM730 386h10v18h-10z', green, 0), 600, 1.05, 190))


@chapter(('#0A0810', '#7A3048'), ('#6C4C60', '#584250'), '#846274', '#FF8A9A')
def EclipseGate(rng):
    red = '#F0485E'

    def pillar(rng):
        return (shadow(60) + path('M-34 0L-24 -250L0 -290L24 -250L34 0Z', '#2E2636', 0)
                + path('M0 -290L24 -250L34 0H12Z', '#524460', 0)
                + path('M-8 -190L0 -210L8 -190L0 -140Z', red, 0))

    def shards(rng):
        return (shadow(66) + path('M-52 0L-40 -60L-20 0ZM-24 0L0 -104L20 0ZM14 0L42 -46L54 0Z', '#2E2636', 0)
                + line('M0 -96L6 -10M-40 -54L-34 -8', red, 5))

    def altar(rng):
        return (shadow(110) + path('M-100 0L-88 -40H88L100 0Z', '#3A3044', 0) + path('M-76 -40L-66 -84H66L76 -40Z', '#524460', 0)
                + path('M-84 -80L-70 -98H70L84 -80Z', '#6E5E7E', 0) + glow(0, -130, 90, red, .55)
                + path('M-18 -130L0 -176L18 -130L0 -98Z', red, 0) + path('M0 -176L18 -130L0 -98Z', '#FF9AA6', 0))
    sun = (glow(600, 214, 400, '#F4E0FF', .5) + '<circle cx="600" cy="214" r="128" fill="#05050C" stroke="#FFF7F4" stroke-width="9"/>\n'
           + line('M600 60V30M448 214H410M752 214H790M494 108L470 84M706 108L730 84', '#FFF7F4', 6, .7))
    gate = (path(f'M330 {SKYLINE + 30}V130L384 50H430L400 130V{SKYLINE + 30}ZM870 {SKYLINE + 30}V130L816 50H770L800 130V{SKYLINE + 30}Z', '#241C2C', 0)
            + path(f'M400 130L430 50L424 {SKYLINE + 30}H400ZM800 130L770 50L776 {SKYLINE + 30}H800Z', '#463850', 0)
            + path('M352 210L366 184L380 210L366 260ZM820 210L834 184L848 210L834 260Z', red, 0))
    ring = lambda radius, width: line(flat([(math.cos(i * math.tau / 60) * radius, math.sin(i * math.tau / 60) * radius + 1) for i in range(60)]), red, width, .34)
    rays = line(''.join(flat([(math.cos(i * math.tau / 12) * 3.4, math.sin(i * math.tau / 12) * 3.4 + 1),
                              (math.cos(i * math.tau / 12) * 4.5, math.sin(i * math.tau / 12) * 4.5 + 1)], False) for i in range(12)), red, 6, .34)
    tiles = line(''.join(flat([(x, -23), (x, RIM)], False) for x in range(-9, 10, 2)) + ''.join(flat([(-10, z), (10, z)], False) for z in range(-16, 14, 2)), '#1A1020', 4, .2)
    return (stars(rng, 30, '#FFD8E0') + sun + peaks(rng, SKYLINE, 60, 150, '#3A2034', 8) + gate + path(f'M260 {SKYLINE + 20}V{SKYLINE - 26}H940V{SKYLINE + 20}Z', '#3A3044', 0)
            + path(f'M260 {SKYLINE - 26}H940V{SKYLINE - 18}H260Z', '#846274', 0),
            tiles + ring(3.3, 7) + ring(4.6, 9) + rays, (pillar, shards, stones_of('#4A3E54')), altar,
            landmark(sun + gate, 600, .7, 220))


def battlefield(name):
    draw, sky, (far, near), road, cold = chapters[name]
    rng = random.Random(name)
    behind, lying, standing, *_ = draw(rng)
    shade = dark(near, .75)
    ground = path(f'M0 {HORIZON}H{WIDTH}V{HEIGHT}H0Z', fade(far, near, HEIGHT), 0)
    return (path(f'M0 0H{WIDTH}V{HORIZON + 20}H0Z', fade(*sky, HORIZON), 0) + place(0, SPARE, behind)
            + ground + trodden_strip(rng, 3.4, road, .35) + trodden_strip(rng, 2.2, road, .35)
            + blots(rng, 10, dark(near, .5), .12) + blots(rng, 8, light(road, .3), .1) + lying
            + light_on_ground(0, 8, 9, cold, .2) + shaded_edges(shade)
            + veil(HORIZON - 110, HORIZON, sky[1], 0, .55) + veil(HORIZON, HORIZON + 240, mix(sky[1], far, .4), .6, 0)
            + along_the_sides(rng, standing)
            + light_on_ground(0, -9, 8, EMBER, .38) + veil(HEIGHT - SPARE - 440, HEIGHT - SPARE, shade, 0, .7)
            + veil(HEIGHT - SPARE, HEIGHT, shade, .7, 1))


def obstacle(name):
    rng = random.Random(name)
    return place(160, 186, chapters[name][0](rng)[3](rng))


# For each nest: the chapter in whose land it lies, and the colour of its light
NESTS = {'Rotwood': ('Wolfwood', '#9CF06A'), 'Bone': ('GraveCity', '#6AF0C8'), 'Frost': ('FrostPass', '#C8F4FF'),
         'Ash': ('CinderVale', '#FF8A35'), 'Eclipse': ('EclipseGate', '#F0485E')}
NEST_Z = 5.2  # the nest's place in World/Parts/Nestground.xml, in metres


def nest_field(name):
    """Draws the chapter's battlefield darker, with the nest's light running through the ground like veins."""
    land, shine = NESTS[name]
    rng = random.Random(name)

    def vein(turn, reach):
        points, far = [], 1.4
        while far < reach:
            points.append((math.cos(turn) * far, NEST_Z + math.sin(turn) * far))
            turn, far = turn + rng.uniform(-.22, .22), far + rng.uniform(.7, 1.2)
        return flat(points, closed=False)

    veins = [vein(turn * math.tau / 15 + rng.uniform(-.1, .1), rng.uniform(4, 9)) for turn in range(15)]
    return (battlefield(land) + path(f'M0 0H{WIDTH}V{HEIGHT}H0Z', '#0C0E1E', 0, .34)
            + path(blot(rng, 0, NEST_Z, 4.6, 3.2), '#0C0E1E', 0, .3) + path(blot(rng, 0, NEST_Z, 3.2, 2.2), '#0C0E1E', 0, .4)
            + line(''.join(veins), '#0C0E1E', 16, .45) + line(''.join(veins), shine, 5, .5)
            + light_on_ground(0, NEST_Z, 7, shine, .5) + light_on_ground(0, -8.6, 7, EMBER, .42))


# --- the map. The land of a chapter overlaps its neighbours by BORDER units, and its lower edge fades into the land below.
# The road has to be the same as in ui_map_window.cpp, which places the nights.

MAP_WIDTH, MAP_HEIGHT, BORDER, NIGHTS, STEP, SWING = 960, 3360, 180, 20, 150, 300
# Chapters with ponds in the bends of the road: the colours of the water and of its gleams
POOLS = {'DrownedBell': ('#1F4C56', '#7CC8C4'), 'CinderVale': ('#C8431E', '#FFC25A'), 'FrostPass': ('#86B8DC', '#F2FAFF'),
         'SaltTombs': ('#DCE4D8', '#FFFFFF'), 'EclipseGate': ('#A8304A', '#FF8A9A')}


def on_the_road(night):
    return MAP_WIDTH / 2 + SWING * math.sin(night * math.pi / 5), MAP_HEIGHT - BORDER - STEP * (night + .5)


def patch(rng, x, y, wide, high, colour, opacity):
    turns = [i * math.tau / 11 for i in range(11)]
    return path(smooth([(x + math.cos(turn) * wide * rng.uniform(.75, 1.15), y + math.sin(turn) * high * rng.uniform(.75, 1.15))
                        for turn in turns]), colour, 0, opacity)


def land(name):
    draw, _, (far, near), road, _ = chapters[name]
    rng = random.Random(name + ' from above')
    _, _, standing, _, mark = draw(rng)
    ground = mix(far, near, .5)
    rising = MAP_HEIGHT - 2 * BORDER
    glows.append(f'<linearGradient id="border" gradientUnits="userSpaceOnUse" x1="0" y1="{rising}" x2="0" y2="{MAP_HEIGHT}">'
                 f'<stop offset="0" stop-color="{ground}"/><stop offset="1" stop-color="{ground}" stop-opacity="0"/></linearGradient>')
    drawn = path(f'M0 0H{MAP_WIDTH}V{MAP_HEIGHT}H0Z', 'url(#border)', 0)
    anywhere = lambda: (rng.uniform(0, MAP_WIDTH), rng.uniform(0, rising))
    for colour, opacity in ((dark(near, .45), .14), (light(road, .3), .12)) * 9:
        drawn += patch(rng, *anywhere(), rng.uniform(90, 260), rng.uniform(50, 130), colour, opacity)
    drawn += line(''.join(f'M{x:.0f} {y:.0f}q7 -13 14 0q6 -9 12 0' for x, y in (anywhere() for _ in range(90))), dark(near, .5), 4, .3)

    # There is room in the bends of the road: the landmark is in the first, and ponds are in the others.
    bends = [(MAP_WIDTH / 2 - side * 235, on_the_road(night)[1]) for night, side in ((2.5, 1), (7.5, -1), (12.5, 1), (17.5, -1))]
    things = [(bends[0][1] + 130, bends[0][0], mark(), 1)]
    taken = [(bends[0][0], bends[0][1], 250)]
    for x, y in bends[1:] if name in POOLS else []:
        deep, gleam = POOLS[name]
        x, y = x + rng.uniform(-50, 50), y + rng.uniform(-110, 110)
        shape = rng.getstate()
        for grown, colour in ((12, dark(ground, .35)), (0, deep)):
            rng.setstate(shape)
            drawn += patch(rng, x, y, 130 + grown, 74 + grown, colour, 1)
        drawn += line(f'M{x - 70:.0f} {y - 12:.0f}h60M{x + 4:.0f} {y + 16:.0f}h70M{x - 30:.0f} {y + 36:.0f}h36', gleam, 6, .7)
        taken.append((x, y, 190))
    way = [on_the_road(i / 4) for i in range(-8, 4 * NIGHTS + 8)]
    for _ in range(900):
        x, y = rng.uniform(10, MAP_WIDTH - 10), rng.uniform(BORDER, rising + 60)
        if (min(math.hypot(x - a, y - 50 - b) for a, b in way) > 155
                and all(math.hypot(x - a, y - 30 - b) > reach for a, b, reach in taken)):
            things.append((y, x, rng.choice(standing)(rng), rng.uniform(.62, .85)))
            taken.append((x, y - 30, 92))
    for y, x, thing, size in sorted(things, key=lambda each: each[0]):
        drawn += place(round(x), round(y), thing, 0, round(size, 2), size < 1 and x > MAP_WIDTH / 2)
    return drawn


def city():
    """Draws the city at the beginning of the road."""
    rng = random.Random('city')
    wall, roof, lit = '#565B84', '#8A4F4A', '#FFC46A'
    house = lambda x, y, wide, high: (path(f'M{x} {y}v-{high}h{wide}v{high}z', '#6A5A70', 0)
                                      + path(f'M{x - 8} {y - high}l{wide // 2 + 8} -{wide * 5 // 8}l{wide // 2 + 8} {wide * 5 // 8}z', roof, 0)
                                      + path(f'M{x + wide // 2 - 8} {y - high + 14}h16v22h-16z', lit, 0))
    rows = ''.join(house(x + rng.randint(-8, 8), y, rng.choice((56, 64, 72)), rng.randint(44, 70))
                   for y, count in ((236, 5), (286, 7), (336, 8)) for x in [round(322 + (i - count / 2) * 72) for i in range(count)])
    tower = lambda x, top, wide: (path(f'M{x} 420V{top}h{wide}V420z' + ''.join(f'M{x - 8 + i * (wide + 16) / 4:.0f} {top + 20}v-44h{(wide + 16) / 7:.0f}v44z' for i in range(4))
                                       + f'M{x - 8} {top + 20}v-20h{wide + 12}v20z', wall, 0)
                                  + path(f'M{x + wide // 2 - 8} {top + 50}h16v34h-16z', lit, 0))
    teeth = ''.join(f'M{x} 340v-26h22v26z' for x in range(40, 600, 42))
    return (glow(320, 300, 320, EMBER, .5) + oval(320, 540, 310, 40, '#0C0E1E', 0, .35) + glow(320, 130, 130, EMBER, .6)
            + path('M282 340V196H270V172H370V196H358V340Z', '#7A6A84', 0) + path('M320 172H370V196H358V340H320Z', '#67587A', 0)
            + flame(320, 172, 1.5, outline=0) + place(0, 120, rows)
            + place(0, 120, path(f'M24 420V336H616V420Z{teeth}', '#4C5178', 0) + line('M40 372H220M90 396H250M420 372H600M390 396H540', dark(wall, .4), 6, .5)
                    + tower(6, 290, 62) + tower(572, 290, 62) + tower(226, 276, 54) + tower(360, 276, 54)
                    + path('M280 420V372A40 40 0 0 1 360 372V420Z', lit, 0) + glow(320, 400, 120, EMBER, .5)))


if __name__ == '__main__':
    write('Chapters', 'City_Map', 640, 620, city)
    for name in chosen(chapters):
        write('Chapters', f'{name}_Map', MAP_WIDTH, MAP_HEIGHT, lambda: land(name))
        write('Chapters', name, WIDTH, HEIGHT, lambda: battlefield(name))
        write('Chapters', f'{name}_Obstacle', 320, 200, lambda: obstacle(name))
    for nest in NESTS:
        write('Chapters', f'Nest{nest}', WIDTH, HEIGHT, lambda: nest_field(nest))
