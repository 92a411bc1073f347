"""How each unit moves: its build (resources/World/Builds), and that build's clips for its attack and its skill.

`joints` moves the points about which parts turn, where those of drawing/puppets.py don't fit. `muzzle` is the point of the head that
projectiles leave, for units that don't shoot with their hands.
"""
from collections import namedtuple

from make_tables import NESTS

Body = namedtuple('Body', 'build attack skill joints muzzle', defaults=[{}, None])

bodies = {
    # Heroes
    'Bram': Body('Giant', 'Chop', 'Bash'), 'Wren': Body('Man', 'Shoot', 'Shoot'), 'Pip': Body('Man', 'Throw', 'Throw'),
    'Mosa': Body('Man', 'Wave', 'Cast'), 'Dagna': Body('Man', 'Chop', 'Chop'), 'Skarr': Body('Man', 'Slash', 'Flurry'),
    'Nib': Body('Man', 'Stab', 'Flurry'), 'Ilse': Body('Man', 'Wave', 'Cast'), 'Aldra': Body('Man', 'Slash', 'Raise'),
    'Oru': Body('Giant', 'Punch', 'Smash'), 'Vesper': Body('Man', 'Stab', 'Stab'), 'Tamsin': Body('Man', 'Shoot', 'Shoot'),
    'Nefra': Body('Robe', 'Wave', 'Cast'), 'Zuma': Body('Giant', 'Drum', 'Drum'), 'Fenn': Body('Man', 'Claw', 'Flurry'),
    'Hulda': Body('Giant', 'Chop', 'Chop'), 'Zephra': Body('Flyer', 'Wave', 'Cast'), 'Morrow': Body('Robe', 'Wave', 'Cast'),
    'Lume': Body('Robe', 'Wave', 'Cast'), 'Ignar': Body('Giant', 'Spit', 'Spit', muzzle=(222, 120)), 'Umbra': Body('Flyer', 'Slash', 'Slash'),
    'Aurel': Body('Flyer', 'Stab', 'Raise'),
    # Enemies
    'Gloomling': Body('Blob', 'Bite', 'Bite'), 'Ghoul': Body('Man', 'Claw', 'Claw'), 'BoneArcher': Body('Man', 'Shoot', 'Shoot'),
    'Nightwolf': Body('Beast', 'Bite', 'Bite', {'Head': (150, 136), 'Body': (118, 200)}), 'Packleader': Body('Beast', 'Bite', 'Rear', {'Head': (150, 136), 'Body': (118, 200)}), 'Duskbat': Body('Flyer', 'Bite', 'Bite'),
    'SaltHusk': Body('Giant', 'Punch', 'Smash'), 'Sparkthief': Body('Man', 'Throw', 'Throw'), 'Raider': Body('Giant', 'Chop', 'Bash'),
    'Hexer': Body('Robe', 'Wave', 'Cast'), 'Frostwight': Body('Man', 'Slash', 'Raise'), 'Ironhoof': Body('Bull', 'Punch', 'Smash'),
    'Gravecaller': Body('Robe', 'Wave', 'Cast'), 'Gravekin': Body('Man', 'Chop', 'Chop'), 'Crusher': Body('Giant', 'Punch', 'Smash'), 'Gargoyle': Body('Flyer', 'Claw', 'Smash'),
    'Stormheart': Body('Flyer', 'Gaze', 'Gaze', {'Head': (131, 92), 'Back': (131, 130)}),
    'Nightrider': Body('Beast', 'Bite', 'Rear', {'Head': (178, 156), 'Body': (118, 200)}),
    'Ashwyrm': Body('Wyrm', 'Spit', 'Spit', {'Head': (126, 122), 'Body': (118, 240)}, (236, 108)),
    'Eclipse': Body('Flyer', 'Gaze', 'Gaze', {'Head': (128, 120), 'ArmBack': (128, 120), 'ArmFront': (128, 120)}),
    # Nests
    **{f'Nest{name}': Body('Nest', 'Flare', 'Flare') for name, *_ in NESTS.values()},
    # Buildings and summoned units
    'Hearth': Body('Fire', 'Flare', 'Flare'), 'Ballista': Body('Tower', 'Recoil', 'Recoil'), 'Mortar': Body('Tower', 'Recoil', 'Recoil', muzzle=(156, 66)),
    'FrostSpire': Body('Tower', 'Shine', 'Shine', muzzle=(128, 40)), 'SunLens': Body('Tower', 'Shine', 'Shine', muzzle=(128, 92)),
    'Bonekin': Body('Man', 'Chop', 'Chop'), 'Decoy': Body('Tower', 'Shine', 'Shine'),
    # People who never fight
    'Odo': Body('Man', None, None),
}
