#!/usr/bin/env python3
"""Draws all units, or only those that are named, as in `draw_units.py Bram`: the puppet that moves on the battlefield, the
whole figure, the small picture for lists, and the portrait for dialogs. Also writes the templates of their bodies.

A unit is a function in drawing/ that returns its layers from back to front. The picture for lists consists of `behind`,
`body` and `head`, so keep long weapons out of these layers.
"""
from arguments import chosen
from drawing.puppets import Puppet
from drawing.parts import dark, outlined, light, units, write
import drawing.heroes
import drawing.night
import drawing.city


def write_unit(name):
    draw, colour, (tile_x, tile_y, tile_size), (left, top, right) = units[name]

    def figure():
        return outlined(''.join(draw().values()))

    def tile():
        layers = draw()
        bust = ''.join(layers.get(layer, '') for layer in ('behind', 'body', 'head'))
        size = .98 * tile_size
        return (f'<rect width="128" height="128" rx="14" fill="{dark(colour, .45)}"/>\n'
                f'<circle cx="64" cy="60" r="50" fill="{light(colour, .1)}" fill-opacity=".4"/>\n'
                + outlined(bust, 64 - (130 + tile_x) * size, 70 - (92 + tile_y) * size, size)
                + f'<rect x="2.5" y="2.5" width="123" height="123" rx="12" fill="none" stroke="{light(colour, .25)}" stroke-width="5"/>\n')

    def portrait():
        size = min(400 / (right - left), 480 / (212 - top), 2.4)
        return outlined(''.join(draw().values()), 260 - (left + right) / 2 * size, 480 - 212 * size, size)  # leaves some room for glows

    puppet = Puppet(name)
    puppet.write_sheet()
    puppet.write_body()
    if puppet.body.attack:
        write('Figures', name, 256, 256, figure)
        write('Units', name, 128, 128, tile)
    write('Portraits', name, 520, 480, portrait)


if __name__ == '__main__':
    for name in chosen(units):
        write_unit(name)
