"""Pictures to judge cars by, in the game's light.

    blender -b -P art/cars/preview.py -- OUT.png                  the whole family, seen from the front
    blender -b -P art/cars/preview.py -- OUT.png rear             from behind; also side, above, far (coarse levels)
    blender -b -P art/cars/preview.py -- OUT.png front hatchback  one car, large
"""
import math
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

import family  # noqa: E402
import kit  # noqa: E402

# How the cars are turned, and how high the camera stands, in degrees.
VIEWS = {"front": (-40, 15), "rear": (140, 17), "side": (-90, 5), "above": (-40, 45), "far": (-40, 15)}


def main():
    path, *rest = sys.argv[sys.argv.index("--") + 1:]
    view = rest.pop(0) if rest and rest[0] in VIEWS else "front"
    cars = [car for car in family.FAMILY if car.name in rest or not rest]
    turn, high = VIEWS[view]
    kit.clear()
    kit.HOURS["noon"]["fog"] = 0
    shown, across = [], min(len(cars), 4)
    for i, car in enumerate(cars):
        root = family.build(car)
        root.location = (i % across * 4.9, i // across * 6.4, 0)
        root.rotation_euler = (0, 0, math.radians(turn))
        shown += [o for o in root.children_recursive if o.name.startswith("Body_LOD1" if view == "far" else (
            "Body", "Glass", "Trim", "Plate", "wheel")) and (view == "far" or "LOD" not in o.name)]
    size = (1800, 640) if len(cars) > 1 else (1400, 900)
    kit.preview(path, shown, turn=0, above=high, fov=10, size=size, samples=48, floor="yard")


if __name__ == "__main__":
    main()
