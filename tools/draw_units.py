#!/usr/bin/env python3
"""Writes the sprites of every unit, or of those named: the figure on the battlefield, the head in its tile, the portrait.

Each unit is a function in drawing/ that returns its layers from back to front. `behind`, `body` and `head` also
make the tile, so they stay free of long weapons.
"""
import pathlib
import sys

from drawing import parts
from drawing.parts import OUTLINE, dark, light, number, units
import drawing.heroes
import drawing.night
import drawing.city

ATLASES = pathlib.Path(__file__).resolve().parent.parent / 'resources' / 'Atlases'


def inked(body, x=0, y=0, size=1):
    """The outline that all shapes inherit, and where the drawing goes."""
    moved = f' transform="translate({number(x)} {number(y)}) scale({round(size, 3)})"' if size != 1 else ''
    return f'<g stroke="{OUTLINE}" stroke-width="5" stroke-linejoin="round" stroke-linecap="round"{moved}>\n{body}</g>\n'


def write(atlas, name, width, height, compose):
    parts.glows.clear()
    body = compose()
    lights = f'<defs>{"".join(parts.glows)}</defs>\n' if parts.glows else ''
    folder = ATLASES / atlas
    folder.mkdir(parents=True, exist_ok=True)
    (folder / f'{name}.svg').write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
                                        f'viewBox="0 0 {width} {height}">\n{lights}{body}</svg>\n')


def write_unit(name):
    draw, colour, (tile_x, tile_y, tile_size), (left, top, right) = units[name]

    def figure():
        return inked(''.join(draw().values()))

    def tile():
        layers = draw()
        bust = ''.join(layers.get(layer, '') for layer in ('behind', 'body', 'head'))
        size = .98 * tile_size
        return (f'<rect width="128" height="128" rx="14" fill="{dark(colour, .45)}"/>\n'
                f'<circle cx="64" cy="60" r="50" fill="{light(colour, .1)}" fill-opacity=".4"/>\n'
                + inked(bust, 64 - (130 + tile_x) * size, 70 - (92 + tile_y) * size, size)
                + f'<rect x="2.5" y="2.5" width="123" height="123" rx="12" fill="none" stroke="{light(colour, .25)}" stroke-width="5"/>\n')

    def portrait():
        size = min(400 / (right - left), 480 / (212 - top), 2.4)
        return inked(''.join(draw().values()), 200 - (left + right) / 2 * size, 480 - 212 * size, size)

    write('Figures', name, 256, 256, figure)
    write('Units', name, 128, 128, tile)
    write('Portraits', name, 400, 480, portrait)


if __name__ == '__main__':
    for chosen in sys.argv[1:] or units:
        write_unit(chosen)
