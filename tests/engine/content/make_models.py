# Makes the models that tests read: blender -b -P make_models.py
import bpy, math, os


def add(name, data, parent=None):
    made = bpy.data.objects.new(name, data)
    bpy.context.collection.objects.link(made)
    made.parent = parent
    return made


def export(name):
    bpy.ops.export_scene.gltf(
        filepath=os.path.join(os.path.dirname(os.path.abspath(__file__)), name),
        export_format="GLB",
        export_tangents=True,
        export_materials="EXPORT",
        export_image_format="NONE",
    )


# A pyramid on a bone. It points to Blender's -Y, which is a model's front, has a bump on its left side, and the
# clip "TurnLeft" turns it by a right angle to its left.
bpy.ops.wm.read_factory_settings(use_empty=True)
root = add("Pointer", None)
bones = bpy.data.armatures.new("Rig")
rig = add("Rig", bones, root)
bpy.context.view_layer.objects.active = rig
bpy.ops.object.mode_set(mode="EDIT")
hips = bones.edit_bones.new("Hips")
hips.head, hips.tail = (0, 0, 1), (0, 0, 2)
bpy.ops.object.mode_set(mode="POSE")
pose = rig.pose.bones["Hips"]
pose.rotation_mode = "XYZ"
pose.keyframe_insert("rotation_euler", frame=1)
pose.rotation_euler = (0, math.radians(90), 0)  # the bone's y axis points up
pose.keyframe_insert("rotation_euler", frame=25)
rig.animation_data.action.name = "TurnLeft"
bpy.ops.object.mode_set(mode="OBJECT")

corners = [(0, -2, 1), (1, 0.5, 1), (-0.5, 0.5, 1), (0, 0, 2)]  # front, left, right, top
mesh = bpy.data.meshes.new("Body")
mesh.from_pydata(corners, [], [(0, 1, 3), (1, 2, 3), (2, 0, 3), (0, 2, 1)])
mesh.uv_layers.new()
for name in ("CarPaint", "Town"):
    mesh.materials.append(bpy.data.materials.new(name))
mesh.polygons[3].material_index = 1
mesh.update()
body = add("Body", mesh, rig)
body.vertex_groups.new(name="Hips").add(range(4), 1, "REPLACE")
body.modifiers.new("Armature", "ARMATURE").object = rig

export("pointer.glb")

# A cart whose clip "Roll" takes it 2 m ahead while its wheel turns, and whose clip "Open" turns its lid.
bpy.ops.wm.read_factory_settings(use_empty=True)
cart = add("Cart", None)
wheel, lid = add("Wheel", None, cart), add("Lid", None, cart)
lid.location = (0, 0, 1)


def clip(name, thing, path, index, values):
    thing.animation_data_create()
    action = bpy.data.actions.new(name + thing.name)
    curve = action.fcurves.new(path, index=index)
    for frame, value in zip((1, 25), values):
        curve.keyframe_points.insert(frame, value).interpolation = "LINEAR"
    track = thing.animation_data.nla_tracks.new()
    track.name = name
    track.strips.new(name, 1, action)


clip("Roll", cart, "location", 1, (0, -2))
clip("Roll", wheel, "rotation_euler", 0, (0, math.radians(90)))
clip("Open", lid, "rotation_euler", 0, (0, math.radians(90)))
export("cart.glb")
