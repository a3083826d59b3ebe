"""The people of Brassmeadow: a new one is a few words and numbers in PEOPLE.

    blender -b -P art/people/family.py                  writes assets/models/people
"""
import os
import sys
from types import SimpleNamespace

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

import body  # noqa: E402
import clothes  # noqa: E402
import dog  # noqa: E402
import gltf  # noqa: E402
import head  # noqa: E402
import kit  # noqa: E402
import motion  # noqa: E402
from figure import Figure, Surface  # noqa: E402
from skeleton import BONES, SIDES, TALL  # noqa: E402

# Half widths and depths of a body 1.72 tall, in metres; thicknesses of limbs; then parts of the face against the usual.
MAN = dict(hips=.156, seat=.106, belly=.106, waist=.146, chest=.154, bust=.110, neck=.054, arm=.052, hand=1, leg=.084,
           jaw=1.03, cheeks=1, eyes=1, brows=1.1, brow_height=0, brow_arch=.003, brow_tilt=0, nose=1.05, mouth=1,
           smile=.005)
WOMAN = dict(MAN, hips=.158, belly=.098, waist=.126, chest=.140, bust=.116, neck=.046, arm=.046, hand=.94, leg=.081,
             jaw=.94, brows=.75, brow_arch=.004, nose=.88, smile=.006)
SLIM = dict(belly=-.010, waist=-.012, hips=-.006, arm=-.003, leg=-.005, cheeks=-.03)
STOUT = dict(belly=.044, waist=.030, hips=.014, seat=.016, chest=.010, bust=.016, neck=.006, arm=.005, leg=.007,
             jaw=.08, cheeks=.05)
STRONG = dict(chest=.014, bust=.008, waist=.004, neck=.006, arm=.007, leg=.004, jaw=.05)


class Person:
    """`wears` lists garments with their colours, from the top down; what is laid over them comes last.

    `build` changes the measures of a man or woman, and single measures may be given instead.
    """
    clips = None                                     # everybody shares those of clips.glb

    def __init__(self, name, kind, tall, skin, hair, wears, build=None, shoes="shoe", **measures):
        self.name, self.scale, self.skin, self.shoes = name, tall / TALL, skin, shoes
        self.style, self.hair = hair.split(" ", 1)
        self.wears = [(part.split() + [""])[:2] for part in wears.split(",")]
        self.measures = {key: value + (build or {}).get(key, 0) for key, value in kind.items()}
        self.measures.update(measures, tucked=self.wears[0][0] in clothes.TUCKED)

    def paints(self):
        tone = self.skin.replace("skin", "")
        return {"skin": self.skin, "cheek": "cheek" + tone, "brow": self.hair, "hair": self.hair,
                "lips": "lips dark" if tone in (" dark", " deep") else "lips", "shine": "white", "belt": "leather",
                "button": "white", "zip": "brass cloth", "badge": "brass cloth"}

    def figure(self, far=False):
        m, fig, surface = SimpleNamespace(**self.measures), Figure(far), None
        on_head = [(name, colour) for name, colour in self.wears if hasattr(head, name)]
        for name, colour in self.wears:
            if name in clothes.OVER:
                surface = surface or Surface(fig)
                getattr(clothes, name)(fig, m, surface, colour + " cloth")
            elif (name, colour) not in on_head:
                getattr(clothes, name)(fig, m, colour + " cloth")
        body.neck(fig, m)
        for fig.side in SIDES:
            body.hand(fig, m)
            body.shoe(fig, self.shoes)
        skull, face = head.head(fig, m, self.style)
        for name, colour in on_head:
            getattr(head, name)(fig, skull, face, colour + " cloth")
        return fig


PEOPLE = [
    Person("anna", WOMAN, 1.68, "skin", "long hair", "pullover brass, trousers plum, bag tomato"),
    Person("bruno", MAN, 1.80, "skin", "parted hair", "jacket green, trousers slate", brow_tilt=-.003),
    Person("cleo", WOMAN, 1.70, "skin dark", "cloud hair black", "dress apricot", SLIM, mouth=1.12, smile=.008),
    Person("dan", MAN, 1.74, "skin tan", "short hair black", "overall denim, cap tomato, moustache", STRONG,
           brows=1.35, nose=1.15),
    Person("edith", WOMAN, 1.66, "skin pale", "bun hair white", "pullover rose, skirt slate, glasses trim", STOUT),
    Person("frank", MAN, 1.71, "skin pale", "bald hair white", "shirt sky, trousers sand, glasses trim, moustache",
           STOUT, nose=1.25, eyes=.92),
    Person("gina", WOMAN, 1.67, "skin pale", "ponytail hair red", "shirt white, trousers denim, apron green",
           eyes=1.06),
    Person("hugo", MAN, 1.78, "skin", "quiff hair blond", "pullover tomato, trousers navy", SLIM, jaw=.98, smile=.008),
    Person("ines", WOMAN, 1.72, "skin tan", "bob hair black", "jacket navy, skirt navy", brow_tilt=.002, smile=.004),
    Person("jonas", MAN, 1.75, "skin", "short hair brown", "shirt cream, trousers trim, beard", STOUT),
    Person("kofi", MAN, 1.80, "skin deep", "buzz hair black", "tee sea, trousers sand", STRONG, mouth=1.1),
    Person("nora", WOMAN, 1.66, "skin", "curly hair grey", "pullover moss, trousers slate", STOUT, nose=1),
    Person("otto", MAN, 1.73, "skin tan", "short hair grey", "jacket moss, trousers slate, beanie rose, beard",
           shoes="leather", nose=1.2, brows=1.3, brow_tilt=-.005),
    Person("pia", WOMAN, 1.69, "skin pale", "bob hair blond", "tee plum, skirt sky", SLIM, shoes="tomato cloth",
           eyes=1.08),
]


def build(figure, name, paints):
    """A Blender mesh with the colours of one person."""
    shape = kit.Shape()
    for point, normal in zip(figure.points, figure.normals()):
        shape.vertex(point, normal)
    for ids, paint in figure.faces:
        shape.face(ids, paints.get(paint, paint))
    obj = shape.object(name)
    kit.bake_occlusion([obj], reach=.3)
    for loop, corner in zip(obj.data.loops, obj.data.color_attributes["Light"].data):
        r, g, b, a = corner.color                    # people move: what is shut now opens later
        corner.color = (figure.open.get(loop.vertex_index, .3 + .7 * r), g, b, a)
    return obj


def main():
    kit.clear()
    for person in PEOPLE + [dog.DOG]:
        near, far = person.figure(), person.figure(far=True)
        meshes = [(build(figure, person.name + suffix, person.paints()), figure)
                  for figure, suffix in ((near, ""), (far, "_LOD1"))]
        size = gltf.write("people/%s.glb" % person.name, near.bones, meshes, person.clips, person.scale)
        print("%-8s %5d %4d triangles %4d KB" % (person.name, near.triangles(), far.triangles(), size // 1024))
    print("clips %d KB" % (gltf.write("people/clips.glb", BONES, clips=motion.clips()) // 1024))


if __name__ == "__main__":
    main()
