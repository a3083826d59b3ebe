"""The player's fist round the grips of the wash's lance and the fuel's nozzle: shown only while he holds them.

    blender -b -P art/player/fists.py         writes assets/models/player/lance_fist.glb and nozzle_fist.glb

Each has its place in the tool's own directions: hang it under the tool without a pose of its own.
"""
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.join(os.path.dirname(HERE), "people"), os.path.join(os.path.dirname(HERE), "town")]
from mathutils import Matrix  # noqa: E402

from arm import holding  # noqa: E402
from fuel import UPRIGHT  # noqa: E402
from kit import Shape, place  # noqa: E402
from lance import ASIDE  # noqa: E402
from models import write_models  # noqa: E402

LANCE = ASIDE @ Matrix(((-1, 0, 0, 0), (0, .447, .894, -.115), (0, .894, -.447, .195), (0, 0, 0, 1)))
NOZZLE = UPRIGHT @ place((0, .068, -.078), 0, 42)

if __name__ == "__main__":
    write_models("player", [("lance_fist", [Shape().add(holding((.72, .88, .92, .95), .75), LANCE)]),
                            ("nozzle_fist", [Shape().add(holding((.78, .88, .92, .95), .75), NOZZLE)])], reach=.12, ground=False)
