"""Pictures for the rows of the tuning garage, drawn by the game itself.

    /usr/bin/python3 art/cars/rows.py              needs Debian's python3-pil and blender, and a built game
    /usr/bin/python3 art/cars/rows.py Hood wheel   only those whose names have such a word
"""
import json
import os
import re
import shutil
import struct
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from xml.etree import ElementTree

import numpy as np
from PIL import Image
from shots import ASSETS, ROOT, take

TEXTURES = os.path.join(ASSETS, "textures")
SIZE = 256, 192

# kind: how its pictures begin, the degrees that a part is turned by, and whether a foot of it is hidden in the car's metal
KINDS = {"Hoods": ("HoodsImgs/hood", 0, True), "FrontLips": ("FrontLipsImgs/lip", 28, False),
         "SideSkirts": ("SideSkirtsImgs/sideskirt", 28, False), "RoofTop": ("RoofTopImgs/rooftop", 0, True),
         "TowingHooks": ("TowingHooksImgs/towinghook", 0, False), "Spoilers": ("SpoilersImgs/spoiler", 18, True),
         "Engine": ("EngineImgs/engine", 0, False), "Brakes": ("BrakesImgs/brakes", 0, False), "Interior": ("InteriorImgs/", 0, False),
         "Menu": ("MenuImgs/", 0, False)}
UPGRADES = "Engine", "Brakes", "Interior", "Menu"     # that are seen here alone
AHEAD = "Lip5",                                       # faces that look ahead


def without_foot(source, target):
    """A copy of a model that ends at the metal."""
    with open(source, "rb") as file:
        data = bytearray(file.read())
    size = struct.unpack_from("<I", data, 12)[0]
    gltf = json.loads(data[20:20 + size])
    for mesh in gltf["meshes"]:
        for part in mesh["primitives"]:
            accessor = gltf["accessors"][part["attributes"]["POSITION"]]
            start = 28 + size + gltf["bufferViews"][accessor["bufferView"]].get("byteOffset", 0)
            points = np.frombuffer(data, np.float32, 3 * accessor["count"], start).reshape(-1, 3)
            points[:, 1] = np.maximum(points[:, 1], 0)
    with open(target, "wb") as file:
        file.write(data)


def draw(name, content, target, size=SIZE):
    """The picture of a template with this content, filled by what it shows."""
    picture = take("templates", name, '<object name="Row">%s</object>' % content, (size[0] * 3, size[1] * 3), {},
                   "--cutout", "true", "--seconds", "0.2")
    box = picture.getchannel("A").point(lambda a: 255 * (a > 150)).getbbox()
    wide = max(box[2] - box[0], (box[3] - box[1]) * size[0] / size[1]) * 1.08
    high = wide * size[1] / size[0]
    x, y = (box[0] + box[2] - wide) / 2, (box[1] + box[3] - high) / 2
    picture = picture.transform(picture.size, Image.Transform.EXTENT, (x, y, x + wide, y + high), Image.Resampling.BICUBIC)
    alpha = picture.getchannel("A")                   # rows are dark: black parts need some light on them
    picture = picture.convert("RGB").point(lambda v: v + max(52 - v * .45, 0))
    picture.putalpha(alpha)
    os.makedirs(os.path.dirname(target), exist_ok=True)
    picture.resize(size, Image.LANCZOS).quantize(256, Image.Quantize.FASTOCTREE).save(target, optimize=True)


def part(kind, model):
    start, turn, has_foot = KINDS[kind]
    number, shown = re.search(r"\d*$", model)[0] or model, "TuningParts/%s/%s" % (kind, model)
    bare = os.path.join(ASSETS, "models", "row_%s.glb" % model)
    if has_foot:
        without_foot(os.path.join(ASSETS, "models", shown + ".glb"), bare)
        shown = "row_" + model
    try:
        draw("row_of_" + model, '<object name="Part" template="%s" rotation="0 %g 0"/>' % (shown, 0 if model in AHEAD else turn),
             os.path.join(TEXTURES, "TuningParts", start + number + ".png"))
    finally:
        if has_foot:
            os.remove(bare)


def wheel(number, mesh, *paints):
    """Its face to the one who looks."""
    draw("row_wheel" + number, '<object name="Wheel" rotation="0 -62 0"><MeshRenderer mesh="%s" materials="%s %s"/></object>'
         % (mesh, *paints), os.path.join(TEXTURES, "CarTyres", number + ".png"), (192, 192))


def foil(model):
    """On a small white car."""
    draw("row_" + model, '<object name="Car" template="car13"><Tint color="#F4F0E6"/><CarCustomization InitialTexture="CarPrints/%s"/>'
         '</object>' % model, os.path.join(TEXTURES, "CarPrints", "Rows", model + ".png"))


def jobs():
    for kind in KINDS:
        for model in sorted(os.listdir(os.path.join(ASSETS, "models", "TuningParts", kind))):
            yield part, kind, model[:-4]
    for picture in os.listdir(os.path.join(TEXTURES, "CarPrints")):
        if picture.startswith("print"):
            yield foil, picture[:-4]
    wheels = set()
    for car in os.listdir(os.path.join(ASSETS, "templates")):
        if re.fullmatch(r"car\d+\.xml", car):
            wheels |= {tuple(map(entry.get, ("WheelId", "WheelMesh", "MaterialReplace1", "MaterialReplace2")))
                       for entry in ElementTree.parse(os.path.join(ASSETS, "templates", car)).iter("wheelsCollection")}
    yield from ((wheel, *entry) for entry in sorted(wheels))


def main():
    subprocess.run(["blender", "-b", "-P", os.path.join(ROOT, "art", "cars", "upgrades.py")],
                   check=True, stdout=subprocess.DEVNULL)
    wanted = [job for job in jobs() if not sys.argv[1:] or any(word in " ".join(job[1:]) for word in sys.argv[1:])]
    with ThreadPoolExecutor(3) as pool:
        list(pool.map(lambda job: job[0](*job[1:]), wanted))
    for kind in UPGRADES:
        shutil.rmtree(os.path.join(ASSETS, "models", "TuningParts", kind))


if __name__ == "__main__":
    main()
