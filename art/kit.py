"""What all art scripts share: soft shapes in palette colours, baked occlusion, export and previews.

    shape = Shape()
    shape.box((0, 0, .5), (1, 1, 1), "wood")                 # palette cells are written small: material Town
    shape.box((0, 0, 1.5), (1, 1, 1), "Brick")               # a capital means a material of its own
    obj = shape.object("crate")
    bake_occlusion([obj])
    export("town/crate.glb", [obj])
    preview("/tmp/crate.png", [obj])

Metres, z up; a model stands at the origin on z = 0 and its front looks towards -y. Angles are in degrees.
The same script always gives the same bytes: take chance only from random.Random(seed).
"""
import json
import math
import os
import re
import struct
import subprocess
import sys
import tempfile

import bmesh
import bpy
import numpy as np
from mathutils import Matrix, Vector, noise
from mathutils.bvhtree import BVHTree

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import palette  # noqa: E402

ROOT = os.path.normpath(os.path.join(os.path.dirname(os.path.realpath(__file__)), ".."))
MODELS = os.path.join(ROOT, "assets", "models")
UP = Vector((0, 0, 1))
noise.seed_set(1)                                     # or it takes the time

# Materials with a tiling texture: metres that one picture covers, across and up.
TILES = {"Brick": (1.68, 1.12), "RoofTile": (2.72, 1.60), "Slate": (2.72, 1.60), "Paving": (2.4, 2.4),
         "Yard": (6.0, 6.0), "Asphalt": (4.0, 4.0), "Grass": (8.0, 8.0), "Gravel": (4.0, 4.0)}


def lerp(a, b, t):
    return a + (b - a) * t


def place(at=(0, 0, 0), turn=0.0, lean=0.0, scale=1.0):
    """A matrix: lean about x first, then turn about z (seen from above, counter-clockwise), then move."""
    return (Matrix.Translation(at) @ Matrix.Rotation(math.radians(turn), 4, "Z")
            @ Matrix.Rotation(math.radians(lean), 4, "X") @ Matrix.Scale(scale, 4))


def clear():
    """An empty Blender file: every script starts with it."""
    bpy.ops.wm.read_factory_settings(use_empty=True)


# --- shapes -----------------------------------------------------------------------------------

class Shape:
    """A mesh that carries its own normals: big faces stay flat, only bevels and round things are soft."""

    def __init__(self):
        self.points, self.normals, self.uvs, self.sways, self.faces = [], [], [], [], []
        self.words = []                               # first vertex, the one after the last, and the letters' size

    # The base: vertices and faces.

    def vertex(self, point, normal, uv=None, sway=0.0):
        self.points.append(Vector(point))
        self.normals.append(Vector(normal).normalized())
        self.uvs.append(uv)                           # only for materials of their own; None projects the tiles
        self.sways.append(sway)
        return len(self.points) - 1

    def face(self, ids, paint):
        """Paint is a palette cell ("wood") or a material ("Brick"). Counter-clockwise seen from outside."""
        self.faces.append((tuple(ids), paint))

    def facing(self, ids, paint):
        """Add a face, turned the way its normals point."""
        corners = [self.points[i] for i in ids]
        area = sum((a.cross(b) for a, b in zip(corners, corners[1:] + corners[:1])), Vector())
        if area.dot(sum((self.normals[i] for i in ids), Vector())) < 0:
            ids = ids[::-1]
        self.face(ids, paint)

    def polygon(self, points, paint, normal=None):
        """One flat face. Without a normal the points run counter-clockwise."""
        points = [Vector(p) for p in points]
        if normal is None:
            normal = sum((a.cross(b) for a, b in zip(points, points[1:] + points[:1])), Vector())
        self.facing([self.vertex(p, normal) for p in points], paint)

    def add(self, other, matrix=Matrix.Identity(4), swap=None):
        """Copy another shape in; swap gives paints new names: {"wall": "rose"}."""
        start, turn, swap = len(self.points), matrix.to_3x3().inverted_safe().transposed(), swap or {}
        flip = matrix.determinant() < 0
        self.points += [matrix @ p for p in other.points]
        self.normals += [(turn @ n).normalized() for n in other.normals]
        self.uvs += other.uvs
        self.sways += other.sways
        self.words += [(first + start, end + start, size) for first, end, size in other.words]
        for ids, paint in other.faces:
            ids = tuple(i + start for i in ids)
            self.faces.append((ids[::-1] if flip else ids, swap.get(paint, paint)))
        return self

    def sway(self, amount):
        """How far the wind moves each vertex: amount(point) gives 0 to 1."""
        self.sways = [amount(p) for p in self.points]
        return self

    def indoors(self):
        """Give everything its paint's twin under a lamp."""
        self.faces = [(ids, paint + " in" if paint + " in" in palette.COLOURS else paint) for ids, paint in self.faces]
        return self

    # Forms.

    def box(self, centre, size, paint, bevel=0.0, taper=(1, 1), turn=0.0, skip=""):
        """A box with one soft bevel: 44 triangles, or 12 without. Taper narrows the top.

        Skip leaves out faces that nobody sees, together with the bevels around them:
        "d" (below), "u" (above), "f" (front, -y), "b" (back), "l" (-x), "r" (+x).
        """
        half = [s / 2 for s in size]
        bevel = min(bevel, *(h * .95 for h in half))
        spin, centre = Matrix.Rotation(math.radians(turn), 3, "Z"), Vector(centre)
        gone = {{"l": (0, -1), "r": (0, 1), "f": (1, -1), "b": (1, 1), "d": (2, -1), "u": (2, 1)}[k] for k in skip}
        at, corners = {}, [(x, y, z) for x in (-1, 1) for y in (-1, 1) for z in (-1, 1)]

        def corner(c, axis):
            if (c, axis) not in at:
                p = [c[k] * (half[k] - (0 if k == axis or (k, c[k]) in gone else bevel)) for k in range(3)]
                high = p[2] / size[2] + .5
                p = Vector((p[0] * lerp(1, taper[0], high), p[1] * lerp(1, taper[1], high), p[2]))
                n = Vector([c[k] if k == axis else 0 for k in range(3)])
                at[c, axis] = self.vertex(spin @ p + centre, spin @ n)
            return at[c, axis]

        for axis in range(3):
            u, v = [k for k in range(3) if k != axis]
            for sign in (-1, 1):
                if (axis, sign) not in gone:
                    side = sorted((c for c in corners if c[axis] == sign), key=lambda c: math.atan2(c[v], c[u]))
                    self.facing([corner(c, axis) for c in side], paint)
            for cu in (-1, 1) if bevel else ():
                for cv in (-1, 1):                    # the edge that runs along this axis
                    if (u, cu) not in gone and (v, cv) not in gone:
                        a, b = [tuple(s if k == axis else cu if k == u else cv for k in range(3)) for s in (-1, 1)]
                        self.facing([corner(a, u), corner(b, u), corner(b, v), corner(a, v)], paint)
        for c in corners if bevel else ():
            if not any((k, c[k]) in gone for k in range(3)):
                self.facing([corner(c, 0), corner(c, 1), corner(c, 2)], paint)
        return self

    def rings(self, rings, paint, closed=True):
        """Skin a list of equally long rings of (point, normal)."""
        ids = [[self.vertex(p, n) for p, n in ring] for ring in rings]
        for low, high in zip(ids, ids[1:]):
            for k in range(len(low) if closed else len(low) - 1):
                j = (k + 1) % len(low)
                quad = [low[k], low[j], high[j], high[k]]
                same = [i for n, i in enumerate(quad) if self.points[i] != self.points[quad[n - 1]]]
                if len(same) > 2:
                    self.facing(same, paint)
        return self

    def lathe(self, profile, paint, segments=12, matrix=Matrix.Identity(4), sharp=()):
        """Turn (radius, height) pairs about z; radius 0 closes an end. Sharp lists pairs that keep a hard edge."""
        turn = matrix.to_3x3()
        outward = 1 if sum((b[1] - a[1]) * (a[0] + b[0]) for a, b in zip(profile, profile[1:])) >= 0 else -1

        def ring(radius, height, nr, nz):
            return [(matrix @ Vector((radius * c, radius * s, height)), turn @ Vector((nr * c, nr * s, nz)))
                    for c, s in ((math.cos(a), math.sin(a)) for a in (2 * math.pi * k / segments
                                                                      for k in range(segments)))]

        def slope(a, b):
            return Vector((profile[b][1] - profile[a][1], profile[a][0] - profile[b][0])).normalized() * outward
        last, band = len(profile) - 1, []
        for i, (radius, height) in enumerate(profile):
            before, after = slope(max(i - 1, 0), max(i, 1)), slope(min(i, last - 1), min(i + 1, last))
            if i in sharp:
                self.rings(band + [ring(radius, height, *before)], paint)
                band = [ring(radius, height, *after)]
            else:
                n = before + after
                if radius == 0:                       # the pole looks along the axle
                    n = Vector((0, n[1]))
                band.append(ring(radius, height, *n))
        return self.rings(band, paint)

    def limb(self, a, b, ra, rb, paint, segments=8, ends=True):
        """A round bar from a to b with soft ends: trunks, posts, arms."""
        a, b = Vector(a), Vector(b)
        long = (b - a).length
        matrix = Matrix.Translation(a) @ UP.rotation_difference(b - a).to_matrix().to_4x4()
        profile = [(ra, 0), (rb, long)]
        if ends:
            profile = [(0, -ra), (.7 * ra, -.7 * ra)] + profile + [(.7 * rb, long + .7 * rb), (0, long + rb)]
        return self.lathe(profile, paint, segments, matrix)

    def tube(self, points, radius, paint, segments=8):
        """A bent bar through points, open at both ends; radius may be a list."""
        points = [Vector(p) for p in points]
        radii = radius if isinstance(radius, (list, tuple)) else [radius] * len(points)
        side, rings = None, []
        for i, p in enumerate(points):
            along = (points[min(i + 1, len(points) - 1)] - points[max(i - 1, 0)]).normalized()
            side = (along.orthogonal() if side is None else side - along * side.dot(along)).normalized()
            other = along.cross(side)
            ring = [side * math.cos(a) + other * math.sin(a)
                    for a in (2 * math.pi * k / segments for k in range(segments))]
            rings.append([(p + n * radii[i], n) for n in ring])
        return self.rings(rings, paint)

    def ball(self, centre, size, paint, detail=2, rough=0.0, seed=0, matrix=Matrix.Identity(4)):
        """A ball or a lump: detail 0, 1, 2, 3 gives 8, 20, 80, 320 triangles. Normals stay near a ball's."""
        size = (size,) * 3 if isinstance(size, (int, float)) else size
        ball = bmesh.new()
        if detail:
            bmesh.ops.create_icosphere(ball, subdivisions=detail, radius=1)
        else:                                         # an octahedron: flowers, fruit, pebbles
            ends = [ball.verts.new(c) for c in ((1, 0, 0), (0, 1, 0), (-1, 0, 0), (0, -1, 0), (0, 0, 1), (0, 0, -1))]
            for k in range(4):
                ball.faces.new((ends[k], ends[(k + 1) % 4], ends[4]))
                ball.faces.new((ends[(k + 1) % 4], ends[k], ends[5]))
        ids, turn = {}, matrix.to_3x3()
        for v in ball.verts:
            n = v.co.normalized()
            push = 1 + rough * noise.noise(n * 1.9 + Vector((seed * 7.1, seed * 3.3, 0))) if rough else 1
            p = Vector([n[k] * size[k] * push for k in range(3)]) + Vector(centre)
            ids[v] = self.vertex(matrix @ p, turn @ Vector([n[k] / size[k] for k in range(3)]))
        for f in ball.faces:
            self.face([ids[v] for v in f.verts], paint)
        ball.free()
        return self

    def prism(self, outline, depth, paint, bevel=0.0, matrix=Matrix.Identity(4), back=True):
        """An outline of (x, z) pairs, counter-clockwise seen from the front, as a plate that is `depth` thick.

        The front lies on y = 0; the bevel runs round its edge. For gables, brackets, signs, letters.
        """
        points, turn = [Vector(p) for p in outline], matrix.to_3x3()
        count = len(points)
        out = []                                      # outward normal of each edge
        for a, b in zip(points, points[1:] + points[:1]):
            out.append(Vector((b.y - a.y, a.x - b.x)).normalized())

        def put(p, y, n):
            return self.vertex(matrix @ Vector((p.x, y, p.y)), turn @ Vector(n))
        inner = []
        for i, p in enumerate(points):
            mitre = out[i - 1] + out[i]
            inner.append(p - mitre * (bevel / max(mitre.dot(out[i]), .3)))
        self.face([put(p, 0, (0, -1, 0)) for p in inner], paint)
        if back:
            self.face([put(p, depth, (0, 1, 0)) for p in reversed(points)], paint)
        for i in range(count):
            j, n = (i + 1) % count, (out[i].x, 0, out[i].y)
            a, b = put(points[i], bevel, n), put(points[j], bevel, n)
            self.face([put(points[i], depth, n), put(points[j], depth, n), b, a], paint)
            if bevel:
                self.face([a, b, put(inner[j], 0, (0, -1, 0)), put(inner[i], 0, (0, -1, 0))], paint)
        return self

    def text(self, words, size, paint, matrix=Matrix.Identity(4), fine=2, weight="Bold"):
        """Flat letters, sharp at any distance: centred on the origin, upright, facing -y. Size is the letters' em."""
        curve = bpy.data.curves.new("text", "FONT")
        curve.body, curve.size, curve.resolution_u = words, size, fine
        curve.font, curve.align_x, curve.align_y = font(weight), "CENTER", "CENTER"
        obj = bpy.data.objects.new("text", curve)
        mesh = bpy.data.meshes.new_from_object(obj)
        upright = matrix @ Matrix.Rotation(math.pi / 2, 4, "X")
        middle = 0.0
        if mesh.vertices:                             # the font's own centre lies low
            heights = [v.co.y for v in mesh.vertices]
            middle = (min(heights) + max(heights)) / 2
        normal = upright.to_3x3() @ UP
        ids = [self.vertex(upright @ (v.co - Vector((0, middle, 0))), normal) for v in mesh.vertices]
        if ids:
            self.words.append((ids[0], ids[-1] + 1, size))
        for p in mesh.polygons:
            self.facing([ids[i] for i in p.vertices], paint)
        bpy.data.meshes.remove(mesh)
        bpy.data.objects.remove(obj)
        bpy.data.curves.remove(curve)
        return self

    # The result.

    def triangles(self):
        return sum(len(ids) - 2 for ids, _ in self.faces)

    def object(self, name, parent=None, at=(0, 0, 0), turn=0.0):
        """A Blender object with normals, UV and the colour attribute "Light" (see docs/art.md)."""
        mesh = bpy.data.meshes.new(name)
        mesh.from_pydata(self.points, [], [ids for ids, _ in self.faces])
        kinds = [paint if paint[0].isupper() else "Town" for _, paint in self.faces]
        names = sorted(set(kinds))
        for kind in names:
            mesh.materials.append(material(kind))
        mesh.polygons.foreach_set("material_index", [names.index(kind) for kind in kinds])
        mesh.polygons.foreach_set("use_smooth", [True] * len(self.faces))
        layer, light = mesh.uv_layers.new(name="UVMap"), []
        k = 0
        for (ids, paint), kind in zip(self.faces, kinds):
            night = 1.0 if palette.GLOW.get(paint, (0, 0, False))[2] else 0.0
            flat = sum((self.normals[i] for i in ids), Vector())
            for i in ids:
                own = self.uvs[i] or (0, 0) if kind not in TILES else self.uvs[i] or tiled(self.points[i], flat, kind)
                layer.data[k].uv = palette.uv(paint) if kind == "Town" else own
                light += [1.0, night, self.sways[i], 1.0]
                k += 1
        attribute = mesh.color_attributes.new("Light", "FLOAT_COLOR", "CORNER")
        attribute.data.foreach_set("color", light)
        mesh.use_auto_smooth = True
        mesh.normals_split_custom_set_from_vertices(self.normals)
        obj = bpy.data.objects.new(name, mesh)
        obj.parent, obj.location, obj.rotation_euler = parent, at, (0, 0, math.radians(turn))
        bpy.context.scene.collection.objects.link(obj)
        return obj


def tiled(point, normal, kind):
    """Where a point lies on a tiling texture: along the ground, or along and up the wall or roof."""
    wide, high = TILES[kind]
    if abs(normal.z) > .97 * normal.length:
        return point.x / wide, point.y / high
    along = UP.cross(normal).normalized()
    return point.dot(along) / wide, point.dot(normal.cross(along).normalized()) / high


def font(weight):
    name = "OpenSans-" + weight
    if name not in bpy.data.fonts:
        path = "/usr/share/fonts/truetype/open-sans/%s.ttf" % name
        if not os.path.exists(path):
            raise SystemExit("kit: %s is missing: install the Debian package fonts-open-sans" % path)
        bpy.data.fonts.load(path).name = name
    return bpy.data.fonts[name]


def empty(name, parent=None, at=(0, 0, 0)):
    """A node without a mesh: a root, or a place where something will be fitted."""
    obj = bpy.data.objects.new(name, None)
    obj.parent, obj.location = parent, at
    bpy.context.scene.collection.objects.link(obj)
    return obj


# --- occlusion --------------------------------------------------------------------------------

def directions(count):
    """An even spread over the upper half, denser towards the middle, the same each time."""
    rays = []
    for k in range(count):
        out, a = math.sqrt((k + .5) / count), k * 2.399963
        rays.append(Vector((out * math.cos(a), out * math.sin(a), math.sqrt(1 - out * out))))
    return rays


def openness(tree, start, normal, spread, reach, ground):
    """The share of the sky that a point sees, where near things darken more than far ones."""
    frame, seen = UP.rotation_difference(normal).to_matrix(), 0.0
    for ray in spread:
        ray = frame @ ray
        distance = tree.ray_cast(start, ray, reach)[3]
        if ground and ray.z < 0 and start.z < -ray.z * (reach if distance is None else distance):
            distance = max(start.z, 0) / -ray.z
        seen += 1 if distance is None else (distance / reach) ** .5
    return seen / len(spread)


def bake_occlusion(objects, reach=1.5, rays=40, ground=True, blockers=None, lift=.004, inset=0.0, bounce=0.0):
    """Write how open each corner lies into red of the colour attribute "Light": 1 open, 0 closed.

    Reach is how far a surface darkens another. Give all parts of one thing at once, but each level of
    detail by itself. Blockers are further objects that darken without being baked. Lift is how far above
    a surface its rays start: more for wide faces on a hollow bend, which would darken each other.
    Inset looks from a little within each face: for things put together from parts that touch, whose corners
    would all be black. Bounce is the share of light that surfaces pass on to each other.
    """
    points, polygons = [], []
    for obj in list(objects) + list(blockers or ()):
        start, world = len(points), obj.matrix_world
        points += [world @ v.co for v in obj.data.vertices]
        polygons += [[i + start for i in p.vertices] for p in obj.data.polygons]
    tree, spread = BVHTree.FromPolygons(points, polygons), directions(rays)
    for obj in objects:
        mesh, world = obj.data, obj.matrix_world
        turn = world.to_3x3()
        mesh.calc_normals_split()
        if "Light" not in mesh.color_attributes:
            mesh.color_attributes.new("Light", "FLOAT_COLOR", "CORNER").data.foreach_set(
                "color", [1.0, 0.0, 0.0, 1.0] * len(mesh.loops))
        colours, seen, keys = mesh.color_attributes["Light"].data, {}, []
        for polygon in mesh.polygons:
            middle = world @ polygon.center
            for loop in (mesh.loops[i] for i in polygon.loop_indices):
                normal = (turn @ loop.normal).normalized()
                key = (loop.vertex_index, *(round(v, 2) for v in normal))
                keys.append((loop.index, key))
                if inset or key not in seen:          # with an inset, faces that share a corner share the mean
                    start = world @ mesh.vertices[loop.vertex_index].co
                    inward = middle - start
                    start += inward * min(.5, inset / max(inward.length, 1e-6)) + normal * lift
                    seen.setdefault(key, []).append(openness(tree, start, normal, spread, reach, ground))
        for index, key in keys:
            share = sum(seen[key]) / len(seen[key])
            _, g, b, a = colours[index].color
            colours[index].color = (share / (1 - bounce * (1 - share)), g, b, a)


# --- export -----------------------------------------------------------------------------------

def triangles(obj):
    return sum(len(p.vertices) - 2 for p in obj.data.polygons) if obj.type == "MESH" else 0


def export(path, objects, animations=False):
    """Write objects and all their children to assets/models/<path>; materials keep nothing but their names.

    "Paint.sea" exports as "Paint": what follows the point only colours a preview.
    """
    path = os.path.join(MODELS, path)
    os.makedirs(os.path.dirname(path), exist_ok=True)
    bpy.ops.object.select_all(action="DESELECT")
    chosen = []
    for obj in objects:
        chosen += [o for o in (obj, *obj.children_recursive) if o not in chosen]
    for obj in chosen:
        obj.hide_set(False)
        obj.select_set(True)
    # Blender 3.4 mixes up the corners of vertex colours, but not those of other attributes: "Light" travels as one,
    # past a colour attribute that is there to be left out.
    for mesh in {obj.data for obj in chosen if obj.type == "MESH"}:
        if "Unused" not in mesh.color_attributes:
            mesh.color_attributes.new("Unused", "BYTE_COLOR", "POINT")
        mesh.color_attributes.render_color_index = mesh.color_attributes.find("Unused")
    bpy.ops.export_scene.gltf(
        filepath=path, export_format="GLB", use_selection=True, export_yup=True, export_image_format="NONE",
        export_colors=False, export_attributes=True, export_normals=True, export_texcoords=True, export_tangents=False, export_cameras=False,
        export_lights=False, export_extras=False, export_animations=animations, export_skins=True, export_morph=False,
        export_apply=False)
    slim(path)
    print("%-44s %6d triangles %5d KB" % (os.path.relpath(path, MODELS), sum(map(triangles, chosen)),
                                          os.path.getsize(path) // 1024))


def slim(path):
    """Materials become bare names, vertex colours single bytes."""
    with open(path, "rb") as file:
        data = file.read()
    size = struct.unpack_from("<I", data, 12)[0]
    gltf, binary = json.loads(data[20:20 + size]), data[28 + size:]
    gltf["asset"] = {"version": "2.0", "generator": "art/kit.py"}
    for key in ("textures", "images", "samplers", "extensionsUsed", "extensionsRequired"):
        gltf.pop(key, None)
    gltf["materials"] = [{"name": m["name"].split(".")[0]} for m in gltf.get("materials", ())]
    if not gltf["materials"]:
        del gltf["materials"]
    for node in gltf["nodes"]:                        # Blender numbers the second "Leaf", but clips ask for its name
        node["name"] = re.sub(r"\.\d{3}$", "", node["name"])
    for mesh in gltf.get("meshes", ()):
        for part in mesh["primitives"]:
            if "_LIGHT" in part["attributes"]:
                part["attributes"]["COLOR_0"] = part["attributes"].pop("_LIGHT")
    colours = {p["attributes"]["COLOR_0"] for m in gltf.get("meshes", ()) for p in m["primitives"]
               if "COLOR_0" in p["attributes"]}
    views, packed = [], bytearray()
    for i, accessor in enumerate(gltf.get("accessors", ())):
        view = gltf["bufferViews"][accessor["bufferView"]]
        start = view.get("byteOffset", 0)
        part = binary[start:start + view["byteLength"]]
        if i in colours:
            kind = {5126: (np.float32, 1), 5123: (np.uint16, 65535), 5121: (np.uint8, 255)}[accessor["componentType"]]
            values = np.frombuffer(part, kind[0]).astype(np.float64) / kind[1]
            part = np.round(np.clip(values, 0, 1) * 255).astype(np.uint8).tobytes()
            accessor.update(componentType=5121, normalized=True)
            accessor.pop("min", None)
            accessor.pop("max", None)
        accessor["bufferView"] = len(views)
        views.append({"buffer": 0, "byteOffset": len(packed), "byteLength": len(part)})
        packed += part + bytes(-len(part) % 4)
    if views:
        gltf["bufferViews"], gltf["buffers"] = views, [{"byteLength": len(packed)}]
    text = json.dumps(gltf, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    with open(path, "wb") as file:
        file.write(struct.pack("<III", 0x46546C67, 2, 28 + len(text) + len(packed)))
        file.write(struct.pack("<II", len(text), 0x4E4F534A) + text)
        file.write(struct.pack("<II", len(packed), 0x004E4942) + packed)


# --- preview ----------------------------------------------------------------------------------
# The same sum as the game's shader, drawn by Cycles: palette colour x (sun x shadow / pi + ambient x
# occlusion) + shine, then fog, bloom and the tone curve. Nothing bounces, so few samples are enough.

HOURS = {
    "noon": dict(sun="#FFEFCF", power=4.3, height=48, azimuth=24, sky=("#DFECE8", "#93C4E2", "#4189CB"),
                 above="#4C85B9", below="#AB9677", fog=.0032, exposure=.90, night=0),
    "evening": dict(sun="#FFC184", power=5.0, height=24, azimuth=32, sky=("#FFCB90", "#CFB2B8", "#5D86C4"),
                    above="#62749F", below="#746452", fog=.0042, exposure=.98, night=1),
    "night": dict(sun="#9DB4DC", power=.26, height=42, azimuth=20, sky=("#3F547C", "#22345C", "#101D3C"),
                  above="#162446", below="#1E2436", fog=.0055, exposure=1.40, night=1),
}

# Looks of materials that are not in the palette: colour, roughness, metal, coat. Only for previews.
OWN = {"CarPaint": ("#D0432A", .3, 0, 1), "Tyre": ("#2B2C2E", .85, 0, 0), "Rim": ("#C9CCCB", .35, .6, 0),
       "Plate": ("#F1EBD8", .5, 0, 0), "Brick": ("#B5654A", .9, 0, 0), "RoofTile": ("#A9523C", .85, 0, 0),
       "Slate": ("#5B6670", .8, 0, 0), "Paving": ("#C6B699", .88, 0, 0), "Yard": ("#B5A78D", .9, 0, 0),
       "Asphalt": ("#6C6F73", .9, 0, 0), "Grass": ("#86A550", .95, 0, 0)}
CLEAR = {"CarGlass": (.46, .54, .53, 1), "ShopGlass": (.72, .79, .77, 1)}


def rgba(text):
    return (*palette.linear(text), 1)


class Graph:
    """Short words for Blender's shader nodes."""

    def __init__(self, tree):
        self.tree = tree
        tree.nodes.clear()

    def node(self, kind, *inputs, **options):
        node = self.tree.nodes.new("ShaderNode" + kind)
        for key, value in options.items():
            setattr(node, key, value)
        for socket, value in zip(node.inputs, inputs):
            if isinstance(value, bpy.types.NodeSocket):
                self.tree.links.new(value, socket)
            elif value is not None:
                socket.default_value = value
        return node

    def math(self, operation, *inputs):
        return self.node("Math", *inputs, operation=operation).outputs[0]

    def mix(self, share, a, b, blend="MIX"):
        return self.node("MixRGB", share, a, b, blend_type=blend).outputs[0]

    def value(self, name, start=0.0):
        """A number that light() sets for the hour."""
        node = self.node("Value", label=name)
        node.outputs[0].default_value = start
        return node.outputs[0]

    def colour(self, name):
        return self.node("RGB", label=name).outputs[0]

    def picture(self, file, data=False, closest=True, coordinate=None):
        path = os.path.join(palette.TEXTURES, file)
        image = bpy.data.images.get(file) or bpy.data.images.load(path)
        if data:
            image.colorspace_settings.name, image.alpha_mode = "Non-Color", "CHANNEL_PACKED"
        return self.node("TexImage", coordinate, image=image, interpolation="Closest" if closest else "Linear")


def material(name):
    """The preview of a material; the exported file holds only its name."""
    if name in bpy.data.materials:
        return bpy.data.materials[name]
    kind, _, paint = name.partition(".")
    mat = bpy.data.materials.new(name)
    mat.use_nodes = True
    g = Graph(mat.node_tree)
    light = g.node("SeparateRGB", g.node("VertexColor", layer_name="Light").outputs[0])
    glow = None
    if kind == "Town":
        if not os.path.exists(os.path.join(palette.TEXTURES, "palette.png")):
            palette.write()
        surface = g.picture("palette_surface.png", data=True)
        albedo = g.picture("palette.png").outputs[0]
        rough, metal, coat = g.node("SeparateRGB", surface.outputs[0]).outputs
        below = g.node("VectorMath", g.node("UVMap").outputs[0], (0, -.5, 0), operation="ADD").outputs[0]
        now = g.mix(light.outputs[1], (1, 1, 1, 1), g.value("night"))
        strength = g.math("MULTIPLY", g.math("MULTIPLY", surface.outputs[1], 16), now)
        glow = g.node("Emission", g.picture("palette.png", coordinate=below).outputs[0], strength).outputs[0]
    else:
        text, rough, metal, coat = OWN.get(kind, ("#FF00FF", .5, 0, 0))
        albedo = rgba(palette.COLOURS[paint][0] if paint else text)
        file = kind.lower() + ".png"
        if kind in TILES and os.path.exists(os.path.join(palette.TEXTURES, file)):
            albedo = g.picture(file, closest=False).outputs[0]
    if kind in CLEAR:
        body = g.node("BsdfTransparent", CLEAR[kind]).outputs[0]
        mirror = g.node("Fresnel", 1.5).outputs[0]
        rough = .03
    else:
        up = g.node("SeparateXYZ", g.node("NewGeometry").outputs["Normal"]).outputs[2]
        ambient = g.mix(g.math("MULTIPLY_ADD", up, .5, .5), g.colour("below"), g.colour("above"))
        ambient = g.mix(1, g.mix(1, albedo, ambient, "MULTIPLY"), light.outputs[0], "MULTIPLY")
        body = g.node("AddShader", g.node("BsdfDiffuse", albedo).outputs[0],
                      g.node("Emission", ambient, 1).outputs[0]).outputs[0]
        mirror = g.math("MULTIPLY", g.node("Fresnel", 1.45).outputs[0], coat)
        mirror = g.math("MAXIMUM", mirror, g.math("MULTIPLY", metal, .7))
    body = g.node("MixShader", mirror, body, g.node("BsdfGlossy", None, rough).outputs[0]).outputs[0]
    if glow:
        body = g.node("AddShader", body, glow).outputs[0]
    far = g.math("MAXIMUM", g.math("SUBTRACT", g.node("CameraData").outputs["View Distance"], 15), 0)
    clear_air = g.math("POWER", math.e, g.math("MULTIPLY", g.math("MULTIPLY", far, g.value("fog")), -1))
    seen = g.math("MULTIPLY", g.math("SUBTRACT", 1, clear_air), g.node("LightPath").outputs["Is Camera Ray"])
    fog = g.node("Emission", g.colour("horizon"), 1).outputs[0]
    g.node("OutputMaterial", g.node("MixShader", seen, body, fog).outputs[0])
    mat.cycles.sample_as_light = False
    return mat


def light(hour):
    """Sun, sky, ambient light and fog of one hour."""
    now, scene = HOURS[hour], bpy.context.scene
    for obj in [o for o in bpy.data.objects if o.type == "LIGHT" and o.name.startswith("sun")]:
        bpy.data.objects.remove(obj)
    sun = bpy.data.objects.new("sun", bpy.data.lights.new("sun", "SUN"))
    sun.data.color, sun.data.energy, sun.data.angle = palette.linear(now["sun"]), now["power"], math.radians(1)
    sun.rotation_euler = (math.radians(90 - now["height"]), 0, math.radians(now["azimuth"]))
    scene.collection.objects.link(sun)

    values = dict(night=now["night"], fog=now["fog"], above=rgba(now["above"]), below=rgba(now["below"]),
                  horizon=rgba(now["sky"][0]))
    for mat in bpy.data.materials:
        for node in mat.node_tree.nodes if mat.node_tree else ():
            if node.label in values:
                node.outputs[0].default_value = values[node.label]

    world = scene.world = bpy.data.worlds.new(hour)
    world.use_nodes = True
    g = Graph(world.node_tree)
    up = g.node("SeparateXYZ", g.node("TexCoord").outputs["Generated"]).outputs[2]
    ramp = g.node("ValToRGB", up)
    stops = [(0, now["sky"][0]), (math.sin(math.radians(10)), now["sky"][1]), (math.sin(math.radians(34)), now["sky"][2])]
    while len(ramp.color_ramp.elements) < len(stops):
        ramp.color_ramp.elements.new(1)
    for element, (at, text) in zip(ramp.color_ramp.elements, stops):
        element.position, element.color = at, rgba(text)
    g.node("OutputWorld", g.node("Background", ramp.outputs[0], 1).outputs[0])
    world.cycles_visibility.diffuse = False           # ambient light is in the materials


def preview(path, objects=None, eye=None, target=None, fov=24, size=(960, 640), hour="noon", samples=24, floor="paving",
            turn=35.0, above=14.0):
    """A picture of objects (or of all there is) in the game's light.

    Without an eye the camera stands where it sees them all, `turn` degrees to the right of their front
    and `above` degrees up. Eye and target place it by hand. Floor is a paint, or None.
    """
    scene = bpy.context.scene
    bpy.context.view_layer.update()
    everything = [o for o in scene.objects if o.type == "MESH"]
    if objects is None:
        shown = everything
    else:
        shown = [o for obj in objects for o in (obj, *obj.children_recursive) if o.type == "MESH"]
    for obj in everything:
        obj.hide_render = obj not in shown
        obj.visible_diffuse = False
    ground = None
    if floor:
        flat = Shape()
        flat.polygon([(x * 400, y * 400, -.002) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))], floor)
        ground = flat.object("floor")
    camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    camera.data.sensor_fit, camera.data.angle, camera.data.clip_end = "VERTICAL", math.radians(fov), 3000
    corners = [o.matrix_world @ Vector(c) for o in shown for c in o.bound_box]
    low, high = (Vector([f(c[k] for c in corners) for k in range(3)]) for f in (min, max))
    target = Vector(target) if target else (low + high) / 2
    if eye is None:
        a, b = math.radians(turn), math.radians(above)
        back = Vector((math.sin(a) * math.cos(b), -math.cos(a) * math.cos(b), math.sin(b)))
        side, half = UP.cross(back).normalized(), math.tan(math.radians(fov / 2)) * .94
        over, wide = back.cross(side), half * size[0] / size[1]
        for _ in range(4):                            # step back until all is seen, then put it in the middle
            away = max(max(abs((c - target).dot(over)) / half, abs((c - target).dot(side)) / wide)
                       + (c - target).dot(back) for c in corners)
            for axis in (side, over):
                seen = [(c - target).dot(axis) / (away - (c - target).dot(back)) for c in corners]
                target = target + axis * (max(seen) + min(seen)) / 2 * away
        eye = target + back * away
    camera.location = eye
    camera.rotation_euler = (target - Vector(eye)).to_track_quat("-Z", "Y").to_euler()
    scene.collection.objects.link(camera)
    scene.camera = camera
    light(hour)
    pixels = draw(size, samples) * HOURS[hour]["exposure"]
    save(path, tone(bloom(pixels)))
    bpy.data.objects.remove(camera)
    if ground:
        bpy.data.objects.remove(ground)


def draw(size, samples):
    """Render and return linear light, bottom row first."""
    scene = bpy.context.scene
    scene.render.engine, scene.render.film_transparent = "CYCLES", False
    cycles = scene.cycles
    cycles.samples, cycles.use_denoising, cycles.seed = samples, False, 0
    cycles.max_bounces, cycles.diffuse_bounces, cycles.glossy_bounces, cycles.transparent_max_bounces = 8, 0, 1, 8
    cycles.sample_clamp_direct = cycles.sample_clamp_indirect = 20
    scene.render.resolution_x, scene.render.resolution_y, scene.render.resolution_percentage = *size, 100
    scene.render.threads_mode, scene.render.threads = "FIXED", 4
    scene.render.image_settings.file_format, scene.render.image_settings.color_depth = "OPEN_EXR", "32"
    with tempfile.TemporaryDirectory() as folder:
        scene.render.filepath = os.path.join(folder, "picture.exr")
        bpy.ops.render.render(write_still=True)
        image = bpy.data.images.load(scene.render.filepath)
        pixels = np.empty(size[0] * size[1] * 4, np.float32)
        image.pixels.foreach_get(pixels)
        bpy.data.images.remove(image)
    return pixels.reshape(size[1], size[0], 4)[..., :3].astype(np.float64)


def bloom(x, amount=.07, threshold=1.0):
    """What outshines the picture spreads: three Gaussian blurs, each weaker than it is wide."""
    height, width = x.shape[:2]
    bright = np.fft.rfft2(np.clip(x - threshold, 0, 12), axes=(0, 1))
    fy, fx = np.fft.fftfreq(height)[:, None, None], np.fft.rfftfreq(width)[None, :, None]
    kernel = sum(np.exp(-2 * (math.pi * height / part) ** 2 * (fx * fx + fy * fy)) for part in (240, 80, 26))
    return x + amount * np.fft.irfft2(bright * kernel, s=(height, width), axes=(0, 1))


def tone(x, start=.76):
    """Palette colours stay as they are; only what is brighter than `start` rolls off and pales."""
    peak, room = np.maximum(x.max(axis=-1, keepdims=True), 1e-6), 1 - start
    rolled = np.where(peak > start, 1 - room * room / (np.maximum(peak, start) + room - start), peak)
    pale = 1 - 1 / (.15 * (peak - rolled) + 1)
    return x * (rolled / peak) * (1 - pale) + rolled * pale


def save(path, x):
    """Linear light to an sRGB picture."""
    x = np.clip(x, 0, 1)
    x = np.where(x <= .0031308, x * 12.92, 1.055 * x ** (1 / 2.4) - .055)
    rows = np.round(x[::-1] * 255).astype(np.uint8).reshape(x.shape[0], -1)
    palette.write_png(path, x.shape[1], x.shape[0], 3, rows.tolist())
