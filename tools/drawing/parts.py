"""Building blocks for drawings: outlined shapes, limbs, glows, faces, bodies and weapons. All return SVG text.

A unit is drawn in a square of 256 units and faces right. Its feet are at y = 246, its head is around (130, 92).

Parts that move on their own are marked with their joint, by moving() and held(). Legs, arms and eyes are marked already.

Shapes have a dark outline, which they inherit from the group that outlined() puts around the whole drawing.
"""
import math
import pathlib
import re

RESOURCES = pathlib.Path(__file__).resolve().parent.parent.parent / 'resources'
ATLASES, WORLD = RESOURCES / 'Atlases', RESOURCES / 'World'
OUTLINE = '#14162B'
glows = []  # the gradients of the current drawing; write() puts them into its file


# --- colours and shapes

def mix(first, second, share):
    """Returns a colour between two others. At `share` 0 it is the first."""
    parts = lambda colour: [int(colour[i:i + 2], 16) for i in (1, 3, 5)]
    return '#' + ''.join(f'{round(a + (b - a) * share):02X}' for a, b in zip(parts(first), parts(second)))


def dark(colour, share=.3):
    return mix(colour, '#1B1E33', share)


def light(colour, share=.35):
    return mix(colour, '#FFF6E4', share)


def number(value):
    """Returns a number as short text with one decimal at most."""
    return f'{value:.1f}'.rstrip('0').rstrip('.')


def edge(width):
    """Returns the attribute for an outline: None keeps the inherited one, and 0 removes it."""
    return '' if width is None else ' stroke="none"' if width == 0 else f' stroke-width="{width}"'


def path(d, fill, outline=None, opacity=None):
    """Draws a filled shape. See edge() for `outline`."""
    clear = '' if opacity is None else f' fill-opacity="{opacity}"'
    return f'<path d="{d}" fill="{fill}"{clear}{edge(outline)}/>\n'


def oval(x, y, rx, ry, fill, outline=None, opacity=None):
    clear = '' if opacity is None else f' fill-opacity="{opacity}"'
    return f'<ellipse cx="{number(x)}" cy="{number(y)}" rx="{rx}" ry="{ry}" fill="{fill}"{clear}{edge(outline)}/>\n'


def line(d, colour, width=4, opacity=None):
    """Draws a line without an outline, for details inside a shape."""
    clear = '' if opacity is None else f' stroke-opacity="{opacity}"'
    return f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{width}"{clear}/>\n'


def limb(d, colour, width):
    """Draws an outlined line, for arms, legs, tails and shafts."""
    return line(d, OUTLINE, width + 10) + line(d, colour, width)


def place(x, y, body, turn=0, size=1, flip=False):
    """Moves a part that was drawn around the origin to its place."""
    turned = f' rotate({turn})' if turn else ''
    sized = f' scale({-size if flip else size} {size})' if size != 1 or flip else ''
    return f'<g transform="translate({x} {y}){turned}{sized}">\n{body}</g>\n'


def star(x, y, radius, points=4, inner=.4, turn=0):
    """Returns the path of a star. `inner` is how far its inner corners are from the middle, as a share of the radius."""
    corners = []
    for index in range(points * 2):
        angle = math.radians(turn - 90 + index * 180 / points)
        reach = radius if index % 2 == 0 else radius * inner
        corners.append(f'{number(x + reach * math.cos(angle))} {number(y + reach * math.sin(angle))}')
    return 'M' + 'L'.join(corners) + 'Z'


def glow(x, y, radius, colour, strength=.8):
    name = f'g{len(glows)}'
    glows.append(f'<radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="{x}" cy="{y}" r="{radius}">'
                 f'<stop offset="0" stop-color="{colour}" stop-opacity="{strength}"/>'
                 f'<stop offset="1" stop-color="{colour}" stop-opacity="0"/></radialGradient>')
    return f'<circle cx="{x}" cy="{y}" r="{radius}" fill="url(#{name})" stroke="none"/>\n'


def fade(top, bottom, height, above=1):
    """Returns a fill that changes from one colour to another down the picture. `above` is the opacity at the top."""
    name, clear = f'g{len(glows)}', '' if above == 1 else f' stop-opacity="{above}"'
    glows.append(f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="{height}">'
                 f'<stop offset="0" stop-color="{top}"{clear}/><stop offset="1" stop-color="{bottom}"/></linearGradient>')
    return f'url(#{name})'


def flame(x, y, size=1, colour='#FF8A35', core='#FFE09A', outline=None):
    """Draws a flame that stands on (x, y). At size 1 it is 60 units high."""
    def tongue(scale, base):
        at = lambda a, b: f'{number(x + a * scale)} {number(base + b * scale)}'
        return (f'M{at(2, -60)}C{at(6, -44)} {at(24, -36)} {at(24, -18)}C{at(24, -4)} {at(12, 0)} {at(0, 0)}'
                f'C{at(-13, 0)} {at(-24, -6)} {at(-24, -19)}C{at(-24, -30)} {at(-16, -34)} {at(-13, -43)}'
                f'C{at(-7, -40)} {at(0, -46)} {at(2, -60)}Z')
    return path(tongue(size, y), colour, outline) + path(tongue(size * .5, y - 3 * size), core, 0)


def moving(joint, drawing, at=None):
    """Marks a part that moves with a joint. `at` is the point about which the joint turns, if it isn't the usual one."""
    return f'<!--{joint}{"" if at is None else f" {at[0]} {at[1]}"}-->{drawing}<!---->'


def held(x, y, body, turn=0, size=1, flip=False, joint='Weapon'):
    """Places a weapon that was drawn around the hand that holds it."""
    return moving(joint, place(x, y, body, turn, size, flip), (x, y))


# --- bodies

HEAD = 'M84 94C84 62 104 48 131 48C160 48 178 64 178 94C178 122 158 137 132 137C104 137 84 122 84 94Z'


def legs(trousers, boots, left=112, right=150, hip=196):
    return ''.join(moving(joint, limb(f'M{x} {hip}V230', trousers, 17)
                          + path(f'M{x - 14} 246V232Q{x - 12} 222 {x} 222Q{x + 20} 224 {x + 20} 246Z', boots), (x, hip))
                   for joint, x in (('LegBack', left), ('LegFront', right)))


def shapes_of(d, colour):
    """Returns a list with a shape for each part of the path."""
    return [path(shape, colour) for shape in re.findall('M[^M]+', d)]


def limb_pair(d, colour, width, ends, joints=('LegBack', 'LegFront')):
    """Draws two limbs that move on their own. `ends` are their feet or hands."""
    drawn = ''
    for bone, end, joint in zip(re.findall('M[^M]+', d), ends, joints):
        drawn += moving(joint, limb(bone, colour, width) + end, re.match(r'M(\d+) (\d+)', bone).groups())
    return drawn


def torso(colour, half=36, top=138, bottom=206):
    shoulder = round(half * .82)
    return (path(f'M{130 - shoulder} {top + 10}Q130 {top - 12} {130 + shoulder} {top + 10}L{130 + half} {bottom}'
                 f'Q130 {bottom + 12} {130 - half} {bottom}Z', colour)
            + path(f'M{130 - shoulder + 3} {top + 12}Q{130 - half + 8} {bottom - 20} {130 - half + 3} {bottom - 1}'
                   f'Q{130 - half + 20} {bottom + 4} {130 - half + 20} {bottom + 4}L{130 - shoulder + 18} {top + 4}Z',
                   dark(colour, .25), 0))


def arm(d, sleeve, x, y, hand, width=16):
    """Draws a sleeve along the path `d`, with a hand at (x, y)."""
    shoulder = tuple(int(part) for part in re.match(r'M(\d+) (\d+)', d).groups())
    return moving('ArmBack' if shoulder[0] < 131 else 'ArmFront', limb(d, sleeve, width) + oval(x, y, 11, 10, hand), shoulder)


def eyes(colour=OUTLINE, near=126, far=158, y=100, ry=9, shine=True):
    """Draws two eyes. With `far` None, draws only the near one, because something covers the other."""
    drawn = ''.join(oval(x, y, rx, ry, colour, 0) for x, rx in ((near, 6.5), (far, 6)) if x)
    if shine:
        drawn += ''.join(oval(x + 2, y - 4, 2.4, 2.8, '#fff', 0) for x in (near, far) if x)
    return moving('Eyes', drawn, ((near + (far or near)) // 2, y))


def pupils(near, far, y, rx, ry):
    return moving('Eyes', oval(near, y, rx, ry, OUTLINE, 0) + oval(far, y, rx, ry, OUTLINE, 0))


def brows(colour, tilt=4, near=126, far=158, y=84):
    """Draws eyebrows. With a tilt above 0 they look fierce, below 0 mild."""
    return line(f'M{near - 9} {y - tilt // 2}L{near + 8} {y + tilt}M{far - 7} {y + tilt}L{far + 8} {y - tilt // 2}', colour, 5)


def mouth(kind='smile', x=144, y=119, colour=OUTLINE):
    shapes = {'smile': f'M{x - 8} {y}Q{x} {y + 8} {x + 9} {y - 1}', 'flat': f'M{x - 7} {y + 2}H{x + 8}',
              'grim': f'M{x - 8} {y + 4}Q{x} {y - 3} {x + 9} {y + 3}', 'smirk': f'M{x - 7} {y + 2}Q{x + 4} {y + 5} {x + 11} {y - 4}'}
    return line(shapes[kind], colour, 4)


def head(skin, shape=HEAD, blush=True):
    drawn = path(shape, skin)
    drawn += path('M87 94C87 122 106 134 132 134C140 134 148 132 155 128C126 128 104 112 102 66C92 72 87 82 87 94Z',
                  dark(skin, .2), 0)
    if blush:
        drawn += oval(114, 114, 8, 5, '#E5605A', 0, .35) + oval(167, 114, 6, 5, '#E5605A', 0, .35)
    return drawn


def teeth(points, size=9, up=True, colour='#F6EBD8'):
    """Draws small fangs at these points."""
    rise = -size if up else size
    return ''.join(path(f'M{x - size // 2} {y}L{x} {y + rise}L{x + size // 2} {y}Z', colour, 3) for x, y in points)


# --- weapons, drawn around the hand at the origin and pointing up

def sword(blade='#E4E9F7', hilt='#FF9E43', length=92, half=8):
    return (path(f'M{-half} -12V{-length + 14}L0 {-length}L{half} {-length + 14}V-12Z', blade)
            + line(f'M0 {-length + 14}V-18', dark(blade, .25), 3)
            + path('M-5 -8H5V18H-5Z', '#8A4E32') + path('M-20 -16H20V-7H-20Z', hilt))


def dagger(blade='#E4E9F7', hilt='#8A4E32'):
    return (path('M-6 -10V-32L2 -46L7 -30V-10Z', blade) + path('M-12 -13H12V-6H-12Z', hilt)
        + path('M-4 -6H4V10H-4Z', hilt))


def axe(blade='#C5CDE4', shaft='#8A4E32', shine='#F6EBD8'):
    return (limb('M0 24V-62', shaft, 6) + path('M4 -66C22 -80 40 -76 46 -62C50 -46 44 -30 34 -24C26 -34 14 -36 4 -36Z', blade)
            + path('M45 -62C50 -46 44 -30 34 -25L31 -30C38 -38 41 -50 39 -66Z', shine, 0)
            + path('M-6 -68H7V-34H-6Z', dark(blade, .35)))


def staff(length=150, down=60, colour='#8A5A36', width=7):
    return limb(f'M0 {down}V{down - length}', colour, width)


def bow(height=60, depth=26, wood='#B0713F', string='#F6EBD8'):
    """Draws a bow that bends to the right, with its grip at the origin."""
    return (line(f'M{-depth} {-height}L{-depth} {height}', string, 2.5)
            + limb(f'M{-depth} {-height}Q{-depth + 8} {-height // 2 - 6} 0 -12V12Q{-depth + 8} {height // 2 + 6} {-depth} {height}', wood, 7))


def arrow(length=70, head_colour='#F6EBD8', feather='#E5605A'):
    """Draws an arrow that points right, with its end at the origin."""
    return (limb(f'M0 0H{length}', '#B0713F', 3) + path(f'M{length} -8L{length + 17} 0L{length} 8Z', head_colour, 3)
            + path('M-6 -6H8L12 0L8 6H-6L0 0Z', feather, 3))


def shield(width, height, face, rim):
    half = width // 2
    outer = f'M{-half} {-height // 2}Q0 {-height // 2 - 12} {half} {-height // 2}V{height // 4}Q{half} {height // 2 - 6} 0 {height // 2 + 4}Q{-half} {height // 2 - 6} {-half} {height // 4}Z'
    return path(outer, rim) + f'<g transform="scale(.82 .86)">{path(outer, face, 0)}</g>\n'


def skull(bone='#E8DFC4', glowing='#4FE08A'):
    return (path('M86 88C86 60 106 44 132 44C160 44 178 60 178 88C178 102 172 108 170 112V128Q150 142 112 134L108 116C96 112 86 104 86 88Z', bone)
            + path('M89 88C89 102 98 110 111 114L114 131Q124 134 134 135C112 118 104 88 112 52C98 58 89 70 89 88Z', dark(bone, .2), 0)
            + oval(126, 94, 12, 13, OUTLINE, 0) + oval(160, 93, 11, 13, OUTLINE, 0)
            + oval(128, 95, 5, 6, glowing, 0) + oval(161, 94, 5, 6, glowing, 0)
            + path('M142 108L148 108L146 116Z', OUTLINE, 0)
                + line('M122 122V133M134 124V135M146 124V135M158 121V132', OUTLINE, 3))


# --- writing sprites

def outlined(body, x=0, y=0, size=1):
    """Gives all shapes of a drawing their dark outline, and optionally moves and scales the drawing."""
    moved = f' transform="translate({number(x)} {number(y)}) scale({round(size, 3)})"' if size != 1 else ''
    return f'<g stroke="{OUTLINE}" stroke-width="5" stroke-linejoin="round" stroke-linecap="round"{moved}>\n{body}</g>\n'


def write(atlas, name, width, height, compose):
    """Writes a sprite. `compose` is a function that returns the drawing: glow() and fade() collect gradients for this file."""
    glows.clear()
    body = compose()
    lights = f'<defs>{"".join(glows)}</defs>\n' if glows else ''
    body = re.sub('<!--.*?-->', '', body)
    folder = ATLASES / atlas
    folder.mkdir(parents=True, exist_ok=True)
    (folder / f'{name}.svg').write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
                                        f'viewBox="0 0 {width} {height}">\n{lights}{body}</svg>\n')


# --- common colours

STEEL, CREAM, COPPER, EMBER, BONE = '#A9B4D6', '#F6EBD8', '#C98A4B', '#FF9E43', '#E8DFC4'
SKIN, PALE = '#F0C09A', '#E9E2EC'

units = {}  # all units by name


def unit(colour, tile=(0, 0, 1), frame=(20, 6, 240)):
    """Registers the decorated function as a unit. `tile` moves and scales the head in the unit's small picture. `frame` is the
    left, top and right edge of the figure above its knees, which fills the portrait."""
    def register(draw):
        units[draw.__name__] = (draw, colour, tile, frame)
        return draw
    return register
