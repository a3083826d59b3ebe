"""The people of Brassmeadow: a new one is a few words and numbers in PEOPLE.

    blender -b -P art/people/family.py                  writes assets/models/people
    blender -b -P art/people/family.py -- rosa stan     only these
"""
import os
import sys
from types import SimpleNamespace

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]

import body  # noqa: E402
import clothes  # noqa: E402
import dog  # noqa: E402
import face  # noqa: E402
import gestures  # noqa: E402
import gltf  # noqa: E402
import hair  # noqa: E402
import kit  # noqa: E402
from figure import Figure, Surface  # noqa: E402
from skeleton import BONES, SIDES, TALL, inverse_binds, world  # noqa: E402

# Half widths and depths of a body 1.72 tall, in metres; thicknesses of limbs; then parts of the face against the usual.
MAN = dict(hips=.156, seat=.106, belly=.106, waist=.146, chest=.154, bust=.110, neck=.052, arm=.052, hand=1, leg=.084,
           jaw=1.06, cheeks=1, chin=1.0, ridge=1.0, nose=1.04, mouth=1.12, lips=.70, ears=1, age=35, rolled=0,
           eyes=1, lid=0, slant=0, lashes=.62, brows=1.10, brow_height=0, brow_arch=.0025, brow_tilt=0, smile=.0022)
WOMAN = dict(MAN, hips=.158, belly=.098, waist=.126, chest=.140, bust=.116, neck=.045, arm=.046, hand=.94, leg=.081,
             jaw=.97, ridge=.2, nose=.90, lips=1, ears=.9, eyes=1.06, slant=1.5, lashes=1.15, brows=.72,
             brow_height=.002,
             brow_arch=.0042, smile=.0026)
SLIM = dict(belly=-.010, waist=-.012, hips=-.006, arm=-.003, leg=-.005, cheeks=-.03)
STOUT = dict(belly=.044, waist=.030, hips=.014, seat=.016, chest=.010, bust=.016, neck=.006, arm=.005, leg=.007,
             jaw=.10, cheeks=.06)
STRONG = dict(chest=.014, bust=.008, waist=.004, neck=.006, arm=.007, leg=.004, jaw=.06)


class Person:
    """`wears` lists garments with their colours, from the top down; what is laid over them comes last.

    `build` changes the measures of a man or woman, and single measures may be given instead.
    """
    clips = None                                     # everybody shares those of clips.glb

    def __init__(self, name, role, kind, tall, skin, iris, hairdo, wears, build=None, shoes="shoe", lips=None,
                 **measures):
        self.name, self.role, self.scale = name, role, tall / TALL
        self.skin, self.iris, self.shoes, self.lips = skin, iris, shoes, lips
        self.style, self.hair = hairdo.split(" ", 1)
        self.wears = [(part.split() + [""])[:2] for part in wears.split(",")]
        self.measures = {key: value + (build or {}).get(key, 0) for key, value in kind.items()}
        self.measures.update(measures, tucked=any(name in clothes.TUCKED for name, _ in self.wears))

    def paints(self):
        tone, belt = self.skin.replace("skin", ""), next((c + " cloth" for name, c in self.wears if name == "dungarees"),
                                                         "leather")
        lips = {"": "lips soft", " pale": "lips soft", " tan": "lips tan"}.get(tone, "lips dark")
        return {"skin": self.skin, "lid": "crease" + tone, "crease": "crease" + tone,
                "brow": self.hair,
                "hair": self.hair, "lips": self.lips or lips, "iris": "iris " + self.iris, "eye": "grille",
                "shine": "eye white", "glint": "white",
                "belt": belt, "button": "white", "zip": "brass cloth", "badge": "brass cloth"}

    def figure(self, far=False):
        m, fig, surface = SimpleNamespace(**self.measures), Figure(far), None
        on_head = [(name, colour) for name, colour in self.wears if hasattr(hair, name)]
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
        skull = face.head(fig, m)
        hair.grow(fig, skull, hair.STYLES[self.style], any(name in hair.HATS for name, _ in on_head))
        for name, colour in on_head:
            if not (far and name in ("glasses", "moustache", "goatee")):
                getattr(hair, name)(fig, skull, *([colour + " cloth"] if colour else []))
        return fig


PEOPLE = [
    # five who sell their car in the street
    Person("rosa", "market woman", WOMAN, 1.66, "skin tan", "brown", "short hair black",
           "tee cream,skirt plum,apron sea,headscarf sea",
           STOUT, age=48, smile=.0034, jaw=1.10, nose=1.0),
    Person("walter", "pensioner", MAN, 1.70, "skin pale", "blue", "bald hair white",
           "shirt sky/white,trousers sand,braces tomato,flatcap moss,glasses umber,moustache", STOUT, age=74, nose=1.34,
           ears=1.2, brows=1.3, shoes="leather"),
    Person("mila", "student", WOMAN, 1.70, "skin pale", "green", "ponytail hair red",
           "pullover teal/cream,trousers denim,bag brass",
           SLIM, age=20, shoes="white cloth", eyes=1.12, jaw=.90, nose=.82),
    Person("jakub", "builder", MAN, 1.80, "skin", "grey", "short hair brown",
           "tee white,trousers denim,dungarees denim,beard",
           STRONG, age=38, shoes="leather", brows=1.3),
    Person("celeste", "singer", WOMAN, 1.72, "skin deep", "brown", "cloud hair black",
           "dress apricot,dots white,glasses tomato", age=33,
           lips="lips red", smile=.0038, shoes="tomato cloth"),
    # five who come to buy one
    Person("theo", "young father", MAN, 1.77, "skin dark", "brown", "curly hair black",
           "polo brass/white,trousers navy,glasses trim", SLIM, age=32,
           shoes="white cloth"),
    Person("ingrid", "office manager", WOMAN, 1.74, "skin pale", "blue", "bob hair blond",
           "jacket navy,skirt navy,tie wine", age=44, jaw=.92, brow_height=.004,
           lips="lips red"),
    Person("bert", "farmer", MAN, 1.73, "skin tan", "blue", "short hair white",
           "flannel tomato/wine,trousers denim,brim_hat straw,moustache", STOUT, age=66, nose=1.32, ears=1.15, brows=1.4),
    Person("kai", "first car", MAN, 1.75, "skin", "amber", "quiff hair blond", "hoodie plum,trousers slate", SLIM, age=19,
           shoes="white cloth", jaw=.98,
           eyes=1.08),
    Person("margot", "lady with pearls", WOMAN, 1.64, "skin pale", "grey", "bun hair white",
           "cardigan lilac,skirt plum,pearls white,glasses brass", age=77,
           nose=1.05, ears=1.1),
    # ten who work here
    Person("stan", "mechanic", MAN, 1.76, "skin tan", "brown", "short hair black",
           "overall denim,toolbelt leather,cap tomato,moustache", STRONG, age=45,
           rolled=1, brows=1.4, nose=1.15),
    Person("lino", "painter", MAN, 1.79, "skin", "green", "short hair grey",
           "overall white,splashes white,beanie white,goatee", SLIM, age=52, nose=1.12),
    Person("yuna", "wash attendant", WOMAN, 1.65, "skin", "brown", "ponytail hair black",
           "polo teal/brass,trousers teal,boots brass,cap brass,towel white",
           shoes="brass cloth", age=27, eyes=1.04, slant=4),
    Person("omar", "cashier", MAN, 1.72, "skin dark", "brown", "parted hair black",
           "shirt white,trousers slate,apron brass,lanyard tomato,moustache",
           STOUT, age=40, jaw=1.20, ears=1.1),
    Person("victor", "auctioneer", MAN, 1.81, "skin pale", "grey", "parted hair grey",
           "waistcoat wine,trousers slate,bow brass,moustache,glasses trim", age=58, jaw=.94, chin=1.05,
           nose=1.42, brow_arch=.005),
    Person("greta", "furniture seller", WOMAN, 1.71, "skin pale", "amber", "waves hair brown",
           "cardigan brass,trousers moss,apron umber,pens tomato", STOUT,
           age=51, jaw=1.12, cheeks=1.06, smile=.004),
    Person("igor", "scrapyard owner", MAN, 1.82, "skin", "brown", "shaved hair grey",
           "tee umber,trousers slate,dungarees slate,beard,kerchief tomato", STOUT,
           age=55, chest=.176, arm=.060, nose=1.40, brows=1.5, shoes="leather"),
    Person("nina", "sales rep", WOMAN, 1.73, "skin tan", "green", "long hair brown",
           "jacket tomato,trousers trim,lanyard sky", SLIM, age=30, smile=.004,
           lips="lips red"),
    Person("femi", "washer", MAN, 1.78, "skin deep", "brown", "buzz hair black",
           "tee sky/white,trousers navy,dungarees navy,boots trim,towel brass", STRONG, shoes="trim cloth", age=25,
           smile=.004),
    Person("hanna", "tow driver", WOMAN, 1.76, "skin pale", "blue", "pixie hair blond",
           "vest lime/silver,trousers slate,helmet apricot", STRONG, age=36,
           shoes="leather", brows=1),
    Person("tom", "homeless man", MAN, 1.74, "skin tan", "grey", "short hair grey",
           "coat umber,trousers slate,scarf moss,beanie wine,beard", SLIM, age=60,
           nose=1.2, brows=1.4, brow_tilt=-.004, lid=-6, shoes="leather"),
]

PASSERS_BY = [
    Person("anna", "", WOMAN, 1.68, "skin", "brown", "long hair", "pullover brass,trousers plum,bag tomato"),
    Person("bruno", "", MAN, 1.80, "skin", "green", "parted hair", "jacket green,trousers slate", brow_tilt=-.003),
    Person("cleo", "", WOMAN, 1.70, "skin dark", "amber", "cloud hair black", "dress apricot,pearls white", SLIM,
           smile=.004),
    Person("dan", "", MAN, 1.74, "skin tan", "brown", "short hair black", "overall denim,cap tomato,moustache", STRONG,
           brows=1.35, nose=1.15),
    Person("edith", "", WOMAN, 1.66, "skin pale", "blue", "bun hair white", "pullover rose,skirt slate,glasses trim",
           STOUT, age=70),
    Person("frank", "", MAN, 1.71, "skin pale", "grey", "bald hair white",
           "shirt sky,trousers sand,glasses trim,moustache", STOUT, age=64, nose=1.3),
    Person("gina", "", WOMAN, 1.67, "skin pale", "green", "ponytail hair red", "shirt white,trousers denim,apron green",
           eyes=1.1),
    Person("hugo", "", MAN, 1.78, "skin", "blue", "quiff hair blond", "pullover tomato,trousers navy", SLIM, jaw=.98),
    Person("ines", "", WOMAN, 1.72, "skin tan", "brown", "bob hair black", "jacket navy,skirt navy"),
    Person("jonas", "", MAN, 1.75, "skin", "grey", "short hair brown", "shirt cream,trousers trim,beard", STOUT),
    Person("kofi", "", MAN, 1.80, "skin deep", "brown", "buzz hair black", "tee sea,trousers sand", STRONG),
    Person("nora", "", WOMAN, 1.66, "skin", "amber", "curly hair grey", "pullover moss,trousers slate", STOUT, age=62,
           nose=1),
    Person("otto", "", MAN, 1.73, "skin tan", "blue", "short hair grey", "jacket moss,trousers slate,beanie rose,beard",
           age=68, shoes="leather", nose=1.3),
    Person("pia", "", WOMAN, 1.69, "skin pale", "blue", "pixie hair blond", "tee plum,skirt sky", SLIM,
           shoes="tomato cloth", eyes=1.12),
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


def posed(obj, figure, pose, at=(0, 0, 0), turn=0.0, scale=1.0):
    """A copy of a mesh, moved by its bones as the game does it."""
    matrices = {name: matrix @ bind for (name, matrix), bind in
                zip(world(pose.bones, pose.turns, pose.hips, pose.scales).items(), inverse_binds(pose.bones))}
    copy = obj.copy()
    copy.data = obj.data.copy()
    normals = []
    for vertex, normal, weights in zip(copy.data.vertices, figure.normals(), figure.weights):
        total = sum((matrices[name] * weight for name, weight in weights.items()), kit.Matrix() * 0)
        vertex.co = total @ vertex.co
        normals.append((total.to_3x3() @ normal).normalized())
    copy.data.normals_split_custom_set_from_vertices(normals)
    copy.matrix_world = kit.place(at, turn, scale=scale)
    kit.bpy.context.scene.collection.objects.link(copy)
    return copy


def main():
    kit.clear()
    chosen = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for person in PEOPLE + PASSERS_BY + [dog.DOG]:
        if not chosen or person.name in chosen:
            near, far = person.figure(), person.figure(far=True)
            meshes = [(build(figure, person.name + suffix, person.paints()), figure)
                      for figure, suffix in ((near, ""), (far, "_LOD1"))]
            size = gltf.write("people/%s.glb" % person.name, near.bones, meshes, person.clips, person.scale)
            print("%-8s %-17s %5d %4d triangles %4d KB"
                  % (person.name, person.role, near.triangles(), far.triangles(), size // 1024))
    if not chosen or "clips" in chosen:
        print("clips %d KB" % (gltf.write("people/clips.glb", BONES, clips=gestures.clips()) // 1024))


if __name__ == "__main__":
    main()
