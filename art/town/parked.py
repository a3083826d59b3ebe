"""Cars of the town's people, parked along the streets: nobody drives them, so they are one mesh each.

    blender -b -P art/town/parked.py                    writes assets/models/parked/*.glb
    blender -b -P art/town/parked.py -- preview DIR     also draws them
"""
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
from kit import UP, BVHTree, Shape, Vector, directions  # noqa: E402
from models import write_models  # noqa: E402
from scrapyard import read  # noqa: E402

PARKED = [("estate", "sea"), ("hatchback", "tomato"), ("saloon", "cream"), ("van", "sky"), ("off-roader", "moss"), ("coupe", "brass"),
          ("hatchback", "navy"), ("saloon", "plum")]
SHELL = ("CarPaint", "window", "tyre", "rim", "steel", "under")
INSIDE = ("seat", "lining", "carpet", "leather", "cabin")
PROUD = .006                                          # details stand out of the coarser shell


def outside(faces):
    """Those that somebody who walks round the car can see: panes are dark, and nobody looks below."""
    points, polygons = [], []
    for corners, _ in faces:
        polygons.append([len(points) + k for k in range(len(corners))])
        points += [point for point, _ in corners]
    tree, ways = BVHTree.FromPolygons(points, polygons), directions(60)

    def is_seen(corners):
        normal = sum((n for _, n in corners), Vector()).normalized()
        if normal.z < -.4:
            return False
        frame = UP.rotation_difference(normal).to_matrix()
        middle = sum((point for point, _ in corners), Vector()) / len(corners)
        starts = [middle + normal * .004, *(point.lerp(middle, .1) + normal * .004 for point, _ in corners)]
        return any(way.z > -.02 and tree.ray_cast(start, way, 4)[3] is None for start in starts for way in (frame @ ray for ray in ways))
    return [face for face in faces if is_seen(face[0])]


def near(kind):
    """The shell of the car that stands 25 metres away, with lamps, mirrors, seams and handles of the one that drives."""
    details = [([(point + normal * PROUD, normal) for point, normal in corners], paint) for corners, paint in read(kind, 0)
               if paint not in SHELL and not paint.startswith(INSIDE)]
    return outside([face for face in read(kind, 1) if face[1] in SHELL] + details)


def car(kind, paint, detail):
    """Near, and as the game draws cars that stand 60 metres away."""
    shape = Shape()
    for corners, colour in read(kind, 2) if detail else near(kind):
        shape.face([shape.vertex(point, normal) for point, normal in corners], paint if colour == "CarPaint" else colour)
    return shape


def main():
    write_models("parked", [("%s_%s" % (kind.replace("-", ""), paint), [car(kind, paint, detail) for detail in range(2)])
                            for kind, paint in PARKED], reach=.8)


if __name__ == "__main__":
    main()
