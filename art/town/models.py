"""Writes a family of static models, each with its levels of detail, and draws the family on request."""
import os
import sys

sys.path.insert(0, os.path.join(os.path.dirname(os.path.realpath(__file__)), ".."))
import bpy  # noqa: E402
from kit import bake_occlusion, clear, empty, export, preview  # noqa: E402
from rooms import light_rooms  # noqa: E402


def write_models(family, models, reach=1.5, lift=.004, ground=True, turn=30, above=10, floor="paving",
                 lamps=(), roof=None):
    """Models are pairs of a name and its shapes, finest first; a third value names places: {"Light": (x, y, z)}.

    With `-- preview DIR` on the command line the family is also drawn, at noon and at night, one row of
    finest models; `-- preview DIR NAME` draws a single one from near. A roof is a shape that keeps the sky from them.
    """
    extra = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    only = extra[2:]
    clear()
    shown, x, above_all = [], 0.0, roof and [roof.object("roof")]
    for name, shapes, *places in models:
        if only and name not in only:
            continue
        root = None
        for level, shape in enumerate(shapes):
            obj = shape.object(name + ("_LOD%d" % level if level else ""), root)
            bake_occlusion([obj], reach, blockers=above_all, lift=lift, ground=ground, inset=.06, bounce=0 if roof else .55)
            if lamps:                                 # of a big dim room; they shine on its paints, see rooms.py
                light_rooms(obj, lamps, .26)
            root = root or obj
        for place, at in (places[0] if places else {}).items():
            empty(place, root, at)
        export("%s/%s.glb" % (family, name), [root])
        for child in list(root.children):
            bpy.data.objects.remove(child)
        wide = root.dimensions.x
        root.location.x = x + wide / 2 if shown else 0
        x = root.location.x + wide / 2 + max(.2, wide * .12)
        shown.append(root)
    if extra[:1] == ["preview"]:
        for hour in ("noon", "night"):
            preview(os.path.join(extra[1], "%s-%s.png" % (only[0] if only else models[0][0], hour)), shown, hour=hour,
                    size=(1280, 640), fov=34, turn=turn, above=above, floor=floor)
