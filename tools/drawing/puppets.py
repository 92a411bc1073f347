"""Cuts the drawing of a unit into a puppet that can move. Writes the pieces side by side on one sheet, and a template that
says how joints hold them together (src/engine/puppet.h).

Parts of the same joint become one piece, unless another part lies between them.
"""
import math
import re
import xml.etree.ElementTree as xml

from drawing.bodies import bodies
from drawing.parts import WORLD, glows, outlined, number, units, write

HOVER = 20  # the height of a flyer's feet above the ground
GAP = 3  # between the pieces on a sheet, so that no piece shows the edge of its neighbour

# For each joint: its parent, and the point about which it turns unless the drawing sets another one
JOINTS = {
    'Root': ('', (130, 246)), 'Body': ('Root', (131, 206)), 'Back': ('Body', (108, 150)), 'Tail': ('Body', (90, 200)),
    'Head': ('Body', (131, 138)), 'Eyes': ('Head', (142, 100)), 'Flame': ('Body', (128, 136)), 'Rider': ('Body', (126, 150)),
    'ArmBack': ('Body', (98, 156)), 'ArmFront': ('Body', (164, 156)), 'Weapon': ('ArmFront', (200, 172)),
    'WeaponBack': ('ArmBack', (62, 174)), 'Arrow': ('ArmFront', (140, 176)), 'WingBack': ('Body', (110, 146)),
    'WingFront': ('Body', (152, 146)), 'LegBack': ('Root', (112, 196)), 'LegFront': ('Root', (150, 196)),
    'FarLegBack': ('Root', (88, 196)), 'FarLegFront': ('Root', (168, 196)),
}
# For parts that the drawing doesn't mark with a joint: the joint of each layer
LAYERS = {'back': 'Back', 'behind': 'Head', 'body': 'Body', 'head': 'Head', 'front': 'ArmFront'}


def parts_of(layers):
    """Yields the parts of a drawing from back to front, as (joint, its place or None, SVG)."""
    for layer, drawing in layers.items():
        eyes = []
        for joint, place, inside, bare in re.findall(r'<!--(\w+)((?: \S+)*)-->(.*?)<!---->|((?:(?!<!--).)+)', drawing, re.S):
            piece = (joint or LAYERS[layer], tuple(float(value) for value in place.split()) or None, inside or bare)
            if joint == 'Eyes':
                eyes.append(piece)
            elif piece[2].strip():
                yield piece
        yield from eyes  # in front of the hair, so that the head stays in one piece


# --- the size of a drawing

def curve_points(d):
    """Yields points along a path, close enough to find its edges. The path may only have absolute commands."""
    at = start = bend = (0, 0)
    for command, rest in re.findall(r'([MLHVCSQAZ])([^MLHVCSQAZ]*)', d):
        values = [float(value) for value in re.findall(r'-?\d*\.?\d+', rest)]
        if command == 'Z':
            at = start
        elif command in 'HV':
            for value in values:
                at = (value, at[1]) if command == 'H' else (at[0], value)
                yield at
        else:
            size = {'M': 2, 'L': 2, 'Q': 4, 'S': 4, 'C': 6, 'A': 7}[command]
            for i in range(0, len(values), size):
                part = values[i:i + size]
                if command == 'A':
                    middle = ((at[0] + part[5]) / 2, (at[1] + part[6]) / 2)
                    yield from ((middle[0] + x * part[0], middle[1] + y * part[1]) for x, y in ((-1, -1), (1, 1)))
                bends = [at] + [(part[k], part[k + 1]) for k in range(0, size - 1, 2)] if command in 'CSQ' else []
                if command == 'S':
                    bends.insert(1, (2 * at[0] - bend[0], 2 * at[1] - bend[1]))
                bend = bends[-2] if bends else part[-2:]
                for step in range(1, 9) if bends else ():
                    points, t = bends, step / 8
                    while len(points) > 1:
                        points = [(a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t) for a, b in zip(points, points[1:])]
                    yield points[0]
                at = (part[-2], part[-1])
                yield at
                if command == 'M':
                    start = at


def transformed(text, matrix):
    """Returns the SVG matrix (a, b, c, d, e, f) combined with an element's own `transform`."""
    for kind, rest in re.findall(r'(\w+)\(([^)]*)\)', text or ''):
        values = [float(value) for value in rest.split()]
        if kind == 'translate':
            step = (1, 0, 0, 1, *values)
        elif kind == 'scale':
            step = (values[0], 0, 0, values[-1], 0, 0)
        else:
            c, s = math.cos(math.radians(values[0])), math.sin(math.radians(values[0]))
            step = (c, s, -s, c, 0, 0)
        a, b, c, d, e, f = matrix
        g, h, i, j, k, l = step
        matrix = (a * g + c * h, b * g + d * h, a * i + c * j, b * i + d * j, a * k + c * l + e, b * k + d * l + f)
    return matrix


def bounds(drawing):
    """Returns the left, top, right and bottom edge of a drawing, including its outlines."""
    found = []

    def visit(element, matrix):
        a, b, c, d, e, f = matrix = transformed(element.get('transform'), matrix)
        if element.tag == 'path':
            points = list(curve_points(element.get('d')))
        elif element.tag in ('ellipse', 'circle'):
            x, y = float(element.get('cx')), float(element.get('cy'))
            rx = float(element.get('rx') or element.get('r'))
            ry = float(element.get('ry') or element.get('r'))
            points = [(x + rx * math.cos(k / 8 * math.pi), y + ry * math.sin(k / 8 * math.pi)) for k in range(16)]
        else:
            points = []
        if points:
            edge = 0 if element.get('stroke') == 'none' else float(element.get('stroke-width', 5)) / 2
            edge *= math.hypot(a, b)
            found.extend((a * x + c * y + e + side * edge, b * x + d * y + f + side * edge) for x, y in points for side in (-1, 1))
        for child in element:
            visit(child, matrix)

    visit(xml.fromstring(f'<g>{drawing}</g>'), (1, 0, 0, 1, 0, 0))
    return (math.floor(min(x for x, _ in found)) - 1, math.floor(min(y for _, y in found)) - 1,
            math.ceil(max(x for x, _ in found)) + 1, math.ceil(max(y for _, y in found)) + 1)


def are_apart(first, second):
    return first[0] >= second[2] or second[0] >= first[2] or first[1] >= second[3] or second[1] >= first[3]


class Puppet:
    def __init__(self, name):
        self.name, self.body = name, bodies[name]
        self.places = {joint: place for joint, (_, place) in JOINTS.items()}
        self.pieces = []  # [joint, SVG, bounds] from back to front
        glows.clear()
        for joint, place, drawing in parts_of(units[name][0]()):
            if place:
                self.places[joint] = place
            box = bounds(drawing)
            for piece in reversed(self.pieces):
                if piece[0] == joint:
                    piece[1] += drawing
                    piece[2] = (min(piece[2][0], box[0]), min(piece[2][1], box[1]), max(piece[2][2], box[2]), max(piece[2][3], box[3]))
                    break
                if not are_apart(piece[2], box):
                    self.pieces.append([joint, drawing, box])
                    break
            else:
                self.pieces.append([joint, drawing, box])
        self.glows = list(glows)
        self.lay_weapon_behind_head()
        self.places.update(self.body.joints)
        self.joints = []
        for joint in ['Root', 'Body'] + [piece[0] for piece in self.pieces]:
            self.add(joint)
        self.pack()

    def lay_weapon_behind_head(self):
        """Moves the weapon behind the head, so that it doesn't swing through the face."""
        weapon = [piece for piece in self.pieces if piece[0] == 'Weapon']
        others = [piece for piece in self.pieces if piece[0] != 'Weapon']
        trunk = max(i for i, piece in enumerate(others) if piece[0] in ('Body', 'Head'))
        while trunk > 0 and others[trunk - 1][0] in ('Head', 'Eyes'):
            trunk -= 1
        self.pieces = others[:trunk] + weapon + others[trunk:]

    def add(self, joint):
        """Adds a joint after its parents."""
        if joint and joint not in self.joints:
            self.add(JOINTS[joint][0])
            self.joints.append(joint)

    def pack(self):
        """Arranges the pieces on the sheet in rows, the highest first."""
        sizes = [(box[2] - box[0], box[3] - box[1]) for _, _, box in self.pieces]
        self.width = max(max(w for w, _ in sizes), round(math.sqrt(sum(w * h for w, h in sizes)) * 1.15)) + 2 * GAP
        self.corners = [None] * len(sizes)
        x = y = GAP
        row = 0
        for index in sorted(range(len(sizes)), key=lambda i: -sizes[i][1]):
            w, h = sizes[index]
            if x + w + GAP > self.width:
                x, y, row = GAP, y + row + GAP, 0
            self.corners[index] = (x, y)
            x, row = x + w + GAP, max(row, h)
        self.height = y + row + GAP

    def write_sheet(self):
        def sheet():
            glows.extend(self.glows)
            return outlined(''.join(f'<g transform="translate({x - box[0]} {y - box[1]})">\n{drawing}</g>\n'
                                 for (x, y), (_, drawing, box) in zip(self.corners, self.pieces)))
        write('Puppets', self.name, self.width, self.height, sheet)

    def at(self, point):
        """Converts a point of the drawing to the puppet's units: relative to the feet, with y upward."""
        return f'{number(point[0] - 130)} {number(246 - point[1] + HOVER * (self.body.build == "Flyer"))}'

    def box(self, joints):
        """Returns the bounds of all pieces on these joints, or an empty list if there are none."""
        boxes = [box for joint, _, box in self.pieces if joint in joints]
        return boxes and (min(b[0] for b in boxes), min(b[1] for b in boxes), max(b[2] for b in boxes), max(b[3] for b in boxes))

    def muzzle(self):
        """Returns where projectiles leave the unit: a joint, and a point of the drawing."""
        if self.body.muzzle:
            return 'Head', self.body.muzzle
        for joint in ('Arrow', 'Weapon', 'WeaponBack', 'ArmFront', 'Head', 'Flame', 'Body'):
            if box := self.box((joint,)):
                left, top, right, bottom = box
                if joint in ('Arrow', 'Head', 'ArmFront'):
                    return joint, (right - 8, (top + bottom) / 2)
                return joint, ((left + right) / 2, top + 14)

    def write_body(self):
        """Writes the puppet's template and, for units that fight, the template of their body on the battlefield."""
        joints = ''
        for joint in self.joints:
            parent = JOINTS[joint][0]
            joints += f'\n      <joints name="{joint}"' + (f' parent="{parent}"' if parent else '') + f' at="{self.at(self.places[joint])}"/>'
        pieces = ''.join(f'\n      <pieces joint="{joint}" at="{self.at((box[0], box[3]))}" size="{box[2] - box[0]} {box[3] - box[1]}" '
                         f'on="{x} {self.height - y - (box[3] - box[1])}"/>'
                         for (x, y), (joint, _, box) in zip(self.corners, self.pieces))
        overrides = ''.join(f'<overrides state="{state}" clip="{clip}"/>'
                            for state, clip in (('Attack', self.body.attack), ('Skill', self.body.skill)) if clip)
        joint, muzzle = self.muzzle()
        hand = self.places['Weapon' if 'Weapon' in self.joints else joint]
        top = min(box[1] for _, _, box in self.pieces)
        middle = self.box(('Body',))
        points = {'Hud': ('Root', (130, max(top - 10, -10))), 'Center': ('Body', (130, (middle[1] + middle[3]) / 2)),
                  'Weapon': (joint, hand), 'Muzzle': (joint, muzzle)}
        followers = ''.join(f'\n      <followers object="{name}" joint="{where}" at="{self.at(at)}"/>'
                            for name, (where, at) in points.items())
        save = lambda folder, text: (WORLD / folder / f'{self.name}.xml').write_text(
            '<?xml version="1.0" encoding="UTF-8"?>\n<!-- Written by tools/draw_units.py -->\n' + text)
        save('Puppets', f"""<Object name="{self.name}">
  <Animator controller="{{controller=World/Builds/{self.body.build}}}">{overrides}</Animator>
  <Puppet picture="Atlases/Puppets/{self.name}" left="{{left=false}}"{' turns="false"' if self.body.build == 'Fire' else ''}>{joints}{pieces}{followers}
  </Puppet>
  {''.join(f'<Object name="{name}"/>' for name in points)}
</Object>
""")
        if self.body.attack:
            save('Units', f'<Use template="World/Parts/Body" name="{self.name}" unit="{self.name}"/>\n')
