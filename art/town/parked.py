"""Cars of the town's people, parked along the streets: nobody drives them, so they are one mesh each.

    blender -b -P art/town/parked.py                    writes assets/models/parked/*.glb
    blender -b -P art/town/parked.py -- preview DIR     also draws them
"""
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
from kit import Shape  # noqa: E402
from models import write_models  # noqa: E402
from scrapyard import read  # noqa: E402

PARKED = [("estate", "sea"), ("hatchback", "tomato"), ("saloon", "cream"), ("van", "sky"), ("off-roader", "moss"), ("coupe", "brass"),
          ("hatchback", "navy"), ("saloon", "plum")]


def car(kind, paint, detail):
    """What the game itself draws of a car that stands 25 metres away, and 60."""
    shape = Shape()
    for corners, colour in read(kind, detail + 1):
        shape.face([shape.vertex(point, normal) for point, normal in corners], paint if colour == "CarPaint" else colour)
    return shape


def main():
    write_models("parked", [("%s_%s" % (kind.replace("-", ""), paint), [car(kind, paint, detail) for detail in range(2)])
                            for kind, paint in PARKED], reach=.8)


if __name__ == "__main__":
    main()
